// How much room things take that are measured as a whole.
#pragma once

#include "platform/host/drawing/entity.h"

// Grows the box (WCS) by an entity: openings count with their places in the walls, without number and leaf,
// references with the things that they show, lines without the width of a pen.
void AddToBox(const AcDbEntity& entity, AcDbExtents& box);
