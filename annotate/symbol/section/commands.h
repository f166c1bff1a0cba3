// Section lines, cut lines and break lines.
#pragma once

#include "platform/host/drawing/object.h"

void TRupture();
void TSymbCut();
void TSection();
void TSection1();  // cross-sections
int EditSymbSection(AcDbObjectId section);
int EditSymbCut(AcDbObjectId cut);
