// Rows of dimensions go along with the door or window that they measure, wherever their extension lines
// begin.
#include <algorithm>
#include <cmath>

#include "platform/kernel/entities/building/opening.h"
#include "platform/kernel/entities/building/plan_parts.h"
#include "platform/kernel/entities/building/wall.h"
#include "platform/kernel/entities/dimension/dimension.h"
#include "platform/kernel/services/layers.h"
#include "platform/kernel/services/options.h"

using VekGeLib::DistanceTolerance;

static constexpr double kFarthest = 30;  // ps: from a jamb to where its extension line begins

// Behind another wall stands the door across the corridor, or the next house. A wall that only goes on beside
// the jamb is none between.
static bool IsWallBetween(const TADSGePoint3d& jamb, const TADSGePoint3d& onLine,
                          const TOpeningData& opening) {
  const AcGeVector3d toFace = AcGeVector3d(onLine - jamb).normal() * (opening.wallThickness / 2);
  const ZYGeLine way(jamb + toFace, onLine);
  AcDbExtents box(way.StartPoint(), way.StartPoint());
  box.addPoint(way.EndPoint());
  const Walls walls = PlanParts().WallsAround(box);
  return std::any_of(walls.begin(), walls.end(), [&](const TDbWall* wall) {
    TADSGePoint3d first, second;
    return wall->objectId() != opening.wallId &&
           wall->GetWallData().OffsetGeomCenter().Intersection(way, first, second) > 0;
  });
}

int TDbDimension2::PointBefore(const TADSGePoint3d& jamb, const TOpeningData& opening) const {
  const int point = chain_.FindPoint(PlaceOf(jamb), DistanceTolerance);
  if (point < 0) return -1;
  const TADSGePoint3d onLine = PointOnLine(chain_.Point(point));
  // From the dimension line to its left.
  const double toJamb = Towards(rotation_).perpVector().dotProduct(jamb - onLine);
  const double toStart = chain_.starts[point].offset - Distance();
  const bool startsBeyond = toStart * toJamb < 0 && std::abs(toStart) > DistanceTolerance;
  if (startsBeyond || std::abs(toStart - toJamb) > kFarthest * printScale_) return -1;
  return IsWallBetween(jamb, onLine, opening) ? -1 : point;
}

AcArray<int> TDbDimension2::GripsFollowing(const AcDbEntity& dragged, const AcGePoint3d& grip) const {
  AcArray<int> following;
  const auto* const opening = TDbOpening::cast(&dragged);
  if (!opening || angular_ || layer() == LAY_DIMAX) return following;
  const TOpeningData& data = opening->GetOpeningData();
  TADSGePoint3d jambs[2];
  data.GetSidePoints(jambs[0], jambs[1]);
  const int points[] = {PointBefore(jambs[0], data), PointBefore(jambs[1], data)};
  if (points[0] < 0 || points[1] < 0 || points[0] == points[1]) return following;
  for (const int end : {0, 1})
    if (grip.isEqualTo(data.insertion) || grip.isEqualTo(jambs[end]))
      following.append(FirstPointGrip() + points[end]);
  return following;
}
