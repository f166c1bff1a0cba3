// Commands on tables.
#pragma once

// Whole tables.
void TNewSheet();
void TSplitSheet();
void TMergeSheet();
void TSheetEdit();

// Rows and columns.
void TRowEdit();
void TColEdit();
void TSheetDelRow();
void TSheetInsertRow();

// Cells.
void TCellMerge();
void TDelMerge();
void TCopyAndPlus();
void TClearCells();
void TSumCellDigit();
void TTotalCellDigit();
