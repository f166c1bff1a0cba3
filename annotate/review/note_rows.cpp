// Rows and columns of the lists of review notes.
#include "annotate/review/note_rows.h"

#include <algorithm>

#include "platform/host/drawing/database.h"

// Works on lists whose column 0 holds the row number and whose other columns hold the note. A move
// leaves the items where they are and exchanges their texts from column 1 on, so the numbers stay
// in order; a deletion rewrites the numbers below it. Both return the rows concerned, so that a
// caller with its own data per row can repeat the change there.
IMPLEMENT_DYNAMIC(CListCtrlAnno, CListCtrl)
BEGIN_MESSAGE_MAP(CListCtrlAnno, CListCtrl)
ON_NOTIFY(HDN_DIVIDERDBLCLICK, 0, &CListCtrlAnno::OnDividerDblClick)
END_MESSAGE_MAP()

int GetSelectedItem(const CListCtrl& list) {
  return list.GetNextItem(-1, LVNI_SELECTED);
}

void SelectRow(CListCtrl& list, int row) {
  list.SetItemState(-1, 0, LVIS_SELECTED);
  list.SetItemState(row, LVIS_SELECTED | LVIS_FOCUSED, LVIS_SELECTED | LVIS_FOCUSED);
  list.EnsureVisible(row, FALSE);
  list.SetFocus();
}

static void ExchangeTexts(CListCtrl& list, int a, int b) {
  for (int column = 1; column < list.GetHeaderCtrl()->GetItemCount(); column++) {
    const CString text = list.GetItemText(a, column);
    list.SetItemText(a, column, list.GetItemText(b, column));
    list.SetItemText(b, column, text);
  }
}

std::optional<MovedRow> MoveSelectedRow(CListCtrl& list, RowMove move) {
  const int from = GetSelectedItem(list);
  const int to = move == RowMove::kToTop ? 0 : move == RowMove::kUp ? from - 1 : from + 1;
  // Without a selection kDown gives row 0, so from has to be tested as well as to.
  if (from < 0 || to < 0 || to == from || to >= list.GetItemCount()) return std::nullopt;
  const int step = to > from ? 1 : -1;
  // Neighbours are exchanged step by step, which keeps the order of the rows passed: row 3 going
  // to the top swaps 3-2, 2-1 and 1-0, and the old rows 0 to 2 each go down by one.
  for (int row = from; row != to; row += step) ExchangeTexts(list, row, row + step);
  SelectRow(list, to);
  return MovedRow{from, to};
}

int DeleteSelectedRow(CListCtrl& list) {
  const int deleted = GetSelectedItem(list);
  if (deleted < 0) return -1;
  list.DeleteItem(deleted);
  for (int row = deleted; row < list.GetItemCount(); row++) {
    const CString number = Formatted(L"%d", row + 1);
    list.SetItemText(row, 0, number);
  }
  return deleted;
}

void CListCtrlAnno::OnDividerDblClick(NMHDR* news, LRESULT* result) {
  *result = 0;
  const int column = reinterpret_cast<NMHEADER*>(news)->iItem;
  if (column < 0 || column >= GetHeaderCtrl()->GetItemCount()) return;
  SetColumnWidth(column, LVSCW_AUTOSIZE);
  const int texts = GetColumnWidth(column);
  // Each mode measures by setting the width: the first fits the items, this one the heading. The
  // wider wins.
  SetColumnWidth(column, LVSCW_AUTOSIZE_USEHEADER);
  SetColumnWidth(column, std::max(texts, GetColumnWidth(column)) + 2);
}

bool IsInCurrentDrawing(AcDbObjectId id) {
  return id.database() == acdbHostApplicationServices()->workingDatabase();
}
