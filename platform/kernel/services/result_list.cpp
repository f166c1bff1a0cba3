// Chains of result buffers.
#include <utility>

#include "platform/kernel/services/entity_sets.h"

// Owns a linked chain of result buffers through its head and a pointer that trails near its end.
// The typed overloads and the copying one build a new buffer and hand it to the overload that
// takes a chain, which links it in as it is. Copying goes buffer by buffer, moving takes over both
// pointers, and assignment swaps with its by-value argument, whose destructor then frees the old
// chain.
TRBList::TRBList(const TRBList& other) {
  for (const resbuf* item = other.chain_; item; item = item->rbnext) AppendCopy(item);
}
TRBList::TRBList(TRBList&& other) noexcept
    : chain_(std::exchange(other.chain_, nullptr)), last_(std::exchange(other.last_, nullptr)) {}
TRBList& TRBList::operator=(TRBList other) noexcept {
  std::swap(chain_, other.chain_), std::swap(last_, other.last_);
  return *this;
}
TRBList::~TRBList() {
  Free();
}

void TRBList::Free() {
  if (chain_) acutRelRb(std::exchange(chain_, nullptr));
  last_ = nullptr;
}

TRBList& TRBList::Append(resbuf* chain) {
  // The search for the end resumes at the last place known, so a long list is not walked from its
  // head at each call.
  if (!last_) last_ = chain_;
  while (last_ && last_->rbnext) last_ = last_->rbnext;
  (last_ ? last_->rbnext : chain_) = chain;
  return *this;
}

TRBList& TRBList::AppendCopy(const resbuf* item) {
  return Append(CopyBuffer(item));
}
TRBList& TRBList::Append(int code, const wchar_t* text) {
  // A list that is built ends at 0, so the group of the type goes by its other name.
  return Append(acutBuildList(code == 0 ? RTDXF0 : code, text, RTNONE));
}
TRBList& TRBList::Append(int code, int number) {
  return Append(acutBuildList(code, number, RTNONE));
}
TRBList& TRBList::Append(int code, double number) {
  return Append(acutBuildList(code, number, RTNONE));
}
TRBList& TRBList::Append(int code, const TADSGePoint3d& point) {
  return Append(acutBuildList(code, static_cast<const double*>(point), RTNONE));
}

int TRBList::Length() const {
  int length = 0;
  for (const resbuf* item = chain_; item; item = item->rbnext) length++;
  return length;
}

resbuf* TRBList::Find(int code) const {
  resbuf* item = chain_;
  while (item && item->restype != code) item = item->rbnext;
  return item;
}
