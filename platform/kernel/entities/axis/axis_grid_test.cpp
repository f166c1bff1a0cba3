/*
 * Checks which axes are gathered round one given axis and how axes are sorted along a curve. The
 * first two tests draw lines and arcs on the axis layer through the fixture, build pick sets from
 * them and compare object ids. The third draws nothing: it hands its settings to the sort function
 * through static members of XAxisDimSet and puts them back at the end, since they outlive the
 * test.
 */
#include "platform/kernel/entities/axis/axis_grid.h"

#include <gmock/gmock.h>

#include "platform/host/entities/arcs.h"
#include "platform/host/entities/lines.h"
#include "platform/kernel/services/adding.h"
#include "platform/kernel/services/layers.h"
#include "testing/own_drawing.h"

namespace {

using testing::ElementsAre;
using testing::UnorderedElementsAre;

class AxisGrid : public OwnDrawingTest {
 protected:
  TEntitySet Add(AcDbEntity* axis) {
    axis->setLayer(InitLayer(LAY_AXIS, 1));
    return VekExport::AddToModelSpace(axis);
  }
  TEntitySet Line(double x1, double y1, double x2, double y2) {
    return Add(new AcDbLine({x1, y1, 0}, {x2, y2, 0}));
  }
  static std::vector<AcDbObjectId> Ids(const TPickEntSet& set) { return {set.begin(), set.end()}; }
};

TEST_F(AxisGrid, StraightOnesShareACrossingAxis) {
  // The second line runs downwards, so direction must not matter. The third begins at y 2000 and
  // misses the crossing axis at y 0, so only GetFrom2Curve finds it.
  const TEntitySet a = Line(0, -500, 0, 5000), b = Line(3000, 5000, 3000, -500),
                   c = Line(6000, 2000, 6000, 5000);
  const TEntitySet across = Line(-500, 0, 6500, 0);
  Line(9000, -500, 9000, 5000);  // nothing joins it to the others
  const XAxisPickSet grid(a, XAxisPickSet::kParallel);
  EXPECT_THAT(Ids(grid), UnorderedElementsAre(a, b));
  EXPECT_THAT(Ids(grid.m_crossing), ElementsAre(across));
  EXPECT_FALSE(grid.IsArcAxis());
  EXPECT_EQ(XAxisPickSet(a, XAxisPickSet::kRays).Length(), 0);
  const ZYGeCurveSegment first(a), last(c);
  EXPECT_THAT(Ids(XAxisPickSet::GetFrom2Curve(first, last)), UnorderedElementsAre(a, b, c));
}

TEST_F(AxisGrid, RaysAndArcsShareTheirCentre) {
  const TEntitySet inner = Add(new AcDbCircle({}, AcGeVector3d::kZAxis, 5000));
  // The arc ends at 3 radians, about 172 degrees, and so still meets the last ray at 135 degrees.
  const TEntitySet outer = Add(new AcDbArc({}, 8000, 0, 3));
  std::vector<TEntitySet> rays;
  for (int i = 0; i < 4; i++) {
    const double x = std::cos(i * M_PI / 4), y = std::sin(i * M_PI / 4);
    rays.push_back(Line(4000 * x, 4000 * y, 9000 * x, 9000 * y));
  }
  Line(-9000, 100, 9000, 100);  // misses the centre
  const XAxisPickSet grid(rays[1], XAxisPickSet::kRays);
  EXPECT_THAT(Ids(grid), UnorderedElementsAre(rays[0], rays[1], rays[2], rays[3]));
  EXPECT_THAT(Ids(grid.m_crossing), UnorderedElementsAre(inner, outer));
  // The point is 1000 from the outer arc and 2000 from the inner circle.
  EXPECT_EQ(grid.GetClosestAxis({0, 7000}), outer);
  EXPECT_THAT(Ids(XAxisPickSet(inner, XAxisPickSet::kArcs)), UnorderedElementsAre(inner, outer));
  const ZYGeCurveSegment from(rays[1]), to(rays[3]);
  EXPECT_THAT(Ids(XAxisPickSet::GetFrom2Curve(from, to)), UnorderedElementsAre(rays[1], rays[2], rays[3]));
  // Counter-clockwise from 135 degrees the way leads past 0 to 45, so the ray at 90 is left out.
  EXPECT_THAT(Ids(XAxisPickSet::GetFrom2Curve(to, from)), UnorderedElementsAre(rays[3], rays[0], rays[1]));
}

TEST_F(AxisGrid, AxesAreSortedAlongTheCrossingCurve) {
  const ZYGeCurveSegment circle(ZYGeCircle({0, 0}, 5000));
  XAxisDimSet axes;
  for (const double degrees : {200.0, 90.0 - 1e-9, 300.0, 10.0}) {
    const double angle = degrees * M_PI / 180;
    axes.Append(new ZYGeCurveSegment({std::cos(angle) * 4000, std::sin(angle) * 4000},
                                     {std::cos(angle) * 9000, std::sin(angle) * 9000}, 0, 1));
  }
  XAxisDimSet::pSortBase = &circle;
  XAxisDimSet::g_nAngleBegin = M_PI / 2;
  const auto sorted = [&] {
    axes.Sort(XAxisDimSet::SortFunc);
    std::vector<int> degrees;
    for (const auto& axis : axes)
      degrees.push_back(static_cast<int>(std::lround(axis.Direction() * 180 / M_PI)));
    return degrees;
  };
  XAxisDimSet::g_AntiClockWise = 1;
  EXPECT_THAT(sorted(), ElementsAre(90, 200, 300, 10));  // rounding does not put the first one last
  XAxisDimSet::g_AntiClockWise = 0;
  // Clockwise from 90 degrees, 10 is 80 degrees on, 300 is 150 on and 200 is 250 on.
  EXPECT_THAT(sorted(), ElementsAre(90, 10, 300, 200));
  XAxisDimSet::pSortBase = nullptr;
  XAxisDimSet::g_AntiClockWise = 1;
  XAxisDimSet::g_nAngleBegin = 0;
}

}  // namespace
