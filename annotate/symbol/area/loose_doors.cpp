// Tells doors from quarter-round rooms, counters and trays, whose lines go on at their corners.
#include "annotate/symbol/area/loose_doors.h"

#include <algorithm>
#include <numbers>
#include <set>

#include "annotate/symbol/area/plan_lines.h"
#include "platform/host/finding/hit_tests.h"

using Curves = std::vector<PlanCurve>;

namespace {

class LooseDoors {
 public:
  LooseDoors(const Curves& lines, double metre) : lines_(lines), metre_(metre) {
    for (size_t i = 0; i < lines.size(); i++) plan_.Add({lines[i]}, i);
  }

  static bool IsSwing(const PlanCurve& arc, double metre) {
    const double turn = std::fabs(arc.sweep) * 180 / std::numbers::pi;
    return turn > 25 && turn < 97 && arc.radius > 0.2 * metre && arc.radius < 3.5 * metre;
  }
  struct Door {
    std::set<size_t> lines;  // empty: there is none
    Curves shape;            // its swing, and one line for the leaf, however thick it is drawn
  };
  // That swings along the arc.
  Door DoorAt(size_t swing) const {
    const PlanCurve& arc = lines_[swing];
    const PlanCurve ways[] = {PlanCurve::Line(arc.centre, arc.from), PlanCurve::Line(arc.centre, arc.to)};
    for (const int open : {0, 1}) {
      const PlanCurve &way = ways[open], &shut = ways[1 - open];
      std::set<size_t> door = LeafAlong(way);
      if (door.empty()) continue;
      const auto isNearer = [&](size_t a, size_t b) {
        return DistanceTo(lines_[a], way.PointAt(0.5)) < DistanceTo(lines_[b], way.PointAt(0.5));
      };
      const size_t leaf = *std::min_element(door.begin(), door.end(), isNearer);
      door.insert(swing);
      const bool hasThreshold = !LinesAlong(shut, 0.1, door).empty();  // or it is a wall; frames are shorter
      const bool isWide = arc.radius > kWidestLeaf * metre_ + reach_;  // as terraces before garages are
      if (EndsFree(way, door) &&
          (!hasThreshold || (!isWide && HasJamb(shut, shut.from, door) && HasJamb(shut, shut.to, door))))
        return {door, {lines_[leaf], arc}};
    }
    return {};
  }

 private:
  // Lines as long as the way from the hinge; thick leaves have two, and short ones between these.
  std::set<size_t> LeafAlong(const PlanCurve& way) const {
    std::vector<AcGePoint3d> tips{way.to}, corners;
    const auto near = Near(way);
    for (const size_t i : near)
      if (const PlanCurve& line = lines_[i]; line.Length() < beside_ && EndsAt(line, way.to))
        tips.insert(tips.end(), {line.from, line.to});
    std::set<size_t> leaf;
    for (const size_t i : LinesAlong(way, 0.8, {})) {
      const PlanCurve& line = lines_[i];
      const bool reachesTip =
          std::any_of(tips.begin(), tips.end(), [&](const AcGePoint3d& end) { return EndsAt(line, end); });
      if (!reachesTip || !IsNear(way, line.from) || !IsNear(way, line.to)) continue;
      leaf.insert(i);
      corners.insert(corners.end(), {line.from, line.to});
    }
    const auto isCorner = [&](const AcGePoint3d& end) {
      return std::any_of(corners.begin(), corners.end(), [&](const AcGePoint3d& corner) {
        return PlanDistance(end, corner) < 0.01 * metre_;
      });
    };
    for (const size_t i : near)
      if (lines_[i].sweep == 0 && isCorner(lines_[i].from) && isCorner(lines_[i].to)) leaf.insert(i);
    return leaf;
  }
  // Nothing but the door ends at the leaf's tip, or stands across.
  bool EndsFree(const PlanCurve& leaf, const std::set<size_t>& door) const {
    const auto near = Near(leaf);
    return std::none_of(near.begin(), near.end(), [&](size_t i) {
      return !door.count(i) && (EndsAt(lines_[i], leaf.to) || StandsAcross(lines_[i], leaf, leaf.to));
    });
  }
  // Or the other leaf comes there. Round beds and terraces go on from their corners, but seldom from both.
  bool HasJamb(const PlanCurve& shut, const AcGePoint3d& end, const std::set<size_t>& door) const {
    const auto near = Near(shut);
    return std::any_of(near.begin(), near.end(), [&](size_t i) {
      const PlanCurve& line = lines_[i];
      const bool isOtherSwing = line.sweep != 0 && EndsAt(line, end) && !IsNear(shut, line.centre);
      return !door.count(i) && (isOtherSwing || StandsAcross(line, shut, end));
    });
  }

  std::set<size_t> Near(const PlanCurve& way) const {
    return plan_.OwnersIn(Strip{way.from, way.DirectionAt(0), way.Length(), 0, 0}.Grown(beside_, beside_));
  }
  // That cover more than a part of the way, but not the door's own; they may run on.
  std::set<size_t> LinesAlong(const PlanCurve& way, double part, const std::set<size_t>& door) const {
    std::set<size_t> found;
    for (const size_t i : Near(way)) {
      const PlanCurve& line = lines_[i];
      const double from = way.PartAt(line.from), to = way.PartAt(line.to);
      if (!door.count(i) && line.sweep == 0 && std::fabs(to - from) > part &&
          IsNear(line, way.PointAt(from)) && IsNear(line, way.PointAt(to)))
        found.insert(i);
    }
    return found;
  }
  bool StandsAcross(const PlanCurve& line, const PlanCurve& way, const AcGePoint3d& end) const {
    return line.sweep == 0 && std::fabs(line.DirectionAt(0).dotProduct(way.DirectionAt(0))) < 0.99 &&
           DistanceTo(line, end) < reach_;
  }
  bool EndsAt(const PlanCurve& line, const AcGePoint3d& tip) const {
    return std::min(PlanDistance(line.from, tip), PlanDistance(line.to, tip)) < reach_;
  }
  bool IsNear(const PlanCurve& line, const AcGePoint3d& place) const {
    return DistanceTo(line, place) < beside_;
  }
  static double DistanceTo(const PlanCurve& line, const AcGePoint3d& place) {
    return PlanDistance(line.NearestTo(place), place);
  }

  const Curves& lines_;
  const double metre_, beside_ = 0.08 * metre_, reach_ = 0.051 * metre_;
  PlanLines plan_{metre_};
};

}  // namespace

std::vector<Curves> TakeDoors(Curves& lines, double metre) {
  const auto isSwing = [&](const PlanCurve& line) { return LooseDoors::IsSwing(line, metre); };
  if (std::none_of(lines.begin(), lines.end(), isSwing)) return {};
  const LooseDoors found(lines, metre);
  std::vector<Curves> doors;
  std::set<size_t> taken;
  for (size_t i = 0; i < lines.size(); i++) {
    if (!isSwing(lines[i])) continue;
    const LooseDoors::Door door = found.DoorAt(i);
    if (door.lines.empty()) continue;
    doors.push_back(door.shape);
    taken.insert(door.lines.begin(), door.lines.end());
  }
  Curves rest;
  for (size_t i = 0; i < lines.size(); i++)
    if (!taken.count(i)) rest.push_back(lines[i]);
  lines = std::move(rest);
  return doors;
}
