// The commands of this folder, and the callback for user edits of axis numbers.
#pragma once

#include "platform/host/drawing/object.h"

void TDelLabel();  // numbers, with their points in the dimensions
void TAddLabel();  // one more axis with its number
int EditAxisLabelSet(AcDbObjectId labelSet);
