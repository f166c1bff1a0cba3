// Dimensions drawn on a layout over a viewport: which viewport lies under a point, and what it shows there.
#pragma once

#include "platform/kernel/services/entity_sets.h"

struct ViewportHit {
  int number = 0;             // 0: no viewport holds the point
  double scale = 0;           // paper / model
  bool nearGeometry = false;  // something to measure is drawn near the point in the model
};
// The viewports of other layouts do not count, nor does the layout's own (number 1). Point WCS, on paper.
ViewportHit FindViewportAtPoint(const TADSGePoint3d& point, const TPickEntSet& viewports);
TPickEntSet AllViewports();

// A line, wall or other outline of model space passes within 50 mm of the point, or a part of an opening
// within 100 mm.
bool IsNearModelGeometry(const TADSGePoint3d& point);
