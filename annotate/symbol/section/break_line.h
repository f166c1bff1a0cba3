// Break lines and the numbers that their commands ask for.
#pragma once

#include "platform/kernel/geometry/point.h"

// Lengthens a break line at both ends, as far as drawings of its size have it. Points WCS.
void ExtendBreakLine(TADSGePoint3d& start, TADSGePoint3d& end);
// Adds a break line of the drawing; one without length is not added.
void AddBreakLine(const TADSGePoint3d& start, const TADSGePoint3d& end, int breaks);
// Asks how many breaks a line gets, offering the present number; 255 at most. Result code of the input.
// least: 0 where an edge may have none.
int AskForBreaks(int& breaks, int least);
