// TShowLabel: hides framed axis numbers, shows them again, or turns one into the other.
#include <algorithm>

#include "annotate/axis/labels/commands.h"
#include "annotate/axis/labels/grid_parts.h"
#include "annotate/axis/labels/number_mode_dialog.h"

// Showing asks the hidden numbers of all sets. So does changing them over where none shows; else those of the
// sets that show one.
static std::vector<ChosenNumbers> FindNumbers(const ZYGePoly2D& window, int mode) {
  const auto shown = FindNumbersIn(window, false);
  if (mode == CAxisNumHideShow::kHide) return shown;
  auto found = FindNumbersIn(window, true);
  const auto showsNone = [&](const ChosenNumbers& chosen) {
    return std::none_of(shown.begin(), shown.end(),
                        [&](const auto& other) { return other.set == chosen.set; });
  };
  if (mode == CAxisNumHideShow::kToggle && !shown.empty()) std::erase_if(found, showsNone);
  return found;
}

static void ShowOrHide(const ChosenNumbers& chosen, int mode, bool bothSides) {
  const ObjectGuard<TDbAxisLabelSet> set(chosen.set, AcDb::kForWrite);
  if (!set) return;
  ChangeLabels(*set, kKeepOthers, [&] {
    for (const auto& [index, side] : chosen.numbers) {
      if (ShowsInOtherSet(*set, index)) continue;
      const int sides = bothSides ? 3 : 1 << side;
      if (mode != CAxisNumHideShow::kHide) HideAxisByAxis(*set, sides);
      const int shown = set->GetAxisVisSides(index);
      set->SetAxisVisSides(index, mode == CAxisNumHideShow::kHide   ? shown & ~sides
                                  : mode == CAxisNumHideShow::kShow ? shown | sides
                                                                    : shown ^ sides);
    }
  });
}

void TShowLabel() {
  CAxisNumHideShow dialog;
  if (!OpenBesidePrompts(dialog, 52020)) return;
  {
    const AxisLabelEditing editing;
    for (ZYGePoly2D window; dialog.AskWindow(window);) {
      const int mode = dialog.GetMode();
      for (const auto& chosen : FindNumbers(window, mode))
        ShowOrHide(chosen, mode, dialog.WorksOnBothSides());
    }
  }
  dialog.DestroyWindow();
}
