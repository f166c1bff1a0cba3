// What is left of drawn shapes within a boundary.
#include "platform/host/drawing/clipped_picture.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <numbers>

#include "platform/host/finding/hit_tests.h"

namespace {

using std::numbers::pi;

// An L: the square from 0 to 100 without its upper right quarter, 100 * 50 + 50 * 50 = 7500 in
// area. The inner corner at (50, 50) makes it concave, so that one straight line or one area can
// fall into several rests.
const std::vector<AcGePoint3d> corner{{0, 0}, {100, 0}, {100, 50}, {50, 50}, {50, 100}, {0, 100}};

DrawnPath Open(std::vector<AcGePoint3d> vertices, double width = 0) {
  DrawnPath path;
  path.vertices = std::move(vertices);
  path.startWidth = path.endWidth = width;
  return path;
}
// Two half circles, as a bulge of 1 is the tangent of a quarter of 180 degrees. The outline begins
// at the rightmost point, which decides whether a case begins inside the boundary.
DrawnPath Circle(const AcGePoint3d& centre, double radius) {
  const AcGeVector3d right(radius, 0, 0);
  auto circle = Open({centre + right, centre - right});
  circle.bulges = {1, 1};
  circle.closed = true;
  return circle;
}
DrawnPath Rectangle(double left, double low, double right, double high) {
  auto path = Open({{left, low}, {right, low}, {right, high}, {left, high}});
  path.closed = true;
  return path;
}
DrawnPath Area(double left, double low, double right, double high) {
  return AreaBetween({Rectangle(left, low, right, high)});
}

TEST(ClippedPicture, LinesEndAndAreasHaveTheirEdgeAtTheBoundary) {
  const struct {
    const char* what;
    DrawnPath path;
    size_t pieces;
    // Where a wide line leaves areas and a middle line, both go into the one sum: the last case
    // has 22 * 4 + 28 * 4 of area and 20 + 30 of middle line.
    double size;  // of all: length, for areas their contents
  } cases[] = {
      {"a line that leaves twice", Open({{-10, 75}, {200, 75}}), 1, 50},
      {"a line along the edge", Open({{-10, 0}, {200, 0}}), 1, 100},
      {"there and back", Open({{10, 10}, {10, 200}, {40, 200}, {40, 10}}), 2, 180},
      {"outside", Open({{60, 60}, {90, 90}}), 0, 0},
      {"a circle round the inner corner", Circle({50, 50}, 10), 1, 15 * pi},
      {"a circle that begins inside", Circle({0, 25}, 10), 1, 10 * pi},
      {"a closed outline that begins inside", Rectangle(10, 10, 200, 20), 1, 190},
      {"an area over the inner corner", Area(25, 25, 75, 75), 1, 1875},
      {"an area with the same edges", Area(0, 0, 100, 50), 1, 5000},
      {"an area across both arms", Area(40, 40, 200, 200), 1, 60 * 10 + 10 * 50},
      {"two rests", AreaBetween({Rectangle(90, 40, 110, 60), Rectangle(40, 90, 60, 110)}), 2, 200},
      {"an island", AreaBetween({Rectangle(-10, -10, 200, 200), Rectangle(10, 10, 20, 20)}), 1, 7400},
      {"a wide line beside the edge", Open({{10, -5}, {90, -5}}, 20), 1, 400},
      {"a wide corner and its middle", Open({{-10, 10}, {20, 10}, {20, 40}}, 4), 3, 22 * 4 + 28 * 4 + 50},
  };
  for (const auto& [what, path, pieces, size] : cases) {
    Picture picture;
    picture.shapes.resize(2);
    // Lies wholly outside the corner and must survive all the same, because clipping starts at
    // shape 1. That is why the count below is pieces + 1.
    picture.shapes[0].shape = Open({{500, 0}, {600, 0}});  // was drawn before
    picture.shapes[1].shape = path;
    picture.shapes[1].colour = 3;
    ClipPicture(picture, corner, 1);
    double found = 0;
    for (size_t i = 1; i < picture.shapes.size(); i++) {
      const auto& piece = std::get<DrawnPath>(picture.shapes[i].shape);
      const auto curves = CurvesOf(piece);
      // The sign is kept on purpose: islands run against their outer outline and subtract
      // themselves, so 7500 - 100 gives the 7400 of the island case.
      if (piece.filled) found += SignedArea(curves);
      if (!piece.filled)
        for (const auto& curve : curves) found += curve.Length();
      EXPECT_EQ(picture.shapes[i].colour, 3) << what;
    }
    EXPECT_EQ(picture.shapes.size(), pieces + 1) << what;
    EXPECT_NEAR(found, size, 1e-6) << what;
  }
}

TEST(ClippedPicture, AreasGetNoCornersWhereTheWaysBetweenTheirOutlinesRan) {
  Picture picture;
  picture.shapes.emplace_back().shape =
      AreaBetween({Rectangle(-10, -10, 200, 200), Rectangle(5, 5, 25, 25), Rectangle(30, 40, 40, 50)});
  ClipPicture(picture, corner);
  ASSERT_EQ(picture.shapes.size(), 1u);
  const auto edges = EdgesOf(std::get<DrawnPath>(picture.shapes[0].shape));
  // Edges without length do not count as sides. What remains is the six sides of the corner and
  // four for each island.
  const auto isSide = [](const PlanCurve& edge) { return edge.Length() > 0; };
  EXPECT_EQ(std::count_if(edges.begin(), edges.end(), isSide), 6 + 4 + 4);
}

TEST(ClippedPicture, TextsLoseTheSignsOutside) {
  DrawnText text;
  text.text = L"一二三四五六";
  text.look.height = 10;
  text.origin = {100, 10};
  // The signs run from x = 100 to the left, so the first one has its middle at 100 - 0.5 * wide
  // and the second at 100 - 1.5 * wide.
  text.along = {-1, 0, 0}, text.up = {0, -1, 0};  // upside down, towards the left
  text.width = TextWidth(text.text, text.look);
  const double wide = text.width / 6;
  Picture picture;
  picture.shapes.emplace_back().shape = text;
  // The edge at 100 - 1.8 * wide cuts through the second sign, whose middle lies outside: it goes
  // as a whole. The third has its middle at 100 - 2.5 * wide and stays, so the rest begins at 100
  // - 2 * wide and is four signs wide.
  ClipPicture(picture, {{0, 0}, {100 - 1.8 * wide, 0}, {100 - 1.8 * wide, 50}, {0, 50}});
  ASSERT_EQ(picture.shapes.size(), 1u);
  const auto& rest = std::get<DrawnText>(picture.shapes[0].shape);
  EXPECT_STREQ(rest.text, L"三四五六");
  EXPECT_NEAR(rest.origin.x, 100 - 2 * wide, 1e-9);
  EXPECT_NEAR(rest.width, 4 * wide, 1e-9);
}

}  // namespace
