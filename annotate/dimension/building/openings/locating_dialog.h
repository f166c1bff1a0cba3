// The dialog beside the dimensions of single openings: what they are located by. The choice lasts as long as
// the module is loaded.
#pragma once

#include "annotate/frame/dialogs.h"

enum LocateMode : int {
  kByAxis = 0,  // the nearest axis
  kByPier = 1,  // the end of the wall's face
  kByBoth = 2,  // both, and every axis between them
};

class CInsideDoorTagDlg : public PromptDialog {
  DECLARE_DYNAMIC(CInsideDoorTagDlg)
 public:
  explicit CInsideDoorTagDlg(CWnd* parent) : PromptDialog(1157, parent) {}
  static LocateMode GetLocateMode();

 protected:
  void DoDataExchange(CDataExchange* exchange) override;
  void OnModeClicked();
  DECLARE_MESSAGE_MAP()
};
