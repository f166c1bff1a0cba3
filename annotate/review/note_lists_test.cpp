// Review notes hidden and shown, found in lists beside the drawing, and put on the plan as tables.
#include <gmock/gmock.h>

#include "annotate/frame/selection.h"
#include "annotate/frame/settings_file.h"
#include "annotate/review/cloud_dialog.h"
#include "annotate/review/commands.h"
#include "annotate/review/note_browser.h"
#include "annotate/review/note_fields.h"
#include "platform/kernel/entities/table/sheet.h"
#include "platform/windows/dialogs/dialog_driver.h"
#include "platform/windows/files/ini_file.h"
#include "testing/module_test.h"

using testing::ElementsAre;

// Runs the review note commands from scripts and compares the notes, list rows, cell colours and
// tables that result. SetUp draws the same four notes for each test, side by side, so that the
// windows in the scripts can pick them by place. Visible() reads the notes themselves, Rows() a
// list in a dialog, and TextsOfLastTable() the newest table. Steps within a test build on the
// drawing that the step before has left.
class NoteLists : public ModuleTest {
 protected:
  // Three notes with text blocks, and one in a triangle.
  void SetUp() override {
    ModuleTest::SetUp();
    // The settings are global, so they are reset lest an earlier test change the notes drawn here.
    g_cloud = CloudSettings();
    // The notes differ where the lists are particular: one date has a time, one has dots, one note
    // lacks a specialty, and the last is of kind 0, which keeps it out of the rectangle list.
    AddNote(L"梁高不足", L"2024-05-06 07:08:09", L"建筑", L"甲", 1);
    AddNote(L"门宽改为1000", L"2024.06.01", L"结构", L"乙", 1);
    AddNote(L"增加地漏", L"2023-12-31", L"", L"甲", 1);
    AddNote(L"1", L"", L"", L"", 0);
  }
  void TearDown() override {
    // The browser stays open between commands, so it is closed while the module it works with
    // still stands.
    CloseAnnotationSearchDlg();
    ModuleTest::TearDown();
  }
  // This member hides the free function of the same name, hence the :: in the call at its end.
  // That function adds a copy, so the note made here is freed on return.
  static void AddNote(const wchar_t* text, const wchar_t* time, const wchar_t* trade, const wchar_t* name,
                      int kind) {
    // The count of notes so far gives the place: 0, 10000, 20000 and 30000. Frames are 3000 wide,
    // so a window from -2000 to 5000 meets the first alone.
    const double x = 10000.0 * AllReviewNotes().Length();
    auto note = std::make_unique<TDbSymbModi>();
    note->SetModiPoly(MakeRectPolygon(TADSGePoint3d(x, 0, 0), TADSGePoint3d(x + 3000, 3000, 0)));
    note->SetEditionText(text);
    note->SetTimeText(time);
    note->SetSubjectText(trade);
    note->SetNameText(name);
    note->SetCommentKind(kind);
    ::AddNote(*note);
  }
  static CString Visible() {  // a digit for each note: 0 hidden, 1 without its text, 2 whole
    CString states;
    // An invisible note counts as 0 whether or not its text is switched on.
    for (const auto* const note : EntitiesOf<TDbSymbModi>())
      states += note->visibility() == AcDb::kInvisible ? L"0" : note->GetIsShowEdition() ? L"2" : L"1";
    return states;
  }
  static std::vector<CString> Rows(int dialog, int list) {
    std::vector<CString> rows = ReadControl(FindDialog(dialog), list).items;
    // Bars in place of tabs make empty cells easy to see in the expected rows, as in
    // "2023-12-31||甲".
    for (CString& row : rows) row.Replace(L"\t", L"|");
    return rows;
  }
  static std::vector<CString> TextsOfLastTable() {
    // Needs at least one table in the drawing, as back() of an empty vector is undefined.
    const TDbSheet& table = *EntitiesOf<TDbSheet>().back();
    std::vector<CString> rows;
    for (int row = 0; row < table.GetRowNum(); row++) {
      CString& texts = rows.emplace_back();
      for (int column = 0; column < table.GetColumnNum(); column++)
        texts += (column ? L"|" : L"") + table(row, column)->GetText();
    }
    return rows;
  }
};

TEST_F(NoteLists, NotesAndTheirTextsAreHiddenAndShown) {
  // The order of the cases matters. Hiding the first note gives 0222, hiding all gives 0000, Esc
  // must leave that alone, and only Enter brings back 2222 for the next command to start from.
  const struct {
    const wchar_t *steps, *states;
  } cases[] = {
      {L"run TSHAnnot\nwindow 5000,5000 -2000,-2000\nenter", L"0222"},
      {L"run TSHAnnot\ntext S", L"0000"},
      {L"run TSHAnnot\nesc", L"0000"},
      {L"run TSHAnnot\nenter", L"2222"},
      {L"run TCloudLineSH\nwindow 5000,5000 -2000,-2000\nwindow 15000,5000 9000,-2000\nenter", L"0022"},
      {L"run TCloudLineSH\nenter", L"2222"},
      {L"run TCloudLineSH\ntext A", L"0000"},
      {L"run TCloudLineSH\nenter", L"2222"},
      {L"run TAnnotateSH\ntext A", L"1111"},
      {L"run TAnnotateSH\nexpect 隐藏批注\ntext Q\nwindow 5000,5000 -2000,-2000\nenter", L"2111"},
      {L"run TAnnotateSH\nexpect 显示批注\ntext Q\nesc", L"2111"},
      {L"run TAnnotateSH\nenter", L"2222"}};
  for (const auto& step : cases) {
    Run(step.steps);
    EXPECT_EQ(Visible(), step.states) << step.steps;
  }
}

TEST_F(NoteLists, ASmallListShowsAndHidesThem) {
  Run(L"run TSearchAnnot\ndlg 57201 choose 52202 \"2\" click 1500");
  // The second row stays selected throughout, so the single items change the second digit and the
  // items for all change every digit.
  for (const auto& [item, states] : {std::pair{L"隐藏", L"2022"},
                                     {L"显示", L"2222"},
                                     {L"全部隐藏", L"0000"},
                                     {L"全部显示", L"2222"},
                                     {L"隐藏", L"2022"}}) {
    Run(Formatted(L"dlg 57201 right 52202 40,50\ndlg menu choose \"%s\"", item));
    EXPECT_EQ(Visible(), states) << item;
  }
  // The last step hid the second note again, so its row alone reads 隐藏.
  EXPECT_THAT(Rows(57201, 52202),
              ElementsAre(L"1|梁高不足|显示", L"2|门宽改为1000|隐藏", L"3|增加地漏|显示", L"4|1|显示"));
  // U takes back that last hiding, which turns 2022 into 2222.
  Run(L"run U\ndlg 57201 key enter key home close");  // Enter leaves it open
  EXPECT_EQ(Visible(), L"2222");
  // Locks the layer of the first note, then tries to hide that note from the menu.
  Run(CString(L"run LAYER LO ") + EntitiesOf<TDbSymbModi>()[0]->layer() +
      L" .\nrun TSearchAnnot\ndlg 57201 click 52202 40,30 right 52202 40,30\ndlg menu choose \"隐藏\"");
  EXPECT_EQ(Rows(57201, 52202)[0], L"1|梁高不足|显示");  // it cannot be changed
  Run(L"dlg 57201 close");
}

TEST_F(NoteLists, TheBrowserSortsAndFilters) {
  // The heading of the dates sorts; Enter in the list leaves the browser open.
  Run(L"run TAnnotationSearch\ndlg 6393 click 6404 click 6415 380,10 click 6415 30,30 key enter");
  // Newest first, although the dates use different signs: they are compared by SplitDate's parts.
  // The note of kind 0 does not appear.
  EXPECT_THAT(Rows(6393, 6415), ElementsAre(L"1|门宽改为1000|2024.06.01|结构|乙",
                                            L"2|梁高不足|2024-05-06|建筑|甲", L"3|增加地漏|2023-12-31||甲"));
  // The year admits the first two notes and 甲 the first and the third, so only the first passes
  // both.
  Run(L"dlg 6393 choose 6403 \"2024年\" on choose 6403 \"甲\" on");
  EXPECT_THAT(Rows(6393, 6415), ElementsAre(L"1|梁高不足|2024-05-06|建筑|甲"));
  // June is still ticked, so the date filter is not empty and admits only the note by 乙, which the
  // annotator filter turns away. Nothing is left to show.
  Run(L"dlg 6393 choose 6403 \"05月\" off expect 6413 \"未找到云线！\" expect 6394 disabled");
}

TEST_F(NoteLists, BothListsGoToTheLayoutOfANote) {
  for (const wchar_t* const steps : {L"run TAnnotationSearch\ndlg 6393 click 6415 60,45",
                                     L"run TSearchAnnot\ndlg 57201 choose 52202 \"2\" click 1500 close"}) {
    // Starts from a paper layout, since the jump to the model would otherwise prove nothing.
    Run(CString(L"run LAYOUT S 布局1\n") + steps);
    EXPECT_EQ(GetTextVariable(L"CTAB"), CString(L"Model")) << steps;
  }
}

TEST_F(NoteLists, TheBrowserOpensWhereItCanBeSeen) {
  const auto store = [](const wchar_t* key, const wchar_t* number) {
    WritePrivateProfileStringW(L"AnnotationSearchDlg", key, number, GetDlgDefaultDataIniPath());
  };
  // A place far to the right of any usual screen; it is stored before the browser opens and must
  // not be taken over as it is.
  store(L"RectMainL", L"90000");
  store(L"RectMainR", L"90700");
  store(L"RectMainT", L"100");
  store(L"RectMainB", L"500");
  Run(L"run TAnnotationSearch");
  CRect window;
  FindDialog(6393)->GetWindowRect(window);
  EXPECT_EQ(window.left, 0);
}

TEST_F(NoteLists, TheBrowserTellsWhatHasChanged) {
  // The browser opens first, so its rows are older than the changes: the first note is erased and
  // the second hidden behind its back.
  Run(L"run TAnnotationSearch\nrun ERASE\nwindow 5000,5000 -2000,-2000\nenter\nrun TSHAnnot\nwindow "
      L"15000,5000 9000,-2000\nenter");
  // Three notes are left after the erasing, and the middle one is the third of those drawn.
  ObjectGuard<TDbSymbModi>(AllReviewNotes()[1], AcDb::kForWrite)->SetNameText(L"丙");
  Run(L"dlg 6393 click 6413 choose 6415 \"1\"");
  EXPECT_EQ(ReadControl(FindDialog(6393), 6415).selected, -1);  // gone: cannot be chosen
  // The erased note keeps its row until the refresh, in the text colour for vanished notes.
  EXPECT_EQ(ReadColours(FindDialog(6393), 6415, 0, 1).first, RGB(99, 100, 102));
  for (int column = 0; column < 5; column++)  // the name alone
    EXPECT_EQ(ReadColours(FindDialog(6393), 6415, 2, column).first == RGB(231, 27, 100), column == 4)
        << column;
  Run(L"dlg 6393 click 6411");
  // The refresh drops the erased note, and the one of kind 0 belongs to another form.
  EXPECT_THAT(Rows(6393, 6415), testing::SizeIs(2));
  // The second note has moved up to row 0. Its hidden state comes from the shown snapshot, so the
  // grey ground appears only now.
  EXPECT_EQ(ReadColours(FindDialog(6393), 6415, 0, 1).second, RGB(192, 192, 192));  // hidden
  // A range holds what its windows cross.
  Run(L"dlg 6393 click 6409\npt 19000,-1000\npt 24000,4000\nenter");
  // The window from 19000 to 24000 meets only the note at 20000. Its row is numbered from 1 again
  // and has the changed name.
  EXPECT_THAT(Rows(6393, 6415), ElementsAre(L"1|增加地漏|2023-12-31||丙"));
}

TEST_F(NoteLists, BecomeTablesOnThePlan) {
  Run(L"run TOutputAnno\ntext S\ndlg 57000 choose 57006 \"3\" click 57003 choose 57006 \"2\" click 57004 "
      L"click "
      L"57005\ntext R\npt 0,0\npt 0,-9000");
  // The rows stand in the order in which they were chosen, 3 before 2, and get new numbers.
  EXPECT_THAT(TextsOfLastTable(),
              ElementsAre(L"序号|内容|日期|作者|所属类别|图号", L"1|增加地漏|2023-12-31|甲||",
                          L"2|门宽改为1000|2024.06.01|乙||"));
  Run(L"run TOutputAnnoEx\ntext A\ndlg 57239 click 57251\npt 0,-9000");
  EXPECT_THAT(TextsOfLastTable(),
              ElementsAre(L"序号|批注内容|日期|专业|批注人", L"1|梁高不足|2024-05-06|建筑|甲",
                          L"2|门宽改为1000|2024.06.01|结构|乙", L"3|增加地漏|2023-12-31||甲"));
  Run(L"run TOutputAnnoEx\ntext A\ndlg 57239 choose 57244 off choose 57240 \"2\" click 57248 click 57251\npt "
      L"0,-9000");
  // The date column is switched off, and the second note has been moved ahead of the first.
  EXPECT_THAT(TextsOfLastTable(), ElementsAre(L"序号|批注内容|专业|批注人", L"1|门宽改为1000|结构|乙",
                                              L"2|梁高不足|建筑|甲", L"3|增加地漏||甲"));
  // Notes on hidden layers are not given away.
  Run(L"run LAYER M OLD S 0 .");
  ObjectGuard<AcDbEntity>(AllReviewNotes()[0], AcDb::kForWrite)->setLayer(L"OLD");
  // OLD can be frozen because layer 0 was made current before; the current layer cannot be.
  Run(L"run LAYER F OLD .\nrun TOutputAnnoEx\ntext A\ndlg 57239 click 57251\npt 0,-9000");
  // The heading and two of the three notes.
  EXPECT_EQ(TextsOfLastTable().size(), 3u);
  // Brings the first note back, on which the row numbers below depend.
  Run(L"run LAYER T OLD .");
  // Long names go on in a second line.
  AddNote(L"改", L"", L"", L"administrator", 1);
  Run(L"run TOutputAnnoEx\ntext A\ndlg 57239 click 57251\npt 0,-9000");
  // Row 0 is the heading and rows 1 to 3 are the earlier notes, so row 4 holds the long name and
  // row 3 a short one to measure it by.
  EXPECT_GT(EntitiesOf<TDbSheet>().back()->GetRowHeight(4, kPaper),
            EntitiesOf<TDbSheet>().back()->GetRowHeight(3, kPaper));
  Run(L"run LAYOUT N A\nrun TOutputAnno\ntext S\ndlg 57000 click 57005\npt 10,200");
  EXPECT_EQ(EntitiesOf<TDbSheet>().back()->GetPScale(), 1);
  // Counted beforehand, to show that Esc at the insertion point leaves no table behind.
  const size_t tables = EntitiesOf<TDbSheet>().size();
  Run(L"run TOutputAnnoEx\ntext A\ndlg 57239 click 57251\nesc");
  EXPECT_EQ(EntitiesOf<TDbSheet>().size(), tables);
}
