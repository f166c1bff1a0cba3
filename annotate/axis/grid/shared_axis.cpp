// An arc grid takes its depths from the axes that cross the shared one.
#include "annotate/axis/grid/shared_axis.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "annotate/frame/coordinates.h"
#include "platform/host/entities/lines.h"
#include "platform/kernel/entities/axis/axis_grid.h"
#include "platform/kernel/services/layers.h"
#include "platform/kernel/services/options.h"

// Continues a straight axis as an arc grid. AskSharedAxis picks the line, CrossingsOn finds where
// other axes cross it, and at each pointer move JoinAxis turns these points into the depths,
// insertion and start angle of a trial grid, which replaces the preview in the drawing. Once a
// move has named a side, the next event of another kind copies the trial into the caller's grid.
bool JoinAxis(ArcGrid& grid, const std::vector<TADSGePoint3d>& points, const TADSGePoint3d& pointer) {
  const TADSGePoint3d first = points.front(), last = points.back(), middle = (first + last) / 2;
  const AcGeVector3d along = last - first, towards = pointer - middle;
  const double ahead = along.dotProduct(towards), left = along.crossProduct(towards).z;
  // Zero means a pointer on the line or square to its middle, so that the side or the nearer end
  // cannot be told.
  if (ahead == 0 || left == 0) return false;

  std::vector<TADSGePoint3d> outwards = points;  // away from the centre
  if (ahead > 0) std::reverse(outwards.begin(), outwards.end());
  grid.depths.clear();
  // Points at 0, 3000 and 5000 with the pointer near the last one give depths of 2000 and 3000.
  for (size_t i = 1; i < outwards.size(); i++)
    grid.depths.push_back({outwards[i].Distance2d(outwards[i - 1]), 1});
  grid.insertion = outwards.front();
  grid.corner = ArcGrid::kInnerStart;
  grid.startAngle = WcsAngleToUcs(acutAngle(outwards.front(), outwards.back())) * 180 / std::numbers::pi;
  // With a line from (0,0) to (10,0) and the pointer at (8,3), the centre lies to the right and
  // the rays turn from west to north, which is clockwise.
  grid.isClockwise = (ahead > 0) == (left > 0);
  grid.sharesAxis = true;
  return true;
}

// Where other axes cross the line, each place once, upwards and then to the right.
static std::vector<TADSGePoint3d> CrossingsOn(const AcDbLine& line) {
  std::vector<TADSGePoint3d> points;
  TPickEntSet axes;
  axes.Get(L"X", nullptr, nullptr, TRBList(GetAxisLayerRBMask()));
  for (const auto& id : axes) {
    const ObjectGuard<AcDbEntity> axis(id, AcDb::kForRead);
    AcGePoint3dArray crossings;
    // Axes in another block, such as those of another layout, do not count, nor does the line
    // itself.
    if (!axis || axis == &line || axis->blockId() != line.blockId()) continue;
    if (axis->intersectWith(&line, AcDb::kOnBothOperands, crossings) == Acad::eOk && !crossings.empty())
      points.push_back(crossings[0]);
  }
  AcGeVector3d along = line.endPoint() - line.startPoint();
  if (std::fabs(along.y) < 1e-6 ? along.x < 0 : along.y < 0) along.negate();
  std::sort(points.begin(), points.end(),
            [&](const TADSGePoint3d& a, const TADSGePoint3d& b) { return along.dotProduct(b - a) > 0; });
  const auto isSame = [](const TADSGePoint3d& a, const TADSGePoint3d& b) {
    return a.Distance2d(b) < VekGeLib::DistanceTolerance;
  };
  // std::unique joins neighbours only, so the points have to be sorted by now.
  points.erase(std::unique(points.begin(), points.end(), isSame), points.end());
  return points;
}

bool AskSharedAxis(ArcGrid& grid) {
  TEntitySet picked;
  if (picked.FilterSelect(L"\n请拾取要共用的边界轴线 <返回>:", AxisFilter(L"LINE")) != RTNORM) return false;
  std::vector<TADSGePoint3d> points;
  if (const ObjectGuard<AcDbLine> line(picked, AcDb::kForRead); line) points = CrossingsOn(*line);
  if (points.size() < 2) return false;

  ArcGrid trial = grid;
  // A grid without angles gets three bays of 30 degrees to show, and keeps them once accepted.
  if (trial.angles.empty()) trial.angles = {{30, 3}};
  TPickEntSet shown;
  bool hasSide = false;
  int type = 0;
  resbuf input{};
  constexpr int everyMove = 13, pointerMoved = 5;
  while (acedGrRead(everyMove, &type, &input) == RTNORM) {
    if (type == pointerMoved) {
      if (!JoinAxis(trial, points, UcsToWcs(TADSGePoint3d(input.resval.rpoint)))) continue;
      hasSide = true;
      shown.Delete();
      shown = AddToDrawing(DrawArcGrid(trial, UcsAngleToWcs(0), trial.TotalDepth()));
    } else if (hasSide) {
      shown.Delete();
      grid = trial;
      return true;
    }
  }
  shown.Delete();
  return false;
}
