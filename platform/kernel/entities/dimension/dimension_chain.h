// The intervals of a chain dimension as plain numbers: lengths laid one after another from 0, in drawing
// units on a straight dimension, in radians on an arc. Points are named by their distance from the start of
// the chain.
#pragma once

#include <set>
#include <vector>

#include "platform/windows/base/text.h"

// Where a text stands: in its default place, moved aside by the adjustment, or put there by hand.
enum class ChainTextPlace { Default, Adjusted, Hand };

struct DimensionInterval {
  double length = 0;
  bool ownText = false;
  CString text;  // counts with ownText only; may be empty
  ChainTextPlace place = ChainTextPlace::Default;
  double along = 0, across = 0;  // du from the interval's middle on the dimension line, + running on, + left
  friend bool operator==(const DimensionInterval&, const DimensionInterval&) = default;
};

// An extension line that starts elsewhere than the others: offset from their common start, du, + towards the
// left of the chain, on arcs + outwards.
struct ExtensionStart {
  bool own = false;
  double offset = 0;
  friend bool operator==(const ExtensionStart&, const ExtensionStart&) = default;
};

class DimensionChain {
 public:
  std::vector<DimensionInterval> intervals;
  std::vector<ExtensionStart> starts;  // one more than intervals

  DimensionChain() : starts(1) {}
  int Count() const { return static_cast<int>(intervals.size()); }
  double Total() const;
  double Point(int index) const;                        // 0 to Count()
  int FindPoint(double at, double tolerance) const;     // the nearest; -1 when none is there
  int FindInterval(double at, double tolerance) const;  // -1 beyond the ends

  void Append(double length);
  // Makes `at` a point of the chain: between the ends it splits, beyond them it adds an interval. False when
  // a point is there already. startMoved: how far the start of the chain moved along; all distances count
  // from the new start.
  bool AddPoint(double at, double tolerance, double& startMoved);
  // All points as far. The intervals between those that move and those that stay are measured anew. False
  // when one would be no longer than the tolerance; nothing changes then.
  bool MovePoints(const std::set<int>& points, double along, double tolerance);
  // An inner point: its two intervals become one. An end: its interval goes, but on a ring, where the ends
  // are one point: the chain then begins at the next one. False when no point is there.
  bool RemovePoint(double at, double tolerance, double& startMoved, bool isRing = false);
  // What follows moves up; an index out of range changes nothing.
  void RemoveInterval(int index);
  void DropOwnStarts() { starts.assign(intervals.size() + 1, {}); }
  friend bool operator==(const DimensionChain&, const DimensionChain&) = default;
};
