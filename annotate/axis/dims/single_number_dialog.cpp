// Dialog 6016.
#include "annotate/axis/dims/single_number_dialog.h"

#include <algorithm>

#include "platform/windows/base/crt.h"
#include "platform/windows/painting/device_context.h"

// Keeps the choices of the dialog in one static record and turns them into a look, a list of
// numbers and a leader length. The getters first read the fields into the record, so the caller
// may use them in whatever order. A change of option reads the fields, writes them back and then
// shows the items and the slide that suit the chosen look.
IMPLEMENT_DYNAMIC(CManualDimAxisDlg, CModelessDialog)

namespace {

enum Control : int {
  kOne = 1149,
  kIsRange,
  kNumbers = 1152,
  kNumbersLabel,
  kAsText,
  kAsCircles,
  kFirst,
  kLast,
  kFirstLabel,
  kLastLabel = 1160,
  kPreview,
  kSeveral,
  kLeader
};

}  // namespace

static struct {
  int several = 0, isRange = 0, asCircles = 0;
  CString numbers[2];  // one, several
  CString first, last, leader = L"10";
} settings;

// A range goes before the choice between circles and text, and neither counts while one number is
// chosen.
static CManualDimAxisDlg::Look ChosenLook() {
  using Dialog = CManualDimAxisDlg;
  if (!settings.several) return Dialog::kOneNumber;
  return settings.isRange ? Dialog::kRange : settings.asCircles ? Dialog::kCircles : Dialog::kTextBeside;
}

BEGIN_MESSAGE_MAP(CManualDimAxisDlg, CModelessDialog)
ON_BN_CLICKED(kOne, &CManualDimAxisDlg::OnOptionChanged)
ON_BN_CLICKED(kSeveral, &CManualDimAxisDlg::OnOptionChanged)
ON_BN_CLICKED(kIsRange, &CManualDimAxisDlg::OnOptionChanged)
ON_BN_CLICKED(kAsText, &CManualDimAxisDlg::OnOptionChanged)
ON_BN_CLICKED(kAsCircles, &CManualDimAxisDlg::OnOptionChanged)
ON_EN_KILLFOCUS(kNumbers, &CManualDimAxisDlg::OnOptionChanged)
ON_WM_PAINT()
END_MESSAGE_MAP()

void CManualDimAxisDlg::DoDataExchange(CDataExchange* exchange) {
  CModelessDialog::DoDataExchange(exchange);
  // The field serves two texts. On reading, it still holds the text of the choice shown last,
  // although the buttons may have moved on: going from one number to several stores the field in
  // numbers[0], and only the writing that follows brings up numbers[1].
  if (!exchange->m_bSaveAndValidate) shownNumbers_ = settings.several;
  auto& numbers = settings.numbers[shownNumbers_];
  DDX_Text(exchange, kNumbers, numbers);
  numbers.Trim();
  DDX_Radio(exchange, kOne, settings.several);
  DDX_Check(exchange, kIsRange, settings.isRange);
  DDX_Radio(exchange, kAsText, settings.asCircles);
  DDX_Text(exchange, kFirst, settings.first);
  DDX_Text(exchange, kLast, settings.last);
  DDX_Text(exchange, kLeader, settings.leader);
}

BOOL CManualDimAxisDlg::OnInitDialog() {
  CModelessDialog::OnInitDialog();
  Combo(kLeader).AddStrings({L"0", L"5", L"10", L"15", L"20", L"25", L"30", L"35", L"40"});
  AddTip(kNumbersLabel, L"输入多个轴号, 以逗号或空格做为分隔。");
  UpdateData(FALSE);
  ShowFields();
  return TRUE;
}

void CManualDimAxisDlg::ShowFields() {
  const auto look = ChosenLook();
  ShowItems({kNumbersLabel, kNumbers}, look != kRange);
  ShowItems({kFirstLabel, kFirst, kLastLabel, kLast}, look == kRange);
  ShowItems({kAsText, kAsCircles}, look == kTextBeside || look == kCircles);
  EnableItems({kIsRange}, settings.several);
  PaintPreview();
}

void CManualDimAxisDlg::PaintPreview() {
  const CString slide = Formatted(L"Kivra(manualdim0%d)", ChosenLook() + 1);
  PaintSlide(*GetDlgItem(kPreview), slide, DrawingGround());
}

// Reading must come first: it saves the text under the old choice before writing shows that of the
// new one.
void CManualDimAxisDlg::OnOptionChanged() {
  UpdateData(TRUE);
  UpdateData(FALSE);
  ShowFields();
}

void CManualDimAxisDlg::OnPaint() {
  // Constructed even though unused here: it validates the window, without which WM_PAINT would
  // keep coming.
  CPaintDC dc(this);
  PaintPreview();
}

CManualDimAxisDlg::Look CManualDimAxisDlg::GetLook() {
  UpdateData(TRUE);
  return ChosenLook();
}

std::vector<CString> CManualDimAxisDlg::GetNumbers() {
  const auto look = GetLook();
  if (look == kRange) return {settings.first, settings.last};
  const auto& text = settings.numbers[settings.several];
  if (look == kOneNumber) return {text};
  return SplitAxisNumbers(text, look == kTextBeside);
}

double CManualDimAxisDlg::GetLeaderLength() {
  UpdateData(TRUE);
  // Text that is no number reads as 0, and a negative length becomes 0 too.
  return std::max(_wtof(settings.leader), 0.0);
}

std::vector<CString> SplitAxisNumbers(CString text, bool once) {
  text.Trim();
  const wchar_t separators[] = {L',', L' ', L'\x3000', L'，'};
  // The order of the array decides, not the place in the text: "1 2,3" is split at the comma into
  // "1 2" and "3".
  const auto* const separator = std::find_if(std::begin(separators), std::end(separators),
                                             [&](wchar_t each) { return text.Find(each) >= 0; });
  std::vector<CString> numbers;
  while (separator != std::end(separators) && !(once && !numbers.empty())) {
    const int end = text.Find(*separator);
    if (end < 0) break;
    numbers.push_back(text.Left(end).Trim());
    // Trimming the rest makes several blanks in a row count as one separator, whereas "1,,2" keeps
    // an empty number in the middle.
    text = text.Mid(end + 1).Trim();
  }
  // The rest is added even when empty, so the list has at least one entry. With once, "1,2,3"
  // gives "1" and "2,3".
  numbers.push_back(text);
  return numbers;
}
