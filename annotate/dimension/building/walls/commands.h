// The commands of this folder.
#pragma once

void TDim3New();     // the detail row of a wall, inside two rows that are there
void TDim3();        // the same from the wall's own face
void TDimWall();     // the thickness of the walls that a line crosses
void TFreedomDim();  // whole walls and their columns
