// Breaks at chosen places of a cut outline.
#include "annotate/symbol/section/cut_edges.h"

#include <cmath>

#include "platform/kernel/services/options.h"

// Puts breaks at picked places of a cut outline. The type of an edge is its number of breaks,
// which sit in the middles of equal parts of it. EdgeAtPick finds the edge and moves the point
// onto it; BreakAt then raises the number, or uses Divide to split the edge so that each wanted
// break falls in the middle of a new edge.
static constexpr double kReach = 3.5;  // paper millimetres: picks of a zigzag mean its edge
static constexpr int kMostBreaks = 255;

int EdgeAtPick(const TDbSymbCut& cut, TADSGePoint3d& point) {
  const ZYGePoly2D& outline = cut.GetOutline();
  int nearest = -1;
  // Shrinks to the best distance so far, so it is both the limit and the comparison.
  double reach = kReach * cut.GetPScale();
  TADSGePoint3d foot;
  for (int i = 0; i < outline.TotalSegments(); i++) {
    ZYGeCurveSegment edge;
    outline.Nth(i, edge);
    const TADSGePoint3d closest = edge.closestPointTo(point);
    if (const double distance = closest.Distance2d(point); distance < reach) {
      reach = distance;
      nearest = i;
      foot = closest;
    }
  }
  if (nearest >= 0) point = foot;
  return nearest;
}

static ZYGeCurveSegment EdgeOf(const TDbSymbCut& cut, int edge) {
  ZYGeCurveSegment segment;
  cut.GetOutline().Nth(edge, segment);
  return segment;
}

// Divides an edge at distances from its start; types: of its parts.
static void Divide(TDbSymbCut& cut, int edge, const std::vector<double>& places,
                   const std::vector<int>& types) {
  // Copied before the outline changes: the places count from the start of the undivided edge. They
  // must ascend, and there is one type more than places.
  const ZYGeCurveSegment whole = EdgeOf(cut, edge);
  for (size_t i = 0; i < places.size(); i++) {
    TADSGePoint3d vertex;
    whole.Polar(places[i], vertex, 1);
    cut.InsertNode(edge + 1 + static_cast<long>(i), vertex);
  }
  for (size_t i = 0; i < types.size(); i++) cut.SetEdgeType(edge + static_cast<long>(i), types[i]);
}

void BreakAt(TDbSymbCut& cut, int edge, const TADSGePoint3d& point) {
  const double tolerance = VekGeLib::DistanceTolerance;
  double length = EdgeOf(cut, edge).GetLength(), place = EdgeOf(cut, edge).PathDistance(point, 1);
  const int breaks = cut.GetEdgeType(edge);
  if (place <= tolerance || place >= length - tolerance) return;
  if (breaks == 0) {  // a printed piece with the point in its middle, from the nearer end on
    if (std::abs(place - length / 2) <= tolerance) return cut.SetEdgeType(edge, 1);
    // With length 100 and a point at 30, the part from 0 to 60 gets the break; at 80 it is the
    // part from 60 to 100.
    if (place < length / 2) return Divide(cut, edge, {2 * place}, {1, 0});
    return Divide(cut, edge, {2 * place - length}, {0, 1});
  }
  // The nearest border between two parts. A point there lies midway between two breaks, so one
  // more break is added and all are spread evenly again.
  const double part = length / breaks, before = std::floor(place / part + 0.5);
  if (std::abs(place - before * part) <= tolerance) {
    if (breaks < kMostBreaks) cut.SetEdgeType(edge, breaks + 1);
    return;
  }
  // Each part becomes an edge with one break; the rest deals with the part that holds the point.
  // Of two breaks on 100, a point at 60 goes on as 10 on an edge of 50.
  if (breaks > 1) {
    std::vector<double> places;
    for (int i = 1; i < breaks; i++) places.push_back(i * part);
    Divide(cut, edge, places, std::vector<int>(breaks, 1));
    const int within = static_cast<int>(place / part);
    edge += within;
    place -= within * part;
    length = part;
  }
  const double middle = length / 2;
  if (std::abs(place - middle) <= tolerance) return;  // it has that break
  if (std::abs(place - middle) <= length / 4) {
    // Both breaks get equal parts that meet halfway between them. With length 100 and a point at
    // 60, the cuts are at 45, 55 and 65, with breaks at 50 and 60.
    const double between = (place + middle) / 2, one = 2 * place - between, other = 2 * middle - between;
    Divide(cut, edge, {std::min(one, other), between, std::max(one, other)}, {0, 1, 1, 0});
  } else if (place < middle) {
    // Farther off, the old break keeps what lies between: a point at 10 of 100 gives parts 0 to 20
    // and 20 to 80, with breaks at 10 and 50.
    Divide(cut, edge, {2 * place, length - 2 * place}, {1, 1, 0});
  } else {
    Divide(cut, edge, {2 * length - 2 * place, 2 * place - length}, {0, 1, 1});
  }
}
