// A line in plan.
#include "platform/kernel/geometry/line.h"

#include "platform/host/geometry/plan_geometry.h"
#include "platform/kernel/geometry/curve_segment.h"
#include "platform/kernel/services/options.h"

using VekGeLib::DistanceTolerance;

ZYGeLine::ZYGeLine(const TADSGePoint3d& p, double angle) : start_(p), flag_(0) {
  constexpr double length =
      1000;  // far enough apart that the direction keeps its digits at large coordinates
  acutPolar(p, angle, length, end_);
}

double ZYGeLine::GetLength() const {
  return start_.Distance2d(end_);
}
double ZYGeLine::Direction() const {
  return acutAngle(start_, end_);
}
AcGeVector3d ZYGeLine::Direction3d() const {
  return AcGeVector3d(end_ - start_).normal();
}
TADSGePoint3d ZYGeLine::MidPoint() const {
  return (start_ + end_) / 2;
}

TADSGePoint3d ZYGeLine::NearPoint(const TADSGePoint3d& p) const {
  return p.Distance2d(end_) < p.Distance2d(start_) ? end_ : start_;
}

TADSGePoint3d ZYGeLine::FarPoint(const TADSGePoint3d& p) const {
  return p.Distance2d(end_) < p.Distance2d(start_) ? start_ : end_;
}

TADSGePoint3d ZYGeLine::closestPointTo(const TADSGePoint3d& p, const AcGeTol&) const {
  TADSGePoint3d foot = start_;
  if (p.Project(*this, foot) != RTNORM) return start_;
  return DistanceBeyondEnds(start_, end_, foot) > 0 ? NearPoint(p) : foot;
}

int ZYGeLine::OnWhichSide(const TADSGePoint3d& p) const {
  return ZYGeCurveSegment(start_, end_, 0).GetDist2Me(p) > DistanceTolerance &&
         GetLength() > DistanceTolerance;
}

int ZYGeLine::HitTest2d(const TADSGePoint3d& p) const {
  const double tolerance = DistanceTolerance;
  if (p.Distance2d(start_) <= tolerance) return 3;
  if (GetLength() <= tolerance) return 0;
  if (p.Distance2d(end_) <= tolerance) return 4;
  const double side = ZYGeCurveSegment(start_, end_, 0).GetDist2Me(p);
  if (std::fabs(side) > tolerance) return side < 0 ? 1 : 2;
  return DistanceBeyondEnds(start_, end_, p) > 0 ? 0 : 5;
}

ZYGeLine ZYGeLine::Offset(double distance) const {
  return ZYGeCurveSegment(start_, end_, 0, flag_).Offset(distance);
}

int ZYGeLine::Intersection(const ZYGeLine& other, TADSGePoint3d& p) const {
  TADSGePoint3d second;
  return ZYGeCurveSegment(*this).Intersection(other, p, second) > 0;
}

void ZYGeLine::transformBy(const AcGeMatrix3d& m) {
  start_ = m * AcGePoint3d(start_);
  end_ = m * AcGePoint3d(end_);
}

bool ZYGeLine::operator==(const ZYGeLine& other) const {
  return StartPoint() == other.StartPoint() && EndPoint() == other.EndPoint() &&
         std::fabs(GetBulge() - other.GetBulge()) <= VekGeLib::NumberTolerance;
}

bool RunAlike(const AcGeVector3d& a, const AcGeVector3d& b, double sine) {
  const AcGeVector3d first = AcGeVector3d(a.x, a.y, 0).normal(), second = AcGeVector3d(b.x, b.y, 0).normal();
  return std::fabs(first.crossProduct(second).z) < sine;
}

bool RunAlike(const AcGeVector3d& a, const AcGeVector3d& b) {
  return RunAlike(a, b, VekGeLib::_angSnap);
}

bool RunAlike(const ZYGeLine& a, const ZYGeLine& b) {
  return RunAlike(AcGeVector3d(a.EndPoint() - a.StartPoint()), b.EndPoint() - b.StartPoint());
}

std::pair<double, double> RaysBeside(const ZYGeLine& a, const ZYGeLine& b, double direction) {
  const auto turn = [](double from, double to) {
    const double angle = std::fmod(to - from, 2 * M_PI);
    return angle < 0 ? angle + 2 * M_PI : angle;
  };
  double before = direction, after = direction, leastBack = 10, leastForth = 10;
  for (const auto* const line : {&a, &b})
    for (const double ray : {line->Direction(), line->Direction() + M_PI}) {
      const double back = turn(ray, direction), forth = turn(direction, ray);
      if (back < leastBack) leastBack = back, before = ray;
      if (forth > 0 && forth < leastForth) leastForth = forth, after = ray;
    }
  return {before, after};
}
