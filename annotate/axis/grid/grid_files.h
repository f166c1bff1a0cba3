// The grid that was placed last, kept for the user from one run of the program to the next.
// Lengths in the files are millimetres, whatever unit the drawing is made in.
#pragma once

#include "annotate/axis/grid/arc_grid.h"
#include "annotate/axis/grid/rectangular_grid.h"

void SaveGrid(const RectangularGrid& grid);
void SaveGrid(const ArcGrid& grid);
// Without a file of that kind the grid stays as it is. A damaged row ends the reading; what stands before it
// counts.
void LoadGrid(RectangularGrid& grid);
void LoadGrid(ArcGrid& grid);
