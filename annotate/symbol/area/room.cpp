// Tells walls from what stands between them.
#include "annotate/symbol/area/room.h"

#include <algorithm>
#include <set>
#include <tuple>

#include "annotate/symbol/area/gaps.h"
#include "annotate/symbol/area/loose_doors.h"
#include "platform/host/finding/hit_tests.h"
#include "platform/kernel/services/scale.h"

using Curves = std::vector<PlanCurve>;

static void Append(Curves& curves, const Curves& more) {
  curves.insert(curves.end(), more.begin(), more.end());
}

// Walls may be drawn in a block. Their faces run on beyond both ends of doors and windows: of plain ones, and
// of those in other blocks, which may stand amid the wall.
static std::set<size_t> WallsAmong(const std::vector<Thing>& things, const Curves& lines, double metre) {
  const double touch = 0.01 * metre;
  PlanLines faces(metre), glass(metre);
  for (size_t i = 0; i < things.size(); i++) {
    if (things[i].strips.empty()) faces.Add(things[i].lines, i);
    for (const Strip& strip : things[i].strips)
      glass.Add({PlanCurve::Line(strip.At(0, strip.low), strip.At(strip.length, strip.low))}, i);
  }
  const size_t loose = things.size();
  faces.Add(lines, loose);
  const auto isAny = [](size_t) { return true; };
  std::set<size_t> found;
  const auto findBeside = [&](const Strip& opening) {
    std::set<size_t> before;
    const auto beside = faces.LinesAlong(opening.Grown(touch, 0), isAny);
    for (const auto& face : beside)
      if (face.last < 2 * touch) before.insert(face.owner);
    std::set<size_t> walls;
    for (const auto& face : beside)
      if (face.first > opening.length && before.count(face.owner)) walls.insert(face.owner);
    if (!walls.count(loose)) found.merge(walls);  // else there may be cupboards beside the window
  };
  for (const Thing& thing : things)
    for (const Strip& strip : thing.strips) {
      Strip row = strip.Grown(0, 0.2 * metre);  // windows may stand side by side
      row.length = std::max(strip.length, glass.FilledLength(row, isAny));
      findBeside(row);
    }
  for (const PlanCurve& line : lines)
    if (line.sweep == 0 && line.Length() > 0.25 * metre)
      findBeside({line.from, line.DirectionAt(0), line.Length(), -touch, touch});
  return found;
}

// More than half of the lines run in two directions square to each other, as those of buildings do. Those of
// trees run all ways; of an octagon it is half, or a little more.
static bool AreSquare(const Curves& curves) {
  const AcGeVector3d along = DirectionOf(curves);
  double square = 0;
  for (const PlanCurve& curve : curves) {
    const double turn = std::fabs(curve.DirectionAt(0).dotProduct(along));
    if (curve.sweep == 0 && (turn < 0.01 || turn > 0.9999)) square += curve.Length();
  }
  return square > 0.52 * LengthOf(curves);
}

static double SizeOf(const StandingBlock& block) {
  return PlanDistance(block.corners[0], block.corners[1]) * PlanDistance(block.corners[1], block.corners[2]);
}

static constexpr size_t kWalls = 0, kOpenings = 1, kOwnWalls = 2, kOwnGlass = 3;  // owners of lines

// Most of the outline has a second line beside it, as far away as walls are thick.
static bool HasWalls(const Outline& outline, const Curves& curves, double metre) {
  PlanLines lines(metre);
  lines.Add(curves, kWalls);
  double walled = 0;
  for (const PlanCurve& side : outline) {
    if (side.sweep != 0) continue;
    const Strip inside{side.from, side.DirectionAt(0), side.Length(), -0.41 * metre, -0.09 * metre};
    for (const auto& [from, to] : lines.Touched(inside, kWalls)) walled += to - from;
  }
  return walled > 0.7 * LengthOf(outline);
}

// Houses take up most of the boxes along their sides. Rows of bays and benches don't, nor do trees. Indoors
// only their walls tell them from furniture.
static bool IsHouse(const StandingBlock& block, bool isIndoors, double metre) {
  const std::vector<AcGePoint3d> points = PointsOn(block.curves);
  const auto outlines = OutlinesOf(block.curves);
  return std::any_of(outlines.begin(), outlines.end(), [&](const Outline& outline) {
    const Strip box = StripRound(points, DirectionOf(outline));
    return -SignedArea(outline) > box.length * box.Width() / 2 && AreSquare(outline) &&
           (!isIndoors || HasWalls(outline, block.curves, metre));
  });
}

// Small circles show where the corners of a boundary lie.
static Curves WithoutMarks(const Curves& walls, double largestMark, const PlanLines& plan) {
  Curves rest;
  std::copy_if(walls.begin(), walls.end(), std::back_inserter(rest), [&](const PlanCurve& circle) {
    return std::fabs(circle.sweep) < 6.28 || circle.radius > largestMark ||
           plan.Near(circle.centre, kWalls).empty();
  });
  return rest;
}

// From ends that miss another line by a hair to that line. Curves may consist of chords as short as a hair.
static Curves JoiningLines(const Curves& bounds, double hair, double metre) {
  constexpr double touching = 1e-4;  // so near ends are joined in any case
  const auto isBefore = [](const AcGePoint3d& a, const AcGePoint3d& b) {
    return std::tie(a.x, a.y) < std::tie(b.x, b.y);
  };
  std::set<AcGePoint3d, decltype(isBefore)> ends;
  PlanLines lines(metre);
  for (const PlanCurve& curve : bounds)
    if (curve.Length() > hair) lines.Add({curve}, kWalls), ends.insert({curve.from, curve.to});
  Curves found;
  for (const AcGePoint3d& end : ends) {
    const auto near = lines.Near(end, kWalls);
    // What an earlier end beside it joins needs no further line: twigs of a tree would all get lines to each
    // other.
    std::vector<AcGePoint3d> earlier;
    for (const PlanCurve* curve : near)
      for (const AcGePoint3d& other : {curve->from, curve->to})
        if (isBefore(other, end) && PlanDistance(other, end) <= hair) earlier.push_back(other);
    for (const PlanCurve* curve : near) {
      const AcGePoint3d nearest = curve->NearestTo(end);
      const double gap = PlanDistance(nearest, end);
      const bool isJoined = std::any_of(earlier.begin(), earlier.end(), [&](const AcGePoint3d& other) {
        return PlanDistance(curve->NearestTo(other), other) <= hair;
      });
      if (gap > touching && gap <= hair && !isJoined) found.push_back(PlanCurve::Line(end, nearest));
    }
  }
  return found;
}

namespace {

class Plan {
 public:
  Plan(const Curves& lines, const OwnWalls& own, const std::vector<StandingBlock>& blocks,
       double paperMillimetre, const AcGePoint3d& point)
      : own_(own), blocks_(blocks), point_(point) {
    Curves walls = lines;
    plan_.Add(own.walls, kOwnWalls);
    plan_.Add(own.glass, kOwnGlass);
    for (const StandingBlock& block : blocks) {
      things_.push_back(block.isColumn ? Thing() : ThingIn(block));
      if (block.isColumn) Append(walls, block.curves), plan_.Add(block.curves, kOwnWalls);
    }
    for (const size_t block : WallsAmong(things_, walls, metre_)) {
      Append(walls, blocks[block].curves);
      things_[block] = {};
    }
    for (const Curves& door : TakeDoors(walls, metre_)) {
      blocks_.push_back(LooseThing(door));
      things_.push_back(ThingIn(blocks_.back()));
    }
    const Closings closings = CloseGaps(walls, things_, point, metre_);
    plan_.Add(walls, kWalls);
    plan_.Add(closings.inWalls, kOpenings);
    bounds_ = WithoutMarks(walls, paperMillimetre, plan_);
    Append(bounds_, closings.inWalls);
    Append(bounds_, closings.inSingleLines);
    Append(bounds_, JoiningLines(bounds_, std::min(0.003 * metre_, 0.1 * paperMillimetre), metre_));
  }

  std::vector<Outline> Trace() {
    auto outlines = TraceRegion(bounds_, point_);
    if (blocks_.empty()) return outlines;
    if (outlines.empty()) {  // the room or plot may be a block
      for (size_t i = 0; i < blocks_.size(); i++)
        if (IsAround(i, kLarge)) Append(bounds_, blocks_[i].curves);
      outlines = TraceRegion(bounds_, point_);
    }
    if (outlines.empty()) {
      const auto balcony = HasSmallRail() ? TraceBalcony(kSmall) : outlines;
      return HasOpening(balcony) ? balcony : TraceWith([](size_t) { return true; });
    }
    const bool isSite = IsSite(outlines[0]);
    if (IsWithinOwnWalls(outlines[0])) return TraceWithHouses(isSite, true);
    if (HasOpening(outlines)) return isSite ? TraceWithHouses(false, false) : outlines;
    for (const double least : {kLarge, kSmall})
      if (const auto balcony = TraceBalcony(least); HasOpening(balcony)) return balcony;
    return TraceWithHouses(isSite, false);
  }

 private:
  Thing ThingIn(const StandingBlock& block) const {
    const AcGeVector3d width = block.corners[1] - block.corners[0],
                       depth = block.corners[3] - block.corners[0];
    const AcGeVector3d axis = (width.length() > depth.length() ? width : depth).normal();  // one may be 0
    return ThingOf(block.curves, axis, metre_);
  }

  using Test = std::function<bool(size_t block)>;
  std::vector<Outline> TraceWith(const Test& test) const {
    Curves all = bounds_;
    for (size_t i = 0; i < blocks_.size(); i++)
      if (test(i)) Append(all, BoundsOf(i));
    return TraceRegion(all, point_);
  }
  // Doors may open onto balconies and yards, where their swing bounds nothing.
  Curves BoundsOf(size_t block) const {
    const Thing& thing = things_[block];
    const bool isDoor = !thing.leaves.empty() && !thing.strips.empty();  // else a house with doors
    if (!isDoor || IsRoundRail(thing)) return blocks_[block].curves;
    Curves bounds = thing.lines;
    if (!IsClosed(thing)) Append(bounds, thing.leaves);
    return bounds;
  }
  // The opening that the door stands in is closed already.
  bool IsClosed(const Thing& door) const {
    const double architrave = 0.1 * metre_;  // beside the opening
    return std::any_of(door.strips.begin(), door.strips.end(), [&](const Strip& strip) {
      const auto closings =
          plan_.LinesAlong(strip.Grown(0, touch_), [](size_t owner) { return owner == kOpenings; });
      return std::any_of(closings.begin(), closings.end(), [&](const PlanLines::Along& closing) {
        return closing.first < architrave && closing.last > strip.length - architrave;
      });
    });
  }
  // It looks like a door whose leaf runs along the wall, or along glass there; or its other side does, past
  // an opening, and is longer than leaves are wide. Leaves that swing half round have two shut places.
  bool IsRoundRail(const Thing& thing) const {
    if (thing.shut.size() > thing.leaves.size()) return false;
    const auto runsAlongWall = [&](const PlanCurve& leaf) {
      const AcGePoint3d middle = leaf.PointAt(0.5);  // hinges of doors may lie deep between the jambs
      const Strip half{middle, leaf.DirectionAt(0), leaf.Length() / 2, -touch_, touch_};
      return !plan_.LinesAlong(half.Grown(-2 * touch_, 0), [](size_t) { return true; }).empty();
    };
    const auto passesOpening = [&](const PlanCurve& side) {
      const Strip strip{side.from, side.DirectionAt(0), side.Length(), -touch_, touch_};
      const double lap = 0.25 * metre_;  // of shelter and barn doors beside the opening
      const auto isAmid = [&](double way) { return way > lap && way < strip.length - lap; };
      const auto walls = plan_.LinesAlong(strip, [](size_t owner) { return owner == kWalls; });
      return strip.length > kWidestLeaf * metre_ &&
             std::any_of(walls.begin(), walls.end(), [&](const PlanLines::Along& wall) {
               return isAmid(wall.first) || isAmid(wall.last);
             });
    };
    return std::any_of(thing.leaves.begin(), thing.leaves.end(), runsAlongWall) ||
           std::any_of(thing.shut.begin(), thing.shut.end(), passesOpening);
  }
  // Its rail, in one block or several, closes it together with the wall, which has a door.
  std::vector<Outline> TraceBalcony(double least) const {
    return TraceWith([&](size_t block) {
      return things_[block].isThin || (IsAround(block, least) && AreSquare(blocks_[block].curves));
    });
  }
  // Without one, fences and planters in thin pieces would close a balcony where there is a garden.
  bool HasSmallRail() const {
    for (size_t i = 0; i < blocks_.size(); i++)
      if (IsAround(i, kSmall) && !IsAround(i, kLarge)) return true;
    return false;
  }
  // Houses stand there, on sites also garages. What is smaller than a house may be a stage or a carpet.
  std::vector<Outline> TraceWithHouses(bool hasGarages, bool isIndoors) const {
    return TraceWith([&](size_t block) {
      const auto& [a, b, c, d] = blocks_[block].corners;
      return std::min(PlanDistance(a, b), PlanDistance(b, c)) > 2.8 * metre_ &&
             (hasGarages || SizeOf(blocks_[block]) > 30 * metre_ * metre_) &&
             IsHouse(blocks_[block], isIndoors && !blocks_[block].isZone, metre_);
    });
  }

  // Beds and tables may be as large as small balconies, and names have frames, too: these close by
  // themselves.
  bool IsAround(size_t block, double least) const {
    const auto& [a, b, c, d] = blocks_[block].corners;
    const double size = SizeOf(blocks_[block]) / (metre_ * metre_);
    return size > least && IsWithin(OutlineOf({a, b, c, d}), point_) &&
           (size > kLarge || TraceRegion(blocks_[block].curves, point_).empty());
  }
  bool LiesOn(const PlanCurve& side, size_t owner) const {
    return !plan_.Near(side.PointAt(0.5), owner).empty();
  }
  bool HasOpening(const std::vector<Outline>& outlines) const {
    return !outlines.empty() && std::any_of(outlines[0].begin(), outlines[0].end(),
                                            [&](const PlanCurve& side) { return LiesOn(side, kOpenings); });
  }
  // A room, however large: a fence makes it a garden.
  bool IsWithinOwnWalls(const Outline& outline) const {
    PlanLines sides(metre_);
    sides.Add(outline, kWalls);
    bool hasOpening = std::any_of(own_.openings.begin(), own_.openings.end(), [&](const AcGePoint3d& middle) {
      return !sides.Near(middle, kWalls).empty();
    });
    for (const PlanCurve& side : outline) {
      const bool isGlass = LiesOn(side, kOwnGlass);
      if (!isGlass && !LiesOn(side, kOwnWalls)) return false;
      hasOpening |= isGlass;
    }
    return hasOpening;
  }

  static constexpr double kLarge = 5, kSmall = 2;  // square metres, of rails
  const double metre_ = FromMillimetres(1000), touch_ = 0.01 * metre_;
  const OwnWalls& own_;
  std::vector<StandingBlock> blocks_;  // and loose doors
  const AcGePoint3d point_;
  std::vector<Thing> things_;  // one for each block; empty: it belongs to the walls
  PlanLines plan_{metre_};
  Curves bounds_;  // walls and openings
};

}  // namespace

StandingBlock LooseThing(const Curves& curves, bool isZone) {
  const auto box = StripRound(PointsOn(curves), DirectionOf(curves)).Corners();
  return {curves, {box[0], box[1], box[2], box[3]}, false, isZone};
}

std::vector<Outline> TraceRoom(const std::vector<PlanCurve>& lines, const OwnWalls& own,
                               const std::vector<StandingBlock>& blocks, double paperMillimetre,
                               const AcGePoint3d& point) {
  return Plan(lines, own, blocks, paperMillimetre, point).Trace();
}

bool IsSite(const Outline& outline) {
  const double metre = FromMillimetres(1000);
  return SignedArea(outline) > 400 * metre * metre;
}
