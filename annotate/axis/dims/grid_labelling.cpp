// Orders the axes of a grid from the first one, numbers them and dimensions their bays.
#include "annotate/axis/dims/grid_labelling.h"

#include <numbers>

#include "annotate/axis/dims/label_drag.h"
#include "annotate/axis/labels/label_helpers.h"
#include "annotate/axis/lines/axis_pieces.h"
#include "annotate/frame/coordinates.h"
#include "platform/host/editor/editor.h"
#include "platform/kernel/entities/axis/axis_net.h"
#include "platform/kernel/entities/dimension/dimension.h"
#include "platform/kernel/services/adding.h"
#include "platform/kernel/services/layers.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/prompts.h"
#include "platform/kernel/services/styles.h"

using std::numbers::pi;

const wchar_t* FirstNumberFor(double directionInWorld, bool isRay) {
  // The added snap angle settles the diagonal. At exactly 45 and 135 degrees both strict
  // comparisons would fail and both directions of a grid would get "1"; pushed slightly further,
  // 135 degrees passes and gets "A".
  const double direction = WcsAngleToUcs(directionInWorld) + (isRay ? 0 : VekGeLib::_angSnap);
  const bool alongX =
      direction < pi / 4 || direction > 7 * pi / 4 || (direction > 3 * pi / 4 && direction < 5 * pi / 4);
  return alongX ? L"A" : L"1";
}

// Returns false so that a caller can print and fail in one statement.
static bool Say(const wchar_t* message) {
  acutPrintf(L"%s", message);
  return false;
}

// Joins the drawn pieces to one curve for each axis, then swaps the picked piece for the joined
// axis it belongs to. Order compares the sorted curves with axes_.start and depends on that.
GridLabelling::GridLabelling(GridAxes axes, const TPickEntSet& pieces, bool changesFirstItem)
    : axes_(std::move(axes)), changesFirstItem_(changesFirstItem) {
  for (const auto id : pieces) curves_.emplace_back(TEntitySet(id));
  if (axes_.angular) {
    const auto centre = axes_.sortCurve.GetCircle().GetCenterPt();
    // Comes before JoinRays, which takes the turned first ray as its start.
    axes_.start = RayTowards(axes_.start, centre, axes_.start.NearPoint(axes_.picked));
    curves_ = JoinRays(curves_, axes_.sortCurve, axes_.start, XAxisDimSet::g_AntiClockWise != 0);
  } else {
    curves_ = JoinPieces(curves_);
  }
  const auto isFirst = [&](const ZYGeCurveSegment& curve) {
    // SameLine alone would also accept the ray on the far side of the centre. Its direction
    // differs by 180 degrees, so the cosine is -1 and it is refused.
    return SameLine(curve, axes_.start, SameAxisWithin()) &&
           (!axes_.angular || std::cos(curve.Direction() - axes_.start.Direction()) > 0);
  };
  const auto whole = std::find_if(curves_.begin(), curves_.end(), isFirst);
  if (whole != curves_.end()) axes_.start = *whole;
}

bool GridLabelling::Run(const Ask& ask) {
  XAxisDimSet ordered;
  // SortFunc gets no curve as an argument and relies on this static pointer. It points into this
  // object, so it is cleared before Run returns.
  XAxisDimSet::pSortBase = &axes_.sortCurve;
  const bool isLabelled = Order(ordered) && Label(ordered, ask);
  XAxisDimSet::pSortBase = nullptr;
  return isLabelled;
}

// The axes in the order of their numbers; the picked one is the first.
bool GridLabelling::Order(XAxisDimSet& ordered) {
  const auto& start = axes_.start;
  double direction = start.IDirection(0);
  if (start.IsCircle()) {
    auto crossing = axes_.sortCurve;
    crossing.SetLineFlag(1);
    TADSGePoint3d first, second;
    if (start.Intersection(crossing, first, second) == 0) return false;
    // For a circle the tangent where the sort curve meets it stands for the direction. A meeting
    // point due east of the centre, at 0 degrees, gives 90 degrees and so "1" in an unturned UCS.
    direction = NormalizeAngle(acutAngle(start.GetCircle().GetCenterPt(), first) + pi / 2);
  }
  options_.first = FirstNumberFor(direction, axes_.angular);
  for (const auto& curve : curves_) ordered.Append(new ZYGeCurveSegment(curve));
  ordered.Sort(XAxisDimSet::SortFunc);
  if (ordered.IsEmpty() || *ordered.First() == start) return !ordered.IsEmpty();
  // An order along a circle is not turned round here; the turning sense was settled before the
  // sort.
  if (axes_.sortCurve.IsCircle()) return Say(L"\n发现不能正确分析的轴网!");
  // The first axis has to be at one end. With axes at 0, 3000 and 6000 a start at 6000 reverses
  // the list, while a start at 3000 is refused.
  if (!(*ordered.Last() == start)) return Say(L"\n所选择的不是起始轴线!");
  ordered.Reverse();
  XAxisDimSet::g_AntiClockWise = 0;
  return true;
}

bool GridLabelling::Label(const XAxisDimSet& ordered, const Ask& ask) {
  auto set = std::make_unique<TDbAxisLabelSet>();
  set->SetTextStyleId(InitTextStyle(kTextAxis));
  set->ConvertFrom(ordered);
  const double lead = set->GetLeaderLen(0, kPaper);
  if (set->IsArcAxisNet() && set->IsArcAxis())
    for (const int side : {0, 1}) set->SetLeaderLen(side, lead + 10.0, kPaper);
  const bool isCircle = axes_.start.IsCircle();
  // Up to this answer, and for circles up to the end of the drag, nothing is in the drawing, so
  // giving up leaves no traces.
  if (!(isCircle ? AskAxisNumber(L"\n请输入起始轴号", options_.first) : ask(*set, options_))) return false;
  set->SetChangePreNum(changesFirstItem_);
  // Numbers that go on from another set are not assigned here; Add links the set to the previous
  // one instead.
  if (options_.previous.isNull()) set->SortAxisLabel(options_.first);
  InitLayer(LAY_DIMAX, 1);

  if (isCircle) {
    // Circles are labelled at one end only: side 1 is hidden, and side 0 is dragged and
    // dimensioned.
    set->HideSide(1, 1);
    TAxisLabelEdJig jig(set.get());
    jig.SetPrompt(L"\n请输入标注位置<退出>:");
    if (jig.DoIt() != RTNORM) return false;
    AddDimensions(*set, 0);
  } else {
    // Side 0 has to come first. If its rows cannot be made for rays, side 1 is switched on for the
    // next turn of the loop, even if the user did not choose it.
    for (const int side : {0, 1}) {
      if (!options_.hasNumbers[side]) set->HideSide(side, 1);
      // Rays that begin at their centre have no room for the inner rows.
      if (options_.hasDimensions[side] && !AddDimensions(*set, side) && side == 0 && axes_.angular)
        options_.hasDimensions[1] = true;
    }
  }
  // Takes the set away, so the dimensions, which are computed from it, have to be made before.
  Add(std::move(set));
  // Only now do the leaders of the labels stand, which run through the rows.
  AdjustTexts(rows_);
  return true;
}

// Smallest and largest radius of the arcs that the rays cross.
std::pair<double, double> GridLabelling::Radii() const {
  // The sort curve counts only if no arc is found. With a sort radius of 9000 and arcs of 5000 and
  // 7000 the result is {5000, 7000}.
  double low = axes_.sortCurve.GetArc().GetRadius(), high = low;
  bool isFirst = true;
  for (const auto id : XAxisPickSet::GetFromOppsite(axes_.start)) {
    const double radius = ZYGeCircle(TEntitySet(id)).GetRadius();
    low = isFirst ? radius : std::min(low, radius);
    high = isFirst ? radius : std::max(high, radius);
    isFirst = false;
  }
  return {low, high};
}

// On a full circle one more bay leads from the last axis back to the first.
static void CloseRing(TDbDimension2& bays, TDbDimension2& whole) {
  // The total is read before the new bay is appended. At radius 1000 the circumference is about
  // 6283; if the bays so far cover 4712, the closing one gets 1571.
  bays.AppendSegment(2 * pi * bays.GetDimRadius() - bays.GetTotalSegValue());
  whole.SetSegment(0, 2 * pi * whole.GetDimRadius());
}

bool GridLabelling::AddDimensions(const TDbAxisLabelSet& set, int side) {
  auto bays = std::make_unique<TDbDimension2>(), whole = std::make_unique<TDbDimension2>();
  for (auto* const dimension : {bays.get(), whole.get()}) {
    dimension->SetLayoutRotation(UcsAngleToWcs(0));
    dimension->SetStyleId(InitDimStyle(axes_.angular ? kDimAngular : kDimLinear));
  }
  // On failure nothing is added, and both dimensions are freed with their pointers.
  if (!set.GetDimension(side, bays.get(), whole.get())) return false;
  if (axes_.angular && axes_.sortCurve.IsCircle()) CloseRing(*bays, *whole);
  const auto layer = InitLayer(LAY_DIMAX, 1);
  for (auto* const dimension : {&bays, &whole}) {
    if (axes_.angular) (*dimension)->SetObjRadius(side == 0 ? Radii().first : Radii().second);
    (*dimension)->setLayer(layer);
    rows_.push_back(VekExport::AddToCurrentSpace(dimension->get()));
    // Once added, the dimension belongs to the drawing. With a null id it was not taken, and the
    // unique_ptr still frees it.
    if (!rows_.back().isNull()) dimension->release();
  }
  return true;
}

void GridLabelling::Add(std::unique_ptr<TDbAxisLabelSet> set) const {
  if (!set->IsValid()) return;
  set->SetTextLayerId(InitLayer(LAY_AXIS_TEXT, 1));
  set->SetLayoutRotation(UcsAngleToWcs(0));
  if (set->AddToCSpace(0).IsNull()) return;
  // The drawing owns the set from here on, but it stays open. The link and the separation of
  // labels are done before close, and a set that they leave invalid is erased.
  auto* const added = set.release();
  if (!options_.previous.isNull()) added->SetPrevLink(options_.previous);
  added->SeparateLabels();
  if (!added->IsValid()) added->erase();
  added->close();
}
