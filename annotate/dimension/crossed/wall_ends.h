// What stands across the walls that the two-point dimension crosses, and at their ends. Points WCS.
#pragma once

#include <utility>

#include "annotate/dimension/crossed/crossed_objects.h"
#include "annotate/dimension/crossed/two_point_jig.h"
#include "platform/kernel/geometry/polygon.h"

// The outermost points of a closed outline along a direction, radians.
std::pair<TADSGePoint3d, TADSGePoint3d> OutermostPoints(ZYGePoly2D outline, double direction);

// The rows in which the crossed walls end or meet others between the first and the last of them. Without
// walls the crossed lines end in rows. With the jambs there. span: from the first to the last crossing point;
// direction: of the chain.
std::vector<WallRow> CollectWallRows(const ObjectList& crossed, const PlanParts& parts, const ZYGeLine& span,
                                     double direction, const TwoPointOptions& options);
// With the jambs between each two neighbours of the crossed walls and up to the ends of the span, and with
// the sides of the columns at each wall.
std::vector<Bay> CollectBays(const ObjectList& crossed, const PlanParts& parts, const ZYGeLine& span,
                             double direction, const TwoPointOptions& options);
