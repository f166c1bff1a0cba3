// The kernel's point.
#include "platform/kernel/geometry/point.h"

#include <cstring>

#include "platform/kernel/geometry/arc.h"
#include "platform/kernel/geometry/curve_segment.h"
#include "platform/kernel/services/options.h"

double TADSGePoint3d::Distance(const TADSGePoint3d& p) const {
  return std::sqrt((x - p.x) * (x - p.x) + (y - p.y) * (y - p.y) + (z - p.z) * (z - p.z));
}
double TADSGePoint3d::Distance2d(const TADSGePoint3d& p) const {
  return std::sqrt((x - p.x) * (x - p.x) + (y - p.y) * (y - p.y));
}

double TADSGePoint3d::Distance(const TADSGePoint3d& a, const TADSGePoint3d& b) const {
  TADSGePoint3d foot = a;
  Project(ZYGeLine(a, b, 0), foot);
  return Distance2d(foot);
}

double TADSGePoint3d::Distance(const ZYGeLine& line) const {
  return Distance(line.StartPoint(), line.EndPoint());
}

int TADSGePoint3d::Project(const ZYGeLine& line, TADSGePoint3d& foot) const {
  return ZYGeCurveSegment(line.StartPoint(), line.EndPoint(), 0).ProjectToMe(*this, foot);
}

int TADSGePoint3d::Project(const ZYGeCircle& circle, TADSGePoint3d& foot) const {
  return ZYGeCurveSegment(circle).ProjectToMe(*this, foot);
}

void TADSGePoint3d::GetRotationMatrix(double angle, double matrix[4][4]) const {
  const auto turn = AcGeMatrix3d::rotation(angle, AcGeVector3d::kZAxis, *this);
  std::memcpy(matrix, turn.entry, sizeof turn.entry);
}

void TADSGePoint3d::GetScaleMatrix(double factor, double matrix[4][4]) const {
  const auto scale = AcGeMatrix3d::scaling(factor, *this);
  std::memcpy(matrix, scale.entry, sizeof scale.entry);
}

void TADSGePoint3d::TransformBy(const double matrix[4][4]) {
  AcGeMatrix3d m;
  std::memcpy(m.entry, matrix, sizeof m.entry);
  *this = m * AcGePoint3d(*this);
}

bool TADSGePoint3d::operator<(const TADSGePoint3d& p) const {
  const double tolerance = VekGeLib::DistanceTolerance;
  if (std::fabs(x - p.x) > tolerance) return x < p.x;
  if (std::fabs(y - p.y) > tolerance) return y < p.y;
  return z < p.z - tolerance;
}

AcGeVector3d Towards(double angle) {
  return {std::cos(angle), std::sin(angle), 0};
}

TADSGePoint3d PointAt(const TADSGePoint3d& from, double direction, double distance) {
  TADSGePoint3d to;
  acutPolar(from, direction, distance, to);
  return to;
}
