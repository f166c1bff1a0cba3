// Single-line texts: placed with their dialog beside the drag, and edited.
#include <gmock/gmock.h>

#include "annotate/frame/system_variables.h"
#include "annotate/text/entry/commands.h"
#include "annotate/text/entry/single_line_dialog.h"
#include "annotate/text/entry/text_jig.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/registration.h"
#include "platform/kernel/services/styles.h"
#include "platform/windows/dialogs/dialog_driver.h"
#include "platform/windows/files/file_calls.h"
#include "platform/windows/files/text_file.h"
#include "testing/module_test.h"

using testing::ElementsAre;

// Tests that play scripts of input against two single-line text commands and then look at the
// texts left in the drawing. A script starts a command, works its dialog by control numbers (1005
// for TText, 1236 for TTextNew) and gives points in between. Both commands carry values from one
// run to the next, so the fixture resets them and forgets the boxes shown before each test. Runs
// within one test share the drawing and the remembered values, and several tests depend on that.
class SingleLineTexts : public ModuleTest {
 protected:
  void SetUp() override {
    ModuleTest::SetUp();
    g_singleLine = {};
    g_singleLineNew = {};
    ForgetShownBoxes();
  }
  // Copies the strings in the order in which EntitiesOf yields the entities; ElementsAre compares
  // that order too.
  static std::vector<CString> Texts() {
    std::vector<CString> texts;
    for (const auto* text : EntitiesOf<TDbText>()) texts.push_back(text->GetText());
    return texts;
  }
  // Needs at least one text in the drawing, since back() of an empty list is undefined.
  static const TDbText& Last() { return *EntitiesOf<TDbText>().back(); }
};

TEST_F(SingleLineTexts, TakeWhatTheDialogSaysAtTheClick) {
  // "A" is typed while the pointer only moves, so it is never placed. Enter in the dialog places
  // nothing either: the click and the two points make three texts, B, C and C.
  Run(L"run TText\ndlg 1005 expect 1048 \"岱衡单行文字输入\" type 1048 \"A\"\nmove 500,500\n"
      L"dlg 1005 type 1048 \"B\" type 1053 \"30\" type 1052 \"5\"\nclick 1000,2000\n"
      L"dlg 1005 click 1041 choose 1050 \"正中 （MC）\" type 1048 \"C\" key enter\npt 0,0\npt 5,5\nesc");
  EXPECT_THAT(Texts(), ElementsAre(L"B", L"C", L"C"));
  const auto texts = EntitiesOf<TDbText>();
  EXPECT_EQ(texts[0]->GetLocation(), TADSGePoint3d(1000, 2000, 0));
  EXPECT_EQ(texts[0]->GetHeight(kPaper), 5);
  // The 30 typed in the dialog counts as degrees, the entity holds radians: 30 / 57.29578 =
  // 0.5236.
  EXPECT_NEAR(texts[0]->GetRotation(), 0.5236, 1e-4);
  // The alignment chosen after the click holds for later texts only; the one already placed keeps
  // kBL.
  EXPECT_EQ(texts[0]->GetAlignment(), ZYGiExplodeDrawBase::kBL);
  EXPECT_EQ(texts[1]->GetAlignment(), ZYGiExplodeDrawBase::kMC);
  EXPECT_TRUE(texts[1]->IsMask());
  EXPECT_STREQ(texts[1]->layer(), L"PUB_TEXT");
}

TEST_F(SingleLineTexts, EachWayOutEndsTheCommand) {
  for (const wchar_t* end :
       {L"esc", L"enter", L"dlg 1005 close", L"dlg 1005 key esc", L"dlg 1005 click 1091\npt 1,1"}) {
    Run(CString(L"run TText\n") + end);
    EXPECT_EQ(GetCurCommand(), L"");
    EXPECT_FALSE(FindDialog(1005));
  }
  // Of the five ways out only the last gives a point, so five runs leave one text. Button 1091
  // makes that placing the last one.
  EXPECT_THAT(Texts(), ElementsAre(L"岱衡单行文字输入"));
}

TEST_F(SingleLineTexts, PicksAreMadeBetweenTwoDrags) {
  // The prompt offers 350 for a height of 3.5 on paper, so the scale is 100 and the answer 700
  // comes back as 7.0. Esc or Enter at an inner prompt ends that question only: the drag goes on
  // with the old values, and the second text equals the first.
  Run(L"run TEXT 1000,1000 100 0 墙体\n"
      L"run TText\ndlg 1005 type 1048 \"ab\" click 1027\nexpect 字高<350.0000>:\ntext 700\nexpect "
      L"请点取插入位置\n"
      L"dlg 1005 expect 1052 \"7.0\" click 1080\nexpect 文字转角<0>:\ntext 90\nexpect 请点取插入位置\n"
      L"dlg 1005 click 32802\npick 1020,1050\ndlg 1005 click 32780\npt 0,0\n"
      L"dlg 1005 click 1027\nesc\nexpect 请点取插入位置\ndlg 1005 click 1080\nenter\ndlg 1005 click "
      L"32802\nesc\npt 1,1\nesc");
  // "ab" is typed, the picked text is added behind it, then the sign of button 32780. The picked
  // TEXT itself is no TDbText and is not listed.
  EXPECT_THAT(Texts(), ElementsAre(L"ab墙体%%c", L"ab墙体%%c"));
  EXPECT_EQ(Last().GetHeight(kPaper), 7);
  EXPECT_NEAR(Last().GetRotation(), 1.5708, 1e-4);
}

TEST_F(SingleLineTexts, ABadHeightLosesNothingElse) {
  // The height 0 is refused and the field returns to 3.5, yet the "A" typed along with it is
  // placed.
  Run(L"run TText\ndlg 1005 type 1052 \"0\" type 1048 \"A\" type 1053 \"x\"\nclick 1,1\n"
      L"dlg 1005 expect 1052 \"3.5\"\nesc");
  EXPECT_THAT(Texts(), ElementsAre(L"A"));
  EXPECT_EQ(Last().GetHeight(kPaper), 3.5);
  // The first OK meets -2, puts 3.5 back and leaves the dialog open; only the second OK closes it.
  Run(L"edit L\ndlg 1005 type 1048 \"B\" type 1052 \"-2\" click 1 expect 1052 \"3.5\" click 1");
  EXPECT_THAT(Texts(), ElementsAre(L"B"));
  // Only OK asks for the height: a button still works at the caret.
  Run(L"edit L\ndlg 1005 type 1052 \"0\" type 1048 \"abcd\" key home click 32774 click 1");
  // The Home key put the caret before "abcd", so the sign lands in front and not at the end.
  EXPECT_THAT(Texts(), ElementsAre(L"%%dabcd"));
}

TEST_F(SingleLineTexts, TheTenLatestComeBack) {
  CString steps = L"run TText\n";
  for (const wchar_t* text : {L"1", L"2", L"3", L"4", L"5", L"6", L"7", L"8", L"9", L"10", L"11", L"5", L""})
    steps += CString(L"dlg 1005 type 1048 \"") + text + L"\"\npt 0,0\n";
  // With characters that the code page lacks, and too long for the file.
  for (const CString& text : {CString(L"⑪轴 Ø20"), CString(std::wstring(130, L'长'))})
    steps += L"dlg 1005 type 1048 \"" + text + L"\"\npt 0,0\n";
  Run(steps + L"esc");
  // Newest first and each text once: the second "5" moves up instead of appearing twice. That
  // leaves twelve candidates for ten places, so "1" and "2" drop out. The empty text and the one
  // of 130 signs are not kept.
  EXPECT_THAT(ReadTextLines(HistoryFolder() + L"text.his"),
              ElementsAre(L"⑪轴 Ø20", L"5", L"11", L"10", L"9", L"8", L"7", L"6", L"4", L"3"));
  // The dialog opens with the newest text of the history, though a longer one was placed after it.
  Run(L"run TText\ndlg 1005 expect 1048 \"⑪轴 Ø20\" choose 1048 \"9\"\npt 0,0\nesc");
  EXPECT_EQ(Texts().back(), L"9");
}

TEST_F(SingleLineTexts, KeepWhatAnEditDoesNotTouch) {
  Run(L"run UCS Z 15\nrun TText\ndlg 1005 type 1048 \"旧\" type 1053 \"7.5\" type 1052 \"2.25\"\npt "
      L"100,0\nesc");
  const double rotation = Last().GetRotation();
  // The typed angle counts from the X axis of the current UCS: 15 + 7.5 = 22.5 degrees in the
  // world.
  EXPECT_NEAR(rotation, 22.5 / 57.29578, 1e-6);
  Run(L"run UCS W\nedit L\ndlg 1005 expect 1048 \"旧\" type 1048 \"新\" click 1");
  EXPECT_EQ(Last().GetText(), L"新");
  // The edit ran in another UCS than the placing and touched only the words. The narrow tolerance
  // would reveal an angle that had been rounded or turned by the change of UCS.
  EXPECT_NEAR(Last().GetRotation(), rotation, 1e-9);
  EXPECT_EQ(Last().GetHeight(kPaper), 2.25);
  // The first edit sets the angle to 0. The second is left by Cancel, so its "x" must not reach
  // the text.
  Run(L"edit L\ndlg 1005 type 1053 \"0\" click 1\nedit L\ndlg 1005 type 1048 \"x\" click 2");
  EXPECT_EQ(Last().GetText(), L"新");
  EXPECT_EQ(Last().GetRotation(), 0);
  EXPECT_EQ(EditText(AcDbObjectId()), RTERROR);
}

TEST_F(SingleLineTexts, AreEditedAtTheirScaleAndLeaveTheNextAlone) {
  Run(L"set PRINTSCALE 20\nrun TText\ndlg 1005 type 1048 \"甲\"\npt 0,0\nesc\nset PRINTSCALE 100\nrun ROTATE "
      L"L . 0,0 "
      L"90\nedit L\ndlg 1005 click 1027\npt 0,500\npt 0,600\ndlg 1005 click 1");
  // The two points lie 600 - 500 = 100 drawn units apart. For this text, made at scale 20, that is
  // 5 on paper; the current scale of 100 must not enter into it.
  EXPECT_EQ(Last().GetHeight(kDrawn), 100);
  // Neither the turned angle nor the picked height of the edited text may become the start values
  // of the next one.
  Run(L"run TText\ndlg 1005 expect 1053 \"0\" expect 1052 \"3.5\"\nesc");
}

// Nobody could see or pick them.
TEST_F(SingleLineTexts, WithoutSignsAreNotThere) {
  // The empty text and the lone blank are dropped at their points, but the command goes on and
  // still takes "A".
  Run(L"run TText\ndlg 1005 type 1048 \"\"\npt 0,0\ndlg 1005 type 1048 \" \"\npt 0,0\n"
      L"dlg 1005 type 1048 \"A\"\npt 0,0\nesc");
  EXPECT_THAT(Texts(), ElementsAre(L"A"));
  // An edit that leaves no signs removes the text from the drawing.
  Run(L"edit L\ndlg 1005 type 1048 \"\" click 1");
  EXPECT_THAT(Texts(), ElementsAre());
}

TEST_F(SingleLineTexts, KeepTheStyleOfAnAttachedDrawing) {
  const CString plan = TempFolder() + L"base.dxf";
  // The new style is made in one drawing, which is then attached to a fresh one. There its name
  // carries the drawing's name in front, "base|窄".
  Run(L"run TText\npt 0,0\nesc\nrun TStyleEx\ndlg 1006 choose 1039 \"_VEK_TEXT\" click 1040\n"
      L"dlg 1004 type 1043 \"窄\" click 1\ndlg 1006 click 1\nrun SAVEAS \"" +
      plan + L"\"\nrun NEW\nrun ATTACH \"" + plan +
      L"\" . 0,0 . .\nrun TTextNew\ndlg 1236 choose 1051 \"base|窄\" type 1048 \"A\"\npt 0,-3000\nesc\n"
      L"edit L\ndlg 1005 expect 1051 \"base|窄\" type 1048 \"B\" click 1");
  EXPECT_EQ(Last().GetText(), L"B");
  // Changing the words must not swap the attached style for one of the drawing's own.
  EXPECT_EQ(VekExport::GetSymbolName(Last().GetStyleId()), L"base|窄");
}

// Where the package serves several trades, the dialog offers their layers.
TEST_F(SingleLineTexts, LieOnTheChosenLayer) {
  // The backtick in the file stands for a blank: the dialog lists this layer as "EQUIP TEXT".
  WriteTextLines(VekGeLib::g_strSysPath + L"layerdef.dat",
                 {L"文字 PUB_TEXT 1 CONTINUOUS - - -", L"文字 EQUIP`TEXT 3 CONTINUOUS - - -"});
  const ScopedIntOverride trades(g_bSpecialtyVer, 1);
  // The second run places nothing; it shows that the chosen layer is remembered.
  Run(L"run TText\ndlg 1005 type 1048 \"A\" choose 52084 \"EQUIP TEXT\"\npt 0,0\npt 0,900\nesc\n"
      L"run TText\ndlg 1005 expect 52084 \"EQUIP TEXT\"\nesc");
  EXPECT_STREQ(Last().layer(), L"EQUIP TEXT");
  Run(L"edit L\ndlg 1005 expect 52084 \"EQUIP TEXT\" choose 52084 \"PUB_TEXT\" click 1");
  EXPECT_STREQ(Last().layer(), L"PUB_TEXT");
}

TEST_F(SingleLineTexts, ADragThatFailsIsNoPlacedText) {
  struct FailingJig : TSimgleRowTextJig {
    using TSimgleRowTextJig::TSimgleRowTextJig;
    // Ends the drag with a status that is no point, keyword, Enter or Esc, so DoIt falls through
    // to its last check and returns RTERROR.
    DragStatus sampler() override { return kModeless; }
  };
  EXPECT_EQ(FailingJig(new TDbText).DoIt(), RTERROR);
  EXPECT_TRUE(Texts().empty());
}

// The dialog of TTextNew.

TEST_F(SingleLineTexts, TheNewDialogKeepsItsOwnTextsAndChoices) {
  // "A" from TText must not appear in the new dialog, which starts empty. "D" is typed but never
  // placed.
  Run(L"run TText\ndlg 1005 type 1048 \"A\" click 1091\npt 0,0\n"
      L"run TTextNew\ndlg 1236 expect 1048 \"\" type 1048 \"B\" choose 1050 \"正中    (MC)\" type 1053 "
      L"\"30\"\n"
      L"pt 1,1\ndlg 1236 type 1048 \"C\" type 1052 \"5\" key enter\npt 2,2\ndlg 1236 type 1048 \"D\" close");
  EXPECT_EQ(GetCurCommand(), L"");
  EXPECT_THAT(Texts(), ElementsAre(L"A", L"B", L"C"));
  EXPECT_EQ(Last().GetHeight(kPaper), 5);
  EXPECT_NEAR(Last().GetRotation(), 0.5236, 1e-4);
  EXPECT_EQ(Last().GetAlignment(), ZYGiExplodeDrawBase::kMC);
  // Each command has a history file of its own, and only placed texts enter it, so "D" is missing
  // here.
  EXPECT_THAT(ReadTextLines(HistoryFolder() + L"textnew.his"), ElementsAre(L"C", L"B"));
  EXPECT_THAT(ReadTextLines(HistoryFolder() + L"text.his"), ElementsAre(L"A"));
  // The fields, unlike the history, do bring back the "D" that was typed last.
  Run(L"run TTextNew\ndlg 1236 expect 1048 \"D\" expect 1053 \"30\" expect 1052 \"5\"\nesc");
}

TEST_F(SingleLineTexts, TheNewDialogRefusesWhatIsNoNumber) {
  // The click on 1048 leaves the number field, and the check follows. "1-2" and "05" each raise a
  // box, and the field returns to its last good value.
  Run(L"run TTextNew\ndlg 1236 type 1053 \"-12.5\" click 1048 type 1053 \"1-2\" click 1048\nbox 1\n"
      L"dlg 1236 expect 1053 \"-12.5\" type 1052 \"05\" click 1048\nbox 1\ndlg 1236 expect 1052 "
      L"\"3.5\"\nesc");
}

// A word goes behind the text, and the drag shows it at once.
TEST_F(SingleLineTexts, TakeWordsOfTheLibrary) {
  Run(L"run TTextNew\ndlg 1236 type 1048 \"ab\" click 32888 keys \"c\" choose 1101 \"墙体\" double 1090 "
      L"5,5\npt 0,0\nesc");
  ASSERT_EQ(Texts().size(), 1u);
  // The signs of the word itself are not fixed here, only that something follows "abc".
  EXPECT_EQ(Last().GetText().Left(3), L"abc");
  EXPECT_GT(Last().GetText().GetLength(), 3);
  EXPECT_EQ(ReadTextLines(HistoryFolder() + L"textnew.his").at(0), Last().GetText());
}

TEST_F(SingleLineTexts, TakeTextsInsideBlocksAndKeepTheirPanels) {
  // The text lies two blocks deep: moved by 0,300 and then by 3000,3000 it starts at 3000,3300, so
  // the pick at 3020,3350 falls on it.
  Run(L"run TEXT 0,0 100 0 内\nrun BLOCK INNER 0,0 L .\nrun INSERT INNER 0,300 . .\n"
      L"run BLOCK OUTER 0,0 L .\nrun INSERT OUTER 3000,3000 . .\n"
      L"run TTextNew\ndlg 1236 type 1048 \"ab\" click 32886\ntext Q\npick 3020,3350\nenter\npick 3020,3350\n"
      L"expect 请点取插入位置\ndlg 1236 expect 1048 \"ab内\" click 32882 expect 1048 \"ab内%%c\"\npt "
      L"0,0\nesc");
  EXPECT_THAT(Texts(), ElementsAre(L"ab内%%c"));
  // The panel and the toolbars stay as the user left them.
  Run(L"run TTextNew\ndlg 1236 expect 1090 hidden click 32888 expect 1090 visible click 1434\nesc\n"
      L"run TTextNew\ndlg 1236 expect 1090 visible expect 1441 visible click 1444 expect 1090 hidden click "
      L"1441 "
      L"expect 1441 hidden expect 32876 visible\nesc");
}
