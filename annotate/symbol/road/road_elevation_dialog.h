// Dialog 1138: whether heights of roads come from two marks or from one and a slope. It stays open beside the
// prompts of its command.
#pragma once

#include "annotate/frame/dialogs.h"

class CRoadElevDlg : public PromptDialog {
 public:
  explicit CRoadElevDlg(CWnd* parent);
  ~CRoadElevDlg() override;  // keeps the settings
  int GetMode() const;       // 0 two marks, 1 one mark and a slope
  double GetSlope() const;   // percent

 protected:
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  void OnMode();
  void OnSlopeLeft();
  HBRUSH OnCtlColor(CDC* dc, CWnd* control, UINT kind);
  DECLARE_MESSAGE_MAP()
};
