// Walls that stand across the crossed ones, and the openings and columns there.
#include "annotate/dimension/crossed/wall_ends.h"

#include <algorithm>
#include <cmath>
#include <set>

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

constexpr double kRowDepth = 300;  // mm: facades step by the thickness of a wall
constexpr double kBalcony = 2000;  // mm: no deeper, with a parapet before it
constexpr double kRunsOn = 0.01;   // sine: as straight on as walls that meet without a mitre

bool RunsAlong(const TWallData& wall, const AcGeVector3d& direction) {
  return wall.IsLine() && RunAlike(wall.Direction3d(), direction, kRunsOn);
}

bool CarriesOn(const TWallData& wall, const TWallData& other, double rowDepth) {
  return wall.IsLine() && RunsAlong(other, wall.Direction3d()) &&
         std::fabs(wall.GetDist2Me(other.MidPoint())) < rowDepth;
}

// Beyond that end of the wall. One that lies over it may not.
bool ReachesBeyond(const TWallData& other, const TWallData& wall, int end) {
  const double ends[] = {wall.PathDistance(other.StartPoint(), !end),
                         wall.PathDistance(other.EndPoint(), !end)};
  return *std::min_element(ends, ends + 2) < -VekGeLib::DistanceTolerance;
}

bool Touches(const TWallData& wall, const TADSGePoint3d& point) {
  return wall.closestPointTo(point).Distance2d(point) <= VekGeLib::DistanceTolerance;
}

// With all that carry them on: a plan has the same rows whether its walls are drawn in one piece or in many.
Walls WholeWalls(Walls walls, const PlanParts& parts, double rowDepth) {
  for (size_t i = 0; i < walls.size(); i++)
    for (const auto* const other : parts.MetBy(*walls[i]))
      if (CarriesOn(walls[i]->GetWallData(), other->GetWallData(), rowDepth) &&
          std::find(walls.begin(), walls.end(), other) == walls.end())
        walls.push_back(other);
  return walls;
}

// Of the thickest.
double Thickness(const Walls& walls) {
  double most = 0;
  for (const auto* const wall : walls) most = std::max(most, wall->GetWallData().GetWidth());
  return most;
}

// A row, and what it is made of.
struct FoundRow {
  WallRow row;
  Walls walls{};                     // that stand there
  std::set<const TDbWall*> met{};    // by the ends of measured walls
  std::set<const TDbWall*> ended{};  // measured walls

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
    ended.insert(other.ended.begin(), other.ended.end());
  }
};

class RowFinder {
 public:
  RowFinder(const PlanParts& parts, const ZYGeLine& span, double direction)
      : parts_(parts),
        span_(span),
        direction_(direction),
        levels_(direction),
        frame_(span.StartPoint()),
        rowDepth_(frame_.Drawn(kRowDepth)) {}

  void AddEnd(const TADSGePoint3d& end, bool isOfAxis) {
    WallRow row(levels_.Of(end));
    row.holdsEnds = true;
    row.isOfAxes = isOfAxis;
    Add({row});
  }

  // reaching: whole walls; beside the chain others count as far as these reach. None: as the measured ones
  // do.
  void AddRowsAt(const Walls& measured, const Walls& reaching = {}) {
    ofBay_ = measured.size();
    for (const auto* const wall : measured)
      for (const auto* const piece : WholeWalls({wall}, parts_, rowDepth_)) {
        for (const int end : {0, 1}) AddEnd(*wall, *piece, end);
        measured_.push_back(piece);
      }
    for (const auto* const wall : WallsAcross(reaching.empty() ? measured_ : reaching))
      Add({WallRow(levels_.Of(wall->GetWallData().MidPoint())), {wall}});
  }

  // Those in which a wall stands from one of two measured ones to the other, or both end; beside a single one
  // also where it ends at a round or slanting wall. A parapet without openings hides no front.
  void KeepRowsOfBay(size_t ended) {
    std::erase_if(found_, [&](const FoundRow& row) {
      const bool isOfAll = row.ended.size() == ofBay_ && !row.met.empty();
      return row.walls.empty() && row.ended.size() < ended && !isOfAll;
    });
    std::sort(found_.begin(), found_.end(),
              [](const FoundRow& a, const FoundRow& b) { return a.row.low < b.row.low; });
    if (found_.size() > 1 && IsParapet(found_[0], found_[1])) found_.erase(found_.begin());
    if (found_.size() > 1 && IsParapet(found_.back(), found_[found_.size() - 2])) found_.pop_back();
  }

  // Where walls of the outermost rows begin or end between the measured ones and no equal one goes on, from
  // the start of the span.
  std::set<double> Steps() const {
    std::set<double> steps;
    if (found_.empty()) return steps;
    const ZYGeCurveSegment along = span_;
    const double thickness = Thickness(measured_);
    for (const FoundRow* const row : {&found_.front(), &found_.back()})
      for (const auto* const wall : row->walls)
        for (const auto& end : {wall->GetWallData().StartPoint(), wall->GetWallData().EndPoint()}) {
          const double at = along.PathDistance(end, 1);
          const auto goesOn = [&](const TDbWall* other) {
            return other != wall && Touches(other->GetWallData(), end) &&
                   Thickness({other}) >= Thickness({wall}) - VekGeLib::DistanceTolerance;
          };
          if (at > thickness && at < along.GetLength() - thickness &&
              std::none_of(row->walls.begin(), row->walls.end(), goesOn))
            steps.insert(at);
        }
    return steps;
  }

  std::vector<WallRow> Rows(const TwoPointOptions& options) const {
    ObjectList columns;
    if (options.columns)
      for (const auto* const wall : measured_)
        for (const auto* const part : parts_.StandingIn(*wall))
          if (part->isKindOf(TDbColumn::desc())) columns.push_back(part);
    std::vector<WallRow> rows;
    for (const auto& found : found_) {
      WallRow& row = rows.emplace_back(found.row);
      row.isOfShaft =
          !found.walls.empty() && std::none_of(found.walls.begin(), found.walls.end(),
                                               [&](const TDbWall* wall) { return ClosesRoom(*wall); });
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
  void AddEnd(const TDbWall& measured, const TDbWall& wall, int end) {
    const auto& data = wall.GetWallData();
    const auto at = end ? data.EndPoint() : data.StartPoint();
    FoundRow row{WallRow(levels_.Of(at))};
    row.row.holdsEnds = true;
    row.ended = {&measured};
    for (const auto* const other : parts_.MetBy(wall)) {
      if (!Touches(other->GetWallData(), at)) continue;
      if (CarriesOn(data, other->GetWallData(), rowDepth_) && ReachesBeyond(other->GetWallData(), data, end))
        return;
      row.met.insert(other);
    }
    Add(std::move(row));
  }

  // The walls that run along the chain between the first and the last crossing, as far as the given ones
  // reach. What ends at the measured ones from outside does not count.
  Walls WallsAcross(const Walls& reaching) const {
    if (reaching.empty()) return {};
    const double thickness = Thickness(measured_);
    double low = 1e10, high = -1e10;
    for (const auto* const wall : reaching) {
      const auto& data = wall->GetWallData();
      for (const auto& end : {data.StartPoint(), data.EndPoint()}) {
        low = std::min(low, levels_.Of(end));
        high = std::max(high, levels_.Of(end));
      }
    }
    low -= rowDepth_;
    high += rowDepth_;

    const AcGeVector3d along = Towards(direction_);
    const auto placeOf = [&](const TADSGePoint3d& point) { return AcGeVector3d(point).dotProduct(along); };
    const auto [from, to] = std::minmax({placeOf(span_.StartPoint()), placeOf(span_.EndPoint())});
    AcDbExtents area;
    for (const auto& [place, level] : {std::pair(from, low), {to, low}, {to, high}, {from, high}})
      area.addPoint(levels_.PointAt(level) + TADSGePoint3d(along * place));

    Walls across;
    for (const auto* const wall : parts_.WallsAround(area)) {
      if (!RunsAlong(wall->GetWallData(), along)) continue;
      const auto& data = wall->GetWallData();
      const double level = levels_.Of(data.MidPoint());
      const auto [start, end] = std::minmax({placeOf(data.StartPoint()), placeOf(data.EndPoint())});
      if (low < level && level < high && std::min(end, to) - std::max(start, from) > thickness)
        across.push_back(wall);
    }
    return across;
  }

  bool IsParapet(const FoundRow& outer, const FoundRow& front) const {
    const auto hasOpening = [&](const TDbWall* wall) {
      const auto parts = parts_.StandingIn(*wall);
      return std::any_of(parts.begin(), parts.end(),
                         [](const AcDbEntity* part) { return part->isKindOf(TDbOpening::desc()); });
    };
    return Thickness(outer.walls) < Thickness(front.walls) - VekGeLib::DistanceTolerance &&
           std::none_of(outer.walls.begin(), outer.walls.end(), hasOpening) &&
           std::max(front.row.low - outer.row.high, outer.row.low - front.row.high) < frame_.Drawn(kBalcony);
  }

  // One that runs from one measured wall to another.
  bool ClosesRoom(const TDbWall& wall) const {
    const Walls met = parts_.MetBy(wall);
    return std::count_if(measured_.begin(), measured_.end(), [&](const TDbWall* measured) {
             return std::find(met.begin(), met.end(), measured) != met.end();
           }) > 1;
  }

  bool LiesInside(const TADSGePoint3d& point) const {
    TADSGePoint3d foot;
    return point.Project(span_, foot) == RTNORM && GetPtLineRelation(foot, span_) == kInside;
  }

  void AddJambs(const TDbWall& wall, WallRow& row) const {
    for (const auto* const part : parts_.StandingIn(wall)) {
      const auto* const opening = TDbOpening::cast(part);
      TADSGePoint3d first, second;
      if (opening) opening->GetOpeningData().GetSidePoints(first, second);
      for (const auto& jamb : {first, second})  // a window may run on beyond the last wall or axis
        if (opening && LiesInside(jamb)) row.points.Append(jamb);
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

  const PlanParts& parts_;
  ZYGeLine span_;
  double direction_;
  ChainLevels levels_;
  PlanFrame frame_;
  double rowDepth_;
  size_t ofBay_ = 0;  // so many measured walls
  Walls measured_;    // whole
  std::vector<FoundRow> found_;
};

}  // namespace

std::vector<WallRow> CollectWallRows(const ObjectList& crossed, const PlanParts& parts, const ZYGeLine& span,
                                     double direction, const TwoPointOptions& options) {
  const bool onlyLines = AreAllLines(crossed);
  RowFinder rows(parts, span, direction);
  Walls measured;
  for (const auto* const object : crossed) {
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
  auto found = rows.Rows({.columns = false, .openings = options.openings});
  if (found.empty()) found.emplace_back(ChainLevels(direction).Of(span.StartPoint()));
  return found;
}

std::vector<Bay> CollectBays(const ObjectList& crossed, const PlanParts& parts, const ZYGeLine& span,
                             double direction, const TwoPointOptions& options) {
  const ZYGeCurveSegment along = span;
  std::vector<std::pair<double, const TDbWall*>> walls;  // with their places along the span
  for (const auto* const object : crossed) {
    const auto* const wall = TDbWall::cast(object);
    TADSGePoint3d at;
    if (wall && wall->GetWallData().IsLine() && Meet(wall->GetWallData(), along, span.StartPoint(), at))
      walls.push_back({along.PathDistance(at, 1), wall});
  }
  std::sort(walls.begin(), walls.end());
  Walls front;  // these reach it, also where a measured one ends before it
  for (const auto& [at, wall] : walls) front.push_back(wall);
  front = WholeWalls(front, parts, PlanFrame(span.StartPoint()).Drawn(kRowDepth));
  std::vector<Bay> bays;
  using Stretch = std::pair<double, double>;  // along the span
  // ended: how many measured walls end in a row where nothing stands.
  const auto find = [&](const Stretch& stretch, const Walls& measured, const Walls& reaching, size_t ended) {
    TADSGePoint3d from, to;
    along.Polar(stretch.first, from, 1);
    along.Polar(stretch.second, to, 1);
    RowFinder rows(parts, {from, to}, direction);
    rows.AddRowsAt(measured, reaching);
    rows.KeepRowsOfBay(ended);
    return rows;
  };
  const auto addColumns = [&](const Stretch& stretch, const TDbWall* wall) {
    if (options.columns) bays.push_back(find(stretch, {wall}, {}, 1).Rows({.openings = false}));
  };
  if (walls.size() == 1) addColumns({0, span.GetLength()}, walls[0].second);
  // From the start of the chain to the first wall, from each to the next one, from the last one to the end.
  for (size_t i = 0; i <= walls.size(); i++) {
    double from = 0, to = span.GetLength();
    Walls measured;
    if (i > 0) from = walls[i - 1].first, measured.push_back(walls[i - 1].second);
    if (i < walls.size()) to = walls[i].first, measured.push_back(walls[i].second);
    // What stands beside a step of the front has rows of its own.
    std::vector<double> ends{from};
    for (const double step : find({from, to}, measured, front, 2).Steps()) ends.push_back(from + step);
    ends.push_back(to);
    std::vector<Stretch> stretches;
    const double beyond = 2 * VekGeLib::DistanceTolerance;  // a jamb may stand right there
    for (size_t k = 1; k < ends.size(); k++)
      stretches.push_back(
          {std::max(ends[k - 1] - beyond, 0.0), std::min(ends[k] + beyond, span.GetLength())});
    if (measured.size() == 2) {
      addColumns(stretches.front(), measured[0]);
      addColumns(stretches.back(), measured[1]);
    }
    if (options.openings)
      for (const auto& stretch : stretches)
        bays.push_back(find(stretch, measured, front, 2).Rows({.columns = false}));
  }
  return bays;
}
