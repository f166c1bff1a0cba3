// TCellEdit: the text and look of a cell, the looks of several, and merged cells taken apart.
#include "annotate/frame/dialogs.h"
#include "annotate/table/cell_block.h"
#include "annotate/table/cell_dialog.h"
#include "annotate/table/commands.h"
#include "annotate/table/sheet_jig.h"
#include "platform/kernel/services/guards.h"
#include "platform/kernel/services/picks.h"

namespace {

// Edits cells in three ways between which the user switches by keyword: text and look of one cell,
// looks of several, and taking a merged cell apart. TCellEdit loops over the action letters S, M
// and X; PickOne or PickSeveral asks, does the work and returns the letter to go on with, or 0 to
// end. While a dialog is shown the table is open only for reading, and it is upgraded to writing
// after OK.
void EditCellAtPoint(AcDbObjectId id, const TADSGePoint3d& point) {
  const ObjectGuard<TDbSheet> table(id, AcDb::kForRead);
  int row = 0, column = 0;
  if (!table || !table->HitTestOnCell(point, row, column)) return;
  const ModuleResources resources;
  TCellBlockInsert block;
  if (block.ParserDesc(table->ShownCell(row, column).GetText())) {
    if (EditCellBlock(block) && table->upgradeOpen() == Acad::eOk)
      WriteCell(*table, row, column, block.OutputDesc());
    return;
  }
  CCellDialog dialog(MainFrame());
  dialog.LoadFromCell(*table, row, column);
  if (dialog.DoModal() != IDOK || table->upgradeOpen() != Acad::eOk) return;
  dialog.SaveToCell(*table, row, column);
  table->MakeRoomForText(row, column);
}

void EditCellRangeProperties(const TSheetEdJig& jig) {
  const ObjectGuard<TDbSheet> table(jig.GetTable(), AcDb::kForRead);
  // Empty as well when the table cannot be opened, so one test covers both cases.
  const CellRange range = table ? jig.GetCellRange(*table) : CellRange();
  if (range.IsEmpty()) return;
  const ModuleResources resources;
  CCellPropDlg dialog(MainFrame());
  dialog.LoadFromCell(*table, range.firstRow, range.firstColumn);
  // Listed once, so that the cells whose looks are combined for the dialog are the same ones that
  // get the result.
  const auto cells = SingleCells(*table, range);
  for (const CellRange& cell : cells) dialog.ShareWithCell(*table, cell.firstRow, cell.firstColumn);
  if (dialog.DoModal() != IDOK || table->upgradeOpen() != Acad::eOk) return;
  for (const CellRange& cell : cells) dialog.SaveToCell(*table, cell.firstRow, cell.firstColumn);
  // A new look can need other heights, so the rows of the range are measured again after all cells
  // are saved.
  table->CalculateRowHeight(range.firstRow, range.lastRow);
}

void ExplodeCellAtCursor(const TSheetEdJig& jig) {
  const ObjectGuard<TDbSheet> table(jig.GetTable(), AcDb::kForWrite);
  int row = 0, column = 0;
  const TGridCell* const cell = table ? table->HitTestOnCell(jig.GetPickPoint(), row, column) : nullptr;
  if (!cell) return;
  if (cell->IsRange())
    ExplodeMergedCell(*table, row, column);
  else
    acutPrintf(L"\n该单元格不是合并单元格, 无法分解!");
}

// Each asks once. The next action: itself, that of a keyword, or 0 when the user is done.
wchar_t PickOne(TSheetEdJig& jig, wchar_t action) {
  const bool edits = action == L'S';
  int keyword = 0;
  const int answer = jig.Pick(TSheetEdJig::kCell,
                              edits ? L"\n请点取一单元格进行编辑或 [多格属性(M)/单元分解(X)]<退出>:"
                                    : L"\n请点要分解的单元格或 [单格编辑(S)/多格属性(M)]<退出>:",
                              edits ? L"M X" : L"S M", &keyword);
  // The letters must stand in the order of the keywords passed to Pick: while editing single
  // cells, keyword 1 is X.
  if (answer == RTKWORD) return (edits ? L"MX" : L"SM")[keyword];
  if (answer != RTNORM) return 0;
  if (edits)
    EditCellAtPoint(jig.GetTable(), jig.GetPickPoint());
  else
    ExplodeCellAtCursor(jig);
  return action;
}

wchar_t PickSeveral(TSheetEdJig& jig) {
  const int answer =
      jig.PickFirstPoint(L"\n请点取确定多格的第一点以编辑属性或 [单格编辑(S)/单元分解(X)]<退出>:", L"S X");
  if (answer == RTKWORD) return TypedLetter();
  if (answer != RTNORM) return 0;
  // A first point outside any table asks again and does not end the command.
  if (jig.GetTable().isNull()) {
    acutPrintf(L"\n请正确点取!");
    return L'M';
  }
  if (jig.Pick(TSheetEdJig::kCells, L"\n请点取确定多格的第二点以编辑属性<退出>:") != RTNORM) return 0;
  EditCellRangeProperties(jig);
  return L'M';
}

}  // namespace

void TCellEdit() {
  const ScopedVariable snaps(L"OSMODE", 0);
  TSheetEdJig jig;
  // S and X share PickOne, which tells them apart by the letter; 0 ends the loop.
  for (wchar_t action = L'S'; action;) action = action == L'M' ? PickSeveral(jig) : PickOne(jig, action);
}
