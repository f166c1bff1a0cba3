// Text styles that leave western characters as they are.
#pragma once

#include "platform/host/drawing/object.h"

// The style itself when its ratios are plain; else a twin of it, "NAME$VEK", made where there is none. Null:
// it cannot be read or made.
AcDbObjectId GetNeutralTextStyle(AcDbObjectId style);
// For a dimension that was converted: its dimension style writes in such a style, and with it all that use
// it.
void UseNeutralTextStyle(AcDbObjectId dimension);
