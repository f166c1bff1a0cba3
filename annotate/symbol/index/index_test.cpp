// Index symbols: placed with their dialog beside the drag, and edited.
#include <gmock/gmock.h>

#include "annotate/frame/textdlg/base_text_dialog.h"
#include "annotate/symbol/index/index_settings.h"
#include "platform/host/drawing/block.h"
#include "platform/kernel/entities/symbol/index_pointer.h"
#include "platform/kernel/services/guards.h"
#include "platform/windows/files/file_calls.h"
#include "testing/module_test.h"

using testing::ElementsAre;
using testing::SizeIs;

// Plays whole commands as scripts of points, keys and dialog actions, then checks the symbols they
// leave in the drawing. The dialogs' settings outlive a command, so SetUp puts three of the sets
// back; some tests then change g_index directly to begin with another kind or option. Last gives
// the newest symbol and needs at least one in the drawing.
class IndexSymbols : public ModuleTest {
 protected:
  void SetUp() override {
    ModuleTest::SetUp();
    g_index = IndexSettings();
    g_sectionIndex = g_sectionIndexNew = IndexSettings(1);
  }
  // Upper text, lower text and number joined by slashes; a symbol with "a" alone reads a//1.
  static std::vector<CString> Texts() {
    std::vector<CString> texts;
    for (const auto* index : EntitiesOf<TDbSymbIndexPointer>())
      texts.push_back(index->GetText1() + L"/" + index->GetText2() + L"/" + index->GetIndexLabel());
    return texts;
  }
  static const TDbSymbIndexPointer& Last() { return *EntitiesOf<TDbSymbIndexPointer>().back(); }
  static int SectionLines() {
    TArray<ZYGeLine> lines;
    Last().GetCutLineAll(lines);
    return lines.Length();
  }
};

// What is typed counts for the symbol under way up to its last point: "b" replaces "a" after the
// start point, then come "c" and "7". The second symbol inherits "c" and "7"; 1079 makes it a
// section, so the turn point is asked for right after its start, without a range.
TEST_F(IndexSymbols, TakeWhatTheDialogSaysAtEachStage) {
  Run(L"run TIndexPtr\ndlg 1023 type 1032 \"a\"\npt 0,0\ndlg 1023 type 1032 \"b\"\npt 600,0\n"
      L"dlg 1023 type 1035 \"c\"\npt 2000,1000\ndlg 1023 type 1040 \"7\"\npt 4000,1000\n"
      L"dlg 1023 type 1032 \"d\" click 1079\npt 9000,0\nexpect 转折点\npt 9000,3000\npt 11000,3000\npt "
      L"0,0\nenter");
  EXPECT_THAT(Texts(), ElementsAre(L"b/c/7", L"d/c/7"));
  // The pointer was 600 from the start, the radius, and the extent is the diameter.
  EXPECT_NEAR(EntitiesOf<TDbSymbIndexPointer>()[0]->GetSourceExtent(), 1200, 1e-6);
  EXPECT_FALSE(Last().IsIndexPointer());
  Run(L"run TIndexPtr\ndlg 1023 choose 1032 \"b\"\nenter");  // written before
}

TEST_F(IndexSymbols, TakeHeightAndTextFromTheDrawing) {
  Run(L"run SYMBOL VEK_TEXT location=0,-3000 text=梁 .\nrun TIndexPtr\npt 0,0\npt 600,0\n"
      L"dlg 1023 click 1027\npt 0,0\npt 0,700\ndlg 1023 click 1032 click 32802\npick 100,-2900\n"
      L"expect 转折点\npt 1000,1000\npt 2000,1000\nenter");
  EXPECT_THAT(Texts(), ElementsAre(L"梁//1"));
  // The two points lie 700 apart in the drawing, which makes 7 on paper at 1:100.
  EXPECT_EQ(Last().GetTextHeight(), 7);
  // The height taken above is shared by the symbols' dialogs and would reach the tests that
  // follow.
  g_dBaseTextHeight = 3.5;
}

TEST_F(IndexSymbols, EnterGoesOnOrEndsByStage) {
  Run(L"run TIndexPtr\npt 0,0\nenter\npt 1000,1000\npt 2000,1000\nenter");  // no range
  EXPECT_EQ(Last().GetSourceExtent(), 0);
  // Each ending is tried at the turn point and at the text position. All six runs give the symbol
  // up, so the one placed above stays alone.
  for (const wchar_t* const end : {L"enter", L"esc", L"dlg 1023 close"}) {
    Run(CString(L"run TIndexPtr\npt 0,0\npt 600,0\n") + end);
    Run(CString(L"run TIndexPtr\npt 0,0\npt 600,0\npt 1000,1000\n") + end);
  }
  EXPECT_THAT(Texts(), SizeIs(1));
}

TEST_F(IndexSymbols, AClosedDialogFinishesTheSymbolWhereEnterWould) {
  g_index.isSection = g_index.moreSectionLines = 1;
  // Stops where the viewing side is asked for; one more point leads on to the further lines.
  const CString begun = L"run TIndexPtr\npt 0,0\npt 0,3000\npt 2000,3000\n";
  Run(begun + L"esc");
  Run(begun + L"pt 1000,0\nesc");
  EXPECT_THAT(Texts(), SizeIs(0));
  Run(begun + L"dlg 1023 close");
  Run(begun + L"pt 1000,0\npt 0,1200\ndlg 1023 close");
  EXPECT_THAT(Texts(), SizeIs(2));
  EXPECT_EQ(SectionLines(), 2);
}

TEST_F(IndexSymbols, LeadersRunAtAFixedAngleOfTheUcs) {
  Run(L"run UCS Z 90\nrun TIndexPtr\ndlg 1023 click 1092 click 1115 type 1084 \"45\"\npt 0,0\npt -1000,3000\n"
      L"pt -3000,2000\nenter");
  // The pointer at (-1000, 3000) turns 45 into 135 degrees; the nearest point on that ray is
  // (-2000, 2000) in the UCS, which lies at (-2000, -2000) in the world.
  EXPECT_LT(Last().GetTurnPoint().Distance(TADSGePoint3d(-2000, -2000, 0)), 1e-6);  // (-2000, 2000) there
  EXPECT_NEAR(Last().GetTextBaseLen(kDrawn), -1000, 1e-6);
}

TEST_F(IndexSymbols, SectionsLookToThePointerFromTheirLine) {
  g_index.isSection = g_index.extraTurn = 1;
  // Right of the section line, though left of the way from its start to the end of the leader.
  Run(L"run TIndexPtr\npt 0,0\npt 0,1000\npt 5000,1500\npt 7000,1500\npt 1000,1000\nenter");
  EXPECT_LT(Last().GetSourceExtent(), 0);
  // Ortho, measured from the start point, would pull (1000, 4000) to (0, 4000), on the section
  // line itself, where no side can be told; the viewing stage has to switch it off.
  const ScopedVariable ortho(L"ORTHOMODE", 1);
  const CString upwards = L"run TSectIndex\nclick 0,0\nclick 0,3000\nclick 2000,3000\n";
  Run(upwards + L"click 1000,4000\nesc");
  EXPECT_LT(Last().GetSourceExtent(), 0);
  Run(upwards + L"click -1000,4000\nesc");
  EXPECT_GT(Last().GetSourceExtent(), 0);
}

TEST_F(IndexSymbols, SectionLinesAreAddedAndTakenAway) {
  g_index.isSection = g_index.moreSectionLines = g_index.extraTurn = 1;
  Run(L"run TIndexPtr\npt 0,0\npt 0,5000\npt 1000,6000\npt 2000,6000\nenter\n"
      L"pt 0,-500\npt 0,1200\npt 0,9000\npt 0,2400\nenter\nenter");
  // The first line and those at 1200 and 2400. The clicks at -500 and 9000 lie beyond the segment
  // from 0 to 5000: the one finds no line yet, the other the line already taken.
  EXPECT_EQ(SectionLines(), 3);
  Run(L"edit L\ndlg 1060 click 1190\npt 0,3600\nenter\ndlg 1060 click 1190\npt 0,3800\nesc\ndlg 1060 click "
      L"2");
  // The line at 3600, confirmed with Enter, stays even though button 2 closes the dialog; the one
  // at 3800 goes with Escape.
  EXPECT_EQ(SectionLines(), 4);
  // The first window holds a line as it is drawn, the second one only one end of its line, the third one the
  // first line.
  Run(L"edit L\ndlg 1060 click 1401\npt -200,1100\npt -50,2300\npt -100,2300\npt 100,3000\npt -100,-100\npt "
      L"100,1100\n"
      L"enter\ndlg 1060 click 1");
  EXPECT_EQ(SectionLines(), 3);
}

TEST_F(IndexSymbols, AreEditedInTheirDialog) {
  Run(L"run TIndexPtr\ndlg 1023 type 1032 \"a\"\npt 0,0\npt 600,0\npt 1000,1000\npt 2000,1000\nenter");
  // A width of -1 is refused with a message box and the field shows 0.00 again; 52010 is off
  // because a circle has no corners.
  Run(L"edit L\ndlg 1060 expect 1032 \"a\" expect 52010 disabled type 1032 \"b\" type 52009 \"-1\" type 1032 "
      L"\"b\"\n"
      L"box 1\ndlg 1060 expect 52009 \"0.00\" type 52009 \"0.3\" click 1");
  EXPECT_THAT(Texts(), ElementsAre(L"b//1"));
  EXPECT_EQ(Last().GetFrameLineWidth(), 0.3);
  Run(L"edit L\ndlg 1060 choose 1032 \"b\" type 1032 \"c\" click 2");
  EXPECT_THAT(Texts(), ElementsAre(L"b//1"));
}

TEST_F(IndexSymbols, TheLineBehindTheCircleGrowsWithItsText) {
  Run(L"run TIndexPtr\ndlg 1023 type 1032 \"檐口\" click 1184\npt 0,0\npt 600,0\npt 1000,1000\npt "
      L"2000,1000\nenter");
  const double before = Last().GetExtendLineLen();
  Run(L"set PRINTSCALE 50");  // of the drawing; the symbol keeps its own
  Run(L"edit L\ndlg 1060 type 1032 \"檐口防水节点详图\" click 1");
  const double grown = Last().GetExtendLineLen();
  // Eight characters against two; the factor stays below 4 because short texts may get the minimum
  // length.
  EXPECT_GT(grown, 2.5 * before);
  Run(L"edit L\ndlg 1060 type 1032 \"檐口\" click 1");
  EXPECT_EQ(Last().GetExtendLineLen(), grown);
}

TEST_F(IndexSymbols, OfCutsAloneKeepALookOfTheirOwn) {
  for (const auto& [command, dlg] :
       {std::pair{L"TSectIndex", L"\ndlg 1023"}, {L"TSectIndexNew", L"\ndlg 1273"}}) {
    // The dialog is closed while the viewing side is asked for, which finishes the symbol with
    // "b".
    Run(CString(L"run ") + command + dlg + L" type 1032 \"a\" type 1052 \"5\"\npt 0,0\npt 0,3000" + dlg +
        L" type 1032 \"b\"\npt 2000,3000\n" + dlg + L" close");
    EXPECT_EQ(Last().GetText1(), L"b");
    EXPECT_FALSE(Last().IsIndexPointer());
    Run(CString(L"run ") + command + dlg + L" expect 1052 \"5.0\"\nesc");
  }
  // The height 5 set above belongs to the section dialogs; the common one is untouched.
  Run(L"run TIndexPtr\ndlg 1023 expect 1052 \"3.5\"\nesc");
}

TEST_F(IndexSymbols, PointAtPlacesAndFrames) {
  const struct {
    const wchar_t *style, *range;
    TADSGePoint3d low, high;  // in the turned system
  } cases[] = {{L"52011", L"", {}, {}},
               {L"52012", L"pt 600,0\n", {-600, -600}, {600, 600}},
               {L"52013", L"pt -1000,-500\n", {-1000, -500}, {0, 0}},
               {L"52014", L"pt 3000,-4000\n", {0, -4000}, {3000, 0}},
               {L"52013", L"enter\n", {}, {}}};
  for (const auto& test : cases) {
    Run(CString(L"run NEW\nrun UCS Z 90\nrun TPointIndex\ndlg 52007 click ") + test.style + L"\npt 0,0\n" +
        test.range + L"pt 9000,9000\npt 11000,9000\nenter");
    ZYGePoly2D range = Last().Range();
    // Equal corners stand for no range: style 52011 has none, and Enter declines it in the last
    // case.
    EXPECT_EQ(range.IsEmpty(), test.low == test.high) << test.style;
    TADSGePoint3d low, high;
    if (range.IsEmpty()) continue;
    range.TransUCS(0, 1);
    range.GetExtend(low, high);
    EXPECT_LT(low.Distance2d(test.low) + high.Distance2d(test.high), 1e-3) << test.style;
  }
}

// A new style during the range, and a new line type and width at the turn point, cancel the
// symbol, and the first corner is asked for again. Neither leaves anything behind: one symbol is
// in the drawing at the end.
TEST_F(IndexSymbols, AChosenFrameBeginsTheSymbolAnew) {
  Run(L"run TPointIndex\ndlg 52007 click 52012\npt 0,0\ndlg 52007 click 52013\nexpect 第一个角点\npt 0,0\n"
      L"pt 500,500\ndlg 52007 choose 52008 \"DASHED\" choose 52009 \"0.5\"\nexpect 第一个角点\npt 0,0\n"
      L"pt 500,500\npt 1000,1000\npt 3000,1000\nesc");
  EXPECT_THAT(Texts(), SizeIs(1));
  EXPECT_FALSE(Last().GetFrameLineStyleId().isNull());
  EXPECT_EQ(Last().GetFrameLineWidth(), 0.5);
  Run(L"run TPointIndexNew\ndlg 1276 click 52012\npt 0,0\nesc");  // the user's own Escape ends the command
  EXPECT_THAT(Texts(), SizeIs(1));
}

TEST_F(IndexSymbols, FramesOfOtherDrawingsKeepTheirLineTypes) {
  const CString plan = TempFolder() + L"frames.dxf";
  Run(L"run TPointIndex\ndlg 52007 click 52013 choose 52008 \"DASHED\"\npt 0,0\npt 500,500\npt 1000,1000\n"
      L"pt 3000,1000\nesc\nrun SAVEAS \"" +
      plan + L"\"\nrun NEW\nrun ATTACH \"" + plan + L"\" . 0,0 . .");
  const auto& drawing = *acDocManager->curDocument()->database();
  const auto* const block = AcDbBlockTableRecord::cast(LiveObject(drawing.FindBlock(L"frames")));
  const auto* const index = TDbSymbIndexPointer::cast(LiveObject(block->EntityIds().back()));
  ASSERT_TRUE(index);
  EXPECT_TRUE(drawing.FindLinetype(L"DASHED").isNull());
  // An attached drawing brings its line types under its own name and a bar; the symbol must point
  // to that one, as the plain DASHED does not exist here.
  EXPECT_EQ(index->GetFrameLineStyleId(), drawing.FindLinetype(L"frames|DASHED"));
}

TEST_F(IndexSymbols, LinesGrowWithTheirTexts) {
  const CString place =
      L"run NEW\nrun TIndexPtr\ndlg 1023 choose 1092 off choose 1144 \"始端对齐\" type 1032 "
      L"\"窗台\"\npt 0,0\npt 1000,1500\npt 3000,1500\nesc\n";
  const CString longer = L"窗台滴水做法及防水构造节点";
  const auto isClear = [] {
    const auto text = Last().PlaceText(0);
    return text->ToWorld(text->GetLocalBox().right, 0).x < Last().GetTextBasePoint().x;
  };
  Run(place + L"edit L\ndlg 1060 type 1032 \"" + longer + L"\" click 1");
  EXPECT_TRUE(isClear());
  Run(place);
  const ObjectGuard<TDbSymbIndexPointer> index(Last().objectId(), AcDb::kForWrite);
  // Changes the text without the dialog, so the entity itself has to lengthen the line.
  index->SetSubText(0, longer);  // as a replacement does it
  EXPECT_TRUE(isClear());
  Run(L"run TIndexPtr\ndlg 1023 choose 1144 \"始端对齐\" type 1032 \"" + longer +
      L"\"\npt 0,0\npt 1000,1500\npt 3000,1500\nesc");
  EXPECT_TRUE(isClear());
}

TEST_F(IndexSymbols, PassOverTheSecondOfADoubleClick) {
  Run(L"run TSectIndex\nclick 0,0\nclick 0,0\nclick 1000,3000\nclick 5000,3000\nclick 0,5000\nesc");
  // Had the second click at the start point counted, the turn point would be (0, 0).
  EXPECT_EQ(Last().GetTurnPoint(), TADSGePoint3d(1000, 3000, 0));
}
