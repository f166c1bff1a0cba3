// Doors that were drawn as loose lines and arcs, or exploded.
#pragma once

#include <vector>

#include "platform/host/geometry/plan_curve.h"

constexpr double kWidestLeaf = 1.2;  // metres, of single doors

// Takes the arc and the leaf of each door out of the lines. Thresholds, jambs and shafts stay there. Of thick
// leaves one side comes back.
std::vector<std::vector<PlanCurve>> TakeDoors(std::vector<PlanCurve>& lines, double metre);
