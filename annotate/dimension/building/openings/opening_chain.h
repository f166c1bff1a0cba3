// The chain that measures one opening and, to one side, its distance from an axis or from the end of its
// wall. Points WCS.
#pragma once

#include <memory>
#include <optional>

#include "annotate/dimension/building/openings/locating_dialog.h"
#include "annotate/dimension/crossed/block_leaves.h"
#include "platform/kernel/entities/building/opening.h"
#include "platform/kernel/entities/building/wall.h"

class TDbDimension2;

// An opening and the wall that holds it, as they are seen in the drawing.
struct PlacedOpening {
  TOpeningData opening;
  TWallData wall;
  bool isInBlock = false;  // the ids of its neighbours name walls that lie elsewhere

  ZYGeCurveSegment Chord() const;  // from jamb to jamb
};
// Of the drawing; nothing when it stands in no wall.
std::optional<PlacedOpening> PlaceOfOpening(const TDbOpening& opening);
// The wall in which an opening out of a block stands; null: there is none among the leaves.
const TDbWall* WallAmongLeaves(const TDbOpening& opening, const BlockLeaves& leaves);
// Out of a block; its wall is found among the leaves.
std::optional<PlacedOpening> PlaceAmongLeaves(const TDbOpening& opening, const BlockLeaves& leaves);

// The fence crosses the opening nearer to the jamb beyond which it is located, and ends where the dimension
// line shall run. null: it misses the opening.
std::unique_ptr<TDbDimension2> MeasureOpening(const PlacedOpening& place, const ZYGeLine& fence,
                                              LocateMode mode, const BlockLeaves& leaves);
