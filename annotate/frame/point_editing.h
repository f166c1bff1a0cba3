// What the dimension commands do to dimensions: copy them, keep their texts apart, add and remove points.
#pragma once

#include <memory>
#include <vector>

#include "platform/kernel/entities/dimension/dimension.h"

std::unique_ptr<TDbDimension2> CloneDim(const TDbDimension2& dimension);  // in no drawing
// Both show a length by the same number.
bool HaveOneFactor(const TDbDimension2& a, const TDbDimension2& b);
// Where the text of an interval stands on the other side of the dimension line.
TADSGePoint3d AcrossLine(const TDbDimension2& dimension, int index);
// Adds a copy to the current space, on its default layer and upright in the UCS, its texts adjusted. Null: it
// is not taken.
AcDbObjectId AddDimCopy(const TDbDimension2& dimension);

// A point that a command has added, WCS, and the dimension as it was without: own and moved texts of the
// interval that was divided come back with it.
struct AddedPoint {
  TADSGePoint3d point;
  std::unique_ptr<TDbDimension2> before;
};
using PointStack = std::vector<AddedPoint>;  // the newest last

// Asks for a point that is to be one of the dimension, from a base. WCS; as AskAlong.
int AskDimPoint(const TDbDimension2& dimension, const TADSGePoint3d& base, const wchar_t* prompt,
                TADSGePoint3d& point);
// Both change a dimension that is open for reading. False: the point was there before, and is not on the
// stack.
bool AddPointToDim(PointStack& points, TDbDimension2& dimension, const TADSGePoint3d& point);
void UndoLastDimPoint(PointStack& points, TDbDimension2& dimension);
