// Dialog 52036.
#include "annotate/axis/labels/further_numbers_dialog.h"

#include <vector>

#include "annotate/frame/controls/typed_number.h"
#include "platform/kernel/services/options.h"
#include "platform/windows/base/crt.h"
#include "platform/windows/painting/device_context.h"

IMPLEMENT_DYNAMIC(CMutiLabelDlg, CModelessDialog)

namespace {

enum Control : int {
  kFramedLabel = 33027,
  kWholeLabel,
  kWhole = 52037,
  kOneSide,
  kFramed,
  kIgnoresSub,
  kBothSides,
  kRows
};

}  // namespace

// Shared by all dialogs of this class: the next one starts with the last choice and offers the
// counts typed so far.
static struct {
  int framed = 0, oneSide = 0, ignoresSub = 0;
  CString rows = L"1";
  std::vector<CString> offered = {L"1", L"2", L"3", L"4", L"5"};
  bool isFirstRun = true;
} settings;

BEGIN_MESSAGE_MAP(CMutiLabelDlg, CModelessDialog)
ON_BN_CLICKED(kWhole, &CMutiLabelDlg::OnOptionChanged)
ON_BN_CLICKED(kFramed, &CMutiLabelDlg::OnOptionChanged)
ON_BN_CLICKED(kBothSides, &CMutiLabelDlg::OnOptionChanged)
ON_BN_CLICKED(kOneSide, &CMutiLabelDlg::OnOptionChanged)
ON_BN_CLICKED(kIgnoresSub, &CMutiLabelDlg::OnOptionChanged)
ON_STN_CLICKED(kWholeLabel, &CMutiLabelDlg::OnWhole)
ON_STN_CLICKED(kFramedLabel, &CMutiLabelDlg::OnFramed)
ON_CBN_SELCHANGE(kRows, &CMutiLabelDlg::OnRowsChosen)
ON_CBN_KILLFOCUS(kRows, &CMutiLabelDlg::OnRowsLeft)
ON_WM_CTLCOLOR()
END_MESSAGE_MAP()

// The first time the package's own option counts, later the last choice.
CMutiLabelDlg::CMutiLabelDlg(CWnd* parent) : PromptDialog(52036, parent) {
  if (settings.isFirstRun) settings.ignoresSub = g_bIgnoreAttach != 0;
  settings.isFirstRun = false;
}

void CMutiLabelDlg::DoDataExchange(CDataExchange* exchange) {
  PromptDialog::DoDataExchange(exchange);
  // The place in the radio group: 0 for whole sets, 1 for framed numbers, the same values that
  // ChooseNumbers gets from clicks on the texts.
  DDX_Radio(exchange, kWhole, settings.framed);
  DDX_Radio(exchange, kBothSides, settings.oneSide);
  DDX_Check(exchange, kIgnoresSub, settings.ignoresSub);
}

BOOL CMutiLabelDlg::OnInitDialog() {
  PromptDialog::OnInitDialog();
  ShowItems({IDOK, IDCANCEL}, false);
  // Their texts stand beside them, in a colour of their own.
  for (const int id : {kWhole, kFramed}) GetDlgItem(id)->SetWindowTextW(L"");
  for (const int id : {kWhole, kWholeLabel}) AddTip(id, L"选中轴号整体复制");
  for (const int id : {kFramed, kFramedLabel}) AddTip(id, L"框选轴圈局部复制");
  Combo(kRows).AddStrings(settings.offered);
  // Looked up by its text, since typed counts join the list and a place in it does not tell the
  // number.
  Combo(kRows).SetCurSel(Combo(kRows).FindStringExact(-1, settings.rows));
  return TRUE;
}

void CMutiLabelDlg::ChooseNumbers(int framed) {
  // Reads the other options first, as the write below sets all the controls from the settings.
  UpdateData(TRUE);
  settings.framed = framed;
  UpdateData(FALSE);
}

void CMutiLabelDlg::OnRowsChosen() {
  if (Combo(kRows).GetCurSel() >= 0) Combo(kRows).GetLBText(Combo(kRows).GetCurSel(), settings.rows);
}

void CMutiLabelDlg::OnRowsLeft() {
  auto& rows = Combo(kRows);
  CString typed = rows.GetWindowTextW();
  if (const auto count = ReadNumber(typed, NumberKind::kCount)) {
    constexpr int mostRows = 100;
    // 250 becomes 100. The text itself is replaced, so that the list and the settings get the
    // capped count.
    if (*count > mostRows) typed.Format(L"%d", mostRows);
    settings.rows = typed;
    // A count that is in the list is not added twice. A new one also goes into offered, from which
    // OnInitDialog fills the next dialog.
    if (rows.FindStringExact(-1, typed) < 0) {
      rows.AddString(typed);
      settings.offered.push_back(typed);
    }
  } else {
    Tell(*this, L"请输入>0的整数!");
  }
  // Input that is no count has left settings.rows alone, so this puts the last good one back.
  rows.SetCurSel(rows.FindStringExact(-1, settings.rows));
}

HBRUSH CMutiLabelDlg::OnCtlColor(CDC* dc, CWnd* control, UINT kind) {
  // The base class goes first, so that the colour below is the last one set.
  const HBRUSH ground = PromptDialog::OnCtlColor(dc, control, kind);
  const int id = control->GetDlgCtrlID();
  if (id == kWholeLabel || id == kFramedLabel) dc->SetTextColor(RGB(0, 191, 255));
  return ground;
}

bool CMutiLabelDlg::CopiesWholeSets() {
  // The dialog stays open while the user picks, so the controls are read anew at each question.
  UpdateData(TRUE);
  return !settings.framed;
}

bool CMutiLabelDlg::CopiesOneSide() {
  UpdateData(TRUE);
  return settings.oneSide != 0;
}

bool CMutiLabelDlg::IgnoresSubNumbers() {
  UpdateData(TRUE);
  return settings.ignoresSub != 0;
}

int CMutiLabelDlg::GetRowCount() {
  // Taken from the settings, not from the control: a typed count takes effect once the box loses
  // the focus and OnRowsLeft has checked it.
  return _wtoi(settings.rows);
}
