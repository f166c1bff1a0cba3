// Doors as plans show them: leaves that stand open, each with the arc of its swing.
#pragma once

#include <vector>

#include "platform/host/geometry/plan_curve.h"

struct ClosedLeaves {
  std::vector<PlanCurve> curves;
  double swept = 0;  // the squares round the swings
};
// The curves of a block as they bound rooms: each leaf with its arc gives way to lines from the hinge to
// where it may stand, closed or open; the open one encloses nothing.
ClosedLeaves CloseLeaves(const std::vector<PlanCurve>& curves, double metre);
