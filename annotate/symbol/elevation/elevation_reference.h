// A place whose height is known.
#pragma once

#include "platform/kernel/entities/symbol/elevation.h"
#include "platform/kernel/services/entity_sets.h"

TRBList HeightMarks();  // the filter of selections that take nothing else

struct ElevationReference {
  ElevationReference() = default;  // the origin, at 0
  explicit ElevationReference(const TDbSymbElevation& mark)
      : isMark(true), location(mark.GetLocation()), value(mark.GetElev1()) {}

  bool isMark = false;
  TADSGePoint3d location;  // WCS
  double value = 0;        // metres
  // The height of another place that lies so much higher, drawing units.
  double HeightAt(double above) const;
};

bool ReadReference(AcDbObjectId mark, ElevationReference& reference);  // false: it is none, nothing changes
ElevationReference LastElevation();                                    // the mark added last to model space
// The user picks a height mark; anything else leaves the reference as it is. false: no mark.
bool PickReference(ElevationReference& reference);
