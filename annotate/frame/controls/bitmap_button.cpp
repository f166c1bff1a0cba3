// Chooses and draws the bitmap of a state.
#include "annotate/frame/controls/bitmap_button.h"

#include "platform/windows/painting/device_context.h"

// Loads a bitmap for each state and stretches the one that fits over the whole item at each
// drawing. The item's flags decide first, the pointer state of the base last.
IMPLEMENT_DYNAMIC(CCustomBmpBtn, HoverButton)

static void Load(CBitmap& bitmap, UINT id) {
  // Frees the former bitmap, so that LoadBitmaps can be called again; with noBitmap the object
  // stays empty.
  bitmap.DeleteObject();
  if (id != CCustomBmpBtn::noBitmap) bitmap.LoadBitmap(id);
}

void CCustomBmpBtn::LoadBitmaps(UINT normal, UINT pressed, UINT focused, UINT hover, UINT disabled) {
  Load(normal_, normal);
  Load(pressed_, pressed);
  Load(focused_, focused);
  Load(hover_, hover);
  Load(disabled_, disabled);
}

void CCustomBmpBtn::DrawItem(DRAWITEMSTRUCT* item) {
  CBitmap& shown = item->itemState & ODS_SELECTED   ? pressed_
                   : item->itemState & ODS_FOCUS    ? focused_
                   : item->itemState & ODS_DISABLED ? disabled_
                   : IsHovered()                    ? hover_
                                                    : normal_;
  BITMAP data;
  // An empty bitmap fails here, and the state leaves the ground untouched.
  if (!shown.GetBitmap(&data)) return;
  CDC source;
  source.SelectObject(&shown);
  const CRect area = item->rcItem;
  item->hDC->StretchBlt(area.left, area.top, area.Width(), area.Height(), &source, 0, 0, data.bmWidth,
                        data.bmHeight, SRCCOPY);
}
