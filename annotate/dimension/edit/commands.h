// The commands of this folder, and the callback for user edits of dimensions.
#pragma once

#include "platform/host/drawing/object.h"

int EditDimension2(AcDbObjectId dimension);  // adds points from the end nearest the pointer
void TBreakDim();                            // adds points to a picked dimension
void TDimDivide();                           // adds points inside one interval
