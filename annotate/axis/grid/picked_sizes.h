// Sizes of bays, read from dimensions in the drawing.
#pragma once

#include <vector>

// Asks for the dimensions on one line, or on one arc, that measure a grid. Their sizes come back in order:
// from left to right or upwards; angles in degrees, counter-clockwise. Empty when nothing of use was picked.
std::vector<double> PickSizes(bool wantAngles);
