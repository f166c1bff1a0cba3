// Decides for each block once whether it bounds anything.
#include "annotate/symbol/area/room.h"

#include <algorithm>
#include <optional>

#include "annotate/symbol/area/closed_door.h"
#include "annotate/symbol/area/gaps.h"
#include "platform/host/finding/hit_tests.h"
#include "platform/kernel/services/scale.h"

namespace {

using Curves = std::vector<PlanCurve>;

// More than half of the lines run in two directions square to each other, as those of buildings do. Those of
// trees run all ways.
bool AreSquare(const Curves& curves) {
  const PlanCurve* longest = &curves[0];
  for (const PlanCurve& curve : curves)
    if (curve.sweep == 0 && (longest->sweep != 0 || curve.Length() > longest->Length())) longest = &curve;
  double square = 0;
  for (const PlanCurve& curve : curves) {
    const double turn = std::fabs(curve.DirectionAt(0).dotProduct(longest->DirectionAt(0)));
    if (curve.sweep == 0 && (turn < 0.01 || turn > 0.9999)) square += curve.Length();
  }
  return square > LengthOf(curves) / 2;
}

// What stands in a plan, and which of it bounds areas.
class Plan {
 public:
  // leastHouse: m², of blocks that bound areas by their size.
  Plan(const Curves& lines, const std::vector<StandingBlock>& blocks, double leastHouse)
      : leastHouse_(leastHouse * metre_ * metre_) {
    parts_.push_back({kWall, lines, blocks.empty() ? std::vector<Crossing>() : LinesOf(lines)});
    for (const StandingBlock& block : blocks) parts_.push_back(PartOf(block));
    std::vector<Gaps::Curve> curves;
    for (size_t i = 0; i < parts_.size(); i++) {
      const auto& [kind, own, crossings] = parts_[i];
      // Short sides of a window hold nothing that stands beside it.
      for (const PlanCurve& curve : kind == kWindow ? Curves{crossings[0].line, crossings[1].line} : own)
        curves.push_back({curve, i});
    }
    gaps_.emplace(std::move(curves), metre_);
    FindBuildings();
    FindWindows();
  }

  Curves Bounds(double largestMark) const {
    Curves bounds;
    for (const Part& part : parts_)
      if (part.kind != kThing)
        std::remove_copy_if(
            part.curves.begin(), part.curves.end(), std::back_inserter(bounds),
            [&](const PlanCurve& curve) { return curve.radius <= largestMark && IsMark(curve); });
    return bounds;
  }

 private:
  static constexpr double kThickest = 0.5;  // metres, of walls and windows
  enum Kind { kWall, kDoor, kWindow, kThing };
  struct Part {
    Kind kind;
    Curves curves;
    std::vector<Crossing> crossings;  // with which it may close gaps
  };

  // At first sight: a thin block may be no window, and a thing may be the walls of a building.
  Part PartOf(const StandingBlock& block) const {
    const auto& [a, b, c, d] = block.corners;
    const double width = PlanDistance(a, b), depth = PlanDistance(b, c), thickness = std::min(width, depth);
    const auto [closed, swept] = CloseLeaves(block.curves, metre_);
    if (width * depth <= 2 * swept) return {kDoor, closed, LinesOf(closed)};
    if (block.isColumn || (width * depth > leastHouse_ && IsHouse(block))) return {kWall, block.curves, {}};
    Curves sides{PlanCurve::Line(a, b), PlanCurve::Line(d, c), PlanCurve::Line(b, c), PlanCurve::Line(a, d)};
    if (thickness > kThickest * metre_) {
      std::vector<Crossing> crossings = LinesIn(block, sides, 0.7), own;
      if (swept > 0)
        own = LinesOf(closed);  // may be doors of a whole plan, which is as deep as that
      else if (AreSquare(closed))
        own = LinesIn(block, closed, 0.7);
      crossings.insert(crossings.end(), own.begin(), own.end());
      return {kThing, block.curves, crossings};
    }
    const size_t longSide = width > depth ? 0 : 2;
    return {kWindow, block.curves, LinesAlong(block, sides[longSide], sides[longSide + 1])};
  }
  // Sills and shutters may be wider than the window, and frames reach into the wall: its other lines tell,
  // too.
  std::vector<Crossing> LinesAlong(const StandingBlock& block, const PlanCurve& side,
                                   const PlanCurve& other) const {
    const AcGeVector3d half = (other.from - side.from) / 2;
    Curves lines{side, other, PlanCurve::Line(side.from + half, side.to + half)};
    std::copy_if(
        block.curves.begin(), block.curves.end(), std::back_inserter(lines), [&](const PlanCurve& curve) {
          return curve.sweep == 0 && std::fabs(curve.DirectionAt(0).dotProduct(side.DirectionAt(0))) > 0.99;
        });
    return LinesIn(block, lines, 0);
  }
  // Cupboards and worktops run from wall to wall, too, but along another one: that is nearer than this
  // (metres), or close behind them.
  std::vector<Crossing> LinesIn(const StandingBlock& block, const Curves& lines, double free) const {
    std::vector<Crossing> crossings;
    for (const PlanCurve& line : lines) {
      const AcGeVector3d along = line.DirectionAt(0).perpVector();
      Crossing crossing{line, free * metre_, free * metre_};
      for (const AcGePoint3d& corner : block.corners) {
        const double place = along.dotProduct(corner - line.from);
        crossing.left = std::max(crossing.left, place + 0.04 * metre_);
        crossing.right = std::max(crossing.right, 0.04 * metre_ - place);
      }
      crossings.push_back(crossing);
    }
    return crossings;
  }
  std::vector<Crossing> LinesOf(const Curves& curves) const {
    std::vector<Crossing> lines;
    for (const PlanCurve& curve : curves) lines.push_back({curve, 0.7 * metre_, 0.7 * metre_});
    return lines;
  }
  // Lines of tiles stick out of their outline.
  bool IsHouse(const StandingBlock& block) const {
    const auto sizeOf = [](const Curves& curves) {
      AcDbExtents box;
      for (const PlanCurve& curve : curves) box.addPoint(curve.from), box.addPoint(curve.to);
      return box.minPoint().distanceTo(box.maxPoint());
    };
    const double whole = sizeOf(block.curves) - 0.01 * metre_;
    const auto outlines = OutlinesOf(block.curves);
    return std::any_of(outlines.begin(), outlines.end(), [&](const Outline& outline) {
      return -SignedArea(outline) > leastHouse_ && AreSquare(outline) && sizeOf(outline) > whole;
    });
  }

  // In buildings stands a door or window that stands in no other wall.
  void FindBuildings() {
    for (size_t i = 0; i < parts_.size(); i++) {
      if (parts_[i].kind == kThing) continue;  // a cooker between cupboards makes no building of them
      for (const Crossing& crossing : parts_[i].crossings)
        for (const Gaps::Curve* near : gaps_->At(crossing.line.from)) {
          Part& other = parts_[near->owner];
          if (near->owner != i && other.kind == kThing &&
              ClosesGap(crossing, [&](size_t part) { return part == near->owner; }) &&
              AreSquare(other.curves) && !ClosesGap(crossing, isWall_))
            other.kind = kWall;
        }
    }
  }
  // It is as wide as a door or window at least, and ends of walls hold it. Hedges across a lawn close no gap.
  bool ClosesGap(const Crossing& crossing, const Gaps::IsWall& isWall) const {
    return gaps_->IsClosedBy(crossing, std::max(0.4 * metre_, crossing.line.Length() / 2), kThickest * metre_,
                             isWall);
  }

  // Thin blocks may hold each other, side by side. Then thicker ones: bays, or a window with a door beside
  // it.
  void FindWindows() {
    for (bool isDone = false; !isDone;) {
      isDone = true;
      for (size_t i = 0; i < parts_.size(); i++)
        if (parts_[i].kind == kWindow && !IsWindow(i)) {
          parts_[i] = {kThing, {}, {}};
          isDone = false;
        }
    }
    for (Part& part : parts_) {
      const auto closesGap = [&](const Crossing& line) { return ClosesOpenGap(line); };
      if (part.kind == kThing && !part.crossings.empty() &&
          (std::any_of(part.crossings.begin(), part.crossings.end(), closesGap) || IsAtCorner(part)))
        part = {kDoor, CloseLeaves(part.curves, metre_).curves, {}};
    }
  }
  // Windows round a corner of the house reach from wall to wall only askew. What fills a niche does so, too,
  // but along walls.
  bool IsAtCorner(const Part& thing) const {
    const auto sides = thing.crossings.begin();
    const PlanCurve &ab = sides[0].line, &dc = sides[1].line;
    return (ClosesGap({PlanCurve::Line(ab.from, dc.to), 0, 0}, isWall_) ||
            ClosesGap({PlanCurve::Line(ab.to, dc.from), 0, 0}, isWall_)) &&
           AreSquare(thing.curves) && std::none_of(sides, sides + 4, [&](const Crossing& side) {
             return gaps_->HasWallAlong(side, isWall_);
           });
  }
  bool IsWindow(size_t i) const {
    const auto isNext = [&](size_t part) { return part != i && parts_[part].kind != kThing; };
    const auto& lines = parts_[i].crossings;
    return std::any_of(lines.begin(), lines.end(), [&](const Crossing& line) {
      return gaps_->IsClosedBy(line, line.line.Length() / 2, HUGE_VAL, isNext);
    });
  }
  bool ClosesOpenGap(const Crossing& line) const {
    const auto isBound = [&](size_t part) { return parts_[part].kind != kThing; };
    return ClosesGap(line, isWall_) && !gaps_->HasWallAlong(line, isBound);
  }

  // Small circles show where the corners of a boundary lie.
  bool IsMark(const PlanCurve& circle) const {
    if (std::fabs(circle.sweep) < 6.28) return false;
    const auto isCentre = [&](const AcGePoint3d& end) {
      return PlanDistance(end, circle.centre) < circle.radius / 100;
    };
    const auto near = gaps_->At(circle.centre);
    return std::any_of(near.begin(), near.end(), [&](const Gaps::Curve* line) {
      return isCentre(line->curve.from) || isCentre(line->curve.to);
    });
  }

  const double metre_ = FromMillimetres(1000), leastHouse_;
  const Gaps::IsWall isWall_ = [this](size_t part) { return parts_[part].kind == kWall; };
  std::vector<Part> parts_;
  std::optional<Gaps> gaps_;
};

}  // namespace

std::vector<Outline> TraceRoom(const std::vector<PlanCurve>& lines, const std::vector<StandingBlock>& blocks,
                               double largestMark, const AcGePoint3d& point) {
  // Carpets, stages and buses are smaller than the first; a room may be one block.
  for (const double leastHouse : {30, 15}) {
    const auto outlines = TraceRegion(Plan(lines, blocks, leastHouse).Bounds(largestMark), point);
    if (!outlines.empty()) return outlines;
  }
  Curves all = lines;
  for (const StandingBlock& block : blocks) all.insert(all.end(), block.curves.begin(), block.curves.end());
  return TraceRegion(all, point);
}
