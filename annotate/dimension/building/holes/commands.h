// Holes in walls.
#pragma once

void TCaveSize();  // dimensions of where they are and how large
void THoleDim();   // notes with size and elevation
