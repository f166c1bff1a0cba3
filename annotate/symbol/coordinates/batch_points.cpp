// Collects points of lines, arcs, circles, polylines, points, height marks and sites.
#include "annotate/symbol/coordinates/batch_points.h"

#include <boost/geometry.hpp>
#include <boost/geometry/index/rtree.hpp>

#include "platform/host/entities/lines.h"
#include "platform/host/entities/polyline.h"
#include "platform/kernel/entities/symbol/elevation.h"
#include "platform/kernel/entities/symbol/red_line.h"
#include "platform/kernel/geometry/polygon.h"
#include "platform/kernel/services/options.h"

namespace bg = boost::geometry;

namespace {

using PlanPoint = bg::model::point<double, 2, bg::cs::cartesian>;
using Box = bg::model::box<PlanPoint>;

// Widens the box by the tolerance on each side. A level or upright line, whose own box has no
// breadth, can then still be found by a neighbour that misses it by a rounding error. Heights are
// dropped, so the search works in plan.
Box BoxAround(const TADSGePoint3d& low, const TADSGePoint3d& high) {
  const double margin = VekGeLib::DistanceTolerance;
  return {{low.x - margin, low.y - margin}, {high.x + margin, high.y + margin}};
}

// A line fills the box of its two ends, but an arc can bulge beyond its ends and so gets the box
// of its whole circle: radius 5 about (10, 0) gives (5, -5) to (15, 5). Too large a box costs only
// one more intersection test; too small a one would lose crossings.
Box BoxOf(const ZYGeCurveSegment& segment) {
  const TADSGePoint3d &a = segment.GetStartPoint(), &b = segment.GetEndPoint();
  if (segment.IsLine())
    return BoxAround({std::min(a.x, b.x), std::min(a.y, b.y)}, {std::max(a.x, b.x), std::max(a.y, b.y)});
  const ZYGeCircle circle = segment.GetCircle();
  const TADSGePoint3d reach(circle.GetRadius(), circle.GetRadius());
  return BoxAround(circle.Center() - reach, circle.Center() + reach);
}

// Points that are no nearer to each other than the tolerance.
class DistinctPoints {
 public:
  // The first point at a place wins. A later one is dropped when it differs by no more than the
  // tolerance in both x and y, whatever its z.
  void Add(const TADSGePoint3d& point) {
    if (places_.qbegin(bg::index::intersects(BoxAround(point, point))) != places_.qend()) return;
    places_.insert(PlanPoint(point.x, point.y));
    points.push_back(point);
  }
  std::vector<TADSGePoint3d> points;

 private:
  // Only for the search; the order and the heights are kept in points.
  bg::index::rtree<PlanPoint, bg::index::quadratic<16>> places_;
};

}  // namespace

// Pairs whose boxes overlap are found through the tree, so that not every segment is tested
// against every other. A place where three segments meet can be returned once per pair; PointsOf
// removes such repeats.
std::vector<TADSGePoint3d> CrossingsOf(const std::vector<ZYGeCurveSegment>& segments) {
  using Entry = std::pair<Box, size_t>;
  std::vector<Entry> boxes;
  for (size_t i = 0; i < segments.size(); i++) boxes.emplace_back(BoxOf(segments[i]), i);
  const bg::index::rtree<Entry, bg::index::quadratic<16>> tree(boxes);
  std::vector<TADSGePoint3d> crossings;
  std::vector<size_t> near;
  for (size_t i = 0; i < segments.size(); i++) {
    near.clear();
    // Taking higher indexes only leaves out the segment itself and pairs already done: of 0, 1 and
    // 2 the tests are 0-1, 0-2 and 1-2.
    for (auto it = tree.qbegin(bg::index::intersects(boxes[i].first)); it != tree.qend(); ++it)
      if (it->second > i) near.push_back(it->second);
    // The tree returns hits in an order of its own. Sorted, the crossings, and with them the
    // numbers of the marks, follow the order of the segments.
    std::sort(near.begin(), near.end());
    for (const size_t other : near) {
      TADSGePoint3d found[2];
      const int count = segments[i].Intersection(segments[other], found[0], found[1]);
      crossings.insert(crossings.end(), found, found + count);
    }
  }
  return crossings;
}

// Sorts the points of all objects into kinds first and joins the wanted kinds afterwards, so the
// order of selection counts only within a kind.
std::vector<TADSGePoint3d> PointsOf(const TPickEntSet& objects, const BatchPoints& wanted) {
  // In the order in which the kinds are marked.
  std::vector<TADSGePoint3d> vertexes, siteVertexes, points, lineEnds, arcEnds, heights, circleCentres,
      arcCentres, pathCentres;
  std::vector<ZYGeCurveSegment> lines, arcs, circles, paths;
  for (const TEntitySet object : objects) {
    const ObjectGuard<AcDbEntity> entity(object.Id(), AcDb::kForRead);
    if (!entity) continue;
    if (const auto* const point = AcDbPoint::cast(entity.Get())) {
      points.push_back(point->position());
    } else if (const auto* const height = TDbSymbElevation::cast(entity.Get())) {
      heights.push_back(height->GetLocation());
    } else if (const auto* const site = TDbAreaRedLine::cast(entity.Get())) {
      TADSGePointList outline;
      site->GetRedLinePoints(outline);
      siteVertexes.insert(siteVertexes.end(), outline.begin(), outline.end());
    } else if (PlanePolyline::cast(entity.Get())) {
      const ZYGePoly2D path(object);
      vertexes.insert(vertexes.end(), path.begin(), path.end());
      for (int i = 0; i < path.TotalSegments(); i++) {
        ZYGeCurveSegment& segment = paths.emplace_back();
        path.Nth(i, segment);
        if (segment.IsArc()) pathCentres.push_back(segment.GetCircle().Center());
      }
    } else if (const ZYGeCurveSegment segment(object); segment.IsCircle()) {
      // A circle has no ends to mark, so it must be caught before the branch for lines and arcs.
      circles.push_back(segment);
      circleCentres.push_back(segment.GetCircle().Center());
    } else if (segment.IsValid()) {
      (segment.IsArc() ? arcs : lines).push_back(segment);
      auto& ends = segment.IsArc() ? arcEnds : lineEnds;
      ends.push_back(segment.GetStartPoint());
      ends.push_back(segment.GetEndPoint());
      if (segment.IsArc()) arcCentres.push_back(segment.GetCircle().Center());
    }
  }
  // Shared by all kinds: a line end on a polyline vertex that was already added gives no second
  // mark.
  DistinctPoints all;
  const auto add = [&all](int isWanted, const std::vector<TADSGePoint3d>& more) {
    if (isWanted)
      for (const TADSGePoint3d& point : more) all.Add(point);
  };
  add(wanted.vertexes, vertexes);
  add(wanted.siteVertexes, siteVertexes);
  add(wanted.points, points);
  add(wanted.ends, lineEnds);
  add(wanted.ends, arcEnds);
  add(wanted.heights, heights);
  add(wanted.centres, circleCentres);
  add(wanted.centres, arcCentres);
  add(wanted.centres, pathCentres);
  // Leaves before the search for pairs, the costly part, when no crossings are wanted.
  if (!wanted.crossings) return all.points;
  for (const auto* const more : {&arcs, &circles, &paths})
    lines.insert(lines.end(), more->begin(), more->end());
  add(true, CrossingsOf(lines));
  return all.points;
}
