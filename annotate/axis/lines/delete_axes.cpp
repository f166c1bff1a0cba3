// TDelAxis: deletes axis lines with their numbers and their points in the rows of dimensions.
#include "annotate/axis/labels/changed_axes.h"
#include "annotate/axis/labels/delete_dialog.h"
#include "annotate/axis/lines/axis_pieces.h"
#include "annotate/axis/lines/commands.h"
#include "annotate/frame/dialogs.h"
#include "annotate/frame/selection.h"
#include "platform/kernel/entities/axis/axis_grid.h"
#include "platform/kernel/services/guards.h"
#include "platform/kernel/services/picks.h"

namespace {

// Another piece of the axis stays in the drawing.
bool HasOtherPieces(const ZYGeCurveSegment& axis, const TPickEntSet& deleted) {
  // An axis can be drawn as several lines. Those about to go are taken off, so deleting all pieces
  // at once also counts as removing the axis.
  TPickEntSet pieces = FindPieces(axis);
  pieces -= deleted;
  return pieces.Length() > 0;
}

// Those on locked layers stay, with all that belongs to them; so do those whose numbers are locked.
TPickEntSet WritableOf(const TPickEntSet& axes) {
  const auto numbersOf = [](AcDbObjectId axis) {
    return FindLabelledAxes(ZYGeCurveSegment(TEntitySet(axis)));
  };
  TPickEntSet numbers, writable;
  const auto unlocked = Editable(axes);
  // The sets are collected first and filtered in one go; only then can each axis be judged.
  for (const auto id : unlocked)
    for (const auto& place : numbersOf(id)) numbers.Add(place.set);
  numbers = Editable(numbers);
  for (const auto id : unlocked) {
    const auto places = numbersOf(id);
    // An axis without numbers has no places, for which all_of is true, so it may go.
    if (std::all_of(places.begin(), places.end(), [&](const auto& place) { return numbers.Has(place.set); }))
      writable.Add(id);
  }
  return writable;
}

TAllAxis FindNumbersOf(const TPickEntSet& axes) {
  TAllAxis found;
  for (const auto id : axes)
    for (const auto& [labels, index] : FindLabelledAxes(ZYGeCurveSegment(TEntitySet(id)))) {
      const ObjectGuard<TDbAxisLabelSet> set(labels, AcDb::kForRead);
      // With a piece left over, the axis keeps its number. Indexes are gathered per set, so two
      // pieces of one axis give a single entry.
      if (set && !HasOtherPieces(set->GetAxis(index), axes)) found[labels].insert(index);
    }
  return found;
}

}  // namespace

void TDelAxis() {
  CDlgDelAxisLabel dialog(MainFrame(), L"DelAxis");
  if (!OpenBesidePrompts(dialog, 6273)) return;
  dialog.SetWindowTextW(L"删除轴线");
  {
    const ScopedVariable noSnaps(L"OSMODE", 0);
    const AxisLabelEditing editing;
    TPickEntSet axes;
    if (SelectEntities(L"\n请选择要删除的轴线<退出>:", axes, AxisFilter()) == RTNORM) {
      axes = WritableOf(axes);
      // The numbers are found through the lines, so this comes before these are erased. The
      // dimensions are merged before the labels go, as both steps use the same indexes into the
      // sets.
      const auto numbers = FindNumbersOf(axes);
      std::vector<AcDbObjectId> rows;
      // The dialog stays open beside the prompt, so its switches are read only after the
      // selection.
      if (dialog.GetMergeDim()) rows = MergeDimsOfRemovedAxes(numbers);
      RemoveRecordedLabels(numbers, RenumberIf(dialog.GetSortLabel()));
      axes.Erase();
      AdjustTexts(rows);
    }
  }
  dialog.DestroyWindow();
}
