// TNewSheet: a new table, plain or from a template.
#include "annotate/frame/coordinates.h"
#include "annotate/frame/dialogs.h"
#include "annotate/frame/entities.h"
#include "annotate/table/commands.h"
#include "annotate/table/new_table_dialog.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/prompts.h"
#include "platform/kernel/services/styles.h"

// Runs the command that puts a new table into the drawing. The dialog yields either a template, to
// which AppendRows adds blank rows, or plain numbers, from which MakePlainTable builds a table;
// title, rotation and location are then set alike on both. These settings outlive the call and
// seed the next dialog, and they are stored on OK even if the corner pick is then cancelled. Until
// it is added to the drawing, the table belongs to a unique_ptr, so an early return frees it.
static NewSheetSettings settings;

// Blank rows like the template's last one follow it.
static void AppendRows(TDbSheet& table, int count, double height) {
  const int last = table.GetRowNum() - 1;
  table.GetRow(last)->SetRowHeightStyle(TSheetRow::kFree);
  table.GetRow(last)->SetHeight(height);
  for (int row = last; row < last + count; row++) {
    table.AddRowAt(row + 1);
    table.CopyRow(row, row + 1);
    // Only the first copy needs emptying, as later rows are copied from it. With last 5 and count
    // 3, row 6 is blanked, and 7 and 8 follow from it.
    for (int column = 0; row == last && column < table.GetColumnNum(); column++)
      table(row + 1, column)->SetText(L"");
  }
}

static std::unique_ptr<TDbSheet> MakePlainTable(const CNewSheetDlg& dialog, AcDbObjectId textStyle) {
  auto table = std::make_unique<TDbSheet>();
  TGridStyle& title = table->GetTitle().GetCell().GetGridStyle();
  title.SetTextStyleId(InitTextStyle(kTextTableTitle));
  title.SetTextColor(g_nGridSheetTextColor);
  table->SetTitleHeight(7, kPaper);
  TGridStyle& style = table->GetGridStyle();
  style.SetOverrideAll(1);
  style.SetTextStyleId(textStyle);
  style.SetTextColor(g_nGridSheetTextColor);

  const NewSheetSettings& sizes = dialog.m_settings;
  const double rowHeight = _wtof(sizes.rowHeight);
  table->SetRowHeight(rowHeight, kPaper);
  // By total width, 200 over 4 columns gives 50 each.
  table->InitSheet(sizes.rows, sizes.columns, rowHeight,
                   sizes.byTotalWidth ? _wtof(sizes.totalWidth) / sizes.columns : _wtof(sizes.columnWidth));
  if (dialog.m_allowGrips) table->m_nRowHeightStyle = TSheetRow::kFree;
  return table;
}

void TNewSheet() {
  CNewSheetDlg dialog(settings, MainFrame());
  {
    const ModuleResources resources;
    if (dialog.DoModal() != IDOK) return;
  }
  std::unique_ptr<TDbSheet> table = std::move(dialog.m_template);
  NewSheetSettings next = dialog.m_settings;
  if (table) {
    // The template's own widths are no sizes for the next plain table.
    next.columns = settings.columns;
    next.columnWidth = settings.columnWidth;
    next.totalWidth = settings.totalWidth;
  }
  settings = next;

  const AcDbObjectId textStyle = InitTextStyle(kTextTable);
  if (textStyle.isNull()) return;
  // For a template, rows is the number of rows to add, not the total.
  if (table)
    AppendRows(*table, settings.rows, _wtof(settings.rowHeight));
  else
    table = MakePlainTable(dialog, textStyle);
  table->SetTitleText(dialog.m_title);
  table->SetRotation(UcsAngleToWcs(0));

  TADSGePoint3d corner;
  if (VekExport::GetPickPoint(nullptr, L"\n左上角点", corner) != RTNORM) return;
  corner = UcsToWcs(corner);
  // Set after the change to world coordinates, since a tilted UCS could bring in a z again.
  corner.z = 0;
  table->SetLocation(corner);
  AddToSpaceOnDefaultLayer(std::move(table));
}
