// The grid's contents and what changes them.
#include "platform/package/grid/grid.h"

#include <algorithm>

#include "platform/windows/files/surroundings.h"
#include "platform/windows/window/window_place.h"

// Keeps the rows, the columns, the selection and the copied rows, and carries out the changes to
// them. Columns, their selection flags and the cells of each row run parallel, so a column comes
// or goes in all three together. Code fills the grid through the public methods, which ask no
// hook; the user's commands go through RunCommand, which closes the open cell, picks rows or
// columns by the selection, asks the hooks before a change and reports it through OnDataChanged.
// Rows are remembered by number, so these numbers must be put right when rows go.
IMPLEMENT_DYNAMIC(WDGrid, CWnd)

WDGrid::WDGrid(bool isReadOnly, int columnWidth) : columnWidth_(columnWidth), readOnly_(isReadOnly) {}
WDGrid::~WDGrid() = default;

BOOL WDGrid::Create(DWORD style, const RECT& rect, CWnd* parent, UINT id) {
  return CWnd::Create(nullptr, L"", style, rect, parent, id);
}

// Place, parent and number are read first, because they are gone with the holder's window. The
// grid then answers to the same number in the dialog.
void WDGrid::TakePlaceOf(CWnd& holder) {
  const CRect place = PlaceInParent(holder);
  CWnd* const dialog = holder.GetParent();
  const int id = holder.GetDlgCtrlID();
  holder.DestroyWindow();
  Create(WS_CHILD | WS_VISIBLE | WS_CLIPSIBLINGS | WS_CLIPCHILDREN | WS_BORDER | WS_TABSTOP, place, dialog,
         id);
}

// A negative width means the grid's default. The reference stays good when other columns come or
// go, since the vector holds pointers and not the columns themselves. The index is not checked: it
// must lie between 0 and the number of columns.
WDGridCol& WDGrid::InsertCol(int index, const wchar_t* heading, int width) {
  auto column = std::make_unique<WDGridCol>();
  column->heading = heading;
  column->width = width < 0 ? columnWidth_ : width;
  auto& result = *column;
  columns_.insert(columns_.begin() + index, std::move(column));
  selectedColumns_.insert(selectedColumns_.begin() + index, false);
  for (auto& row : rows_) row->InsertCell(index);
  Invalidate();
  return result;
}

void WDGrid::DeleteCol(int index) {
  if (index < 0 || index >= GetColNum()) return;
  // The open box belongs to the current cell by number. Its text is dropped before the numbers
  // shift, or it could end up in a neighbouring cell.
  EndEdit(true);
  columns_.erase(columns_.begin() + index);
  selectedColumns_.erase(selectedColumns_.begin() + index);
  for (auto& row : rows_) row->DeleteCell(index);
  currentColumn_ = std::clamp(currentColumn_, 0, std::max(0, GetColNum() - 1));
  Invalidate();
}

void WDGrid::DeleteAllCols() {
  while (GetColNum() > 0) DeleteCol(GetColNum() - 1);
}

void WDGrid::SetColNum(int count) {
  while (GetColNum() > count) DeleteCol(GetColNum() - 1);
  while (GetColNum() < count) AppendCol(L"");
}

void WDGrid::SetColColor(int index, COLORREF background) {
  GetCol(index).background = background;
  Invalidate();
}

// Takes ownership of the row handed in, or makes an ordinary one, and gives it as many cells as
// there are columns. An index outside is moved to the nearest end, so the row may stand elsewhere
// than asked.
WDGridRow& WDGrid::InsertRow(int index, WDGridRow* row) {
  std::unique_ptr<WDGridRow> made(row ? row : new WDGridRow);
  made->SetCellNum(GetColNum());
  auto& result = *made;
  rows_.insert(rows_.begin() + std::clamp(index, 0, GetRowNum()), std::move(made));
  if (currentRow_ < 0) currentRow_ = 0;
  Invalidate();
  return result;
}

WDGridTreeRow& WDGrid::AppendTreeRow() {
  return static_cast<WDGridTreeRow&>(AppendRow(new WDGridTreeRow));
}

WDGridRow& WDGrid::AppendChildRow() {
  WDGridRow* tree = nullptr;
  // The search runs to the end, so the last tree row wins; without one the child keeps a null
  // tree.
  for (const auto& row : rows_)
    if (row->IsTreeRow()) tree = row.get();
  auto& child = AppendRow();
  child.tree_ = tree;
  return child;
}

// Hands the row over to the caller, or null for an index outside. Whoever drops the result deletes
// the row, which is how DeleteRow works.
std::unique_ptr<WDGridRow> WDGrid::TakeRow(int index) {
  if (index < 0 || index >= GetRowNum()) return nullptr;
  EndEdit(true);
  auto taken = std::move(rows_[index]);
  rows_.erase(rows_.begin() + index);
  taken->tree_ = nullptr;
  // Children of a taken tree row become ordinary rows; otherwise they would point to a row that
  // the caller may delete.
  for (auto& row : rows_)
    if (row->tree_ == taken.get()) row->tree_ = nullptr;
  // Both numbers stay unless they lie past the new end, and become -1 with the last row gone.
  currentRow_ = std::min(currentRow_, GetRowNum() - 1);
  firstSelected_ = std::min(firstSelected_, GetRowNum() - 1);
  // The count is the former last number by now: of rows 0 to 2 two are left, and 2 no longer names
  // a row. Smaller numbers stay selected and then mean the rows that moved up.
  selectedRows_.erase(GetRowNum());
  ScrollTo(top_);
  Invalidate();
  return taken;
}

void WDGrid::DeleteRow(int index) {
  TakeRow(index);
}

void WDGrid::SetRowNum(int count) {
  while (GetRowNum() > count) DeleteRow(GetRowNum() - 1);
  while (GetRowNum() < count) AppendRow();
}

// Compares addresses, not contents: two rows with equal texts are different rows.
int WDGrid::IndexOf(const WDGridRow& row) const {
  const auto found =
      std::find_if(rows_.begin(), rows_.end(), [&](const auto& own) { return own.get() == &row; });
  return found == rows_.end() ? -1 : static_cast<int>(found - rows_.begin());
}

void WDGrid::Clear() {
  EndEdit(true);
  rows_.clear();
  currentRow_ = firstSelected_ = -1;
  selectedRows_.clear();
  top_ = 0;
  Invalidate();
}

CString WDGrid::GetText(int row, int column) const {
  const bool isInside = row >= 0 && row < GetRowNum() && column >= 0 && column < GetColNum();
  return isInside ? (*rows_[row])[column].GetText() : CString();
}

void WDGrid::SetText(int row, int column, const wchar_t* text) {
  if (row < 0 || row >= GetRowNum() || column < 0 || column >= GetColNum()) return;
  (*rows_[row])[column].SetText(text);
  Invalidate();
}

std::vector<int> WDGrid::GetSelRows() const {
  return {selectedRows_.begin(), selectedRows_.end()};
}

std::vector<int> WDGrid::GetSelCols() const {
  std::vector<int> columns;
  for (int i = 0; i < GetColNum(); i++)
    if (selectedColumns_[i]) columns.push_back(i);
  return columns;
}

void WDGrid::SelectRow(int index) {
  if (index < 0 || index >= GetRowNum()) return;
  selectedColumns_.assign(columns_.size(), false);
  firstSelected_ = currentRow_ = index;
  selectedRows_ = {index};
  MakeVisible(index);
  Invalidate();
}

// Rows and columns are not selected together, since RunCommand decides by the columns alone. The
// current row stays, but Shift has no row to start from until one is chosen again.
void WDGrid::SelectCol(int index) {
  if (index < 0 || index >= GetColNum()) return;
  firstSelected_ = -1;
  selectedRows_.clear();
  selectedColumns_.assign(columns_.size(), false);
  selectedColumns_[index] = true;
  Invalidate();
}

void WDGrid::SetCurrent(int row, int column) {
  // Compared before SelectRow, which overwrites the current row.
  const bool isNew = row != currentRow_;
  SelectRow(row);
  // With cell keys an empty row selection means that the cell itself is chosen; WorkCellByKey
  // relies on this.
  if (cellKeys_) selectedRows_.clear();
  currentColumn_ = std::clamp(column, 0, std::max(0, GetColNum() - 1));
  if (isNew) OnCurChanged();
}

void WDGrid::GoBelowRows() {
  selectedColumns_.assign(columns_.size(), false);
  selectedRows_.clear();
  firstSelected_ = currentRow_ = -1;
  currentColumn_ = 0;
  MakeVisible(currentRow_);
  Invalidate();
  OnCurChanged();
}

void WDGrid::SetReadOnly(bool isReadOnly) {
  if (isReadOnly) EndEdit(true);
  readOnly_ = isReadOnly;
}

// Rows on lines, columns divided by tabs.
static CString TextOf(const std::vector<std::unique_ptr<WDGridRow>>& rows) {
  CString all;
  for (const auto& row : rows) {
    if (row != rows.front()) all += L"\n";
    for (int column = 0; column < row->GetCellNum(); column++) {
      if (column > 0) all += L"\t";
      all += (*row)[column].GetText();
    }
  }
  return all;
}

// Asked by whoever reads dialogs.
LRESULT WDGrid::OnGetText(WPARAM, LPARAM to) {
  CString& all = *reinterpret_cast<CString*>(to);
  all = TextOf(rows_);
  return all.GetLength();
}

// The hook may refuse, or supply a row of its own; left null, InsertRow makes an ordinary one. The
// new row is current before OnInsertRow is told of it.
void WDGrid::InsertNewRow(int at) {
  WDGridRow* row = nullptr;
  if (!OnBeforeInsertRow(at, row)) return;
  auto& made = InsertRow(at, row);
  // Looked up again, because InsertRow may have moved the index to an end.
  SetCurrent(IndexOf(made), 0);
  OnInsertRow(made);
  OnDataChanged();
  Invalidate();
}

void WDGrid::DeleteSelectedRows() {
  const auto rows = GetSelRows();
  // From the bottom up, so that the numbers still to come stay right: of 1 and 3, row 3 goes
  // first. The list is a copy, as each deletion changes the selection.
  for (auto row = rows.rbegin(); row != rows.rend(); ++row) DeleteRow(*row);
  if (currentRow_ >= 0) SelectRow(currentRow_);
}

void WDGrid::CopyRows() {
  clipboard_.clear();
  for (const int index : GetSelRows()) {
    // Copies are ordinary rows that hold texts only; a tree row or the link to one is not kept.
    auto copy = std::make_unique<WDGridRow>(GetColNum());
    for (int column = 0; column < GetColNum(); column++) (*copy)[column].SetText(GetText(index, column));
    clipboard_.push_back(std::move(copy));
  }
  // The same text goes to the system's clipboard, so that a later paste can tell whether these
  // rows are still what was copied last.
  if (cellKeys_) CopyText(TextOf(clipboard_));
}

void WDGrid::PasteRows() {
  const int at = PlaceOfNewRows();
  if (clipboard_.empty() || !paste_ || !OnBeforePaste(at)) return;
  for (size_t i = 0; i < clipboard_.size(); i++) {
    auto& row = InsertRow(at + static_cast<int>(i));
    // The number of columns may have changed since the copying; cells without a counterpart are
    // left out.
    for (int column = 0; column < std::min(GetColNum(), clipboard_[i]->GetCellNum()); column++)
      row[column].SetText((*clipboard_[i])[column].GetText());
  }
  SelectRow(at);
  OnDataChanged();
  Invalidate();
}

// Not several cells or rows. Spreadsheets end even a single cell with a line end.
static bool IsTextOfOneCell(const CString& copied) {
  // "12\r\n" has its first divider at 2 and nothing but the line end from there, so it is one
  // cell; "a\tb" is not.
  const int end = copied.FindOneOf(L"\t\r\n");
  return end < 0 || copied.Mid(end) == L"\n" || copied.Mid(end) == L"\r\n";
}

// True means the key is dealt with, even if nothing changed; false lets OnKeyDown run the command
// on rows or columns.
bool WDGrid::WorkCellByKey(UINT key) {
  const bool isPaste = key == 'V';
  const CString copied = isPaste ? CopiedText() : CString();
  // Copied rows come first. With cell keys they do so only while the system's clipboard still
  // holds their text; once something else was copied, that is pasted.
  if (isPaste && !clipboard_.empty() && (!cellKeys_ || copied == TextOf(clipboard_))) return false;
  const bool isOnCell = (cellKeys_ || currentRow_ < 0) && selectedRows_.empty() && GetSelCols().empty();
  // Away from a cell, a paste that is not of copied rows is swallowed, while the other keys go on
  // to the rows or columns.
  if (!isOnCell || (isPaste && (copied.IsEmpty() || !IsTextOfOneCell(copied)))) return isPaste;
  if (currentRow_ >= 0 && (key == 'C' || key == 'X')) CopyText(GetText(currentRow_, currentColumn_));
  if (key == 'C') return true;
  if (isPaste && currentRow_ < 0 && HasAppendRow()) InsertNewRow(GetRowNum());
  // For Del and Ctrl+X the copied text is empty, so taking it clears the cell.
  if (CanEdit(currentRow_, currentColumn_)) TakeText((*rows_[currentRow_])[currentColumn_], copied);
  Invalidate();
  return true;
}

void WDGrid::RunCommand(int command) {
  // Stops the copying of rows as well, not just changes. A refused text stops the command too.
  if (readOnly_ || !EndEdit()) return;
  const auto columns = GetSelCols();
  const bool onColumns = !columns.empty();
  if (onColumns ? fixedColumns_ : fixedRows_) return;
  switch (command) {
    case kGridInsert:
    case kGridNew: {
      // Returns at once, since InsertNewRow reports the change itself.
      if (!onColumns) return InsertNewRow(command == kGridInsert ? PlaceOfNewRows() : GetRowNum());
      const int at = command == kGridInsert ? columns[0] : GetColNum();
      if (!OnBeforeInsertCol(at)) return;
      // The new column gets the width of the leftmost selected one, read before the insertion
      // shifts it.
      InsertCol(at, L"", GetCol(columns[0]).width);
      SelectCol(at);
      break;
    }
    case kGridDelete:
      if (onColumns) {
        if (!OnBeforeDeleteCol()) return;
        for (auto column = columns.rbegin(); column != columns.rend(); ++column) DeleteCol(*column);
      } else {
        if (GetSelRows().empty() || !OnBeforeDeleteRow()) return;
        DeleteSelectedRows();
      }
      break;
    case kGridCopyRows:
      if (!GetSelRows().empty()) CopyRows();
      // Copying changes nothing, so it must not reach OnDataChanged below, which marks the grid as
      // modified.
      return;
    case kGridCutRows:
      if (GetSelRows().empty() || !OnBeforeClip()) return;
      CopyRows();
      DeleteSelectedRows();
      break;
    case kGridPasteRows:
      return PasteRows();
    default:
      return;
  }
  OnDataChanged();
  Invalidate();
}
