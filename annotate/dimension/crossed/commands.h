// The commands of this folder.
#pragma once

void TDimTP();          // everything that a line between two points crosses
void TDoubleLineDim();  // the same, with ORTHOMODE as it is
