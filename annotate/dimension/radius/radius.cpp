// TDimRad and TDimDia: the radius or the diameter of an arc, a circle, a curved wall or a round column.
#include <algorithm>
#include <cmath>

#include "annotate/dimension/building/picked_part.h"
#include "annotate/dimension/create/picked_curve.h"
#include "annotate/dimension/radius/commands.h"
#include "annotate/dimension/radius/radius_line.h"
#include "annotate/dimension/radius/wide_polylines.h"
#include "annotate/frame/coordinates.h"
#include "annotate/frame/entities.h"
#include "annotate/frame/sheets.h"
#include "platform/kernel/entities/building/column.h"
#include "platform/kernel/entities/building/wall.h"
#include "platform/kernel/services/layers.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/styles.h"

namespace {

struct Round {
  TADSGePoint3d centre;
  double radius = 0;     // 0: none
  double otherFace = 0;  // radius of the other face of a wall
};

Round RoundOf(const ZYGeCurveSegment& curve) {
  if (curve.IsCircle()) return {curve.GetCircle().Center(), curve.GetCircle().GetRadius()};
  if (curve.IsArc()) return {curve.GetArc().Center(), curve.GetArc().GetRadius()};
  return {};
}

// The face on the picked side.
Round RoundOfWall(const TWallData& wall, const TADSGePoint3d& point) {
  if (!wall.IsArc()) {
    acutPrintf(L"\n不能选择直墙!");
    return {};
  }
  const auto centre = wall.OffsetGeomCenter();
  Round round = RoundOf(centre.Offset(centre.OnWhichSide(point), wall.GetWidth() * 0.5));
  round.otherFace = 2 * centre.GetArc().GetRadius() - round.radius;
  return round;
}

// On a vertex the edge before it counts as well as the one behind it: snaps lead there.
Round RoundOfColumn(const TColumnData& column, const TADSGePoint3d& point) {
  ZYGePoly2D outline;
  column.GetOutline(outline);
  outline.SetElevation(0);
  const int hit = outline.HitTestOnCurve({point.x, point.y}, VekGeLib::DistanceTolerance);
  if (hit == 0) {
    acutPrintf(L"\n请恰当的点取柱子位置!");
    return {};
  }
  const int count = outline.TotalSegments(), edge = hit < 0 ? -hit - 1 : hit - 1;
  for (const int index : {edge, hit < 0 ? edge : (edge + count - 1) % count}) {
    ZYGeCurveSegment segment;
    if (outline.Nth(index, segment) != RTNORM) continue;
    if (const auto round = RoundOf(segment); round.radius > 0) return round;
  }
  acutPrintf(L"\n点取位置不是柱子的圆弧部位!");
  return {};
}

Round RoundAtPick(const AcDbEntity* picked, const TADSGePoint3d& point) {
  if (const auto* const wall = TDbWall::cast(picked)) return RoundOfWall(wall->GetWallData(), point);
  if (const auto* const column = TDbColumn::cast(picked))
    return RoundOfColumn(column->GetColumnData(), point);
  const auto round = picked ? RoundOf(CurveAtPick(*picked, point, kPickedArc | kPickedCircle)) : Round();
  if (round.radius <= 0) acutPrintf(L"\n请选择弧线!");
  return round;
}

// A line that runs through the wall bears its text behind it; where the circle has no room for that, it runs
// the other way.
void KeepOffOtherFace(TDbRadiusDim& dimension, const Round& round) {
  const double length = dimension.GetDimLen(kDrawn), inwards = round.radius - round.otherFace;
  if (round.otherFace == 0 || length * inwards < 0) return;
  constexpr double kGap = 2;  // paper millimetres
  const double needed = 2 * (std::fabs(inwards) + kGap * dimension.GetPScale()) + TextWidth(dimension);
  if (length > 0 && needed > round.radius)
    dimension.SetDimLen(-length, kDrawn);
  else
    dimension.SetDimLen(std::copysign(std::max(std::fabs(length), needed), length), kDrawn);
}

void DimensionRound(bool isDiameter) {
  InitLayer(LAY_DIM, 1);
  const WidePolylinePicking picking;
  PickedPart picked;
  if (PickPart(L"\n请选择待标注的圆弧<退出>: ", L"*", picked) != RTNORM) return;
  const TADSGePoint3d& point = picked.point;
  const Round round = RoundAtPick(picked.copy.get(), point);
  if (round.radius <= 0) return;

  auto dimension = std::make_unique<TDbRadiusDim>();
  dimension->SetLayoutRotation(UcsAngleToWcs(0));
  dimension->SetStyleId(DimStyleAt(point, InitDimStyle(kDimRadius)));
  dimension->SetDiameter(isDiameter);
  dimension->SetDimCenter(round.centre);
  dimension->SetDimEndPoint(PointAt(round.centre, DirectionAngle(round.centre, point), round.radius));
  ChooseLength(*dimension, round.radius);
  KeepOffOtherFace(*dimension, round);
  AddToSpaceOnDefaultLayer(std::move(dimension));
}

}  // namespace

void TDimRad() {
  DimensionRound(false);
}
void TDimDia() {
  DimensionRound(true);
}
