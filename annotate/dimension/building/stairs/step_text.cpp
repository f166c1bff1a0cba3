// Step texts, by the settings that the dialog keeps.
#include "annotate/dimension/building/stairs/step_text.h"

#include <cmath>

#include "annotate/frame/controls/blue_tips.h"
#include "annotate/frame/settings_file.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/scale.h"
#include "platform/windows/base/crt.h"
#include "platform/windows/painting/device_context.h"

// Writes the step text of a flight and runs the dialog that sets its precision. The two meet only
// in the settings section: the dialog stores the precision as the text of its list entry together
// with a check mark, and the formatter reads both again on each call, so a change takes effect
// with the next text.
static constexpr wchar_t kSection[] = L"DIMSTAIR";
static constexpr const wchar_t* kPrecisions[] = {L"0", L"0.0", L"0.00", L"0.000"};

namespace {

enum Control : int { kPrecision = 1431, kCheckWhole = 1432, kCheckLabel = 1435 };

}  // namespace

static CString Stored(const wchar_t* key) {
  return SettingsSection(kSection).Text(key);
}

CString FormatStairStepText(double stepWidth, int steps, double length) {
  double width = stepWidth / FromMillimetres(1);
  // Tested in millimetres, before any change to metres, so that 0.28 m counts as the whole number
  // 280.
  const bool isWhole = std::abs(width - std::round(width)) < VekGeLib::NumberTolerance;
  if (isWhole) width = std::round(width);
  const CString precision = Stored(L"Accuracy");
  // A stored text that matches no entry leaves no decimals.
  int decimals = 0;
  for (int i = 0; i < 4; i++)
    if (precision == kPrecisions[i]) decimals = i;
  if (isWhole && _wtoi(Stored(L"ChkInteger"))) decimals = 0;
  const bool inMetres = DimensionsShowMetres();
  // Metres need three more decimals to keep the millimetres: 280 becomes 0.280.
  const int more = inMetres ? 3 : 0;
  const double unit = inMetres ? 1000 : 1;
  return Formatted(L"%.*f×%d=%.*f", decimals + more, width / unit, steps - 1, more,
                   length / FromMillimetres(unit));
}

IMPLEMENT_DYNAMIC(CStairDimensionDlg, CModelessDialog)
BEGIN_MESSAGE_MAP(CStairDimensionDlg, CModelessDialog)
ON_WM_CTLCOLOR()
END_MESSAGE_MAP()

BOOL CStairDimensionDlg::OnInitDialog() {
  CModelessDialog::OnInitDialog();
  auto& precision = Combo(kPrecision);
  for (int i = 0; i < 4; i++) precision.InsertString(i, kPrecisions[i]);
  CreateBlueTips(tip_, *this);
  tip_.AddTool(
      GetDlgItem(kCheckLabel),
      L"当检测到踏步宽度是整数时，踏步宽按精度0标注;当检测到踏步宽度不是整数时，踏步宽按指定精度标注.");
  const CString stored = Stored(L"Accuracy");
  // With nothing stored yet, the dialog offers one decimal and the check mark set.
  precision.SetCurSel(stored.IsEmpty() ? 1 : precision.FindStringExact(-1, stored));
  Button(kCheckWhole).SetCheck(stored.IsEmpty() || _wtoi(Stored(L"ChkInteger")));
  return TRUE;
}

void CStairDimensionDlg::OnOK() {
  CString precision;
  GetDlgItemText(kPrecision, precision);
  const SettingsSection stored(kSection);
  stored.Write(L"Accuracy", precision);
  stored.Write(L"ChkInteger", Button(kCheckWhole).GetCheck());
  CModelessDialog::OnOK();
}

HBRUSH CStairDimensionDlg::OnCtlColor(CDC* dc, CWnd* control, UINT kind) {
  // The base class goes first, so that the colours set below are the ones that remain.
  const HBRUSH brush = CModelessDialog::OnCtlColor(dc, control, kind);
  if (control->GetDlgCtrlID() == kCheckLabel) {
    dc->SetTextColor(RGB(52, 152, 255));
    dc->SetBkColor(RGB(245, 245, 245));
  }
  return brush;
}
