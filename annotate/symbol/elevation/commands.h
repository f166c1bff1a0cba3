// Marks of heights and coordinates.
#pragma once

#include "platform/host/drawing/object.h"

void TElev();   // one mark, its dialog first
void TMElev();  // one after the other, with the dialog beside them
void TZElev();  // the same for heights of a site

void TChangeValElev();  // raises or lowers values
void TArrangeElev();    // marks below each other
void TSymbAlign();      // leader notes and indexes likewise

void TCoord();      // coordinate marks
void TCheckElev();  // both: which marks do not fit their place
void TCheckCoord();
void TCoordSheet();  // a table of coordinate marks

int EditSymbElevation(AcDbObjectId mark);
