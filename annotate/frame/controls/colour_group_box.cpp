// Paints the group frame.
#include "annotate/frame/controls/colour_group_box.h"

#include <utility>

#include "platform/windows/painting/device_context.h"

IMPLEMENT_DYNAMIC(CColorGroupBox, CStatic)

BEGIN_MESSAGE_MAP(CColorGroupBox, CStatic)
ON_WM_PAINT()
END_MESSAGE_MAP()

void CColorGroupBox::SetFrameColor(COLORREF colour) {
  frame_ = colour;
  Invalidate();
}

void CColorGroupBox::OnPaint() {
  CPaintDC dc(this);
  CRect area;
  GetClientRect(area);
  area.top = 7;
  CPen pen(PS_SOLID, 1, frame_);
  dc.SelectObject(&pen);
  dc.SelectStockObject(NULL_BRUSH);
  dc.Rectangle(area);
  // On the dialog's own ground, so that the caption interrupts the line.
  dc.SetBkColor(CClientDC(GetParent()).GetPixel(1, 1));
  dc.SetTextColor(std::exchange(text_, 0));
  dc.TextOut(10, 0, GetWindowTextW());
}
