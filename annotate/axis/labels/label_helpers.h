// What the commands for axis numbers share: finding label sets and their rows of dimensions, kinds of
// numbers.
#pragma once

#include "platform/kernel/entities/axis_label_set.h"
#include "platform/kernel/entities/axis_number.h"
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

ZYGePoly2D MakeRectPolygon(const TADSGePoint3d& p1, const TADSGePoint3d& p2);  // upright, closed, as given

bool IsCompoundAxisNumber(const wchar_t* number);  // "A1", "A-1", "AB"; not "12", "1/A"
// Index of the first axis with a main number, an empty one included; `except` (0 or more) is passed over. -1:
// none.
int FindFirstMainLabel(const TDbAxisLabelSet& set);
int FindFirstMainLabelExcept(const TDbAxisLabelSet& set, int except);
bool FindIntInArray(const AcArray<int>& array, int value, int& index, int start = 0);

// Orders of dimension rows.
extern TADSGePoint3d g_ptDimSortRef;  // the axis end from which rows are counted
int CompareDimsByRefPointDistance(TEntitySet a, TEntitySet b);
int IsDimLineNearer(TEntitySet a, TEntitySet b);  // 1: the dimension line of a is not farther from its points

// The rows of dimensions beyond the ends of an axis, by side.
struct AxisRows {
  TPickEntSet dimensions[2];
};
// Looks along the axes whose ends stand where those of `axis` do. flags: TDbAxisLabelSet::kNoLabelAtStart and
// kNoLabelAtEnd leave a side out.
AxisRows FindAxisRows(const TDbAxisLabelSet& set, const ZYGeCurveSegment& axis, int flags);
// Gives the point of a new axis to the rows that take it: the nearer of two, the first two of more; a single
// one is left alone. One that shows the whole length grows with the outermost axes.
void AddPointToRows(const TPickEntSet& dimensions, const TADSGePoint3d& axisEnd, const TADSGePoint3d& point);
// The line of a new axis through the point, like `axis`: parallel, concentric, or on a ray of the same
// centre.
ZYGeCurveSegment NewAxisLine(const TDbAxisLabelSet& set, const ZYGeCurveSegment& axis,
                             const TADSGePoint3d& point);
