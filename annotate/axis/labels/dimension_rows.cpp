// Rows of dimensions take and lose points as axes come and go.
#include "annotate/axis/labels/dimension_rows.h"

#include <algorithm>
#include <optional>

#include "annotate/axis/labels/label_helpers.h"
#include "annotate/dimension/create/point_editing.h"
#include "annotate/frame/coordinates.h"
#include "platform/kernel/entities/axis/axis_grid.h"
#include "platform/kernel/entities/building/opening.h"
#include "platform/kernel/services/options.h"

TADSGePoint3d g_ptDimSortRef;

int CompareDimsByRefPointDistance(TEntitySet a, TEntitySet b) {
  const auto distance = [](const TEntitySet& entity) {
    const ObjectGuard<TDbDimension2> dimension(entity, AcDb::kForRead);
    TADSGePoint3d foot;
    if (!dimension || dimension->GetDimCurve().ProjectToMe(g_ptDimSortRef, foot) != RTNORM) return 0.0;
    return g_ptDimSortRef.Distance2d(foot);
  };
  return distance(b) > distance(a) ? -1 : 1;
}

int IsDimLineNearer(TEntitySet a, TEntitySet b) {
  const auto distance = [](const TEntitySet& entity) {
    const ObjectGuard<TDbDimension2> dimension(entity, AcDb::kForRead);
    return dimension ? std::fabs(dimension->GetDist2DimLine(kPaper)) : 0.0;
  };
  return distance(a) - distance(b) <= VekGeLib::DistanceTolerance;
}

static TADSGePoint3d EndOf(const ZYGeCurveSegment& axis, int side) {
  return side == 0 ? axis.StartPoint() : axis.EndPoint();
}

TPickEntSet FindRowsAt(const TDbAxisLabelSet& set, int index, int side) {
  const auto axis = set.GetAxis(index);
  const auto end = EndOf(axis, side);
  TADSGePointList fence;  // in the axis's own direction there: an arc's chord would miss them
  fence.Append(WcsToUcs(end));
  fence.Append(
      WcsToUcs(PointAt(end, axis.IDirection(side) + M_PI, end.Distance2d(set.GetLabelCenter(index, side)))));
  TPickEntSet crossed;
  crossed.Get(L"F", fence, nullptr, TRBList(RTDXF0, L"VEK_DIMENSION2"));
  return crossed;
}

RowsAtAxis FindRowsFor(const TDbAxisLabelSet& set, const TADSGePoint3d& newEnd, int side) {
  // The nearest axis may have neither number nor rows on this side.
  std::map<double, int> nearest;
  for (int i = 0; i < set.GetAxisNum(); i++)
    nearest.emplace(set.GetAxis(i).closestPointTo(newEnd).Distance2d(newEnd), i);
  RowsAtAxis at;
  for (const auto& [away, beside] : nearest) {
    at = {EndOf(set.GetAxis(beside), side), FindRowsAt(set, beside, side)};
    if (at.rows.Length() > 0) break;
  }
  // Where two parts of a grid meet, their rows end beside each other.
  TPickEntSet around;
  for (const auto id : at.rows)
    if (const ObjectGuard<TDbDimension2> row(id, AcDb::kForRead); row && row->HitTestOnDimSeg(newEnd) >= 0)
      around.Add(id);
  if (around.Length() > 0) at.rows = around;
  return at;
}

static void AddPoint(const TEntitySet& entity, const TADSGePoint3d& point) {
  const ObjectGuard<TDbDimension2> dimension(entity, AcDb::kForWrite);
  if (dimension) dimension->AddSegment(point);
}

static void RemoveInnerPoints(TDbDimension2& row) {
  while (row.GetSegmentNum() > 1 && row.FindAndRemoveSegment(row.GetPolySegOnDimLine()[1])) {
  }
}

// A row that showed the whole length of the bays still does so when an axis came beyond their ends.
static void KeepWhole(const TEntitySet& entity, const TEntitySet& baysBeside) {
  const ObjectGuard<TDbDimension2> whole(entity, AcDb::kForWrite), bays(baysBeside, AcDb::kForRead);
  if (!whole || !bays || whole->GetSegmentNum() != 1) return;
  const auto ends = whole->GetPolySegOnDimLine(), axes = bays->GetPolySegOnDimLine();
  TADSGePoint3d start = ends[0], end = ends[1];
  const int from = bays->HitTestOnPoint(start), to = bays->HitTestOnPoint(end);
  if (from < 0 || to < 0 || std::abs(from - to) < bays->GetSegmentNum() - 1) return;
  for (const auto& outermost : {*axes.First(), *axes.Last()}) whole->AddSegment(outermost);
  RemoveInnerPoints(*whole);
}

void AddPointToRows(const RowsAtAxis& at, const TADSGePoint3d& point) {
  TDPtrList<TEntitySet> rows;
  for (const auto id : at.rows) rows.Append(new TEntitySet(id));
  if (rows.Length() < 2) return;
  g_ptDimSortRef = at.axisEnd;
  rows.Sort(CompareDimsByRefPointDistance);
  if (rows.Length() == 2 && !IsDimLineNearer(rows[0], rows[1])) rows.Reverse();
  const int taking = rows.Length() == 2 ? 1 : 2;
  for (int i = 0; i < taking; i++) AddPoint(rows[i], point);
  for (int i = taking; i < rows.Length(); i++) KeepWhole(rows[i], rows[taking - 1]);
  std::vector<AcDbObjectId> changed;
  for (const TEntitySet& row : rows) changed.push_back(row.Id());
  AdjustTexts(changed);
}

namespace {

// An axis whose end stands beside a row. One with numbers in several sets is there once for each.
struct AxisAtRow {
  ZYGeCurveSegment axis;
  TADSGePoint3d end;
  int point;  // of the row, or -1
  bool isRemoved;
  bool isHidden;               // there, by itself
  bool showsHere, showsAtAll;  // a number
};

std::vector<AxisAtRow> AxesAt(const TDbDimension2& row, const std::set<AcDbObjectId>& sets,
                              const TAllAxis& removed) {
  std::vector<AxisAtRow> axes;
  const auto line = row.GetDimCurve();
  for (const auto id : sets) {
    const ObjectGuard<TDbAxisLabelSet> set(id, AcDb::kForRead);
    const auto going = removed.find(id);
    for (int i = 0; set && i < set->GetAxisNum(); i++) {
      const auto axis = set->GetAxis(i);
      const auto away = [&](int side) { return std::fabs(line.GetDist2Me(EndOf(axis, side))); };
      const int side = away(0) <= away(1) ? 0 : 1, here = 1 << side;
      const int visible = set->GetAxisVisSides(i), shown = visible & set->GetVisSides();
      TADSGePoint3d foot = EndOf(axis, side);
      axes.push_back({axis, EndOf(axis, side), row.HitTestOnPoint(foot),
                      going != removed.end() && going->second.contains(i), !(visible & here),
                      (shown & here) != 0, shown != 0});
    }
  }
  return axes;
}

// It has points beside the axes.
bool ShowsOpenings(const TDbDimension2& row, const std::vector<AxisAtRow>& axes) {
  std::set<int> points;
  for (const auto& axis : axes) points.insert(axis.point);
  points.erase(-1);
  return static_cast<int>(points.size()) <= row.GetSegmentNum();
}

// An opening begins or ends just there.
bool RunsAlongJamb(ZYGeCurveSegment axis) {
  const auto openings = EntitiesAcross(axis, TRBList(RTDXF0, L"VEK_OPENING"));
  axis.SetLineFlag(0);
  return std::any_of(openings.begin(), openings.end(), [&](AcDbObjectId id) {
    const ObjectGuard<TDbOpening> opening(id, AcDb::kForRead);
    TADSGePoint3d jambs[2];
    if (opening) opening->GetOpeningData().GetSidePointsOnBase(jambs[0], jambs[1]);
    return opening && std::any_of(std::begin(jambs), std::end(jambs), [&](const TADSGePoint3d& jamb) {
             return std::fabs(axis.GetDist2Me(jamb)) <= VekGeLib::DistanceTolerance;
           });
  });
}

// The points that go: each with the last number at that end of its axis; where none stood there, with the
// last one of the axis. Where a row shows a jamb, too, it stays.
std::vector<TADSGePoint3d> PointsToRemove(const TDbDimension2& row, const std::vector<AxisAtRow>& axes) {
  std::vector<TADSGePoint3d> points;
  for (const auto& gone : axes) {
    if (!gone.isRemoved || gone.point < 0) continue;
    const auto isAny = [&](auto matches) {
      return std::any_of(axes.begin(), axes.end(),
                         [&](const AxisAtRow& axis) { return axis.point == gone.point && matches(axis); });
    };
    const bool stoodHere = isAny([](const AxisAtRow& axis) { return axis.isRemoved && axis.showsHere; });
    const bool hasOther = isAny([&](const AxisAtRow& axis) {
      return !axis.isRemoved && (stoodHere ? axis.showsHere : axis.showsAtAll);
    });
    if (!hasOther && !(ShowsOpenings(row, axes) && RunsAlongJamb(gone.axis))) points.push_back(gone.end);
  }
  return points;
}

struct ChangedRow {
  AcDbObjectId id;
  std::vector<AxisAtRow> axes;
  std::vector<TADSGePoint3d> going;
  std::vector<TADSGePoint3d> ends = {};  // that it gets instead
};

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
  const ObjectGuard<TDbDimension2> row(changed.id, AcDb::kForRead);
  for (const TADSGePoint3d& point : row->GetPolySegOnDimLine())
    if (std::none_of(changed.going.begin(), changed.going.end(),
                     [&](TADSGePoint3d gone) { return row->HitTestOnPoint(gone) >= 0 && gone == point; }))
      points.push_back(point);
  return points;
}

// What stays along a row that shows a whole length: the points of the bays, in the row between it and the
// axes; where there is none, the axes that have their numbers here.
std::vector<TADSGePoint3d> PointsBeside(const TDbDimension2& whole, const ChangedRow& changed,
                                        const std::vector<ChangedRow>& rows) {
  const auto& end = changed.going.front();
  const ChangedRow* beside = nullptr;
  double farthest = 0;
  for (const auto& other : rows) {
    const ObjectGuard<TDbDimension2> bays(other.id, AcDb::kForRead);
    if (bays->GetSegmentNum() < 2 || !bays->FindPoint(end) ||
        CountAlong(whole, *bays) <= bays->GetSegmentNum())
      continue;
    const double away = DistanceFrom(end, *bays);
    if (away <= farthest || away >= DistanceFrom(end, whole)) continue;
    farthest = away;
    beside = &other;
  }
  if (beside) return PointsLeftIn(*beside);
  std::vector<TADSGePoint3d> points;
  for (const auto& axis : changed.axes)
    if (!axis.isRemoved && !axis.isHidden) points.push_back(axis.end);
  return points;
}

// The next one along a row from one of its ends.
std::optional<TADSGePoint3d> NextPoint(const ChangedRow& changed, const TADSGePoint3d& end,
                                       const std::vector<ChangedRow>& rows) {
  const ObjectGuard<TDbDimension2> row(changed.id, AcDb::kForRead);
  const auto line = row->GetDimCurve();
  const auto away = [&](TADSGePoint3d point) {
    TADSGePoint3d from = end;
    line.ProjectToMe(from, from);
    line.ProjectToMe(point, point);
    return std::fabs(line.PathDistance(point, 1) - line.PathDistance(from, 1));
  };
  auto points = PointsLeftIn(changed);
  if (row->GetSegmentNum() == 1)
    for (const auto& point : PointsBeside(*row, changed, rows))
      if (!row->FindPoint(point) && row->HitTestOnDimSeg(point) >= 0) points.push_back(point);
  const auto next = std::min_element(points.begin(), points.end(),
                                     [&](const auto& a, const auto& b) { return away(a) < away(b); });
  return next == points.end() ? std::nullopt : std::optional(*next);
}

// Where two parts of a grid meet at an axis that goes, the row that was drawn first takes the bay: from the
// other one, which goes on from there on the same line. Else a row has only its own points.
const ChangedRow& FindRowBehind(const ChangedRow& changed, const TADSGePoint3d& end,
                                const std::vector<ChangedRow>& rows) {
  const ObjectGuard<TDbDimension2> row(changed.id, AcDb::kForRead);
  for (const auto& other : rows) {
    const ObjectGuard<TDbDimension2> behind(other.id, AcDb::kForRead);
    if (changed.id < other.id && !other.going.empty() && behind->FindPoint(end) &&
        CountAlong(*row, *behind) == 1 &&
        std::fabs(DistanceFrom(end, *row) - DistanceFrom(end, *behind)) <= VekGeLib::DistanceTolerance)
      return other;
  }
  return changed;
}

void RemoveFromRow(const ChangedRow& changed) {
  const ObjectGuard<TDbDimension2> row(changed.id, AcDb::kForWrite);
  if (!row) return;
  for (const auto& end : changed.ends) row->AddSegment(end);
  for (const auto& point : changed.going) row->FindAndRemoveSegment(point);
  if (row->GetSegmentNum() == 0) row->erase();
}

}  // namespace

std::vector<AcDbObjectId> MergeDimsOfRemovedAxes(const TAllAxis& removed) {
  // Further sets may number the same axes, or go on from them.
  std::set<AcDbObjectId> sets;
  TPickEntSet rows;
  for (const auto& [id, indices] : removed) {
    const ObjectGuard<TDbAxisLabelSet> set(id, AcDb::kForRead);
    if (!set) continue;
    for (const int index : indices) {
      for (const auto& place : FindLabelledAxes(set->GetAxis(index))) sets.insert(place.set);
      for (const int side : {0, 1}) rows += FindRowsAt(*set, index, side);
    }
  }
  std::vector<ChangedRow> changed;
  for (const auto id : rows)
    if (const ObjectGuard<TDbDimension2> row(id, AcDb::kForRead); row) {
      auto axes = AxesAt(*row, sets, removed);
      auto going = PointsToRemove(*row, axes);
      changed.push_back({id, std::move(axes), std::move(going)});
    }
  for (auto& row : changed)
    for (const auto& end : row.going) {
      auto next = NextPoint(FindRowBehind(row, end, changed), end, changed);
      if (!next) next = NextPoint(row, end, changed);
      if (next) row.ends.push_back(*next);
    }
  for (const auto& row : changed) RemoveFromRow(row);
  return {rows.begin(), rows.end()};
}
