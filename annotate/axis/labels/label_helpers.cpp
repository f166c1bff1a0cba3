// Label sets and their numbers.
#include "annotate/axis/labels/label_helpers.h"

#include "annotate/frame/point_relations.h"
#include "platform/host/drawing/database.h"
#include "platform/host/drawing/shown.h"
#include "platform/host/drawing/tables.h"
#include "platform/host/editor/typed_values.h"
#include "platform/kernel/entities/axis/axis_net.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/prompts.h"
#include "platform/kernel/services/wide_text.h"

// Works on the axis label sets of the current space: finds them, finds their numbers and axes, and
// changes which of these are shown or kept. LabelSetsHere supplies the ids to the functions that
// go through the sets, and these open one set at a time through an ObjectGuard and pass over a set
// that does not open. Axes are told apart by index and their ends by side, 0 for the start and 1
// for the end, with 1 << side as the bit in visibility masks. The result here tells whether sets
// were found, so it is true even if locked layers kept all of them unchanged.
bool SetAllAxisLabelSetsEditing(int value) {
  const auto sets = LabelSetsHere();
  for (const auto id : sets) {
    if (IsOnLockedLayer(*LiveObject(id))) continue;  // nobody wants to change it
    const ObjectGuard<TDbAxisLabelSet> set(id, AcDb::kForWrite);
    if (!set) continue;
    set->assertWriteEnabled();
    set->m_nEditing = value;
  }
  return sets.Length() > 0;
}

bool AskAxisNumber(const wchar_t* prompt, CString& number) {
  VekGeLib::adsout << prompt << L"(.空号)<" << number << L">: ";
  wchar_t answer[512] = L"";
  if (acedGetString(0, L"", answer) != RTNORM) return false;
  // An empty answer leaves the caller's number as it was. With "3" offered, Enter gives "3", "."
  // gives the empty number and "5" gives "5".
  if (const CString typed = PlainSigns(answer); !typed.IsEmpty()) number = typed == L"." ? CString() : typed;
  return true;
}

bool AskNewAxisNumber(CString& number) {
  wchar_t answer[512] = L"";
  // Only a cancel counts as giving up; any other result without text yields the empty number.
  if (acedGetString(0, L"\n新增轴号<空号>:", answer) == RTCAN) return false;
  number = PlainSigns(answer);
  return true;
}

bool IsCompoundAxisNumber(const wchar_t* number) {
  const CString text = number;
  // "A" fails on length, "12" as a whole number and "1/A" as a sub number, while "A-1" passes.
  // Null becomes an empty CString and gives false.
  return text.GetLength() >= 2 && !IsWholeNumber(text) && !IsSubAxisNumber(text);
}

int FindFirstMainLabel(const TDbAxisLabelSet& set) {
  // No index equals -1, so no axis is passed over.
  return FindFirstMainLabelExcept(set, -1);
}

int FindFirstMainLabelExcept(const TDbAxisLabelSet& set, int except) {
  for (int i = 0; i < set.GetAxisNum(); i++)
    if (i != except && !IsSubAxisNumber(set.GetLabel(i))) return i;
  return -1;
}

TPickEntSet LabelSetsHere() {
  const TRBList labelSets(RTDXF0, L"VEK_AXIS_LABEL");
  TPickEntSet thawed, all, here;
  if (thawed.Get(L"A", nullptr, nullptr, labelSets) == RTNORM) return thawed;
  // X searches the whole database, other layouts included, hence the owner check that follows.
  all.Get(L"X", nullptr, nullptr, labelSets);
  for (const auto id : all)
    if (const auto* const set = LiveObject(id); set->ownerId() == set->database()->CurrentSpaceId())
      here.Add(id);
  return here;
}

FramedNumbers NumbersIn(const TDbAxisLabelSet& set, const ZYGePoly2D& window, bool hidden) {
  FramedNumbers numbers;
  // A number shows only if the set's mask, the axis's mask and the side's bit have a bit in
  // common. With masks 3 and 2, side 0 gives 3 & 2 & 1 = 0 and is left out, side 1 gives 2 and is
  // taken.
  for (int i = 0; i < set.GetAxisNum(); i++)
    for (const int side : {0, 1})
      if ((hidden || set.GetVisSides() & set.GetAxisVisSides(i) & (1 << side)) &&
          GetPtPolyRelation(set.GetLabelCenter(i, side), window) != kOff)
        numbers.emplace_back(i, side);
  return numbers;
}

std::vector<ChosenNumbers> FindNumbersIn(const ZYGePoly2D& window, bool hidden) {
  std::vector<ChosenNumbers> found;
  for (const auto id : LabelSetsHere()) {
    const ObjectGuard<TDbAxisLabelSet> set(id, AcDb::kForRead);
    if (!set || !IsShown(*set)) continue;
    // Sets without a number in the window are left out, so callers get no empty lists.
    if (auto numbers = NumbersIn(*set, window, hidden); !numbers.empty())
      found.push_back({id, std::move(numbers)});
  }
  return found;
}

void KeepAxes(TDbAxisLabelSet& set, const std::vector<int>& axes) {
  // Goes from the last axis down, so that a removal does not shift the indices still to be
  // visited. Of four axes with {1} to keep, 3, 2 and 0 go in that order.
  for (int i = set.GetAxisNum() - 1; i >= 0; i--)
    if (std::find(axes.begin(), axes.end(), i) == axes.end()) set.RemoveLabel(i, kKeepOthers);
}

double LeaderLength(const TDbAxisLabelSet& set, int index, int side) {
  const auto axis = set.GetAxis(index);
  const auto end = side == 0 ? axis.StartPoint() : axis.EndPoint(), circle = set.GetLabelCenter(index, side);
  const double radius = set.GetCirRadius(kDrawn);
  // Straight axes of an arc net are measured by distance from its centre: an end at 9000, a circle
  // at 10000 and a radius of 400 give 600. The absolute value serves circles on the inner side
  // too.
  if (set.IsArcAxisNet() && !set.IsArcAxis()) {
    const auto centre = set.GetArcNetCenter();
    return std::fabs(centre.Distance2d(circle) - centre.Distance2d(end)) - radius;
  }
  // Only the part along the axis counts, so a circle 1000 out and 300 aside with radius 400 also
  // gives 600. The result is negative where the circle reaches over the end.
  return AcGeVector3d(circle - end).dotProduct(Towards(axis.IDirection(side) + M_PI)) - radius;
}

void HideAxisByAxis(TDbAxisLabelSet& set, int sides) {
  for (const int side : {0, 1}) {
    // Takes only requested sides that are hidden as a whole. With sides 3 and a set mask of 1,
    // side 0 is skipped and side 1 is converted.
    if (!(sides & (1 << side)) || set.GetVisSides() & (1 << side)) continue;
    set.HideSide(side, 0);
    for (int i = 0; i < set.GetAxisNum(); i++) set.HideAxisLabel(i, side, 1);
  }
}

std::vector<LabelledAxis> FindLabelledAxes(const ZYGeCurveSegment& drawn) {
  std::vector<LabelledAxis> found;
  for (const auto id : LabelSetsHere()) {
    const ObjectGuard<TDbAxisLabelSet> set(id, AcDb::kForRead);
    for (int i = 0; set && i < set->GetAxisNum(); i++)
      if (IsSameAxis(set->GetAxis(i), drawn)) {
        // The first match ends the search, so a set appears at most once.
        found.push_back({id, i});
        break;
      }
  }
  return found;
}

bool ShowsInOtherSet(const TDbAxisLabelSet& set, int index) {
  if (!set.IsShared(index)) return false;
  const auto places = FindLabelledAxes(set.GetAxis(index));
  // An entry for this same axis cannot count, being shared itself; one unshared holder elsewhere
  // is enough.
  return std::any_of(places.begin(), places.end(), [](const LabelledAxis& place) {
    const ObjectGuard<TDbAxisLabelSet> other(place.set, AcDb::kForRead);
    return other && !other->IsShared(place.index);
  });
}
