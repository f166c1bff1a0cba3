// The commands of this folder.
#pragma once

void TSingleAxis();    // axes one by one, straight or round
void TClipAxis();      // cuts axes by a rectangle, a polygon or a line
void TRectClipAxis();  // the rectangle alone
void TMergeAxis();     // joins axes that overlap and brings their ends to one edge
void TWall2Axis();     // axes along walls
void TAxisDote();      // axes dash-dotted or continuous
void TInsAxis();       // a new axis beside one of a grid, with its number and its point in the dimensions
void TDelAxis();       // axes, with their numbers and their points in the dimensions
