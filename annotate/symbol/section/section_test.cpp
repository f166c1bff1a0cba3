// Section symbols: placed with their dialog beside the drag, and edited.
#include <gmock/gmock.h>

#include "annotate/symbol/section/section_dialog.h"
#include "platform/kernel/services/guards.h"
#include "testing/module_test.h"

using testing::SizeIs;

// Plays command scripts against the section commands and then reads the symbols they left in the
// drawing. Each test starts from default settings with common marks and a straight cut. Most
// checks look at the last symbol, so a script has to leave at least one.
class SectionSymbols : public ModuleTest {
 protected:
  void SetUp() override {
    ModuleTest::SetUp();
    // The settings are global and would carry one test's input into the next. The run after it
    // resets the kind of marks and the shape through the dialog itself, as the kind is also kept
    // outside these settings.
    g_section = g_editedSection = SectionSettings();
    Run(L"run TSection\ndlg 1079 click 1351 click 32985\nenter");
  }
  static std::vector<const TDbSymbSection*> Sections() { return EntitiesOf<TDbSymbSection>(); }
  static const TDbSymbSection& Last() { return *Sections().back(); }
  static std::vector<AcGePoint3d> Path() {
    std::vector<AcGePoint3d> nodes;
    for (int i = 0; i < Last().GetPoly2D().Length(); i++) nodes.push_back(Last().GetPoly2D()[i]);
    return nodes;
  }
  static void ExpectPath(const std::vector<AcGePoint3d>& expected) {
    const auto path = Path();
    // Stops this helper before the loop could read past the end of a shorter path.
    ASSERT_EQ(path.size(), expected.size());
    for (size_t i = 0; i < path.size(); i++) EXPECT_LT(path[i].distanceTo(expected[i]), 1e-6) << path[i];
  }
};

// Values typed before the second point and while the side is chosen must all reach the first
// symbol. The far end alone gives no number at the start and one at the end.
TEST_F(SectionSymbols, TakeWhatTheDialogSaysWhileTheyAreDragged) {
  Run(L"run TSection\npt 0,0\ndlg 1079 type 1200 \"A\" click 1213 type 1255 \"J-7\" choose 1204 \"末端\"\npt "
      L"4000,0\n"
      L"dlg 1079 type 1202 \"7\"\npt 2000,-1000\ndlg 1079 click 1213\npt 0,5000\npt 4000,5000\n"
      L"dlg 1079 type 1200 \"B\"\nenter\nenter");
  ASSERT_THAT(Sections(), SizeIs(2));
  const auto& first = *Sections()[0];
  EXPECT_EQ(first.GetText() + first.GetDrawingIndex(), L"AJ-7");
  EXPECT_EQ(first.GetTextHeight(), 7);
  EXPECT_EQ(first.GetIsHasIndexS(), 0);
  EXPECT_EQ(first.GetIsHasIndexE(), 1);
  // The box is off for the second symbol, so SaveFields does not write J-7 and the symbol's own
  // A01 remains.
  EXPECT_EQ(Last().GetText() + Last().GetDrawingIndex(), L"BA01");
  EXPECT_EQ(Last().GetIsHasIndexE(), 0);
}

TEST_F(SectionSymbols, StepsEndWithTheLastOneThatWasFixed) {
  // Button 32986 makes a stepped cut and 32987 a free one. In the third case the pointer at
  // (2000,-500) makes a jog down to (1000,-500), and (3000,-900) is then brought onto that run as
  // (3000,-500).
  const struct {
    const wchar_t *shape, *points;
    std::vector<AcGePoint3d> path;
  } cases[] = {
      {L"32986", L"", {{0, 0, 0}, {1000, 0, 0}}},
      {L"32986", L"pt 2000,-500\n", {{0, 0, 0}, {1000, 0, 0}}},  // a jog whose run has no end yet
      {L"32986",
       L"pt 2000,-500\npt 3000,-900\n",
       {{0, 0, 0}, {1000, 0, 0}, {1000, -500, 0}, {3000, -500, 0}}},
      // Points clicked twice, a jog without length, and a run without one.
      {L"32987", L"pt 1000,0\npt 3000,-500\npt 3000,-500\n", {{0, 0, 0}, {1000, 0, 0}, {3000, -500, 0}}},
      {L"32986", L"pt 2000,0\npt 3000,-900\n", {{0, 0, 0}, {1000, 0, 0}, {3000, 0, 0}}},
      {L"32986",
       L"pt 1000,-500\npt 3000,-900\n",
       {{0, 0, 0}, {1000, 0, 0}, {1000, -500, 0}, {3000, -500, 0}}},
      {L"32986",  // a double click on the last point places nothing
       L"click 1000,0\nclick 2000,-500\nclick 3000,-500\n",
       {{0, 0, 0}, {1000, 0, 0}, {1000, -500, 0}, {3000, -500, 0}}},
      {L"32987", L"pt 2000,-500\npt 3000,0\n", {{0, 0, 0}, {1000, 0, 0}, {2000, -500, 0}, {3000, 0, 0}}},
  };
  for (const auto& test : cases) {
    // The first point is given twice on purpose: a second point on top of it must not be taken.
    Run(CString(L"run TSection\ndlg 1079 click ") + test.shape + L"\npt 0,0\npt 0,0\npt 1000,0\n" +
        test.points + L"enter\nenter\nenter");
    ExpectPath(test.path);
  }
  Run(L"run TSection1\npt 0,0\npt 1000,0\nexpect 剖视方向\nenter\nenter");  // cross-sections have no steps
  EXPECT_FALSE(Last().HasViewLine());
}

// F8 turns (100,9000) into a point straight above (0,0), but must not bend the point that chooses
// the side. The same (1500,4000) lies right of the first cut and left of the second, so their
// texts stand on opposite sides.
TEST_F(SectionSymbols, LookToThePointerWithF8On) {
  const ScopedVariable ortho(L"ORTHOMODE", 1);
  Run(L"run TSection\nclick 0,0\nclick 100,9000\nclick 1500,4000\nclick 3000,0\nclick 3000,9000\n"
      L"click 1500,4000\nesc");
  ASSERT_THAT(Sections(), SizeIs(2));
  EXPECT_GT(Sections()[0]->GetDefaultTextLocation(0).x, 0);  // on the side to which it looks
  EXPECT_LT(Last().GetDefaultTextLocation(0).x, 3000);
}

// A new shape chosen after one or two points asks for the first point again and drops the symbol
// begun, so none remains at the end.
TEST_F(SectionSymbols, AChosenShapeStartsTheSymbolAgain) {
  Run(L"run TSection\npt 0,0\ndlg 1079 click 32987 click 32986\nexpect 第一个剖切点\npt 0,0\npt 1000,0\ndlg "
      L"1079 click "
      L"32988\n"
      L"expect 第一个剖切点\npt 0,0\npt 1000,0\nexpect 剖视方向\ndlg 1079 click 32985\nexpect "
      L"第一个剖切点\nesc");
  EXPECT_THAT(Sections(), SizeIs(0));
}

// The marks change between the second and third points; the path must go on as a free cut and the
// new style must reach the symbol.
TEST_F(SectionSymbols, KeepTheirShapeWhenOtherMarksAreChosen) {
  Run(L"run TSection\ndlg 1079 click 32987\npt 0,0\npt 1000,0\ndlg 1079 click 1349\npt 2000,-500\npt 3000,0\n"
      L"enter\nenter\nenter");
  ExpectPath({{0, 0, 0}, {1000, 0, 0}, {2000, -500, 0}, {3000, 0, 0}});
  EXPECT_EQ(Last().GetSymbSectionStyle(), 1);
}

// Closing the dialog ends the command at any of four stages, and even a cut that already has both
// its ends is not kept.
TEST_F(SectionSymbols, EndWithTheirDialog) {
  const CString stages[] = {L"", L"pt 0,0\n", L"pt 0,0\npt 1000,0\n", L"pt 0,0\npt 1000,0\npt 2000,500\n"};
  for (const CString& stage : stages)
    Run(L"run TSection\ndlg 1079 click 32986\n" + stage + L"dlg 1079 close");
  EXPECT_THAT(Sections(), SizeIs(0));
}

TEST_F(SectionSymbols, KeepTheKindOfMarksForTheUser) {
  Run(L"run TSection\ndlg 1079 click 1349 expect 1207 hidden\nenter");
  // With the settings back at their defaults, only the kind kept by the closed dialog can bring
  // the international marks back.
  g_section = SectionSettings();
  { const CSectionDlg neverOpened(nullptr); }
  Run(L"run TSection\npt 0,0\npt 1000,0\nenter\nenter");
  EXPECT_EQ(Last().GetSymbSectionStyle(), 1);
}

// At 1:50 the default of 5.0 is offered as 250, and the 500 picked becomes 10.0. The text "abc" is
// no number, so 10 stays.
TEST_F(SectionSymbols, HeightsArePickedInTheDrawing) {
  Run(L"set PRINTSCALE 50\nrun TSection\npt 0,0\ndlg 1079 click 1201\nexpect 字高<250\npt 0,0\npt 0,500\n"
      L"dlg 1079 expect 1202 \"10.0\" type 1202 \"abc\"\npt 1000,0\nenter\nenter");
  EXPECT_EQ(Last().GetTextHeight(), 10);
}

TEST_F(SectionSymbols, AreEditedInTheirDialog) {
  Run(L"run TSection\ndlg 1079 click 1213 type 1255 \"J-7\" choose 1204 \"始端\"\npt 0,0\npt "
      L"4000,0\nenter\nenter");
  // Ends with button 2, cancel, so the symbol must keep its number even though 1074 was clicked
  // before.
  Run(L"edit L\ndlg 1081 expect 1256 \"J-7\" expect 1219 \"始端\" choose 1219 \"末端\" type 1214 \"B\" click "
      L"1074 "
      L"click 2");
  EXPECT_EQ(Last().GetText(), L"1");
  Run(L"edit L\ndlg 1081 choose 1219 \"末端\" type 1214 \"B\" click 1074 click 1350 click 1");
  EXPECT_EQ(Last().GetText(), L"B");
  // The far end alone clears the flag at the start, and the international marks have no view line.
  EXPECT_FALSE(Last().HasViewLine() || Last().GetIsHasIndexS());
  EXPECT_TRUE(Last().GetIsHasIndexE() && Last().GetSymbSectionStyle() == 1);
}

// The dialog shows the height rounded; OK without a change must not write the rounded value back.
TEST_F(SectionSymbols, KeepTheExactHeightBehindARoundedOne) {
  Run(L"run TSection\ndlg 1079 type 1202 \"2.25\"\npt 0,0\npt 5000,0\nenter\nesc\nedit L\ndlg 1081 click 1");
  EXPECT_EQ(Last().GetTextHeight(), 2.25);
}

TEST_F(SectionSymbols, KeepAStyleThatTheirDialogDoesNotList) {
  Run(L"run TSection\npt 0,0\npt 4000,0\nenter\nenter");
  const AcDbObjectId style = InitTextStyle(L"REFERENCE|STYLE");
  // The guard is a temporary that closes the symbol at the end of this statement, before the edit
  // command opens it.
  ObjectGuard<TDbSymbSection>(Last().objectId(), AcDb::kForWrite)->SetTextStyleId(style);
  Run(L"edit L\ndlg 1081 expect 1187 \"\" type 1214 \"B\" click 1");
  EXPECT_EQ(Last().GetText(), L"B");
  EXPECT_EQ(Last().GetTextStyleId(), style);
}

TEST_F(SectionSymbols, TheirHeavyLinesEndWithTheirPiece) {
  Run(L"run TSection\npt 0,0\npt 500,0\npt 0,3000\ndlg 1079 click 32986\npt 3000,0\npt 6000,0\n"
      L"pt 8000,200\npt 9000,200\nenter\npt 6000,3000\nesc");
  ASSERT_THAT(Sections(), SizeIs(2));
  const auto extents = [](const TDbSymbSection& section) {
    AcDbExtents extents;
    // Only drawn paths are measured, so texts beside the cut do not widen the extents.
    for (const DrawnShape& shape : section.GetPicture().shapes)
      if (const auto* const path = std::get_if<DrawnPath>(&shape.shape))
        for (const AcGePoint3d& vertex : path->vertices) extents.addPoint(vertex);
    return extents;
  };
  const auto cut = extents(*Sections()[0]), stepped = extents(*Sections()[1]);
  // The cut is 500 long; heavy lines of a fixed length would reach past its ends.
  EXPECT_NEAR(cut.minPoint().x, 0, 50);
  EXPECT_NEAR(cut.maxPoint().x, 500, 50);
  EXPECT_GT(stepped.minPoint().y, -50);  // the jog of 200 is no cross
  // Without view lines the numbers of a short cut stand apart.
  Run(L"run TSection1\npt 0,9000\npt 500,9000\nenter\nenter");
  // The two numbers must keep nearly the whole 500 between them.
  EXPECT_GT(Last().GetDefaultTextLocation(0).Distance2d(Last().GetDefaultTextLocation(1)), 400);
}
