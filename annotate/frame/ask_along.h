// Asking how far along a line a point lies: further points of dimensions, new axes beside a known one.
#pragma once

#include "platform/kernel/geometry/point.h"

// Asks for a point from a base where only the way along a direction counts: a unit vector, or 0 for any way.
// WCS. A number alone is as long that way, to the pointer's side. Result code of the input; the point changes
// only on RTNORM. ORTHOMODE binds nothing. Led clicks are brought onto the line through the base; typed and
// snapped points stay where they are.
enum class Clicks { Free, Led };
int AskAlong(const TADSGePoint3d& base, const AcGeVector3d& direction, const wchar_t* prompt,
             TADSGePoint3d& point, Clicks clicks = Clicks::Free);
