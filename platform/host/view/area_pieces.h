// Filled areas for programs that fill nothing but quadrilaterals.
#pragma once

#include <array>
#include <vector>

#include "platform/host/drawing/picture.h"

// Left and right below, left and right above: as AcDbSolid takes them.
using AreaPiece = std::array<AcGePoint3d, 4>;
// Pieces that cover the area as the plan shows it, at the height of its first vertex, and do not overlap. A
// rectangle and an arrow head are one each.
std::vector<AreaPiece> PiecesOf(const DrawnPath& area);
