// Where entities of other programs keep their points, and what some of them look like. Their groups stay the
// data.
#pragma once

#include "platform/host/drawing/object_extras.h"
#include "platform/host/drawing/picture.h"

using ForeignGroups = std::vector<FileGroup>;

// Moves, turns and scales all that the groups of such an entity say about places and sizes. Some kinds can
// only be moved; of others nothing is known. type: as drawing files name it.
Acad::ErrorStatus TransformForeign(std::string_view type, ForeignGroups& groups, const AcGeMatrix3d& m);

// Empty: this kind is not drawn.
std::vector<DrawnPath> DrawForeign(std::string_view type, const ForeignGroups& groups);
bool IsForeignDrawn(std::string_view type);
