// The collections that interfaces hand over: arrays, linked lists with positions, and their common kinds.
// Reading outside a collection is a fault of the caller and throws std::out_of_range.
#pragma once

#include <algorithm>
#include <stdexcept>
#include <vector>

#include "platform/windows/base/base_object.h"
#include "platform/windows/base/text.h"

template <class Type, class Argument = const Type&>
class CArray : public CObject {
 public:
  int GetSize() const { return static_cast<int>(items_.size()); }
  int GetCount() const { return GetSize(); }
  int GetUpperBound() const { return GetSize() - 1; }
  bool IsEmpty() const { return items_.empty(); }
  // A negative size empties the array, and the second number is ignored. New items get their
  // default value.
  void SetSize(int size, int = -1) { items_.resize(std::max(size, 0)); }
  void RemoveAll() { items_.clear(); }

  const Type& GetAt(int index) const { return items_.at(index); }
  Type& GetAt(int index) { return items_.at(index); }
  const Type& operator[](int index) const { return items_.at(index); }
  Type& operator[](int index) { return items_.at(index); }
  Type* GetData() { return items_.data(); }
  const Type* GetData() const { return items_.data(); }
  void SetAt(int index, Argument item) { items_.at(index) = item; }
  // With 2 items, index 5 makes it 6 items, of which 2 to 4 have their default value. A negative
  // index does not grow the array and throws in SetAt.
  void SetAtGrow(int index, Argument item) {
    if (index >= GetSize()) items_.resize(index + 1);
    SetAt(index, item);
  }

  int Add(Argument item) {  // index of the new item
    items_.push_back(item);
    return GetUpperBound();
  }
  void Append(const CArray& other) {
    const std::vector<Type> added = other.items_;  // may be this array itself
    items_.insert(items_.end(), added.begin(), added.end());
  }
  void Copy(const CArray& other) { items_ = other.items_; }
  // An index behind the end first fills the gap with default items: index 3 in an array of 1 puts
  // the new item behind two empty ones.
  void InsertAt(int index, Argument item, int count = 1) {
    if (index < 0) throw std::out_of_range("CArray::InsertAt");
    const Type value = item;  // may be an item of this array
    if (index > GetSize()) items_.resize(index);
    items_.insert(items_.begin() + index, count, value);
  }
  void RemoveAt(int index, int count = 1) {
    // Subtracts instead of adding, as index + count could overflow. With 4 items, RemoveAt(3, 2)
    // finds 3 > 2 and throws.
    if (index < 0 || count < 0 || index > GetSize() - count) throw std::out_of_range("CArray::RemoveAt");
    items_.erase(items_.begin() + index, items_.begin() + index + count);
  }

  auto begin() { return items_.begin(); }
  auto end() { return items_.end(); }
  auto begin() const { return items_.begin(); }
  auto end() const { return items_.end(); }

 private:
  std::vector<Type> items_;
};

using CStringArray = CArray<CString, const CString&>;
using CDWordArray = CArray<DWORD, DWORD>;

// A position is the address of an item's node, so it stays valid while other items come and go,
// and ends with its own item. Null stands for the place beyond either end.
template <class Type, class Argument = const Type&>
class CList : public CObject {
 public:
  explicit CList(int = 10) {}
  CList(const CList& other) { Append(other); }
  CList& operator=(const CList& other) {
    // Without this, RemoveAll would empty the list before it is copied.
    if (this == &other) return *this;
    RemoveAll();
    Append(other);
    return *this;
  }
  ~CList() override { RemoveAll(); }

  int GetCount() const { return count_; }
  int GetSize() const { return count_; }
  bool IsEmpty() const { return count_ == 0; }

  POSITION GetHeadPosition() const { return At(head_); }
  POSITION GetTailPosition() const { return At(tail_); }
  // The position has already moved on when the caller gets the item, so a loop may remove that
  // item by a position saved before the call. Behind the last item the position becomes null.
  Type& GetNext(POSITION& position) const {  // the item there; position moves on
    Node* node = Checked(position);
    position = At(node->next);
    return node->item;
  }
  Type& GetAt(POSITION position) const { return Checked(position)->item; }
  void SetAt(POSITION position, Argument item) { Checked(position)->item = item; }

  POSITION AddHead(Argument item) { return Link(item, nullptr, head_); }
  POSITION AddTail(Argument item) { return Link(item, tail_, nullptr); }
  POSITION InsertBefore(POSITION position, Argument item) {
    // Null puts the item at the head, and in InsertAfter at the tail.
    return position ? Link(item, Checked(position)->previous, Checked(position)) : AddHead(item);
  }
  POSITION InsertAfter(POSITION position, Argument item) {
    return position ? Link(item, Checked(position), Checked(position)->next) : AddTail(item);
  }
  void AddTail(const CList* other) { Append(*other); }

  // A node without a neighbour on one side is the head or the tail, so there the list's own end is
  // moved instead of a neighbour's link.
  void RemoveAt(POSITION position) {
    Node* node = Checked(position);
    (node->previous ? node->previous->next : head_) = node->next;
    (node->next ? node->next->previous : tail_) = node->previous;
    delete node;
    --count_;
  }
  // Throws on an empty list, whose tail position is null.
  Type RemoveTail() { return Take(GetTailPosition()); }
  void RemoveAll() {
    while (head_) RemoveAt(At(head_));
  }

  // First equal item behind the given place; null: none.
  POSITION Find(Argument item, POSITION after = nullptr) const {
    for (Node* node = after ? Checked(after)->next : head_; node; node = node->next)
      if (node->item == item) return At(node);
    return nullptr;
  }
  POSITION FindIndex(int index) const {
    if (index < 0) return nullptr;
    Node* node = head_;
    while (node && index-- > 0) node = node->next;
    return At(node);
  }

 private:
  struct Node {
    Type item;
    Node* previous;
    Node* next;
  };
  static POSITION At(Node* node) { return reinterpret_cast<POSITION>(node); }
  // Catches null alone; a position whose item has been removed must not be passed.
  static Node* Checked(POSITION position) {
    if (!position) throw std::out_of_range("position beyond the end of a list");
    return reinterpret_cast<Node*>(position);
  }
  // The two nodes must be neighbours, or null at an end of the list, where the new node then
  // becomes the head or the tail.
  POSITION Link(Argument item, Node* previous, Node* next) {
    Node* node = new Node{item, previous, next};
    (previous ? previous->next : head_) = node;
    (next ? next->previous : tail_) = node;
    ++count_;
    return At(node);
  }
  Type Take(POSITION position) {
    // Copied out before RemoveAt deletes the node.
    Type item = GetAt(position);
    RemoveAt(position);
    return item;
  }
  void Append(const CList& other) {
    Node* node = other.head_;
    // The count is taken before the first item is added, so a list appended to itself doubles once
    // and does not run after its own new items.
    for (int left = other.count_; left > 0; --left, node = node->next) AddTail(node->item);
  }

  Node* head_ = nullptr;
  Node* tail_ = nullptr;
  int count_ = 0;
};

using CStringList = CList<CString, const CString&>;  // Find compares exactly
using CPtrList = CList<void*, void*>;
