// Where entities of other programs keep their points. Their groups stay the data.
#pragma once

#include <string_view>

#include "platform/host/drawing/object_extras.h"

using ForeignGroups = std::vector<FileGroup>;

// The point that begins there; what is left out is 0.
AcGePoint3d PointAt(const ForeignGroups& groups, size_t at);
// Of the plane in which the entity lies; upwards where none is given.
AcGeVector3d NormalOf(const ForeignGroups& groups);

// Moves, turns and scales all that the groups of such an entity say about places and sizes. Some kinds can
// only be moved; of others nothing is known. type: as drawing files name it.
Acad::ErrorStatus TransformForeign(std::string_view type, ForeignGroups& groups, const AcGeMatrix3d& m);
