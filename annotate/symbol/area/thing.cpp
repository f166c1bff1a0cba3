// Shuts the doors of a block.
#include "annotate/symbol/area/thing.h"

#include <algorithm>

#include "platform/host/finding/hit_tests.h"
#include "platform/kernel/geometry/arc.h"

using Curves = std::vector<PlanCurve>;

namespace {

// Metres.
constexpr double kNarrowestLeaf = 0.25, kWidestLeaf = 3.5;  // of shafts, of gates
constexpr double kLeafDepth = 0.06;
constexpr double kLongestDoor = 10;      // with the windows beside it
constexpr double kThickestWindow = 0.9;  // of bays

bool LiesOn(const PlanCurve& piece, const PlanCurve& line, double metre) {
  const auto isNear = [&](const AcGePoint3d& end) {
    return PlanDistance(line.NearestTo(end), end) < kLeafDepth * metre;
  };
  return line.sweep == 0 && line.Length() > piece.Length() - 2 * kLeafDepth * metre && isNear(piece.from) &&
         isNear(piece.to);
}

// The leaf of a door: as it is drawn, and as it may stand besides.
struct Leaf {
  Curves open, shut;
};

// By the arc of its swing; none: the arc is something else.
Leaf LeafOf(const PlanCurve& arc, const Curves& curves, double metre) {
  const double turn = std::fabs(arc.sweep);
  if (arc.radius < kNarrowestLeaf * metre || arc.radius > kWidestLeaf * metre) return {};
  if (turn < 0.1 || turn > 3.2) return {};  // ellipses come as short arcs
  Leaf leaf;
  AcGePoint3d hinge = arc.centre;
  for (const double part : {0.0, 0.5, 1.0}) {
    if (part == 0.5 && turn < 3) continue;  // some swing both ways
    const PlanCurve way = PlanCurve::Line(arc.centre, arc.PointAt(part));
    const auto line = std::find_if(curves.begin(), curves.end(),
                                   [&](const PlanCurve& drawn) { return LiesOn(way, drawn, metre); });
    (line == curves.end() ? leaf.shut : leaf.open).push_back(way);
    if (line == curves.end()) continue;
    for (const double end : {0.0, 0.5, 1.0})  // arcs that were typed have their centres a little beside it
      if (PlanDistance(line->PointAt(end), arc.centre) < arc.radius / 100) hinge = line->PointAt(end);
  }
  if (leaf.open.empty()) return {};
  for (Curves* ways : {&leaf.open, &leaf.shut})
    for (PlanCurve& way : *ways) way = PlanCurve::Line(hinge, way.to);
  return leaf;
}

// Through straight pieces that run on from each other; radius 0: they are none that a door swings along.
PlanCurve ArcAlong(const Curves& pieces) {
  if (pieces.size() < 3) return {};
  const ZYGeArc arc(pieces.front().from, pieces[pieces.size() / 2].from, pieces.back().to);
  const bool isRound = std::all_of(pieces.begin(), pieces.end(), [&](const PlanCurve& piece) {
    return std::fabs(PlanDistance(piece.to, arc.Center()) - arc.GetRadius()) < arc.GetRadius() / 100;
  });
  const double turn = arc.GetBulge();
  if (!isRound || turn < 0.7 || turn > 1.8) return {};
  return PlanCurve::Arc(arc.Center(), arc.GetRadius(), arc.GetStartAngle(), turn);
}

// Swings of doors may be drawn as polygons. Round glass and trays stay what they are.
Curves WithSwings(const Curves& drawn, double metre) {
  const auto runsOn = [&](const PlanCurve& piece, const PlanCurve& next) {
    return piece.sweep == 0 && next.sweep == 0 && PlanDistance(piece.to, next.from) < 0.001 * metre &&
           piece.DirectionAt(1).dotProduct(next.DirectionAt(0)) > 0.8;
  };
  Curves curves;
  for (auto first = drawn.begin(); first != drawn.end();) {
    auto last = first + 1;
    while (last != drawn.end() && runsOn(last[-1], *last)) ++last;
    const PlanCurve arc = ArcAlong({first, last});
    if (LeafOf(arc, drawn, metre).shut.empty())
      curves.insert(curves.end(), first, last);
    else
      curves.push_back(arc);
    first = last;
  }
  return curves;
}

// No thicker than a window. Which leaf is open and which a threshold may not be known: then there are two.
std::vector<Strip> StripsOf(const Curves& lines, const Curves& leaves, const AcGeVector3d& axis,
                            double metre) {
  std::vector<Strip> strips;
  for (const AcGeVector3d& along : {axis, axis.perpVector()}) {
    std::vector<AcGePoint3d> points = PointsOn(lines);
    for (const PlanCurve& leaf : leaves) {
      points.push_back(leaf.from);
      if (std::fabs(leaf.DirectionAt(0).dotProduct(along)) > 0.999) points.push_back(leaf.to);
    }
    const Strip strip = StripRound(points, along);
    const double least = std::max(strip.Width(), kNarrowestLeaf * metre);
    if (strip.Width() < kThickestWindow * metre && strip.length >= least) strips.push_back(strip);
  }
  return strips;
}

}  // namespace

Strip StripRound(const std::vector<AcGePoint3d>& points, const AcGeVector3d& along) {
  Strip strip{points[0], along, 0, 0, 0};
  double first = 0, last = 0;
  for (const AcGePoint3d& point : points) {
    first = std::min(first, strip.WayOf(point)), last = std::max(last, strip.WayOf(point));
    strip.low = std::min(strip.low, strip.AcrossOf(point));
    strip.high = std::max(strip.high, strip.AcrossOf(point));
  }
  return {strip.At(first, 0), along, last - first, strip.low, strip.high};
}

std::vector<AcGePoint3d> PointsOn(const Curves& curves) {
  std::vector<AcGePoint3d> points;
  for (const PlanCurve& curve : curves)
    for (const double part : {0.0, 0.25, 0.5, 0.75, 1.0}) points.push_back(curve.PointAt(part));
  return points;
}

AcGeVector3d DirectionOf(const Curves& curves) {
  const PlanCurve* longest = &curves[0];
  for (const PlanCurve& curve : curves)
    if (curve.sweep == 0 && (longest->sweep != 0 || curve.Length() > longest->Length())) longest = &curve;
  return longest->DirectionAt(0);
}

std::pair<double, double> ReachAcross(const Thing& thing, const Strip& strip) {
  double low = HUGE_VAL, high = -HUGE_VAL;
  for (const PlanCurve& line : thing.lines)
    for (const double part : {0.0, 0.25, 0.5, 0.75}) {
      const double across = strip.AcrossOf(line.PointAt(part));
      low = std::min(low, across), high = std::max(high, across);
    }
  return {low, high};
}

bool Closes(const Thing& thing, const Strip& gap, double metre) {
  if (thing.hasDoor || thing.isThin) return true;
  const auto [low, high] = ReachAcross(thing, gap);
  return low < gap.low + 0.01 * metre && high > gap.high - 0.01 * metre;
}

Thing ThingOf(const Curves& drawn, const AcGeVector3d& axis, double metre) {
  Thing thing;
  const Strip whole = StripRound(PointsOn(drawn), axis);
  thing.length = std::max(whole.length, whole.Width());
  const Curves curves = thing.length < kLongestDoor * metre ? WithSwings(drawn, metre) : drawn;
  Curves &open = thing.leaves, &shut = thing.shut;
  for (const PlanCurve& arc : curves) {
    if (arc.sweep == 0) continue;
    const Leaf leaf = LeafOf(arc, curves, metre);
    if (leaf.open.empty()) thing.lines.push_back(arc);
    open.insert(open.end(), leaf.open.begin(), leaf.open.end());
    thing.hasDoor |= !leaf.shut.empty();
    const Curves& ways = leaf.shut.empty() ? leaf.open : leaf.shut;  // a threshold is drawn like a leaf
    shut.insert(shut.end(), ways.begin(), ways.end());
  }
  std::copy_if(curves.begin(), curves.end(), std::back_inserter(thing.lines), [&](const PlanCurve& line) {
    return line.sweep == 0 && std::none_of(open.begin(), open.end(), [&](const PlanCurve& leaf) {
             return LiesOn(line, leaf, metre) || LiesOn(leaf, line, metre);
           });
  });
  thing.strips = StripsOf(thing.lines, shut, axis, metre);
  // Gratings in the floor are as wide as windows with their sills, but have many bars.
  const double thickest = (thing.lines.size() > 12 ? 0.251 : 0.31) * metre;
  for (const Strip& strip : thing.strips) thing.isThin |= strip.Width() < thickest;
  thing.lines.insert(thing.lines.end(), shut.begin(), shut.end());
  thing.points = PointsOn(thing.lines);
  const auto onLeaves = PointsOn(thing.leaves);
  thing.points.insert(thing.points.end(), onLeaves.begin(), onLeaves.end());
  return thing;
}
