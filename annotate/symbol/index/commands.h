// Index symbols: of details, of sections and of whole drawings.
#pragma once

#include "platform/host/drawing/object.h"

void TIndexPtr();      // to a detail
void TSectIndex();     // at a cut through a detail
void TSectIndexNew();  // the same with steel grades and sections beside the text, as all with New
void TPointIndex();    // to a place, or to what is framed
void TPointIndexNew();
void TIndexDim();  // the number of a detail, with name and scale
int EditSymbIndexPointer(AcDbObjectId index);
int EditSymbDrawingIndex(AcDbObjectId index);
