// What an entity is made of, looking as it did in the whole.
#pragma once

#include <memory>
#include <vector>

#include "platform/host/drawing/entity.h"

// Lines and arcs have no width: where the whole draws them wide, polylines take their place; of those of a
// polyline only where they fill an area. New free pieces; false: it does not come apart.
bool TakeApart(const AcDbEntity& whole, std::vector<std::unique_ptr<AcDbEntity>>& pieces);
