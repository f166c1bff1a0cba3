// Openings and columns at the ends of crossed walls, and the wall that anchors the dimension.
#include "annotate/dimension/crossed/wall_ends.h"

#include <algorithm>
#include <cmath>

#include "annotate/frame/point_relations.h"
#include "platform/kernel/entities/building/column.h"
#include "platform/kernel/entities/building/opening.h"
#include "platform/kernel/entities/building/wall.h"
#include "platform/kernel/services/scale.h"

std::pair<TADSGePoint3d, TADSGePoint3d> OutermostPoints(ZYGePoly2D outline, double direction) {
  const auto turn = AcGeMatrix3d::rotation(direction, AcGeVector3d::kZAxis);
  outline.TransformBy(turn.inverse());
  TADSGePoint3d low, high;
  outline.GetExtend(low, high);
  const double middle = (low.y + high.y) / 2;
  return {turn * AcGePoint3d(low.x, middle, 0), turn * AcGePoint3d(high.x, middle, 0)};
}

namespace {

// Openings and columns found at one end of a wall.
struct EndObjects {
  ObjectList nearEnd, farEnd;
};

bool IsParallel(const TWallData& a, const TWallData& b) {
  return a.Direction3d().isParallelTo(b.Direction3d());
}

void AddLive(ObjectList& objects, AcDbObjectId id) {
  if (const auto* const object = AcDbEntity::cast(LiveObject(id))) objects.push_back(object);
}

// The wall from the end nearer to the point's foot to the other one; a tie takes the end point as near.
ZYGeCurveSegment FromNearEnd(const TWallData& wall, const TADSGePoint3d& p1) {
  TADSGePoint3d foot = p1;
  wall.ProjectToMe(p1, foot);
  if (foot.Distance2d(wall.StartPoint()) < foot.Distance2d(wall.EndPoint()))
    return {wall.StartPoint(), wall.EndPoint(), wall.GetBulge(), 1};
  return {wall.EndPoint(), wall.StartPoint(), -wall.GetBulge(), 1};
}

// Of a wall of the drawing: openings in the walls that meet it there, and the columns that hold its ends.
EndObjects CollectWallEndObjects(const TWallData& wall, bool startIsNear, const TwoPointOptions& options) {
  const auto atEnd = [&](bool atStart) {
    ObjectList objects;
    for (const auto id : {atStart ? wall.GetLeftStart(0) : wall.GetLeftEnd(0),
                          atStart ? wall.GetRightStart(0) : wall.GetRightEnd(0)}) {
      const auto* const joined = TDbWall::cast(LiveObject(id));
      if (!options.openings || !joined || IsParallel(joined->GetWallData(), wall)) continue;
      AcDbObjectIdArray openings;
      joined->GetOpeningIdList(openings);
      for (const auto opening : openings) AddLive(objects, opening);
    }
    if (options.columns) AddLive(objects, atStart ? wall.GetStartColumnId() : wall.GetEndColumnId());
    return objects;
  };
  return {atEnd(startIsNear), atEnd(!startIsNear)};
}

// Between the wall's faces, the shorter one stretched to the length of the longer.
class WallThickness {
 public:
  explicit WallThickness(const TWallData& wall) : width_(wall.GetWidth()) {
    wall.GetSideCurve(faces_[0], faces_[1], 0.0, 0, true);
    if (faces_[0].GetLength() < faces_[1].GetLength()) std::swap(faces_[0], faces_[1]);
    const auto& longer = faces_[0];
    TADSGePoint3d start = faces_[1].StartPoint(), end = faces_[1].EndPoint();
    faces_[1].ProjectToMe(longer.StartPoint(), start);
    faces_[1].ProjectToMe(longer.EndPoint(), end);
    faces_[1].SetPoints(start, end);
  }

  bool Holds(const TADSGePoint3d& point) const { return LiesBetween(faces_[0], faces_[1], width_, point); }

  bool Meets(const TColumnData& column) const {
    ZYGePoly2D outline;
    column.GetOutline(outline);
    for (const auto& vertex : outline)
      if (Holds(vertex)) return true;
    for (int i = 0; i < outline.TotalSegments(); i++) {
      ZYGeCurveSegment edge;
      TADSGePoint3d first, second;
      if (outline.Nth(i, edge) != RTNORM) continue;
      for (const auto& face : faces_)
        if (edge.Intersection(face, first, second) > 0) return true;
    }
    return false;
  }

 private:
  ZYGeCurveSegment faces_[2];
  double width_;
};

void CollectBlockOpeningsAndColumnsOfWall(const BlockLeaves& leaves, const TWallData& wall,
                                          const TwoPointOptions& options, ObjectList& objects) {
  const WallThickness thickness(wall);
  for (const auto& leaf : leaves) {
    const auto* const opening = TDbOpening::cast(leaf.get());
    const auto* const column = TDbColumn::cast(leaf.get());
    TADSGePoint3d start, end;
    if (opening) opening->GetOpeningData().GetSidePoints(start, end);
    if ((opening && options.openings && thickness.Holds((start + end) / 2)) ||
        (column && options.columns && thickness.Meets(column->GetColumnData())))
      objects.push_back(leaf.get());
  }
}

// Of a wall inside a block: the other leaf walls that end where it ends, and what stands in them.
EndObjects CollectBlockWallEndObjects(const BlockLeaves& leaves, const TDbWall& wall, bool startIsNear,
                                      const TwoPointOptions& options) {
  const auto atEnd = [&](const TADSGePoint3d& end) {
    ObjectList objects;
    for (const auto& leaf : leaves) {
      const auto* const other = TDbWall::cast(leaf.get());
      if (!other || other == &wall || IsParallel(other->GetWallData(), wall.GetWallData())) continue;
      if (other->GetWallData().StartPoint() == end || other->GetWallData().EndPoint() == end)
        CollectBlockOpeningsAndColumnsOfWall(leaves, other->GetWallData(), options, objects);
    }
    return objects;
  };
  const auto start = wall.GetWallData().StartPoint(), end = wall.GetWallData().EndPoint();
  return {atEnd(startIsNear ? start : end), atEnd(startIsNear ? end : start)};
}

bool LiesInside(const TADSGePoint3d& point, const ZYGeLine& span) {
  TADSGePoint3d foot;
  return point.Project(span, foot) == RTNORM && GetPtLineRelation(foot, span) == kInside;
}

// Jambs and the sides of columns. Columns inside blocks count only when they reach into the span.
void AddPoints(const ObjectList& objects, const ZYGeLine& span, double direction, TADSGePointList& points) {
  for (const auto* const object : objects) {
    TADSGePoint3d first, second;
    if (const auto* const opening = TDbOpening::cast(object)) {
      opening->GetOpeningData().GetSidePoints(first, second);
      if (!LiesInside(first, span)) continue;
    } else if (const auto* const column = TDbColumn::cast(object)) {
      ZYGePoly2D outline;
      column->GetColumnData().GetOutline(outline);
      std::tie(first, second) = OutermostPoints(outline, direction);
      const bool isLeaf = column->objectId().isNull();
      if (isLeaf && !LiesInside(first, span) && !LiesInside(second, span)) continue;
    } else {
      continue;
    }
    points.Append(first);
    points.Append(second);
  }
}

// The crossed wall whose near end comes first along the walls anchors the dimension; of equal ones the
// shorter.
class Anchor {
 public:
  explicit Anchor(ZYGeCurveSegment& line) : line_(line) {}
  void StartLeaves() { length_ = 0; }
  void Offer(const TWallData& wall, const TADSGePoint3d& p1) {
    const auto wallLine = FromNearEnd(wall, p1);
    TADSGePoint3d foot = p1, beside = p1;
    wall.ProjectToMe(p1, foot);
    wallLine.StartPoint().Project(ZYGeLine(p1, foot, 0), beside);
    const double distance = beside.Distance2d(wallLine.StartPoint());
    const double equal = FromMillimetres(kEqualDistance);
    const bool isFirst = distance < least_ - equal;
    if (!isFirst && (distance >= least_ + equal || wallLine.GetLength() >= length_)) return;
    least_ = std::min(least_, distance);
    line_ = wallLine;
    length_ = wallLine.GetLength();
  }

 private:
  ZYGeCurveSegment& line_;
  double least_ = 1e7, length_ = 0;
};

// Dragged to the far ends, a dimension starts where the wall ends that reaches farthest.
void LengthenToFarthest(ZYGeCurveSegment& line, const CrossedObjects& crossed) {
  double reach = line.GetLength();
  if (!line.IsLine() || !line.IsValid()) return;
  for (const auto* const objects : {&crossed.live, &crossed.leaves})
    for (const auto* const object : *objects)
      if (const auto* const wall = TDbWall::cast(object))
        for (const auto& end : {wall->GetWallData().StartPoint(), wall->GetWallData().EndPoint()})
          reach = std::max(reach, line.PathDistance(end, 1));
  TADSGePoint3d farthest;
  if (line.Polar(reach, farthest, 1) == RTNORM) line.SetPoints(line.StartPoint(), farthest);
}

}  // namespace

void CollectWallEnds(const CrossedObjects& crossed, const BlockLeaves& leaves, const TADSGePoint3d& p1,
                     const ZYGeLine& span, double direction, const TwoPointOptions& options,
                     TwoPointChain& chain) {
  Anchor anchor(chain.wallLine);
  for (const auto* const object : crossed.live)
    if (const auto* const wall = TDbWall::cast(object)) anchor.Offer(wall->GetWallData(), p1);
  anchor.StartLeaves();
  for (const auto* const object : crossed.leaves)
    if (const auto* const wall = TDbWall::cast(object)) anchor.Offer(wall->GetWallData(), p1);

  // The near ends of all walls lie on one side of the measuring line, however long each wall is.
  const AcGeVector3d toFarEnd = chain.wallLine.EndPoint() - chain.wallLine.StartPoint();
  const auto take = [&](const TDbWall& wall, bool isLeaf) {
    const auto& data = wall.GetWallData();
    const bool startIsNear = AcGeVector3d(data.EndPoint() - data.StartPoint()).dotProduct(toFarEnd) > 0;
    const auto objects = isLeaf ? CollectBlockWallEndObjects(leaves, wall, startIsNear, options)
                                : CollectWallEndObjects(data, startIsNear, options);
    AddPoints(objects.farEnd, span, direction, chain.farEnd);
    AddPoints(objects.nearEnd, span, direction, chain.nearEnd);
  };
  for (const auto* const object : crossed.live)
    if (const auto* const wall = TDbWall::cast(object)) take(*wall, false);
  for (const auto* const object : crossed.leaves)
    if (const auto* const wall = TDbWall::cast(object)) take(*wall, true);

  LengthenToFarthest(chain.wallLine, crossed);
  for (auto* const points : {&chain.nearEnd, &chain.farEnd}) {
    SortByDistance(*points, span.StartPoint());
    for (auto& point : *points) point.z = chain.wallLine.StartPoint().z;
  }
}
