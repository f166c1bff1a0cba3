// Fields of dialog 1042.
#include "annotate/table/split_dialog.h"

#include "annotate/frame/controls/typed_number.h"
#include "annotate/frame/dialogs.h"

namespace {

// Edits a copy of the split settings, which the caller takes back after OK. DoDataExchange moves
// values between m_settings and the controls, OnChoice enables the fields that the chosen mode
// uses, and CheckNumber repairs a field as it loses the focus. The range of 1 to 100 is tested on
// saving.
enum Control : int {
  kWithTitle = 1081,
  kAutomatic = 1085,
  kCountSpin = 1091,
  kCount = 1092,
  kHeaderSpin = 1094,
  kHeaderRows = 1095,
  kByRows = 1096,
  kByColumns = 1097,
  kHeaderLabel = 1101,
  kCountLabel = 1102
};

}  // namespace

IMPLEMENT_DYNAMIC(CSplitSheet, LumCAcUiDialog)

BEGIN_MESSAGE_MAP(CSplitSheet, LumCAcUiDialog)
ON_BN_CLICKED(kByRows, &CSplitSheet::OnChoice)
ON_BN_CLICKED(kByColumns, &CSplitSheet::OnChoice)
ON_BN_CLICKED(kAutomatic, &CSplitSheet::OnChoice)
ON_EN_KILLFOCUS(kCount, &CSplitSheet::OnKillFocusCount)
ON_EN_KILLFOCUS(kHeaderRows, &CSplitSheet::OnKillFocusHeaderRows)
END_MESSAGE_MAP()

void CSplitSheet::DoDataExchange(CDataExchange* exchange) {
  LumCAcUiDialog::DoDataExchange(exchange);
  DDX_Control(exchange, kCountSpin, countSpin_);
  DDX_Control(exchange, kHeaderSpin, headerSpin_);
  // byColumns is the index within the radio group: 0 for kByRows, 1 for the button after it.
  DDX_Radio(exchange, kByRows, m_settings.byColumns);
  DDX_Check(exchange, kWithTitle, m_settings.withTitle);
  DDX_Check(exchange, kAutomatic, m_settings.automatic);
  // A number that does not count now may stay as it is.
  const auto exchangeNumber = [&](int id, int& number, bool counts) {
    // Loading fills both fields, even a disabled one. On saving, a skipped number keeps its value
    // in m_settings.
    if (exchange->m_bSaveAndValidate && !counts) return;
    DDX_Text(exchange, id, number);
    // DDV reports on the control exchanged last, so it has to follow its own DDX_Text.
    DDV_MinMaxInt(exchange, number, 1, 100);
  };
  exchangeNumber(kHeaderRows, m_settings.headerRows, !m_settings.byColumns);
  exchangeNumber(kCount, m_settings.count, m_settings.automatic);
}

BOOL CSplitSheet::OnInitDialog() {
  LumCAcUiDialog::OnInitDialog();
  countSpin_.SetBuddy(GetDlgItem(kCount));
  headerSpin_.SetBuddy(GetDlgItem(kHeaderRows));
  for (CSpinButtonCtrl* const spin : {&countSpin_, &headerSpin_}) spin->SetRange(0, 100);
  // Comes after the base call, which has loaded the buttons that OnChoice reads.
  OnChoice();
  return TRUE;
}

// A press on Cancel takes the focus from a field, which must not complain then.
BOOL CSplitSheet::PreTranslateMessage(MSG* message) {
  // Seen before the press is dispatched, thus before the field loses the focus. The next left
  // press sets the flag anew.
  if (message->message == WM_LBUTTONDOWN) cancelling_ = message->hwnd == GetDlgItem(IDCANCEL);
  return LumCAcUiDialog::PreTranslateMessage(message);
}

void CSplitSheet::OnChoice() {
  // Read from the buttons, as m_settings does not follow clicks.
  const bool byRows = Button(kByRows).GetCheck() != 0, automatic = Button(kAutomatic).GetCheck() != 0;
  EnableItems({kHeaderLabel, kHeaderRows, kHeaderSpin}, byRows);
  EnableItems({kCountLabel, kCount, kCountSpin}, automatic);
  SetDlgItemText(kCountLabel, byRows ? L"指定行数:" : L"指定列数:");
  SetDlgItemText(IDOK, automatic ? L"拆分" : L"拆分<");
}

// A number that cannot be meant gives way to the last one.
void CSplitSheet::CheckNumber(int id, int valid) {
  auto& edit = static_cast<CEdit&>(*GetDlgItem(id));
  if (cancelling_ || ReadNumber(edit.GetWindowTextW(), NumberKind::kCount)) return;
  const CString text = Formatted(L"%d", valid);
  // Replaced before the message opens, so a further loss of focus finds a valid number.
  edit.SetWindowText(text);
  Tell(*this, L"请输入大于0的整数！", MB_ICONEXCLAMATION);
  edit.SetFocus();
  edit.SetSel(text.GetLength(), text.GetLength());
}

void CSplitSheet::OnKillFocusCount() {
  CheckNumber(kCount, m_settings.count);
}
void CSplitSheet::OnKillFocusHeaderRows() {
  CheckNumber(kHeaderRows, m_settings.headerRows);
}
