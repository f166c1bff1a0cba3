// Rows of dimensions take and lose points as axes come and go.
#include "annotate/axis/labels/dimension_rows.h"

#include <algorithm>
#include <optional>

#include "annotate/axis/lines/axis_pieces.h"
#include "annotate/frame/point_editing.h"
#include "platform/host/drawing/tables.h"
#include "platform/kernel/entities/axis/axis_grid.h"
#include "platform/kernel/entities/axis/axis_net.h"
#include "platform/kernel/entities/building/opening.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/prompts.h"

static bool IsLocked(AcDbObjectId row) {
  return IsOnLockedLayer(DimensionOf(row));
}

std::vector<AcDbObjectId> WritableRows(std::vector<AcDbObjectId> rows) {
  if (std::erase_if(rows, IsLocked) > 0) acutPrintf(L"\n尺寸所在图层已锁定, 未更新!");
  return rows;
}

// The row shows axes on both sides of a place along it: one for a single window shows no bays.
static bool ShowsAxesAround(const GridRow& row, const TADSGePoint3d& place) {
  const int interval = DimensionOf(row.id).HitTestOnDimSeg(place);
  std::set<bool> sides;
  for (const auto& axis : row.axes)
    if (axis.point >= 0) sides.insert(axis.point > interval);
  return sides.size() == 2;
}

NewAxisEnd FindRowsFor(const TDbAxisLabelSet& set, const ZYGeCurveSegment& added, int side) {
  const auto newEnd = side == 0 ? added.StartPoint() : added.EndPoint();
  const auto rows = FindRowsBeside(set, added, side);
  // Where two parts of a grid or two rooms meet, their rows end beside each other. A whole length takes no
  // point, but it keeps others off its line.
  const auto isBeside = [&](const GridRow& row) { return DimensionOf(row.id).HitTestOnDimSeg(newEnd) < 0; };
  const auto isOnOneLine = [&](const GridRow& a, const GridRow& b) {
    return SameLine(DimensionOf(a.id).GetDimCurve(), DimensionOf(b.id).GetDimCurve(), set.GetPScale());
  };
  auto taking = rows;
  std::erase_if(taking, [&](const GridRow& row) {
    return isBeside(row) && std::any_of(rows.begin(), rows.end(), [&](const GridRow& other) {
             return !isBeside(other) && (isOnOneLine(row, other) ||
                                         (other.kind != RowKind::kWhole && ShowsAxesAround(other, newEnd)));
           });
  });
  return {newEnd, taking};
}

namespace {

// Where the new point lies, the row passes over an axis that another one shows.
bool PassesOver(const GridRow& row, const NewAxisEnd& added) {
  const auto& dimension = DimensionOf(row.id);
  const int interval = dimension.HitTestOnDimSeg(added.point);
  return interval >= 0 && std::any_of(row.axes.begin(), row.axes.end(), [&](const AxisAtRow& axis) {
           return axis.point < 0 && dimension.HitTestOnDimSeg(axis.end) == interval &&
                  std::any_of(added.rows.begin(), added.rows.end(), [&](const GridRow& other) {
                    return DimensionOf(other.id).FindPoint(axis.end);
                  });
         });
}

// An opening begins or ends just there, and reaches back to the other axis, which may be the same. In a wall
// along the axis they do neither.
bool RunsAlongJamb(ZYGeCurveSegment axis, const ZYGeCurveSegment& backTo) {
  const auto openings = EntitiesAcross(axis, TRBList(RTDXF0, L"VEK_OPENING"));
  axis.SetLineFlag(0);
  return std::any_of(openings.begin(), openings.end(), [&](AcDbObjectId id) {
    const ObjectGuard<TDbOpening> opening(id, AcDb::kForRead);
    TADSGePoint3d jambs[2];
    if (opening) opening->GetOpeningData().GetSidePointsOnBase(jambs[0], jambs[1]);
    const auto isOnAxis = [&](const TADSGePoint3d& jamb) {
      return std::fabs(axis.GetDist2Me(jamb)) <= VekGeLib::DistanceTolerance;
    };
    const auto [low, high] = std::minmax({backTo.GetDist2Me(jambs[0]), backTo.GetDist2Me(jambs[1])});
    return opening && isOnAxis(jambs[0]) != isOnAxis(jambs[1]) && low <= VekGeLib::DistanceTolerance &&
           high >= -VekGeLib::DistanceTolerance;
  });
}

// The row ends beside the last axis, at the face of the building, and the new one lies beyond. Where the row
// shows the opposite face, too, it is that of a column or wall, which stays.
std::optional<TADSGePoint3d> FaceBefore(const GridRow& row, const TADSGePoint3d& point) {
  const auto& dimension = DimensionOf(row.id);
  const auto points = dimension.GetPolySegOnDimLine();
  const int last = dimension.GetSegmentNum();
  if (dimension.IsAngular() || dimension.HitTestOnDimSeg(point) >= 0 || last < 2) return {};
  TADSGePoint3d foot = point;
  dimension.HitTestOnPoint(foot);
  const bool isAtStart = foot.Distance2d(points[0]) < foot.Distance2d(points[last]);
  const int end = isAtStart ? 0 : last, next = isAtStart ? 1 : last - 1;
  const auto axisAt = [&](int index) {
    return std::find_if(row.axes.begin(), row.axes.end(),
                        [&](const AxisAtRow& axis) { return axis.point == index; });
  };
  const auto beside = axisAt(next);
  if (axisAt(end) != row.axes.end() || beside == row.axes.end()) return {};
  TADSGePoint3d opposite = points[next] + (points[next] - points[end]);
  if (const int face = dimension.HitTestOnPoint(opposite); face >= 0 && axisAt(face) == row.axes.end())
    return {};
  auto atEnd = beside->axis;
  atEnd.transformBy(AcGeMatrix3d::translation(points[end] - points[next]));
  // An axis may have no number; an opening may lie between.
  const bool stays = FindPieces(atEnd).Length() > 0 || RunsAlongJamb(atEnd, beside->axis);
  return stays ? std::nullopt : std::optional(points[end]);
}

void AddPoint(const GridRow& row, const TADSGePoint3d& point) {
  const auto face = FaceBefore(row, point);
  const ObjectGuard<TDbDimension2> dimension(row.id, AcDb::kForWrite);
  if (dimension->AddSegment(point) && face) dimension->FindAndRemoveSegment(*face);
}

// It begins and ends where the bays do that another row shows.
bool ShowsAllBays(const GridRow& whole, const std::vector<GridRow>& rows) {
  const auto& dimension = DimensionOf(whole.id);
  const auto ends = dimension.GetPolySegOnDimLine();
  return std::any_of(rows.begin(), rows.end(), [&](const GridRow& row) {
    const auto& bays = DimensionOf(row.id);
    return row.kind != RowKind::kWhole && bays.FindPoint(ends[0]) && bays.FindPoint(ends[1]) &&
           std::all_of(row.axes.begin(), row.axes.end(), [&](const AxisAtRow& axis) {
             return axis.point < 0 || dimension.HitTestOnDimSeg(axis.end) >= 0;
           });
  });
}

void Grow(AcDbObjectId whole, const TADSGePoint3d& point) {
  const ObjectGuard<TDbDimension2> dimension(whole, AcDb::kForWrite);
  if (dimension->HitTestOnDimSeg(point) >= 0) return;
  dimension->AddSegment(point);
  dimension->FindAndRemoveSegment(dimension->GetPolySegOnDimLine()[1]);
}

// "3900X3=11700" counts bays, which change where an axis comes or goes between the points of a row.
// "280×8=2240" counts treads.
void MeasureBaysAgain(AcDbObjectId row, const TADSGePoint3d& axisEnd) {
  const auto& dimension = DimensionOf(row);
  const int interval = dimension.FindPoint(axisEnd) ? -1 : dimension.HitTestOnDimSeg(axisEnd);
  const CString text = dimension.GetText(interval);
  if (text.Find(L'X') < 0 || text.Find(L'=') < 0 || IsLocked(row)) return;
  const ObjectGuard<TDbDimension2> changed(row, AcDb::kForWrite);
  changed->SetSubText(interval, L"");
  AdjustTexts(*changed);
}

}  // namespace

void AddToRows(const std::vector<NewAxisEnd>& ends) {
  std::vector<AcDbObjectId> changed;
  for (const auto& added : ends)
    for (const auto& row : added.rows)
      if (added.rows.size() > 1) changed.push_back(row.id);
  changed = WritableRows(changed);
  for (const auto& added : ends) {
    std::vector<GridRow> taking, growing;
    for (const auto& row : added.rows) {
      if (std::find(changed.begin(), changed.end(), row.id) == changed.end()) continue;
      if (row.kind != RowKind::kWhole && !PassesOver(row, added)) taking.push_back(row);
      if (row.kind == RowKind::kWhole && ShowsAllBays(row, added.rows)) growing.push_back(row);
    }
    for (const auto& row : taking) AddPoint(row, added.point);
    for (const auto& row : growing) Grow(row.id, added.point);
    for (const auto& row : added.rows) MeasureBaysAgain(row.id, added.point);
  }
  AdjustTexts(changed);
}

namespace {

struct ChangedRow : GridRow {
  std::vector<TADSGePoint3d> going;
  std::vector<TADSGePoint3d> ends = {};  // that it gets instead
};

bool IsRemoved(const AxisAtRow& axis, const TAllAxis& removed) {
  const auto going = removed.find(axis.place.set);
  return going != removed.end() && going->second.contains(axis.place.index);
}

// The points that go: each with the last number at that end of its axis; where none stood there, with the
// last one of the axis. Where a row shows a jamb, too, it stays.
std::vector<TADSGePoint3d> PointsToRemove(const GridRow& row, const TAllAxis& removed) {
  std::vector<TADSGePoint3d> points;
  for (const auto& gone : row.axes) {
    if (!IsRemoved(gone, removed) || gone.point < 0) continue;
    const auto isAny = [&](auto matches) {
      return std::any_of(row.axes.begin(), row.axes.end(),
                         [&](const AxisAtRow& axis) { return axis.point == gone.point && matches(axis); });
    };
    const bool stoodHere =
        isAny([&](const AxisAtRow& axis) { return IsRemoved(axis, removed) && axis.showsHere; });
    const bool hasOther = isAny([&](const AxisAtRow& axis) {
      return !IsRemoved(axis, removed) && (stoodHere ? axis.showsHere : axis.showsAtAll);
    });
    if (!hasOther && !(row.kind == RowKind::kOpenings && RunsAlongJamb(gone.axis, gone.axis)))
      points.push_back(gone.end);
  }
  return points;
}

double DistanceFrom(const TADSGePoint3d& axisEnd, const TDbDimension2& row) {
  return std::fabs(row.GetDimCurve().GetDist2Me(axisEnd));
}

// How many points of another row lie along this one; of one that goes on from its end, that one.
int CountAlong(const TDbDimension2& row, const TDbDimension2& other) {
  int count = 0;
  for (const TADSGePoint3d& point : other.GetPolySegOnDimLine()) count += row.HitTestOnDimSeg(point) >= 0;
  return count;
}

std::vector<TADSGePoint3d> PointsLeftIn(const ChangedRow& changed) {
  std::vector<TADSGePoint3d> points;
  const auto& row = DimensionOf(changed.id);
  const auto all = row.GetPolySegOnDimLine();
  for (const TADSGePoint3d& point : all)
    if (std::none_of(changed.going.begin(), changed.going.end(), [&](TADSGePoint3d gone) {
          const int index = row.HitTestOnPoint(gone);
          return index >= 0 && all[index] == point;
        }))
      points.push_back(point);
  return points;
}

// The row of bays between the axes and one that shows a whole length; where there is none, that one.
const ChangedRow& BaysOf(const ChangedRow& whole, const TADSGePoint3d& end,
                         const std::vector<ChangedRow>& rows) {
  const auto& dimension = DimensionOf(whole.id);
  const ChangedRow* beside = &whole;
  double farthest = 0;
  for (const auto& other : rows) {
    const auto& bays = DimensionOf(other.id);
    if (other.kind == RowKind::kWhole || !bays.FindPoint(end) ||
        CountAlong(dimension, bays) <= bays.GetSegmentNum())
      continue;
    const double away = DistanceFrom(end, bays);
    if (away <= farthest || away >= DistanceFrom(end, dimension)) continue;
    farthest = away;
    beside = &other;
  }
  return *beside;
}

// The next one along a row from one of its ends. Where bays are joined there, it may be an axis between them:
// of the same grid, with its number here; any where the row has no other interval.
std::optional<TADSGePoint3d> NextPoint(const ChangedRow& changed, const TADSGePoint3d& end,
                                       const TAllAxis& removed, const std::vector<ChangedRow>& rows) {
  const auto& row = DimensionOf(changed.id);
  const auto line = row.GetDimCurve();
  const auto away = [&](TADSGePoint3d point) {
    TADSGePoint3d from = end;
    line.ProjectToMe(from, from);
    line.ProjectToMe(point, point);
    return std::fabs(line.PathDistance(point, 1) - line.PathDistance(from, 1));
  };
  const auto& bays = changed.kind == RowKind::kWhole ? BaysOf(changed, end, rows) : changed;
  auto between = PointsLeftIn(bays);
  for (const auto& axis : bays.axes)
    if (bays.kind != RowKind::kOpenings && !IsRemoved(axis, removed) && !axis.isHidden &&
        (DimensionOf(bays.id).GetSegmentNum() == 1 || (axis.showsHere && removed.contains(axis.place.set))))
      between.push_back(axis.end);
  auto points = PointsLeftIn(changed);
  for (const auto& point : between)
    if (!row.FindPoint(point) && row.HitTestOnDimSeg(point) >= 0) points.push_back(point);
  const auto next = std::min_element(points.begin(), points.end(),
                                     [&](const auto& a, const auto& b) { return away(a) < away(b); });
  return next == points.end() ? std::nullopt : std::optional(*next);
}

// The row of another part of the grid that goes on from this end of a row, on the same line; or null.
const ChangedRow* FindNextPart(const ChangedRow& changed, const TADSGePoint3d& end,
                               const std::vector<ChangedRow>& rows) {
  const auto& row = DimensionOf(changed.id);
  const auto next = std::find_if(rows.begin(), rows.end(), [&](const ChangedRow& other) {
    const auto& behind = DimensionOf(other.id);
    return &other != &changed && !other.going.empty() && behind.IsAngular() == row.IsAngular() &&
           behind.FindPoint(end) && CountAlong(row, behind) == 1 &&
           std::fabs(DistanceFrom(end, row) - DistanceFrom(end, behind)) <= VekGeLib::DistanceTolerance;
  });
  return next == rows.end() ? nullptr : &*next;
}

// Where two parts of a grid meet at an axis that goes, the row that was drawn first takes the bay: up to the
// next point of the other one, or of one behind it when all of that goes. Else a row has only its own points.
std::optional<TADSGePoint3d> NewEnd(const ChangedRow& changed, const TADSGePoint3d& end,
                                    const TAllAxis& removed, const std::vector<ChangedRow>& rows) {
  const auto& row = DimensionOf(changed.id);
  TADSGePoint3d meeting = end, onLine = end;
  if (const int point = row.HitTestOnPoint(onLine); point > 0 && point < row.GetSegmentNum())
    return {};  // inner
  const auto* behind = FindNextPart(changed, end, rows);
  for (size_t i = 0; behind && !NextPoint(*behind, meeting, removed, rows) && i < rows.size(); i++) {
    const auto points = DimensionOf(behind->id).GetPolySegOnDimLine();
    TADSGePoint3d foot = meeting;
    meeting = DimensionOf(behind->id).HitTestOnPoint(foot) == 0 ? *points.Last() : *points.First();
    behind = FindNextPart(*behind, meeting, rows);
  }
  if (behind && changed.id < behind->id)
    if (const auto next = NextPoint(*behind, meeting, removed, rows); next) return next;
  return NextPoint(changed, end, removed, rows);
}

void RemoveFromRow(const ChangedRow& changed) {
  const ObjectGuard<TDbDimension2> row(changed.id, AcDb::kForWrite);
  for (const auto& end : changed.ends) row->AddSegment(end);
  for (const auto& point : changed.going) row->FindAndRemoveSegment(point);
  if (row->GetSegmentNum() == 0) row->erase();
}

}  // namespace

std::vector<AcDbObjectId> MergeDimsOfRemovedAxes(const TAllAxis& removed) {
  std::vector<ChangedRow> rows;
  for (const auto& [id, indices] : removed) {
    const auto* const set = TDbAxisLabelSet::cast(LiveObject(id));
    for (const int index : indices)
      for (const int side : {0, 1})
        for (const auto& row : FindRowsAt(*set, index, side)) {
          const auto isThis = [&](const ChangedRow& known) { return known.id == row.id; };
          if (std::none_of(rows.begin(), rows.end(), isThis))
            rows.push_back({row, PointsToRemove(row, removed)});
        }
  }
  std::vector<AcDbObjectId> all, losing;
  for (auto& row : rows) {
    all.push_back(row.id);
    if (!row.going.empty()) losing.push_back(row.id);
    for (const auto& end : row.going)
      if (const auto next = NewEnd(row, end, removed, rows); next) row.ends.push_back(*next);
  }
  for (const auto& row : rows)
    for (const auto& gone : row.axes)
      if (IsRemoved(gone, removed) && !gone.isHidden) MeasureBaysAgain(row.id, gone.end);
  std::erase_if(all, IsLocked);
  losing = WritableRows(losing);
  for (const auto& row : rows)
    if (std::find(losing.begin(), losing.end(), row.id) != losing.end()) RemoveFromRow(row);
  return all;
}
