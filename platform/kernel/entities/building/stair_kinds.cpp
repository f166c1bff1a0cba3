// Where the flights, landings and rails of each kind of stair lie.
#include "platform/kernel/entities/building/stair_kinds.h"

#include <algorithm>
#include <cmath>
#include <numeric>

// Computes the StairPlan of each kind of stair from its sizes, in the stair frame. A flight is
// anchored at the corner that is lower left to someone climbing it, so one that climbs down the
// page is anchored at its upper right on the page. A plan is laid out for one starting side; for
// the other a kind either picks other coordinates, reverses the climb with ClimbTheOtherWay, or
// reflects everything with Mirror. Kinds built up by turning corners end with their parts shifted
// into the origin. Numbers in the ways are indices into the flights, so the order of the flights
// must match them.
VEK_CLASS_BODY(TDbRectStair, TDbStair, L"VEK_RECTSTAIR")
VEK_CLASS_BODY(TDbCrossStair, TDbStair, L"VEK_CROSSSTAIR")
VEK_CLASS_BODY(TDbMultiStair, TDbStair, L"VEK_MULTISTAIR")
VEK_CLASS_BODY(TDbParallelStair, TDbStair, L"VEK_PARALLELSTAIR")
VEK_CLASS_BODY(TDbCornerStair, TDbStair, L"VEK_CORNERSTAIR")
VEK_CLASS_BODY(TDbDoubleMulStair, TDbStair, L"VEK_DOUBLEMULSTAIR")
VEK_CLASS_BODY(TDbScissorsStair, TDbStair, L"VEK_SCISSORSSTAIR")
VEK_CLASS_BODY(TDbTriangleStair, TDbStair, L"VEK_TRIANGLESTAIR")
VEK_CLASS_BODY(TDbRectCornerStair, TDbStair, L"VEK_RECTCORNERSTAIR")

namespace {

// Directions of climb as angles in the stair frame.
constexpr double kUp = M_PI / 2, kDown = -M_PI / 2, kLeft = M_PI, kRight = 0;

ZYGePoly2D Path(int closed, std::initializer_list<TADSGePoint3d> points) {
  ZYGePoly2D path(closed);
  for (const TADSGePoint3d& point : points) path.AppendNode(point);
  return path;
}

// From the inner left corner: outer left, outer right, inner right.
ZYGePoly2D Box(double left, double bottom, double right, double top) {
  // GetUpLeft2d and GetUpRight2d of the base class read corners 1 and 2, so this order must stay.
  return Path(1, {{left, bottom}, {left, top}, {right, top}, {right, bottom}});
}

// The same flights climbed from their other ends.
void ClimbTheOtherWay(StairPlan& plan, double flightWidth, double stepWidth) {
  for (StairFlight& flight : plan.flights) {
    const AcGeVector3d up = Towards(flight.climb);
    // The anchor moves to the diagonally opposite corner. A flight at the origin that climbs up,
    // 1200 wide and 2240 long, is then anchored at (1200, 2240) and climbs down.
    flight.lowLeft =
        AcGePoint3d(flight.lowLeft) + up * ((flight.steps - 1) * stepWidth) - up.perpVector() * flightWidth;
    flight.climb += M_PI;
    // A flight in line that lay beyond the first step now lies beyond the last one, and the
    // reverse.
    flight.partnerBelow = !flight.partnerBelow;
  }
  // The flights keep their numbers and step counts; just the order of climbing changes, so {1, 0}
  // becomes {0, 1}.
  for (auto& way : plan.ways) std::reverse(way.begin(), way.end());
}

// Puts the lower left corner of all parts into the origin.
void MoveToOrigin(StairPlan& plan, double flightWidth, double stepWidth) {
  // Flights may stand at a slant here, so all four corners are measured; two opposite ones would
  // not bound them. Rails are moved along but do not count for the size.
  AcDbExtents box;
  for (const StairFlight& flight : plan.flights) {
    const AcGeVector3d up = Towards(flight.climb);
    box.addPoint(flight.lowLeft);
    box.addPoint(AcGePoint3d(flight.lowLeft) - up.perpVector() * flightWidth +
                 up * ((flight.steps - 1) * stepWidth));
    box.addPoint(AcGePoint3d(flight.lowLeft) - up.perpVector() * flightWidth);
    box.addPoint(AcGePoint3d(flight.lowLeft) + up * ((flight.steps - 1) * stepWidth));
  }
  for (const ZYGePoly2D& landing : plan.landings)
    for (const TADSGePoint3d& corner : landing) box.addPoint(corner);
  const AcGeMatrix3d move = AcGeMatrix3d::translation(-box.minPoint().asVector());
  for (StairFlight& flight : plan.flights) flight.lowLeft = move * AcGePoint3d(flight.lowLeft);
  for (auto* const paths : {&plan.landings, &plan.rails})
    for (ZYGePoly2D& path : *paths) path.TransformBy(move);
}

void Mirror(StairPlan& plan, double flightWidth, double stepWidth) {
  const auto mirrored = [](const AcGePoint3d& point) { return TADSGePoint3d(-point.x, point.y, 0); };
  for (StairFlight& flight : plan.flights) {
    // A reflection swaps left and right, so the new anchor is the image of the old lower right
    // corner. The angle becomes its supplement: up stays up, right turns into left.
    const AcGeVector3d right = -Towards(flight.climb).perpVector();
    flight.lowLeft = mirrored(AcGePoint3d(flight.lowLeft) + right * flightWidth);
    flight.climb = M_PI - flight.climb;
  }
  for (auto* const paths : {&plan.landings, &plan.rails})
    for (ZYGePoly2D& path : *paths)
      for (int i = 0; i < path.Length(); i++) path[i] = mirrored(path[i]);
  // The reflection leaves the stair at negative x, so it has to be shifted back.
  MoveToOrigin(plan, flightWidth, stepWidth);
}

}  // namespace

StairPlan TDbRectStair::Plan() const {
  // Both flights end at the landing, so the shorter one starts or stops higher up. With 9 and 7
  // steps of 280 the lengths are 2240 and 1680: the first runs from 0 to 2240, the second from
  // 2240 back to 560.
  const double first = FlightLength(Steps(0)), second = FlightLength(Steps(1)), top = std::max(first, second);
  const double width = sizes_.flightWidth, far = width + sizes_.well, whole = far + width;
  const bool mirrored = sizes_.startSide != 0;
  StairPlan plan;
  plan.flights = {{{mirrored ? far : 0, top - first}, kUp, Steps(0)},
                  {{mirrored ? width : whole, top}, kDown, Steps(1)}};
  plan.landings = {Box(0, top, whole, top + sizes_.landingDepth)};
  // The rail reaches over the edge of both flights. For a width of 1200 and a well of 100 it runs
  // from 1150 to 1350.
  plan.rails = {Box(width - RailOverFlight(), 0, far + RailOverFlight(), top)};
  plan.ways = {{0, 1}};
  return plan;
}

StairPlan TDbCrossStair::Plan() const {
  // There is a landing at either end, and the lower one lifts the flights by its depth. The two
  // flights are climbed in opposite directions and form separate ways, as neither leads to the
  // other.
  const double first = FlightLength(Steps(0)), second = FlightLength(Steps(1));
  const double bottom = sizes_.landingDepth, top = bottom + std::max(first, second);
  const double width = sizes_.flightWidth, far = width + sizes_.well, whole = far + width;
  const bool mirrored = sizes_.startSide != 0;
  StairPlan plan;
  plan.flights = {{{mirrored ? far : 0, top - first}, kUp, Steps(0)},
                  {{mirrored ? width : whole, top}, kDown, Steps(1)}};
  plan.landings = {Box(0, top, whole, top + bottom), Box(0, 0, whole, bottom)};
  const double middle = (width + far) / 2;
  // The well is halved so that each flight has its own rail. The first box is the left half, hence
  // the swap when the first flight stands on the right: a rail keeps the number of its flight.
  plan.rails = {Box(width - RailOverFlight(), bottom, middle, top),
                Box(middle, bottom, far + RailOverFlight(), top)};
  if (mirrored) std::swap(plan.rails[0], plan.rails[1]);
  plan.ways = {{0}, {1}};
  return plan;
}

StairPlan TDbMultiStair::Plan() const {
  StairPlan plan;
  // Upper end of what has been placed so far. Two flights of 2240 with a landing of 1200 give a
  // landing from 2240 to 3440 and a second flight from there to 5680.
  double y = 0;
  for (const int steps : sizes_.steps) {
    if (y > 0) {
      plan.landings.push_back(Box(0, y, sizes_.flightWidth, y + sizes_.landingDepth));
      y += sizes_.landingDepth;
    }
    plan.flights.push_back({{0, y}, kUp, steps});
    y += FlightLength(steps);
  }
  // Makes one way with as many entries as there are flights; iota then numbers them from 0.
  plan.ways.emplace_back(plan.flights.size());
  std::iota(plan.ways[0].begin(), plan.ways[0].end(), 0);
  // The step counts stay with their places, so the first entry still describes the lowest flight
  // on the page, now climbed last.
  if (sizes_.startSide) ClimbTheOtherWay(plan, sizes_.flightWidth, sizes_.stepWidth);
  return plan;
}

StairPlan TDbParallelStair::Plan() const {
  // The outer flights share the first step count and the middle one has the second, whichever is
  // climbed first. The longer of the two sets the height of the landing.
  const double outer = FlightLength(Steps(0)), middle = FlightLength(Steps(1)), top = std::max(outer, middle);
  const double width = sizes_.flightWidth, pitch = width + sizes_.well, whole = 2 * pitch + width;
  StairPlan plan;
  plan.flights = {{{width, top}, kDown, Steps(0)},
                  {{pitch, top - middle}, kUp, Steps(1)},
                  {{whole, top}, kDown, Steps(0)}};
  plan.landings = {Box(0, top, whole, top + sizes_.landingDepth)};
  for (const double left : {width, pitch + width})
    plan.rails.push_back(Box(left - RailOverFlight(), 0, left + sizes_.well + RailOverFlight(), top));
  // The ways fork: both begin with the middle flight and go on to one side. Reversed, the outer
  // flights lead into the middle one.
  plan.ways = {{1, 0}, {1, 2}};
  if (sizes_.startSide) ClimbTheOtherWay(plan, width, sizes_.stepWidth);
  return plan;
}

StairPlan TDbCornerStair::Plan() const {
  const bool stemFirst = !sizes_.startSide;
  // The first step count belongs to whatever is climbed first. Since the plan is laid out with the
  // stem first, the counts are exchanged before the climb is reversed below.
  const int stemSteps = Steps(stemFirst ? 0 : 1), armSteps = Steps(stemFirst ? 1 : 0);
  const double stem = FlightLength(stemSteps), arm = FlightLength(armSteps), width = sizes_.flightWidth;
  const double over = RailOverFlight();
  StairPlan plan;
  // The arms lie in line on either side of the landing, so each has its partner beyond its first
  // step. The stem has none.
  plan.flights = {{{arm, stem}, kLeft, armSteps, true},
                  {{arm, 0}, kUp, stemSteps},
                  {{arm + width, stem + width}, kRight, armSteps, true}};
  plan.landings = {Box(arm, stem, arm + width, stem + width)};
  // Each rail follows the inner edge of the stem and turns along an arm, a little inside both, so
  // that its two legs meet in one corner.
  plan.rails = {
      Path(0, {{0, stem + over}, {arm + over, stem + over}, {arm + over, 0}}),
      Path(0, {{arm + width - over, 0}, {arm + width - over, stem + over}, {2 * arm + width, stem + over}})};
  plan.ways = {{1, 0}, {1, 2}};
  if (!stemFirst) ClimbTheOtherWay(plan, width, sizes_.stepWidth);
  return plan;
}

StairPlan TDbDoubleMulStair::Plan() const {
  // A middle flight leads to links on the left and right, and these to the outer flights. With a
  // width of 1200 and links of 1120 the whole is 3 * 1200 + 2 * 1120 = 5840 wide.
  const double outer = FlightLength(Steps(0)), stem = FlightLength(Steps(1)), link = FlightLength(Steps(2));
  const double width = sizes_.flightWidth, top = std::max(outer, stem), whole = 3 * width + 2 * link;
  const double middle = width + link, over = RailOverFlight();
  StairPlan plan;
  plan.flights = {{{width, top}, kDown, Steps(0)},
                  {{middle, top - stem}, kUp, Steps(1)},
                  {{whole, top}, kDown, Steps(0)},
                  {{middle, top}, kLeft, Steps(2), true},
                  {{middle + width, top + width}, kRight, Steps(2), true}};
  // These landings are as deep as a flight is wide; landingDepth is not used. They go from left to
  // right because the corner getters take the first and the last.
  for (const double left : {0.0, middle, whole - width})
    plan.landings.push_back(Box(left, top, left + width, top + width));
  plan.rails = {Path(0, {{width - over, top - outer},
                         {width - over, top + over},
                         {middle + over, top + over},
                         {middle + over, top - stem}}),
                Path(0, {{middle + width - over, top - stem},
                         {middle + width - over, top + over},
                         {whole - width + over, top + over},
                         {whole - width + over, top - outer}})};
  plan.ways = {{1, 3, 0}, {1, 4, 2}};
  if (sizes_.startSide) ClimbTheOtherWay(plan, width, sizes_.stepWidth);
  return plan;
}

StairPlan TDbScissorsStair::Plan() const {
  // Numbers 1 and 3 are the flights at index 0 and 2. If the others are climbed first, the step
  // counts are exchanged here and the climb is reversed at the end, so the first count again
  // belongs to the flights climbed first.
  const bool asDrawn = !sizes_.startSide;  // 1 and 3 are climbed first
  const int steps13 = Steps(asDrawn ? 0 : 1), steps24 = Steps(asDrawn ? 1 : 0);
  const double length13 = FlightLength(steps13), longest = std::max(length13, FlightLength(steps24));
  const double width = sizes_.flightWidth, whole = 2 * width + sizes_.well;
  const double upper = longest + sizes_.landingDepth;
  StairPlan plan;
  // All four flights touch the landing in the middle, two below and two above. With 9 steps of 280
  // and a landing of 1200 it lies between 2240 and 3440. The flights at index 1 and 3 start on it,
  // so their partners lie beyond their first step.
  plan.flights = {{{0, longest - length13}, kUp, steps13},
                  {{whole, longest}, kDown, steps24, true},
                  {{whole, upper + length13}, kDown, steps13},
                  {{0, upper}, kUp, steps24, true}};
  plan.landings = {Box(0, longest, whole, upper)};
  for (const double bottom : {0.0, upper})
    plan.rails.push_back(
        Box(width - RailOverFlight(), bottom, width + sizes_.well + RailOverFlight(), bottom + longest));
  // One way climbs the left side upwards, the other the right side downwards, each straight across
  // the landing.
  plan.ways = {{0, 3}, {2, 1}};
  if (!asDrawn) ClimbTheOtherWay(plan, width, sizes_.stepWidth);
  return plan;
}

int TDbTriangleStair::IsValid() const {
  // The flights must close a real triangle. Step counts of 5, 5 and 9 give lengths of 4, 4 and 8
  // treads, which fold flat and are refused.
  const double a = FlightLength(Steps(0)), b = FlightLength(Steps(1)), c = FlightLength(Steps(2));
  return TDbStair::IsValid() && a + b > c && b + c > a && c + a > b;
}

StairPlan TDbTriangleStair::Plan() const {
  const double a = FlightLength(Steps(0)), b = FlightLength(Steps(1)), c = FlightLength(Steps(2));
  const double width = sizes_.flightWidth;
  // The well: its corners are the inner ends of the flights.
  const double x = (a * a + c * c - b * b) / (2 * c);
  // The law of cosines gives the foot x of the second corner on the third side. Three sides of
  // 2240 put it at 1120 and the corner about 1940 high. The lower bound of 0 keeps the root
  // defined when the sides do not close.
  const AcGePoint3d corners[] = {{0, 0, 0}, {x, std::sqrt(std::max(a * a - x * x, 0.0)), 0}, {c, 0, 0}};
  StairPlan plan;
  // The climb goes clockwise round the well, so the well is on the right and each flight's left
  // edge lies one width outside it.
  for (int i = 0; i < 3; i++) {
    const AcGeVector3d up = (corners[(i + 1) % 3] - corners[i]).normal();
    plan.flights.push_back({corners[i] + up.perpVector() * width, std::atan2(up.y, up.x), Steps(i)});
  }
  for (int i = 0; i < 3; i++) {
    const StairFlight &flight = plan.flights[i], &next = plan.flights[(i + 1) % 3];
    const AcGeVector3d up = Towards(flight.climb);
    const AcGePoint3d end = AcGePoint3d(flight.lowLeft) + up * FlightLength(flight.steps);
    // The angle may come out a full turn off, which does not matter: the tangent of its half
    // repeats after half a turn. For equal sides the edges meet 1200 * 1.73, about 2078, past the
    // end of a flight 1200 wide.
    const double turn = next.climb - flight.climb;
    const AcGePoint3d outer = end + up * std::abs(width * std::tan(turn / 2));
    // The outer point stands twice, so corners 1 and 2, which the corner getters read, are both
    // that point.
    plan.landings.push_back(Path(1, {end, outer, outer, next.lowLeft, corners[(i + 1) % 3]}));
  }
  plan.ways = {{0, 1, 2}};
  if (sizes_.startSide)
    Mirror(plan, width, sizes_.stepWidth);
  else
    MoveToOrigin(plan, width, sizes_.stepWidth);
  return plan;
}

int TDbRectCornerStair::IsValid() const {
  return TDbStair::IsValid() && GetStairNum() >= 2 && GetStairNum() <= 4;
}

StairPlan TDbRectCornerStair::Plan() const {
  const double width = sizes_.flightWidth, over = RailOverFlight();
  StairPlan plan;
  plan.ways = {{}};
  ZYGePoly2D rail(0);
  AcGePoint3d lowLeft;
  double climb = kUp;
  // Every flight turns right by a quarter from the one before and starts where the last landing
  // ended.
  for (int i = 0; i < GetStairNum(); i++, climb -= M_PI / 2) {
    const AcGeVector3d up = Towards(climb), right = -up.perpVector();
    const AcGePoint3d end = lowLeft + up * FlightLength(Steps(i));
    plan.flights.push_back({lowLeft, climb, Steps(i)});
    plan.ways[0].push_back(i);
    if (i == 0) rail.AppendNode(lowLeft + right * (width - over));
    // With four flights the last one turns too, as its landing leads round towards the first.
    const bool turns = i + 1 < GetStairNum() || GetStairNum() == 4;
    // At a turn the rail runs a little past the flight's end, so that the same node also lies on
    // the line of the next flight's rail. The final end of an open stair stops level with its
    // flight.
    rail.AppendNode(end + right * (width - over) + up * (turns ? over : 0));
    if (turns)
      plan.landings.push_back(
          Path(1, {end + right * width, end, end + up * width, end + (up + right) * width}));
    // The far right corner of the landing is on the left of someone climbing the next flight. From
    // a flight ending at (0, 2240) with a width of 1200 it is (1200, 3440).
    lowLeft = end + (up + right) * width;
  }
  plan.rails = {rail};
  if (sizes_.startSide)
    Mirror(plan, width, sizes_.stepWidth);
  else
    MoveToOrigin(plan, width, sizes_.stepWidth);
  return plan;
}
