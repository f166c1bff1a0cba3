// Dialog 33009.
#include "annotate/text/tools/counting_dialog.h"

#include "annotate/frame/coordinates.h"
#include "platform/kernel/services/scale.h"
#include "platform/windows/base/crt.h"

CountingSettings g_counting;

namespace {

enum Control : int {
  kPickSpacing = 1400,
  kSpacing = 33010,
  kModes = 33011,
  kStep = 33014,
  kRowMode = 33015,
};

}  // namespace

IMPLEMENT_DYNAMIC(CPassTextDlg, CModelessDialog)
BEGIN_MESSAGE_MAP(CPassTextDlg, PromptDialog)
ON_BN_CLICKED(kModes, &CPassTextDlg::OnModeClicked)
ON_BN_CLICKED(kRowMode, &CPassTextDlg::OnModeClicked)
ON_CONTROL(EN_CHANGE, kStep, &CPassTextDlg::OnChangeIncrement)
ON_EN_KILLFOCUS(kStep, &CPassTextDlg::OnIncrementLeft)
ON_CONTROL(EN_CHANGE, kSpacing, &CPassTextDlg::OnChangeSpacing)
ON_EN_KILLFOCUS(kSpacing, &CPassTextDlg::OnSpacingLeft)
ON_BN_CLICKED(kPickSpacing, &CPassTextDlg::OnPickSpacing)
END_MESSAGE_MAP()

CPassTextDlg::CPassTextDlg(CWnd* parent)
    : PromptDialog(33009, parent),
      step_(*this, kStep, g_counting.step, NumberKind::kWhole, L"请输入≥0的整数。"),
      typedSpacing_(*this, kSpacing, spacing_, NumberKind::kPositive, L"请输入>0的数值。") {}

void CPassTextDlg::DoDataExchange(CDataExchange* exchange) {
  PromptDialog::DoDataExchange(exchange);
  DDX_Control(exchange, kPickSpacing, pickSpacing_);
  DDX_Radio(exchange, kModes, g_counting.mode);
  ExchangeNumberText(exchange, kStep, g_counting.step, NumberKind::kWhole);
  ExchangeNumberText(exchange, kSpacing, spacing_, NumberKind::kPositive);
}

BOOL CPassTextDlg::OnInitDialog() {
  spacing_.Format(L"%g", FromMillimetres(g_counting.spacing));
  PromptDialog::OnInitDialog();
  TintButtons({&pickSpacing_});
  EnableSpacing();
  return TRUE;
}

void CPassTextDlg::EnableSpacing() {
  EnableItems({kSpacing, kPickSpacing}, g_counting.mode == kInARow);
}

void CPassTextDlg::DisableModeButtons() {
  EnableItems({kModes, kRowMode}, false);
}

void CPassTextDlg::OnModeClicked() {
  const int before = g_counting.mode;
  UpdateData(TRUE);
  EnableSpacing();
  if (g_counting.mode != before) Restart();
}

void CPassTextDlg::OnChangeSpacing() {
  typedSpacing_.Typed();
  g_counting.spacing = _wtof(spacing_) / FromMillimetres(1);
}

void CPassTextDlg::OnSpacingLeft() {
  typedSpacing_.Left();
}

void CPassTextDlg::OnPickSpacing() {
  double spacing = FromMillimetres(g_counting.spacing);
  BeginEditorCommand();
  if (GetDistWithDefault(L"\n间距", spacing, kAboveZero) == RTNORM)
    spacing_.Format(DocGetCurMeterUnitDraw() ? L"%.3lf" : L"%.0lf", spacing);
  CompleteEditorCommand();
  SetDlgItemText(kSpacing, spacing_);
}
