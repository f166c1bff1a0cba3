// TFreedomDim: selected walls along their length, the thickness of each row of walls, and, when wanted, the
// sizes of selected columns.
#include <cmath>
#include <optional>

#include "annotate/dimension/building/walls/commands.h"
#include "annotate/dimension/building/walls/thickness_dimension.h"
#include "annotate/dimension/building/walls/wall_points.h"
#include "annotate/frame/coordinates.h"
#include "annotate/frame/system_variables.h"
#include "platform/host/editor/system_variables.h"
#include "platform/kernel/entities/building/column.h"
#include "platform/kernel/entities/building/wall.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/picks.h"
#include "platform/kernel/services/scale.h"
#include "platform/kernel/services/styles.h"

namespace {

// Turns a selection of walls, and on request columns, into dimensions. The command sorts the
// picked objects, finds the lower left corner of the walls as the user sees them, and gives each
// usable wall a row on the side away from it. Then come one thickness for each line of walls and
// the sizes of the columns. The helpers hand back ids, gathered so that the texts can be adjusted
// together at the end. Rows and column sides start from the same distance, which lets them share a
// line.
constexpr double kAway = 12;  // ps, from what is measured to the dimension line

// The row stands on the side away from that point.
AcDbObjectId AddRow(const TDbWall& wall, const TADSGePoint3d& corner, bool fromColumns) {
  const auto line = MeasuredLine(wall.GetWallData());
  XThirdDimData record(line);
  record.lineDistance = kAway * DocGetPScale();
  // The answer is turned round: a corner on side 0 gives side 1, any other answer gives side 0.
  // The base point uses the same side and distance, so these lines must change together.
  record.side = line.OnWhichSide(corner) == 0 ? 1 : 0;
  record.basePoint = line.Offset(record.side, record.lineDistance).MidPoint();
  BuildWallSegmentDims(record, wall, fromColumns);
  return CreateDimFromVertexList(record);
}

// Compares the ends and the kind of wall but not the thickness: a thinner wall that carries on the
// line of the row still counts as lying on it.
bool LiesOn(const TWallData& row, const TWallData& wall) {
  for (const auto& end : {wall.StartPoint(), wall.EndPoint()})
    if (std::fabs(row.GetDist2Me(end)) > VekGeLib::DistanceTolerance) return false;
  // An arc wall with both ends on a straight row passes the distance test and is kept apart here.
  return row.IsLine() == wall.IsLine();
}

// Cuts both side curves square to the wall's direction at its middle, which also suits arc walls.
// If either side is not met, the id returned is null.
AcDbObjectId AddThickness(const TWallData& wall) {
  const auto middle = wall.MidPoint();
  const ZYGeLine across(middle, wall.Direction(middle) + M_PI / 2);
  TADSGePoint3d left, right, other;
  if (wall.GetStandardSideCurve(0).Intersection(across, left, other) == 0 ||
      wall.GetStandardSideCurve(1).Intersection(across, right, other) == 0)
    return {};
  return AddThicknessDim(left, right, {middle});
}

// Along a side of a column, on its left. Beside a wall that runs the same way it lies in line with the wall's
// own row.
AcDbObjectId AddSide(const TDbColumn& column, TADSGePoint3d from, TADSGePoint3d to) {
  from.z = to.z = 0;
  const ZYGeLine side(from, to);
  auto dimension = std::make_unique<TDbDimension2>();
  dimension->SetLayoutRotation(UcsAngleToWcs(0));
  dimension->SetLocation(from);
  dimension->SetRotation(side.Direction());
  dimension->AppendSegment(side.GetLength());
  dimension->SetStyleId(InitDimStyle(kDimLinear));
  double away = kAway;
  for (const auto id : column.GetWallIds()) {
    const TWallData wall((TEntitySet(id)));
    if (!wall.IsValid() || !wall.IsLine() || !RunAlike(wall, side)) continue;
    // Building units become mm on paper. At scale 100, a side 250 from the wall's line gets 12 -
    // 2.5 = 9.5; 250 + 950 makes the 1200 at which the wall's row stands.
    away -= std::fabs(wall.GetDist2Me(from)) / column.GetPScale();
    break;
  }
  dimension->SetDist2DimLine(away, kPaper);
  // Each axis that crosses the side divides its length at the crossing; one axis can add up to two
  // points.
  for (const auto& axis : PlanParts().AxesAcross(side)) {
    TADSGePoint3d points[2];
    const int count = axis.Intersection(side, points[0], points[1]);
    for (int i = 0; i < count; i++) dimension->AddSegment(points[i]);
  }
  return AddDim(std::move(dimension));
}

std::vector<AcDbObjectId> AddSizes(const TDbColumn& column) {
  ZYGePoly2D outline;
  column.GetColumnData().GetOutline(outline);
  // The order of the two corners matters, because the dimension goes to the left of the way from
  // the first to the second. Shapes other than a rectangle get their first edge only.
  if (column.GetColumnData().GetSectionShape() == TColumnData::kRectangle)
    return {AddSide(column, outline[3], outline[2]), AddSide(column, outline[0], outline[3])};
  if (outline.Length() > 1) return {AddSide(column, outline[0], outline[1])};
  return {};
}

}  // namespace

void TFreedomDim() {
  const ScopedIntOverride dynamic(g_bDynDim, 0);
  const TRBList filter(RTDXF0, L"VEK_WALL,VEK_CURTAIN_WALL,VEK_COLUMN");
  TPickEntSet picked;
  wchar_t letter = 0;
  int result = SelectEntities(L"\n请选择需要尺寸标注的墙[带柱子(Y)]<退出>:", picked, filter, L"Y", letter);
  const bool withColumns = result == RTKWORD;
  // The filter admits columns at both prompts; without the keyword they are collected but get no
  // sizes.
  if (withColumns) result = SelectEntities(L"\n请选择需要尺寸标注的墙、柱<退出>:", picked, filter);
  if (result != RTNORM) return;

  std::vector<const TDbWall*> walls;
  std::vector<const TDbColumn*> columns;
  AcDbExtents area;  // as the user sees it
  const auto toUcs = UcsToWorld().inverse();
  for (const auto id : picked) {
    const auto* const object = LiveObject(id);
    if (const auto* const column = TDbColumn::cast(object)) columns.push_back(column);
    const auto* const wall = TDbWall::cast(object);
    if (!wall) continue;
    const std::unique_ptr<AcDbEntity> seen(AcDbEntity::cast(wall->clone()));
    AcDbExtents own;
    // A wall that fails here gets neither a row nor a thickness, as it is not yet in the list.
    if (seen->transformBy(toUcs) != Acad::eOk || seen->getGeomExtents(own) != Acad::eOk) continue;
    area.addExt(own);
    walls.push_back(wall);
  }
  std::vector<AcDbObjectId> added;
  const auto corner = UcsToWcs(area.minPoint());
  // Has to come before the loop below, which empties the list.
  for (const auto* const wall : walls) added.push_back(AddRow(*wall, corner, withColumns));
  // Of walls that run on in one line, the first one.
  while (!walls.empty()) {
    const TWallData& row = walls.front()->GetWallData();
    added.push_back(AddThickness(row));
    // The first wall lies on its own line and so is removed too, which is what ends the loop.
    std::erase_if(walls, [&](const TDbWall* wall) { return LiesOn(row, wall->GetWallData()); });
  }
  if (withColumns)
    for (const auto* const column : columns) {
      const auto sizes = AddSizes(*column);
      added.insert(added.end(), sizes.begin(), sizes.end());
    }
  AdjustTexts(added);  // each is in the way of the others
}
