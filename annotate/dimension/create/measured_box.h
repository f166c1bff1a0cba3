// How much room things take that are measured as a whole.
#pragma once

#include "platform/host/drawing/entity.h"

// Grows the box (WCS) by an entity: openings count with their places in the walls, without number and leaf,
// references with what their entities take, without attributes.
void AddToBox(const AcDbEntity& entity, AcDbExtents& box);
