// Finds the rows of dimensions of a grid.
#include "annotate/axis/labels/grid_rows.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <optional>
#include <set>
#include <tuple>

#include "platform/host/drawing/shown.h"
#include "platform/host/finding/spatial_index.h"
#include "platform/kernel/entities/axis/axis_grid.h"
#include "platform/kernel/services/options.h"

using VekGeLib::DistanceTolerance;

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
  return distance(a) - distance(b) <= DistanceTolerance;
}

const TDbDimension2& DimensionOf(AcDbObjectId row) {
  return *TDbDimension2::cast(LiveObject(row));
}

namespace {

// The place of rows and numbers beyond an axis.
struct AxisEnd {
  TADSGePoint3d end;
  AcGeVector3d outwards;
  AxisEnd(const ZYGeCurveSegment& axis, int side)
      : end(side == 0 ? axis.StartPoint() : axis.EndPoint()),
        outwards(-std::cos(axis.IDirection(side)), -std::sin(axis.IDirection(side)), 0) {}
  double WayTo(const TADSGePoint3d& point) const { return AcGeVector3d(point - end).dotProduct(outwards); }
};

// Extension lines of the row lead from its dimension line to that end. Those of a row of the house across the
// yard lead away from it, those of a wing beside it go another way.
bool LeadsTo(const TDbDimension2& row, const AxisEnd& at) {
  const auto line = row.GetDimCurve();
  TADSGePoint3d foot = at.end;
  row.HitTestOnPoint(foot);
  if (line.closestPointTo(foot).Distance2d(foot) > row.GetPScale()) return false;
  AcGeVector3d across(-std::sin(row.GetRotation()), std::cos(row.GetRotation()), 0);
  if (row.IsAngular()) across = AcGeVector3d(line.GetCircle().GetCenterPt() - foot).normal();
  const double distance = row.GetDist2DimLine(kDrawn), along = across.dotProduct(at.outwards);
  const double outwards = std::fabs(distance) <= DistanceTolerance ? std::fabs(along)
                          : distance > 0                           ? along
                                                                   : -along;
  return outwards > std::cos(M_PI / 4);
}

// The axes that end at the row. Where it shows some of a grid or stands square to them, those of others come
// from a wing beside it.
std::vector<AxisAtRow> AxesAt(const TDbDimension2& row) {
  std::vector<AxisAtRow> axes;
  std::set<AcDbObjectId> owners;
  const auto line = row.GetDimCurve();
  const AcGeVector3d across(-std::sin(row.GetRotation()), std::cos(row.GetRotation()), 0);
  for (const auto id : LabelSetsHere()) {
    const auto* const set = TDbAxisLabelSet::cast(LiveObject(id));
    for (int i = 0; set && i < set->GetAxisNum(); i++) {
      const auto axis = set->GetAxis(i);
      const AxisEnd ends[] = {{axis, 0}, {axis, 1}};
      const auto away = [&](int side) {
        return line.closestPointTo(ends[side].end).Distance2d(ends[side].end);
      };
      const int side = away(0) <= away(1) ? 0 : 1, here = 1 << side;
      if (!LeadsTo(row, ends[side])) continue;
      TADSGePoint3d foot = ends[side].end;
      const int point = row.HitTestOnPoint(foot);
      if (ends[side].WayTo(foot) > ends[side].end.Distance2d(set->GetLabelCenter(i, side))) continue;
      const int visible = set->GetAxisVisSides(i), shown = visible & set->GetVisSides();
      if (row.IsAngular() || point >= 0 || RunAlike(ends[side].outwards, across)) owners.insert(id);
      axes.push_back(
          {{id, i}, axis, ends[side].end, point, !(visible & here), (shown & here) != 0, shown != 0});
    }
  }
  if (!owners.empty())
    std::erase_if(axes, [&](const AxisAtRow& axis) { return !owners.contains(axis.place.set); });
  return axes;
}

std::vector<AcDbObjectId> IdsAt(const TDbAxisLabelSet& set, int index, int side) {
  const auto axis = set.GetAxis(index);
  const AxisEnd at(axis, side);
  // At least a millimetre on paper inside: a row may stand right at the ends.
  const double from = std::min(WayToLastAcross(axis, side), -set.GetPScale()),
               to = at.end.Distance2d(set.GetLabelCenter(index, side));
  // Rows may just end here.
  const AcGeVector3d margin(set.GetPScale(), set.GetPScale(), 0);
  AcDbExtents place;
  for (const double way : {from, to}) {
    const AcGePoint3d point = AcGePoint3d(at.end) + at.outwards * way;
    place.addPoint(point - margin);
    place.addPoint(point + margin);
  }
  std::vector<AcDbObjectId> ids;
  for (const auto id :
       SpatialIndex::Of(*set.database()).Candidates(set.ownerId(), place.minPoint(), place.maxPoint())) {
    const auto* const row = TDbDimension2::cast(LiveObject(id));
    TADSGePoint3d foot = at.end;
    if (!row || !LeadsTo(*row, at)) continue;
    row->HitTestOnPoint(foot);
    if (at.WayTo(foot) >= from && at.WayTo(foot) <= to) ids.push_back(id);
  }
  // What is hidden may be of another's plan in the same place, unless some of it shows this axis. An overall
  // length has no point there.
  const auto isHidden = [](AcDbObjectId id) { return !IsShown(DimensionOf(id)); };
  if (std::none_of(ids.begin(), ids.end(),
                   [&](AcDbObjectId id) { return isHidden(id) && DimensionOf(id).FindPoint(at.end); }))
    std::erase_if(ids, isHidden);
  TDPtrList<TEntitySet> rows;
  for (const auto id : ids) rows.Append(new TEntitySet(id));
  g_ptDimSortRef = at.end;
  rows.Sort(CompareDimsByRefPointDistance);
  if (rows.Length() == 2 && !IsDimLineNearer(rows[0], rows[1])) rows.Reverse();
  return {rows.begin(), rows.end()};
}

// One interval shows a whole length when there are axes within it. But it may also be equal bays under one
// number: of several over the same axes only the last shows it, unless another row has the bays one by one.
// Where there are two axes only, the last of several rows that end at both does.
bool ShowsWhole(const std::vector<GridRow>& rows, const GridRow& found) {
  const auto& row = DimensionOf(found.id);
  if (row.GetSegmentNum() != 1) return false;
  const auto ends = row.GetPolySegOnDimLine();
  const auto hasBoth = [&](const GridRow& other) {
    return DimensionOf(other.id).FindPoint(ends[0]) && DimensionOf(other.id).FindPoint(ends[1]);
  };
  const auto hasBays = [&](const GridRow& other) {
    return other.kind == RowKind::kBays && DimensionOf(other.id).GetSegmentNum() > 1 && hasBoth(other);
  };
  const bool isOverAxes = std::any_of(found.axes.begin(), found.axes.end(),
                                      [](const AxisAtRow& axis) { return axis.point < 0 && !axis.isHidden; });
  if (std::any_of(&found + 1, rows.data() + rows.size(), hasBoth))
    return isOverAxes && std::any_of(rows.begin(), rows.end(), hasBays);
  return isOverAxes || std::any_of(rows.data(), &found, hasBoth);
}

// There are points beside the axes between the outermost ones.
bool ShowsOpenings(const std::vector<AxisAtRow>& axes) {
  std::set<int> points;
  for (const auto& axis : axes)
    if (axis.point >= 0) points.insert(axis.point);
  return !points.empty() && *points.rbegin() - *points.begin() >= static_cast<int>(points.size());
}

}  // namespace

double WayToLastAcross(const ZYGeCurveSegment& axis, int side) {
  const AxisEnd at(axis, side);
  std::optional<double> last;
  for (const auto id : AxesAcross(axis)) {
    const ZYGeCurveSegment other{TEntitySet(id)};
    if (IsSameAxis(axis, other)) continue;
    TADSGePoint3d crossings[2];
    const int count = axis.Intersection(other, crossings[0], crossings[1]);
    for (int i = 0; i < count; i++) last = std::max(last, std::optional(at.WayTo(crossings[i])));
  }
  return last.value_or(0);
}

std::vector<GridRow> FindRowsAt(const TDbAxisLabelSet& set, int index, int side) {
  std::vector<GridRow> rows;
  for (const auto id : IdsAt(set, index, side)) {
    auto axes = AxesAt(DimensionOf(id));
    const auto isOfThis = [&](const AxisAtRow& axis) { return axis.place.set == set.objectId(); };
    if (axes.empty() || std::any_of(axes.begin(), axes.end(), isOfThis))
      rows.push_back({id, ShowsOpenings(axes) ? RowKind::kOpenings : RowKind::kBays, std::move(axes)});
  }
  for (auto& row : rows)
    if (ShowsWhole(rows, row)) row.kind = RowKind::kWhole;
  return rows;
}

// One of the rows shows an axis that ends level with this one, and no other one in line with it, as across a
// corridor.
static bool ShowLevelAxis(const std::vector<GridRow>& rows, const AxisEnd& at, double level) {
  for (const auto& row : rows)
    for (const auto& axis : row.axes)
      if (axis.point >= 0 && std::fabs(at.WayTo(axis.end)) <= level &&
          std::none_of(row.axes.begin(), row.axes.end(), [&](const AxisAtRow& other) {
            return other.point == axis.point && at.WayTo(other.end) > level;
          }))
        return true;
  return false;
}

std::vector<GridRow> FindRowsBeside(const TDbAxisLabelSet& set, const ZYGeCurveSegment& added, int side) {
  const AxisEnd at(added, side);
  const double level = 5 * set.GetPScale();  // axes are drawn unevenly
  const int count = set.GetAxisNum(), place = set.PlaceOf(added), here = 1 << side;
  const bool hasNumbers = set.GetVisSides() & here;
  const auto isAxis = [&](int i) { return i >= 0 && i < count; };
  // From both: rays of equal length end level, 0.
  const auto step = [&](int i) {
    const AxisEnd other(set.GetAxis(i), side);
    return std::max(0.0, std::fabs(at.WayTo(other.end) - other.WayTo(at.end)) / 2 - level);
  };
  const auto isPassedOver = [&](int i) {
    return isAxis(i) && hasNumbers && !(set.GetAxisVisSides(i) & here) && FindRowsAt(set, i, side).empty();
  };
  std::map<std::tuple<long, bool, double>, std::vector<GridRow>> rowsBeside;  // the likest one first
  for (const int way : {-1, 1}) {
    const int first = way < 0 ? place - 1 : place;
    int i = first;
    while (isPassedOver(i) && step(i) == 0) i += way;
    if (!isAxis(i) || step(i) > 0) i = first;  // beyond may be another front
    if (!isAxis(i)) continue;
    const auto axis = set.GetAxis(i);
    auto rows = FindRowsAt(set, i, side);
    if (!hasNumbers && !ShowLevelAxis(rows, {axis, side}, level)) rows.clear();
    const std::tuple unlike(std::lround(step(i) / set.GetPScale()), rows.empty(),
                            axis.closestPointTo(at.end).Distance2d(at.end));
    rowsBeside.emplace(unlike, std::move(rows));
  }
  return rowsBeside.empty() ? std::vector<GridRow>() : rowsBeside.begin()->second;
}
