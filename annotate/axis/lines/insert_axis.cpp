// TInsAxis: a new axis beside one of a grid, with its number, its points in the rows of dimensions, and
// crowded numbers moved apart.
#include <optional>

#include "annotate/axis/labels/label_helpers.h"
#include "annotate/axis/labels/new_axis_dialog.h"
#include "annotate/axis/labels/spread_labels.h"
#include "annotate/axis/lines/commands.h"
#include "annotate/axis/lines/drag_axis.h"
#include "annotate/frame/coordinates.h"
#include "annotate/frame/dialogs.h"
#include "platform/host/editor/editor.h"
#include "platform/kernel/entities/axis/axis_grid.h"
#include "platform/kernel/entities/axis/axis_net.h"
#include "platform/kernel/services/guards.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/picks.h"

namespace {

// The reference axis, and where the user showed at which of its ends a one-sided number goes. WCS.
struct Reference {
  TEntitySet entity;
  ZYGeCurveSegment curve;
  TADSGePoint3d shown;
};

// Parallel, as far away as the user points.
std::optional<ZYGeCurveSegment> AskParallel(Reference& reference) {
  TADSGePoint3d point;
  if (acedGetPoint(WcsToUcs(reference.shown), L"\n距参考轴线的距离<退出>: ", point) != RTNORM) return {};
  reference.shown = UcsToWcs(point);
  const auto& curve = reference.curve;
  const double distance = std::fabs(curve.GetDist2Me(reference.shown));
  if (distance <= VekGeLib::DistanceTolerance) return {};
  return curve.Offset(curve.OnWhichSide(reference.shown), distance, 1);
}

std::optional<ZYGeCurveSegment> AskConcentric(const Reference& reference) {
  const auto circle = reference.curve.GetCircle();
  double radius = 0;
  if (ScaleEntityByDrag(reference.entity, L"\n输入半径<退出>:", WcsToUcs(reference.shown), radius) != RTNORM)
    return {};
  // Outwards lies to the right of a counter-clockwise arc.
  return reference.curve.Offset(radius - circle.GetRadius(), 1);
}

std::optional<ZYGeCurveSegment> AskRay(const Reference& reference, const TADSGePoint3d& centre) {
  double angle = 0;
  if (RotateEntityByDrag(reference.entity, L"\n输入转角<退出>:", WcsToUcs(centre), WcsToUcs(reference.shown),
                         angle) != RTNORM)
    return {};
  auto ray = reference.curve;
  ray.transformBy(AcGeMatrix3d::rotation(angle, AcGeVector3d::kZAxis, centre));
  return ray;
}

// A number for the new axis in a set that holds the reference.
void AddNumber(CAddAxixDlg& dialog, const LabelledAxis& place, const Reference& reference,
               ZYGeCurveSegment axis) {
  const ObjectGuard<TDbAxisLabelSet> set(place.set, AcDb::kForRead);
  if (!set) return;
  const auto like = set->GetAxis(place.index);
  const auto& drawn = reference.curve;
  bool isAtStart =
      std::fabs(drawn.PathDistance(reference.shown, 1)) <= std::fabs(drawn.PathDistance(reference.shown, 0));
  if (drawn.IsCircle()) {
    // In the set tangents stand for circles.
    const auto centre = drawn.GetCircle().GetCenterPt();
    const double larger = axis.GetCircle().GetRadius() / drawn.GetCircle().GetRadius();
    const AcGeVector3d step = (like.StartPoint() - centre) * (larger - 1);
    axis = ZYGeCurveSegment(like.StartPoint() + step, like.EndPoint() + step, 0, 1);
  } else if (const AxisNet net{set->IsArcAxisNet() ? AxisNet::Radial : AxisNet::Parallel,
                               set->GetArcNetCenter()};
             MustTurn(net, like, axis)) {
    axis = Reversed(axis);
    isAtStart = !isAtStart;
  }
  int flags = dialog.m_bSub ? TDbAxisLabelSet::kSubNumber : 0;
  if (CAddAxixDlg::GetSideMode() == NewAxisDialog::kPickedSide)
    flags |= isAtStart ? TDbAxisLabelSet::kNoLabelAtEnd : TDbAxisLabelSet::kNoLabelAtStart;
  AddAxisAndDimensionPoints(*set, like, axis, flags, dialog.m_bRenumber);

  if (set->upgradeOpen() != Acad::eOk) return;
  SpreadCrowdedLabels(*set, set->HitTestOnAxis(like.MidPoint()), set->HitTestOnAxis(axis.MidPoint()),
                      isAtStart ? axis.StartPoint() : axis.EndPoint(), CAddAxixDlg::GetSideMode());
  set->downgradeOpen();
}

// False: the command ends.
bool InsertOne(CAddAxixDlg& dialog) {
  Reference reference;
  TADSGePoint3d picked;
  if (SelectEntity1(L"\n选择参考轴线 <退出>:", reference.entity, picked, AxisFilter()) != RTNORM)
    return false;
  reference.curve = ZYGeCurveSegment(reference.entity, 1);
  reference.shown = UcsToWcs(picked);
  reference.curve.ProjectToMe(reference.shown, reference.shown);

  const bool isLine = reference.curve.IsLine();
  XAxisPickSet grid(reference.entity, isLine ? XAxisPickSet::kRays : XAxisPickSet::kArcs);
  if (isLine && grid.Length() == 0) grid = XAxisPickSet(reference.entity, XAxisPickSet::kParallel);
  if (grid.Length() == 0) {
    acutPrintf(L"\n请正确选择!");
    return false;
  }
  std::optional<ZYGeCurveSegment> axis;
  if (!isLine) {
    axis = AskConcentric(reference);
  } else {
    const TPushAcadVar<int, 1> ortho(L"ORTHOMODE");
    axis = grid.IsArcAxis() ? AskRay(reference, ZYGeCircle(grid.m_crossing[0]).GetCenterPt())
                            : AskParallel(reference);
  }
  if (!axis || !axis->IsValid()) return false;
  axis->MakeEntity(reference.entity);
  dialog.UpdateData(TRUE);
  const auto places = FindLabelledAxes(reference.curve);
  for (const auto& place : places) AddNumber(dialog, place, reference, *axis);
  return !places.empty();
}

}  // namespace

void TInsAxis() {
  CAddAxixDlg dialog;
  if (!OpenBesidePrompts(dialog, 1155)) return;
  while (InsertOne(dialog)) {
  }
  dialog.SaveAndClose();
}
