// Where the arcs and rays of an arc grid begin and end.
#include "annotate/axis/grid/arc_grid.h"

#include <cmath>
#include <numbers>

#include "annotate/frame/coordinates.h"
#include "platform/host/entities/arcs.h"
#include "platform/host/entities/lines.h"
#include "platform/kernel/services/options.h"

// Turns the bays of an arc grid into arcs and rays in world coordinates. The centre is worked out
// first from the insertion point and the corner it stands for, and both arcs and rays are laid
// about it. Angles are kept in degrees and become radians only here, where the turn of the
// coordinate system is added.
static constexpr double kDegree = std::numbers::pi / 180;

// Radians, as the last ray lies.
static double EndAngle(const ArcGrid& grid) {
  return (grid.startAngle + (grid.isClockwise ? -grid.TotalAngle() : grid.TotalAngle())) * kDegree;
}

bool ArcGrid::IsFullCircle() const {
  return std::fabs(TotalAngle() - 360) < 1e-6;
}

TADSGePoint3d CentreOf(const ArcGrid& grid, double turn) {
  const double start = grid.startAngle * kDegree + turn, end = EndAngle(grid) + turn;
  const double outer = grid.radius + grid.TotalDepth();
  switch (grid.corner) {
    case ArcGrid::kInnerStart:
      // The corner lies on the ray at this radius from the centre, so the centre is found by going
      // back: an outer start at (0,10000), with a start angle of 90 degrees and an outer radius of
      // 10000, gives (0,0).
      return PointAt(grid.insertion, start, -grid.radius);
    case ArcGrid::kOuterStart:  // with a single arc: its end
      return PointAt(grid.insertion, grid.TotalDepth() > 1e-6 ? start : end, -outer);
    case ArcGrid::kOuterEnd:
      return PointAt(grid.insertion, end, -outer);
    case ArcGrid::kInnerEnd:
      return PointAt(grid.insertion, end, -grid.radius);
    default:
      return grid.insertion;
  }
}

static void AddArcs(const ArcGrid& grid, double turn, GridPieces& pieces) {
  const double tolerance = VekGeLib::DistanceTolerance;
  double from = grid.startAngle * kDegree + turn, to = EndAngle(grid) + turn;
  // An AcDbArc runs anticlockwise from its first angle to its second, so a clockwise grid has to
  // change them round.
  if (grid.isClockwise) std::swap(from, to);
  // A hair longer than from ray to ray, so that the rays surely cross them.
  const double more = grid.radius < tolerance ? 0 : tolerance / grid.radius / 10;
  const auto centre = CentreOf(grid, turn);
  const auto add = [&](double radius) {
    std::unique_ptr<AcDbEntity> arc;
    if (grid.IsFullCircle())
      arc = std::make_unique<AcDbCircle>(centre, AcGeVector3d::kZAxis, radius);
    else
      arc = std::make_unique<AcDbArc>(centre, radius, NormalizeAngle(from - more), NormalizeAngle(to + more));
    arc->setColorIndex(3);
    pieces.push_back(std::move(arc));
  };
  // A grid whose rays begin at the centre has no innermost arc.
  if (grid.radius > tolerance) add(grid.radius);
  for (const double depth : AxisPositions(grid.depths)) add(grid.radius + depth);
}

static void AddRays(const ArcGrid& grid, double turn, double depth, GridPieces& pieces) {
  const auto centre = CentreOf(grid, turn);
  const double leastStart = FromMillimetres(100);
  double inner = grid.radius - g_dBaseDist;
  // With a small radius the rays would begin at the centre or beyond it; they start 100 mm out
  // instead.
  if (inner < 1e-6) inner = leastStart;
  const double outer = grid.radius + depth + g_dBaseDist;

  auto positions = AxisPositions(grid.angles);
  // Bays of 4*90 give 90, 180, 270 and 360; without the 360 and with the 0 put in front, four rays
  // remain.
  if (grid.IsFullCircle() && !positions.empty()) positions.pop_back();  // the first ray stands there
  if (!grid.sharesAxis || grid.IsFullCircle()) positions.insert(positions.begin(), 0);
  for (const double position : positions) {
    const double direction = (grid.startAngle + (grid.isClockwise ? -position : position)) * kDegree + turn;
    auto ray =
        std::make_unique<AcDbLine>(PointAt(centre, direction, inner), PointAt(centre, direction, outer));
    ray->setColorIndex(1);
    pieces.push_back(std::move(ray));
  }
}

GridPieces DrawArcGrid(const ArcGrid& grid, double turn, double depth) {
  GridPieces pieces;
  // Without angles there are no rays to span, so depths alone draw nothing.
  if (grid.angles.empty()) return pieces;
  AddArcs(grid, turn, pieces);
  AddRays(grid, turn, depth, pieces);
  return pieces;
}
