// The dialog of TAxisGrid: a page for rectangular and one for arc grids, and their totals.
#pragma once

#include "annotate/axis/grid/arc_page.h"
#include "annotate/axis/grid/rectangular_page.h"

class CAxisGridSheet : public CAcUiTabMainDialog {
  DECLARE_DYNAMIC(CAxisGridSheet)
 public:
  explicit CAxisGridSheet(CWnd* parent) : CAcUiTabMainDialog(1071, parent) {}

 protected:
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  // Draws the grid; the dialog comes back when the user does not place it but presses Enter.
  void OnOK() override;
  void OnTab(NMHDR*, LRESULT*);
  void OnRestore();
  void OnDestroy();
  DECLARE_MESSAGE_MAP()

 private:
  CAxisBasePage& Page() { return tabs_.GetCurSel() == 0 ? static_cast<CAxisBasePage&>(rectangular_) : arc_; }
  void ShowTotals();

  CAcUiTab tabs_;
  CStatic firstLabel_, secondLabel_;
  CRectAxisPage rectangular_;
  CArcAxisPage arc_;
};
