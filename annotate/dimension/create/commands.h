// The commands of this folder.
#pragma once

void TDimMP();          // a chain dimension, point by point
void TDimTP();          // everything that a line between two points crosses
void TDoubleLineDim();  // the same, with ORTHOMODE as it is
