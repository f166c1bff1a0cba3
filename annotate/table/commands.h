// Commands on tables.
#pragma once

#include "platform/host/drawing/object.h"

// Whole tables.
void TNewSheet();
void TSplitSheet();
void TMergeSheet();
void TSheetEdit();
void EditSheetContents(AcDbObjectId table);  // all texts in a grid
int EditSheet(AcDbObjectId table);           // after a double click

// Rows and columns.
void TRowEdit();
void TColEdit();
void TSheetDelRow();
void TSheetInsertRow();

// Cells.
void TCellEdit();
void TInputSheet();
void TCopyCell();
void TCellInsertBlock();
void TSplitCell();
void TCellMerge();
void TDelMerge();
void TCopyAndPlus();
void TClearCells();
void TSumCellDigit();
void TTotalCellDigit();

// Shown in office programs, and from what is copied there.
void Sheet2Excel();
void Sheet2WPS();
void Sheet2Word();
void Excel2Sheet();
void WPS2Sheet();
void Word2Sheet();
void TDbf2Sheet();
