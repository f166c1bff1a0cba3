// Lists of review notes whose first column numbers the rows: selecting, moving and deleting rows, and columns
// as wide as their texts.
#pragma once

#include <optional>
#include <string>

#include "platform/host/drawing/object.h"
#include "platform/windows/controls/lists.h"

int GetSelectedItem(const CListCtrl& list);  // the first one; -1: none
void SelectRow(CListCtrl& list, int row);    // it alone, with the focus on the list

enum class RowMove { kUp, kDown, kToTop };
struct MovedRow {
  int from, to;
};
// The selected row changes its place and stays selected; the numbers stay. None: it cannot go there.
std::optional<MovedRow> MoveSelectedRow(CListCtrl& list, RowMove move);
int DeleteSelectedRow(CListCtrl& list);  // numbers the others anew; -1: none was selected

class CListCtrlAnno : public CListCtrl {
  DECLARE_DYNAMIC(CListCtrlAnno)
 protected:
  // A double click on the line right of a heading makes the column as wide as its texts.
  void OnDividerDblClick(NMHDR* news, LRESULT* result);
  DECLARE_MESSAGE_MAP()
};

bool IsInCurrentDrawing(AcDbObjectId id);
