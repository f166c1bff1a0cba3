// Rows of cabinets.
#pragma once

void TArrangeCabinets();  // between points, in a rectangle or along a path
