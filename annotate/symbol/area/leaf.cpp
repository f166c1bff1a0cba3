// Tells leaves from mirrors, trays, wardrobes and stairs, which may be as long.
#include "annotate/symbol/area/leaf.h"

#include <algorithm>

#include "platform/host/finding/hit_tests.h"

namespace {

class Leaves {
 public:
  Leaves(const Thing& thing, const Strip& gap, const PlanLines& plan, size_t walls, double metre)
      : thing_(thing), gap_(gap), plan_(plan), walls_(walls), metre_(metre) {
    const Strip whole = StripRound(thing.points, gap.along);
    const double first = gap.WayOf(whole.start), last = first + whole.length;
    beginsAtJamb_ = first > -touch_;
    isAsWide_ = beginsAtJamb_ && std::fabs(last - gap.length) < touch_;
    const Strip pocket = gap.Grown(gap.length, -touch_ / 10);
    isInPocket_ = std::all_of(thing.points.begin(), thing.points.end(),
                              [&](const AcGePoint3d& point) { return pocket.Holds(point); });
  }

  // Hinged where the line starts.
  bool Has(const PlanCurve& line) const {
    const double off = std::fabs(line.Length() - gap_.length);
    const bool isAlong = std::fabs(line.DirectionAt(0).dotProduct(gap_.along)) > 0.99;
    const bool isHinged = IsAtJamb(line.from, frame_);
    if (off > frame_ || !(isHinged || (isAlong && isInPocket_))) return false;
    if (!isAlong && gap_.Width() == 0) return false;  // single lines end in furniture, too
    const bool isBare = StripRound(thing_.points, line.DirectionAt(0)).Width() < 0.1 * metre_;
    if (isBare) return off < 3 * touch_ && (isAlong ? isInPocket_ : StandsOpen(line));
    return isHinged && isAsWide_ && (isAlong ? IsShut(line) : SwingsShut(line));
  }

 private:
  bool IsAtJamb(const AcGePoint3d& hinge, double reach) const {
    return Strip{gap_.start, gap_.along, 0, gap_.low, gap_.high}.Grown(reach, reach).Holds(hinge);
  }
  // Without frame and arc. Mirrors and radiators lie on a wall, screens of showers end at one; leaves that
  // stand open there look the same.
  bool StandsOpen(const PlanCurve& leaf) const {
    const Strip beside{leaf.from, leaf.DirectionAt(0), leaf.Length(), 0, 0};
    const auto isWall = [&](size_t owner) { return owner == walls_; };
    return beginsAtJamb_ && IsAtJamb(leaf.from, 3 * touch_) &&
           plan_.LinesAlong(beside.Grown(-2 * touch_, 6 * touch_), isWall).empty() &&
           plan_.Touched({leaf.to, leaf.DirectionAt(0), 3 * touch_, -3 * touch_, 3 * touch_}, walls_).empty();
  }
  // In its frame, which fills the wall. Steps may begin before it.
  bool IsShut(const PlanCurve& leaf) const {
    return Closes(thing_, gap_, metre_) && gap_.Grown(frame_, touch_).Holds(leaf.from);
  }
  // An arc or chord leads from its end to the next wall. Of rectangles a side does.
  bool SwingsShut(const PlanCurve& leaf) const {
    const AcGePoint3d corner = leaf.to + gap_.along * gap_.length;
    return std::none_of(thing_.points.begin(), thing_.points.end(),
                        [&](const AcGePoint3d& point) { return PlanDistance(point, corner) < frame_; });
  }

  const Thing& thing_;
  const Strip& gap_;
  const PlanLines& plan_;
  const size_t walls_;
  const double metre_, touch_ = 0.01 * metre_, frame_ = 0.11 * metre_;
  bool beginsAtJamb_, isAsWide_;
  bool isInPocket_;  // where leaves slide: within the wall. Mirrors and curtains hang before it
};

}  // namespace

bool HasLeaf(const Thing& thing, const Strip& gap, const PlanLines& plan, size_t walls, double metre) {
  if (thing.length > 3 * gap.length) return false;  // sliding doors reach as far beyond it at most
  const Leaves leaves(thing, gap, plan, walls, metre);
  const auto isLeaf = [&](const PlanCurve& line) {
    return line.sweep == 0 && (leaves.Has(line) || leaves.Has(PlanCurve::Line(line.to, line.from)));
  };
  return std::any_of(thing.lines.begin(), thing.lines.end(), isLeaf) ||
         std::any_of(thing.leaves.begin(), thing.leaves.end(), isLeaf);
}
