// Dialog 33009.
#include "annotate/text/tools/counting_dialog.h"

#include <utility>

#include "annotate/frame/coordinates.h"
#include "annotate/frame/dialogs.h"
#include "annotate/frame/textdlg/text_field.h"
#include "platform/kernel/services/scale.h"
#include "platform/windows/base/crt.h"

CountingSettings g_counting;

enum Control : int {
  kPickSpacing = 1400,
  kSpacing = 33010,
  kModes = 33011,
  kStep = 33014,
  kRowMode = 33015,
};

IMPLEMENT_DYNAMIC(CPassTextDlg, CModelessDialog)
BEGIN_MESSAGE_MAP(CPassTextDlg, PromptDialog)
ON_BN_CLICKED(kModes, &CPassTextDlg::OnModeClicked)
ON_BN_CLICKED(kRowMode, &CPassTextDlg::OnModeClicked)
ON_EN_SETFOCUS(kStep, &CPassTextDlg::OnFieldEntered)
ON_EN_SETFOCUS(kSpacing, &CPassTextDlg::OnFieldEntered)
ON_CONTROL(EN_CHANGE, kStep, &CPassTextDlg::OnChangeIncrement)
ON_EN_KILLFOCUS(kStep, &CPassTextDlg::OnIncrementLeft)
ON_CONTROL(EN_CHANGE, kSpacing, &CPassTextDlg::OnChangeSpacing)
ON_EN_KILLFOCUS(kSpacing, &CPassTextDlg::OnSpacingLeft)
ON_BN_CLICKED(kPickSpacing, &CPassTextDlg::OnPickSpacing)
END_MESSAGE_MAP()

void CPassTextDlg::DoDataExchange(CDataExchange* exchange) {
  PromptDialog::DoDataExchange(exchange);
  DDX_Control(exchange, kPickSpacing, pickSpacing_);
  DDX_Radio(exchange, kModes, g_counting.mode);
  CString step = g_counting.step, spacing = g_counting.spacing;
  DDX_Text(exchange, kStep, step);
  DDX_Text(exchange, kSpacing, spacing);
  // Others are still being typed.
  if (IsWholeNumber(step)) g_counting.step = step;
  if (_wtof(spacing) > 0) g_counting.spacing = spacing;
}

BOOL CPassTextDlg::OnInitDialog() {
  if (const bool metres = DocGetCurMeterUnitDraw() != 0; std::exchange(g_counting.metres, metres) != metres)
    g_counting.spacing.Format(L"%g", _wtof(g_counting.spacing) * (metres ? 0.001 : 1000));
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

void CPassTextDlg::OnFieldEntered() {
  entered_ = g_counting;
}

void CPassTextDlg::OnChangeIncrement() {
  const CString step = GetDlgItem(kStep)->GetWindowTextW();
  if (step.IsEmpty()) g_counting.step = entered_.step;
  if (step.IsEmpty() || IsWholeNumber(step)) return (void)UpdateData(TRUE);
  Tell(*this, L"请输入≥0的整数。");
  PutBack(*this, kStep, g_counting.step);
}

void CPassTextDlg::OnIncrementLeft() {
  SetDlgItemText(kStep, g_counting.step);
}

// Nothing and "0." may stand until the field is left.
void CPassTextDlg::OnChangeSpacing() {
  const CString spacing = GetDlgItem(kSpacing)->GetWindowTextW();
  if (spacing.SpanIncluding(L"0123456789.") != spacing) return RefuseSpacing();
  if (spacing.IsEmpty()) g_counting.spacing = entered_.spacing;
  UpdateData(TRUE);
}

void CPassTextDlg::OnSpacingLeft() {
  if (_wtof(GetDlgItem(kSpacing)->GetWindowTextW()) <= 0) RefuseSpacing();
}

// The last one that was right comes back.
void CPassTextDlg::RefuseSpacing() {
  AfxMessageBox(L"请输入>0的数值。");
  PutBack(*this, kSpacing, g_counting.spacing);
}

void CPassTextDlg::OnPickSpacing() {
  UpdateData(TRUE);
  double spacing = _wtof(g_counting.spacing);
  BeginEditorCommand();
  if (GetDistWithDefault(L"\n间距", spacing, kAboveZero) == RTNORM)
    g_counting.spacing.Format(DocGetCurMeterUnitDraw() ? L"%.3lf" : L"%.0lf", spacing);
  CompleteEditorCommand();
  UpdateData(FALSE);
}
