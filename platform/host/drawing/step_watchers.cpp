// The list of those who watch undo steps.
#include "platform/host/drawing/step_watchers.h"

static std::vector<StepWatcher>& List() {
  static std::vector<StepWatcher> watchers;  // they register before any code runs
  return watchers;
}

void WhenStepEnds(StepWatcher watcher) {
  List().push_back(watcher);
}

const std::vector<StepWatcher>& StepWatchers() {
  return List();
}
