// The chain that measures one opening and, to one side, its distance from an axis or from the end of its
// wall. Points WCS.
#pragma once

#include <memory>

#include "annotate/dimension/building/openings/locating_dialog.h"
#include "platform/kernel/entities/building/opening.h"
#include "platform/kernel/entities/building/plan_parts.h"

class TDbDimension2;

ZYGeCurveSegment ChordOf(const TDbOpening& opening);  // from jamb to jamb

// The fence crosses the opening nearer to the jamb beyond which it is located, and ends where the dimension
// line shall run. null: it misses the opening, or that stands in no wall.
std::unique_ptr<TDbDimension2> MeasureOpening(const PlanParts& parts, const TDbOpening& opening,
                                              const ZYGeLine& fence, LocateMode mode);
