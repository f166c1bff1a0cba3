// Doors that were drawn as loose lines and arcs, or exploded.
#pragma once

#include <vector>

#include "platform/host/geometry/plan_curve.h"

// Takes the arc and the leaf of each door out of the lines. Thresholds, jambs and shafts stay there.
std::vector<std::vector<PlanCurve>> TakeDoors(std::vector<PlanCurve>& lines, double metre);
