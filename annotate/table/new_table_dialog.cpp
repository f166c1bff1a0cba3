// Fields of dialog 1007.
#include "annotate/table/new_table_dialog.h"

#include "annotate/frame/controls/typed_number.h"
#include "annotate/frame/dialogs.h"
#include "annotate/table/templates/sheet_templates.h"

namespace {

// Collects the numbers for a new table and checks them, or lets a template supply them.
// DoDataExchange ties the controls to m_settings, and UpdateWidthControls enables the width
// controls that fit the current choice. Whether m_template is null tells a plain table from a
// template throughout, and TNewSheet takes the template over after OK.
enum Control : int {
  kRows = 1029,
  kColumns = 1030,
  kRowHeight = 1031,
  kColumnWidth = 1032,
  kTitle = 1043,
  kAllowGrips = 1045,
  kChooseTemplate = 1333,
  kByColumn = 6262,
  kByTotal = 6263,
  kTotalWidth = 6264,
  kPickTotalWidth = 6265
};

}  // namespace

IMPLEMENT_DYNAMIC(CNewSheetDlg, LumCAcUiDialog)

BEGIN_MESSAGE_MAP(CNewSheetDlg, LumCAcUiDialog)
ON_BN_CLICKED(kChooseTemplate, &CNewSheetDlg::OnChooseTemplate)
ON_BN_CLICKED(kByColumn, &CNewSheetDlg::OnWidthMode)
ON_BN_CLICKED(kByTotal, &CNewSheetDlg::OnWidthMode)
ON_BN_CLICKED(kPickTotalWidth, &CNewSheetDlg::OnPickTotalWidth)
ON_EN_KILLFOCUS(kTotalWidth, &CNewSheetDlg::OnKillFocusTotalWidth)
END_MESSAGE_MAP()

CNewSheetDlg::CNewSheetDlg(const NewSheetSettings& settings, CWnd* parent)
    : LumCAcUiDialog(1007, parent), m_settings(settings) {}

void CNewSheetDlg::DoDataExchange(CDataExchange* exchange) {
  LumCAcUiDialog::DoDataExchange(exchange);
  DDX_Control(exchange, kPickTotalWidth, pickButton_);
  DDX_Text(exchange, kTitle, m_title);
  DDX_Check(exchange, kAllowGrips, m_allowGrips);
  DDX_Radio(exchange, kByColumn, m_settings.byTotalWidth);
  ExchangeNumberText(exchange, kTotalWidth, m_settings.totalWidth, NumberKind::kPositive);
  // Sizes are kept as text, so DDX_Text accepts whatever was typed; the number is checked only
  // when saving, and only if this size will be used.
  const auto exchangeSize = [&](int id, CString& size, bool counts) {
    DDX_Text(exchange, id, size);
    if (exchange->m_bSaveAndValidate && counts && !ReadNumber(size, NumberKind::kPositive)) exchange->Fail();
  };
  exchangeSize(kRowHeight, m_settings.rowHeight, true);
  // With a template the field may read "*多种*", which is no number and would otherwise block the
  // dialog.
  exchangeSize(kColumnWidth, m_settings.columnWidth, !m_template && !m_settings.byTotalWidth);
  DDX_Text(exchange, kRows, m_settings.rows);
  // Follows the DDX of the same field at once, because a failed check returns the focus to the
  // control exchanged last.
  DDV_MinMaxInt(exchange, m_settings.rows, 1, 10000);
  DDX_Text(exchange, kColumns, m_settings.columns);
  DDV_MinMaxInt(exchange, m_settings.columns, 1, 255);
}

BOOL CNewSheetDlg::OnInitDialog() {
  LumCAcUiDialog::OnInitDialog();
  TintButtons({&pickButton_});
  UpdateWidthControls();
  return TRUE;
}

void CNewSheetDlg::UpdateWidthControls() {
  const bool isPlain = !m_template, byTotal = m_settings.byTotalWidth != 0;
  // Rows and row height are not switched off for a template, as they describe the rows to be
  // added.
  EnableItems({kColumns, kByColumn, kByTotal}, isPlain);
  EnableItems({kColumnWidth}, isPlain && !byTotal);
  EnableItems({kTotalWidth, kPickTotalWidth}, isPlain && byTotal);
}

void CNewSheetDlg::OnWidthMode() {
  // Must come first, because UpdateWidthControls goes by byTotalWidth, not by the radio buttons.
  UpdateData(TRUE);
  UpdateWidthControls();
  UpdateData(FALSE);
}

void CNewSheetDlg::OnPickTotalWidth() {
  PickPaperLength(*this, L"\n请输入表格总宽", m_settings.totalWidth);
}

void CNewSheetDlg::OnKillFocusTotalWidth() {
  TypedNumber(*this, kTotalWidth, m_settings.totalWidth, NumberKind::kPositive, L"请输入>0的数！").Left();
}

static CString Short(double number) {
  return Formatted(L"%g", number);
}

void CNewSheetDlg::OnChooseTemplate() {
  UpdateData(TRUE);
  // A cancelled choice, like a failed load below, leaves an earlier m_template in place.
  if (!InvokeBlockLibraryPicker(SheetLibrary(), m_settings.templateName)) return;
  auto table = LoadSheetTemplate(m_settings.templateName);
  if (!table) return;
  TakeOutMarkers(*table);
  const int last = table->GetRowNum() - 1;
  m_title = table->GetTitleText();
  m_settings.columns = 0;
  m_settings.columnWidth = Short(table->GetColumnWidth(0, kPaper));
  for (int column = 0; column < table->GetColumnNum(); column++) {
    // Counts the columns by the dividers of the last row, the one that new rows copy. Six grid
    // columns, one of them without a divider there, give 5.
    m_settings.columns += table->HasColumnDivider(last, column);
    if (table->GetColumnWidth(column, kPaper) != table->GetColumnWidth(0, kPaper))
      m_settings.columnWidth = L"*多种*";
  }
  m_settings.rowHeight = Short(table->GetRowHeight(last, kPaper));
  m_settings.totalWidth = Short(table->GetSheetWidth(kPaper));
  // The move leaves table empty, so all reading from it comes before. UpdateWidthControls looks at
  // m_template and comes after.
  m_template = std::move(table);
  UpdateWidthControls();
  UpdateData(FALSE);
}

void CNewSheetDlg::OnOK() {
  // _wtof gives 0 for text that does not begin with a number, so empty fields, letters, zero and
  // negative sizes are all stopped here, before the base class runs the exchange.
  if (!m_template && (_wtof(GetDlgItem(kRowHeight)->GetWindowTextW()) < 0.00001 ||
                      _wtof(GetDlgItem(kColumnWidth)->GetWindowTextW()) < 0.00001)) {
    AfxMessageBox(L"请正确输入参数!");
    return;
  }
  LumCAcUiDialog::OnOK();
}
