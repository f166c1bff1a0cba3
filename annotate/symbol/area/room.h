// Rooms of plans whose doors, windows and furniture are blocks: which of these bound an area.
#pragma once

#include <array>

#include "platform/host/finding/regions.h"

// A block as it stands in the plan; those within it are others.
struct StandingBlock {
  std::vector<PlanCurve> curves;
  std::array<AcGePoint3d, 4> corners;  // of the box along its own axes
  bool isColumn;
};

// As TraceRegion. Of the blocks columns, buildings and what closes a gap in a wall bound the area, doors as
// if they were closed; all else stands in it. Where nothing closes, all of them count. Circles that mark
// corners bound nothing, up to the radius of the largest mark.
std::vector<Outline> TraceRoom(const std::vector<PlanCurve>& lines, const std::vector<StandingBlock>& blocks,
                               double largestMark, const AcGePoint3d& point);
