// Design notes: their lines, and the dialog that composes them.
#include <gmock/gmock.h>

#include <fstream>

#include "annotate/wordlib/notes/note_lines.h"
#include "platform/kernel/entities/text/text.h"
#include "platform/windows/dialogs/dialog_driver.h"
#include "platform/windows/files/paths.h"
#include "testing/module_test.h"

using testing::ElementsAre;
using testing::HasSubstr;

// Each case gives a numbering, a zero-based index, the number expected there and the blanks in
// front of it. The number is asked for directly and then sought in a composed note, so
// NumberOfLine and ComposeNote must agree. Numberings 3 and 4 run out: index 9 still gives ⑩ and
// index 19 二十, but 10 and 20 give an empty number, behind which just one blank is left.
TEST(NoteLines, AreNumberedInNineWays) {
  const struct {
    int numbering, index;
    const wchar_t *number, *pad;
  } cases[] = {{0, 8, L"9.", L" "},    {0, 9, L"10.", L""},      {1, 0, L"(1).", L" "},
               {2, 11, L"12).", L""},  {3, 9, L"⑩.", L" "},      {3, 10, L"", L" "},
               {4, 9, L"十、", L"  "}, {4, 10, L"十一、", L" "}, {4, 19, L"二十、", L" "},
               {4, 20, L"", L" "},     {5, 9, L"㈩、", L"  "},   {6, 25, L"Z.", L" "},
               {7, 1, L"b.", L" "},    {8, 0, L"", L" "}};
  for (const auto& each : cases) {
    EXPECT_EQ(NumberOfLine(each.numbering, each.index), each.number);
    // Index 11 needs twelve lines, the last of which has the number in question.
    NoteLines lines(each.index + 1);
    // The lines are empty, so the last one is just blanks, number and line break. Comparing the
    // tail of the note leaves the numbers before it out of the case.
    const CString note = ComposeNote(kNoTitle, lines, each.numbering),
                  last = CString(each.pad) + each.number + L"\r\n";
    EXPECT_EQ(note.Right(last.GetLength()), last) << each.numbering << " " << each.index;
  }
  EXPECT_EQ(ComposeNote(L"说明：", {L"a", L"b"}, 0), L"说明：\r\n 1.a\r\n 2.b\r\n");
  // An empty note matters beyond this test, as TWriteIns places nothing when it gets one.
  EXPECT_EQ(ComposeNote(kNoTitle, {}, 0), L"");
}

// Each function changes the lines in place and returns the selection that belongs to the new
// order. Inserting selects the new lines: x before b and d of abcde gives axbcxde, so 1 and 4.
// Without a selection x goes to the end, at 5. Deleting b and d selects a and c, the lines before
// them, while nothing stands before a deleted head. Moving leaves lines at the edge where they
// are: 0, 1 and 3 moved up become 0, 1 and 2.
TEST(NoteLines, FollowTheirSelection) {
  const auto joined = [](const NoteLines& lines) {
    CString all;
    for (const auto& line : lines) all += line;
    return all;
  };
  const NoteLines five = {L"a", L"b", L"c", L"d", L"e"};
  const struct {
    // Lambdas without captures turn into this plain pointer, and DeleteLines fits it as it is.
    LineSelection (*work)(NoteLines& lines, const LineSelection& selected);
    LineSelection before;
    const wchar_t* lines;
    LineSelection after;
  } cases[] = {{[](auto& lines, auto& selected) { return InsertLines(lines, selected, L"x", false); },
                {1, 3},
                L"axbcxde",
                {1, 4}},
               {[](auto& lines, auto& selected) { return InsertLines(lines, selected, L"x", true); },
                {1, 3},
                L"abxcdxe",
                {2, 5}},
               {[](auto& lines, auto& selected) { return InsertLines(lines, selected, L"x", false); },
                {},
                L"abcdex",
                {5}},
               {DeleteLines, {0, 1}, L"cde", {}},
               {DeleteLines, {1, 3}, L"ace", {0, 1}},
               {[](auto& lines, auto& selected) { return MoveLines(lines, selected, true); },
                {0, 1, 3},
                L"abdce",
                {0, 1, 2}},
               {[](auto& lines, auto& selected) { return MoveLines(lines, selected, false); },
                {0, 4},
                L"bacde",
                {1, 4}}};
  for (const auto& each : cases) {
    // A fresh copy for each case, since the work changes the lines it is given.
    NoteLines lines = five;
    EXPECT_EQ(each.work(lines, each.before), each.after) << each.lines;
    EXPECT_EQ(joined(lines), each.lines);
  }
}

class WrittenNotes : public ModuleTest {
 protected:
  void SetUp() override {
    ModuleTest::SetUp();
    // Tests here count the boxes or look at the first one, so those of earlier tests must be gone.
    ForgetShownBoxes();
  }
  // Takes the last text found as the one placed last. There must be at least one.
  static CString Last() { return EntitiesOf<TDbMText>().back()->GetText(); }
};

// The text 甲 is selected once it was added, so 乙, inserted by 1475, comes to stand before it. The
// later runs change what the first one left in the dialog, which makes their order part of the
// test.
TEST_F(WrittenNotes, AreComposedAndPlaced) {
  Run(L"run UCS Z 30\nrun TWriteIns\ndlg 1289 type 1187 \"屋面说明\" type 1023 \"甲\" click 1084 keys \"乙\" "
      L"click 1475 "
      L"choose 1052 \"5.0\" click 1\npt 1000,1000");
  const auto* const note = EntitiesOf<TDbMText>().at(0);
  EXPECT_EQ(note->GetText(), L"屋面说明\r\n 1.乙\r\n 2.甲\r\n");
  EXPECT_EQ(note->GetHeight(kPaper), 5);
  EXPECT_EQ(note->GetLineSpace(kPaper), 2);
  // The note follows the user coordinate system, which was turned by 30 degrees, or pi / 6.
  EXPECT_NEAR(note->GetRotation(), M_PI / 6, 1e-9);
  // Lines, title and settings are offered again, also after Esc at the corner.
  Run(L"run TWriteIns\ndlg 1289 expect 1187 \"屋面说明\" expect 1052 \"5.0\" choose 1478 \"A.B.C...\" click "
      L"1\nesc\n"
      L"run TWriteIns\ndlg 1289 choose 1187 \"(无)\" click 1\npt 0,0");
  EXPECT_EQ(Last(), L" A.乙\r\n B.甲\r\n");
  Run(L"run TWriteIns\ndlg 1289 choose 1015 \"A.乙\" click 1476 choose 1015 \"A.甲\" type 1023 \"丙\" click "
      L"5082 choose 1478 "
      L"\"(无)\" click 1\npt 0,0");
  // With A.乙 deleted, 甲 moves up and is called A.甲, the name by which the script chooses it. 丙
  // then replaces it.
  EXPECT_EQ(Last(), L" 丙\r\n");
  Run(L"run TWriteIns\ndlg 1289 choose 1015 \"丙\" click 1476 click 1");
  // Neither title nor lines are left, so OK places nothing. The three texts are those checked
  // above; the run that ended with Esc at the corner added none.
  EXPECT_EQ(EntitiesOf<TDbMText>().size(), 3u);
}

// Text still in the field at OK becomes a line if it was typed, but not if double clicks fetched
// it from the lines.
TEST_F(WrittenNotes, HoldWhatWasTypedAndNotAdded) {
  Run(L"run TWriteIns\ndlg 1289 choose 1187 \"(无)\" type 1023 \"甲 \" click 1084\n"
      L"dlg 1289 type 1023 \"乙 \" key enter click 1\npt 0,0");
  // 甲 keeps its blank because 1084 took it as it was. 乙 came in without that button and lost its
  // own.
  EXPECT_EQ(Last(), L" 1.甲 \r\n 2.乙\r\n");
  // Nothing that was only brought back, or given up with the dialog.
  Run(L"run TWriteIns\ndlg 1289 double 1015 5,5 type 1023 \"丙\" click 2\n"
      L"run TWriteIns\ndlg 1289 double 1015 5,5 double 1015 5,25 expect 1023 \"甲 乙\" click 1\npt 0,0");
  // The two double clicks join both lines in the field as 甲 乙, and OK leaves the list at two
  // lines.
  EXPECT_EQ(Last(), L" 1.甲 \r\n 2.乙\r\n");
  Run(L"run TWriteIns\ndlg 1289 double 1015 5,25 click 1476 click 1\npt 0,0");
  // The field still shows 乙 after its line is deleted, yet OK doesn't bring it back.
  EXPECT_EQ(Last(), L" 1.甲 \r\n");
  // What was emptied and typed again was typed.
  Run(L"run TWriteIns\ndlg 1289 double 1015 5,5 click 1476 type 1023 \"\" type 1023 \"甲 \" click 1\npt 0,0");
  // Emptying the field ends its tie to the fetched line, so the same text counts as new and is
  // added without its last blank.
  EXPECT_EQ(Last(), L" 1.甲\r\n");
  // Lines outlive the dialog, so one left here would show up in the notes of a later test.
  Run(L"run TWriteIns\ndlg 1289 choose 1015 \"1.甲\" click 1476 click 2");
}

// The keys select ab within xaby, and 1123 puts ^S on both sides of it. The next code, the picked
// 柱 and the typed 梁 follow at the caret, before y. The double-clicked word goes to the end of the
// text instead, and 墙 is typed behind it.
TEST_F(WrittenNotes, TakeCodesWordsAndTexts) {
  // Name and content of the word differ, which shows that a double click takes 砌块, the content.
  std::ofstream(DataFolder() + "/SYS/dict.xml")
      << R"(<岱衡词库><目录 name="墙体"><词条 name="砌体">砌块</词条></目录></岱衡词库>)";
  Run(L"run TEXT 5000,0 700 0 柱\nrun TWriteIns\ndlg 1289 choose 1478 \"(无)\" choose 1187 \"(无)\" type "
      L"1023 \"xaby\" key "
      L"home key right key right shift key right shift click 1123 click 1107 click 1126\npick 5100,300\n"
      L"dlg 1289 click 1087\nbox 1\ndlg 1289 click 1135 keys \"梁\" choose 1101 \"墙体\" double 1090 5,5 "
      L"keys \"墙\"\n"
      L"dlg 1289 expect 1023 \"x^Sab^S%%132柱梁y砌块墙\" click 1084 type 1023 \"新词\" click 1087 key enter "
      L"expect 1023 \"\" click "
      L"1135 click 1\npt 0,0");
  EXPECT_EQ(Last(), L" x^Sab^S%%132柱梁y砌块墙\r\n");
  // The first click on 1087 came while the panel was folded, and a word can be added just while it
  // is open.
  EXPECT_EQ(ShownBoxes().at(0).text, L"请先打开词库!");
  std::ifstream file(DataFolder() + "/SYS/dict.xml");
  // The new word is looked for in the file itself, so it must have been saved by the end of the
  // command.
  EXPECT_THAT(std::string(std::istreambuf_iterator<char>(file), {}), HasSubstr("新词"));
  Run(L"run TWriteIns\ndlg 1289 choose 1015 \"x^Sab^S%%132柱梁y砌块墙\" click 1476 click 2");
}

// A number is checked when its field is left or Enter is pressed. After 05 is refused the field
// shows 200 again. In 1053 a negative number such as -3.5 passes, but 3-5 does not, and 0.0 is
// refused in 1052. That makes three boxes, as the last 0 is given up with the dialog.
TEST_F(WrittenNotes, BadNumbersAreRefused) {
  Run(L"run TWriteIns\ndlg 1289 type 1025 \"05\" click 1023\nbox 1\ndlg 1289 expect 1025 \"200\" type 1053 "
      L"\"3-5\" key "
      L"enter\nbox 1\ndlg 1289 type 1053 \"-3.5\" type 1052 \"0.0\" click 1023\nbox 1\ndlg 1289 type 1053 "
      L"\"0\" click 2");
  EXPECT_EQ(ShownBoxes().size(), 3u);
}

// Hovering chooses 丁, and Delete removes it. While 甲 is being renamed, the pointer over 乙 changes
// nothing, so Enter gives the name 丙 to 甲. Hovering works again afterwards, and 乙 is deleted.
TEST_F(WrittenNotes, TheWordUnderThePointerIsChosenButNotWhileOneIsRenamed) {
  std::ofstream(DataFolder() + "/SYS/dict.xml")
      << R"(<岱衡词库><目录 name="墙体"><词条 name="丁"/><词条 name="甲"/><词条 name="乙"/></目录></岱衡词库>)";
  // So are the keys: its folder, which was clicked before, stays.
  Run(L"run TWriteIns\ndlg 1289 click 1135 choose 1101 \"墙体\" hover 1090 5,5 key delete choose 1090 \"甲\" "
      L"key f2 "
      L"keys \"丙\" hover 1090 5,20 "
      L"key enter hover 1090 5,20 key delete click 1135 click 2");
  std::ifstream file(DataFolder() + "/SYS/dict.xml");
  const std::string library(std::istreambuf_iterator<char>(file), {});
  EXPECT_THAT(library, testing::AllOf(HasSubstr("丙"), testing::Not(HasSubstr("甲")),
                                      testing::Not(HasSubstr("乙")), testing::Not(HasSubstr("丁"))));
}
