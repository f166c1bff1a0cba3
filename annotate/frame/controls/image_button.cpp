// Draws the button on a copy of its background.
#include "annotate/frame/controls/image_button.h"

#include "platform/windows/window/window_place.h"

// Builds each picture off screen, from background through shade and image to text, and copies it
// to the button in one step. The background is taken from the parent once, at the first drawing,
// and reused from then on. The base tracks the pointer; this class also ends the hover when a drag
// leaves the button or the focus goes.
IMPLEMENT_DYNAMIC(CPngButton, HoverButton)

CImage CPngButton::normalImage, CPngButton::hoverImage, CPngButton::pressedImage, CPngButton::disabledImage;

BEGIN_MESSAGE_MAP(CPngButton, HoverButton)
ON_WM_MOUSEMOVE()
ON_WM_KILLFOCUS()
END_MESSAGE_MAP()

void CPngButton::PreSubclassWindow() {
  HoverButton::PreSubclassWindow();
  // Button types are values of one bit field, so the old type is cleared before the new one is
  // set.
  ModifyStyle(BS_TYPEMASK, BS_OWNERDRAW);
}

// A press that began elsewhere does not light the button up, and a press dragged away from it leaves it dark.
void CPngButton::OnMouseMove(UINT flags, CPoint point) {
  POINT pointer;
  GetCursorPos(&pointer);
  // A pressed button captures the mouse and gets moves from outside too, so the window under the
  // pointer is looked up.
  const bool isOver = WindowFromPoint(pointer) == this;
  if (!isOver) EndHover();
  if (isOver && (IsHovered() || !(flags & MK_LBUTTON)))
    HoverButton::OnMouseMove(flags, point);
  else
    CButton::OnMouseMove(flags, point);
}

void CPngButton::OnKillFocus(CWnd* to) {
  HoverButton::OnKillFocus(to);
  // The button goes dark even under a resting pointer; the next move over it can light it again.
  EndHover();
}

void CPngButton::TakeBackground(CSize size) {
  const CRect place = PlaceInParent(*this);
  CClientDC behind(GetParent());
  // Made from the parent's DC: a new memory DC holds a monochrome bitmap, and so would a copy
  // compatible with it.
  background_.CreateCompatibleBitmap(&behind, size.cx, size.cy);
  CDC copy;
  copy.SelectObject(&background_);
  copy.BitBlt(0, 0, size.cx, size.cy, &behind, place.left, place.top, SRCCOPY);
}

void CPngButton::Shade(CDC& canvas, CSize size, BYTE alpha) const {
  CBitmap colour;
  colour.CreateCompatibleBitmap(&canvas, size.cx, size.cy);
  CDC shade;
  shade.SelectObject(&colour);
  shade.FillSolidRect(CRect({0, 0}, size), look.shade);
  // The strength is a share of 255: black at 15 turns a white ground of 255 into 240.
  canvas.AlphaBlend(0, 0, size.cx, size.cy, &shade, 0, 0, size.cx, size.cy, {.SourceConstantAlpha = alpha});
}

const CImage* CPngButton::ImageFor(UINT itemState) const {
  // A disabled button falls back to the normal image, even where showsImage is off.
  if (itemState & ODS_DISABLED) return disabledImage.IsNull() ? &normalImage : &disabledImage;
  if (look.images == Plain) return look.showsImage ? &normalImage : nullptr;
  if (look.images != ByState) return nullptr;
  if (look.alwaysPressed) return &pressedImage;
  // The pressed image needs the pointer on the button; a press by keyboard alone keeps the normal
  // one.
  return !IsHovered() ? &normalImage : itemState & ODS_SELECTED ? &pressedImage : &hoverImage;
}

void CPngButton::DrawItem(DRAWITEMSTRUCT* item) {
  const CSize size = CRect(item->rcItem).Size();
  if (!background_.Image()) TakeBackground(size);
  CBitmap picture;
  picture.CreateCompatibleBitmap(item->hDC, size.cx, size.cy);
  CDC canvas, background;
  canvas.SelectObject(&picture);
  background.SelectObject(&background_);
  canvas.BitBlt(0, 0, size.cx, size.cy, &background, 0, 0, SRCCOPY);

  const bool isShaded = look.alwaysPressed || (look.shadedWhenHovered && IsHovered());
  if (look.images == Plain && isShaded && !(item->itemState & ODS_DISABLED))
    Shade(canvas, size,
          look.alwaysPressed || item->itemState & ODS_SELECTED ? look.pressedAlpha : look.hoverAlpha);
  if (const CImage* const image = ImageFor(item->itemState)) image->Draw(&canvas, 0, 0);
  if (look.showsText) {
    CFont* const font = GetFont();
    canvas.SelectObject(font);
    canvas.SetBkMode(TRANSPARENT);
    // Starts one pixel above the button, which lifts the centred text by half a pixel: at height
    // 20 the middle is 9.5, not 10.
    CRect area({0, -1}, CSize(size.cx, size.cy + 1));
    canvas.DrawText(GetWindowTextW(), area, DT_CENTER | DT_VCENTER | DT_SINGLELINE);
  }
  item->hDC->BitBlt(0, 0, size.cx, size.cy, &canvas, 0, 0, SRCCOPY);
}
