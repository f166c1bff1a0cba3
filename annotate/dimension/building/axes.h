// The axis lines that the dimensions of walls and openings refer to. Bounded, WCS, elevation 0.
#pragma once

#include "annotate/dimension/crossed/block_leaves.h"
#include "annotate/dimension/crossed/part_curves.h"

class TWallData;

inline constexpr wchar_t kAllAxes[] = L"LINE,ARC,CIRCLE";

// Of the drawing, in order along the curve that they cross; and those taken out of blocks.
Curves DrawnAxesAcross(const ZYGeCurveSegment& curve, const wchar_t* types);
Curves BlockAxesAcross(const ZYGeCurveSegment& curve, const BlockLeaves& leaves);

// From the middle of one face to that of the other.
ZYGeLine AcrossMiddle(const TWallData& wall);
// The axis that runs along the wall and crosses that line, those of the drawing first. Invalid: there is
// none.
ZYGeCurveSegment AxisAlong(const TWallData& wall, const ZYGeLine& across, const BlockLeaves& leaves = {});
