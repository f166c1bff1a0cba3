// TAxisDim and TAxisAng: number a whole grid from its first axis and give it its rows of dimensions.
#include <numbers>

#include "annotate/axis/dims/commands.h"
#include "annotate/axis/dims/grid_dimension_dialog.h"
#include "annotate/axis/dims/label_drag.h"
#include "annotate/dimension/create/point_editing.h"
#include "annotate/frame/coordinates.h"
#include "annotate/frame/dialogs.h"
#include "platform/host/editor/editor.h"
#include "platform/kernel/entities/axis/axis_grid.h"
#include "platform/kernel/entities/dimension/dimension.h"
#include "platform/kernel/services/adding.h"
#include "platform/kernel/services/layers.h"
#include "platform/kernel/services/picks.h"
#include "platform/kernel/services/prompts.h"
#include "platform/kernel/services/styles.h"

using std::numbers::pi;

namespace {

// "A" for axes that run roughly along the x axis, else "1".
const wchar_t* FirstNumberFor(double direction) {
  const bool alongX =
      direction < pi / 4 || direction > 7 * pi / 4 || (direction > 3 * pi / 4 && direction < 5 * pi / 4);
  return alongX ? L"A" : L"1";
}

bool Say(const wchar_t* message) {
  acutPrintf(L"%s", message);
  return false;
}

// Numbers and dimensions of one grid, from its first axis. Points WCS.
class GridLabelling {
 public:
  GridLabelling(const ZYGeCurveSegment& start, const ZYGeCurveSegment& sortCurve, const XAxisPickSet& grid,
                const TADSGePoint3d& picked, bool angular)
      : start_(start), sortCurve_(sortCurve), grid_(grid), picked_(picked), angular_(angular) {}

  void Run() {
    XAxisDimSet axes;
    XAxisDimSet::pSortBase = &sortCurve_;
    if (Order(axes)) Label(axes);
    XAxisDimSet::pSortBase = nullptr;
  }

 private:
  // The axes in the order of their numbers; the picked one is the first.
  bool Order(XAxisDimSet& axes) {
    double direction = start_.IDirection(0);
    if (start_.IsCircle()) {
      auto crossing = sortCurve_;
      crossing.SetLineFlag(1);
      TADSGePoint3d first, second;
      if (start_.Intersection(crossing, first, second) == 0) return false;
      direction = NormalizeAngle(acutAngle(start_.GetCircle().GetCenterPt(), first) + pi / 2);
    }
    first_ = FirstNumberFor(direction);
    for (const auto id : grid_) axes.Append(new ZYGeCurveSegment(TEntitySet(id), 1));
    axes.Sort(XAxisDimSet::SortFunc);
    if (axes.IsEmpty() || *axes.First() == start_) return !axes.IsEmpty();
    if (sortCurve_.IsCircle()) return Say(L"\n发现不能正确分析的轴网!");
    if (!(*axes.Last() == start_)) return Say(L"\n所选择的不是起始轴线!");
    axes.Reverse();
    XAxisDimSet::g_AntiClockWise = 0;
    return true;
  }

  void Label(XAxisDimSet& axes) {
    auto set = std::make_unique<TDbAxisLabelSet>();
    set->SetTextStyleId(InitTextStyle(kTextAxis));
    set->ConvertFrom(axes);
    const double lead = set->GetLeaderLen(0, 1);
    if (set->IsArcAxisNet() && set->IsArcAxis())
      for (const int side : {0, 1}) set->SetLeaderLen(side, lead + 10.0, 1);
    if (!(start_.IsCircle() ? AskFirstNumber() : AskOptions(*set))) return;
    if (previous_.isNull()) set->SortAxisLabel(first_);
    InitLayer(LAY_DIMAX, 1);

    if (start_.IsCircle()) {
      set->HideSide(1, 1);
      TAxisLabelEdJig jig(set.get());
      jig.SetPrompt(L"\n请输入标注位置<退出>:");
      if (jig.DoIt() != RTNORM) return;
      AddDimensions(*set, 0);
    } else {
      LabelSides(*set);
    }
    Add(std::move(set));
  }

  bool AskFirstNumber() {
    acutPrintf(L"\n请输入起始轴号(.空号)<%s>: ", first_);
    wchar_t answer[512] = L"";
    if (acedGetString(0, L"", answer) != RTNORM) return false;
    if (*answer) first_ = CString(answer) == L"." ? L"" : answer;
    return true;
  }

  bool AskOptions(const TDbAxisLabelSet& set) {
    const ModuleResources resources;
    CDimAxisLabelDlg dialog(MainFrame());
    dialog.m_strFirst = first_;
    if (angular_) {
      // Dimensions inside, numbers outside, whichever end was picked.
      const int side = set.OnWhichSide(picked_);
      dialog.m_nDimSide = side != 0 ? CDimAxisLabelDlg::kOtherSide : CDimAxisLabelDlg::kPickedSide;
      dialog.m_nLabelSide = side == 0 ? CDimAxisLabelDlg::kOtherSide : CDimAxisLabelDlg::kPickedSide;
    }
    if (dialog.DoModal() != IDOK) return false;
    dimSide_ = dialog.m_nDimSide;
    labelSide_ = dialog.m_nLabelSide;
    first_ = dialog.m_strFirst;
    if (!dialog.m_bFromPrevious) return true;
    DocGetPickFirst().Free();
    TEntitySet previous;
    if (SelectEntity(L"\n点取前接轴号<退出>:", previous, TRBList(RTDXF0, L"VEK_AXIS_LABEL")) != RTNORM)
      return false;
    previous_ = previous;
    return true;
  }

  static bool Wants(int wanted, bool isPickedSide) {
    return wanted == CDimAxisLabelDlg::kBothSides ||
           (wanted == CDimAxisLabelDlg::kPickedSide) == isPickedSide;
  }

  void LabelSides(TDbAxisLabelSet& set) {
    const int pickedSide = set.OnWhichSide(picked_);
    for (const int side : {0, 1}) {
      if (!Wants(labelSide_, side == pickedSide)) set.HideSide(side, 1);
      if (Wants(dimSide_, side == pickedSide)) AddDimensions(set, side);
    }
  }

  // Smallest and largest radius of the arcs that the rays cross.
  std::pair<double, double> Radii() const {
    double low = sortCurve_.GetArc().GetRadius(), high = low;
    bool isFirst = true;
    for (const auto id : grid_.GetFromOppsite(start_, 2)) {
      const double radius = ZYGeCircle(TEntitySet(id)).GetRadius();
      low = isFirst ? radius : std::min(low, radius);
      high = isFirst ? radius : std::max(high, radius);
      isFirst = false;
    }
    return {low, high};
  }

  // On a full circle one more bay leads from the last axis back to the first.
  static void CloseRing(TDbDimension2& bays, TDbDimension2& whole) {
    bays.AppendSegment(2 * pi * bays.GetDimRadius() - bays.GetTotalSegValue());
    whole.SetSegment(0, 2 * pi * whole.GetDimRadius());
    whole.ResetTextPos();
    TDbAxisLabelSet::KeepTextOffLeaders(bays, whole);
  }

  void AddDimensions(const TDbAxisLabelSet& set, int side) const {
    if (set.GetAxisNum() < 2) return;
    auto bays = std::make_unique<TDbDimension2>(), whole = std::make_unique<TDbDimension2>();
    for (auto* const dimension : {bays.get(), whole.get()}) {
      dimension->SetLayoutRotation(UcsAngleToWcs(0));
      dimension->SetStyleId(InitDimStyle(angular_ ? kDimAngular : kDimLinear));
    }
    if (!set.GetDimension(side, bays.get(), whole.get())) return;
    if (angular_ && sortCurve_.IsCircle()) CloseRing(*bays, *whole);
    const auto layer = InitLayer(LAY_DIMAX, 1);
    for (auto* const dimension : {&bays, &whole}) {
      AdjustTexts(**dimension);
      if (angular_) (*dimension)->SetObjRadius(side == 0 ? Radii().first : Radii().second);
      (*dimension)->setLayer(layer);
      if (!VekExport::AddToModelSpace(dimension->get(), 1, 0).isNull()) dimension->release();
    }
  }

  void Add(std::unique_ptr<TDbAxisLabelSet> set) const {
    if (!set->IsValid()) return;
    set->SetTextLayerId(InitLayer(LAY_AXIS_TEXT, 1));
    set->SetLayoutRotation(UcsAngleToWcs(0));
    if (set->AddToMSpace(0).IsNull()) return;
    auto* const added = set.release();
    if (!previous_.isNull()) added->SetPrevLink(previous_);
    added->SeparateLabels();
    added->close();
  }

  const ZYGeCurveSegment &start_, &sortCurve_;
  const XAxisPickSet& grid_;
  TADSGePoint3d picked_;
  bool angular_;
  CString first_;  // first axis number
  int dimSide_ = CDimAxisLabelDlg::kBothSides, labelSide_ = CDimAxisLabelDlg::kBothSides;
  AcDbObjectId previous_;  // the set whose numbers go on here
};

// The curve along which the axes are ordered runs through the picked end of the first one.
void MoveThroughPickedEnd(ZYGeCurveSegment& sortCurve, const ZYGeCurveSegment& start,
                          const TADSGePoint3d& near) {
  TADSGePoint3d foot;
  if (start.IsLine() && sortCurve.ProjectToMe(near, foot) == RTNORM)
    sortCurve = sortCurve.Offset(sortCurve.OnWhichSide(near), near.Distance2d(foot), 1);
}

// On a full circle the numbers begin at the first axis and run either way. False: cancelled.
bool AskTurningSense(const ZYGeCurveSegment& start, const ZYGeCurveSegment& sortCurve) {
  const auto centre = sortCurve.GetCircle().GetCenterPt();
  XAxisDimSet::g_nAngleBegin = acutAngle(centre, start.FarPoint(centre));
  const int answer = VekExport::YesNoQuestion(L"\n是否为按逆时针方向排序编号", 1);
  if (answer == 0) XAxisDimSet::g_AntiClockWise = 0;
  return answer != RTCAN;
}

void RunAxisGridDimension(bool angular) {
  XAxisDimSet::g_AntiClockWise = 1;
  InitLayer(LAY_DIMAX, 1);
  TRBList filter(RTDXF0, angular ? L"LINE" : L"LINE,ARC,CIRCLE");
  filter.Append(GetAxisLayerRBMask());
  TEntitySet axis;
  TADSGePoint3d picked;
  const wchar_t* const prompt = angular ? L"\n请选择起始轴线(弧线轴网的径线)<退出>:"
                                        : L"\n请选择起始轴线(直线轴网的轴线或弧线轴网的弧线)<退出>";
  if (SelectEntity1(prompt, axis, picked, filter) != RTNORM) return;
  picked = UcsToWcs(picked);
  const ZYGeCurveSegment start(axis, 1);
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
  ZYGeCurveSegment sortCurve(crossing, 1);
  if (!sortCurve.IsValid()) {
    Say(L"\n不能取得排序轴线!");
    return;
  }
  if (grid.IsArcAxis() && start.IsLine() && sortCurve.IsCircle() && !AskTurningSense(start, sortCurve))
    return;
  MoveThroughPickedEnd(sortCurve, start, near);

  grid.Highlight();
  GridLabelling(start, sortCurve, grid, picked, angular).Run();
  grid.Unhighlight();
}

}  // namespace

void TAxisDim() {
  RunAxisGridDimension(false);
}
void TAxisAng() {
  RunAxisGridDimension(true);
}
