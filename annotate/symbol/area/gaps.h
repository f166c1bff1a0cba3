// Walls go on across their gaps, where doors and windows stand in these.
#pragma once

#include "annotate/symbol/area/thing.h"

// The lines that close them. Fences, and walls of sketches, are drawn as single lines.
struct Closings {
  std::vector<PlanCurve> inWalls, inSingleLines;
};
// As seen from the point: of things before each other the farthest counts.
Closings CloseGaps(const std::vector<PlanCurve>& walls, const std::vector<Thing>& things,
                   const AcGePoint3d& point, double metre);
