// Taking axes out of label sets and out of the rows of dimensions beside them.
#pragma once

#include <map>
#include <set>

#include "platform/kernel/entities/axis/axis_label_set.h"

// The axes to remove, by index, of each label set.
using TAllAxis = std::map<AcDbObjectId, std::set<int>>;

// Their points leave the rows; the intervals beside each become one. Comes before the removal of the axes. A
// row that showed the whole length ends at the next axis that stays; one without intervals is erased. Gives
// the rows: their texts are adjusted when the axes are gone.
std::vector<AcDbObjectId> MergeDimsOfRemovedAxes(const TAllAxis& removed);
// A set without axes is erased. renumber: sub numbers that now lead count down to the first main number.
void RemoveRecordedLabels(const TAllAxis& removed, bool renumber);
