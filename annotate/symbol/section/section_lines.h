// Section lines of an index symbol, added and taken away in the drawing. The symbol is open for read.
#pragma once

class TDbSymbIndexPointer;

void AddSectionLines(TDbSymbIndexPointer& index);  // a cancel leaves it as it was
// Those wholly inside the user's windows; the first one stays.
void DeleteSectionLines(TDbSymbIndexPointer& index);
