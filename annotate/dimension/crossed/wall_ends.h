// What stands at the ends of the walls that the two-point dimension crosses. Points WCS.
#pragma once

#include <utility>

#include "annotate/dimension/crossed/crossed_objects.h"
#include "platform/kernel/geometry/polygon.h"

// The outermost points of a closed outline along a direction, radians.
std::pair<TADSGePoint3d, TADSGePoint3d> OutermostPoints(ZYGePoly2D outline, double direction);

// Fills wallLine, nearEnd and farEnd of the chain: from the near end that comes first as far as the crossed
// walls reach; the jambs and the sides of columns found at the ends of the crossed walls. span: from the
// first to the last crossing point; direction: of the chain.
void CollectWallEnds(const CrossedObjects& crossed, const BlockLeaves& leaves, const TADSGePoint3d& p1,
                     const ZYGeLine& span, double direction, const TwoPointOptions& options,
                     TwoPointChain& chain);
