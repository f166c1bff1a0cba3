// Sides, signs, directions and distances that every command relies on.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <numbers>

#include "platform/kernel/geometry/polygon.h"

namespace {

using std::numbers::pi;
using Point = TADSGePoint3d;
using Segment = ZYGeCurveSegment;

// The last argument is the line flag: 1 ends the curve at its end points, 0 lets it run on
// endlessly. The tables below rely on these three being bounded.
const Segment kLine({0, 0}, {1000, 0}, 0, 1);
const Segment kArc({1000, 0}, {0, 1000}, pi / 2, 1);         // about the origin
const Segment kClockwise({0, 1000}, {1000, 0}, -pi / 2, 1);  // the same, run backwards
const Point kAbove(200, 300);

Point OnCircle(double degrees, double radius = 1000) {
  return {radius * std::cos(degrees * pi / 180), radius * std::sin(degrees * pi / 180)};
}

// Nodes added without an angle start straight segments, so arcs have to be appended by hand in the
// tests that need them.
ZYGePoly2D Path(std::initializer_list<Point> nodes, int closed = 0) {
  ZYGePoly2D path(closed);
  for (const auto& p : nodes) path.AppendNode(p);
  return path;
}
// Runs counter-clockwise, so its right side, the positive one for offsets, is the outside.
const ZYGePoly2D kSquare = Path({{0, 0}, {100, 0}, {100, 100}, {0, 100}}, 1);

// Points compared to a hundredth of what counts as one point.
std::string Text(const Point& p) {
  char text[100];
  // Adding 0.0 turns a negative zero into a plain one; otherwise "-0" and "0" would differ as text
  // though the points are equal.
  const auto round = [](double v) { return std::round(v * 1e4) / 1e4 + 0.0; };
  snprintf(text, sizeof text, "(%g,%g,%g)", round(p.x), round(p.y), round(p.z));
  return text;
}
std::string Text(const TADSGePointList& points) {
  std::string text;
  for (const auto& p : points) text += Text(p);
  return text;
}
// Variadic because the coordinates of the expected point contain commas, which the preprocessor
// would take for separate arguments. Comparing text also makes a failure print both points.
#define EXPECT_POINT(actual, ...) EXPECT_EQ(Text(actual), Text(Point(__VA_ARGS__)))

TEST(Geometry, SidesAndSignedDistances) {
  // Side 0 is left and 1 is right. The centre of a counter-clockwise arc lies to its left, so it
  // gives -1000, and the same arc run backwards gives +1000. The last row shows the difference
  // between the two methods: 0.004 to the right still counts as on the line, which is side 0, yet
  // the distance is not rounded away.
  const struct {
    const Segment& curve;
    Point p;
    int side;
    double distance;
  } cases[] = {{kLine, kAbove, 0, -300},         {kLine, {200, -300}, 1, 300},
               {kLine, {200, 0}, 0, 0},          {kLine, {1500, 5}, 0, -5},
               {kLine, {5000, -40}, 1, 40},      {kArc, {0, 0}, 0, -1000},
               {kClockwise, {0, 0}, 1, 1000},    {kArc, {1200, 0}, 1, 200},
               {kClockwise, {1200, 0}, 0, -200}, {kLine, {500, -0.004}, 0, 0.004}};
  for (const auto& c : cases) {
    EXPECT_EQ(c.curve.OnWhichSide(c.p), c.side) << Text(c.p);
    EXPECT_NEAR(c.curve.GetDist2Me(c.p), c.distance, 1e-9) << Text(c.p);
  }
  // A parallel axis is reached from the signed distance, on either side.
  const ZYGeLine first({0, 0}, {0, 5000});
  for (const double x : {3000.0, -3000.0}) {
    Point reached;
    // The line points up, so its direction less pi/2 is 0, to the right. At x = 3000 the distance
    // is +3000 and the polar step goes right; at x = -3000 it is -3000 and the same step goes
    // left, with no case for the side.
    acutPolar(Point(), first.Direction() - pi / 2, Segment(first).GetDist2Me({x, 0}), reached);
    EXPECT_POINT(reached, x, 0);
  }
}

TEST(Geometry, OffsetsOfSegments) {
  EXPECT_EQ(kLine.Offset(0, 100).StartPoint().y, 100);
  EXPECT_EQ(kLine.Offset(1, 100).StartPoint().y, -100);
  // With a side given, the sign of the distance is ignored: -100 to the right is the same as 100
  // to the right.
  EXPECT_EQ(kLine.Offset(1, -100).StartPoint().y, -100);
  EXPECT_EQ(kLine.Offset(100).EndPoint().y, -100);
  EXPECT_EQ(ZYGeLine({0, 0}, {10, 0}).Offset(2).StartPoint().y, -2);
  // Left of the counter-clockwise arc is towards its centre, so the radius shrinks from 1000 to
  // 900. Left of the clockwise one is outwards, which gives 1100, and its angle stays negative.
  EXPECT_NEAR(kArc.Offset(0, 100).GetCircle().GetRadius(), 900, 1e-9);
  EXPECT_NEAR(kClockwise.Offset(0, 100).GetCircle().GetRadius(), 1100, 1e-9);
  EXPECT_NEAR(kClockwise.Offset(0, 100).GetBulge(), -pi / 2, 1e-9);
  // The offset uses up the whole radius of 1000, so no arc is left.
  EXPECT_FALSE(kArc.Offset(0, 1000).IsValid());
}

TEST(Geometry, DirectionsRunAlongTheCurve) {
  // The direction from the end looks back into the curve, opposite to the running direction there:
  // the arc arrives at (0,1000) heading pi, so the value is 0. At 45 degrees the clockwise arc
  // heads for -pi/4, which is expected as 7 * pi / 4 because directions are given from 0 up to 2 *
  // pi.
  const struct {
    const Segment& curve;
    double fromStart, fromEnd, at45;
  } cases[] = {{kLine, 0, pi, 0}, {kArc, pi / 2, 0, 3 * pi / 4}, {kClockwise, 0, pi / 2, 7 * pi / 4}};
  for (const auto& c : cases) {
    EXPECT_NEAR(c.curve.IDirection(0), c.fromStart, 1e-9);
    EXPECT_NEAR(c.curve.IDirection(1), c.fromEnd, 1e-9);
    EXPECT_NEAR(c.curve.Direction(OnCircle(45)), c.at45, 1e-9);
  }
}

TEST(Geometry, Projection) {
  // The curve is held by value here, since some rows build a temporary that a reference would
  // outlive. The foot may lie beyond the end of a line or off the arc on its full circle, as
  // (0,-1000) does, and it takes its z from the curve, not from the point.
  const struct {
    Segment curve;
    Point p;
    int result;
    Point foot;
  } cases[] = {
      {kLine, {1500, 40}, RTNORM, {1500, 0}},
      {kArc, {0, -500}, RTNORM, {0, -1000}},
      {kArc, {0, 0}, RTERROR, {7, 7}},
      {Segment({5, 5}, {5, 5}, 0, 1), {9, 9}, RTERROR, {7, 7}},
      {Segment({0, 0, 3000}, {10, 0, 3000}, 0, 1), {5, 5}, RTNORM, {5, 0, 3000}},
  };
  for (const auto& c : cases) {
    // A mark no projection in the table yields, so the rows with RTERROR can show that the foot
    // was left alone.
    Point foot(7, 7);
    EXPECT_EQ(c.curve.ProjectToMe(c.p, foot), c.result) << Text(c.p);
    EXPECT_EQ(Text(foot), Text(c.foot));
  }
  EXPECT_EQ(Point(3, 4).Distance({}, {}), 5);
}

TEST(Geometry, NearestEndAndHits) {
  EXPECT_POINT(kLine.NearPoint({300, 5}), 0, 0);
  EXPECT_POINT(kLine.NearPoint({600, 0}), 1000, 0);
  // Exactly in the middle both ends are equally near, and the start wins.
  EXPECT_POINT(kLine.NearPoint({500, 0}), 0, 0);
  EXPECT_POINT(kLine.FarPoint({300, 5}), 1000, 0);
  EXPECT_POINT(kLine.closestPointTo({300, 5}), 300, 0);
  // Unlike ProjectToMe, the closest point of a bounded line stops at its end.
  EXPECT_POINT(kLine.closestPointTo({3000, 5}), 1000, 0);

  // Codes: 1 left, 2 right, 3 start, 4 end, 5 on the curve between them, 0 on its extension. The
  // arc at 200 degrees is such an extension, being on the circle but not on the arc. An empty
  // segment has its start at the origin and gives 0 elsewhere.
  const struct {
    Segment curve;
    Point p;
    int code;
  } hits[] = {{kLine, kAbove, 1},      {kLine, {200, -300}, 2},   {kLine, {0, 0}, 3},
              {kLine, {1000, 0}, 4},   {kLine, {500, 0}, 5},      {kLine, {1500, 0}, 0},
              {kArc, OnCircle(45), 5}, {kArc, OnCircle(200), 0},  {kArc, {0, 500}, 1},
              {kArc, {0, 1500}, 2},    {kClockwise, {0, 500}, 2}, {kArc, {0, 1000}, 4},
              {Segment(), {0, 0}, 3},  {Segment(), {7, 0}, 0}};
  for (const auto& h : hits) {
    // The code must not depend on the flag: a point past the end of an endless line is still an
    // extension, not a hit.
    for (const int flag : {0, 1}) {
      auto curve = h.curve;
      curve.SetLineFlag(flag);
      EXPECT_EQ(curve.HitTest2d(h.p), h.code) << Text(h.p) << " flag " << flag;
    }
  }
  const ZYGeCircle circle({0, 0}, 10);
  // For a circle, 1 is inside and 2 outside, which agrees with left and right of a
  // counter-clockwise run.
  EXPECT_EQ(circle.HitTest2d({5, 0}), 1);
  EXPECT_EQ(circle.HitTest2d({15, 0}), 2);
  EXPECT_EQ(circle.HitTest2d({0, 10}), 5);
}

TEST(Geometry, PathDistances) {
  // On the arc, 30 degrees is 1000 * pi / 6 = 523.6 from the start and 60 degrees, 1047.2, from
  // the end. At -10 degrees the point lies 174.5 before the start, and from the end it is reached
  // by going on round the circle for 260 degrees, hence -4537.9. The last two rows lie just off
  // the ends but within the tolerance, so they count as the ends instead of jumping to the far way
  // round.
  const struct {
    const Segment& curve;
    Point p;
    double fromStart, fromEnd;
  } cases[] = {{kLine, {-50, 0}, -50, 1050},           {kLine, {1030, 0}, 1030, -30},
               {kArc, OnCircle(30), 523.6, 1047.2},    {kArc, OnCircle(-10), -174.5, -4537.9},
               {kArc, OnCircle(100), -4537.9, -174.5}, {kClockwise, OnCircle(30), 1047.2, 523.6},
               {kArc, {-0.005, 1000}, 1570.8, 0},      {kArc, {1000, -0.005}, 0, 1570.8}};
  for (const auto& c : cases) {
    EXPECT_NEAR(c.curve.PathDistance(c.p, 1), c.fromStart, 0.06) << Text(c.p);
    EXPECT_NEAR(c.curve.PathDistance(c.p, 0), c.fromEnd, 0.06) << Text(c.p);
  }
  // Polar is the way back, beyond the ends too.
  for (const auto* curve : {&kLine, &kArc, &kClockwise}) {
    // From the start, -100 leads off the curve, and from the end, 100 leads into it, so both kinds
    // of distance are checked against PathDistance.
    Point p;
    ASSERT_EQ(curve->Polar(-100, p, 1), RTNORM);
    EXPECT_NEAR(curve->PathDistance(p, 1), -100, 1e-6);
    ASSERT_EQ(curve->Polar(100, p, 0), RTNORM);
    EXPECT_NEAR(curve->PathDistance(p, 0), 100, 1e-6);
  }
}

TEST(Geometry, Intersections) {
  const auto line = [](Point a, Point b, int flag) { return Segment(a, b, 0, flag); };
  // A copy, since the shared arc is const; with flag 0 it meets other curves on its full circle.
  auto endlessArc = kArc;
  endlessArc.SetLineFlag(0);
  const Point none(7, 7);
  // Both flags matter: a point has to lie on each curve that is bounded. So the line at 45 degrees
  // meets the endless arc twice but the quarter arc once. A gap of 0.005 still touches while 0.1
  // does not, and the points take their z from the curve the method is called on, 5 in the row
  // that mixes heights. The two radial lines would meet at the origin, which counts only when both
  // are endless.
  const struct {
    Segment curve, other;
    std::string points;
  } cases[] = {
      {kLine, line({500, 5}, {500, 10}, 1), ""},
      {kLine, line({500, 5}, {500, 10}, 0), Text(Point(500, 0))},
      {kLine, line({1000, 0}, {1000, 50}, 1), Text(Point(1000, 0))},
      {kLine, line({1000.005, 0}, {1000.005, 50}, 1), Text(Point(1000.005, 0))},
      {kLine, line({1000.1, 0}, {1000.1, 50}, 1), ""},
      {kLine, line({500, 0}, {2000, 0}, 1), ""},
      {kLine, line({0, 5}, {1000, 5}, 0), ""},
      {endlessArc, line({100, 100}, {200, 200}, 0), Text(OnCircle(45)) + Text(OnCircle(225))},
      {kArc, line({100, 100}, {200, 200}, 0), Text(OnCircle(45))},
      {endlessArc, line({-5000, 1000}, {5000, 1000}, 0), Text(Point(0, 1000))},
      {line({0, 0, 5}, {1000, 0, 5}, 0), Segment({1000, 0}, {0, 1000}, pi / 2, 0),
       Text(Point(1000, 0, 5)) + Text(Point(-1000, 0, 5))},
      {endlessArc, ZYGeCircle({1000, 0}, 1000), Text(OnCircle(-60)) + Text(OnCircle(60))},
      {kArc, ZYGeCircle({1000, 0}, 1000), Text(OnCircle(60))},
      {endlessArc, ZYGeCircle({0, 0}, 1000), ""},
      {endlessArc, ZYGeCircle({2000, 0}, 1000), Text(Point(1000, 0))},
      {line(OnCircle(10, 6000), OnCircle(10, 14000), 1), line(OnCircle(40, 6000), OnCircle(40, 14000), 1),
       ""},
      {line(OnCircle(10, 6000), OnCircle(10, 14000), 0), line(OnCircle(40, 6000), OnCircle(40, 14000), 0),
       Text(Point())},
      // A ray as long as inside tests use it, against a short edge.
      {line({10, -1}, {10, 1}, 1), line({0, 0}, {1e10, 0}, 1), Text(Point(10, 0))},
  };
  int row = 0;
  for (const auto& c : cases) {
    Point found[2] = {none, none};
    const int count = c.curve.Intersection(c.other, found[0], found[1]);
    std::string points;
    for (int i = 0; i < count; i++) points += Text(found[i]);
    EXPECT_EQ(points, c.points) << "row " << row;
    // Slots beyond the count must still hold the mark, as callers may keep earlier values in them.
    for (int i = count; i < 2; i++) EXPECT_EQ(Text(found[i]), Text(none)) << "row " << row;
    row++;
  }
}

TEST(Geometry, ArcsAndSectors) {
  // Half a turn has its chord through the centre, so the middle of the arc is a full radius, 1000,
  // away from the chord at (0,1000).
  const Segment half({1000, 0}, {-1000, 0}, pi, 1);
  EXPECT_NEAR(half.GetLength(), 3141.593, 1e-3);
  EXPECT_POINT(half.MidPoint(), 0, 1000);

  // The three points are given clockwise, but an arc runs counter-clockwise, so start and end
  // change places. The clockwise segment does the same when turned into an arc.
  const ZYGeArc through({0, 1000}, OnCircle(45), {1000, 0});
  EXPECT_POINT(through.GetStartPoint(), 1000, 0);
  EXPECT_NEAR(through.GetBulge(), pi / 2, 1e-9);
  EXPECT_POINT(kClockwise.GetArc().GetStartPoint(), 1000, 0);

  const double degree = pi / 180;
  // From 350 to 10 degrees the arc passes 0 and spans 20 degrees, 349.07 at this radius, not -340.
  // Equal angles mean the full circle, not an empty arc.
  EXPECT_NEAR(ZYGeArc({}, 1000, 350 * degree, 10 * degree).GetLength(), 349.07, 0.01);
  EXPECT_NEAR(ZYGeArc({}, 1000, pi, 2 * pi).GetLength(), 3141.59, 0.01);
  EXPECT_NEAR(ZYGeArc({}, 1000, 0, 0).GetLength(), 6283.19, 0.01);
  EXPECT_TRUE(ZYGeArc({}, 1000, 0, pi / 2).PtOnArc({0, 1000}));
  EXPECT_FALSE(ZYGeArc({}, 1000, 0, pi / 2).PtOnArc({-1000, 0}));
  const ZYGeSector sector{350 * degree, 10 * degree};
  EXPECT_TRUE(sector.Has(0));
  // The limits belong to the sector, as the end point belongs to the arc above.
  EXPECT_TRUE(sector.Has(10 * degree));
  EXPECT_FALSE(sector.Has(pi));

  auto shorter = kArc;
  // New end points on the same circle keep the centre, so moving the start to 45 degrees halves
  // the angle. Keeping the angle of pi/2 instead would give another circle.
  shorter.SetPoints(OnCircle(45), shorter.EndPoint());
  EXPECT_POINT(shorter.GetCircle().Center(), 0, 0);
  EXPECT_NEAR(shorter.GetBulge(), pi / 4, 1e-9);

  auto mirrored = kArc;
  // Mirroring about the y axis turns a counter-clockwise run into a clockwise one, so the angle
  // has to change its sign; the centre lies on the axis and stays.
  mirrored.transformBy(AcGeMatrix3d().setToMirroring(AcGePoint3d::kOrigin, AcGeVector3d::kYAxis));
  EXPECT_NEAR(mirrored.GetBulge(), -pi / 2, 1e-9);
  EXPECT_POINT(mirrored.GetCircle().Center(), 0, 0);
}

TEST(Geometry, PointsAnglesAndMatrices) {
  // Points are ordered by x, then by y. An x that differs by only 0.001 counts as equal, so y
  // decides in the first line, while in the third x decides although y is smaller.
  EXPECT_TRUE(Point(0.001, 5) > Point(0, 0));
  EXPECT_TRUE(Point(0.001, 0) == Point(0, 0));
  EXPECT_TRUE(Point(1, 0) > Point(0, 9));
  EXPECT_NEAR(acutAngle(Point(0, 0), Point(0, -5)), 3 * pi / 2, 1e-12);
  EXPECT_EQ(acutAngle(Point(3, 3), Point(3, 3)), 0);
  Point p(1, 2, 7);
  // The same point is origin and result, so the call must cope with both being one variable. The z
  // of the origin is carried over.
  acutPolar(p, pi / 2, 3, p);
  EXPECT_POINT(p, 1, 5, 7);
  EXPECT_EQ(acutDistance(Point(0, 0, 0), Point(0, 3, 4)), 5);

  double matrix[4][4];
  Point().GetRotationMatrix(pi / 2, matrix);
  Point turned(1000, 0);
  turned.TransformBy(matrix);
  EXPECT_POINT(turned, 0, 1000);
  EXPECT_NEAR(AcGeVector3d::kXAxis.angleTo(-AcGeVector3d::kYAxis, AcGeVector3d::kZAxis), 3 * pi / 2, 1e-12);
}

TEST(Geometry, AreaOrientationAndOffsetOfPaths) {
  auto clockwise = kSquare;
  clockwise.Reverse();
  // Area is negative for a counter-clockwise path and positive for a clockwise one, so the sign
  // tells the running direction.
  EXPECT_EQ(kSquare.PathArea(), -10000);
  EXPECT_EQ(clockwise.PathArea(), 10000);

  const auto corner = Path({{0, 0}, {100, 0}, {100, 100}});
  // The inner corner is where the two shifted lines meet, (110,-10), while the open ends move
  // square to their own segment.
  EXPECT_EQ(Text(corner.Offset(10)), Text(Path({{0, -10}, {110, -10}, {110, 100}})));
  EXPECT_EQ(Text(corner.Offset(-10)), Text(Path({{0, 10}, {90, 10}, {90, 100}})));
  Point low, high;
  ASSERT_EQ(kSquare.Offset(10).GetExtend(low, high), RTNORM);
  EXPECT_EQ(Text(low) + Text(high), Text(Point(-10, -10)) + Text(Point(110, 110)));
  // The same positive offset goes inwards once the path runs clockwise, as right is then the
  // inside.
  ASSERT_EQ(clockwise.Offset(10).GetExtend(low, high), RTNORM);
  EXPECT_EQ(Text(low) + Text(high), Text(Point(10, 10)) + Text(Point(90, 90)));

  // The circle round a box, from its corners.
  ZYGePoly2D circle(1);
  const Point corners[] = {{0, 0}, {6, 0}, {6, 8}, {0, 8}};
  // The box of 6 by 8 has a diagonal of 10, so the circle has radius 5 about (3,4). A side of 6
  // spans twice the angle whose tangent is 3/4, a side of 8 twice that of 4/3, and the four add up
  // to 2 * pi.
  const double angles[] = {2 * std::atan2(3, 4), 2 * std::atan2(4, 3), 2 * std::atan2(3, 4),
                           2 * std::atan2(4, 3)};
  for (int i = 0; i < 4; i++) circle.AppendNode(corners[i], angles[i]);
  EXPECT_NEAR(circle.PathArea(), -25 * pi, 1e-9);
  const auto wider = circle.QuickOffset(0.7);
  for (int i = 0; i < 4; i++) {
    EXPECT_NEAR(wider[i].Distance2d({3, 4}), 5.7, 1e-9);
    EXPECT_NEAR(wider.GetBulge(i), angles[i], 1e-9);
  }
  // Inwards by 6 is more than the radius of 5, so nothing is left and the path is empty.
  EXPECT_TRUE(!circle.Offset(-6));

  // Segment k stays segment k, also past a doubled node; an arc between lines keeps its centre.
  const auto doubled = Path({{0, 0}, {100, 0}, {100, 0}, {100, 100}}).Offset(10);
  // The doubled node keeps its zero-length segment in the result, so that indices in the offset
  // path still match those of the original.
  EXPECT_EQ(Text(doubled), Text(Path({{0, -10}, {110, -10}, {110, -10}, {110, 100}})));
  ZYGePoly2D rounded;
  rounded.AppendNode(Point(0, 0));
  rounded.AppendNode(Point(90, 0), pi / 2);
  rounded.AppendNode(Point(100, 10));
  rounded.AppendNode(Point(100, 100));
  Segment arc;
  const auto outside = rounded.Offset(5);
  // The arc turns left about (90,10) with radius 10, so 5 to the right widens it to 15.
  outside.Nth(1, arc);
  EXPECT_POINT(arc.GetCircle().Center(), 90, 10);
  EXPECT_NEAR(arc.GetCircle().GetRadius(), 15, 1e-9);
}

TEST(Geometry, NodesAndSegmentsOfPaths) {
  // A positive code is a node, a negative one a segment, both counted from 1 so that 0 can mean no
  // hit. The corner (100,0) also lies on two segments, but the node comes first; -4 is the closing
  // side.
  const struct {
    Point p;
    int code;
  } hits[] = {{{50, 0}, -1}, {{0, 50}, -4}, {{100, 0}, 2}, {{50, 50}, 0}};
  for (const auto& h : hits) EXPECT_EQ(kSquare.HitTestOnCurve(h.p, 0.01), h.code) << Text(h.p);

  // On the chord of an arc: inside where that bows outwards.
  for (int side = 0; side < 4; side++)
    for (const double angle : {pi / 2, -pi / 2}) {
      ZYGePoly2D bowed(1);
      for (int i = 0; i < 4; i++) bowed.AppendNode(kSquare[i], i == side ? angle : 0);
      // On this counter-clockwise square a positive angle bows the side outwards and takes the
      // middle of its chord inside; a negative one cuts it off. Each side has its turn, the
      // closing one included.
      EXPECT_EQ(bowed.Has((kSquare[side] + kSquare[(side + 1) % 4]) / 2), angle > 0) << side << " " << angle;
    }

  auto open = kSquare;
  open.SetClosed(0);
  Segment segment;
  EXPECT_EQ(kSquare.TotalSegments(), 4);
  EXPECT_EQ(open.TotalSegments(), 3);
  // A closed flag adds a closing segment only when there is a second node to close from.
  EXPECT_EQ(Path({{1, 1}}, 1).TotalSegments(), 0);
  EXPECT_NE(open.Nth(3, segment, nullptr), RTNORM);
  EXPECT_NE(open.Nth(-1, segment, nullptr), RTNORM);

  ZYGePoly2D joined;
  joined.AppendSegment(kLine, 0);
  joined.AppendSegment(Segment({1000, 0}, {1000, 1000}, 0.5, 1), 1);
  // The end of the first segment and the start of the second are one node, so two segments give
  // three nodes.
  EXPECT_EQ(joined.Length(), 3);
  EXPECT_EQ(joined.TotalSegments(), 2);
  joined.Reverse();
  joined.Nth(0, segment);
  EXPECT_POINT(segment.EndPoint(), 1000, 0);
  // Reversed, the arc comes first and turns the other way, so its angle changes sign as well as
  // its place. The line of 1000 is now last, and 400 before the end is therefore (400,0).
  EXPECT_EQ(segment.GetBulge(), -0.5);
  EXPECT_NEAR(joined.PathDistance2d({1000, 0}) + 1000, joined.GetLength(), 1e-6);
  EXPECT_POINT(joined.GetPoint(joined.GetLength() - 400), 400, 0);

  auto thinned = Path({{0, 0}, {0, 0}, {5, 0}, {5, 5}, {0, 0}}, 1);
  thinned.Compress();
  // Both the doubled first node and the last one, which repeats the first in a closed path, are
  // dropped.
  EXPECT_EQ(Text(thinned), Text(Path({{0, 0}, {5, 0}, {5, 5}})));

  ZYGePoly2D angles;
  angles.AppendNode(Point(0, 0), pi / 2);
  angles.AppendNode(Point(1, 0), 0.5);
  angles.AppendNode(Point(2, 0), 0);
  angles.RemoveNode(0);
  angles.RemoveBugle(0);
  // Nodes and angles are removed by a call each. After both, the 0.5 that belonged to the second
  // node stands at index 0 with it.
  EXPECT_EQ(angles.GetBulge(0), 0.5);
  EXPECT_EQ(angles.GetBulge(1), 0);

  EXPECT_EQ(Text(ZYGeRectAngle({5, 9}, {1, 2}).AsPoly2D()), Text(Path({{1, 2}, {5, 2}, {5, 9}, {1, 9}})));
  // An open arc cut into 20 chords has one point more than chords.
  EXPECT_EQ(kArc.AsPoly2D().MapToPolygon(20).Length(), 21);
}

TEST(Geometry, PointsInOrderAlongACurve) {
  TSortedVertexList list(kLine);
  // The list begins with the two ends of the curve. A point beside it is kept as given, and a
  // second one at the same place along the curve is accepted but not added. AsPoly2D then moves
  // the points onto the curve.
  EXPECT_EQ(list.Insert({400, 60}), RTNORM);
  EXPECT_EQ(list.Insert({400, 0}), RTNORM);
  EXPECT_EQ(Text(list), Text(Path({{0, 0}, {400, 60}, {1000, 0}})));
  EXPECT_EQ(Text(list.AsPoly2D()), Text(Path({{0, 0}, {400, 0}, {1000, 0}})));

  TSortedVertexList sorted(kLine);
  // A repeated 300 succeeds without a second node, whereas a point past an end, or on one, is
  // refused.
  const std::pair<double, int> inserted[] = {
      {300, RTNORM}, {100, RTNORM}, {300, RTNORM}, {1200, RTERROR}, {0, RTERROR}};
  for (const auto& [x, result] : inserted) EXPECT_EQ(sorted.Insert({x, 0}), result) << x;
  EXPECT_EQ(Text(sorted), Text(Path({{0, 0}, {100, 0}, {300, 0}, {1000, 0}})));
  // What counts are the present ends.
  sorted.Replace(0, new Point(200, 0));
  // The start now lies at 200, so 150 is before it although it is still on the original line.
  EXPECT_EQ(sorted.Insert({150, 0}), RTERROR);

  for (const auto& curve : {kArc, kClockwise}) {
    TSortedVertexList onArc(curve);
    EXPECT_EQ(onArc.Insert(OnCircle(45, 1200)), RTNORM);
    EXPECT_EQ(onArc.Insert(OnCircle(100)), RTERROR);
    const auto path = onArc.AsPoly2D();
    ASSERT_EQ(path.TotalSegments(), 2);
    EXPECT_POINT(path[1], OnCircle(45));
    // The point at radius 1200 is moved to the circle at 45 degrees and splits the quarter into
    // two equal angles, each with the sign of the curve.
    EXPECT_NEAR(path.GetBulge(0), curve.GetBulge() / 2, 1e-9);
    EXPECT_NEAR(path.GetBulge(1), curve.GetBulge() / 2, 1e-9);
  }
}

// Whatever users draw: no result is NaN, nothing crashes.
TEST(Geometry, DegenerateInput) {
  // Among these, the angle of 1e-300 on a chord of 10 means a radius near 1e301, whose square
  // overflows a double, and three points in a row have no finite circle at all.
  const Segment curves[] = {Segment(),
                            Segment({5, 5}, {5, 5}, 0, 1),
                            Segment({5, 5}, {5, 5}, pi, 1),
                            Segment({5, 5}, {5, 5}, 2 * pi, 1),
                            Segment({0, 0}, {10, 0}, 2 * pi, 0),
                            Segment({0, 0}, {1e-9, 0}, 1, 0),
                            Segment({0, 0}, {10, 0}, 1e-300, 1),
                            ZYGeCircle({5, 5}, 0),
                            ZYGeArc(),
                            ZYGeArc({0, 0}, {5, 0}, {10, 0}),
                            ZYGeArc({1, 1}, {1, 1}, {1, 1}),
                            kArc.Offset(0, 1000),
                            kLine,
                            kArc};
  const Point points[] = {{0, 0}, {5, 5}, {1e12, -1e12}};
  // Infinity fails here as well as NaN.
  const auto check = [](double value) { EXPECT_TRUE(std::isfinite(value)); };
  const auto checkPoint = [&](const Point& p) { check(p.x), check(p.y), check(p.z); };
  for (const auto& curve : curves) {
    for (const auto& p : points) {
      // Made anew for each point, so a method that fails and leaves them untouched still passes
      // with finite coordinates.
      Point p1, p2;
      curve.ProjectToMe(p, p1), checkPoint(p1);
      check(curve.GetDist2Me(p)), check(curve.PathDistance(p, 1)), check(curve.Direction(p));
      checkPoint(curve.closestPointTo(p)), checkPoint(curve.MidPoint());
      curve.Polar(100, p1, 1), checkPoint(p1);
      for (const double d : {-1000.0, 0.0, 1000.0}) checkPoint(curve.Offset(d).EndPoint());
      check(p.Distance(curve)), check(curve.GetLength()), check(curve.GetArc().GetLength());
      // Each curve meets each other in both roles, and also itself.
      for (const auto& other : curves) curve.Intersection(other, p1, p2), checkPoint(p1), checkPoint(p2);
      TSortedVertexList list(curve);
      list.Insert(p);
      check(list.AsPoly2D().GetLength());
    }
  }
  for (const auto& path : {ZYGePoly2D(), ZYGePoly2D(1), Path({{1, 1}}, 1), Path({{1, 1}, {1, 1}}, 1),
                           Path({{0, 0}, {9, 0}, {0, 0}}), Path({{0, 0}, {9, 0}}, 1)}) {
    auto copy = path;
    copy.Compress(), copy.Reverse();
    for (const auto& p : copy.Offset(3)) checkPoint(p);
    check(path.PathArea()), check(path.PathDistance2d({3, 3})), checkPoint(path.GetPoint(4)),
        checkPoint(path.Center());
    Point low, high;
    // A single node or two equal ones still have extents, of zero size; only a path without nodes
    // has none.
    EXPECT_EQ(path.GetExtend(low, high), path.IsEmpty() ? RTERROR : RTNORM);
    path.MapToPolygon(0);
  }
}

}  // namespace
