// TSheetDelRow and TSheetInsertRow: one row after the other.
#include "annotate/table/commands.h"
#include "annotate/table/sheet_jig.h"
#include "platform/kernel/services/guards.h"

// Deletes or inserts one row for each pick until the user leaves the prompt. Both commands loop
// over a row pick, open the table for writing within that pass, and ask again when the point is on
// no row. An inserted row either copies the picked one or takes the merges of a neighbour.
static constexpr wchar_t kHint[] = L"\n本命令也可以通过[表行编辑]实现!";

void TSheetDelRow() {
  const ScopedVariable snaps(L"OSMODE", 0);
  acutPrintf(kHint);
  TSheetEdJig jig;
  while (jig.Pick(TSheetEdJig::kRow, L"\n请点取要删除的表行<退出>") == RTNORM) {
    const ObjectGuard<TDbSheet> table(jig.GetTable(), AcDb::kForWrite);
    const int row = table ? jig.GetRowAtCursor(*table) : -1;
    if (row < 0) continue;
    if (table->GetRowNum() == 1) {
      table->erase();
      continue;
    }
    table->RemoveRow(row);
    table->CalculateRowHeight(0, table->GetRowNum() - 1);
  }
}

// The new row has cells as wide as those of the row before it, or of the one behind at the top.
static void TakeMergesOfNeighbour(TDbSheet& table, int row) {
  const int like = row > 0 ? row - 1 : 1;
  // If the row like has dividers at columns 1 and 2 of three, the calls merge columns 0 to 1, then
  // 2 to 2.
  for (int first = 0, column = 0; column < table.GetColumnNum(); column++) {
    if (!table.HasColumnDivider(like, column)) continue;
    table.MergeCells(row, first, row, column);
    first = column + 1;
  }
}

void TSheetInsertRow() {
  const ScopedVariable snaps(L"OSMODE", 0);
  acutPrintf(kHint);
  TSheetEdJig jig;
  for (bool behind = false, copies = false;;) {
    int keyword = -1;
    const int answer =
        jig.Pick(TSheetEdJig::kRow,
                 behind ? L"\n请点取一表行以(在本行之后)插入新行或 [在本行之前插入(A)/复制当前行(S)]<退出>:"
                        : L"\n请点取一表行以(在本行之前)插入新行或 [在本行之后插入(A)/复制当前行(S)]<退出>:",
                 L"A S", &keyword);
    if (answer != RTNORM && answer != RTKWORD) return;
    if (keyword == 0) {
      behind = !behind;
      continue;
    }
    // Stays on once chosen, and the same pass goes on to insert.
    copies = copies || keyword == 1;
    const ObjectGuard<TDbSheet> table(jig.GetTable(), AcDb::kForWrite);
    const int picked = table ? jig.GetRowAtCursor(*table) : -1;
    if (picked < 0) continue;
    const int row = picked + behind;
    table->AddRowAt(row);
    // Inserting before row 3 moves that row to 4, so it is copied from there; behind it, the
    // source is still 3.
    if (copies)
      table->CopyRow(behind ? picked : picked + 1, row);
    else
      TakeMergesOfNeighbour(*table, row);
  }
}
