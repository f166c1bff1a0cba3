// Dialog 1507: into how many rows and columns a cell is split.
#pragma once

#include "platform/package/modeless_dialog.h"

class CSplitCellDlg : public LumCAcUiDialog {
  DECLARE_DYNAMIC(CSplitCellDlg)
 public:
  // rowsOfCell: that a merged cell covers. It is split within them.
  CSplitCellDlg(int rowsOfCell, CWnd* parent) : LumCAcUiDialog(1507, parent), rowsOfCell_(rowsOfCell) {}
  int m_rows = 1, m_columns = 1;

 protected:
  BOOL OnInitDialog() override;
  void OnStep(NMHDR* header, LRESULT* result);
  void OnOK() override;
  void OnCancel() override { LumCAcUiDialog::OnCancel(); }
  DECLARE_MESSAGE_MAP()

 private:
  CString WhyNot() const;  // of the counts as they stand; empty: they will do
  const int rowsOfCell_;
};
