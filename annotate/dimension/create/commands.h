// The commands of this folder.
#pragma once

void TDimMP();     // a chain dimension, point by point
void TDimArc();    // length, chord or angle of an arc
void TDimAng();    // the angle between two lines
void TQuickDim();  // a whole selection
void TBlockdim();  // width and height of blocks
