// Closes the leaves of doors.
#include "annotate/symbol/area/closed_door.h"

#include <algorithm>
#include <numbers>
#include <optional>

#include "platform/host/finding/hit_tests.h"

static double DistanceTo(const PlanCurve& line, const AcGePoint3d& point) {
  return PlanDistance(line.PointAt(line.PartAt(point)), point);
}

// Where a leaf turns that reaches the arc: at one of its ends, or in the middle of one drawn open both ways.
static std::optional<AcGePoint3d> HingeOf(const PlanCurve& arc, const std::vector<PlanCurve>& curves,
                                          double leafDepth) {
  for (const PlanCurve& leaf : curves) {
    if (leaf.sweep != 0 || std::min(DistanceTo(leaf, arc.from), DistanceTo(leaf, arc.to)) > leafDepth)
      continue;
    for (const double part : {0.0, 0.5, 1.0})  // arcs that were typed have their centres a little beside it
      if (PlanDistance(leaf.PointAt(part), arc.centre) < arc.radius / 100) return leaf.PointAt(part);
  }
  return std::nullopt;
}

ClosedLeaves CloseLeaves(const std::vector<PlanCurve>& curves, double metre) {
  const double leafDepth = 0.06 * metre;
  std::vector<PlanCurve> leaves;
  ClosedLeaves closed;
  for (const PlanCurve& arc : curves) {
    const double turn = std::fabs(arc.sweep);
    const auto hinge = turn > 0 && turn < 3.2 ? HingeOf(arc, curves, leafDepth) : std::nullopt;
    if (!hinge && turn > 0) closed.curves.push_back(arc);
    if (!hinge) continue;
    const int swings = turn > 3 ? 2 : 1;  // some leaves swing both ways
    for (const double part : {0.0, 0.5, 1.0})
      if (part != 0.5 || swings == 2) leaves.push_back(PlanCurve::Line(*hinge, arc.PointAt(part)));
    closed.swept += arc.radius * arc.radius * swings;
  }
  closed.curves.insert(closed.curves.end(), leaves.begin(), leaves.end());
  for (const PlanCurve& curve : curves) {
    const bool isLeaf = std::any_of(leaves.begin(), leaves.end(), [&](const PlanCurve& leaf) {
      return curve.Length() > leaf.Length() / 2 && DistanceTo(leaf, curve.from) < leafDepth &&
             DistanceTo(leaf, curve.to) < leafDepth;
    });
    if (curve.sweep == 0 && !isLeaf) closed.curves.push_back(curve);
  }
  return closed;
}
