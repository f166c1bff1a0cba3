// Dialogs beside waiting prompts: what the user does in one reaches the other in order.
#include "platform/host/dialogs/cad_dialog.h"

#include "platform/host/editor/commands.h"
#include "platform/host/editor/editor.h"
#include "platform/windows/base/crt.h"
#include "platform/windows/dialogs/dialog_driver.h"
#include "testing/dialog_script.h"
#include "testing/drawing_test.h"

namespace {

// Plays scripted input against a dialog and a prompt that are open together and checks what
// reaches the command, and in which order. The dialog takes its data when it loses the activation
// and posts a keyword, which AskPoints writes down as a refresh. Each point is noted with the
// height that held when it came. The expected texts therefore show whether a value was read before
// the click that followed it.
const char* const kScript = R"(
100 DIALOGEX 0, 0, 120, 60
STYLE WS_POPUP | WS_CAPTION | WS_SYSMENU
CAPTION "文字"
FONT 9, "宋体", 0, 0, 134
BEGIN
  EDITTEXT 10, 4, 4, 60, 12
  PUSHBUTTON "点取", 14, 4, 20, 40, 14
  DEFPUSHBUTTON "确定", 1, 50, 20, 40, 14
END
)";

// A dialog with a height that must be above 0. Leaving it asks the command to read it again.
class HeightDialog : public CAcUiDialog {
 public:
  using CAcUiDialog::CAcUiDialog;
  CString height = L"3.5";
  // Off while the dialog closes or runs modally, so that losing the activation posts nothing.
  bool posts = true;

 protected:
  void DoDataExchange(CDataExchange* exchange) override { DDX_Text(exchange, 10, height); }
  void OnLeaveHeight() {
    if (_wtof(GetDlgItem(10)->GetWindowTextW()) >= 1) return;
    MessageBox(L"请输入＞0的数值！", L"岱衡软件", MB_ICONEXCLAMATION);
    // Puts back the last height that the member took.
    SetDlgItemText(10, height);
  }
  void OnActivate(UINT state, CWnd* other, BOOL minimised) {
    CAcUiDialog::OnActivate(state, other, minimised);
    if (state != WA_INACTIVE) return;
    UpdateData(TRUE);
    // The sign is a keyword of the prompt in AskPoints, and the blank after it ends the input.
    if (posts) acedPostCommand(L"` ");
  }
  void OnClose() {
    // Closing takes the activation away as well. With posts off only the blank below is sent,
    // which a waiting prompt takes as Enter.
    posts = false;
    acedPostCommand(L" ");
    CAcUiDialog::OnClose();
  }
  void OnPoint() {
    BeginEditorCommand();
    ads_point point;
    // The height is the y of the point: 5,25 gives 25.
    if (acedGetPoint(nullptr, L"\n高度点:", point) == RTNORM) height.Format(L"%g", point[1]);
    CompleteEditorCommand();
    UpdateData(FALSE);
  }
  DECLARE_MESSAGE_MAP()
};
BEGIN_MESSAGE_MAP(HeightDialog, CAcUiDialog)
ON_EN_KILLFOCUS(10, &HeightDialog::OnLeaveHeight)
ON_BN_CLICKED(14, &HeightDialog::OnPoint)
ON_WM_ACTIVATE()
ON_WM_CLOSE()
END_MESSAGE_MAP()

class CadDialogTest : public DrawingTest {
 protected:
  // Asks for points until something else comes; writes down what came.
  CString AskPoints() {
    CString came;
    // The bound ends a test whose prompts would go on bringing points or keywords.
    for (int i = 0; i < 20; i++) {
      ads_point point;
      // Needed before each prompt, as the keyword holds for one only. Without flags, Enter comes
      // back as RTNONE.
      acedInitGet(0, L"` ");
      const int code = acedGetPoint(nullptr, L"\n点:", point);
      if (code == RTNORM)
        came.AppendFormat(L"(%g,%g)%s ", point[0], point[1], dialog.height);
      else if (code == RTKWORD)
        came += L"refresh ";
      else
        return came + (code == RTNONE ? L"enter" : L"end");
    }
    return came;
  }
  // Declared before the dialog and so destroyed after it: the template outlives the window made
  // from it.
  TestResources resources{kScript};
  HeightDialog dialog;
};

TEST_F(CadDialogTest, WrongValueIsPutBackBeforeTheClickCounts) {
  ASSERT_TRUE(dialog.Create(100));
  dialog.ShowWindow(SW_SHOW);
  // Counted beforehand, so that only the box of this test makes the difference.
  const size_t boxes = ShownBoxes().size();
  Feed(L"dlg 100 type 10 \"0\"\npt 1,2\nbox 1\npt 3,4\nenter");
  // One refresh and 3.5 beside both points: the typed 0 never reached the command.
  EXPECT_EQ(AskPoints(), L"refresh (1,2)3.5 (3,4)3.5 enter");
  EXPECT_EQ(ShownBoxes().size(), boxes + 1);
}

TEST_F(CadDialogTest, ChangedValueIsReadBeforeTheClick) {
  ASSERT_TRUE(dialog.Create(100));
  dialog.ShowWindow(SW_SHOW);
  // The moves bring no answer of their own. The blank posted on closing ends the list as Enter.
  Feed(L"dlg 100 type 10 \"7\"\nmove 0,0\nmove 1,1\npt 1,2\ndlg 100 close");
  EXPECT_EQ(AskPoints(), L"refresh (1,2)7 enter");
  EXPECT_FALSE(dialog.IsWindowVisible());
}

TEST_F(CadDialogTest, TypedTextWaitsForWhatTheDialogPosts) {
  ASSERT_TRUE(dialog.Create(100));
  dialog.ShowWindow(SW_SHOW);
  Feed(L"dlg 100 type 10 \"7\"\ntext 12,34\nenter");
  EXPECT_EQ(AskPoints(), L"refresh (12,34)7 enter");
}

// Commands that answer an Escape by asking on would run for ever without the dialog that the user has closed.
TEST_F(CadDialogTest, ClosedDialogEndsItsCommand) {
  // The command is a lambda without captures, so the dialog and the counter must be static to be
  // seen in it.
  static HeightDialog* shown;
  static int asked;
  shown = &dialog;
  asked = 0;
  ASSERT_TRUE(dialog.Create(100));
  CommandStack()->addCommand(L"TEST", L"ASKON", L"ASKON", 0, [] {
    shown->ShowWindow(SW_SHOW);
    ads_point point;
    // The loop has no way out of its own; the command has to be ended from outside, and LINE must
    // still draw its one entity afterwards.
    for (;; asked++) acedGetPoint(nullptr, L"\n点:", point);
  });
  Run(L"run ASKON 1,1\ndlg 100 close\nrun LINE 0,0 5,5 .");
  CommandStack()->removeGroup(L"TEST");
  EXPECT_EQ(asked, 14);  // a point, the answer that the dialog posted, and twelve more
  EXPECT_EQ(Entities().size(), 1u);
}

TEST_F(CadDialogTest, PromptIsPrintedAgainAfterABox) {
  ASSERT_TRUE(dialog.Create(100));
  dialog.ShowWindow(SW_SHOW);
  Feed(L"dlg 100 type 10 \"0\"\nmove 1,1\nbox 1\nesc");
  ads_point point;
  EXPECT_EQ(acedGetPoint(nullptr, L"\n点:", point), RTCAN);
  // The text of the box stands between two prints of the same prompt.
  EXPECT_TRUE(HasPrinted(L"\n点:\n" + ShownBoxes().back().text + L"\n点:"));
}

TEST_F(CadDialogTest, DialogMayAskByItself) {
  HeightDialog modal(100);
  modal.posts = false;
  // The button runs OnPoint inside the modal loop, the point answers its prompt, and the field
  // must show 25 before OK is clicked.
  Feed(L"dlg 100 click 14\npt 5,25\ndlg 100 expect 10 \"25\"\ndlg 100 click 1");
  EXPECT_EQ(modal.DoModal(), IDOK);
  EXPECT_EQ(modal.height, L"25");
}

}  // namespace
