// The arc follows the pointer, or takes a typed angle or chord.
#include "annotate/axis/lines/single_axis_jig.h"

#include <numbers>

#include "annotate/frame/coordinates.h"
#include "platform/host/editor/typed_values.h"
#include "platform/kernel/services/guards.h"
#include "platform/kernel/services/prompts.h"
#include "platform/windows/base/crt.h"
#include "platform/windows/window/messages.h"

// Turns pointer and typed text into an arc during a drag. On each look sampler takes the point
// and, for an angle or chord, the text; update then has Shape work out the arc and copies it to
// the picture that entity shows. Dropping the shape first keeps the result of an earlier drag with
// the same jig from passing for the new one.
int TSingleAxisJig::DoIt(int* keyword) {
  shape_.reset();
  int result;
  do result = TSymbEdJig::DoIt(keyword);
  while (result == RTNORM && !shape_);
  return result;
}

AcEdJig::DragStatus TSingleAxisJig::sampler() {
  const auto status = TSymbEdJig::sampler();
  wchar_t text[512] = L"";
  if (mode == kAngle || mode == kChord) acquireString(text);
  typed_ = PlainSigns(text);
  // Typing does not move the pointer; reported as no change, the text would not reach update.
  return status == kNoChange && *text ? kNormal : status;
}

AcEdJig::DragStatus TSingleAxisJig::GetPoint(TADSGePoint3d& point) {
  if (mode == kThreePoints || mode == kStartAndEnd) return TSymbEdJig::GetPoint(point);
  // Relative input counts from the point given last, not from the centre where the rubber band begins.
  const ScopedVariable last(L"LASTPOINT", GetPointVariable(L"LASTPOINT"));
  AcGePoint3d acquired = point;
  // A chord is measured from the start, so its band begins there.
  const auto status = acquirePoint(acquired, mode == kChord ? start : centre);
  point = acquired;
  return status;
}

bool TSingleAxisJig::update() {
  shape_ = Shape();
  if (!shape_) return true;
  // Three points already settle which part is meant. The swap is stored in shape_, so GetShape
  // returns what was shown.
  if (mode != kThreePoints && VekExport::IsKeyPressed(VK_CONTROL)) shape_ = OtherPart(*shape_);
  picture_.setCenter(shape_->centre);
  picture_.setRadius(shape_->radius);
  picture_.setStartAngle(shape_->start);
  picture_.setEndAngle(shape_->start + shape_->sweep);
  return true;
}

std::optional<ArcShape> TSingleAxisJig::Shape() const {
  switch (mode) {
    case kThreePoints:
      return ArcThrough(start, second, m_ptCurrent);
    case kCentre:
      return ArcAround(centre, start, m_ptCurrent);
    case kAngle:
      // The pointer's direction counts from the user's x axis.
      return ArcBySweep(centre, start,
                        typed_.IsEmpty() ? WcsAngleToUcs(acutAngle(centre, m_ptCurrent))
                                         : _wtof(typed_) * std::numbers::pi / 180);
    case kChord:
      return ArcByChord(centre, start, typed_.IsEmpty() ? start.Distance2d(m_ptCurrent) : _wtof(typed_));
    case kStartAndEnd:
      // Here the pointer is the centre, and the known end only gives the direction in which the
      // arc stops.
      return ArcAround(m_ptCurrent, start, end);
  }
  return {};
}
