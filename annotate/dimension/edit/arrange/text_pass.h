// Texts of dimensions that came to lie on others step aside.
#pragma once

#include "platform/kernel/geometry/polygon.h"
#include "platform/kernel/services/entity_sets.h"

// Two closed outlines touch, or one lies inside the other.
bool CurvesOverlap(const ZYGePoly2D& a, const ZYGePoly2D& b);
// Each text whose surroundings are taken goes to the first free place beside it along the dimension line,
// farther out, or across the line; where none is free it stays.
void ArrangeDimsCore(const TPickEntSet& dimensions);
