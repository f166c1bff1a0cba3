// A place whose height is known.
#pragma once

#include <vector>

#include "platform/kernel/entities/symbol/elevation.h"
#include "platform/kernel/services/entity_sets.h"

TRBList HeightMarks();  // the filter of selections that take nothing else

struct ElevationReference {
  ElevationReference() = default;  // the origin of the user's system, at 0
  explicit ElevationReference(const TDbSymbElevation& mark)
      : isMark(true), location(mark.GetLocation()), value(mark.GetElev1()) {}

  bool isMark = false;
  TADSGePoint3d location;  // WCS
  double value = 0;        // metres
  // Along the y axis of the user's system, on a sheet as its views show the building. Places WCS, heights in
  // metres.
  double HeightAt(const TADSGePoint3d& place) const;
  TADSGePoint3d MovedTo(double height, const TADSGePoint3d& place) const;
};

bool ReadReference(AcDbObjectId mark, ElevationReference& reference);  // false: it is none, nothing changes
std::vector<ElevationReference> FloorMarks();                          // of the current space; none of sites
// What a new mark there counts from. Without marks: the origin.
ElevationReference NearestOf(const std::vector<ElevationReference>& marks, const TADSGePoint3d& place);
// The user picks a height mark; anything else leaves the reference as it is. false: no mark.
bool PickReference(ElevationReference& reference);
