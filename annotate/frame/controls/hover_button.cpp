// Follows the pointer over a button.
#include "annotate/frame/controls/hover_button.h"

#include <utility>

// Turns mouse moves into a hovered flag. The first move requests a leave message, and that message
// clears both flags, so the next visit makes a new request.
IMPLEMENT_DYNAMIC(HoverButton, CButton)

BEGIN_MESSAGE_MAP(HoverButton, CButton)
ON_WM_MOUSEMOVE()
ON_MESSAGE(WM_MOUSEHOVER, &HoverButton::OnMouseHover)
ON_MESSAGE(WM_MOUSELEAVE, &HoverButton::OnMouseLeave)
END_MESSAGE_MAP()

void HoverButton::OnMouseMove(UINT flags, CPoint point) {
  if (!tracked_) {
    TRACKMOUSEEVENT request{sizeof(request), rest_ ? TME_LEAVE | TME_HOVER : TME_LEAVE, this, rest_};
    // If the request fails, the next move tries again.
    tracked_ = TrackMouseEvent(&request);
    // Without a rest time no hover message was requested, so its handler is called directly.
    if (!rest_) OnMouseHover(0, 0);
  }
  CButton::OnMouseMove(flags, point);
}

LRESULT HoverButton::OnMouseHover(WPARAM, LPARAM) {
  hovered_ = true;
  Invalidate();
  return 0;
}

LRESULT HoverButton::OnMouseLeave(WPARAM, LPARAM) {
  EndHover();
  return 0;
}

void HoverButton::EndHover() {
  tracked_ = false;
  if (std::exchange(hovered_, false)) Invalidate();
}
