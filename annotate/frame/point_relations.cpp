// Relations of a point to lines, arcs, circles and polygons.
#include "annotate/frame/point_relations.h"

#include "platform/kernel/services/options.h"

using VekGeLib::DistanceTolerance;

// Tells where a point lies on a line, arc or circle, or in a polygon. GetPtSegmentRelation chooses
// the function by the kind of curve; GetPtPolyRelation runs it over the sides and asks for the
// inside only when the point is on none of them. The global distance tolerance is read at each
// call, so results change with it.
PointRelation GetPtLineRelation(const TADSGePoint3d& p, const ZYGeLine& line) {
  const auto &start = line.StartPoint(), &end = line.EndPoint();
  if (p.Distance(start, end) > DistanceTolerance) return kOff;
  const double toStart = p.Distance(start), toEnd = p.Distance(end);
  if (toStart < DistanceTolerance) return kAtStart;
  if (toEnd < DistanceTolerance) return kAtEnd;
  // Between the ends both distances add up to the length: on a line from 0 to 10, x 5 gives 5 + 5
  // = 10, but x 12 gives 12 + 2 = 14 and is beyond.
  return std::fabs(line.GetLength() - (toStart + toEnd)) < DistanceTolerance ? kInside : kBeyondEnds;
}

PointRelation GetPtArcRelation(const TADSGePoint3d& p, const ZYGeArc& arc) {
  const auto& centre = arc.GetCenterPt();
  if (std::fabs(p.z - centre.z) > DistanceTolerance) return kOff;
  if (std::fabs(acutDistance(centre, p) - arc.GetRadius()) > DistanceTolerance) return kOff;
  if (arc.GetStartPoint().Distance(p) < DistanceTolerance) return kAtStart;
  if (arc.GetEndPoint().Distance(p) < DistanceTolerance) return kAtEnd;
  const double angle = acutAngle(centre, p), start = arc.GetStartAngle(), end = arc.GetEndAngle();
  // An arc over angle 0 starts at a greater angle than it ends. From 350 to 10 degrees, 355 passes
  // as after the start and 5 as before the end, while 180 is neither. The ends themselves have
  // been answered above.
  const bool within = end > start ? start < angle && angle < end : angle > start || angle < end;
  return within ? kInside : kOff;
}

PointRelation GetPtCircleRelation(const TADSGePoint3d& p, const ZYGeCircle& circle) {
  // Negative within the circle: at radius 10, a distance of 9 gives -1.
  const double outside = p.Distance(circle.GetCenterPt()) - circle.GetRadius();
  if (std::fabs(outside) < DistanceTolerance) return kAtStart;
  return outside < 0 ? kInside : kOff;
}

PointRelation GetPtSegmentRelation(const TADSGePoint3d& p, const ZYGeCurveSegment& segment) {
  if (segment.IsLine()) return GetPtLineRelation(p, segment);
  if (segment.IsArc()) return GetPtArcRelation(p, segment.GetArc());
  return GetPtCircleRelation(p, segment.GetCircle());
}

// On the curve itself, its ends included.
static bool LiesOn(PointRelation relation) {
  return relation == kAtStart || relation == kAtEnd || relation == kInside;
}

PointRelation GetPtPolyRelation(const TADSGePoint3d& p, const ZYGePoly2D& polygon) {
  // Two sides can enclose an area, as two half circles do; one cannot.
  if (polygon.TotalSegments() < 2) return kOff;
  for (int i = 0; i < polygon.TotalSegments(); i++) {
    ZYGeCurveSegment segment;
    if (polygon.Nth(i, segment) != RTNORM) return kOff;
    // Sides come before the inside, so a point within the tolerance of a side is on the edge,
    // whichever side of it the point is on. A point on the extension of a side does not count.
    if (LiesOn(GetPtSegmentRelation(p, segment))) return kOnEdge;
  }
  return polygon.Has(p) ? kInside : kOff;
}
