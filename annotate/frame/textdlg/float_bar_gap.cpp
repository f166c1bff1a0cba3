// The layout under floating toolbars.
#include "annotate/frame/textdlg/float_bar_gap.h"

#include "platform/windows/window/window_place.h"

enum Control : int { kPlace1 = 1435, kPlace2 = 1436, kReopen = 1441 };

void FloatBarGap::Fit(CFloatToolBar* first, CFloatToolBar* second) {
  const bool open1 = first && !first->IsClosed(), open2 = second && !second->IsClosed();
  const int closed = open1 && open2 ? 0 : open1 || open2 ? oneClosed_ : bothClosed_;
  const int rise = closed - closed_;
  closed_ = closed;
  for (CWnd* control = dialog_->GetWindow(GW_CHILD); control; control = control->GetWindow(GW_HWNDNEXT)) {
    const int id = control->GetDlgCtrlID();
    if (control == first || control == second || id == kPlace1 || id == kPlace2) continue;
    const CRect place = PlaceInParent(*control);
    control->SetWindowPos(nullptr, place.left, place.top - rise, 0, 0, SWP_NOSIZE | SWP_NOZORDER);
  }
  if (open2) {
    const CRect place = PlaceInParent(*dialog_->GetDlgItem(kPlace2));
    second->SetWindowPos(nullptr, place.left, place.top - (open1 ? 0 : oneClosed_), 0, 0,
                         SWP_NOSIZE | SWP_NOZORDER);
  }
  CRect window;
  dialog_->GetWindowRect(window);
  window.bottom -= rise;
  dialog_->MoveWindow(window);
  dialog_->GetDlgItem(kReopen)->ShowWindow(closed ? SW_SHOW : SW_HIDE);
}
