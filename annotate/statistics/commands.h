// Tables that are counted from the plan.
#pragma once

void TStatOp();      // doors and windows
void TPrjOp();       // those of all floors of a building
void TStaticHole();  // holes

// Walls and columns with their volumes.
void TStatVolume();  // of one floor
void TPrjVolume();   // of a whole building

void TWDTabStyle();  // the text style of these tables

void sjtj();  // the window with walls and openings
