// Openings and columns at the ends of crossed walls.
#include "annotate/dimension/crossed/wall_ends.h"

#include <algorithm>
#include <cmath>
#include <set>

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

bool IsParallel(const TWallData& a, const TWallData& b) {
  return a.Direction3d().isParallelTo(b.Direction3d());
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

void AddOpenings(const TDbWall& wall, ObjectList& objects) {
  AcDbObjectIdArray openings;
  wall.GetOpeningIdList(openings);
  for (const auto id : openings)
    if (const auto* const opening = TDbOpening::cast(LiveObject(id))) objects.push_back(opening);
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

constexpr double kRowDepth = 300;  // mm: facades step by the thickness of a wall

// Ends of crossed objects that stand side by side.
struct EndsInRow {
  WallRow row;
  std::set<const TDbWall*> across;  // the walls that they meet, but for those that continue them
  ObjectList columns;               // that hold them

  // A slanting wall makes one row of all ends that it meets.
  bool BelongsTo(const EndsInRow& other) const {
    return row.outwards.dotProduct(other.row.outwards) > 0 &&
           (std::fabs(row.Beyond(other.row.end)) < MillimetresInSpace(kRowDepth) ||
            std::any_of(across.begin(), across.end(),
                        [&](const TDbWall* wall) { return other.across.count(wall) > 0; }));
  }
  void Take(const EndsInRow& other) {
    if (row.Beyond(other.row.end) > 0) row.end = other.row.end;
    across.insert(other.across.begin(), other.across.end());
    columns.insert(columns.end(), other.columns.begin(), other.columns.end());
  }
};

// What stands at an end of a wall. In a block the walls that it meets end where it does.
void AddSurroundings(const TDbWall& wall, int end, const BlockLeaves& leaves, EndsInRow& ends) {
  const auto& data = wall.GetWallData();
  const auto add = [&](const TDbWall* other) {
    if (other && !IsParallel(other->GetWallData(), data)) ends.across.insert(other);
  };
  if (!wall.objectId().isNull()) {
    for (const auto id : data.ends[end].joined) add(TDbWall::cast(LiveObject(id)));
    if (const auto* const column = TDbColumn::cast(LiveObject(data.columns[end])))
      ends.columns.push_back(column);
    return;
  }
  const auto at = end ? data.EndPoint() : data.StartPoint();
  for (const auto& leaf : leaves) {
    const auto* const other = TDbWall::cast(leaf.get());
    if (other && (other->GetWallData().StartPoint() == at || other->GetWallData().EndPoint() == at))
      add(other);
  }
}

void AddToRows(std::vector<EndsInRow>& rows, EndsInRow ends) {
  std::erase_if(rows, [&](const EndsInRow& row) {
    if (!row.BelongsTo(ends)) return false;
    ends.Take(row);
    return true;
  });
  rows.push_back(std::move(ends));
}

}  // namespace

std::vector<WallRow> CollectWallRows(const CrossedObjects& crossed, const BlockLeaves& leaves,
                                     const ZYGeLine& span, double direction, const TwoPointOptions& options) {
  const auto all = crossed.All();
  const bool onlyLines = AreAllLines(all);
  std::vector<EndsInRow> found;
  for (const auto* const object : all) {
    const auto* const wall = TDbWall::cast(object);
    if (!wall && !onlyLines) continue;
    for (const int end : {0, 1}) {
      EndsInRow ends{{CurveOf(*object), end, direction}, {}, {}};
      if (wall) AddSurroundings(*wall, end, leaves, ends);
      AddToRows(found, std::move(ends));
    }
  }

  std::vector<WallRow> rows;
  for (auto& [row, across, columns] : found) {
    ObjectList objects;
    if (options.columns) objects = columns;
    for (const auto* const wall : across)
      if (wall->objectId().isNull())
        CollectBlockOpeningsAndColumnsOfWall(leaves, wall->GetWallData(), options, objects);
      else if (options.openings)
        AddOpenings(*wall, objects);
    AddPoints(objects, span, direction, row.points);
    SortByDistance(row.points, span.StartPoint());
    rows.push_back(std::move(row));
  }
  return rows;
}
