// Who wants to put things right at the end of each undo step, when all that it changed stands.
#pragma once

#include <vector>

#include "platform/host/drawing/database.h"

struct ChangedObject {
  const AcDbObject& object;  // may be erased now
  AcDbDwgFiler* before;      // its fields as they were, to be read from the start; null: it is new
};

// What a watcher changes is part of the step, and told to nobody.
using StepWatcher = void (*)(AcDbDatabase& drawing, const std::vector<ChangedObject>& changed);
void WhenStepEnds(StepWatcher watcher);
const std::vector<StepWatcher>& StepWatchers();
