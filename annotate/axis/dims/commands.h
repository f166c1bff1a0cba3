// The commands of this folder.
#pragma once

void TAxisDim();    // numbers and dimensions of parallel axes, or of the arcs of an arc grid
void TAxisAng();    // of the rays of an arc grid
void TAxisDim2p();  // of the part of a grid between two axes
void TAxisDimp();   // numbers single axes, with one or several numbers
