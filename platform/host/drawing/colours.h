// The colours behind colour indices.
#pragma once

#include <cstdint>

// 0xRRGGBB of an index from 1 to 255. 7 is white here: what shows it on white turns it to black.
uint32_t ColourOfIndex(int index);
// The index from 1 to 255 whose colour comes nearest.
int IndexOfColour(uint32_t colour);
