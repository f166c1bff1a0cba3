// Dialogs as their authors rely on them: order of events, focus, data exchange, modal runs.
#include "platform/windows/dialogs/dialog.h"

#include <gtest/gtest.h>

#include <QApplication>
#include <QFileDialog>
#include <QTimer>

#include "platform/windows/controls/controls.h"
#include "platform/windows/dialogs/dialog_driver.h"
#include "platform/windows/dialogs/file_dialog.h"
#include "platform/windows/files/paths.h"
#include "platform/windows/painting/surface.h"
#include "platform/windows/toolkit/input.h"
#include "testing/dialog_script.h"

namespace {

// Radio ids 1311, 1313, 1312 are out of numeric order on purpose of the tests below: counting by
// id and by place in the template gives different answers. Tests also rely on the tab order being
// the order of these lines, and on 10 being a single-line field while 11 has several lines.
const char* const kScript = R"(
100 DIALOGEX 0, 0, 330, 149
STYLE WS_POPUP | WS_CAPTION | WS_SYSMENU
CAPTION "测试"
FONT 9, "宋体", 0, 0, 134
BEGIN
  EDITTEXT 10, 8, 8, 60, 12
  EDITTEXT 11, 8, 24, 60, 40, ES_MULTILINE | ES_WANTRETURN
  COMBOBOX 12, 80, 8, 60, 60, CBS_DROPDOWN
  AUTORADIOBUTTON "a", 1311, 8, 70, 40, 10, WS_GROUP | WS_TABSTOP
  AUTORADIOBUTTON "b", 1313, 50, 70, 40, 10
  AUTORADIOBUTTON "c", 1312, 92, 70, 40, 10
  LTEXT "结束", -1, 140, 70, 30, 8
  AUTOCHECKBOX "d", 13, 8, 84, 40, 10
  DEFPUSHBUTTON "确定", 1, 8, 120, 50, 14
  PUSHBUTTON "取消", 2, 62, 120, 50, 14
END
101 DIALOGEX 120, 100, 60, 20
STYLE WS_CHILD | WS_VISIBLE
BEGIN
  PUSHBUTTON "页", 21, 2, 2, 50, 14
END
)";

// Writes down what happens, in order.
class Recorder : public CDialog {
 public:
  using CDialog::CDialog;
  CString events;
  CString text;
  double number = 0;
  int radio = 0;
  // Makes the next loss of focus open a box, once.
  bool bad = false;

  void Note(const wchar_t* event) { events += CString(events.IsEmpty() ? L"" : L" ") + event; }
  // Empties the record as it returns it, so each check sees only what happened since the last one.
  // A bare call throws away the events of the setup.
  CString Take() { return std::exchange(events, CString()); }

  // Sees the press before it is dispatched, hence before the focus moves. That is why "translate"
  // stands ahead of "kill" in the expected orders.
  BOOL PreTranslateMessage(MSG* message) override {
    if (message->message == WM_LBUTTONDOWN) Note(L"translate");
    return CDialog::PreTranslateMessage(message);
  }

 protected:
  // Runs both ways: UpdateData(FALSE) writes the members to the controls, UpdateData(TRUE) reads
  // them back. The radio value is a position in the group that starts at 1311, not an id.
  void DoDataExchange(CDataExchange* exchange) override {
    DDX_Text(exchange, 10, text);
    DDX_Radio(exchange, 1311, radio);
  }
  // The new holder of the focus is already known here, so "for-cancel" shows that the click on
  // button 2 caused the loss. The flag is cleared before the box opens; otherwise a loss of focus
  // caused by the box itself could open another.
  void OnKillEdit() {
    Note(L"kill");
    if (CWnd::GetFocus() == GetDlgItem(IDCANCEL)) Note(L"for-cancel");
    if (std::exchange(bad, false)) MessageBox(L"请输入合法数值！", L"岱衡软件", MB_ICONEXCLAMATION);
  }
  void OnChangeEdit() { Note(L"change"); }
  // Does not call the base class, so a click on button 2 leaves the dialog open for the next step
  // of a test.
  void OnCancelClicked() { Note(L"click"); }
  // The base class goes first, so whatever it sets off is noted ahead of the activation. The digit
  // is the state: 0 for inactive, 1 for active, 2 for activated by a click.
  void OnActivate(UINT state, CWnd* other, BOOL minimised) {
    CDialog::OnActivate(state, other, minimised);
    Note(FormatText(L"activate%d", {state}).c_str());
  }
  DECLARE_MESSAGE_MAP()
};
// Both fields report changes to the same handler, so "change" does not tell which one it was. Only
// field 10 reports the loss of focus.
BEGIN_MESSAGE_MAP(Recorder, CDialog)
ON_EN_KILLFOCUS(10, &Recorder::OnKillEdit)
ON_EN_CHANGE(10, &Recorder::OnChangeEdit)
ON_EN_CHANGE(11, &Recorder::OnChangeEdit)
ON_BN_CLICKED(2, &Recorder::OnCancelClicked)
ON_WM_ACTIVATE()
END_MESSAGE_MAP()

class DialogTest : public testing::Test {
 protected:
  // Declared before the editor, so the templates are there before it is built and outlive it. Each
  // test gets a new pair.
  TestResources resources{kScript};
  TestEditor editor;
};

// At 6 by 12 pixels for the font's base units, a dialog unit is 1.5 pixels both ways: 330 * 6 / 4
// = 495 and 149 * 12 / 8 = 223.5, rounded up to 224. The frame adds 6 to the width and 36 to the
// height.
TEST_F(DialogTest, SizesFollowTheTemplateOnly) {
  Recorder dialog;
  ASSERT_TRUE(dialog.Create(100));
  CRect client, window;
  dialog.GetClientRect(client);
  dialog.GetWindowRect(window);
  EXPECT_EQ(client.Size(), CSize(495, 224));
  EXPECT_EQ(window.Size(), CSize(501, 260));
}

// Grows in height only, by steps of ten pixels, and is held by its caption when that is wanted.
struct Sizable : CDialog {
  CString events;
  // When true, a press on the frame does not reach the base class, so no drag begins.
  bool held = false;
  // Turns the lower right corner into the lower edge, so a drag there leaves the width alone.
  LRESULT OnNcHitTest(CPoint point) {
    const LRESULT hit = CDialog::OnNcHitTest(point);
    return hit == HTBOTTOMRIGHT ? HTBOTTOM : hit;
  }
  void OnNcLButtonDown(UINT hit, CPoint point) {
    if (!held) CDialog::OnNcLButtonDown(hit, point);
  }
  // Rounds the height of the whole window, not of its client area, down to a multiple of ten by
  // moving the lower edge; the upper edge stays.
  void OnSizing(UINT, RECT* rect) {
    events += L"sizing ";
    rect->bottom -= (rect->bottom - rect->top) % 10;
  }
  void OnSize(UINT, int width, int height) { events.AppendFormat(L"%dx%d ", width, height); }
  void OnMove(int, int) { events += L"move "; }
  void OnGetMinMaxInfo(MINMAXINFO* limits) { limits->ptMinTrackSize = {150, 100}; }
  // Presses, moves and releases at screen points worked out from the frame before the drag, and
  // pumps after each so that the handlers have run before the next. Returns the events since the
  // last call and clears them.
  CString Drag(CPoint fromEnd, CPoint by) {  // from a point before the lower right corner
    CRect frame;
    GetWindowRect(frame);
    const CPoint at = CPoint(frame.right, frame.bottom) - fromEnd;
    const std::pair<UINT, CPoint> way[] = {
        {WM_LBUTTONDOWN, at}, {WM_MOUSEMOVE, at + by}, {WM_LBUTTONUP, at + by}};
    for (const auto& [message, point] : way) {
      MouseInput(Native(), message, point);
      PumpWindows(false);
    }
    return std::exchange(events, CString());
  }
  DECLARE_MESSAGE_MAP()
};
BEGIN_MESSAGE_MAP(Sizable, CDialog)
ON_WM_NCHITTEST()
ON_WM_NCLBUTTONDOWN()
ON_WM_SIZING()
ON_WM_SIZE()
ON_WM_MOVE()
ON_WM_GETMINMAXINFO()
END_MESSAGE_MAP()

TEST_F(DialogTest, FramesAreDraggedAsTheClassAllows) {
  TestResources sizable(
      "101 DIALOGEX 0, 0, 200, 100\nSTYLE WS_POPUP | WS_CAPTION | WS_SYSMENU | WS_THICKFRAME\nBEGIN END");
  Sizable dialog;
  ASSERT_TRUE(dialog.Create(101));
  dialog.ShowWindow(SW_SHOW);
  dialog.events.Empty();
  // The client area starts at 150 high, the window at 186. Adding 40 gives 226, rounded down to
  // 220; less the 36 of the frame that is 184. The 30 across are lost because the corner counts as
  // the lower edge.
  EXPECT_EQ(dialog.Drag({2, 2}, {30, 40}), L"sizing 300x184 ");
  // The smallest window height of 100 stops the drag, which leaves a client height of 100 - 36 =
  // 64.
  EXPECT_EQ(dialog.Drag({2, 2}, {0, -900}), L"sizing 300x64 ");
  // The window is now 306 by 100, so this point lies 106 from its left and 10 from its top, on the
  // caption.
  EXPECT_EQ(dialog.Drag({200, 90}, {20, 20}), L"move ");
  dialog.held = true;
  EXPECT_EQ(dialog.Drag({200, 90}, {20, 20}), L"");
}

TEST_F(DialogTest, FieldLosesTheFocusBeforeTheClickThatTookIt) {
  Recorder dialog;
  ASSERT_TRUE(dialog.Create(100));
  dialog.ShowWindow(SW_SHOW);
  dialog.GetDlgItem(10)->SetFocus();
  dialog.Take();
  WORK(L"100", L"click 2");
  EXPECT_EQ(dialog.Take(), L"translate kill for-cancel click");
  // A field that complains has the click for its box.
  dialog.GetDlgItem(10)->SetFocus();
  dialog.bad = true;
  WORK(L"100", L"click 2");
  EXPECT_EQ(dialog.Take(), L"translate kill for-cancel");
  // The focus stayed on button 2 after the box, so field 10 has none to lose: no "kill" this time,
  // and the click arrives.
  WORK(L"100", L"click 2");
  EXPECT_EQ(dialog.Take(), L"translate click");
}

TEST_F(DialogTest, LeavingTellsTheFieldFirstAndEachOnce) {
  Recorder dialog;
  ASSERT_TRUE(dialog.Create(100));
  dialog.ShowWindow(SW_SHOW);
  dialog.GetDlgItem(10)->SetFocus();
  dialog.Take();
  dialog.bad = true;
  EXPECT_TRUE(ActivateDrawing(true));
  EXPECT_TRUE(ActivateDrawing(false));
  // One "kill" and one "activate0" for two calls, and none from the box that opened in between.
  // The field hears of it before the dialog does.
  EXPECT_EQ(dialog.Take(), L"kill activate0");
  EXPECT_EQ(ShownBoxes().back().text, L"请输入合法数值！");
  // Coming back gives the field its focus again.
  WORK(L"100", L"hover 10");
  EXPECT_EQ(dialog.Take(), L"activate2");
  EXPECT_EQ(CWnd::GetFocus(), dialog.GetDlgItem(10));
}

TEST_F(DialogTest, HidingAndOwnBoxesLeaveNothing) {
  Recorder dialog;
  ASSERT_TRUE(dialog.Create(100));
  dialog.ShowWindow(SW_SHOW);
  CWnd* field = dialog.GetDlgItem(10);
  field->SetFocus();
  dialog.Take();
  dialog.ShowWindow(SW_HIDE);
  EXPECT_EQ(CWnd::GetFocus(), field);
  EXPECT_TRUE(ActivateDrawing(true));  // a pick beside the hidden dialog
  EXPECT_EQ(CWnd::GetFocus(), field);
  dialog.ShowWindow(SW_SHOW);
  // Hiding, activating the drawing and showing again must not look like leaving: the field keeps
  // the focus throughout, so neither its handler nor the activation is called.
  EXPECT_EQ(dialog.Take(), L"");
}

TEST_F(DialogTest, ChangesByCodeTellWhatTheyShould) {
  Recorder dialog;
  ASSERT_TRUE(dialog.Create(100));
  dialog.Take();
  dialog.text = L"new";
  // Data exchange fills the field without a change event, whereas SetDlgItemText on the same field
  // sends one. For the field of several lines even SetDlgItemText is silent.
  dialog.UpdateData(FALSE);
  EXPECT_EQ(dialog.Take(), L"");
  dialog.SetDlgItemText(10, L"newer");
  EXPECT_EQ(dialog.Take(), L"change");
  dialog.SetDlgItemText(11, L"many\r\nlines");
  EXPECT_EQ(dialog.Take(), L"");
  dialog.ShowWindow(SW_SHOW);
  dialog.Take();
  WORK(L"100", L"type 11 \"ab\"");
  // Showing the dialog gave field 10 the focus, so typing into 11 first takes it away. Then each
  // of the two characters counts as a change.
  EXPECT_EQ(dialog.Take(), L"kill change change");
}

TEST_F(DialogTest, WhatIsComposedIsTypedIntoItsField) {
  Recorder dialog;
  ASSERT_TRUE(dialog.Create(100));
  dialog.ShowWindow(SW_SHOW);
  CWnd& field = *dialog.GetDlgItem(10);
  field.SetFocus();
  dialog.Take();
  Compose(field, "厅");
  EXPECT_EQ(dialog.Take(), L"change");
  dialog.GetDlgItem(11)->SetFocus();
  Compose(field, "，Ａ７．０（");  // comes late, and at full width
  CString text;
  field.GetWindowText(text);
  // The late text still goes to field 10 although 11 has the focus. Letters, digits and the full
  // stop become half width, while the Chinese comma and bracket stay as they were typed.
  EXPECT_EQ(text, L"厅，A7.0（");
}

TEST_F(DialogTest, AWordThatWasTakenBackIsForgottenBeforeTheFocusMoves) {
  Recorder dialog;
  ASSERT_TRUE(dialog.Create(100));
  dialog.ShowWindow(SW_SHOW);
  const struct {
    // Input method events in order: the text still being composed, then the text committed with
    // it.
    std::vector<std::pair<QString, QString>> shownAndDone;
    // True only where a composition ended empty and nothing followed. A commit before or after the
    // empty event, or a new composition as with "m", makes it false.
    bool isTakenBack;
  } cases[] = {{{{"lou", {}}, {{}, {}}}, true},
               {{{"lou", {}}, {{}, "楼"}, {{}, {}}}, false},
               {{{"lou", {}}, {{}, {}}, {{}, "楼"}}, false},
               {{{"lou", {}}, {{}, {}}, {"m", {}}}, false}};
  for (const auto& each : cases) {
    dialog.GetDlgItem(10)->SetFocus();
    for (const auto& [shown, done] : each.shownAndDone) {
      QInputMethodEvent method(shown, {});
      method.setCommitString(done);
      QCoreApplication::sendEvent(dialog.GetDlgItem(10)->Native()->widget, &method);
    }
    EXPECT_EQ(IsTakenBack(), each.isTakenBack) << &each - cases;
    // Moving the focus must clear the state, which also lets the next case start afresh.
    dialog.GetDlgItem(11)->SetFocus();
    EXPECT_FALSE(IsTakenBack());
  }
}

TEST_F(DialogTest, RadiosCountInTemplateOrder) {
  Recorder dialog;
  ASSERT_TRUE(dialog.Create(100));
  dialog.ShowWindow(SW_SHOW);
  WORK(L"100", L"click 1312");
  ASSERT_TRUE(dialog.UpdateData(TRUE));
  // 1312 is the third button in the template, so its position is 2; sorted by id it would be 1.
  EXPECT_EQ(dialog.radio, 2);
  EXPECT_EQ(ReadControl(&dialog, 1311).checked, 0);
}

TEST_F(DialogTest, TabReachesTheChosenRadioAndArrowsGoOnFromThere) {
  Recorder dialog;
  ASSERT_TRUE(dialog.Create(100));
  dialog.ShowWindow(SW_SHOW);
  const auto focus = [] { return CWnd::GetFocus()->GetDlgCtrlID(); };
  WORK(L"100", L"click 1313");
  WORK(L"100", L"key tab");
  EXPECT_EQ(focus(), 13);
  // Tab treats the group as one stop. Going back enters at the chosen 1313, neither at the first
  // button nor at the nearest.
  WORK(L"100", L"key tab shift");
  EXPECT_EQ(focus(), 1313);
  WORK(L"100", L"key right");
  EXPECT_EQ(ReadControl(&dialog, 1312).checked, 1);
  // One that cannot be chosen bars no way to the others.
  dialog.GetDlgItem(13)->SetFocus();
  dialog.GetDlgItem(1312)->EnableWindow(FALSE);
  // 1312 is still the chosen one but disabled, so the group is entered at 1311 instead of being
  // passed over.
  WORK(L"100", L"key tab shift");
  EXPECT_EQ(focus(), 1311);
}

TEST_F(DialogTest, TheFrameIsOnTheButtonThatEnterPresses) {
  Recorder dialog;
  ASSERT_TRUE(dialog.Create(100));
  dialog.ShowWindow(SW_SHOW);
  CDialog page;
  ASSERT_TRUE(page.Create(101, &dialog));
  // Lists the buttons whose left edge is clearly more blue than red, which marks the one Enter
  // would press. Button 21 belongs to the child page, so the frame has to be followed across both
  // windows.
  const auto framed = [&] {  // blue
    CString all;
    for (CWnd* const button : {dialog.GetDlgItem(1), dialog.GetDlgItem(2), page.GetDlgItem(21)}) {
      const QColor edge = PictureOf(button).pixelColor(0, 10);
      if (edge.blue() > edge.red() + 50) all += FormatText(L"%d ", {button->GetDlgCtrlID()});
    }
    return all;
  };
  const auto box = [&] { return PictureOf(dialog.GetDlgItem(13)); };
  const QImage plain = box();
  dialog.GetDlgItem(13)->SetFocus();
  // The check box does not take Enter, so the frame falls back to the default button 1. A push
  // button with the focus takes it over, as 2 and 21 do below.
  EXPECT_EQ(framed(), L"1 ");
  // Focus set by code, before any Tab key, draws no mark on the check box. The last check is the
  // counterpart.
  EXPECT_EQ(box(), plain);
  WORK(L"100", L"key tab");
  WORK(L"100", L"key tab");
  EXPECT_EQ(framed(), L"2 ");
  dialog.Take();
  WORK(L"100", L"key enter");
  EXPECT_EQ(dialog.Take(), L"click");
  WORK(L"100", L"key tab");
  EXPECT_EQ(framed(), L"21 ");
  page.GetDlgItem(21)->EnableWindow(FALSE);  // as some do once they were pressed
  EXPECT_EQ(framed(), L"1 ");
  page.GetDlgItem(21)->EnableWindow();
  WORK(L"100", L"key tab");
  EXPECT_EQ(framed(), L"1 ");
  dialog.GetDlgItem(13)->SetFocus();  // who uses Tab sees where it leads
  EXPECT_NE(box(), plain);
}

TEST_F(DialogTest, ModalRunKeepsItsValuesAndRunsAgain) {
  Recorder dialog(100);
  for (const wchar_t* text : {L"one", L"two"}) {
    // Steps have to be set before DoModal, which does not return until the dialog ends. They may
    // hold the text by reference because they run within this turn of the loop.
    editor.steps = {[&] { WORK(L"100", CString(L"type 10 \"") + text + L"\""); },
                    [] { WORK(L"100", L"key enter"); }};
    EXPECT_EQ(dialog.DoModal(), IDOK);
    EXPECT_EQ(dialog.text, text);
    // The window is gone after each run but the members keep their values; the same object can
    // then be run again.
    EXPECT_EQ(dialog.GetSafeHwnd(), nullptr);
  }
  EXPECT_EQ(dialog.DoModal(), IDCANCEL);  // nobody answers
}

TEST_F(DialogTest, WindowsUnderAModalOneTakeNoInput) {
  Recorder under, modal(100);
  ASSERT_TRUE(under.Create(100));
  under.ShowWindow(SW_SHOW);
  editor.steps = {[&] {
    EXPECT_FALSE(under.IsWindowEnabled());
    EXPECT_FALSE(MainFrame()->IsWindowEnabled());
    DrawingView()->SetFocus();
    // Focus asked for by code must not get past the modal dialog either.
    EXPECT_EQ(CWnd::GetActiveWindow(), &modal);
    WORK(L"100", L"key esc");
  }};
  EXPECT_EQ(modal.DoModal(), IDCANCEL);
  EXPECT_TRUE(under.IsWindowEnabled());
  EXPECT_TRUE(MainFrame()->IsWindowEnabled());
}

TEST_F(DialogTest, AbortLeavesNoDialogBehind) {
  struct Abort {};
  struct Thrower : CDialog {
    using CDialog::CDialog;
    BOOL OnCommand(WPARAM, LPARAM) override { throw Abort(); }
  } dialog(100);
  // The command is only posted here; the second step delivers it, so the exception starts inside
  // the modal loop and has to pass through DoModal.
  editor.steps = {[&] { dialog.PostMessage(WM_COMMAND, 5); }, [] { QCoreApplication::processEvents(); }};
  EXPECT_THROW(dialog.DoModal(), Abort);
  EXPECT_EQ(dialog.GetSafeHwnd(), nullptr);
  // The main window is disabled during a modal run, so it must be enabled again on the way out by
  // exception too.
  EXPECT_TRUE(MainFrame()->IsWindowEnabled());
  editor.aborting = true;
  EXPECT_EQ(CDialog(100).DoModal(), IDCANCEL);
}

TEST_F(DialogTest, ClosedModelessDialogStillAnswers) {
  Recorder dialog;
  ASSERT_TRUE(dialog.Create(100));
  dialog.ShowWindow(SW_SHOW);
  WORK(L"100", L"click 1313");
  WORK(L"100", L"close");
  // Closing a modeless dialog only hides it. Its controls can still be read until DestroyWindow,
  // after which a second destroy, data exchange and the lookup of controls all fail quietly.
  EXPECT_FALSE(dialog.IsWindowVisible());
  EXPECT_TRUE(IsWindow(&dialog));
  EXPECT_TRUE(dialog.UpdateData(TRUE));
  EXPECT_EQ(dialog.radio, 1);
  EXPECT_TRUE(dialog.DestroyWindow());
  EXPECT_FALSE(dialog.DestroyWindow());
  EXPECT_FALSE(dialog.UpdateData(TRUE));
  EXPECT_EQ(dialog.GetDlgItem(10), nullptr);
}

TEST_F(DialogTest, EditorHearsWhatAClosingDialogPosted) {
  struct Poster : CDialog {
    using CDialog::CDialog;
    void OnCancel() override {
      // Posted before the base class closes the dialog; the text must still arrive.
      GetDrawingLink()->Post(L" ");
      CDialog::OnCancel();
    }
  } dialog;
  ASSERT_TRUE(dialog.Create(100));
  dialog.ShowWindow(SW_SHOW);
  editor.waiting = true;
  WORK(L"100", L"close");
  EXPECT_EQ(editor.closed, L" ");
}

struct Exchange : CDialog {
  using CDialog::CDialog;
  double number = 3.5;
  CString text = L"30";
  // Counts the reading passes that got to the end. A failed conversion or range check leaves
  // DoDataExchange by an exception, so the line that counts is not reached.
  int taken = 0;
  void DoDataExchange(CDataExchange* exchange) override {
    DDX_Text(exchange, 10, number);
    // Has to follow the exchange of its own control directly, since a failed check puts the focus
    // back on the control exchanged last.
    DDV_MinMaxDouble(exchange, number, 0, 100);
    DDX_CBString(exchange, 12, text);
    if (exchange->m_bSaveAndValidate) taken++;
  }
};

TEST_F(DialogTest, WrongNumbersKeepTheDialogOpen) {
  const struct {
    const wchar_t* typed;
    bool good;
  } cases[] = {{L"12.25", true}, {L" 7 ", true},  {L"", false},   {L"12a", false},
               {L"0x10", false}, {L"101", false}, {L"nan", false}};
  for (const auto& test : cases) {
    Exchange dialog;
    ASSERT_TRUE(dialog.Create(100));
    dialog.SetDlgItemText(10, test.typed);
    const size_t boxes = ShownBoxes().size();
    EXPECT_EQ(dialog.UpdateData(TRUE), test.good) << ToUtf8(test.typed);
    // A refused value brings up exactly one box, so the range check adds no second one after a
    // failed conversion.
    EXPECT_EQ(ShownBoxes().size() - boxes, test.good ? 0u : 1u);
    EXPECT_EQ(dialog.taken, test.good);
  }
}

TEST_F(DialogTest, ComboTakesTheItemThatEqualsTheWholeText) {
  Exchange dialog;
  ASSERT_TRUE(dialog.Create(100));
  auto* combo = static_cast<CComboBox*>(dialog.GetDlgItem(12));
  for (const wchar_t* item : {L"300", L"350", L"h+", L"H+"}) combo->AddString(item);
  dialog.UpdateData(FALSE);
  // "30" is only the beginning of "300", so it stays as free text with nothing selected, though
  // FindString, which matches beginnings, finds item 0.
  EXPECT_EQ(combo->GetWindowTextW(), L"30");
  EXPECT_EQ(combo->GetCurSel(), -1);
  EXPECT_EQ(combo->FindString(-1, L"30"), 0);
  dialog.text = L"H+";
  dialog.UpdateData(FALSE);
  // The exchange respects case and picks item 3, while FindStringExact ignores it and stops at
  // "h+", item 2.
  EXPECT_EQ(combo->GetCurSel(), 3);
  EXPECT_EQ(combo->FindStringExact(-1, L"H+"), 2);
}

TEST_F(DialogTest, MissingOrDamagedResourcesAreReported) {
  CDialog missing(4711);
  EXPECT_FALSE(missing.Create(4711));
  EXPECT_EQ(missing.DoModal(), -1);
  EXPECT_NE(editor.printed.Find(L"4711"), -1);

  TestResources damaged(
      "1 DIALOGEX 0, 0, 50, 50\nBEGIN\n  LTEXT \"a\", 5, 1, 1, 10\n  LTEXT \"b\", 6, 1, 1, 10, 8\n"
      "  WHEEL 7, 1, 1, 1, 1\nEND\n2 BITMAP \"none.bmp\"\n3 DIALOGEX 0, 0, 50, 50, MAYBE\n"
      "BEGIN\n  LTEXT \"c\", 5, 1, 1, 10, 8\nEND\n4 DIALOGEX 0, 0, 20, 20 BEGIN END\nSTRINGTABLE BEGIN 9 "
      "\"say \"\"x\"\"\" END");
  // A damaged line costs only itself: the first LTEXT lacks a height and WHEEL is no control, yet
  // "b" remains in dialog 1, and dialog 4 and the string after it still load.
  EXPECT_EQ(damaged.handle->Errors().size(), 3u);
  EXPECT_EQ(damaged.handle->Errors()[0].substr(0, 10), "test.rc:3:");
  ASSERT_NE(damaged.handle->Dialog(1), nullptr);
  EXPECT_EQ(damaged.handle->Dialog(1)->controls.size(), 1u);
  EXPECT_NE(damaged.handle->Dialog(4), nullptr);
  EXPECT_EQ(*damaged.handle->Text(9), L"say \"x\"");
  EXPECT_EQ(FindPicture("BITMAP", 2), "");
  EXPECT_NE(editor.printed.Find(L"none.bmp"), -1);
}

TEST_F(DialogTest, MessageBoxesShowPlainTextAndTakeTheScriptsAnswer) {
  editor.answers = {IDNO};
  EXPECT_EQ(MessageBox(nullptr, L"<C30>项已经存在!", L"岱衡软件", MB_YESNO), IDNO);
  // The one prepared answer is used up, so this box gets its answer without a script.
  EXPECT_EQ(MessageBox(nullptr, L"继续吗?", L"岱衡软件", MB_OKCANCEL), IDOK);
  // The text in angle brackets must come through as written and not be taken for markup. It is the
  // last box but one.
  EXPECT_EQ(ShownBoxes()[ShownBoxes().size() - 2].text, L"<C30>项已经存在!");
}

TEST_F(DialogTest, MessageBoxesAnswerKeys) {
  const struct {
    UINT buttons;
    int key, answer;
  } cases[] = {{MB_OK, VK_ESCAPE, IDOK},
               {MB_YESNO, 'N', IDNO},
               {MB_YESNO, 'Y', IDYES},
               {MB_OKCANCEL, VK_ESCAPE, IDCANCEL},
               {MB_YESNOCANCEL, 'N', IDNO}};
  struct Desk : TestEditor {
    // Makes the boxes really open and wait for a key.
    bool IsHeadless() const override { return false; }
  } desk;
  for (const auto& [buttons, key, answer] : cases) {
    // The key is copied by name because a structured binding cannot be captured directly before
    // C++20.
    desk.steps = {[key = key] { KeyInput(key, {}); }};
    EXPECT_EQ(MessageBox(nullptr, L"继续吗?", L"岱衡软件", buttons), answer) << buttons;
    // An empty list proves that the key was really pressed and the box did not answer by itself.
    EXPECT_TRUE(desk.steps.empty());
  }
}

TEST_F(DialogTest, ADoubleClickTakesAWholeNumber) {
  CDialog dialog;
  ASSERT_TRUE(dialog.Create(100));
  dialog.ShowWindow(SW_SHOW);
  WORK(L"100", L"type 10 \"约 3.75\"");
  WORK(L"100", L"double 10 30,6");
  WORK(L"100", L"keys \"7\"");
  CString text;
  dialog.GetDlgItemText(10, text);
  // The double click selects "3.75" across its decimal point, so the 7 replaces the whole number
  // and leaves the text before it.
  EXPECT_EQ(text, L"约 7");
}

TEST_F(DialogTest, FileNamesGetTheChosenKind) {
  const std::string folder = resources.handle->path;
  const CString place = SystemPath(folder) + L"\\";
  const struct {
    const wchar_t* name;
    int filter;
    const wchar_t* path;
  } cases[] = {{L"table", 1, L"table.txt"},       {L"there.txt", 1, L"there.txt"},
               {L"table", 2, L"table.xls"},       {L"table.dbf", 2, L"table.dbf"},
               {L"1.坐标表", 1, L"1.坐标表.txt"}, {L"table", 3, L"table.csv"}};
  // Would bring up the question about replacing if "there.txt" were wrongly given a second
  // extension.
  std::ofstream(folder + "/there.txt.txt") << "x";
  for (const auto& test : cases) {
    CFileDialog dialog(FALSE, L"csv", nullptr, OFN_OVERWRITEPROMPT,
                       L"文本|*.txt|表格|*.xls;*.xlsx|所有文件|*.*||");
    dialog.m_ofn.nFilterIndex = test.filter;
    editor.files = {place + test.name};
    EXPECT_EQ(dialog.DoModal(), IDOK);
    EXPECT_EQ(dialog.GetPathName(), place + test.path);
  }
  std::ofstream(folder + "/there.txt") << "x";
  std::ofstream(folder + "/1.plan.txt") << "x";
  CFileDialog dialog(FALSE, L"txt");
  // The question is asked about the completed name: "1.plan" does not exist, but "1.plan.txt"
  // does. Answering no ends the run as cancelled.
  for (const wchar_t* const name : {L"there.txt", L"1.plan"}) {
    editor.files = {place + name};
    editor.answers = {IDNO};
    EXPECT_EQ(dialog.DoModal(), IDCANCEL);
  }
  EXPECT_EQ(dialog.DoModal(), IDCANCEL);  // nobody answers

  std::ofstream(folder + "/plain") << "x";
  CFileDialog opening(TRUE, L"txt", nullptr, OFN_FILEMUSTEXIST);
  editor.files = {place + L"plain"};
  EXPECT_EQ(opening.DoModal(), IDOK);
  // When opening, a file that exists under the bare name wins over the default extension; "1.plan"
  // below is completed only because no such file exists.
  EXPECT_EQ(opening.GetPathName(), place + L"plain");
  editor.files = {place + L"1.plan"};
  EXPECT_EQ(opening.DoModal(), IDOK);
  EXPECT_EQ(opening.GetPathName(), place + L"1.plan.txt");
}

TEST_F(DialogTest, EnterAloneReplacesNoFileThatTheUserChose) {
  struct Desk : TestEditor {
    bool IsHeadless() const override { return false; }
  } desk;
  const std::string file = resources.handle->path + std::string("/there.txt");
  std::ofstream(file) << "x";
  CFileDialog dialog(FALSE, L"txt", SystemPath(file), OFN_OVERWRITEPROMPT);
  // Declared before the timer, whose callback refers to it, so it outlives the timer.
  int asked = 0;
  QTimer user;
  user.callOnTimeout([&] {
    // While the question about replacing is in front, the cast gives null and the timer waits. The
    // pointer is a QDialog because accept is protected in QFileDialog.
    QDialog* const open = qobject_cast<QFileDialog*>(QApplication::activeModalWidget());
    if (open) asked++ == 0 ? open->accept() : open->reject();
  });
  user.start(10);
  const auto pressEnter = [] { KeyInput(VK_RETURN, {}); };
  desk.steps = {pressEnter};
  // The first accept leads to the question, Enter there declines, and the file dialog comes back
  // to be rejected by the second call.
  EXPECT_EQ(dialog.DoModal(), IDCANCEL);
  EXPECT_EQ(asked, 2);  // and asks for another name
  EXPECT_TRUE(desk.steps.empty());

  desk.files = {SystemPath(file)};  // a script means the one that it names
  desk.steps = {pressEnter};
  EXPECT_EQ(dialog.DoModal(), IDOK);
}

}  // namespace
