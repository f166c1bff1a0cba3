// Draws the dimensions of a drag.
#include "annotate/dimension/create/preview_sets.h"

// Both sets hand their dimensions to DrawAll, which draws them in order through one stream and
// skips null pointers, so a missing second dimension needs no check by the callers.
static void DrawAll(AcGiWorldDraw* draw, std::initializer_list<const TDbDimension2*> dimensions) {
  ZYGiWorldViewportDraw stream(draw);
  for (const auto* const dimension : dimensions)
    if (dimension) dimension->ExplodeOrDraw(stream);
}

bool TMulDimEntity1::subWorldDraw(AcGiWorldDraw* draw) const {
  assertReadEnabled();
  DrawAll(draw, {first, second});
  return true;
}

bool TMulDimEntity::subWorldDraw(AcGiWorldDraw* draw) const {
  assertReadEnabled();
  DrawAll(draw, {first, mode == 2 ? second : nullptr});
  return true;
}
