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
  // The lines of the door that swings along the arc; empty: none does.
  std::set<size_t> DoorAt(size_t swing) const {
    const PlanCurve& arc = lines_[swing];
    const Way ways[] = {WayTo(arc.from, swing), WayTo(arc.to, swing)};
    for (const int open : {0, 1}) {
      const Way& shut = ways[1 - open];
      std::set<size_t> door = ways[open].leaf;
      if (door.empty() || !ways[open].endsFree || (shut.isDrawn && shut.endsFree)) continue;
      door.insert(swing);
      return door;
    }
    return {};
  }

 private:
  // From the hinge to an end of the arc.
  struct Way {
    bool isDrawn = false;   // a line runs along it, maybe farther
    std::set<size_t> leaf;  // lines as long as the way: thick ones have two, and short ones between these
    bool endsFree = true;   // nothing else ends there, or stands across
  };
  Way WayTo(const AcGePoint3d& tip, size_t swing) const {
    const PlanCurve way = PlanCurve::Line(lines_[swing].centre, tip);
    const AcGeVector3d direction = way.DirectionAt(0);
    const auto near = plan_.OwnersIn(Strip{way.from, direction, way.Length(), 0, 0}.Grown(beside_, beside_));
    std::vector<AcGePoint3d> tips{tip}, corners;
    for (const size_t i : near)
      if (const PlanCurve& line = lines_[i]; line.Length() < beside_ && EndsAt(line, tip))
        tips.insert(tips.end(), {line.from, line.to});
    Way found;
    for (const size_t i : near) {
      const PlanCurve& line = lines_[i];
      if (!RunAlong(line, way)) continue;
      found.isDrawn = true;
      const bool reachesTip =
          std::any_of(tips.begin(), tips.end(), [&](const AcGePoint3d& end) { return EndsAt(line, end); });
      if (!reachesTip || !IsNear(way, line.from) || !IsNear(way, line.to)) continue;
      found.leaf.insert(i);
      corners.insert(corners.end(), {line.from, line.to});
    }
    const auto isCorner = [&](const AcGePoint3d& end) {
      return std::any_of(corners.begin(), corners.end(), [&](const AcGePoint3d& corner) {
        return PlanDistance(end, corner) < 0.01 * metre_;
      });
    };
    for (const size_t i : near) {
      const PlanCurve& line = lines_[i];
      if (line.sweep == 0 && isCorner(line.from) && isCorner(line.to)) found.leaf.insert(i);
      if (i == swing || found.leaf.count(i)) continue;
      const bool isAcross =  // other doors may swing past it
          line.sweep == 0 && std::fabs(line.DirectionAt(0).dotProduct(direction)) < 0.99;
      found.endsFree &= !EndsAt(line, tip) && !(isAcross && DistanceTo(line, tip) < reach_);
    }
    return found;
  }
  bool RunAlong(const PlanCurve& line, const PlanCurve& way) const {
    const double from = way.PartAt(line.from), to = way.PartAt(line.to);
    return line.sweep == 0 && std::fabs(to - from) > 0.8 && IsNear(line, way.PointAt(from)) &&
           IsNear(line, way.PointAt(to));
  }
  bool EndsAt(const PlanCurve& line, const AcGePoint3d& tip) const {
    return std::min(PlanDistance(line.from, tip), PlanDistance(line.to, tip)) < reach_;
  }
  bool IsNear(const PlanCurve& line, const AcGePoint3d& place) const {
    return DistanceTo(line, place) < beside_;
  }
  static double DistanceTo(const PlanCurve& line, const AcGePoint3d& place) {
    return PlanDistance(line.PointAt(line.PartAt(place)), place);
  }

  const Curves& lines_;
  const double metre_, beside_ = 0.08 * metre_, reach_ = 0.05 * metre_;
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
    const std::set<size_t> door = found.DoorAt(i);
    if (door.empty()) continue;
    doors.emplace_back();
    for (const size_t line : door) doors.back().push_back(lines[line]);
    taken.insert(door.begin(), door.end());
  }
  Curves rest;
  for (size_t i = 0; i < lines.size(); i++)
    if (!taken.count(i)) rest.push_back(lines[i]);
  lines = std::move(rest);
  return doors;
}
