// Rows and columns in their property sheets.
#include "annotate/table/pages.h"

#include "annotate/frame/controls/typed_number.h"

#include <algorithm>

// Edits the look and size of table rows and columns in property sheets. A sheet loads its pages
// from the first selected line and then shares them with each further one, which blanks the values
// that differ. DoDataExchange carries the values between the pages and their controls. ApplyTo
// writes them to every selected line, leaving out what is blank, so lines keep their differences.
// It hands values down to the cells when that is asked for, and has the row heights calculated
// last.
IMPLEMENT_DYNAMIC(CDividerPage, CPropertyPage)
IMPLEMENT_DYNAMIC(CInheritingDividerPage, CDividerPage)
IMPLEMENT_DYNAMIC(CGridStylePage, CPropertyPage)
IMPLEMENT_DYNAMIC(CRowPropPage, CInheritingDividerPage)
IMPLEMENT_DYNAMIC(CColGridStylePage, CGridStylePage)
IMPLEMENT_DYNAMIC(CRowProp, CPropertySheet)
IMPLEMENT_DYNAMIC(CColumnProp, CPropertySheet)

namespace {

// Ids count within one dialog template, so 1032 can be the height style on the page of rows and
// the width on the page of columns.
enum Control : int {
  kAllowSizing = 1021,
  kForce = 1025,  // the levels below take the values too
  kRowHeight = 1031,
  kHeightStyle = 1032,
  kColumnWidth = 1032,
  kRowVertical = 1044
};

}  // namespace

static int columnPage = 0;  // in front when the columns' sheet was closed

BEGIN_MESSAGE_MAP(CDividerPage, CPropertyPage)
ON_BN_CLICKED(LineLookFields::kNoLine, &CDividerPage::OnChoice)
END_MESSAGE_MAP()

void CDividerPage::DoDataExchange(CDataExchange* exchange) {
  CPropertyPage::DoDataExchange(exchange);
  line_.Exchange(exchange);
  // Only on the way to the controls, when line_ and HasOwnLine hold what is about to be shown.
  if (!exchange->m_bSaveAndValidate) line_.Enable(*this, HasOwnLine());
}

BOOL CDividerPage::OnInitDialog() {
  // The lists must be filled first: the base class calls DoDataExchange, which selects entries in
  // them.
  line_.Fill(*this);
  return CPropertyPage::OnInitDialog();
}

void CDividerPage::OnChoice() {
  // Reads the controls and shows them again, since the showing pass also enables and disables
  // them. When reading fails, the input is left as the user typed it.
  if (UpdateData(TRUE)) UpdateData(FALSE);
}

void CInheritingDividerPage::LoadFromDivider(const TDividerStyle& own, const TDividerStyle& tables) {
  tables_ = tables;
  inherits_.value = own.GetDividerFlag() == TDividerStyle::kInherit;
  // An inheriting line shows the table's look, not the values stored in its own record.
  CDividerPage::LoadFromDivider(inherits_.value ? tables : own);
}

void CInheritingDividerPage::Share(const CInheritingDividerPage& other) {
  CDividerPage::Share(other);
  inherits_.Share(other.inherits_);
}

// Three outcomes: mixed lines that inherit stay as they are, lines with a look of their own take
// the fields, and with the box ticked the table's look is copied.
void CInheritingDividerPage::SaveToDivider(TDividerStyle& own) const {
  if (!inherits_.IsGiven() && own.GetDividerFlag() == TDividerStyle::kInherit) return;
  if (!inherits_.IsGiven() || !inherits_.value) return CDividerPage::SaveToDivider(own);
  // The copy replaces the flag too, so kInherit has to be set after it.
  own = tables_;
  own.SetDividerFlag(TDividerStyle::kInherit);
}

void CInheritingDividerPage::DoDataExchange(CDataExchange* exchange) {
  // Goes before the base class, which asks HasOwnLine and so needs the new state of the box.
  DDX_Check(exchange, inheritId_, inherits_.value);
  CDividerPage::DoDataExchange(exchange);
}

BOOL CInheritingDividerPage::OnCommand(WPARAM wParam, LPARAM lParam) {
  const BOOL result = CDividerPage::OnCommand(wParam, lParam);
  // The id of the box is given to the constructor, so a message map, which wants a constant,
  // cannot name it.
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
  // One decimal is shown, 12.34 as 12.3; height_ is given the exact number along with the text.
  const CString text = Formatted(L"%.1f", height);
  heightText_ = height_.Show(height, text);
  heightStyle_ = record.GetRowHeightStyle();
  // Entry 0 of the list is the table's alignment, so the others move up by one.
  vertical_ = record.GetVerMode() == 0 ? 0 : VerticalIndex(record.GetVerMode()) + 1;
}

void CRowPropPage::Share(const CRowPropPage& other) {
  CInheritingDividerPage::Share(other);
  isShared_ = true;
  // height_ stays that of the first row, and a text once emptied is not filled again: heights 7,
  // 9, 7 end up blank.
  if (!(height_ == other.height_)) heightText_.Empty();
  ::Share(heightStyle_, other.heightStyle_, -1);
  ::Share(vertical_, other.vertical_, -1);
}

void CRowPropPage::SaveToRow(TDbSheet& table, int row) const {
  TSheetRow& record = *table.GetRow(row);
  SaveToDivider(record.GetDividerStyle());
  const bool isTables = heightStyle_ == TSheetRow::kInherit && table.m_nRowHeightStyle == TSheetRow::kFixed;
  // Where the table's fixed height holds, it is written whatever the text says. Otherwise an empty
  // text leaves the row's height alone.
  if (isTables || !heightText_.IsEmpty())
    record.SetHeight(isTables ? table.GetRowHeight(kPaper) : height_.Read(heightText_));
  // -1 stands for rows that differ, here and for the alignment, and writes nothing.
  if (heightStyle_ >= 0) record.SetRowHeightStyle(heightStyle_);
  // Undoes the shift of LoadFromRow: entry 2 is verticalAlignments[1].
  if (vertical_ >= 0) record.SetVerMode(vertical_ == 0 ? 0 : verticalAlignments[vertical_ - 1].mode);
}

BOOL CRowPropPage::OnInitDialog() {
  FillRowHeightStyles(GetDlgItem(kHeightStyle));
  FillRowHeights(GetDlgItem(kRowHeight));
  auto& styles = Combo(kHeightStyle);
  CString tables;
  // The clamp keeps the index within the first four entries, whatever style the table holds.
  styles.GetLBText(std::clamp(tableHeightStyle_, 0, 3), tables);
  // The index in this list is the style itself, so the inherited entry is added behind the others.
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
  RequireNumber(exchange, kRowHeight, heightText_, NumberKind::kPositive, isShared_);
  // Uses the style exchanged above, so the height is locked or freed as soon as OnChoice runs.
  const bool isTables = heightStyle_ == TSheetRow::kInherit && tableHeightStyle_ == TSheetRow::kFixed;
  EnableItems({kRowHeight}, !isTables);
}

void CColGridStylePage::LoadFromColumn(const TDbSheet& table, int column) {
  const TSheetColumn& record = *table.GetColumn(column);
  // The table's style goes along as the one above, which the column may inherit from.
  LoadFromStyle(record.GetGridStyle(), &table.GetGridStyle());
  const CString text = Formatted(L"%.1f", record.GetWidth());
  widthText_ = width_.Show(record.GetWidth(), text);
  allowSizing_.value = record.AllowSizing();
}

void CColGridStylePage::Share(const CColGridStylePage& other) {
  CGridStylePage::Share(other);
  isShared_ = true;
  if (!(width_ == other.width_)) widthText_.Empty();
  allowSizing_.Share(other.allowSizing_);
}

void CColGridStylePage::SaveToColumn(TDbSheet& table, int column) const {
  TSheetColumn& record = *table.GetColumn(column);
  SaveToStyle(record.GetGridStyle());
  if (!widthText_.IsEmpty()) record.SetWidth(width_.Read(widthText_));
  if (allowSizing_.IsGiven()) record.SetAllowSizing(allowSizing_.value);
}

void CColGridStylePage::DoDataExchange(CDataExchange* exchange) {
  CGridStylePage::DoDataExchange(exchange);
  DDX_Check(exchange, kAllowSizing, allowSizing_.value);
  DDX_Check(exchange, kForce, force_);
  DDX_CBString(exchange, kColumnWidth, widthText_);
  RequireNumber(exchange, kColumnWidth, widthText_, NumberKind::kPositive, isShared_);
}

CRowProp::CRowProp(CWnd* parent) : CPropertySheet(L"行设定", parent) {
  AddPage(&page_);
}

void CRowProp::LoadFromSheet(const TDbSheet& table, int first, int last) {
  page_.LoadFromRow(table, first);
  // The first row is loaded already, so the loop steps on before it compares: rows 2 to 4 load 2
  // and share 3 and 4.
  for (CRowPropPage other; ++first <= last;) {
    other.LoadFromRow(table, first);
    page_.Share(other);
  }
}

void CRowProp::ApplyTo(TDbSheet& table, int first, int last) const {
  table.assertWriteEnabled();
  for (int row = first; row <= last; row++) {
    page_.SaveToRow(table, row);
    // Comes after SaveToRow, because the cells are to get the row's new values.
    if (page_.IsForced()) table.DescInheritRowGridStyle(row);
  }
  table.CalculateRowHeight(first, last);
}

BEGIN_MESSAGE_MAP(CColumnProp, CPropertySheet)
ON_WM_DESTROY()
END_MESSAGE_MAP()

CColumnProp::CColumnProp(CWnd* parent) : CPropertySheet(L"列设定", parent, columnPage) {
  AddPage(&pages_.text);
  AddPage(&pages_.line);
}

void CColumnProp::OnDestroy() {
  // Asked before the base class handles the end of the window, while the tabs still exist.
  columnPage = GetActiveIndex();
  CPropertySheet::OnDestroy();
}

void CColumnProp::Pages::Load(const TDbSheet& table, int column) {
  text.LoadFromColumn(table, column);
  line.LoadFromDivider(table.GetColumn(column)->GetDividerStyle(), table.GetColumnDivider());
}

void CColumnProp::LoadFromSheet(const TDbSheet& table, int first, int last) {
  pages_.Load(table, first);
  for (Pages other; ++first <= last;) {
    other.Load(table, first);
    pages_.text.Share(other.text);
    pages_.line.Share(other.line);
  }
}

void CColumnProp::ApplyTo(TDbSheet& table, int first, int last) const {
  table.assertWriteEnabled();
  for (int column = first; column <= last; column++) {
    pages_.text.SaveToColumn(table, column);
    pages_.line.SaveToDivider(table.GetColumn(column)->GetDividerStyle());
    if (pages_.text.IsForced()) table.DescInheritColGridStyle(column);
  }
  // A new width or text style can change how texts wrap in any row, so all rows are calculated,
  // not just a range.
  table.CalculateRowHeight(0, table.GetRowNum() - 1);
}
