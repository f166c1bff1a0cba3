// Where a point lies on a curve or in a polygon, within the distance tolerance.
#pragma once

#include "platform/kernel/geometry/polygon.h"

enum PointRelation : int {
  kOff = 0,
  kAtStart = 1,  // of a circle: anywhere on it
  kAtEnd = 2,
  kInside = 3,      // between the ends; within the circle or polygon
  kBeyondEnds = 4,  // on the line, but past one of its ends
  kOnEdge = 5,      // of a polygon
};

PointRelation GetPtLineRelation(const TADSGePoint3d& p, const ZYGeLine& line);
PointRelation GetPtArcRelation(const TADSGePoint3d& p, const ZYGeArc& arc);
PointRelation GetPtCircleRelation(const TADSGePoint3d& p, const ZYGeCircle& circle);
PointRelation GetPtSegmentRelation(const TADSGePoint3d& p, const ZYGeCurveSegment& segment);
PointRelation GetPtPolyRelation(const TADSGePoint3d& p, const ZYGePoly2D& polygon);  // closed
