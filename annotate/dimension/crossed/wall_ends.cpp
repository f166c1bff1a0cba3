// Walls that stand across the crossed ones, and the openings and columns there.
#include "annotate/dimension/crossed/wall_ends.h"

#include <algorithm>
#include <cmath>
#include <set>

#include "annotate/frame/coordinates.h"
#include "annotate/frame/point_relations.h"
#include "annotate/frame/sheets.h"
#include "platform/kernel/entities/building/column.h"
#include "platform/kernel/entities/building/opening.h"
#include "platform/kernel/entities/building/wall.h"
#include "platform/kernel/services/options.h"

std::pair<TADSGePoint3d, TADSGePoint3d> OutermostPoints(ZYGePoly2D outline, double direction) {
  const auto turn = AcGeMatrix3d::rotation(direction, AcGeVector3d::kZAxis);
  outline.TransformBy(turn.inverse());
  TADSGePoint3d low, high;
  outline.GetExtend(low, high);
  const double middle = (low.y + high.y) / 2;
  return {turn * AcGePoint3d(low.x, middle, 0), turn * AcGePoint3d(high.x, middle, 0)};
}

namespace {

constexpr double kRowDepth = 300;   // mm: facades step by the thickness of a wall
constexpr double kParallel = 0.01;  // radians

bool RunsAlong(const TWallData& wall, const AcGeVector3d& direction) {
  return wall.IsLine() && std::fabs(wall.Direction3d().crossProduct(direction).z) < kParallel;
}

// Between the wall's faces.
class WallThickness {
 public:
  explicit WallThickness(const TWallData& wall) : width_(wall.GetWidth()) {
    wall.GetSideCurve(faces_[0], faces_[1]);
    for (auto& face : faces_) face = ToBaseEnds(face, wall);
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

// What stands in a wall of the plan. Openings inside a block are not linked to their wall.
ObjectList PartsOf(const TDbWall& wall, const BlockLeaves& leaves) {
  ObjectList parts;
  if (wall.objectId().isNull()) {
    const WallThickness thickness(wall.GetWallData());
    for (const auto& leaf : leaves) {
      const auto* const opening = TDbOpening::cast(leaf.get());
      const auto* const column = TDbColumn::cast(leaf.get());
      TADSGePoint3d start, end;
      if (opening) opening->GetOpeningData().GetSidePoints(start, end);
      if ((opening && thickness.Holds((start + end) / 2)) ||
          (column && thickness.Meets(column->GetColumnData())))
        parts.push_back(leaf.get());
    }
    return parts;
  }
  AcDbObjectIdArray ids;
  wall.GetOpeningIdList(ids);
  const auto& data = wall.GetWallData();
  for (const auto id : data.innerColumns) ids.append(id);
  for (const auto id : data.columns) ids.append(id);
  for (const auto id : ids)
    if (const auto* const part = AcDbEntity::cast(LiveObject(id))) parts.push_back(part);
  return parts;
}

bool CarriesOn(const TWallData& wall, const TWallData& other, double rowDepth) {
  return wall.IsLine() && RunsAlong(other, wall.Direction3d()) &&
         std::fabs(wall.GetDist2Me(other.MidPoint())) < rowDepth;
}

// With all that carry them on: a plan has the same rows whether its walls are drawn in one piece or in many.
Walls WholeWalls(Walls walls, const BlockLeaves& leaves, double rowDepth) {
  for (size_t i = 0; i < walls.size(); i++)
    for (const auto* const other : WallsMetBy(*walls[i], leaves))
      if (CarriesOn(walls[i]->GetWallData(), other->GetWallData(), rowDepth) &&
          std::find(walls.begin(), walls.end(), other) == walls.end())
        walls.push_back(other);
  return walls;
}

// A row, and what it is made of.
struct FoundRow {
  WallRow row;
  Walls walls{};                   // that stand there
  std::set<const TDbWall*> met{};  // by the ends of measured walls

  // A slanting wall makes one row of all ends that it meets.
  bool BelongsTo(const FoundRow& other, double depth) const {
    return (row.low < other.row.high + depth && other.row.low < row.high + depth) ||
           std::any_of(met.begin(), met.end(),
                       [&](const TDbWall* wall) { return other.met.count(wall) > 0; });
  }
  void Take(const FoundRow& other) {
    row.low = std::min(row.low, other.row.low);
    row.high = std::max(row.high, other.row.high);
    row.holdsEnds |= other.row.holdsEnds;
    walls.insert(walls.end(), other.walls.begin(), other.walls.end());
    met.insert(other.met.begin(), other.met.end());
  }
};

class RowFinder {
 public:
  RowFinder(const BlockLeaves& leaves, const ZYGeLine& span, double direction)
      : leaves_(leaves),
        span_(span),
        direction_(direction),
        levels_(direction),
        rowDepth_(PlanFrame(span.StartPoint()).Drawn(kRowDepth)) {}

  void AddEnd(const TADSGePoint3d& end, bool isOfAxis) {
    WallRow row(levels_.Of(end));
    row.holdsEnds = true;
    row.isOfAxes = isOfAxis;
    Add({row});
  }

  void AddRowsAt(const Walls& measured) {
    measured_ = WholeWalls(measured, leaves_, rowDepth_);
    for (const auto* const wall : measured_)
      for (const int end : {0, 1}) AddEnd(*wall, end);
    for (const auto* const wall : WallsAcross())
      Add({WallRow(levels_.Of(wall->GetWallData().MidPoint())), {wall}});
  }

  std::vector<WallRow> Rows(const TwoPointOptions& options) const {
    ObjectList columns;
    if (options.columns)
      for (const auto* const wall : measured_)
        for (const auto* const part : PartsOf(*wall, leaves_))
          if (part->isKindOf(TDbColumn::desc())) columns.push_back(part);
    std::vector<WallRow> rows;
    for (const auto& found : found_) {
      WallRow& row = rows.emplace_back(found.row);
      if (options.openings)
        for (const auto* const wall : found.walls) AddJambs(*wall, row);
      for (const auto* const column : columns) AddColumn(*TDbColumn::cast(column), row);
      SortByDistance(row.points, span_.StartPoint());
    }
    return rows;
  }

 private:
  void Add(FoundRow row) {
    std::erase_if(found_, [&](const FoundRow& other) {
      if (!other.BelongsTo(row, rowDepth_)) return false;
      row.Take(other);
      return true;
    });
    found_.push_back(std::move(row));
  }

  // Unless another wall carries it on.
  void AddEnd(const TDbWall& wall, int end) {
    const auto& data = wall.GetWallData();
    const auto at = end ? data.EndPoint() : data.StartPoint();
    FoundRow row{WallRow(levels_.Of(at))};
    row.row.holdsEnds = true;
    for (const auto* const other : WallsMetBy(wall, leaves_)) {
      if (other->GetWallData().closestPointTo(at).Distance2d(at) > VekGeLib::DistanceTolerance) continue;
      if (CarriesOn(data, other->GetWallData(), rowDepth_)) return;
      row.met.insert(other);
    }
    Add(std::move(row));
  }

  // The walls that run along the chain between the first and the last crossing, as far as the measured ones
  // reach. What ends at those from outside does not count.
  Walls WallsAcross() const {
    if (measured_.empty()) return {};
    double low = 1e10, high = -1e10, thickness = 0;
    for (const auto* const wall : measured_) {
      const auto& data = wall->GetWallData();
      thickness = std::max(thickness, data.GetWidth());
      for (const auto& end : {data.StartPoint(), data.EndPoint()}) {
        low = std::min(low, levels_.Of(end));
        high = std::max(high, levels_.Of(end));
      }
    }
    low -= rowDepth_;
    high += rowDepth_;

    const AcGeVector3d along(std::cos(direction_), std::sin(direction_), 0);
    const auto placeOf = [&](const TADSGePoint3d& point) { return AcGeVector3d(point).dotProduct(along); };
    const auto [from, to] = std::minmax({placeOf(span_.StartPoint()), placeOf(span_.EndPoint())});
    TADSGePointList area;
    for (const auto& [place, level] : {std::pair(from, low), {to, low}, {to, high}, {from, high}})
      area.Append(WcsToUcs(levels_.PointAt(level) + TADSGePoint3d(along * place)));
    auto near = WallsIn(area);
    for (const auto& leaf : leaves_) near.push_back(leaf.get());

    Walls across;
    for (const auto* const object : near) {
      const auto* const wall = TDbWall::cast(object);
      if (!wall || !RunsAlong(wall->GetWallData(), along)) continue;
      const auto& data = wall->GetWallData();
      const double level = levels_.Of(data.MidPoint());
      const auto [start, end] = std::minmax({placeOf(data.StartPoint()), placeOf(data.EndPoint())});
      if (low < level && level < high && std::min(end, to) - std::max(start, from) > thickness)
        across.push_back(wall);
    }
    return across;
  }

  bool LiesInside(const TADSGePoint3d& point) const {
    TADSGePoint3d foot;
    return point.Project(span_, foot) == RTNORM && GetPtLineRelation(foot, span_) == kInside;
  }

  void AddJambs(const TDbWall& wall, WallRow& row) const {
    for (const auto* const part : PartsOf(wall, leaves_)) {
      const auto* const opening = TDbOpening::cast(part);
      TADSGePoint3d first, second;
      if (opening) opening->GetOpeningData().GetSidePoints(first, second);
      if (!opening || !LiesInside(first)) continue;
      row.points.Append(first);
      row.points.Append(second);
    }
  }

  // One that holds a measured wall counts where that meets the row.
  void AddColumn(const TDbColumn& column, WallRow& row) const {
    ZYGePoly2D outline;
    column.GetColumnData().GetOutline(outline);
    const auto [low, high] = OutermostPoints(outline, direction_ + M_PI / 2);
    if (levels_.Of(low) > row.high || levels_.Of(high) < row.low) return;
    const auto [first, second] = OutermostPoints(outline, direction_);
    row.points.Append(first);
    row.points.Append(second);
  }

  const BlockLeaves& leaves_;
  const ZYGeLine& span_;
  double direction_;
  ChainLevels levels_;
  double rowDepth_;
  Walls measured_;  // whole
  std::vector<FoundRow> found_;
};

}  // namespace

std::vector<WallRow> CollectWallRows(const CrossedObjects& crossed, const BlockLeaves& leaves,
                                     const ZYGeLine& span, double direction, const TwoPointOptions& options) {
  const auto all = crossed.All();
  const bool onlyLines = AreAllLines(all);
  RowFinder rows(leaves, span, direction);
  Walls measured;
  for (const auto* const object : all) {
    const auto* const wall = TDbWall::cast(object);
    if (onlyLines) {
      rows.AddEnd(CurveOf(*object).StartPoint(), true);
      rows.AddEnd(CurveOf(*object).EndPoint(), true);
    } else if (wall && wall->GetWallData().IsLine()) {
      measured.push_back(wall);
    } else if (wall) {
      rows.AddEnd(span.StartPoint(), false);
    }
  }
  rows.AddRowsAt(measured);
  return rows.Rows(options);
}
