// Where dimension lines lie: at the pointer, or beside another one.
#pragma once

#include <memory>

#include "platform/kernel/entities/dimension/dimension.h"

// The distance from the measured points, drawing units with its sign, at which the dimension line runs
// through the point. False: the point has no foot on the line.
bool DistanceThrough(const TDbDimension2& dimension, const TADSGePoint3d& point, double& distance);
// The overall dimension of one interval, one line spacing outside it; in no drawing.
std::unique_ptr<TDbDimension2> TotalOf(const TDbDimension2& interval);
// Moves the dimension line there. An arc whose radius would vanish stays where it is.
bool MoveDimLineTo(TDbDimension2& dimension, const TADSGePoint3d& point);
