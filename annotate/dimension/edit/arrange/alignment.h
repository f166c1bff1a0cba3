// How dimensions are lined up: by length, so that their extension lines begin on one line or arc, or by
// position, so that their dimension lines lie on one. Those of the package and of the host alike. Points WCS.
#pragma once

#include <optional>

#include "platform/kernel/entities/dimension/dimension.h"
#include "platform/kernel/services/entity_sets.h"

enum class ArrangeMode { kLength, kPosition };
enum class ArrangeKind { kNone, kLinear, kAngular, kArcLength, kMismatch };

struct ArrangeTarget {
  ArrangeKind kind = ArrangeKind::kNone;
  TADSGePoint3d point;   // on the common line or arc
  TADSGePoint3d centre;  // of angles and lengths of arcs
  double angle = 0;      // direction of straight ones
};

// What the dimension is, and where it lies now; its point is the one that it would give as a reference. kind
// kNone: one that cannot be lined up.
ArrangeTarget TargetOf(const AcDbEntity& dimension, ArrangeMode mode);
// One kind, direction or centre for all, and that of the target when it has a kind already; the target takes
// them over. By length arcs with a length are named at once. Dimensions that cannot be lined up are passed
// over.
ArrangeKind ClassifyArrangeSet(const TPickEntSet& selection, ArrangeMode mode, ArrangeTarget& target);
// Moves one that is open for writing; what it measures stays.
void Place(AcDbEntity& dimension, ArrangeMode mode, const ArrangeTarget& target);
