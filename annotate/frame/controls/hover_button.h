// The base of owner-drawn buttons that show whether the pointer is on them.
#pragma once

#include "platform/windows/controls/controls.h"

class HoverButton : public CButton {
  DECLARE_DYNAMIC(HoverButton)
 protected:
  // rest: how many milliseconds the pointer must stay first; 0: it counts at once.
  explicit HoverButton(DWORD rest = 0) : rest_(rest) {}
  bool IsHovered() const { return hovered_; }
  void EndHover();
  void OnMouseMove(UINT flags, CPoint point);
  LRESULT OnMouseHover(WPARAM, LPARAM);
  LRESULT OnMouseLeave(WPARAM, LPARAM);
  DECLARE_MESSAGE_MAP()

 private:
  DWORD rest_;
  bool tracked_ = false, hovered_ = false;
};
