// Drawing kernel curves through a target of the entities.
#pragma once

#include "platform/kernel/entities/base/entity_base.h"
#include "platform/kernel/geometry/polygon.h"

void DrawCurve(ZYGiExplodeDrawBase& target, const ZYGeCurveSegment& curve);  // LINE, ARC or CIRCLE
void DrawPath(ZYGiExplodeDrawBase& target, const ZYGePoly2D& path);          // segment by segment
// The parts of a curve outside the given stretches, which are named by any two points beside the curve.
using Stretch = std::pair<TADSGePoint3d, TADSGePoint3d>;
std::vector<ZYGeCurveSegment> LeaveOut(const ZYGeCurveSegment& curve, const std::vector<Stretch>& stretches);
DrawnPath ToDrawnPath(const ZYGeCurveSegment& curve);
