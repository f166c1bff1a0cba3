// Lists of pointers, owning or not, and the small containers that go with them.
#pragma once

#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <iterator>
#include <type_traits>
#include <utility>
#include <vector>

// Walks what a row of pointers points to.
template <class T>
struct PointedItems {
  using iterator_category = std::forward_iterator_tag;
  using value_type = std::remove_const_t<T>;
  using difference_type = std::ptrdiff_t;
  using pointer = T*;
  using reference = T&;

  T& operator*() const { return **place; }
  T* operator->() const { return *place; }
  PointedItems& operator++() { return ++place, *this; }
  PointedItems operator++(int) { return {place++}; }
  bool operator==(const PointedItems&) const = default;

  std::remove_const_t<T>* const* place = nullptr;
};

// A list of pointers. An owning one deletes its items when they are removed or replaced and when it dies; a
// copy of an owning list holds copies of the items. The same pointer may stand in several lists that do not
// own.
template <class T>
class TDPtrList {
 public:
  explicit TDPtrList(int owning = 1) : owning_(owning) {}
  TDPtrList(const TDPtrList& other) : owning_(other.owning_) { CopyItems(other); }
  TDPtrList(TDPtrList&& other) noexcept : items_(std::exchange(other.items_, {})), owning_(other.owning_) {}
  TDPtrList& operator=(const TDPtrList& other) {
    if (this != &other) Free(), owning_ = other.owning_, CopyItems(other);
    return *this;
  }
  TDPtrList& operator=(TDPtrList&& other) noexcept {
    std::swap(items_, other.items_), std::swap(owning_, other.owning_);
    return *this;
  }
  virtual ~TDPtrList() { Free(); }

  // 0 = the same item. A list of values compares values, this one addresses.
  virtual int Compare(const T* a, const T* b) const { return a == b ? 0 : a < b ? -1 : 1; }
  // Puts the item last and returns its index. A list that refuses doubles returns that of the first and, when
  // it owns, deletes the item.
  virtual int AppendNode(T* item) {
    items_.push_back(item);
    return Length() - 1;
  }

  int Length() const { return static_cast<int>(items_.size()); }
  bool IsEmpty() const { return items_.empty(); }
  void SetOwning(int owning) { owning_ = owning; }
  T& operator[](int index) { return *items_[index]; }
  const T& operator[](int index) const { return *items_[index]; }
  T* At(int index) const { return index >= 0 && index < Length() ? items_[index] : nullptr; }
  T* First() const { return At(0); }
  T* Last() const { return At(Length() - 1); }

  int Append(T* item) { return AppendNode(item); }
  void InsertAt(int index, T* item) { items_.insert(items_.begin() + std::clamp(index, 0, Length()), item); }
  void Replace(int index, T* item) {
    if (!At(index) || items_[index] == item) return;
    Delete(std::exchange(items_[index], item));
  }
  void Remove(int index) { Delete(Detach(index)); }
  // Takes the item out without deleting it; null when there is none.
  T* Detach(int index) {
    T* const item = At(index);
    if (index >= 0 && index < Length()) items_.erase(items_.begin() + index);
    return item;
  }
  void Free() {
    for (T* item : std::exchange(items_, {})) Delete(item);
  }
  void Reverse() { std::reverse(items_.begin(), items_.end()); }

  int IndexOf(const T* item) const {
    for (int i = 0; i < Length(); i++)
      if (Compare(items_[i], item) == 0) return i;
    return -1;
  }
  // The first element for which f(element, x) is 0; null when there is none. f takes pointers or references.
  template <class F, class X>
  T* Find(F f, const X& x) const {
    for (T* item : items_)
      if (Call(f, item, x) == 0) return item;
    return nullptr;
  }
  // a stays before b when compare(a, b) <= 0. Comparators need be no strict order: every item stays, once.
  template <class F>
  void Sort(F compare) {
    SortRange(0, items_.size(), compare);
  }
  template <class F>
  void QuickSort(F compare) {
    Sort(compare);
  }

  // Walks the items themselves.
  PointedItems<T> begin() { return {items_.data()}; }
  PointedItems<T> end() { return {items_.data() + items_.size()}; }
  PointedItems<const T> begin() const { return {items_.data()}; }
  PointedItems<const T> end() const { return {items_.data() + items_.size()}; }

 private:
  void Delete(T* item) {
    if (owning_) delete item;
  }
  void CopyItems(const TDPtrList& other) {
    items_.reserve(other.items_.size());
    for (T* item : other.items_) items_.push_back(owning_ && item ? new T(*item) : item);
  }
  template <class F, class X>
  static int Call(F& f, T* item, const X& x) {
    if constexpr (std::is_invocable_v<F&, T*, const X&>)
      return static_cast<int>(f(item, x));
    else
      return static_cast<int>(f(*item, x));
  }
  template <class F>
  static int Order(F& compare, T* a, T* b) {
    if constexpr (std::is_invocable_v<F&, T*, T*>)
      return static_cast<int>(compare(a, b));
    else
      return static_cast<int>(compare(*a, *b));
  }
  template <class F>
  void SortRange(size_t from, size_t to, F& compare) {
    if (to - from < 2) return;
    const size_t middle = from + (to - from) / 2;
    SortRange(from, middle, compare);
    SortRange(middle, to, compare);
    std::vector<T*> merged;
    merged.reserve(to - from);
    size_t a = from, b = middle;
    while (a < middle && b < to)
      merged.push_back(Order(compare, items_[a], items_[b]) <= 0 ? items_[a++] : items_[b++]);
    merged.insert(merged.end(), items_.begin() + a, items_.begin() + middle);
    merged.insert(merged.end(), items_.begin() + b, items_.begin() + to);
    std::copy(merged.begin(), merged.end(), items_.begin() + from);
  }

  std::vector<T*> items_;
  int owning_;
};

// A list that owns its items.
template <class T>
class TPDList : public TDPtrList<T> {
 public:
  TPDList() : TDPtrList<T>(1) {}
};

// Holds each value once; appending a value that is in already returns its place.
template <class T>
class TDualPtrList : public TPDList<T> {
 public:
  int Compare(const T* a, const T* b) const override { return *a == *b ? 0 : *a < *b ? -1 : 1; }
  int AppendNode(T* item) override {
    const int index = this->IndexOf(item);
    if (index < 0) return TPDList<T>::AppendNode(item);
    if (this->At(index) != item) delete item;
    return index;
  }
  int AppendValue(const T& value) { return AppendNode(new T(value)); }
};

// Owning stack of pointers.
template <class T>
class TDPtrStack : public TPDList<T> {
 public:
  void Push(T* item) { this->Append(item); }
  void Push(const T& item) { this->Append(new T(item)); }
  T* Top() const { return this->Last(); }           // null when empty
  void Pop() { this->Remove(this->Length() - 1); }  // deletes the top; harmless when empty
};
