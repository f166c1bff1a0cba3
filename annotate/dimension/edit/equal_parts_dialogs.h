// How equal parts of a dimension are labelled: the settings of two commands, and their dialogs.
#pragma once

#include "annotate/frame/settings_file.h"
#include "platform/package/modeless_dialog.h"
#include "platform/windows/controls/toolbars.h"

// Each part shows its length, or all the same text.
struct EqualPartsSettings {
  EqualPartsSettings() { Exchange(SettingsWay::kRead); }  // as the user left them
  void Exchange(SettingsWay way);
  int byText = 0;
  CString text = L"EQ";
};

// The length of a part in a label like 1000X3=3000.
struct EqualityLabelSettings {
  EqualityLabelSettings() { Exchange(SettingsWay::kRead); }
  void Exchange(SettingsWay way);
  int decimals = 1;
  int wholeNumbers = 1;  // show no decimals where the division leaves none
};

// Both are run with DoModal while the module's resources are current.
class CAverIntervalDlg : public CModelessDialog {
  DECLARE_DYNAMIC(CAverIntervalDlg)
 public:
  explicit CAverIntervalDlg(CWnd* parent) : CModelessDialog(6258, parent) {}
  const EqualPartsSettings& Settings() const { return settings_; }

 protected:
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  void OnOK() override;
  void OnKind();
  DECLARE_MESSAGE_MAP()

 private:
  EqualPartsSettings settings_;
};

class CEqualityLabelDlg : public CModelessDialog {
  DECLARE_DYNAMIC(CEqualityLabelDlg)
 public:
  explicit CEqualityLabelDlg(CWnd* parent) : CModelessDialog(1184, parent) {}

 protected:
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  void OnOK() override;
  HBRUSH OnCtlColor(CDC* dc, CWnd* control, UINT kind);
  DECLARE_MESSAGE_MAP()

 private:
  EqualityLabelSettings settings_;
  CToolTipCtrl tip_;
};
