// The table offers usual sizes and keeps angles within one turn.
#include "annotate/axis/grid/table.h"

#include "annotate/frame/dialogs.h"
#include "platform/host/editor/typed_values.h"
#include "platform/windows/base/crt.h"

// Reads rows of text as bays and watches over changes to them. OnModified judges the whole table
// as it would be with the new text, and OnBeforePaste does so with the rows to be pasted; both
// hold angles to one turn. After a change OnDataChanged posts kTableChanged, and Bays gives the
// rows that count.
IMPLEMENT_DYNAMIC(TAxisGrid, WDGrid)

enum Column { kSize, kCount };

// Text that is no number becomes zero, so Bays skips an empty or half-filled row.
static TCountAndSize BayOf(const CString& size, const CString& count) {
  return {_wtof(size), _wtoi(count)};
}
static TCountAndSize BayOf(const WDGridRow& row) {
  return BayOf(row[kSize].GetText(), row[kCount].GetText());
}

void SayNoBay(CWnd* dialog) {
  Tell(*dialog, L"请正确键入!");
}

bool FitsInOneTurn(CWnd* dialog, double degrees) {
  // The margin forgives rounding in bays that add up to a full turn.
  if (degrees <= 360 + 1e-6) return true;
  Tell(*dialog, L"总角度不能超过360度！");
  return false;
}

BayList TAxisGrid::Bays() const {
  BayList bays;
  for (int i = 0; i < GetRowNum(); i++) {
    const auto bay = BayOf(GetText(i, kSize), GetText(i, kCount));
    if (bay.size >= 1e-6 && bay.count >= 1) bays.push_back(bay);
  }
  return bays;
}

void TAxisGrid::OnCellComboString(WDGridCell& cell, CComboBox& combo) {
  if (cell.GetCol() == kCount) {
    CString text;
    for (int count = 1; count <= 18; count++) text.Format(L"%d", count), combo.AddString(text);
  } else if (holdsAngles) {
    combo.AddStrings(kUsualAngles);
  } else {
    combo.AddStrings(UsualSpacings());
  }
}

bool TAxisGrid::OnModified(WDGridCell& cell, CString& text) {
  text = PlainSigns(text);
  BayList bays;
  for (int i = 0; i < GetRowNum(); i++) {
    const bool isEdited = &GetRow(i) == &cell.GetRow();
    // The table still holds the old text, so the edited cell is read from `text`.
    const auto shown = [&](int column) {
      return isEdited && column == cell.GetCol() ? text : GetText(i, column);
    };
    bays.push_back(BayOf(shown(kSize), shown(kCount)));
    // True refuses the text here, whereas in OnBeforePaste true lets the paste go on.
    if (!IsSensible(bays.back())) return SayNoBay(this), true;
  }
  return holdsAngles && !FitsInOneTurn(this, TotalOf(bays));
}

bool TAxisGrid::OnBeforePaste(long) {
  if (!holdsAngles) return true;
  BayList bays = Bays();
  // Pasted rows count on top of those present: 300 degrees and a pasted 90 are refused.
  for (const auto& row : ClipRows()) bays.push_back(BayOf(*row));
  return FitsInOneTurn(this, TotalOf(bays));
}

void TAxisGrid::OnInsertRow(WDGridRow& row) {
  if (GetColNum() > kCount) row[kCount].SetText(L"1");
}

void TAxisGrid::OnDataChanged() {
  WDGrid::OnDataChanged();
  GetParent()->PostMessage(kTableChanged);
}
