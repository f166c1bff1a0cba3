// Tables in tests: cells filled with letters, and what shows as one text.
#pragma once

#include "platform/kernel/entities/table/sheet.h"

// "a,b,|c,.|": texts by rows; a cell that another one covers is a dot.
inline std::string Shown(const TDbSheet& table) {
  std::string shown;
  for (int row = 0; row < table.GetRowNum(); row++) {
    for (int column = 0; column < table.GetColumnNum(); column++)
      shown += table.IsCovered(row, column) ? "." : ToUtf8(table(row, column)->GetText().Std()) + ",";
    shown += "|";
  }
  return shown;
}

// Cells 20 by 7 mm that say a, b, c ... row by row.
inline void Fill(TDbSheet& table, int rows, int columns) {
  table.InitSheet(rows, columns, 7, 20);
  for (int i = 0; i < rows * columns; i++)
    table(i / columns, i % columns)->SetText(CString(static_cast<wchar_t>(L'a' + i)));
}
