// TCellMerge, TDelMerge, TCopyAndPlus and TClearCells: cells become one, come apart, are filled and emptied.
#include "annotate/table/commands.h"
#include "annotate/table/sheet_jig.h"
#include "platform/kernel/services/guards.h"

// Four commands that change cells picked on screen. Each runs with OSMODE at 0, lets a TSheetEdJig
// find the table and the points, and opens that table for write through an ObjectGuard that is
// tested before use. Merging and clearing work on the CellRange between two picks, copying on an
// ordered run of cells, and unmerging on the one cell under the point.
void TCellMerge() {
  const ScopedVariable snaps(L"OSMODE", 0);
  TSheetEdJig jig;
  if (!jig.PickCells(L"\n点取第一个角点: ", L"\n点取另一个角点: ")) return;
  const ObjectGuard<TDbSheet> table(jig.GetTable(), AcDb::kForWrite);
  if (!table) return;
  const CellRange cells = jig.GetCellRange(*table);
  if (cells.IsEmpty()) return;
  table->MergeCells(cells.firstRow, cells.firstColumn, cells.lastRow, cells.lastColumn);
  table->CalculateRowHeight(cells.firstRow, cells.lastRow);
}

void TDelMerge() {
  const ScopedVariable snaps(L"OSMODE", 0);
  acutPrintf(L"\n本命令也可以通过[单元编辑]实现!");
  TSheetEdJig jig;
  if (jig.PickFirstPoint(L"\n点取已经合并的单元格<退出>: ") != RTNORM) return;
  const ObjectGuard<TDbSheet> table(jig.GetTable(), AcDb::kForWrite);
  int row = 0, column = 0;
  // A table that did not open and a hit test without a cell both end as null here, so one check
  // covers both.
  const TGridCell* const cell = table ? table->HitTestOnCell(jig.GetFirstPoint(), row, column) : nullptr;
  if (!cell) return;
  if (cell->IsRange())
    ExplodeMergedCell(*table, row, column);
  else
    acutPrintf(L"\n该单元格不是合并单元格, 无法撤销合并!");
}

void TCopyAndPlus() {
  const ScopedVariable snaps(L"OSMODE", 0);
  TSheetEdJig jig;
  if (!jig.PickCells(L"\n点取第一个单元格<退出>: ", L"\n点取最后一个单元格<退出>: ", TSheetEdJig::kRun))
    return;
  const ObjectGuard<TDbSheet> table(jig.GetTable(), AcDb::kForWrite);
  if (!table) return;
  const std::vector<CellPlace> run = RunOfCells(*table, jig.GetFirstPoint(), jig.GetPickPoint());
  CString text = run.empty() ? CString() : (*table)(run[0].row, run[0].column)->GetText();
  if (text.IsEmpty()) return;
  // The first cell is the seed and keeps its text. Each later text is made from the one before it,
  // so the steps add up along the run.
  for (size_t i = 1; i < run.size(); i++) {
    text = NextTextOfRun(text);
    WriteCell(*table, run[i].row, run[i].column, text);
  }
}

// A merged cell is emptied with all that it covers; one that sticks out of the range stays as it is.
static void ClearCells(TDbSheet& table, const CellRange& range) {
  table.assertWriteEnabled();
  for (const CellRange& cell : SingleCells(table, range)) {
    // With a range of rows 0 to 2, a cell over rows 2 to 3 has lastRow 3 and is skipped.
    if (cell.lastRow > range.lastRow || cell.lastColumn > range.lastColumn) continue;
    for (int row = cell.firstRow; row <= cell.lastRow; row++)
      for (int column = cell.firstColumn; column <= cell.lastColumn; column++)
        table(row, column)->SetText(L"");
  }
}

void TClearCells() {
  const ScopedVariable snaps(L"OSMODE", 0);
  TSheetEdJig jig;
  while (jig.PickCells(L"\n请点取第一个需清空内容的单元格<退出>: ",
                       L"\n请点取最后一个需清空内容的单元格<退出>: ")) {
    // The guard ends with each pass, before the next pick starts.
    const ObjectGuard<TDbSheet> table(jig.GetTable(), AcDb::kForWrite);
    if (table) ClearCells(*table, jig.GetCellRange(*table));
  }
}
