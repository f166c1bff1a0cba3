// Drags of axes around the centre of their grid.
#include "annotate/axis/lines/drag_axis.h"

#include <cmath>
#include <numbers>

#include "annotate/frame/coordinates.h"
#include "platform/host/editor/typed_values.h"
#include "platform/host/finding/selection.h"
#include "platform/kernel/geometry/arc.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/prompts.h"
#include "platform/windows/base/crt.h"

namespace {

// Of the present drag, for its transformation, which gets the pointer alone. WCS.
struct {
  // Filled by RotateEntityByDrag or ScaleEntityByDrag before the drag starts. Rotation reads
  // angle, scaling reads radius.
  TADSGePoint3d centre;
  double angle, radius;
} reference;

int RotateDragTransform(ads_point pointer, ads_matrix matrix) {
  // The pointer comes in UCS. The turn is counted from the start direction, not from the last
  // position, so calls do not add up.
  const double direction = acutAngle(reference.centre, UcsToWcs(TADSGePoint3d(pointer)));
  reference.centre.GetRotationMatrix(direction - reference.angle, matrix);
  return RTNORM;
}

int ScaleDragTransform(ads_point pointer, ads_matrix matrix) {
  const double radius = reference.centre.Distance2d(UcsToWcs(TADSGePoint3d(pointer)));
  // From a radius of 5000 to a pointer 7500 from the centre the factor is 1.5.
  reference.centre.GetScaleMatrix(radius / reference.radius, matrix);
  return RTNORM;
}

// RTNORM for a point, WCS; RTSTR for a number.
int Drag(const TEntitySet& axis, const wchar_t* prompt, DragTransform transform, TADSGePoint3d& point,
         double& typed) {
  TDragPickEntSet dragged;
  dragged.Add(axis);
  // 128 admits any typed text, which then comes back as RTSTR instead of being refused.
  acedInitGet(128, nullptr);
  const int result = acedDragGen(dragged, prompt, 0, transform, point);
  if (result == RTNORM) point = UcsToWcs(point);
  if (result != RTSTR) return result;
  wchar_t text[512] = L"";
  acedGetInput(text);
  typed = _wtof(PlainSigns(text));
  // Enter alone gives empty text, which counts as no answer.
  return *text ? RTSTR : RTERROR;
}

}  // namespace

int RotateEntityByDrag(const TEntitySet& axis, const wchar_t* prompt, const TADSGePoint3d& centre,
                       const TADSGePoint3d& from, double& angle) {
  // centre and from come in UCS, while the transformation works in WCS.
  reference.centre = UcsToWcs(centre);
  reference.angle = acutAngle(reference.centre, UcsToWcs(from));
  TADSGePoint3d point = from;
  const int result = Drag(axis, prompt, RotateDragTransform, point, angle);
  if (result == RTNORM) return angle = acutAngle(reference.centre, point) - reference.angle, RTNORM;
  // Typed angles are in degrees. After a cancelled drag the value means nothing, and RTERROR is
  // returned.
  angle *= std::numbers::pi / 180;
  return result == RTSTR && std::fabs(angle) >= VekGeLib::_angSnap ? RTNORM : RTERROR;
}

int ScaleEntityByDrag(const TEntitySet& axis, const wchar_t* prompt, const TADSGePoint3d& base,
                      double& radius) {
  const ZYGeCircle circle(axis);
  // Taken from the entity itself, so it needs no change from UCS, unlike the centre for a turn.
  reference.centre = circle.GetCenterPt();
  reference.radius = circle.GetRadius();
  TADSGePoint3d point = base;
  const int result = Drag(axis, prompt, ScaleDragTransform, point, radius);
  if (result == RTNORM) radius = reference.centre.Distance2d(point);
  // A dragged and a typed radius pass the same test; zero and negative ones are refused.
  return (result == RTNORM || result == RTSTR) && radius > VekGeLib::DistanceTolerance ? RTNORM : RTERROR;
}
