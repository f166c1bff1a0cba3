// The point that the user gave last.
#pragma once

#include "platform/kernel/geometry/point.h"

TADSGePoint3d LastPoint();  // UCS; also of second points by which angles and distances were shown
