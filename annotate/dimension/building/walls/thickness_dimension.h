// The dimension across a wall.
#pragma once

#include <vector>

#include "platform/host/drawing/object.h"
#include "platform/kernel/geometry/point.h"

// From one face to the other, its line through the points; further ones divide it, or lengthen it by what
// lies outside the faces. WCS.
AcDbObjectId AddThicknessDim(const TADSGePoint3d& from, const TADSGePoint3d& to,
                             const std::vector<TADSGePoint3d>& further);
