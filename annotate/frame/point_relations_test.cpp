// Where points lie on curves.
#include "annotate/frame/point_relations.h"

#include <gtest/gtest.h>

#include <cmath>
#include <utility>

#include "platform/kernel/services/options.h"

// Compares the point relations with tables of points and expected codes, which are the numbers of
// PointRelation. The first test takes single curves, among them an arc over angle 0. The second
// takes polygons: one with a curved side, one with a corner level with the point, one of two half
// circles and one with too few sides. It changes the global tolerance for a single check and must
// put it back for those that follow.
TEST(PointRelations, TellThePlaceOnACurve) {
  const ZYGeLine line({0, 0, 0}, {10, 0, 0});
  const struct {
    double x, y;
    int relation;
  } onLine[] = {{0, 0, 1}, {10, 0, 2}, {5, 0, 3}, {12, 0, 4}, {-1, 0, 4}, {5, 1, 0}};
  for (const auto& test : onLine)
    EXPECT_EQ(GetPtLineRelation({test.x, test.y, 0}, line), test.relation) << test.x;

  // The curves have radius 10, so any other radius puts the point off them.
  const auto onCircle = [](double degrees, double radius = 10) {
    const double angle = degrees * M_PI / 180;
    return TADSGePoint3d(radius * std::cos(angle), radius * std::sin(angle), 0);
  };
  const ZYGeArc arc({0, 0, 0}, 10, 350 * M_PI / 180, 10 * M_PI / 180);  // over angle 0
  // The rows for 355 and 0 lie on either side of the jump from 360 to 0 degrees.
  const struct {
    double degrees;
    int relation;
  } onArc[] = {{350, 1}, {10, 2}, {0, 3}, {355, 3}, {180, 0}, {20, 0}};
  for (const auto& test : onArc)
    EXPECT_EQ(GetPtArcRelation(onCircle(test.degrees), arc), test.relation) << test.degrees;
  EXPECT_EQ(GetPtArcRelation(onCircle(0, 11), arc), 0);

  const ZYGeCircle circle({0, 0, 0}, 10);
  EXPECT_EQ(GetPtCircleRelation(onCircle(30), circle), 1);
  EXPECT_EQ(GetPtCircleRelation(onCircle(30, 9), circle), 3);
  EXPECT_EQ(GetPtCircleRelation(onCircle(30, 11), circle), 0);
}

TEST(PointRelations, TellInsideFromOutside) {
  ZYGePoly2D path(1);  // a square with half a circle at its right side
  path.AppendNode({0, 0, 0});
  // The angle belongs to the side from here to (10, 10): a half circle of radius 5 about (10, 5),
  // which reaches x 15.
  path.AppendNode({10, 0, 0}, M_PI);
  path.AppendNode({10, 10, 0});
  path.AppendNode({0, 10, 0});
  // (14, 9) is 5.66 from (10, 5), so it lies outside the half circle though within its box. (5,
  // 0.001) still counts as on the edge, and (0, 20) lies only on the extension of the left side.
  const struct {
    double x, y;
    int relation;
  } cases[] = {{5, 5, 3},  {5, 0, 5},  {10, 10, 5}, {5, 0.001, 5}, {12, 5, 3}, {15, 5, 5},
               {16, 5, 0}, {14, 9, 0}, {-1, 5, 0},  {5, -3, 0},    {0, 20, 0}, {-5, -5, 0}};
  for (const auto& test : cases)
    EXPECT_EQ(GetPtPolyRelation({test.x, test.y, 0}, path), test.relation) << test.x << "," << test.y;

  // Vertices lie level with the point.
  ZYGePoly2D corner(1);
  // A ray from the origin to the right passes exactly through this corner, which must count as one
  // crossing.
  corner.AppendNode({10, 0, 0});
  corner.AppendNode({10 * std::cos(0.13 * M_PI), 10 * std::sin(0.13 * M_PI), 0});
  corner.AppendNode({-10, 1, 0});
  corner.AppendNode({-10, -1, 0});
  EXPECT_EQ(GetPtPolyRelation({0, 0, 0}, corner), 3);
  // So it is in a drawing made in metres.
  const double tolerance = std::exchange(VekGeLib::DistanceTolerance, 0.001 * VekGeLib::_distSnap);
  EXPECT_EQ(GetPtPolyRelation({0, 0, 0}, corner), 3);
  VekGeLib::DistanceTolerance = tolerance;
  ZYGePoly2D circle(1);  // of two halves, which meet beside its centre
  circle.AppendNode({-10, 0, 0}, M_PI);
  circle.AppendNode({10, 0, 0}, M_PI);
  // The turns add up, since each is applied to the circle as the last one left it.
  for (const double turned : {0.0, 0.3, M_PI / 2, M_PI}) {
    EXPECT_EQ(GetPtPolyRelation({0, 0, 0}, circle), 3) << turned;
    circle.TransformBy(AcGeMatrix3d::rotation(turned, AcGeVector3d::kZAxis));
  }
  ZYGePoly2D one(0);
  one.AppendNode({0, 0, 0});
  one.AppendNode({10, 0, 0});
  // The point is on the only side, but a single side is no polygon, so the answer is kOff.
  EXPECT_EQ(GetPtPolyRelation({5, 0, 0}, one), 0);
}
