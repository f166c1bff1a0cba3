// The axis lines that the dimensions of walls and openings refer to. Bounded, WCS, elevation 0.
#pragma once

#include "platform/kernel/entities/building/plan_parts.h"

class TWallData;

// From the middle of one face to that of the other.
ZYGeLine AcrossMiddle(const TWallData& wall);
// The axis that runs along the wall and crosses that line. Invalid: there is none.
ZYGeCurveSegment AxisAlong(const PlanParts& parts, const TWallData& wall, const ZYGeLine& across);
