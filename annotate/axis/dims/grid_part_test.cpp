// Numbers for parts of a grid and for single axes, as a user gives them. All of it in a UCS turned by 30°.
#include <gmock/gmock.h>

#include "annotate/axis/dims/single_number_dialog.h"
#include "annotate/frame/coordinates.h"
#include "platform/host/entities/lines.h"
#include "platform/kernel/entities/axis/axis_label_set.h"
#include "platform/kernel/entities/dimension/dimension.h"
#include "platform/kernel/entities/text/text.h"
#include "testing/module_test.h"

using testing::ElementsAre;
using testing::IsEmpty;

// Grids are drawn and commands answered through scripted input in UCS coordinates, and the helpers
// turn the resulting label and dimension positions back into the UCS. The expected places
// therefore read as if nothing were turned, and a command that mixes up the two systems misses
// them.
class GridParts : public ModuleTest {
 protected:
  void SetUp() override {
    ModuleTest::SetUp();
    Run(L"run UCS Z 30\nrun LAYER M DOTE .");
  }
  static void DrawStraightGrid() {
    // Four axes 3000 apart, crossed by two at 0 and 5000. The counts of lines and numbers in the
    // tests start from these six.
    for (const int x : {0, 3000, 6000, 9000}) Run(Line(x, -1000, x, 6000));
    Run(Line(-1000, 0, 10000, 0) + Line(-1000, 5000, 10000, 5000));
  }
  static void DrawRays(const std::vector<double>& degrees) {
    for (const double angle : degrees) {
      const double x = std::cos(angle * M_PI / 180), y = std::sin(angle * M_PI / 180);
      // The rays run from radius 7000 to 9000 and do not reach their centre. The outer end of the
      // one at 60 degrees is 4500,7794.2286, which the tests pick.
      Run(Line(7000 * x, 7000 * y, 9000 * x, 9000 * y));
    }
  }
  static CString Line(double x1, double y1, double x2, double y2) {
    return Formatted(L"run LINE %.10g,%.10g %.10g,%.10g .\n", x1, y1, x2, y2);
  }
  // Visible numbers with their places in the UCS, to tens of millimetres on paper.
  static std::vector<std::string> Numbers(int from = 0) {
    std::vector<std::string> numbers;
    const auto sets = EntitiesOf<TDbAxisLabelSet>();
    for (size_t s = from; s < sets.size(); s++)
      for (const int side : {0, 1})
        for (int i = 0; i < sets[s]->GetAxisNum(); i++) {
          // A number shows only if the bit of its side is set both for the whole set and for the
          // single axis: bit 1 for side 0, bit 2 for side 1.
          if (!(sets[s]->GetVisSides() & sets[s]->GetAxisVisSides(i) & (1 << side))) continue;
          const auto at = WcsToUcs(sets[s]->GetLabelCenter(i, side));
          // Coordinates are divided by 100 and rounded: a label centre at 3000,-3800 reads
          // "30,-38".
          const CString text = Formatted(L"%s %ld,%ld", sets[s]->GetLabel(i), std::lround(at.x / 100),
                                         std::lround(at.y / 100));
          numbers.push_back(ToUtf8(text.Std()));
        }
    return numbers;
  }
  static std::vector<int> DimensionSides() {  // 1 above the grid, -1 below
    std::vector<int> sides;
    for (const auto* row : EntitiesOf<TDbDimension2>())
      sides.push_back(WcsToUcs(row->GetDimCurve().StartPoint()).y > 0 ? 1 : -1);
    return sides;
  }
};

TEST_F(GridParts, AxesBetweenTwoAreNumbered) {
  DrawStraightGrid();
  // The middle one of three is left out, another was drawn in two pieces.
  Run(Line(9000, 4000, 9000, 8000));
  Run(L"run TAxisDim2p\ndlg 6100 click 1089\npt 3000,-1000\npt 9000,-1000\npt 6000,3000\nenter\nesc");
  EXPECT_THAT(Numbers(), ElementsAre("1 30,-38", "2 90,-38"));
  EXPECT_THAT(DimensionSides(), ElementsAre(-1, -1));
  // Seven lines were drawn, four and two of the grid and the extra piece at x = 9000. Six remain
  // because the two pieces there were merged.
  EXPECT_EQ(EntitiesOf<AcDbLine>().size(), 6u);
  // Dimensions on the other side, letters changed in front, and the numbers of the axis that both parts
  // share.
  Run(L"run TAxisDim2p\ndlg 6100 click 1091 choose 1147 \"变前项\" type 1086 \"A1\"\npt 0,-1000\npt "
      L"3000,-1000\nenter\ndlg 6100 click 1088\npt 9000,-1000\npt 6000,-1000\nenter\nesc");
  // The first part gives A1 and B1. The second starts at the axis at 9000, which already has
  // number 2, so that is not shown again and the axis at 6000 becomes 3.
  EXPECT_THAT(Numbers(1), ElementsAre("A1 0,-38", "B1 30,-38", "3 60,-38"));
  // Two rows below remain from the first run; the two parts add two rows each above.
  EXPECT_THAT(DimensionSides(), ElementsAre(-1, -1, 1, 1, 1, 1));
  // The options outlive the dialog, so the changed ones are set back first. The axis at y = 0 has
  // no number yet, which leaves nothing to go on from.
  Run(L"run TAxisDim2p\ndlg 6100 click 1091 choose 1147 \"变后项\" click 1074 click 1088\npt 10000,0\npt "
      L"10000,5000\nenter\nesc");
  EXPECT_TRUE(HasPrinted(L"没有找到前接轴号!"));
  EXPECT_EQ(EntitiesOf<TDbAxisLabelSet>().size(), 3u);
}

TEST_F(GridParts, WhatCrossesNoGridIsNoAxisOfIt) {
  DrawStraightGrid();
  // Centre lines of two baths above each other, and a ray of a round hall that reaches the last axis. The
  // axis of a partition crosses no more than the first one.
  Run(Line(1000, 1000, 1000, 2000) + Line(500, 1500, 1500, 1500) + Line(1000, 3000, 1000, 4000) +
      Line(8500, 2000, 15000, 2000) + L"run ARC 15000,-3000 12000,2000 15000,7000\n" +
      Line(-1000, 2500, 400, 2500));
  Run(L"run TAxisDim2p\ndlg 6100 click 1089\npt 0,-1000\npt 9000,-1000\nenter\nesc\n"
      L"run TAxisDim\npt -1000,0\ndlg 1017 click 1034 click 1037 click 1");
  // Neither the bath line at x = 1000 nor those at y = 1500 and 2000 get a number. The partition
  // at y = 2500 does, as B, because it crosses the first axis.
  EXPECT_THAT(Numbers(),
              ElementsAre("1 0,-38", "2 30,-38", "3 60,-38", "4 90,-38", "A -38,0", "B -38,25", "C -38,50"));
}

TEST_F(GridParts, MiddleAxesOfRoundFrontsAreNumbered) {
  DrawStraightGrid();
  // They end behind the front: a shallow one and a half circle.
  Run(Line(-1000, 2500, 10000, 2500) + Line(1500, -3000, 1500, 300) + Line(7500, -3000, 7500, 300) +
      L"run ARC 0,0 1500,-900 3000,0\nrun ARC 6000,0 7500,-1500 9000,0\n"
      L"run TAxisDim\npt 0,-1000\ndlg 1017 click 1");
  // The four axes of the grid and the two short ones at 1500 and 7500, although those end at y =
  // 300.
  EXPECT_EQ(EntitiesOf<TDbAxisLabelSet>()[0]->GetAxisNum(), 6);
}

TEST_F(GridParts, CrowdedNumbersKeepClearOfTheSharedOne) {
  for (const int x : {0, 3000, 3900, 4500, 5100}) Run(Line(x, -1000, x, 6000));
  Run(Line(-1000, 0, 7000, 0) +
      L"run TAxisDim2p\ndlg 6100 click 1089\npt 0,-500\npt 3000,-500\nenter\ndlg 6100 choose 1088 on\npt "
      L"3000,-500\npt 5100,-500\nenter\nesc");
  // The axes at 4500 and 5100 have their numbers moved aside to 47 and 56. The shared axis at 3000
  // keeps its number in place, and so does the one at 3900 beside it.
  EXPECT_THAT(Numbers(), ElementsAre("1 0,-38", "2 30,-38", "3 39,-38", "4 47,-38", "5 56,-38"));
}

TEST_F(GridParts, FirstNumbersFollowWhatTheUserSees) {
  // Each turn uses a new drawing. The suggestion has to depend on the direction within the UCS, so
  // the same picks give "1" and "A" at all three angles.
  for (const int turned : {0, 90, 200}) {
    const CString system = Formatted(L"run NEW\nrun UCS Z %d\nrun LAYER M DOTE .", turned);
    Run(system);
    DrawStraightGrid();
    Run(L"run TAxisDim\npt 0,-500\ndlg 1017 expect 1032 \"1\" click 2\nrun TAxisDim\npt -500,0\ndlg 1017 "
        L"expect "
        L"1032 \"A\" click 2\nrun TAxisDim2p\npt 0,-500\ndlg 6100 expect 1086 \"1\"\nesc");
  }
}

TEST_F(GridParts, RaysAreNumberedEitherWayRound) {
  DrawRays({0, 30, 60, 180});
  // The first run goes anticlockwise from 0 to 60 degrees, the second back from 60 to 0 with the
  // answer N.
  Run(L"run TAxisDim2p\npt 9000,0\npt 4500,7794.2286\nenter\nenter\npt 4500,7794.2286\npt "
      L"9000,0\ntext N\nenter\nesc");
  const auto sets = EntitiesOf<TDbAxisLabelSet>();
  ASSERT_EQ(sets.size(), 2u);
  EXPECT_EQ(sets[0]->GetAxisNum(), 3);
  // Opposite orders put the labels on the same spots: label 0 of the first set lies on label 2 of
  // the second.
  for (const int i : {0, 1, 2})
    EXPECT_LT(sets[0]->GetLabelCenter(i, 1).Distance2d(sets[1]->GetLabelCenter(2 - i, 1)), 1e-3);
  // Two on one line stay two axes.
  Run(L"run TAxisDim2p\npt 9000,0\npt -9000,0\nenter\nenter\nesc");
  EXPECT_EQ(EntitiesOf<TDbAxisLabelSet>().at(2)->GetAxisNum(), 4);
  // The rays at 0 and 180 degrees lie on one line, yet merging must not make a single line of
  // them.
  EXPECT_EQ(EntitiesOf<AcDbLine>().size(), 4u);
}

TEST_F(GridParts, CirclesGetTheirNumbersWhereTheyAreDragged) {
  DrawRays({0, 90});
  // The circle picked first gets the typed 5. The pick at 0,8000 selects the ray at 90 degrees as
  // the sort curve, and the last point is where the numbers are dragged to.
  Run(L"run CIRCLE 0,0 8500\nrun CIRCLE 0,0 7500\nrun TAxisDim2p\npt 0,-8500\npt 0,-7500\nenter\npt "
      L"0,8000\ntext "
      L"5\npt 3000,8500");
  EXPECT_THAT(Numbers(), ElementsAre("5 34,85", "6 34,75"));
}

TEST_F(GridParts, AFewAxesMakeNoGrid) {
  DrawStraightGrid();
  // Leaving out the axis at 3000 leaves one, and fewer than two are refused.
  Run(L"run TAxisDim2p\npt 0,-1000\npt 3000,-1000\npt 3000,2000\nenter");
  EXPECT_TRUE(HasPrinted(L"不能找到轴网!"));
  // Closing the dialog must end the command both after the first pick and before it.
  Run(L"run TAxisDim2p\npt 0,-1000\ndlg 6100 close\nrun TAxisDim2p\ndlg 6100 close");
  EXPECT_THAT(EntitiesOf<TDbAxisLabelSet>(), IsEmpty());
}

TEST_F(GridParts, SingleAxesGetOneNumberOrSeveral) {
  DrawStraightGrid();
  // Kept for the comparison at the end: the command has to leave the snap modes as it found them.
  const int snaps = GetShortVariable(L"OSMODE");
  Run(L"run TAxisDimp\ndlg 6016 click 1149 type 1152 \"Z\"\npt 0,-1000\ndlg 6016 click 1162 click 1154 type "
      L"1152 \"7, 8,9\"\npt 0,6000\npt -1000,0\ndlg 6016 click 1155 type 1163 \"0\"\npt 10000,5000\ndlg 6016 "
      L"choose 1150 on type 1156 \"A\" type 1157 \"F\"\npt 10000,0\ndlg 6016 choose 1150 off\nesc");
  // The three numbers at the right end stand in a row 800 apart, at 104, 112 and 120. The last
  // text is matched by its beginning only, as its exact place does not matter here.
  EXPECT_THAT(Numbers(), ElementsAre("Z 0,-24", "7 0,74", "7 -24,0", "7 104,50", "8 112,50", "9 120,50",
                                     "A 104,0", testing::StartsWith("F 1")));
  const auto texts = EntitiesOf<TDbText>();
  ASSERT_EQ(texts.size(), 3u);
  // "7, 8,9" is split once: 7 goes into the label and the rest stays together as text beside it.
  EXPECT_EQ(texts[0]->GetText(), L"8,9");
  EXPECT_EQ(texts[0]->GetHeight(kPaper), 5.5);
  // The rest stands to the right of the number above the grid, but to the left of the one at the
  // left end, whose centre is at x = -2400.
  EXPECT_GT(WcsToUcs(texts[0]->GetLocation()).x, 0);
  EXPECT_LT(WcsToUcs(texts[1]->GetLocation()).x, -2400);
  EXPECT_EQ(texts[2]->GetText(), L"～");
  EXPECT_EQ(GetShortVariable(L"OSMODE"), snaps);
}

// Where no grid counts on, the user types each; also in Chinese digits.
TEST_F(GridParts, SingleNumbersGetNeighbours) {
  DrawStraightGrid();
  Run(L"run TAxisDimp\ndlg 6016 click 1149 type 1152 \"5\" type 1163 \"0\"\npt 0,-1000\nesc\n"
      L"edit L\ntext A\npt 3000,-1000\ntext １／５\ntext N\nenter\n"
      L"run TAddLabel\npt 0,-1400\npt 6000,-1000\ntext ６\nesc");
  // Full-width digits and the full-width slash arrive as plain ones: "１／５" becomes "1/5" and "６"
  // becomes "6".
  EXPECT_THAT(Numbers(), ElementsAre("5 0,-14", "1/5 30,-14", "6 60,-14"));
}

TEST(AxisNumberTexts, AreSplitAtTheFirstKindOfSeparator) {
  const struct {
    const wchar_t* text;
    bool once;
    std::vector<CString> numbers;
  } cases[] = {{L" 1 ", false, {L"1"}},
               {L"1,2 3,4", false, {L"1", L"2 3", L"4"}},
               {L"1  2", false, {L"1", L"2"}},
               {L"A，B，C", true, {L"A", L"B，C"}},
               {L"1\x3000"
                L"2",
                false,
                {L"1", L"2"}}};
  // A comma takes precedence over a blank, so "1,2 3,4" keeps "2 3" whole. Two blanks give no
  // empty number, and with once set the text after the first separator stays unsplit. The text is
  // printed to show which case failed.
  for (const auto& each : cases) EXPECT_EQ(SplitAxisNumbers(each.text, each.once), each.numbers) << each.text;
}
