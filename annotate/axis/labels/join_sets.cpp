// TLabelMerge: takes the axes of further label sets into one, with their numbers.
#include "annotate/axis/labels/changed_axes.h"
#include "annotate/axis/labels/commands.h"
#include "annotate/frame/selection.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/picks.h"

namespace {

// Sets join only when both are of the same kind. Rays and arc nets are compared by centre,
// straight axes by direction, and the first axis of a set stands for the whole set.
bool BelongTogether(const TDbAxisLabelSet& a, const TDbAxisLabelSet& b) {
  const auto first = a.GetAxis(0), other = b.GetAxis(0);
  if (a.IsArcAxisNet() != b.IsArcAxisNet() || a.IsArcAxis() != b.IsArcAxis()) return false;
  if (a.IsArcAxis())
    return first.GetCircle().GetCenterPt().Distance2d(other.GetCircle().GetCenterPt()) <
           VekGeLib::DistanceTolerance;
  if (a.IsArcAxisNet())
    return a.GetArcNetCenter().Distance2d(b.GetArcNetCenter()) < VekGeLib::DistanceTolerance;
  const double turned = first.Direction() - other.Direction();
  // The sine is near 0 at a turn of 180° as well, so the cosine has to rule out axes that run the
  // opposite way.
  return std::fabs(std::sin(turned)) < VekGeLib::_angSnap && std::cos(turned) > 0;
}

int IndexOf(const TDbAxisLabelSet& set, const ZYGeCurveSegment& axis) {
  for (int i = 0; i < set.GetAxisNum(); i++)
    if (IsSameAxis(set.GetAxis(i), axis)) return i;
  return -1;
}

// An axis that both sets have shows its number wherever one of them did.
void TakeAxes(TDbAxisLabelSet& base, TDbAxisLabelSet& other) {
  // The sides that just one of the sets shows, e.g. 1 ^ 3 = 2. Both calls below need the mask from
  // before either set changes.
  const int differing = base.GetVisSides() ^ other.GetVisSides();
  HideAxisByAxis(base, differing);
  HideAxisByAxis(other, differing);
  for (int i = 0; i < other.GetAxisNum(); i++) {
    const auto axis = other.GetAxis(i);
    // The sides are joined bit by bit: 1 | 2 gives 3, both ends.
    if (const int same = IndexOf(base, axis); same >= 0)
      base.SetAxisVisSides(same, base.GetAxisVisSides(same) | other.GetAxisVisSides(i));
    else
      base.AddAxis(AxisToAdd(base, axis), other.GetHideSideFlagByIndex(i), other.GetLabel(i), kKeepOthers);
  }
}

}  // namespace

void TLabelMerge() {
  const TRBList labelSets(RTDXF0, L"VEK_AXIS_LABEL");
  const wchar_t* const prompt = L"\n请选择需要组合的轴号<退出>: ";
  TEntitySet picked;
  TADSGePoint3d point;
  TPickEntSet others;
  if (SelectEntity(L"\n请选择基准轴号<退出>:", picked, point, labelSets) != RTNORM ||
      SelectLoopWithCount(prompt, prompt, labelSets, others, L"", nullptr, 0) != RTNORM)
    return;
  others.Unhighlight();
  // Without this a base picked again would be merged into itself and erased.
  others -= picked;
  const ObjectGuard<TDbAxisLabelSet> base(picked, AcDb::kForWrite);
  for (const auto id : others) {
    const ObjectGuard<TDbAxisLabelSet> other(id, AcDb::kForWrite);
    if (!base || !other || !BelongTogether(*base, *other)) continue;
    // Asked before TakeAxes changes the base.
    const bool wasBehind = base->IsBehind(*other);
    TakeAxes(*base, *other);
    // The link is looked up from the other set, so this must come before the erase.
    if (wasBehind) base->SetPrevLink(FindSetBefore(*other), kKeepOthers);
    other->erase();
  }
  if (base) base->SeparateLabels();
}
