// Leaders at a fixed angle: the pointer chooses the quadrant and the length.
#pragma once

#include "platform/kernel/geometry/point.h"

// Degrees: the angle laid into the quadrant of the cursor as seen from `from`. Points UCS.
double AngleInQuadrant(double angle, const TADSGePoint3d& from, const TADSGePoint3d& cursor);
// The cursor projected onto the ray from start at that angle; z 0. Points UCS.
TADSGePoint3d PointOnRay(const TADSGePoint3d& start, double angle, const TADSGePoint3d& cursor);
