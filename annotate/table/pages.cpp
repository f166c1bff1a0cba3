// Rows and columns in their property sheets.
#include "annotate/table/pages.h"

#include <algorithm>

IMPLEMENT_DYNAMIC(CDividerPage, CPropertyPage)
IMPLEMENT_DYNAMIC(CInheritingDividerPage, CDividerPage)
IMPLEMENT_DYNAMIC(CGridStylePage, CPropertyPage)
IMPLEMENT_DYNAMIC(CRowPropPage, CInheritingDividerPage)
IMPLEMENT_DYNAMIC(CColGridStylePage, CGridStylePage)
IMPLEMENT_DYNAMIC(CRowProp, CPropertySheet)
IMPLEMENT_DYNAMIC(CColumnProp, CPropertySheet)

enum Control : int {
  kAllowSizing = 1021,
  kForce = 1025,  // the levels below take the values too
  kRowHeight = 1031,
  kHeightStyle = 1032,
  kColumnWidth = 1032,
  kRowVertical = 1044
};

static int columnPage = 0;  // in front when the columns' sheet was closed

BEGIN_MESSAGE_MAP(CDividerPage, CPropertyPage)
ON_BN_CLICKED(LineLookFields::kNoLine, &CDividerPage::OnChoice)
END_MESSAGE_MAP()

void CDividerPage::DoDataExchange(CDataExchange* exchange) {
  CPropertyPage::DoDataExchange(exchange);
  line_.Exchange(exchange);
  if (!exchange->m_bSaveAndValidate) line_.Enable(*this, HasOwnLine());
}

BOOL CDividerPage::OnInitDialog() {
  line_.Fill(*this);
  return CPropertyPage::OnInitDialog();
}

void CDividerPage::OnChoice() {
  if (UpdateData(TRUE)) UpdateData(FALSE);
}

void CInheritingDividerPage::LoadFromDivider(const TDividerStyle& own, const TDividerStyle& tables) {
  tables_ = tables;
  inherits_ = own.GetDividerFlag() == TDividerStyle::kInherit;
  CDividerPage::LoadFromDivider(inherits_ ? tables : own);
}

void CInheritingDividerPage::SaveToDivider(TDividerStyle& own) const {
  if (!inherits_) return CDividerPage::SaveToDivider(own);
  own = tables_;
  own.SetDividerFlag(TDividerStyle::kInherit);
}

void CInheritingDividerPage::DoDataExchange(CDataExchange* exchange) {
  DDX_Check(exchange, inheritId_, inherits_);
  CDividerPage::DoDataExchange(exchange);
}

BOOL CInheritingDividerPage::OnCommand(WPARAM wParam, LPARAM lParam) {
  const BOOL result = CDividerPage::OnCommand(wParam, lParam);
  if (LOWORD(wParam) == inheritId_ && HIWORD(wParam) == BN_CLICKED) OnChoice();
  return result;
}

BEGIN_MESSAGE_MAP(CGridStylePage, CPropertyPage)
ON_BN_CLICKED(TextLookFields::kInheritWrap, &CGridStylePage::OnInheritWrap)
END_MESSAGE_MAP()

void CGridStylePage::DoDataExchange(CDataExchange* exchange) {
  CPropertyPage::DoDataExchange(exchange);
  text_.Exchange(exchange);
}

BOOL CGridStylePage::OnInitDialog() {
  text_.Fill(*this);
  return CPropertyPage::OnInitDialog();
}

BEGIN_MESSAGE_MAP(CRowPropPage, CInheritingDividerPage)
ON_CBN_SELCHANGE(kHeightStyle, &CRowPropPage::OnChoice)
END_MESSAGE_MAP()

void CRowPropPage::LoadFromRow(const TDbSheet& table, int row) {
  const TSheetRow& record = *table.GetRow(row);
  LoadFromDivider(record.GetDividerStyle(), table.GetRowDivider());
  tableHeightStyle_ = table.m_nRowHeightStyle;
  tableVerMode_ = table.GetGridStyle().GetVerMode();
  const double height = table.GetRowHeight(row, kPaper);
  const CString text = Formatted(L"%.1f", height);
  heightText_ = height_.Show(height, text);
  heightStyle_ = record.GetRowHeightStyle();
  vertical_ = record.GetVerMode() == 0 ? 0 : VerticalIndex(record.GetVerMode()) + 1;
}

void CRowPropPage::SaveToRow(TDbSheet& table, int row) const {
  TSheetRow& record = *table.GetRow(row);
  SaveToDivider(record.GetDividerStyle());
  const bool isTables = heightStyle_ == TSheetRow::kInherit && table.m_nRowHeightStyle == TSheetRow::kFixed;
  record.SetHeight(isTables ? table.GetRowHeight(kPaper) : height_.Read(heightText_));
  if (heightStyle_ >= 0) record.SetRowHeightStyle(heightStyle_);
  if (vertical_ >= 0) record.SetVerMode(vertical_ == 0 ? 0 : verticalAlignments[vertical_ - 1].mode);
}

BOOL CRowPropPage::OnInitDialog() {
  FillRowHeightStyles(GetDlgItem(kHeightStyle));
  FillRowHeights(GetDlgItem(kRowHeight));
  auto& styles = Combo(kHeightStyle);
  CString tables;
  styles.GetLBText(std::clamp(tableHeightStyle_, 0, 3), tables);
  styles.AddString(Inherited(tables));
  FillCombo(GetDlgItem(kRowVertical),
            {Inherited(verticalAlignments[VerticalIndex(tableVerMode_)].name), L"靠上", L"居中", L"靠下"});
  return CInheritingDividerPage::OnInitDialog();
}

void CRowPropPage::DoDataExchange(CDataExchange* exchange) {
  CInheritingDividerPage::DoDataExchange(exchange);
  DDX_CBIndex(exchange, kHeightStyle, heightStyle_);
  DDX_CBIndex(exchange, kRowVertical, vertical_);
  DDX_Check(exchange, kForce, force_);
  DDX_CBString(exchange, kRowHeight, heightText_);
  RequireNumber(exchange, kRowHeight, heightText_, 0.001);
  const bool isTables = heightStyle_ == TSheetRow::kInherit && tableHeightStyle_ == TSheetRow::kFixed;
  EnableItems({kRowHeight}, !isTables);
}

void CColGridStylePage::LoadFromColumn(const TDbSheet& table, int column) {
  const TSheetColumn& record = *table.GetColumn(column);
  LoadFromStyle(record.GetGridStyle(), &table.GetGridStyle());
  const CString text = Formatted(L"%.1f", record.GetWidth());
  widthText_ = width_.Show(record.GetWidth(), text);
  allowSizing_ = record.AllowSizing();
}

void CColGridStylePage::SaveToColumn(TDbSheet& table, int column) const {
  TSheetColumn& record = *table.GetColumn(column);
  SaveToStyle(record.GetGridStyle());
  record.SetWidth(width_.Read(widthText_));
  record.SetAllowSizing(allowSizing_);
}

void CColGridStylePage::DoDataExchange(CDataExchange* exchange) {
  CGridStylePage::DoDataExchange(exchange);
  DDX_Check(exchange, kAllowSizing, allowSizing_);
  DDX_Check(exchange, kForce, force_);
  DDX_CBString(exchange, kColumnWidth, widthText_);
  RequireNumber(exchange, kColumnWidth, widthText_, 0.001);
}

CRowProp::CRowProp(CWnd* parent) : CPropertySheet(L"行设定", parent) {
  AddPage(&page_);
}

void CRowProp::ApplyTo(TDbSheet& table, int first, int last) const {
  table.assertWriteEnabled();
  const TSheetRow shown = *table.GetRow(first);
  page_.SaveToRow(table, first);
  for (int row = first; row <= last; row++) {
    if (row > first) table.GetRow(row)->TakeChanges(shown, *table.GetRow(first));
    if (page_.IsForced()) table.DescInheritRowGridStyle(row);
  }
  table.CalculateRowHeight(first, last);
}

BEGIN_MESSAGE_MAP(CColumnProp, CPropertySheet)
ON_WM_DESTROY()
END_MESSAGE_MAP()

CColumnProp::CColumnProp(CWnd* parent) : CPropertySheet(L"列设定", parent, columnPage) {
  AddPage(&text_);
  AddPage(&line_);
}

void CColumnProp::OnDestroy() {
  columnPage = GetActiveIndex();
  CPropertySheet::OnDestroy();
}

void CColumnProp::LoadFromSheet(const TDbSheet& table, int column) {
  text_.LoadFromColumn(table, column);
  line_.LoadFromDivider(table.GetColumn(column)->GetDividerStyle(), table.GetColumnDivider());
}

void CColumnProp::ApplyTo(TDbSheet& table, int first, int last) const {
  table.assertWriteEnabled();
  const TSheetColumn shown = *table.GetColumn(first);
  text_.SaveToColumn(table, first);
  line_.SaveToDivider(table.GetColumn(first)->GetDividerStyle());
  for (int column = first; column <= last; column++) {
    if (column > first) table.GetColumn(column)->TakeChanges(shown, *table.GetColumn(first));
    if (text_.IsForced()) table.DescInheritColGridStyle(column);
  }
  table.CalculateRowHeight(0, table.GetRowNum() - 1);
}
