/*
 * Checks that PiecesOf cuts filled outlines into quadrilaterals with the right total area and
 * number of pieces. The helpers build closed, filled paths and add up the areas of the pieces; a
 * gap lowers that sum and an overlap raises it. Outlines that belong together go through
 * AreaBetween first, while a single path goes straight to PiecesOf. Besides the table of
 * straight-sided shapes there are tests for arcs, for a tilted area and for the time that
 * thousands of islands take.
 */
#include "platform/host/view/area_pieces.h"

#include <gtest/gtest.h>

#include <ctime>
#include <numbers>

namespace {

using Corners = std::vector<AcGePoint3d>;

DrawnPath Closed(const Corners& corners, const std::vector<double>& bulges = {}) {
  DrawnPath path;
  path.vertices = corners;
  path.bulges = bulges;
  path.closed = path.filled = true;
  return path;
}

// Two corners at opposite ends with a bulge of 1 each, the tangent of a quarter of 180 degrees,
// make two half circles.
DrawnPath Circle(double x, double y, double radius) {
  return Closed({{x - radius, y}, {x + radius, y}}, {1, 1});
}

// As AcDbSolid fills it: 0-1-3-2.
double AreaOf(const AreaPiece& piece) {
  // Half the cross product of the diagonals, which are 0-3 and 1-2 in this order. For (0,0),
  // (4,0), (0,3), (4,3) they are (4,3) and (-4,3), so 24 / 2 = 12.
  const auto a = piece[3] - piece[0], b = piece[2] - piece[1];
  return std::abs(a.crossProduct(b).z) / 2;
}

double AreaOf(const std::vector<AreaPiece>& pieces) {
  double area = 0;
  for (const auto& piece : pieces) area += AreaOf(piece);
  return area;
}

TEST(AreaPieces, CoverAreas) {
  const struct {
    const char* name;
    std::vector<Corners> outlines;
    // What lies within two outlines is open again: the last case is 99 x 50 less two rooms of 48 x
    // 48, 4950 - 4608 = 342.
    double area;
    size_t pieces;
  } cases[] = {
      {"a turned rectangle", {{{0, 0}, {10, 10}, {7, 13}, {-3, 3}}}, 60, 1},
      {"one far from the origin",
       {{{5e8, 3e8}, {5e8 + 4, 3e8 + 3}, {5e8 + 1, 3e8 + 7}, {5e8 - 3, 3e8 + 4}}},
       25,
       1},
      {"one whose sides rounding has turned", {{{0, 0}, {9, 1e-7}, {9, 3}, {-1e-7, 3 - 1e-7}}}, 27, 1},
      {"an arrow head", {{{0, 0}, {2, 9}, {-2, 9}}}, 18, 1},
      {"a line", {{{0, 0}, {10, 0}}}, 0, 0},
      {"a point", {{{1, 1}}}, 0, 0},
      {"a notch", {{{0, 0}, {10, 0}, {10, 10}, {5, 5}, {0, 10}}}, 75, 3},
      {"an outline that crosses itself", {{{0, 0}, {10, 0}, {0, 10}, {10, 10}}}, 50, 2},
      {"a step on one side", {{{0, 0}, {50, 0}, {50, 10}, {30, 10}, {30, 20}, {0, 20}}}, 800, 2},
      {"a column in the notch of a wall",
       {{{0, 0}, {99, 0}, {99, 1}, {1, 1}, {1, 99}, {0, 99}}, {{50, 50}, {60, 50}, {60, 60}, {50, 60}}},
       297,
       3},
      {"a shaft in the smaller of two rooms that adjoin",
       {{{0, 0}, {50, 0}, {50, 30}, {0, 30}},
        {{50, 0}, {80, 0}, {80, 30}, {50, 30}},
        {{60, 10}, {70, 10}, {70, 20}, {60, 20}}},
       2300,
       5},
      {"a wall with an opening from face to face",
       {{{0, 0}, {60, 0}, {60, 2}, {0, 2}}, {{20, 0}, {30, 0}, {30, 2}, {20, 2}}},
       100,
       2},
      {"a thin wall between two rooms",
       {{{1, 1}, {49, 1}, {49, 49}, {1, 49}},
        {{0, 0}, {99, 0}, {99, 50}, {0, 50}},
        {{50, 1}, {98, 1}, {98, 49}, {50, 49}}},
       342,
       5},
  };
  for (const auto& [name, outlines, area, count] : cases) {
    SCOPED_TRACE(name);
    std::vector<DrawnPath> paths;
    for (const auto& corners : outlines) paths.push_back(Closed(corners));
    const auto pieces = PiecesOf(AreaBetween(paths));
    EXPECT_NEAR(AreaOf(pieces), area, 1e-5);
    EXPECT_EQ(pieces.size(), count);
  }
}

TEST(AreaPieces, LookRound) {
  const auto pieces = PiecesOf(Circle(9000, 4000, 300));
  EXPECT_NEAR(AreaOf(pieces), 90000 * std::numbers::pi, 300);
  EXPECT_NEAR(static_cast<double>(pieces.size()), 42, 4);
}

TEST(AreaPieces, LieLevelWhereTheAreaIsTilted) {
  // Seen in plan this is 40 x 10 = 400; along the slope, which rises 30 over 40, it would be 500.
  const auto pieces = PiecesOf(Closed({{0, 0, 50}, {40, 0, 80}, {40, 10, 80}, {0, 10, 50}}));
  ASSERT_EQ(pieces.size(), 1u);
  EXPECT_NEAR(AreaOf(pieces), 400, 1e-4);
  for (const auto& corner : pieces[0]) EXPECT_DOUBLE_EQ(corner.z, 50);
}

TEST(AreaPieces, TakeThousandsOfIslandsAtOnce) {
  std::vector<DrawnPath> outlines{Closed({{-1, -1}, {70, -1}, {70, 70}, {-1, 70}})};
  for (int i = 0; i < 64; i++)
    for (int k = 0; k < 64; k++) outlines.push_back(Circle(i + k * 0.0123, k + i * 0.0321, 0.25));
  const auto start = std::clock();
  // 4096 circles of radius 0.25 take pi / 16 each, together 256 pi, out of a square with sides of
  // 71.
  EXPECT_NEAR(AreaOf(PiecesOf(AreaBetween(outlines))), 71 * 71 - 256 * std::numbers::pi, 1);
  EXPECT_LT(std::clock() - start, 20 * CLOCKS_PER_SEC);
}

}  // namespace
