// Where a point lies on a curve, within the distance tolerance:
//   0 off it, 1 at its start (circle: on it), 2 at its end, 3 between the ends (circle, polygon: inside),
//   4 on the line beyond the ends, 5 on the edge of a polygon.
#pragma once

#include "platform/kernel/geometry/polygon.h"

int GetPtLineRelation(const TADSGePoint3d& p, const ZYGeLine& line);
int GetPtArcRelation(const TADSGePoint3d& p, const ZYGeArc& arc);
int GetPtCircleRelation(const TADSGePoint3d& p, const ZYGeCircle& circle);
int GetPtSegmentRelation(const TADSGePoint3d& p, const ZYGeCurveSegment& segment);
int GetPtPolyRelation(const TADSGePoint3d& p, const ZYGePoly2D& polygon);  // closed; 0, 3 or 5
