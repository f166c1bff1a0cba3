// To which side a leader runs. At a fixed angle the pointer chooses the quadrant and the length.
#pragma once

#include "platform/kernel/geometry/point.h"

// The text follows to the right, also of a cursor exactly above or below: in turned systems far from the
// origin such points are never quite equal. Points UCS.
bool RunsToTheRight(const TADSGePoint3d& from, const TADSGePoint3d& cursor);
// Degrees: the angle laid into the quadrant of the cursor as seen from `from`. Points UCS.
double AngleInQuadrant(double angle, const TADSGePoint3d& from, const TADSGePoint3d& cursor);
// The cursor projected onto the ray from start at that angle; z 0. Points UCS.
TADSGePoint3d PointOnRay(const TADSGePoint3d& start, double angle, const TADSGePoint3d& cursor);
