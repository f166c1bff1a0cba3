// Further points for a dimension that has just been placed.
#pragma once

#include "platform/kernel/entities/dimension/dimension.h"

// Asks for points and adds each to the dimension, until Enter or Esc. With U the user takes the newest one
// back, with R he names a point from which relative input counts; both are offered while there is a point to
// take back. The rubber band begins at base, WCS.
void AddOtherDimPoints(AcDbObjectId id, TADSGePoint3d base);
