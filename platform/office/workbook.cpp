// Workbooks through the library for them.
#include <xlsxwriter.h>

#include <QTemporaryDir>
#include <map>
#include <tuple>

#include "platform/office/office_files.h"
#include "platform/windows/files/replace_file.h"

namespace {

// Writes one table as a workbook whose cells are all texts, first into a draft in a temporary
// folder and then as whole bytes to the target. The map hands out one format for each mix of
// alignment, colour, font and size, and makes it at first use. The formats belong to the book, so
// none may be used once the book is closed.
class Formats {
 public:
  explicit Formats(lxw_workbook* book) : book_(book) {}
  lxw_format* Of(const OfficeText& text) {
    lxw_format*& format = formats_[{text.align, text.colour, text.font.Std(), text.size}];
    if (format) return format;
    format = workbook_add_format(book_);
    format_set_align(format, text.align == OfficeText::kLeft    ? LXW_ALIGN_LEFT
                             : text.align == OfficeText::kRight ? LXW_ALIGN_RIGHT
                                                                : LXW_ALIGN_CENTER);
    format_set_align(format, LXW_ALIGN_VERTICAL_CENTER);
    format_set_font_name(format, ToUtf8(text.font.Std()).c_str());
    format_set_font_size(format, text.size);
    // A COLORREF has red in its lowest byte, the library wants it in the highest: 0x0000FF becomes
    // 0xFF0000.
    const auto red = text.colour & 0xFF, green = text.colour >> 8 & 0xFF, blue = text.colour >> 16 & 0xFF;
    if (text.colour) format_set_font_color(format, red << 16 | green << 8 | blue);
    format_set_border(format, LXW_BORDER_THIN);
    // The text format, so that entries such as 007 stay as they are when somebody edits the cell.
    format_set_num_format(format, "@");
    if (text.text.Find(L'\n') >= 0) format_set_text_wrap(format);
    return format;
  }

 private:
  lxw_workbook* const book_;
  std::map<std::tuple<int, COLORREF, std::wstring, double>, lxw_format*> formats_;
};

}  // namespace

bool WriteWorkbook(const std::string& path, const OfficeTable& table) {
  const QTemporaryDir folder;
  const std::string draft = folder.filePath("table.xlsx").toStdString();
  lxw_workbook* const book = workbook_new(draft.c_str());
  if (!book) return false;
  lxw_worksheet* const sheet = workbook_add_worksheet(book, nullptr);
  Formats formats(book);
  // Widths come in points and the library counts characters: 53 points become 10.
  constexpr double kDigit = 5.3;  // points that a digit of the standard font takes
  for (size_t column = 0; column < table.columnWidths.size(); column++)
    worksheet_set_column(sheet, static_cast<lxw_col_t>(column), static_cast<lxw_col_t>(column),
                         table.columnWidths[column] / kDigit, nullptr);
  bool isWhole = true;
  for (const OfficeCell& cell : table.cells) {
    const std::string text = ToUtf8(cell.text.Std());
    lxw_format* const format = formats.Of(cell);
    const auto row = static_cast<lxw_row_t>(cell.row);
    const auto column = static_cast<lxw_col_t>(cell.column);
    // The last row and column are inclusive: 3 rows from row 2 end at row 4. The library refuses
    // to merge a single cell, hence the two ways.
    const lxw_error error =
        cell.rows > 1 || cell.columns > 1
            ? worksheet_merge_range(sheet, row, column, row + static_cast<lxw_row_t>(cell.rows) - 1,
                                    static_cast<lxw_col_t>(column + cell.columns - 1), text.c_str(), format)
            : worksheet_write_string(sheet, row, column, text.c_str(), format);
    isWhole = isWhole && error == LXW_NO_ERROR;
  }
  std::string bytes;
  // Closing comes first because it writes the draft and frees the book, also after a cell has
  // failed. Only then may a failure stop the copy, which leaves the target untouched.
  return workbook_close(book) == LXW_NO_ERROR && isWhole && ReadWholeFile(draft, bytes) &&
         WriteWholeFile(path, bytes);
}
