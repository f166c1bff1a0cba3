// Drawing names, north arrows, symmetry and elevation marks of an inner view.
#pragma once

#include "platform/host/drawing/object.h"

void TDrawingName();
void TDrawingNameEx();
void TNorthThumb();
void TSymmetry();
void TInsight();
int EditDrawingName(AcDbObjectId name);
int EditInSight(AcDbObjectId symbol);
