// The point-by-point dimension as a user draws it.
#include <gmock/gmock.h>
#include "annotate/dimension/create/point_by_point_dialog.h"

#include "platform/kernel/entities/dimension/dimension.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/styles.h"
#include "testing/dimension_lengths.h"
#include "testing/module_test.h"

using testing::ElementsAre;

// Scripts play a user's input to TDimMP, that is points, typed text, pointer moves and clicks in
// the dialog, and the tests then read the dimensions from the drawing. LengthsOf gives the
// intervals of a chain, ExpectLine the place of its dimension line. The dialog's settings carry
// over from one run to the next, so a test that switches one relies on TearDown to put it back.
class PointByPoint : public ModuleTest {
 protected:
  // Puts the dialog's settings back, since they outlive it.
  void TearDown() override {
    // Control 57202 switches the overall dimension on and off, so it may be clicked only while
    // that is on.
    if (CDimContinueDlg::IsTotalWanted()) Run(L"run TDimMP\ndlg 52047 click 57202\nesc");
    if (CDimContinueDlg::GetDirectionMode()) Run(L"run TDimMP\ndlg 52047 click 52048\nesc");
    ModuleTest::TearDown();
  }
  // The order of the ends matters: a line that runs the other way fails even if it covers the same
  // stretch.
  static void ExpectLine(const TDbDimension2& dimension, AcGePoint3d start, AcGePoint3d end) {
    AcGePoint3d from, to;
    dimension.getStartPoint(from);
    dimension.getEndPoint(to);
    EXPECT_LT(from.distanceTo(start), 0.1) << from;
    EXPECT_LT(to.distanceTo(end), 0.1) << to;
  }
};

// The pick 40 off the chain leaves no mark on it, as only the way along counts. The second run
// ends with Escape, so the count stays at the one dimension of the first.
TEST_F(PointByPoint, EnterKeepsTheChainAndEscapeErasesIt) {
  Run(L"run TDimMP\npt 0,0\npt 3000,0\npt 1500,800\npt 5000,40\npt 1000,0\ntext U\npt 5000,0\nenter");
  const auto dimensions = EntitiesOf<TDbDimension2>();
  ASSERT_EQ(dimensions.size(), 1u);
  EXPECT_THAT(LengthsOf(*dimensions[0]), ElementsAre(3000, 2000));
  ExpectLine(*dimensions[0], {0, 800}, {5000, 800});
  EXPECT_TRUE(HasPrinted(L"点取位置不合适!"));
  Run(L"run TDimMP\npt 0,0\npt 3000,0\npt 1500,800\npt 5000,0\nesc");
  EXPECT_EQ(EntitiesOf<TDbDimension2>().size(), 1u);
}

TEST_F(PointByPoint, EnterAtTheLineKeepsItsDistance) {
  // Enter at the dimension line leaves it 6 mm on paper from the points.
  Run(L"run TDimMP\npt 0,0\npt 3000,0\nenter\nenter");
  // The 6 mm come out as 600 units, 100 to the millimetre of paper.
  ExpectLine(*EntitiesOf<TDbDimension2>().at(0), {0, 600}, {3000, 600});
}

// From x 1000 to x -2000 makes 3000, and the 900 across is dropped. The chain runs backwards, so
// its rotation is 180 degrees plus the 30 of the UCS, which is 7/6 of pi.
TEST_F(PointByPoint, HorizontalInATurnedSystem) {
  Run(L"run UCS Z 30\nrun TDimMP\ndlg 52047 click 52049\npt 1000,0\npt -2000,900\npt 0,1500\nenter");
  const auto* const dimension = EntitiesOf<TDbDimension2>().at(0);
  EXPECT_THAT(LengthsOf(*dimension), ElementsAre(3000));
  EXPECT_NEAR(dimension->GetRotation(), M_PI * 7 / 6, 1e-6);
}

// The pointer first rests off the axis at 2000,2500. A typed 3000 must still be measured along the
// axis, and a click at 3000,4000 must lose its 4000, with ORTHOMODE on or off.
TEST_F(PointByPoint, AHorizontalOneCountsTheWayAcrossAlone) {
  SetVariable(L"OSMODE", 0);
  for (const int ortho : {0, 1})
    for (const wchar_t* const answer : {L"text 3000", L"click 3000,4000"}) {
      SetVariable(L"ORTHOMODE", ortho);
      Run(CString(L"run TDimMP\ndlg 52047 click 52049\npt 0,0\nmove 2000,2500\n") + answer +
          L"\npt 0,1500\nenter");
      EXPECT_THAT(LengthsOf(*EntitiesOf<TDbDimension2>().back()), ElementsAre(3000)) << ortho << answer;
    }
}

// The chain to 4000,3000 has the direction 0.8,0.6, so 1500 square to it is -900,1200, the start
// expected in the first case. In the others the picked horizontal line gives the direction: the
// interval shrinks to 4000 and the line lies at y 1500, wherever the pointer was.
TEST_F(PointByPoint, TypedDistancesOfTheLineCountAcrossTheChain) {
  SetVariable(L"ORTHOMODE", 1);
  Run(L"run LINE 0,-500 5000,-500 .\nrun LINE 1000,6000 1000,7000 .");
  const struct {
    const wchar_t* steps;
    AcGePoint3d start, end;
  } cases[] = {
      {L"move 1000,6000\ntext 1500", {-900, 1200}, {3100, 4200}},  // the pointer rests on a snapped end
      {L"text D\npick 4000,-500\nmove 0,8000\ntext @0,1500", {0, 1500}, {4000, 1500}},
      {L"text D\npick 4000,-500\nmove 3000,8000\ntext @0,1500", {0, 1500}, {4000, 1500}},
      {L"text D\npick 4000,-500\nmove 3000,2000\ntext 1500", {0, 1500}, {4000, 1500}},
  };
  for (const auto& [steps, start, end] : cases) {
    Run(CString(L"run TDimMP\npt 0,0\npt 4000,3000\n") + steps + L"\nenter");
    ExpectLine(*EntitiesOf<TDbDimension2>().back(), start, end);
  }
}

// The chain is drawn from right to left, yet both lines are expected from -3000 to 0, along the
// picked line. The overall one lies 800 further out than the chain.
TEST_F(PointByPoint, TheOverallDimensionSpansAReversedChain) {
  Run(L"run LINE 0,5000 1000,5000 .\nrun TDimMP\ndlg 52047 click 57202\npt 0,0\npt -3000,0\ntext D\npt "
      L"500,5000\n"
      L"pt -1000,900\nenter");
  const auto dimensions = EntitiesOf<TDbDimension2>();
  ASSERT_EQ(dimensions.size(), 2u);
  ExpectLine(*dimensions[0], {-3000, 900}, {0, 900});
  ExpectLine(*dimensions[1], {-3000, 1700}, {0, 1700});
}

// The chain rises by 150 on 3000, a slope of 0.05. The click at 6000,8000 therefore reaches about
// 6000 + 8000 * 0.05 = 6400 along it, with 20 allowed for the rounding of that sum and of the
// click.
TEST_F(PointByPoint, WithTheOverallDimensionFurtherPointsCountAlongTheChain) {
  Run(L"run ZOOM -1000,-1000 9000,9000\nset OSMODE 0\nset ORTHOMODE 1\nrun TDimMP\ndlg 52047 click "
      L"57202\npt 0,0\npt 3000,150\npt 1500,800\nmove 4000,1900\ntext 2200\nclick 6000,8000\nenter\n"
      L"set ORTHOMODE 0");
  const auto lengths = LengthsOf(*EntitiesOf<TDbDimension2>().at(0));
  ASSERT_EQ(lengths.size(), 3u);
  EXPECT_NEAR(lengths[1], 2200, 1e-6);
  EXPECT_NEAR(LengthsOf(*EntitiesOf<TDbDimension2>().at(1)).at(0), 6000 + 400, 20);
}

// Two U take back 5000 and then 3000, which leaves the start alone. The new point lies on the
// other side of it, and the line must stay at y 800 instead of flipping to -800.
TEST_F(PointByPoint, AllPointsTakenBackAskForTheSecondAgain) {
  Run(L"run TDimMP\npt 0,0\npt 3000,0\npt 1500,800\npt 5000,0\ntext U\ntext U\nexpect 请输入第二标注点\npt "
      L"@-2000,0\nenter");
  const auto dimensions = EntitiesOf<TDbDimension2>();
  ASSERT_EQ(dimensions.size(), 1u);
  EXPECT_THAT(LengthsOf(*dimensions[0]), ElementsAre(2000));
  ExpectLine(*dimensions[0], {0, 800}, {-2000, 800});
}

// At -2000 the overall dimension has moved its own location back by 2000. If that reached the
// chain, the new interval would not begin at 0.
TEST_F(PointByPoint, ThePointerDoesNotMoveTheStartOfAnUndoneChain) {
  // The overall dimension follows the pointer beyond the start; the chain still begins there.
  Run(L"run TDimMP\ndlg 52047 click 57202\npt 0,0\npt 3000,0\npt 1500,800\nmove -2000,0\ntext U\n"
      L"pt -1000,0\nenter");
  const auto dimensions = EntitiesOf<TDbDimension2>();
  ASSERT_EQ(dimensions.size(), 2u);
  ExpectLine(*dimensions[0], {0, 800}, {-1000, 800});
  ExpectLine(*dimensions[1], {0, 1600}, {-1000, 1600});
}

// Each set of steps stops at another prompt, and from each the click on the horizontal mode must
// lead back to the question for the start. The direction is put back before Escape, so that the
// next round again begins with a change.
TEST_F(PointByPoint, ANewDirectionStartsAfresh) {
  const CString chain = L"pt 0,0\npt 3000,0\npt 1500,800\n";
  for (const CString& steps : {CString(L"pt 0,0\n"), CString(L"pt 0,0\npt 3000,0\n"), chain,
                               chain + L"text R\n", chain + L"text U\n"}) {
    Run(L"run TDimMP\n" + steps + L"dlg 52047 click 52049\nexpect 起点\ndlg 52047 click 52048\nesc");
    EXPECT_TRUE(EntitiesOf<TDbDimension2>().empty()) << steps;
  }
}

// The second run is closed before its line is placed and still leaves a dimension. The third has
// only a start point and adds none, hence two in all.
TEST_F(PointByPoint, TheCloseBoxKeepsTheChain) {
  const CString line = L"pt 0,0\npt 3000,0\n", close = L"dlg 52047 close";
  Run(L"run TDimMP\n" + line + L"pt 900,900\npt 5000,0\n" + close);
  EXPECT_THAT(LengthsOf(*EntitiesOf<TDbDimension2>().at(0)), ElementsAre(3000, 2000));
  Run(L"run TDimMP\n" + line + close + L"\nrun TDimMP\npt 0,0\n" + close);
  EXPECT_EQ(EntitiesOf<TDbDimension2>().size(), 2u);
}

// Of these ways out only the chain ended with Enter leaves a dimension, hence the single one at
// the end.
TEST_F(PointByPoint, EveryWayOutLeavesTheUsersSettings) {
  SetVariable(L"ORTHOMODE", 1);
  SetVariable(L"OSMODE", 0x4002);
  g_bDynDim = 1;
  const CString line = L"pt 0,0\npt 3000,0\n", chain = line + L"pt 1500,800\n";
  for (const CString& steps : {CString(L"enter"), CString(L"pt 0,0\nesc"), CString(L"pt 0,0\npt 0,0"),
                               line + L"esc", line + L"text D\nesc", chain + L"esc", chain + L"enter",
                               chain + L"text U\nenter\nexpect 起点\nesc"}) {
    Run(L"run TDimMP\n" + steps);
    EXPECT_EQ(GetShortVariable(L"OSMODE"), 0x4002) << steps;
    EXPECT_EQ(GetShortVariable(L"ORTHOMODE"), 1) << steps;
    EXPECT_EQ(g_bDynDim, 1) << steps;
  }
  EXPECT_EQ(EntitiesOf<TDbDimension2>().size(), 1u);
  EXPECT_TRUE(HasPrinted(L"请正确点取!"));
}

// The 60 units on paper between 70 and 130 stand for 6000 in a viewport at 100. The text tells the
// model's length while the line keeps paper coordinates, so 6 mm above the points is y 56.
TEST_F(PointByPoint, OverAViewportItMeasuresTheModel) {
  Run(L"run LINE 0,0 6000,0 .\nrun LAYOUT N A\nrun LAYOUT V 0,0 200,100 100\n"
      L"run TDimMP\npt 70,50\npt 130,50\npt 100,70\nenter");
  const auto* const dimension = EntitiesOf<TDbDimension2>().at(0);
  EXPECT_EQ(dimension->GetText(0), L"6000");
  EXPECT_EQ(VekExport::GetSymbolName(dimension->GetStyleId()), L"_VEK_DIM_100");
  // Sizes are those of the paper.
  ExpectLine(*dimension, {70, 70}, {130, 70});
  Run(L"run TDimMP\npt 70,50\npt 130,50\nenter\nenter");
  ExpectLine(*EntitiesOf<TDbDimension2>().at(1), {70, 56}, {130, 56});
  // Outside the viewport lengths are those of the paper, and no style is left behind.
  Run(L"run TDimMP\npt 70,-50\npt 130,-50\npt 100,-70\nenter");
  EXPECT_EQ(EntitiesOf<TDbDimension2>().at(2)->GetText(0), L"60");
  // A plan drawn in metres, dimensioned in millimetres.
  Run(L"set METRES 1\nrun TDimMP\npt 70,50\npt 130,50\npt 100,70\nenter\nset METRES 0");
  EXPECT_EQ(EntitiesOf<TDbDimension2>().at(3)->GetText(0), L"6000000");
  // Through the viewport it works in the model.
  Run(L"set CVPORT 2\nrun TDimMP\npt 70,50\npt 130,50\npt 100,-70\nenter");
  EXPECT_EQ(EntitiesOf<TDbDimension2>().at(4)->GetText(0), L"60");
  // A detail lies on the view of the plan, whichever was made first; where it shows nothing, the plan counts.
  Run(L"set CVPORT 1\nrun LAYOUT V 60,40 140,60 20\nrun SETFIELD L viewCentre=6000,0 .\nrun TDimMP\npt "
      L"100,50\n"
      L"pt 90,50\npt 100,55\nenter\nrun TDimMP\npt 70,50\npt 80,50\npt 70,90\nenter");
  // Ten units on paper make 200 at the detail's 20; the plan's 100 would have given 1000.
  EXPECT_EQ(EntitiesOf<TDbDimension2>().at(5)->GetText(0), L"200");
  EXPECT_EQ(EntitiesOf<TDbDimension2>().at(6)->GetText(0), L"200");
  // Another layout has nothing there.
  Run(L"run LAYOUT N B\nrun TDimMP\npt 70,50\npt 130,50\npt 100,70\nenter");
  EXPECT_EQ(EntitiesOf<TDbDimension2>().at(7)->GetText(0), L"60");
}
