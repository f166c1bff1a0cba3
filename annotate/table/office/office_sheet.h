// Tables of the drawing as office programs take them.
#pragma once

#include "platform/kernel/entities/table/sheet.h"
#include "platform/office/office_document.h"

// With product 2 the steel grades of a text become signs of the font that office programs show them with.
CString ExportCellText(const CString& text);

// All cells centred, the title as the first row when it shows. Numbers stay numbers.
OfficeTable WorkbookOf(const TDbSheet& table);
// The title, the table with its borders, and two empty paragraphs.
void AppendTo(OfficeDocument& document, const TDbSheet& table);
