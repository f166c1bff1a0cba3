// The grid in a dialog, worked by mouse and keys.
#include "platform/package/grid/grid.h"

#include <gtest/gtest.h>

#include "platform/windows/dialogs/dialog.h"
#include "platform/windows/dialogs/dialog_driver.h"
#include "platform/windows/files/surroundings.h"
#include "testing/dialog_script.h"

namespace {

// Drives a grid inside a real dialog with scripted clicks and keys, then compares its texts, its
// current row and the events it reported. The fixture builds three rows and two columns by code
// before each test. TestGrid writes each question and notice into one string, so a single
// comparison checks both what was called and in which order. A text that passes OnModified gains a
// "!", which tells typed or pasted text from text set by code. Click positions follow from the
// layout: headings to y 20, column 0 from x 18 to 78, column 1 from there.
const char* const kScript = R"(
100 DIALOGEX 0, 0, 200, 150
STYLE WS_POPUP | WS_CAPTION | WS_SYSMENU
CAPTION "测试"
FONT 9, "宋体", 0, 0, 134
BEGIN
  EDITTEXT 10, 8, 130, 60, 12
END
)";

// Writes down what it is asked and told; answers as the test wants.
class TestGrid : public WDGrid {
 public:
  TestGrid() : WDGrid(false, 100) {}
  CString events;
  bool allow = true, refuse = false;

 protected:
  // The comma notes the event first and then returns allow, so a refused question still shows up
  // in events.
  bool Ask(const wchar_t* event) { return events += event, allow; }
  bool OnBeforeInsertRow(int, WDGridRow*&) override { return Ask(L"insert? "); }
  bool OnBeforeDeleteRow() override { return Ask(L"delete? "); }
  bool OnBeforeClip() override { return Ask(L"cut? "); }
  bool OnBeforePaste(long) override { return Ask(L"paste? "); }
  bool OnBeforeInsertCol(int) override { return Ask(L"column? "); }
  // Returning true refuses the text. The "!" goes in through the reference, which shows that the
  // grid stores what the handler leaves there, not what was typed.
  bool OnModified(WDGridCell&, CString& text) override {
    events += L"new:" + text + L" ";
    text += L"!";
    return refuse;
  }
  // Needs two columns at least, as row[1] is range checked and throws otherwise. The "1" marks
  // rows that came through this handler.
  void OnInsertRow(WDGridRow& row) override {
    WDGrid::OnInsertRow(row);
    row[1].SetText(L"1");
    events += L"inserted ";
  }
  void OnDataChanged() override {
    WDGrid::OnDataChanged();
    events += L"changed ";
  }
  void OnCellComboString(WDGridCell& cell, CComboBox& combo) override {
    if (cell.GetCol() == 1)
      for (const auto* text : {L"1", L"2", L"3"}) combo.AddString(text);
  }
};

class GridTest : public testing::Test {
 protected:
  void SetUp() override {
    ASSERT_TRUE(dialog.Create(100));
    dialog.ShowWindow(SW_SHOW);
    grid.AppendCol(L"轴间距", 60);
    grid.AppendCol(L"个数", 52).hasCombo = true;
    ASSERT_TRUE(grid.Create(WS_CHILD | WS_VISIBLE | WS_TABSTOP, CRect(10, 10, 210, 170), &dialog, 1095));
    for (const auto* text : {L"3000", L"2400", L"1800"}) grid.AppendRow()[0].SetText(text);
    grid.SetText(0, 1, L"2");
  }
  // Reads and empties in one step, so each check sees only the events since the last one.
  CString Take() { return std::exchange(grid.events, CString()); }
  CString Texts() {
    CString text;
    grid.GetWindowText(text);
    return text;
  }

  // Members go in reverse order: the grid before its parent dialog, and the resources after both.
  TestResources resources{kScript};
  TestEditor editor;
  CDialog dialog;
  TestGrid grid;
};

// Cells begin below the headings, 20 pixels a row, right of the 18 pixels of the row heads.
TEST_F(GridTest, CellsAreEditedInPlace) {
  EXPECT_EQ(Take(), L"");  // filling by code tells nothing
  // y 30 gives row (30 - 20) / 20 = 0, and x 30 lies in column 0.
  WORK(L"100", L"double 1095 30,30");
  WORK(L"100", L"keys \"3300\"");
  WORK(L"100", L"key enter");
  EXPECT_EQ(Take(), L"new:3300 changed ");
  EXPECT_EQ(grid.GetText(0, 0), L"3300!");
  // Enter has stored the text and moved on one row.
  EXPECT_EQ(grid.GetCur(), 1);
  EXPECT_TRUE(grid.IsModified());

  WORK(L"100", L"keys \"9\"");  // typing begins a new text
  WORK(L"100", L"key esc");
  EXPECT_EQ(Take(), L"");
  EXPECT_EQ(grid.GetText(1, 0), L"2400");

  grid.refuse = true;
  WORK(L"100", L"keys \"9\"");
  WORK(L"100", L"click 10");  // leaving the grid ends the edit
  EXPECT_EQ(Take(), L"new:9 ");
  EXPECT_EQ(grid.GetText(1, 0), L"2400");

  grid.refuse = false;
  grid.BeginEdit(2, 1);
  // The open editor is a child of the grid with id 1; in a column with hasCombo it is a combo box.
  auto* combo = dynamic_cast<CComboBox*>(grid.GetDlgItem(1));
  ASSERT_TRUE(combo);
  EXPECT_EQ(combo->GetCount(), 3);
  grid.GetCol(0).isReadOnly = true;
  grid.EndEdit(true);
  grid.BeginEdit(1, 0);
  EXPECT_FALSE(grid.IsEditing());
}

TEST_F(GridTest, WordsMayBeComposedOnAChosenCell) {
  WORK(L"100", L"click 1095 30,30");
  // The typing place is set by PaintFrame, so the grid must have painted before it is asked.
  grid.UpdateWindow();
  QInputMethodQueryEvent choices(Qt::ImCursorRectangle);
  QCoreApplication::sendEvent(grid.Native()->widget, &choices);
  // The cell spans 18,20 to 78,40; the frame leaves out its right and bottom line, hence 59 by 19.
  EXPECT_EQ(choices.value(Qt::ImCursorRectangle).toRect(), QRect(18, 20, 59, 19));
  SetKeyState(VK_CONTROL, true);  // some end words with Ctrl+Space
  Compose(grid, "走廊");
  SetKeyState(VK_CONTROL, false);
  WORK(L"100", L"key enter");
  EXPECT_EQ(grid.GetText(0, 0), L"走廊!");
}

TEST_F(GridTest, ArrowsStayInTheGrid) {
  WORK(L"100", L"click 1095 30,30");
  // Row 1 first gets "1!"; the way back up and the step right and left return to it, and "3"
  // replaces that text.
  for (const auto* const action : {L"key down", L"keys \"1\"", L"key down", L"keys \"2\"", L"key up",
                                   L"key right", L"key left", L"keys \"3\"", L"key enter"})
    WORK(L"100", action);
  EXPECT_EQ(Texts(), L"3000\t2\n3!\t\n2!\t");
}

TEST_F(GridTest, TabLeadsThroughTheCellsAndOut) {
  const auto press = [](std::initializer_list<const wchar_t*> keys) {
    // A quoted entry is typed as text; others are key names or codes with their modifiers.
    for (const CString key : keys) WORK(L"100", key.Left(1) == L"\"" ? L"keys " + key : L"key " + key);
  };
  grid.AppendCol(L"", 40).isReadOnly = true;
  WORK(L"100", L"click 1095 30,30");
  // Shift+Tab in the first cell stays there, so "1" lands in it. Tab passes over the read-only
  // third column, from "4" in row 0 straight to "2" in row 1.
  press({L"tab shift", L"\"1\"", L"tab", L"\"4\"", L"tab", L"\"2\"", L"tab shift", L"tab", L"tab", L"\"5\"",
         L"enter"});
  EXPECT_EQ(Texts(), L"1!\t4!\t\n2!\t5!\t\n1800\t\t");
  press({L"tab"});
  EXPECT_EQ(grid.GetCur(), -1);  // below the last row
  // Delete has no row to act on here, and a further Tab leaves the grid.
  press({L"delete", L"tab"});
  EXPECT_FALSE(grid.HasKeys());
  // Shift+Tab comes back to the last editable cell, which takes "6". Tab then leads below the last
  // row, where typing "3" makes a new row.
  press({L"tab shift", L"\"6\"", L"tab", L"\"3\"", L"tab", L"\"7\"", L"enter"});
  EXPECT_EQ(Texts(), L"1!\t4!\t\n2!\t5!\t\n1800\t6!\t\n3!\t7!\t");

  grid.Clear();
  CopyText(L"900\n");
  // Pasting into the empty grid makes a row: "1" comes from OnInsertRow, "900!" from OnModified.
  press({L"86 ctrl"});
  EXPECT_EQ(Texts(), L"900!\t1\t");
  grid.SetReadOnly(true);
  press({L"tab shift"});
  EXPECT_FALSE(grid.HasKeys());
}

TEST_F(GridTest, EnterInTheLastRowLeadsOnToANewOne) {
  // x 90 and y 70 hit column 1 of row 2, the last. Enter there goes to column 0 of a new row, so
  // "3600" lands under 1800.
  WORK(L"100", L"click 1095 90,70");
  for (const auto* const word : {L"3", L"3600", L"3900"}) {
    WORK(L"100", CString(L"keys \"") + word + L"\"");
    WORK(L"100", L"key enter");
  }
  EXPECT_EQ(Texts(), L"3000\t2\n2400\t\n1800\t3!\n3600!\t1\n3900!\t1");
}

TEST_F(GridTest, SeveralCellsAreNoTextOfOne) {
  grid.SetCellKeys(true);
  for (const auto* const place : {L"click 1095 90,70", L"key tab"}) {  // then below the last row
    WORK(L"100", place);
    // A tab or a second line makes it several cells, even if they are empty; the single line break
    // that ends "900\r\n" below does not count.
    for (const auto* const copied : {L"1\t2", L"1\n2", L"1\r\n2\r\n", L"1\n\n", L"\t\n"}) {
      CopyText(copied);
      WORK(L"100", L"key 86 ctrl");
    }
  }
  EXPECT_EQ(Take(), L"");
  WORK(L"100", L"click 1095 30,30");
  CopyText(L"900\r\n");
  WORK(L"100", L"key 86 ctrl");
  EXPECT_EQ(Texts(), L"900!\t2\n2400\t\n1800\t");
}

TEST_F(GridTest, EscapeDropsNoChangesOfATable) {
  grid.SetCellKeys(true);
  WORK(L"100", L"click 1095 30,30");
  WORK(L"100", L"keys \"3300\"");
  WORK(L"100", L"key enter");
  // With cell keys on, Escape leaves the dialog open while the table is modified; once that mark
  // is gone it closes.
  WORK(L"100", L"key esc");
  EXPECT_TRUE(dialog.IsWindowVisible());
  grid.SetModified(false);
  WORK(L"100", L"key esc");
  EXPECT_FALSE(dialog.IsWindowVisible());

  dialog.ShowWindow(SW_SHOW);
  grid.SetCellKeys(false);
  grid.SetModified(true);
  grid.SetFocus();
  WORK(L"100", L"key esc");
  EXPECT_FALSE(dialog.IsWindowVisible());
}

TEST_F(GridTest, RowsComeAndGoByKeysAndMenu) {
  WORK(L"100", L"click 1095 30,50");
  WORK(L"100", L"key insert");
  EXPECT_EQ(Take(), L"insert? inserted changed ");
  EXPECT_EQ(Texts(), L"3000\t2\n\t1\n2400\t\n1800\t");
  WORK(L"100", L"key delete");
  EXPECT_EQ(Take(), L"delete? changed ");
  EXPECT_EQ(Texts(), L"3000\t2\n2400\t\n1800\t");

  WORK(L"100", L"click 1095 30,30");
  WORK(L"100", L"key 88 ctrl");  // cut
  WORK(L"100", L"click 1095 30,50");
  WORK(L"100", L"key 86 ctrl");
  EXPECT_EQ(Take(), L"cut? changed paste? changed ");
  // After the cut, y 50 is the row with 1800, and the cut row goes in before it. Pasting asks its
  // own question and reports no inserted row.
  EXPECT_EQ(Texts(), L"2400\t\n3000\t2\n1800\t");

  grid.allow = false;
  WORK(L"100", L"key delete");
  WORK(L"100", L"click 1095 5,90");  // the button below the last row
  EXPECT_EQ(Take(), L"delete? insert? ");
  EXPECT_EQ(grid.GetRowNum(), 3);
  grid.allow = true;
  WORK(L"100", L"click 1095 5,90");
  EXPECT_EQ(grid.GetRowNum(), 4);
}

TEST_F(GridTest, CtrlChoosesFurtherRows) {
  const auto clickWithCtrl = [&](int y) { grid.SendMessage(WM_LBUTTONDOWN, MK_CONTROL, MAKELPARAM(30, y)); };
  WORK(L"100", L"click 1095 30,70");
  for (const int y : {50, 30, 50}) clickWithCtrl(y);  // the second click gives the row up again
  EXPECT_EQ(grid.GetSelRows(), (std::vector<int>{0, 2}));
  WORK(L"100", L"key 67 ctrl");
  WORK(L"100", L"key delete");
  EXPECT_EQ(Texts(), L"2400\t");
  WORK(L"100", L"key 86 ctrl");
  // Both copied rows return in their order, before the current row, though they did not lie side
  // by side.
  EXPECT_EQ(Texts(), L"3000\t2\n1800\t\n2400\t");
}

TEST_F(GridTest, ColumnsAreChosenByTheirHeadings) {
  WORK(L"100", L"click 1095 90,5");
  EXPECT_EQ(grid.GetSelCols(), std::vector<int>{1});
  EXPECT_TRUE(grid.GetSelRows().empty());
  // The new column goes in before the chosen one and is then itself the chosen one, so the delete
  // below takes it away again.
  grid.SendMessage(WM_COMMAND, kGridInsert);
  EXPECT_EQ(Take(), L"column? changed ");
  EXPECT_EQ(Texts(), L"3000\t\t2\n2400\t\t\n1800\t\t");
  grid.SendMessage(WM_COMMAND, kGridDelete);
  EXPECT_EQ(Texts(), L"3000\t2\n2400\t\n1800\t");
}

TEST_F(GridTest, ShowsTheRowsThatAreLeftOfALongList) {
  grid.SetRowNum(100);
  grid.SelectRow(99);
  // The view was scrolled to the end of 100 rows and must come back, or the click below would miss
  // row 0.
  grid.SetRowNum(3);
  // The right edge of column 0 is at 18 + 60 = 78; dragging it by 20 gives width 80.
  WORK(L"100", L"drag 1095 78,5 98,5");
  EXPECT_EQ(grid.GetCol(0).width, 80);
  WORK(L"100", L"click 1095 30,30");
  EXPECT_EQ(grid.GetCur(), 0);
}

TEST_F(GridTest, TheWheelGoesAsFarAsItTurns) {
  grid.SetRowNum(100);
  const auto firstShownAfter = [&](std::initializer_list<int> turns) {
    for (const int turn : turns) grid.SendMessage(WM_MOUSEWHEEL, MAKEWPARAM(0, turn), 0);
    // A click on the head of the top line makes it current, so GetCur tells how far the grid has
    // scrolled.
    WORK(L"100", L"click 1095 5,30");
    return grid.GetCur();
  };
  // A turn of 120 moves three rows, so 40 make one.
  EXPECT_EQ(firstShownAfter({-120}), 3);
  // Small turns add up: 45 passes 40 and moves one row, and the 0 between them does not start the
  // count afresh.
  EXPECT_EQ(firstShownAfter({-15, -15, 0, -15}), 4);
  EXPECT_EQ(firstShownAfter({-34, 20, 20}), 3);  // what was left over does not hold up the way back
  grid.BeginEdit(4, 0);
  grid.SendMessage(WM_MOUSEWHEEL, 0, 0);  // sideways
  EXPECT_TRUE(grid.IsEditing());
}

TEST_F(GridTest, TreeRowsFoldTheirChildrenAway) {
  struct Data : WRowData {
    // The parameter hides the member here: the caller's counter is raised, and the member then
    // refers to it.
    explicit Data(int& alive) : alive(++alive) {}
    ~Data() override { alive--; }
    int& alive;
  };
  int alive = 0;
  grid.Clear();
  grid.AppendTreeRow()[0].SetText(L"1[2]");
  for (const auto* text : {L"(1)", L"(2)"}) {
    auto& child = grid.AppendChildRow();
    child[0].SetText(text);
    child.SetExtendData(new Data(alive));
  }
  grid.AppendTreeRow()[0].SetText(L"2");
  // The box takes clicks from x 18 to 32. With the two children folded away, row 3 moves up to the
  // second line, where the next click finds it.
  WORK(L"100", L"click 1095 24,30");  // its box
  WORK(L"100", L"click 1095 40,50");
  EXPECT_EQ(grid.GetText(grid.GetCur(), 0), L"2");
  EXPECT_EQ(alive, 2);
  // The data refer to the local counter, so the rows must go before this function ends; the grid
  // itself outlives it.
  grid.Clear();
  EXPECT_EQ(alive, 0);
}

}  // namespace
