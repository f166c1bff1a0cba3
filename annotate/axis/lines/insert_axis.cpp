// TInsAxis: a new axis beside one of a grid, with its number, its points in the rows of dimensions, and
// crowded numbers moved apart.
#include <optional>

#include "annotate/axis/labels/changed_axes.h"
#include "annotate/axis/labels/new_axis_dialog.h"
#include "annotate/axis/lines/axis_pieces.h"
#include "annotate/axis/lines/commands.h"
#include "annotate/axis/lines/crossing_axes.h"
#include "annotate/axis/lines/drag_axis.h"
#include "annotate/frame/ask_along.h"
#include "annotate/frame/coordinates.h"
#include "annotate/frame/dialogs.h"
#include "platform/host/editor/commands.h"
#include "platform/host/editor/editor.h"
#include "platform/kernel/entities/axis/axis_grid.h"
#include "platform/kernel/entities/axis/axis_net.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/picks.h"

namespace {

// The reference axis, and where the user showed at which of its ends a one-sided number goes. WCS.
struct Reference {
  TEntitySet entity;
  ZYGeCurveSegment curve;
  TADSGePoint3d shown;
};

// Where the new axis lies, seen from the reference.
using Place = std::optional<AcGeMatrix3d>;

// Parallel, as far away as the user points.
Place AskParallel(Reference& reference) {
  TADSGePoint3d foot;
  const auto across = Towards(reference.curve.Direction() + M_PI / 2);
  // A click says nothing about the end: that where the reference was picked counts.
  if (AskAlong(reference.shown, across, L"\n距参考轴线的距离<退出>: ", reference.shown, Clicks::Led) !=
      RTNORM)
    return {};
  reference.curve.ProjectToMe(reference.shown, foot);
  const AcGeVector3d step = reference.shown - foot;
  if (step.length() <= VekGeLib::DistanceTolerance) return {};
  return AcGeMatrix3d::translation(step);
}

Place AskConcentric(const Reference& reference) {
  const auto circle = reference.curve.GetCircle();
  double radius = 0;
  if (ScaleEntityByDrag(reference.entity, L"\n输入半径<退出>:", WcsToUcs(reference.shown), radius) != RTNORM)
    return {};
  return AcGeMatrix3d::scaling(radius / circle.GetRadius(), circle.GetCenterPt());
}

Place AskRay(const Reference& reference, const TADSGePoint3d& centre) {
  double angle = 0;
  if (RotateEntityByDrag(reference.entity, L"\n输入转角<退出>:", WcsToUcs(centre), WcsToUcs(reference.shown),
                         angle) != RTNORM)
    return {};
  return AcGeMatrix3d::rotation(angle, AcGeVector3d::kZAxis, centre);
}

// The pieces in which the reference axis is drawn, the picked one first. Label sets know how far it reaches.
TPickEntSet PiecesOf(const Reference& reference) {
  TPickEntSet pieces;
  pieces.Add(reference.entity);
  for (const auto& [id, index] : FindLabelledAxes(reference.curve)) {
    const ObjectGuard<TDbAxisLabelSet> set(id, AcDb::kForRead);
    if (set) pieces += FindPieces(set->GetAxis(index));
  }
  return pieces;
}

// An axis that is to be drawn, each piece like one of the reference.
struct NewAxis {
  std::vector<std::pair<TEntitySet, ZYGeCurveSegment>> pieces;
  ZYGeCurveSegment whole;  // from its first end to the last
};

NewAxis MakeAxis(const Reference& reference, const AcGeMatrix3d& place) {
  NewAxis axis;
  std::vector<ZYGeCurveSegment> curves;
  for (const TEntitySet piece : PiecesOf(reference)) {
    ZYGeCurveSegment& curve = curves.emplace_back(piece);
    curve.transformBy(place);
    axis.pieces.emplace_back(piece, curve);
  }
  axis.whole = JoinPieces(curves).front();
  return axis;
}

// The new axis as a set holds it: its axes run alike, and tangents stand for circles.
ZYGeCurveSegment AsAxisOf(const TDbAxisLabelSet& set, const ZYGeCurveSegment& like,
                          const Reference& reference, const ZYGeCurveSegment& axis) {
  if (reference.curve.IsCircle()) {
    const auto circle = reference.curve.GetCircle();
    const double larger = axis.GetCircle().GetRadius() / circle.GetCenterPt().Distance2d(like.StartPoint());
    const AcGeVector3d step = (like.StartPoint() - circle.GetCenterPt()) * (larger - 1);
    return {like.StartPoint() + step, like.EndPoint() + step, 0, 1};
  }
  const AxisNet net{set.IsArcAxisNet() ? AxisNet::Radial : AxisNet::Parallel, set.GetArcNetCenter()};
  return MustTurn(net, like, axis) ? Reversed(axis) : axis;
}

// The sets that take the new axis. Single numbers stay as they are where the axis has others.
std::vector<LabelledAxis> FindSetsFor(const Reference& reference, const ZYGeCurveSegment& axis) {
  auto places = FindLabelledAxes(reference.curve);
  const auto isSingle = [](const LabelledAxis& place) {
    const ObjectGuard<TDbAxisLabelSet> set(place.set, AcDb::kForRead);
    return !set || !set->IsSortAuto();
  };
  if (!std::all_of(places.begin(), places.end(), isSingle)) std::erase_if(places, isSingle);
  return FindPlacesFor(std::move(places), [&](const TDbAxisLabelSet& set, const auto& like) {
    return AsAxisOf(set, like, reference, axis);
  });
}

void AddNumber(CAddAxixDlg& dialog, const LabelledAxis& place, const Reference& reference,
               const ZYGeCurveSegment& drawn) {
  const ObjectGuard<TDbAxisLabelSet> set(place.set, AcDb::kForRead);
  if (!set) return;
  const auto like = set->GetAxis(place.index), axis = AsAxisOf(*set, like, reference, drawn);
  int flags = dialog.m_bSub ? TDbAxisLabelSet::kSubNumber : 0;
  if (CAddAxixDlg::GetSideMode() == NewAxisDialog::kPickedSide) {
    const bool isAtStart =
        std::fabs(like.PathDistance(reference.shown, 1)) <= std::fabs(like.PathDistance(reference.shown, 0));
    flags |= isAtStart ? TDbAxisLabelSet::kNoLabelAtEnd : TDbAxisLabelSet::kNoLabelAtStart;
  }
  AddDrawnAxis(*set, axis, flags, RenumberIf(dialog.m_bRenumber));
}

// False: the command ends.
bool InsertOne(CAddAxixDlg& dialog) {
  Reference reference;
  TADSGePoint3d picked;
  if (SelectEntity(L"\n选择参考轴线 <退出>:", reference.entity, picked, AxisFilter()) != RTNORM) return false;
  reference.curve = ZYGeCurveSegment(reference.entity);
  for (const auto& place : FindLabelledAxes(reference.curve))
    if (IsLockedForEdits(place.set)) return false;
  reference.shown = UcsToWcs(picked);
  reference.curve.ProjectToMe(reference.shown, reference.shown);

  const bool isLine = reference.curve.IsLine();
  auto kind = isLine ? XAxisPickSet::kRays : XAxisPickSet::kArcs;
  XAxisPickSet grid(reference.entity, kind);
  if (isLine && grid.Length() == 0) grid = XAxisPickSet(reference.entity, kind = XAxisPickSet::kParallel);
  if (grid.Length() == 0) {
    acutPrintf(L"\n请正确选择!");
    return false;
  }
  const Place place = !isLine            ? AskConcentric(reference)
                      : grid.IsArcAxis() ? AskRay(reference, ZYGeCircle(grid.m_crossing[0]).GetCenterPt())
                                         : AskParallel(reference);
  if (!place) return false;
  auto axis = MakeAxis(reference, *place);
  if (!LetCrossingAxesGrow(grid, kind, axis.whole)) return false;
  std::erase_if(axis.pieces, [](const auto& piece) { return IsDrawn(piece.second); });
  if (axis.pieces.empty()) acutPrintf(L"\n该处已有轴线!");
  for (const auto& [like, curve] : axis.pieces) curve.MakeEntity(like);
  dialog.UpdateData(TRUE);
  const auto places = FindSetsFor(reference, axis.whole);
  for (const auto& each : places) AddNumber(dialog, each, reference, axis.whole);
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
