// What lies over the plan for the eye only: chosen entities with their grips, what is dragged, previews and
// marks.
#pragma once

#include "platform/host/view/plan_image.h"

class Overlay {
 public:
  // Of the current drawing; the view tells where and how large. False: what is dragged needs more time.
  bool Paint(QPainter& painter, const AcDbDatabase& drawing, const PlanView& view);
  void EntitiesChanged() { chosen_ = {}; }

 private:
  void PaintChosen(QPainter& painter, const AcDbDatabase& drawing, const PlanView& view);
  bool PaintDragged(QPainter& painter, const AcDbDatabase& drawing, const PlanView& view);

  PlanImage onTheWay_;
  std::shared_ptr<const std::vector<AcDbObjectId>> dragged_;  // of which onTheWay_ is
  // Chosen entities, painted once: there may be thousands, and the pointer moves all the time.
  Shot chosen_;
  uint64_t chosenVersion_ = 0;
};
