// Chains through random plans, against what the plans say: they measure the openings of the wall beside which
// they stand.
#include <algorithm>
#include <numeric>
#include <random>

#include "testing/dimension_lengths.h"
#include "testing/module_test.h"

namespace {

// Builds a house plan from a seed as plain integers, turns it into drawing commands, and compares
// the chains that TDimTP places in it with lengths computed from the same integers. The
// constructor lays out walls, then rooms, then openings, and draws last. The test goes on drawing
// numbers from the plan's generator, so one more or one fewer call of OneOf changes all choices
// after it for that seed.
struct PlanWall {
  bool isUpright;
  int at, from, to, half;                       // half: of its thickness
  std::vector<std::pair<int, int>> openings{};  // from jamb to jamb
  CString Point(int along) const {
    return isUpright ? Formatted(L"%d,%d", at, along) : Formatted(L"%d,%d", along, at);
  }
};

struct PlanRoom {
  int low[2], high[2];  // x, y; on the middle of its walls
};

// Two rows of rooms on a corridor. The same seed gives the same plan everywhere.
class RandomPlan {
 public:
  explicit RandomPlan(unsigned seed) : random_(seed) {
    const int below = OneOf({4200, 5100, 6000}), above = below + OneOf({1800, 2400}),
              top = above + OneOf({4200, 5100}), outer = OneOf({120, 185}), inner = OneOf({60, 100, 120});
    // The upper row fills the length that the lower one happened to reach, so both end at the same
    // outer wall.
    const auto lower = Axes(0), upper = Axes(lower.back());
    const int right = lower.back();
    AddWalls(false, {0, top}, 0, right, outer);
    AddWalls(true, {0, right}, 0, top, outer);
    AddWalls(false, {below, above}, 0, right, inner);
    for (const int x : Inner(lower))
      if (std::count(upper.begin(), upper.end(), x) && OneOf({0, 1}))
        AddWalls(true, {x}, 0, top, inner);  // through the corridor
      else
        AddWalls(true, {x}, 0, below, inner);
    // An axis that already has a wall through the corridor gets no second one on top of it.
    for (const int x : Inner(upper))
      if (std::none_of(walls.begin(), walls.end(), [&](const PlanWall& wall) {
            return wall.isUpright && wall.at == x && wall.to == top;
          }))
        AddWalls(true, {x}, above, top, inner);
    for (const auto& [xs, low, high] : {std::tuple(lower, 0, below), {upper, above, top}})
      for (size_t i = 1; i < xs.size(); i++) rooms.push_back({{xs[i - 1], low}, {xs[i], high}});
    // Openings are made before the corridor and the whole house join the list, so these two add
    // none of their own.
    for (const auto& room : std::vector(rooms)) AddOpenings(room);
    rooms.push_back({{0, below}, {right, above}});
    // The house stays last: the test takes the outer walls from rooms.back().
    rooms.push_back({{0, 0}, {right, top}});
    Draw();
  }

  // What a chain from one place to another gives whose line stands at a third one; along: its axis, 0 = x.
  std::vector<double> Expected(int along, int from, int to, int measured, int line, int& distance) const {
    std::vector<double> points;
    for (const auto& wall : walls)
      if (wall.isUpright == (along == 0) && wall.from < measured && measured < wall.to && from < wall.at &&
          wall.at < to)
        points.insert(points.end(), {double(wall.at - wall.half), double(wall.at + wall.half)});
    const auto [first, last] = std::minmax_element(points.begin(), points.end());
    // Copied out as numbers, because the insertions below may invalidate the iterators. At least
    // one wall must have been crossed.
    const double low = *first, high = *last;
    const PlanWall* beside = nullptr;
    // The wall beside the line is the nearest parallel one that reaches more than 400 into the
    // measured span from either end; between equally near ones the first in the list wins.
    for (const auto& wall : walls)
      if (wall.isUpright == (along == 1) && wall.from < high - 400 && wall.to > low + 400 &&
          (!beside || std::abs(wall.at - line) < std::abs(beside->at - line)))
        beside = &wall;
    distance = std::abs(beside->at - line);
    // Two upright walls, one in each row of rooms, can stand on the same axis, and the openings of
    // both count.
    for (const auto& wall : walls)
      if (wall.isUpright == beside->isUpright && wall.at == beside->at)
        for (const auto& [start, end] : wall.openings)
          if (low < start && start < high) points.insert(points.end(), {double(start), double(end)});
    std::sort(points.begin(), points.end());
    // The first element stays a position and is erased, the others become lengths: -120, 120,
    // 3540, 3660 gives 240, 3420, 120. Points that coincide leave a zero, which goes too.
    std::adjacent_difference(points.begin(), points.end(), points.begin());
    points.erase(points.begin());
    std::erase(points, 0);
    return points;
  }

  // A value listed twice comes up twice as often. The standard fixes the sequence of minstd_rand
  // but not the results of its distributions, hence the plain remainder.
  int OneOf(std::initializer_list<int> values) { return values.begin()[random_() % values.size()]; }

  CString steps;
  std::vector<PlanWall> walls;
  std::vector<PlanRoom> rooms;  // the corridor and the whole house, too

 private:
  // Until the given length is full; 0: any.
  std::vector<int> Axes(int length) {
    std::vector<int> axes = {0};
    while (length ? axes.back() < length : axes.size() < 4) {
      const int next = axes.back() + OneOf({3000, 3600, 4200});
      // An axis closer than 3000 to the end, or past it, moves to the end, so the last bay is
      // never narrower than that. With length 10800 and steps of 4200 the axes are 0, 4200, 10800,
      // as 8400 exceeds 7800.
      axes.push_back(length && next > length - 3000 ? length : next);
    }
    return axes;
  }
  static std::vector<int> Inner(const std::vector<int>& axes) { return {axes.begin() + 1, axes.end() - 1}; }

  void AddWalls(bool isUpright, std::initializer_list<int> places, int from, int to, int half) {
    for (const int at : places) walls.push_back({isUpright, at, from, to, half});
  }

  // In the middle of the room's sides, or beside it.
  void AddOpenings(const PlanRoom& room) {
    for (auto& wall : walls) {
      const int across = wall.isUpright ? 0 : 1, along = 1 - across;
      // The wall must run along the whole side of the room; of those that do, about one in three
      // is left out.
      if ((wall.at != room.low[across] && wall.at != room.high[across]) || wall.from > room.low[along] ||
          wall.to < room.high[along] || OneOf({0, 1, 1}) == 0)
        continue;
      const int middle = (room.low[along] + room.high[along]) / 2 + OneOf({-300, 0, 300}),
                width = OneOf({800, 900, 1200, 1500});
      // A wall between two rooms is visited from both. With an opening from 1350 to 2250, a second
      // one at 2100 or 3600 is dropped, as 2250 lies beyond 3600 - 1500.
      if (std::none_of(wall.openings.begin(), wall.openings.end(), [&](const auto& opening) {
            return opening.first < middle + 1500 && opening.second > middle - 1500;
          }))
        wall.openings.push_back({middle - width / 2, middle + width / 2});
    }
  }

  // Walls run on in one piece, or from one that meets them to the next.
  void Draw() {
    for (const auto& wall : walls) {
      std::vector<int> ends = {wall.from, wall.to};
      const bool isDivided = OneOf({0, 1});
      // The strict comparison with the wall's own ends keeps out pieces of no length.
      for (const auto& other : walls)
        if (isDivided && other.isUpright != wall.isUpright && other.from <= wall.at && wall.at <= other.to &&
            wall.from < other.at && other.at < wall.to)
          ends.push_back(other.at);
      std::sort(ends.begin(), ends.end());
      for (size_t i = 1; i < ends.size(); i++) {
        const bool isTurned = OneOf({0, 1});
        steps.AppendFormat(L"run WALL %d %d . %s %s .\n", wall.half, wall.half,
                           wall.Point(ends[i - !isTurned]).GetString(),
                           wall.Point(ends[i - isTurned]).GetString());
      }
    }
    for (const auto& wall : walls)
      for (const auto& [start, end] : wall.openings)
        steps.AppendFormat(L"run OPENING 1 %s %d 1500 900 0 .\n", wall.Point((start + end) / 2).GetString(),
                           end - start);
  }

  std::minstd_rand random_;
};

}  // namespace

class RandomPlans : public ModuleTest {};

TEST_F(RandomPlans, ChainsMeasureTheWallAtWhichTheyStand) {
  for (unsigned seed = 1; seed <= 8; seed++) {
    RandomPlan plan(seed);
    acDocManager->New();
    // Plan and chains are typed in the same turned UCS, so the expected lengths hold at any angle.
    Run(Formatted(L"run UCS Z %d\n", plan.OneOf({0, 0, 30, 90, 205})) + plan.steps);
    if (plan.OneOf({0, 1})) Run(L"run BLOCK PLAN 0,0 ALL .\nrun INSERT PLAN 0,0 1 0 .");
    for (const auto& room : plan.rooms)
      for (const int along : {0, 1})
        for (const int side : {0, 1}) {
          // Starting 400 outside the axes takes in the room's end walls with both faces, since
          // half a thickness is at most 185.
          const int across = 1 - along, from = room.low[along] - 400, to = room.high[along] + 400,
                    wall = side ? room.high[across] : room.low[across],
                    inwards =
                        std::min(1900, (room.high[across] - room.low[across]) / 2) + plan.OneOf({-200, 70}),
                    measured = wall + (side ? -inwards : inwards);
          const bool isOuter = wall == 0 || wall == plan.rooms.back().high[across];
          // Beside the wall at 0 the line stands at -1500, outside, or at 700, inside; beside an
          // inner wall it is 700 into the room.
          const int line = wall + (isOuter && plan.OneOf({0, 1}) ? 1500 : -700) * (side ? 1 : -1);
          const auto point = [&](int a, int b) {
            return along == 0 ? Formatted(L" %d,%d", a, b) : Formatted(L" %d,%d", b, a);
          };
          // The second point may lie off the first one's level. A slanted measuring line must
          // still give lengths along the axis.
          const CString chain = L"run TDimTP" + point(from, measured) +
                                point(to, measured + plan.OneOf({-300, 0, 250})) +
                                point((from + to) / 2, line) + L" .";
          Run(chain);
          int distance = 0;
          const auto expected = plan.Expected(along, from, to, measured, line, distance);
          const auto& dimension = *EntitiesOf<TDbDimension2>().back();
          EXPECT_EQ(LengthsOf(dimension), expected) << CString(Formatted(L"%u: ", seed)) << chain;
          EXPECT_NEAR(std::fabs(dimension.GetDist2DimLine(kDrawn)), distance, 1e-6)
              << CString(Formatted(L"%u: ", seed)) << chain;
        }
  }
}
