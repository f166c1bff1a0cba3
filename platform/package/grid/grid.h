// The package's grid control: texts in rows and columns, edited in place. Rows and columns can be inserted,
// deleted, cut and pasted by keys and by a menu; what derives from the grid is asked before each change and
// told afterwards. Filling by code asks and tells nothing. Tab leads from cell to cell, then to the row of
// its own below the last one, which becomes a new row as soon as something is typed there, and out of the
// grid. Enter leads from an open cell to the one below, from the last row to the same row of its own.
#pragma once

#include <set>

#include "platform/package/grid/grid_rows.h"
#include "platform/windows/controls/controls.h"

// Commands of the menu and of WM_COMMAND. On columns when some are selected, else on rows.
inline constexpr int kGridCopyRows = 1, kGridCutRows = 2, kGridPasteRows = 3, kGridInsert = 8,
                     kGridDelete = 9, kGridNew = 10;

class WDGrid : public CWnd {
  DECLARE_DYNAMIC(WDGrid)
 public:
  explicit WDGrid(bool isReadOnly = false, int columnWidth = 100);
  ~WDGrid() override;
  BOOL Create(DWORD style, const RECT& rect, CWnd* parent, UINT id);
  void TakePlaceOf(CWnd& holder);  // and the number of a control of a dialog's template, which goes

  // Columns.
  WDGridCol& AppendCol(const wchar_t* heading, int width = -1) {
    return InsertCol(GetColNum(), heading, width);
  }
  WDGridCol& InsertCol(int index, const wchar_t* heading = L"", int width = -1);
  void DeleteCol(int index);
  void DeleteAllCols();
  void SetColNum(int count);
  int GetColNum() const { return static_cast<int>(columns_.size()); }
  WDGridCol& GetCol(int index) { return *columns_.at(index); }
  void SetColColor(int index, COLORREF background);
  void SetColFixPos(bool isFixed) { fixedColumns_ = isFixed; }  // none comes or goes
  bool IsColFixPos() const { return fixedColumns_; }
  void SetColFixLength(bool isFixed) { fixedWidths_ = isFixed; }    // the user does not drag their edges
  void FitLastCol();                                                // takes the width that is left
  void SetColSel(bool isAllowed) { columnSelection_ = isAllowed; }  // by a click on the heading

  // Rows. The grid owns them.
  WDGridRow& AppendRow(WDGridRow* row = nullptr) { return InsertRow(GetRowNum(), row); }
  WDGridRow& InsertRow(int index, WDGridRow* row = nullptr);
  WDGridTreeRow& AppendTreeRow();
  WDGridRow& AppendChildRow();  // under the last tree row; an ordinary one when there is none
  void DeleteRow(int index);
  std::unique_ptr<WDGridRow> TakeRow(int index);
  void SetRowNum(int count);
  int GetRowNum() const { return static_cast<int>(rows_.size()); }
  WDGridRow& GetRow(int index) { return *rows_.at(index); }
  int IndexOf(const WDGridRow& row) const;  // -1: of another grid, or in the clipboard
  void SetRowFixPos(bool isFixed) { fixedRows_ = isFixed; }
  void Clear();  // all rows

  CString GetText(int row, int column) const;  // "" outside
  void SetText(int row, int column, const wchar_t* text);
  bool IsModified() const { return modified_; }  // by the user
  void SetModified(bool modified) { modified_ = modified; }

  // Current cell and selection.
  int GetCur() const { return currentRow_; }  // row; -1: none, or the row of its own below the last one
  void SelectRow(int index);
  void SelectCol(int index);
  std::vector<int> GetSelRows() const;  // ascending
  std::vector<int> GetSelCols() const;

  void BeginEdit(int row, int column);
  bool EndEdit(bool cancel = false);  // false: the new text was refused
  bool IsEditing() const { return editor_ != nullptr; }
  bool HasKeys() const;  // the grid or its open cell

  void SetReadOnly(bool isReadOnly);
  bool IsReadOnly() const { return readOnly_; }
  void SetNoAppendButton(bool isOff) { noAppendButton_ = isOff; }  // the row of its own below the last one
  void SetDefaultMenu(bool isOn) { defaultMenu_ = isOn; }
  bool HasDefaultMenu() const { return defaultMenu_; }
  void SetPaste(bool isAllowed) { paste_ = isAllowed; }
  // Ctrl+C, X, V and Del mean the text of the current cell; rows are chosen by their heads alone. Esc no
  // longer closes the dialog once something was changed.
  void SetCellKeys(bool isOn) { cellKeys_ = isOn; }
  void RecalcLayout(bool repaint = true);

 protected:
  // True: go on. Before anything changed.
  virtual bool OnBeforeEdit(WDGridCell&) { return true; }
  virtual bool OnBeforeInsertRow(int, WDGridRow*& row) { return (void)row, true; }  // may supply the new row
  virtual bool OnBeforeDeleteRow() { return true; }                                 // the selected ones
  virtual bool OnBeforeInsertCol(int) { return true; }
  virtual bool OnBeforeDeleteCol() { return true; }
  virtual bool OnBeforeClip() { return true; }
  virtual bool OnBeforePaste(long) { return true; }
  // False: take the text, which may be rewritten. True: refuse it.
  virtual bool OnModified(WDGridCell&, CString&) { return false; }
  // Told after the change; call the base first.
  virtual void OnInsertRow(WDGridRow&) {}
  virtual void OnDataChanged() { modified_ = true; }
  virtual void OnCurChanged() {}
  virtual LRESULT OnFocusMoved(WPARAM, LPARAM);  // to or from the grid or its open cell
  virtual void OnCellComboString(WDGridCell&, CComboBox&) {}
  virtual void OnRClickCol(int column, CPoint point);               // client pixels
  virtual bool ShowsText(const WDGridCell&) const { return true; }  // false: the cell is empty and grey

  const std::vector<std::unique_ptr<WDGridRow>>& ClipRows() const { return clipboard_; }

  LRESULT OnGetText(WPARAM, LPARAM to);
  void OnPaint();
  void OnSize(UINT type, int width, int height);
  void OnLButtonDown(UINT flags, CPoint point);
  void OnLButtonDblClk(UINT flags, CPoint point);
  void OnMouseMove(UINT flags, CPoint point);
  void OnLButtonUp(UINT flags, CPoint point);
  void OnRButtonUp(UINT flags, CPoint point);
  BOOL OnMouseWheel(UINT flags, short delta, CPoint screen);
  void OnKeyDown(UINT key, UINT repeat, UINT flags);
  void OnChar(UINT character, UINT repeat, UINT flags);
  void OnDestroy();
  BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;
  BOOL PreTranslateMessage(MSG* message) override;
  void RunCommand(int command);
  void ShowMenu(CPoint point, const std::vector<std::pair<int, const wchar_t*>>& items);
  DECLARE_MESSAGE_MAP()

 private:
  struct Place {
    int row = -1, column = -1;  // -1: heading or row head; row count: the append button
    bool onGrid = false, onFold = false;
    int edge = -1;  // column whose right edge lies there
  };
  Place PlaceAt(CPoint point) const;
  CRect CellRect(int row, int column) const;  // empty when folded away or scrolled out
  std::vector<int> ShownRows() const;
  int HeadingHeight() const;
  int ColumnLeft(int column) const;  // client pixels
  int FittingRows() const;           // at least 1
  void ScrollTo(int top);            // no further than needed to see the last row
  void MakeVisible(int row);
  void SetCurrent(int row, int column);
  void GoBelowRows();           // to the row of its own below the last one
  bool GoToNextCell(int step);  // by 1 or -1 to one that can be edited; false: there is none
  bool GoByTab(bool back);      // false: out of the grid
  bool CanEdit(int row, int column);
  bool TakeText(WDGridCell& cell, CString text);  // false: it was refused
  bool WorkCellByKey(UINT key);                   // false: the key means rows or columns
  void PaintBody(CDC& dc);
  void PaintHeadings(CDC& dc) const;
  void PaintRow(CDC& dc, int index, int y, bool isChosen) const;
  void PaintFrame(CDC& dc, const CRect& cell) const;            // of the current cell
  void PaintBar(CDC& dc, const CRect& client, int rows) const;  // where the shown rows stand among all
  bool HasAppendRow() const { return !noAppendButton_ && !readOnly_ && !fixedRows_; }
  int PlaceOfNewRows() const { return currentRow_ < 0 ? GetRowNum() : currentRow_; }
  void InsertNewRow(int at);
  void DeleteSelectedRows();
  void CopyRows();
  void PasteRows();

  std::vector<std::unique_ptr<WDGridCol>> columns_;
  std::vector<std::unique_ptr<WDGridRow>> rows_, clipboard_;
  std::vector<bool> selectedColumns_;
  std::set<int> selectedRows_;
  int firstSelected_ = -1;                             // row; Shift selects from there
  int currentRow_ = -1, currentColumn_ = 0, top_ = 0;  // top: first of the shown rows
  int columnWidth_, draggedEdge_ = -1;
  int turn_ = 0;  // of the wheel, less than a row
  bool readOnly_, modified_ = false, fixedColumns_ = false, fixedWidths_ = false, fixedRows_ = false;
  bool columnSelection_ = true, noAppendButton_ = false, defaultMenu_ = true, paste_ = true,
       cellKeys_ = false;
  std::unique_ptr<CWnd> editor_;  // over the cell being edited
  bool ending_ = false;
};
