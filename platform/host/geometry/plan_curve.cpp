// Straight pieces and arcs in plan.
#include "platform/host/geometry/plan_curve.h"

#include <algorithm>
#include <numbers>

// Handles straight pieces and arcs in plan through one type, in which a sweep of 0 means straight
// and any other sweep an arc, counter-clockwise when positive. Positions are parts, 0 at the start
// and 1 at the end; PointAt goes from part to point and PartAt back. Meet finds the crossings of
// endless lines and whole circles first and then drops those that lie off the pieces. The last
// functions treat a vector of curves as one chain, taken in order.
static constexpr double kFullTurn = 2 * std::numbers::pi;

PlanCurve PlanCurve::Line(const AcGePoint3d& from, const AcGePoint3d& to) {
  PlanCurve line;
  line.from = from, line.to = to;
  return line;
}

PlanCurve PlanCurve::Arc(const AcGePoint3d& centre, double radius, double startAngle, double sweep) {
  PlanCurve arc;
  arc.centre = centre, arc.radius = radius, arc.startAngle = startAngle, arc.sweep = sweep;
  const auto at = [&](double angle) {
    return centre + AcGeVector3d(std::cos(angle), std::sin(angle)) * radius;
  };
  arc.from = at(startAngle);
  // A whole circle takes its start as its end, so that rounding in cos and sin cannot leave a gap.
  arc.to = std::fabs(sweep) >= kFullTurn ? arc.from : at(startAngle + sweep);
  return arc;
}

PlanCurve PlanCurve::Bulge(const AcGePoint3d& from, const AcGePoint3d& to, double bulge) {
  auto curve = Line(from, to);
  const auto chord = to - from;
  // A bulge of 0 would divide by zero below, and without a chord in plan there is no circle to
  // find; both stay straight.
  if (bulge == 0 || (chord.x == 0 && chord.y == 0)) return curve;
  curve.sweep = 4 * std::atan(bulge);
  // The bulge is the tangent of a quarter of the sweep. From (0,0) to (2,0) with 0.5, half is
  // 0.375, so the centre is (1, 0.75), left of the chord, and the radius is 1.25. A bulge of 1
  // gives 0: a half circle about the middle.
  const double half = (1 / bulge - bulge) / 4;
  curve.centre = {(from.x + to.x) / 2 - chord.y * half, (from.y + to.y) / 2 + chord.x * half, from.z};
  curve.radius = std::hypot(from.x - curve.centre.x, from.y - curve.centre.y);
  curve.startAngle = std::atan2(from.y - curve.centre.y, from.x - curve.centre.x);
  return curve;
}

double PlanCurve::Length() const {
  return sweep == 0 ? from.distanceTo(to) : radius * std::fabs(sweep);
}

std::pair<AcGePoint3d, AcGePoint3d> PlanCurve::Box() const {
  // Flat arcs are small parts of large circles: they reach little beyond their chords.
  const bool isRound = std::fabs(sweep) > std::numbers::pi;
  // Over half a turn, the box of the whole circle is used, which may be larger than needed.
  // Otherwise the chord's box grows by the height of the arc: radius 5 and a quarter turn give
  // about 1.46. A straight piece has a reach of 0.
  const AcGePoint3d &a = isRound ? centre : from, &b = isRound ? centre : to;
  const double reach = radius * (isRound ? 1 : 1 - std::cos(sweep / 2));
  return {{std::min(a.x, b.x) - reach, std::min(a.y, b.y) - reach},
          {std::max(a.x, b.x) + reach, std::max(a.y, b.y) + reach}};
}

AcGePoint3d PlanCurve::PointAt(double part) const {
  const double z = from.z + (to.z - from.z) * part;
  if (sweep == 0) return {from.x + (to.x - from.x) * part, from.y + (to.y - from.y) * part, z};
  const double angle = startAngle + sweep * part;
  return {centre.x + radius * std::cos(angle), centre.y + radius * std::sin(angle), z};
}

AcGeVector3d PlanCurve::DirectionAt(double part) const {
  if (sweep == 0) return (to - from).normal();
  const double angle = startAngle + sweep * part;
  // The tangent for counter-clockwise travel, reversed for a negative sweep, so that it points the
  // way the curve runs.
  return AcGeVector3d(-std::sin(angle), std::cos(angle)) * (sweep < 0 ? -1 : 1);
}

PlanCurve PlanCurve::Piece(double first, double last) const {
  if (sweep == 0) return Line(PointAt(first), PointAt(last));
  return Arc(centre, radius, startAngle + sweep * first, sweep * (last - first));
}

double PlanCurve::PartAt(const AcGePoint3d& point) const {
  double part = 0;
  if (sweep == 0) {
    const double dx = to.x - from.x, dy = to.y - from.y, size = dx * dx + dy * dy;
    if (size == 0) return 0;
    part = ((point.x - from.x) * dx + (point.y - from.y) * dy) / size;
  } else {
    double turn = std::atan2(point.y - centre.y, point.x - centre.x) - startAngle;
    // From here turn counts in the direction of travel; fmod keeps the sign, hence the correction
    // after it.
    if (sweep < 0) turn = -turn;
    turn = std::fmod(turn, kFullTurn);
    if (turn < 0) turn += kFullTurn;
    // For an arc from 0 to pi/2 and a point at angle pi, the point is pi/2 beyond the end and pi
    // before the start, so the end wins.
    const double whole = std::fabs(sweep);
    // Outside the arc the nearer end counts; on a whole circle nothing is outside.
    if (turn > whole && !endlessStart && !endlessEnd) return turn - whole < kFullTurn - turn ? 1 : 0;
    return turn / whole;
  }
  if (!endlessStart) part = std::max(part, 0.0);
  if (!endlessEnd) part = std::min(part, 1.0);
  return part;
}

static double PlanDistance(const AcGePoint3d& a, const AcGePoint3d& b) {
  return std::hypot(a.x - b.x, a.y - b.y);
}

// Crossings of the endless line with the whole circle.
static void MeetCircle(const PlanCurve& line, const PlanCurve& arc, std::vector<AcGePoint3d>& found) {
  const auto u = AcGeVector3d(line.to.x - line.from.x, line.to.y - line.from.y).normal();
  if (u.isZeroLength()) return;
  const AcGeVector3d toCentre(arc.centre.x - line.from.x, arc.centre.y - line.from.y);
  // For the line y = 3 and radius 5 about the origin, aside is 3 and half becomes 4, so the
  // crossings are (-4, 3) and (4, 3).
  const double along = toCentre.dotProduct(u), aside = std::fabs(toCentre.crossProduct(u).z);
  const double tolerance = AcGeContext::gTol.equalPoint();
  if (aside > arc.radius + tolerance) return;
  const AcGePoint3d foot(line.from.x + u.x * along, line.from.y + u.y * along);
  const double half = std::sqrt(std::max(0.0, arc.radius * arc.radius - aside * aside));
  if (aside >= arc.radius - tolerance) {
    found.push_back(foot);  // touches
    return;
  }
  found.push_back(foot - u * half);
  found.push_back(foot + u * half);
}

static void MeetCircles(const PlanCurve& a, const PlanCurve& b, std::vector<AcGePoint3d>& found) {
  const AcGeVector3d between(b.centre.x - a.centre.x, b.centre.y - a.centre.y);
  const double distance = between.length(), tolerance = AcGeContext::gTol.equalPoint();
  // Concentric circles, equal ones included, report no crossings; nor do circles too far apart or
  // one well inside the other.
  if (distance <= tolerance || distance > a.radius + b.radius + tolerance ||
      distance < std::fabs(a.radius - b.radius) - tolerance)
    return;
  const auto u = between / distance;
  // Distance from a's centre to the line through both crossings, negative on the side away from b.
  // Two radii of 5 at distance 8 give 4, and half becomes 3.
  const double along = (distance * distance + a.radius * a.radius - b.radius * b.radius) / (2 * distance);
  const AcGePoint3d foot(a.centre.x + u.x * along, a.centre.y + u.y * along);
  const double half = std::sqrt(std::max(0.0, a.radius * a.radius - along * along));
  if (std::fabs(along) >= a.radius - tolerance) {
    found.push_back(foot);
    return;
  }
  found.push_back(foot - u.perpVector() * half);
  found.push_back(foot + u.perpVector() * half);
}

static void MeetLines(const PlanCurve& a, const PlanCurve& b, std::vector<AcGePoint3d>& found) {
  const auto u = AcGeVector3d(a.to.x - a.from.x, a.to.y - a.from.y).normal();
  const auto v = AcGeVector3d(b.to.x - b.from.x, b.to.y - b.from.y).normal();
  if (u.isZeroLength() || v.isZeroLength() || u.isParallelTo(v)) return;
  const AcGeVector3d between(b.from.x - a.from.x, b.from.y - a.from.y);
  // The divisor is the sine between unit vectors, which the parallel test above has kept off zero.
  const double at = between.crossProduct(v).z / u.crossProduct(v).z;
  found.push_back({a.from.x + u.x * at, a.from.y + u.y * at});
}

void Meet(const PlanCurve& a, const PlanCurve& b, std::vector<AcGePoint3d>& points) {
  std::vector<AcGePoint3d> found;
  if (a.sweep == 0 && b.sweep == 0)
    MeetLines(a, b, found);
  else if (a.sweep == 0)
    MeetCircle(a, b, found);
  else if (b.sweep == 0)
    MeetCircle(b, a, found);
  else
    MeetCircles(a, b, found);
  const double tolerance = AcGeContext::gTol.equalPoint();
  // Found points carry z = 0, hence the plan distance; an accepted one takes its z from a, so the
  // order of the curves matters. Points already in the vector are kept.
  for (const auto& point : found) {
    const auto onA = a.NearestTo(point), onB = b.NearestTo(point);
    if (PlanDistance(onA, point) <= tolerance && PlanDistance(onB, point) <= tolerance)
      points.push_back({point.x, point.y, onA.z});
  }
}

double LengthOf(const std::vector<PlanCurve>& curves) {
  double length = 0;
  for (const auto& curve : curves) length += curve.Length();
  return length;
}

std::optional<AcGePoint3d> PointAlong(const std::vector<PlanCurve>& curves, double distance) {
  for (const auto& curve : curves) {
    const double length = curve.Length();
    // With lengths 3 and 4, distance 5 passes the first and leaves 2, the middle of the second.
    // The tolerance lets a total that rounding made slightly too large still reach the end.
    if (distance <= length + AcGeContext::gTol.equalPoint())
      return curve.PointAt(length > 0 ? std::min(distance / length, 1.0) : 0);
    distance -= length;
  }
  return std::nullopt;
}

double SignedArea(const std::vector<PlanCurve>& curves) {
  if (curves.empty()) return 0;
  // Counted from the first point, so that far-away coordinates cost no digits.
  const auto origin = curves.front().from;
  const auto triangle = [&](const AcGePoint3d& a, const AcGePoint3d& b) {
    return ((a.x - origin.x) * (b.y - origin.y) - (b.x - origin.x) * (a.y - origin.y)) / 2;
  };
  double area = triangle(curves.back().to, curves.front().from);
  for (const auto& curve : curves) {
    area += triangle(curve.from, curve.to);
    // The area between arc and chord, with the sign of the sweep: half a circle of radius 2 adds
    // 2pi, and a straight piece adds 0.
    area += curve.radius * curve.radius * (curve.sweep - std::sin(curve.sweep)) / 2;
  }
  return area;
}
