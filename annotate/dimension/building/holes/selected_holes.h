// Holes in walls that the user selects, in the drawing and inside references.
#pragma once

#include "platform/kernel/entities/building/opening.h"
#include "platform/kernel/entities/building/plan_parts.h"

struct SelectedHoles {
  std::vector<const TDbOpening*> holes;
  PlanParts parts;  // with the selected references, that show some of these holes
};

// Results as of SelectEntities; without a hole among what was selected the user is told so.
int SelectHoles(const wchar_t* prompt, SelectedHoles& selected);
