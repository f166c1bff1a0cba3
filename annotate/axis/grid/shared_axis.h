// Joining an arc grid to an axis that stands in the drawing.
#pragma once

#include "annotate/axis/grid/arc_grid.h"

// The grid that continues a straight axis: its arcs pass the given points of it (WCS, in order along it, two
// at least), on the side of the pointer (WCS) and with the centre beyond the end that is nearer to it. False,
// and the grid stays as it was, when the pointer names no side.
bool JoinAxis(ArcGrid& grid, const std::vector<TADSGePoint3d>& points, const TADSGePoint3d& pointer);

// The user picks the axis and points to a side; the grid shows in the drawing meanwhile. False: the grid is
// unchanged.
bool AskSharedAxis(ArcGrid& grid);
