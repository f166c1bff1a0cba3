// Drags of symbols.
#include "platform/package/symbol_jig.h"

#include "platform/host/drawing/ads.h"

// Runs a drag and turns its end into a command code. While drag() runs, sampler asks for a point
// and stores it only if it differs, so update works from m_ptCurrent. DoIt repeats the drag while
// a click on the base is refused.
AcEdJig::DragStatus TSymbEdJig::sampler() {
  TADSGePoint3d point = m_ptCurrent;
  const auto status = GetPoint(point);
  if (status != kNormal) return status;
  if (!IsPosChanged(point)) return kNoChange;
  m_ptCurrent = point;
  return kNormal;
}

AcEdJig::DragStatus TSymbEdJig::GetPoint(TADSGePoint3d& point) {
  AcGePoint3d acquired = point;
  const auto status = acquirePoint(acquired);
  point = acquired;
  return status;
}

int TSymbEdJig::IsPosChanged(const TADSGePoint3d& point) const {
  return !AcGePoint3d(point).isEqualTo(m_ptCurrent);
}

int TSymbEdJig::DoIt(int* keyword) {
  DragStatus status = kCancel;
  try {
    do status = drag();
    while (status == kNormal && IsOnBase() && !TakesBase());
  } catch (...) {
    // An aborted command: every further wait throws again, so the caller ends with its cancel.
  }
  return GetRetCode(status, keyword);
}

int TSymbEdJig::GetRetCode(DragStatus status, int* keyword) const {
  if (status == kCancel) return RTCAN;
  if (status == kNull) return RTNONE;
  // Keywords count from 1 here: status 2 gives index 1, and what is left below 1 is a point.
  if (status < 1) return RTNORM;
  if (keyword) *keyword = status - 1;
  return RTKWORD;
}
