// The commands of this folder, and the callback for user edits of axis numbers.
#pragma once

#include "platform/host/drawing/object.h"

void TDelLabel();    // numbers, with their points in the dimensions
void TAddLabel();    // one more axis with its number
void TReAxisNo();    // a new number for one axis, and for those that follow it
void TAxisNo();      // new numbers for single axes
void DEzAxisNo();    // main numbers become sub numbers, and back
void TShowLabel();   // hides and shows numbers
void TLabelMerge();  // several label sets become one
void TMutiLabel();   // further rows of numbers
void TDriftLabel();  // shows for a moment which axes run into the view
int EditAxisLabelSet(AcDbObjectId labelSet);
