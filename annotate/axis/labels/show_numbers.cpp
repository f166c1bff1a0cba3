// TShowLabel: hides framed axis numbers, shows them again, or turns one into the other.
#include "annotate/axis/labels/commands.h"
#include "annotate/axis/labels/label_helpers.h"
#include "annotate/axis/labels/number_mode_dialog.h"

static void ShowOrHide(const ChosenNumbers& chosen, int mode, bool bothSides) {
  const ObjectGuard<TDbAxisLabelSet> set(chosen.set, AcDb::kForWrite);
  if (!set) return;
  for (const auto& [index, side] : chosen.numbers) {
    const int sides = bothSides ? 3 : 1 << side;
    if (mode != CAxisNumHideShow::kHide) HideAxisByAxis(*set, sides);
    const int shown = set->GetAxisVisSides(index);
    set->SetAxisVisSides(index, mode == CAxisNumHideShow::kHide   ? shown & ~sides
                                : mode == CAxisNumHideShow::kShow ? shown | sides
                                                                  : shown ^ sides);
  }
  set->SeparateLabels();
}

void TShowLabel() {
  CAxisNumHideShow dialog;
  if (!OpenBesidePrompts(dialog, 52020)) return;
  {
    const AxisLabelEditing editing;
    for (ZYGePoly2D window; dialog.AskWindow(window);) {
      const int mode = dialog.GetMode();
      for (const auto& chosen : FindNumbersIn(window, mode != CAxisNumHideShow::kHide))
        ShowOrHide(chosen, mode, dialog.WorksOnBothSides());
    }
  }
  dialog.DestroyWindow();
}
