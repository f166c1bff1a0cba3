// Dialogs beside a command: tips, folding groups, hiding for a pick.
#include "platform/package/modeless_dialog.h"

#include "platform/windows/drawing_link.h"
#include "platform/windows/window_place.h"

IMPLEMENT_DYNAMIC(LumCAcUiDialog, CAcUiDialog)
IMPLEMENT_DYNAMIC(CModelessDialog, LumCAcUiDialog)
IMPLEMENT_DYNAMIC(WGroupCtrl, CButton)
IMPLEMENT_DYNAMIC(WGroupDlg, CModelessDialog)

static constexpr uintptr_t kTick = 0x4C55;
static constexpr int kFolded = 16;  // a folded group shows its caption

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
  if (message == WM_TIMER && wParam == kTick && !IsWindowVisible()) return 0;
  return LumCAcUiDialog::WindowProc(message, wParam, lParam);
}

void CModelessDialog::AddTip(int controlId, const wchar_t* text) {
  CWnd* control = GetDlgItem(controlId);
  if (!control) return;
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

BEGIN_MESSAGE_MAP(WGroupCtrl, CButton)
ON_WM_LBUTTONDOWN()
END_MESSAGE_MAP()

void WGroupCtrl::PreSubclassWindow() {
  ModifyStyle(0, BS_NOTIFY);  // the caption takes clicks
}

void WGroupCtrl::OnLButtonDown(UINT flags, CPoint point) {
  if (point.y < kFolded)
    Fold(!folded_);
  else
    CButton::OnLButtonDown(flags, point);
}

void WGroupCtrl::Fold(bool fold) {
  CWnd* dialog = GetParent();
  if (!dialog || fold == folded_) return;
  CRect own = PlaceInParent(*this);
  if (fold) {
    height_ = own.Height();
    hidden_.clear();
    for (CWnd* control = dialog->GetWindow(GW_CHILD); control; control = control->GetWindow(GW_HWNDNEXT))
      if (control != this && control->IsWindowVisible() &&
          own.PtInRect(PlaceInParent(*control).CenterPoint()))
        hidden_.push_back(control);
  }
  for (CWnd* control : hidden_)
    if (IsWindow(control)) control->ShowWindow(fold ? SW_HIDE : SW_SHOW);
  folded_ = fold;
  const int shift = fold ? kFolded - height_ : height_ - kFolded;
  own.bottom += shift;
  MoveWindow(own);
  dialog->SendMessage(WM_GROUPSIZED, static_cast<WPARAM>(GetDlgCtrlID()), shift);
}

BEGIN_MESSAGE_MAP(WGroupDlg, CModelessDialog)
ON_MESSAGE(WM_GROUPSIZED, &WGroupDlg::OnGroupSized)
END_MESSAGE_MAP()

// What stands below the group moves along, and the dialog follows.
LRESULT WGroupDlg::OnGroupSized(WPARAM id, LPARAM shift) {
  CWnd* group = GetDlgItem(static_cast<int>(id));
  if (!group) return 0;
  const int by = static_cast<int>(shift);
  const int formerBottom = PlaceInParent(*group).bottom - by;
  for (CWnd* control = GetWindow(GW_CHILD); control; control = control->GetWindow(GW_HWNDNEXT)) {
    CRect place = PlaceInParent(*control);
    if (control == group || place.top < formerBottom - 1) continue;
    place.OffsetRect(0, by);
    control->MoveWindow(place);
  }
  CRect window;
  GetWindowRect(window);
  window.bottom += by;
  MoveWindow(window);
  return 0;
}

XPushAutoHide::XPushAutoHide(CWnd* dialog) : dialog_(dialog), hid_(dialog && dialog->IsWindowVisible()) {
  if (hid_) dialog_->ShowWindow(SW_HIDE);
}
XPushAutoHide::~XPushAutoHide() {
  if (!hid_ || !IsWindow(dialog_)) return;
  const auto* dialog = dynamic_cast<CDialog*>(dialog_);
  if (!dialog || !dialog->HasEnded()) dialog_->ShowWindow(SW_SHOWNA);
}
