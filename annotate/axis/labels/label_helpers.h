// What the commands for axis numbers share: kinds of numbers, finding them and the axes of label sets.
#pragma once

#include <vector>

#include "platform/kernel/entities/axis/axis_label_set.h"
#include "platform/kernel/entities/axis/axis_number.h"
#include "platform/kernel/services/entity_sets.h"

// Raises (1) or lowers (0) the editing flag of every label set of the drawing. False: there is none.
bool SetAllAxisLabelSetsEditing(int value);
// While a command works on axis numbers.
class AxisLabelEditing {
 public:
  AxisLabelEditing() { SetAllAxisLabelSetsEditing(1); }
  ~AxisLabelEditing() { SetAllAxisLabelSetsEditing(0); }
  AxisLabelEditing(const AxisLabelEditing&) = delete;
};

// Asks on "prompt(.空号)<number>: " for another number; Enter keeps this one, "." is the empty one. False:
// the user gave up.
bool AskAxisNumber(const wchar_t* prompt, CString& number);
// That of a new axis; Enter is the empty one.
bool AskNewAxisNumber(CString& number);
bool IsCompoundAxisNumber(const wchar_t* number);  // "A1", "A-1", "AB"; not "12", "1/A"
// Index of the first axis with a main number, an empty one included; `except` (0 or more) is passed over. -1:
// none.
int FindFirstMainLabel(const TDbAxisLabelSet& set);
int FindFirstMainLabelExcept(const TDbAxisLabelSet& set, int except);

// Of the current space. Frozen ones, which may be of another's plan in the same place, where all are frozen.
TPickEntSet LabelSetsHere();
// A drawn axis as a label set of the current space holds it.
struct LabelledAxis {
  TEntitySet set;
  int index = -1;
  bool operator==(const LabelledAxis&) const = default;
};
std::vector<LabelledAxis> FindLabelledAxes(const ZYGeCurveSegment& drawn);
// The number of a shared axis is that of another part of the grid, while there is one.
bool ShowsInOtherSet(const TDbAxisLabelSet& set, int index);

// Numbers whose places lie in a window, each with its axis and the side of that. hidden: also those that do
// not show.
using FramedNumbers = std::vector<std::pair<int, int>>;
FramedNumbers NumbersIn(const TDbAxisLabelSet& set, const ZYGePoly2D& window, bool hidden);
// Of all label sets that show in the current space.
struct ChosenNumbers {
  TEntitySet set;
  FramedNumbers numbers;
};
std::vector<ChosenNumbers> FindNumbersIn(const ZYGePoly2D& window, bool hidden);

// Takes all other axes out of a set. Circles that stand beside their axes stay there.
void KeepAxes(TDbAxisLabelSet& set, const std::vector<int>& axes);
// From the end of an axis outwards to its circle, drawing units.
double LeaderLength(const TDbAxisLabelSet& set, int index, int side);

// Where a side is hidden as a whole, all its numbers are hidden one by one instead. sides: as GetVisSides.
void HideAxisByAxis(TDbAxisLabelSet& set, int sides);
