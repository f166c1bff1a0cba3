/*
 * Checks an axis label set through its public interface on small grids of parallel lines, rays and
 * arcs. Set builds a grid at scale 100 by way of ConvertFrom, and the tests then change it and
 * compare numbers, circle centres, hits and dimensions. At that scale the default radius of 4
 * becomes 400 and the default leader of 24 becomes 2400, so a circle's centre lies 2800 beyond the
 * outermost axis end. Most expected coordinates rest on these defaults, so changing them breaks
 * several tests at once.
 */
#include "platform/kernel/entities/axis/axis_label_set.h"

#include <gmock/gmock.h>

#include "platform/kernel/entities/axis/axis_grid.h"
#include "platform/kernel/entities/dimension/dimension.h"
#include "testing/dimension_lengths.h"

namespace {

using testing::ElementsAre;

// Keeps the ends in the given order, which matters because the set turns axes that run against the
// others.
ZYGeCurveSegment Line(double x1, double y1, double x2, double y2) {
  return {{x1, y1}, {x2, y2}, 0, 1};
}

std::unique_ptr<TDbAxisLabelSet> Set(const std::vector<ZYGeCurveSegment>& axes) {
  XAxisDimSet list;
  for (const auto& axis : axes) list.Append(new ZYGeCurveSegment(axis));
  auto set = std::make_unique<TDbAxisLabelSet>();
  set->SetPScale(100);
  set->ConvertFrom(list);
  return set;
}

// Converts to UTF-8 so that the lists can be matched against plain string literals.
std::vector<std::string> Numbers(const TDbAxisLabelSet& set) {
  std::vector<std::string> numbers;
  for (int i = 0; i < set.GetAxisNum(); i++) numbers.push_back(ToUtf8(set.GetLabel(i).Std()));
  return numbers;
}

// Compares x and y only; z is not checked.
void ExpectPoint(const AcGePoint3d& actual, double x, double y) {
  EXPECT_NEAR(actual.x, x, 1e-6);
  EXPECT_NEAR(actual.y, y, 1e-6);
}

TEST(AxisLabelSet, CirclesStandInARowBeyondTheOutermostEnd) {
  auto single = Set({Line(0, 0, 0, 5000)});
  single->SetLeaderLen(0, 10, kPaper);
  // Leader 10 gives 1000, radius 4 gives 400: 1400 below the start.
  ExpectPoint(single->GetLabelCenter(0, 0), 0, -1400);
  // Any side other than 1 reads the row of side 0, so 7 gives the length set above.
  EXPECT_EQ(single->GetLeaderLen(7, kPaper), 10);
  single->SetVisSides(3);
  EXPECT_EQ(single->GetAxisVisSides(1), 0);

  // The middle axis ends at 5500, yet its circle lines up with the others: 7000 + 2400 + 400 =
  // 9800.
  auto uneven = Set({Line(0, 0, 0, 7000), Line(3000, 0, 3000, 5500), Line(6000, 0, 6000, 7000)});
  for (int i = 0; i < 3; i++) EXPECT_NEAR(uneven->GetLabelCenter(i, 1).y, 9800, 1e-6);
  ExpectPoint(uneven->GetLabelCenter(1, 0), 3000, -2800);
}

TEST(AxisLabelSet, NumbersFollowTheChangedOne) {
  auto set = Set({Line(0, 0, 0, 5000), Line(3000, 0, 3000, 5000), Line(6000, 0, 6000, 5000)});
  EXPECT_THAT(Numbers(*set), ElementsAre("1", "2", "3"));
  // The sub-number uses up no main number, so the axis behind it drops from 3 to 2.
  set->SetLabel(1, L"1/1", kSameZone);
  EXPECT_THAT(Numbers(*set), ElementsAre("1", "1/1", "2"));
  // Removing the front axis does not restart the count: the rest keep 1/1 and 2.
  set->RemoveLabel(0, kSameZone);
  EXPECT_THAT(Numbers(*set), ElementsAre("1/1", "2"));
}

TEST(AxisLabelSet, AxesDrawnTheOtherWayAreTurned) {
  auto set = Set({Line(0, 0, 0, 5000), Line(3000, 5000, 3000, 0), Line(6000, 0, 6000, 5000)});
  for (int i = 0; i < 3; i++) EXPECT_LT(set->GetLabelCenter(i, 0).y, 0);
  // Given downwards, this curve starts at the top. The flag goes with the curve as given, so after
  // the turn it hides side 1 and mask 1 is left.
  set->AddAxis(Line(7000, 5000, 7000, 0), TDbAxisLabelSet::kNoLabelAtStart, nullptr, kSameZone);
  EXPECT_THAT(Numbers(*set), ElementsAre("1", "2", "3", "4"));
  EXPECT_EQ(set->GetAxisVisSides(3), 1);  // only below
  // Only x = 1000 decides the place, between 0 and 3000; the new axis takes its length from its
  // neighbours and so ends at 5000.
  set->AddLabel({1000, 99}, TDbAxisLabelSet::kSubNumber, nullptr, kSameZone);
  EXPECT_THAT(Numbers(*set), ElementsAre("1", "1/1", "2", "3", "4"));
  ExpectPoint(set->GetAxis(1).EndPoint(), 1000, 5000);
}

TEST(AxisLabelSet, DimensionsOfAStraightGrid) {
  auto set = Set({Line(0, 0, 0, 5000), Line(3000, 0, 3000, 5000), Line(6000, 300, 6000, 5000)});
  TDbDimension2 bays, whole;
  bays.SetPScale(100), whole.SetPScale(100);
  ASSERT_TRUE(set->GetDimension(0, &bays, &whole));
  EXPECT_THAT(LengthsOf(bays), ElementsAre(3000, 3000));
  EXPECT_THAT(LengthsOf(whole), ElementsAre(6000));
  // Both dimensions fit into the 2400 between the axis ends and the circles, at 800 and 1600.
  EXPECT_NEAR(bays.GetDimCurve().StartPoint().y, -800, 1e-6);
  EXPECT_NEAR(whole.GetDimCurve().StartPoint().y, -1600, 1e-6);
  ExpectPoint(bays.GetGripPoint(4), 6000, 300);  // begins at the axis

  // With the axes ordered from right to left the dimensions start at x = 6000 and run at angle pi,
  // but still lie below the grid.
  auto leftwards = Set({Line(6000, 0, 6000, 5000), Line(3000, 0, 3000, 5000), Line(0, 0, 0, 5000)});
  ASSERT_TRUE(leftwards->GetDimension(0, &bays, &whole));
  EXPECT_NEAR(bays.GetRotation(), M_PI, 1e-9);
  ExpectPoint(bays.GetDimCurve().StartPoint(), 6000, -800);
  ExpectPoint(whole.GetDimCurve().StartPoint(), 6000, -1600);
  EXPECT_FALSE(Set({Line(0, 0, 0, 5000)})->GetDimension(0, &bays, &whole));
}

TEST(AxisLabelSet, RadialAxes) {
  std::vector<ZYGeCurveSegment> rays;
  for (int i = 0; i < 4; i++) {
    const double angle = i * M_PI / 2, x = std::cos(angle), y = std::sin(angle);
    // Ray 1 is given inwards; its circles below come out right only if it is turned outwards.
    rays.push_back(i == 1 ? Line(x * 9000, y * 9000, x * 6000, y * 6000)
                          : Line(x * 6000, y * 6000, x * 9000, y * 9000));
  }
  auto set = Set(rays);
  EXPECT_TRUE(set->IsArcAxisNet());
  EXPECT_FALSE(set->IsArcAxis());
  ExpectPoint(set->GetArcNetCenter(), 0, 0);
  EXPECT_EQ(set->HitTestOnAxis(rays[2].StartPoint()), 2);  // shares its endless line with the first
  EXPECT_EQ(set->HitTestOnAxis(rays[2].EndPoint()), 2);
  ExpectPoint(set->GetLabelCenter(1, 1), 0, 9000 + 2400 + 400);
  ExpectPoint(set->GetLabelCenter(1, 0), 0, 6000 - 2400 - 400);
  // From the first ray at 0° to the last at 270°, here as an angle in radians.
  EXPECT_NEAR(set->GetOrthoCurve(1).GetBulge(), 3 * M_PI / 2, 1e-9);

  TDbDimension2 bays, whole;
  bays.SetPScale(100), whole.SetPScale(100);
  ASSERT_TRUE(set->GetDimension(1, &bays, &whole));
  EXPECT_EQ(bays.GetSegmentNum(), 3);
  EXPECT_EQ(bays.GetText(1), L"90°");
  EXPECT_EQ(whole.GetText(0), L"270°");
  // The outer ends at 9000 plus 1600, as in the straight grid.
  EXPECT_NEAR(whole.GetDimRadius(), 10600, 1e-6);
  ExpectPoint(ZYGeArc(bays.GetDimCurve()).GetCenterPt(), 0, 0);
}

// The missing ray lies midway between the last and the first one left, so it could join at either
// end of the order; it must become the last. Several counts and start angles move the gap around
// the full circle.
TEST(AxisLabelSet, TheRayThatClosesARingIsTheLast) {
  for (int count = 3; count <= 12; count++) {
    for (const double first : {0.0, 0.3, M_PI / 2, 4.0}) {
      std::vector<ZYGeCurveSegment> rays;
      for (int i = 0; i < count; i++) {
        const double angle = first + i * 2 * M_PI / count, x = std::cos(angle), y = std::sin(angle);
        rays.push_back(Line(x * 6000, y * 6000, x * 9000, y * 9000));
      }
      const auto end = rays.back().EndPoint();
      rays.pop_back();
      const auto set = Set(rays);
      set->AddLabel(end, 0, nullptr, kSameZone);
      ExpectPoint(set->GetAxis(count - 1).EndPoint(), end.x, end.y);
    }
  }
}

TEST(AxisLabelSet, AnArcIsHitOnItsLeader) {
  const auto set = Set({ZYGeArc({0, 0}, 5000, 0, M_PI / 2), ZYGeArc({0, 0}, 8000, 0, M_PI / 2)});
  // The leader goes on straight from the arc's end: down from (5000, 0), and to the left from (0,
  // 8000). The third point is 1000 away from the nearer leader and hits nothing.
  EXPECT_EQ(set->HitTestOnAxis({5000, -1200}), 0);
  EXPECT_EQ(set->HitTestOnAxis({-1200, 8000}), 1);
  EXPECT_EQ(set->HitTestOnAxis({-1200, 7000}), -1);
}

TEST(AxisLabelSet, CrowdedCirclesStepAside) {
  for (const int neighbours : {1, 2}) {
    auto set = Set({Line(0, 0, 0, 8000)});
    // Axes 300 apart cannot hold circles 800 across side by side.
    for (int i = 1; i <= neighbours; i++) set->AddLabel({300.0 * i, 4000}, 0, nullptr, kSameZone);
    AcGePoint3dArray grips;
    set->getGripPoints(grips);
    ASSERT_EQ(grips.size(), 2u * (neighbours + 1));
    for (size_t i = 0; i < grips.size(); i++) {
      AcArray<int> grip;
      grip.append(static_cast<int>(i));
      // Moves each grip in turn far to the left or right; the distance must not matter, as a move
      // only makes the crowded circles step aside.
      set->moveGripPointsAt(grip, {(i % 2 ? 20000.0 : -20000.0) * 300, 0, 0});
    }
    for (int side = 0; side < 2; side++) {
      for (int i = 1; i <= neighbours; i++) {
        const double step = set->GetLabelCenter(i, side).x - set->GetLabelCenter(i - 1, side).x;
        // One diameter of 800 plus a gap of at least 40, but less than 100.
        EXPECT_GE(step, 840 - 1e-6);
        EXPECT_LT(step, 900);
      }
    }
    if (neighbours == 2) {
      // Of three, the middle circle stays on its axis and the outer two give way.
      EXPECT_NEAR(set->GetLabelCenter(1, 0).x, 300, 1e-6);
    }
  }
}

TEST(AxisLabelSet, TurnsAndMirrorsAsOnePiece) {
  const std::vector<std::vector<ZYGeCurveSegment>> grids = {
      {Line(0, 0, 0, 8000), Line(300, 0, 300, 8000)},
      {Line(4000, 0, 9000, 0), Line(2828, 2828, 6364, 6364), Line(0, 4000, 0, 9000)},
      {ZYGeArc({0, 0}, 5000, 0, 2), ZYGeArc({0, 0}, 8000, 0, 2)},
  };
  for (const auto& grid : grids) {
    for (const bool mirror : {false, true}) {
      auto set = Set(grid);
      // Leaves only side 1 visible, so grip 0 is the circle at the end of axis 0.
      set->HideSide(0, 1);
      AcArray<int> first;
      first.append(0);
      set->moveGripPointsAt(first, {1, 0, 0});
      AcGeMatrix3d m = AcGeMatrix3d::rotation(0.7, AcGeVector3d::kZAxis, {100, 0, 0});
      // Replaces the rotation instead of adding to it. Mirroring swaps left and right and reverses
      // the sense of an arc, so offsets and the hidden side have to keep up with it.
      if (mirror) m.setToMirroring({100, 0, 0}, {1, 2, 0});
      AcGePoint3dArray before, after;
      set->getGripPoints(before);
      set->transformBy(m);
      set->getGripPoints(after);
      ASSERT_EQ(after.size(), before.size());
      for (size_t i = 0; i < before.size(); i++) {
        // Each circle must land where the matrix takes its old centre, with the grips still in the
        // same order.
        const AcGePoint3d expected = m * before[i];
        ExpectPoint(after[i], expected.x, expected.y);
      }
    }
  }
}

}  // namespace
