// Drawing, clipping, joining and restyling axis lines, as a user does it.
#include <gmock/gmock.h>

#include "annotate/axis/lines/axis_layer_dialog.h"
#include "annotate/axis/lines/merge_axes.h"
#include "annotate/axis/lines/wall_axes.h"
#include "annotate/frame/coordinates.h"
#include "annotate/frame/dialogs.h"
#include "platform/host/drawing/tables.h"
#include "platform/host/entities/arcs.h"
#include "platform/host/entities/lines.h"
#include "platform/kernel/services/layers.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/styles.h"
#include "platform/windows/files/text_file.h"
#include "testing/module_test.h"

using testing::ElementsAre;
using testing::UnorderedElementsAre;

// Scripts of commands, points and dialog input run against a drawing, and the lines and arcs left
// in it are compared as short texts. Many tests first turn the UCS by 30 degrees, so a command
// that mixes up user and world coordinates gives other numbers; the helpers turn the results back.
// Walls with arcs are tested on the bare function, without a drawing.
class AxisLines : public ModuleTest {
 protected:
  void SetUp() override {
    ModuleTest::SetUp();
    // Makes DOTE the current layer, so that the lines drawn by the tests count as axes.
    Run(L"run LAYER M DOTE .");
  }
  // Ends in the current UCS, whole units, the lower or left one first.
  static std::vector<std::string> Lines() {
    std::vector<std::string> lines;
    for (const auto* line : EntitiesOf<AcDbLine>()) {
      // The type is spelled out on purpose: minmax returns references to the two temporary places,
      // and auto would keep them beyond their life. Pairs compare by x, then by y, so the
      // direction of drawing does not matter.
      const std::pair<std::pair<double, double>, std::pair<double, double>> ends =
          std::minmax(Place(line->startPoint()), Place(line->endPoint()));
      CString text = Formatted(L"%g,%g %g,%g", ends.first.first, ends.first.second, ends.second.first,
                               ends.second.second);
      lines.push_back(ToUtf8(text.Std()));
    }
    return lines;
  }
  static std::pair<double, double> Place(const AcGePoint3d& point) {
    const auto place = WcsToUcs(point);
    // Adding 0.0 turns a rounded -0 into 0, which would otherwise be printed as "-0".
    return {std::round(place.x) + 0.0, std::round(place.y) + 0.0};
  }
  // "radius from sweep", degrees.
  static std::vector<std::string> Arcs() {
    std::vector<std::string> arcs;
    for (const auto* arc : EntitiesOf<AcDbArc>()) {
      const CString text =
          Formatted(L"%.0f %.0f %.0f", arc->radius(), WcsAngleToUcs(arc->startAngle()) * 180 / M_PI,
                    arc->totalAngle() * 180 / M_PI);
      arcs.push_back(ToUtf8(text.Std()));
    }
    return arcs;
  }
};

TEST_F(AxisLines, SingleAxesReachBeyondTheirPoints) {
  // The 1000 typed in the dialog is added at both ends: 0 to 1000 becomes -1000 to 2000.
  Run(L"run UCS Z 30\nrun TSingleAxis\ndlg 1162 click 1328 choose 1330 on type 1331 \"1000\"\npt 0,0\npt "
      L"1000,0\nesc");
  EXPECT_THAT(Lines(), ElementsAre("-1000,0 2000,0"));
  // Another kind cancels the prompt that waits and asks afresh; the next run begins with it.
  Run(L"run TSingleAxis\npt 0,0\ndlg 1162 choose 1330 off click 1329\nexpect 圆弧的起点\nesc\nrun "
      L"TSingleAxis\nexpect "
      L"圆弧的起点\nesc");
  // Still the one line from above: both later runs stopped at the prompt for an arc.
  EXPECT_EQ(EntitiesOf<AcDbLine>().size(), 1u);
}

TEST_F(AxisLines, ArcAxesInAllTheirForms) {
  Run(L"run UCS Z 30\nrun TSingleAxis\ndlg 1162 click 1329 choose 1330 off\nesc");
  const auto script = [](const wchar_t* steps) { Run(CString(L"run TSingleAxis\n") + steps + L"\nesc"); };
  // The third point is refused, and -1000,0 completes half a circle of radius 1000.
  script(L"pt 1000,0\npt 0,1000\npt -1000,2000\npt -1000,0");  // the first end lies on a line with them
  // The last point is relative to 2000,0 and so lies at 0,500: only its direction counts, the
  // radius stays 2000.
  script(L"text C\npt 0,0\npt 2000,0\npt @-2000,500");
  script(L"pt 2000,0\ntext C\npt 0,0\ntext A\ntext 90");
  // A chord of 4000 is the diameter, so the sweep is 180 degrees; with Ctrl the other half is
  // drawn, which starts at 180.
  script(L"pt 2000,0\ntext C\npt 0,0\nmod ctrl on\ntext L\ntext 4000\nmod ctrl off");
  // From 0 to 90 degrees round the centre, but Ctrl takes the rest: start 90, sweep 270.
  script(L"pt 3000,0\ntext E\npt 0,3000\nmod ctrl on\npt 0,0\nmod ctrl off");
  script(L"pt 2000,0\ntext C\npt 0,0\ntext L\ntext 4001\nexpect 弦长\npt 0,2000");  // too long
  EXPECT_THAT(Arcs(), ElementsAre("1000 0 180", "2000 0 90", "2000 0 90", "2000 180 180", "3000 90 270",
                                  "2000 0 90"));
  // 270 degrees at radius 500, longer by 1000 at both ends, would overlap itself and stops at a
  // full circle.
  Run(L"run TSingleAxis\ndlg 1162 choose 1330 on type 1331 \"1000\"\ntext C\npt 0,0\npt 500,0\npt "
      L"0,-500\nesc");
  EXPECT_EQ(EntitiesOf<AcDbArc>().back()->totalAngle(), 2 * M_PI);
}

TEST_F(AxisLines, ClippingLeavesWhatLiesOutside) {
  // The second line is drawn downwards, so clipping is tried on both directions.
  Run(L"run UCS Z 30\nrun LINE 0,0 9000,0 .\nrun LINE 4000,1000 4000,-8000 .");
  Run(L"run TClipAxis\npt 3000,500\npt 5000,-500");
  EXPECT_THAT(Lines(), UnorderedElementsAre("0,0 3000,0", "5000,0 9000,0", "4000,500 4000,1000",
                                            "4000,-8000 4000,-500"));
  // U takes back the point 9000,-500, so the relative point counts from 7000,-500 and the polygon
  // covers x from 6000 to 7000. The rectangle after it meets only the upright axis.
  Run(L"run TClipAxis\ntext P\npt 6000,-500\npt 7000,-500\npt 9000,-500\ntext U\npt @0,1000\npt "
      L"6000,500\nenter\n"
      L"run TRectClipAxis\npt 3900,-1000\npt 4100,-7000");
  EXPECT_THAT(Lines(),
              UnorderedElementsAre("0,0 3000,0", "5000,0 6000,0", "7000,0 9000,0", "4000,500 4000,1000",
                                   "4000,-1000 4000,-500", "4000,-8000 4000,-7000"));
}

TEST_F(AxisLines, AxesEndAtACutLineThatTheyCross) {
  // The third axis ends at x = 4000, short of the cut line at 5000, and must keep its length. The
  // cut line lies on a layer of its own and stays whole.
  Run(L"run UCS Z 30\nrun LINE 0,0 9000,0 .\nrun LINE 0,1000 9000,1000 .\nrun LINE 0,2000 4000,2000 .\nrun "
      L"LAYER M "
      L"CUT .\nrun LINE 5000,-500 5000,2500 .");
  // The first point picks the cut line, the second shows the side on which the axes are taken
  // away.
  const wchar_t* const cut = L"run TClipAxis\ntext F\npt 5000,-500\npt 7000,0";
  Run(cut);
  const auto lines = Lines();
  EXPECT_THAT(lines,
              ElementsAre("0,0 5000,0", "0,1000 5000,1000", "0,2000 4000,2000", "5000,-500 5000,2500"));
  Run(cut);  // they only touch it now
  EXPECT_EQ(Lines(), lines);
  // No line lies at the first point here, so two points give the cut. It ends at y = 1500 and
  // misses the axis at 2000.
  Run(L"run TClipAxis\ntext F\npt 1000,-1000\npt 1000,1500\npt 0,0");
  EXPECT_THAT(Lines(),
              ElementsAre("1000,0 5000,0", "1000,1000 5000,1000", "0,2000 4000,2000", "5000,-500 5000,2500"));
}

TEST_F(AxisLines, ParallelAxesEndAtOneEdge) {
  // The two pieces at y = 6000 become one axis from 2000 to 8000, although one was drawn backwards
  // and a gap lies between them. The last axis is off by 0.02 and still counts as parallel. The
  // pick at 0,4000 meets the left edge, so the right ends stay.
  Run(L"run UCS Z 30\nrun LINE 0,0 10000,0 .\nrun LINE 2000,6000 5000,6000 .\nrun LINE 8000,6000 7000,6000 "
      L".\nrun LINE "
      L"500,9000 9000,9000.02 .\nrun TMergeAxis\nwindow -1000,-1000 11000,11000\nenter\npick 0,4000\nesc");
  EXPECT_THAT(Lines(), ElementsAre("0,0 10000,0", "0,6000 8000,6000", "0,9000 9000,9000"));
}

TEST_F(AxisLines, OverlappingArcsAndRepeatedCirclesBecomeOne) {
  // The arcs cover 0 to 180 and 90 to 270 degrees, together 0 to 270.
  Run(L"run ARC 1000,0 0,1000 -1000,0\nrun ARC 0,1000 -1000,0 0,-1000\nrun CIRCLE 0,0 500\nrun CIRCLE 0,0 "
      L"500");
  Run(L"run LINE 0,0 1,0 .\nrun LINE 5,5 5,9 .");
  TPickEntSet axes;
  axes.Get(L"X");
  EXPECT_TRUE(MergeOverlappingAxes(axes, true));
  // One arc, one circle and the two lines, which do not overlap: the selection holds what is left
  // of six entities.
  EXPECT_EQ(axes.Length(), 4);
  EXPECT_THAT(Arcs(), ElementsAre("1000 0 270"));
  EXPECT_EQ(EntitiesOf<AcDbCircle>().size(), 1u);
}

TEST_F(AxisLines, TheirLineTypeIsSwitched) {
  const auto linetype = [](const wchar_t* name) {
    const ObjectGuard<AcDbLayerTableRecord> layer(VekExport::GetLayerIdFromString(name), AcDb::kForRead);
    const ObjectGuard<AcDbLinetypeTableRecord> type(layer->linetypeObjectId(), AcDb::kForRead);
    return type ? ToUtf8(type->Name().Std()) : "";
  };
  // Names the axis layers for this test, so that A-GRID counts beside DOTE.
  WriteTextLines(VekGeLib::g_strSysPath + L"layerdef.dat",
                 {L"轴线 DOTE 1 DOTE - - -", L"轴线 A-GRID 1 DOTE - - -"});
  Run(L"run LAYER M A-GRID M PLAN$0$DOTE M PLAN$0$DOTE_TEXT .\nrun TAxisDote");
  EXPECT_EQ(linetype(L"DOTE"), "DOTE");
  EXPECT_EQ(linetype(L"A-GRID"), "DOTE");
  // A layer with a prefix up to "$0$" goes by the name behind it; DOTE_TEXT is a different name
  // and keeps its line type.
  EXPECT_EQ(linetype(L"PLAN$0$DOTE"), "DOTE");
  EXPECT_EQ(linetype(L"PLAN$0$DOTE_TEXT"), "Continuous");
  Run(L"run TAxisDote");
  EXPECT_NE(linetype(L"DOTE"), "DOTE");
}

TEST_F(AxisLines, DashesAreAlikeOnEverySheet) {
  for (const int scale : {100, 20})
    for (const int enlarged : {1, 100}) {
      // Each pass starts a new drawing, so the first line found below is its own.
      const CString drawing = Formatted(L"run NEW\nset PRINTSCALE %d\nset LTSCALE %d\n", scale, enlarged);
      Run(drawing + L"run TSingleAxis\ndlg 1162 click 1328\npt 0,0\npt 1000,0\nesc\nrun TAxisDote");
      const ObjectGuard<AcDbLinetypeTableRecord> type(VekExport::GetLinetypeIdFromString(L"DOTE"),
                                                      AcDb::kForRead);
      // Pattern, LTSCALE and the line's own scale multiply; divided by the print scale, the first
      // dash has to come out as 12 in all four combinations.
      EXPECT_NEAR(type->Pattern()[0] * enlarged * EntitiesOf<AcDbLine>().at(0)->linetypeScale() / scale, 12,
                  1e-6);
    }
}

TEST_F(AxisLines, WallsGiveAxesAcrossThePlan) {
  Run(L"run UCS Z 30\nrun WALL . . . 0,0 6000,0 .\nrun WALL . . . 0,0 0,4000 .\nrun WALL . . . 8000,0 9000,0 "
      L".\nrun "
      L"TWall2Axis\nwindow 20000,20000 -9000,-9000\nenter");
  // The walls on y = 0 share one axis across the gap from 6000 to 8000. It ends 1000 beyond the
  // last wall, at 10000, as the upright one does at 5000.
  EXPECT_THAT(Lines(), ElementsAre("-1120,0 10000,0", "0,-1120 0,5000"));
}

TEST(WallAxesTest, ArcsOfACentreEndSideBySide) {
  const auto arc = [](double radius, double from, double to) {
    return ZYGeCurveSegment(ZYGeArc({0, 0}, radius, from, to));
  };
  const auto ranges = [](const std::vector<ZYGeCurveSegment>& walls) {
    std::vector<std::string> texts;
    for (const auto& axis : AxesOfWalls(walls, {-9e3, -9e3}, {9e3, 9e3}, 100).arcs) {
      const CString text = Formatted(L"%.0f: %.1f + %.1f", axis.radius, axis.range.from, axis.range.sweep);
      texts.push_back(ToUtf8(text.Std()));
    }
    return texts;
  };
  // The arcs overlap, so both axes take the joint range of 0.2 to 1.5, or 0.2 to 1.0 where the
  // second reaches no further, widened by 0.1 at each end.
  EXPECT_THAT(ranges({arc(5000, 0.5, 1), arc(8000, 0.2, 0.7)}),
              ElementsAre("5000: 0.1 + 1.0", "8000: 0.1 + 1.0"));
  // The range runs through zero: from 6 to 1 + 2pi, widened to 5.9 and 7.4. Radii only 40 apart
  // share one axis.
  EXPECT_THAT(ranges({arc(5000, 6, 0.5), arc(5040, 0.2, 1)}), ElementsAre("5000: 5.9 + 1.5"));
  // Two halves close to a full turn, which is not widened.
  EXPECT_THAT(ranges({arc(5000, 0, M_PI), arc(5000, M_PI, 0)}), ElementsAre("5000: 0.0 + 6.3"));
  // These arcs do not overlap, so each axis keeps a range of its own.
  EXPECT_THAT(ranges({arc(5000, 6, 0.5), arc(8000, 1, 2)}),
              ElementsAre("5000: 5.9 + 1.0", "8000: 0.9 + 1.2"));
}

TEST_F(AxisLines, OneOfSeveralLayersIsChosen) {
  TDPtrList<CString> layers(1);
  for (const wchar_t* name : {L"DOTE", L"AXIS_OF_THE_ROAD"}) layers.Append(new CString(name));
  const ModuleResources resources;
  CWall2AxisDlg dialog(layers, L"dote");
  // The input is queued first, as DoModal returns only when the dialog closes.
  const auto script = Feed(L"dlg 52031 choose 52032 \"AXIS_OF_THE_ROAD\" click 1");
  EXPECT_EQ(dialog.DoModal(), IDOK);
  EXPECT_EQ(dialog.chosenLayer, L"AXIS_OF_THE_ROAD");
}
