// Where the axes of a rectangular grid begin and end.
#include "annotate/axis/grid/rectangular_grid.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "platform/host/entities/lines.h"
#include "platform/kernel/services/options.h"

using std::numbers::pi;

bool RectangularGrid::SetAngle(double radians) {
  const double inHalfTurn = std::atan(std::tan(radians));
  if (!(std::fabs(std::fabs(inHalfTurn) - pi / 2) > 1e-6)) return false;
  angle = inHalfTurn;
  return true;
}
double RectangularGrid::Width() const {
  return std::max(TotalOf(sides[kDown]), TotalOf(sides[kUp]));
}
double RectangularGrid::Depth() const {
  return std::max(TotalOf(sides[kLeft]), TotalOf(sides[kRight]));
}

// The two edges along which the family's bays stand.
static std::pair<const BayList&, const BayList&> EdgesOf(const RectangularGrid& grid, GridFamily family) {
  const auto& sides = grid.sides;
  if (family == GridFamily::Horizontal)
    return {sides[RectangularGrid::kLeft], sides[RectangularGrid::kRight]};
  return {sides[RectangularGrid::kDown], sides[RectangularGrid::kUp]};
}

bool HasAxes(const RectangularGrid& grid, GridFamily family) {
  const auto [first, second] = EdgesOf(grid, family);
  return !first.empty() || !second.empty();
}

double AxisLength(const RectangularGrid& grid, GridFamily family) {
  constexpr double none = 1e-6;
  double along = grid.Width(), across = grid.Depth();
  if (family == GridFamily::Vertical) std::swap(along, across);
  if (along < none) along = across;
  return along / std::cos(grid.angle) + across * std::fabs(std::tan(grid.angle));
}

namespace {

// One axis of a family: how far it stands from the first one, and which of the two opposite edges have it.
struct TAxisDistAndKind {
  enum Kind { kFirstEdge = 1, kSecondEdge = 2, kWhole = 3 };
  double dist;
  int kind;
};

// The first axis and those behind the bays of two opposite edges, in order.
std::vector<TAxisDistAndKind> Merge(const BayList& first, const BayList& second) {
  constexpr double equal = 1e-9;
  using Axis = TAxisDistAndKind;
  std::vector<Axis> axes = {{0, Axis::kWhole}};
  for (const double at : AxisPositions(first))
    axes.push_back({at, second.empty() ? Axis::kWhole : Axis::kFirstEdge});
  for (const double at : AxisPositions(second))
    axes.push_back({at, first.empty() ? Axis::kWhole : Axis::kSecondEdge});
  std::stable_sort(axes.begin(), axes.end(), [](const Axis& a, const Axis& b) { return a.dist < b.dist; });
  size_t last = 0;
  for (const Axis& axis : axes)
    if (axis.dist - axes[last].dist <= equal)
      axes[last].kind |= axis.kind;
    else
      axes[++last] = axis;
  axes.resize(last + 1);
  axes.back().kind = Axis::kWhole;  // the outermost axis closes the grid on both sides
  return axes;
}

}  // namespace

GridPieces DrawFamily(const RectangularGrid& grid, GridFamily family, double length, double gap) {
  GridPieces lines;
  if (!HasAxes(grid, family)) return lines;
  const bool isHorizontal = family == GridFamily::Horizontal;
  const double direction = isHorizontal ? grid.angle : pi / 2,
               stacking = isHorizontal ? grid.angle + pi / 2 : 0;
  // Axes that lean backwards begin earlier, to reach the last one that they cross.
  const double across = isHorizontal ? grid.Depth() : grid.Width();
  const double before = g_dBaseDist + (grid.angle < 0 ? across * -std::tan(grid.angle) : 0);
  const TADSGePoint3d first = PointAt(grid.base, direction + pi, before);
  length += 2 * g_dBaseDist;

  using Axis = TAxisDistAndKind;
  const auto [firstEdge, secondEdge] = EdgesOf(grid, family);
  for (const Axis& axis : Merge(firstEdge, secondEdge)) {
    TADSGePoint3d start = PointAt(first, stacking, axis.dist), end = PointAt(start, direction, length);
    if (axis.kind == Axis::kFirstEdge) end = PointAt(end, direction + pi, gap);
    if (axis.kind == Axis::kSecondEdge) start = PointAt(start, direction, gap);
    auto line = std::make_unique<AcDbLine>(start, end);
    line->setColorIndex((isHorizontal ? 3 : 1) + (axis.kind == Axis::kSecondEdge));
    lines.push_back(std::move(line));
  }
  return lines;
}
