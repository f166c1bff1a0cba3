// Tables and texts as office programs have them, and the files that hold them. Sizes and widths in points.
#pragma once

#include <string>
#include <variant>
#include <vector>

#include "platform/windows/base/text.h"

struct OfficeText {
  enum Align { kLeft, kCentre, kRight };
  CString text;  // lines end with line feeds
  int align = kCentre;
  COLORREF colour = 0;
  CString font = L"宋体";
  double size = 9;
};

struct OfficeCell : OfficeText {
  int row = 0, column = 0;    // from 0
  int rows = 1, columns = 1;  // that it covers
};

struct OfficeTable {
  int rows = 0;
  std::vector<double> columnWidths;
  std::vector<OfficeCell> cells;  // none covers another
};

// A workbook with the table on its first sheet (.xlsx). Texts stay texts, also those of digits. Both: host
// path; false, and what was there untouched: the file cannot be written.
bool WriteWorkbook(const std::string& path, const OfficeTable& table);
// Paragraphs and tables, one below the other (.docx).
bool WriteDocument(const std::string& path, const std::vector<std::variant<OfficeText, OfficeTable>>& parts);
