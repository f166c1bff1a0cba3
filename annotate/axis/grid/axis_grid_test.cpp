// Designing and placing grids of axes, as a user does it.
#include <gmock/gmock.h>

#include "annotate/axis/grid/grid_files.h"
#include "platform/host/drawing/tables.h"
#include "platform/host/entities/arcs.h"
#include "platform/host/entities/dimensions.h"
#include "platform/host/entities/lines.h"
#include "platform/kernel/services/adding.h"
#include "platform/kernel/services/layers.h"
#include "platform/kernel/services/options.h"
#include "platform/windows/dialogs/dialog_driver.h"
#include "platform/windows/files/file_calls.h"
#include "platform/windows/files/text_file.h"
#include "testing/module_test.h"

using testing::ElementsAre;
using testing::IsEmpty;
using testing::IsSupersetOf;

// Drives the grid dialogs with scripts of clicks, keys and points, then compares the lines, arcs,
// message boxes and field contents that result. Lines are compared as text in whole units and in
// the order of drawing, so a changed order fails as well. The dialog remembers its tab from one
// run to the next, which is why each test ends by setting it back.
class AxisGrid : public ModuleTest {
 protected:
  void TearDown() override {
    Run(L"run TAxisGrid\ndlg 1071 choose 1119 \"直线轴网\"\ndlg 1071 click 2");  // the next dialog opens
                                                                                 // there
    ForgetShownBoxes();
    ModuleTest::TearDown();
  }
  // Lines of the drawing as "x1,y1 x2,y2" in whole units, oldest first.
  static std::vector<std::string> Lines() {
    std::vector<std::string> lines;
    for (const auto* line : EntitiesOf<AcDbLine>()) {
      // Checked here, so each test that asks for the lines also makes sure of their layer.
      EXPECT_EQ(line->layer(), L"DOTE");
      const CString text = Formatted(L"%s %s", Place(line->startPoint()), Place(line->endPoint()));
      lines.push_back(ToUtf8(text.Std()));
    }
    return lines;
  }
  static CString Place(const AcGePoint3d& point) {
    // Rounding -0.3 gives -0, which would print as "-0"; adding 0.0 makes it a plain 0.
    return Formatted(L"%g,%g", std::round(point.x) + 0.0, std::round(point.y) + 0.0);
  }
  static std::vector<std::string> Boxes() {
    std::vector<std::string> texts;
    for (const auto& box : ShownBoxes()) texts.push_back(ToUtf8(box.text.Std()));
    return texts;
  }
};

// The blank after a word ends it, and only then does it become a bay.
TEST_F(AxisGrid, BaysBecomeAxesWhereTheUserPutsThem) {
  Run(LR"(run TAxisGrid
dlg 1069 type 1093 "3*3000 "
dlg 1069 click 1108
dlg 1069 type 1093 "6000 "
dlg 1071 click 1
pt 100,200)");
  // Each axis runs 1000 beyond the outermost crossing ones: 100 - 1000 = -900 and 100 + 9000 +
  // 1000 = 10100.
  EXPECT_THAT(Lines(), ElementsAre("-900,200 10100,200", "-900,6200 10100,6200", "100,-800 100,7200",
                                   "3100,-800 3100,7200", "6100,-800 6100,7200", "9100,-800 9100,7200"));
}

// Shift+Tab and an arrow key change the list, and typing then goes on in the bay field without a
// click. The "x" left in the radius brings up a box when the tab is changed.
TEST_F(AxisGrid, KeysAloneDoIt) {
  Run(LR"(run TAxisGrid
dlg 1071 keys "3000 " key tab shift key right keys "6000 " key tab shift key left keys "3300 "
dlg 1069 expect 1093 "3000 3300 "
dlg 1071 choose 1119 "圆弧轴网" keys "30 "
dlg 1066 expect 1093 "30 " type 1100 "x"
dlg 1071 choose 1119 "直线轴网"
box 1
dlg 1071 keys "600 " click 1
pt 0,0)");
  // The 600 typed after the return joins the first list: 3000, 3000 + 3300 = 6300 and 6300 + 600 =
  // 6900.
  EXPECT_THAT(Lines(), ElementsAre("-1000,0 7900,0", "-1000,6000 7900,6000", "0,-1000 0,7000",
                                   "3000,-1000 3000,7000", "6300,-1000 6300,7000", "6900,-1000 6900,7000"));
}

// Presets, picked dimensions and typed words all add to the end of the same line. The dimension of
// 3600 drawn first is there to be picked, and "1800" without a blank must not get lost when
// picking starts.
TEST_F(AxisGrid, TypingGoesOnBehindWhatWasClicked) {
  Run(LR"(run TDimMP
pt 0,0
pt 3600,0
pt 0,900
enter
run TAxisGrid
dlg 1069 choose 1088 "3900" keys "3300 "
dlg 1069 expect 1093 "3900 3300 "
dlg 1069 click 1094 keys "4200 " click 6238
pt 2000,900
enter
dlg 1069 keys "2400 "
dlg 1069 expect 1093 "4200 3600 2400 "
dlg 1069 keys "1800" click 6238
enter
dlg 1069 keys "2100 "
dlg 1069 expect 1093 "4200 3600 2400 1800 2100 "
dlg 1071 click 1116 keys "1500 "
dlg 1069 expect 1093 "4200 3600 2400 1800 2100 1500 "
dlg 1071 click 2)");
}

TEST_F(AxisGrid, DrawingsInMetresTakeMetres) {
  Run(LR"(set METRES 1
run TAxisGrid
dlg 1069 type 1093 "3.6 4.25 "
dlg 1069 expect 1093 "3.6 4.25 "
dlg 1069 click 1108
dlg 1069 choose 1088 "3.6"
dlg 1071 click 1
pt 0,0)");
  // Kept as doubles, since the whole units of Lines() would lose the metres' decimals. Only the
  // upright axes are taken, at 0, 3.6 and 3.6 + 4.25 = 7.85.
  std::vector<double> places;
  for (const auto* line : EntitiesOf<AcDbLine>())
    if (std::fabs(line->startPoint().x - line->endPoint().x) < 1e-6) places.push_back(line->startPoint().x);
  const std::vector<double> typed = {0, 3.6, 7.85};
  EXPECT_THAT(places, testing::Pointwise(testing::DoubleNear(1e-6), typed));
  // The grid comes back in a drawing of either unit.
  acDocManager->New();
  // What was typed as metres returns as 3600 and 4250 in a drawing of millimetres.
  Run(L"run TAxisGrid\ndlg 1071 click 1116\ndlg 1069 expect 1093 \"3600 4250 \"\ndlg 1071 click 2");
}

// The first click on OK has no bays to work with and must leave the dialog open. Later, Enter at
// the place returns to it with the bays kept, and Esc there ends the command.
TEST_F(AxisGrid, EnterAtThePlaceBringsTheDialogBack) {
  Run(LR"(run TAxisGrid
dlg 1071 click 1
dlg 1069 type 1093 "3000 "
dlg 1071 click 1
enter
expect 请点取插入位置
enter
dlg 1069 expect 1093 "3000 "
dlg 1071 click 1
enter
esc)");
  EXPECT_TRUE(Entities().empty());
  // A grid that was never placed must not become the one that Restore brings back.
  EXPECT_FALSE(PathFileExistsW(HistoryFolder() + L"vek.rax"));
}

TEST_F(AxisGrid, StandsOnALockedLayerToo) {
  // 5000 answers the prompt for the length, so the axes run from 200 - 1000 to 200 + 5000 + 1000.
  const CString design = L"run TAxisGrid\ndlg 1069 type 1093 \"3000 \"\ndlg 1071 click 1\ntext 5000\n";
  Run(L"run LAYER M DOTE LO DOTE .\n" + design + L"pt 100,200\n" + design + L"esc");
  // The second run ends with Esc at the place, so the lines it had made must be gone, locked layer
  // or not.
  EXPECT_THAT(Lines(), ElementsAre("100,-800 100,6200", "3100,-800 3100,6200"));
  // Drawing must leave the layer locked, as the user had it.
  const ObjectGuard<AcDbLayerTableRecord> layer(VekExport::GetLayerIdFromString(L"DOTE"), AcDb::kForRead);
  EXPECT_TRUE(layer->isLocked());
}

// One edge has axes at 3000 and 6000, the opposite one at 2000, 4000 and 6000. Those at 0 and 6000
// belong to both and run all the way through.
TEST_F(AxisGrid, AxesOfOneEdgeStopShortOfTheOther) {
  const CString steps =
      LR"(run TAxisGrid
dlg 1069 type 1093 "2*3000 "
dlg 1069 click 1110
dlg 1069 type 1093 "3*2000 "
dlg 1069 click 1107
dlg 1069 type 1093 "5000 "
dlg 1071 click 1
pt 0,0)";
  Run(steps);
  // With a depth of 5000, the axes of one edge only end 500 before the other edge: at 4500 from
  // below, at 500 from above.
  EXPECT_THAT(Lines(),
              ElementsAre("-1000,0 7000,0", "-1000,5000 7000,5000", "0,-1000 0,6000", "2000,500 2000,6000",
                          "3000,-1000 3000,4500", "4000,500 4000,6000", "6000,-1000 6000,6000"));
  acDocManager->New();
  // In this mode the same axes run 500 past the far edge instead. The variable is global, so it is
  // set back for the tests that follow.
  g_nRunMode = 1;
  Run(steps);
  g_nRunMode = 0;
  EXPECT_THAT(Lines(), IsSupersetOf({"2000,-500 2000,6000", "3000,-1000 3000,5500"}));
}

TEST_F(AxisGrid, OneWayAxesAskForTheirLength) {
  // The first grid takes 8000 as typed; in the second, Esc at the length keeps the default and
  // still goes on to the place.
  Run(LR"(run TAxisGrid
dlg 1069 type 1093 "2*3000 "
dlg 1071 click 1
text 8000
pt 0,0
run TAxisGrid
dlg 1069 type 1093 "3000 "
dlg 1071 click 1
esc
pt 0,0)");
  // The default is the total of the bays, 2*3000.
  EXPECT_TRUE(HasPrinted(L"单向轴线长度<6000.0000>:"));
  EXPECT_THAT(Lines(), ElementsAre("0,-1000 0,9000", "3000,-1000 3000,9000", "6000,-1000 6000,9000",
                                   "0,-1000 0,4000", "3000,-1000 3000,4000"));
}

// An angle of 0 would lay both directions along each other; it is refused, and the field shows 90
// again.
TEST_F(AxisGrid, SlantedAxesReachBeyondEachOther) {
  Run(LR"(run TAxisGrid
dlg 1069 type 1093 "4000 "
dlg 1069 click 1108
dlg 1069 type 1093 "3000 "
dlg 1069 type 1097 "0"
dlg 1069 click 1093
dlg 1069 expect 1097 "90"
dlg 1069 type 1097 "45"
dlg 1071 click 1
pt 0,0)");
  // The 1000 beyond is measured along the slant, hence 707 in x and y. The upright axes end at
  // 4000 + 3000 * sqrt(2) + 1000, about 9243, past the highest crossing.
  EXPECT_THAT(Lines(), ElementsAre("-707,-707 6828,6828", "-2828,1414 4707,8950", "0,-1000 0,9243",
                                   "4000,-1000 4000,9243"));
}

// Points are typed in the turned system: 10000,0 there is 0,10000 in the world, and the first
// direction points up.
TEST_F(AxisGrid, FollowsATurnedSystem) {
  Run(LR"(run UCS Z 90
run TAxisGrid
dlg 1069 type 1093 "4000 "
dlg 1069 click 1108
dlg 1069 type 1093 "3000 "
dlg 1071 click 1
pt 10000,0
run TAxisGrid
dlg 1071 choose 1119 "圆弧轴网"
dlg 1066 type 1093 "90 "
dlg 1071 click 1
enter
pt 0,0)");
  // The rays run from 3300 - 1000 to 3300 + 1000 + 1000, the default length being 1000.
  EXPECT_THAT(Lines(), ElementsAre("0,9000 0,15000", "-3000,9000 -3000,15000", "1000,10000 -4000,10000",
                                   "1000,14000 -4000,14000", "0,2300 0,5300", "-2300,0 -5300,0"));
}

TEST_F(AxisGrid, TableLineAndPresetsShowTheSameBays) {
  // The total checks the sum: 9000 + 2400 + 1800.5 + 1500 = 14700.5, and 8700.5 once the count of
  // 3000 is 1. The new row has a count but no size yet, so it shows in the table and not in the
  // line.
  Run(LR"(run TAxisGrid
dlg 1069 click 1093
dlg 1069 keys "3*3000,2400"
dlg 1069 key enter
dlg 1069 expect 1095 "3000	3\n2400	1"
dlg 1069 expect 1093 "3*3000 2400 "
# A word without an end counts when the field is left.
dlg 1069 keys "1800.5"
dlg 1069 choose 1088 "1500"
dlg 1069 expect 1093 "3*3000 2400 1800.5 1500 "
# As an input method writes them.
dlg 1069 type 1093 "３＊３０００，２４００　１８００。５ 1500 "
dlg 1069 expect 1093 "3*3000 2400 1800.5 1500 "
dlg 1071 expect 1113 "14700.5"
# The table: another count, and a new row.
dlg 1069 double 1095 90,30
dlg 1069 keys "1"
dlg 1069 key enter
dlg 1069 key 78 ctrl
dlg 1069 expect 1095 "3000	1\n2400	1\n1800.5	1\n1500	1\n	1"
dlg 1069 expect 1093 "3000 2400 1800.5 1500 "
dlg 1071 expect 1113 "8700.5"
# An edit still open belongs to the list that is left.
dlg 1069 double 1095 40,30
dlg 1069 keys "３３００"
dlg 1069 click 1110
dlg 1069 expect 1093 ""
dlg 1069 click 1109
dlg 1069 expect 1093 "3300 2400 1800.5 1500 "
dlg 1069 click 1094
dlg 1069 expect 1095 ""
dlg 1069 expect 1093 ""
# Each of two fast clicks adds a bay.
dlg 1069 double 1088 10,5
dlg 1069 expect 1093 "1500 1500 "
dlg 1071 click 2)");
  EXPECT_THAT(Boxes(), IsEmpty());
}

// Each wrong word follows a good one after a wide comma: the good one has to stay, and only the
// wrong one goes. Among them are a count of zero, a missing half, two points, a foreign separator
// and numbers far too large.
TEST_F(AxisGrid, RefusesWhatIsNoBay) {
  for (const wchar_t* wrong :
       {L"0*3000", L"*3000", L"3*", L"-5", L"3600.5.5", L"3x3600", L"3600;4200", L"2000000000*1", L"1e999"}) {
    // Each round expects exactly one box, so those of the round before must be forgotten.
    ForgetShownBoxes();
    const CString steps = Formatted(
        LR"(run TAxisGrid
dlg 1069 type 1093 "2*3000，%s "
box 1
dlg 1069 expect 1093 "2*3000 "
dlg 1071 click 2)",
        wrong);
    Run(steps);
    EXPECT_THAT(Boxes(), ElementsAre("请正确键入!")) << CString(wrong);
  }
}

TEST_F(AxisGrid, ArcGridsStandAboutTheirInsertionPoint) {
  // Clockwise from straight up, held by the outer end of the first ray.
  Run(LR"(run TAxisGrid
dlg 1071 choose 1119 "圆弧轴网"
dlg 1066 type 1093 "30 60 "
dlg 1066 click 1103
dlg 1066 type 1093 "2000 3000 "
dlg 1066 click 1105
dlg 1066 type 1097 "90"
dlg 1066 click 1099
expect 请输入内弧半径<3300>
text 5000
dlg 1066 expect 1100 "5000"
dlg 1066 click 1101
dlg 1066 click 1101
dlg 1071 expect 1121 "总夹角："
dlg 1071 expect 1113 "90"
dlg 1071 click 1
pt 0,10000)");
  // The rays stand at 90, 60 and 0 degrees, from 5000 - 1000 to 10000 + 1000. Two clicks on the
  // corner button lead from the centre over the inner start to the outer start, which puts the
  // centre at 0,0.
  EXPECT_THAT(Lines(), ElementsAre("0,4000 0,11000", "2000,3464 5500,9526", "4000,0 11000,0"));
  std::vector<double> radii;
  for (const auto* arc : EntitiesOf<AcDbArc>()) {
    EXPECT_EQ(Place(arc->center()), L"0,0");
    // Loose on purpose: the arcs are drawn a hair longer than the angle between the outer rays.
    EXPECT_NEAR(arc->totalAngle(), M_PI / 2, 1e-5);
    radii.push_back(arc->radius());
  }
  EXPECT_THAT(radii, ElementsAre(5000, 7000, 10000));
}

// 360 degrees are allowed, more are not. The 10 would make 370, and 91 in the table 4 * 91 = 364;
// both times the 4*90 must stay.
TEST_F(AxisGrid, AFullTurnHasCirclesAndNoMore) {
  Run(LR"(run TAxisGrid
dlg 1071 choose 1119 "圆弧轴网"
dlg 1066 type 1093 "4*90 10 "
box 1
dlg 1066 expect 1093 "4*90 "
dlg 1066 double 1095 40,30
dlg 1066 keys "91"
dlg 1066 key enter
box 1
dlg 1066 expect 1095 "90	4"
dlg 1071 click 1
enter
pt 0,0)");
  EXPECT_THAT(Boxes(), ElementsAre("总角度不能超过360度！", "总角度不能超过360度！"));
  EXPECT_EQ(EntitiesOf<AcDbCircle>().size(), 1u);
  // Four rays and not five: the one at 360 degrees would lie on the first.
  EXPECT_THAT(Lines(), ElementsAre("2300,0 5300,0", "0,2300 0,5300", "-2300,0 -5300,0", "0,-2300 0,-5300"));
}

// The radius falls back to 12, the last text that could be read. Leaving the empty field for the
// cancel button brings no second box.
TEST_F(AxisGrid, TheRadiusIsANumber) {
  Run(LR"(run TAxisGrid
dlg 1071 choose 1119 "圆弧轴网"
dlg 1066 type 1100 "12a"
dlg 1066 click 1101
box 1
dlg 1066 expect 1100 "12"
dlg 1066 type 1100 ""
dlg 1071 click 2)");
  EXPECT_THAT(Boxes(), ElementsAre("内弧半径请输入一个数值!"));
}

TEST_F(AxisGrid, PickedDimensionsGiveTheBays) {
  // Dimension lines at 900 and 900.004 pass for one row, but the one at 2000 does not belong to
  // it. The bays come in the order of their places, 3600 2400 3000, although they were drawn and
  // picked from the right.
  Run(LR"(run TDimMP
pt 9000,0
pt 6000,0
pt 0,900
pt 3600,0
enter
run TDimMP
pt 0,0
pt 3600,0
pt 0,900.004
enter
run TDimMP
pt 0,0
pt 5000,0
pt 0,2000
enter
run TAxisGrid
dlg 1069 type 1093 "1000 2000 "
dlg 1069 click 6238
pt 8000,900
pt 2000,2000
enter
expect 请选择表示轴网尺寸的标注
pt 8000,900
pt 2000,900
enter
dlg 1069 expect 1093 "1000 2000 3600 2400 3000 "
# A selected word is replaced, unless nothing is picked.
dlg 1069 click 1093
dlg 1069 key 36
dlg 1069 key 39 shift
dlg 1069 click 6238
esc
dlg 1069 expect 1093 "1000 2000 3600 2400 3000 "
dlg 1069 click 6238
pt 2000,2000
enter
dlg 1069 expect 1093 "5000 2000 3600 2400 3000 "
dlg 1071 click 2)");
  EXPECT_TRUE(HasPrinted(L"拾取的尺寸标注不共线,请重新选择!"));
}

// The pick at 634,1359.5 lies at the radius 1500 and 65 degrees, halfway between the rays at 50
// and 80. The point given to TAxisAng lies on the first ray, at 30 degrees.
TEST_F(AxisGrid, AnglesComeBackFromTheirDimensions) {
  // The rays stand at 30, 50, 80 and 120 degrees, their row of dimensions at the radius 1500.
  Run(LR"(run TAxisGrid
dlg 1071 choose 1119 "圆弧轴网"
dlg 1066 type 1093 "20 30 40 "
dlg 1066 type 1097 "30"
dlg 1071 click 1
enter
pt 0,0
run TAxisAng
pt 3500,2020.7259
dlg 1017 click 1
run TAxisGrid
dlg 1066 click 6238
pt 634,1359.5
enter
dlg 1066 expect 1093 "20 30 40 "
dlg 1071 click 2)");
}

TEST_F(AxisGrid, DimensionsOfTheHostCountToo) {
  const auto add = [](AcDbEntity* dimension) { VekExport::AddToCurrentSpace(dimension); };
  const auto style = acDocManager->curDocument()->database()->dimstyle();
  // Makes the dimensions show whole numbers, so that what is shown differs from what is measured.
  ObjectGuard<AcDbDimStyleTableRecord>(style, AcDb::kForWrite)->setDimdec(0);
  // Two that were drawn towards each other, upwards; the first shows a text of its own, the second measures
  // 2999.87. The third measures 1312.5, though it shows 1313.
  add(new AcDbAlignedDimension({0, 3000}, {0, 5400}, {-500, 0}, L"2500"));
  // Turned to the vertical, it measures only the difference in y, 3000 - 0.13; the 100 in x must
  // not count.
  add(new AcDbRotatedDimension(M_PI * 3 / 2, {100, 3000}, {0, 0.13}, {-500, 0}));
  add(new AcDbAlignedDimension({0, 5400}, {0, 6712.5}, {-500, 0}));
  // Rays at -30, 0 and 20 degrees.
  const auto ray = [](double degrees) {
    return AcGePoint3d(9000 * std::cos(degrees * M_PI / 180), 9000 * std::sin(degrees * M_PI / 180));
  };
  // Added in the wrong order, so "30 20" can only come from sorting by the angle.
  for (const auto& [from, to] : {std::pair(0, 20), std::pair(-30, 0)}) {
    auto* angle = new AcDb3PointAngularDimension;
    angle->setCenterPoint({});
    angle->setXLine1Point(ray(from));
    angle->setXLine2Point(ray(to));
    // The arc point halfway between the rays makes the dimension measure the angle between them
    // and not the rest of the circle.
    angle->setArcPoint(ray((from + to) / 2.0));
    add(angle);
  }
  Run(LR"(run TAxisGrid
dlg 1069 click 6238
window -400,-100 -600,6000
enter
dlg 1069 expect 1093 "3000 2500 1312.5 "
dlg 1071 choose 1119 "圆弧轴网"
dlg 1066 click 6238
window 10000,5000 7000,-6000
enter
dlg 1066 expect 1093 "30 20 "
dlg 1071 click 2)");
}

TEST_F(AxisGrid, AnArcGridJoinsAnAxis) {
  Run(LR"(run TAxisGrid
dlg 1069 type 1093 "6000 "
dlg 1069 click 1108
dlg 1069 type 1093 "3000 2000 "
dlg 1071 click 1
pt 0,0)");
  // The arc grid is to add four entities: arcs at 3300, 5300 and 8300, and a single ray.
  const size_t before = Entities().size();
  // Esc at the second point must leave the grid unshared and the corner button usable. With the
  // axis taken, the depths 2000 and 3000 are filled in from its crossings, counted from the upper
  // end.
  Run(LR"(run TAxisGrid
dlg 1071 choose 1119 "圆弧轴网"
dlg 1066 click 1096
pt 6000,1000
move 8000,9000
esc
dlg 1066 expect 1101 enabled
dlg 1066 click 1096
pt 6000,1000
move 8000,1000
pt 8000,9000
dlg 1066 expect 1101 disabled
dlg 1066 expect 1097 "270"
dlg 1066 type 1093 "90 "
dlg 1066 click 1103
dlg 1066 expect 1093 "2000 3000 "
dlg 1071 click 1)");
  // The centre lies 3300 beyond the upper end; the axis itself is the first ray.
  EXPECT_EQ(Entities().size(), before + 4);
  // The last ray stands at 270 + 90 degrees, from 6000 + 3300 - 1000 to 6000 + 3300 + 5000 + 1000.
  EXPECT_EQ(Lines().back(), "8300,8300 15300,8300");
  for (const auto* arc : EntitiesOf<AcDbArc>()) EXPECT_EQ(Place(arc->center()), L"6000,8300");
}

// The size returns rounded to a tenth, 1234.6; in whole units both grids still have the same
// lines.
TEST_F(AxisGrid, TheLastGridComesBack) {
  Run(LR"(run TAxisGrid
dlg 1069 type 1093 "3*3000 1234.567 "
dlg 1069 type 1097 "60"
dlg 1071 click 1
enter
pt 0,0
run TAxisGrid
dlg 1071 click 1116
dlg 1069 expect 1093 "3*3000 1234.6 "
dlg 1069 expect 1097 "60"
dlg 1071 click 1
enter
pt 0,0)");
  const auto lines = Lines();
  // Four bays make five axes in each grid. Asserted, because the iterator below needs them to be
  // there.
  ASSERT_EQ(lines.size(), 10u);
  const auto second = lines.begin() + 5;
  EXPECT_THAT(std::vector(second, lines.end()), testing::ElementsAreArray(lines.begin(), second));
}

TEST_F(AxisGrid, DamagedFilesGiveWhatStandsBeforeTheDamage) {
  // The grid comes in by value, so each call starts from the same old one, which stays unchanged.
  const auto load = [](auto grid, const wchar_t* name, std::vector<CString> lines) {
    WriteTextLines(HistoryFolder() + name, lines);
    LoadGrid(grid);
    return grid;
  };
  const CString header = L"Kivra RAXIS Data File 1.0", arcHeader = L"Kivra AAXIS Data File 1.0";
  RectangularGrid old;
  // A bay to recognise the old grid by: it shows whether loading has replaced the grid or left it
  // alone.
  old.sides[RectangularGrid::kUp] = {{1000, 1}};
  // Bays before the first section are ignored, and reading stops at the "x". The 9000 before it
  // counts; the list after it ends up empty instead of keeping the old bay.
  const auto cut = load(old, L"vek.rax", {header, L"5*1", L"[Down]", L"3*3000", L"x", L"[Up]", L"2*3600"});
  EXPECT_EQ(TotalOf(cut.sides[RectangularGrid::kDown]), 9000);
  EXPECT_TRUE(cut.sides[RectangularGrid::kUp].empty());
  // One blank too many in the header and the file is not accepted, so the old grid remains whole.
  EXPECT_EQ(load(old, L"vek.rax", {header + L" ", L"[Down]", L"3*3000"}).sides[RectangularGrid::kUp].size(),
            1u);
  // A word of more than 300 characters has to be read through to its end and still give 3000.
  const CString longWord = L"1*3000." + CString(L'0', 300) + L"5";
  EXPECT_EQ(load(old, L"vek.rax", {header, L"[Down]", longWord}).sides[RectangularGrid::kDown].at(0).size,
            3000);

  const auto arcs =
      load(ArcGrid(), L"vek.aax", {arcHeader, L"4500", L"30", L"1", L"2", L"[Radius]", L"2*3000"});
  // The lone values at the top are taken, while the bays under "[Radius]" go into neither list.
  EXPECT_EQ(arcs.radius, 4500);
  EXPECT_TRUE(arcs.isClockwise && arcs.angles.empty() && arcs.depths.empty());
}
