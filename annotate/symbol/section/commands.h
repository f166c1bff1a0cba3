// Section lines, cut lines and break lines.
#pragma once

#include "platform/host/drawing/object.h"

void TRupture();   // a break line
void TSymbCut();   // breaks a drawing off at one line or between two
void TSection();   // a section line with its number
void TSection1();  // the same for a cross-section
int EditSymbSection(AcDbObjectId section);
int EditSymbCut(AcDbObjectId cut);
