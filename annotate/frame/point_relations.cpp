// Relations of a point to lines, arcs, circles and polygons.
#include "annotate/frame/point_relations.h"

#include <numbers>

#include "platform/kernel/services/options.h"

using VekGeLib::DistanceTolerance;

PointRelation GetPtLineRelation(const TADSGePoint3d& p, const ZYGeLine& line) {
  const auto &start = line.StartPoint(), &end = line.EndPoint();
  if (p.Distance(start, end) > DistanceTolerance) return kOff;
  const double toStart = p.Distance(start), toEnd = p.Distance(end);
  if (toStart < DistanceTolerance) return kAtStart;
  if (toEnd < DistanceTolerance) return kAtEnd;
  return std::fabs(line.GetLength() - (toStart + toEnd)) < DistanceTolerance ? kInside : kBeyondEnds;
}

PointRelation GetPtArcRelation(const TADSGePoint3d& p, const ZYGeArc& arc) {
  const auto& centre = arc.GetCenterPt();
  if (std::fabs(p.z - centre.z) > DistanceTolerance) return kOff;
  if (std::fabs(acutDistance(centre, p) - arc.GetRadius()) > DistanceTolerance) return kOff;
  if (arc.GetStartPoint().Distance(p) < DistanceTolerance) return kAtStart;
  if (arc.GetEndPoint().Distance(p) < DistanceTolerance) return kAtEnd;
  const double angle = acutAngle(centre, p), start = arc.GetStartAngle(), end = arc.GetEndAngle();
  const bool within = end > start ? start < angle && angle < end : angle > start || angle < end;
  return within ? kInside : kOff;
}

PointRelation GetPtCircleRelation(const TADSGePoint3d& p, const ZYGeCircle& circle) {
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

// A ray from p that passes no vertex, so that each crossing counts once. The sixth is taken as it is.
static ZYGeLine RayPastVertices(const TADSGePoint3d& p, const ZYGePoly2D& polygon) {
  double angle = acutAngle(p, polygon[0]) + 0.13 * std::numbers::pi;
  for (int attempt = 1;; attempt++) {
    TADSGePoint3d far;
    acutPolar(p, angle, 1e10, far);
    const ZYGeLine ray(p, far);
    bool meetsVertex = false;
    for (int i = 0; i < polygon.Length() && !meetsVertex; i++)
      meetsVertex = LiesOn(GetPtLineRelation(polygon[i], ray));
    if (!meetsVertex || attempt == 6) return ray;
    angle += 0.11 * std::numbers::pi;
  }
}

PointRelation GetPtPolyRelation(const TADSGePoint3d& p, const ZYGePoly2D& polygon) {
  const int segments = polygon.TotalSegments();
  if (segments < 2) return kOff;
  for (int i = 0; i < polygon.Length(); i++)
    if (polygon[i] == p) return kOnEdge;

  const auto ray = RayPastVertices(p, polygon);
  int crossings = 0;
  for (int i = 0; i < segments; i++) {
    ZYGeCurveSegment segment;
    if (polygon.Nth(i, segment, nullptr) != RTNORM) return kOff;
    if (LiesOn(GetPtSegmentRelation(p, segment))) return kOnEdge;
    TADSGePoint3d first, second;
    if (segment.IsLine() && VekGeLib::g_bFastCalMode)
      crossings += acdbInters(segment.StartPoint(), segment.EndPoint(), ray.StartPoint(), ray.EndPoint(), 1,
                              first) == RTNORM;
    else
      crossings += segment.Intersection(ray, first, second);
  }
  return crossings % 2 ? kInside : kOff;
}
