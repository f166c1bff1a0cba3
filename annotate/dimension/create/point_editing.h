// Changing a dimension that stands in the drawing, point by point, as the loops for further points do it.
#pragma once

#include "platform/kernel/entities/dimension.h"
#include "platform/kernel/services/containers.h"

using PointStack = TDListStack<TADSGePoint3d>;  // UCS points that a command has added, the newest on top

// Moves texts out of each other's way as the option g_nDimAdjust says; 0: they stay.
void AdjustTexts(TDbDimension2& dimension);

// The stack is the caller's: these two do not touch it. Points UCS.
void AddPointToDim(const PointStack& points, AcDbObjectId dimension, TADSGePoint3d point);
void RemovePointFromDim(const PointStack& points, AcDbObjectId dimension, TADSGePoint3d point);
// Takes the newest point back, from the stack and from the dimension.
void UndoLastDimPoint(PointStack& points, AcDbObjectId dimension);

// The user's object snaps, switched on, and those wanted.
int MergeOsmode(int wanted);
TADSGePoint3d CrossProduct(const TADSGePoint3d& a, const TADSGePoint3d& b);
