// Converts tables.
#include "annotate/table/office/office_sheet.h"

#include <algorithm>
#include <cmath>
#include <numeric>
#include <regex>

#include "platform/host/drawing/colours.h"
#include "platform/kernel/entities/text/text_codes.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/wide_text.h"
#include "platform/windows/painting/drawing_tools.h"

// Converts sheets into the tables and paragraphs that are written as office files. CellsOf walks
// the grid and SetText gives each text its font and colour; WorkbookOf adds the title as a merged
// first row, AppendTo as a paragraph before the table. Where signs are wanted, ExportCellText
// swaps their codes for private-use characters, U+E000 plus the number of the sign, so that %%131
// becomes U+E001. SetText notices the change and chooses the font for them.
CString ExportCellText(const CString& text) {
  CString exported = text;
  const auto replace = [&](const CString& code, int sign) {
    exported.Replace(code, CString(static_cast<wchar_t>(0xE000 + sign)));
  };
  for (int i = 0; i <= 8; i++) replace(StlBTypeToPrint(i), i);
  for (int i = 0; i <= 8; i++) replace(Formatted(L"%%%%%d", 150 + i), i);
  // Shares its targets with the codes above: %%132 and %%152 both become U+E002.
  for (int i = 0; i <= 3; i++) replace(Formatted(L"%%%%%d", 130 + i), i);  // the others are printed so
  return exported;
}

// A number that shows the same digits: "12.50" and "1,250.00", neither "007" nor "1-2".
static bool IsPlainNumber(const CString& text) {
  static const std::wregex number(L"-?(0|[1-9][0-9]*|[1-9][0-9]{0,2}(,[0-9]{3})+)([.][0-9]+)?");
  CString digits = text;
  digits.Replace(L"-", L"");
  digits.Replace(L",", L"");
  // Spreadsheets keep 15 significant digits, so a longer number would lose its end and stays text.
  // Minus signs and commas do not count towards the 15, but the decimal point does.
  return digits.GetLength() <= 15 && std::regex_match(text.Std(), number);
}

static void SetText(OfficeText& to, const CString& text, int colour, bool withSigns) {
  to.alignment = OfficeText::kCentre;
  to.text = withSigns ? ExportCellText(text) : text;
  // Has to come before ReadableText, which may change the text too; here a difference can only
  // come from replaced signs.
  if (to.text != text) to.font = kGradeFont;
  to.text = ReadableText(to.text);
  // 0 and 256 take their colour from block or layer, and 7 is black or white depending on the
  // background. None names a fixed colour, so the text keeps its default.
  if (colour == 0 || colour == 7 || colour == 256) return;
  const uint32_t rgb = ColourOfIndex(colour);
  // Red is in the high byte of the index colour: 0xFF8000 gives RGB(255, 128, 0).
  to.colour = RGB(rgb >> 16, rgb >> 8 & 0xFF, rgb & 0xFF);
}

// The cells that show. first: the row where the table begins.
static std::vector<OfficeCell> CellsOf(const TDbSheet& table, int first, bool withSigns) {
  std::vector<OfficeCell> cells;
  for (int row = 0; row < table.GetRowNum(); row++)
    for (int column = 0; column < table.GetColumnNum(); column++) {
      // A merged area appears once, through its first cell, which carries the row and column
      // counts.
      if (table.IsCovered(row, column)) continue;
      OfficeCell& cell = cells.emplace_back();
      cell.row = first + row;
      cell.column = column;
      if (const TGridRange* const range = table(row, column)->GetRange()) {
        cell.rows = range->Count(TGridRange::kRow);
        cell.columns = range->Count(TGridRange::kColumn);
      }
      const TGridCell& shown = *table(row, column);
      // A block has no text to export, so its cell goes out empty but keeps its place.
      SetText(cell, shown.IsBlock() ? CString() : shown.GetText(), table.GetCellTextColor(row, column),
              withSigns);
      // Spreadsheets write prices with blanks round them.
      const CString number = CString(cell.text).Trim();
      cell.isNumber = IsPlainNumber(number);
      // Only numbers lose the blanks around them; other texts keep theirs.
      if (cell.isNumber) cell.text = number;
    }
  return cells;
}

OfficeTable WorkbookOf(const TDbSheet& table) {
  const bool withSigns = g_nProductId == 2;
  const bool hasTitle = table.GetTitle().IsVisible() && !table.GetTitleText().IsEmpty();
  OfficeTable workbook;
  workbook.rows = table.GetRowNum() + hasTitle;
  workbook.columns = table.GetColumnNum();
  // hasTitle counts as 0 or 1 here: with a title, the table's row 0 becomes row 1 of the workbook.
  workbook.cells = CellsOf(table, hasTitle, withSigns);
  if (hasTitle) {
    OfficeCell title;
    title.columns = workbook.columns;
    SetText(title, table.GetTitleText(), 0, withSigns);
    // The title must be the first cell, since WithoutTitle looks for it there.
    workbook.cells.insert(workbook.cells.begin(), title);
  }
  return workbook;
}

void AppendTo(OfficeDocument& document, const TDbSheet& table, bool withSigns) {
  const auto addText = [&](const CString& text, double size, int colour) {
    OfficeText& paragraph = document.emplace_back().paragraph;
    SetText(paragraph, text, colour, withSigns);
    paragraph.size = size;
  };
  const TSheetTitle& title = table.GetTitle();
  if (title.IsVisible())
    addText(title.GetCell().GetText(), 15, title.GetCell().GetGridStyle().GetTextColor());
  // Empty paragraphs before and after keep the table apart from its title and from the next table
  // in the document.
  addText(L"", 12, 0);
  // Must not be used after the next addText, which adds a block and may move the existing ones.
  OfficeTable& office = document.emplace_back().table;
  office.rows = table.GetRowNum();
  office.columns = table.GetColumnNum();
  office.cells = CellsOf(table, 0, withSigns);
  // The columns share the width of a page; none is narrower than 12 points.
  const double page = 428, whole = table.GetSheetWidth(kPaper);
  // A column of 50 in a sheet 200 wide gets 428 * 50 / 200 = 107 points. A sheet without width
  // avoids the division and gives its columns 12 each.
  for (int column = 0; column < office.columns; column++)
    office.widths.push_back(
        std::max(whole > 0 ? page * table.GetColumnWidth(column, kPaper) / whole : 0, 12.0));
  addText(L"", 12, 0);
  addText(L"", 12, 0);
}
