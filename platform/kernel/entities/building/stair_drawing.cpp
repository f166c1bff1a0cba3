// How stairs are drawn: treads, sides, landings, rails, the way up or down, and the line where a floor plan
// cuts them.
#include <cmath>

#include "platform/kernel/entities/base/draw_geometry.h"
#include "platform/kernel/entities/building/slab.h"
#include "platform/kernel/entities/building/stair.h"
#include "platform/kernel/entities/dimension/dimension_style.h"

namespace {

constexpr double kSlope = 0.5;             // of the break line across a flight
constexpr double kArrow = 3, kText = 3.5;  // ps

AcGeVector3d Direction(double angle) {
  return {std::cos(angle), std::sin(angle), 0};
}

// Draws in the stair frame; with a break line only what lies before it.
class StairPen {
 public:
  StairPen(ZYGiExplodeDrawBase& target, const AcGeMatrix3d& toWorld) : target_(target), toWorld_(toWorld) {}

  void CutAt(const AcGePoint3d& point, const AcGeVector3d& along) {
    cut_ = true;
    point_ = point;
    beyond_ = along.perpVector();
  }
  void Line(AcGePoint3d from, AcGePoint3d to) {
    if (cut_) {
      const double a = beyond_.dotProduct(from - point_), b = beyond_.dotProduct(to - point_);
      if (a >= 0 && b >= 0) return;
      if (a > 0) from += (to - from) * (a / (a - b));
      if (b > 0) to += (from - to) * (b / (b - a));
    }
    target_.Line(toWorld_ * from, toWorld_ * to);
  }
  void Path(const ZYGePoly2D& path) {
    for (int i = 0; i < path.TotalSegments(); i++) Line(path[i], path[(i + 1) % path.Length()]);
  }

 private:
  ZYGiExplodeDrawBase& target_;
  AcGeMatrix3d toWorld_;
  bool cut_ = false;
  AcGePoint3d point_;
  AcGeVector3d beyond_;
};

}  // namespace

Acad::ErrorStatus TDbStair::ExplodeOrDraw(ZYGiExplodeDrawBase& target) const {
  const StairPlan plan = Plan();
  const AcGeMatrix3d toWorld = ToWorld();
  StairPen pen(target, toWorld);
  const double width = sizes_.flightWidth;
  const auto middleOf = [&](const StairFlight& flight, double up) {
    const AcGeVector3d climb = Direction(flight.climb);
    return AcGePoint3d(flight.lowLeft) - climb.perpVector() * (width / 2) + climb * up;
  };

  // The break line crosses the first flight and leans against its treads.
  const StairFlight& first = plan.flights[0];
  const AcGeVector3d climb = Direction(first.climb), right = -climb.perpVector();
  const AcGePoint3d cut = middleOf(first, std::min(sizes_.cutStep, first.steps - 1.0) * sizes_.stepWidth);
  const AcGeVector3d lean = (right + climb * kSlope).normal();
  if (sizes_.floor != StairSizes::Top) {
    const AcGePoint3d from = cut - lean * (width / 2 / lean.dotProduct(right));
    const AcGePoint3d to = cut + lean * (width / 2 / lean.dotProduct(right));
    const AcGeVector3d tooth = lean * (width * 0.05), up = lean.perpVector() * (width * 0.1);
    const AcGePoint3d path[] = {from,        cut - tooth, cut - tooth * 0.5 + up, cut + tooth * 0.5 - up,
                                cut + tooth, to};
    for (int i = 0; i < 5; i++) pen.Line(path[i], path[i + 1]);
  }

  const bool ground = sizes_.floor == StairSizes::Ground;
  if (ground) pen.CutAt(cut, lean);
  for (const StairFlight& flight : plan.flights) {
    const AcGeVector3d up = Direction(flight.climb), across = -up.perpVector() * width;
    const AcGePoint3d low = flight.lowLeft;
    const AcGeVector3d length = up * FlightLength(flight.steps);
    for (int i = 0; i < flight.steps; i++)
      pen.Line(low + up * (i * sizes_.stepWidth), low + up * (i * sizes_.stepWidth) + across);
    pen.Line(low, low + length);
    pen.Line(low + across, low + across + length);
    if (ground) break;
  }
  for (const ZYGePoly2D& outline : plan.rails) {
    TDbHandRail rail;
    ZYGePoly2D outer, inner;
    rail.SetPath(outline, FromMillimetres(kRailWidth));
    rail.GetSidePoly2d(outer, inner);
    if (!ground) {
      pen.Path(outer);
      pen.Path(inner);
      continue;
    }
    // Of the rail only what stands on the flight that is seen.
    for (int i = 0; i < outer.TotalSegments(); i++) {
      const AcGePoint3d from = outer[i], to = outer[(i + 1) % outer.Length()],
                        middle = from + (to - from) * 0.5;
      const double at = right.dotProduct(middle - AcGePoint3d(first.lowLeft));
      if (at > 0 && at < width) pen.Line(from, to);
    }
  }
  if (!ground)
    for (const ZYGePoly2D& landing : plan.landings) pen.Path(landing);

  // The way: over all flights and the landings between them.
  std::vector<AcGePoint3d> way;
  for (size_t i = 0; i < plan.flights.size(); i++) {
    const StairFlight& flight = plan.flights[i];
    const AcGeVector3d up = Direction(flight.climb);
    if (i > 0) way.push_back(middleOf(flight, 0) - up * (sizes_.landingDepth / 2));
    way.push_back(middleOf(flight, 0));
    way.push_back(middleOf(flight, FlightLength(flight.steps)));
    if (i + 1 < plan.flights.size()) way.push_back(way.back() + up * (sizes_.landingDepth / 2));
  }
  const DimensionSizes look = [] {
    DimensionSizes text;
    text.textHeight = kText;
    return text;
  }();
  const auto drawWay = [&](std::vector<AcGePoint3d> path, const wchar_t* text) {
    for (AcGePoint3d& point : path) point = toWorld * point;
    for (size_t i = 1; i < path.size(); i++) target.Line(path[i - 1], path[i]);
    const AcGeVector3d last = (path.back() - path[path.size() - 2]).normal();
    DrawArrowhead(target, path.back(), std::atan2(last.y, last.x), kArrow * printScale_);
    const AcGeVector3d begin = (path[1] - path[0]).normal();
    const TADSGePoint3d place = path[0] - begin * (kText * printScale_);
    DrawDimensionText(target, PlaceDimensionText(text, place, layoutRotation_, look, printScale_), look);
  };
  // Up as far as the cut; down from the far end of the last flight, to the cut or to the bottom.
  if (sizes_.floor != StairSizes::Top) drawWay({way[0], cut - climb * sizes_.stepWidth}, L"上");
  if (!ground) {
    std::vector<AcGePoint3d> down(way.rbegin(), way.rend());
    if (sizes_.floor == StairSizes::Middle) down.back() = cut + climb * (sizes_.stepWidth / 2);
    drawWay(down, L"下");
  }
  return Acad::eOk;
}

Acad::ErrorStatus TDbStair::subTransformBy(const AcGeMatrix3d& m) {
  assertWriteEnabled();
  AcGeVector3d along = m * (ToWorld() * AcGeVector3d::kXAxis);
  AcGePoint3d corner = location_;
  if (IsMirroring(m)) {
    // The lower right corner becomes the lower left one, and the stair starts on the other side.
    AcGePoint3dArray grips;
    subGetGripPoints(grips);
    corner = grips[2];
    along = -along;
    sizes_.startSide = !sizes_.startSide;
  }
  location_ = m * corner;
  rotation_ = std::atan2(along.y, along.x);
  const double scale = PlanScale(m);
  for (double* length : {&sizes_.flightWidth, &sizes_.stepWidth, &sizes_.well, &sizes_.landingDepth})
    *length *= scale;
  TurnLayout(m);
  return Acad::eOk;
}

Acad::ErrorStatus TDbStair::subGetGripPoints(AcGePoint3dArray& points) const {
  const StairPlan plan = Plan();
  AcDbExtents box;
  for (const StairFlight& flight : plan.flights) {
    const AcGeVector3d up = Direction(flight.climb);
    box.addPoint(flight.lowLeft);
    box.addPoint(AcGePoint3d(flight.lowLeft) - up.perpVector() * sizes_.flightWidth +
                 up * FlightLength(flight.steps));
  }
  for (const ZYGePoly2D& landing : plan.landings)
    for (const TADSGePoint3d& corner : landing) box.addPoint(corner);
  const AcGePoint3d &low = box.minPoint(), &high = box.maxPoint();
  points.push_back(location_);
  for (const AcGePoint3d& corner : {low, AcGePoint3d(high.x, low.y), high, AcGePoint3d(low.x, high.y)})
    points.push_back(ToWorld() * corner);
  return Acad::eOk;
}

Acad::ErrorStatus TDbStair::subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) {
  if (indices.isEmpty()) return Acad::eOk;
  assertWriteEnabled();
  location_ = AcGePoint3d(location_) + offset;
  return Acad::eOk;
}
