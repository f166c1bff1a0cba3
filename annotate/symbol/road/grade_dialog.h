// Dialog 1396: what slope arrows say and how they look.
#pragma once

#include "annotate/frame/controls/flat_button.h"
#include "annotate/symbol/road/grade_settings.h"
#include "platform/package/modeless_dialog.h"

// Run with DoModal while the module's resources are current.
class CRoadGradeDlg : public CModelessDialog {
  DECLARE_DYNAMIC(CRoadGradeDlg)
 public:
  CRoadGradeDlg(const GradeSettings& settings, CWnd* parent)
      : CModelessDialog(1396, parent), settings_(settings) {}
  const GradeSettings& Settings() const { return settings_; }  // after IDOK

 protected:
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  void OnContent(UINT box);
  void OnPickHeight();
  DECLARE_MESSAGE_MAP()

 private:
  void EnableControls();
  GradeSettings settings_;
  CButtonEx pickHeight_;
};
