// Rooms of plans whose doors, windows and furniture are blocks.
#pragma once

#include <array>

#include "platform/host/finding/regions.h"

// A block as it stands in the plan; those within it are others.
struct StandingBlock {
  std::vector<PlanCurve> curves;
  std::array<AcGePoint3d, 4> corners;  // of the box along its own axes
  bool isColumn;
  bool isZone = false;  // outlined on a layer of notes
};
StandingBlock LooseThing(const std::vector<PlanCurve>& curves, bool isZone = false);  // drawn in no block

// Those that were drawn here, and columns: whole also where doors stand.
struct OwnWalls {
  std::vector<PlanCurve> walls, glass;  // glass: of curtain walls
  std::vector<AcGePoint3d> openings;    // their middles on both faces
};

// As TraceRegion. Walls bound the area; they go on across their gaps where doors and windows stand in these,
// doors also in loose lines. All else in blocks is overlooked, but for columns, houses outdoors, and cores in
// rooms that own walls enclose. Where nothing closes, all blocks count. Lines that miss each other by a hair
// meet. Circles that mark corners bound nothing, up to a radius of one millimetre on paper. lines: also of
// the own walls.
std::vector<Outline> TraceRoom(const std::vector<PlanCurve>& lines, const OwnWalls& own,
                               const std::vector<StandingBlock>& blocks, double paperMillimetre,
                               const AcGePoint3d& point);
bool IsSite(const Outline& outline);  // or a sheet; most rooms are smaller
