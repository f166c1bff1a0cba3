// The growing array that interfaces of the host hand over.
#pragma once

#include <vector>

// Wraps a std::vector behind int indices, so the vector's rules hold: growth or removal can
// invalidate references and iterators taken earlier.
template <class T>
class AcArray {
 public:
  // Both arguments are ignored: AcArray(5) is empty, and its length grows through append alone.
  explicit AcArray(int length = 0, int growth = 8) { (void)length, (void)growth; }
  int length() const { return static_cast<int>(items_.size()); }
  bool isEmpty() const { return items_.empty(); }
  int append(const T& item) {
    items_.push_back(item);
    return length() - 1;
  }
  AcArray& append(const AcArray& other) {
    items_.insert(items_.end(), other.items_.begin(), other.items_.end());
    return *this;
  }
  AcArray& removeAt(int index) {
    items_.erase(items_.begin() + index);
    return *this;
  }
  AcArray& removeAll() {
    items_.clear();
    return *this;
  }
  bool contains(const T& item) const { return find(item) >= 0; }
  // Gives the lowest index among duplicates, and -1 when nothing equals the item under T's own ==,
  // which may be a tolerant one.
  int find(const T& item) const {
    for (int i = 0; i < length(); i++)
      if (items_[i] == item) return i;
    return -1;
  }
  T& operator[](int index) { return items_[index]; }
  const T& operator[](int index) const { return items_[index]; }
  // Throws std::out_of_range for a bad index, which operator[] does not check.
  T& at(int index) { return items_.at(index); }
  const T& at(int index) const { return items_.at(index); }
  T& first() { return items_.front(); }
  T& last() { return items_.back(); }
  const T& last() const { return items_.back(); }
  auto begin() { return items_.begin(); }
  auto end() { return items_.end(); }
  auto begin() const { return items_.begin(); }
  auto end() const { return items_.end(); }

 private:
  std::vector<T> items_;
};

// A forward declaration is enough, because naming the alias does not instantiate the array.
class AcDbObjectId;
using AcDbObjectIdArray = AcArray<AcDbObjectId>;
