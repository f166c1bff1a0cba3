// Dialogs 6258 and 1184.
#include "annotate/dimension/edit/equal_parts_dialogs.h"

#include <algorithm>

#include "annotate/frame/controls/blue_tips.h"
#include "annotate/frame/settings_file.h"
#include "platform/windows/base/crt.h"
#include "platform/windows/painting/device_context.h"

enum Control : int {
  kByLength = 6259,
  kText = 6260,
  kByText = 6261,
  kDecimals = 1334,
  kWholeLabel = 1434,
  kWhole = 1444
};
static constexpr wchar_t kParts[] = L"AverInterval", kLabel[] = L"EqualityLabel";

EqualPartsSettings::EqualPartsSettings()
    : byText(SettingsSection(kParts).Number(L"Option") == 1),
      text(SettingsSection(kParts).Text(L"LableInfo", L"EQ")) {}

void EqualPartsSettings::Save() const {
  SettingsSection(kParts).Write(L"Option", byText);
  SettingsSection(kParts).Write(L"LableInfo", text);
}

EqualityLabelSettings::EqualityLabelSettings()
    : decimals(SettingsSection(kLabel).Number(L"Precision", 1)),
      wholeNumbers(SettingsSection(kLabel).Number(L"ChkInteger", 1)) {}

void EqualityLabelSettings::Save() const {
  SettingsSection(kLabel).Write(L"Precision", decimals);
  SettingsSection(kLabel).Write(L"ChkInteger", wholeNumbers);
}

IMPLEMENT_DYNAMIC(CAverIntervalDlg, CModelessDialog)

BEGIN_MESSAGE_MAP(CAverIntervalDlg, CModelessDialog)
ON_BN_CLICKED(kByLength, &CAverIntervalDlg::OnKind)
ON_BN_CLICKED(kByText, &CAverIntervalDlg::OnKind)
END_MESSAGE_MAP()

void CAverIntervalDlg::DoDataExchange(CDataExchange* exchange) {
  CModelessDialog::DoDataExchange(exchange);
  DDX_Radio(exchange, kByLength, settings_.byText);
  DDX_Text(exchange, kText, settings_.text);
}

BOOL CAverIntervalDlg::OnInitDialog() {
  CModelessDialog::OnInitDialog();
  OnKind();
  return TRUE;
}

void CAverIntervalDlg::OnKind() {
  UpdateData(TRUE);
  GetDlgItem(kText)->EnableWindow(settings_.byText);
}

void CAverIntervalDlg::OnOK() {
  UpdateData(TRUE);
  settings_.Save();
  EndDialog(IDOK);
}

IMPLEMENT_DYNAMIC(CEqualityLabelDlg, CModelessDialog)

BEGIN_MESSAGE_MAP(CEqualityLabelDlg, CModelessDialog)
ON_WM_CTLCOLOR()
END_MESSAGE_MAP()

void CEqualityLabelDlg::DoDataExchange(CDataExchange* exchange) {
  CModelessDialog::DoDataExchange(exchange);
  DDX_CBIndex(exchange, kDecimals, settings_.decimals);
  DDX_Check(exchange, kWhole, settings_.wholeNumbers);
}

BOOL CEqualityLabelDlg::OnInitDialog() {
  auto* const decimals = static_cast<CComboBox*>(GetDlgItem(kDecimals));
  for (const wchar_t* number : {L"0", L"0.0", L"0.00", L"0.000"}) decimals->InsertString(-1, number);
  settings_.decimals = std::clamp(settings_.decimals, 0, 3);
  CModelessDialog::OnInitDialog();
  CreateBlueTips(tip_, *this);
  tip_.AddTool(GetDlgItem(kWholeLabel),
               L"检测所选尺寸能否被指定等分数整除，若能则按精度0标注，否则按指定精度标注。");
  return TRUE;
}

HBRUSH CEqualityLabelDlg::OnCtlColor(CDC* dc, CWnd* control, UINT kind) {
  const HBRUSH brush = CModelessDialog::OnCtlColor(dc, control, kind);
  if (control->GetDlgCtrlID() == kWholeLabel) {
    dc->SetTextColor(RGB(52, 152, 255));
    dc->SetBkColor(RGB(245, 245, 245));
  }
  return brush;
}

void CEqualityLabelDlg::OnOK() {
  UpdateData(TRUE);
  settings_.Save();
  EndDialog(IDOK);
}
