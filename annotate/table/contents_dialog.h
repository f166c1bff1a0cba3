// All texts of a table in a grid, where rows and columns come and go too.
#pragma once

#include <optional>

#include "platform/kernel/entities/table/sheet.h"
#include "platform/package/grid/grid.h"
#include "platform/package/modeless_dialog.h"

// Changes the table's rows and columns at once, so that they keep their own looks and sizes; its texts only
// on SaveToSheet. What a merged cell covers is shown empty and cannot be edited.
class TSheetGrid : public WDGrid {
  DECLARE_DYNAMIC(TSheetGrid)
 public:
  TSheetGrid() : WDGrid(false, 100) { SetCellKeys(true); }
  void LoadFromSheet(TDbSheet* table);
  void SaveToSheet();

 protected:
  bool OnBeforeEdit(WDGridCell& cell) override;
  bool OnBeforeInsertRow(int index, WDGridRow*& row) override;
  bool OnBeforeInsertCol(int index) override;
  bool OnBeforeDeleteRow() override;  // a table keeps at least one row and one column
  bool OnBeforeDeleteCol() override;
  bool OnBeforeClip() override { return OnBeforeDeleteRow(); }
  bool OnBeforePaste(long index) override;
  void OnDataChanged() override;
  void OnRClickCol(int column, CPoint point) override;
  bool ShowsText(const WDGridCell& cell) const override;  // not the description of a block
  BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;

 private:
  void ShowTexts();
  void WriteText(int row, int column, const CString& text);  // a row whose texts stay keeps its height
  void CopyColumns();
  void CutColumns();
  void PasteColumns();

  TDbSheet* table_ = nullptr;
  bool tableChanged_ = false;                // rows or columns did, and the grid has still to follow
  std::vector<std::vector<CString>> clips_;  // texts of copied columns
};

// The table stays the caller's; it is open for writing or in no drawing. It takes the texts on OK, and new or
// deleted rows and columns at once, so that a cancelled one is of no further use.
class CGridSheetDlg : public LumCAcUiDialog {
  DECLARE_DYNAMIC(CGridSheetDlg)
 public:
  CGridSheetDlg(TDbSheet* table, CWnd* parent) : LumCAcUiDialog(1054, parent), table_(table) {}

 protected:
  virtual void FillGrid();
  BOOL OnInitDialog() override;
  void OnOK() override;
  void OnSize(UINT type, int width, int height);
  DECLARE_MESSAGE_MAP()

 private:
  TSheetGrid grid_;
  TDbSheet* table_;
  std::optional<CSize> client_;  // as the controls were laid out last
};

// Shows a table of the drawing and writes it back on OK.
void EditSheetContents(AcDbObjectId table);
