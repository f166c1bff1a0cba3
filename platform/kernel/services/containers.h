// Value containers of the kernel. Lists of pointers stand in pointer_list.h, texts in wide_text.h.
#pragma once

#include <memory>

#include "platform/host/geometry/array.h"
#include "platform/kernel/services/pointer_list.h"
#include "platform/kernel/services/wide_text.h"

template <class T>
class TArray : public AcArray<T> {
 public:
  using AcArray<T>::AcArray;
  int Length() const { return this->length(); }
  int Append(const T& item) { return this->append(item); }
  void Remove(int index) { this->removeAt(index); }
  void Free() { this->removeAll(); }
};

template <class T>
using TList = TArray<T>;

// Stack of values. A limit of 0 or more drops the oldest items beyond it; -1 is unbounded.
template <class T>
class TDListStack {
 public:
  explicit TDListStack(int limit = -1) : limit_(limit) {}
  void Push(const T& item) {
    items_.push_back(item);
    if (limit_ >= 0 && Length() > limit_) items_.erase(items_.begin());
  }
  T Top() const { return items_.empty() ? T() : items_.back(); }
  T Pop() {
    T top = Top();
    if (!items_.empty()) items_.pop_back();
    return top;
  }
  int Length() const { return static_cast<int>(items_.size()); }
  bool IsEmpty() const { return items_.empty(); }
  void Free() { items_.clear(); }
  const T& operator[](int index) const { return items_[index]; }  // 0 = the oldest

 private:
  std::vector<T> items_;
  int limit_;
};

// A table of yes and no; no at the start. What lies outside it reads no and is not written.
class TBitMatrix {
 public:
  TBitMatrix(int rows, int columns)
      : rows_(std::max(rows, 0)), columns_(std::max(columns, 0)), bits_(size_t(rows_) * columns_) {}
  bool Get(int row, int column) const { return Has(row, column) && bits_[Place(row, column)]; }
  void Set(int row, int column, bool on = true) {
    if (Has(row, column)) bits_[Place(row, column)] = on;
  }

 private:
  bool Has(int row, int column) const { return row >= 0 && row < rows_ && column >= 0 && column < columns_; }
  size_t Place(int row, int column) const { return size_t(row) * columns_ + column; }
  int rows_, columns_;
  std::vector<bool> bits_;
};

template <class T>
using _auto_ptr = std::unique_ptr<T>;
