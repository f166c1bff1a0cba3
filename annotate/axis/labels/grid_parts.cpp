// Keeps the numbers of a grid in row whose parts have a label set each.
#include "annotate/axis/labels/grid_parts.h"

#include <algorithm>
#include <cmath>
#include <set>

#include "annotate/axis/lines/axis_pieces.h"

namespace {

struct GridPart {
  AcDbObjectId set, before;
  bool goesOn;  // its numbers follow those of the set before
};

// The parts behind a set, and those behind these, each after the one before it.
std::vector<GridPart> FindPartsBehind(const TDbAxisLabelSet& first, const TPickEntSet& sets) {
  std::vector<GridPart> parts = {{first.objectId(), {}, true}};
  for (size_t i = 0; i < parts.size(); i++) {
    const ObjectGuard<TDbAxisLabelSet> before(parts[i].set, AcDb::kForRead);
    for (const auto id : sets) {
      const ObjectGuard<TDbAxisLabelSet> set(id, AcDb::kForRead);
      const auto isThis = [&](const GridPart& part) { return part.set == id; };
      if (before && set && parts[i].goesOn && std::none_of(parts.begin(), parts.end(), isThis) &&
          set->IsBehind(*before))
        parts.push_back({id, parts[i].set, set->GoesOnFrom(*before)});
    }
  }
  parts.erase(parts.begin());
  return parts;
}

// Between the middle of a line and the nearest axis of a set.
double DistanceTo(const TDbAxisLabelSet& set, const ZYGeCurveSegment& line) {
  const auto middle = line.MidPoint();
  double least = 1e300;
  for (int i = 0; i < set.GetAxisNum(); i++)
    least = std::min(least, set.GetAxis(i).closestPointTo(middle).Distance2d(middle));
  return least;
}

// They show numbers at the same end of an axis that both have.
bool ShareSide(const TDbAxisLabelSet& set, int index, const TDbAxisLabelSet& other, int there) {
  const bool isTurned = std::cos(set.GetAxis(index).Direction() - other.GetAxis(there).Direction()) < 0;
  const int sides = other.GetVisSides();
  return set.GetVisSides() & (isTurned ? sides << 1 | sides >> 1 : sides);
}

// The places in other parts of the grid for an axis that lies beyond the end of this one.
std::vector<LabelledAxis> FindPlacesBeyond(const TDbAxisLabelSet& set, int end, const LineIn& lineIn,
                                           const std::vector<LabelledAxis>& references) {
  std::vector<LabelledAxis> found;
  for (const auto& place : FindLabelledAxes(set.GetAxis(end))) {
    const ObjectGuard<TDbAxisLabelSet> other(place.set, AcDb::kForRead);
    if (!other || other == &set) continue;
    const auto line = lineIn(*other, other->GetAxis(place.index));
    const int index = other->PlaceOf(line);
    const auto isThere = [&](const LabelledAxis& from) { return from.set == place.set; };
    const bool isBeside = index == place.index || index == place.index + 1,
               isReference = std::any_of(references.begin(), references.end(), isThere);
    // A new axis next to the end has its number on both sides, though each has a set of its own.
    const bool isOtherSide = isReference && isBeside && !ShareSide(set, end, *other, place.index),
               hasNumberOfEnd = set.IsShared(end) && !other->IsShared(place.index);
    if (!isOtherSide && (hasNumberOfEnd || other->GoesOn(place.index, line))) found.push_back(place);
  }
  if (!found.empty()) return found;
  // The axis that they shared may be gone.
  const auto line = lineIn(set, set.GetAxis(end));
  for (const auto id : LabelSetsHere()) {
    const ObjectGuard<TDbAxisLabelSet> other(id, AcDb::kForRead);
    if (other && other != &set && (other->IsBehind(set) || set.IsBehind(*other)) &&
        DistanceTo(*other, line) < DistanceTo(set, line))
      found.push_back({id, 0});
  }
  return found;
}

}  // namespace

void CountDownToFirst(TDbAxisLabelSet& set) {
  if (!set.NumberBefore().IsEmpty()) return;
  int first = 0;
  while (first < set.GetAxisNum() && (set.GetLabel(first).IsEmpty() || IsSubAxisNumber(set.GetLabel(first))))
    first++;
  if (first == set.GetAxisNum()) return;
  CString base = set.GetLabel(first);
  XAxisNoParser::GetRegion(base);
  for (int i = first - 1, count = 0; i >= 0; i--) {
    if (set.GetLabel(i).IsEmpty()) continue;
    const CString number = Formatted(L"%d%s", ++count, base);
    set.SetLabel(i, number, kKeepOthers);
  }
}

AcDbObjectId FindSetBefore(const TDbAxisLabelSet& set) {
  for (const auto id : LabelSetsHere()) {
    const ObjectGuard<TDbAxisLabelSet> other(id, AcDb::kForRead);
    if (other && other != &set && set.IsBehind(*other)) return id;
  }
  return {};
}

bool ChangeLabels(TDbAxisLabelSet& set, Renumbering renumber, const std::function<void()>& change) {
  const auto parts = FindPartsBehind(set, LabelSetsHere());
  const auto before = FindSetBefore(set);
  set.SetPrevLink(before, kKeepOthers);
  change();
  const bool haveMoved = set.SeparateLabels();
  for (const auto& part : parts) {
    const ObjectGuard<TDbAxisLabelSet> next(part.set, AcDb::kForWrite);
    if (!next) continue;
    const bool isGone = part.before == set.objectId() && !set.IsValid();
    next->SetPrevLink(isGone ? before : part.before, part.goesOn ? renumber : kKeepOthers);
    if (isGone && renumber) CountDownToFirst(*next);
    next->SeparateLabels();
  }
  return haveMoved;
}

int FindInLine(const TDbAxisLabelSet& set, const ZYGeCurveSegment& line) {
  const int count = set.GetAxisNum();
  // In line with a ray, beyond the centre, there is another one.
  const bool areRays = count == 1 || (set.IsArcAxisNet() && !set.IsArcAxis());
  int found = -1;
  for (int i = 0; i < count; i++) {
    const auto axis = set.GetAxis(i);
    if ((areRays ? IsSameAxis(axis, line) : SameLine(axis, line, SameAxisWithin())) &&
        (!set.IsShared(i) || ShowsInOtherSet(set, i)) &&
        (found < 0 || set.GetVisSides() & set.GetAxisVisSides(i)))
      found = i;
  }
  return found;
}

std::vector<LabelledAxis> FindPlacesFor(std::vector<LabelledAxis> measuredFrom, const LineIn& lineIn) {
  const auto references = measuredFrom;
  std::vector<LabelledAxis> found;
  std::set<AcDbObjectId> seen;
  while (!measuredFrom.empty()) {
    const auto place = measuredFrom.back();
    measuredFrom.pop_back();
    const ObjectGuard<TDbAxisLabelSet> set(place.set, AcDb::kForRead);
    if (!set || !seen.insert(place.set).second) continue;
    const int there = FindInLine(*set, lineIn(*set, set->GetAxis(place.index)));
    std::vector<LabelledAxis> others;
    if (set->IsShared(there)) others = FindLabelledAxes(set->GetAxis(there));
    for (const int end : {0, set->GetAxisNum() - 1})
      if (there < 0 && others.empty() && !set->GoesOn(end, lineIn(*set, set->GetAxis(end))))
        others = FindPlacesBeyond(*set, end, lineIn, references);
    if (others.empty()) found.push_back(place);
    measuredFrom.insert(measuredFrom.end(), others.begin(), others.end());
  }
  return found;
}
