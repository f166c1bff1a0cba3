// Doors without an arc that tells where they shut, by their leaves: these are as long as the gap.
#pragma once

#include "annotate/symbol/area/thing.h"

// The gap runs from jamb to jamb, as wide as its wall; its start is where leaves are hinged. The plan has the
// walls under that owner.
bool HasLeaf(const Thing& thing, const Strip& gap, const PlanLines& plan, size_t walls, double metre);
