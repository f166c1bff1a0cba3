// Moves crowded axis numbers apart after one was added.
#pragma once

#include "platform/kernel/entities/axis/axis_label_set.h"

// reference: the axis that was picked, added: the new one, picked: where it was placed. False: nothing was
// crowded, or the set does not offer its labels to be moved.
bool SpreadCrowdedLabels(TDbAxisLabelSet& set, int reference, int added, const TADSGePoint3d& picked,
                         int sideMode);
