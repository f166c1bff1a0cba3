// Looks for axis lines.
#include "annotate/dimension/building/axes.h"

#include "platform/kernel/entities/building/wall.h"

// Finds the axis line of a wall: of the lines that cross its middle from face to face, the first
// that RunAlike accepts.
ZYGeLine AcrossMiddle(const TWallData& wall) {
  return {wall.GetStandardSideCurve(0).MidPoint(), wall.GetStandardSideCurve(1).MidPoint()};
}

ZYGeCurveSegment AxisAlong(const PlanParts& parts, const TWallData& wall, const ZYGeLine& across) {
  for (const auto& axis : parts.AxesAcross(across, L"LINE"))
    if (RunAlike(axis, wall)) return axis;
  return ZYGeCurveSegment();
}
