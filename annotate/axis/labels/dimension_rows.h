// The rows of dimensions of a grid take the points of new axes and lose those of removed ones.
#pragma once

#include <map>
#include <set>

#include "annotate/axis/labels/grid_rows.h"

// Where the end of a new axis goes: those rows in which it lies, and those that end beside it unless another
// one has that bay.
struct NewAxisEnd {
  TADSGePoint3d point;
  std::vector<GridRow> rows;
};
NewAxisEnd FindRowsFor(const TDbAxisLabelSet& set, const ZYGeCurveSegment& added, int side);
// Each row that shows the axes beside the new one takes its point; a single row is left alone. One that shows
// the whole length grows with the outermost axes, and the face of the building is no end any more where an
// axis comes beyond it.
void AddToRows(const std::vector<NewAxisEnd>& ends);

// The axes to remove, by index, of each label set.
using TAllAxis = std::map<AcDbObjectId, std::set<int>>;
// Their points leave the rows, each with the last number that its axis shows at that end; the intervals
// beside it become one. Comes before the removal of the axes. A row may then end at an axis between bays that
// were joined; one over the whole length ends with the row of bays beside it; a row without intervals is
// erased. Gives the rows: their texts are adjusted when the axes are gone.
std::vector<AcDbObjectId> MergeDimsOfRemovedAxes(const TAllAxis& removed);

// Those that can be changed; the user is told when some are locked.
std::vector<AcDbObjectId> WritableRows(std::vector<AcDbObjectId> rows);
