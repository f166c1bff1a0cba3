// Order and direction of the axes of a set.
#include "platform/kernel/entities/axis/axis_net.h"

#include <cmath>

#include "platform/kernel/services/options.h"

namespace {

double RadiusOf(const ZYGeCurveSegment& arc) {
  return arc.GetCircle().GetRadius();
}

// Two axes on one line: the rays of a centre between them, unless they overlap.
bool FaceEachOther(const ZYGeCurveSegment& a, const ZYGeCurveSegment& b, TADSGePoint3d& centre) {
  // The nearest point on an axis equals the other's middle just when the axis covers that middle,
  // so the two overlap there.
  const auto holdsMiddleOf = [](const ZYGeCurveSegment& axis, const ZYGeCurveSegment& other) {
    return axis.closestPointTo(other.MidPoint()) == other.MidPoint();
  };
  if (!SameLine(a, b) || holdsMiddleOf(a, b) || holdsMiddleOf(b, a)) return false;
  const TADSGePoint3d nearA = a.NearPoint(b.MidPoint()), nearB = b.NearPoint(a.MidPoint());
  centre = (nearA + nearB) / 2;
  // A distance below the tolerance means that nearB lies at or beyond one end of a. For a from 0
  // to 10 and b from 14 to 20 on one line, the centre is 12.
  return a.PathDistance(nearB, 1) < VekGeLib::DistanceTolerance ||
         a.PathDistance(nearB, 0) < VekGeLib::DistanceTolerance;
}

}  // namespace

double TurnTo(double angle) {
  // fmod keeps the sign of the angle, so a negative remainder is lifted by a full turn: -90
  // degrees becomes 270.
  double turned = std::fmod(angle, 2 * M_PI);
  if (turned < 0) turned += 2 * M_PI;
  return 2 * M_PI - turned < VekGeLib::_angSnap ? 0 : turned;
}

ZYGeCurveSegment Reversed(const ZYGeCurveSegment& curve) {
  // With the ends swapped, the bulge must change its sign, or an arc would fall on the other side
  // of its chord.
  return {curve.EndPoint(), curve.StartPoint(), -curve.GetBulge(), curve.GetLineFlag()};
}

bool SameLine(const ZYGeCurveSegment& a, const ZYGeCurveSegment& b, double apart) {
  if (a.IsLine() != b.IsLine()) return false;
  if (!a.IsLine())
    return a.GetCircle().GetCenterPt().Distance2d(b.GetCircle().GetCenterPt()) <= apart &&
           std::abs(RadiusOf(a) - RadiusOf(b)) <= apart;
  // Both ends of b are measured, as a line that crosses a could have one end on it.
  return std::abs(a.GetDist2Me(b.StartPoint())) <= apart && std::abs(a.GetDist2Me(b.EndPoint())) <= apart;
}

bool IsSameAxis(const ZYGeCurveSegment& axis, const ZYGeCurveSegment& drawn) {
  if (drawn.IsCircle()) {
    // Its tangent stands for it.
    const auto centre = drawn.GetCircle().GetCenterPt();
    // The axis must start on the circle and run square to the radius there: a circle of radius 5
    // about the origin matches a line from (5, 0) straight up.
    const AcGeVector3d out = axis.StartPoint() - centre;
    return axis.IsLine() &&
           std::abs(out.length() - drawn.GetCircle().GetRadius()) < VekGeLib::DistanceTolerance &&
           std::abs(out.normal().dotProduct(axis.Direction3d())) < VekGeLib::_angSnap;
  }
  if (!SameLine(axis, drawn)) return false;
  // On one line there may be a ray on the other side of the centre, or the axis of another grid.
  const auto common = axis.closestPointTo(drawn.MidPoint());
  const auto isEnd = [&](const ZYGeCurveSegment& curve) {
    return common == curve.StartPoint() || common == curve.EndPoint();
  };
  // The shared point must lie on both curves and not be an end of both. For an axis from 0 to 10,
  // a piece from 4 to 6 matches at 5, while one from 10 to 20 touches at 10 and does not.
  return common.Distance2d(drawn.closestPointTo(common)) <= VekGeLib::DistanceTolerance &&
         !(isEnd(axis) && isEnd(drawn));
}

AxisNet NetOf(const std::vector<ZYGeCurveSegment>& axes) {
  if (axes.empty()) return {};
  ZYGeCurveSegment first = axes[0];
  // The first axis decides for arcs; in a set led by a line, arcs are passed over below.
  if (!first.IsLine()) return {AxisNet::Arcs, first.GetCircle().GetCenterPt()};
  first.SetLineFlag(0);
  for (size_t i = 1; i < axes.size(); i++) {
    ZYGeCurveSegment other = axes[i];
    if (!other.IsLine()) continue;
    other.SetLineFlag(0);
    TADSGePoint3d centre, second;
    // Axes are compared with the first one, and the first that meets or faces it gives the centre.
    // If none does, the set counts as parallel.
    if (RunAlike(first, other) ? FaceEachOther(first, other, centre)
                               : first.Intersection(other, centre, second) > 0)
      return {AxisNet::Radial, centre};
  }
  return {};
}

bool MustTurn(const AxisNet& net, const ZYGeCurveSegment& first, const ZYGeCurveSegment& axis) {
  if (!axis.IsLine()) return axis.GetBulge() < 0;
  if (net.kind == AxisNet::Radial)
    return net.centre.Distance2d(axis.StartPoint()) > net.centre.Distance2d(axis.EndPoint());
  // The cosine is negative when the directions differ by more than 90 degrees, and it needs no
  // care for angles that wrap: 0 and 350 degrees run alike.
  return net.kind == AxisNet::Parallel && std::cos(first.Direction() - axis.Direction()) < 0;
}

int OrderOf(const AxisNet& net, const std::vector<ZYGeCurveSegment>& axes, int before) {
  if (axes.size() < 2) return before < 0 ? -1 : 1;
  if (net.kind == AxisNet::Arcs) return RadiusOf(axes.back()) >= RadiusOf(axes[0]) ? 1 : -1;
  if (net.kind == AxisNet::Parallel) return axes[0].GetDist2Me(axes.back().StartPoint()) >= 0 ? 1 : -1;
  // Of two rays only the arc between them tells it.
  if (axes.size() == 2) return before < 0 ? -1 : 1;
  double turned = 0;
  // Counter-clockwise rays at 0, 90 and 180 degrees add up to 180; the same rays in reverse add
  // 270 twice, which is more than one turn.
  for (size_t i = 1; i < axes.size(); i++) turned += TurnTo(axes[i].Direction() - axes[i - 1].Direction());
  return turned < 2 * M_PI + VekGeLib::_angSnap ? 1 : -1;
}

int PlaceInOrder(const AxisNet& net, const std::vector<ZYGeCurveSegment>& axes, const ZYGeCurveSegment& axis,
                 int before) {
  const int count = static_cast<int>(axes.size()), order = OrderOf(net, axes, before);
  if (count == 0) return 0;
  if (net.kind == AxisNet::Radial) {
    const double from = axes[0].Direction();
    // Angles are swept from the first ray in the direction of the order, so they grow along the
    // list for either order.
    const auto swept = [&](const ZYGeCurveSegment& ray) { return TurnTo(order * (ray.Direction() - from)); };
    const double at = swept(axis), last = swept(axes.back());
    // Outside the fan the smaller gap wins. With rays at 0, 30 and 60 degrees, 90 goes behind the
    // last, and 350 goes to the front, being 290 past the last but 10 before the first.
    if (at > last) return at - last <= 2 * M_PI - at + VekGeLib::_angSnap ? count : 0;
    for (int i = 1; i < count; i++)
      if (swept(axes[i]) > at) return i;
    return count;
  }
  if (count == 1 && !before) return axis.StartPoint() < axes[0].StartPoint() ? 0 : 1;
  const auto place = [&](const ZYGeCurveSegment& other) {
    // Multiplied by the order, the values grow along the list even when radii shrink: between 6000
    // and 3000, a radius of 4500 gets index 1.
    return order * (net.kind == AxisNet::Arcs ? RadiusOf(other) : axes[0].GetDist2Me(other.StartPoint()));
  };
  for (int i = 0; i < count; i++)
    if (place(axes[i]) > place(axis)) return i;
  return count;
}
