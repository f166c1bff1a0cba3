// Intervals of dimensions that commands work on.
#pragma once

#include "annotate/frame/entities.h"
#include "platform/kernel/entities/dimension/dimension.h"

// The interval that a click means: its text lies there, or its dimension line. -1: none.
int IntervalAt(const TDbDimension2& dimension, const TADSGePoint3d& point);
int IntervalOnLine(const TDbDimension2& dimension, const TADSGePoint3d& point);  // without the texts
// Of a point on the curve. A ring has both its ends in one place.
bool IsBetweenEnds(const TADSGePoint3d& point, const ZYGeCurveSegment& curve);
// A red line over it, while this lives.
TemporaryEntity IntervalMark(const TDbDimension2& dimension, const ZYGeCurveSegment& interval);
