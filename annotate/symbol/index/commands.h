// Commands and user edits of index and section symbols, drawing names and marks.
#pragma once

#include "platform/host/drawing/object.h"

void TIndexPtr();
void TSectIndex();
void TSectIndexNew();
void TPointIndex();
void TPointIndexNew();
void TIndexDim();
void TDrawingName();
void TDrawingNameEx();
void TNorthThumb();
void TSymmetry();
void TRupture();
void TSymbCut();
void TInsight();
void TSection();
void TSection1();  // cross-sections
int EditSymbIndexPointer(AcDbObjectId index);
int EditSymbSection(AcDbObjectId section);
int EditSymbDrawingIndex(AcDbObjectId index);
int EditDrawingName(AcDbObjectId name);
int EditSymbCut(AcDbObjectId cut);
int EditInSight(AcDbObjectId symbol);
