// Rooms of plans whose doors, windows and furniture are blocks.
#pragma once

#include <array>

#include "platform/host/finding/regions.h"

// A block as it stands in the plan; those within it are others.
struct StandingBlock {
  std::vector<PlanCurve> curves;
  std::array<AcGePoint3d, 4> corners;  // of the box along its own axes
  bool isColumn;
};

// As TraceRegion. Walls bound the area; they go on across their gaps where doors and windows stand in these.
// All else in blocks is overlooked, but for columns, and houses outdoors. Where nothing closes, all blocks
// count. Circles that mark corners bound nothing, up to the radius of the largest mark.
std::vector<Outline> TraceRoom(const std::vector<PlanCurve>& lines, const std::vector<StandingBlock>& blocks,
                               double largestMark, const AcGePoint3d& point);
bool IsSite(const Outline& outline);  // or a sheet; most rooms are smaller
