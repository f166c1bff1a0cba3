// TAxisDim and TAxisAng: number a whole grid from its first axis and give it its rows of dimensions.
#include "annotate/axis/dims/commands.h"
#include "annotate/axis/dims/grid_dimension_dialog.h"
#include "annotate/axis/dims/grid_labelling.h"
#include "annotate/axis/lines/axis_pieces.h"
#include "annotate/frame/coordinates.h"
#include "annotate/frame/dialogs.h"
#include "platform/host/editor/editor.h"
#include "platform/kernel/services/layers.h"
#include "platform/kernel/services/picks.h"
#include "platform/kernel/services/prompts.h"

namespace {

void Say(const wchar_t* message) {
  acutPrintf(L"%s", message);
}

// kBothSides suits either end. Otherwise the choice must agree with isPickedSide: with kOtherSide
// the inner comparison is false, so only the end that was not picked gives true.
bool Wants(int wanted, bool isPickedSide) {
  return wanted == CDimAxisLabelDlg::kBothSides || (wanted == CDimAxisLabelDlg::kPickedSide) == isPickedSide;
}

bool AskOptions(const GridAxes& axes, const TDbAxisLabelSet& set, GridLabelOptions& options) {
  const ModuleResources resources;
  CDimAxisLabelDlg dialog(MainFrame());
  dialog.m_strFirst = options.first;
  const int picked = set.OnWhichSide(axes.picked);
  if (axes.angular) {
    // Dimensions inside, numbers outside, whichever end was picked.
    dialog.m_nDimSide = picked != 0 ? CDimAxisLabelDlg::kOtherSide : CDimAxisLabelDlg::kPickedSide;
    // With picked == 1 the numbers get kPickedSide, which is side 1, and the dimensions
    // kOtherSide, side 0. With picked == 0 both choices swap and the sides come out the same.
    dialog.m_nLabelSide = picked == 0 ? CDimAxisLabelDlg::kOtherSide : CDimAxisLabelDlg::kPickedSide;
  }
  if (dialog.DoModal() != IDOK) return false;
  options.first = dialog.m_strFirst;
  // The dialog speaks of picked and other ends, the options of sides 0 and 1. If side 1 was picked
  // and only kPickedSide gets numbers, hasNumbers becomes {false, true}.
  for (const int side : {0, 1}) {
    options.hasNumbers[side] = Wants(dialog.m_nLabelSide, side == picked);
    options.hasDimensions[side] = Wants(dialog.m_nDimSide, side == picked);
  }
  if (!dialog.m_bFromPrevious) return true;
  DocGetPickFirst().Free();
  TEntitySet previous;
  // Giving up here ends the command although the dialog was confirmed; nothing has been added to
  // the drawing yet.
  if (SelectEntity(L"\n点取前接轴号<退出>:", previous, TRBList(RTDXF0, L"VEK_AXIS_LABEL")) != RTNORM)
    return false;
  options.previous = previous;
  return true;
}

// The curve along which the axes are ordered runs through the picked end of the first one.
void MoveThroughPickedEnd(ZYGeCurveSegment& sortCurve, const ZYGeCurveSegment& start,
                          const TADSGePoint3d& near) {
  TADSGePoint3d foot;
  // With a crossing line at y = 0 and the picked end at y = -1000 the curve moves by 1000 towards
  // that end. It stays where it is if the first axis is no line or the end has no foot on it.
  if (start.IsLine() && sortCurve.ProjectToMe(near, foot) == RTNORM)
    sortCurve = sortCurve.Offset(sortCurve.OnWhichSide(near), near.Distance2d(foot));
}

// On a full circle the numbers begin at the first axis and run either way. False: cancelled.
bool AskTurningSense(const ZYGeCurveSegment& start, const ZYGeCurveSegment& sortCurve,
                     const TADSGePoint3d& near) {
  const auto centre = sortCurve.GetCircle().GetCenterPt();
  XAxisDimSet::g_nAngleBegin = RayTowards(start, centre, near).Direction();
  const int answer = VekExport::YesNoQuestion(L"\n是否为按逆时针方向排序编号", 1);
  if (answer == 0) XAxisDimSet::g_AntiClockWise = 0;
  return answer != RTCAN;
}

// Both commands run through here: the pick finds the grid, the nearest crossing axis becomes the
// sort curve, and GridLabelling orders, asks and draws. The shared turning sense is reset first
// because a former run may have left it at 0.
void RunAxisGridDimension(bool angular) {
  XAxisDimSet::g_AntiClockWise = 1;
  InitLayer(LAY_DIMAX, 1);
  const auto filter = AxisFilter(angular ? L"LINE" : L"LINE,ARC,CIRCLE");
  TEntitySet axis;
  TADSGePoint3d picked;
  const wchar_t* const prompt = angular ? L"\n请选择起始轴线(弧线轴网的径线)<退出>:"
                                        : L"\n请选择起始轴线(直线轴网的轴线或弧线轴网的弧线)<退出>";
  if (SelectEntity(prompt, axis, picked, filter) != RTNORM) return;
  picked = UcsToWcs(picked);
  const ZYGeCurveSegment start(axis);
  const XAxisPickSet grid(axis, angular          ? XAxisPickSet::kRays
                                : start.IsLine() ? XAxisPickSet::kParallel
                                                 : XAxisPickSet::kArcs);
  if (grid.Length() == 0 || grid.m_crossing.Length() == 0) {
    Say(L"\n不能找到轴网!");
    return;
  }
  const auto near = start.NearPoint(picked);
  const auto crossing = grid.GetClosestAxis(start.IsCircle() ? picked : near);
  if (crossing.IsNull()) {
    Say(L"\n找不到最近的另一侧轴线!");
    return;
  }
  ZYGeCurveSegment sortCurve(crossing);
  if (!sortCurve.IsValid()) {
    Say(L"\n不能取得排序轴线!");
    return;
  }
  // Only rays crossed by a full circle need the question. Its answer must stand in the XAxisDimSet
  // fields before GridLabelling sorts.
  if (grid.IsArcAxis() && start.IsLine() && sortCurve.IsCircle() && !AskTurningSense(start, sortCurve, near))
    return;
  MoveThroughPickedEnd(sortCurve, start, near);

  grid.Highlight();
  const GridAxes axes{start, sortCurve, picked, angular};
  // The result of Run is not looked at, so that the highlight is taken away whether the user
  // finished or gave up.
  GridLabelling(axes, grid).Run([&](const TDbAxisLabelSet& set, GridLabelOptions& options) {
    return AskOptions(axes, set, options);
  });
  grid.Unhighlight();
}

}  // namespace

void TAxisDim() {
  RunAxisGridDimension(false);
}
void TAxisAng() {
  RunAxisGridDimension(true);
}
