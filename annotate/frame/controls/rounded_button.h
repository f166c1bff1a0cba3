// A rounded button with a vertical gradient, and a coloured border under the pointer and with the focus.
#pragma once

#include "annotate/frame/controls/hover_button.h"
#include "platform/windows/painting/device_context.h"

class CustomBtnStyle : public HoverButton {
  DECLARE_DYNAMIC(CustomBtnStyle)
 public:
  CustomBtnStyle() : HoverButton(1) {}
  void PreSubclassWindow() override;
  void DrawItem(DRAWITEMSTRUCT* item) override;

 protected:
  // Both get the button's area without its edge.
  virtual void DrawGradient(CDC& dc, const CRect& area, bool pressed);
  virtual void DrawBorder(CDC& dc, const CRect& area, bool focused);
};
