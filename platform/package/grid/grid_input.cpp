// Mouse, keys, menu and the box in which a cell is edited.
#include <algorithm>
#include <utility>

#include "platform/package/grid/grid.h"
#include "platform/windows/controls/toolbars.h"

// Turns mouse, keys and menu choices into moves of the current cell, edits and calls of
// RunCommand. One cell at a time can be open: BeginEdit makes it current and lays a box over it,
// and EndEdit closes the box and offers its text to TakeText, which asks OnModified. The box has
// no number of its own but belongs to the current row and column, so EndEdit must come before
// these change. PreTranslateMessage sees Tab, Esc, Enter and the arrows before the box or the
// dialog does.
BEGIN_MESSAGE_MAP(WDGrid, CWnd)
ON_WM_PAINT()
ON_WM_SIZE()
ON_WM_DESTROY()
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONDBLCLK()
ON_WM_LBUTTONUP()
ON_WM_MOUSEMOVE()
ON_WM_RBUTTONUP()
ON_WM_MOUSEWHEEL()
ON_WM_KEYDOWN()
ON_WM_CHAR()
ON_MESSAGE(WM_GETTEXT, &WDGrid::OnGetText)
ON_MESSAGE(WM_SETFOCUS, &WDGrid::OnFocusMoved)
ON_MESSAGE(WM_KILLFOCUS, &WDGrid::OnFocusMoved)
END_MESSAGE_MAP()

void WDGrid::OnDestroy() {
  // The box goes while the grid's window still exists. The pointer is null before the box dies, so
  // a late loss of focus finds no open cell.
  editor_.reset();
  CWnd::OnDestroy();
}

bool WDGrid::HasKeys() const {
  const CWnd* const focus = GetFocus();
  // IsChild also finds windows deeper down, such as the edit field inside a combo box.
  return focus == this || (focus && IsChild(focus));
}

LRESULT WDGrid::OnFocusMoved(WPARAM, LPARAM) {
  Invalidate();
  return 0;
}

void WDGrid::OnLButtonDown(UINT flags, CPoint point) {
  // A refused text uses up the click: the box is closed and the cell keeps its old text, but
  // nothing else happens.
  if (!EndEdit()) return;
  SetFocus();
  const Place place = PlaceAt(point);
  if (place.edge >= 0 && !fixedWidths_) {
    draggedEdge_ = place.edge;
    SetCapture();
  } else if (place.row == GetRowNum()) {
    // RunCommand works on columns when some are selected, and here a row is wanted.
    selectedColumns_.assign(columns_.size(), false);
    RunCommand(kGridNew);
  } else if (place.row < 0 && place.column >= 0 && point.y < HeadingHeight() && columnSelection_) {
    if (flags & (MK_SHIFT | MK_CONTROL)) {
      selectedColumns_[place.column] = true;
      Invalidate();
    } else {
      SelectCol(place.column);
    }
  } else if (place.onFold) {
    // The cast is unchecked, so onFold must be set for tree rows only.
    auto& tree = static_cast<WDGridTreeRow&>(*rows_[place.row]);
    tree.isOpen = !tree.isOpen;
    ScrollTo(top_);
    Invalidate();
  } else if (place.onGrid) {
    if (cellKeys_ && place.column >= 0) flags = 0;  // Ctrl may still be down from Ctrl+C
    // Start and selection are saved because SetCurrent resets them, and Shift and Ctrl need the
    // former ones.
    const int first = firstSelected_;
    auto rows = selectedRows_;
    const bool wasRow = cellKeys_ && !rows.empty();  // then the click chooses the cell first
    // A click on the cell that was current already opens it; the first click merely chooses it.
    // This too must be known before SetCurrent.
    const bool again = place.row == currentRow_ && place.column == currentColumn_ && !wasRow;
    SetCurrent(place.row, std::max(0, place.column));
    // A click on the row head selects the row even with cell keys, where SetCurrent has just
    // emptied the selection.
    if (place.column < 0) SelectRow(place.row);
    if ((flags & MK_SHIFT) && first >= 0) {
      // The start is put back, so that the next Shift click extends from the same row: from 2, a
      // click on 5 selects 2 to 5 and a later one on 3 selects 2 and 3 on top of what SetCurrent
      // left.
      firstSelected_ = first;
      for (int row = std::min(first, place.row); row <= std::max(first, place.row); row++)
        selectedRows_.insert(row);
    } else if (flags & MK_CONTROL) {
      // Ctrl turns a row on or off and leaves the others as they were.
      if (!rows.erase(place.row)) rows.insert(place.row);
      selectedRows_ = rows;
    } else if (again) {
      BeginEdit(place.row, place.column);
    }
  }
}

void WDGrid::OnLButtonDblClk(UINT, CPoint point) {
  const Place place = PlaceAt(point);
  if (place.onGrid && place.column >= 0 && !place.onFold) BeginEdit(place.row, place.column);
}

void WDGrid::OnMouseMove(UINT, CPoint point) {
  if (draggedEdge_ < 0) return;
  // A column keeps at least 8 pixels, so that its edge can still be caught and dragged back.
  columns_[draggedEdge_]->width = std::max(8, point.x - ColumnLeft(draggedEdge_));
  Invalidate();
}

void WDGrid::OnLButtonUp(UINT, CPoint) {
  if (std::exchange(draggedEdge_, -1) >= 0) ReleaseCapture();
}

void WDGrid::OnRButtonUp(UINT, CPoint point) {
  if (!EndEdit()) return;
  SetFocus();
  const Place place = PlaceAt(point);
  if (place.row < 0 && place.column >= 0) return OnRClickCol(place.column, point);
  if (!place.onGrid || !defaultMenu_ || readOnly_ || fixedRows_) return;
  const auto rows = GetSelRows();
  // A right click inside the selection keeps it, so the menu works on several rows; elsewhere it
  // selects the row that was hit. SelectRow is called again because SetCurrent empties the
  // selection with cell keys.
  if (std::find(rows.begin(), rows.end(), place.row) == rows.end())
    SetCurrent(place.row, std::max(0, place.column)), SelectRow(place.row);
  std::vector<std::pair<int, const wchar_t*>> items = {{kGridInsert, L"插入行(Ins)"},
                                                       {kGridDelete, L"删除行(Del)"},
                                                       {kGridNew, L"新建行(N)"},
                                                       {kGridCopyRows, L"复制(C)"},
                                                       {kGridCutRows, L"剪切(X)"}};
  if (!clipboard_.empty() && paste_) items.emplace_back(kGridPasteRows, L"粘贴(V)");
  ShowMenu(point, items);
}

void WDGrid::OnRClickCol(int column, CPoint point) {
  if (!defaultMenu_ || readOnly_ || fixedColumns_ || !columnSelection_) return;
  if (!selectedColumns_[column]) SelectCol(column);
  ShowMenu(point, {{kGridInsert, L"插入列(Ins)"}, {kGridDelete, L"删除列(Del)"}, {kGridNew, L"新建列(N)"}});
}

void WDGrid::ShowMenu(CPoint point, const std::vector<std::pair<int, const wchar_t*>>& items) {
  CMenu menu;
  menu.CreatePopupMenu();
  for (const auto& [id, text] : items) menu.AppendMenu(MF_STRING, id, text);
  ClientToScreen(&point);
  // The choice comes back to this window as WM_COMMAND without a control, which OnCommand hands to
  // RunCommand.
  menu.TrackPopupMenu(TPM_RIGHTBUTTON, point.x, point.y, this);
}

BOOL WDGrid::OnMouseWheel(UINT, short delta, CPoint) {
  constexpr int kRow = 40;  // a notch is 120; touchpads send many small turns, and 0 for sideways ones
  if (turn_ * delta < 0) turn_ = 0;  // turned back
  turn_ += delta;
  // A notch gives 120 / 40 = 3 rows. Three small turns of 15 make 45, which is one row with 5 left
  // for the next turn.
  const int rows = turn_ / kRow;
  if (rows == 0) return TRUE;
  turn_ %= kRow;
  ScrollTo(top_ - rows);
  // The box would stay where it is while its cell moves away beneath it.
  EndEdit();
  Invalidate();
  return TRUE;
}

void WDGrid::OnKeyDown(UINT key, UINT, UINT) {
  const bool control = GetKeyState(VK_CONTROL) < 0;
  const auto shown = ShownRows();
  // Steps count shown rows, so that folded ones are skipped. With no current row the line is the
  // number of shown rows, one past the last.
  const int line = static_cast<int>(std::find(shown.begin(), shown.end(), currentRow_) - shown.begin());
  const auto goTo = [&](int to) {
    // From below the last row only upward moves count: Up leads to the last shown row, Down does
    // nothing.
    if (!shown.empty() && (currentRow_ >= 0 || to < line))
      SetCurrent(shown[std::clamp(to, 0, static_cast<int>(shown.size()) - 1)], currentColumn_);
  };
  if ((key == VK_DELETE || (control && (key == 'C' || key == 'X' || key == 'V'))) && WorkCellByKey(key))
    return;
  switch (key) {
    case VK_UP:
      return goTo(line - 1);
    case VK_DOWN:
      return goTo(line + 1);
    case VK_PRIOR:
      return goTo(line - 10);
    case VK_NEXT:
      return goTo(line + 10);
    case VK_LEFT:
      return SetCurrent(currentRow_, currentColumn_ - 1);
    case VK_RIGHT:
      return SetCurrent(currentRow_, currentColumn_ + 1);
    case VK_F2:
      return BeginEdit(currentRow_, currentColumn_);
    case VK_INSERT:
      return RunCommand(kGridInsert);
    case VK_DELETE:
      return RunCommand(kGridDelete);
    case 'C':
      if (control) RunCommand(kGridCopyRows);
      break;
    case 'X':
      if (control) RunCommand(kGridCutRows);
      break;
    case 'V':
      if (control) RunCommand(kGridPasteRows);
      break;
    case 'N':
      if (control) RunCommand(kGridNew);
      break;
    default:
      break;
  }
}

// Typing begins a new text in the current cell, or a new row below the last one.
void WDGrid::OnChar(UINT character, UINT repeat, UINT flags) {
  if (character < L' ') return;
  if (currentRow_ < 0 && HasAppendRow()) InsertNewRow(GetRowNum());
  BeginEdit(currentRow_, currentColumn_);
  if (!editor_) return;
  editor_->SetWindowText(L"");
  // The typed character goes to whatever has the focus, for a combo box the field inside it, and
  // so becomes the start of the new text.
  if (auto* focused = GetFocus()) focused->SendMessage(WM_CHAR, character, MAKELPARAM(repeat, flags));
}

// The hook comes last and is therefore asked about existing cells only. Tab asks it for each cell
// it tries, so an answer does not mean that an edit follows.
bool WDGrid::CanEdit(int row, int column) {
  return !readOnly_ && row >= 0 && row < GetRowNum() && column >= 0 && column < GetColNum() &&
         !columns_[column]->isReadOnly && OnBeforeEdit((*rows_[row])[column]);
}

void WDGrid::BeginEdit(int row, int column) {
  if (!EndEdit() || !CanEdit(row, column)) return;
  // Comes before the rectangle is read, since choosing the row may scroll the grid, and EndEdit
  // finds the cell by these numbers.
  SetCurrent(row, column);
  CRect rect = CellRect(row, column);
  if (rect.IsRectEmpty()) return;
  auto& cell = (*rows_[row])[column];
  if (columns_[column]->hasCombo) {
    auto combo = std::make_unique<CComboBox>();
    // The height of a combo box includes its list, here 160 pixels below the cell.
    const CRect room(rect.left, rect.top, rect.right, rect.bottom + 160);
    if (!combo->Create(WS_CHILD | WS_VISIBLE | WS_VSCROLL | CBS_DROPDOWN, room, this, 1)) return;
    OnCellComboString(cell, *combo);
    editor_ = std::move(combo);
  } else {
    auto edit = std::make_unique<CEdit>();
    rect.DeflateRect(0, 0, 1, 1);
    if (!edit->Create(WS_CHILD | WS_VISIBLE | ES_AUTOHSCROLL, rect, this, 1)) return;
    editor_ = std::move(edit);
  }
  editor_->SetWindowText(cell.GetText());
  editor_->SetFocus();
  // A combo box selects its text by itself. In a dialog that does not show yet nothing has the focus.
  if (auto* const edit = dynamic_cast<CEdit*>(editor_.get())) edit->SetSel(0, -1);
}

// An unchanged text counts as taken without asking the hook, so opening and leaving a cell does
// not mark the grid as modified.
bool WDGrid::TakeText(WDGridCell& cell, CString text) {
  if (text == cell.GetText()) return true;
  text.TrimRight(L"\r\n");  // spreadsheets copy cells with a line end
  if (OnModified(cell, text)) return false;
  cell.SetText(text);
  OnDataChanged();
  return true;
}

// The box closes even when the text is refused; false merely tells the caller not to go on. With
// no open cell the answer is true.
bool WDGrid::EndEdit(bool cancel) {
  if (!editor_ || ending_) return true;
  // Closing the box takes its focus away, which sends a message that leads through OnCommand back
  // here. The flag ends that second call at once.
  ending_ = true;
  CString text;
  editor_->GetWindowText(text);
  const bool hadFocus = GetFocus() && IsChild(GetFocus());
  const auto editor = std::move(editor_);
  // Rows may have gone since the cell was opened; the text is then dropped.
  const bool isInside = currentRow_ >= 0 && currentRow_ < GetRowNum() && currentColumn_ < GetColNum();
  const bool isTaken = cancel || !isInside || TakeText((*rows_[currentRow_])[currentColumn_], text);
  if (GetSafeHwnd()) {
    editor->DestroyWindow();
    // The focus returns to the grid only if the box had it, so a click on another control is not
    // undone.
    if (hadFocus) SetFocus();
  }
  ending_ = false;
  Invalidate();
  return isTaken;
}

BOOL WDGrid::OnCommand(WPARAM wParam, LPARAM lParam) {
  const WORD code = HIWORD(wParam);
  if (lParam && editor_) {
    // The codes for a lost focus differ between combo box and edit field, so the column's kind
    // decides which one to expect.
    const bool isCombo = columns_[currentColumn_]->hasCombo;
    if (code == (isCombo ? CBN_KILLFOCUS : EN_KILLFOCUS)) EndEdit(), OnFocusMoved(0, 0);
    return TRUE;
  }
  if (!lParam && code == 0) {
    RunCommand(LOWORD(wParam));
    return TRUE;
  }
  return CWnd::OnCommand(wParam, lParam);
}

bool WDGrid::GoToNextCell(int step) {
  const auto shown = ShownRows();
  const int columns = GetColNum(), count = static_cast<int>(shown.size()) * columns;
  const int line = static_cast<int>(std::find(shown.begin(), shown.end(), currentRow_) - shown.begin());
  for (int at = std::min(line * columns + currentColumn_, count) + step; at >= 0 && at < count; at += step)
    if (CanEdit(shown[at / columns], at % columns)) {
      SetCurrent(shown[at / columns], at % columns);
      return true;
    }
  return false;
}

bool WDGrid::GoByTab(bool back) {
  const bool wasOpen = IsEditing();
  // A refused text keeps Tab in the grid.
  if (!EndEdit()) return true;
  if (readOnly_) return false;
  if (GoToNextCell(back ? -1 : 1)) {
    // Tab from an open cell opens the next one; otherwise it only moves.
    if (wasOpen) BeginEdit(currentRow_, currentColumn_);
  } else if (back) {
    return true;
  } else if (currentRow_ >= 0 && HasAppendRow()) {
    GoBelowRows();
  } else {
    if (currentRow_ < 0) GoToNextCell(-1);  // where who comes back goes on
    return false;
  }
  return true;
}

BOOL WDGrid::PreTranslateMessage(MSG* message) {
  if (message->message == WM_KEYDOWN && message->wParam == VK_TAB && GoByTab(GetKeyState(VK_SHIFT) < 0))
    return TRUE;
  const bool keepsDialog = editor_ || (cellKeys_ && modified_);
  // EndEdit answers true when it cancels, so Esc is used up here and does not reach the dialog.
  if (message->message == WM_KEYDOWN && message->wParam == VK_ESCAPE && keepsDialog) return EndEdit(true);
  if (message->message == WM_KEYDOWN && editor_) {
    // Kept before EndEdit, whose hooks may move the current cell.
    const int row = currentRow_, column = currentColumn_;
    switch (message->wParam) {
      case VK_RETURN:
      case VK_DOWN:
        // In a combo box the arrows belong to its list.
        if (message->wParam == VK_DOWN && columns_[column]->hasCombo) break;
        if (!EndEdit()) return TRUE;
        if (row + 1 < GetRowNum())
          SetCurrent(row + 1, column);
        else if (message->wParam == VK_RETURN && HasAppendRow())
          GoBelowRows();
        return TRUE;
      case VK_UP:
        if (columns_[column]->hasCombo) break;
        if (EndEdit() && row > 0) SetCurrent(row - 1, column);
        return TRUE;
      default:
        break;
    }
  }
  return CWnd::PreTranslateMessage(message);
}
