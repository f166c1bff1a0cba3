// Folding hides the controls inside a group and moves up what stands below it.
#include "platform/package/folding_group.h"

#include <algorithm>

#include "platform/windows/painting/system_look.h"
#include "platform/windows/window/window_place.h"

// A click on a group's caption hides the controls inside the group and shrinks it to a strip of 16
// pixels; the next click brings them back. The group changes its own size first and then sends
// WM_GROUPSIZED with the change in height. From this the dialog works out where the group ended
// before, moves what stood below that line and resizes its own window.
IMPLEMENT_DYNAMIC(WGroupCtrl, CButton)
IMPLEMENT_DYNAMIC(WGroupDlg, CModelessDialog)

static constexpr int kFolded = 16;  // the height of a folded group: its caption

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
  // Folding a folded group again would store 16 as its height and lose the list of hidden
  // controls.
  if (!dialog || fold == folded_) return;
  CRect own = PlaceInParent(*this);
  if (fold) {
    height_ = own.Height();
    hidden_.clear();
    // Only visible controls are noted, so that opening does not show one that was hidden before
    // the fold.
    for (CWnd* control = dialog->GetWindow(GW_CHILD); control; control = control->GetWindow(GW_HWNDNEXT))
      if (control != this && control->IsWindowVisible() &&
          own.PtInRect(PlaceInParent(*control).CenterPoint()))
        hidden_.push_back(control);
  }
  for (CWnd* control : hidden_)
    if (IsWindow(control)) control->ShowWindow(fold ? SW_HIDE : SW_SHOW);
  folded_ = fold;
  // A group 100 pixels high folds by 16 - 100 = -84 and opens by 84.
  const int shift = fold ? kFolded - height_ : height_ - kFolded;
  own.bottom += shift;
  MoveWindow(own);
  dialog->SendMessage(WM_GROUPSIZED, static_cast<WPARAM>(GetDlgCtrlID()), shift);
}

// The list outlives the opening, since the next fold clears it; the dialog can thus ask in both
// directions.
bool WGroupCtrl::Holds(const CWnd* control) const {
  return std::find(hidden_.begin(), hidden_.end(), control) != hidden_.end();
}

BEGIN_MESSAGE_MAP(WGroupDlg, CModelessDialog)
ON_MESSAGE(WM_GROUPSIZED, &WGroupDlg::OnGroupSized)
END_MESSAGE_MAP()

// What stands below the group moves along, and the dialog follows.
LRESULT WGroupDlg::OnGroupSized(WPARAM id, LPARAM shift) {
  CWnd* group = GetDlgItem(static_cast<int>(id));
  if (!group) return 0;
  const auto* const box = dynamic_cast<const WGroupCtrl*>(group);
  const int by = static_cast<int>(shift);
  // The group has its new size already: with its bottom now at 66 and a shift of -84 it ended at
  // 150, so controls from 149 down move.
  const int formerBottom = PlaceInParent(*group).bottom - by;
  for (CWnd* control = GetWindow(GW_CHILD); control; control = control->GetWindow(GW_HWNDNEXT)) {
    CRect place = PlaceInParent(*control);
    if (control == group || place.top < formerBottom - 1 || (box && box->Holds(control))) continue;
    place.OffsetRect(0, by);
    control->MoveWindow(place);
  }
  CRect window;
  GetWindowRect(window);
  window.bottom += by;
  MoveWindow(by > 0 ? OnScreen(window) : window);
  return 0;
}
