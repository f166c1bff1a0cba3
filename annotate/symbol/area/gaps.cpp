// Goes on from the ends of walls, and from things to the walls beside them.
#include "annotate/symbol/area/gaps.h"

#include <algorithm>
#include <optional>
#include <set>

#include "annotate/symbol/area/leaf.h"
#include "platform/host/finding/hit_tests.h"

namespace {

class Gaps {
 public:
  Gaps(const std::vector<PlanCurve>& walls, const std::vector<Thing>& things, const AcGePoint3d& point,
       double metre)
      : things_(things), point_(point), metre_(metre) {
    plan_.Add(walls, kWalls);
    for (size_t i = 0; i < things.size(); i++) plan_.Add(SidesOf(things[i]), i + 1);
    for (const PlanCurve& wall : walls)
      if (wall.sweep == 0) GoOnFrom(wall), GoOnFrom(PlanCurve::Line(wall.to, wall.from));
    plan_.Add(closings_.inWalls, kWalls);
    plan_.Add(closings_.inSingleLines, kWalls);
    CloseBetweenWalls();
    CloseCorners();
    CloseByLeaves();
  }

  const Closings& Found() const { return closings_; }

 private:
  static constexpr size_t kWalls = 0;  // owner of their lines; then come the things
  static bool AreWalls(size_t owner) { return owner == kWalls; }
  std::vector<const PlanCurve*> WallsAt(const AcGePoint3d& place) const { return plan_.Near(place, kWalls); }

  // Glass is drawn with posts, too, and doors with frames.
  static std::vector<PlanCurve> SidesOf(const Thing& thing) {
    std::vector<PlanCurve> sides;
    for (const Strip& strip : thing.strips)
      for (const double across : {strip.low, strip.high})
        sides.push_back(PlanCurve::Line(strip.At(0, across), strip.At(strip.length, across)));
    return sides.empty() ? thing.lines : sides;
  }

  struct WallEnd {
    Strip ahead;           // straight on, as wide as the wall
    bool isSingle = true;  // a wall drawn as one line
  };
  std::optional<WallEnd> WallEndAt(const PlanCurve& line) const {
    WallEnd end{{line.to, line.DirectionAt(1), 0, 0, 0}};
    Strip& ahead = end.ahead;
    for (const PlanCurve* other : WallsAt(line.to)) {
      const bool begins = PlanDistance(other->from, line.to) < touch_;
      const AcGePoint3d& corner = begins ? other->to : other->from;
      if (ahead.WayOf(corner) < -0.99 * PlanDistance(corner, line.to)) continue;  // the line itself
      end.isSingle = false;
      const bool isShortSide = begins || PlanDistance(other->to, line.to) < touch_;
      const double across = ahead.AcrossOf(corner);
      if (isShortSide && across > 0 && across < metre_ && RunsBack(corner, ahead.along)) ahead.high = across;
    }
    if (end.isSingle) ahead.low = -kThickest / 2 * metre_, ahead.high = -ahead.low;
    if (ahead.Width() == 0 || WallRunsOn(ahead)) return std::nullopt;
    return end;
  }
  void GoOnFrom(const PlanCurve& line) {
    const auto end = WallEndAt(line);
    if (end && !CloseFrom(*end)) jambs_.push_back(*end);
  }
  // false: nothing stands there that closes it, or no wall comes.
  bool CloseFrom(const WallEnd& end) {
    Strip gap = end.ahead;
    // Leaves on architraves hang before the face of the wall, but steps and shelves stand there, too.
    gap.length = plan_.FilledLength(gap.Grown(0, 3 * touch_), [&](size_t owner) {
      return Fits(owner, gap) && (things_[owner - 1].hasDoor || IsInWall(things_[owner - 1], gap));
    });
    if (gap.length < kShortest * metre_) return false;
    const auto wall = end.isSingle ? NextWall(gap) : EndOf(gap);
    if (!wall) {
      open_.push_back(gap);
      return false;
    }
    gap.length = *wall;
    if (!RunsAlongWall(gap)) Close(gap, end.isSingle);
    return true;
  }
  // The face of a wall begins at the corner.
  bool RunsBack(const AcGePoint3d& corner, const AcGeVector3d& along) const {
    const auto walls = WallsAt(corner);
    return std::any_of(walls.begin(), walls.end(), [&](const PlanCurve* wall) {
      return (PlanDistance(wall->from, corner) < touch_ && wall->DirectionAt(0).dotProduct(along) < -0.99) ||
             (PlanDistance(wall->to, corner) < touch_ && wall->DirectionAt(1).dotProduct(along) > 0.99);
    });
  }
  bool Fits(size_t owner, const Strip& gap) const {
    return owner != kWalls && Closes(things_[owner - 1], gap, metre_);
  }
  bool IsInWall(const Thing& thing, const Strip& gap) const {
    const auto [low, high] = ReachAcross(thing, gap);
    const double before = 1.01 * touch_;  // sliding doors hang exactly as far before it
    return low < gap.high + before && high > gap.low - before;
  }
  // Lines along the faces of walls, and outlines drawn over them, stay beside it.
  Strip WithoutEdges(const Strip& gap) const { return gap.Grown(0, -std::min(touch_, gap.Width() / 4)); }
  // Past a column.
  bool WallRunsOn(const Strip& gap) const {
    const Strip ahead{gap.At(touch_, 0), gap.along, 4 * touch_, gap.low, gap.high};
    return !plan_.Touched(WithoutEdges(ahead), kWalls).empty();
  }
  std::optional<double> NextWall(const Strip& gap) const { return WallWithin(gap.Grown(0, touch_)); }
  std::optional<double> WallWithin(Strip strip) const {
    strip.length += 2 * touch_;
    for (const auto& [from, to] : plan_.Touched(strip, kWalls))
      if (from > touch_) return from;
    return std::nullopt;
  }
  // Posts in the opening don't end it.
  std::optional<double> EndOf(const Strip& gap) const {
    const Strip inner = WithoutEdges(gap);
    const auto wallAt = [&](double across) {
      return WallWithin({gap.start, gap.along, gap.length, across, across});
    };
    return std::max(wallAt(inner.low), wallAt(inner.high));
  }

  // As shelves from column to column do. It has two faces, an outline drawn round the house is one line.
  bool RunsAlongWall(const Strip& gap) const {
    const auto hasFace = [&](double low, double high) {
      const Strip face{gap.start, gap.along, gap.length, std::min(low, high), std::max(low, high)};
      return !plan_.LinesAlong(face.Grown(-2 * touch_, 0), AreWalls).empty();
    };
    const double wall = 0.5 * metre_;
    return (hasFace(gap.high - touch_, gap.high + touch_) && hasFace(gap.high + touch_, gap.high + wall)) ||
           (hasFace(gap.low - touch_, gap.low + touch_) && hasFace(gap.low - touch_, gap.low - wall));
  }

  // Parking bays stand side by side: a long side runs away from the gap, the width of a bay from one of its
  // ends. Treads run along it. Short lines are of cars.
  bool IsBay(const Thing& thing, const Strip& gap) const {
    bool hasSide = false;
    double along = 0, away = 0;
    for (const PlanCurve& line : thing.lines) {
      if (line.sweep != 0 || line.Length() <= kNarrowestBay * metre_) continue;
      const bool isAlong = std::fabs(line.DirectionAt(0).dotProduct(gap.along)) > 0.99;
      (isAlong ? along : away) += line.Length();
      const bool beginsThere = std::fabs(gap.AcrossOf(line.from)) < std::fabs(gap.AcrossOf(line.to));
      const double way = gap.WayOf(beginsThere ? line.from : line.to);
      const double width = std::min(way, gap.length - way);
      hasSide |= !isAlong && line.Length() > kShortestBay * metre_ && width > kNarrowestBay * metre_ &&
                 width < kWidestBay * metre_ + touch_;
    }
    return hasSide && !thing.hasDoor && along <= away;
  }

  // From corner to corner, or a hair into the jambs: rounded coordinates would leave it short of them.
  PlanCurve LineAcross(const Strip& gap, double across) const {
    const double hair = touch_ / 10;
    const auto jambAt = [&](double way, double on) {
      const AcGePoint3d place = gap.At(way, across);
      for (const PlanCurve* wall : WallsAt(place))
        for (const AcGePoint3d& corner : {wall->from, wall->to})
          if (PlanDistance(corner, place) < hair) return corner;
      // Lines from both jambs that all but lie on each other would cross somewhere.
      const AcGePoint3d inside = gap.At(way + on, across);
      for (const PlanCurve& other : closings_.inWalls)
        for (const AcGePoint3d& end : {other.from, other.to})
          if (PlanDistance(end, inside) < hair) return end;
      return inside;
    };
    return PlanCurve::Line(jambAt(0, -hair), jambAt(gap.length, hair));
  }
  // By the lines of what stands there, and a straight one amid them, as they may leave joints.
  void Close(const Strip& gap, bool isSingle = false) {
    auto& closings = isSingle ? closings_.inSingleLines : closings_.inWalls;
    const auto sides = plan_.LinesAlong(gap.Grown(-touch_, 0.1 * metre_), [&](size_t owner) {
      return Fits(owner, gap) && !IsBay(things_[owner - 1], gap);
    });
    if (sides.empty()) return;
    std::set<size_t> owners;
    for (const auto& side : sides) owners.insert(side.owner);
    closers_.insert(owners.begin(), owners.end());
    const Region region(gap.Grown(touch_ / 10, touch_ / 10).Corners());  // ends may lie beside the jambs
    std::vector<PlanCurve> pieces;
    double low = HUGE_VAL, high = -HUGE_VAL;
    for (const size_t owner : owners)
      for (const PlanCurve& line : things_[owner - 1].lines)
        for (const auto& [from, to] : region.PartsWithin(line)) {
          const PlanCurve& piece = pieces.emplace_back(line.Piece(from, to));
          if (std::fabs(gap.WayOf(piece.to) - gap.WayOf(piece.from)) < 0.4 * gap.length) continue;  // posts
          const double across = gap.AcrossOf(piece.PointAt(0.5));
          low = std::min(low, across), high = std::max(high, across);
        }
    if (low > high && !things_[sides[0].owner - 1].isThin) {  // a bay closes it farther out
      const auto& bay = things_[sides[0].owner - 1].lines;
      closings.insert(closings.end(), bay.begin(), bay.end());
      return;
    }
    const double across = std::clamp(low > high ? sides[0].across : (low + high) / 2, gap.low, gap.high);
    closings.push_back(LineAcross(gap, across));
    // Leaves hang beside walls that are single lines, as far as their frames are deep.
    if (isSingle && things_[sides[0].owner - 1].hasDoor && std::fabs(across) > touch_ / 10)
      for (const double way : {0.0, gap.length})
        closings.push_back(PlanCurve::Line(gap.At(way, 0), gap.At(way, across)));
    // Lines that all but lie on it would cross it somewhere.
    std::copy_if(pieces.begin(), pieces.end(), std::back_inserter(closings), [&](const PlanCurve& piece) {
      const auto isBeside = [&](double part) {
        return std::fabs(gap.AcrossOf(piece.PointAt(part)) - across) > touch_ / 10;
      };
      return isBeside(0) || isBeside(0.5) || isBeside(1);
    });
  }

  // Glass and doors close also between walls that run on past them.
  void CloseBetweenWalls() {
    std::vector<Strip> gaps;
    for (const Thing& thing : things_) {
      const auto isAlike = [&](size_t owner) {
        return owner != kWalls &&
               (thing.isThin ? things_[owner - 1].isThin : !things_[owner - 1].strips.empty());
      };
      for (Strip gap : WaysFromWalls(thing)) {
        const double own = gap.length + 0.1 * metre_;
        gap.length = plan_.FilledLength(gap.Grown(0, 0.1 * metre_), isAlike);
        const auto wall = NextWall(gap);
        if (wall) gap.length = *wall;
        if (gap.length < kShortest * metre_) continue;
        const bool isGlass = thing.isThin || (wall && gap.length < own && EndsWalls(gap));
        if ((wall && IsInWall(gap)) || (thing.isThin && thing.hasDoor) || (isGlass && !HasWallAlong(gap)))
          (wall ? gaps : open_).push_back(gap);
      }
    }
    for (const Strip& gap : gaps)
      if (std::none_of(gaps.begin(), gaps.end(), [&](const Strip& other) { return IsBefore(gap, other); }))
        Close(gap);
  }
  // Along the thing, from each wall that it meets, to both sides.
  std::vector<Strip> WaysFromWalls(const Thing& thing) const {
    std::vector<Strip> ways;
    for (const Strip& strip : thing.strips) {
      const Strip around = strip.Grown(0.1 * metre_, touch_);
      for (const auto& [from, to] : plan_.Touched(around, kWalls)) {
        ways.push_back({around.At(to, 0), strip.along, strip.length, strip.low, strip.high});
        ways.push_back({around.At(from, 0), -strip.along, strip.length, -strip.high, -strip.low});
      }
    }
    return ways;
  }
  // A face of the wall goes on at both ends, and what stands there does so between jambs, not before them.
  bool IsInWall(const Strip& gap) const {
    const double middle = (gap.low + gap.high) / 2, reach = 0.05 * metre_;
    const auto hasJamb = [&](double way) {
      return !plan_.Touched({gap.At(way - reach, middle), gap.along, 2 * reach, 0, 0}, kWalls).empty();
    };
    return RunsBack(gap.At(0, gap.low), gap.along) && RunsBack(gap.At(gap.length, gap.low), -gap.along) &&
           hasJamb(0) && hasJamb(gap.length);
  }
  // The walls beside thick windows and bays that are as wide as the room end there.
  bool EndsWalls(const Strip& gap) const {
    const auto isFree = [&](double across) {
      return WallsAt(gap.At(0, across)).empty() && WallsAt(gap.At(gap.length, across)).empty();
    };
    return isFree(gap.low - 2 * touch_) || isFree(gap.high + 2 * touch_);
  }
  // Shelves, curtains and handrails have a wall or a closed opening beside them, between the same walls.
  bool HasWallAlong(const Strip& gap) const {
    const auto isAcross = [&](double way, double across) {  // eaves run on past the walls
      const auto walls = WallsAt(gap.At(way, across));
      return std::any_of(walls.begin(), walls.end(), [&](const PlanCurve* wall) {
        return std::fabs(wall->DirectionAt(0).dotProduct(gap.along)) < 0.5;
      });
    };
    const auto isAlong = [&](double low, double high) {
      double covered = 0, reached = 0;
      for (const auto& line : plan_.LinesAlong({gap.start, gap.along, gap.length, low, high}, AreWalls))
        if ((line.first > -touch_ || isAcross(0, line.across)) &&
            (line.last < gap.length + touch_ || isAcross(gap.length, line.across))) {
          const double last = std::min(line.last, gap.length);
          covered += std::max(0.0, last - std::max(line.first, reached));
          reached = std::max(reached, last);
        }
      return covered > gap.length / 2;
    };
    return isAlong(gap.high - touch_, gap.high + kBeside * metre_) ||
           isAlong(gap.low - kBeside * metre_, gap.low + touch_);
  }
  // Seen from the point, the other one stands behind it.
  bool IsBefore(const Strip& gap, const Strip& other) const {
    const AcGePoint3d middle = MiddleOf(gap);
    const double way = other.WayOf(middle), place = gap.AcrossOf(MiddleOf(other));
    const double own = gap.AcrossOf(middle), side = own - gap.AcrossOf(point_);
    const bool isAmid = place > gap.low - touch_ && place < gap.high + touch_;  // as doors are in partitions
    return way >= 0 && way <= other.length && !isAmid && std::fabs(place - own) < kBeside * metre_ &&
           std::fabs(side + place - own) > std::fabs(side);
  }
  static AcGePoint3d MiddleOf(const Strip& strip) {
    return strip.At(strip.length / 2, (strip.low + strip.high) / 2);
  }

  // Where two walls go on until they meet, windows run round the corner.
  void CloseCorners() {
    for (const Strip& a : open_)
      if (std::any_of(open_.begin(), open_.end(),
                      [&](const Strip& b) { return Reaches(a, b) && Reaches(b, a); }))
        Close(a);
  }
  static bool Reaches(const Strip& a, const Strip& b) {
    const AcGePoint3d end = a.At(a.length, (a.low + a.high) / 2);
    return std::fabs(a.along.dotProduct(b.along)) < 0.5 &&
           std::fabs(b.AcrossOf(end) - (b.low + b.high) / 2) <= b.Width();
  }

  // Last, as leaves are as long as their gaps, however they are drawn and wherever they stand. What closes a
  // gap closes no other, else doors would close narrow corridors.
  void CloseByLeaves() {
    for (auto [gap, isSingle] : jambs_) {
      if (isSingle) gap.low = gap.high = 0;
      gap.length = kWidestDoor * metre_;
      const auto wall = isSingle ? NextWall(gap) : EndOf(gap);
      if (!wall) continue;
      gap.length = *wall;
      const Strip back{gap.At(gap.length, 0), -gap.along, gap.length, -gap.high, -gap.low};
      const double middle = (gap.low + gap.high) / 2;
      if (HasDoor(gap) || HasDoor(back))
        (isSingle ? closings_.inSingleLines : closings_.inWalls).push_back(LineAcross(gap, middle));
    }
  }
  // Leaves are hinged where the gap starts.
  bool HasDoor(const Strip& gap) const {
    const auto owners = plan_.OwnersIn(gap.Grown(0.5 * metre_, 0.5 * metre_));
    return std::any_of(owners.begin(), owners.end(), [&](size_t owner) {
      return owner != kWalls && !closers_.count(owner) &&
             HasLeaf(things_[owner - 1], gap, plan_, kWalls, metre_);
    });
  }

  static constexpr double kThickest = 0.25;  // metres, of glass and doors
  static constexpr double kWidestDoor = 3.5;
  static constexpr double kShortest = 0.25;  // of gaps
  static constexpr double kNarrowestBay = 2, kWidestBay = 3.6, kShortestBay = 4.2;
  static constexpr double kBeside = 1.1;  // of things before others: passages are wider
  const std::vector<Thing>& things_;
  const AcGePoint3d point_;
  const double metre_, touch_ = 0.01 * metre_;
  PlanLines plan_{metre_};
  std::vector<Strip> open_;     // ways on from walls that meet no other
  std::vector<WallEnd> jambs_;  // that no gap was closed from
  std::set<size_t> closers_;    // things that close one
  Closings closings_;
};

}  // namespace

Closings CloseGaps(const std::vector<PlanCurve>& walls, const std::vector<Thing>& things,
                   const AcGePoint3d& point, double metre) {
  if (things.empty()) return {};
  return Gaps(walls, things, point, metre).Found();
}
