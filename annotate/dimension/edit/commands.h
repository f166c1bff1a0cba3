// The commands of this folder, and the callback for user edits of dimensions.
#pragma once

#include "platform/host/drawing/object.h"

int EditDimension2(AcDbObjectId dimension);  // adds points from the end nearest the pointer
void TBreakDim();                            // adds points to a picked dimension
void TDimDivide();                           // adds points inside one interval
void TMergeMoveDim();                        // an overall dimension outside those framed
void TMergeDim();                            // several dimensions become one
void TConbineDim();                          // several intervals become one
void TAverageDim();                          // divides an interval into equal parts
void TDivideDim();                           // labels an interval as so many equal parts
void TDimTrimExt();                          // to a base point
void TDimDel();                              // single intervals, or whole dimensions
void TDimBreak();                            // one dimension becomes two
void TConvDim();                             // dimensions of the host become those of the package
void TResetDimP();                           // texts go back to their usual places
void TResetDimT();                           // texts show the measured values again
void DEzDimText();                           // another text for an interval
void TDimTxtMir();                           // its text goes to the other side of the dimension line
void TDimTog();                              // angles show their arc or its chord
void TDimAdjust();                           // texts step out of each other's way
void TCheckDim();                            // marks texts that differ from the measured value
