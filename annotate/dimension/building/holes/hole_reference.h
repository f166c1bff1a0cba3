// From where a hole in a wall is measured: an axis, another wall or a column, or the end of its own wall.
#pragma once

#include <vector>

#include "platform/kernel/entities/building/opening.h"
#include "platform/kernel/entities/building/plan_parts.h"
#include "platform/kernel/entities/building/wall.h"

struct HoleReference {
  enum Kind { kWallEnd = -1, kAxis, kBuildingPart } kind = kWallEnd;
  TADSGePoint3d point;  // WCS
  double distance = 0;  // from the jamb on this side
  int end = 0;          // towards which end of the wall: 0 its start
  int face = 0;         // 0 left, 1 right of the wall
};

// The nearest towards each end, on both faces. withAxes: axes come before walls and columns.
std::vector<HoleReference> FindHoleDimReferences(const PlanParts& parts, const TOpeningData& hole,
                                                 const TDbWall& wall, bool withAxes);
