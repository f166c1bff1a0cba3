// TDelAxis: deletes axis lines with their numbers and their points in the rows of dimensions.
#include "annotate/axis/labels/changed_axes.h"
#include "annotate/axis/labels/delete_dialog.h"
#include "annotate/axis/lines/commands.h"
#include "annotate/dimension/create/point_editing.h"
#include "annotate/frame/dialogs.h"
#include "platform/kernel/entities/axis/axis_grid.h"
#include "platform/kernel/services/guards.h"
#include "platform/kernel/services/picks.h"

namespace {

// Another piece of the axis stays in the drawing.
bool HasOtherPieces(const ZYGeCurveSegment& axis, const TPickEntSet& deleted) {
  TPickEntSet pieces = AxesAcross(axis);
  pieces -= deleted;
  return std::any_of(pieces.begin(), pieces.end(),
                     [&](AcDbObjectId id) { return IsSameAxis(axis, ZYGeCurveSegment(TEntitySet(id))); });
}

// Those on locked layers stay, with all that belongs to them.
TPickEntSet WritableOf(const TPickEntSet& entities) {
  TPickEntSet writable;
  for (const auto id : entities)
    if (const ObjectGuard<AcDbEntity> entity(id, AcDb::kForWrite); entity) writable.Add(id);
  return writable;
}

TAllAxis FindNumbersOf(const TPickEntSet& axes) {
  TAllAxis found;
  for (const auto id : axes)
    for (const auto& [labels, index] : FindLabelledAxes(ZYGeCurveSegment(TEntitySet(id)))) {
      const ObjectGuard<TDbAxisLabelSet> set(labels, AcDb::kForWrite);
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
      const auto numbers = FindNumbersOf(axes);
      std::vector<AcDbObjectId> rows;
      if (dialog.GetMergeDim()) rows = MergeDimsOfRemovedAxes(numbers);
      RemoveRecordedLabels(numbers, dialog.GetSortLabel());
      axes.Erase();
      AdjustTexts(rows);
    }
  }
  dialog.DestroyWindow();
}
