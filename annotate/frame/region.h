// Regions of a plan and what is counted in them.
#pragma once

#include "platform/kernel/geometry/polygon.h"
#include "platform/kernel/services/entity_sets.h"

// Asks for a polygon, point by point. RTNORM with a closed polygon, UCS; else the result code of the first
// point, RTCAN, or RTERROR when there are fewer than three corners.
int GetPolygonByPoints(ZYGePoly2D& polygon);
// Walls, curtain walls and openings.
TRBList BuildWallOpeningFilter();
