// What goes when a drawing is broken off at one line.
#pragma once

#include "platform/kernel/geometry/polygon.h"
#include "platform/kernel/services/entity_sets.h"

// The line is the first edge of the outline, WCS, beside which the drawing is kept. cut: what the outline
// meets. Adds what lies wholly behind the line in the same drawing. Ground lines, contours and rows of
// dimensions may run on to the next one, which stays.
void AddPartsBehind(const ZYGePoly2D& outline, TPickEntSet& cut);
