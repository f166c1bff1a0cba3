// Marks of coordinates.
#pragma once

void TCoord();       // coordinate marks
void TCoordSheet();  // a table of coordinate marks
