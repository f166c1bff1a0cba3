// Numbering, dimensioning and editing the axes of a grid, as a user does it.
#include <gmock/gmock.h>

#include "annotate/axis/labels/label_helpers.h"
#include "platform/host/entities/lines.h"
#include "platform/kernel/entities/dimension/dimension.h"
#include "testing/dimension_lengths.h"
#include "testing/module_test.h"

using testing::ElementsAre;
using testing::UnorderedElementsAre;

// Draws axes on the layer DOTE by command scripts, runs the commands for numbers and dimensions on
// them, and checks the label sets and rows that come out. In a script the points, texts and dialog
// clicks answer the command before them, so their order matters. Numbers and Row find entities by
// order of creation, which makes the order of commands part of each expectation. Loops that need
// an empty drawing run NEW and set the layer again, since SetUp runs once for each test.
class AxisNumbers : public ModuleTest {
 protected:
  void SetUp() override {
    ModuleTest::SetUp();
    Run(L"run LAYER M DOTE .");
  }
  // Three upright axes 3600 apart and two level ones 5000 apart, all running 1000 beyond the
  // outermost axes that they cross. Expected rows such as 3600, 3600 and 7200 come from here.
  static void DrawStraightGrid() {
    for (const int x : {0, 3600, 7200}) Run(Line(x, -1000, x, 6000));
    for (const int y : {0, 5000}) Run(Line(-1000, y, 8200, y));
  }
  // The newline at the end lets several lines be joined into one script, with a further command
  // behind them.
  static CString Line(double x1, double y1, double x2, double y2) {
    return Formatted(L"run LINE %.10g,%.10g %.10g,%.10g .\n", x1, y1, x2, y2);
  }
  static std::vector<std::string> Numbers(int set = 0) {
    std::vector<std::string> numbers;
    // at() throws when there is no such set, so the test fails instead of reading past the end.
    const auto* const labels = EntitiesOf<TDbAxisLabelSet>().at(set);
    for (int i = 0; i < labels->GetAxisNum(); i++) numbers.push_back(ToUtf8(labels->GetLabel(i).Std()));
    return numbers;
  }
  // All intervals of a row, rounded; rows in order of creation.
  static std::vector<double> Row(int index) { return LengthsOf(*EntitiesOf<TDbDimension2>().at(index)); }
};

TEST_F(AxisNumbers, AStraightGridGetsNumbersAndRowsOnBothSides) {
  DrawStraightGrid();
  Run(L"run TAxisDim\npt 0,2000\ndlg 1017 click 1\nrun TAxisDim\npt 2000,0\ndlg 1017 type 1032 \"C\"\ndlg "
      L"1017 click 1");
  EXPECT_THAT(Numbers(0), ElementsAre("1", "2", "3"));
  EXPECT_THAT(Numbers(1), ElementsAre("C", "D"));
  // Each of the two runs leaves four rows: the bays and the whole length, on both sides.
  ASSERT_EQ(EntitiesOf<TDbDimension2>().size(), 8u);
  EXPECT_THAT(Row(0), ElementsAre(3600, 3600));
  EXPECT_THAT(Row(1), ElementsAre(7200));
  // From the last axis the numbers run the other way; one in the middle begins nothing.
  Run(L"run TAxisDim\npt 7200,2000\ndlg 1017 click 1\nrun TAxisDim\npt 3600,2000");
  EXPECT_TRUE(HasPrinted(L"所选择的不是起始轴线!"));
  // The third set was begun at x = 7200, so that axis now has index 0.
  EXPECT_NEAR(EntitiesOf<TDbAxisLabelSet>().at(2)->GetAxis(0).StartPoint().x, 7200, 1e-6);
}

TEST_F(AxisNumbers, OneDirectionGetsLettersWhenTheGridIsTurnedByHalfARightAngle) {
  for (const int turned : {45, -45}) {
    Run(L"run NEW\nrun LAYER M DOTE .");
    DrawStraightGrid();
    // The points picked turn with the grid: at 45 degrees (0,2000) comes to (-1414,1414) and
    // (2000,0) to (1414,1414).
    Run(Formatted(L"run ROTATE ALL . 0,0 %d\nrun TAxisDim\npt %d,1414.2136\ndlg 1017 click 1\n", turned,
                  turned > 0 ? -1414 : 1414) +
        Formatted(L"run TAxisDim\npt 1414.2136,%d\ndlg 1017 click 1", turned > 0 ? 1414 : -1414));
    // Which direction gets the letters is left open; exactly one of the two has to.
    EXPECT_THAT((std::vector{Numbers(0)[0], Numbers(1)[0]}), UnorderedElementsAre("1", "A")) << turned;
  }
  // So do arcs; their rays are numbered, from whichever end.
  for (const int first : {-1, 1}) {
    // Two arcs about the origin with radii 8000 and 5000, from 45 to 135 degrees. The three rays
    // that follow run from about 2828 to 9899 from the centre.
    Run(L"run NEW\nrun LAYER M DOTE .\nrun ARC 5656.854,5656.854 0,8000 -5656.854,5656.854\n"
        L"run ARC 3535.534,3535.534 0,5000 -3535.534,3535.534");
    for (const int x : {-1, 0, 1}) Run(Line(2000 * x, x ? 2000 : 2828, 7000 * x, x ? 7000 : 9899));
    // (6500,6500) lies on the ray at 45 degrees, outside both arcs; the second command picks the
    // arc of 5000 at 75 degrees, between two rays.
    Run(Formatted(L"run TAxisAng\npt %d,6500\n", 6500 * first) +
        L"dlg 1017 click 1\nrun TAxisDim\npt 1294.095,4829.629\ndlg 1017 click 1");
    EXPECT_EQ(Numbers(0)[0], "1");
    EXPECT_EQ(Numbers(1)[0], "A");
  }
}

TEST_F(AxisNumbers, NumbersOfCloseAxesStandSideBySide) {
  for (const int x : {0, 300, 600, 4000, 4900, 5200, 6800}) Run(Line(x, -1000, x, 6000));
  Run(Line(-1000, 0, 8200, 0));
  Run(L"run TAxisDim\npt 0,2000\ndlg 1017 click 1");
  const auto* const set = EntitiesOf<TDbAxisLabelSet>().at(0);
  // The difference is taken with its sign, so circles that have changed places fail as well as
  // those that overlap.
  for (int i = 1; i < set->GetAxisNum(); i++)
    for (const int side : {0, 1})
      EXPECT_GE(set->GetLabelCenter(i, side).x - set->GetLabelCenter(i - 1, side).x,
                2 * set->GetCirRadius(kDrawn))
          << i;
}

TEST_F(AxisNumbers, RaysOfAnArcGridGetAngles) {
  Run(L"run ARC 10000,0 7071.0678119,7071.0678119 0,10000\nrun ARC 6000,0 4242.6406871,4242.6406871 0,6000");
  // Rays at 0, 45 and 90 degrees cross both arcs, with 1000 to spare at either end.
  for (const double angle : {0.0, M_PI / 4, M_PI / 2})
    Run(Line(5000 * std::cos(angle), 5000 * std::sin(angle), 11000 * std::cos(angle),
             11000 * std::sin(angle)));
  Run(L"run TAxisAng\npt 8000,0\ndlg 1017 click 1");
  EXPECT_THAT(Numbers(), ElementsAre("A", "B", "C"));
  const auto dimensions = EntitiesOf<TDbDimension2>();
  // Rays get their rows on one side only: one of bays, one of the whole angle.
  ASSERT_EQ(dimensions.size(), 2u);
  EXPECT_TRUE(dimensions[0]->IsAngular());
  EXPECT_EQ(dimensions[0]->GetText(0), L"45°");
  // A point inside a bay counts by its direction from the centre.
  Run(L"run TDimDivide\npt 3880.294,1607.270\npt 3000,1000\nenter");
  // The row is picked at 22.5 degrees, in the middle of its first bay. The new point (3000,1000)
  // lies at atan(1/3) = 18.43 degrees, which becomes the first angle.
  EXPECT_EQ(dimensions[0]->GetText(0), L"18.43°");
}

TEST_F(AxisNumbers, AnglesWithoutRoomInsideStandOutside) {
  // At the inner end of the rays, 2300 from the centre, a bay of 15 degrees is about 600 wide and
  // one of 40 degrees about 1600.
  for (const double step : {15, 40}) {
    Run(L"run NEW\nrun LAYER M DOTE .\nrun ARC 8000,0 5656.854,5656.854 0,8000");
    for (int i = 0; i < 4; i++) {
      const double angle = i * step * M_PI / 180;
      Run(Line(2300 * std::cos(angle), 2300 * std::sin(angle), 9000 * std::cos(angle),
               9000 * std::sin(angle)));
    }
    Run(L"run TAxisAng\npt 8500,0\ndlg 1017 click 1");
    EXPECT_EQ(EntitiesOf<TDbDimension2>().size(), 2u);
    // The rays end at 9000. Only the narrow bays may push their row beyond that; the wide ones
    // must keep it within.
    EXPECT_EQ(EntitiesOf<TDbDimension2>().at(0)->GetDimRadius() > 9000, step < 20);
  }
}

TEST_F(AxisNumbers, AnArcIsAddedWhereItsLeaderIsPointedAt) {
  Run(L"run ARC 10000,0 7071.0678119,7071.0678119 0,10000\nrun ARC 6000,0 4242.6406871,4242.6406871 "
      L"0,6000\n" +
      Line(5000, 0, 11000, 0) + Line(0, 5000, 0, 11000) +
      L"run TAxisDim\npt 4242.64,4242.64\ndlg 1017 click 1\nrun TAddLabel\npt 6000,-1500\npt 8000,-3000");
  // The leader picked at x = 6000 belongs to the inner arc. An arc through 8000 halves the 4000
  // between the radii 6000 and 10000.
  EXPECT_THAT(Row(0), ElementsAre(2000, 2000));
  EXPECT_NEAR(EntitiesOf<TDbAxisLabelSet>().at(0)->GetLabelCenter(1, 0).x, 8000, 1e-6);
}

TEST_F(AxisNumbers, AFullCircleIsDimensionedAllRound) {
  Run(L"run CIRCLE 0,0 8000");
  for (const double angle : {0.0, M_PI / 2, M_PI * 4 / 3})
    Run(Line(7000 * std::cos(angle), 7000 * std::sin(angle), 9000 * std::cos(angle), 9000 * std::sin(angle)));
  Run(L"run TAxisAng\npt 7500,0\nenter\ndlg 1017 click 1");
  const auto dimensions = EntitiesOf<TDbDimension2>();
  ASSERT_EQ(dimensions.size(), 2u);
  // Rays at 0, 90 and 240 degrees make three bays on a closed circle, where an open arc would have
  // two. The last runs from 240 back to 360, hence 120 degrees.
  ASSERT_EQ(dimensions[0]->GetSegmentNum(), 3);
  EXPECT_EQ(dimensions[0]->GetText(2), L"120°");
  EXPECT_EQ(dimensions[1]->GetText(0), L"360°");
}

TEST_F(AxisNumbers, RowsAreFoundBeyondAnAxisThatEndsShort) {
  // The middle axis ends at 4500, the others at 6000, so on that side its end is not level with
  // theirs.
  for (const int x : {0, 3600, 7200}) Run(Line(x, -1000, x, x == 3600 ? 4500 : 6000));
  Run(Line(-1000, 0, 8200, 0));
  Run(L"run TAxisDim\npt 0,2000\ndlg 1017 click 1\nrun TAddLabel\npt 3600,-1500\npt 5000,-1500");
  // A new axis at 5000 divides the bay from 3600 to 7200 into 1400 and 2200, in the rows of both
  // sides.
  EXPECT_THAT(Row(0), ElementsAre(3600, 1400, 2200));
  EXPECT_THAT(Row(2), ElementsAre(3600, 1400, 2200));
  // The whole length grows with the outermost axes.
  Run(L"run TAddLabel\npt 0,-1500\npt -1500,-1500\nrun TAddLabel\npt 0,-1500\npt 9000,-1500");
  EXPECT_THAT(Row(0), ElementsAre(1500, 3600, 1400, 2200, 1800));
  // From -1500 to 9000.
  EXPECT_THAT(Row(1), ElementsAre(10500));
}

TEST_F(AxisNumbers, AnAddedAxisJoinsTheNearerRow) {
  DrawStraightGrid();
  Run(L"run TAxisDim\npt 0,2000\ndlg 1017 click 1\nrun TAddLabel\npt 3600,-1500\npt 5000,-1500");
  EXPECT_THAT(Numbers(), ElementsAre("1", "2", "3", "4"));
  EXPECT_THAT(Row(0), ElementsAre(3600, 1400, 2200));
  // An axis between the outermost ones leaves the whole length as it was.
  EXPECT_THAT(Row(1), ElementsAre(7200));
  EXPECT_THAT(Row(2), ElementsAre(3600, 1400, 2200));
  // One that crowds its neighbour makes it step aside.
  Run(L"run TAddLabel\ndlg 1156 click 1317\npt 0,-1500\npt 300,-1500\nesc");
  // Control 1317 asks for a sub number, so the axis at 300 becomes 1/1 and the others keep theirs.
  EXPECT_THAT(Numbers(), ElementsAre("1", "1/1", "2", "3", "4"));
  const auto* const set = EntitiesOf<TDbAxisLabelSet>().at(0);
  EXPECT_GE(set->GetLabelCenter(0, 0).Distance2d(set->GetLabelCenter(1, 0)), 2 * set->GetCirRadius(kDrawn));
  // The mark of editing has to be gone when the command ends, here by Esc.
  EXPECT_EQ(set->m_nEditing, 0);
  // The dialog remembers its check boxes. This second click takes the sub number off again, or the
  // next TAddLabel would start with it.
  Run(L"run TAddLabel\ndlg 1156 click 1317\nesc");
}

TEST_F(AxisNumbers, AUserEditWorksByKeywords) {
  DrawStraightGrid();
  Run(L"run TAxisDim\npt 0,2000\ndlg 1017 click 1\nedit L\ntext N\npt 3600,-3800\ntext 2a\ntext R\npt "
      L"0,-3800\ntext 5\n"
      L"text Z\ntext 5\ntext M\ntext S\npt 0,-3800\nenter\nenter");
  // The 2a given to the middle axis is overwritten, since R then numbers on from 5.
  EXPECT_THAT(Numbers(), ElementsAre("5", "6", "7"));
  const auto* const set = EntitiesOf<TDbAxisLabelSet>().at(0);
  EXPECT_EQ(set->GetCirRadius(kPaper), 5);
  // One side is left after M, bit 0; S then hides the first axis there too, so its own sides come
  // to 0.
  EXPECT_EQ(set->GetVisSides(), 1);
  EXPECT_EQ(set->GetAxisVisSides(0), 0);
  Run(L"edit L\ntext A\npt 1000,-3000\ntext N\ntext N\ntext D\npt 7200,-3000\ntext N\nenter");
  EXPECT_THAT(Numbers(), ElementsAre("5", "6", "7"));
  // The axis at 1000 has come and the one at 7200 has gone from the set, which leaves three
  // numbers. The row still reaches to 7200, as its last bay of 3600 shows.
  EXPECT_THAT(Row(0), ElementsAre(1000, 2600, 3600));
  EXPECT_EQ(set->m_nEditing, 0);
}

// Circles of one side must not stand on each other.
static void ExpectApart(const TDbAxisLabelSet& set) {
  // Compares all pairs, not just neighbours, because on a ring the last circle can stand beside
  // the first. A pair counts only where the set and both axes show a label on that side; side 0 is
  // bit 1 and side 1 is bit 2.
  for (const int side : {0, 1})
    for (int i = 0; i < set.GetAxisNum(); i++)
      for (int k = i + 1; k < set.GetAxisNum(); k++)
        if (set.GetVisSides() & set.GetAxisVisSides(i) & set.GetAxisVisSides(k) & (1 << side)) {
          // The margin lets circles that just touch pass in spite of rounding.
          EXPECT_GE(set.GetLabelCenter(i, side).Distance2d(set.GetLabelCenter(k, side)),
                    2 * set.GetCirRadius(kDrawn) - 1e-6)
              << i << " and " << k << " on side " << side;
        }
}

TEST_F(AxisNumbers, CirclesAroundARingKeepApartWhereItCloses) {
  Run(L"run CIRCLE 0,0 8000");
  // The rays at 357 and 0 degrees are the last and the first, yet only 3 degrees apart: about 470
  // at their outer ends.
  for (const double degrees : {0, 90, 180, 357}) {
    const double x = std::cos(degrees * M_PI / 180), y = std::sin(degrees * M_PI / 180);
    Run(Line(5000 * x, 5000 * y, 9000 * x, 9000 * y));
  }
  Run(L"run TAxisAng\npt 8500,0\nenter\ndlg 1017 click 1036 click 1");
  EXPECT_THAT(Numbers(), ElementsAre("A", "B", "C", "D"));
  ExpectApart(*EntitiesOf<TDbAxisLabelSet>().at(0));
}

TEST_F(AxisNumbers, PiecesOfAnAxisHaveOneNumber) {
  DrawStraightGrid();
  // The second pieces overlap the first ones from 4000 to 6000.
  for (const int x : {0, 3600, 7200}) Run(Line(x, 4000, x, 12000));
  Run(Line(0, 11000, 8200, 11000) + L"run TAxisDim\npt 0,2000\ndlg 1017 click 1");
  EXPECT_THAT(Numbers(), ElementsAre("1", "2", "3"));
  // One axis from -1000 to 12000, longer than either of its pieces.
  EXPECT_EQ(EntitiesOf<TDbAxisLabelSet>().at(0)->GetAxis(2).GetLength(), 13000);
  // Rays and arcs likewise, but not the two halves of a line through the centre.
  Run(L"run ARC 110000,0 100000,10000 90000,0");
  // The centre is (100000,0). Two overlapping pieces lie on the ray at 0 degrees, one ray stands
  // at 90 and one at 180, which makes three numbers from four lines.
  Run(Line(105000, 0, 108000, 0) + Line(107000, 0, 111000, 0) + Line(100000, 5000, 100000, 11000) +
      Line(95000, 0, 89000, 0));
  Run(L"run TAxisAng\npt 107500,0\ndlg 1017 click 1");
  EXPECT_THAT(Numbers(1), ElementsAre("A", "B", "C"));
  Run(L"run ARC 108000,0 105656.854,5656.854 100000,8000\nrun ARC 100000,8000 94343.146,5656.854 92000,0\n"
      L"run TAxisDim\npt 105656.854,5656.854\ndlg 1017 click 1");
  // The two quarter arcs of radius 8000 meet at 90 degrees and count as one; the arc of radius
  // 10000 is the second.
  EXPECT_EQ(Numbers(2).size(), 2u);
}

TEST_F(AxisNumbers, WideAnglesBetweenRaysCount) {
  // Each text is the difference between neighbouring rays: 359.5 - 90 = 269.5 and 270 - 60 = 210.
  // Angles above 180 must not turn into their smaller counterparts.
  const struct {
    std::vector<double> degrees;
    std::vector<const wchar_t*> texts;
  } cases[] = {{{0, 45, 90, 360 - 0.5}, {L"45°", L"45°", L"269.5°"}},
               {{0, 30, 60, 270}, {L"30°", L"30°", L"210°"}},
               {{0, 200}, {L"200°"}}};
  // Every case has its own centre, 50000 further on, so that the grids stay clear of each other in
  // one drawing.
  int row = 0, centre = 0;
  for (const auto& each : cases) {
    const TADSGePoint3d at(centre += 50000, 0);
    const auto ray = [&](double degrees, double radius) { return PointAt(at, degrees * M_PI / 180, radius); };
    // The arc ends at 359.6 degrees, just past the furthest ray at 359.5, and so stays open.
    const auto first = ray(0, 8000), middle = ray(150, 8000), last = ray(359.6, 8000);
    const CString arc = Formatted(L"run ARC %.9g,%.9g %.9g,%.9g %.9g,%.9g", first.x, first.y, middle.x,
                                  middle.y, last.x, last.y);
    Run(arc);
    for (const double degrees : each.degrees) {
      const auto from = ray(degrees, 7000), to = ray(degrees, 9000);
      Run(Line(from.x, from.y, to.x, to.y));
    }
    const CString pick = Formatted(L"run TAxisAng\npt %d,0\ndlg 1017 click 1", centre + 8500);
    Run(pick);
    const auto* const bays = EntitiesOf<TDbDimension2>().at(row);
    for (size_t i = 0; i < each.texts.size(); i++)
      EXPECT_EQ(bays->GetText(static_cast<int>(i)), each.texts[i]);
    // A case leaves two rows, the bays and the whole angle; only the first is read.
    row += 2;
  }
}

TEST_F(AxisNumbers, AxesThroughTheCentreCountTowardsTheirNumbers) {
  Run(L"run CIRCLE 0,0 8000");
  // Each line is a whole diameter, so it meets the circle twice.
  for (const double angle : {0.0, M_PI / 3, M_PI * 2 / 3})
    Run(Line(-9000 * std::cos(angle), -9000 * std::sin(angle), 9000 * std::cos(angle),
             9000 * std::sin(angle)));
  Run(L"run TAxisAng\npt 8500,0\nenter\ndlg 1017 click 1");
  const auto* const bays = EntitiesOf<TDbDimension2>().at(0);
  EXPECT_EQ(bays->GetText(1), L"60°");
  EXPECT_GT(bays->GetTextPos(1).y, 0);
  // Only the numbered ends count, at 0, 60 and 120 degrees, so the last bay goes round through
  // 240. With both ends counted it would be 60.
  EXPECT_EQ(bays->GetText(2), L"240°");
  // The new line is a diameter at 30 degrees, and the label is asked for in the same direction,
  // 11800 from the centre. It halves the first bay.
  Run(Line(7794.229, 4500, -7794.229, -4500) + L"run TAddLabel\npt 11800,0\npt 10219.1,5900\nesc");
  EXPECT_EQ(bays->GetText(0), L"30°");
  const auto added = EntitiesOf<TDbAxisLabelSet>().at(0)->GetAxis(1);
  // The axis taken into the set is just the half from the centre to the numbered end.
  EXPECT_NEAR(added.StartPoint().Distance2d({0, 0}), 0, 1e-3);
  EXPECT_NEAR(added.EndPoint().Distance2d({7794.229, 4500}), 0, 1e-3);
}

TEST_F(AxisNumbers, ANewOuterAxisEndsLevelWithItsNeighbour) {
  Run(Line(0, -1000, 0, 7000) + Line(300, -1000, 300, 3000) + Line(3300, -1000, 3300, 7000) +
      Line(-1000, 0, 4300, 0) + Line(-1000, 6000, 4300, 6000));
  Run(L"run TAxisDim\npt 0,-500\ndlg 1017 click 1\nrun TAddLabel\npt 0,-1150\npt -3000,0");
  const auto* const set = EntitiesOf<TDbAxisLabelSet>().at(0);
  // The new axis at -3000 takes its end from the neighbour at 0, which reaches 7000, not from the
  // short one at 300, which stops at 3000.
  EXPECT_EQ(set->GetAxis(0).EndPoint().y, 7000);
  EXPECT_THAT(Row(2), ElementsAre(3000, 300, 3000));
}

TEST_F(AxisNumbers, KeywordsKeepCirclesApart) {
  // Two groups of three axes stand 200 apart, and the last pair leaves 900 for the axis that
  // keyword A adds at 6400.
  for (const int x : {0, 200, 400, 2100, 2300, 2500, 6000, 6900}) Run(Line(x, -1000, x, 6000));
  Run(Line(-1000, 0, 8200, 0) + L"run TAxisDim\npt 0,2000\ndlg 1017 click 1034 click 1");
  const auto* const set = EntitiesOf<TDbAxisLabelSet>().at(0);
  ExpectApart(*set);
  for (const wchar_t* const keyword :
       {L"text M\n", L"text M\n", L"text Z\ntext 5\n", L"text A\npt 6400,-3000\nenter\nenter\n"}) {
    Run(CString(L"edit L\n") + keyword + L"enter");
    ExpectApart(*set);
  }
  // Both sides show, 1 + 2 = 3, so the last ExpectApart had circles to compare on each.
  EXPECT_EQ(set->GetVisSides(), 3);
}

TEST_F(AxisNumbers, TheLastAxisTakesItsSetAlong) {
  // The set has a single axis, so deleting that one leaves nothing to number and the set must go
  // too.
  Run(Line(0, -1000, 0, 6000) + Line(-1000, 0, 1000, 0) +
      L"run TAxisDim\npt 0,2000\ndlg 1017 click 1\nedit L\ntext D\npt 0,2000\ntext Y");
  EXPECT_TRUE(EntitiesOf<TDbAxisLabelSet>().empty());
}

TEST_F(AxisNumbers, OnASheetTheyStayThere) {
  // Switches from model space to a layout.
  Run(L"set TILEMODE 0");
  for (const int x : {50, 80, 110}) Run(Line(x, 50, x, 150));
  Run(Line(40, 60, 120, 60) + L"run TAxisDim\npt 50,55\ndlg 1017 click 1");
  // The block that owns the axes is the measure: labels and rows have to be in the same one.
  const auto sheet = EntitiesOf<AcDbLine>().at(0)->ownerId();
  EXPECT_EQ(EntitiesOf<TDbAxisLabelSet>().at(0)->ownerId(), sheet);
  for (const auto* row : EntitiesOf<TDbDimension2>()) EXPECT_EQ(row->ownerId(), sheet);
}

TEST_F(AxisNumbers, SubNumbersBeforeTheFirstCountDownToIt) {
  DrawStraightGrid();
  Run(L"run TAxisDim\npt 0,2000\ndlg 1017 click 1\nrun TAddLabel\ndlg 1156 click 1317\npt 0,-1500\npt "
      L"-2000,-1500\nrun TAddLabel\npt -2000,-1500\npt -4000,-1500");
  // Before the first axis sub numbers grow away from it, so the axis at -4000, added later and
  // further out, is 2/01.
  EXPECT_THAT(Numbers(), ElementsAre("2/01", "1/01", "1", "2", "3"));
  Run(L"run TAddLabel\npt 0,-1500\npt -1000,-1500\nesc");
  // The axis at -1000 is nearest to the first and takes 1/01; the two beyond it move up by one.
  EXPECT_THAT(Numbers(), ElementsAre("3/01", "2/01", "1/01", "1", "2", "3"));
  Run(L"run TAddLabel\npt 0,-1500\npt 1800,-1500\nesc\nedit L\ntext D\npt 0,-3800\ntext Y\nenter");
  // With the axis at 0 deleted, the one at 3600 becomes 1. The axis at 1800 now stands before the
  // first number and takes 1/01, and the others move up.
  EXPECT_THAT(Numbers(), ElementsAre("4/01", "3/01", "2/01", "1/01", "1", "2"));
  Run(L"run TAddLabel\ndlg 1156 click 1317\npt -4000,-1500\npt -6000,-1500\nesc");
  // The click turns sub numbers off, so the axis at -6000 is a full one and becomes 1. The four
  // sub axes now follow it and count upwards, and the axes at 3600 and 7200 become 2 and 3.
  EXPECT_THAT(Numbers(), ElementsAre("1", "1/1", "2/1", "3/1", "4/1", "2", "3"));
}

// Works on text alone and so needs no drawing. A slash makes a sub number; a letter followed by
// more makes a compound one; a lone letter, plain digits and empty text are neither.
TEST(AxisNumberKinds, AreToldByTheirText) {
  const struct {
    const wchar_t* number;
    bool sub, compound;
  } cases[] = {{L"", false, false},   {L"A", false, false}, {L"12", false, false}, {L"A1", false, true},
               {L"A-1", false, true}, {L"AB", false, true}, {L"1/A", true, false}};
  for (const auto& each : cases) {
    EXPECT_EQ(IsSubAxisNumber(each.number), each.sub) << ToUtf8(each.number);
    EXPECT_EQ(IsCompoundAxisNumber(each.number), each.compound) << ToUtf8(each.number);
  }
}
