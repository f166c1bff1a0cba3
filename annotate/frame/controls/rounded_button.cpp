// Draws the rounded button.
#include "annotate/frame/controls/rounded_button.h"

#include "platform/windows/painting/system_look.h"

IMPLEMENT_DYNAMIC(CustomBtnStyle, HoverButton)

void CustomBtnStyle::PreSubclassWindow() {
  HoverButton::PreSubclassWindow();
  ModifyStyle(BS_TYPEMASK, BS_OWNERDRAW);
}

void CustomBtnStyle::DrawItem(DRAWITEMSTRUCT* item) {
  CDC& dc = *item->hDC;
  const int saved = dc.SaveDC();
  CRect area = item->rcItem;
  CPen outline(PS_INSIDEFRAME, 1, 0);
  dc.SelectObject(&outline);
  dc.RoundRect(area, CPoint(5, 5));
  area.DeflateRect(GetSystemMetrics(SM_CXEDGE), GetSystemMetrics(SM_CYEDGE));

  const bool focused = item->itemState & ODS_FOCUS;
  DrawGradient(dc, area, item->itemState & (ODS_FOCUS | ODS_SELECTED | ODS_DEFAULT));
  if (focused || IsHovered()) DrawBorder(dc, area, focused && !IsHovered());
  dc.SetBkMode(TRANSPARENT);
  dc.SetTextColor(0xFFBF00);
  dc.DrawText(GetWindowTextW(), &item->rcItem, DT_CENTER | DT_VCENTER | DT_SINGLELINE);
  dc.RestoreDC(saved);
}

// From white at the top to a shade of the state at the bottom, in 64 steps.
void CustomBtnStyle::DrawGradient(CDC& dc, const CRect& area, bool pressed) {
  if (area.Height() <= 0) return;
  const int blue = !pressed ? 5 : IsHovered() ? 3 : 4;
  const int others = IsHovered() ? 4 : 3;
  for (int y = area.top; y <= area.bottom; y++) {
    const int step = (y - area.top) * 63 / area.Height();
    const int shade = 255 - step / others;
    dc.FillSolidRect(CRect(area.left, y, area.right, y + 1), RGB(shade, shade, 255 - step / blue));
  }
}

void CustomBtnStyle::DrawBorder(CDC& dc, const CRect& area, bool focused) {
  constexpr COLORREF light = 0xFFE2B0;
  CPen left(PS_INSIDEFRAME, 3, focused ? 0x9DBD8B : light),
      right(PS_INSIDEFRAME, 3, focused ? 0xFCBDA2 : light),
      across(PS_INSIDEFRAME, 2, focused ? 0xFFC9A2 : light);
  const auto line = [&](CPen& pen, CPoint from, CPoint to) {
    dc.SelectObject(&pen);
    dc.MoveTo(from);
    dc.LineTo(to);
  };
  line(left, {area.left, area.bottom - 1}, {area.left, area.top + 1});
  line(right, {area.right - 1, area.bottom - 1}, {area.right - 1, area.top});
  line(across, {area.left - 1, area.top}, {area.right - 1, area.top});
  line(across, {area.left, area.bottom}, {area.right - 1, area.bottom});
  dc.SelectObject(static_cast<CPen*>(nullptr));
  if (focused) dc.DrawFocusRect(area);
}
