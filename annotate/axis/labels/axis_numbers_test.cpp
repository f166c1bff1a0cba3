// Numbering, dimensioning and editing the axes of a grid, as a user does it.
#include <gmock/gmock.h>

#include "annotate/axis/labels/label_helpers.h"
#include "platform/kernel/entities/dimension/dimension.h"
#include "testing/module_test.h"

using testing::ElementsAre;
using testing::UnorderedElementsAre;

class AxisNumbers : public ModuleTest {
 protected:
  void SetUp() override {
    ModuleTest::SetUp();
    Run(L"run LAYER M DOTE .");
  }
  static void DrawStraightGrid() {
    for (const int x : {0, 3600, 7200}) Run(Line(x, -1000, x, 6000));
    for (const int y : {0, 5000}) Run(Line(-1000, y, 8200, y));
  }
  static CString Line(double x1, double y1, double x2, double y2) {
    CString step;
    step.Format(L"run LINE %g,%g %g,%g .\n", x1, y1, x2, y2);
    return step;
  }
  static std::vector<std::string> Numbers(int set = 0) {
    std::vector<std::string> numbers;
    const auto* const labels = EntitiesOf<TDbAxisLabelSet>().at(set);
    for (int i = 0; i < labels->GetAxisNum(); i++) numbers.push_back(ToUtf8(labels->GetLabel(i).Std()));
    return numbers;
  }
  // All intervals of a row, rounded; rows in order of creation.
  static std::vector<double> Row(int index) {
    std::vector<double> lengths;
    const auto* const row = EntitiesOf<TDbDimension2>().at(index);
    for (int i = 0; i < row->GetSegmentNum(); i++) lengths.push_back(std::round(row->GetSegment(i, 1)));
    return lengths;
  }
};

TEST_F(AxisNumbers, AStraightGridGetsNumbersAndRowsOnBothSides) {
  DrawStraightGrid();
  Run(L"run TAxisDim\npt 0,2000\ndlg 1017 click 1\nrun TAxisDim\npt 2000,0\ndlg 1017 type 1032 \"C\"\ndlg "
      L"1017 click 1");
  EXPECT_THAT(Numbers(0), ElementsAre("1", "2", "3"));
  EXPECT_THAT(Numbers(1), ElementsAre("C", "D"));
  ASSERT_EQ(EntitiesOf<TDbDimension2>().size(), 8u);
  EXPECT_THAT(Row(0), ElementsAre(3600, 3600));
  EXPECT_THAT(Row(1), ElementsAre(7200));
  // From the last axis the numbers run the other way; one in the middle begins nothing.
  Run(L"run TAxisDim\npt 7200,2000\ndlg 1017 click 1\nrun TAxisDim\npt 3600,2000");
  EXPECT_TRUE(HasPrinted(L"所选择的不是起始轴线!"));
  EXPECT_NEAR(EntitiesOf<TDbAxisLabelSet>().at(2)->GetAxis(0).StartPoint().x, 7200, 1e-6);
}

TEST_F(AxisNumbers, NumbersOfCloseAxesStandSideBySide) {
  for (const int x : {0, 300, 600, 4000, 4900, 5200, 6800}) Run(Line(x, -1000, x, 6000));
  Run(Line(-1000, 0, 8200, 0));
  Run(L"run TAxisDim\npt 0,2000\ndlg 1017 click 1");
  const auto* const set = EntitiesOf<TDbAxisLabelSet>().at(0);
  for (int i = 1; i < set->GetAxisNum(); i++)
    for (const int side : {0, 1})
      EXPECT_GE(set->GetLabelCenter(i, side).x - set->GetLabelCenter(i - 1, side).x, 2 * set->GetCirRadius(0))
          << i;
}

TEST_F(AxisNumbers, RaysOfAnArcGridGetAngles) {
  Run(L"run ARC 10000,0 7071.0678119,7071.0678119 0,10000\nrun ARC 6000,0 4242.6406871,4242.6406871 0,6000");
  for (const double angle : {0.0, M_PI / 4, M_PI / 2})
    Run(Line(5000 * std::cos(angle), 5000 * std::sin(angle), 11000 * std::cos(angle),
             11000 * std::sin(angle)));
  Run(L"run TAxisAng\npt 8000,0\ndlg 1017 click 1");
  EXPECT_THAT(Numbers(), ElementsAre("A", "B", "C"));
  const auto dimensions = EntitiesOf<TDbDimension2>();
  ASSERT_EQ(dimensions.size(), 2u);
  EXPECT_TRUE(dimensions[0]->IsAngular());
  EXPECT_EQ(dimensions[0]->GetText(0), L"45°");
  // A point inside a bay counts by its direction from the centre.
  Run(L"run TDimDivide\npt 3880.294,1607.270\npt 3000,1000\nenter");
  EXPECT_EQ(dimensions[0]->GetText(0), L"18.43°");
}

TEST_F(AxisNumbers, AnArcIsAddedWhereItsLeaderIsPointedAt) {
  Run(L"run ARC 10000,0 7071.0678119,7071.0678119 0,10000\nrun ARC 6000,0 4242.6406871,4242.6406871 "
      L"0,6000\n" +
      Line(5000, 0, 11000, 0) + Line(0, 5000, 0, 11000) +
      L"run TAxisDim\npt 4242.64,4242.64\ndlg 1017 click 1\nrun TAddLabel\npt 6000,-1500\npt 8000,-3000");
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
  ASSERT_EQ(dimensions[0]->GetSegmentNum(), 3);
  EXPECT_EQ(dimensions[0]->GetText(2), L"120°");
  EXPECT_EQ(dimensions[1]->GetText(0), L"360°");
}

TEST_F(AxisNumbers, RowsAreFoundBeyondAnAxisThatEndsShort) {
  for (const int x : {0, 3600, 7200}) Run(Line(x, -1000, x, x == 3600 ? 4500 : 6000));
  Run(Line(-1000, 0, 8200, 0));
  Run(L"run TAxisDim\npt 0,2000\ndlg 1017 click 1\nrun TAddLabel\npt 3600,-1500\npt 5000,-1500");
  EXPECT_THAT(Row(0), ElementsAre(3600, 1400, 2200));
  EXPECT_THAT(Row(2), ElementsAre(3600, 1400, 2200));
  // The whole length grows with the outermost axes.
  Run(L"run TAddLabel\npt 0,-1500\npt -1500,-1500\nrun TAddLabel\npt 0,-1500\npt 9000,-1500");
  EXPECT_THAT(Row(0), ElementsAre(1500, 3600, 1400, 2200, 1800));
  EXPECT_THAT(Row(1), ElementsAre(10500));
}

TEST_F(AxisNumbers, AnAddedAxisJoinsTheNearerRow) {
  DrawStraightGrid();
  Run(L"run TAxisDim\npt 0,2000\ndlg 1017 click 1\nrun TAddLabel\npt 3600,-1500\npt 5000,-1500");
  EXPECT_THAT(Numbers(), ElementsAre("1", "2", "3", "4"));
  EXPECT_THAT(Row(0), ElementsAre(3600, 1400, 2200));
  EXPECT_THAT(Row(1), ElementsAre(7200));
  EXPECT_THAT(Row(2), ElementsAre(3600, 1400, 2200));
  // One that crowds its neighbour makes it step aside.
  Run(L"run TAddLabel\ndlg 1156 click 1317\npt 0,-1500\npt 300,-1500\nesc");
  EXPECT_THAT(Numbers(), ElementsAre("1", "1/1", "2", "3", "4"));
  const auto* const set = EntitiesOf<TDbAxisLabelSet>().at(0);
  EXPECT_GE(set->GetLabelCenter(0, 0).Distance2d(set->GetLabelCenter(1, 0)), 2 * set->GetCirRadius(0));
  EXPECT_EQ(set->m_nEditing, 0);
  Run(L"run TAddLabel\ndlg 1156 click 1317\nesc");
}

TEST_F(AxisNumbers, AUserEditWorksByKeywords) {
  DrawStraightGrid();
  Run(L"run TAxisDim\npt 0,2000\ndlg 1017 click 1\nedit L\ntext N\npt 3600,-3800\ntext 2a\ntext R\npt "
      L"0,-3800\ntext 5\n"
      L"text Z\ntext 5\ntext M\ntext S\npt 0,-3800\nenter\nenter");
  EXPECT_THAT(Numbers(), ElementsAre("5", "6", "7"));
  const auto* const set = EntitiesOf<TDbAxisLabelSet>().at(0);
  EXPECT_EQ(set->GetCirRadius(1), 5);
  EXPECT_EQ(set->GetVisSides(), 1);
  EXPECT_EQ(set->GetAxisVisSides(0), 0);
  Run(L"edit L\ntext A\npt 1000,-3000\ntext N\ntext N\ntext D\npt 7200,-3000\ntext N\nenter");
  EXPECT_THAT(Numbers(), ElementsAre("5", "6", "7"));
  EXPECT_THAT(Row(0), ElementsAre(1000, 2600, 3600));
  EXPECT_EQ(set->m_nEditing, 0);
}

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
