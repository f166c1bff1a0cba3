// Marks of heights, and the check of all marks.
#pragma once

#include "platform/kernel/entities/symbol/elevation.h"

void TElev();   // one mark, its dialog first
void TMElev();  // one after the other, with the dialog beside them
void TZElev();  // the same for heights of a site

void TChangeValElev();  // raises or lowers values
void TArrangeElev();    // marks below each other

void TCheckElev();  // both: which marks do not fit their place
void TCheckCoord();

int EditSymbElevation(AcDbObjectId mark);
// Those with a number, by metres. They keep as many decimals as they have, also those that do not show.
void RaiseFloors(TDbSymbElevation& mark, double by, int leastDecimals);
