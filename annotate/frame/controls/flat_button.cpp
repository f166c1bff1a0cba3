// Draws the flat button.
#include "annotate/frame/controls/flat_button.h"

#include "platform/kernel/services/options.h"
#include "platform/windows/painting/images.h"

// Stores a fill and a frame for each state and paints them at each drawing, with the pointer state
// taken from the base. Setting a colour changes only the stored fill: it asks for no repaint, and
// the frame stays.
IMPLEMENT_DYNAMIC(CButtonEx, HoverButton)

static void SetFill(COLORREF& fill, COLORREF colour) {
  if (g_nProductId == 2) fill = colour;
}
void CButtonEx::SetPressedColor(COLORREF fill) {
  SetFill(pressed_.fill, fill);
}
void CButtonEx::SetNormalColor(COLORREF fill) {
  SetFill(normal_.fill, fill);
}
void CButtonEx::SetHoverColor(COLORREF fill) {
  SetFill(hover_.fill, fill);
}

void CButtonEx::DrawItem(DRAWITEMSTRUCT* item) {
  const bool disabled = item->itemState & ODS_DISABLED;
  // Disabled comes before pressed, and pressed before hovered.
  Look look = disabled                         ? Look{0xD6D6D6, 0xD6D6D6}
              : item->itemState & ODS_SELECTED ? pressed_
              : IsHovered()                    ? hover_
                                               : normal_;
  // The focus changes the frame alone: a normal button keeps 0xD6D6D6 inside and gets 0xDDA822
  // around it.
  if (!disabled && (item->itemState & ODS_FOCUS)) look.frame = hover_.frame;
  CDC& dc = *item->hDC;
  dc.FillRect(&item->rcItem, CBrush(look.fill));
  dc.FrameRect(&item->rcItem, CBrush(look.frame));
  if (GetStyle() & BS_ICON) {
    const HICON icon = LoadImageIcon(AfxFindResourceHandle(iconId, RT_ICON), iconId, 0, 0);
    DrawIconEx(&dc, 0, 0, icon, 0, 0, 0, nullptr, DI_NORMAL | DI_COMPAT);
    return;
  }
  dc.SetBkMode(TRANSPARENT);
  dc.SetTextColor(disabled ? 0x808080 : 0);
  dc.DrawText(GetWindowTextW(), &item->rcItem, DT_CENTER | DT_VCENTER | DT_SINGLELINE);
}

void TintButtons(std::initializer_list<CButtonEx*> buttons) {
  constexpr COLORREF lightBlue = 0xFFD1BF;
  for (CButtonEx* const button : buttons) {
    // With one fill for all three states, only the frame still tells pointer and focus.
    button->SetPressedColor(lightBlue);
    button->SetNormalColor(lightBlue);
    button->SetHoverColor(lightBlue);
  }
}
