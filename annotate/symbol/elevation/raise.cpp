// TChangeValElev: heights are raised or lowered by one difference.
#include "annotate/frame/dialogs.h"
#include "annotate/frame/selection.h"
#include "annotate/symbol/elevation/commands.h"
#include "annotate/symbol/elevation/elevation_reference.h"
#include "annotate/symbol/elevation/raise_dialog.h"
#include "platform/kernel/services/wide_text.h"
#include "platform/windows/base/crt.h"

// With as many decimals as before; what is no number stays.
static CString Raised(const CString& typed, double by) {
  const CString height = BareHeight(typed);
  if (!IsDecimalNumber(height)) return typed;
  const int point = height.Find(L'.');
  const double raised = _wtof(height) + by;
  constexpr double kHalf = 1e-9;  // what lies half way by its digits goes up, also where its bits fall short
  return Formatted(L"%.*f", point < 0 ? 0 : height.GetLength() - point - 1,
                   raised + (raised < 0 ? -kHalf : kHalf));
}

static void Raise(TDbSymbElevation& mark, double by) {
  const int lowText = mark.GetSubTextNum() - 1;
  for (int value = 0; value < lowText; value += 2) {
    const CString height = mark.GetText(value), raised = Raised(height, by);
    if (raised != height) mark.SetSubText(value, raised);
  }
}

void TChangeValElev() {
  DocGetPickFirst().Free();
  CChangeValElevDlg dialog(nullptr);
  if (!OpenBesidePrompts(dialog, 1186)) return;
  TPickEntSet marks;
  while (SelectLoopWithCount(L"\n请选择要改值的标高标注<退出>:", L"\n请选择要改值的标高标注:", HeightMarks(),
                             marks, nullptr, nullptr, 0) == RTNORM) {
    for (const TEntitySet entity : Editable(marks))
      if (const ObjectGuard<TDbSymbElevation> mark(entity.Id(), AcDb::kForWrite); mark)
        Raise(*mark, CChangeValElevDlg::Difference());
    marks.Unhighlight();
    marks.Free();
  }
  dialog.DestroyWindow();
}
