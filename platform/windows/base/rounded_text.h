// How measured numbers are shown: lengths, heights, coordinates, areas.
#pragma once

#include "platform/windows/base/text.h"

// What lies half way by its digits goes up, also where its bits fall short, and what reads 0 has no minus.
// Negative decimals count as 6; step: first to its multiples.
CString RoundedText(double value, int decimals, double step = 0);
