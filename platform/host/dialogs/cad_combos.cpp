// Combo boxes of line types and colours.
#include "platform/host/dialogs/cad_combos.h"

#include <memory>

#include "platform/host/drawing/colours.h"
#include "platform/host/drawing/database.h"
#include "platform/host/drawing/tables.h"
#include "platform/windows/dialogs/dialog.h"
#include "platform/windows/painting/device_context.h"
#include "platform/windows/window/resources.h"

// Fills one combo box with line types from the working drawing and another with colours, whose
// item data hold the colour index. Searching, selecting and drawing all go by these data, not by
// the names. The item marked kOther stays last and opens a dialog with a palette. selected_
// remembers the last item taken, so that leaving the palette without a colour can bring it back.
IMPLEMENT_DYNAMIC(CAcUiLineTypeComboBox, CComboBox)
IMPLEMENT_DYNAMIC(CAcUiColorComboBox, CComboBox)

void CAcUiLineTypeComboBox::OnComboBoxInit() {
  ResetContent();
  AddString(L"ByLayer");
  AddString(L"ByBlock");
  AcDbDatabase* drawing = acdbHostApplicationServices()->workingDatabase();
  AcDbLinetypeTable* table = nullptr;
  if (!drawing || drawing->getSymbolTable(table, AcDb::kForRead) != Acad::eOk) return;
  for (AcDbSymbolTableIterator at(*table); !at.done(); at.step()) {
    AcDbLinetypeTableRecord* record = nullptr;
    if (at.getRecord(record) != Acad::eOk) continue;
    // The table may hold records named like the two fixed entries; the search keeps a name from
    // being listed twice.
    if (!record->isDependent() && FindStringExact(-1, record->Name()) < 0) AddString(record->Name());
    record->close();
  }
  table->close();
}

namespace {

constexpr int kOther = -2;  // the item that offers all colours

COLORREF ShownColour(int index) {
  // ColourOfIndex has red in the third byte, and RGB keeps only the low byte of each argument:
  // 0xFF8000 becomes 255, 128, 0.
  const uint32_t colour = ColourOfIndex(index);
  return RGB(colour >> 16, colour >> 8, colour);
}

// All colours in rows of 16; a click takes one.
class Palette : public CStatic {
 public:
  static constexpr int kCell = 16;
  int chosen = 0;

 protected:
  void OnPaint() {
    CPaintDC dc(this);
    // Cell 0 stays blank, since index 0 means by block and has no colour of its own here.
    for (int colour = 1; colour < 256; colour++) {
      const CBrush brush(ShownColour(colour));
      const CPoint corner(colour % 16 * kCell, colour / 16 * kCell);
      dc.FillRect(CRect(corner, CSize(kCell - 1, kCell - 1)), &brush);
    }
  }
  void OnLButtonDown(UINT, CPoint point) {
    // The reverse of the layout in OnPaint: a click at 24,40 gives row 2 and column 1, so 2 * 16 +
    // 1 = 33.
    chosen = point.y / kCell * 16 + point.x / kCell;
    // A click on the blank cell or below the last row leaves the dialog open.
    if (chosen > 0 && chosen < 256) static_cast<CDialog*>(GetParent())->EndDialog(IDOK);
  }
  DECLARE_MESSAGE_MAP()
};
BEGIN_MESSAGE_MAP(Palette, CStatic)
ON_WM_PAINT()
ON_WM_LBUTTONDOWN()
END_MESSAGE_MAP()

class ColourDialog : public CDialog {
 public:
  using CDialog::CDialog;
  int Ask() {  // 0: none
    DialogTemplate layout;
    layout.id = kColourDialog;
    layout.caption = L"选择颜色";
    layout.style = WS_POPUP | WS_CAPTION | WS_SYSMENU;
    layout.size = {0, 0, 188, 196};
    constexpr DWORD shown = WS_CHILD | WS_VISIBLE;
    // Without SS_NOTIFY a static control gets no mouse clicks, and the palette could not be used.
    layout.controls.push_back({"Static", L"", 10, 0, shown | SS_NOTIFY, {8, 8, 172, 172}});
    layout.controls.push_back({"Button", L"取消", IDCANCEL, 0, shown | WS_TABSTOP, {130, 178, 50, 14}});
    return RunFrom(layout) == IDOK ? palette_.chosen : 0;
  }

 protected:
  void DoDataExchange(CDataExchange* exchange) override { DDX_Control(exchange, 10, palette_); }

 private:
  Palette palette_;
};

}  // namespace

BEGIN_MESSAGE_MAP(CAcUiColorComboBox, CComboBox)
ON_CONTROL_REFLECT_EX(CBN_SELCHANGE, &CAcUiColorComboBox::OnChosen)
END_MESSAGE_MAP()

void CAcUiColorComboBox::PreSubclassWindow() {
  // Sorting must be off, because AddRecentColor relies on the choice of other colours being last.
  // CBS_HASSTRINGS keeps the names in the control, where DrawItem fetches them.
  ModifyStyle(CBS_SORT, CBS_OWNERDRAWFIXED | CBS_HASSTRINGS);
  ResetContent();
  const struct {
    const wchar_t* name;
    int colour;
  } usual[] = {{L"ByLayer", 256}, {L"ByBlock", 0}, {L"红", 1},   {L"黄", 2}, {L"绿", 3},
               {L"青", 4},        {L"蓝", 5},      {L"洋红", 6}, {L"白", 7}, {L"选择颜色...", kOther}};
  for (const auto& item : usual) SetItemData(AddString(item.name), static_cast<uintptr_t>(item.colour));
}

int CAcUiColorComboBox::GetCurColorIndex() const {
  const int item = GetCurSel();
  // The cast back to int restores negative data such as kOther, which were stored as an unsigned
  // value.
  return item < 0 ? -1 : static_cast<int>(GetItemData(item));
}
int CAcUiColorComboBox::FindColorIndex(int colour) const {
  for (int item = 0; item < GetCount(); item++)
    if (static_cast<int>(GetItemData(item)) == colour) return item;
  return -1;
}
int CAcUiColorComboBox::AddRecentColor(int colour) {
  int item = FindColorIndex(colour);
  // Colours 0 and 256 are listed from the start and are found above. An unlisted index outside 1
  // to 255 gives -1, which clears the selection in SelectColorIndex.
  if (item >= 0 || colour < 1 || colour > 255) return item;
  const CString name = Formatted(L"颜色 %d", colour);
  // Inserted in front of the last item, so that the choice of other colours keeps its place.
  item = InsertString(GetCount() - 1, name);
  SetItemData(item, static_cast<uintptr_t>(colour));
  return item;
}
void CAcUiColorComboBox::SelectColorIndex(int colour) {
  SetCurSel(selected_ = AddRecentColor(colour));
}
void CAcUiColorComboBox::SetByBlockColor(int colour) {
  byBlock_ = colour;
  Invalidate();
}

BOOL CAcUiColorComboBox::OnChosen() {
  if (GetCurColorIndex() != kOther) {
    selected_ = GetCurSel();
    // FALSE lets the notice go on to the dialog, which learns of the new colour this way.
    return FALSE;
  }
  // At this point the selection stands on the choice itself; both branches below move it to a real
  // colour or back. SetCurSel sends no notice, so this handler is not entered again.
  const int colour = ColourDialog(0, this).Ask();
  if (colour)
    SelectColorIndex(colour);
  else
    SetCurSel(selected_);
  return colour == 0;  // nothing changed: the dialog need not know
}

void CAcUiColorComboBox::DrawItem(DRAWITEMSTRUCT* item) {
  if (item->itemID < 0) return;
  CDC& dc = *item->hDC;
  CRect area(item->rcItem);
  // The closed field is drawn without the highlight, which belongs to the open list alone.
  const bool marked = (item->itemState & ODS_SELECTED) && !(item->itemState & ODS_COMBOBOXEDIT);
  const int colour = static_cast<int>(item->itemData);
  CBrush ground(marked ? RGB(0, 120, 215) : RGB(255, 255, 255)), black(RGB(0, 0, 0));
  if (marked) dc.FillRect(area, &ground);
  if (colour != kOther) {
    CRect swatch(area.left + 2, area.top + 2, area.left + 16, area.bottom - 2);
    // By block shows the colour set through SetByBlockColor, and by layer shows 7.
    const CBrush fill(ShownColour(colour == 0 ? byBlock_ : colour == 256 ? 7 : colour));
    dc.FillRect(swatch, &fill);
    dc.FrameRect(swatch, &black);
  }
  area.left += 20;
  CString name;
  GetLBText(item->itemID, name);
  dc.SetBkMode(TRANSPARENT);
  dc.SetTextColor(item->itemState & ODS_DISABLED ? RGB(109, 109, 109) : marked ? RGB(255, 255, 255) : 0);
  dc.DrawText(name, area, DT_SINGLELINE | DT_VCENTER | DT_LEFT);
}
