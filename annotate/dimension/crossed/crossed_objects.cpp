// Crossed walls and lines: which count, and the curves they give.
#include "annotate/dimension/crossed/crossed_objects.h"

#include <algorithm>
#include <optional>

#include "annotate/frame/coordinates.h"
#include "platform/host/entities/lines.h"
#include "platform/kernel/entities/building/corner_window.h"
#include "platform/kernel/entities/building/opening.h"
#include "platform/kernel/entities/building/wall.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/scale.h"

static constexpr double kReach = 500;     // mm, on either side of a line where its wall is looked for
static constexpr double kParallel = 0.1;  // sine

ObjectList CrossedObjects::All() const {
  auto all = live;
  all.insert(all.end(), leaves.begin(), leaves.end());
  return all;
}

void SortByDistance(TADSGePointList& points, const TADSGePoint3d& from) {
  points.QuickSort([&](const TADSGePoint3d& a, const TADSGePoint3d& b) {
    return b.Distance2d(from) > a.Distance2d(from) ? -1 : 1;
  });
}

ObjectList LiveObjects(const TPickEntSet& entities) {
  ObjectList objects;
  for (const auto id : entities)
    if (const auto* const entity = AcDbEntity::cast(LiveObject(id))) objects.push_back(entity);
  return objects;
}

ZYGeCurveSegment CurveOf(const AcDbEntity& object) {
  if (const auto* const wall = TDbWall::cast(&object)) {
    ZYGeCurveSegment base = wall->GetWallData();
    base.SetLineFlag(1);
    return base;
  }
  if (const auto* const line = AcDbLine::cast(&object)) return ZYGeLine(line->startPoint(), line->endPoint());
  return object.objectId().isNull() ? ZYGeCurveSegment() : ZYGeCurveSegment(TEntitySet(object.objectId()));
}

static AcGeVector3d DirectionOf(const AcDbEntity& entity) {
  AcGePoint3d start, end;
  if (const auto* const curve = AcDbCurve::cast(&entity))
    curve->getStartPoint(start), curve->getEndPoint(end);
  return end - start;
}

bool IsParallelTo(const AcDbEntity& curve, const AcGeVector3d& direction) {
  return RunAlike(DirectionOf(curve), direction, kParallel);
}

bool AreCurvesParallel(const AcDbEntity& a, const AcDbEntity& b) {
  return IsParallelTo(a, DirectionOf(b));
}

bool AreAllLines(const ObjectList& objects) {
  return std::all_of(objects.begin(), objects.end(),
                     [](const AcDbEntity* object) { return object->isKindOf(AcDbLine::desc()); });
}

static bool Crosses(const ZYGeCurveSegment& curve, const ZYGeLine& line) {
  TADSGePoint3d first, second;
  return curve.Intersection(line, first, second) > 0;
}

// The walls that an opening or a window round a corner interrupts. Nothing: the object is neither.
static std::optional<std::vector<AcDbObjectId>> InterruptedWalls(const AcDbObject* object) {
  if (const auto* const opening = TDbOpening::cast(object)) return {{opening->GetOpeningData().wallId}};
  const auto* const window = TDbCornerWin::cast(object);
  if (!window) return std::nullopt;
  std::vector<AcDbObjectId> walls;
  for (int i = 0; i < window->GetWallNum(); i++) walls.push_back(window->GetWallId(i));
  return walls;
}

int SelectCrossed(TPickEntSet& crossed, const TADSGePoint3d& start, const TADSGePoint3d& end,
                  const TRBList& filter) {
  TRBList withOpenings(-4, L"<or");
  withOpenings.Append(RTDXF0, L"VEK_OPENING,VEK_CORNER_WINDOW").Append(-4, L"<and");
  for (const resbuf* item = filter; item; item = item->rbnext) withOpenings.AppendCopy(item);
  withOpenings.Append(-4, L"and>").Append(-4, L"or>");
  TADSGePointList fence;
  fence.Append(start);
  fence.Append(end);
  TPickEntSet found;
  found.Get(L"F", fence, nullptr, withOpenings);

  const ZYGeLine line(UcsToWcs(start), UcsToWcs(end));
  std::vector<AcDbObjectId> ids;
  for (const auto id : found) {
    const auto walls = InterruptedWalls(LiveObject(id));
    if (!walls) {
      ids.push_back(id);
      continue;
    }
    for (const TEntitySet wallId : *walls) {
      const auto* const wall = TDbWall::cast(LiveObject(wallId));
      if (wall && Crosses(CurveOf(*wall), line) && wallId.MatchBase(filter)) ids.push_back(wallId);
    }
  }
  crossed.Free();
  crossed += ids;
  return crossed.Length() > 0 ? RTNORM : RTERROR;
}

ObjectList WallsIn(const TADSGePointList& area) {
  TPickEntSet found, walls;
  found.Get(L"CP", area, nullptr,
            TRBList(RTDXF0, L"VEK_WALL,VEK_CURTAIN_WALL,VEK_OPENING,VEK_CORNER_WINDOW"));
  std::vector<AcDbObjectId> ids;
  for (const auto id : found) {
    const auto interrupted = InterruptedWalls(LiveObject(id)).value_or(std::vector<AcDbObjectId>{id});
    ids.insert(ids.end(), interrupted.begin(), interrupted.end());
  }
  walls += ids;
  return LiveObjects(walls);
}

Walls WallsMetBy(const TDbWall& wall, const BlockLeaves& leaves) {
  Walls met;
  if (wall.objectId().isNull()) {
    for (const auto& leaf : leaves) {
      const auto* const other = TDbWall::cast(leaf.get());
      if (other && other != &wall && WallsMeet(wall.GetWallData(), other->GetWallData()))
        met.push_back(other);
    }
    return met;
  }
  for (const auto id : wall.GetWallData().neighbours)
    if (const auto* const other = TDbWall::cast(LiveObject(id))) met.push_back(other);
  return met;
}

ObjectList CollectBlockEntitiesCrossingLine(const BlockLeaves& leaves, const TADSGePoint3d& p1,
                                            const TADSGePoint3d& p2) {
  const ZYGeLine line(p1, p2);
  ObjectList crossing;
  for (auto leaf = leaves.rbegin(); leaf != leaves.rend(); ++leaf) {
    const auto* const wall = TDbWall::cast(leaf->get());
    if (!wall && !(*leaf)->isKindOf(AcDbLine::desc())) continue;
    const ZYGeCurveSegment curve = CurveOf(**leaf);
    ZYGeCurveSegment left = curve, right = curve;
    if (wall) wall->GetWallData().GetSideCurve(left, right);
    if (Crosses(curve, line) || Crosses(left, line) || Crosses(right, line)) crossing.push_back(leaf->get());
  }
  return crossing;
}

const AcDbEntity* FindNearestCurve(const ObjectList& objects, const TADSGePoint3d& p1) {
  const AcDbEntity* nearest = nullptr;
  double least = 1e10;
  for (const auto* const object : objects) {
    const auto* const curve = AcDbCurve::cast(object);
    AcGePoint3d closest;
    if (!curve || curve->getClosestPointTo(p1, closest, false) != Acad::eOk) continue;
    const double distance = p1.Distance2d(closest);
    if (distance < least) least = distance, nearest = object;
  }
  return nearest;
}

static TADSGePoint3d FootOn(const AcDbEntity& object, const TADSGePoint3d& point) {
  TADSGePoint3d foot = point;
  CurveOf(object).ProjectToMe(point, foot);
  return foot;
}

// Square to the line, of length 1. The way to the foot of a point would have no direction from a point on the
// line, and measuring lines are often drawn from the end of an axis.
static AcGeVector3d Across(const AcDbEntity& line) {
  const auto curve = CurveOf(line);
  return AcGeVector3d(curve.EndPoint() - curve.StartPoint()).perpVector().normal();
}

// Of the walls parallel to the line, the one whose middle is nearest to the foot of p1.
static const AcDbEntity* NearestParallelWall(const ObjectList& walls, const AcDbEntity& line,
                                             const TADSGePoint3d& p1) {
  const auto foot = FootOn(line, p1);
  const AcDbEntity* nearest = nullptr;
  double least = 1e10;
  for (const auto* const wall : walls) {
    if (!wall->isKindOf(TDbWall::desc()) || !AreCurvesParallel(*wall, line)) continue;
    const double distance = CurveOf(*wall).MidPoint().Distance2d(foot);
    if (distance < least) least = distance, nearest = wall;
  }
  return nearest;
}

static const AcDbEntity* FindWallAlongLine(const AcDbEntity& line, const TADSGePoint3d& p1) {
  const TADSGePoint3d across = Across(line) * FromMillimetres(kReach);
  const auto start = CurveOf(line).StartPoint(), end = CurveOf(line).EndPoint();
  TADSGePointList area;
  for (const auto& corner : {start + across, end + across, end - across, start - across})
    area.Append(WcsToUcs(corner));
  return NearestParallelWall(WallsIn(area), line, p1);
}

bool LiesBetween(const ZYGeCurveSegment& left, const ZYGeCurveSegment& right, double width,
                 const TADSGePoint3d& point) {
  TADSGePoint3d onLeft, onRight;
  if (left.ProjectToMe(point, onLeft) != RTNORM || right.ProjectToMe(point, onRight) != RTNORM) return false;
  return point.Distance2d(onLeft) + point.Distance2d(onRight) <= width + VekGeLib::DistanceTolerance;
}

static bool LiesInThickness(const TWallData& wall, const TADSGePoint3d& point) {
  ZYGeCurveSegment left, right;
  wall.GetSideCurve(left, right);
  return LiesBetween(left, right, wall.GetWidth(), point);
}

static const AcDbEntity* FindBlockWallAlongLine(const BlockLeaves& leaves, const AcDbEntity& line,
                                                const TADSGePoint3d& p1) {
  ObjectList walls;
  for (auto leaf = leaves.rbegin(); leaf != leaves.rend(); ++leaf) {
    const auto* const wall = TDbWall::cast(leaf->get());
    if (wall && LiesInThickness(wall->GetWallData(), CurveOf(line).StartPoint())) walls.push_back(wall);
  }
  return NearestParallelWall(walls, line, p1);
}

// Of the walls found for each line, those whose ends come nearest to the measuring line.
template <class FindWall>
static ObjectList WallsNearestToLine(const ObjectList& lines, const TADSGePoint3d& p1, FindWall findWall) {
  ObjectList chosen;
  if (lines.empty()) return chosen;
  const ZYGeCurveSegment measuring(ZYGeLine(p1, p1 + TADSGePoint3d(Across(*lines[0])), 0));
  const double equal = FromMillimetres(kEqualDistance);
  double least = 1e11;
  for (const auto* const line : lines) {
    const auto* const wall = findWall(*line);
    if (!wall) continue;
    const auto base = CurveOf(*wall);
    const double distance = std::min(std::fabs(measuring.GetDist2Me(base.StartPoint())),
                                     std::fabs(measuring.GetDist2Me(base.EndPoint())));
    if (distance < least - equal) chosen.clear();
    least = std::min(least, distance);
    const bool isNew = std::find(chosen.begin(), chosen.end(), wall) == chosen.end();
    if (distance < least + equal && isNew) chosen.push_back(wall);
  }
  return chosen;
}

ObjectList FindWallsAlongLines(const ObjectList& lines, const TADSGePoint3d& p1) {
  return WallsNearestToLine(lines, p1, [&](const AcDbEntity& line) { return FindWallAlongLine(line, p1); });
}

ObjectList FindBlockWallsAlongLines(const BlockLeaves& leaves, const ObjectList& lines,
                                    const TADSGePoint3d& p1) {
  return WallsNearestToLine(lines, p1,
                            [&](const AcDbEntity& line) { return FindBlockWallAlongLine(leaves, line, p1); });
}

ZYGeCurveSegment ToBaseEnds(ZYGeCurveSegment face, const ZYGeCurveSegment& base) {
  TADSGePoint3d start, end;
  if (!face.IsLine() || face.ProjectToMe(base.StartPoint(), start) != RTNORM ||
      face.ProjectToMe(base.EndPoint(), end) != RTNORM)
    return face;
  face.SetPoints(face.PathDistance(start, 1) < 0 ? start : face.StartPoint(),
                 face.PathDistance(end, 0) < 0 ? end : face.EndPoint());
  return face;
}

std::vector<ZYGeCurveSegment> CollectCurvesForCrossing(const CrossedObjects& crossed,
                                                       const TwoPointOptions& options) {
  std::vector<ZYGeCurveSegment> curves;
  const auto add = [&](const ZYGeCurveSegment& curve) {
    if (curve.IsValid()) curves.push_back(curve);
  };
  const bool neither = !options.lines && !options.walls;
  const auto addCurvesOf = [&](const AcDbEntity* object) {
    const auto* const wall = TDbWall::cast(object);
    if (!wall) {
      if (options.lines || neither) add(CurveOf(*object));
      return;
    }
    if (!options.walls && !neither) return;
    if (options.wallCentres) return add(wall->GetWallData().OffsetGeomCenter());
    ZYGeCurveSegment left, right;
    wall->GetWallData().GetSideCurve(left, right);
    add(ToBaseEnds(left, CurveOf(*wall)));
    add(ToBaseEnds(right, CurveOf(*wall)));
  };
  for (const auto* const object : crossed.All()) addCurvesOf(object);
  return curves;
}
