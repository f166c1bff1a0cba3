// Lines, arcs and circles with a running direction.
#include "platform/kernel/geometry/curve_segment.h"

#include <numbers>

#include "platform/host/geometry/plan_geometry.h"
#include "platform/kernel/geometry/polygon.h"
#include "platform/kernel/services/options.h"

using VekGeLib::DistanceTolerance;
// Keeps lines, arcs and circles in one type, told apart by the signed included angle: 0 is a line,
// a full turn a circle, anything between an arc, and a negative angle runs clockwise. The centre
// has a meaning only beside an angle other than 0, and the radius is not stored but measured from
// the centre to the start, so these three must change together. Signed distances are positive to
// the right of the running direction. Intersections are found on the endless curves first and then
// cut down to the bounded parts.
static constexpr double kFullTurn = 2 * std::numbers::pi;
// Lengths below this are not divided by. It is apart from DistanceTolerance, which decides whether
// a point counts as lying on a curve.
static constexpr double kZeroLength = 1e-6;

static bool IsFullTurn(double angle) {
  return std::fabs(angle) >= kFullTurn - 1e-9;
}

ZYGeCurveSegment::ZYGeCurveSegment(const TADSGePoint3d& start, const TADSGePoint3d& end, double angle,
                                   int flag)
    : ZYGeLine(flag) {
  SetArc(start, end, angle);
}

ZYGeCurveSegment::ZYGeCurveSegment(const ZYGeLine& curve)
    : ZYGeLine(curve.StartPoint(), curve.EndPoint(), curve.GetLineFlag()) {
  // Takes over the bend of a segment that comes in as a plain line; without it Intersection() with
  // a ZYGeLine would treat arcs as their chords.
  if (const auto* const segment = dynamic_cast<const ZYGeCurveSegment*>(&curve))
    angle_ = segment->angle_, centre_ = segment->centre_;
}

ZYGeCurveSegment::ZYGeCurveSegment(const ZYGeArc& arc)
    : ZYGeLine(arc.GetStartPoint(), arc.GetEndPoint()), centre_(arc.Center()) {
  // An arc without radius has equal ends and so reports a full turn; it must stay a line of no
  // length.
  if (arc.GetRadius() > 0) angle_ = arc.GetBulge();
}

ZYGeCurveSegment::ZYGeCurveSegment(const ZYGeCircle& circle) {
  SetCircle(circle.Center(), circle.GetRadius());
}

void ZYGeCurveSegment::SetLine(const TADSGePoint3d& start, const TADSGePoint3d& end) {
  start_ = start, end_ = end, angle_ = 0;
}

void ZYGeCurveSegment::SetArc(const TADSGePoint3d& start, const TADSGePoint3d& end, double angle) {
  // Sets the angle to 0 first, so that the return below leaves a straight line.
  SetLine(start, end);
  const double chord = start.Distance2d(end), half = angle / 2;
  // An angle that no arc through these ends can have leaves the chord.
  if (chord < kZeroLength || std::fabs(angle) <= VekGeLib::g_angleZero ||
      !(std::fabs(angle) < kFullTurn - 1e-9))
    return;
  angle_ = angle;
  // Positive to the left, negative to the right. From (0,0) to (2,0) by a quarter turn: 1 /
  // tan(45°) = 1, centre (1,1). By three quarters the tangent is -1 and the centre (1,-1).
  const double left = chord / 2 / std::tan(half);  // of the chord's middle
  centre_ = (start + end) / 2;
  centre_.x -= (end.y - start.y) / chord * left;
  centre_.y += (end.x - start.x) / chord * left;
}

void ZYGeCurveSegment::SetCircle(const TADSGePoint3d& centre, double radius) {
  centre_ = centre;
  // A circle starts and ends at angle 0, to the right of its centre.
  start_ = end_ = centre + TADSGePoint3d(radius);
  angle_ = radius > 0 ? kFullTurn : 0;
}

// From the start in running direction to the direction of p, in [0, 2pi).
static double TurnTo(const TADSGePoint3d& centre, const TADSGePoint3d& start, const TADSGePoint3d& p,
                     double sense) {
  const double turn = acutAngle(centre, p) - acutAngle(centre, start);
  // A clockwise curve counts the other way round, so the result is how far one has to run,
  // whatever the direction.
  return NormalAngle(sense < 0 ? -turn : turn);
}

void ZYGeCurveSegment::SetPoints(const TADSGePoint3d& start, const TADSGePoint3d& end) {
  if (IsLine()) return SetLine(start, end);
  const double radius = centre_.Distance2d(start_);
  const auto isOnCircle = [&](const TADSGePoint3d& p) {
    return std::fabs(centre_.Distance2d(p) - radius) <= DistanceTolerance;
  };
  // Ends off the old circle need a new centre: an arc keeps its angle, while a circle can't pass
  // through two free ends by a full turn and becomes a line.
  if (!isOnCircle(start) || !isOnCircle(end)) return SetArc(start, end, IsFullTurn(angle_) ? 0 : angle_);
  const double turn = TurnTo(centre_, start, end, angle_);
  // Equal ends on a circle leave it a full turn. Otherwise the angle is measured anew and gets
  // back its sign, as TurnTo() gives none.
  if (!(turn < VekGeLib::g_angleZero && IsFullTurn(angle_))) angle_ = angle_ < 0 ? -turn : turn;
  start_ = start, end_ = end;
}

void ZYGeCurveSegment::SetElevation(double z) {
  ZYGeLine::SetElevation(z);
  centre_.z = z;
}

int ZYGeCurveSegment::Is(int type) const {
  // 0 for a line, 1 for an arc, 2 for a circle.
  return type == (angle_ == 0 ? 0 : IsFullTurn(angle_) ? 2 : 1);
}
int ZYGeCurveSegment::IsValid() const {
  return GetLength() > DistanceTolerance;
}

ZYGeArc ZYGeCurveSegment::GetArc() const {
  return ZYGeArc(*this);
}

ZYGeCircle ZYGeCurveSegment::GetCircle() const {
  return IsLine() ? ZYGeCircle() : ZYGeCircle(centre_, centre_.Distance2d(start_));
}

double ZYGeCurveSegment::GetLength() const {
  return IsLine() ? ZYGeLine::GetLength() : std::fabs(angle_) * centre_.Distance2d(start_);
}

double ZYGeCurveSegment::Direction(const TADSGePoint3d& p) const {
  if (IsLine()) return acutAngle(start_, end_);
  // The tangent is a quarter turn from the radius: at angle 0 it points to 90 degrees
  // counter-clockwise and to 270 clockwise.
  return NormalAngle(acutAngle(centre_, p) + std::copysign(std::numbers::pi / 2, angle_));
}

double ZYGeCurveSegment::IDirection(int end) const {
  // Looks from the chosen end into the curve, so at the end the running direction is reversed: a
  // line to the right gives 0 at its start and pi at its end.
  return end ? NormalAngle(Direction(end_) + std::numbers::pi) : Direction(start_);
}

AcGeVector3d ZYGeCurveSegment::Direction3d() const {
  if (IsLine()) return ZYGeLine::Direction3d();
  return Towards(Direction());
}

TADSGePoint3d ZYGeCurveSegment::MidPoint() const {
  if (IsLine()) return ZYGeLine::MidPoint();
  TADSGePoint3d middle = start_;
  Polar(GetLength() / 2, middle, 1);
  return middle;
}

TADSGePoint3d ZYGeCurveSegment::closestPointTo(const TADSGePoint3d& p, const AcGeTol& tol) const {
  if (IsLine()) return ZYGeLine::closestPointTo(p, tol);
  TADSGePoint3d foot;
  // A foot beyond the arc has a negative path distance and gives way to the nearer end, as does
  // the centre, which has no foot.
  return ProjectToMe(p, foot) == RTNORM && PathDistance(foot, 1) >= 0 ? foot : NearPoint(p);
}

int ZYGeCurveSegment::OnWhichSide(const TADSGePoint3d& p) const {
  if (IsLine()) return ZYGeLine::OnWhichSide(p);
  return GetDist2Me(p) > DistanceTolerance;
}

int ZYGeCurveSegment::HitTest2d(const TADSGePoint3d& p) const {
  if (IsLine()) return ZYGeLine::HitTest2d(p);
  // Asked before the validity, so that a curve of no length still reports its start; on a circle,
  // where both ends meet, the start wins.
  if (p.Distance2d(start_) <= DistanceTolerance) return 3;
  if (!IsValid()) return 0;
  if (p.Distance2d(end_) <= DistanceTolerance) return 4;
  const double side = GetDist2Me(p);
  if (std::fabs(side) > DistanceTolerance) return side < 0 ? 1 : 2;
  // On the circle but outside the arc is 0, not a side.
  return PathDistance(p, 1) >= 0 ? 5 : 0;
}

double ZYGeCurveSegment::GetDist2Me(const TADSGePoint3d& p) const {
  if (!IsLine()) {
    const double outside = centre_.Distance2d(p) - centre_.Distance2d(start_);
    // Outside a counter-clockwise arc is its right side, outside a clockwise one its left.
    return angle_ < 0 ? -outside : outside;
  }
  const double length = ZYGeLine::GetLength();
  // Without a direction there are no sides, so the plain distance has to do.
  if (length < kZeroLength) return p.Distance2d(start_);
  // From the nearer end: a far one would cost the last digits.
  const TADSGePoint3d from = p - NearPoint(p), along = end_ - start_;
  return (from.x * along.y - from.y * along.x) / length;
}

double ZYGeCurveSegment::PathDistance(const TADSGePoint3d& p, int fromStart) const {
  const double length = GetLength();
  if (IsLine()) {
    if (length < kZeroLength) return 0;
    const TADSGePoint3d from = fromStart ? p - start_ : end_ - p, along = end_ - start_;
    // Not cut off at the ends: before the near end it is negative, beyond the far one greater than
    // the length.
    return (from.x * along.x + from.y * along.y) / length;
  }
  const double radius = centre_.Distance2d(start_), round = kFullTurn * radius;
  // Off an arc the result is negative from either end. With radius 1 and a quarter turn, a point
  // half way round lies 3.14 on: from the start that gives 3.14 - 6.28 = -3.14, from the end 1.57
  // - 3.14 = -1.57.
  const double fromStartOn = TurnTo(centre_, start_, p, angle_) * radius;
  // Within the tolerance of an end counts as that end.
  double onArc = -1;
  if (fromStartOn <= length + DistanceTolerance)
    onArc = std::min(fromStartOn, length);
  else if (round - fromStartOn <= DistanceTolerance)
    onArc = 0;
  if (onArc >= 0) return fromStart ? onArc : length - onArc;
  return fromStart ? fromStartOn - round : length - fromStartOn;
}

int ZYGeCurveSegment::ProjectToMe(const TADSGePoint3d& p, TADSGePoint3d& foot) const {
  if (!IsLine()) {
    const double distance = centre_.Distance2d(p);
    // The centre is equally far from the whole circle and has no foot.
    if (distance < kZeroLength) return RTERROR;
    const double ratio = centre_.Distance2d(start_) / distance;
    foot = {centre_.x + (p.x - centre_.x) * ratio, centre_.y + (p.y - centre_.y) * ratio, start_.z};
    return RTNORM;
  }
  const double length = ZYGeLine::GetLength();
  if (length < kZeroLength) return RTERROR;
  const TADSGePoint3d near = NearPoint(p), along = (end_ - start_) / length;
  // Measured from the nearer end to keep the digits; the foot may lie beyond the ends.
  foot = near + along * ((p.x - near.x) * along.x + (p.y - near.y) * along.y);
  return RTNORM;
}

int ZYGeCurveSegment::Polar(double distance, TADSGePoint3d& p, int fromStart) const {
  const double length = GetLength();
  if (length < kZeroLength) return RTERROR;
  const TADSGePoint3d from = fromStart ? start_ : end_;
  // From the end a positive distance runs back into the curve. Distances longer than the curve go
  // on beyond it, along the line or round the circle.
  if (!fromStart) distance = -distance;
  if (IsLine()) {
    p = from + (end_ - start_) * (distance / length);
    return RTNORM;
  }
  const double radius = centre_.Distance2d(start_);
  // The angle falls when either the distance or the direction is negative, but not both: 1 along a
  // clockwise arc of radius 2 turns by -0.5.
  acutPolar(centre_, acutAngle(centre_, from) + std::copysign(distance / radius, distance * angle_), radius,
            p);
  p.z = start_.z;
  return RTNORM;
}

ZYGeCurveSegment ZYGeCurveSegment::Offset(int side, double distance) const {
  // The side alone sets the direction, right when it is not 0; the sign of the distance is
  // dropped.
  return Offset(side ? std::fabs(distance) : -std::fabs(distance));
}

ZYGeCurveSegment ZYGeCurveSegment::Offset(double distance) const {
  ZYGeCurveSegment result(flag_);
  const double length = ZYGeLine::GetLength();
  if (!IsLine()) {
    // To the right means outwards counter-clockwise and inwards clockwise: radius 5 moved by 2
    // becomes 7 or 3.
    const double radius = centre_.Distance2d(start_), moved = radius + (angle_ < 0 ? -distance : distance);
    if (moved <= kZeroLength || radius < kZeroLength) {
      // Moved inwards past the centre nothing of the arc is left; a line of no length, which
      // IsValid() refuses, stands for it.
      result.SetLine(centre_, centre_);
      return result;
    }
    result = *this;
    // Both ends slide along their radii while centre and angle stay, so the result is concentric.
    for (auto* const end : {&result.start_, &result.end_}) {
      end->x = centre_.x + (end->x - centre_.x) * moved / radius;
      end->y = centre_.y + (end->y - centre_.y) * moved / radius;
    }
  } else if (length < kZeroLength) {
    result.SetLine(start_, end_);
  } else {
    // The running direction turned right by a quarter: (1,0) gives (0,-1).
    const TADSGePoint3d right((end_.y - start_.y) / length * distance,
                              (start_.x - end_.x) / length * distance);
    result.SetLine(start_ + right, end_ + right);
  }
  return result;
}

// Points that a curve has in common with an endless line; their number, 0 to 2.
static int CrossCircleWithLine(const ZYGeCircle& circle, const ZYGeLine& line, TADSGePoint3d found[2]) {
  TADSGePoint3d foot;
  if (circle.Center().Project(line, foot) != RTNORM) return 0;
  const double distance = circle.Center().Distance2d(foot), radius = circle.GetRadius();
  if (distance > radius + kZeroLength) return 0;
  const TADSGePoint3d along = (line.EndPoint() - line.StartPoint()) / line.ZYGeLine::GetLength();
  // Almost touching counts as one point, which also keeps the root below from a negative value.
  if (distance > radius - kZeroLength) return found[0] = foot, 1;
  // Half the chord: radius 5 at distance 3 gives the root of 2 * 8, that is 4. The product loses
  // fewer digits than a difference of squares.
  const double half = std::sqrt((radius - distance) * (radius + distance));
  found[0] = foot - along * half, found[1] = foot + along * half;
  return 2;
}

static int CrossCircles(const ZYGeCircle& a, const ZYGeCircle& b, TADSGePoint3d found[2]) {
  const double apart = a.Center().Distance2d(b.Center()), ra = a.GetRadius(), rb = b.GetRadius();
  // Circles with one centre, too far apart or one within the other share no single points.
  if (apart < kZeroLength || apart > ra + rb + kZeroLength || apart < std::fabs(ra - rb) - kZeroLength)
    return 0;
  const TADSGePoint3d towards = (b.Center() - a.Center()) / apart, left(-towards.y, towards.x);
  // From the centre of a to the common chord. Two radii of 5 that stand 6 apart give 36 / 12 = 3,
  // and half the chord is then 4.
  const double along = (apart * apart + (ra - rb) * (ra + rb)) / (2 * apart);
  const TADSGePoint3d middle = a.Center() + towards * along;
  const bool touches = apart > ra + rb - kZeroLength || apart < std::fabs(ra - rb) + kZeroLength;
  if (touches || std::fabs(along) >= ra) return found[0] = middle, 1;
  const double half = std::sqrt((ra - along) * (ra + along));
  found[0] = middle - left * half, found[1] = middle + left * half;
  return 2;
}

// A point of the endless curve lies on its bounded part, or the curve has no bounds.
static bool IsWithin(const ZYGeCurveSegment& curve, const TADSGePoint3d& p) {
  if (!curve.GetLineFlag()) return true;
  if (curve.IsLine()) return DistanceBeyondEnds(curve.StartPoint(), curve.EndPoint(), p) <= DistanceTolerance;
  return curve.PathDistance(p, 1) >= 0;
}

static double ElevationAt(const ZYGeCurveSegment& curve, const TADSGePoint3d& p) {
  const double start = curve.StartPoint().z, end = curve.EndPoint().z;
  if (start == end) return start;
  // Preset, because the projection fails on a line of no length and leaves the point alone.
  TADSGePoint3d foot = curve.StartPoint();
  curve.ProjectToMe(p, foot);
  return foot.z;
}

int ZYGeCurveSegment::Intersection(const ZYGeLine& other, TADSGePoint3d& p1, TADSGePoint3d& p2) const {
  return Intersection(ZYGeCurveSegment(other), p1, p2);
}

int ZYGeCurveSegment::Intersection(const ZYGeCurveSegment& other, TADSGePoint3d& p1,
                                   TADSGePoint3d& p2) const {
  TADSGePoint3d found[2];
  int count = 0;
  if (IsLine() && other.IsLine())
    count = CrossEndlessLines(start_, end_, other.start_, other.end_, found[0]);
  else if (IsLine())
    count = CrossCircleWithLine(other.GetCircle(), *this, found);
  else if (other.IsLine())
    count = CrossCircleWithLine(GetCircle(), other, found);
  else
    count = CrossCircles(GetCircle(), other.GetCircle(), found);

  // The second point is tested first, since the next line may move it into the first place, where
  // it is not tested again.
  if (count == 2 && !(IsWithin(*this, found[1]) && IsWithin(other, found[1]))) count = 1;
  if (count > 0 && !(IsWithin(*this, found[0]) && IsWithin(other, found[0]))) found[0] = found[--count];
  // Two hits come in the order of their distance from the start of the other curve.
  if (count == 2 && other.start_.Distance2d(found[1]) < other.start_.Distance2d(found[0]))
    std::swap(found[0], found[1]);
  // The elevation is that of this curve, so swapping the two curves can change z. Points beyond
  // the count leave p1 and p2 untouched.
  for (int i = 0; i < count; i++) found[i].z = ElevationAt(*this, found[i]);
  if (count > 0) p1 = found[0];
  if (count > 1) p2 = found[1];
  return count;
}

void ZYGeCurveSegment::transformBy(const AcGeMatrix3d& m) {
  ZYGeLine::transformBy(m);
  if (IsLine()) return;
  const bool mirrors = m.IsMirroring();
  // A mirror reverses the running direction, which is the sign of the angle.
  const double angle = mirrors ? -angle_ : angle_;
  // SetArc() finds the centre again from the moved ends, but it refuses full turns, so a circle
  // has its centre moved instead.
  if (!IsFullTurn(angle_)) return SetArc(start_, end_, angle);
  centre_ = m * AcGePoint3d(centre_);
  angle_ = angle;
}

ZYGePoly2D ZYGeCurveSegment::AsPoly2D() const {
  ZYGePoly2D path;
  if (!IsCircle()) {
    path.AppendSegment(*this, 1);
    return path;
  }
  // One segment can't lead from a point back to itself, so a circle becomes two half turns by way
  // of the opposite point, closed to return to the start.
  TADSGePoint3d opposite = start_;
  Polar(GetLength() / 2, opposite, 1);
  path.SetClosed(1);
  path.AppendNode(start_, angle_ / 2);
  path.AppendNode(opposite, angle_ / 2);
  return path;
}
