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
void TTextAddFrame();     // frames round texts
void TTextExchange();     // two texts change places
void TBIG5_GB();          // simplified and traditional characters
void TTextAtrExc();       // texts and attributes
void TTextraText();       // takes texts out of the drawing
void TPassText();         // counting copies
void TRepFind();          // finds and replaces in all texts, in a dialog
void TRepFindModel();     // ... with a list of what was found
void TRepText();          // finds and replaces, asking at each place
