// Controls: positions, searches, and who is told of what.
#include "platform/windows/controls/controls.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "platform/windows/controls/lists.h"
#include "platform/windows/controls/toolbars.h"
#include "platform/windows/dialogs/dialog.h"
#include "platform/windows/dialogs/dialog_driver.h"
#include "platform/windows/files/surroundings.h"
#include "platform/windows/painting/device_context.h"
#include "platform/windows/painting/surface.h"
#include "testing/dialog_script.h"

namespace {

// Drives the controls of one dialog the way a user would and checks both their state and what
// their parent hears. Each test starts from the dialog built out of the script below; WORK feeds
// it typed commands such as clicks and keys, while direct calls on the control objects stand for
// the program's own changes. What reaches the dialog is logged as short words in Listener::events,
// and Take hands the log over and empties it. An expectation on Take therefore covers what
// happened since the previous Take, so the order of calls within a test matters.
const char* const kScript = R"(
200 DIALOGEX 0, 0, 300, 200
STYLE WS_POPUP | WS_CAPTION | WS_SYSMENU
CAPTION "测试"
FONT 9, "宋体", 0, 0, 134
BEGIN
  EDITTEXT 10, 4, 30, 60, 12, ES_AUTOHSCROLL
  EDITTEXT 11, 4, 46, 60, 40, ES_MULTILINE | ES_WANTRETURN | WS_VSCROLL
  COMBOBOX 12, 70, 30, 60, 60, CBS_DROPDOWNLIST | CBS_SORT
  COMBOBOX 13, 70, 46, 60, 60, CBS_DROPDOWN
  LISTBOX 14, 70, 62, 60, 60, WS_TABSTOP
  LISTBOX 15, 4, 90, 60, 60, LBS_EXTENDEDSEL
  EDITTEXT 16, 140, 30, 40, 12
  CONTROL "", 17, "msctls_updown32", UDS_AUTOBUDDY | UDS_ALIGNRIGHT | UDS_SETBUDDYINT | UDS_ARROWKEYS, 0, 0, 10, 12
  CONTROL "", 18, "SysTreeView32", TVS_CHECKBOXES | TVS_EDITLABELS | TVS_LINESATROOT | WS_BORDER | WS_TABSTOP, 140, 46, 70, 70
  CONTROL "", 19, "SysListView32", LVS_REPORT | WS_BORDER | WS_TABSTOP, 214, 46, 80, 70
  CONTROL "", 20, "SysTabControl32", 0, 140, 120, 100, 50
  LTEXT "可点", 21, 4, 160, 30, 8, SS_NOTIFY
  LTEXT "不可点", 22, 4, 170, 30, 8
  DEFPUSHBUTTON "确定", 1, 200, 180, 50, 14
END
300 TOOLBAR 16, 15 BEGIN BUTTON 32772 SEPARATOR BUTTON 32773 END
STRINGTABLE BEGIN 32772 "选中下标部分，单击“下标”" END
)";

// Logs commands as "c" followed by id * 100 + code, and notifications as "n" followed by the code.
// Control 13 sending code 3 is logged as c1303, and button 32773 sending code 0 as c3277300.
// Commands still go on to CDialog, so OK and Cancel keep their effect.
class Listener : public CDialog {
 public:
  CString events;
  // The refused value becomes the result of each logged notification, and its meaning depends on
  // the code: non-zero stops a spin step or a tick, but accepts an edited tree label. The delta
  // keeps the step that a spin button last proposed.
  int refused = 0, delta = 0;
  CString Take() { return std::exchange(events, CString()); }
  void Note(const wchar_t* what, int value) { events.AppendFormat(L"%s%d ", what, value); }

 protected:
  BOOL OnCommand(WPARAM wParam, LPARAM lParam) override {
    Note(L"c", LOWORD(wParam) * 100 + HIWORD(wParam));
    return CDialog::OnCommand(wParam, lParam);
  }
  // Drawing and focus notifications are left out of the log, since they would make the expected
  // strings depend on repainting. Tooltip requests are answered here from the string table, with
  // wParam as the string's id, and are not logged either.
  BOOL OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* result) override {
    const auto* header = reinterpret_cast<NMHDR*>(lParam);
    if (header->code == NM_CUSTOMDRAW || header->code == NM_SETFOCUS || header->code == NM_KILLFOCUS)
      return FALSE;
    if (header->code == TTN_NEEDTEXTW) {
      const CString text = LoadResourceText(static_cast<UINT>(wParam));
      // The extra character copied is the terminating zero.
      std::copy_n(text.GetString(), text.GetLength() + 1, reinterpret_cast<TOOLTIPTEXTW*>(lParam)->szText);
      return TRUE;
    }
    Note(L"n", static_cast<int>(header->code));
    if (header->code == UDN_DELTAPOS) delta = reinterpret_cast<NMUPDOWN*>(lParam)->iDelta;
    *result = refused;
    return TRUE;
  }
};

class ControlsTest : public testing::Test {
 protected:
  // The focus is put on OK so that a test entering another control sees a real change of focus.
  // The last Take drops whatever the creation and that first focus have logged, so tests start
  // with an empty log.
  void SetUp() override {
    ASSERT_TRUE(dialog.Create(200));
    dialog.ShowWindow(SW_SHOW);
    dialog.GetDlgItem(IDOK)->SetFocus();
    dialog.Take();
  }
  // The dialog must already have made an object of the right class for the control; a different
  // class makes the reference cast throw std::bad_cast, which fails the test.
  template <class Kind>
  Kind& Get(int id) {
    return dynamic_cast<Kind&>(*dialog.GetDlgItem(id));
  }
  // Members are built in this order and destroyed in reverse, so the resources and the editor
  // exist before the dialog and outlast it.
  TestResources resources{kScript};
  TestEditor editor;
  Listener dialog;
};

TEST_F(ControlsTest, EditCountsLineEndsTwice) {
  auto& edit = Get<CEdit>(11);
  edit.SetWindowText(L"ab\r\nc");
  edit.SetSel(5, 5);
  int start = 0, end = 0;
  edit.GetSel(start, end);
  EXPECT_EQ(start, 5);
  EXPECT_EQ(end, 5);
  EXPECT_EQ(edit.LineIndex(1), 4);
  EXPECT_EQ(edit.LineLength(4), 1);
  edit.SetSel(1, 4);
  edit.ReplaceSel(L"\u00a0中");
  EXPECT_EQ(edit.GetWindowTextW(), L"a\u00a0中c");
  edit.SetWindowText(L"一\n二");  // a line feed alone breaks no line
  EXPECT_EQ(edit.GetLineCount(), 1);
  EXPECT_EQ(edit.GetWindowTextW(), L"一\n二");
  edit.SetWindowText(L"这一行的文字比编辑框的宽度长得多");
  EXPECT_GT(edit.GetLineCount(), 1);
  // The size is in tenths of a point, so this is 24 points. Larger glyphs must wrap the same text
  // into more lines, which shows that SetFont lays the text out again.
  CFont large;
  large.CreatePointFont(240, L"宋体");
  const int lines = edit.GetLineCount();
  edit.SetFont(&large);
  EXPECT_GT(edit.GetLineCount(), lines);
  // The line feed in the typed text arrives as the Enter key, which this field accepts through
  // ES_WANTRETURN and stores as "\r\n".
  WORK(L"200", L"type 11 \"x\\ny\"");
  EXPECT_EQ(edit.GetWindowTextW(), L"x\r\ny");
}

TEST_F(ControlsTest, PastedCellsStandInOneLine) {
  // Text copied from a table brings tabs and line ends along. Fields of one line drop them at both
  // ends and turn a run of them inside into one blank: "\r\n" and "\t\n" between the numbers each
  // become a single blank. Ordinary blanks stay as they are, and the page, field 11, takes the
  // text unchanged.
  const struct {
    int field;
    const wchar_t *copied, *shown;
  } cases[] = {{10, L"50.2\r\n", L"50.2"},
               {10, L" 2  3", L" 2  3"},
               {10, L"\n", L""},
               {13, L"\t3600\r\n3900\t\n3600\n", L"3600 3900 3600"},
               {11, L"a\tb\r\n", L"a\tb\r\n"}};  // has several lines
  // Key 86 is V; both usual ways to paste must give the same text.
  for (const auto* const keys : {L"key 86 ctrl", L"key insert shift"})
    for (const auto& [field, copied, shown] : cases) {
      CopyText(copied);
      dialog.SetDlgItemText(field, L"");
      dialog.GetDlgItem(field)->SetFocus();
      WORK(L"200", keys);
      EXPECT_EQ(dialog.GetDlgItem(field)->GetWindowTextW(), shown);
    }
  CopyText(L"1\n");
  dialog.SetDlgItemText(10, L"");
  dialog.GetDlgItem(10)->SetFocus();
  // The paste is an undo step of its own. Typing 0, pasting 1 and typing 2 gives "012"; the first
  // Ctrl+Z (key 90) leaves "01" and the second leaves "0".
  WORK(L"200", L"keys \"0\" key 86 ctrl keys \"2\" key 90 ctrl expect 10 \"01\" key 90 ctrl expect 10 \"0\"");
  Get<CEdit>(10).SetWindowText(L"");
  // A read-only field must ignore the paste key, though the program may still set its text.
  Get<CEdit>(10).SetReadOnly(TRUE);
  WORK(L"200", L"key 86 ctrl");
  EXPECT_EQ(Get<CEdit>(10).GetWindowTextW(), L"");
}

// Pinyin puts men (门) before zuo (作), whereas by character code 作 comes first. The first two items
// would thus change places if the list were sorted by code.
TEST_F(ControlsTest, SortedComboFollowsPinyin) {
  auto& combo = Get<CComboBox>(12);
  for (const wchar_t* text : {L"统计门窗编号", L"仅统计作为门窗的块", L"仅统计门窗"}) combo.AddString(text);
  EXPECT_EQ(ReadControl(&dialog, 12).items,
            (std::vector<CString>{L"仅统计门窗", L"仅统计作为门窗的块", L"统计门窗编号"}));
  combo.SetCurSel(1);
  // A list without a field of its own can show nothing but its items, so setting a text that
  // matches none keeps the selection.
  combo.SetWindowText(L"nothing such");
  EXPECT_EQ(combo.GetCurSel(), 1);
  // InsertString takes the given place even in a sorted box. The selection stays with its item,
  // whose index moves from 1 to 2, so the shown text is unchanged.
  combo.InsertString(0, L"中");
  EXPECT_EQ(combo.GetWindowTextW(), L"仅统计作为门窗的块");
  combo.InsertString(0, L"h+");
  // Case is ignored when "h+" is all there is, which gives item 0. Once "H+" has been added at the
  // end, behind five others, the same text leads to item 5.
  combo.SetWindowText(L"H+");
  EXPECT_EQ(combo.GetCurSel(), 0);
  combo.InsertString(-1, L"H+");
  combo.SetWindowText(L"H+");
  EXPECT_EQ(combo.GetCurSel(), 5);
}

// Calls by the program are silent, while the same change made by the user is told in full. Typing
// sends update (6) and then change (5), and it clears the selected index, because the text is no
// longer taken from an item.
TEST_F(ControlsTest, ComboTellsOfTheUserOnly) {
  auto& combo = Get<CComboBox>(13);
  combo.AddString(L"a");
  combo.AddString(L"b");
  combo.SetCurSel(0);
  combo.SetWindowText(L"free");
  EXPECT_EQ(dialog.Take(), L"");
  WORK(L"200", L"choose 13 \"b\"");
  EXPECT_EQ(dialog.Take(), L"c1303 c1307 c1309 c1308 c1301 ");  // focus, drop, ok, closed, changed
  EXPECT_EQ(combo.GetCurSel(), 1);
  WORK(L"200", L"type 13 \"x\"");
  EXPECT_EQ(dialog.Take(), L"c1306 c1305 ");
  EXPECT_EQ(combo.GetCurSel(), -1);
  // The keys go to the inner field of the combo, so the focused window is a child of the combo and
  // not the combo itself.
  EXPECT_EQ(CWnd::GetFocus()->GetParent(), &combo);
}

// On the first entry the whole text is selected, so N replaces OLD. On the second, the caret is
// still behind the N, so EW is added to it.
TEST_F(ControlsTest, TypingReplacesTheTextOfAComboThatWasJustEntered) {
  auto& combo = Get<CComboBox>(13);
  combo.SetWindowText(L"OLD");
  combo.SetFocus();
  WORK(L"200", L"keys \"N\"");
  EXPECT_EQ(combo.GetWindowTextW(), L"N");
  Get<CButton>(IDOK).SetFocus();
  combo.SetFocus();
  WORK(L"200", L"keys \"EW\"");  // the user comes back to where he was
  EXPECT_EQ(combo.GetWindowTextW(), L"NEW");
}

// Losing the focus hides the selection without dropping it: after the focus returns, the mark is
// seen again although nothing has been selected anew.
TEST_F(ControlsTest, OnlyWhereTheKeysGoASelectionShows) {
  for (const int id : {10, 11, 13}) {  // a line, a page, a combo
    CWnd& field = Get<CWnd>(id);
    // Pending paints must run before the picture is taken. The colour searched for is the ground
    // of selected text, so a single pixel of it is enough.
    const auto shows = [&] {
      PumpWindows(false);
      const QImage picture = PictureOf(&field);
      const QRgb marked = QColor(0, 120, 215).rgb();
      for (int x = 0; x < picture.width(); x++)
        for (int y = 0; y < picture.height(); y++)
          if (picture.pixel(x, y) == marked) return true;
      return false;
    };
    field.SetWindowText(L"说明");
    field.SetFocus();
    // Key 65 with Ctrl selects the whole text.
    WORK(L"200", L"key 65 ctrl");
    EXPECT_TRUE(shows()) << id;
    Get<CButton>(IDOK).SetFocus();
    EXPECT_FALSE(shows()) << id;
    field.SetFocus();
    EXPECT_TRUE(shows()) << id;
  }
}

// While a list is open, Esc and Enter close the list and must not reach the dialog, which would
// close on them. Moving the focus away instead gives the choice up (10), closes the list (8) and
// then reports the loss of focus (4).
TEST_F(ControlsTest, OpenListEndsByKeysAndWithTheFocus) {
  for (const int id : {12, 13}) {  // without and with a field of its own
    auto& combo = Get<CComboBox>(id);
    for (const wchar_t* key : {L"key esc", L"key enter"}) {
      combo.SetFocus();
      combo.ShowDropDown();
      WORK(L"200", key);
      EXPECT_FALSE(combo.GetDroppedState());
      EXPECT_TRUE(dialog.IsWindowVisible());
    }
    combo.ShowDropDown();
    dialog.Take();
    Get<CButton>(IDOK).SetFocus();
    EXPECT_EQ(dialog.Take(),
              id == 12 ? L"c1210 c1208 c1204 " : L"c1310 c1308 c1304 ");  // given up, closed, left
  }
  // No list is open any more, so this Esc goes to the dialog and closes it.
  WORK(L"200", L"key esc");
  EXPECT_FALSE(dialog.IsWindowVisible());
}

// The program's SetCurSel is silent. The user's clicks send a change (1) even when the same row is
// hit again, after one message for the focus (4).
TEST_F(ControlsTest, ListBoxSelectsOneOrMany) {
  auto& list = Get<CListBox>(14);
  for (const wchar_t* text : {L"1500", L"1800", L"2100"}) list.AddString(text);
  list.SetCurSel(0);
  EXPECT_EQ(dialog.Take(), L"");
  WORK(L"200", L"choose 14 \"1800\"");
  WORK(L"200", L"choose 14 \"1800\"");  // each click counts
  EXPECT_EQ(dialog.Take(), L"c1404 c1401 c1401 ");
  WORK(L"200", L"key down");
  EXPECT_EQ(list.GetCurSel(), 2);

  auto& many = Get<CListBox>(15);
  for (int i = 0; i < 5; i++) many.AddString(std::to_wstring(i).c_str());
  // Both ends are included, so rows 1, 2 and 3 are selected and the last index reported is 3.
  many.SelItemRange(TRUE, 1, 3);
  int selected[5];
  EXPECT_EQ(many.GetSelItems(5, selected), 3);
  EXPECT_EQ(selected[2], 3);
}

// The pointer goes from row 0 to row 2, so 0 1 2 3 becomes 1 2 0 3. The item's data and the
// selection must arrive at row 2 together with its text.
TEST_F(ControlsTest, RowsMoveByDraggingWithTheirData) {
  CDragListBox list;
  ASSERT_TRUE(list.SubclassDlgItem(14, &dialog));
  for (int i = 0; i < 4; i++)
    list.SetItemData(list.AddString(std::to_wstring(i).c_str()), static_cast<uintptr_t>(i));
  WORK(L"200", L"drag 14 10,8 10,36");
  EXPECT_EQ(ReadControl(&dialog, 14).items, (std::vector<CString>{L"1", L"2", L"0", L"3"}));
  EXPECT_EQ(list.GetItemData(2), 0u);
  EXPECT_EQ(list.GetCurSel(), 2);
}

// With UDS_AUTOBUDDY the spin button works on the edit before it in the script, number 16. Until a
// range is set the lower limit is 100 and the upper 0, so the upper arrow counts down; SetRange(0,
// 100) turns the direction round.
TEST_F(ControlsTest, SpinGoesByItsRange) {
  auto& spin = Get<CSpinButtonCtrl>(17);
  Get<CEdit>(16).SetWindowText(L"5");
  WORK(L"200", L"click 17 3,2");
  EXPECT_EQ(dialog.delta, -1);
  spin.SetRange(0, 100);
  WORK(L"200", L"click 17 3,2");
  EXPECT_EQ(dialog.delta, 1);
  const CString before = Get<CEdit>(16).GetWindowTextW();
  // A non-zero answer to the announced step must leave the number as it was.
  dialog.refused = 1;
  WORK(L"200", L"click 17 3,2");
  EXPECT_EQ(Get<CEdit>(16).GetWindowTextW(), before);
  dialog.refused = 0;
  Get<CEdit>(16).SetWindowText(L"5");
  Get<CEdit>(16).SetFocus();
  // Arrow keys pressed in the edit work the spin button too: 5 goes to 6, 7 and back to 6.
  for (const wchar_t* const key : {L"key up", L"key up", L"key down"}) WORK(L"200", key);
  EXPECT_EQ(Get<CEdit>(16).GetWindowTextW(), L"6");
}

// Selecting a hidden child opens its parent, and selecting it again is silent, so a single n-451
// is logged for two calls.
TEST_F(ControlsTest, TreeTellsOfSelectionsAndAsksBeforeTicking) {
  auto& tree = Get<CTreeCtrl>(18);
  const HTREEITEM root = tree.InsertItem(L"日期"), child = tree.InsertItem(L"2021年", root);
  tree.InsertItem(L"2020年", root, TVI_FIRST);
  tree.InsertItem(L"专业");
  dialog.Take();
  tree.SelectItem(child);
  EXPECT_TRUE(tree.GetItemState(root, TVIS_EXPANDED));  // so that it is seen
  tree.SelectItem(child);
  EXPECT_EQ(dialog.Take(), L"n-451 ");
  CRect row;
  // TRUE asks for the rectangle of the label alone. The tick box and the button that opens a
  // branch lie to its left, and the clicks below aim 8 and 24 pixels left of the label.
  ASSERT_TRUE(tree.GetItemRect(root, row, TRUE));
  CString box = Formatted(L"click 18 %d,%d", row.left - 8, row.top + 8);
  UINT flags = 0;
  EXPECT_EQ(tree.HitTest(CPoint(row.left - 8, row.top + 8), &flags), root);
  EXPECT_EQ(flags, TVHT_ONITEMSTATEICON);
  WORK(L"200", box);
  EXPECT_TRUE(tree.GetCheck(root));
  dialog.Take();
  box.Format(L"click 18 %d,%d", row.left - 24, row.top + 8);
  WORK(L"200", box);
  // The root is closed when the next visible item is its sibling and no longer its first child.
  EXPECT_EQ(tree.GetNextVisibleItem(root), tree.GetNextSiblingItem(root));
  EXPECT_EQ(dialog.Take(), L"n-2 ");
  box.Format(L"click 18 %d,%d", row.left - 8, row.top + 8);
  // The click is announced before the box changes, and a non-zero answer keeps the tick as it is.
  dialog.refused = 1;
  WORK(L"200", box);
  EXPECT_TRUE(tree.GetCheck(root));

  // A label far to the right comes into sight.
  HTREEITEM deep = root;
  // Six more levels push the label beyond the right edge of the narrow tree, so EnsureVisible has
  // to scroll sideways as well.
  for (int level = 0; level < 6; level++) deep = tree.InsertItem(L"日期", deep);
  tree.EnsureVisible(deep);
  ASSERT_TRUE(tree.GetItemRect(deep, row, TRUE));
  CRect shown;
  tree.GetClientRect(shown);
  EXPECT_TRUE(row.left >= 0 && row.right <= shown.right) << row.left << " " << row.right;

  // The two label notifications read the answer in opposite ways: zero lets the editing begin, and
  // non-zero at the end accepts the new text. Hence the switch between the two calls.
  dialog.refused = 0;
  ASSERT_NE(tree.EditLabel(root), nullptr);
  dialog.refused = 1;  // accepted
  WORK(L"200", L"keys \"日子\"");
  WORK(L"200", L"key enter");
  EXPECT_EQ(tree.GetItemText(root), L"日子");
  EXPECT_EQ(tree.GetEditControl(), nullptr);
  // Deleting the root takes its whole branch along, which leaves the one other top item.
  tree.DeleteItem(root);
  EXPECT_EQ(tree.GetCount(), 1u);
}

// Filling the list is silent, but changes of state are told even when the program makes them.
// Selecting row 1 twice logs one n-101, since the second call changes nothing, and the tick on row
// 2 logs another.
TEST_F(ControlsTest, ListViewTellsOfStates) {
  auto& list = Get<CListCtrl>(19);
  list.SetExtendedStyle(LVS_EX_CHECKBOXES | LVS_EX_FULLROWSELECT);
  list.InsertColumn(0, L"序号", LVCFMT_LEFT, 40);
  list.InsertColumn(1, L"批注", LVCFMT_LEFT, 40);
  for (int i = 0; i < 3; i++) list.SetItemText(list.InsertItem(i, std::to_wstring(i).c_str()), 1, L"x");
  EXPECT_EQ(dialog.Take(), L"");
  list.SetItemState(1, LVIS_SELECTED, LVIS_SELECTED);
  list.SetItemState(1, LVIS_SELECTED, LVIS_SELECTED);
  list.SetCheck(2);
  EXPECT_EQ(dialog.Take(), L"n-101 n-101 ");
  WORK(L"200", L"choose 19 \"0\"");
  EXPECT_EQ(dialog.Take(), L"n-101 n-101 n-2 ");  // one row off, one on, the click
  EXPECT_EQ(list.GetNextItem(-1, LVNI_SELECTED), 0);
  // ReadControl joins the cells of a row with tabs. A new column 1 pushes the old one to the
  // right, giving "0", an empty cell and "x"; deleting column 0 then leaves the empty cell and
  // "x".
  list.InsertColumn(1, L"新", LVCFMT_RIGHT, 30);
  EXPECT_EQ(ReadControl(&dialog, 19).items[0], L"0\t\tx");
  list.DeleteColumn(0);
  EXPECT_EQ(ReadControl(&dialog, 19).items[0], L"\tx");
}

// A click on a tool must send its command without taking the focus, so that the user can go on
// typing in the combo.
TEST_F(ControlsTest, ToolBarLeavesTheFocusWhereItIs) {
  CToolBar bar;
  ASSERT_TRUE(bar.CreateEx(&dialog));
  bar.LoadToolBar(300);
  RepositionBars(&dialog);
  auto& combo = Get<CComboBox>(13);
  combo.SetFocus();
  CWnd* inner = CWnd::GetFocus();
  ASSERT_EQ(inner->GetParent(), &combo);
  dialog.Take();
  WORK(L"200", L"click 32773");
  EXPECT_EQ(dialog.Take(), L"c3277300 ");
  EXPECT_EQ(CWnd::GetFocus(), inner);
  // The tip is not stored in the bar: it is asked for by notification and answered by
  // Listener::OnNotify from the string table.
  EXPECT_EQ(ReadControl(&dialog, 32772).tip, L"选中下标部分，单击“下标”");
  EXPECT_NE(editor.printed.Find(L"300"), -1);  // its picture is missing
  WORK(L"200", L"list");
  EXPECT_NE(editor.printed.Find(L"\n  32772 button \"选中下标部分"), -1);
}

// Choosing a tab by hand announces the change (-552) before reporting it (-551), while SetCurSel
// does neither. Of the two labels, 21 has SS_NOTIFY and sends its click as code 0; the click on 22
// leaves no trace.
TEST_F(ControlsTest, LabelsTakeClicksOnlyWhenTheyNotify) {
  auto& tabs = Get<CTabCtrl>(20);
  tabs.InsertItem(0, L"直线轴网");
  tabs.InsertItem(1, L"圆弧轴网");
  tabs.SetCurSel(1);
  EXPECT_EQ(dialog.Take(), L"");
  WORK(L"200", L"choose 20 \"直线轴网\"");
  EXPECT_EQ(dialog.Take(), L"n-552 n-551 ");
  WORK(L"200", L"click 21");
  WORK(L"200", L"click 22");
  EXPECT_EQ(dialog.Take(), L"c2100 ");
}

// An edit that refuses its value when it loses the focus, and takes the focus back by a click of its own.
struct RefusingEdit : CEdit {
  // Handles the edit's own EN_KILLFOCUS, and TRUE keeps it from the parent. The text is replaced
  // first, so another loss of focus finds a valid value and does not complain again. The click is
  // posted because the focus is still changing; it is handled later and brings the focus back.
  // EM_SETSEL must come after it, or the click would undo the selection.
  BOOL OnLeft() {
    if (GetWindowTextW() != L"bad") return FALSE;
    SetWindowText(L"1");
    MessageBox(L"请输入合法数值！", L"岱衡软件", MB_ICONEXCLAMATION);
    const LPARAM middle = MAKELPARAM(20, 8);
    PostMessage(WM_LBUTTONDOWN, MK_LBUTTON, middle);
    PostMessage(WM_LBUTTONUP, MK_LBUTTON, middle);
    PostMessage(EM_SETSEL, 0, -1);
    return TRUE;
  }
  // Leaving out the call to the base class swallows the character, so typing "bxad" gives "bad".
  void OnChar(UINT character, UINT repeat, UINT flags) {
    if (character != 'x') CEdit::OnChar(character, repeat, flags);
  }
  DECLARE_MESSAGE_MAP()
};
BEGIN_MESSAGE_MAP(RefusingEdit, CEdit)
ON_CONTROL_REFLECT_EX(EN_KILLFOCUS, &RefusingEdit::OnLeft)
ON_WM_CHAR()
END_MESSAGE_MAP()

TEST_F(ControlsTest, RefusedFieldTakesTheFocusBack) {
  RefusingEdit edit;
  ASSERT_TRUE(edit.SubclassDlgItem(10, &dialog));
  WORK(L"200", L"type 10 \"bxad\"");
  dialog.Take();
  // Boxes are counted from here, so the check below is for exactly one more.
  const size_t boxes = ShownBoxes().size();
  WORK(L"200", L"click 1");
  EXPECT_EQ(ShownBoxes().size(), boxes + 1);
  EXPECT_EQ(CWnd::GetFocus(), &edit);
  // The low word is the start and the high word the end: 0 to 1, the whole of the new text "1".
  EXPECT_EQ(edit.GetSel(), 0x10000u);
  EXPECT_TRUE(dialog.IsWindowVisible());
  // The text is valid now, so the same click on OK goes through and closes the dialog.
  WORK(L"200", L"click 1");
  EXPECT_FALSE(dialog.IsWindowVisible());
}

// An edit over a cell: it goes away with the focus.
struct CellEdit : CEdit {
  // The base class must finish with the loss of focus first. DestroyWindow leads to PostNcDestroy,
  // which deletes the object, so nothing may use it after that call.
  void OnKillFocus(CWnd* to) {
    CEdit::OnKillFocus(to);
    DestroyWindow();
  }
  // The object belongs to its window and must be created with new.
  void PostNcDestroy() override { delete this; }
  DECLARE_MESSAGE_MAP()
};
BEGIN_MESSAGE_MAP(CellEdit, CEdit)
ON_WM_KILLFOCUS()
END_MESSAGE_MAP()

TEST_F(ControlsTest, EditsMayEndWithTheFocus) {
  // The focus is lost once to typing in another field and once to a click in a list. Both must
  // survive the edit disappearing while the focus is still moving.
  for (const wchar_t* next : {L"type 10 \"1\"", L"click 14 3,3"}) {
    auto* edit = new CellEdit;
    ASSERT_TRUE(edit->Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 40, 20), &dialog, 99));
    edit->SetFocus();
    ASSERT_EQ(CWnd::GetFocus(), edit);
    WORK(L"200", next);
    EXPECT_FALSE(dialog.GetDlgItem(99)) << ToUtf8(next);
  }
}

// Drags in a loop of its own, as a splitter does.
struct Splitter : CStatic {
  int moved = 0;
  bool left = false;
  // Runs until the capture is gone or GetMessage returns false. Moves and the release are used up
  // here, other messages are dispatched as usual, and ReleaseCapture is what ends the loop.
  void OnLButtonDown(UINT, CPoint from) {
    SetCapture();
    MSG message;
    while (GetCapture() == this && GetMessage(&message)) {
      if (message.message == WM_MOUSEMOVE)
        moved = GET_X_LPARAM(message.lParam) - from.x;
      else if (message.message == WM_LBUTTONUP)
        ReleaseCapture();
      else
        DispatchMessage(&message);
    }
  }
  // A request for WM_MOUSELEAVE is spent once the message has come, so it is renewed with each
  // move.
  void OnMouseMove(UINT, CPoint) {
    TRACKMOUSEEVENT request{sizeof(request), TME_LEAVE, this, 0};
    TrackMouseEvent(&request);
  }
  LRESULT OnLeave(WPARAM, LPARAM) { return left = true; }
  DECLARE_MESSAGE_MAP()
};
BEGIN_MESSAGE_MAP(Splitter, CStatic)
ON_WM_LBUTTONDOWN()
ON_WM_MOUSEMOVE()
ON_MESSAGE(WM_MOUSELEAVE, &Splitter::OnLeave)
END_MESSAGE_MAP()

TEST_F(ControlsTest, HandlersMayLoopAndTrackThePointer) {
  Splitter splitter;
  ASSERT_TRUE(splitter.SubclassDlgItem(21, &dialog));
  WORK(L"200", L"drag 21 5,5 65,5");
  // From x = 5 to x = 65 makes 60.
  EXPECT_EQ(splitter.moved, 60);
  EXPECT_EQ(CWnd::GetCapture(), nullptr);
  WORK(L"200", L"hover 21");
  EXPECT_FALSE(splitter.left);
  WORK(L"200", L"hover 1");
  EXPECT_TRUE(splitter.left);
}

// TrackPopupMenu does not return until the menu has closed, so the step that works the menu is set
// up beforehand and runs while it is open. Choosing the grey item must yield a complaint, a
// non-empty text.
TEST_F(ControlsTest, MenuTellsItsCommandAfterItClosed) {
  CMenu menu;
  menu.CreatePopupMenu();
  menu.AppendMenu(MF_STRING, 7, L"删除");
  menu.AppendMenu(MF_STRING | MF_GRAYED, 8, L"粘贴");
  editor.steps = {[] {
    EXPECT_NE(WorkDialog(L"menu", L"choose \"粘贴\""), L"");
    WORK(L"menu", L"choose \"删除\"");
  }};
  menu.TrackPopupMenu(0, 10, 10, &dialog);
  // The command is posted, not sent: nothing has arrived when the call returns, and c700 comes
  // once the messages have been pumped.
  EXPECT_EQ(dialog.Take(), L"");
  PumpWindows(false);
  EXPECT_EQ(dialog.Take(), L"c700 ");
}

}  // namespace
