// Dimensions of walls on a small plan, however it lies and was drawn.
#include <gmock/gmock.h>

#include "annotate/frame/coordinates.h"
#include "platform/kernel/services/options.h"
#include "testing/dimension_lengths.h"
#include "testing/module_test.h"

using testing::AnyOf;
using testing::ElementsAre;

// Each test builds its plan from command strings, runs a dimension command through Made and
// compares the segment lengths it returns. LineHeight then tells where the row was placed. The
// expected numbers can be reckoned from the coordinates typed here and a default wall of 120 on
// either side of its base line.
class WallDimensions : public ModuleTest {
 protected:
  // Two rooms between three axes, their outer wall with two windows.
  static constexpr wchar_t kAxes[] =
      L"run LAYER M DOTE .\nrun LINE 0,-1000 0,7000 .\nrun LINE 3600,-1000 3600,7000 .\n"
      L"run LINE 9000,-1000 9000,7000 .\nrun LINE -1000,0 10000,0 .\nrun LINE -1000,6000 10000,6000 .\n"
      L"run LAYER S 0 .\n";
  // A closed ring of 9000 by 6000 and a partition at 3600, each on its axes.
  static constexpr wchar_t kWalls[] =
      L"run WALL . . . 0,0 9000,0 9000,6000 0,6000 0,0 .\nrun WALL . . . 3600,0 3600,6000 .\n";
  // The same walls in the opposite direction, with widths of 100 and 140 instead of equal halves:
  // the total stays 240 while the base line leaves the middle. Rows that go by axes must not
  // change.
  static constexpr wchar_t kWallsDrawnBackwards[] =
      L"run WALL 100 140 . 0,0 0,6000 9000,6000 9000,0 0,0 .\nrun WALL . . . 3600,6000 3600,0 .\n";
  // The first window reaches from 900 to 2700, the second from 5100 to 7500; these four jambs
  // return in most of the expected rows below.
  static constexpr wchar_t kWindows[] =
      L"run OPENING 1 1800,0 1800 1500 900 0 .\nrun OPENING 1 6300,0 2400 1500 900 0 .\n";

  // Of the dimensions that the steps make.
  static std::vector<std::vector<double>> Made(const CString& steps) {
    // Entities are expected in the order in which they were made, so whatever stands from this
    // index on is new. Steps that erase dimensions would upset the count.
    const size_t before = EntitiesOf<TDbDimension2>().size();
    Run(steps);
    std::vector<std::vector<double>> made;
    const auto all = EntitiesOf<TDbDimension2>();
    for (size_t i = before; i < all.size(); i++) made.push_back(LengthsOf(*all[i]));
    return made;
  }
  // Height of the newest dimension line in the UCS.
  static double LineHeight() {
    // Converted back to the UCS, so that the height can be compared with typed coordinates even
    // where the plan is turned.
    return WcsToUcs(EntitiesOf<TDbDimension2>().back()->GetDimCurve().MidPoint()).y;
  }
};

// The points 0, 900, 2700, 3600, 5100, 7500 and 9000 are the three axes and four jambs. They have
// to come out alike for three coordinate systems, two ways of drawing, two commands and two
// directions of the fence, which makes 24 drawings.
TEST_F(WallDimensions, TheDetailRowIsTheSameHoweverThePlanLies) {
  const CString rows = L"run TDimMP 0,0 9000,0 4500,-3800 .\nrun TDimMP 0,0 9000,0 4500,-3000 .\n";
  for (const CString place : {L"", L"run UCS M 5000,-3000\nrun UCS Z 30\n", L"run UCS Z 200\n"})
    for (const wchar_t* const walls : {kWalls, kWallsDrawnBackwards})
      for (const CString command : {L"run TDim3New", L"run TDim3"})
        for (const wchar_t* const fence : {L" 5000,-4200 5000,300 .", L" 5000,300 5000,-4200 ."}) {
          // A new drawing for each combination, or the fence would also meet the rows of the one
          // before.
          acDocManager->New();
          // The two rows made by TDimMP are among the results as well, hence the look at the last
          // one alone.
          const auto made = Made(place + kAxes + walls + kWindows + rows + command + fence);
          ASSERT_FALSE(made.empty());
          // Both orders are right, because a row runs to the right or upwards in the drawing and a
          // turned plan reverses it.
          EXPECT_THAT(made.back(), AnyOf(ElementsAre(900, 1800, 900, 1500, 2400, 1500),
                                         ElementsAre(1500, 2400, 1500, 900, 1800, 900)))
              << place << walls << command << fence;
          // The rows at -3000 and -3800 are 800 apart, so the new one lies at -3000 + 800.
          EXPECT_NEAR(LineHeight(), -2200, 1);
        }
}

// Without axes the ends of the near face close the chain. From outside these are -120 and 9120,
// which gives 900 + 120 = 1020 and 9120 - 7500 = 1620; from inside they are 120 and 8880, giving
// 780 and 1380. The wall added from 12000 to 15000 brings the gap 12000 - 9120 = 2880 and, with
// its window from 13050 to 13950, 1050, 900 and 1050.
TEST_F(WallDimensions, TheDetailRowWithoutOtherRowsOrAxes) {
  Run(kWalls + CString(kWindows));
  // Through the fence's end; from outer face to outer face.
  EXPECT_THAT(Made(L"run TDim3New 5000,500 5000,-2000 ."),
              ElementsAre(ElementsAre(1020, 1800, 2400, 2400, 1620)));
  // With no two rows to go by, the line passes through the fence's end.
  EXPECT_NEAR(LineHeight(), -2000, 1);
  // Seen from inside, from inner face to inner face; the fence runs through a window.
  EXPECT_THAT(Made(L"run TDim3New 6300,-500 6300,400 ."),
              ElementsAre(ElementsAre(780, 1800, 2400, 2400, 1380)));
  // TDim3 comes to the same ends another way, by projecting the face on the base line.
  EXPECT_THAT(Made(L"run TDim3 6300,-500 6300,400 ."), ElementsAre(ElementsAre(780, 1800, 2400, 2400, 1380)));
  // The wall that runs on in the same line joins the row, the one across does not.
  EXPECT_THAT(Made(L"run WALL . . . 12000,0 15000,0 .\nrun OPENING 1 13500,0 900 1500 900 0 .\n"
                   L"run TDim3New 5000,500 5000,-2000\npick 12500,120\npick 3480,3000\nenter"),
              ElementsAre(ElementsAre(1020, 1800, 2400, 2400, 1620, 2880, 1050, 900, 1050)));
  // What was chosen before is no answer to that.
  EXPECT_THAT(Made(L"pick 12500,120\nrun TDim3New 5000,500 5000,-2000 ."),
              ElementsAre(ElementsAre(1020, 1800, 2400, 2400, 1620)));
  // This fence meets nothing at all; the message is the result, so what Made returns is of no
  // interest.
  Made(L"run TDim3New 20000,0 30000,0");
  EXPECT_TRUE(HasPrinted(L"没有正确选中一段墙!"));
}

// Besides the rows at -2000 and -2800 there is a thickness dimension near the fence, whose own
// line the fence does not cross. Were it counted, there would be three rows, and the new one would
// pass through the fence's end at 400.
TEST_F(WallDimensions, ARowOfWhichTheFenceMeetsOnlyANumberDoesNotCount) {
  Run(L"run WALL . . . 0,0 9000,0 .\nrun OPENING 1 4500,0 1800 1500 900 0 .\nrun TDimMP 0,0 9000,0 "
      L"4500,-2000 .\n"
      L"run TDimMP 0,0 9000,0 4500,-2800 .\nrun TDimWall 2000,-600 2000,600");
  // The opening reaches from 3600 to 5400 in a wall from 0 to 9000.
  EXPECT_THAT(Made(L"run TDim3New 1850,-3500 1850,400 ."), ElementsAre(ElementsAre(3600, 1800, 3600)));
  // Again one spacing nearer to the wall: -2000 + 800.
  EXPECT_NEAR(LineHeight(), -1200, 1);
}

TEST_F(WallDimensions, AWallsOwnAxisMayBeShorterThanTheWall) {
  // This axis ends at 5000, short of the cross axes at 6000 and 9000 that the row must still
  // reach.
  Run(L"run LAYER M DOTE .\nrun LINE -1000,0 5000,0 .");
  for (const wchar_t* const x : {L"0", L"3000", L"6000", L"9000"})
    Run(CString(L"run LINE ") + x + L",-1000 " + x + L",3000 .");
  Run(L"run LAYER S 0 .\nrun WALL . . . 0,0 9000,0 .");
  // Four axes give three equal segments. The wall added next at 9000 has its axis there as well,
  // so it must bring no further point and no segment up to its outer face at 9120.
  EXPECT_THAT(Made(L"run TDim3New 1000,300 1000,-1500 ."), ElementsAre(ElementsAre(3000, 3000, 3000)));
  // The axis of a wall at its end counts too.
  EXPECT_THAT(Made(L"run WALL . . . 9000,0 9000,3000 .\nrun TDim3New 1000,300 1000,-1500 ."),
              ElementsAre(ElementsAre(3000, 3000, 3000)));
}

// The wall measured starts against the side of one that runs past it and ends in a corner. The row
// has to go from axis to axis, 0 to 6000, and not from face to face; the window from 2100 to 3900
// divides it into 2100, 1800 and 2100.
TEST_F(WallDimensions, TheAxisOfTheWallAtWhichAWallEndsCounts) {
  Run(L"run LAYER M DOTE .\nrun LINE -1000,0 7000,0 .\nrun LINE 0,-1500 0,2000 .\nrun LINE 6000,-1500 "
      L"6000,2000 "
      L".\nrun LAYER S 0 .\nrun WALL . . . 0,-3000 0,3000 .\nrun WALL . . . 0,0 6000,0 6000,3000 .\n"
      L"run OPENING 1 3000,0 1800 1500 900 0 .");
  for (const CString command : {L"run TDim3New", L"run TDim3"})
    EXPECT_THAT(Made(command + L" 1000,300 1000,-1500 ."), ElementsAre(ElementsAre(2100, 1800, 2100)));
}

// The window begins at the inner corner, 8880, and reaches 1200 along the wall to 7680. Between
// the axes at 0, 3600 and 9000 this leaves 3600, 4080 and 1320.
TEST_F(WallDimensions, ACornerWindowLeadsToItsWall) {
  Run(kAxes + CString(kWalls) + L"run CORNERWINDOW 9000,0 1200 900 . .");
  EXPECT_THAT(Made(L"run TDim3 8500,500 8500,-2000 ."), ElementsAre(ElementsAre(3600, 4080, 1320)));
  // The same fence gives TDim3New no wall, because that command does not look for corner windows.
  Made(L"run TDim3New 8500,500 8500,-2000");
  EXPECT_TRUE(HasPrinted(L"没有正确选中一段墙!"));
}

// After copying through a block, moving with one layer locked, or changing widths, the fence must
// still find a wall, and the wall its openings.
TEST_F(WallDimensions, WallsAndWhatStandsInThemStayTogether) {
  // The opening reaches from 2250 to 3750, so an undisturbed plan gives 2250, 1500 and 2250.
  const CString plan = L"run WALL 185 185 . 0,0 6000,0 .\nrun OPENING 1 3000,0 1500 1500 900 0 .\n";
  // In the second case the wall is on a locked layer and the opening alone moves by 1000, hence
  // 3250, 1500 and 1250. In the last one the corner window covers 1800 from the inner corner at
  // 120, that is up to 1920: from the outer face at -120 this is 2040, and 4080 remain to the free
  // end at 6000.
  const struct {
    CString steps;
    std::vector<double> lengths;
  } cases[] = {
      {plan + L"run BLOCK FLAT 0,0\ntext ALL\nenter\nrun INSERT FLAT 0,0 1 0 .\nrun EXPLODE\npick 500,185\n"
              L"enter\n",
       {2250, 1500, 2250}},
      {plan + L"run LAYER LO WALL .\nrun MOVE\npick 3000,-62\nenter\npt 0,0\npt 1000,0\nrun LAYER U WALL .\n",
       {3250, 1500, 1250}},
      {plan + L"run LAYER LO WINDOW .\nrun MOVE\npick 500,185\nenter\npt 0,0\npt 0,300\nrun LAYER U WINDOW "
              L".\nrun MOVE\nwindow -900,900 9000,-900\nenter\npt 0,0\npt 0,-300\n",
       {2250, 1500, 2250}},
      {plan + L"run SETFIELD 19 leftWidth=60 rightWidth=60 .\n", {2250, 1500, 2250}},
      {plan + L"run SETFIELD 19 rightWidth=60 .\nrun SETFIELD 19 leftWidth=60 .\n", {2250, 1500, 2250}},
      {L"run WALL . . . 0,4000 0,0 6000,0 .\nrun CORNERWINDOW 0,0 900 1800 1500 .\nrun BLOCK FLAT 0,0 ALL .\n"
       L"run INSERT FLAT 0,0 1 0 .\nrun EXPLODE ALL .\n",
       {2040, 4080}}};
  // Each case starts in a drawing of its own, since the steps pick by coordinates.
  for (const auto& c : cases) {
    acDocManager->New();
    const auto made = Made(c.steps + L"run TDim3 500,400 500,-1500 .");
    // Stops here if there is no row or more than one, as the next line reads the first.
    ASSERT_EQ(made.size(), 1u) << c.steps;
    EXPECT_EQ(made[0], c.lengths) << c.steps;
  }
}

// The window is typed 3000 wide in a round wall of radius 6000, and its segment must show just
// that width, for equal and for unequal halves of the wall.
TEST_F(WallDimensions, RoundWallsHoldStraightWindowsWhole) {
  for (const wchar_t* const widths : {L". .", L"250 120"}) {
    acDocManager->New();
    Run(CString(L"run WALL ") + widths +
        L" . -6000,0 A 0,6000 6000,0 .\nrun OPENING 1 0,6000 3000 1500 900 0 .");
    // The fence starts outside the circle, at a distance of 7500 from the centre, and ends inside,
    // at 5000, so the row stands within the curve.
    Run(L"run TDim3New 4500,6000 3000,4000 .\nrun TDimTog ALL .");
    const auto& row = *EntitiesOf<TDbDimension2>().back();
    // Wall, window, wall; the text read next belongs to the middle segment, counted from 0.
    ASSERT_EQ(row.GetSegmentNum(), 3);
    EXPECT_EQ(CString(row.GetText(1)), L"3000");
  }
}

// The round axes lie at 0, 20, 35 and 55 degrees, which gives shares of 20, 15 and 20 in 55. The
// axis along the wall meets it at a tiny angle and would add a false point if CrossingsOf did not
// compare directions. The slanted wall has cross axes at its two ends alone, so one segment takes
// the whole length.
TEST_F(WallDimensions, AnAxisAlongTheWallCrossesItNowhere) {
  // The round wall was typed, its axis is exact; it begins a hair before the first axis. The slanting one has
  // an axis of two pieces.
  const struct {
    // Shares of the total are compared because the size of an angular row depends on the radius at
    // which it stands.
    CString axes, wall, fence;
    std::vector<double> shares;
  } cases[] = {
      {L"run ARC 15600,0 13837.4055,7203.2974 8947.7922,12778.7719\nrun LINE 9000,0 17000,0 .\n"
       L"run LINE 8457.2336,3078.1813 15974.7745,5814.3424 .\n"
       L"run LINE 7372.3684,5162.1879 13925.5847,9750.7994 .\n"
       L"run LINE 5162.1879,7372.3684 9750.7994,13925.5847 .\n",
       L"run WALL . . . 15600,-0.01 A 13837,7203 8948,12779 .\n",
       L" 21500,1800 15150,1300 .",
       {20 / 55., 15 / 55., 20 / 55.}},
      {L"run LINE -866,-500 4330,2500 .\nrun LINE 4330,2501 9526,5498 .\nrun LINE 500,-866 -500,866 .\n"
       L"run LINE 8294,3634 7294,5366 .\n",
       L"run WALL . . . 0,0 7794,4500 .\n",
       L" 3000,500 1000,2500 .",
       {1}}};
  for (const auto& c : cases)
    for (const CString command : {L"run TDim3New", L"run TDim3"}) {
      acDocManager->New();
      // Running object snaps are switched off: they could pull the typed points together and
      // remove the small deviations this test is about.
      const auto made = Made(L"set OSMODE 0\nrun LAYER M DOTE .\n" + c.axes + L"run LAYER S 0 .\n" + c.wall +
                             command + c.fence);
      ASSERT_EQ(made.size(), 1u) << command;
      // The sizes must agree before the loop reads both lists by one index.
      ASSERT_EQ(made[0].size(), c.shares.size()) << command;
      const auto& row = *EntitiesOf<TDbDimension2>().back();
      // More than one share marks the round case, whose row has to be angular; the straight one
      // must not be.
      EXPECT_EQ(row.IsAngular() != 0, c.shares.size() > 1) << command;
      for (size_t i = 0; i < made[0].size(); i++)
        EXPECT_NEAR(made[0][i] / row.GetTotalSegValue(), c.shares[i], 1e-3) << command;
    }
}

// On a radius of 5000 the first wall spans 0 to 30 degrees, with a window at 20, and the second 60
// to 90. Both have the same centre, so they merge over the gap between them.
TEST_F(WallDimensions, RoundWallsJoinOnTheirCircle) {
  Run(L"run WALL . . . 5000,0 A 4698.463,1710.101 4330.127,2500 .\n"
      L"run WALL . . . 2500,4330.127 A 1710.101,4698.463 0,5000 .\n"
      L"run OPENING 3 4698.463,1710.101 900 1500 900 0 .");
  // The pick lies about 4880 from the centre, on the inner face of the second wall.
  const auto made = Made(L"run TDim3New 4000,1000 6500,1000\npick 1669,4585\nenter");
  ASSERT_EQ(made.size(), 1u);
  EXPECT_EQ(made[0].size(), 5u);  // wall, window, wall, the gap, the other wall
  const auto& row = *EntitiesOf<TDbDimension2>().back();
  // The row runs through the fence's end, so its radius is the distance of that point from the
  // centre.
  EXPECT_NEAR(row.GetDimRadius(), std::hypot(6500, 1000), 1);
  // From the start of the first wall to the end of the second it is a quarter circle, the gap
  // included.
  EXPECT_NEAR(row.GetTotalSegValue() / row.GetDimRadius(), M_PI / 2, 1e-3);
}

// The quarter points at 8485 are rounded from 8485.28, so the four centres differ slightly and the
// walls join through the tolerance in Continues. ALL contains the first wall too, which must not
// be measured twice.
TEST_F(WallDimensions, RoundWallsCloseTheirCircle) {
  // Typed in whole millimetres, their centres lie apart.
  Run(L"run WALL . . . 12000,0 A 8485,8485 0,12000 .\nrun WALL . . . 0,12000 A -8485,8485 -12000,0 .\n"
      L"run WALL . . . -12000,0 A -8485,-8485 0,-12000 .\nrun WALL . . . 0,-12000 A 8485,-8485 12000,0 .\n"
      L"run TDim3New 9000,12000 6600,8800 ALL .");
  const auto rows = EntitiesOf<TDbDimension2>();
  // A second dimension here would mean that a wall had failed to merge.
  ASSERT_EQ(rows.size(), 1u);
  // One segment for each quarter, without an extra one where the circle closes.
  EXPECT_EQ(rows[0]->GetSegmentNum(), 4);
  EXPECT_NEAR(rows[0]->GetTotalSegValue() / rows[0]->GetDimRadius(), 2 * M_PI, 1e-3);
}

// TDimWall measures across the walls its line meets, from face to face and with an axis in between
// where there is one. The cases differ in how the line meets the walls and in what lies beside
// them.
TEST_F(WallDimensions, ThicknessesLieInOneRowOrSquareToTheirWalls) {
  Run(kAxes + CString(kWalls));
  // The line slants over the three upright walls, and each gives 120 and 120 on either side of its
  // axis.
  EXPECT_THAT(Made(L"run TDimWall -1000,2000 10000,4000"),
              ElementsAre(ElementsAre(120, 120), ElementsAre(120, 120), ElementsAre(120, 120)));
  // A hair's breadth makes no other direction.
  EXPECT_EQ(Made(L"run WALL . . . 0,30000 6000,30000 .\nrun WALL . . . 0,34000 6000,34000.02 .\n"
                 L"run TDimWall 1000,29000 3000,35000")
                .size(),
            2u);
  // The second wall rises by 0.02 over 6000. The two newest dimensions must still share one line,
  // seen here by the same x of their middles although the picked line slants.
  const auto rows = EntitiesOf<TDbDimension2>();
  EXPECT_NEAR(rows[rows.size() - 2]->GetDimCurve().MidPoint().x, rows.back()->GetDimCurve().MidPoint().x, 1);
  // Also where a window interrupts the wall.
  EXPECT_THAT(Made(kWindows + CString(L"run TDimWall 1800,-1000 1800,7000")),
              ElementsAre(ElementsAre(120, 120), ElementsAre(120, 120)));
  // Halves of 60 and 180 without any axis: the straight and the round wall both have to give the
  // undivided 240, in a turned UCS as well.
  Run(L"run UCS Z 20\nrun WALL 60 180 . 20000,0 23000,4000 .\nrun WALL 60 180 . 26000,0 A 27000,2000 "
      L"26000,4000 .");
  EXPECT_THAT(Made(L"run TDimWall 20000,2000 28000,2000"), ElementsAre(ElementsAre(240), ElementsAre(240)));
  // A single wall is measured from an axis beside it, too.
  Run(L"run LAYER S DOTE .\nrun LINE 39500,-500 39500,5000 .\nrun LAYER S 0 .\nrun WALL . . . 40000,0 "
      L"40000,4000 .");
  // The wall's faces are at 39880 and 40120, so from the axis at 39500 there are 380 to the near
  // one and 240 through the wall.
  EXPECT_THAT(Made(L"run TDimWall 39000,1000 41000,1500"), ElementsAre(ElementsAre(380, 240)));
  // ... but not from one that runs across it.
  EXPECT_THAT(Made(L"run LAYER S DOTE .\nrun LINE 42000,1000 48000,1000 .\nrun LAYER S 0 .\n"
                   L"run WALL . . . 45000,0 45000,6000 .\nrun TDimWall 44100,700 45900,1900"),
              ElementsAre(ElementsAre(240)));
  // With this switch on, the insulation of 50 gets a segment of its own beside the 240 of the
  // wall.
  g_bDimWallInsulate = 1;
  EXPECT_THAT(Made(L"run WALL . . . 50000,0 50000,4000 .\nrun SETFIELD L leftInsulation=50 .\n"
                   L"run TDimWall 49000,1000 51000,1500"),
              ElementsAre(ElementsAre(50, 240)));
  // The switch is global and outlives the drawing, so it is put back for the tests that follow.
  g_bDimWallInsulate = 0;
}

// Covers rows of whole walls together with thicknesses and columns. Further down, a ring 9000 long
// gives 9000 - 240 = 8760 along an inner face and 9240 along an outer one, and the 6000 one gives
// 5760 inside, at whatever place or angle the UCS lies.
TEST_F(WallDimensions, WholeWallsWithTheirColumns) {
  Run(L"run LAYER M DOTE .\nrun LINE 0,-1000 0,7000 .\nrun LINE 9000,-1000 9000,7000 .\nrun LAYER S 0 .\n"
      L"run WALL . . . 0,0 9000,0 .\nrun OPENING 1 2000,0 1500 1500 900 0 .\n"
      L"run COLUMN . 0,0 500 500 .\nrun COLUMN . 9000,0 500 500 .");
  // Without the extra answer the row goes from axis to axis: the window from 1250 to 2750 leaves
  // 1250 and 6250 of the 9000.
  EXPECT_THAT(Made(L"run TFreedomDim\npick 5000,120\nenter"),
              ElementsAre(ElementsAre(1250, 1500, 6250), ElementsAre(120, 120)));
  // With it the chain begins at the inner faces of the columns, 250 and 8750, so 1000 and 6000
  // remain beside the window. Each column adds 250 and 250 where an upright axis divides it, and
  // an undivided 500 in the other direction, which has no axis.
  EXPECT_THAT(Made(L"run TFreedomDim\ntext Y\nwindow -1000,-1000 10000,1000\nenter"),
              ElementsAre(ElementsAre(1000, 1500, 6000), ElementsAre(120, 120), ElementsAre(250, 250),
                          ElementsAre(500), ElementsAre(250, 250), ElementsAre(500)));
  // From a round column as far as its wall reaches into it, wherever that runs.
  EXPECT_THAT(Made(L"run WALL . . . 30000,0 30000,6000 .\nrun COLUMN 2 30000,0 500 . .\n"
                   L"run TFreedomDim\ntext Y\nwindow 35000,9000 25000,-9000\nenter")[0],
              ElementsAre(5750));
  // A column lies in line with its wall's row, although its angle was typed with two decimals.
  Made(
      L"run WALL . . . 50000,0 55000,3000 .\nrun COLUMN . 50000,0 500 500 30.96\n"
      L"run TFreedomDim\ntext Y\nwindow 59000,9000 49000,-1000\nenter");
  const auto rows = EntitiesOf<TDbDimension2>();
  // The exact angle of the wall is about 30.964 degrees against the typed 30.96, so the rows are
  // compared by distance, within 1.
  EXPECT_NEAR(
      rows[rows.size() - 4]->GetDimCurve().GetDist2Me(rows[rows.size() - 2]->GetDimCurve().MidPoint()), 0, 1);
  // Rows stand outside or inside as the user sees the plan, however it is turned.
  for (const CString system : {L"run UCS W", L"run UCS 200000,0 208000,4000"})
    EXPECT_THAT(
        Made(system + L"\nrun WALL . . . 0,50000 9000,50000 9000,56000 0,56000 0,50000 .\nrun TFreedomDim\n"
                      L"pick 4500,50120\npick 4500,56120\nenter\nrun UCS W"),
        ElementsAre(ElementsAre(8760), ElementsAre(9240), ElementsAre(120, 120), ElementsAre(120, 120)));
  // The near face counts wherever the plan lies.
  for (const CString x : {L"20000", L"-90000"})
    EXPECT_THAT(Made(L"run UCS M " + x +
                     L",0\nrun WALL . . . 0,0 6000,0 6000,5000 0,5000 0,0 .\n"
                     L"run TFreedomDim\npick 3000,120\nenter\nrun UCS W"),
                ElementsAre(ElementsAre(5760), ElementsAre(120, 120)));
}

TEST_F(WallDimensions, InMetres) {
  Run(L"set METRES 1\nrun WALL 0.12 0.12 3 0,0 9,0 9,6 0,6 0,0 .\nrun OPENING 1 2,0 1.5 1.5 0.9 0 C1515\n"
      L"run TDim3New 5,0.5 5,-2 .\nrun TDimWall 3,-1 3,1");
  const auto all = EntitiesOf<TDbDimension2>();
  // One row along the wall and one thickness; the count is secured before both are read by index.
  ASSERT_EQ(all.size(), 2u);
  // Index 1 is the window, between the two pieces of wall.
  EXPECT_EQ(all[0]->GetText(1), L"1500");
  EXPECT_EQ(all[1]->GetText(0), L"240");
  Run(L"set METRES 0");
}
