// Beside TMutiLabel: which numbers are copied, and how many rows of them. Its settings outlive it.
#pragma once

#include "annotate/frame/dialogs.h"

class CMutiLabelDlg : public PromptDialog {
  DECLARE_DYNAMIC(CMutiLabelDlg)
 public:
  explicit CMutiLabelDlg(CWnd* parent);
  bool CopiesWholeSets();  // else the framed numbers alone
  bool CopiesOneSide();
  bool IgnoresSubNumbers();
  int GetRowCount();

 protected:
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  void OnOptionChanged() { UpdateData(TRUE); }
  void OnWhole() { ChooseNumbers(0); }
  void OnFramed() { ChooseNumbers(1); }
  void OnRowsChosen();
  void OnRowsLeft();
  HBRUSH OnCtlColor(CDC* dc, CWnd* control, UINT kind);
  DECLARE_MESSAGE_MAP()

 private:
  void ChooseNumbers(int framed);
};
