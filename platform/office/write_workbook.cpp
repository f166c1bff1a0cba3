// Workbooks, by libxlsxwriter.
#include <xlsxwriter.h>

#include <QFontMetrics>
#include <numeric>

#include "platform/office/office_document.h"
#include "platform/windows/base/crt.h"
#include "platform/windows/files/paths.h"
#include "platform/windows/files/replace_file.h"

// Writes a table as a workbook in which numbers stay numbers but look as their texts did. The
// format takes its decimals and thousands from the text, so "1,234.50" gives "#,##0.00", while the
// value is written separately without commas. Columns and rows are sized from measured texts
// before the cells are written. The library fills a temporary file, whose bytes go to the target
// once the workbook has closed without an error.
static lxw_format* FormatOf(lxw_workbook* workbook, const OfficeCell& cell) {
  lxw_format* const format = workbook_add_format(workbook);
  format_set_align(format, cell.alignment == OfficeText::kLeft    ? LXW_ALIGN_LEFT
                           : cell.alignment == OfficeText::kRight ? LXW_ALIGN_RIGHT
                                                                  : LXW_ALIGN_CENTER);
  format_set_align(format, LXW_ALIGN_VERTICAL_CENTER);
  format_set_font_name(format, ToUtf8(cell.font.GetString()).c_str());
  format_set_text_wrap(format);
  const int point = cell.text.Find(L'.');
  const bool hasThousands = cell.text.Find(L',') >= 0;
  if (cell.isNumber && (point >= 0 || hasThousands)) {  // as the text shows it
    std::string shown = hasThousands ? "#,##0" : "0";
    if (point >= 0) shown += '.' + std::string(cell.text.GetLength() - point - 1, '0');
    format_set_num_format(format, shown.c_str());
  }
  return format;
}

// Pixels at which a cell shows its whole text, wrapped when it is wider than the room.
static QSize SizeOf(const OfficeCell& cell, int room) {
  constexpr int kFontSize = 15, kMargin = 10;
  QFont font(QString::fromStdWString(cell.font.Std()));
  font.setPixelSize(kFontSize);
  // The height 0 is no limit: the rectangle returned grows with the wrapped lines. The margin is
  // taken from the room first and added to the width again.
  const QRect text = QFontMetrics(font).boundingRect(QRect(0, 0, room - kMargin, 0), Qt::TextWordWrap,
                                                     QString::fromStdWString(cell.text.Std()));
  return {text.width() + kMargin, text.height()};
}

// Not every program fits rows and columns to their texts when it opens a workbook.
static void FitToTexts(lxw_worksheet* sheet, const OfficeTable& table) {
  constexpr int kLeastWidth = 64, kMostWidth = 400, kLeastHeight = 20, kMostHeight = 545;  // that is allowed
  std::vector<int> widths(static_cast<size_t>(table.columns), kLeastWidth),
      heights(static_cast<size_t>(table.rows), kLeastHeight);
  // Merged cells don't widen columns, since their text can use several of them.
  for (const OfficeCell& cell : table.cells)
    if (cell.columns == 1)
      widths[cell.column] = std::max(widths[cell.column], SizeOf(cell, kMostWidth).width());
  // A second pass, because the wrapping depends on the final widths of all columns that a cell
  // covers.
  for (const OfficeCell& cell : table.cells) {
    const auto first = widths.begin() + cell.column;
    // Its rows share the height: 90 pixels over 3 rows ask for 30 in each.
    const int height = SizeOf(cell, std::accumulate(first, first + cell.columns, 0)).height() / cell.rows;
    // The lower bound is the height reached so far, so a row only grows. It starts at 20 and never
    // passes 545, which keeps the bounds in the order that clamp requires.
    for (int row = cell.row; row < cell.row + cell.rows; row++)
      heights[row] = std::clamp(height, heights[row], kMostHeight);
  }
  for (int column = 0; column < table.columns; column++)
    worksheet_set_column_pixels(sheet, column, column, widths[column], nullptr);
  for (int row = 0; row < table.rows; row++) worksheet_set_row_pixels(sheet, row, heights[row], nullptr);
}

bool WriteWorkbook(const CString& path, const OfficeTable& table) {
  const std::string target = HostPath(path), made = HostPath(TemporaryOfficeFile(L".xlsx"));
  lxw_workbook* const workbook = workbook_new(made.c_str());
  if (!workbook) return false;
  lxw_worksheet* const sheet = workbook_add_worksheet(workbook, nullptr);
  FitToTexts(sheet, table);
  for (const OfficeCell& cell : table.cells) {
    lxw_format* const format = FormatOf(workbook, cell);
    const auto row = static_cast<lxw_row_t>(cell.row);
    const auto column = static_cast<lxw_col_t>(cell.column);
    CString text = cell.text;
    text.Replace(L"\r\n", L"\n");
    // _wtof stops at a comma and would read "1,234" as 1.
    if (cell.isNumber) text.Replace(L",", L"");
    // Merging writes an empty text into the first cell, so it has to come before the value, which
    // then replaces it. The merge itself takes only strings, no numbers.
    if (cell.rows > 1 || cell.columns > 1)
      worksheet_merge_range(sheet, row, column, row + static_cast<lxw_row_t>(cell.rows) - 1,
                            static_cast<lxw_col_t>(column + cell.columns - 1), "", format);
    if (cell.isNumber)
      worksheet_write_number(sheet, row, column, _wtof(text), format);
    else
      worksheet_write_string(sheet, row, column, ToUtf8(text.GetString()).c_str(), format);
  }
  std::string bytes;
  // Closing writes the file and frees the workbook with its formats, so nothing of them may be
  // used from here on.
  const bool written =
      workbook_close(workbook) == LXW_NO_ERROR && ReadWholeFile(made, bytes) && WriteWholeFile(target, bytes);
  std::remove(made.c_str());
  return written;
}
