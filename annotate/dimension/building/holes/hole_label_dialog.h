// Dialog 6322: what labels say of holes, and which holes get one. It stays open beside the prompts.
#pragma once

#include "annotate/dimension/building/holes/hole_dialog.h"
#include "annotate/dimension/building/holes/hole_label_text.h"
#include "annotate/frame/settings_file.h"
#include "annotate/frame/text_history.h"
#include "platform/windows/controls/toolbars.h"

class CDrawHoleLeaderDlg : public HoleDialog {
  DECLARE_DYNAMIC(CDrawHoleLeaderDlg)
 public:
  enum Mode { kOneByOne, kBatch, kRefresh };
  explicit CDrawHoleLeaderDlg(CWnd* parent);
  ~CDrawHoleLeaderDlg() override;  // keeps the settings
  const HoleLabelSettings& Settings();
  void ForgetNewTexts();  // once a new label has them
  static Mode GetMode();  // kept while the module is loaded
  bool LayerFollowsHole() const;
  BOOL DestroyWindow() override;

 protected:
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;
  void OnMode(UINT button);
  void OnChange();
  void OnTextLeft();
  void OnSizeLeft();
  BOOL OnTipText(UINT, NMHDR* question, LRESULT* result) { return GiveTipText(question, result); }
  DECLARE_MESSAGE_MAP()

 private:
  void Exchange(SettingsWay way);
  void EnableFields();
  HoleLabelSettings settings_;
  TextHistory histories_[3] = {TextHistory(L"superPrefix.his"), TextHistory(L"superSuffix.his"),
                               TextHistory(L"manualInput.his")};
  CToolBarCtrl modes_;
};
