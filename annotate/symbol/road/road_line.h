// The line of a road: curves picked one after the other, joined to one path. In plan; the heights of marks
// and road do not count.
#pragma once

#include "platform/kernel/geometry/polygon.h"
#include "platform/kernel/services/entity_sets.h"

struct PlaceOnPath {
  TADSGePoint3d point;    // the nearest one on the path
  double along = 0;       // from the path's start
  double direction = 0;   // in which the path runs there
  bool isBeyond = false;  // the place asked for lies past an end
};
PlaceOnPath NearestOn(const ZYGePoly2D& path, const TADSGePoint3d& place);

enum class ChainEnds {
  kBoth,   // curves join in any order
  kFirst,  // the path begins with the first one and grows only to its other side
};
// false: some curve does not join the others.
bool ChainCurves(const TPickEntSet& curves, ChainEnds ends, ZYGePoly2D& path);

// What the user answered when asked for the line.
enum class PickedLine { kNone, kPath, kBroken };
struct RoadLinePrompts {
  const wchar_t *first, *later, *broken;
  ChainEnds ends;
};
// The curves stay highlighted.
PickedLine PickRoadLine(const RoadLinePrompts& prompts, TPickEntSet& curves, ZYGePoly2D& path);

// Takes one away that is no pair: a single mark gets a second one, more than two are refused with a message.
enum class PairOfMarks { kComplete, kAgain, kGivenUp };
PairOfMarks CompletePair(TPickEntSet& marks, const wchar_t* secondPrompt);

// Highlighted as long as it lives.
class HighlightedSet : public TPickEntSet {
 public:
  ~HighlightedSet() override { Unhighlight(); }
};
