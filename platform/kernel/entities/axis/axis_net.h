// How the axes of a set lie to each other: parallel, on the rays of a common centre, or concentric arcs.
// Plain geometry, WCS and drawing units.
#pragma once

#include <vector>

#include "platform/kernel/geometry/curve_segment.h"
#include "platform/kernel/services/options.h"

struct AxisNet {
  enum Kind { Parallel, Radial, Arcs } kind = Parallel;
  TADSGePoint3d centre;  // of radial axes and arcs
};
AxisNet NetOf(const std::vector<ZYGeCurveSegment>& axes);

double TurnTo(double angle);  // into [0, 2pi); what misses the full turn by no more than rounding is 0
ZYGeCurveSegment Reversed(const ZYGeCurveSegment& curve);
// Both endless, no farther apart than that.
bool SameLine(const ZYGeCurveSegment& a, const ZYGeCurveSegment& b,
              double apart = VekGeLib::DistanceTolerance);
// Whether an axis of a set stands for the drawn line, arc or circle, or for a piece of it; so, too, for an
// axis of another set.
bool IsSameAxis(const ZYGeCurveSegment& axis, const ZYGeCurveSegment& drawn);
// Whether the axis must be turned to run as axes of the net do: parallel ones like `first`, radial ones
// outwards, arcs counter-clockwise.
bool MustTurn(const AxisNet& net, const ZYGeCurveSegment& first, const ZYGeCurveSegment& axis);

// 1 when the axes follow each other counter-clockwise, by growing radius, or to the right of their direction;
// else -1. before: that of a single axis and of two rays, which do not tell it; 0: nobody knows.
int OrderOf(const AxisNet& net, const std::vector<ZYGeCurveSegment>& axes, int before);
// The index at which the axis joins the others: outside an open fan at its nearer end.
int PlaceInOrder(const AxisNet& net, const std::vector<ZYGeCurveSegment>& axes, const ZYGeCurveSegment& axis,
                 int before);
