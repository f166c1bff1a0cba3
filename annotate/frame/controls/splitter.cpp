// Drags the bar in a loop of its own and fits the controls to it.
#include "annotate/frame/controls/splitter.h"

#include <algorithm>

#include "platform/windows/painting/images.h"
#include "platform/windows/window/window_place.h"

IMPLEMENT_DYNAMIC(CxSplitterWnd, CWnd)

BEGIN_MESSAGE_MAP(CxSplitterWnd, CWnd)
ON_WM_SETCURSOR()
ON_WM_LBUTTONDOWN()
END_MESSAGE_MAP()

BOOL CxSplitterWnd::BindWithControl(CWnd* dialog, UINT id) {
  dialog_ = dialog;
  SetMinWidth(10, 10);
  SubclassDlgItem(id, dialog);
  ModifyStyle(0, SS_NOTIFY);
  return TRUE;
}
BOOL CxSplitterWnd::AttachAsLeftPane(UINT id) {
  return left_.Add(id), TRUE;
}
BOOL CxSplitterWnd::AttachAsRightPane(UINT id) {
  return right_.Add(id), TRUE;
}

// The controls of the ids that the dialog has, with their places on the screen.
template <class Visit>
static void VisitPane(const CWnd* dialog, const CDWordArray& ids, Visit visit) {
  for (const DWORD id : ids)
    if (CWnd* const control = dialog->GetDlgItem(static_cast<int>(id))) {
      CRect place;
      control->GetWindowRect(place);
      visit(*control, place);
    }
}

void CxSplitterWnd::RecalcLayout() {
  CRect bar;
  GetWindowRect(bar);
  const auto move = [this](CWnd& control, CRect place) {
    dialog_->ScreenToClient(place);
    control.MoveWindow(place, FALSE);
  };
  VisitPane(dialog_, left_, [&](CWnd& control, CRect place) {
    place.right = bar.left - 1;
    move(control, place);
  });
  VisitPane(dialog_, right_, [&](CWnd& control, CRect place) {
    place.left = bar.right + 1;
    move(control, place);
  });
  dialog_->Invalidate();
}

BOOL CxSplitterWnd::OnSetCursor(CWnd*, UINT, UINT) {
  SetCursor(LoadCursor(nullptr, IDC_SIZEWE));
  return TRUE;
}

std::pair<int, int> CxSplitterWnd::Room() const {
  CRect all;
  dialog_->GetClientRect(all);
  dialog_->ClientToScreen(all);
  int least = all.left + minimumLeft_, greatest = all.right - minimumRight_;
  VisitPane(dialog_, left_,
            [&](CWnd&, const CRect& pane) { least = std::max(least, pane.left + minimumLeft_); });
  VisitPane(dialog_, right_,
            [&](CWnd&, const CRect& pane) { greatest = std::min(greatest, pane.right - minimumRight_); });
  return {least, greatest};
}

void CxSplitterWnd::OnLButtonDown(UINT, CPoint grip) {
  if (GetCapture()) return;
  const auto [least, greatest] = Room();
  if (least >= greatest) return;
  CRect bar;
  GetWindowRect(bar);
  ClipCursor(CRect(least + grip.x, bar.top, greatest - bar.Width() + 1 + grip.x, bar.bottom));
  const int offset = FollowPointer(grip, bar);
  ClipCursor(nullptr);
  if (offset != 0) MoveBy(offset);
}

int CxSplitterWnd::FollowPointer(CPoint grip, CRect bar) {
  dialog_->ScreenToClient(bar);
  const CSize whole = bar.Size();
  CClientDC dc(dialog_);
  CRect shown = bar;
  dc.DrawDragRect(shown, whole, nullptr, whole);
  SetCapture();
  MSG message;
  while (GetCapture() == this && GetMessage(&message)) {
    if (message.message == WM_MOUSEMOVE) {
      const CRect before = shown;
      shown.MoveToXY(bar.left + GET_X_LPARAM(message.lParam) - grip.x, bar.top);
      dc.DrawDragRect(shown, whole, before, whole);
    } else if (message.message == WM_LBUTTONUP || message.message == WM_RBUTTONDOWN ||
               (message.message == WM_KEYDOWN && message.wParam == VK_ESCAPE)) {
      break;
    } else {
      DispatchMessage(&message);
    }
  }
  dc.DrawDragRect(shown, whole, nullptr, whole);  // drawn twice it is gone
  ReleaseCapture();
  return shown.left - bar.left;
}

void CxSplitterWnd::MoveBy(int offset) {
  CRect bar = PlaceInParent(*this);
  bar.OffsetRect(offset, 0);
  MoveWindow(bar);
  RecalcLayout();
  dialog_->SendMessage(barMoved, static_cast<WPARAM>(offset), GetDlgCtrlID());
}
