// The point from which relative input counts: given last, or where a rubber band began since.
#pragma once

#include "platform/kernel/geometry/point.h"

TADSGePoint3d LastPoint();  // UCS; also of second points by which angles and distances were shown
