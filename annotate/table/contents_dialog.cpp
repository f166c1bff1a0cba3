// The grid, its dialog, and TSheetEdit.
#include "annotate/table/contents_dialog.h"

#include <algorithm>
#include <cmath>

#include "annotate/frame/dialogs.h"
#include "annotate/frame/entities.h"
#include "annotate/table/commands.h"
#include "platform/host/editor/commands.h"
#include "platform/kernel/entities/table/cell_block.h"
#include "platform/kernel/services/picks.h"
#include "platform/windows/window/window_place.h"

// Edits all texts of a table in a grid and keeps the two in the same shape. Before the grid gains
// or loses rows or columns, a hook saves the typed texts, changes the table likewise and sets
// tableChanged_; OnDataChanged then shows the table's texts again. Otherwise typed texts reach the
// table on OK. EditSheetContents runs all this on a copy, so that cancelling leaves the drawing as
// it was. The grid's column menu adds copying, cutting and pasting, with clips_ holding the texts
// in between.
static constexpr int kCopyColumns = 13, kCutColumns = 14, kPasteColumns = 15;  // commands of the menu
static constexpr int kPlace = 1059;                                            // where the grid stands

IMPLEMENT_DYNAMIC(TSheetGrid, WDGrid)
IMPLEMENT_DYNAMIC(CGridSheetDlg, LumCAcUiDialog)

void TSheetGrid::LoadFromSheet(TDbSheet* table) {
  // Only the pointer is kept, so the table must outlive the grid's use of it.
  table_ = table;
  Clear();
  DeleteAllCols();
  // Three units of the grid for one on paper: a column of 20.5 becomes round(61.5) = 62 wide.
  for (int column = 0; column < table->GetColumnNum(); column++)
    AppendCol(L"", static_cast<int>(std::round(3 * table->GetColumnWidth(column, kPaper))));
  SetRowNum(table->GetRowNum());
  ShowTexts();
}

void TSheetGrid::ShowTexts() {
  // Visits only the cells that both the grid and the table have, as SaveToSheet does.
  for (int row = 0; row < std::min(GetRowNum(), table_->GetRowNum()); row++)
    for (int column = 0; column < std::min(GetColNum(), table_->GetColumnNum()); column++)
      GetRow(row)[column].SetText(
          table_->IsCovered(row, column) ? L"" : (*table_)(row, column)->GetText().GetString());
  Invalidate();
}

void TSheetGrid::SaveToSheet() {
  table_->assertWriteEnabled();
  for (int row = 0; row < std::min(GetRowNum(), table_->GetRowNum()); row++)
    for (int column = 0; column < std::min(GetColNum(), table_->GetColumnNum()); column++)
      WriteText(row, column, GetText(row, column));
}

void TSheetGrid::WriteText(int row, int column, const CString& text) {
  // A covered cell is shown empty, and writing that back would wipe the text it holds. Skipping
  // equal texts keeps GrowFreeRow away from rows that nobody changed.
  if (table_->IsCovered(row, column) || (*table_)(row, column)->GetText() == text) return;
  (*table_)(row, column)->SetText(text);
  table_->GrowFreeRow(row, column);
}

bool TSheetGrid::OnBeforeEdit(WDGridCell& cell) {
  return !table_->IsCovered(IndexOf(cell.GetRow()), cell.GetCol()) && ShowsText(cell);
}

bool TSheetGrid::ShowsText(const WDGridCell& cell) const {
  // Parsing into a throwaway object serves as the test: if it succeeds, the text describes a block
  // and is not for typing.
  return !TCellBlockInsert().ParserDesc(cell.GetText());
}

bool TSheetGrid::OnBeforeInsertRow(int index, WDGridRow*&) {
  // Saved while the indexes of grid and table still agree; after AddRowAt the texts from this row
  // on would land one row off, and without saving, ShowTexts would replace them with the old ones.
  SaveToSheet();
  table_->AddRowAt(index);
  // The assignment is meant: it sets the flag for OnDataChanged and lets the grid go ahead.
  return tableChanged_ = true;
}

bool TSheetGrid::OnBeforeInsertCol(int index) {
  SaveToSheet();
  table_->AddColumnAt(index);
  return tableChanged_ = true;
}

bool TSheetGrid::OnBeforeDeleteRow() {
  const std::vector<int> rows = GetSelRows();
  // With three rows, two selected ones may go, but three are refused.
  if (static_cast<int>(rows.size()) >= table_->GetRowNum()) return false;
  SaveToSheet();
  // From the last to the first, so that the remaining indexes stay valid: of rows 1 and 3,
  // removing 1 first would turn 3 into 2. This relies on an ascending selection.
  for (auto row = rows.rbegin(); row != rows.rend(); ++row) table_->RemoveRow(*row);
  return tableChanged_ = true;
}

bool TSheetGrid::OnBeforeDeleteCol() {
  const std::vector<int> columns = GetSelCols();
  if (static_cast<int>(columns.size()) >= table_->GetColumnNum()) return false;
  SaveToSheet();
  for (auto column = columns.rbegin(); column != columns.rend(); ++column) table_->RemoveColumn(*column);
  return tableChanged_ = true;
}

bool TSheetGrid::OnBeforePaste(long index) {
  SaveToSheet();
  int row = static_cast<int>(index);
  for (const auto& clip : ClipRows()) {
    table_->AddRowAt(row);
    // Cells of a clip that is wider than the table are dropped.
    for (int column = 0; column < std::min(clip->GetCellNum(), table_->GetColumnNum()); column++)
      WriteText(row, column, (*clip)[column].GetText());
    row++;
  }
  return tableChanged_ = true;
}

// The grid has followed the table: merged cells may show other texts now.
void TSheetGrid::OnDataChanged() {
  WDGrid::OnDataChanged();
  // Text edits alone leave the flag false and need no reload; exchange also clears it, so one
  // change of shape reloads once.
  if (std::exchange(tableChanged_, false)) ShowTexts();
}

void TSheetGrid::OnRClickCol(int column, CPoint point) {
  if (!HasDefaultMenu() || IsReadOnly() || IsColFixPos()) return;
  const std::vector<int> selected = GetSelCols();
  std::vector<std::pair<int, const wchar_t*>> items = {{kGridDelete, L"删除(Del)"},
                                                       {kGridNew, L"新建列(N)"},
                                                       {kCopyColumns, L"复制(C)"},
                                                       {kCutColumns, L"剪切(X)"}};
  // A click outside a selection of several columns selects the clicked one. Inserting and pasting
  // are offered only then, as they need a single target.
  if (selected.size() < 2 || std::find(selected.begin(), selected.end(), column) == selected.end()) {
    SelectCol(column);
    // Relabelled before the insertion below moves this item from index 0 to 1.
    items[0].second = L"删除列(Del)";
    items.insert(items.begin(), {kGridInsert, L"插入列(Ins)"});
    if (!clips_.empty()) items.emplace_back(kPasteColumns, L"粘贴(V)");
  }
  ShowMenu(point, items);
}

BOOL TSheetGrid::OnCommand(WPARAM wParam, LPARAM lParam) {
  // A nonzero lParam comes from a control and not from the menu. The column commands also need a
  // selection and a finished cell edit.
  if (lParam || GetSelCols().empty() || !EndEdit()) return WDGrid::OnCommand(wParam, lParam);
  if (wParam == kCopyColumns)
    CopyColumns();
  else if (wParam == kCutColumns)
    CutColumns();
  else if (wParam == kPasteColumns)
    PasteColumns();
  else
    return WDGrid::OnCommand(wParam, lParam);
  return TRUE;
}

void TSheetGrid::CopyColumns() {
  // Texts are taken from the grid, so typed but unsaved ones are included and covered cells are
  // copied as empty.
  clips_.clear();
  for (const int column : GetSelCols()) {
    clips_.emplace_back();
    for (int row = 0; row < GetRowNum(); row++) clips_.back().push_back(GetText(row, column));
  }
}

void TSheetGrid::CutColumns() {
  const std::vector<int> columns = GetSelCols();
  CopyColumns();
  // Refused when all columns are selected; the copied texts then stay in clips_, and nothing is
  // removed.
  if (!OnBeforeDeleteCol()) return;
  for (auto column = columns.rbegin(); column != columns.rend(); ++column) DeleteCol(*column);
  OnDataChanged();
}

void TSheetGrid::PasteColumns() {
  const int target = GetSelCols()[0], width = GetCol(target).width;
  SaveToSheet();
  for (size_t i = 0; i < clips_.size(); i++) {
    // Every insertion goes in at the same index and pushes the old column right: with target 2 and
    // two clips, 2 and 3 are new and the old one ends at 4. The texts follow in a second pass,
    // when these indexes are final.
    table_->AddColumnAt(target);
    InsertCol(target, L"", width);
  }
  for (size_t i = 0; i < clips_.size(); i++) {
    const int column = target + static_cast<int>(i);
    // Rows may have been added or removed since the copying, so the shorter count limits the loop.
    for (int row = 0; row < std::min(GetRowNum(), static_cast<int>(clips_[i].size())); row++)
      if (!table_->IsCovered(row, column)) (*table_)(row, column)->SetText(clips_[i][row]);
  }
  // Copied columns can be pasted once; the menu then no longer offers it.
  clips_.clear();
  tableChanged_ = true;
  OnDataChanged();
}

BEGIN_MESSAGE_MAP(CGridSheetDlg, LumCAcUiDialog)
ON_WM_SIZE()
END_MESSAGE_MAP()

BOOL CGridSheetDlg::OnInitDialog() {
  LumCAcUiDialog::OnInitDialog();
  grid_.TakePlaceOf(*GetDlgItem(kPlace));
  CRect client;
  GetClientRect(client);
  client_ = client.Size();
  if (table_) FillGrid();
  grid_.SetFocus();
  // FALSE tells the framework that the focus has been set here and must stay in the grid.
  return FALSE;
}

void CGridSheetDlg::FillGrid() {
  grid_.LoadFromSheet(table_);
  // Loading does not count as a change; OnOK saves only a grid that the user modified.
  grid_.SetModified(false);
}

// The grid grows with the window, and the buttons stay below it.
void CGridSheetDlg::OnSize(UINT type, int width, int height) {
  LumCAcUiDialog::OnSize(type, width, height);
  if (!client_ || (type != SIZE_RESTORED && type != SIZE_MAXIMIZED)) return;
  const int wider = width - client_->cx, higher = height - client_->cy;
  client_ = CSize(width, height);
  CRect place = PlaceInParent(grid_);
  place.right += wider;
  place.bottom += higher;
  grid_.MoveWindow(place);
  for (const int id : {IDOK, IDCANCEL, 1086, 1087}) {
    CRect button = PlaceInParent(*GetDlgItem(id));
    button.OffsetRect(0, higher);
    GetDlgItem(id)->MoveWindow(button);
  }
}

void CGridSheetDlg::OnOK() {
  // An edit that cannot be finished keeps the dialog open.
  if (!grid_.EndEdit()) return;
  if (grid_.IsModified()) grid_.SaveToSheet();
  LumCAcUiDialog::OnOK();
}

void EditSheetContents(AcDbObjectId id) {
  const ObjectGuard<TDbSheet> table(id, AcDb::kForRead);
  if (!table) return;
  // The copy belongs to no drawing, so the grid may change it at once while the real table stays
  // open for reading.
  const std::unique_ptr<TDbSheet> copy(static_cast<TDbSheet*>(table->clone()));
  const ModuleResources resources;
  CGridSheetDlg dialog(copy.get(), MainFrame());
  // Write access is asked for only after OK; if it is denied, the edits are dropped with the copy.
  if (dialog.DoModal() != IDOK || table->upgradeOpen() != Acad::eOk) return;
  CopyObjectFields(copy.get(), table);
  table->CalculateRowHeight(0, table->GetRowNum() - 1);
}

void TSheetEdit() {
  TEntitySet entity;
  if (SelectEntity(L"\n选择表格:", entity, TRBList(0, L"VEK_SHEET")) == RTNORM && !IsLockedForEdits(entity))
    EditSheetContents(entity);
}
