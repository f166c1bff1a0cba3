// Dialog 6322: what labels say of holes, and which holes get one. It stays open beside the prompts.
#pragma once

#include "annotate/dimension/building/holes/hole_dialog.h"
#include "annotate/dimension/building/holes/hole_label_text.h"
#include "annotate/frame/text_history.h"
#include "platform/windows/controls/toolbars.h"

class CDrawHoleLeaderDlg : public HoleDialog {
  DECLARE_DYNAMIC(CDrawHoleLeaderDlg)
 public:
  enum Mode { kOneByOne, kBatch, kRefresh };
  explicit CDrawHoleLeaderDlg(CWnd* parent) : HoleDialog(6322, parent) {}
  const HoleLabelSettings& Settings();
  static Mode GetMode();                                           // kept while the module is loaded
  bool HasNewMode() { return std::exchange(hasNewMode_, false); }  // the prompt was cancelled for it
  bool LayerFollowsHole() const;
  BOOL DestroyWindow() override;

 protected:
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  void OnMode(UINT button);
  void OnChange();
  void OnTextLeft();
  void OnSizeLeft();
  BOOL OnTipText(UINT, NMHDR* question, LRESULT* result) { return GiveTipText(question, result); }
  DECLARE_MESSAGE_MAP()

 private:
  void EnableFields();
  HoleLabelSettings settings_;
  const KeptSettings kept_{L"CDrawHoleLeaderDlg",
                           {{L"ChkSuperPrefix", &settings_.ChkSuperPrefix},
                            {L"ChkSuperSuffix", &settings_.ChkSuperSuffix},
                            {L"ChkSubScriptText", &settings_.ChkSubScriptText},
                            {L"ManualInput", &settings_.ManualInput},
                            {L"EleBase", &settings_.EleBase},
                            {L"IsHPuls", &settings_.IsHPuls},
                            {L"IsSignFixSize", &settings_.IsSignFixSize},
                            {L"IsAutoLabUnit", &settings_.IsAutoLabUnit},
                            {L"StrSuperPrefix", &settings_.StrSuperPrefix},
                            {L"StrSuperSuffix", &settings_.StrSuperSuffix},
                            {L"StrManualInput", &settings_.StrManualInput},
                            {L"StrHPuls", &settings_.StrHPuls},
                            {L"StrAutoLableUnit", &settings_.StrAutoLableUnit},
                            {L"StrSignOper", &settings_.StrSignOper},
                            {L"StrSignFixSize", &settings_.StrSignFixSize},
                            {L"StrArrorStyle", &settings_.StrArrorStyle},
                            {L"StrElePrecision", &settings_.StrElePrecision}}};
  TextHistory histories_[3] = {TextHistory(L"superPrefix.his"), TextHistory(L"superSuffix.his"),
                               TextHistory(L"manualInput.his")};
  CToolBarCtrl modes_;
  bool hasNewMode_ = false;
};
