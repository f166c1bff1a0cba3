// Drawing names, north arrows, symmetry and interior views.
#pragma once

#include "platform/host/drawing/object.h"

void TDrawingName();
void TDrawingNameEx();
void TNorthThumb();
void TSymmetry();
void TInsight();
int EditDrawingName(AcDbObjectId name);
int EditInSight(AcDbObjectId symbol);
