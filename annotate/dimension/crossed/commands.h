// The commands of this folder.
#pragma once

void TDimTP();          // everything that a line between two points crosses
void TDoubleLineDim();  // the same, with ORTHOMODE as it is
void TDimTwoPoint();    // the building parts that a line crosses
void TOuterDim();       // dimensions out to the outer faces of the building
void TParallelDim();    // the spacing of parallel axes, walls and other things
void TRoadWideDim();    // the same for roads
void TDimTPold();       // walls and axes between two points, without a dialog
