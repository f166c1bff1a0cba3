// Holes in walls that the user selects, in the drawing and inside references.
#pragma once

#include "annotate/dimension/crossed/block_leaves.h"
#include "platform/kernel/entities/building/opening.h"

struct SelectedHoles {
  std::vector<const TDbOpening*> holes;
  BlockLeaves leaves;  // of the selected references, with the holes that come out of them
};

// Results as of SelectEntities; without a hole among what was selected the user is told so.
int SelectHoles(const wchar_t* prompt, SelectedHoles& selected);
