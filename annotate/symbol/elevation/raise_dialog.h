// Dialog 1186: by how much heights are raised or lowered. It stays open beside the selection of marks.
#pragma once

#include "annotate/frame/controls/flat_button.h"
#include "annotate/frame/controls/typed_number.h"
#include "annotate/frame/dialogs.h"

class CChangeValElevDlg : public PromptDialog {
 public:
  explicit CChangeValElevDlg(CWnd* parent);
  static double Difference();  // metres, negative to lower

 protected:
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  void OnDirection() { UpdateData(TRUE); }
  void OnDifference();
  void OnDifferenceLeft();
  void OnPickDifference();
  DECLARE_MESSAGE_MAP()

 private:
  CButtonEx pick_;
  TypedNumber difference_;
};
