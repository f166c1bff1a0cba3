// Chains of result buffers.
#include <utility>

#include "platform/kernel/services/entity_sets.h"

// The item holds a text of its own: plain texts, filter operators and the text groups of drawing data.
static bool HoldsText(int code) {
  return code == RTSTR || code == RTDXF0 || code == -4 || (code >= 0 && code <= 9) ||
         (code >= 100 && code <= 109) || (code >= 300 && code <= 309) || (code >= 320 && code <= 369) ||
         (code >= 390 && code <= 399) || (code >= 410 && code <= 419) || (code >= 430 && code <= 439) ||
         (code >= 470 && code <= 481) || (code >= 999 && code <= 1009);
}

static resbuf* NewItem(int code) {
  resbuf* const item = acutNewRb(code);
  item->restype = static_cast<short>(code);
  item->rbnext = nullptr;
  return item;
}

static resbuf* CopyItem(const resbuf* item) {
  resbuf* const copy = NewItem(item->restype);
  copy->resval = item->resval;
  if (HoldsText(item->restype) && item->resval.rstring)
    copy->resval.rstring = acutNewString(item->resval.rstring);
  return copy;
}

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
  if (!last_) last_ = chain_;
  while (last_ && last_->rbnext) last_ = last_->rbnext;
  (last_ ? last_->rbnext : chain_) = chain;
  return *this;
}

TRBList& TRBList::AppendCopy(const resbuf* item) {
  return Append(CopyItem(item));
}

TRBList& TRBList::Append(int code, const wchar_t* text) {
  resbuf* const item = NewItem(code);
  item->resval.rstring = acutNewString(text ? text : L"");
  return Append(item);
}

TRBList& TRBList::Append(int code, int number) {
  resbuf* const item = NewItem(code);
  const bool isLong = code == RTLONG || (code >= 90 && code <= 99) || code == 1071;
  if (isLong)
    item->resval.rlong = number;
  else
    item->resval.rint = static_cast<short>(number);
  return Append(item);
}

TRBList& TRBList::Append(int code, double number) {
  resbuf* const item = NewItem(code);
  item->resval.rreal = number;
  return Append(item);
}

TRBList& TRBList::Append(int code, const TADSGePoint3d& point) {
  resbuf* const item = NewItem(code);
  item->resval.rpoint[0] = point.x, item->resval.rpoint[1] = point.y, item->resval.rpoint[2] = point.z;
  return Append(item);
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
