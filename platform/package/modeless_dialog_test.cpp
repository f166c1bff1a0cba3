// Dialogs beside a command: hiding for picks, stepping aside for prompts, tabs and folding groups.
#include "platform/package/modeless_dialog.h"

#include <gtest/gtest.h>

#include "platform/package/folding_group.h"
#include "platform/windows/dialogs/dialog_driver.h"
#include "platform/windows/dialogs/property_sheet.h"
#include "testing/dialog_script.h"

namespace {

// Drives dialogs made from the script resources 100 to 103 and checks their visibility, focus,
// exchanged data and the text posted to the drawing. WORK names a dialog by its resource number
// and does one step in it, such as a click or typing; editor.steps holds the steps that run while
// DoModal waits. editor.waiting says whether a command waits, and editor.posted collects what the
// dialogs send it. TextDialog posts only while a command waits, so a test sets the flag before the
// activation changes.
const char* const kScript = R"(
100 DIALOGEX 0, 0, 200, 120
STYLE WS_POPUP | WS_CAPTION | WS_SYSMENU
CAPTION "文字"
FONT 9, "宋体", 0, 0, 134
BEGIN
  EDITTEXT 10, 4, 4, 60, 12
  LISTBOX 11, 70, 4, 60, 40
  GROUPBOX "设置", 12, 4, 50, 120, 40
  AUTOCHECKBOX "内", 13, 10, 62, 40, 10
  PUSHBUTTON "拾取", 14, 4, 95, 40, 14
  DEFPUSHBUTTON "确定", 1, 50, 95, 40, 14
END
101 DIALOGEX 0, 0, 160, 100
STYLE WS_POPUP | WS_CAPTION | WS_SYSMENU
CAPTION "绘制轴网"
FONT 9, "宋体", 0, 0, 134
BEGIN
  CONTROL "", 20, "SysTabControl32", WS_TABSTOP, 4, 4, 150, 70
  DEFPUSHBUTTON "确定", 1, 50, 80, 40, 14
END
102 DIALOGEX 0, 0, 120, 40
STYLE WS_CHILD
CAPTION "一"
FONT 9, "宋体", 0, 0, 134
BEGIN
  EDITTEXT 21, 4, 4, 60, 12
END
103 DIALOGEX 0, 0, 120, 40
STYLE WS_CHILD
CAPTION "二"
FONT 9, "宋体", 0, 0, 134
BEGIN
  EDITTEXT 22, 4, 4, 60, 12
END
)";

class ModelessTest : public testing::Test {
 protected:
  // Built before the editor and destroyed after it, so the templates are there as long as the
  // editor is.
  TestResources resources{kScript};
  TestEditor editor;
};

// A text dialog as commands have them: leaving it takes the data and asks the command to read them.
class TextDialog : public CModelessDialog {
 public:
  using CModelessDialog::CModelessDialog;
  CString text;
  std::function<void()> pick;
  void DoDataExchange(CDataExchange* exchange) override { DDX_Text(exchange, 10, text); }
  // An empty std::function throws when it is called, so a test sets pick before it clicks button
  // 14.
  void OnPick() { pick(); }
  // The data are taken before the text is posted: a command that wakes up on it must find the new
  // text already in the member.
  void OnActivate(UINT state, CWnd* other, BOOL minimised) {
    CModelessDialog::OnActivate(state, other, minimised);
    if (state != WA_INACTIVE) return;
    UpdateData(TRUE);
    if (IsCommandWaiting()) GetDrawingLink()->Post(L"` ");
  }
  DECLARE_MESSAGE_MAP()
};
BEGIN_MESSAGE_MAP(TextDialog, CModelessDialog)
ON_BN_CLICKED(14, &TextDialog::OnPick)
ON_WM_ACTIVATE()
END_MESSAGE_MAP()

TEST_F(ModelessTest, PickReachesTheFieldThatHadTheFocus) {
  TextDialog dialog;
  ASSERT_TRUE(dialog.Create(100));
  dialog.ShowWindow(SW_SHOW);
  editor.waiting = true;
  CWnd* field = dialog.GetDlgItem(10);
  field->SetFocus();
  // Showing and focusing may have posted something already; from here on only what the pick causes
  // is seen.
  editor.posted.Empty();
  {
    XPushAutoHide hide(&dialog);
    // A second guard on a dialog that is already hidden: it must come back once, after both have
    // ended.
    XPushAutoHide again(&dialog);
    EXPECT_FALSE(dialog.IsWindowVisible());
    dialog.BeginEditorCommand();
    EXPECT_EQ(CWnd::GetFocus(), DrawingView());
    ActivateDrawing(true);
    dialog.CompleteEditorCommand();
    // The pick is over, yet the guards still hold the dialog hidden; only the focus goes back to
    // its field.
    EXPECT_FALSE(dialog.IsWindowVisible());
    EXPECT_EQ(CWnd::GetFocus(), field);
  }
  EXPECT_TRUE(dialog.IsWindowVisible());
  // A command was waiting all the time, so neither hiding nor the pick may count as leaving the
  // dialog.
  EXPECT_EQ(editor.posted, L"");
  // Only now the pointer comes over the drawing.
  WORK(L"100", L"type 10 \"新\"");
  ActivateDrawing(false);
  // The dialog is inactive already. A second post would make the text "` ` " instead of "` ".
  ActivateDrawing(false);
  EXPECT_EQ(dialog.text, L"新");
  EXPECT_EQ(editor.posted, L"` ");
}

TEST_F(ModelessTest, EnterBesideACommandTakesTheDataAndStays) {
  TextDialog dialog;
  ASSERT_TRUE(dialog.Create(100));
  dialog.ShowWindow(SW_SHOW);
  editor.waiting = true;
  WORK(L"100", L"type 10 \"柱\"");
  WORK(L"100", L"key enter");
  EXPECT_TRUE(dialog.IsWindowVisible());
  EXPECT_EQ(dialog.text, L"柱");
  // TextDialog posts from OnActivate, so this one text shows that Enter made the dialog inactive
  // once.
  EXPECT_EQ(editor.posted, L"` ");
  EXPECT_EQ(CWnd::GetActiveWindow(), MainFrame());
  // Without a waiting command the same key closes the dialog.
  editor.waiting = false;
  WORK(L"100", L"key enter");
  EXPECT_FALSE(dialog.IsWindowVisible());
}

TEST_F(ModelessTest, EndedDialogAnswersUntilItsHandlerIsDone) {
  TextDialog dialog(100);
  dialog.pick = [&] {
    // The cast to a reference throws if the control is not wrapped as a CListBox, so the wrapper's
    // type is tested as well.
    auto& list = dynamic_cast<CListBox&>(*dialog.GetDlgItem(11));
    list.AddString(L"第一行");
    // Ending only marks the dialog here: its controls must still answer until pick returns, as the
    // row read below shows.
    dialog.EndDialog(IDOK);
    CString row;
    list.GetText(0, row);
    EXPECT_EQ(row, L"第一行");
    dialog.BeginEditorCommand();
    EXPECT_TRUE(MainFrame()->IsWindowEnabled());
    dialog.CompleteEditorCommand(TRUE);
    // Completing brings a running dialog back, but not one that has ended.
    EXPECT_FALSE(dialog.IsWindowVisible());
  };
  editor.steps = {[] { WORK(L"100", L"click 14"); }};
  EXPECT_EQ(dialog.DoModal(), IDOK);
}

TEST_F(ModelessTest, PromptsInAModalDialogBringItBackOrCancelIt) {
  TextDialog dialog(100);
  bool cancel = false;
  dialog.pick = [&] {
    dialog.BeginEditorCommand();
    EXPECT_FALSE(dialog.IsWindowVisible());
    if (cancel)
      dialog.CancelEditorCommand();
    else
      dialog.CompleteEditorCommand();
    EXPECT_EQ(dialog.IsWindowVisible() != FALSE, !cancel);
    // In both cases DoModal has not returned yet, so the main frame must be locked again.
    EXPECT_FALSE(MainFrame()->IsWindowEnabled());
  };
  // The first click completes its prompt, the middle step sets the flag, and the second click
  // cancels, which makes DoModal return IDCANCEL.
  editor.steps = {[] { WORK(L"100", L"click 14"); }, [&] { cancel = true; },
                  [] { WORK(L"100", L"click 14"); }};
  EXPECT_EQ(dialog.DoModal(), IDCANCEL);
  EXPECT_TRUE(MainFrame()->IsWindowEnabled());
}

// A dialog that lives as long as its window, and ends it from within a handler.
struct OwnLife : CModelessDialog {
  // The prefix ++ gives the caller's counter itself, so the reference member binds to it and the
  // destructor counts the same one down.
  explicit OwnLife(int& alive) : alive(++alive) {}
  ~OwnLife() override { alive--; }
  // The last call a window makes to its object. It deletes the object, so the dialog must come
  // from new and nothing may touch it afterwards.
  void PostNcDestroy() override { delete this; }
  void OnCancel() override { DestroyWindow(); }
  void OnPress() { DestroyWindow(); }
  // The flag keeps the other endings apart from this one, since the field can lose the focus in
  // them too.
  void OnLeave() {
    if (endsWhenLeft) DestroyWindow();
  }
  int& alive;
  bool endsWhenLeft = false;
  DECLARE_MESSAGE_MAP()
};
BEGIN_MESSAGE_MAP(OwnLife, CModelessDialog)
ON_BN_CLICKED(14, &OwnLife::OnPress)
ON_EN_KILLFOCUS(10, &OwnLife::OnLeave)
END_MESSAGE_MAP()

TEST_F(ModelessTest, DialogsMayDeleteThemselves) {
  int alive = 0;
  // The last way ends the dialog by focus alone: clicking list 11 takes it from field 10, which
  // calls OnLeave.
  for (const wchar_t* end : {L"close", L"click 14", L"key esc", L"click 11"}) {
    auto* const dialog = new OwnLife(alive);
    ASSERT_TRUE(dialog->Create(100));
    dialog->ShowWindow(SW_SHOW);
    dialog->GetDlgItem(10)->SetFocus();
    dialog->endsWhenLeft = end == CString(L"click 11");
    // Leaves a command that no map entry here handles in the queue, so that one may still be under
    // way when the object goes.
    dialog->PostMessage(WM_COMMAND, 99);
    WORK(L"100", end);
    PumpWindows(false);
    EXPECT_EQ(alive, 0) << ToUtf8(end);
  }
}

TEST_F(ModelessTest, TipsAreReplacedAndRemoved) {
  TextDialog dialog;
  ASSERT_TRUE(dialog.Create(100));
  dialog.AddTip(14, L"屏幕取词");
  dialog.AddTip(14, L"<b>拾取</b>");
  EXPECT_EQ(ReadControl(&dialog, 14).tip, L"<b>拾取</b>");
  // An empty text takes the tip away.
  dialog.AddTip(14, L"");
  EXPECT_EQ(ReadControl(&dialog, 14).tip, L"");
}

TEST_F(ModelessTest, GroupFoldsWhatItHolds) {
  WGroupDlg dialog;
  WGroupCtrl group;
  ASSERT_TRUE(dialog.Create(100));
  ASSERT_TRUE(group.SubclassDlgItem(12, &dialog));
  dialog.ShowWindow(SW_SHOW);
  CRect before, after, button;
  dialog.GetWindowRect(before);
  WORK(L"100", L"click 12 20,6");
  dialog.GetWindowRect(after);
  // Folding takes 60 - 16 = 44 pixels from the window's height.
  EXPECT_EQ(before.Height() - after.Height(), 60 - 16);
  EXPECT_FALSE(ReadControl(&dialog, 13).visible);
  dialog.GetDlgItem(14)->GetWindowRect(button);
  // Button 14 stands below the group in the script; its centre must still lie inside the shortened
  // window.
  EXPECT_TRUE(after.PtInRect(button.CenterPoint()));
  WORK(L"100", L"click 12 20,6");
  dialog.GetWindowRect(after);
  EXPECT_EQ(before, after);
  EXPECT_TRUE(ReadControl(&dialog, 13).visible);
}

TEST_F(ModelessTest, TabsShowTheirPages) {
  struct Sheet : CAcUiTabMainDialog {
    using CAcUiTabMainDialog::CAcUiTabMainDialog;
    CAcUiTab tab;
    CAcUiTabChildDialog first, second;
    BOOL OnInitDialog() override {
      // Comes first because it runs DoDataExchange, which binds tab to control 20; the calls below
      // need that control.
      CAcUiTabMainDialog::OnInitDialog();
      SetAcadTabPointer(&tab);
      AddTab(0, L"直线轴网", 102, &first);
      AddTab(1, L"圆弧轴网", 103, &second);
      return TRUE;
    }
    void DoDataExchange(CDataExchange* exchange) override { DDX_Control(exchange, 20, tab); }
  } sheet;
  ASSERT_TRUE(sheet.Create(101));
  sheet.ShowWindow(SW_SHOW);
  EXPECT_TRUE(sheet.first.IsWindowVisible());
  EXPECT_FALSE(sheet.second.IsWindowVisible());
  WORK(L"101", L"choose 20 \"圆弧轴网\"");
  EXPECT_EQ(sheet.GetActivePage(), &sheet.second);
  EXPECT_FALSE(sheet.first.IsWindowVisible());
  // Field 22 belongs to page 103 but is reached through the sheet 101.
  WORK(L"101", L"type 22 \"90\"");
  EXPECT_EQ(ReadControl(&sheet, 22).text, L"90");
}

TEST_F(ModelessTest, SheetsMakePagesWhenTheyAreWanted) {
  struct Page : CPropertyPage {
    using CPropertyPage::CPropertyPage;
    int id = 0, value = 3;
    void DoDataExchange(CDataExchange* exchange) override { DDX_Text(exchange, id, value); }
  } first(102), second(103);
  // DoDataExchange looks for the field by this id, so it is set before the page gets a window.
  first.id = 21, second.id = 22;
  CPropertySheet sheet(L"表格属性");
  sheet.AddPage(&first);
  sheet.AddPage(&second);
  editor.steps = {[&] {
                    EXPECT_EQ(second.GetSafeHwnd(), nullptr);
                    WORK(L"102", L"type 21 \"x\"");
                    EXPECT_FALSE(sheet.SetActivePage(1));  // a wrong number stays
                    WORK(L"102", L"type 21 \"7\"");
                    EXPECT_TRUE(sheet.SetActivePage(1));
                  },
                  [&] { sheet.EndDialog(32781); }};
  EXPECT_EQ(sheet.DoModal(), 32781);
  // The number was taken when the page was left, so it stays although the sheet ended with a code
  // of its own.
  EXPECT_EQ(first.value, 7);
  // The same sheet and pages run a second time, now ended by OK.
  editor.steps = {[&] { sheet.PressButton(PSBTN_OK); }};
  EXPECT_EQ(sheet.DoModal(), IDOK);
}

}  // namespace
