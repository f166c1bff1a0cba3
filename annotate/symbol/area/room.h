// Rooms of plans whose doors, windows and furniture are blocks: which of these bound the room round a point.
#pragma once

#include "platform/host/finding/regions.h"

// A block as it stands in the plan; those within it are others.
struct StandingBlock {
  std::vector<PlanCurve> curves;
  double size;  // of the box along its own axes
  bool isColumn;
};

// As TraceRegion. Blocks that only stand in the room are not taken off, nor does it matter whether the point
// lies in one of them; doors count as if they were closed. Columns and houses are no part of any room.
std::vector<Outline> TraceRoom(const std::vector<PlanCurve>& lines, const std::vector<StandingBlock>& blocks,
                               const AcGePoint3d& point);
