// The point from which relative input counts: as a rule the one that the user gave last.
#pragma once

#include "platform/kernel/geometry/point.h"

void SetLastPoint(const TADSGePoint3d& point);  // before a question whose rubber band begins elsewhere; UCS
TADSGePoint3d LastPoint();  // UCS; also of second points by which angles and distances were shown

// Asks for a point from a base where only the way along a direction counts: a unit vector, or 0 for any way.
// WCS. A number alone is as long that way, to the pointer's side; relative input counts from the base. Result
// code of the input; the point changes only on RTNORM. ORTHOMODE binds nothing. Led clicks are brought onto
// the line through the base; typed and snapped points stay where they are.
enum class Clicks { Free, Led };
int AskAlong(const TADSGePoint3d& base, const AcGeVector3d& direction, const wchar_t* prompt,
             TADSGePoint3d& point, Clicks clicks = Clicks::Free);
