// Drawing names, numbered details, north arrows and marks of symmetry.
#include <gmock/gmock.h>

#include <numbers>

#include "annotate/symbol/index/drawing_index_dialog.h"
#include "annotate/symbol/marks/drawing_name_dialog.h"
#include "platform/kernel/entities/symbol/north_arrow.h"
#include "platform/kernel/entities/symbol/two_point_symbol.h"
#include "platform/kernel/services/scale.h"
#include "testing/module_test.h"

using testing::ElementsAre;
using testing::SizeIs;

// Runs the commands for titles, details, north arrows and symmetry marks through scripts of
// prompts and dialog entries, then checks the entities left in the drawing. A script names dialogs
// and controls by their numbers, so these must match the enums of the dialogs. The remembered
// looks are globals that outlive a test, and SetUp puts them back after the base class has
// prepared its part. Names() and Indexes() read the drawing afresh at each call.
class NamesAndMarks : public ModuleTest {
 protected:
  void SetUp() override {
    ModuleTest::SetUp();
    g_drawingName = DrawingNameLook();
    g_drawingIndex = DrawingIndexSettings();
  }
  static std::vector<const TDbDrawingName*> Names() { return EntitiesOf<TDbDrawingName>(); }
  static std::vector<const TDbSymbDrawingIndex*> Indexes() { return EntitiesOf<TDbSymbDrawingIndex>(); }
};

TEST_F(NamesAndMarks, NamesTakeWhatTheDialogSaysAtTheClick) {
  // The dialog is changed after the pointer has moved, so the title must take the values of the
  // click and not those of the start.
  Run(L"run TDrawingName\ndlg 1024 expect 1049 \"1:100\" type 1095 \"平面图\"\nmove 10,10\n"
      L"dlg 1024 type 1095 \"立面图\" type 1049 \"1:50\" type 1094 \"2.25\" click 1047\npt 100,200\nenter");
  EXPECT_EQ(FindDwgGlobal()->GetMode(), 3);
  ASSERT_THAT(Names(), SizeIs(1));
  EXPECT_EQ(Names()[0]->GetNameText() + Names()[0]->GetScaleText(), L"立面图1:50");
  EXPECT_EQ(Names()[0]->GetPosition(), TADSGePoint3d(100, 200, 0));
  EXPECT_EQ(Names()[0]->GetLayoutStyle(), 0);

  // 2.25 is shown as 2.3. Only the scale is switched off before OK, so the stored height has to
  // remain 2.25 and not become the rounded text.
  Run(L"edit L\ndlg 6099 expect 1095 \"立面图\" expect 1094 \"2.3\" click 1059 click 1");
  EXPECT_FALSE(Names()[0]->IsShowScale());
  EXPECT_EQ(Names()[0]->GetNameHeight(), 2.25);
  // Button 2 is Cancel: neither the text nor the flag may reach the title.
  Run(L"edit L\ndlg 6099 type 1095 \"x\" click 1059 click 2");
  EXPECT_EQ(Names()[0]->GetNameText(), L"立面图");
}

TEST_F(NamesAndMarks, NameTheScaleOfThePrintUntilTheUserWritesAnother) {
  // Lists all names first and then all details, not in the order they were placed.
  const auto scales = [] {
    std::vector<CString> scales;
    for (const auto* const name : Names()) scales.push_back(name->GetScaleText());
    for (const auto* const index : Indexes()) scales.push_back(index->GetScaleText());
    return scales;
  };
  const CString placed = L"run TDrawingName\npt 0,0\nesc\nrun TIndexDim\npt 0,9000\nesc\n";
  // Three rounds at print scales 100, 50 and 100. The edit before the last round must not carry
  // the 1:50 of an old detail over to the new ones.
  Run(placed + L"set PRINTSCALE 50\n" + placed + L"set PRINTSCALE 100\nedit L\ndlg 6239 click 1\n" + placed);
  EXPECT_THAT(scales(), ElementsAre(L"1:100", L"1:50", L"1:100", L"1:100", L"1:50", L"1:100"));
  Run(L"run NEW\nrun TDrawingName\ndlg 1024 type 1049 \"1:20\"\npt 0,0\nesc\n" + placed);
  // The typed 1:20 stays for the next title, while the detail still names the print scale.
  EXPECT_THAT(scales(), ElementsAre(L"1:20", L"1:20", L"1:100"));
  // Chosen when the drawing gets another scale they name that one.
  Run(placed + L"window -9000,-9000 9000,20000\nrun SET PRINTSCALE 50");
  // Three titles with the typed 1:20 keep it; the two details at 1:100 followed the print scale
  // and go to 1:50.
  EXPECT_THAT(scales(), ElementsAre(L"1:20", L"1:20", L"1:20", L"1:50", L"1:50"));
  Run(L"run NEW\nset METRES 1\nset PRINTSCALE 500\nrun TDrawingName\ndlg 1024 type 1049 \"1:500\"\npt "
      L"0,0\nesc\n"
      L"window -90,-90 90,90\nrun SET PRINTSCALE 1000");
  EXPECT_THAT(scales(), ElementsAre(L"1:1000"));
  // On a sheet that of the view above.
  Run(L"run NEW\nrun TDrawingName\ndlg 1024 type 1049 \"1:100\"\nesc\nrun LAYOUT N A .\nrun LAYOUT V 0,50 "
      L"100,150 100\nrun LAYOUT V 200,50 300,150 20\nrun TDrawingName\npt 50,40\npt 250,40\npt 250,-90\nesc");
  // The first two points lie just below the views at 100 and 20 and take their scales; the third,
  // far below both, gets 1:100.
  EXPECT_THAT(scales(), ElementsAre(L"1:100", L"1:20", L"1:100"));
  // A view that reaches behind the others and their titles.
  Run(L"run ERASE ALL .\nrun LAYOUT V 200,50 300,150 20\nrun LAYOUT V 0,30 400,160 50\n"
      L"run TDrawingName\npt 250,40\npt 350,40\nesc");
  // Where the small view and the large one overlap, the title takes 1:20 from the small one; at
  // 350,40 only the large one is above.
  EXPECT_THAT(scales(), ElementsAre(L"1:20", L"1:50"));
}

TEST_F(NamesAndMarks, OldNamesSayNothingAboutTheNext) {
  // The second run places nothing but was open, so its choices are kept. Confirming the edit of
  // the first title, which hides its scale, must not replace them.
  Run(L"run TDrawingName\ndlg 1024 choose 1059 on click 1047\npt 0,0\nesc\n"
      L"run TDrawingName\ndlg 1024 choose 1059 off click 1057\nesc\nedit L\ndlg 6099 click 1\n"
      L"run TDrawingName\npt 0,9000\nesc");
  EXPECT_FALSE(Names()[0]->IsShowScale());
  EXPECT_TRUE(Names()[1]->IsShowScale());
  EXPECT_EQ(Names()[1]->GetLayoutStyle(), 1);
}

TEST_F(NamesAndMarks, NamesBelongToARegion) {
  // A refresh by the dialog does not ask for the region again; the second name has none.
  Run(L"run UCS Z 90\nrun TDrawingNameEx\npt 0,0\npt 1000,0\npt 1000,500\ntext U\npt 1000,600\nenter\n"
      L"dlg 1024 type 1095 \"a\"\npt 500,-100\nesc\npt 0,0\nesc\nesc");
  ASSERT_THAT(Names(), SizeIs(2));
  ZYGePoly2D region;
  ASSERT_TRUE(Names()[0]->GetRegionPoly(region));
  // U takes back 1000,500, which leaves three corners.
  EXPECT_EQ(region.Length(), 3);
  // The UCS is turned by 90 degrees, so the typed 1000,600 is -600,1000 in WCS.
  EXPECT_LT(region[2].Distance(TADSGePoint3d(-600, 1000, 0)), 1e-6);
  EXPECT_FALSE(Names()[1]->GetRegionPoly(region));
}

TEST_F(NamesAndMarks, DetailsHaveTwoLayouts) {
  Run(L"run TIndexDim\ndlg 6239 click 1405 type 1187 \"5\" type 6241 \"-\" type 6246 \"7\"\npt 0,0\n"
      L"dlg 6239 click 1406 expect 6246 \"3.5\"\npt 5000,0\nenter");
  ASSERT_THAT(Indexes(), SizeIs(2));
  // In the first layout the typed "-" is not part of the labels, in the second it is the drawing
  // label itself.
  EXPECT_EQ(Indexes()[0]->GetIndexLabel() + Indexes()[0]->GetDrawingLabel(), L"5");
  EXPECT_EQ(Indexes()[0]->GetScaleTextHeight(), 7);
  EXPECT_EQ(Indexes()[1]->GetDrawingLabel(), L"-");
  EXPECT_EQ(Indexes()[1]->GetDrawingIndexStyle(), 1);
  // The edit dialog shows the "-" again for the first detail, although its label is without it.
  Run(L"edit 0,700\ndlg 6239 expect 6241 \"-\" expect 1409 hidden type 1187 \"6\" click 1");
  EXPECT_EQ(Indexes()[0]->GetIndexLabel() + Indexes()[0]->GetDrawingLabel(), L"6");
}

TEST_F(NamesAndMarks, NorthIsThatOfThePlanUntilTheUserTurnsIt) {
  // North is 90 degrees in WCS, hence 60 in a UCS turned by 30. Enter accepts it; the second arrow
  // points along the x axis of the UCS, which is 30 in WCS. The third run ends with esc and adds
  // none.
  Run(L"run UCS Z 30\nrun TNorthThumb\npt 0,0\nexpect <60.0>\nenter\nrun TNorthThumb\npt 0,0\npt 1000,0\n"
      L"run TNorthThumb\npt 0,0\nesc");
  const auto arrows = EntitiesOf<TDbSymbNorthThumb>();
  ASSERT_THAT(arrows, SizeIs(2));
  EXPECT_NEAR(arrows[0]->GetRotation() * 57.29578, 90, 1e-4);
  EXPECT_NEAR(arrows[1]->GetRotation() * 57.29578, 30, 1e-4);
  // Typed in a survey it counts to the last digit: coordinates a thousand kilometres long turn by it.
  Run(L"run UCS W\nrun TNorthThumb\npt 500125927,3800236740\ntext 75");
  EXPECT_NEAR(EntitiesOf<TDbSymbNorthThumb>()[2]->GetRotation(), 75 * std::numbers::pi / 180, 1e-14);
  // The second of a double click says nothing.
  Run(L"run TNorthThumb\nclick 9000,0\nclick 9000,0\nexpect 方向\nesc\nrun TSymmetry\npt 0,0\nesc\n"
      L"run TSymmetry\nclick 0,0\nclick 0,0\nclick 3000,0");
  // The first run is left before its second point. In the second the repeated click is ignored and
  // 3000,0 ends the mark.
  EXPECT_THAT(EntitiesOf<TDbSymbSymmetry>(), SizeIs(1));
}

TEST_F(NamesAndMarks, AFreeClickNearNorthMeansNorth) {
  // The typed 87 becomes the north that each case below is offered.
  Run(L"run UCS Z 30\nrun ZOOM -10000,-10000 10000,10000\nset OSMODE 1\nrun LINE 100,5000 100,9000\nenter\n"
      L"run TNorthThumb\npt 0,0\ntext 87");
  // Free clicks at 90 and about 85 degrees become 87, one at 45 stays. Snapped, typed and ortho
  // answers are exact and must not be pulled to north: the end of the line at 100,5000 gives
  // 88.854.
  static constexpr struct {
    const wchar_t* answer;
    double degrees;  // UCS
  } cases[] = {
      {L"click 0,7000", 87},       {L"click 610,7000", 87}, {L"click 7000,7000", 45},
      {L"click 100,5000", 88.854},  // the end of the line
      {L"pt 0,7000", 90},          {L"text 88", 88},        {L"set ORTHOMODE 1\nclick 300,7000", 90}};
  for (const auto& each : cases) {
    Run(CString(L"run TNorthThumb\npt 0,0\nexpect <87.0>\n") + each.answer);
    // The cases are in the UCS, the stored rotation in WCS, 30 degrees further.
    EXPECT_NEAR(EntitiesOf<TDbSymbNorthThumb>().back()->GetRotation() * 57.29578, each.degrees + 30, 1e-3)
        << each.answer;
  }
}

TEST_F(NamesAndMarks, TheRubberLineFollowsThePointerWhileTheArrowStaysAtNorth) {
  AcGePoint3d reached;
  CurrentView().onChange = [&](bool) {
    if (const auto& line = CurrentView().Shown().rubberLine) reached = line->second;
  };
  // 300,7000 is near enough to north for the arrow to stay there, but the line has to end at the
  // pointer.
  Run(L"run ZOOM -10000,-10000 10000,10000\nrun TNorthThumb\npt 0,0\nmove 100,7000\nmove 300,7000\nesc");
  // The callback refers to a local variable, so it must be gone before the test returns.
  CurrentView().onChange = nullptr;
  EXPECT_EQ(reached, AcGePoint3d(300, 7000));
}
