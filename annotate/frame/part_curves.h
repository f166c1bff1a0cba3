// The lines and arcs of what a line crosses, in plan, as the dimensions of parallel things measure them.
#pragma once

#include <vector>

#include "platform/kernel/geometry/curve_segment.h"
#include "platform/windows/base/collections.h"

class AcDbEntity;
using Curves = std::vector<ZYGeCurveSegment>;

// Of lines, arcs, circles, polylines and parts of buildings; a door with its leaves, a bay window with its
// front. Nothing of anything else.
Curves CurvesOfPart(const AcDbEntity& part);

// The first and the last curve that the line meets inside a reference. Names of layers, if there are any,
// must be exact there.
Curves OutermostCurvesOf(const AcDbEntity& reference, const ZYGeLine& line, const CStringArray& layers);

// Where the line crosses what is parallel to, or concentric with, the first curve that it meets; in order
// along it. direction: of the chain through these points.
std::vector<TADSGePoint3d> ParallelCrossings(const Curves& curves, const ZYGeLine& line, double& direction);
