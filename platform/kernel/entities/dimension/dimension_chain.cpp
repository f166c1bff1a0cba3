// Arithmetic of chained intervals.
#include "platform/kernel/entities/dimension/dimension_chain.h"

#include <cmath>

namespace {

// Edits a chain held as interval lengths plus one extension start per point, so both lists must
// change together. Positions are summed from the lengths on each call. Adding or removing by
// position looks up the point first, then splits, joins or drops intervals; split and joined ones
// lose their own text and placement. If that shifts the first point, startMoved tells the caller
// how far.
DimensionInterval Measured(double length) {
  DimensionInterval interval;
  interval.length = length;
  return interval;
}

}  // namespace

double DimensionChain::Total() const {
  return Point(Count());
}

double DimensionChain::Point(int index) const {
  double at = 0;
  for (int i = 0; i < index && i < Count(); i++) at += intervals[i].length;
  return at;
}

int DimensionChain::FindPoint(double at, double tolerance) const {
  int nearest = -1;
  double point = 0, least = tolerance;
  // Equally near points resolve to the lower index; the second condition lets a point exactly at
  // the tolerance count.
  for (int i = 0; i <= Count(); i++) {
    const double away = std::abs(at - point);
    if (away < least || (nearest < 0 && away <= least)) nearest = i, least = away;
    if (i < Count()) point += intervals[i].length;
  }
  return nearest;
}

int DimensionChain::FindInterval(double at, double tolerance) const {
  if (at < -tolerance) return -1;
  double end = 0;
  for (int i = 0; i < Count(); i++) {
    end += intervals[i].length;
    // A shared point belongs to the earlier interval: with lengths 3 and 4, 3 gives 0. The
    // tolerance widens only the outer ends.
    if (at <= end || (i == Count() - 1 && at <= end + tolerance)) return i;
  }
  return -1;
}

void DimensionChain::Append(double length) {
  intervals.push_back(Measured(length));
  starts.emplace_back();
}

bool DimensionChain::AddPoint(double at, double tolerance, double& startMoved) {
  startMoved = 0;
  if (FindPoint(at, tolerance) >= 0) return false;
  if (at < 0) {
    intervals.insert(intervals.begin(), Measured(-at));
    starts.insert(starts.begin(), ExtensionStart());
    startMoved = at;
    return true;
  }
  const int index = FindInterval(at, 0);
  if (index < 0) {
    Append(at - Total());
    return true;
  }
  // Both parts are taken before the interval is overwritten: 10, 20 split at 14 becomes 10, 4, 16.
  const double first = at - Point(index), second = intervals[index].length - first;
  intervals[index] = Measured(first);
  intervals.insert(intervals.begin() + index + 1, Measured(second));
  starts.insert(starts.begin() + index + 1, ExtensionStart());
  return true;
}

bool DimensionChain::MovePoints(const std::set<int>& points, double along, double tolerance) {
  auto changed = intervals;
  for (int i = 0; i < Count(); i++) {
    // Only intervals with exactly one moving end change: 10, 20 with point 1 moved by 3 becomes
    // 13, 17.
    if (points.contains(i) == points.contains(i + 1)) continue;
    changed[i].length += points.contains(i) ? -along : along;
    changed[i].ownText = false;
    if (changed[i].length <= tolerance) return false;
  }
  intervals = std::move(changed);
  return true;
}

bool DimensionChain::RemovePoint(double at, double tolerance, double& startMoved, bool isRing) {
  startMoved = 0;
  const int index = FindPoint(at, tolerance);
  if (index < 0 || Count() == 0) return false;
  if (isRing && Count() > 1 && (index == 0 || index == Count())) {
    startMoved = intervals[0].length;
    // The first interval joins the last across the seam: 1, 2, 3 becomes 2, 4, and startMoved is
    // 1.
    intervals.back() = Measured(intervals.back().length + startMoved);
    intervals.erase(intervals.begin());
    starts.erase(starts.begin());
    starts.back() = starts.front();
    return true;
  }
  if (index == 0) {
    startMoved = intervals[0].length;
    intervals.erase(intervals.begin());
  } else if (index == Count()) {
    intervals.pop_back();
  } else {
    intervals[index - 1] = Measured(intervals[index - 1].length + intervals[index].length);
    intervals.erase(intervals.begin() + index);
  }
  starts.erase(starts.begin() + index);
  return true;
}

void DimensionChain::RemoveInterval(int index) {
  if (index < 0 || index >= Count()) return;
  intervals.erase(intervals.begin() + index);
  // The far point goes, so the chain's first extension start survives even for index 0.
  starts.erase(starts.begin() + index + 1);
}
