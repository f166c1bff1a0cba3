// Tables and paragraphs as office programs have them, written to files and read from what the user has
// copied.
#pragma once

#include <vector>

#include "platform/windows/base/text.h"

struct OfficeText {
  CString text;  // lines end with "\n"
  enum Alignment { kLeft, kCentre, kRight } alignment = kLeft;
  COLORREF colour = 0;
  CString font = L"宋体";
  double size = 9;        // points
  bool isNumber = false;  // a workbook can add it up; it shows the digits of the text
};

struct OfficeCell : OfficeText {
  int row = 0, column = 0;    // of its upper left corner, from 0
  int rows = 1, columns = 1;  // that it covers
  enum Vertical { kMiddle, kTop, kBottom } vertical = kMiddle;
};

struct OfficeTable {
  int rows = 0, columns = 0;
  std::vector<double> widths;  // of the columns, points; none or 0: as the program likes
  std::vector<OfficeCell> cells;
  bool isOfText = false;  // copied from a text document, not from a spreadsheet
};

// A table, or a paragraph when it has no rows.
struct OfficeBlock {
  OfficeTable table;
  OfficeText paragraph;
  bool IsTable() const { return table.rows > 0; }
};
using OfficeDocument = std::vector<OfficeBlock>;

// System paths; a file that is there gives way to a whole one, or stays as it was (false).
bool WriteWorkbook(const CString& path, const OfficeTable& table);
bool WriteTextDocument(const CString& path, const OfficeDocument& document);

// What the user has copied last in any program: tables and texts in their order. Nothing when it is neither.
OfficeDocument ReadCopied();

// A path for a file that is only shown: new in the temporary folder. ending: ".xlsx".
CString TemporaryOfficeFile(const wchar_t* ending);
// Hands a file to the desktop's program for it. Without a window its path is printed. False: there is no such
// program; the path is printed then too.
bool ShowOfficeFile(const CString& path);
