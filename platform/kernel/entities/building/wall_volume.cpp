// How much a wall holds: all walls and columns of a plan together are what is built, however they were drawn.
#include <algorithm>
#include <cmath>
#include <polyclipping/clipper.hpp>

#include "platform/kernel/entities/building/column.h"
#include "platform/kernel/entities/building/corner_window.h"
#include "platform/kernel/entities/building/opening.h"
#include "platform/kernel/entities/building/wall.h"
#include "platform/kernel/services/options.h"

namespace {
using ClipperLib::Path, ClipperLib::Paths;

// Finds the volume of one wall as plan area times height, so that ground shared with columns and
// other walls is counted once. GetVolume turns outlines into whole-number polygons and cuts
// columns, stronger neighbours and the given footprints one after another out of the area that is
// left, taking each piece off at its height. Because each cut starts from what the last one left,
// a spot under two bodies is not taken off twice. Openings and corner windows come off last.
Paths Cut(ClipperLib::ClipType how, const Paths& area, const Path& other) {
  ClipperLib::Clipper clipper;
  clipper.AddPaths(area, ClipperLib::ptSubject, true);
  clipper.AddPath(other, ClipperLib::ptClip, true);
  Paths result;
  clipper.Execute(how, result, ClipperLib::pftNonZero, ClipperLib::pftNonZero);
  return result;
}

bool RunsThrough(const TWallData& wall, const TADSGePoint3d& point) {
  const double tolerance = VekGeLib::DistanceTolerance;
  return wall.closestPointTo(point).Distance2d(point) <= tolerance &&
         wall.NearPoint(point).Distance2d(point) > tolerance;
}

// Through the points that walls share.
ZYGePoly2D OutlineOf(const TWallData& wall) {
  ZYGePoly2D outline;
  wall.GetOutlinePoly1(0, outline);
  const auto add = [&](int index, const TADSGePoint3d& joint) {
    const auto isPassed = [&](AcDbObjectId id) {
      const auto* const other = TDbWall::cast(LiveObject(id));
      return other && RunsThrough(other->GetWallData(), joint);
    };
    // The joint is left out where a neighbour runs through it, since this wall then ends at that
    // neighbour's face and not at a shared point.
    if (std::none_of(wall.neighbours.begin(), wall.neighbours.end(), isPassed))
      outline.InsertNode(index, joint);
  };
  // The higher index goes first: a node put in at 2 would shift the place meant by 4.
  add(4, wall.StartPoint());
  add(2, wall.EndPoint());
  return outline;
}

ZYGePoly2D OutlineOf(const TDbCornerWin& window) {
  ZYGePoly2D inner, glass, middle, outer, outline(1);
  window.GetOutline(inner, glass, middle, outer);
  for (const auto& corner : inner) outline.AppendNode(corner);
  // Backwards, so that inner and outer line close into one ring; in the same direction the ring
  // would cross itself.
  for (int i = outer.Length() - 1; i >= 0; i--) outline.AppendNode(outer[i]);
  return outline;
}

// Of two walls that run through each other the thicker one goes on.
bool GoesOn(const TDbWall& wall, const TDbWall& other) {
  const double mine = wall.GetWallData().GetWidth(), its = other.GetWallData().GetWidth();
  // Equal thickness is settled by the id. Asked from either wall the answer is opposite, so
  // exactly one of the pair gives up the shared piece.
  return std::abs(mine - its) > VekGeLib::DistanceTolerance ? mine > its : wall.objectId() < other.objectId();
}

}  // namespace

Footprint TDbWall::GetFootprint() const {
  return {OutlineOf(data_), data_.GetHeight()};
}

double TDbWall::GetVolume(const std::vector<Footprint>& others) const {
  const double height = data_.GetHeight();
  // Areas are cut in whole steps, counted from here: the plan may lie far from the origin.
  const TADSGePoint3d origin = data_.StartPoint();
  // One millimetre is 100000 steps. Areas come out in steps squared, hence the step * step in
  // areaOf.
  const double step = Millimetres(1e-5);
  const auto pathOf = [&](const ZYGePoly2D& outline) {
    Path path;
    for (const TADSGePoint3d& corner : outline.MapToPolygon(24))
      path.emplace_back(std::llround((corner.x - origin.x) / step),
                        std::llround((corner.y - origin.y) / step));
    return path;
  };
  const auto areaOf = [&](const Paths& paths) {
    double area = 0;
    for (const Path& path : paths) area += ClipperLib::Area(path);  // that of a hole is negative
    return area * step * step;
  };
  const ZYGePoly2D whole = OutlineOf(data_);
  // The union also sets the orientation that areaOf counts on: outer rings positive, holes
  // negative.
  Paths rest = Cut(ClipperLib::ctUnion, {}, pathOf(whole));  // outlines may cross themselves
  const double area = areaOf(rest);
  double volume = area * height;
  const auto leaveOut = [&](const ZYGePoly2D& outline, double itsHeight) {
    Paths left = Cut(ClipperLib::ctDifference, rest, pathOf(outline));
    // The lower height counts: a column of 2500 in a wall of 3000 that covers 40000 of the area
    // takes off 40000 * 2500, and the wall above it stays in the volume.
    volume -= (areaOf(rest) - areaOf(left)) * std::min(height, itsHeight);
    rest = std::move(left);
  };
  std::vector<AcDbObjectId> columnIds = data_.innerColumns;
  columnIds.insert(columnIds.end(), data_.columns, data_.columns + 2);
  for (const AcDbObjectId id : columnIds) {
    const auto* const column = TDbColumn::cast(LiveObject(id));
    ZYGePoly2D outline;
    if (column && column->GetColumnData().GetOutline(outline))
      leaveOut(outline, column->GetColumnData().height);
  }
  for (const AcDbObjectId id : data_.neighbours) {
    const auto* const other = TDbWall::cast(LiveObject(id));
    // Only neighbours of the same class that go on take something from this wall; the others lose
    // the shared piece in their own call.
    if (other && other->isA() == isA() && GoesOn(*other, *this))
      leaveOut(OutlineOf(other->GetWallData()), other->GetWallData().GetHeight());
  }
  for (const Footprint& other : others) leaveOut(other.outline, other.height);
  // Polygons are a little smaller than what is round.
  if (!data_.IsLine() && area > 0) volume *= std::abs(whole.PathArea()) / area;
  for (const WallGap& gap : data_.gaps) {
    const AcDbObject* const object = LiveObject(gap.opening);
    if (const auto* const opening = TDbOpening::cast(object)) {
      const TOpeningData& hole = opening->GetOpeningData();
      // A niche 100 deep in a wall of 200 takes off 100 only; without the flag the hole goes
      // through the whole wall. The cap below keeps a greater depth from taking more than the wall
      // has.
      const double depth = hole.m_wFlags & TOpeningData::kHasDepth ? hole.depth : data_.GetWidth();
      volume -= hole.width * hole.height * std::min(depth, data_.GetWidth());
    } else if (const auto* const window = TDbCornerWin::cast(object)) {
      // Beyond the joint it stands in the next wall.
      const Paths part = Cut(ClipperLib::ctIntersection, rest, pathOf(OutlineOf(*window)));
      volume -= areaOf(part) * window->GetHeight();
    }
  }
  // Gaps are taken off one by one, so overlapping ones could bring the sum below zero.
  return std::max(volume, 0.0);
}
