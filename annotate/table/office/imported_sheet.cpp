// Makes tables of the drawing from copied ones.
#include "annotate/table/office/imported_sheet.h"

#include <algorithm>
#include <numeric>

#include "annotate/frame/coordinates.h"
#include "annotate/table/office/office_sheet.h"
#include "platform/kernel/entities/text/text_codes.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/scale.h"
#include "platform/kernel/services/styles.h"
#include "platform/windows/painting/device_context.h"
#include "platform/windows/painting/drawing_tools.h"

// Turns a copied office table into a new sheet, or writes it over an existing one.
// MakeImportedSheet and UpdateSheet share Fill, which merges cells before it sets their texts.
// Widths that are not fixed come from NeededWidths, which first breaks texts as the office program
// did and then measures them in the drawing's own text style. Row heights are calculated after the
// texts are in. UpdateSheet indexes the sheet by the rows and columns of the copy without checking
// them, so the caller must compare the sizes first, after WithoutTitle has dropped a copied title
// row.
static constexpr double kTextHeight = 3.5, kRowHeight = 7, kColumnWidth = 40, kLeastWidth = 7;  // ps

// Expects single \n breaks, as WrapImportedText produces them; a text that already had \r\n would
// end up with \r\r\n.
static CString WithLineEnds(CString text) {
  text.Replace(L"\n", L"\r\n");
  return text;
}

// Fills lines character by character, not word by word: with room for three letters, "abcde"
// becomes "abc\nde". The text also comes back unchanged if no device context or font can be made.
CString WrapImportedText(const OfficeText& text, double width) {
  constexpr double kPointsPerInch = 72;
  CDC screen;
  CFont font;
  if (width <= 0 || !screen.CreateCompatibleDC(nullptr) ||
      !font.CreatePointFont(static_cast<int>(text.size * 10), text.font, &screen))
    return text.text;
  screen.SelectObject(&font);
  // Points become pixels of the screen, the unit of GetTextExtent: at 96 dots per inch, 72 points
  // are 96 pixels.
  const double room = width * screen.GetDeviceCaps(LOGPIXELSX) / kPointsPerInch;
  // Characters that belong to a code are copied to the result but never join the measured line, so
  // formatting does not cause earlier breaks.
  const std::vector<int> codes = CodePlaces(text.text);
  CString wrapped, line;
  for (int i = 0; i < text.text.GetLength(); i++) {
    const wchar_t character = text.text[i];
    const CString longer = line + CString(character);
    if (character == L'\n') {
      line.Empty();
    } else if (codes[i] >= 0) {
      // takes no room
    } else if (line.IsEmpty() || screen.GetTextExtent(longer).cx <= room) {
      // An empty line takes its first character even if that is too wide. A very narrow cell thus
      // gets one character per line and no empty lines.
      line = longer;
    } else {
      wrapped += L'\n';
      line = CString(character);
    }
    wrapped += character;
  }
  return wrapped;
}

double MeasureImportedText(const CString& text) {
  // Works on a copy, since Trim changes the string it is called on. Blank texts ask for no room
  // and so never widen a column.
  if (CString(text).Trim().IsEmpty()) return 0;
  TDbMText paragraph;
  paragraph.SetPScale(DocGetPScale());
  paragraph.SetStyleId(InitTextStyle(kTextTable));
  paragraph.SetHeight(kTextHeight, kPaper);
  const auto widthOf = [&](const wchar_t* shown) {
    paragraph.SetText(shown);
    // Dividing by the drawing scale brings the drawn width back to paper size, the unit of the
    // column widths.
    return paragraph.GetShowWidth() / DocGetPScale();
  };
  constexpr double kMargins = 1.8;  // characters
  // With a text 20 wide and a 国 of 3, the cell needs 20 + 1.8 * 3 = 25.4.
  return widthOf(text) + kMargins * widthOf(L"国");
}

// What the columns need. Cells over several columns widen their last one.
static std::vector<double> NeededWidths(const OfficeTable& copied) {
  // Cells of one column are settled first, each column taking its widest. Cells over several
  // columns wait in wide, because what they lack is known only when their columns have a width.
  std::vector<double> needed(copied.columns);
  std::vector<std::pair<const OfficeCell*, double>> wide;
  for (const OfficeCell& cell : copied.cells) {
    // Both ends are clamped to the widths that the copy has. If it has none, the sum is 0 and
    // WrapImportedText leaves the text unbroken.
    const auto first = copied.widths.begin() + std::min<size_t>(cell.column, copied.widths.size()),
               last =
                   copied.widths.begin() + std::min<size_t>(cell.column + cell.columns, copied.widths.size());
    const double width = MeasureImportedText(WrapImportedText(cell, std::accumulate(first, last, 0.0)));
    if (cell.columns > 1)
      wide.emplace_back(&cell, width);
    else
      needed[cell.column] = std::max(needed[cell.column], width);
  }
  // The least width is applied before the spans are summed, so they count on the room that narrow
  // columns really get.
  for (double& width : needed) width = std::max(width, kLeastWidth);
  // Shorter spans from the same column go first, so longer ones profit from what they added. With
  // three columns of 10, a span of two needing 30 makes the second column 20; a span of three
  // needing 40 then lacks nothing. The other way round, the columns would total 50 instead of 40.
  std::stable_sort(wide.begin(), wide.end(), [](const auto& a, const auto& b) {
    return std::pair(a.first->column, a.first->columns) < std::pair(b.first->column, b.first->columns);
  });
  for (const auto& [cell, width] : wide) {
    const auto first = needed.begin() + cell->column, end = first + cell->columns;
    const double missing = width - std::accumulate(first, end, 0.0);
    if (missing > 0) end[-1] += missing;
  }
  return needed;
}

static void FillCell(TDbSheet& table, const OfficeCell& cell, bool isOfText) {
  // Indexed by the alignment and vertical values of the cell, so the order here must follow those
  // enumerations.
  constexpr int kHorModes[] = {0, 1, 2}, kVerModes[] = {2, 3, 1};
  TGridCell& target = *table(cell.row, cell.column);
  TGridStyle& style = target.GetGridStyle();
  style.SetFlagBit(TGridStyle::kHorMode);
  style.SetHorMode(kHorModes[cell.alignment]);
  style.SetFlagBit(TGridStyle::kVerMode);
  style.SetVerMode(kVerModes[isOfText ? OfficeCell::kMiddle : cell.vertical]);
  // An empty text leaves blocks, which documents cannot hold.
  if (!cell.text.IsEmpty() || !(isOfText || target.IsBlock())) target.SetText(WithLineEnds(cell.text));
}

// Texts may run over cells that are empty only in the copy.
static bool CoversBlock(const TDbSheet& table, const OfficeCell& cell) {
  if (cell.text.IsEmpty()) return false;  // the merged cell shows it
  // Looks at all cells of the area but the first, whose content stays visible after a merge; a
  // block in one of the others would be hidden by it.
  for (int row = cell.row; row < cell.row + cell.rows; row++)
    for (int column = cell.column; column < cell.column + cell.columns; column++)
      if ((row > cell.row || column > cell.column) && table(row, column)->IsBlock()) return true;
  return false;
}

static void Fill(TDbSheet& table, const OfficeTable& copied) {
  for (const OfficeCell& cell : copied.cells) {
    // An area that is merged already is left as it is. That matters for text documents, whose
    // target keeps its merged cells; for spreadsheets UpdateSheet has split them before.
    if (cell.rows * cell.columns > 1 && !table(cell.row, cell.column)->IsRange() && !CoversBlock(table, cell))
      table.MergeCells(cell.row, cell.column, cell.row + cell.rows - 1, cell.column + cell.columns - 1);
    FillCell(table, cell, copied.isOfText);
  }
}

std::unique_ptr<TDbSheet> MakeImportedSheet(const OfficeTable& copied, const ImportSettings& settings) {
  const AcDbObjectId textStyle = InitTextStyle(kTextTable);
  if (textStyle.isNull()) return nullptr;
  auto table = std::make_unique<TDbSheet>();
  table->SetPScale(DocGetPScale());
  table->SetRotation(UcsAngleToWcs(0));
  table->SetTitleHeight(kRowHeight, kPaper);
  // The title is hidden but still gets its style here, ready for when it is shown.
  table->GetTitle().SetVisible(0);
  TGridStyle& title = table->GetTitle().GetCell().GetGridStyle();
  title.SetTextStyleId(InitTextStyle(kTextTableTitle));
  title.SetTextColor(g_nGridSheetTextColor);
  TGridStyle& style = table->GetGridStyle();
  style.SetOverrideAll(1);
  style.SetTextHeight(kTextHeight);
  style.SetTextStyleId(textStyle);
  style.SetTextColor(g_nGridSheetTextColor);
  // Gives the sheet its cells, so it must precede Fill; the column width passed here is only
  // provisional and is replaced below.
  table->InitSheet(copied.rows, copied.columns, kRowHeight, kColumnWidth);
  Fill(*table, copied);

  const std::vector<double> widths = settings.IfColumnWidthFix
                                         ? std::vector<double>(copied.columns, settings.ColumnWidth)
                                         : NeededWidths(copied);
  for (int column = 0; column < copied.columns; column++) table->GetColumn(column)->SetWidth(widths[column]);
  table->m_nRowHeightStyle = settings.IfRowHeightFix ? TSheetRow::kFixed : TSheetRow::kAutomatic;
  if (settings.IfRowHeightFix) table->SetRowHeight(settings.RowHeight, kPaper);
  table->DescInheritRowDivider(true);
  // Comes after texts, widths and the row height style, all of which are set by now.
  table->CalculateRowHeight(0, copied.rows - 1);
  return table;
}

OfficeTable WithoutTitle(OfficeTable copied, const TDbSheet& table) {
  // The sheet is converted as if for export, so the copied first row is compared with the very
  // title text that a workbook would show.
  const OfficeTable workbook = WorkbookOf(table);
  CString title = workbook.cells[0].text, first = WithLineEnds(copied.cells[0].text);
  for (CString* const text : {&title, &first}) text->Remove(L' ');  // copies lack some
  // Equal row counts mean that the workbook got no title row, hence there is none to remove. Both
  // tables need at least one cell, since their first ones were read above.
  if (workbook.rows == table.GetRowNum() || copied.cells[0].columns != copied.columns || first != title)
    return copied;
  copied.cells.erase(copied.cells.begin());
  // The remaining cells move up to close the gap: a copy of 6 rows becomes one of 5, and its row 1
  // becomes row 0.
  for (OfficeCell& cell : copied.cells) cell.row--;
  copied.rows--;
  return copied;
}

bool MatchSheetLayout(const TDbSheet& table, const OfficeTable& copied) {
  // The sizes are compared first, so the cell lookups below stay inside the table.
  return table.GetRowNum() == copied.rows && table.GetColumnNum() == copied.columns &&
         std::all_of(copied.cells.begin(), copied.cells.end(), [&](const OfficeCell& cell) {
           const TGridRange* const range = table(cell.row, cell.column)->GetRange();
           // A cell outside a merged area matches only a copied cell of one row and one column.
           if (!range) return cell.rows * cell.columns == 1;
           return range->GetCoord(TGridRange::kRow) == cell.row &&
                  range->GetCoord(TGridRange::kColumn) == cell.column &&
                  range->Count(TGridRange::kRow) == cell.rows &&
                  range->Count(TGridRange::kColumn) == cell.columns;
         });
}

void UpdateSheet(TDbSheet& table, const OfficeTable& copied) {
  table.assertWriteEnabled();
  // Taken before anything changes; the last loop compares texts and sizes with it.
  const std::unique_ptr<TDbSheet> before(static_cast<TDbSheet*>(table.clone()));
  // For a text document the condition fails at once and the whole clearing is skipped.
  for (int row = 0; !copied.isOfText && row < copied.rows; row++)
    for (int column = 0; column < copied.columns; column++) {
      // Split first, because Fill does not merge a cell that still belongs to a range. Blocks
      // stay, as a spreadsheet copy cannot bring them back.
      if (table(row, column)->IsRange()) table.ExplodeCell(row, column);
      if (!table(row, column)->IsBlock()) table(row, column)->SetText(L"");
    }
  Fill(table, copied);
  table.CalculateRowHeight(0, copied.rows - 1);
  for (const OfficeCell& cell : copied.cells) {
    const int row = cell.row, column = cell.column;
    // Both sizes are paper sizes. A cell whose text changed, or which is now narrower or lower
    // than before, goes to GrowFreeRow; the others are left alone.
    const TADSGePoint3d size = table.GetCellSize(row, column, kPaper),
                        was = before->GetCellSize(row, column, kPaper);
    if (table(row, column)->GetText() != before->ShownCell(row, column).GetText() || size.x < was.x ||
        size.y < was.y)
      table.GrowFreeRow(row, column);
  }
}
