// Straight walls lengthened across the plan, round ones brought to a common range.
#include "annotate/axis/lines/wall_axes.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "annotate/axis/lines/axis_pieces.h"
#include "platform/kernel/services/options.h"

using std::numbers::pi;

namespace {

// Turns the base lines of walls into axes in three steps. Each wall is first added as a line
// across the rectangle or as an arc, unless an axis nearby already stands for it. Then lines are
// sorted by direction, and arcs are grouped by centre and given a common range. AlignArcs needs
// its group side by side, so the grouping must come before it. Trouble is noted in the reports and
// does not stop the work.
constexpr double kBeyond = 0.1;  // radians by which arcs reach past their walls

// From the first side of the rectangle that it crosses, right, bottom, left, top, to the second. False: it
// misses them.
bool RunFromEdgeToEdge(ZYGeCurveSegment& line, const TADSGePoint3d& low, const TADSGePoint3d& high) {
  // The upper right corner stands at both ends, so that four pairs of neighbours close the
  // rectangle. In one from 0 to 10, a level wall at y = 4 runs from (10, 4) to (0, 4), an upright
  // one at x = 3 from (3, 0) to (3, 10).
  const TADSGePoint3d corners[] = {high, {high.x, low.y}, low, {low.x, high.y}, high};
  ZYGeCurveSegment endless = line;
  endless.SetLineFlag(0);
  std::vector<TADSGePoint3d> crossings;
  for (int side = 0; side < 4 && crossings.size() < 2; side++) {
    TADSGePoint3d at, unused;
    const ZYGeCurveSegment edge(corners[side], corners[side + 1], 0, 1);
    if (endless.Intersection(edge, at, unused) == 0) continue;
    // A line through a corner meets two sides there.
    if (crossings.empty() || crossings[0].Distance2d(at) > VekGeLib::DistanceTolerance)
      crossings.push_back(at);
  }
  if (crossings.size() < 2) return false;
  line = ZYGeCurveSegment(crossings[0], crossings[1], 0, 1);
  return true;
}

void AddLine(WallAxes& axes, ZYGeCurveSegment line, const TADSGePoint3d& low, const TADSGePoint3d& high,
             double near) {
  if (!RunFromEdgeToEdge(line, low, high)) axes.reports.push_back(L"\n计算有误!");
  // The first wall fixes the place. With near at 100, walls at y = 0 and y = 60 share the axis at
  // 0; one at y = 120 gets its own, as the dropped wall no longer counts.
  const bool isRepeat = std::any_of(axes.lines.begin(), axes.lines.end(), [&](const auto& other) {
    TADSGePoint3d at, unused;
    return other.Intersection(line, at, unused) == 0 &&
           other.StartPoint().Distance2d(line.StartPoint()) < near &&
           other.EndPoint().Distance2d(line.EndPoint()) < near;
  });
  if (!isRepeat) axes.lines.push_back(line);
}

void AddArc(WallAxes& axes, const ZYGeCurveSegment& wall, double near) {
  const auto circle = wall.GetCircle();
  const auto range = wall.IsCircle() ? AngleRange{0, 2 * pi} : RangeOf(wall);
  for (auto& arc : axes.arcs)
    if (arc.centre == circle.GetCenterPt() && std::fabs(arc.radius - circle.GetRadius()) < near / 2) {
      arc.range = SpanOf({arc.range, range});
      return;
    }
  axes.arcs.push_back({circle.GetCenterPt(), circle.GetRadius(), range});
}

bool PassesZero(const AngleRange& range) {
  // From 350 degrees over 20 ends at 370 and passes; from 300 over 60 ends on the axis itself and
  // does not.
  return range.from + range.sweep > 2 * pi + VekGeLib::_angSnap;
}

AngleRange Longer(const AngleRange& range) {
  // A sweep of 6.2 becomes 6.4, more than a full turn, and so a whole circle.
  const double sweep = range.sweep + 2 * kBeyond;
  return sweep < 2 * pi ? AngleRange{range.from - kBeyond, sweep} : AngleRange{0, 2 * pi};
}

// Those about one centre share a range, as far as they pass the x axis like the first of them or do not.
void AlignArcs(WallAxes& axes, std::vector<WallAxes::Arc>::iterator first,
               std::vector<WallAxes::Arc>::iterator last) {
  // Kept aside, because the second loop overwrites the range of the first arc.
  const bool passes = PassesZero(first->range);
  double from = first->range.from, to = from + first->range.sweep;
  for (auto arc = first; arc != last; ++arc) {
    // Plain minimum and maximum work only among arcs of one kind: 10 to 80 and 350 to 380 degrees
    // would become 10 to 380, more than a turn.
    if (PassesZero(arc->range) != passes) continue;
    from = std::min(from, arc->range.from);
    to = std::max(to, arc->range.from + arc->range.sweep);
  }
  const auto common = Longer({from, to - from});
  for (auto arc = first; arc != last; ++arc) {
    if (PassesZero(arc->range) == passes) {
      arc->range = common;
      continue;
    }
    // An end at 370 degrees is told as 10.
    const auto degrees = [](double angle) { return static_cast<int>(std::fmod(angle, 2 * pi) * 180 / pi); };
    const CString report = Formatted(
        L"\n存在起始角(约为%d度)%s终止角(约%d度)的弧段,系统不能对其拉通和齐整,忽略之...",
        degrees(arc->range.from), passes ? L"小于" : L"大于", degrees(arc->range.from + arc->range.sweep));
    axes.reports.push_back(report);
    arc->range = Longer(arc->range);
  }
}

// 0 along the x axis, 1 along the y axis, else 2.
int DirectionRank(const ZYGeCurveSegment& line) {
  const double direction = line.Direction();
  return std::fabs(std::sin(direction)) < 1e-4 ? 0 : std::fabs(std::cos(direction)) < 1e-4 ? 1 : 2;
}

}  // namespace

WallAxes AxesOfWalls(const std::vector<ZYGeCurveSegment>& baseLines, const TADSGePoint3d& low,
                     const TADSGePoint3d& high, double near) {
  WallAxes axes;
  for (const auto& wall : baseLines)
    if (wall.IsLine())
      AddLine(axes, wall, low, high, near);
    else
      AddArc(axes, wall, near);
  // Stable, so axes of one rank keep the order of their walls.
  std::stable_sort(axes.lines.begin(), axes.lines.end(),
                   [](const auto& a, const auto& b) { return DirectionRank(a) < DirectionRank(b); });
  for (auto first = axes.arcs.begin(); first != axes.arcs.end();) {
    // Moves the arcs about the first one's centre to the front; the rest begin at last and form
    // the next groups. The centre is copied because elements move meanwhile.
    const auto last = std::stable_partition(
        first, axes.arcs.end(), [centre = first->centre](const auto& arc) { return arc.centre == centre; });
    AlignArcs(axes, first, last);
    first = last;
  }
  return axes;
}
