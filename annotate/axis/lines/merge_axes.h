// Axes that lie on top of each other become one.
#pragma once

#include "platform/kernel/services/entity_sets.h"

// Joins lines on one line, arcs on one circle that overlap or touch, and repeated circles: the first of them
// grows over the others, which are erased and leave the set. keepEnclosing: a line that reaches beyond both
// ends of an earlier one stays. False: fewer than two axes.
bool MergeOverlappingAxes(TPickEntSet& axes, bool keepEnclosing);
