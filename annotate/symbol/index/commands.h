// Index symbols: of details, of sections and of whole drawings.
#pragma once

#include "platform/host/drawing/object.h"

void TIndexPtr();
void TSectIndex();
void TSectIndexNew();
void TPointIndex();
void TPointIndexNew();
void TIndexDim();
int EditSymbIndexPointer(AcDbObjectId index);
int EditSymbDrawingIndex(AcDbObjectId index);
