// TSplitCell: one cell becomes several.
#include <algorithm>

#include "annotate/frame/dialogs.h"
#include "annotate/table/commands.h"
#include "annotate/table/sheet_jig.h"
#include "annotate/table/split_cell_dialog.h"
#include "platform/kernel/services/guards.h"

namespace {

// Merged cells as they lie, by their first and last row and column.
std::vector<CellRange> Layout(const TDbSheet& table) {
  return SingleCells(table, {0, 0, table.GetRowNum() - 1, table.GetColumnNum() - 1});
}

void Merge(TDbSheet& table, const CellRange& cell) {
  if (cell.firstRow != cell.lastRow || cell.firstColumn != cell.lastColumn)
    table.MergeCells(cell.firstRow, cell.firstColumn, cell.lastRow, cell.lastColumn);
}

// Cuts a column through the whole table. Every cell that was cut goes on over both halves.
void CutColumn(TDbSheet& table, int column, double left) {
  const std::vector<CellRange> cells = Layout(table);
  const TSheetColumn whole = *table.GetColumn(column);
  table.AddColumnAt(column + 1);
  TSheetColumn half = whole;
  half.SetWidth(left);
  table.SetColumnAt(column, half);
  half.SetWidth(whole.GetWidth() - left);
  table.SetColumnAt(column + 1, half);
  for (CellRange cell : cells)
    if (cell.lastColumn == column) {
      cell.lastColumn++;
      Merge(table, cell);
    }
}

// The same for a row, which becomes several of one height.
void CutRow(TDbSheet& table, int row, int parts) {
  const std::vector<CellRange> cells = Layout(table);
  TSheetRow part = *table.GetRow(row);
  part.SetHeight(table.GetRowHeight(row, kPaper) / parts);
  // Rows that follow the table's fixed height would not get lower.
  if (part.GetRowHeightStyle() == TSheetRow::kInherit && table.m_nRowHeightStyle == TSheetRow::kFixed)
    part.SetRowHeightStyle(TSheetRow::kFixed);
  for (int i = 1; i < parts; i++) table.AddRowAt(row + i);
  for (int i = 0; i < parts; i++) table.SetRowAt(row + i, part);
  for (CellRange cell : cells)
    if (cell.lastRow == row) {
      cell.lastRow += parts - 1;
      Merge(table, cell);
    }
}

// Makes sure that the cell's columns have edges where its parts end. Those nearer than a millimetre to one
// that is there take it. Returns the first column of each part, and the column behind the last.
std::vector<int> CutColumns(TDbSheet& table, const CellRange& cell, int parts) {
  constexpr double kNear = 1;
  const double width = table.GetColumnsWidth(cell.firstColumn, cell.lastColumn, kPaper);
  int last = cell.lastColumn;
  std::vector<int> edges{cell.firstColumn};
  for (int part = 1; part < parts; part++) {
    const double at = width * part / parts;
    int column = edges.back();
    double edge = column > cell.firstColumn ? table.GetColumnsWidth(cell.firstColumn, column - 1, kPaper) : 0;
    double next = edge + table.GetColumnWidth(column, kPaper);
    while (next < at - kNear && column < last) {
      edge = next;
      next += table.GetColumnWidth(++column, kPaper);
    }
    if (next > at + kNear || column == last) {
      CutColumn(table, column, at - edge);
      last++;
    }
    edges.push_back(column + 1);
  }
  edges.push_back(last + 1);
  return edges;
}

void SplitCell(TDbSheet& table, const CellRange& cell, int rows, int columns) {
  table.assertWriteEnabled();
  for (int row = cell.firstRow; row <= cell.lastRow; row++)  // what it covers would show in the parts
    for (int column = cell.firstColumn; column <= cell.lastColumn; column++)
      if (row != cell.firstRow || column != cell.firstColumn) table(row, column)->SetText(L"");
  const bool isMerged = cell.lastRow > cell.firstRow;
  if (!isMerged && rows > 1) CutRow(table, cell.firstRow, rows);
  const int height = isMerged ? (cell.lastRow - cell.firstRow + 1) / rows : 1;
  const std::vector<int> edges = CutColumns(table, cell, columns);
  if (table(cell.firstRow, cell.firstColumn)->IsRange()) table.ExplodeCell(cell.firstRow, cell.firstColumn);
  for (int part = 0; part < rows; part++) {
    const int row = cell.firstRow + part * height;
    for (size_t i = 0; i + 1 < edges.size(); i++)
      Merge(table, {row, edges[i], row + height - 1, edges[i + 1] - 1});
  }
  for (int row = cell.firstRow; row < cell.firstRow + rows * height; row++)
    if (table.GetRowHeightStyle(row) == TSheetRow::kAutomatic) table.CalculateRowHeight(row);
}

}  // namespace

void TSplitCell() {
  const ScopedVariable snaps(L"OSMODE", 0);
  TSheetEdJig jig;
  if (jig.Pick(TSheetEdJig::kCell, L"\n请点取需要拆分的单元格<退出>") != RTNORM) return;
  const ObjectGuard<TDbSheet> table(jig.GetTable(), AcDb::kForRead);
  const CellRange cell = table ? CellsBetween(*table, jig.GetPickPoint(), jig.GetPickPoint()) : CellRange();
  if (cell.IsEmpty()) return;
  const ModuleResources resources;
  CSplitCellDlg dialog(cell.lastRow - cell.firstRow + 1, MainFrame());
  if (dialog.DoModal() != IDOK || table->upgradeOpen() != Acad::eOk) return;
  if (dialog.m_rows > 1 || dialog.m_columns > 1) SplitCell(*table, cell, dialog.m_rows, dialog.m_columns);
}
