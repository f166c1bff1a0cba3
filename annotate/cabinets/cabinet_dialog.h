// Dialog 57215: the look of cabinets and how they are placed. It stays open beside the prompts, and a change
// of what they ask for cancels them.
#pragma once

#include "annotate/cabinets/cabinet_run.h"
#include "annotate/frame/dialogs.h"
#include "annotate/frame/settings_file.h"
#include "platform/windows/controls/toolbars.h"

class CArrangeCabinetsDlg : public PromptDialog {
  DECLARE_DYNAMIC(CArrangeCabinetsDlg)
 public:
  enum Layout { kTwoPoints, kTwoCorners, kPath };
  explicit CArrangeCabinetsDlg(CWnd* parent);
  CabinetSettings m_settings;
  int LayoutMode = kTwoPoints;
  void AskDepth();  // in the drawing; the dialog asks for it by Event::Refresh
  BOOL DestroyWindow() override;

 protected:
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  void OnStyle(UINT preview);
  void OnLayout(UINT button);
  void OnPickDepth();
  void OnChoice();
  void OnWidthLabel(UINT label);
  void OnDepthChosen();
  void OnPaint();
  HBRUSH OnCtlColor(CDC* dc, CWnd* control, UINT kind);
  void OnActivate(UINT state, CWnd* other, BOOL minimised);
  BOOL OnTipText(UINT, NMHDR* question, LRESULT* result) { return GiveTipText(question, result); }
  DECLARE_MESSAGE_MAP()

 private:
  void Exchange(SettingsWay way);
  void ExchangeLength(CDataExchange* exchange, int id, double& length);
  void EnableFields();
  void FillLayers();
  CToolBarCtrl layouts_;
};
