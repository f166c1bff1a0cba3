// Commands and user edits of index and section symbols.
#pragma once

#include "platform/host/object.h"

void TIndexPtr();
int EditSymbIndexPointer(AcDbObjectId index);
