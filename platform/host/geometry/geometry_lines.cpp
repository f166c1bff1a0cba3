// Where straight lines meet, and what is nearest on them.
#include "platform/host/geometry/geometry_lines.h"

#include <algorithm>

// Computes nearest points and crossings for lines held as a start and a direction, with flags for
// the ends at which they stop. A crossing is first worked out for endless lines and then tested
// with isOn, which goes through closestPointTo and so respects the ends. The plan versions lift
// their lines to z = 0, run the same code and project the result back.
const AcGePlane AcGePlane::kXYPlane;

AcGePoint3d AcGeLinearEnt3d::closestPointTo(const AcGePoint3d& point, const AcGeTol& tol) const {
  const double size = along_.dotProduct(along_);
  if (size <= tol.equalVector() * tol.equalVector()) return start_;
  // Measured in lengths of along_: from (0,0) along (4,0), the point (6,3) gives 24 / 16 = 1.5,
  // which a segment cuts to 1.
  double at = (point - start_).dotProduct(along_) / size;
  if (hasStart_) at = std::max(at, 0.0);
  if (hasEnd_) at = std::min(at, 1.0);
  return start_ + along_ * at;
}

bool AcGeLinearEnt3d::intersectWith(const AcGeLinearEnt3d& line, AcGePoint3d& point,
                                    const AcGeTol& tol) const {
  const auto u = along_.normal(tol), v = line.along_.normal(tol);
  if (u.isZeroLength() || v.isZeroLength() || u.isParallelTo(v, tol)) return false;
  const auto across = u.crossProduct(v);
  const auto between = line.start_ - start_;
  // A distance along the unit vector u: the x axis and a line along y through (3,-2,0) give 3.
  const double at = between.crossProduct(v).dotProduct(across) / across.dotProduct(across);
  const AcGePoint3d found = start_ + u * at;
  // The endless lines may pass each other in space, or meet beyond an end.
  if (!isOn(found, tol) || !line.isOn(found, tol)) return false;
  // Written on success alone, so the caller's point survives a failed call.
  point = found;
  return true;
}

struct AcGeLinearEnt2d::InSpace : AcGeLinearEnt3d {
  explicit InSpace(const AcGeLinearEnt2d& line)
      : AcGeLinearEnt3d({line.start_.x, line.start_.y}, {line.along_.x, line.along_.y}, line.bounded_,
                        line.bounded_) {}
};

bool AcGeLinearEnt2d::intersectWith(const AcGeLinearEnt2d& line, AcGePoint2d& point,
                                    const AcGeTol& tol) const {
  AcGePoint3d found;
  if (!InSpace(*this).intersectWith(InSpace(line), found, tol)) return false;
  point = Project(found);
  return true;
}

AcGePoint2d AcGeLinearEnt2d::closestPointTo(const AcGePoint2d& point, const AcGeTol& tol) const {
  return Project(InSpace(*this).closestPointTo({point.x, point.y}, tol));
}
