// What entities of a block become where a reference shows them.
#pragma once

#include <memory>
#include <vector>

#include "platform/host/drawing/entity.h"

// Free copies in the world that m leads to, with their look as large there. Several where that stretches an
// arc or a paragraph into something else. unitChange: the share in m that turns the drawing into another
// unit.
std::vector<std::unique_ptr<AcDbEntity>> CopiesThrough(const AcDbEntity& entity, const AcGeMatrix3d& m,
                                                       double unitChange = 1);
