// Dialogs beside a command: tips, hiding for a pick.
#include "platform/package/modeless_dialog.h"

#include "platform/windows/window/drawing_link.h"
#include "platform/windows/window/window_place.h"

// Gives modeless dialogs a steady tick, tool tips and a way to step aside for a pick. The timer
// runs from OnInitDialog to OnDestroy, and WindowProc lets its ticks through to OnTimer only while
// the dialog is visible.
IMPLEMENT_DYNAMIC(LumCAcUiDialog, CAcUiDialog)
IMPLEMENT_DYNAMIC(CModelessDialog, LumCAcUiDialog)

static constexpr uintptr_t kTick = 0x4C55;

BEGIN_MESSAGE_MAP(CModelessDialog, LumCAcUiDialog)
ON_WM_DESTROY()
ON_WM_TIMER()
END_MESSAGE_MAP()

bool CModelessDialog::IsCommandWaiting() const {
  const DrawingLink* link = GetDrawingLink();
  return IsModeless() && link && link->IsWaiting();
}

BOOL CModelessDialog::OnInitDialog() {
  SetTimer(kTick, 200);
  return LumCAcUiDialog::OnInitDialog();
}
void CModelessDialog::OnDestroy() {
  KillTimer(kTick);
  tips_.reset();
  LumCAcUiDialog::OnDestroy();
}
void CModelessDialog::OnTimer(uintptr_t) {}

LRESULT CModelessDialog::WindowProc(UINT message, WPARAM wParam, LPARAM lParam) {
  // The timer itself goes on while hidden, so ticks resume by themselves; other timers pass
  // untouched.
  if (message == WM_TIMER && wParam == kTick && !IsWindowVisible()) return 0;
  return LumCAcUiDialog::WindowProc(message, wParam, lParam);
}

void CModelessDialog::AddTip(int controlId, const wchar_t* text) {
  CWnd* control = GetDlgItem(controlId);
  if (!control) return;
  // Made with the first tip, so a dialog without tips has no tip window.
  if (!tips_) {
    tips_ = std::make_unique<CToolTipCtrl>();
    tips_->Create(this);
  }
  if (text && *text)
    tips_->AddTool(control, text);
  else
    tips_->DelTool(control);
}

void CModelessDialog::MoveDlgItemBy(int controlId, int dx, int dy) {
  CWnd* control = GetDlgItem(controlId);
  if (!control) return;
  CRect place = PlaceInParent(*control);
  place.OffsetRect(dx, dy);
  control->MoveWindow(place);
}

// In nested scopes only the outermost finds the dialog visible, so only that one shows it again.
XPushAutoHide::XPushAutoHide(CWnd* dialog) : dialog_(dialog), hid_(dialog && dialog->IsWindowVisible()) {
  if (hid_) dialog_->ShowWindow(SW_HIDE);
}
XPushAutoHide::~XPushAutoHide() {
  if (!hid_ || !IsWindow(dialog_)) return;
  const auto* dialog = dynamic_cast<CDialog*>(dialog_);
  // A window that is no CDialog cannot have ended and is shown; SW_SHOWNA does so without
  // activating it.
  if (!dialog || !dialog->HasEnded()) dialog_->ShowWindow(SW_SHOWNA);
}
