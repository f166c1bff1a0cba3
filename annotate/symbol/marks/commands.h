// Drawing names, north arrows, symmetry and interior views.
#pragma once

#include "platform/host/drawing/object.h"

void TDrawingName();    // the title under a view, with its scale
void TDrawingNameEx();  // the same for an outlined part of the plan
void TNorthThumb();     // a north arrow
void TSymmetry();       // a mark of symmetry
void TInsight();        // from where interior views are drawn
int EditDrawingName(AcDbObjectId name);
int EditInSight(AcDbObjectId symbol);
