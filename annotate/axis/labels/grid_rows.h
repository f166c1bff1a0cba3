// Which dimensions show the bays of a grid, and what each of them shows: found here for whoever changes them.
#pragma once

#include <vector>

#include "annotate/axis/labels/label_helpers.h"
#include "platform/kernel/entities/dimension/dimension.h"

// Orders of rows.
extern TADSGePoint3d g_ptDimSortRef;  // the axis end from which rows are counted
int CompareDimsByRefPointDistance(TEntitySet a, TEntitySet b);
int IsDimLineNearer(TEntitySet a, TEntitySet b);  // 1: the dimension line of a is not farther from its points

enum class RowKind {
  kBays,      // from axis to axis; the ends may lie on the faces of the building
  kOpenings,  // has points between them, too
  kWhole,     // one interval over all that a row nearer to the axes shows
};

// An axis to whose end the extension lines of a row lead. One with numbers in several sets is there once for
// each.
struct AxisAtRow {
  LabelledAxis place;
  ZYGeCurveSegment axis;
  TADSGePoint3d end;
  int point;                   // of the row, or -1
  bool isHidden;               // there, by itself
  bool showsHere, showsAtAll;  // a number
};

struct GridRow {
  AcDbObjectId id;
  RowKind kind;
  std::vector<AxisAtRow> axes;
};

const TDbDimension2& DimensionOf(AcDbObjectId row);

// From an end of an axis outwards to the outermost of those that cross it; 0: none does.
double WayToLastAcross(const ZYGeCurveSegment& axis, int side);

// The rows of the grid between its last crossing axis and the circle of an axis, hidden ones too, from the
// axes outwards.
std::vector<GridRow> FindRowsAt(const TDbAxisLabelSet& set, int index, int side);
// The rows into which a new axis goes at that end: those of the axis beside it which ends most like it. A
// hidden number that no row reaches is passed over on the same front. Where the set shows no numbers, the
// rows must show an axis of that front.
std::vector<GridRow> FindRowsBeside(const TDbAxisLabelSet& set, const ZYGeCurveSegment& added, int side);
