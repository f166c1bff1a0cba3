// What entities of other programs look like.
#pragma once

#include "platform/host/drawing/picture.h"
#include "platform/host/dxf/foreign_geometry.h"

// type: as drawing files name it. Empty: this kind is not drawn.
std::vector<DrawnPath> DrawForeign(std::string_view type, const ForeignGroups& groups);
