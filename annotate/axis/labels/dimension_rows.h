// The rows of dimensions beyond the ends of the axes of a grid: they take the points of new axes and lose
// those of removed ones.
#pragma once

#include <map>
#include <set>

#include "platform/kernel/entities/axis/axis_label_set.h"
#include "platform/kernel/services/entity_sets.h"

// Orders of rows.
extern TADSGePoint3d g_ptDimSortRef;  // the axis end from which rows are counted
int CompareDimsByRefPointDistance(TEntitySet a, TEntitySet b);
int IsDimLineNearer(TEntitySet a, TEntitySet b);  // 1: the dimension line of a is not farther from its points

// The dimensions between the end of an axis and its circle.
TPickEntSet FindRowsAt(const TDbAxisLabelSet& set, int index, int side);

// Where the end of a new axis goes.
struct RowsAtAxis {
  TADSGePoint3d axisEnd;  // of the axis beside the new one
  TPickEntSet rows;       // those in which the new one lies, else those that end beside it
};
RowsAtAxis FindRowsFor(const TDbAxisLabelSet& set, const TADSGePoint3d& newEnd, int side);
// The nearer of two rows takes the point, the first two of more; a single one is left alone. One that shows
// the whole length grows with the outermost axes.
void AddPointToRows(const RowsAtAxis& at, const TADSGePoint3d& point);

// The axes to remove, by index, of each label set.
using TAllAxis = std::map<AcDbObjectId, std::set<int>>;
// Their points leave the rows, each with the last number that its axis shows at that end; the intervals
// beside it become one. Comes before the removal of the axes. A single interval, such as the whole length,
// ends at the next point that stays in the row of bays beside it; a row without intervals is erased. Gives
// the rows: their texts are adjusted when the axes are gone.
std::vector<AcDbObjectId> MergeDimsOfRemovedAxes(const TAllAxis& removed);
