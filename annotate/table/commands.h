// Commands on tables.
#pragma once

#include "platform/host/drawing/object.h"

// Whole tables.
void TNewSheet();                            // draws one, plain or from a template
void TSplitSheet();                          // cuts a long one into pieces
void TMergeSheet();                          // joins several
void TSheetEdit();                           // all texts in a grid
void EditSheetContents(AcDbObjectId table);  // all texts in a grid
int EditSheet(AcDbObjectId table);           // after a double click

// Rows and columns.
void TRowEdit();         // properties, inserting, deleting, copying and exchanging of rows
void TColEdit();         // the same for columns
void TSheetDelRow();     // deletes rows
void TSheetInsertRow();  // inserts rows

// Cells.
void TCellEdit();         // text and look
void TInputSheet();       // typing where they stand
void TCopyCell();         // puts the text of one into others
void TCellInsertBlock();  // shows blocks in them
void TSplitCell();        // one becomes several
void TCellMerge();        // several become one
void TDelMerge();         // takes a merged one apart
void TCopyAndPlus();      // fills a run, counting up or down
void TClearCells();       // empties them
void TSumCellDigit();     // adds up their numbers
void TTotalCellDigit();   // adds or multiplies numbers picked one by one

// Shown in office programs, and from what is copied there.
void Sheet2Excel();  // to a spreadsheet program
void Sheet2WPS();    // the same, or to a word processor
void Sheet2Word();   // to a word processor
void Excel2Sheet();  // cells that were copied in a spreadsheet program
void WPS2Sheet();    // the same, or a table of a word processor
void Word2Sheet();   // ... with the texts around it
void TDbf2Sheet();   // a table of a dBASE file
