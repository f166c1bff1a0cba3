// Axes come into the drawing.
#pragma once

#include "annotate/axis/grid/rectangular_grid.h"
#include "platform/kernel/services/entity_sets.h"

// Into the current space and onto the layer of axes, in its colour. What cannot be added is left out.
TPickEntSet AddToDrawing(GridPieces pieces);
