// Dialogs 6258 and 1184.
#include "annotate/dimension/edit/equal_parts_dialogs.h"

#include <algorithm>

#include "annotate/frame/controls/blue_tips.h"
#include "platform/windows/base/crt.h"
#include "platform/windows/painting/device_context.h"

namespace {

// Keeps the label settings of the two equal-parts commands and runs the dialogs that change them.
// Each settings type has one Exchange that reads or writes by its argument: the constructors read,
// so a dialog opens with the stored values, and OnOK takes the controls over and writes them back.
// Closing a dialog in another way stores nothing.
enum Control : int {
  kByLength = 6259,
  kText = 6260,
  kByText = 6261,
  kDecimals = 1334,
  kWholeLabel = 1434,
  kWhole = 1444
};

}  // namespace

void EqualPartsSettings::Exchange(SettingsWay way) {
  const SettingsExchange stored(L"AverInterval", way);
  stored.Switch(L"Option", byText);
  // The key names are what stored settings are found by, so their spelling has to stay.
  stored.Value(L"LableInfo", text);
}

void EqualityLabelSettings::Exchange(SettingsWay way) {
  const SettingsExchange stored(L"EqualityLabel", way);
  stored.Value(L"Precision", decimals);
  stored.Value(L"ChkInteger", wholeNumbers);
}

IMPLEMENT_DYNAMIC(CAverIntervalDlg, CModelessDialog)

BEGIN_MESSAGE_MAP(CAverIntervalDlg, CModelessDialog)
ON_BN_CLICKED(kByLength, &CAverIntervalDlg::OnKind)
ON_BN_CLICKED(kByText, &CAverIntervalDlg::OnKind)
END_MESSAGE_MAP()

void CAverIntervalDlg::DoDataExchange(CDataExchange* exchange) {
  CModelessDialog::DoDataExchange(exchange);
  // The radio group gives the index of the chosen button: 0 for the length, 1 for the text, which
  // then serves as a truth value.
  DDX_Radio(exchange, kByLength, settings_.byText);
  DDX_Text(exchange, kText, settings_.text);
}

BOOL CAverIntervalDlg::OnInitDialog() {
  CModelessDialog::OnInitDialog();
  // Must follow the base call, which fills the controls; OnKind reads them back.
  OnKind();
  return TRUE;
}

void CAverIntervalDlg::OnKind() {
  // The choice has to reach settings_ before it can decide whether the text field is enabled.
  UpdateData(TRUE);
  EnableItems({kText}, settings_.byText);
}

void CAverIntervalDlg::OnOK() {
  UpdateData(TRUE);
  settings_.Exchange(SettingsWay::kWrite);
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
  // The strings go in before the base call, because that selects one by index. The index is the
  // number of decimals, so the order matters.
  Combo(kDecimals).AddStrings({L"0", L"0.0", L"0.00", L"0.000"});
  // A stored 5 becomes 3, since the list has no entry beyond that.
  settings_.decimals = std::clamp(settings_.decimals, 0, 3);
  CModelessDialog::OnInitDialog();
  CreateBlueTips(tip_, *this);
  tip_.AddTool(GetDlgItem(kWholeLabel),
               L"检测所选尺寸能否被指定等分数整除，若能则按精度0标注，否则按指定精度标注。");
  return TRUE;
}

// Runs whenever a control is about to be painted; only the label that carries the tip gets its own
// colours.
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
  settings_.Exchange(SettingsWay::kWrite);
  EndDialog(IDOK);
}
