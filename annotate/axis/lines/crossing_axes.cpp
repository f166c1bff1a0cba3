// Crossing axes grow with their grid.
#include "annotate/axis/lines/crossing_axes.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <numbers>

#include "annotate/axis/labels/dimension_rows.h"
#include "annotate/axis/labels/label_helpers.h"
#include "annotate/axis/lines/axis_pieces.h"
#include "annotate/frame/point_editing.h"
#include "platform/host/drawing/tables.h"
#include "platform/host/editor/commands.h"
#include "platform/kernel/entities/dimension/dimension.h"
#include "platform/kernel/services/options.h"

using std::numbers::pi;
using VekGeLib::DistanceTolerance;

// The kind of net is found from the old axes and the new one together, and decides whether
// distances or angles are measured. Growth stays 0 until KeepOverhang has run, so LastAxis is to
// be checked first, then KeepOverhang called, and only then Grown, WayOf and RadiusChange.
AddedBay::AddedBay(const std::vector<ZYGeCurveSegment>& grid, const ZYGeCurveSegment& added) : added_(added) {
  auto all = grid;
  all.push_back(added);
  net_ = NetOf(all);
  if (net_.kind == AxisNet::Radial)
    FindLastRay(grid);
  else
    FindLastAxis(grid);
}

// Measures signed distances between the new axis and each old one. All must have the same sign for
// the new one to lie outside; the nearest is then the last axis.
void AddedBay::FindLastAxis(const std::vector<ZYGeCurveSegment>& grid) {
  const auto away = [&](const ZYGeCurveSegment& axis) {
    return net_.kind == AxisNet::Arcs ? added_.GetCircle().GetRadius() - axis.GetCircle().GetRadius()
                                      : added_.GetDist2Me(axis.StartPoint());
  };
  double farthest = 0;
  for (size_t i = 0; i < grid.size(); i++) {
    const double distance = away(grid[i]);
    // A change of sign means old axes on both sides, as with 3000 and -3000; 0 means one in the
    // same place. width_ and side_ may be half done then, so they mean nothing while last_ is -1.
    if (distance * away(grid[0]) <= 0) {
      last_ = -1;
      return;
    }
    farthest = std::max(farthest, std::fabs(distance));
    if (last_ >= 0 && std::fabs(distance) >= width_) continue;
    last_ = static_cast<int>(i);
    width_ = std::fabs(distance);
    side_ = distance > 0 ? 1 : -1;
  }
  // With axes 3000, 6000 and 9000 away, the new bay is 3000 wide and the old ones are 6000 deep.
  depth_ = farthest - width_;
}

// A fan grows at its nearer end.
void AddedBay::FindLastRay(const std::vector<ZYGeCurveSegment>& grid) {
  // Taken at the end far from the centre, so it does not matter which way the ray was drawn.
  const auto directionOf = [&](const ZYGeCurveSegment& ray) {
    return acutAngle(net_.centre, ray.FarPoint(net_.centre));
  };
  const double added = directionOf(added_);
  int before = 0, behind = 0;
  const auto fromBefore = [&](int i) { return TurnTo(added - directionOf(grid[i])); };
  const auto toBehind = [&](int i) { return TurnTo(directionOf(grid[i]) - added); };
  for (int i = 1; i < static_cast<int>(grid.size()); i++) {
    if (fromBefore(i) < fromBefore(before)) before = i;
    if (toBehind(i) < toBehind(behind)) behind = i;
  }
  side_ = fromBefore(before) <= toBehind(behind) ? 1 : -1;
  last_ = side_ > 0 ? before : behind;
  width_ = std::min(fromBefore(before), toBehind(behind));
  depth_ = 2 * pi - fromBefore(before) - toBehind(behind);
  lastRay_ = directionOf(grid[last_]);
}

void AddedBay::KeepOverhang(const std::vector<ZYGeCurveSegment>& crossing) {
  double atLast = -1, atFirst = -1;
  for (const auto& axis : crossing) {
    const auto [past, before] = OverhangOf(axis);
    // Ends before the last axis, so it has no say in the overhang.
    if (past < -Tolerance()) continue;
    atLast = std::max(atLast, past);
    atFirst = std::max(atFirst, before);
  }
  // -1 means that no axis reaches past the first one, and the overhang at the last is kept.
  const double kept = atFirst < 0 ? atLast : std::min(atLast, atFirst);
  // With a bay of 3000, 2000 past the last axis and 1500 past the first, 1500 is kept and the
  // growth is 3000 + 1500 - 2000 = 2500. Axes that already reach far enough would give a negative
  // value, and are not shortened.
  growth_ = std::max(width_ + kept - atLast, 0.0);
}

// Of a crossing axis past the last one, and past the first on the other side.
std::pair<double, double> AddedBay::OverhangOf(const ZYGeCurveSegment& crossing) const {
  if (net_.kind != AxisNet::Radial) {
    // The last axis is at place 0 and the first at -depth_. With a depth of 6000 and ends at -7500
    // and 2000, the axis reaches 2000 past the last and 1500 past the first.
    const auto [low, high] = std::minmax({PlaceOf(crossing.StartPoint()), PlaceOf(crossing.EndPoint())});
    return {high, -low - depth_};
  }
  if (!crossing.IsArc()) return {-1, -1};
  const double from = ZYGeArc(crossing).GetStartAngle(), sweep = crossing.GetBulge();
  // Measured from the arc's end that lies within the grid. An arc from -5° over 40° with the last
  // ray at 24° needs 29° to get there, so 11° are past it; with a depth of 24° it begins 5° before
  // the first ray.
  const double toLast = TurnTo(side_ > 0 ? lastRay_ - from : from + sweep - lastRay_), past = sweep - toLast;
  // 2 * pi - depth_ is the gap in which the new ray stands. Where it halves a bay of 24° and the
  // arc spans that bay, the arc runs on for the full 24° and has no free end to grow, so it counts
  // as not reaching the last ray.
  const bool goesOn = past > 2 * pi - depth_ - Tolerance();  // all the way to the first one
  return {goesOn ? -1 : past, toLast - depth_};
}

bool AddedBay::IsFirst(const ZYGeCurveSegment& axis) const {
  return PlaceOf(axis.StartPoint()) <= Tolerance() - depth_;
}

double AddedBay::Tolerance() const {
  return net_.kind == AxisNet::Radial ? VekGeLib::_angSnap : VekGeLib::DistanceTolerance;
}

// How far outside the last axis.
double AddedBay::PlaceOf(const TADSGePoint3d& point) const {
  // 0 on the last axis, width_ on the new one, negative inside the grid. side_ makes outwards
  // positive on either side; the distance to a straight axis is negated because side_ was taken
  // from the sign it has at the old axes.
  return width_ + side_ * (net_.kind == AxisNet::Arcs
                               ? net_.centre.Distance2d(point) - added_.GetCircle().GetRadius()
                               : -added_.GetDist2Me(point));
}

TADSGePoint3d AddedBay::MovedEnd(const TADSGePoint3d& end, const TADSGePoint3d& other) const {
  const double place = PlaceOf(end);
  // An end that stops short of the last axis stays where it is.
  if (place < -DistanceTolerance) return end;
  if (net_.kind == AxisNet::Arcs) {
    const double radius = net_.centre.Distance2d(end);
    // The axis runs up to the centre or through it, so a grid that grows inwards has nothing to
    // lengthen at this end.
    const bool reachesCentre = other.Distance2d(end) >= other.Distance2d(net_.centre) - DistanceTolerance;
    if (side_ < 0 && reachesCentre) return end;
    // The end moves along its own radius: from 5000 with a growth of 3000 outwards the factor is
    // 8000 / 5000 = 1.6. Inwards it stops at the centre and does not come out on the other side.
    return net_.centre + (end - net_.centre) * (std::max(radius + side_ * growth_, 0.0) / radius);
  }
  // The way outwards from the other end to this one. A slanted axis is lengthened in its own
  // direction until it is growth_ further out: from -7000 to 2000 the reach is 9000, and a growth
  // of 3000 adds a third of its length. Without any reach, as for the inner end, nothing moves.
  const double reach = place - PlaceOf(other);
  return reach > DistanceTolerance ? end + (end - other) * (growth_ / reach) : end;
}

ZYGeCurveSegment AddedBay::GrownArc(const ZYGeArc& arc) const {
  const double from = arc.GetStartAngle(), sweep = arc.GetBulge(), to = from + sweep;
  // An arc that would close to a full circle stays as it is, as does one that stops before the
  // last ray.
  if (OverhangOf(arc).first < -Tolerance() || sweep + growth_ >= 2 * pi) return arc;
  return ZYGeArc(arc.GetCenterPt(), arc.GetRadius(), side_ > 0 ? from : from - growth_,
                 side_ > 0 ? to + growth_ : to);
}

ZYGeCurveSegment AddedBay::Grown(const ZYGeCurveSegment& crossing) const {
  // What does not grow comes back unchanged; LetCrossingAxesGrow compares with the old curve to
  // find those axes.
  if (growth_ <= Tolerance() || crossing.IsCircle()) return crossing;
  if (net_.kind == AxisNet::Radial) return crossing.IsArc() ? GrownArc(ZYGeArc(crossing)) : crossing;
  const auto start = crossing.StartPoint(), end = crossing.EndPoint();
  // Both ends are worked out from the old ones, so neither move affects the other.
  return {MovedEnd(start, end), MovedEnd(end, start), 0, crossing.GetLineFlag()};
}

AcGeMatrix3d AddedBay::WayOf(const TADSGePoint3d& from, const TADSGePoint3d& to) const {
  return net_.kind == AxisNet::Radial
             ? AcGeMatrix3d::rotation(side_ * growth_, AcGeVector3d::kZAxis, net_.centre)
             : AcGeMatrix3d::translation(to - from);
}

namespace {

using DrawnAxis = std::pair<AcDbObjectId, ZYGeCurveSegment>;

// Where some axes cross the last one squarely, slanted ones that end within the grid are those of a wing.
void LeaveOutWings(std::vector<DrawnAxis>& crossing, const std::vector<ZYGeCurveSegment>& grid,
                   const AddedBay& bay) {
  const auto across = grid[bay.LastAxis()].Direction3d().perpVector();
  const auto isSquare = [&](const DrawnAxis& axis) { return RunAlike(axis.second.Direction3d(), across); };
  const auto endsWithin = [&](const DrawnAxis& axis) {
    TADSGePoint3d at, other;
    return std::none_of(grid.begin(), grid.end(), [&](const auto& crossed) {
      return bay.IsFirst(crossed) && crossed.Intersection(axis.second, at, other) > 0;
    });
  };
  // If no axis is square the whole grid is skewed, and all slanted ones stay in.
  if (std::any_of(crossing.begin(), crossing.end(), isSquare))
    std::erase_if(crossing, [&](const auto& axis) { return !isSquare(axis) && endsWithin(axis); });
}

// Each place once: several pieces of an axis lead to the same entry of a set, which would
// otherwise grow once for each of them.
std::vector<LabelledAxis> LabelledAmong(const std::vector<DrawnAxis>& axes) {
  std::vector<LabelledAxis> found;
  for (const auto& [id, axis] : axes)
    for (const LabelledAxis& place : FindLabelledAxes(axis))
      if (std::find(found.begin(), found.end(), place) == found.end()) found.push_back(place);
  return found;
}

// The rows of dimensions at those ends of the axes that grow, and how they move.
std::map<AcDbObjectId, AcGeMatrix3d> RowsAt(const std::vector<LabelledAxis>& places, const AddedBay& bay) {
  std::map<AcDbObjectId, AcGeMatrix3d> rows;
  for (const LabelledAxis& place : places) {
    const ObjectGuard<TDbAxisLabelSet> set(place.set, AcDb::kForRead);
    if (!set) continue;
    const auto axis = set->GetAxis(place.index), grown = bay.Grown(axis);
    for (const int side : {0, 1}) {
      const auto from = side ? axis.EndPoint() : axis.StartPoint(),
                 to = side ? grown.EndPoint() : grown.StartPoint();
      // This end does not move, so its rows stay too.
      if (from == to) continue;
      // A row is met again from each axis that ends at it. emplace keeps the first way found, so
      // it moves once.
      for (const auto& row : FindRowsAt(*set, place.index, side)) rows.emplace(row.id, bay.WayOf(from, to));
    }
  }
  return rows;
}

void MoveRow(AcDbObjectId id, const AddedBay& bay, const AcGeMatrix3d& way) {
  const ObjectGuard<TDbDimension2> row(id, AcDb::kForWrite);
  // Between arcs each end moves along its own radius, which no single shift can do for a row;
  // there the radii of angular rows change instead.
  if (bay.RadiusChange() == 0) {
    row->transformBy(way);
  } else if (row->IsAngular()) {
    row->SetDimRadius(row->GetDimRadius() + bay.RadiusChange());
    row->SetObjRadius(row->GetObjRadius() + bay.RadiusChange());
  }
}

// The numbers go with the ends of their axes by themselves.
void GrowLabelled(const LabelledAxis& place, const AddedBay& bay) {
  const ObjectGuard<TDbAxisLabelSet> set(place.set, AcDb::kForWrite);
  if (!set) return;
  set->SetAxis(place.index, bay.Grown(set->GetAxis(place.index)));
  set->SeparateLabels();
}

}  // namespace

bool LetCrossingAxesGrow(const XAxisPickSet& grid, XAxisPickSet::Kind kind, const ZYGeCurveSegment& added) {
  std::vector<ZYGeCurveSegment> axes;
  for (const auto id : grid) axes.emplace_back(TEntitySet(id));
  AddedBay bay(axes, added);
  // The new axis divides a bay, and the grid does not get larger.
  if (bay.LastAxis() < 0) return true;
  std::vector<DrawnAxis> growing;
  for (const auto id : XAxisPickSet(TEntitySet(grid[bay.LastAxis()]), kind).m_crossing)
    growing.emplace_back(id, ZYGeCurveSegment(TEntitySet(id)));
  // Must come before KeepOverhang, which would otherwise measure the ends of wings too.
  if (!grid.IsArcAxis()) LeaveOutWings(growing, axes, bay);
  std::vector<ZYGeCurveSegment> curves;
  for (const auto& [id, crossing] : growing) curves.push_back(crossing);
  bay.KeepOverhang(curves);
  // Axes that stay as they are go before the check for locks, so a locked one among them does not
  // stop the command.
  std::erase_if(growing, [&](const auto& axis) { return bay.Grown(axis.second) == axis.second; });
  const auto isLocked = [](const DrawnAxis& axis) { return IsLockedForEdits(axis.first); };
  // Checked before the first change, so that false leaves the drawing as it was.
  if (std::any_of(growing.begin(), growing.end(), isLocked)) return false;
  // All rows first: numbers that have moved out reach those of others.
  const auto places = LabelledAmong(growing);
  // Found while the axes still have their old ends, from which the rows and their ways are
  // derived.
  const auto rows = RowsAt(places, bay);
  std::vector<AcDbObjectId> moving;
  for (const auto& [id, way] : rows) moving.push_back(id);
  moving = WritableRows(moving);
  for (const auto id : moving) MoveRow(id, bay, rows.at(id));
  for (const auto& place : places) GrowLabelled(place, bay);
  // Grown from the curves read at the start, so the changes to the label sets above do not
  // lengthen an axis twice.
  for (const auto& [id, crossing] : growing)
    if (const ObjectGuard<AcDbEntity> entity(id, AcDb::kForWrite); entity)
      SetEnds(*entity, bay.Grown(crossing));
  AdjustTexts(moving);
  return true;
}
