// TMergeAxis: joins axes that overlap, then brings the ends of parallel ones to an edge that the user picks.
#include <vector>

#include "annotate/axis/lines/commands.h"
#include "annotate/axis/lines/merge_axes.h"
#include "annotate/frame/entities.h"
#include "platform/host/entities/lines.h"
#include "platform/kernel/entities/axis/axis_grid.h"
#include "platform/kernel/services/picks.h"

namespace {

// Overlapping axes are joined, what remains is grouped by direction, and each group gets two
// temporary lines across its outermost ends for the user to pick. A picked line leads through its
// Edge back to its group, whose axes are then moved to it. The edges point into the vector of
// groups, so that vector must neither change nor go away while they are in use.
struct ParallelAxes {
  AcGeVector3d along;
  std::vector<TEntitySet> lines;
};

std::vector<ParallelAxes> GroupByDirection(const TPickEntSet& axes) {
  std::vector<ParallelAxes> groups;
  for (const TEntitySet axis : axes) {
    const ObjectGuard<AcDbLine> line(axis, AcDb::kForRead);
    // A line without length has no direction to normalize.
    if (!line || line->startPoint() == line->endPoint()) continue;
    const auto along = (line->endPoint() - line->startPoint()).normal();
    // Each axis is compared with the first one of a group, so small deviations cannot add up from
    // axis to axis.
    const auto group = std::find_if(groups.begin(), groups.end(),
                                    [&](const auto& other) { return RunAlike(other.along, along); });
    if (group == groups.end())
      groups.push_back({along, {axis}});
    else
      group->lines.push_back(axis);
  }
  // An axis without a parallel has nothing to be aligned with and gets no edges.
  std::erase_if(groups, [](const auto& group) { return group.lines.size() < 2; });
  return groups;
}

// An edge across parallel axes, where the outermost one ends.
struct Edge {
  TemporaryEntity line;
  const ParallelAxes* axes;
  // Only its position along the axes counts; it need not lie on the drawn line.
  AcGePoint3d point;
};

// At the lower and the upper end of the axes.
void AddEdges(const ParallelAxes& axes, std::vector<Edge>& edges) {
  const auto across = axes.along.perpVector();
  // The limits start inside out, so that the first end replaces all four.
  double low = 1e300, high = -1e300, left = 1e300, right = -1e300;
  AcDbObjectId space;
  for (const auto& axis : axes.lines) {
    const ObjectGuard<AcDbLine> line(axis, AcDb::kForRead);
    space = line->ownerId();
    for (const auto& end : {line->startPoint(), line->endPoint()}) {
      const AcGeVector3d place = end - AcGePoint3d();
      low = std::min(low, place.dotProduct(axes.along));
      high = std::max(high, place.dotProduct(axes.along));
      left = std::min(left, place.dotProduct(across));
      right = std::max(right, place.dotProduct(across));
    }
  }
  // Axes along x from 0 to 10000 and from 2000 to 8000 get their edges at x = 0 and x = 10000.
  for (const double at : {low, high}) {
    const AcGePoint3d corner = AcGePoint3d() + axes.along * at;
    auto line = std::make_unique<AcDbLine>(corner + across * left, corner + across * right);
    line->setColorIndex(6, true);
    edges.push_back({{space, std::move(line)}, &axes, corner});
  }
}

// The nearer end of each axis moves to the edge.
void ExtendToEdge(const Edge& edge) {
  for (const auto& axis : edge.axes->lines) {
    const ObjectGuard<AcDbLine> line(axis, AcDb::kForWrite);
    if (!line) continue;
    const auto start = line->startPoint(), end = line->endPoint();
    const auto along = (end - start).normal();
    // The division allows for axes that deviate a little or were drawn the other way. Drawn from x
    // = 8000 towards 0, with the edge at 0, the way is -8000 / -1 = 8000 and the foot falls on 0.
    const double way = (edge.point - start).dotProduct(edge.axes->along) / along.dotProduct(edge.axes->along);
    const AcGePoint3d foot = start + along * way;
    // At equal distances the end point moves.
    if (start.distanceTo(foot) >= end.distanceTo(foot))
      line->setEndPoint(foot);
    else
      line->setStartPoint(foot);
  }
}

}  // namespace

void TMergeAxis() {
  TPickEntSet axes;
  if (SelectEntities(L"\n请选择需要合并对齐的轴线<退出>:", axes, AxisFilter(L"LINE")) != RTNORM) return;
  // Joining comes first, as pieces of one axis would otherwise each be drawn to the edge.
  if (!MergeOverlappingAxes(axes, false)) return;

  const auto groups = GroupByDirection(axes);
  std::vector<Edge> edges;
  for (const auto& group : groups) AddEdges(group, edges);
  for (;;) {
    TEntitySet picked;
    const int result = picked.FilterSelect(L"\n请选择对齐边界<退出>:", TRBList(RTDXF0, L"LINE"));
    // Other results ask again, so both edges can be picked in one run; a line that is no edge
    // changes nothing.
    if (result == RTCAN || result == RTERROR) return;
    for (const auto& edge : edges)
      if (edge.line.Id() == picked.Id()) ExtendToEdge(edge);
  }
}
