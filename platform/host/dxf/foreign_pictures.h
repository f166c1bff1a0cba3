// What entities of other programs look like.
#pragma once

#include <memory>

#include "platform/host/drawing/picture.h"
#include "platform/host/dxf/foreign_geometry.h"

class AcDbDimStyleTableRecord;

// The first number or all points behind that group.
int IntegerOf(const ForeignGroups& groups, int group, int absent = 0);
double RealOf(const ForeignGroups& groups, int group, double absent = 0);
std::vector<AcGePoint3d> PointsOf(const ForeignGroups& groups, int group);

// type: as drawing files name it. Empty: this kind is not drawn.
std::vector<DrawnPath> DrawForeign(std::string_view type, const ForeignGroups& groups);

// That of a leader, at its beginning; empty: there is no room. The style tells its size and block, and is
// left changed.
std::vector<std::unique_ptr<AcDbEntity>> ArrowOf(const DrawnPath& line, AcDbDimStyleTableRecord& style);
