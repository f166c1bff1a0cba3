// TAddLabel: adds an axis with its number to a label set, its point to the rows of dimensions there, and
// moves crowded numbers apart.
#include "annotate/axis/labels/changed_axes.h"
#include "annotate/axis/labels/commands.h"
#include "annotate/axis/labels/new_axis_dialog.h"
#include "annotate/frame/ask_along.h"
#include "annotate/frame/coordinates.h"
#include "annotate/frame/dialogs.h"
#include "platform/host/editor/commands.h"
#include "platform/host/editor/editor.h"
#include "platform/kernel/services/picks.h"

namespace {

// The sides that stay without a label.
int HiddenSides(const TDbAxisLabelSet& set, const TADSGePoint3d& picked) {
  const int mode = CAddAxisNumDlg::GetSideMode();
  if (mode == CAddAxisNumDlg::kBothSides) return 0;
  const bool pickedAtStart = set.OnWhichSide(picked) == 0;
  const bool showAtStart = mode == CAddAxisNumDlg::kPickedSide ? pickedAtStart : !pickedAtStart;
  return showAtStart ? TDbAxisLabelSet::kNoLabelAtEnd : TDbAxisLabelSet::kNoLabelAtStart;
}

// Adds one label. True: there may be another one to add, since labels were crowded and have been spread or
// this place had one.
bool AddOneLabel(CAddAxisNumDlg& dialog) {
  LabelledAxis place;
  TADSGePoint3d onAxis, position;
  if (SelectEntity(L"\n请选择轴号对象<退出>: ", place.set, onAxis, TRBList(RTDXF0, L"VEK_AXIS_LABEL")) !=
          RTNORM ||
      IsLockedForEdits(place.set))
    return false;
  onAxis = UcsToWcs(onAxis);
  ZYGeCurveSegment axis;
  if (const ObjectGuard<TDbAxisLabelSet> set(place.set, AcDb::kForRead); set) {
    place.index = set->HitTestOnAxis(onAxis);
    axis = set->GetAxis(place.index);
  }
  if (!axis.IsValid()) return false;
  const TADSGePoint3d base = axis.NearPoint(onAxis);
  const auto across = Towards(axis.Direction(base) + M_PI / 2);
  if (AskAlong(base, across, L"\n请点取新轴号的位置<退出>:", position) != RTNORM) return false;
  for (const auto& other : FindPlacesFor({place}, [&](const TDbAxisLabelSet&set, const auto&like) {
         return AxisThrough(set, like, position);
       }))
    place = other;
  const ObjectGuard<TDbAxisLabelSet> set(place.set, AcDb::kForRead);
  if (!set) return false;
  const int there = FindInLine(*set, AxisThrough(*set, set->GetAxis(place.index), position));
  CString number;
  const bool numbersItself = set->IsSortAuto();
  if (there < 0 && !numbersItself && !AskNewAxisNumber(number)) return false;
  dialog.UpdateData(TRUE);
  int flags = HiddenSides(*set, position);
  const int asked = set->GetVisSides() & TDbAxisLabelSet::SidesWithLabel(flags);
  if (there >= 0 && !(asked & ~set->GetAxisVisSides(there))) {
    acutPrintf(L"\n该处已有轴号!");
    return true;
  }
  if (numbersItself ? dialog.m_bSub != 0 : IsSubAxisNumber(number)) flags |= TDbAxisLabelSet::kSubNumber;
  return AddAxisThrough(*set, set->GetAxis(place.index), position, flags,
                        numbersItself ? nullptr : number.GetString(), RenumberIf(dialog.m_bRenumber));
}

}  // namespace

void TAddLabel() {
  CAddAxisNumDlg dialog;
  if (!OpenBesidePrompts(dialog, dialog.GetTemplateId())) return;
  {
    const AxisLabelEditing editing;
    while (AddOneLabel(dialog)) {
    }
  }
  dialog.SaveAndClose();
}
