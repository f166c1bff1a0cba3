// Band windows: their lines along a row of walls.
#include "platform/kernel/entities/building/band_window.h"

#include <cmath>

#include "platform/kernel/entities/base/file_geometry.h"
#include "platform/kernel/entities/building/building_links.h"
#include "platform/kernel/entities/building/wall.h"
#include "platform/kernel/services/options.h"

// Works out the course of a band window along a row of walls and keeps it through filing,
// transforming and grip moves. PlaceInRow turns the middle lines of the walls into one centre
// line; RowPlace::Line shifts it across the walls, and Edge picks the inner or outer side. Segment
// i of the centre, wall i and thickness i belong together, so a change to one has to keep the
// number and order of the others.
VEK_CLASS_BODY(TDbBandWin, TDbCornerWin, L"VEK_CORNER_WINDOW")

using VekGeLib::DistanceTolerance;

constexpr double kRunsOn = 0.1;  // sine: such lines cross far away, or nowhere

// Cuts neighbours where they cross; those that run on in nearly one direction meet halfway.
static ZYGePoly2D Joined(std::vector<ZYGeCurveSegment> segments) {
  for (size_t i = 0; i + 1 < segments.size(); i++) {
    ZYGeCurveSegment before = segments[i], after = segments[i + 1];
    // The flags are cleared on copies, so the segments that go into the path keep theirs.
    before.SetLineFlag(0), after.SetLineFlag(0);
    const TADSGePoint3d near = (before.EndPoint() + after.StartPoint()) / 2;
    TADSGePoint3d joint = near, other;
    // The sine is also small near 180 degrees: directions within about 5.7 degrees of parallel
    // count, whether the lines run on or double back.
    const bool runsOn = std::abs(std::sin(after.IDirection(0) - before.IDirection(1))) < kRunsOn;
    // Arcs can cross twice; the crossing nearer to the middle of the gap is taken.
    if (!runsOn && before.Intersection(after, joint, other) == 2 &&
        other.Distance2d(near) < joint.Distance2d(near))
      joint = other;
    segments[i].SetPoints(segments[i].StartPoint(), joint);
    // The next turn of the loop starts from this shortened segment.
    segments[i + 1].SetPoints(joint, segments[i + 1].EndPoint());
  }
  ZYGePoly2D path;
  for (size_t i = 0; i < segments.size(); i++) path.AppendSegment(segments[i], i + 1 == segments.size());
  return path;
}

// across goes from -1 to 1, with 0 on the centre: at 1 a wall 240 thick shifts its segment by 120.
// Walls of unequal thickness shift by unequal amounts, so the segments have to be joined anew.
ZYGePoly2D RowPlace::Line(double across) const {
  std::vector<ZYGeCurveSegment> segments(thickness.size());
  for (size_t i = 0; i < segments.size(); i++) {
    centre.Nth(static_cast<int>(i), segments[i]);
    segments[i] = segments[i].Offset(across * thickness[i] / 2);
  }
  return Joined(std::move(segments));
}

// The walls have to come in the order of the row. There is no place for an empty row, or when a
// wall of a longer row touches its neighbour with neither end.
std::optional<RowPlace> PlaceInRow(const std::vector<const TDbWall*>& row, const TADSGePoint3d& start,
                                   const TADSGePoint3d& end) {
  if (row.empty()) return std::nullopt;
  RowPlace place;
  std::vector<ZYGeCurveSegment> segments;
  for (size_t i = 0; i < row.size(); i++) {
    const TWallData& wall = row[i]->GetWallData();
    ZYGeCurveSegment middle = wall.OffsetGeomCenter();
    // This decides for a single wall: with start 3000 along it and end 1000 along it, the middle
    // line has to be turned. In a longer row the neighbours decide instead.
    bool turned = middle.PathDistance(middle.closestPointTo(start), 1) >
                  middle.PathDistance(middle.closestPointTo(end), 1);
    if (row.size() > 1) {
      // It leaves each wall where the next one begins.
      const TWallData& next = row[i + 1 < row.size() ? i + 1 : i - 1]->GetWallData();
      const auto meets = [&](const TADSGePoint3d& point) {
        return next.NearPoint(point).Distance2d(point) <= DistanceTolerance;
      };
      if (!meets(wall.StartPoint()) && !meets(wall.EndPoint())) return std::nullopt;
      // Each wall but the last has to end at its neighbour, while the last has to begin there; a
      // wall that lies the other way round is turned.
      turned = meets(wall.EndPoint()) != (i + 1 < row.size());
    }
    // Seen from its other end an arc bends to the other side, so a bulge of 0.4 becomes -0.4.
    if (turned) middle = ZYGeCurveSegment(middle.EndPoint(), middle.StartPoint(), -middle.GetBulge());
    segments.push_back(middle);
    place.walls.push_back(row[i]->objectId());
    place.thickness.push_back(wall.GetWidth());
  }
  // The trimming relies on the directions settled above. With a single wall, front and back are
  // the same segment, which is cut at both ends in turn.
  segments.front().SetPoints(segments.front().closestPointTo(start), segments.front().EndPoint());
  segments.back().SetPoints(segments.back().StartPoint(), segments.back().closestPointTo(end));
  place.centre = Joined(std::move(segments));
  return place;
}

// 0 inner, 1 outer edge: the outer one is the longer, on a straight wall the right one.
ZYGePoly2D TDbBandWin::Edge(double outwards) const {
  // The tolerance keeps rounding from swapping the sides where both edges are equally long.
  const bool isLeftOutside = row_.Line(-1).GetLength() > row_.Line(1).GetLength() + DistanceTolerance;
  // This maps 0, 0.5 and 1 to -1, 0 and 1, with the sign reversed if the left side is the outer
  // one.
  return row_.Line((2 * outwards - 1) * (isLeftOutside ? -1 : 1));
}

int TDbBandWin::GetWallNum() const {
  // Only the first id is looked at: if it is null, the row counts as having no walls.
  return row_.walls.empty() || row_.walls[0].isNull() ? 0 : static_cast<int>(row_.walls.size());
}

int TDbBandWin::IsValid() const {
  return row_.centre.GetLength() > DistanceTolerance;
}

void TDbBandWin::FileFields(AcDbDwgFiler& filer) {
  TDbEntity::FileFields(filer);
  FileWindow(filer);
  FilePath(filer, "centre", row_.centre);
  filer.ListField("walls", 90, row_.walls, [&](AcDbObjectId& wall) { filer.Field("wall", 340, wall); });
  filer.ListField("thicknesses", 90, row_.thickness,
                  [&](double& thickness) { filer.Field("thickness", 40, thickness); });
}

void TDbBandWin::Changed(ObjectChange change) {
  BandWindowChanged(*this, change);
}

Acad::ErrorStatus TDbBandWin::subTransformBy(const AcGeMatrix3d& m) {
  row_.centre.TransformBy(m);
  // The thicknesses are plain numbers beside the path, so they have to be scaled separately: at
  // scale 2, 240 becomes 480.
  for (double& thickness : row_.thickness) thickness *= PlanScale(m);
  return TDbCornerWin::subTransformBy(m);
}

Acad::ErrorStatus TDbBandWin::subGetGripPoints(AcGePoint3dArray& points) const {
  const double length = row_.centre.GetLength();
  // The order matters: MoveJambs takes index 0 as the start and 1 as the end, and leaves the
  // middle grip, 2, alone.
  for (const double along : {0.0, length, length / 2}) points.push_back(row_.centre.GetPoint(along));
  return Acad::eOk;
}

Acad::ErrorStatus TDbBandWin::MoveJambs(const AcArray<int>& indices, const AcGeVector3d& offset) {
  for (const int end : {0, 1}) {
    if (!indices.contains(end)) continue;
    // An end slides along its own wall.
    std::vector<ZYGeCurveSegment> segments(row_.thickness.size());
    // The segments are read again for each end, so if both move, the end builds on the path with
    // the moved start.
    for (size_t i = 0; i < segments.size(); i++) row_.centre.Nth(static_cast<int>(i), segments[i]);
    ZYGeCurveSegment& last = end ? segments.back() : segments.front();
    TADSGePoint3d foot = end ? last.EndPoint() : last.StartPoint();
    last.ProjectToMe(foot + TADSGePoint3d(offset), foot);
    // The distance is taken from the other end of the same segment, so an end cannot be moved
    // until nothing is left on its wall.
    if (last.PathDistance(foot, end) <= DistanceTolerance) return Acad::eInvalidInput;
    last.SetPoints(end ? last.StartPoint() : foot, end ? foot : last.EndPoint());
    row_.centre = Joined(std::move(segments));
  }
  return Acad::eOk;
}
