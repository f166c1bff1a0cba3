// Directions of leaders at a fixed angle.
#include "annotate/symbol/leader/fixed_angle.h"

#include "platform/kernel/services/options.h"

bool RunsToTheRight(const TADSGePoint3d& from, const TADSGePoint3d& cursor) {
  return cursor.x >= from.x - VekGeLib::DistanceTolerance;
}

double AngleInQuadrant(double angle, const TADSGePoint3d& from, const TADSGePoint3d& cursor) {
  angle = std::fabs(angle);
  if (cursor.y >= from.y) return RunsToTheRight(from, cursor) ? angle : 180 - angle;
  return cursor.x <= from.x ? 180 + angle : 360 - angle;
}

TADSGePoint3d PointOnRay(const TADSGePoint3d& start, double angle, const TADSGePoint3d& cursor) {
  const double radians = angle * M_PI / 180;
  const AcGeVector3d ray = Towards(radians);
  const double along = AcGeVector3d(cursor.x - start.x, cursor.y - start.y, 0).dotProduct(ray);
  return {start.x + along * ray.x, start.y + along * ray.y, 0};
}
