// Commands that change texts which stand in the drawing.
#pragma once

void TTextConv();         // host texts become those of the package
void TTextAdjust();       // texts, also inside blocks, read upright
void TTextAdjTog();       // ... by themselves when they are turned, or not
void TTextMask();         // texts and rooms cover what lies behind them
void TUTextMask();        // ... and no longer
void TTextChangeAlign();  // another justification in the same place
void TTextCut();          // a line of text becomes two
void TTextMerge();        // several become one
void TTextExchange();     // two texts change places
void TBIG5_GB();          // simplified and traditional characters
void TTextAtrExc();       // texts and attributes
void TPassText();         // counting copies
