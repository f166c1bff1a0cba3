// Numbers make room for dimensions that come to stand beside them, whatever command adds, moves or copies
// these. It is done when the command ends and all that it draws stands.
#pragma once

#include <set>

#include "platform/host/drawing/object.h"

// Beside their chains numbers stand only where no other dimension goes on. For commands that look at numbers
// before they end: those that stand over one of the placed dimensions, or belong to one, step back at once.
void StepBack(const std::set<AcDbObjectId>& placed);
