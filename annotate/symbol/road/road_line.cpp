// Joins curves and finds places on them.
#include "annotate/symbol/road/road_line.h"

#include "annotate/frame/selection.h"
#include "annotate/symbol/elevation/elevation_reference.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/picks.h"

// Finds the nearest place on a path and builds such paths from picked curves. NearestOn walks the
// segments and sums their lengths, so that a place gets a distance from the path's start.
// PickRoadLine lets the user select curves and hands them to ChainCurves, which joins them end to
// end with Append, whatever their own directions. CompletePair is separate and brings a selection
// of marks to exactly two.
PlaceOnPath NearestOn(const ZYGePoly2D& path, const TADSGePoint3d& place) {
  PlaceOnPath nearest;
  double best = HUGE_VAL, before = 0;
  const int count = path.TotalSegments();
  for (int i = 0; i < count; i++) {
    ZYGeCurveSegment segment;
    path.Nth(i, segment);
    const TADSGePoint3d point = segment.closestPointTo(place);
    // Strictly less, so where two segments meet at the nearest point the earlier one gives the
    // direction.
    if (const double distance = point.Distance2d(place); distance < best) {
      best = distance;
      const double direction = segment.Direction(point);
      const AcGeVector3d way = place - point, along = Towards(direction);
      // How far the place lies ahead of the nearest point, in the path's direction. Beside an end
      // this is 0, which does not count as beyond.
      const double past = way.dotProduct(along), tolerance = VekGeLib::DistanceTolerance;
      const auto isAt = [&](const TADSGePoint3d& end) { return point.Distance2d(end) <= tolerance; };
      // Only the free ends of the path can be passed: a place outside a bend is nearest to an
      // inner node and stays on the line.
      nearest = {point, before + std::max(segment.PathDistance(point, 1), 0.0), direction,
                 (i == 0 && isAt(segment.GetStartPoint()) && past < -tolerance) ||
                     (i == count - 1 && isAt(segment.GetEndPoint()) && past > tolerance)};
    }
    before += segment.GetLength();
  }
  return nearest;
}

static bool Touch(const TADSGePoint3d& a, const TADSGePoint3d& b) {
  return a.Distance2d(b) <= VekGeLib::DistanceTolerance;
}

// Adds a curve that begins or ends where the path ends.
static bool Append(ZYGePoly2D& path, ZYGePoly2D curve) {
  // Turned round if need be, so that the curve starts where the path ends.
  if (Touch(*path.Last(), *curve.Last())) curve.Reverse();
  if (!Touch(*path.Last(), *curve.First())) return false;
  // The shared node is not added twice; it takes over the bulge of the curve's first segment
  // instead.
  path.SetBulge(path.Length() - 1, curve.GetBulge(0));
  for (int i = 1; i < curve.Length(); i++)
    path.AppendNode(curve[i], i + 1 < curve.Length() ? curve.GetBulge(i) : 0);
  return true;
}

bool ChainCurves(const TPickEntSet& curves, ChainEnds ends, ZYGePoly2D& path) {
  std::vector<ZYGePoly2D> rest;
  for (const TEntitySet curve : curves) {
    rest.emplace_back(curve).SetClosed(0);
    if (!rest.back()) return false;
  }
  if (rest.empty()) return false;
  path = rest[0];
  rest.erase(rest.begin());
  // Turns the first curve so that its end faces the first of the others that touches it. From then
  // on the path grows at that end alone.
  if (ends == ChainEnds::kFirst)
    for (const ZYGePoly2D& other : rest) {
      const auto meets = [&other](const TADSGePoint3d& end) {
        return Touch(end, *other.First()) || Touch(end, *other.Last());
      };
      if (meets(*path.Last())) break;
      if (!meets(*path.First())) continue;
      path.Reverse();
      break;
    }
  while (!rest.empty()) {
    // Changes the path when it succeeds. The search stops at the first success, so each round
    // joins one curve, which is then erased from the rest. With kBoth the path is turned to try
    // its start, and turned back to keep its direction.
    const auto joins = [&](const ZYGePoly2D& curve) {
      if (Append(path, curve)) return true;
      if (ends == ChainEnds::kFirst) return false;
      path.Reverse();
      const bool joined = Append(path, curve);
      path.Reverse();
      return joined;
    };
    const auto next = std::find_if(rest.begin(), rest.end(), joins);
    if (next == rest.end()) return false;
    rest.erase(next);
  }
  return true;
}

PickedLine PickRoadLine(const RoadLinePrompts& prompts, TPickEntSet& curves, ZYGePoly2D& path) {
  const TRBList filter(RTDXF0, L"POLYLINE,LWPOLYLINE,LINE,ARC");
  if (SelectLoopWithCount(prompts.first, prompts.later, filter, curves, nullptr, nullptr, 0) != RTNORM)
    return PickedLine::kNone;
  if (ChainCurves(curves, prompts.ends, path)) return PickedLine::kPath;
  acutPrintf(L"%s", prompts.broken);
  return PickedLine::kBroken;
}

PairOfMarks CompletePair(TPickEntSet& marks, const wchar_t* secondPrompt) {
  if (marks.Length() > 2) {
    acutPrintf(L"\n选择超过两个标高,请重新选择!");
    return PairOfMarks::kAgain;
  }
  if (marks.Length() == 2) return PairOfMarks::kComplete;
  TEntitySet second;
  if (SelectEntity(secondPrompt, second, HeightMarks()) != RTNORM) return PairOfMarks::kGivenUp;
  marks.Add(second);
  // Counted anew, as an empty selection has a single mark after this pick and must be made again.
  return marks.Length() == 2 ? PairOfMarks::kComplete : PairOfMarks::kAgain;
}
