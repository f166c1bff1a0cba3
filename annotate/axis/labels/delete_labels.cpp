// TDelLabel: deletes the numbers that the user frames, window after window. Highlighted copies show which.
#include "annotate/axis/labels/changed_axes.h"
#include "annotate/axis/labels/commands.h"
#include "annotate/axis/labels/delete_dialog.h"
#include "annotate/frame/dialogs.h"
#include "annotate/frame/entities.h"
#include "annotate/frame/selection.h"
#include "platform/kernel/services/guards.h"

namespace {

// The chosen axes of a set, shown at both ends.
TemporaryEntity HighlightedCopy(const TDbAxisLabelSet& set, const std::set<int>& chosen) {
  std::unique_ptr<TDbAxisLabelSet> copy(TDbAxisLabelSet::cast(set.clone()));
  KeepAxes(*copy, {chosen.begin(), chosen.end()});
  for (int i = 0; i < copy->GetAxisNum(); i++) copy->SetAxisVisSides(i, 3);
  TemporaryEntity shown(set.ownerId(), std::move(copy));
  TEntitySet(shown.Id()).Highlight();
  return shown;
}

// False: the user gave up.
bool AskNumbers(TAllAxis& chosen) {
  std::vector<TemporaryEntity> copies;
  for (;;) {
    PickedWindow window;
    const int result = SelectByWindow(L"\n请框选轴号对象<退出>:", TRBList(RTDXF0, L"VEK_AXIS_LABEL"), window);
    if (result != RTNORM && !window.isBegun) return result != RTCAN;
    if (window.polygon.IsEmpty()) continue;
    // In the sets that the window touches hidden numbers count too.
    for (const auto id : window.entities) {
      const bool isCopy =
          std::any_of(copies.begin(), copies.end(), [&](const auto& copy) { return copy.Id() == id; });
      const ObjectGuard<TDbAxisLabelSet> set(id, AcDb::kForWrite);
      if (isCopy || !set) continue;
      std::set<int> found;
      for (const auto& number : NumbersIn(*set, window.polygon, true)) found.insert(number.first);
      if (found.empty()) continue;
      copies.push_back(HighlightedCopy(*set, found));
      chosen[id].merge(found);
    }
  }
}

}  // namespace

void TDelLabel() {
  CDlgDelAxisLabel dialog(MainFrame(), L"DelAxisLabel");
  if (!OpenBesidePrompts(dialog, 6273)) return;
  const ScopedVariable noSnaps(L"OSMODE", 0);
  const AxisLabelEditing editing;
  TAllAxis chosen;
  if (AskNumbers(chosen)) {
    std::vector<AcDbObjectId> rows;
    if (dialog.GetMergeDim()) rows = MergeDimsOfRemovedAxes(chosen);
    RemoveRecordedLabels(chosen, RenumberIf(dialog.GetSortLabel()));
    AdjustTexts(rows);
  }
  dialog.DestroyWindow();
}
