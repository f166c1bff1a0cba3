// TDelAxis: deletes axis lines with their numbers and their points in the rows of dimensions.
#include "annotate/axis/labels/delete_dialog.h"
#include "annotate/axis/labels/label_helpers.h"
#include "annotate/axis/labels/removed_axes.h"
#include "annotate/axis/lines/commands.h"
#include "annotate/dimension/create/point_editing.h"
#include "annotate/frame/coordinates.h"
#include "annotate/frame/dialogs.h"
#include "platform/kernel/entities/axis/axis_grid.h"
#include "platform/kernel/geometry/polygon.h"
#include "platform/kernel/services/guards.h"
#include "platform/kernel/services/picks.h"

namespace {

// Another piece of the axis stays in the drawing.
bool HasOtherPieces(const ZYGeCurveSegment& axis, const TPickEntSet& deleted) {
  TADSGePointList path = axis.AsPoly2D().MapToPolygon(36);
  path.TransUCS(0, 1);
  TPickEntSet pieces;
  pieces.Get(L"F", path, nullptr, AxisFilter());
  pieces -= deleted;
  return std::any_of(pieces.begin(), pieces.end(),
                     [&](AcDbObjectId id) { return IsSameAxis(axis, ZYGeCurveSegment(TEntitySet(id), 1)); });
}

TAllAxis FindNumbersOf(const TPickEntSet& axes) {
  TAllAxis found;
  for (const auto id : axes)
    for (const auto& [labels, index] : FindLabelledAxes(ZYGeCurveSegment(TEntitySet(id), 1))) {
      const ObjectGuard<TDbAxisLabelSet> set(labels, AcDb::kForRead);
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
    const TPushAcadVar<int, 0> noSnaps(L"OSMODE");
    const AxisLabelEditing editing;
    TPickEntSet axes;
    if (SelectEntities(L"\n请选择要删除的轴线<退出>:", axes, AxisFilter()) == RTNORM) {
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
