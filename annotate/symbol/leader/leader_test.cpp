// Leader notes: placed with their dialog beside the drag, and edited.
#include <gmock/gmock.h>

#include "annotate/frame/system_variables.h"
#include "annotate/symbol/leader/commands.h"
#include "annotate/symbol/leader/leader_dialog.h"
#include "platform/kernel/services/options.h"
#include "platform/windows/base/crt.h"
#include "platform/windows/files/text_file.h"
#include "testing/module_test.h"

using testing::ElementsAre;
using testing::SizeIs;

// Plays scripts of commands, points and dialog actions through Run, then checks the notes that lie
// in the drawing. Points and dialog actions alternate within a script, because the placing dialog
// stays open beside the drag. Results are read from the entities, so the tests cover the way from
// a control through the settings to the note.
class LeaderNotes : public ModuleTest {
 protected:
  void SetUp() override {
    ModuleTest::SetUp();
    // Both sets are globals and would carry texts and choices from one test into the next.
    g_leader = g_leaderNew = LeaderSettings();
  }
  static std::vector<CString> Texts() {
    std::vector<CString> texts;
    for (const auto* note : EntitiesOf<TDbSymbMultiLeader>())
      texts.push_back(note->GetText1() + L"/" + note->GetText2());
    return texts;
  }
  static int Vertexes(int index = 0) {
    TADSGePointList vertexes;
    // With at() a missing note throws and fails the test instead of reading past the end.
    EntitiesOf<TDbSymbMultiLeader>().at(index)->GetLeaderVertexes(vertexes);
    return vertexes.Length();
  }
};

TEST_F(LeaderNotes, TakeWhatTheDialogSaysAtEachStage) {
  // Both families of dialogs must behave alike, each with its own settings and histories.
  for (const auto& [command, dialog] : {std::pair{L"TLeader", L"1022"}, {L"TLeaderNew", L"1282"}}) {
    Run(L"run NEW");
    const CString dlg = CString(L"\ndlg ") + dialog;
    Run(CString(L"run ") + command + dlg + L" type 1032 \"a\"\npt 0,0" + dlg +
        L" type 1032 \"ab\"\npt 1000,1000" + dlg + L" type 1035 \"c\"\npt 3000,1000\npt 500,0\nenter" + dlg +
        L" type 1032 \"d\" type 1035 \"\"\npt 5000,0\n" + L"pt 6000,1000\npt 8000,1000" + dlg +
        L" type 1032 \"e\"\npt 5500,0\nesc");
    // The text "ab" replaced "a" after the first point, and "e" replaced "d" when the base line
    // was already placed. Escape still keeps the second note.
    EXPECT_THAT(Texts(), ElementsAre(L"ab/c", L"e/"));
    EXPECT_EQ(Vertexes(), 2);
    // The last text must now be offered in the list of the upper text.
    Run(CString(L"run ") + command + dlg + L" choose 1032 \"e\"\nenter");
  }
}

// Where the package serves several trades, the dialog offers their layers.
TEST_F(LeaderNotes, LieOnTheChosenLayer) {
  // Written before the command starts, because the layers are counted when the dialog opens. Two
  // are needed: with fewer the list is hidden.
  WriteTextLines(VekGeLib::g_strSysPath + L"layerdef.dat",
                 {L"引出标注 SYMB_OTHER 1 CONTINUOUS - - -", L"引出标注 EQUIP_NOTE 3 CONTINUOUS - - -"});
  const ScopedIntOverride trades(g_bSpecialtyVer, 1);
  Run(L"run TLeader\ndlg 1022 type 1032 \"a\" choose 56558 \"EQUIP_NOTE\"\npt 0,0\npt 1000,1000\npt "
      L"3000,1000\n"
      L"enter\nesc");
  EXPECT_STREQ(EntitiesOf<TDbSymbMultiLeader>().back()->layer(), L"EQUIP_NOTE");
  // The editing dialog has to show the layer of the note itself before another one is chosen.
  Run(L"edit L\ndlg 1040 expect 56557 \"EQUIP_NOTE\" choose 56557 \"SYMB_OTHER\" click 1");
  EXPECT_STREQ(EntitiesOf<TDbSymbMultiLeader>().back()->layer(), L"SYMB_OTHER");
}

TEST_F(LeaderNotes, AClosedDialogFinishesTheNote) {
  Run(L"run TLeader\npt 0,0\npt 1000,1000\npt 3000,1000\npt 500,0\ndlg 1022 close");
  // Both leaders given before the close are kept.
  EXPECT_EQ(Vertexes(), 2);
  Run(L"run TLeader\npt 0,0\ndlg 1022 close");
  // Closing after the first point alone leaves no second note.
  EXPECT_THAT(Texts(), SizeIs(1));
}

TEST_F(LeaderNotes, ParallelLeadersLeaveTheBaseLine) {
  // Two bad starts come first. A leader level with the base line is refused when parallel is on,
  // and the first point is asked for again; then a leader point equal to the first point brings
  // the message about zero length.
  Run(L"run TLeader\ndlg 1022 click 1194\npt 0,0\npt 1000,0\nexpect 标注第一点\npt 0,0\npt 0,0\n"
      L"pt 1000,1000\npt "
      L"3000,1000\n"
      L"pt 500,800\nenter\nenter");
  EXPECT_TRUE(HasPrinted(L"引线长度为0，无法绘制，请重新给出引线长度"));
  TADSGePointList vertexes;
  EntitiesOf<TDbSymbMultiLeader>().at(0)->GetLeaderVertexes(vertexes);
  // The line through (500,800) meets the base line at (700,1000), and going back by the first
  // leader's (1000,1000) gives (-300,0).
  EXPECT_LT(vertexes[1].Distance(TADSGePoint3d(-300, 0, 0)), 1e-6);  // as long as the first one
}

TEST_F(LeaderNotes, TheKeywordAChangesTheArrow) {
  Run(L"run TLeader\ndlg 1022 choose 1034 \"十字\"\npt 0,0\ntext A\npt 1000,1000\n"
      L"dlg 1022 type 1032 \"a\" type 1053 \"6\"\npt 3000,1000\npt 500,0\nenter\nenter");
  const auto* const note = EntitiesOf<TDbSymbMultiLeader>().at(0);
  // The cross was chosen, and the keyword moves on to the next style in the list.
  EXPECT_EQ(note->GetArrow(), TDbSymbMultiLeader::kShortSlash);
  // The two ends are a full arrow size apart: 6 on paper is 600 in the drawing at a scale of 100.
  EXPECT_NEAR(note->m_ptTick1.Distance(note->m_ptTick2), 600, 1e-6);
}

TEST_F(LeaderNotes, AreEditedInTheirDialog) {
  // The size "abc" is no number, so the note keeps its own, which the editing dialog then shows as
  // 3.0.
  Run(L"run TLeader\ndlg 1022 type 1032 \"a\" type 1053 \"abc\"\npt 0,0\npt 1000,1000\npt "
      L"3000,1000\nenter\nenter");
  Run(L"edit L\ndlg 1040 expect 1032 \"a\" expect 1053 \"3.0\" type 1032 \"b\" choose 1034 \"短斜线\" click "
      L"1");
  EXPECT_THAT(Texts(), ElementsAre(L"b/"));
  // Button 2 is Cancel: the typed "c" must not reach the note.
  Run(L"edit L\ndlg 1040 type 1032 \"c\" click 2");
  EXPECT_THAT(Texts(), ElementsAre(L"b/"));
  Run(L"edit L\ndlg 1040 type 1032 \"d\" click 1076\npt 500,0\npt 700,0\nenter");
  // The click on the add button ends the dialog without OK, yet the text typed before it is saved.
  EXPECT_THAT(Texts(), ElementsAre(L"d/"));
  EXPECT_EQ(Vertexes(), 3);
  // The first rectangle covers the points at x 0, 500 and 700 and is refused as a whole. The
  // second covers 0 and 500, so only 700 is left.
  Run(L"edit L\ndlg 1040 click 1403\npt -100,-100\npt 900,100\npt -100,-100\npt 600,100\nesc");
  EXPECT_TRUE(HasPrinted(L"引出标注的标注点不能全部删除，请重新选择！"));
  EXPECT_EQ(Vertexes(), 1);
  const auto* const note = EntitiesOf<TDbSymbMultiLeader>().at(0);
  // The middle of the tick has moved to the vertex that is now first.
  EXPECT_LT(((note->m_ptTick1 + note->m_ptTick2) / 2).Distance(TADSGePoint3d(700, 0, 0)), 1e-6);
}

TEST_F(LeaderNotes, OldOnesSayNothingAboutTheNext) {
  const CString placed = L"\npt 0,0\npt 0,900\npt 900,900\nenter\nenter\n";
  // The second run chooses the dot and ends without a note. Editing the old note then puts its
  // arrow into the shared settings, so the third run gets the dot only if it reads the file again.
  Run(L"run TLeader\ndlg 1022 choose 1034 \"箭头\"" + placed +
      L"run TLeader\ndlg 1022 choose 1034 \"点\"\nesc\n" + L"edit L\ndlg 1040 click 1\nrun TLeader" + placed);
  EXPECT_EQ(EntitiesOf<TDbSymbMultiLeader>().at(0)->GetArrow(), TDbSymbMultiLeader::kArrow);
  EXPECT_EQ(EntitiesOf<TDbSymbMultiLeader>().at(1)->GetArrow(), TDbSymbMultiLeader::kDot);
}

TEST_F(LeaderNotes, GoByTheFirstLeaderThatIsLeft) {
  Run(L"run TLeader\ndlg 1022 choose 1133 off choose 1194 off choose 1115 off\npt 0,0\npt 1000,1000\n"
      L"pt 4000,1000\npt 2000,0\nenter\nesc\nedit L\ndlg 1040 click 1403\npt -100,-100\npt 100,100\nesc\n"
      L"edit L\ndlg 1040 choose 1133 on click 1076\npt 1500,500\nesc");
  TADSGePointList vertexes;
  EntitiesOf<TDbSymbMultiLeader>().at(0)->GetLeaderVertexes(vertexes);
  ASSERT_EQ(vertexes.Length(), 2);
  // The leader that is left runs from (1000,1000) to (2000,0), and (1500,500) lies on it.
  // Projected on the deleted leader from (0,0), the point would have landed at (1000,1000).
  EXPECT_LT(vertexes[1].Distance(TADSGePoint3d(1500, 500, 0)), 1e-6);
}

TEST_F(LeaderNotes, OnALockedLayerOpenNoDialog) {
  Run(L"run TLeader\npt 0,0\npt 1000,1000\npt 3000,1000\nenter\nenter");
  Run(CString(L"run LAYER LO ") + EntitiesOf<TDbSymbMultiLeader>().at(0)->layer() + L" .\nedit L");
  EXPECT_TRUE(HasPrinted(L"该对象所在的图层已锁定，不能编辑。"));
}

TEST_F(LeaderNotes, OtherProductsEditThemByTheirOwnCommand) {
  Run(L"run TLeader\npt 0,0\npt 1000,1000\npt 3000,1000\nenter\nenter");
  const auto id = EntitiesOf<TDbSymbMultiLeader>().at(0)->objectId();
  EXPECT_EQ(EditSymbMultiLeader(AcDbObjectId()), RTERROR);
  g_nProductId = 3;
  EXPECT_EQ(EditSymbMultiLeader(id), 1);
  // The product number is global. A failed EXPECT does not leave the test, so this line is reached
  // and later tests find 7.
  g_nProductId = 7;
}
