// Section indexes in dialog 1023, which they share with the other kind.
#include "annotate/symbol/index/section_index_dialog.h"

#include "platform/windows/window/window_place.h"

// The two choices of section indexes move to the place of those that are hidden.
BOOL CSectIndexDimDlg::OnInitDialog() {
  IndexDialog::OnInitDialog();
  SetWindowText(L"剖切索引");
  constexpr int kPointing = 1078, kMoreLines = 1185, kExtraTurn = 1186;
  const int left = PlaceInParent(*GetDlgItem(kPointing)).left;
  const int extraTurn = PlaceInParent(*GetDlgItem(kExtraTurn)).left;
  MoveDlgItemBy(kExtraTurn, left - extraTurn, 0);
  MoveDlgItemBy(kMoreLines, extraTurn - PlaceInParent(*GetDlgItem(kMoreLines)).left, 0);
  return FALSE;
}
