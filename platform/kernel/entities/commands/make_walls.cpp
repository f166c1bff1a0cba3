// WALL, CURTAINWALL, OPENING, CORNERWINDOW, BANDWINDOW and DORMER: a wall for each leg, doors and windows.
#include <algorithm>
#include <cmath>
#include <map>

#include "platform/host/drawing/shown.h"
#include "platform/host/editor/editor.h"
#include "platform/host/finding/spatial_index.h"
#include "platform/kernel/entities/building/band_window.h"
#include "platform/kernel/entities/building/corner_window.h"
#include "platform/kernel/entities/building/dormer.h"
#include "platform/kernel/entities/building/opening.h"
#include "platform/kernel/entities/building/opening_number.h"
#include "platform/kernel/entities/building/wall.h"
#include "platform/kernel/entities/commands/ask.h"
#include "platform/kernel/entities/commands/commands.h"
#include "platform/kernel/services/entity_sets.h"
#include "platform/kernel/services/layers.h"
#include "platform/kernel/services/opening_labels.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/scale.h"

namespace {

// What NearestWall finds. A null wall means nothing lay near enough, and away then says nothing.
// The pointer is borrowed from the drawing.
struct WallHit {
  const TDbWall* wall = nullptr;
  double away = 0;
};

constexpr double kSmallestStep = 40;  // mm: of a front; walls less far apart run on in one line

// The wall whose base line lies nearest to the point, at most that far off. beside: none that runs along that
// way beside the point.
WallHit NearestWall(const TADSGePoint3d& point, double reach, bool byMiddle,
                    const AcGeVector3d& beside = {}) {
  WallHit hit;
  AcDbDatabase& database = *VekGeLib::g_pCurrentDb;
  const AcGeVector3d around(reach, reach, 0);
  // The index narrows the search to a box around the point; the true distance is tested below.
  for (const AcDbObjectId id : SpatialIndex::Of(database).Candidates(
           database.ModelSpaceId(), AcGePoint3d(point) - around, AcGePoint3d(point) + around)) {
    const auto* wall = TDbWall::cast(LiveObject(id));
    if (!wall || !IsShown(*wall)) continue;
    const TWallData& data = wall->GetWallData();
    if (!beside.isZeroLength() && data.IsLine() && RunAlike(data.Direction3d(), beside) &&
        std::fabs(data.GetDist2Me(point)) > FromMillimetres(kSmallestStep))
      continue;
    const ZYGeCurveSegment line = byMiddle ? data.OffsetGeomCenter() : ZYGeCurveSegment(data);
    const double away = line.closestPointTo(point).Distance2d(point);
    // By the middle line the limit is the width of the wall at hand, and reach only sizes the box
    // above. Of two walls equally near the first one found stays.
    if (away > (byMiddle ? data.GetWidth() : reach) || (hit.wall && away >= hit.away)) continue;
    hit = {wall, away};
  }
  return hit;
}

// Of the walls that end there, together.
double ThicknessAt(const TADSGePoint3d& corner) {
  AcDbDatabase& database = *VekGeLib::g_pCurrentDb;
  const AcGeVector3d around(FromMillimetres(600), FromMillimetres(600), 0);
  double thickness = 0;
  for (const AcDbObjectId id : SpatialIndex::Of(database).Candidates(
           database.ModelSpaceId(), AcGePoint3d(corner) - around, AcGePoint3d(corner) + around)) {
    const auto* const wall = TDbWall::cast(LiveObject(id));
    // Walls of 240 and 200 that end here give 440; one that runs past the corner adds nothing.
    if (wall && wall->GetWallData().NearPoint(corner).Distance2d(corner) <= VekGeLib::DistanceTolerance)
      thickness += wall->GetWallData().GetWidth();
  }
  return thickness;
}

// Ends that miss a base line by less than half a thickness are meant to lie on it, or at its end; but for
// straight walls not on that of a wall beside them. along: the way of these.
TADSGePoint3d Snapped(const TADSGePoint3d& point, double thickness, const AcGeVector3d& along = {}) {
  const WallHit hit = NearestWall(point, thickness / 2, false, along);
  if (!hit.wall) return point;
  const TWallData& data = hit.wall->GetWallData();
  const TADSGePoint3d end = data.NearPoint(point);
  // The end wins over a nearer point of the base line so that corners close exactly: at a
  // thickness of 240 an end 100 mm away is taken even if the line passes at 10 mm.
  return end.Distance2d(point) <= thickness / 2 ? end : data.closestPointTo(point);
}

// A straight wall from a point that is fixed or free to another one. It keeps its way: where one end moves
// aside, a free one goes along.
ZYGeCurveSegment SnappedLine(const TADSGePoint3d& from, const TADSGePoint3d& to, bool isFixed,
                             double thickness) {
  const AcGeVector3d way = to - from, along = way.normal();
  // The part of a shift that is square to the wall; the part along it merely makes the wall longer
  // or shorter.
  const auto aside = [&](const AcGeVector3d& moved) {
    return TADSGePoint3d(moved - along * moved.dotProduct(along));
  };
  // As far aside as a step it was not meant to lie there.
  const auto snapped = [&](const TADSGePoint3d& point) {
    const TADSGePoint3d found = Snapped(point, thickness, way), off = aside(found - point);
    // For a wall along x, a find at (30, 60) from the point is 60 mm aside, more than 40, so only
    // the 30 along the wall is kept. A find at (30, 20) is taken whole.
    return AcGeVector3d(off).length() > FromMillimetres(kSmallestStep) ? found - off : found;
  };
  TADSGePoint3d start = isFixed ? from : snapped(from), end = snapped(to);
  // If just one end was caught, the other takes over its sideways shift, so the wall stays
  // parallel to what was drawn. A fixed start stays where it is, and the wall may then turn a
  // little.
  if (end == to && !isFixed)
    end = to + aside(start - from);
  else if (start == from && !isFixed)
    start = from + aside(end - to);
  return {start, end, 0, 0};
}

// Asks widths and height once, then adds one wall for each leg until no next point comes. Each
// wall enters the drawing before the next is asked for, so later ends can snap to earlier walls of
// the same run. Wall must have EditWallData and be something AddPart takes.
template <class Wall>
void MakeWalls() {
  const double half = FromMillimetres(120), left = AskReal(L"左宽", half), right = AskReal(L"右宽", half);
  const double height = AskReal(L"高度", FromMillimetres(3000));
  TADSGePoint3d from = AskPoint(L"起点");
  std::vector<std::pair<TEntitySet, TADSGePoint3d>> drawn;  // each wall with its start
  for (;;) {
    wchar_t letter = 0;
    auto to = AskNextPoint(L"下一点或[弧墙(A)/回退(U)]<结束>", from, L"A U", &letter);
    if (!to) return;
    // From the second leg on, the start is the end of the wall before; moving it would tear the
    // run open.
    const bool isFixed = !drawn.empty();
    if (letter == L'U') {
      if (!isFixed) continue;
      drawn.back().first.Erase();
      // The next leg starts again where the erased wall did. With the last wall gone the start
      // counts as free once more and is snapped anew.
      from = drawn.back().second;
      drawn.pop_back();
      continue;
    }
    ZYGeCurveSegment base;
    if (letter) {
      if (!isFixed) from = Snapped(from, left + right);
      const TADSGePoint3d through = AskPoint(L"弧上一点"), end = Snapped(AskPoint(L"弧终点"), left + right);
      const ZYGeArc arc(from, through, end);
      // If the three points give no arc, the leg is asked for again from the same start.
      if (!arc.IsValid()) continue;
      // The arc may come back with its start at the far end of the leg. The base line must still
      // run from the start to the end of the leg, so the bulge changes its sign instead.
      const bool clockwise = arc.GetStartPoint().Distance2d(from) > arc.GetStartPoint().Distance2d(end);
      base = ZYGeCurveSegment(from, end, clockwise ? -arc.GetBulge() : arc.GetBulge(), 0);
    } else {
      base = SnappedLine(from, *to, isFixed, left + right);
    }
    const TADSGePoint3d end = base.EndPoint();
    auto wall = std::make_unique<Wall>();
    TWallData& data = wall->EditWallData();
    data.SetWidths(left, right);
    data.SetHeight(height);
    data.SetBaseLine(base);
    const AcDbObjectId id = AddPart(std::move(wall));
    // A wall that was not added is not noted for going back, and the next leg still begins at the
    // old start.
    if (id.isNull()) continue;
    drawn.emplace_back(id, from);
    from = end;
  }
}

// The shortest row of walls, end to end, from one to the other; empty: there is none.
std::vector<const TDbWall*> RowOfWalls(const TDbWall* first, const TDbWall* last) {
  // Searches breadth first, so the first way that reaches last has the fewest walls. The map tells
  // from which wall each one was reached and also which were visited; first has none before it,
  // which ends the way back. If first is last, the row is that one wall.
  std::map<const TDbWall*, const TDbWall*> before{{first, nullptr}};
  std::vector<const TDbWall*> reached{first};
  // Goes by index because reached grows inside the loop, which would invalidate iterators.
  for (size_t i = 0; i < reached.size() && !before.count(last); i++) {
    const TWallData& wall = reached[i]->GetWallData();
    // Of two ways round, the one in the running direction of the wall.
    for (const TADSGePoint3d& end : {wall.EndPoint(), wall.StartPoint()})
      for (const AcDbObjectId id : wall.neighbours) {
        const auto* const next = TDbWall::cast(LiveObject(id));
        // The neighbour must itself end at this point. A wall that is merely touched along its
        // length does not carry the row on, and one reached before is not entered again.
        if (next && next->GetWallData().NearPoint(end).Distance2d(end) <= VekGeLib::DistanceTolerance &&
            before.try_emplace(next, reached[i]).second)
          reached.push_back(next);
      }
  }
  std::vector<const TDbWall*> row;
  if (!before.count(last)) return row;
  for (const TDbWall* wall = last; wall; wall = before[wall]) row.push_back(wall);
  std::reverse(row.begin(), row.end());
  return row;
}

// Such as C1518: both sizes in decimetres.
CString NumberFromSize(int kind, double width, double height) {
  // Kinds without a case below, plain windows among them, keep the C. Band windows and dormers put
  // their own letters in front of it.
  const wchar_t* prefix = L"C";
  switch (kind) {
    case TOpeningData::kDoor:
      prefix = L"M";
      break;
    case TOpeningData::kHole:
      prefix = L"DK";
      break;
    case TOpeningData::kArcWindow:
      prefix = L"HC";
      break;
    case TOpeningData::kCorner:
      prefix = L"ZJC";
      break;
    case TOpeningData::kDoorWindow:
      prefix = L"MLC";
      break;
    case TOpeningData::kUnequalLeaves:
      prefix = L"ZM";
      break;
  }
  return prefix + SizeInNumber(width, height, FromMillimetres(100));
}

// What can be changed later, too.
void AskSizes(TDbOpening& opening) {
  // Width and height go through ChangeSize, the other values straight into the data. Each question
  // is given the present value.
  opening.ChangeSize([](TOpeningData& data) {
    data.width = AskReal(L"宽度", data.width);
    data.height = AskReal(L"高度", data.height);
  });
  TOpeningData& data = opening.EditOpeningData();
  data.elevation = AskReal(L"底标高", data.elevation);
  data.sideCode = AskInt(L"开向(0-3)", data.sideCode);
  data.number = AskText(L"编号", data.number);
}

}  // namespace

void MakeWall() {
  MakeWalls<TDbWall>();
}
void MakeCurtainWall() {
  MakeWalls<TDbCurtainWall>();
}

void MakeOpening() {
  auto opening = std::make_unique<TDbOpening>();
  TOpeningData& data = opening->EditOpeningData();
  data.kind = AskInt(L"类型(0门 1窗 2洞 3弧窗 6门联窗 7子母门 8组合)", 1);
  data.insertion = AskPoint(L"墙上一点");
  data.number = NumberFromSize(data.kind, data.width, data.height);
  AskSizes(*opening);
  // Runs after the sizes are known, since the width sets the search box. Without a wall near
  // enough the opening stays at the picked point with its rotation unchanged.
  if (const WallHit hit = NearestWall(data.insertion, data.width, true); hit.wall) {
    const ZYGeCurveSegment middle = hit.wall->GetWallData().OffsetGeomCenter();
    data.insertion = middle.closestPointTo(data.insertion);
    // Needs the insertion already moved onto the middle line: along an arc the direction differs
    // from point to point.
    data.rotation = middle.Direction(data.insertion);
  }
  opening->SetTextLayerId(InitLayer(LAY_OPENING_DIM, 7));
  // The wall has told it by now where its faces lie.
  if (const ObjectGuard<TDbOpening> made(AddPart(std::move(opening)), AcDb::kForWrite); made)
    made->KeepNumberOffAxes();
}

// Asks on a copy, so sizes that turn out invalid leave the opening in the drawing as it was. Its
// data are taken over only after IsValid agrees. The id must be that of a TDbOpening.
void EditOpening(AcDbObjectId id) {
  const std::unique_ptr<TDbOpening> changed(TDbOpening::cast(TDbOpening::cast(LiveObject(id))->clone()));
  AskSizes(*changed);
  if (!changed->IsValid())
    acutPrintf(L"\n尺寸无效!");
  else if (const ObjectGuard<TDbOpening> opening(id, AcDb::kForWrite); opening)
    opening->EditOpeningData() = changed->GetOpeningData();
}

// Two straight walls meet there.
bool IsCorner(const TADSGePoint3d& point, double first, double second) {
  AcDbDatabase& database = *VekGeLib::g_pCurrentDb;
  const AcGeVector3d around(1, 1, 0);
  const auto near = SpatialIndex::Of(database).Candidates(
      database.ModelSpaceId(), AcGePoint3d(point) - around, AcGePoint3d(point) + around);
  // Goes through the pairs in both orders, because the first length belongs to one wall and the
  // second to the other.
  for (const AcDbObjectId one : near)
    for (const AcDbObjectId other : near) {
      const auto *wall = TDbWall::cast(LiveObject(one)), *next = TDbWall::cast(LiveObject(other));
      const auto place =
          wall && next && wall != next ? PlaceInCorner(*wall, *next, first, second) : std::nullopt;
      if (place && place->corner.Distance2d(point) <= VekGeLib::DistanceTolerance) return true;
    }
  return false;
}

void MakeCornerWindow() {
  auto window = std::make_unique<TDbCornerWin>();
  // A thickness of 600 lets the pick miss the corner by up to 300 mm.
  const TADSGePoint3d corner = Snapped(AskPoint(L"墙角"), FromMillimetres(600));
  const double first = AskReal(L"左边长(从室外看)", FromMillimetres(900)),
               second = AskReal(L"右边长(从室外看)", FromMillimetres(900)),
               height = AskReal(L"高度", FromMillimetres(1500));
  if (!IsCorner(corner, first, second)) {
    acutPrintf(L"\n此处不是两段直墙的墙角!");
    return;
  }
  window->SetCorner(corner, first, second);
  window->SetHeight(height);
  // As wide as tables will say it.
  const double width = first + second + ThicknessAt(corner) * TOpeningLabelData::GetCalWidthRule() / 2;
  window->SetSubText(0, AskText(L"编号", NumberFromSize(TOpeningData::kCorner, width, height)));
  AddPart(std::move(window));
}

void MakeBandWindow() {
  const double reach = FromMillimetres(600);
  const TADSGePoint3d start = AskPoint(L"墙上起点"), end = AskPoint(L"墙上终点");
  const WallHit first = NearestWall(start, reach, true), last = NearestWall(end, reach, true);
  // Walls must be found at both points before the row is sought; a missing wall and a broken row
  // end in the same message.
  const auto place =
      first.wall && last.wall ? PlaceInRow(RowOfWalls(first.wall, last.wall), start, end) : std::nullopt;
  if (!place) {
    acutPrintf(L"\n两点不在首尾相连的墙上!");
    return;
  }
  auto window = std::make_unique<TDbBandWin>();
  window->SetRow(*place);
  const double height = AskReal(L"高度", window->GetHeight());
  window->SetHeight(height);
  // Uses the width along the row, so SetRow must have run. A width of 3000 and a height of 1500
  // give DC3015.
  const CString number = L"D" + NumberFromSize(TOpeningData::kWindow, window->GetGeomCenterWidth(), height);
  window->SetSubText(0, AskText(L"编号", number));
  AddPart(std::move(window));
}

void MakeDormer() {
  auto dormer = std::make_unique<TDbDormer>();
  TDormerPar& par = dormer->EditDormerPar();
  par.insertion = AskPoint(L"位置");
  par.rotation = AskAngle(L"转角", 0);
  par.windowWidth = AskReal(L"窗宽", par.windowWidth);
  par.windowHeight = AskReal(L"窗高", par.windowHeight);
  const CString number = L"LH" + NumberFromSize(TOpeningData::kWindow, par.windowWidth, par.windowHeight);
  dormer->SetSubText(0, AskText(L"编号", number));
  AddPart(std::move(dormer));
}
