// The point from which relative input counts: as a rule the one that the user gave last.
#pragma once

#include "platform/kernel/geometry/point.h"

void SetLastPoint(const TADSGePoint3d& point);  // before a question whose rubber band begins elsewhere; UCS
TADSGePoint3d LastPoint();  // UCS; also of second points by which angles and distances were shown
