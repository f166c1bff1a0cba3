// Commands and user edits of index and section symbols.
#pragma once

#include "platform/host/drawing/object.h"

void TIndexPtr();
void TSection();
void TSection1();  // cross-sections
int EditSymbIndexPointer(AcDbObjectId index);
int EditSymbSection(AcDbObjectId section);
