// The commands of this folder.
#pragma once

void TDimRad();          // the radius of a picked arc
void TDimDia();          // its diameter
void TArcRadDim();       // the radii of road corners
void TWheelchairDaim();  // the turning circle of a wheelchair
