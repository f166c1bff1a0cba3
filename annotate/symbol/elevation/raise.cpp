// TChangeValElev: heights are raised or lowered by one difference.
#include <algorithm>

#include "annotate/frame/dialogs.h"
#include "annotate/frame/selection.h"
#include "annotate/symbol/elevation/commands.h"
#include "annotate/symbol/elevation/elevation_reference.h"
#include "annotate/symbol/elevation/floor_texts.h"
#include "annotate/symbol/elevation/raise_dialog.h"
#include "platform/kernel/services/wide_text.h"
#include "platform/windows/base/crt.h"
#include "platform/windows/base/rounded_text.h"

// Adds one difference to the floors of each selected mark, round after round, while the dialog
// stays open beside the selection. Raised keeps the decimals a height already has if they are more
// than the mark asks for: "3.0000" keeps four.
static CString Raised(const CString& height, double by, int leastDecimals) {
  const int point = height.Find(L'.'), decimals = point < 0 ? 0 : height.GetLength() - point - 1;
  return RoundedText(_wtof(height) + by, std::max(decimals, leastDecimals));
}

void RaiseFloors(TDbSymbElevation& mark, double by, int leastDecimals) {
  int subText = 0;
  for (const auto& [value, note] : SplitFloors(mark.GetText())) {
    const CString height = BareHeight(value);
    if (IsDecimalNumber(height)) mark.SetSubText(subText, Raised(height, by, leastDecimals));
    // Each floor takes up two sub texts, its value and its note, so the count also moves on past a
    // value that is no number.
    subText += 2;
  }
}

void TChangeValElev() {
  DocGetPickFirst().Free();
  CChangeValElevDlg dialog(nullptr);
  if (!OpenBesidePrompts(dialog, 1186)) return;
  TPickEntSet marks;
  while (SelectLoopWithCount(L"\n请选择要改值的标高标注<退出>:", L"\n请选择要改值的标高标注:", HeightMarks(),
                             marks, nullptr, nullptr, 0) == RTNORM) {
    // The difference is read for each mark, so what was changed in the dialog during the selection
    // counts.
    for (const TEntitySet entity : Editable(marks))
      if (const ObjectGuard<TDbSymbElevation> mark(entity.Id(), AcDb::kForWrite); mark)
        RaiseFloors(*mark, CChangeValElevDlg::Difference(), mark->IsPrec2() ? 2 : 3);
    marks.Unhighlight();
    // Emptied after each round, so that marks already raised are not carried into the next.
    marks.Free();
  }
  dialog.DestroyWindow();
}
