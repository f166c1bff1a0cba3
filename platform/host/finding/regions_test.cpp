// Areas that curves enclose, and the command that draws round them.

#include <numbers>

#include "platform/host/editor/editor.h"
#include "platform/host/entities/polyline.h"
#include "testing/drawing_test.h"

// Draws curves with scripted commands, has -BOUNDARY outline what surrounds a point and compares
// the signed areas. Areas counts the polylines, runs the command, reads those added behind them
// and undoes it, so that one drawing serves several points. Outer outlines come out positive,
// islands negative. The last test calls the command from code instead and hands it a set of
// curves.
class RegionTest : public DrawingTest {
 protected:
  // Areas of what the command draws round the point, in the order drawn.
  static std::vector<double> Areas(const CString& point) {
    const size_t before = EntitiesOf<AcDbPolyline>().size();
    Run(L"run -BOUNDARY " + point + L" .");
    std::vector<double> areas;
    const auto all = EntitiesOf<AcDbPolyline>();
    for (size_t i = before; i < all.size(); i++)
      areas.push_back(std::round(SignedArea(all[i]->Curves()) * 100) / 100);
    Run(L"run U");
    return areas;
  }
};

TEST_F(RegionTest, LinesMayCrossOverrunAndOverlap) {
  Run(LR"(
    run LINE -10,0 110,0 .
    run LINE 100,-10 100,60 .
    run LINE 0,-10 0,60 .
    run LINE -5,50 60,50 .
    run LINE 40,50 105,50 .
    run LINE 30,0 30,20 .
    run LINE 50,60 50,50.00005 .
    run RECTANG 60,10 70,20
    run LINE 70,15 90,15 .
    run CIRCLE 85,35 10
    run CIRCLE 85,35 2)");
  // The outer area is 100 by 50. The square island gives -100 despite the line sticking out of it,
  // the circle of radius 10 gives -314.16, and the small circle within that one is not reported.
  const double circle = std::round(-std::numbers::pi * 100 * 100) / 100;
  EXPECT_EQ(Areas(L"10,10"), (std::vector<double>{5000, -100, circle}));
  EXPECT_EQ(Areas(L"65,15"), std::vector<double>{100});
  EXPECT_EQ(Areas(L"85,35"), std::vector<double>{std::round(std::numbers::pi * 400) / 100});
  EXPECT_EQ(Areas(L"200,200"), std::vector<double>{});
}

TEST_F(RegionTest, ArcsKeepTheirBulge) {
  Run(L"run ARC 0,0 50,50 100,0\nrun ARC 0,0 50,-50 100,0\nrun LINE 50,-80 50,80 .\nrun ZOOM A");
  const double quarter = std::round(std::numbers::pi * 2500 / 2 * 100) / 100;
  // The second pass leaves a polyline on top of the left half's curves. Doubled curves must not
  // change either half of the disc, 3926.99 each.
  for (const auto* const isOutlined : {L"", L"run -BOUNDARY 20,0 ."}) {  // its arcs are halves of those here
    Run(isOutlined);
    EXPECT_EQ(Areas(L"20,0"), std::vector<double>{quarter}) << isOutlined;
    EXPECT_EQ(Areas(L"80,0"), std::vector<double>{quarter}) << isOutlined;
  }
}

TEST_F(RegionTest, EndsThatNearlyMeetLetNothingIn) {
  // What stands in the notch, level with the gap, is no island of the area.
  Run(L"run LINE 0,0 60,0 60,30 .\nrun LINE 60,30.00005 60,60 0,60 0,40 40,40 40,20 0,20 0,0 .\n"
      L"run RECTANG 10,30.00002 20,35");
  // 60 by 60 less the notch of 40 by 20: 3600 - 800.
  EXPECT_EQ(Areas(L"50,10"), std::vector<double>{2800});
}

TEST_F(RegionTest, CodeNamesTheCurvesThatCount) {
  Run(L"run RECTANG 0,0 100,100\nrun LINE 50,0 50,100 .");
  ads_name set;
  // The set holds the rectangle alone, so the line at x = 50 does not cut the area to 5000.
  NewSet({Entities()[0]}, set);
  const ads_point inside = {10, 10, 0};
  EXPECT_EQ(acedCommand(RTSTR, L"-BOUNDARY", RTSTR, L"A", RTSTR, L"B", RTSTR, L"N", RTPICKS, set, RTSTR, L"",
                        RTSTR, L"I", RTSTR, L"Y", RTSTR, L"O", RTSTR, L"PO", RTSTR, L"", RTPOINT, inside,
                        RTSTR, L"", RTNONE),
            RTNORM);
  const auto polylines = EntitiesOf<AcDbPolyline>();
  // The rectangle is a polyline too and comes first; the result is at index 1.
  ASSERT_EQ(polylines.size(), 2u);
  EXPECT_NEAR(SignedArea(polylines[1]->Curves()), 10000, 1e-6);
}
