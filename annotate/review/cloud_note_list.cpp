// TOutputAnnoEx: the notes of revision clouds in a list, and from there as a table on the plan.
#include "annotate/review/cloud_note_list.h"

#include <algorithm>

#include "annotate/frame/coordinates.h"
#include "annotate/frame/dialogs.h"
#include "annotate/frame/selection.h"
#include "annotate/review/commands.h"
#include "annotate/review/note_fields.h"
#include "annotate/table/templates/sheet_templates.h"
#include "platform/host/drawing/database.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/prompts.h"
#include "platform/windows/base/code_page.h"
#include "platform/windows/painting/device_context.h"

// Turns review notes into records, lists those of one form, and sets the list as a table in the
// drawing. Records pass through three stores: collected_ has them for every form, shown_ those of
// the present form in row order, and table_ the texts copied for output. Columns() ties heading,
// record member and kept width together for filling, sorting, storing widths and output. Row n of
// the list must stay shown_[n], so whatever moves one moves the other. PlaceTable works from what
// the output button left behind, after DoModal has returned.
IMPLEMENT_DYNAMIC(CCustomHeader, CHeaderCtrl)
IMPLEMENT_DYNAMIC(CAnnotateOutputEx, CModelessDialog)
BEGIN_MESSAGE_MAP(CAnnotateOutputEx, CModelessDialog)
ON_WM_CLOSE()
ON_BN_CLICKED(kTriangleButton, &CAnnotateOutputEx::OnTypeTriangleOrTip)
ON_BN_CLICKED(kBlockButton, &CAnnotateOutputEx::OnTypeRect)
ON_BN_CLICKED(kHintButton, &CAnnotateOutputEx::OnTypeTriangleOrTip)
ON_BN_CLICKED(kToTop, &CAnnotateOutputEx::MoveItemToTop)
ON_BN_CLICKED(kUp, &CAnnotateOutputEx::MoveItemUp)
ON_BN_CLICKED(kDown, &CAnnotateOutputEx::MoveItemDown)
ON_BN_CLICKED(kDelete, &CAnnotateOutputEx::DeleteItem)
ON_BN_CLICKED(kOutput, &CAnnotateOutputEx::PickAnnotateTableStyle)
ON_NOTIFY(NM_CLICK, kList, &CAnnotateOutputEx::OnListClick)
END_MESSAGE_MAP()

// A column of the present form: what it shows of a record, and where its width is kept.
struct CAnnotateOutputEx::Column {
  const wchar_t* heading;
  CString AnnoOutputRecord::*text;  // null: the number of the row
  int* width;                       // null: fixed
};

void CCustomHeader::DrawItem(DRAWITEMSTRUCT* item) {
  RECT area = item->rcItem;
  item->hDC->DrawFrameControl(&area, DFC_BUTTON, DFCS_BUTTONPUSH | DFCS_HOT);
  area.left += 4;
  item->hDC->SetBkMode(TRANSPARENT);
  item->hDC->DrawText(GetItemText(item->itemID), &area, DT_VCENTER | DT_SINGLELINE);
}

void CAnnotateOutputEx::SetRecords(const std::vector<AnnoOutputRecord>& records) {
  // CollectRecords still runs later and appends to these, so the list is the caller's alone only
  // if the notes given to the constructor are none.
  collected_ = records;
  fedByCaller_ = true;
}

// One list serves reading and writing, so the two cannot drift apart. The names are the keys of
// the stored values: renaming one loses what users have kept.
void CAnnotateOutputEx::Exchange(SettingsWay way) {
  const SettingsExchange stored(L"CAnnotateOutputEx", way);
  stored.Value(L"OutPutType", outputType_);
  stored.Value(L"IsChkData", withDate_);
  stored.Value(L"IsChkProf", withSpecialty_);
  stored.Value(L"IsChkAuthor", withAuthor_);
  stored.Value(L"ColW_RowNum1", widths_.number1);
  stored.Value(L"ColW_AnnoRec", widths_.content);
  stored.Value(L"ColW_Date", widths_.date);
  stored.Value(L"ColW_Prof", widths_.specialty);
  stored.Value(L"ColW_Author", widths_.author);
  stored.Value(L"ColW_RowNum2", widths_.number2);
  stored.Value(L"ColW_AnnoTri", widths_.triangle);
}

void CAnnotateOutputEx::DoDataExchange(CDataExchange* exchange) {
  CModelessDialog::DoDataExchange(exchange);
  DDX_Control(exchange, kList, list_);
  DDX_Radio(exchange, kTriangleButton, outputType_);
  DDX_Check(exchange, kWithDate, withDate_);
  DDX_Check(exchange, kWithSpecialty, withSpecialty_);
  DDX_Check(exchange, kWithAuthor, withAuthor_);
}

BOOL CAnnotateOutputEx::OnInitDialog() {
  // Must come before the base class, whose OnInitDialog runs DoDataExchange and puts these values
  // into the controls.
  Exchange(SettingsWay::kRead);
  CModelessDialog::OnInitDialog();
  // list_ is bound to its window by the base call above, so its header cannot be reached earlier.
  header_.SubclassWindow(list_.GetHeaderCtrl());
  CollectRecords();
  ChooseOutputType();
  if (fedByCaller_) NarrowToList();
  return TRUE;
}

void CAnnotateOutputEx::NarrowToList() {
  CRect window, settings, remove, output, cancel;
  GetWindowRect(window);
  GetDlgItem(kSettings)->GetWindowRect(settings);
  window.right = settings.left;
  GetDlgItem(kDelete)->GetWindowRect(remove);
  GetDlgItem(kOutput)->GetWindowRect(output);
  GetDlgItem(IDCANCEL)->GetWindowRect(cancel);
  // Differences of screen coordinates, so no conversion is needed. With the delete button ending
  // at 300 and the output button from 420 to 480, the shift is -72; the cancel button then begins
  // at 480 - 72 + 2 = 410.
  const int outputBy = remove.right + 48 - output.left;
  MoveDlgItemBy(kOutput, outputBy, 0);
  MoveDlgItemBy(IDCANCEL, output.right + outputBy + 2 - cancel.left, 0);
  MoveWindow(window);
}

void CAnnotateOutputEx::CollectRecords() {
  for (const AcDbObjectId id : notes_.AsIdArray()) {
    const ObjectGuard<TDbSymbModi> note(id, AcDb::kForRead);
    if (!note || note->visibility() == AcDb::kInvisible || note->GetModiKind() == 1) continue;
    AnnoOutputRecord& record = collected_.emplace_back();
    record.id = id;
    record.content = note->GetEditionText();
    const int kind = note->GetCommentKind();
    record.kind = kind == 0 ? kTriangleForm : kind == 1 ? kBlockForm : kHintForm;
    // Date, author and specialty are read for the block form alone and stay empty in the others.
    if (record.kind != kBlockForm) continue;
    record.date = note->GetTimeText();
    // Cuts the time off: with the first space at index 10 the first 10 characters stay. A space at
    // index 0 or 1 leaves the text whole.
    if (const int end = record.date.Find(L' '); end >= 2) record.date = record.date.Left(end);
    record.author = note->GetNameText();
    record.specialty = note->GetSubjectText();
  }
}

void CAnnotateOutputEx::ChooseOutputType() {
  const auto has = [&](int kind) {
    return std::any_of(collected_.begin(), collected_.end(),
                       [=](const AnnoOutputRecord& record) { return record.kind == kind; });
  };
  // The forms found in the records overrule the stored choice: block first, then triangle, and the
  // hint form when there is neither, as with no records at all.
  outputType_ = has(kBlockForm) ? kBlockForm : has(kTriangleForm) ? kTriangleForm : kHintForm;
  UpdateData(FALSE);
  FillAnnotateOutputList();
}

void CAnnotateOutputEx::ChangeForm() {
  // Before UpdateData, which changes outputType_: the list still has the old columns, and
  // Columns() would otherwise name the width fields of the new form.
  StoreColumnWidths();
  UpdateData(TRUE);
  FillAnnotateOutputList();
  AddTip(kList, L"");
}

// The width pointers lead into widths_, so writing through them changes what the destructor
// stores.
std::vector<CAnnotateOutputEx::Column> CAnnotateOutputEx::Columns() {
  using Record = AnnoOutputRecord;
  switch (outputType_) {
    case kBlockForm:
      return {{L"序号", nullptr, &widths_.number1},
              {L"批注内容", &Record::content, &widths_.content},
              {L"日期", &Record::date, &widths_.date},
              {L"专业", &Record::specialty, &widths_.specialty},
              {L"批注人", &Record::author, &widths_.author}};
    case kTriangleForm:
      return {{L"序号", nullptr, &widths_.number2}, {L"批注内容", &Record::content, &widths_.triangle}};
    default:
      return {{L"序号", nullptr, nullptr},
              {L"上标内容", &Record::upperText, nullptr},
              {L"下标内容", &Record::lowerText, nullptr}};
  }
}

void CAnnotateOutputEx::FillAnnotateOutputList() {
  EnableItems({kWithDate, kWithSpecialty, kWithAuthor}, outputType_ == kBlockForm);
  list_.SetExtendedStyle(LVS_EX_GRIDLINES | LVS_EX_SUBITEMIMAGES | LVS_EX_FULLROWSELECT);
  list_.DeleteAllItems();
  while (list_.DeleteColumn(0)) continue;
  const auto columns = Columns();
  for (int i = 0; i < static_cast<int>(columns.size()); i++) {
    const Column& column = columns[i];
    // A kept width where the form has one; otherwise 210 pixels for a text and 60 for the row
    // number.
    list_.InsertColumn(i, column.heading, LVCFMT_LEFT, column.width ? *column.width : column.text ? 210 : 60);
    header_.SetOwnerDrawn(i);
  }
  sorted_.assign(columns.size(), -1);
  // Rebuilt from collected_, so an order made by moving or sorting is lost when the form changes.
  shown_.clear();
  if (outputType_ != kHintForm)
    std::copy_if(collected_.begin(), collected_.end(), std::back_inserter(shown_),
                 [&](const AnnoOutputRecord& record) { return record.kind == outputType_; });
  FillRows();
}

void CAnnotateOutputEx::FillRows() {
  list_.DeleteAllItems();
  const auto columns = Columns();
  for (int row = 0; row < static_cast<int>(shown_.size()); row++) {
    // The number is the place in the list and no part of the record, so it runs from 1 again after
    // a sort. Column 0 has no member to read, hence the loop below starts at 1.
    const CString number = Formatted(L"%d", row + 1);
    list_.InsertItem(row, number);
    for (int i = 1; i < static_cast<int>(columns.size()); i++)
      list_.SetItemText(row, i, shown_[row].*columns[i].text);
  }
}

void CAnnotateOutputEx::StoreColumnWidths() {
  const auto columns = Columns();
  for (int i = 0; i < static_cast<int>(columns.size()); i++)
    if (columns[i].width) *columns[i].width = list_.GetColumnWidth(i);
}

void CAnnotateOutputEx::MoveItem(RowMove move) {
  const auto moved = MoveSelectedRow(list_, move);
  if (!moved) return;
  // A copy, since erase destroys the original. The target counts after the removal: moving B down
  // in A, B, C goes from 1 to 2, leaves A, C and then gives A, C, B.
  const AnnoOutputRecord record = shown_[moved->from];
  shown_.erase(shown_.begin() + moved->from);
  shown_.insert(shown_.begin() + moved->to, record);
}

void CAnnotateOutputEx::DeleteItem() {
  const int row = DeleteSelectedRow(list_);
  if (row < 0) return;
  const auto same = [&](const AnnoOutputRecord& record) {
    return record.id == shown_[row].id && record.kind == shown_[row].kind &&
           record.content == shown_[row].content;
  };
  // Also taken out of collected_, or the row would come back with the next change of form. This
  // goes before the erase from shown_, because the comparison reads shown_[row].
  const auto found = std::find_if(collected_.begin(), collected_.end(), same);
  if (found != collected_.end()) collected_.erase(found);
  shown_.erase(shown_.begin() + row);
}

// The header tells of each click on a heading.
BOOL CAnnotateOutputEx::OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* result) {
  const auto& news = *reinterpret_cast<NMHDR*>(lParam);
  // Other notifications go on to the base class, which serves the message map and with it
  // OnListClick.
  if (news.code != LVN_COLUMNCLICK) return CModelessDialog::OnNotify(wParam, lParam, result);
  SortByColumn(reinterpret_cast<const NMLISTVIEW&>(news).iSubItem);
  *result = 0;
  return TRUE;
}

static std::string SortKey(CString text, bool isDate) {
  // Dates written with dots and with hyphens then compare alike: 1.2 and 1-2 both become 12.
  if (isDate) text.Remove(L'.'), text.Remove(L'-');
  // In code page 936 the common Chinese characters stand in pinyin order, so comparing the bytes
  // sorts them as a reader expects; Unicode order would not.
  return ToCodePage936(text.GetString());
}

void CAnnotateOutputEx::SortByColumn(int column) {
  const auto columns = Columns();
  // The row number has no member behind it and cannot be sorted by.
  if (column <= 0 || column >= static_cast<int>(columns.size())) return;
  // The first click sorts ascending, the next descending, then in turn. Each column remembers its
  // own state until the columns are filled anew.
  const bool descending = sorted_[column] == 0;
  const auto text = columns[column].text;
  const auto key = [&](const AnnoOutputRecord& record) {
    return SortKey(record.*text, text == &AnnoOutputRecord::date);
  };
  // Stable, so sorting by date and then by author leaves each author's rows in date order.
  // Descending swaps the operands instead of reversing the result, which keeps equal rows in their
  // order too.
  std::stable_sort(shown_.begin(), shown_.end(), [&](const AnnoOutputRecord& a, const AnnoOutputRecord& b) {
    return descending ? key(b) < key(a) : key(a) < key(b);
  });
  FillRows();
  sorted_[column] = descending;
}

void CAnnotateOutputEx::OnListClick(NMHDR*, LRESULT*) {
  const int row = GetSelectedItem(list_);
  AddTip(kList, row >= 0 ? list_.GetItemText(row, 1) : CString());
}

void CAnnotateOutputEx::OnCancel() {
  // Read while the list still exists; the destructor writes the widths out later.
  StoreColumnWidths();
  CModelessDialog::OnCancel();
}

void CAnnotateOutputEx::OnClose() {
  OnCancel();
}

void CAnnotateOutputEx::PickAnnotateTableStyle() {
  StoreColumnWidths();
  // The list is still read below, so its window has to outlive this call.
  OnOK();
  wantsTable_ = true;
  const auto columns = Columns();
  // Must agree with PlaceTable, which chooses a template with all columns when the caller fed the
  // records. Otherwise texts and columns would not match.
  const bool choosesColumns = outputType_ == kBlockForm && !fedByCaller_;
  for (int row = 0; row < list_.GetItemCount(); row++) {
    auto& texts = table_.emplace_back();
    for (int i = 0; i < static_cast<int>(columns.size()); i++) {
      const auto text = columns[i].text;
      const bool leftOut = (text == &AnnoOutputRecord::date && !withDate_) ||
                           (text == &AnnoOutputRecord::specialty && !withSpecialty_) ||
                           (text == &AnnoOutputRecord::author && !withAuthor_);
      // Taken from the list and not from the records, so the row numbers go along and the order is
      // the one on screen.
      if (!choosesColumns || !leftOut) texts.push_back(list_.GetItemText(row, i));
    }
  }
}

static const wchar_t* TemplateOf(int form, bool date, bool specialty, bool author) {
  if (form == kTriangleForm) return L"Sheet(00000057)";
  if (form == kHintForm) return L"Sheet(00000072)";
  static constexpr const wchar_t* names[] = {L"Sheet(00000058)", L"Sheet(00000059)", L"Sheet(00000060)",
                                             L"Sheet(00000068)", L"Sheet(00000067)", L"Sheet(00000070)",
                                             L"Sheet(00000069)", L"Sheet(00000071)"};
  // Date counts 1, specialty 2 and author 4: date and author without specialty give 5, which is
  // Sheet(00000070). The names do not ascend, so their order must be kept.
  return names[date + 2 * specialty + 4 * author];
}

// Rows grow from the template's sample row, which each filled one hands on to the next.
static void FillTable(TDbSheet& table, const std::vector<std::vector<CString>>& rows) {
  for (int row = 0; row < table.GetRowNum(); row++)
    for (int column = 0; column < table.GetColumnNum(); column++) {
      const CString text = table(row, column)->GetText();
      // Heading and sample texts lose all from the first bracket on: AB(1) becomes AB.
      if (const int marker = text.Find(L'('); marker >= 0) table(row, column)->SetText(text.Left(marker));
    }
  for (int i = 0; i < static_cast<int>(rows.size()); i++) {
    for (int column = 0; column < static_cast<int>(rows[i].size()); column++)
      if (TGridCell* const cell = table(i + 1, column)) cell->SetText(rows[i][column]);
    TSheetRow* const row = table.GetRow(i + 1);
    if (!row) continue;
    row->SetRowHeightStyle(TSheetRow::kAutomatic);
    table.CalculateRowHeight(i + 1);
    // No copy after the last record, or its row would stand there twice.
    if (i + 1 == static_cast<int>(rows.size())) continue;
    table.AddRowAt(i + 2);
    table.CopyRow(i + 1, i + 2);
  }
}

void CAnnotateOutputEx::PlaceTable() const {
  if (!wantsTable_) return;
  auto table = LoadSheetTemplate(TemplateOf(outputType_, fedByCaller_ || withDate_,
                                            fedByCaller_ || withSpecialty_, fedByCaller_ || withAuthor_));
  if (!table) return;
  // A heading and a sample row are the least that FillTable can grow from.
  if (table->GetRowNum() < 2) {
    AfxMessageBox(L"表格错误,先设置表格!");
    return;
  }
  FillTable(*table, table_);
  if (!table->IsValid()) return;

  TPickEntSet placed;
  placed.IncludeBegin();
  // Set at the UCS origin, along the user's axes, because the drag below takes that origin as its
  // base point.
  table->SetLocation(UcsToWcs(TADSGePoint3d()));
  table->SetRotation(UcsAngleToWcs(0));
  // Once added, the drawing owns the table; if adding fails, the pointer keeps it and frees it.
  if (!table->AddToCSpace(1).IsNull()) table.release();
  placed.IncludeEnd();
  if (VekExport::DragMovePickSet(placed, TADSGePoint3d(), L"\n请点取表格位置(左上角点)<退出>: ") != RTNORM) {
    placed.Delete();
    return;
  }
  if (g_bTextDefaultLayer) return;
  for (const AcDbObjectId id : placed.AsIdArray())
    if (const ObjectGuard<TDbSheet> sheet(id, AcDb::kForWrite); sheet)
      sheet->setLayer(acdbHostApplicationServices()->workingDatabase()->clayer());
}

void TOutputAnnoEx() {
  TPickEntSet notes;
  wchar_t letter = 0;
  const int answer =
      SelectLoopWithCount(L"请选择要输出的云线批注或[全部(A)]<退出>：", L"\n请选择要输出的云线批注：",
                          ReviewNoteFilter(), notes, L"A", &letter, 0);
  if (answer == RTNORM)
    notes.Unhighlight();
  else if (answer == RTKWORD)
    notes = ListedReviewNotes();
  else
    return;
  CAnnotateOutputEx dialog(notes);
  {
    const ModuleResources resources;
    dialog.DoModal();
  }
  // The module's resources are given back by now; they are held just for the dialog.
  dialog.PlaceTable();
}
