// The property sheet of whole tables; a double click on one opens it.
#include "annotate/table/properties.h"

#include <algorithm>

#include "annotate/frame/controls/typed_number.h"
#include "annotate/frame/dialogs.h"
#include "annotate/table/commands.h"
#include "platform/kernel/services/guards.h"
#include "platform/package/utility.h"

// Fills the pages of a modal property sheet from a table and writes them back after OK.
// EditSheetProperties calls LoadFromSheet before DoModal, because that call also decides whether
// the title page is there, and opens the table for writing only once the user has agreed. A button
// for another editor closes the sheet as OK does and leaves its id in editor_. EditSheet starts
// that editor after EditSheetProperties has returned, when the table is no longer held open.
IMPLEMENT_DYNAMIC(CSheetGridStylePage, CGridStylePage)
IMPLEMENT_DYNAMIC(CSheetLinePage, CDividerPage)
IMPLEMENT_DYNAMIC(CRowDividerPage, CSheetLinePage)
IMPLEMENT_DYNAMIC(CSheetTitlePage, CGridStylePage)
IMPLEMENT_DYNAMIC(CSheetProp, CPropertySheet)

namespace {

enum Control : int {
  kTitleText = 1015,
  kForce = 1025,  // the levels below take the values too
  // Same id as kForce: the two boxes are on different pages, and an id need only be unique within
  // its own dialog.
  kIsHidden = 1025,
  kTitleHeight = 1028,
  kIsOutside = 1030,
  kRowHeight = 1031,
  kHeightStyle = 1032
};

}  // namespace

static int lastPage = 0;  // in front when the sheet was closed

void CSheetGridStylePage::SaveToSheet(TDbSheet& table) const {
  SaveToStyle(table.GetGridStyle());
  if (force_) table.DescInheritGridStyle();
}

void CSheetGridStylePage::DoDataExchange(CDataExchange* exchange) {
  CGridStylePage::DoDataExchange(exchange);
  DDX_Check(exchange, kForce, force_);
}

void CSheetLinePage::DoDataExchange(CDataExchange* exchange) {
  CDividerPage::DoDataExchange(exchange);
  // Without the box in a page's template force_ stays 0 and IsForced answers false; DDX_Check
  // would throw for a control that is missing.
  if (GetDlgItem(kForce)) DDX_Check(exchange, kForce, force_);
}

void CRowDividerPage::LoadFromSheet(const TDbSheet& table) {
  LoadFromDivider(table.GetRowDivider());
  heightText_ = height_.Show(table.GetRowHeight(kPaper), Formatted(L"%.1f", table.GetRowHeight(kPaper)));
  // The style doubles as the index in the combo box; a value above kAutomatic shows as the first
  // entry.
  heightStyle_ = table.m_nRowHeightStyle > TSheetRow::kAutomatic ? 0 : table.m_nRowHeightStyle;
}

void CRowDividerPage::SaveToSheet(TDbSheet& table) const {
  SaveToDivider(table.GetRowDivider());
  table.SetRowHeight(height_.Read(heightText_), kPaper);
  table.m_nRowHeightStyle = heightStyle_;
  if (IsForced()) table.DescInheritRowDivider(true);
}

BOOL CRowDividerPage::OnInitDialog() {
  // The lists are filled first, since the base class moves the members into the controls and
  // DDX_CBIndex cannot select an entry in an empty list.
  FillRowHeightStyles(GetDlgItem(kHeightStyle));
  FillRowHeights(GetDlgItem(kRowHeight));
  return CSheetLinePage::OnInitDialog();
}

void CRowDividerPage::DoDataExchange(CDataExchange* exchange) {
  CSheetLinePage::DoDataExchange(exchange);
  DDX_CBIndex(exchange, kHeightStyle, heightStyle_);
  DDX_CBString(exchange, kRowHeight, heightText_);
  RequireNumber(exchange, kRowHeight, heightText_, NumberKind::kPositive);
}

void CSheetTitlePage::LoadFromSheet(const TDbSheet& table) {
  const TSheetTitle& title = table.GetTitle();
  LoadFromStyle(title.GetCell().GetGridStyle());
  line_.Load(title.GetDividerStyle());
  isOutside_ = title.GetDividerStyle().GetDividerFlag() == TDividerStyle::kNone;
  isHidden_ = !title.IsVisible();
  text_ = title.GetCell().GetText();
  heightText_ = height_.Show(title.GetHeight(), Formatted(L"%.2f", title.GetHeight()));
}

void CSheetTitlePage::SaveToSheet(TDbSheet& table) const {
  TSheetTitle& title = table.GetTitle();
  title.GetCell().GetGridStyle().SetOverrideAll(1);
  SaveToStyle(title.GetCell().GetGridStyle());
  line_.Save(title.GetDividerStyle());
  // Comes after line_.Save, so that the box for a title outside the border has the last word on
  // the flag.
  title.GetDividerStyle().SetDividerFlag(isOutside_ ? TDividerStyle::kNone : TDividerStyle::kLine);
  title.SetVisible(!isHidden_);
  title.GetCell().SetText(text_);
  title.SetHeight(height_.Read(heightText_));
}

BOOL CSheetTitlePage::OnInitDialog() {
  line_.Fill(*this);
  return CGridStylePage::OnInitDialog();
}

void CSheetTitlePage::DoDataExchange(CDataExchange* exchange) {
  CGridStylePage::DoDataExchange(exchange);
  line_.Exchange(exchange);  // its switch for no line is that for a title outside the border
  DDX_Check(exchange, kIsOutside, isOutside_);
  DDX_Check(exchange, kIsHidden, isHidden_);
  DDX_Text(exchange, kTitleText, text_);
  DDX_Text(exchange, kTitleHeight, heightText_);
  RequireNumber(exchange, kTitleHeight, heightText_, NumberKind::kPositive);
}

BEGIN_MESSAGE_MAP(CSheetProp, CPropertySheet)
ON_COMMAND_RANGE(CSheetProp::kContents, CSheetProp::kColumns, &CSheetProp::OnEditor)
ON_WM_DESTROY()
END_MESSAGE_MAP()

CSheetProp::CSheetProp(CWnd* parent) : CPropertySheet(L"表格设定", parent, lastPage) {
  // title_ waits for LoadFromSheet, which finds out whether the table has one. AddPage keeps only
  // pointers, so the pages are members and live as long as the sheet.
  for (CPropertyPage* const page : std::initializer_list<CPropertyPage*>{&text_, &rows_, &columns_, &border_})
    AddPage(page);
}

void CSheetProp::LoadFromSheet(const TDbSheet& table) {
  text_.LoadFromSheet(table);
  rows_.LoadFromSheet(table);
  columns_.LoadFromDivider(table.GetColumnDivider());
  border_.LoadFromDivider(table.GetBorderStyle());
  title_.LoadFromSheet(table);
  hasTitle_ = table.GetTitle().GetHeight() > 1e-6;
  if (hasTitle_) AddPage(&title_);
}

// A page that the user never turned to has no window and no data exchange, so it writes back what
// LoadFromSheet gave it.
void CSheetProp::SaveToSheet(TDbSheet& table) const {
  table.assertWriteEnabled();
  text_.SaveToSheet(table);
  rows_.SaveToSheet(table);
  columns_.SaveToDivider(table.GetColumnDivider());
  if (columns_.IsForced()) table.DescInheritColDivider();
  border_.SaveToDivider(table.GetBorderStyle());
  if (hasTitle_) title_.SaveToSheet(table);
}

// All buttons stand in a column at the right.
BOOL CSheetProp::OnInitDialog() {
  const BOOL result = CPropertySheet::OnInitDialog();
  const int wider = static_cast<int>(82 * LumUtility::GetXInchZoom()),
            lower = static_cast<int>(28 * LumUtility::GetYInchZoom());
  CRect window, client;
  GetWindowRect(window);
  GetClientRect(client);
  // client was measured before the window grows, so its right edge is where the new strip begins.
  CRect place(client.right, 0, client.right + wider - 8, 0);
  window.right += wider;
  window.bottom -= lower;
  MoveWindow(window);

  constexpr int kButtons = 7;
  const int step = (client.Height() - lower) / kButtons, gap = 6;
  // A top of 0 means that nothing is placed yet. With a client height of 420 and lower at 28, step
  // is 56: the buttons are 50 high with tops at 6, 62 and so on, and the seventh ends at 392, just
  // where the cut-off strip begins.
  const auto next = [&] {
    place.top = place.top == 0 ? gap : place.top + step;
    place.bottom = place.top + step - gap;
    return place;
  };
  static constexpr const wchar_t* captions[] = {L"全屏编辑", L"单元编辑", L"单元合并", L"表行编辑",
                                                L"表列编辑"};
  for (int i = 0; i < 5; i++) {
    // captions must keep the order of the enumerators from kContents on, as the id is counted up
    // from there and OnEditor casts it back.
    editors_[i].Create(captions[i], WS_CHILD | WS_VISIBLE | WS_TABSTOP, next(), this, kContents + i);
    editors_[i].SetFont(GetDlgItem(IDOK)->GetFont());
  }
  for (const int id : {IDOK, IDCANCEL}) GetDlgItem(id)->MoveWindow(next());
  return result;
}

void CSheetProp::OnEditor(UINT id) {
  editor_ = static_cast<Editor>(id);
  OnOK();
  // Taken back, or a later plain OK would still lead to that editor.
  if (IsWindowVisible()) editor_ = kNone;  // a page keeps the user
}

void CSheetProp::OnDestroy() {
  lastPage = GetActiveIndex();
  CPropertySheet::OnDestroy();
}

static CSheetProp::Editor EditSheetProperties(AcDbObjectId id) {
  const ObjectGuard<TDbSheet> table(id, AcDb::kForRead);
  if (!table) return CSheetProp::kNone;
  const ModuleResources resources;
  CSheetProp sheet(MainFrame());
  sheet.LoadFromSheet(*table);
  if (sheet.DoModal() != IDOK) return CSheetProp::kNone;
  if (table->upgradeOpen() == Acad::eOk) {
    sheet.SaveToSheet(*table);
    table->CalculateRowHeight(0, table->GetRowNum() - 1);
  }
  return sheet.GetEditor();
}

int EditSheet(AcDbObjectId id) {
  const ScopedVariable snaps(L"OSMODE", 0);
  switch (EditSheetProperties(id)) {
    case CSheetProp::kContents:
      EditSheetContents(id);
      break;
    case CSheetProp::kCells:
      TCellEdit();
      break;
    case CSheetProp::kMerging:
      TCellMerge();
      break;
    case CSheetProp::kRows:
      TRowEdit();
      break;
    case CSheetProp::kColumns:
      TColEdit();
      break;
    default:
      break;
  }
  return RTNORM;
}
