// Edges of a cut outline that are printed as break lines, and the places of their breaks.
#pragma once

#include "platform/kernel/entities/symbol/break_lines.h"

// The edge that a pick means, the point moved onto it; -1: none. WCS.
int EdgeAtPick(const TDbSymbCut& cut, TADSGePoint3d& point);
// Puts a break at a point of an edge. What is printed of the edge goes round it and round the nearest break
// that it had; an edge with a break there gets one more. The outline is open for write.
void BreakAt(TDbSymbCut& cut, int edge, const TADSGePoint3d& point);
