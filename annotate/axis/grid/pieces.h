// The entities that a grid is drawn with.
#pragma once

#include <memory>
#include <vector>

#include "platform/kernel/services/entity_sets.h"

// Free, and in the colours of previews.
using GridPieces = std::vector<std::unique_ptr<AcDbEntity>>;

// Into the current space and onto the layer of axes, in its colour. What cannot be added is left out.
TPickEntSet AddToDrawing(GridPieces pieces);
