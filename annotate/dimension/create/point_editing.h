// What the dimension commands do to dimensions: copy them, keep their texts apart, add and remove points.
#pragma once

#include <memory>

#include "platform/kernel/entities/dimension/dimension.h"
#include "platform/kernel/services/containers.h"

using PointStack = TDListStack<TADSGePoint3d>;  // UCS points that a command has added, the newest on top

std::unique_ptr<TDbDimension2> CloneDim(const TDbDimension2& dimension);  // in no drawing
// Puts texts where they can be read, as the option g_nDimAdjust says; 0: they stay.
void AdjustTexts(TDbDimension2& dimension);
// The same for several in the drawing, when all that belongs to them stands.
void AdjustTexts(const std::vector<AcDbObjectId>& dimensions);
// Adds a copy to the current space, on its default layer and upright in the UCS, its texts adjusted. Null: it is
// not taken.
AcDbObjectId AddDimCopy(const TDbDimension2& dimension);

// Change a dimension of the drawing. The stack is the caller's: these two do not touch it. Points UCS.
// True: the point was not there before; only such a point belongs on the stack.
bool AddPointToDim(const PointStack& points, AcDbObjectId dimension, TADSGePoint3d point);
void RemovePointFromDim(const PointStack& points, AcDbObjectId dimension, TADSGePoint3d point);
// Takes the newest point back, from the stack and from the dimension.
void UndoLastDimPoint(PointStack& points, AcDbObjectId dimension);
