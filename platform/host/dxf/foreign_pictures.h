// What entities of other programs look like.
#pragma once

#include "platform/host/drawing/picture.h"
#include "platform/host/dxf/foreign_geometry.h"

// The first number behind that group; 0: there is none.
int IntegerOf(const ForeignGroups& groups, int group, int absent = 0);

// type: as drawing files name it. Empty: this kind is not drawn.
std::vector<DrawnPath> DrawForeign(std::string_view type, const ForeignGroups& groups);
