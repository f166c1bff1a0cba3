// Tables that were copied in office programs, on their way into the drawing.
#pragma once

#include "annotate/table/office/import_dialog.h"
#include "platform/kernel/entities/table/sheet.h"
#include "platform/office/office_document.h"

// The lines into which an office program breaks a text that has so many points. width 0: as it is.
CString WrapImportedText(const OfficeText& text, double width);
// The room that a text needs on paper, with margins; 0 for none.
double MeasureImportedText(const CString& text);

// A new table in no drawing, lying as the user's axes do. Null: its text style cannot be made.
std::unique_ptr<TDbSheet> MakeImportedSheet(const OfficeTable& copied, const ImportSettings& settings);

// Without the first row if that is one cell with the title that spreadsheets get.
OfficeTable WithoutTitle(OfficeTable copied, const TDbSheet& table);
// Rows, columns and merged cells are the same.
bool MatchSheetLayout(const TDbSheet& table, const OfficeTable& copied);
// Puts texts and alignment in place of those of a table with as many rows and columns. Of a text document,
// empty cells leave what is there; of a spreadsheet, cells are merged as they were copied.
void UpdateSheet(TDbSheet& table, const OfficeTable& copied);
