// TSplitSheet and TMergeSheet: a table is cut into several, and several become one.
#include <set>

#include "annotate/frame/coordinates.h"
#include "annotate/frame/dialogs.h"
#include "annotate/frame/entities.h"
#include "annotate/table/commands.h"
#include "annotate/table/pieces.h"
#include "annotate/table/sheet_jig.h"
#include "annotate/table/split_dialog.h"
#include "platform/host/editor/commands.h"
#include "platform/kernel/services/adding.h"
#include "platform/kernel/services/guards.h"
#include "platform/kernel/services/picks.h"
#include "platform/kernel/services/prompts.h"
#include "platform/kernel/services/wide_text.h"

// Cuts a table at fixed intervals or at picked lines, and joins further tables to a first one.
// Both commands share these settings: the header rows chosen for splitting also tell CommonHead
// what may be a repeated head when merging. They and the merge direction last from one command to
// the next. Manual splitting edits the table before the drag, so SplitAt keeps a copy to restore
// it from.
static SplitSettings settings;
static bool mergesByRows = true;

// Adds the piece to the block that owns the table, be it model space or a layout, and hands over
// ownership.
static AcDbObjectId AddBeside(const TDbSheet& table, std::unique_ptr<TDbSheet> piece) {
  return AddToBlock(table.ownerId(), std::move(piece));
}

static void SplitAutomatically() {
  TEntitySet entity;
  if (SelectEntity(L"\n选择表格:", entity, TRBList(0, L"VEK_SHEET")) != RTNORM || IsLockedForEdits(entity))
    return;
  const ObjectGuard<TDbSheet> table(entity, AcDb::kForWrite);
  if (!table) return;
  // The table itself shrinks to the first piece; the returned ones are the rest. Six rows with one
  // header row and a count of 2 become pieces of 3, 3 and 2 rows, as the head is not counted.
  auto pieces = settings.byColumns
                    ? CutByColumns(*table, settings.count, settings.withTitle)
                    : CutByRows(*table, settings.headerRows, settings.count, settings.withTitle);
  for (auto& piece : pieces) AddBeside(*table, std::move(piece));
}

// The second part is dragged to its place. Without one the table is whole again.
static void SplitAt(AcDbObjectId id, int line) {
  std::unique_ptr<TDbSheet> whole;
  TPickEntSet part;
  TADSGePoint3d corner;
  {
    // This scope closes the table before the drag starts and before it is opened again below.
    const ObjectGuard<TDbSheet> table(id, AcDb::kForWrite);
    if (!table) return;
    whole.reset(static_cast<TDbSheet*>(table->clone()));
    // Copied before the rows or columns are removed, while the table still has them.
    auto rest = settings.byColumns ? CopyFromColumn(*table, line, settings.withTitle)
                                   : CopyFromRow(*table, settings.headerRows, line, settings.withTitle);
    corner = WcsToUcs(rest->GetLocation());
    // line is zero-based and starts the second part: at 2 of six rows, rows 2 to 5 go and two
    // stay.
    if (settings.byColumns)
      table->RemoveColumns(line, table->GetColumnNum() - 1);
    else
      table->RemoveRows(line, table->GetRowNum() - 1);
    part.Add(AddBeside(*table, std::move(rest)));
  }
  if (VekExport::DragMovePickSet(part, corner, L"\n请点取插入位置<返回>: ", nullptr, false) == RTNORM) return;
  part.Delete();
  const ObjectGuard<TDbSheet> table(id, AcDb::kForWrite);
  // Copying the fields back leaves the table the same object, with its id.
  if (table) CopyObjectFields(whole.get(), table.Get());
}

static void SplitByPicks() {
  TSheetEdJig jig;
  const auto pick = [&] {
    return settings.byColumns ? jig.Pick(TSheetEdJig::kColumn, L"\n请点取要拆分的起始列<退出>:")
                              : jig.Pick(TSheetEdJig::kRow, L"\n请点取要拆分的起始行<退出>:");
  };
  while (pick() == RTNORM) {
    int line = -1;
    if (const ObjectGuard<TDbSheet> table(jig.GetTable(), AcDb::kForRead); table)
      line = settings.byColumns ? jig.GetColumnAtCursor(*table) : jig.GetRowAtCursor(*table);
    if (line < 0) return;
    if (line > 0) SplitAt(jig.GetTable(), line);
  }
}

void TSplitSheet() {
  {
    const ModuleResources resources;
    CSplitSheet dialog(settings, MainFrame());
    if (dialog.DoModal() != IDOK) return;
    settings = dialog.m_settings;
  }
  // With object snaps on, a pick could jump to a corner and so to a neighbouring cell.
  const ScopedVariable snaps(L"OSMODE", 0);
  if (settings.automatic)
    SplitAutomatically();
  else
    SplitByPicks();
}

static const wchar_t kNoTable[] = L"\n选择的实体不是表格实体，请重新选择！";

// The first table; null: the user gave up.
static AcDbObjectId PickFirstTable() {
  for (;;) {
    ads_name name;
    TADSGePoint3d point;
    // Keywords hold for one input call, hence inside the loop.
    acedInitGet(0, L"C");
    const int answer = acedEntSel(
        mergesByRows ? L"\n选择第一个表格或 [列合并(C)]<退出>:" : L"\n选择第一个表格或 [行合并(C)]<退出>:",
        name, point);
    if (answer == RTKWORD) {
      mergesByRows = !mergesByRows;
      continue;
    }
    if (answer != RTNORM) return {};
    const TEntitySet entity(name);
    if (IsLockedForEdits(entity)) continue;
    if (TDbSheet::cast(LiveObject(entity))) return entity;
    acutPrintf(kNoTable);
  }
}

// A list that was split has its head on each piece. How many rows of it both tables begin with: as many as
// pieces got last, and under a title the row that names the columns. A row with numbers is none.
static int CommonHead(const TDbSheet& table, const TDbSheet& next) {
  // One row fewer than the shorter table has, so removing the head cannot empty the second table.
  const int columns = next.GetColumnNum(), rows = std::min(table.GetRowNum(), next.GetRowNum()) - 1;
  if (table.GetColumnNum() != columns || settings.headerRows < 1) return 0;
  std::set<int> named;
  const auto hasNames = [&] { return named.size() > 1; };  // a title is one text
  int head = 0;
  // With headerRows 1, a title row gives head 1 but names one column. The next row names a second,
  // head becomes 2, and the third is not compared.
  for (int row = 0; row < rows && (row < settings.headerRows || !hasNames()); row++) {
    for (int column = 0; column < columns; column++) {
      const CString text = next(row, column)->GetText();
      if (text != table(row, column)->GetText() || IsDecimalNumber(text)) return head;
      if (!text.IsEmpty()) named.insert(column);
    }
    if (hasNames() || (row < settings.headerRows && !named.empty())) head = row + 1;
  }
  return head;
}

void TMergeSheet() {
  const AcDbObjectId first = PickFirstTable();
  ads_name name;
  TADSGePoint3d point;
  while (!first.isNull() && acedEntSel(L"\n选择下一个表格<退出>:", name, point) == RTNORM) {
    const TEntitySet next(name);
    if (IsLockedForEdits(next)) continue;
    const ObjectGuard<TDbSheet> other(next, AcDb::kForWrite);
    // The first table is refused here, before it would be opened for writing a second time.
    if (!other || next == first) {
      acutPrintf(kNoTable);
      continue;
    }
    const ObjectGuard<TDbSheet> table(first, AcDb::kForWrite);
    if (!table) continue;
    if (const int head = mergesByRows ? CommonHead(*table, *other) : 0) {
      other->RemoveRows(0, head - 1);
      acutPrintf(L"\n已省去重复的表头。");
    }
    table->Merge(*other, mergesByRows);
    other->erase();
  }
}
