// Fields of dialog 1443.
#include "annotate/table/office/import_dialog.h"

#include <cfloat>

namespace {

// Moves import settings between the controls, an ImportSettings and the store under section_. The
// constructor already reads the store, so GetSettings gives usable values even if the dialog is
// never shown. While it is shown, a click on a sizing button or on the split box runs
// DoDataExchange, which takes over the controls and enables the fields that the choice needs. OnOK
// validates, reads the controls and only then writes the store. The four sizing ids must stay
// consecutive, because one command range from the first to the last covers them.
enum Control : int {
  kAutomaticHeight = 1339,
  kFixedHeight,
  kAutomaticWidth,
  kFixedWidth,
  kPieceRows = 1471,
  kRowHeight = 1502,
  kColumnWidth,
  kSplits,
  kHeaderRows = 6287,
  kHeaderSpin
};

}  // namespace

IMPLEMENT_DYNAMIC(CDlgExcel2Sheet, CModelessDialog)

BEGIN_MESSAGE_MAP(CDlgExcel2Sheet, CModelessDialog)
ON_COMMAND_RANGE(kAutomaticHeight, kFixedWidth, &CDlgExcel2Sheet::OnSizing)
ON_BN_CLICKED(kSplits, &CDlgExcel2Sheet::OnChoice)
END_MESSAGE_MAP()

CDlgExcel2Sheet::CDlgExcel2Sheet(const wchar_t* section, CWnd* parent)
    : CModelessDialog(1443, parent), section_(section) {
  SetDialogName(section);
  Exchange(SettingsWay::kRead);
}

// One list serves both directions, with way deciding between reading and writing. The strings are
// the keys in the store, so a renamed key no longer finds the value saved under the old one.
void CDlgExcel2Sheet::Exchange(SettingsWay way) {
  const SettingsExchange stored(section_, way);
  stored.Value(L"IfRowHeightFix", settings_.IfRowHeightFix);
  stored.Value(L"IfColumnWidthFix", settings_.IfColumnWidthFix);
  stored.Value(L"RowHeight", settings_.RowHeight);
  stored.Value(L"ColumnWidth", settings_.ColumnWidth);
  stored.Value(L"SplitRowNum", settings_.SplitRowNum);
  stored.Value(L"IfSplitSheet", settings_.IfSplitSheet);
  stored.Value(L"TableTitleRowNum", settings_.TableTitleRowNum);
}

// Whole sizes show one decimal: 7.0.
static void ExchangeSize(CDataExchange* exchange, int id, double& size) {
  if (exchange->m_bSaveAndValidate) return DDX_Text(exchange, id, size);
  // %g drops needless zeros, so 7 comes out as "7" and is formatted again as "7.0", while 7.25
  // already has its point and stays.
  CString text = Formatted(L"%g", size);
  if (text.Find(L'.') < 0) text.Format(L"%.1f", size);
  DDX_Text(exchange, id, text);
}

void CDlgExcel2Sheet::DoDataExchange(CDataExchange* exchange) {
  CModelessDialog::DoDataExchange(exchange);
  DDX_Control(exchange, kRowHeight, rowHeight_);
  DDX_Control(exchange, kColumnWidth, columnWidth_);
  DDX_Control(exchange, kPieceRows, pieceRows_);
  DDX_Control(exchange, kHeaderRows, headerRows_);
  DDX_Control(exchange, kHeaderSpin, headerSpin_);
  // DDX_Radio counts buttons from the first of the group: 0 is automatic and 1 is fixed, so the
  // number also works as the flag that enables the size fields below.
  DDX_Radio(exchange, kAutomaticHeight, settings_.IfRowHeightFix);
  DDX_Radio(exchange, kAutomaticWidth, settings_.IfColumnWidthFix);
  DDX_Check(exchange, kSplits, settings_.IfSplitSheet);
  ExchangeSize(exchange, kRowHeight, settings_.RowHeight);
  ExchangeSize(exchange, kColumnWidth, settings_.ColumnWidth);
  DDX_Text(exchange, kPieceRows, settings_.SplitRowNum);
  DDX_Text(exchange, kHeaderRows, settings_.TableTitleRowNum);
  // Has to follow the exchange: when the controls are being read, the flags hold the new choice
  // only from here on.
  rowHeight_.EnableWindow(settings_.IfRowHeightFix);
  columnWidth_.EnableWindow(settings_.IfColumnWidthFix);
  pieceRows_.EnableWindow(settings_.IfSplitSheet);
}

BOOL CDlgExcel2Sheet::OnInitDialog() {
  // Goes first, because the data exchange it sets off attaches the edit members to their controls,
  // and the limits below are meant for attached fields.
  CModelessDialog::OnInitDialog();
  const auto check = [](CValidateEdit& edit, CValidateEdit::ValueType type, double most, bool zeroToo,
                        const wchar_t* low, const wchar_t* high) {
    edit.SetValueType(type);
    // zeroToo decides whether the lower bound itself is accepted: 0 header rows are fine, a
    // height, width or piece of 0 is not.
    edit.SetRange(0, most, zeroToo, 0);
    edit.SetMessages(low, high, low, low);
  };
  constexpr int kMostRows = 65535;
  check(rowHeight_, CValidateEdit::Real, FLT_MAX, false, L"行高请输入>0的数值！", L"行高数值过大！");
  check(columnWidth_, CValidateEdit::Real, FLT_MAX, false, L"列宽请输入>0的数值！", L"列宽数值过大！");
  check(pieceRows_, CValidateEdit::Integer, kMostRows, false, L"行数请输入>0的整数！", L"行数过大！");
  check(headerRows_, CValidateEdit::Integer, kMostRows, true, L"表头行数请输入≥0的整数！", L"行数过大！");
  headerSpin_.SetRangeAndDelta(0, kMostRows, 1, TRUE);
  return TRUE;
}

void CDlgExcel2Sheet::OnOK() {
  // Disabled fields are skipped, so a bad number in a size that is not in use cannot block OK. A
  // refused field returns early, which leaves the dialog open and the store untouched.
  for (CValidateEdit* const edit : {&rowHeight_, &columnWidth_, &pieceRows_, &headerRows_})
    if (edit->IsWindowEnabled() && !edit->Accepts()) return;
  if (!UpdateData(TRUE)) return;
  Exchange(SettingsWay::kWrite);
  CModelessDialog::OnOK();
}
