// Painting of text styles in a list.
#include "annotate/text/entry/style_combo.h"

#include "annotate/text/entry/fonts.h"
#include "platform/kernel/services/styles.h"
#include "platform/package/utility.h"
#include "platform/windows/painting/device_context.h"

// Paints the rows of an owner-drawn list. Each row's own string is looked up as a text style, and
// the fonts of that style decide between red and black.
IMPLEMENT_DYNAMIC(CCustomComboBox, CComboBox)

void CCustomComboBox::MeasureItem(MEASUREITEMSTRUCT* item) {
  // 15 is the height at normal zoom.
  item->itemHeight = static_cast<UINT>(15 * LumUtility::GetXInchZoom());
}

void CCustomComboBox::DrawItem(DRAWITEMSTRUCT* item) {
  if (item->itemID < 0) return;
  CString name;
  GetLBText(item->itemID, name);
  const AcDbObjectId style = VekExport::GetTextStyleId(name);
  // The lists of fonts use this class too: a name that is no style gives a null id and stays
  // black.
  const bool isRed = !style.isNull() && LacksFonts(FontsOfStyle(style));
  CDC& dc = *item->hDC;
  dc.FillSolidRect(&item->rcItem, item->itemState & ODS_SELECTED ? RGB(30, 144, 255) : RGB(255, 255, 255));
  dc.SetBkMode(TRANSPARENT);
  dc.SetTextColor(isRed ? RGB(255, 0, 0) : RGB(0, 0, 0));
  dc.DrawText(name, &item->rcItem, DT_SINGLELINE | DT_VCENTER);
}
