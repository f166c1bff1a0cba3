// The axes of a label set and their numbers. Circles, leaders and dimensions: axis_label_rows.cpp.
#include "platform/kernel/entities/axis/axis_label_set.h"

#include <algorithm>
#include <cmath>

#include "platform/kernel/entities/axis/axis_grid.h"
#include "platform/kernel/entities/base/file_geometry.h"
#include "platform/kernel/services/layers.h"
#include "platform/kernel/services/options.h"

VEK_CLASS_BODY(TDbAxisLabelSet, TDbEntity, L"VEK_AXIS_LABEL")
VEK_EDIT_METHOD_BODY(TDbAxisLabelSet)

using VekGeLib::DistanceTolerance;

const wchar_t* TDbAxisLabelSet::GetDefaultLayer() const {
  return LAY_AXIS_TEXT;
}

// A set needs at least one axis of its own. With none left, or only axes shared with the set
// before, it is not valid.
int TDbAxisLabelSet::IsValid() const {
  return std::any_of(axes_.begin(), axes_.end(), [](const Axis& axis) { return !axis.shared; });
}

void TDbAxisLabelSet::FileFields(AcDbDwgFiler& filer) {
  TDbEntity::FileFields(filer);
  filer.ListField("axes", 90, axes_, [&](Axis& axis) {
    FileCurve(filer, "axis", axis.curve);
    filer.Field("number", 1, axis.number);
    filer.Field("subNumber", 70, axis.sub);
    filer.Field("visible", 70, axis.visible);
    for (double& step : axis.aside) filer.Field("aside", 40, step);
    filer.Field("shared", 70, axis.shared);
  });
  for (Row& row : rows_) {
    filer.Field("leaderLength", 40, row.length);
    filer.Field("leaderFromFirst", 70, row.fromFirst);
  }
  filer.Field("radius", 40, radius_);
  filer.Field("visibleSides", 70, visibleSides_);
  filer.Field("drawLeader", 70, drawLeader_);
  filer.Field("sortAuto", 70, sortAuto_);
  filer.Field("changeFirst", 70, changeFirst_);
  filer.Field("textStyle", 340, textStyle_);
  filer.Field("textLayer", 340, textLayer_);
  filer.Field("editing", 70, m_nEditing);
  filer.Field("orientation", 70, m_wOrient);
  // The set before is remembered by its last axis and number, not by an object id. IsBehind
  // compares these to recognise it again.
  FileCurve(filer, "lastAxisBefore", before_.axis);
  filer.Field("lastNumberBefore", 1, before_.number);
  filer.ListField("freedNumbers", 90, freed_, [&](CString& number) { filer.Field("freed", 1, number); });
}

// Copies only how the circles look. Axes, numbers and leader lengths remain those of this set.
void TDbAxisLabelSet::CopyPropertiesFrom(const TEntityBase* source, int mask) {
  TDbEntity::CopyPropertiesFrom(source, mask);
  const auto* other = dynamic_cast<const TDbAxisLabelSet*>(source);
  if (!other) return;
  textStyle_ = other->textStyle_;
  textLayer_ = other->textLayer_;
  radius_ = other->radius_;
}

std::vector<ZYGeCurveSegment> TDbAxisLabelSet::Curves() const {
  std::vector<ZYGeCurveSegment> curves;
  curves.reserve(axes_.size());
  for (const Axis& axis : axes_) curves.push_back(axis.curve);
  return curves;
}

ZYGeCurveSegment TDbAxisLabelSet::GetAxis(int index) const {
  return index >= 0 && index < GetAxisNum() ? axes_[index].curve : ZYGeCurveSegment();
}

// The axis is replaced where it stands. It is neither turned nor sorted in, so the caller must
// keep the order of the row.
void TDbAxisLabelSet::SetAxis(int index, const ZYGeCurveSegment& axis) {
  if (index >= 0 && index < GetAxisNum()) Store(axes_[index].curve, axis);
}

void TDbAxisLabelSet::SetFirstAxis(const ZYGeCurveSegment& axis) {
  assertWriteEnabled();
  if (axes_.empty()) axes_.emplace_back();
  axes_[0].curve = axis;
}

// Turns the row round; each axis keeps its number, so the numbers now run the other way.
void TDbAxisLabelSet::ReverseOrder() {
  assertWriteEnabled();
  // The order has to be read before the axes are reversed, as it is worked out from their
  // sequence.
  const int order = OrderOf(Net(), Curves(), OrderBefore());
  std::reverse(axes_.begin(), axes_.end());
  KeepOrder(Net(), -order);
  m_wOrient &= ~kTurnedRound;
  // Freed numbers belonged in front of the old first axis, which is now the last.
  freed_.clear();
}

// Makes all lines run the same way as axis 0. The start stays and the end is mirrored through it,
// so the line then lies on the other side of its start: from (0, 0) to (0, -5) becomes (0, 0) to
// (0, 5). Reversed, in contrast, keeps the place.
void TDbAxisLabelSet::NegateParams() {
  assertWriteEnabled();
  for (size_t i = 1; i < axes_.size(); i++) {
    ZYGeCurveSegment& curve = axes_[i].curve;
    if (!curve.IsLine() || std::cos(curve.Direction() - axes_[0].curve.Direction()) >= 0) continue;
    curve.SetPoints(curve.StartPoint(), curve.EndPoint().Mirror(curve.StartPoint()));
  }
}

// Only rays give their centre here; in other nets the start of axis 0 is used.
TADSGePoint3d TDbAxisLabelSet::GetArcNetCenter() const {
  const AxisNet net = Net();
  return net.kind == AxisNet::Radial ? net.centre : GetAxis(0).StartPoint();
}

void TDbAxisLabelSet::AddAxis(const ZYGeCurveSegment& axis, int flags, const wchar_t* text,
                              Renumbering renumber) {
  const AxisNet net = Net();
  ZYGeCurveSegment curve = axis;
  if (net.kind == AxisNet::Radial) {
    TADSGePoint3d start;
    // The new ray begins as far from the centre as the first one, so that the inner circles form
    // one row. If no such point is found, the axis is taken as it is.
    if (axis.Polar(net.centre.Distance2d(axes_[0].curve.StartPoint()), start, 1) == RTNORM)
      curve.SetPoints(start, axis.EndPoint());
  }
  Insert(curve, flags, text, renumber);
}

// Turns the flags, which say where a label is missing, into the mask of sides that have one: 1 for
// the start, 2 for the end.
int TDbAxisLabelSet::SidesWithLabel(int flags) {
  return (flags & kNoLabelAtStart ? 0 : 1) | (flags & kNoLabelAtEnd ? 0 : 2);
}

void TDbAxisLabelSet::Insert(ZYGeCurveSegment curve, int flags, const wchar_t* text, Renumbering renumber) {
  assertWriteEnabled();
  // This is read before the new axis enters, since it depends on whether the present numbers still
  // follow on.
  const CString before = NumberBefore();
  std::vector<ZYGeCurveSegment> others = Curves();
  AxisNet net = NetOf(others);
  if (others.size() == 1) {
    // The second axis decides what kind of net it is; crossing lines both run away from the crossing.
    net = NetOf({others[0], curve});
    if (MustTurn(net, others[0], others[0])) axes_[0].curve = others[0] = Reversed(others[0]);
  }
  // All axes must run the same way, so that side 0 means the same end for each. The flags of a
  // turned axis change ends with it.
  if (!others.empty() && MustTurn(net, others[0], curve)) {
    curve = Reversed(curve);
    flags = (flags & kSubNumber) | (flags & kNoLabelAtStart ? kNoLabelAtEnd : 0) |
            (flags & kNoLabelAtEnd ? kNoLabelAtStart : 0);
  }
  // An axis that it shares with the set before may have lost its number there.
  const auto shared = std::find_if(axes_.begin(), axes_.end(), [&](const Axis& axis) {
    return axis.shared && IsSameAxis(axis.curve, curve);
  });
  const int index = shared == axes_.end() ? PlaceInOrder(net, others, curve, OrderBefore())
                                          : static_cast<int>(shared - axes_.begin());
  Axis added;
  // A shared axis keeps the curve it has, so the set does not get a second axis beside it.
  added.curve = shared == axes_.end() ? curve : shared->curve;
  added.visible = SidesWithLabel(flags);
  // A text decides by its form whether it is a sub number; without one the flag does.
  added.sub = text && *text ? IsSubAxisNumber(text) : (flags & kSubNumber) != 0;
  // A number given up at the front is used again if a label without text comes back there and is
  // of the same kind.
  const bool takesFreed =
      !text && !freed_.empty() && IsSubAxisNumber(freed_.back()) == added.sub && IsFront(index, before);
  // An empty text is kept as an empty number; only a missing one asks for the next number.
  added.number = text ? CString(text) : takesFreed ? freed_.back() : NumberFor(index, added.sub, before);
  if (shared == axes_.end())
    axes_.insert(axes_.begin() + index, added);
  else
    *shared = added;
  // The others kept their numbers when this one was freed, so they fit again without counting.
  // After 1 was removed from 1 2 3, adding in front restores 1 2 3.
  if (takesFreed) return freed_.pop_back();
  if (!renumber) return;
  // Sub axes in front of the first main one count down towards it, which counting forwards from
  // the new axis cannot do.
  if (!text && before.IsEmpty()) CountLeadingSubs();
  Renumber(index + 1, before);
}

// The number of an axis that enters at that index.
CString TDbAxisLabelSet::NumberFor(int index, bool sub, const CString& before) const {
  const auto after = [&](const CString& number) {
    TWCString next;
    XAxisNoParser(number, changeFirst_).GetNext(next, !sub);
    return CString(next);
  };
  // The nearest axis in front that counts decides; those without a counting number are passed
  // over.
  for (int i = index - 1; i >= 0; i--)
    if (axes_[i].Counts()) return after(axes_[i].number);
  // With nothing in front, the row goes on from the set before, if it still follows that one.
  if (!before.IsEmpty()) return after(before);
  const auto first = std::find_if(axes_.begin(), axes_.end(), [](const Axis& axis) { return axis.Counts(); });
  if (first == axes_.end()) return L"1";
  CString region = first->number;
  if (StandsBeforeFirst(region)) return after(region);
  // In front of a main axis, a new main axis takes over its number, and Insert then counts the
  // ones behind it anew.
  if (!sub || IsSubAxisNumber(region)) return region;
  XAxisNoParser::GetRegion(region);
  return L"1" + region;
}

// Puts a new axis through the point, shaped like the nearest one, and leaves its place and number
// to Insert.
void TDbAxisLabelSet::AddLabel(const TADSGePoint3d& point, int flags, const wchar_t* text,
                               Renumbering renumber) {
  if (axes_.empty()) return;
  const AxisNet net = Net();
  const std::vector<ZYGeCurveSegment> curves = Curves();
  const ZYGeCurveSegment beside = curves[NearestAxis(point)];
  ZYGeCurveSegment axis = beside;
  if (net.kind == AxisNet::Radial) {
    const double angle = std::atan2(point.y - net.centre.y, point.x - net.centre.x);
    const TADSGePoint3d ray = Towards(angle);
    // The ray goes through the point and ends at the same distances from the centre as its
    // neighbour.
    axis.SetLine(net.centre + ray * net.centre.Distance2d(beside.StartPoint()),
                 net.centre + ray * net.centre.Distance2d(beside.EndPoint()));
  } else if (net.kind == AxisNet::Arcs) {
    // The neighbour is scaled about the centre and so keeps its angle. For a radius of 5000 and a
    // point 6000 away the factor is 1.2.
    const double change = net.centre.Distance2d(point) / beside.GetCircle().GetRadius();
    axis.SetArc(net.centre + (beside.StartPoint() - net.centre) * change,
                net.centre + (beside.EndPoint() - net.centre) * change, beside.GetBulge());
  } else {
    // Between two axes its ends lie on the lines that join theirs. Outside it ends level with the axis beside
    // it, but for a grid whose ends all lie on one slanting line.
    const int count = GetAxisNum();
    auto through = beside.Offset(beside.OnWhichSide(point), std::abs(beside.GetDist2Me(point)));
    // The line counts as endless while its ends are being found, so that projections and crossings
    // beyond the neighbour's ends are accepted. The flag is set back to 1 below.
    through.SetLineFlag(0);
    const int index = PlaceOf(through);
    const bool isOutside = index == 0 || index == count;
    const auto endAt = [&](int side) {
      const auto endOf = [&](int i) { return side ? curves[i].EndPoint() : curves[i].StartPoint(); };
      const auto& last = curves[std::clamp(index, 0, count - 1)];
      TADSGePoint3d end = through.StartPoint(), unused;
      // The first choice is level with the end of the neighbour. With a single axis there is no
      // line of ends to follow, so that is final.
      if (through.ProjectToMe(side ? last.EndPoint() : last.StartPoint(), end) != RTNORM || count == 1)
        return end;
      const ZYGeCurveSegment ends(endOf(isOutside ? 0 : index - 1), endOf(isOutside ? count - 1 : index), 0,
                                  0);
      // Outside the grid the line of ends is followed only if no end lies off it.
      for (int i = 0; isOutside && i < count; i++)
        if (std::abs(ends.GetDist2Me(endOf(i))) > DistanceTolerance) return end;
      // With ends at (0, 0) and (3000, 300), an axis entering at x 1000 ends at y 100.
      ends.Intersection(through, end, unused);
      return end;
    };
    axis = through;
    axis.SetLine(endAt(0), endAt(1));
    axis.SetLineFlag(1);
  }
  Insert(axis, flags, text, renumber);
}

void TDbAxisLabelSet::RemoveLabel(int index, Renumbering renumber) {
  if (index < 0 || index >= GetAxisNum()) return;
  assertWriteEnabled();
  // The order is kept before the axis goes, because fewer axes may no longer show it.
  KeepOrder(Net(), OrderOf(Net(), Curves(), OrderBefore()));
  const CString before = NumberBefore();
  const bool isFront = IsFront(index, before);
  // The number is put aside for Insert, which takes the latest one first. Removing 1 from 1 2 3 4
  // leaves 2 3 4, while removing 3 gives 1 2 3.
  if (isFront && axes_[index].Counts()) freed_.push_back(axes_[index].number);
  axes_.erase(axes_.begin() + index);
  if (!renumber) return;
  if (before.IsEmpty()) CountLeadingSubs();
  if (!isFront) Renumber(index, before);  // else the others keep their numbers
}

// A single axis does not tell by itself on which side the next one follows; nor do two rays.
void TDbAxisLabelSet::KeepOrder(const AxisNet& net, int order) {
  // Nothing is kept for fewer than two axes that are not rays, unless an order was known before.
  if (net.kind != AxisNet::Radial && axes_.size() < 2 && !OrderBefore()) return;
  // Both flags are cleared and one is set again, so they are never set together.
  m_wOrient = static_cast<uint16_t>((m_wOrient & ~(kGrowsClockwise | kOrderKnown)) |
                                    (order < 0 ? kGrowsClockwise : kOrderKnown));
}

// Takes over the axes in the sequence of the list, which is not sorted here. The curves need
// XAxisDimSet::pSortBase if full circles are to be replaced by lines with ends.
void TDbAxisLabelSet::ConvertFrom(const XAxisDimSet& list) {
  assertWriteEnabled();
  axes_.clear();
  for (const ZYGeCurveSegment& curve : list) {
    Axis axis;
    axis.curve = curve;
    if (curve.IsCircle() && XAxisDimSet::pSortBase) {
      // A full circle has no ends: a tangent at its crossing with the sort curve stands for it.
      TADSGePoint3d first, second;
      // A circle that does not meet the sort curve is left out.
      if (curve.Intersection(*XAxisDimSet::pSortBase, first, second) == 0) continue;
      const double direction = curve.Direction(first), length = curve.GetCircle().GetRadius();
      axis.curve = ZYGeCurveSegment(first, first + Towards(direction) * length, 0, 1);
    }
    axes_.push_back(axis);
  }
  // The net can be found only when all curves are there; each axis is then turned to run like the
  // first.
  const AxisNet net = Net();
  for (Axis& axis : axes_)
    if (MustTurn(net, axes_[0].curve, axis.curve)) axis.curve = Reversed(axis.curve);
  // The direction of sorting helps where the axes alone do not tell their order.
  KeepOrder(net, OrderOf(net, Curves(), XAxisDimSet::g_AntiClockWise ? 1 : -1));
  SortAxisLabel(list.m_szFirst);
}

CString TDbAxisLabelSet::GetLabel(int index) const {
  return index >= 0 && index < GetAxisNum() ? axes_[index].number : CString();
}

// Sets one number by hand. Its neighbours change only if renumber asks for it, and those in front
// of it are not counted anew.
void TDbAxisLabelSet::SetLabel(int index, const wchar_t* text, Renumbering renumber) {
  if (index < 0 || index >= GetAxisNum()) return;
  assertWriteEnabled();
  const CString before = NumberBefore();
  // Freed numbers led up to the old first number and do not fit a new one.
  if (IsFront(index, before)) freed_.clear();
  axes_[index].number = text;
  // An emptied label keeps its kind, so that later counting still knows whether a sub axis stands
  // here.
  if (!axes_[index].number.IsEmpty()) axes_[index].sub = IsSubAxisNumber(text);
  if (renumber) Renumber(index + 1, before, renumber == kAllZones);
}

// Counts on a copy, so that FollowsOn can try out numbers without changing the set. Axes that do
// not count go in as empty texts, but keep their places in the list.
std::vector<CString> TDbAxisLabelSet::Counted(int from, const CString& before, bool allZones) const {
  std::vector<CString> numbers;
  std::vector<bool> subs;
  for (const Axis& axis : axes_)
    numbers.push_back(axis.Counts() ? axis.number : CString()), subs.push_back(axis.sub);
  RenumberAxes(numbers, subs, from, changeFirst_, before, allZones);
  return numbers;
}

// True if the axis would be the first to have a number: no set before leads up to it and no axis
// in front counts.
bool TDbAxisLabelSet::IsFront(int index, const CString& before) const {
  return before.IsEmpty() &&
         std::none_of(axes_.begin(), axes_.begin() + index, [](const Axis& axis) { return axis.Counts(); });
}

void TDbAxisLabelSet::Renumber(int from, const CString& before, bool allZones) {
  const auto numbers = Counted(from, before, allZones);
  for (size_t i = 0; i < axes_.size(); i++)
    if (axes_[i].Counts()) axes_[i].number = numbers[i];
}

// Numbered by hand the set stands alone, until its numbers follow again.
bool TDbAxisLabelSet::FollowsOn(const CString& before) const {
  if (before.IsEmpty()) return false;
  const auto numbers = Counted(0, before, true);
  // One counting axis that already has the number it would get is enough. After 3, the row 4 9 6
  // still follows, as its first number agrees. A set in which no axis counts does not follow.
  return !std::equal(
      axes_.begin(), axes_.end(), numbers.begin(),
      [](const Axis& axis, const CString& number) { return !axis.Counts() || axis.number != number; });
}

// A stored number is of use only while the set still follows it; otherwise the set counts as
// standing alone.
CString TDbAxisLabelSet::NumberBefore() const {
  return FollowsOn(before_.number) ? before_.number : CString();
}

void TDbAxisLabelSet::CountLeadingSubs() {
  // Counts the sub axes up to the first main one; they are the ones to be numbered downwards.
  int left = 0;
  for (const Axis& axis : axes_) {
    if (!axis.Counts()) continue;
    if (!axis.sub) break;
    left++;
  }
  CString base;
  for (Axis& axis : axes_) {
    if (!axis.Counts()) continue;
    // Only numbers that stand before the first main axis count down; other leading sub numbers are
    // left as they are.
    if (base.IsEmpty() && !StandsBeforeFirst(axis.number)) return;
    if (!axis.sub) return;
    // The part from the slash on is taken from the first axis for all of them. If it is /0A, three
    // axes become 3/0A, 2/0A and 1/0A.
    if (base.IsEmpty()) base = axis.number.Mid(axis.number.Find(L'/'));
    axis.number.Format(L"%d%s", left--, base);
  }
}

// Numbers all axes from the first text on, shared and hidden ones included, and drops what was set
// by hand. Only the first axis takes its kind from the text; the others keep theirs and count as
// main or sub axes accordingly.
void TDbAxisLabelSet::SortAxisLabel(const wchar_t* first) {
  assertWriteEnabled();
  freed_.clear();
  TWCString number(first);
  for (size_t i = 0; i < axes_.size(); i++) {
    if (i > 0)
      XAxisNoParser(TWCString(number), changeFirst_).GetNext(number, !axes_[i].sub);
    else if (!number.IsEmpty())
      axes_[0].sub = IsSubAxisNumber(number);
    axes_[i].number = number;
  }
}

// What a following set links to. The axis and the number may come from different axes, if the last
// one has an empty number. A set without numbers of its own passes on the one it follows.
TDbAxisLabelSet::LastNumber TDbAxisLabelSet::Last() const {
  LastNumber last;
  last.number = NumberBefore();
  for (const Axis& axis : axes_) {
    if (axis.shared) continue;
    last.axis = axis.curve;
    if (!axis.number.IsEmpty()) last.number = axis.number;
  }
  return last;
}

bool TDbAxisLabelSet::HasAsOwn(const ZYGeCurveSegment& line) const {
  return std::any_of(axes_.begin(), axes_.end(),
                     [&](const Axis& axis) { return !axis.shared && IsSameAxis(axis.curve, line); });
}

// Links this set to the one before: takes its last number to count on from, and hides the circles
// of axes that both have.
void TDbAxisLabelSet::SetPrevLink(AcDbObjectId previous, Renumbering renumber) {
  assertWriteEnabled();
  const auto* const before = TDbAxisLabelSet::cast(LiveObject(previous));
  // The number is cleared first, so that without a usable set before there is none to follow.
  before_.number = L"";
  if (!before || before == this || before->axes_.empty()) return;
  before_ = before->Last();
  for (Axis& axis : axes_) {
    const auto other = std::find_if(before->axes_.begin(), before->axes_.end(),
                                    [&](const Axis& there) { return IsSameAxis(there.curve, axis.curve); });
    if (other == before->axes_.end()) {
      // An axis that was shared but is missing from the set before loses the number it had from
      // there.
      if (axis.shared) axis.number = L"";
      continue;
    }
    axis.number = other->number;
    // The circle is drawn by the set before. Here the axis only passes on its number and keeps the
    // place free in SeparateRow.
    axis.visible = 0;
    axis.shared = true;
    const bool isTurned =
        axis.curve.IsLine() && std::cos(axis.curve.Direction() - other->curve.Direction()) < 0;
    // If the line runs the other way here, its start is the other set's end, so the steps change
    // sides. Their signs stay, since the outward direction at the same end is the same.
    for (const int side : {0, 1}) axis.aside[side] = other->aside[isTurned ? 1 - side : side];
  }
  if (renumber) Renumber(0, before_.number, renumber == kAllZones);
}

// Recognises the set before by its last axis, which must still be its own, and by the number. That
// number must be the one stored here or one that this row follows.
bool TDbAxisLabelSet::IsBehind(const TDbAxisLabelSet& other) const {
  const CString last = other.Last().number;
  if (before_.axis.IsValid())
    return other.HasAsOwn(before_.axis) && (before_.number == last || FollowsOn(last));
  // Older drawings tell it by an axis that both have.
  const auto isTaken = [&](const Axis& axis) { return axis.shared && other.HasAsOwn(axis.curve); };
  return std::any_of(axes_.begin(), axes_.end(), isTaken) && FollowsOn(last);
}

// Stricter than IsBehind, which also accepts a stored number that this row no longer follows.
bool TDbAxisLabelSet::GoesOnFrom(const TDbAxisLabelSet& other) const {
  return IsBehind(other) && FollowsOn(other.Last().number);
}

void TDbAxisLabelSet::HideSide(int side, int hide) {
  const int bit = side ? 2 : 1;
  SetVisSides(hide ? visibleSides_ & ~bit : visibleSides_ | bit);
}

int TDbAxisLabelSet::GetAxisVisSides(int index) const {
  return index >= 0 && index < GetAxisNum() ? axes_[index].visible : 0;
}

void TDbAxisLabelSet::SetAxisVisSides(int index, int mask) {
  if (index < 0 || index >= GetAxisNum()) return;
  assertWriteEnabled();
  axes_[index].visible = mask & 3;
  // An axis that gets a circle here belongs to this set from now on, even if it was shared.
  if (mask & 3) axes_[index].shared = false;
}

void TDbAxisLabelSet::HideAxisLabel(int index, int side, int hide) {
  const int bit = side ? 2 : 1, mask = GetAxisVisSides(index);
  SetAxisVisSides(index, hide ? mask & ~bit : mask | bit);
}

// The reverse of SidesWithLabel: the result can be passed on as flags for a new label.
int TDbAxisLabelSet::GetHideSideFlagByIndex(int index) const {
  if (index < 0 || index >= GetAxisNum()) return 0;
  const Axis& axis = axes_[index];
  return (axis.sub ? kSubNumber : 0) | (axis.visible & 1 ? 0 : kNoLabelAtStart) |
         (axis.visible & 2 ? 0 : kNoLabelAtEnd);
}

// Gives the index at which the axis would enter, from 0 to the number of axes. The axis is taken
// by value, because it may have to be turned first.
int TDbAxisLabelSet::PlaceOf(ZYGeCurveSegment axis) const {
  const AxisNet net = Net();
  if (!axes_.empty() && MustTurn(net, axes_[0].curve, axis)) axis = Reversed(axis);
  return PlaceInOrder(net, Curves(), axis, OrderBefore());
}

// Tells whether the row has another axis beyond this one on the side where the given curve lies.
bool TDbAxisLabelSet::GoesOn(int index, const ZYGeCurveSegment& towards) const {
  if (index < 0 || index >= GetAxisNum()) return false;
  return PlaceOf(towards) > index ? index + 1 < GetAxisNum() : index > 0;
}

// An empty set gives 0, which is no valid index, so callers have to check for axes first.
int TDbAxisLabelSet::NearestAxis(const TADSGePoint3d& point) const {
  const auto nearer = [&](const Axis& a, const Axis& b) {
    return a.curve.closestPointTo(point).Distance2d(point) < b.curve.closestPointTo(point).Distance2d(point);
  };
  return static_cast<int>(std::min_element(axes_.begin(), axes_.end(), nearer) - axes_.begin());
}

// Tries three things in turn: the line of an axis, also beyond its ends, then the circles, then
// the leaders. The result is -1 if none of them is hit.
int TDbAxisLabelSet::HitTestOnAxis(const TADSGePoint3d& point) const {
  const auto nearest = [&](double reach, auto distance) {
    int found = -1;
    double least = 0;
    for (int i = 0; i < GetAxisNum(); i++) {
      const double away = distance(i);
      // The first hit is taken whatever its distance, since least has no meaning before that.
      if (away <= reach && (found < 0 || away < least)) found = i, least = away;
    }
    return found;
  };
  const auto fromSegment = [&](int i) { return axes_[i].curve.closestPointTo(point).Distance2d(point); };
  // On one endless line the axis whose own ends are nearer.
  const int onLine = nearest(1e300, [&](int i) {
    // The value 1e301 is beyond the reach of 1e300 and rules an axis out. Those whose line passes
    // through the point compete by the distance to their drawn part.
    return std::abs(axes_[i].curve.GetDist2Me(point)) <= DistanceTolerance ? fromSegment(i) : 1e301;
  });
  if (onLine >= 0) return onLine;
  const int onLabel = NearestLabel(point, false);
  if (onLabel >= 0) return onLabel;
  // The leader of an arc runs straight on, off its circle; a bent one leaves its line.
  const AxisNet net = Net();
  // Within two paper units the nearest axis wins, measured to the axis itself or to its leader.
  return nearest(2 * printScale_, [&](int i) {
    double away = fromSegment(i);
    for (int side = 0; side < 2; side++) {
      if (!Shows(i, side)) continue;
      const LabelPlace place = PlaceLabel(net, i, side);
      for (const ZYGeLine& part : {ZYGeLine(place.end, place.bend), ZYGeLine(place.bend, place.centre)})
        away = std::min(away, part.closestPointTo(point).Distance2d(point));
    }
    return away;
  });
}

// Gives 0 for the start and 1 for the end of the axes; a point just between them counts as start.
int TDbAxisLabelSet::OnWhichSide(const TADSGePoint3d& point) const {
  if (axes_.empty()) return 0;
  const AxisNet net = Net();
  const ZYGeCurveSegment first = axes_[0].curve;
  if (net.kind == AxisNet::Arcs) {
    const auto away = [&](const TADSGePoint3d& end) {
      const AcGeVector3d a = AcGePoint3d(end) - AcGePoint3d(net.centre),
                         b = AcGePoint3d(point) - AcGePoint3d(net.centre);
      return a.angleTo(b);
    };
    // On arcs the angle seen from the centre decides, so it does not matter how far out the point
    // lies.
    return away(first.StartPoint()) <= away(first.EndPoint()) ? 0 : 1;
  }
  if (net.kind == AxisNet::Radial) {
    const double at = net.centre.Distance2d(point);
    // The limit is halfway between both ends: for a ray from 4000 to 9000 it lies 6500 from the
    // centre.
    return at * 2 <= net.centre.Distance2d(first.StartPoint()) + net.centre.Distance2d(first.EndPoint()) ? 0
                                                                                                         : 1;
  }
  // Beside the nearest axis, from its start.
  int index = 0;
  for (int i = 1; i < GetAxisNum(); i++)
    if (std::abs(axes_[i].curve.GetDist2Me(point)) < std::abs(axes_[index].curve.GetDist2Me(point)))
      index = i;
  const ZYGeCurveSegment& axis = axes_[index].curve;
  return axis.PathDistance(point, 1) <= axis.PathDistance(point, 0) ? 0 : 1;
}
