// What stands at the ends of the walls that the two-point dimension crosses. Points WCS.
#pragma once

#include <utility>

#include "annotate/dimension/crossed/crossed_objects.h"

class TColumnData;

// Two opposite corners of the column's own box.
std::pair<TADSGePoint3d, TADSGePoint3d> ColumnCorners(const TColumnData& column);

// Fills wallLine, nearEnd and farEnd of the chain: the crossed wall whose near end comes first, and the jambs
// and column corners found at the ends of the crossed walls. span: from the first to the last crossing point.
void CollectWallEnds(const CrossedObjects& crossed, const BlockLeaves& leaves, const TADSGePoint3d& p1,
                     const ZYGeLine& span, const TwoPointOptions& options, TwoPointChain& chain);
