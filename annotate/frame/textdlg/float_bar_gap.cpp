// The layout under floating toolbars.
#include "annotate/frame/textdlg/float_bar_gap.h"

#include "platform/windows/window/window_place.h"

void FloatBarGap::Fit(CFloatToolBar* first, CFloatToolBar* second) {
  const bool open1 = first && !first->IsClosed(), open2 = second && !second->IsClosed();
  const int closed = open1 && open2 ? 0 : open1 || open2 ? oneClosed_ : bothClosed_;
  const int rise = closed - closed_;
  closed_ = closed;
  for (CWnd* control = dialog_->GetWindow(GW_CHILD); control; control = control->GetWindow(GW_HWNDNEXT)) {
    const int id = control->GetDlgCtrlID();
    if (control == first || control == second || id == controls_.place1 || id == controls_.place2) continue;
    CRect place = PlaceInParent(*control);
    place.bottom -= rise;
    if (id != controls_.stretched || !id) place.top -= rise;
    control->MoveWindow(place);
  }
  if (open2) {
    const CRect place = PlaceInParent(*dialog_->GetDlgItem(controls_.place2));
    second->SetWindowPos(nullptr, place.left, place.top - (open1 ? 0 : oneClosed_), 0, 0,
                         SWP_NOSIZE | SWP_NOZORDER);
  }
  CRect window;
  dialog_->GetWindowRect(window);
  window.bottom -= rise;
  dialog_->MoveWindow(window);
  dialog_->ShowItems({controls_.reopen}, closed);
}
