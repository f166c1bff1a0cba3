// Tables of the drawing as office programs take them.
#pragma once

#include "platform/kernel/entities/table/sheet.h"
#include "platform/office/office_document.h"

// The codes of steel grades become signs of the font that office programs show them with.
CString ExportCellText(const CString& text);
inline constexpr wchar_t kGradeFont[] = L"zygj";

// All cells centred, the title as the first row when it shows. Numbers stay numbers. Product 2 writes steel
// grades as signs.
OfficeTable WorkbookOf(const TDbSheet& table);
// The title, the table with its borders, and two empty paragraphs. withSigns: for steel grades.
void AppendTo(OfficeDocument& document, const TDbSheet& table, bool withSigns = false);
