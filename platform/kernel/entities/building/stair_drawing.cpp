// How stairs are drawn: treads, sides, landings, rails, the way up or down, and the line where a floor plan
// cuts them.
#include <algorithm>
#include <cmath>
#include <optional>

#include "platform/kernel/entities/building/slab.h"
#include "platform/kernel/entities/building/stair.h"
#include "platform/kernel/entities/dimension/dimension_look.h"

namespace {

// Turns a StairPlan into lines, arrowheads and labels, and answers the transformations and grips
// of a stair. StairDrawing first walks the ways to decide which flights a floor shows and where
// the break line falls; its drawing methods then read that result and send lines in the stair
// frame through StairPen, which clips them and brings them into the drawing. The clip is a state
// of the pen: it is set for one flight or rail segment and must be lifted before the next part.
// ExplodeOrDraw draws the parts first, then the ways with their labels.
constexpr double kSlope = 0.5;             // of the break line across a flight
constexpr double kArrow = 3, kText = 3.5;  // ps

// Draws in the stair frame; with a break line only what lies before it.
class StairPen {
 public:
  StairPen(ZYGiExplodeDrawBase& target, const AcGeMatrix3d& toWorld) : target_(target), toWorld_(toWorld) {}

  // The side to the left of the given direction is dropped. The break line is passed pointing to
  // the right of the climb, so what goes is the part higher up the flight.
  void CutAt(const AcGePoint3d& point, const AcGeVector3d& along) {
    cut_ = true;
    point_ = point;
    beyond_ = along.perpVector();
  }
  void Uncut() { cut_ = false; }
  void Line(AcGePoint3d from, AcGePoint3d to) {
    if (cut_) {
      // Signed distances from the break line, positive beyond it. With a = -300 and b = 100 the
      // end moves back by 100 / 400, a quarter of the line, and lands on the break. At most one
      // end is moved, since lines with both ends beyond have already returned.
      const double a = beyond_.dotProduct(from - point_), b = beyond_.dotProduct(to - point_);
      if (a >= 0 && b >= 0) return;
      if (a > 0) from += (to - from) * (a / (a - b));
      if (b > 0) to += (from - to) * (b / (b - a));
    }
    target_.Line(toWorld_ * from, toWorld_ * to);
  }
  void Path(const ZYGePoly2D& path) {
    // The modulo leads the last segment of a closed path back to its first node.
    for (int i = 0; i < path.TotalSegments(); i++) Line(path[i], path[(i + 1) % path.Length()]);
  }

 private:
  ZYGiExplodeDrawBase& target_;
  AcGeMatrix3d toWorld_;
  bool cut_ = false;
  AcGePoint3d point_;
  AcGeVector3d beyond_;
};

// Where a floor plan cuts a flight: a break line that leans against its treads.
struct Cut {
  AcGePoint3d at;  // in the middle of the flight
  AcGeVector3d lean;
};

// What a plan shows of a flight.
struct SeenFlight {
  bool isSeen = false;
  std::optional<Cut> cut;
};

class StairDrawing {
 public:
  // The plan and the sizes are kept by reference, so both must outlive the drawing.
  StairDrawing(const StairPlan& plan, const StairSizes& sizes, double railWidth)
      : plan_(plan), sizes_(sizes), railWidth_(railWidth), seen_(plan.flights.size()) {
    const bool ground = sizes_.floor == StairSizes::Ground;
    // On the ground floor a flight is hidden until a way reaches it below the cut; on the other
    // floors everything is seen from the start.
    for (SeenFlight& flight : seen_) flight.isSeen = !ground;
    if (sizes_.floor == StairSizes::Top) return;
    for (const auto& way : plan_.ways) {
      // The cut is counted along each way from its first step. With flights of 9 and 9 steps, a
      // cutStep of 12 passes the first flight, leaves 3, and takes one off for the landing: the
      // break stands 2 treads up the second flight. If the count outlasts the way, its flights are
      // seen uncut. A flight shared by two ways at the same position gets the same cut twice.
      double stepsLeft = sizes_.cutStep;
      for (size_t i = 0; i < way.size(); i++) {
        const StairFlight& flight = plan_.flights[way[i]];
        SeenFlight& seen = seen_[way[i]];
        seen.isSeen = true;
        if (stepsLeft <= flight.steps) {
          // A landing is the last step of the flight before it.
          const double treads = std::clamp(stepsLeft - (i > 0), 1.0, flight.steps - 1.0);
          const AcGeVector3d climb = Towards(flight.climb), right = -climb.perpVector();
          // Leaning by half the width gives the break line an angle of about 27 degrees to the
          // treads.
          seen.cut = {MiddleOf(flight, treads * sizes_.stepWidth), (right + climb * kSlope).normal()};
          break;
        }
        stepsLeft -= flight.steps;
      }
    }
  }

  void DrawParts(StairPen& pen) const {
    const double width = sizes_.flightWidth;
    for (size_t i = 0; i < seen_.size(); i++) {
      const StairFlight& flight = plan_.flights[i];
      if (!seen_[i].isSeen) continue;
      // The break line comes before the pen is cut, otherwise the pen would clip the part of its
      // zigzag that reaches beyond the cut.
      if (seen_[i].cut) DrawBreakLine(pen, flight, *seen_[i].cut);
      CutPen(pen, i);
      const AcGeVector3d up = Towards(flight.climb), across = -up.perpVector() * width;
      const AcGePoint3d low = flight.lowLeft;
      const AcGeVector3d length = up * Length(flight);
      // A flight of n steps has n lines but n - 1 treads between them, so the last line falls on
      // the upper end of the sides.
      for (int step = 0; step < flight.steps; step++)
        pen.Line(low + up * (step * sizes_.stepWidth), low + up * (step * sizes_.stepWidth) + across);
      pen.Line(low, low + length);
      pen.Line(low + across, low + across + length);
      // Without this the next flight and the landings would be clipped by this flight's break
      // line.
      pen.Uncut();
    }
    for (const ZYGePoly2D& landing : plan_.landings)
      if (IsSeen(landing)) pen.Path(landing);
    for (const ZYGePoly2D& path : plan_.rails) DrawRail(pen, path);
  }

  // The ways up to the cut, or down from the far end: their corners in the stair frame.
  std::vector<std::vector<AcGePoint3d>> Ways(bool down) const {
    // Each way is collected in climbing order as two pieces, below and above its cut. A way up
    // takes the lower piece; a way down takes the upper one reversed, so that its arrow points at
    // the break. A way without a cut lies wholly in the first piece and serves both directions.
    std::vector<std::vector<AcGePoint3d>> ways;
    for (const auto& flights : plan_.ways) {
      std::vector<AcGePoint3d> before, after;  // the cut
      const StairFlight* previous = nullptr;
      bool isCut = false;
      for (const int index : flights) {
        const StairFlight& flight = plan_.flights[index];
        auto& way = isCut ? after : before;
        if (previous) Connect(way, *previous, flight);
        way.push_back(MiddleOf(flight, 0));
        if (const auto& cut = seen_[index].cut; cut && !isCut) {
          // Distance of the cut from the foot of the flight. With steps of 280 and a cut at 1400,
          // the way up ends at 1120 and the way down stops at 1540, which leaves a gap around the
          // break line. A cut at the first tread would end the way up at 0, so half a step, 140,
          // is the least.
          const double at = Towards(flight.climb).dotProduct(cut->at - MiddleOf(flight, 0));
          before.push_back(MiddleOf(flight, std::max(at - sizes_.stepWidth, sizes_.stepWidth / 2)));
          after.push_back(MiddleOf(flight, at + sizes_.stepWidth / 2));
          isCut = true;
        }
        (isCut ? after : before).push_back(MiddleOf(flight, Length(flight)));
        previous = &flight;
      }
      auto& way = down && isCut ? after : before;
      if (down) std::reverse(way.begin(), way.end());
      // A first leg shorter than a quarter of a step is dropped with its way: the caller needs two
      // points, and a leg long enough to give a direction for the label.
      if (way.size() > 1 && (way[0] - way[1]).length() > sizes_.stepWidth / 4) ways.push_back(way);
    }
    return ways;
  }

 private:
  double Length(const StairFlight& flight) const { return (flight.steps - 1) * sizes_.stepWidth; }
  AcGePoint3d MiddleOf(const StairFlight& flight, double up) const {
    const AcGeVector3d climb = Towards(flight.climb);
    // Right of the climb is the negative perpendicular, so half a width that way leads from the
    // left edge to the middle.
    return AcGePoint3d(flight.lowLeft) - climb.perpVector() * (sizes_.flightWidth / 2) + climb * up;
  }
  void CutPen(StairPen& pen, size_t flight) const {
    // On a middle floor the flight is drawn on both sides of the break line, so the pen stays
    // whole there. Whoever calls this has to call Uncut afterwards.
    if (sizes_.floor == StairSizes::Ground && seen_[flight].cut)
      pen.CutAt(seen_[flight].cut->at, seen_[flight].cut->lean);
  }

  void DrawBreakLine(StairPen& pen, const StairFlight& flight, const Cut& cut) const {
    const AcGeVector3d right = -Towards(flight.climb).perpVector(), &lean = cut.lean;
    const double width = sizes_.flightWidth;
    // Lengthened so that its share across the flight is exactly half the width and the ends meet
    // the sides. For a width of 1200 the share is 600 and the slanted half about 671.
    const AcGeVector3d half = lean * (width / 2 / lean.dotProduct(right));
    const AcGeVector3d tooth = lean * (width * 0.05), up = lean.perpVector() * (width * 0.1);
    const AcGePoint3d path[] = {
        cut.at - half,  cut.at - tooth, cut.at - tooth * 0.5 + up, cut.at + tooth * 0.5 - up,
        cut.at + tooth, cut.at + half};
    for (int i = 0; i < 5; i++) pen.Line(path[i], path[i + 1]);
  }

  // Where a flight that is seen whole ends.
  bool IsSeen(const ZYGePoly2D& landing) const {
    // On the ground floor a landing is drawn when an uncut, visible flight leads up to it. The
    // test point lies a tenth of a step past the flight's end, inside the landing and not on its
    // edge.
    if (sizes_.floor != StairSizes::Ground) return true;
    for (size_t i = 0; i < seen_.size(); i++)
      if (seen_[i].isSeen && !seen_[i].cut &&
          landing.Has(MiddleOf(plan_.flights[i], Length(plan_.flights[i]) + sizes_.stepWidth / 10)))
        return true;
    return false;
  }

  int FlightUnder(const AcGePoint3d& point) const {  // -1: none
    for (size_t i = 0; i < seen_.size(); i++) {
      const StairFlight& flight = plan_.flights[i];
      const AcGeVector3d up = Towards(flight.climb), from = point - AcGePoint3d(flight.lowLeft);
      // The point in the flight's own directions, measured from its lower left corner. The margin
      // of a tenth of a step lets points on the edge count as inside; where flights touch, the one
      // with the lower number wins.
      const double across = -up.perpVector().dotProduct(from), along = up.dotProduct(from);
      const double margin = sizes_.stepWidth / 10;
      if (across > -margin && across < sizes_.flightWidth + margin && along > -margin &&
          along < Length(flight) + margin)
        return static_cast<int>(i);
    }
    return -1;
  }

  void DrawRail(StairPen& pen, const ZYGePoly2D& path) const {
    TDbHandRail rail;
    ZYGePoly2D sides[2];
    rail.SetPath(path, railWidth_);
    rail.GetSidePoly2d(sides[0], sides[1]);
    if (sizes_.floor != StairSizes::Ground) {
      for (const ZYGePoly2D& side : sides) pen.Path(side);
      return;
    }
    // Of the rail only what stands on flights that are seen, and what joins them.
    const auto isSeen = [&](const AcGePoint3d& point) {
      // A cut flight does not count here, so a piece of rail that merely touches its end is not
      // drawn on its account.
      const int flight = FlightUnder(point);
      return flight >= 0 && seen_[flight].isSeen && !seen_[flight].cut;
    };
    for (const ZYGePoly2D& side : sides)
      for (int i = 0; i < side.TotalSegments(); i++) {
        const AcGePoint3d from = side[i], to = side[(i + 1) % side.Length()];
        // The middle of a segment decides where it belongs. Over a flight it follows that flight
        // and is clipped at its break; over a well or landing it is drawn when at least one end
        // stands on a flight seen whole.
        const int flight = FlightUnder(from + (to - from) * 0.5);
        if (flight >= 0 ? !seen_[flight].isSeen : !(isSeen(from) || isSeen(to))) continue;
        if (flight >= 0) CutPen(pen, static_cast<size_t>(flight));
        pen.Line(from, to);
        pen.Uncut();
      }
  }

  // Over the landing between two flights.
  void Connect(std::vector<AcGePoint3d>& way, const StairFlight& from, const StairFlight& to) const {
    const AcGeVector3d out = Towards(from.climb), in = Towards(to.climb);
    const AcGePoint3d end = MiddleOf(from, Length(from)), begin = MiddleOf(to, 0);
    // Cross product of the two directions; near zero means they are parallel. Otherwise one corner
    // is added where the centre lines meet: a quarter turn on a landing 1200 square puts it 600
    // past the flight's end, in the centre.
    const double turn = out.x * in.y - out.y * in.x;
    if (std::abs(turn) > 1e-6) {
      const AcGeVector3d between = begin - end;
      way.push_back(end + out * ((between.x * in.y - between.y * in.x) / turn));
    } else if (out.dotProduct(in) < 0) {
      way.push_back(end + out * (sizes_.landingDepth / 2));
      way.push_back(begin - in * (sizes_.landingDepth / 2));
    }
  }

  const StairPlan& plan_;
  const StairSizes& sizes_;
  const double railWidth_;
  std::vector<SeenFlight> seen_;
};

}  // namespace

Acad::ErrorStatus TDbStair::ExplodeOrDraw(ZYGiExplodeDrawBase& target) const {
  const StairPlan plan = Plan();
  const AcGeMatrix3d toWorld = ToWorld();
  const StairDrawing drawing(plan, sizes_, Millimetres(kRailWidth));
  StairPen pen(target, toWorld);
  drawing.DrawParts(pen);

  DimensionSizes look;
  look.textHeight = kText;
  look.textStyle = TextStyleOr({});
  struct Label {
    AcGePoint3d start;  // of its way
    AcGeVector3d begin;
    TADSGePoint3d place;
  };
  std::vector<Label> labels;
  const auto drawWay = [&](std::vector<AcGePoint3d> path, const wchar_t* text) {
    const ZYGiExplodeDrawBase::Aiming aiming(target, Aim::Nothing);
    // The path is a copy, so the points can be brought into the drawing in place. From here on
    // distances and directions are in drawing coordinates.
    for (AcGePoint3d& point : path) point = toWorld * point;
    for (size_t i = 1; i < path.size(); i++) target.Line(path[i - 1], path[i]);
    const AcGeVector3d last = (path.back() - path[path.size() - 2]).normal();
    DrawArrowhead(target, path.back(), std::atan2(last.y, last.x), kArrow * printScale_);
    // Stairs that fork are labelled once where they begin.
    if (std::any_of(labels.begin(), labels.end(),
                    [&](const Label& other) { return (other.start - path[0]).length() < sizes_.stepWidth; }))
      return;
    const AcGeVector3d begin = (path[1] - path[0]).normal();
    TADSGePoint3d place = path[0] - begin * (kText * printScale_);
    // Ways up and down that begin on one landing: the later label stands farther back from the other way.
    const double apart = 1.4 * kText * printScale_;
    // The shift is measured along the other way's direction, so the new label ends up exactly one
    // spacing behind the other. At a print scale of 100 that is 1.4 * 3.5 * 100 = 490 units.
    for (const Label& other : labels)
      if (place.Distance2d(other.place) < apart)
        place = place + other.begin * (other.begin.dotProduct(AcGeVector3d(other.place - place)) - apart);
    labels.push_back({path[0], begin, place});
    DrawDimensionText(target, PlaceDimensionText(text, place, layoutRotation_, look, printScale_), look);
  };
  // A middle floor shows both directions. The ways up go first, so a label for the way down is the
  // one that gives way.
  if (sizes_.floor != StairSizes::Top)
    for (const auto& way : drawing.Ways(false)) drawWay(way, L"上");
  if (sizes_.floor != StairSizes::Ground)
    for (const auto& way : drawing.Ways(true)) drawWay(way, L"下");
  return Acad::eOk;
}

Acad::ErrorStatus TDbStair::subTransformBy(const AcGeMatrix3d& m) {
  assertWriteEnabled();
  // The direction and the corner are taken from the old placement, so both must be read before
  // location, rotation or sizes change.
  AcGeVector3d along = m * (ToWorld() * AcGeVector3d::kXAxis);
  AcGePoint3d corner = location_;
  if (m.IsMirroring()) {
    // The lower right corner becomes the lower left one, and the stair starts on the other side.
    AcGePoint3dArray grips;
    subGetGripPoints(grips);
    // Grip 0 is the insertion point and grip 2 the lower right corner of the outline. Mirrored at
    // the y axis, an unturned stair's x axis points to the left; negating it brings the rotation
    // back to 0.
    corner = grips[2];
    along = -along;
    if (StartsElsewhereWhenMirrored()) sizes_.startSide = !sizes_.startSide;
  }
  location_ = m * corner;
  rotation_ = std::atan2(along.y, along.x);
  const double scale = PlanScale(m);
  // cutStep is not scaled, because it counts steps and is no length.
  for (double* length : {&sizes_.flightWidth, &sizes_.stepWidth, &sizes_.well, &sizes_.landingDepth})
    *length *= scale;
  TurnLayout(m);
  return Acad::eOk;
}

Acad::ErrorStatus TDbStair::subGetGripPoints(AcGePoint3dArray& points) const {
  const StairPlan plan = Plan();
  // The box is measured in the stair frame and its corners are transformed afterwards, so the
  // grips turn with the stair. subTransformBy relies on their order: insertion point, then lower
  // left, lower right, upper right, upper left.
  AcDbExtents box;
  for (const StairFlight& flight : plan.flights) {
    const AcGeVector3d up = Towards(flight.climb);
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
  // Whichever grip is dragged, the whole stair moves; sizes and rotation stay.
  location_ = AcGePoint3d(location_) + offset;
  return Acad::eOk;
}
