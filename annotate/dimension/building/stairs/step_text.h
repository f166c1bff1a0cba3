// The text on the dimension of a flight, "280×8=2240", and the dialog that sets how its treads are written.
#pragma once

#include "platform/package/modeless_dialog.h"
#include "platform/windows/controls/toolbars.h"

// Lengths in drawing units; the text gives them as dimensions of the drawing do. steps: those of the flight,
// one more than its treads.
CString FormatStairStepText(double stepWidth, int steps, double length);

class CStairDimensionDlg : public CModelessDialog {
  DECLARE_DYNAMIC(CStairDimensionDlg)
 public:
  explicit CStairDimensionDlg(CWnd* parent = nullptr) : CModelessDialog(1433, parent) {}

 protected:
  BOOL OnInitDialog() override;
  void OnOK() override;
  HBRUSH OnCtlColor(CDC* dc, CWnd* control, UINT kind);
  DECLARE_MESSAGE_MAP()

 private:
  CToolTipCtrl tip_;
};
