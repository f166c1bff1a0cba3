// What of a building part is measured.
#include "annotate/dimension/crossed/measured_parts.h"

#include "annotate/dimension/crossed/wall_ends.h"
#include "platform/host/entities/lines.h"
#include "platform/host/entities/polyline.h"
#include "platform/kernel/entities/building/column.h"
#include "platform/kernel/entities/building/structure.h"
#include "platform/kernel/entities/building/wall.h"

// Sorts the entities of a plan into kinds and reduces each to the points at which a chain measures
// it. PointsAlong tries GetOutlineOf first and takes the extremes of the outline along the chain.
// What has no outline goes by the straight axis from AxisOf, and without one there are no points.
// Entities are only read, and no state is kept between calls.
PartKind KindOf(const AcDbEntity& entity) {
  if (const auto* const hole = TDbStruHole::cast(&entity))
    return hole->GetHoleType() ? kNoPart : kSlabHolePart;
  if (const auto* const slab = TDbStruFloorSlab::cast(&entity))
    return slab->GetKind() == 1 ? kFloorSlabPart : kNoPart;
  // The first match wins. A beam is also a TDbStruBarBase, so its row has to stay ahead of that
  // one, or beams would count as footings.
  const std::pair<AcRxClass*, PartKind> kinds[] = {
      {AcDbLine::desc(), kLinePart},          {TDbWall::desc(), kWallPart},
      {TDbColumn::desc(), kColumnPart},       {TDbStruBeam::desc(), kBeamPart},
      {TDbStruBarBase::desc(), kFootingPart}, {TDbStruSelfBase::desc(), kFootingPart},
      {PlanePolyline::desc(), kPolylinePart}};
  for (const auto& [type, kind] : kinds)
    if (entity.isKindOf(type)) return kind;
  return kNoPart;
}

bool IsCompact(PartKind kind, const AcDbEntity& entity) {
  // Single footings are told by their class, as kFootingPart also covers the strip footings, which
  // have an axis.
  return kind == kColumnPart || kind == kSlabHolePart || kind == kFloorSlabPart ||
         entity.isKindOf(TDbStruSelfBase::desc());
}

int GetOutlineOf(const AcDbEntity& compact, ZYGePoly2D& outline) {
  if (const auto* const column = TDbColumn::cast(&compact))
    return column->GetColumnData().GetOutline(outline);
  const auto* const part = TDbStruSelfBase::cast(&compact);
  return part && part->GetOutline(outline);
}

std::optional<ZYGeLine> AxisOf(const AcDbEntity& part) {
  if (const auto* const wall = TDbWall::cast(&part))
    return wall->GetWallData().IsLine() ? std::optional(wall->GetWallData().GetLine()) : std::nullopt;
  if (const auto* const bar = TDbStruBarBase::cast(&part)) {
    AcGePoint3d start, end;
    bar->getStartPoint(start), bar->getEndPoint(end);
    return ZYGeLine(start, end);
  }
  const auto path = ZYGePoly2D::Of(part);
  ZYGeCurveSegment segment;
  // Nth has to fill segment before IsLine looks at it. A path of any other Length has no axis,
  // even if its pieces lie in one line.
  if (path.Length() != 2 || path.Nth(0, segment) != RTNORM || !segment.IsLine()) return std::nullopt;
  return segment.GetLine();
}

// A column of several equal sides, or of legs, is measured at its middle, too.
static bool HasMeasuredMiddle(const TColumnData& column) {
  const int shape = column.GetSectionShape();
  return shape >= 3 && shape <= 13 && shape != 8 && shape != 9;
}

std::vector<TADSGePoint3d> PointsAlong(const AcDbEntity& part, const PartOptions& options, double direction) {
  if (ZYGePoly2D outline; GetOutlineOf(part, outline)) {
    const auto [first, last] = OutermostPoints(outline, direction);
    const auto* const column = TDbColumn::cast(&part);
    if (column && HasMeasuredMiddle(column->GetColumnData()))
      return {first, column->GetColumnData().GetLocation(), last};
    return {first, last};
  }
  const auto axis = AxisOf(part);
  if (!axis) return {};
  if (const auto* const wall = TDbWall::cast(&part)) {
    if (!options.wallFaces) return {wall->GetWallData().OffsetGeomCenter().StartPoint()};
    ZYGeCurveSegment left, right;
    wall->GetWallData().GetSideCurve(left, right);
    return {left.StartPoint(), right.StartPoint()};
  }
  const auto* const bar = TDbStruBarBase::cast(&part);
  // The option concerns beams only: strip footings give two edge points either way, lines and
  // polylines the start of their axis. A beam 300 wide with its axis at 0 yields 0, or -150 and
  // 150 with beamEdges.
  if (!bar || (bar->isKindOf(TDbStruBeam::desc()) && !options.beamEdges)) return {axis->StartPoint()};
  ZYGePoly2D outline;
  bar->GetOutline(outline);
  return {outline[0], outline[3]};
}
