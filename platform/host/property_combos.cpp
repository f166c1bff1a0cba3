// Items carry their colour index; line types are named as in the drawing.
#include "platform/host/property_combos.h"

#include "platform/host/colours.h"
#include "platform/host/database.h"
#include "platform/host/tables.h"
#include "platform/windows/device_context.h"
#include "platform/windows/system_look.h"

// Fills and paints two combo boxes, one for colours and one for line types. Binding to a window
// fills a box that is still empty, and DrawItem paints an item as ground, sample and name through
// a shared helper. Colour items hold their index as item data, and selection and painting go by
// that and not by the name. Line type items hold just a name, which is looked up in the working
// drawing at each painting.
IMPLEMENT_DYNAMIC(CAcUiColorComboBox, CComboBox)
IMPLEMENT_DYNAMIC(CAcUiLineTypeComboBox, CComboBox)

// Ground and text of one item; returns the room that is left of it.
static CRect DrawItemText(CComboBox& combo, const DRAWITEMSTRUCT& item, int swatch) {
  CRect rect(item.rcItem);
  const bool isSelected = item.itemState & ODS_SELECTED;
  item.hDC->FillSolidRect(rect, GetSysColor(isSelected ? COLOR_HIGHLIGHT : COLOR_WINDOW));
  item.hDC->SetTextColor(GetSysColor(isSelected ? COLOR_HIGHLIGHTTEXT : COLOR_WINDOWTEXT));
  item.hDC->SetBkMode(TRANSPARENT);
  // For a swatch of 14 the box runs from 2 to 16 and the text begins at 20, which leaves a gap of
  // 4.
  const CRect left(rect.left + 2, rect.top + 2, rect.left + 2 + swatch, rect.bottom - 2);
  rect.left += swatch + 6;
  CString text;
  if (item.itemID >= 0) combo.GetLBText(item.itemID, text);
  item.hDC->DrawText(text, rect, DT_VCENTER | DT_SINGLELINE | DT_NOPREFIX);
  return left;
}

void CAcUiColorComboBox::PreSubclassWindow() {
  CComboBox::PreSubclassWindow();
  // Items put in before the binding are kept. The fill is virtual, so a derived box can bring its
  // own list.
  if (GetCount() == 0) OnComboBoxInit();
}

void CAcUiColorComboBox::OnComboBoxInit() {
  static constexpr std::pair<int, const wchar_t*> colours[] = {
      {256, L"ByLayer"}, {0, L"ByBlock"}, {1, L"红"},   {2, L"黄"}, {3, L"绿"},
      {4, L"青"},        {5, L"蓝"},      {6, L"洋红"}, {7, L"白"}};
  // InsertString at -1 appends without sorting, which keeps the order of the table.
  for (const auto& [colour, name] : colours) SetItemData(InsertString(-1, name), colour);
}

int CAcUiColorComboBox::GetColorIndex() const {
  return GetCurSel() < 0 ? -1 : static_cast<int>(GetItemData(GetCurSel()));
}

int CAcUiColorComboBox::FindColorIndex(int colour) const {
  for (int i = 0; i < GetCount(); i++)
    if (static_cast<int>(GetItemData(i)) == colour) return i;
  return -1;
}

void CAcUiColorComboBox::SelectColorIndex(int colour) {
  int item = FindColorIndex(colour);
  // Just 1 to 255 can be added: 30 becomes a new last item named with its number. Other unknown
  // values leave item at -1, which clears the selection.
  if (item < 0 && colour > 0 && colour < 256) {
    CString name;
    name.Format(L"颜色 %d", colour);
    item = InsertString(-1, name);
    SetItemData(item, colour);
  }
  SetCurSel(item);
}

void CAcUiColorComboBox::SetByBlockColor(int colour) {
  byBlock_ = colour;
  Invalidate();
}

void CAcUiColorComboBox::DrawItem(DRAWITEMSTRUCT* item) {
  if (!item || !item->hDC) return;
  const CRect swatch = DrawItemText(*this, *item, 14);
  int colour = item->itemID < 0 ? -1 : static_cast<int>(GetItemData(item->itemID));
  // ByBlock borrows the colour set by SetByBlockColor. With the default 0 it stays 0 and gets a
  // white swatch, as ByLayer does; a negative one gets no swatch.
  if (colour == 0) colour = byBlock_;
  if (colour < 0) return;
  const uint32_t shown = colour == 0 || colour == 256 ? 0xFFFFFF : ColourOfIndex(colour);
  // The colour holds red in its high byte, while a Windows colour has it in the low one, so the
  // parts are taken out singly.
  item->hDC->FillSolidRect(swatch, RGB(shown >> 16 & 255, shown >> 8 & 255, shown & 255));
  const CBrush frame(RGB(0, 0, 0));
  item->hDC->FrameRect(swatch, &frame);
}

void CAcUiLineTypeComboBox::PreSubclassWindow() {
  CComboBox::PreSubclassWindow();
  if (GetCount() == 0) OnComboBoxInit();
}

// Gives null without a drawing or a matching record, and DrawItem then paints a plain line.
static const AcDbLinetypeTableRecord* LinetypeNamed(const CString& name) {
  const auto* drawing = acdbHostApplicationServices()->workingDatabase();
  return drawing ? AcDbLinetypeTableRecord::cast(LiveObject(drawing->FindLinetype(name))) : nullptr;
}

void CAcUiLineTypeComboBox::OnComboBoxInit() {
  auto* drawing = acdbHostApplicationServices()->workingDatabase();
  AcDbLinetypeTable* table = nullptr;
  if (!drawing || drawing->getSymbolTable(table, AcDb::kForRead) != Acad::eOk) return;
  for (const auto id : table->RecordIds())
    if (const auto* record = AcDbLinetypeTableRecord::cast(LiveObject(id))) InsertString(-1, record->Name());
  // A table opened for reading has to be closed again; the early return above is for when none was
  // opened.
  table->close();
}

BOOL CAcUiLineTypeComboBox::OnSelectOther(BOOL, int, int&) {
  return FALSE;
}

void CAcUiLineTypeComboBox::DrawItem(DRAWITEMSTRUCT* item) {
  if (!item || !item->hDC) return;
  const CRect sample = DrawItemText(*this, *item, 40);
  CString name;
  if (item->itemID >= 0) GetLBText(item->itemID, name);
  const auto* record = LinetypeNamed(name);
  const int y = sample.CenterPoint().y;
  double period = 0;
  if (record)
    for (const double part : record->Pattern()) period += std::abs(part);
  // This covers a missing record and a line without a pattern, and keeps the division below from
  // meeting zero.
  if (period == 0)
    return item->hDC->FillSolidRect(CRect(sample.left, y, sample.right, y + 1), item->hDC->GetTextColor());
  // Two periods fill the sample.
  const double scale = sample.Width() / (2 * period);
  for (double x = sample.left; x < sample.right - 1;)
    for (const double part : record->Pattern()) {
      // A part is at least one pixel wide so that dots show, and it is cut off at the sample's
      // right edge.
      const int from = static_cast<int>(x),
                to = std::min<int>(sample.right,
                                   std::max(from + 1, static_cast<int>(x + std::abs(part) * scale)));
      if (part >= 0) item->hDC->FillSolidRect(CRect(from, y, to, y + 1), item->hDC->GetTextColor());
      // Stepping by at least one pixel makes the loop end even where the parts are tiny.
      x += std::max(std::abs(part) * scale, 1.0);
    }
}
