// TAxisDim2p: numbers the axes from one to another and gives them their rows of dimensions, one part of a
// grid after the other.
#include "annotate/axis/dims/commands.h"
#include "annotate/axis/dims/grid_labelling.h"
#include "annotate/axis/dims/grid_part_dialog.h"
#include "annotate/axis/labels/label_helpers.h"
#include "annotate/axis/lines/merge_axes.h"
#include "annotate/frame/coordinates.h"
#include "annotate/frame/system_variables.h"
#include "platform/host/editor/editor.h"
#include "platform/kernel/services/layers.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/picks.h"
#include "platform/kernel/services/prompts.h"

namespace {

// An axis as the user picked it. The selection call is an argument of Take, so entity and point
// are filled before its body runs and turns the point from UCS to WCS.
struct PickedAxis {
  TEntitySet entity;
  TADSGePoint3d point;  // WCS
  ZYGeCurveSegment curve;
  bool Take(int answer) {
    if (answer != RTNORM) return false;
    point = UcsToWcs(point);
    curve = ZYGeCurveSegment(entity);
    return true;
  }
};

// One round of the command: two axes are picked, the axes between them are collected and thinned
// out, and GridLabelling numbers the rest. The dialog outlives the round; the picks and the net
// belong to it alone.
class GridPart {
 public:
  explicit GridPart(CAxisDim& dialog) : dialog_(dialog) {}

  // False: the command ends.
  bool Run() {
    // Emptied before the pick, so that a number typed while the prompt waits can be told from
    // none. Only an empty field gets the suggested one.
    dialog_.SetFirstNumber(L"");
    if (!first_.Take(SelectEntity(L"\n请选择起始轴线<退出>:", first_.entity, first_.point, AxisFilter())))
      return false;
    const bool isCircle = first_.curve.IsCircle();
    // Circles need no dialog, as GridLabelling prompts for their number and place. They also end
    // the command after one round.
    if (isCircle)
      dialog_.DestroyWindow();
    else if (dialog_.GetFirstNumber().IsEmpty())
      dialog_.SetFirstNumber(FirstNumberFor(first_.curve.IDirection(0),
                                            XAxisPickSet(first_.entity, XAxisPickSet::kRays).Length() > 0));
    if (!PickLast() || !AskTurningSense()) return false;
    auto axes = AskAxes();
    const bool goesOn = dialog_.Take() != PromptDialog::Event::Closed && Label(axes);
    // Label exchanges the contents of axes for the joined ones and highlights those, so it works
    // on this very set and the highlight is removed whatever its result.
    axes.Unhighlight();
    return goesOn && !isCircle;
  }

 private:
  bool PickLast() {
    const double aperture = VekExport::GetPickBoxWcs() * 0.5;
    if (!last_.Take(
            last_.entity.FilterSelect1(aperture, L"\n请选择终止轴线<退出>:", AxisFilter(), last_.point)))
      return false;
    const auto &a = first_.curve, &b = last_.curve;
    // The same axis twice, a line with an arc, or an arc with a circle ends the command.
    if (last_.entity == first_.entity || a.IsLine() != b.IsLine() || a.IsCircle() != b.IsCircle())
      return false;
    net_ = NetOf({a, b});
    return true;
  }

  bool AskTurningSense() {
    // Set anew in each round, since the last one may have left it at 0, here or when GridLabelling
    // reversed its order.
    XAxisDimSet::g_AntiClockWise = 1;
    if (net_.kind != AxisNet::Radial) return true;
    const int answer = VekExport::YesNoQuestion(L"\n是否为按逆时针方向排序编号", 1);
    if (answer == 0) XAxisDimSet::g_AntiClockWise = 0;
    return answer != RTCAN;
  }

  // The axes from the first to the last, highlighted, without those that the user leaves out.
  TPickEntSet AskAxes() const {
    // The range is collected anticlockwise. From 60 degrees clockwise to 0 the ends are swapped,
    // which gives the rays at 0, 30 and 60 instead of those on the long way round.
    const bool turnsBack = net_.kind == AxisNet::Radial && !XAxisDimSet::g_AntiClockWise;
    auto axes = turnsBack ? XAxisPickSet::GetFrom2Curve(last_.curve, first_.curve)
                          : XAxisPickSet::GetFrom2Curve(first_.curve, last_.curve);
    axes.Highlight();
    TPickEntSet leftOut;
    // Picks are taken out until the prompt returns something other than RTNORM, such as Enter.
    while (leftOut.Get(L":S:$", L"\n请选择不需要标注的轴线:", L"", AxisFilter()) == RTNORM) {
      leftOut.Unhighlight();
      axes -= leftOut;
    }
    return axes;
  }

  // Pieces of one axis become one in the drawing. Rays on either side of their centre are two axes.
  void JoinPieces(TPickEntSet& axes) const {
    TPickEntSet halves[2];
    for (const auto id : axes) {
      const auto turned = Towards(ZYGeCurveSegment(TEntitySet(id))) - Towards(first_.curve);
      // The comparison serves as index. A ray 60 degrees on from the first goes to half 0, one at
      // 180 degrees to half 1. The snap angle keeps the first ray, at 0, from slipping into half 1
      // by rounding.
      halves[net_.kind == AxisNet::Radial && std::sin(turned + VekGeLib::_angSnap) < 0].Add(id);
    }
    // Refilled from the halves, because merging changes which entities stand for the axes.
    axes.Free();
    for (auto& half : halves) {
      MergeOverlappingAxes(half, true);
      axes += half;
    }
    axes.Highlight();
  }

  double Towards(const ZYGeCurveSegment& ray) const {
    // Measured to the far end, so the angle does not depend on the direction in which the ray was
    // drawn.
    return acutAngle(net_.centre, ray.FarPoint(net_.centre));
  }

  bool IsRing() const {
    auto crossing = XAxisPickSet::GetFromOppsite(first_.curve);
    crossing.BaseFilter(TRBList(RTDXF0, L"CIRCLE"));
    return crossing.Length() > 0;
  }

  // Crosses all axes. Invalid: the user gave up.
  ZYGeCurveSegment AskSortCurve() const {
    const auto& first = first_.curve;
    if (first.IsCircle()) {
      TEntitySet ray;
      // A curve without geometry tells Label that the user gave up.
      if (ray.FilterSelect(L"\n请选择圆形轴网的横(径)线:", AxisFilter(L"LINE")) != RTNORM)
        return ZYGeCurveSegment();
      return {ray};
    }
    if (net_.kind != AxisNet::Radial) {
      // A line square to the first axis, as long as the distance to the last. For an axis running
      // at 90 degrees and another 6000 beside it, it leaves the start point at 0 degrees and is
      // 6000 long.
      const auto start = first.StartPoint();
      return ZYGeLine(
          start, PointAt(start, first.IDirection(0) - M_PI / 2, first.GetDist2Me(last_.curve.StartPoint())));
    }
    const double radius = net_.centre.Distance2d(first.FarPoint(net_.centre));
    if (IsRing()) return ZYGeCircle(net_.centre, radius);
    double from = Towards(first), to = Towards(last_.curve);
    // The arc is given by its anticlockwise ends: numbering clockwise from 60 to 0 degrees still
    // needs an arc from 0 to 60.
    if (!XAxisDimSet::g_AntiClockWise) std::swap(from, to);
    return ZYGeArc(net_.centre, radius, from, to);
  }

  // False: the command ends.
  bool Label(TPickEntSet& axes) {
    if (axes.Length() < 2) {
      acutPrintf(L"\n不能找到轴网!");
      return false;
    }
    JoinPieces(axes);
    const auto sortCurve = AskSortCurve();
    if (!sortCurve.IsValid()) return false;
    const bool isRing = sortCurve.IsCircle();
    // The begin angle matters for a full circle only. Otherwise it is overridden with its own
    // value, and the former one returns at the end of the scope.
    const ScopedDoubleOverride begin(XAxisDimSet::g_nAngleBegin,
                                     isRing ? Towards(first_.curve) : XAxisDimSet::g_nAngleBegin);
    bool lacksPrevious = false;
    const GridAxes grid{first_.curve, sortCurve, first_.point, net_.kind == AxisNet::Radial};
    const bool isLabelled = GridLabelling(grid, axes, CAxisDim::ChangesFirstItem())
                                .Run([&](const TDbAxisLabelSet& set, GridLabelOptions& options) {
                                  lacksPrevious = !TakeOptions(set, options);
                                  return !lacksPrevious;
                                });
    // A missing previous number lets the command go on with another round, while a cancelled or
    // failed labelling ends it.
    return isLabelled || lacksPrevious;
  }

  // False: there are no numbers to go on from.
  bool TakeOptions(const TDbAxisLabelSet& set, GridLabelOptions& options) const {
    options.first = dialog_.GetFirstNumber();
    const int picked = set.OnWhichSide(first_.point);
    for (const int side : {0, 1}) {
      const bool isPicked = side == picked;
      options.hasNumbers[side] = CAxisDim::HasBothSides() || isPicked;
      // With one side and dimensions opposite, a pick on side 0 gives true != true for side 0 and
      // false != true for side 1, so the rows go to side 1.
      options.hasDimensions[side] = CAxisDim::HasBothSides() || isPicked != CAxisDim::HasDimensionsOpposite();
    }
    if (!dialog_.GoesOnFromPrevious()) return true;
    const auto numbered = FindLabelledAxes(first_.curve);
    if (numbered.empty()) {
      acutPrintf(L"\n没有找到前接轴号!");
      return false;
    }
    // If several sets number this axis, the first one found is continued.
    options.previous = numbered.front().set;
    return true;
  }

  CAxisDim& dialog_;
  PickedAxis first_, last_;
  AxisNet net_;
};

}  // namespace

void TAxisDim2p() {
  InitLayer(LAY_DIMAX, 1);
  CAxisDim dialog(MainFrame());
  if (!OpenBesidePrompts(dialog, 6100)) return;
  // A new GridPart for each round drops the old picks, while the choices in the dialog stay.
  while (GridPart(dialog).Run()) {
  }
  dialog.DestroyWindow();
}
