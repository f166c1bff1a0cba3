// Heights and slopes along roads.
#include <gmock/gmock.h>

#include <cmath>
#include <numbers>

#include "annotate/symbol/road/grade_settings.h"
#include "annotate/symbol/road/road_heights.h"
#include "platform/kernel/entities/symbol/arrow.h"
#include "platform/kernel/services/styles.h"
#include "testing/module_test.h"

using testing::ElementsAre;
using testing::SizeIs;

// Checks the heights and slopes that come from elevation marks, partly on RoadHeights itself and
// partly through scripts that run the road commands as a user would. The scripts draw marks and
// lines, answer prompts and dialogs, and the tests then read the texts of the marks or arrows in
// the drawing. Several scripts start from kMarks, whose two marks rise by 0.5 m over 50 m, a slope
// of 1 percent.
class Roads : public ModuleTest {
 protected:
  static std::vector<CString> Heights() {
    std::vector<CString> texts;
    for (const auto* mark : EntitiesOf<TDbSymbElevation>()) texts.push_back(mark->GetText());
    return texts;
  }
  // Texts of the arrows and where they point, degrees.
  static std::vector<CString> Grades() {
    // Each entry joins both texts of an arrow and the angle of its first segment, so one
    // comparison covers content and direction: 180 points to smaller x, 90 to larger y.
    std::vector<CString> texts;
    for (const auto* arrow : EntitiesOf<TDbSymbArrow>()) {
      const AcGeVector3d way = arrow->GetPoly2D()[1] - arrow->GetPoly2D()[0];
      texts.emplace_back().Format(L"%s %s %.0f", arrow->GetText(), arrow->GetText2(),
                                  std::atan2(way.y, way.x) * 180 / std::numbers::pi);
    }
    return texts;
  }
  static constexpr const wchar_t* kMarks =
      LR"(
    run SYMBOL VEK_ELEVATION location=0,0 text=3.600&a lowText=x .
    run SYMBOL VEK_ELEVATION location=50000,0 text=4.100 .
  )";
};

// The marks are 50000 apart along the line and differ by 0.5, so 10000 make 0.1. The place
// 61000,10000 falls on the second leg, 60000 from the first mark, and gets 3.6 + 0.6 = 4.2.
TEST_F(Roads, HeightsBetweenAndBesideTheMarks) {
  ElevationReference low, high;
  low.location = {10000, 0}, low.value = 3.6;
  high.location = {60000, 0}, high.value = 4.1;
  ZYGePoly2D line;
  for (const TADSGePoint3d& node : {TADSGePoint3d(0, 0), {60000, 0}, {60000, 60000}}) line.AppendNode(node);
  const RoadHeights between(low, high, 0, line), slope(low, {}, -2, line), straight(low, high, 0),
      free(low, {}, 2);
  const struct {
    const RoadHeights& heights;
    TADSGePoint3d place;
    double expected;
  } cases[] = {{between, {30000, 900}, 3.8},   {between, {0, -5}, 3.5},    {between, {61000, 10000}, 4.2},
               {slope, {5000, 0}, 3.5},        {slope, {15000, 0}, 3.5},   {straight, {-40000, 0}, 3.1},
               {straight, {110000, 777}, 4.6}, {free, {10000, -5000}, 3.7}};
  for (const auto& each : cases) EXPECT_NEAR(each.heights.HeightAt(each.place), each.expected, 1e-9);
  EXPECT_TRUE(between.IsOnLine());
  // Ahead of the line's start by 10. The objects built above hold their own copies of the marks
  // and do not change.
  low.location = {-10, 0};
  EXPECT_FALSE(RoadHeights(low, high, 0, line).IsOnLine());
  low.location = {60010, -10};  // outside the bend
  EXPECT_TRUE(RoadHeights(low, {}, 0, line).IsOnLine());
  // Both marks now project on the bend at 60000, with heights of 3.6 and 4.1.
  EXPECT_FALSE(RoadHeights(low, high, 0, line).IsDefined());
}

// The lines are picked middle first and drawn in mixed directions. Half way, at 20000 of 50000,
// the height is 3.6 + 0.4 * 0.5 = 3.8. The point at 60000 lies past the end of the road and adds
// no mark.
TEST_F(Roads, MarksRunAlongCurvesPickedInAnyOrder) {
  Run(CString(kMarks) +
      LR"(
    run LINE 30000,0 20000,0 .
    run LINE 0,0 20000,0 .
    run PLINE 50000,0 40000,0 30000,0 .
    run TRoadElev
    dlg 1138 click 1297
    text ALL
    enter
    pick 25000,0
    pick 10000,0
    pick 45000,0
    enter
    pt 20000,4000
    move 70000,0
    pt 60000,100
    enter)");
  EXPECT_THAT(Heights(), ElementsAre(L"3.600&a", L"4.100", L"3.800"));
  // The new mark takes neither the lower text nor the suffix of the first one.
  EXPECT_EQ(EntitiesOf<TDbSymbElevation>()[2]->GetLowText(), L"");
  Run(LR"(
    run TRoadElev
    pick 0,0
    pick 50000,0
    enter
    pick 25000,0
    pick 45000,0
    pick 10000,0
    enter
    text M
    text ALL
    enter
    run LINE 0,9000 1000,9500 .
    run TRoadElev
    pick 0,0
    pick 50000,0
    enter
    pick 0,9000
    pick 25000,0
    enter)");
  // Neither the repeated runs nor the line that touches no other has added or changed a mark.
  EXPECT_THAT(Heights(), ElementsAre(L"3.600&a", L"4.100", L"3.800"));
  EXPECT_TRUE(HasPrinted(L"所选道路基准线不连续,请检查！"));
}

// One unit is a metre here. At -2 percent, 5 m from 10.000 give 9.900, and the existing mark 50 m
// away is rewritten to 9.00 with its suffix kept. The turned UCS must not affect the distances.
TEST_F(Roads, AMarkAndASlopeGiveHeightsAnywhere) {
  Run(LR"(
    set METRES 1
    run UCS 5,5 9,9
    run SYMBOL VEK_ELEVATION location=0,0 text=10.000 .
    run SYMBOL VEK_ELEVATION location=50,0 text=1&b prec2=1 .
    run TRoadElev
    dlg 1138 click 1298 type 1299 "-2"
    pick 0,0
    enter
    pt 5,0
    text M
    pick 50,0
    enter
    run TRoadElev
    pick 0,0
    dlg 1138 click 1297
    expect 两个道路基准标高
    dlg 1138 expect 1299 disabled close)");
  EXPECT_THAT(Heights(), ElementsAre(L"10.000", L"9.00&b", L"9.900"));
}

// The first two arrows come from the marks, once without curves and once along two lines, and
// point to the lower mark at 0,0. The others have typed values: "abc" is refused, while "2.5x" is
// read as 2.5. With the changed settings 7.9 is cut to 7 and the first text stays empty.
TEST_F(Roads, ArrowsPointDownhill) {
  Run(CString(kMarks) +
      LR"(
    run LINE 50000,0 20000,0 .
    run LINE 0,0 20000,0 .
    run TRoadGrade
    text S
    dlg 1396 choose 1259 "on" choose 1260 "on" choose 1264 "on" choose 1265 "箭头" type 1268 "" click 1
    pick 0,0
    pick 50000,0
    enter
    enter
    pick 0,0
    pick 50000,0
    enter
    pick 30000,0
    pick 10000,0
    enter
    pt 33000,0
    text D
    pt 0,9000
    pt 0,10000
    text abc
    text 2.5x
    text 12
    text D
    pt 0,9000
    enter
    esc
    text S
    dlg 1396 click 1259 click 1260 expect 1260 checked click 1264 choose 1187 "0" click 1
    text D
    pt 0,9000
    enter
    enter
    text 7.9
    enter)");
  EXPECT_THAT(Grades(),
              ElementsAre(L"i=1.00% L=50.00 180", L"i=1.00% L=50.00 180", L"i=2.50% L=12.00 90", L" 7 90"));
  EXPECT_TRUE(HasPrinted(L"输入无效，请重新输入数值!"));
}

TEST_F(Roads, SlopesWithoutDecimalsAreCutAsTheyReadWithTwo) {
  // In floating point this slope comes out just below 2. A plain cut would give 1, yet with two
  // decimals it reads 2.00, so 2 is expected.
  EXPECT_EQ(ShortNumber((4 - 3.6) / 20 * 100, 0), L"2");
  EXPECT_EQ(ShortNumber(2.7, 0), L"2");
  EXPECT_EQ(ShortNumber(2.7, 1), L"2.7");
}

// The chosen style is remembered between runs but exists only in the first drawing. In the new one
// the arrow must still be drawn, without the style being created there.
TEST_F(Roads, ArrowsTakeNoTextStyleToAnotherDrawing) {
  Run(LR"(
    run TStyleEx
    dlg 1006 click 1040
    dlg 1004 type 1043 "甲乙" click 1
    dlg 1006 click 1
    run TRoadGrade
    text S
    dlg 1396 choose 1267 "甲乙" click 1
    esc
    run TRoadGrade
    text S
    dlg 1396 expect 1267 "甲乙" click 2
    esc
    run NEW
    run TRoadGrade
    text D
    pt 0,0
    pt 1000,0
    text 2
    text 10
    esc)");
  EXPECT_THAT(Grades(), SizeIs(1));
  EXPECT_TRUE(VekExport::GetTextStyleId(L"甲乙").isNull());
}

TEST_F(Roads, WhatCannotBeMeasuredIsRefused) {
  // Two marks of different heights share the place 0,0, and the three lines form one road from 0
  // to 60000.
  Run(CString(kMarks) +
      LR"(
    run SYMBOL VEK_ELEVATION location=0,0 text=9.000 .
    run SYMBOL VEK_ELEVATION location=0,5000 text=9.000 .
    run LINE 0,0 20000,0 .
    run LINE 20000,0 50000,0 .
    run LINE 50000,0 60000,0 .
    run TRoadGrade
    pick L
    pick 50000,0
    enter
    click 5000,3000
    expect 两个道路标高
    esc)");
  // In turn: four marks instead of two; two heights in one place; a mark at 50000 past a line that
  // ends at 20000; a middle line picked first, with others at both its ends, where the road may
  // grow to one side only; a mark far before the start of the line.
  const struct {
    const wchar_t *steps, *message;
  } cases[] = {
      {L"run TRoadGrade\ntext ALL\nenter\nesc", L"选择超过两个标高,请重新选择!"},
      {L"run TRoadGrade\nwindow -1000,-600 3000,900\nenter\nenter", L"两个标高在道路的同一位置"},
      {L"run TRoadGrade\npick 50000,0\npick 0,5000\nenter\npick 10000,0\nenter", L"不在所选道路中心线上"},
      {L"run TRoadGrade\npick 50000,0\npick 0,5000\nenter\npick 30000,0\npick 10000,0\npick 55000,0\nenter",
       L"所选道路中心线不连续"},
      {L"run TRoadElev\ndlg 1138 click 1297\npick 50000,0\npick 0,5000\nenter\npick 55000,0\nenter",
       L"该标高位置超出标注范围！"}};
  for (const auto& each : cases) {
    // Otherwise a message printed by an earlier case could satisfy this one.
    ClearTranscript();
    Run(each.steps);
    EXPECT_TRUE(HasPrinted(each.message)) << CString(each.steps);
  }
  EXPECT_THAT(EntitiesOf<TDbSymbArrow>(), testing::IsEmpty());
}
