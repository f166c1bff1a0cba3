// Commands on tables.
#pragma once

#include "platform/host/drawing/object.h"

// Whole tables.
void TNewSheet();
void TSplitSheet();
void TMergeSheet();
void TSheetEdit();
int EditSheet(AcDbObjectId id);  // a double click

// Rows and columns.
void TRowEdit();
void TColEdit();
void TSheetDelRow();
void TSheetInsertRow();

// Cells.
void TCellEdit();
void TCellMerge();
void TDelMerge();
void TSplitCell();
void TInputSheet();
void TCopyAndPlus();
void TClearCells();
void TCopyCell();
void TCellInsertBlock();
void TSumCellDigit();
void TTotalCellDigit();
