// The commands of this folder.
#pragma once

void TDimIndoor();     // a door or window, by a line across it
void TDIMINDOORJIG();  // the same by a pick and a drag, one after the other
