// TCoordSheet: a table of coordinate marks, in the drawing or as a file.
#include <array>
#include <memory>
#include <tuple>

#include "annotate/frame/coordinates.h"
#include "annotate/frame/dialogs.h"
#include "annotate/frame/selection.h"
#include "annotate/symbol/coordinates/commands.h"
#include "annotate/symbol/coordinates/coordinate_records.h"
#include "annotate/table/office/office_sheet.h"
#include "annotate/table/templates/coordinate_sheet_dialog.h"
#include "annotate/table/templates/sheet_templates.h"
#include "platform/host/editor/system_variables.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/picks.h"
#include "platform/kernel/services/prompts.h"
#include "platform/kernel/services/registry.h"
#include "platform/windows/dialogs/file_dialog.h"
#include "platform/windows/files/file_calls.h"
#include "platform/windows/files/paths.h"
#include "platform/windows/files/replace_file.h"
#include "platform/windows/files/text_file.h"

namespace {

using Columns = std::array<int, 3>;  // of number, x and y; -1: the table has none

// The head of a template tells them by markers.
Columns FindColumns(const TDbSheet& table, int head) {
  // Brackets of half and of full width both count.
  constexpr const wchar_t* kMarkers[][2] = {
      {L"(编号)", L"（编号）"}, {L"(X坐标)", L"（X坐标）"}, {L"(Y坐标)", L"（Y坐标）"}};
  Columns columns{-1, -1, -1};
  for (int column = 0; column < table.GetColumnNum(); column++) {
    const CString text = table(head, column)->GetText();
    for (size_t field = 0; field < columns.size(); field++) {
      if (text.Find(kMarkers[field][0]) < 0 && text.Find(kMarkers[field][1]) < 0) continue;
      // The first column with a marker keeps the field; the break lets a cell stand for one field
      // at most.
      if (columns[field] < 0) columns[field] = column;
      break;
    }
  }
  return columns;
}

// Each record gets a copy of the last row.
void Fill(TDbSheet& table, const std::vector<CoordinateRecord>& records, const Columns& columns) {
  // The last row is the pattern. It is copied down before its texts are set, so the next record
  // finds it unfilled. With the pattern in row 2, two records fill rows 2 and 3 and push it to row
  // 4.
  int row = table.GetRowNum() - 1;
  for (const CoordinateRecord& record : records) {
    table.AddRowAt(row + 1);
    table.CopyRow(row, row + 1);
    const CString* const fields[] = {&record.number, &record.x, &record.y};
    for (size_t field = 0; field < columns.size(); field++)
      if (columns[field] >= 0) table(row, columns[field])->SetText(*fields[field]);
    row++;
  }
  // What is left of the pattern goes; without records this is the pattern itself.
  table.RemoveRow(row);
}

void HeadWithAB(TDbSheet& table, int head, const Columns& columns) {
  // "X坐标" becomes "A坐标". A column that the template lacks is passed over.
  for (const auto& [column, from, to] : {std::tuple(columns[1], L"X", L"A"), {columns[2], L"Y", L"B"}}) {
    if (column < 0) continue;
    CString heading = table(head, column)->GetText();
    heading.Replace(from, to);
    table(head, column)->SetText(heading);
  }
}

// The title has the first row, also when none shows.
OfficeTable AsWorkbook(const TDbSheet& table) {
  OfficeTable workbook = WorkbookOf(table);
  // A table of 5 rows needs 6 here. If WorkbookOf gives 5, the cells move down by one; if it gives
  // 6, they stay.
  const int down = table.GetRowNum() + 1 - workbook.rows;
  workbook.rows += down;
  for (OfficeCell& cell : workbook.cells) cell.row += down;
  return workbook;
}

// Builds the table from a template, lets the user drag it into place and obeys the letter typed
// instead. Run repeats Place while it returns true. The records don't change between rounds, and
// the template is loaded afresh, so a new style starts without traces of the old one.
class CoordinateTable {
 public:
  explicit CoordinateTable(std::vector<CoordinateRecord> records) : records_(std::move(records)) {
    style_.LoadSheetSetting();
  }

  void Run() {
    while (Place()) continue;
  }

 private:
  // true: the user wants another table, or a choice that comes to nothing.
  bool Place() {
    std::unique_ptr<TDbSheet> table = LoadSheetTemplate(style_.m_name);
    // The last two rows are needed: the head with the markers, and the pattern for Fill.
    if (!table || table->GetRowNum() < 2) return AskForStyle(L"表格块错误,是否设置表格？");
    const int head = table->GetRowNum() - 2;
    const Columns columns = FindColumns(*table, head);
    // One of the three fields may be missing, two may not.
    if (std::count(columns.begin(), columns.end(), -1) > 1)
      return AskForStyle(L"表格错误,至少匹配两个字段。是否设置表格？");
    // A newly chosen style is stored once its template has passed the checks above, so a broken
    // one is not remembered here.
    if (isNewStyle_) style_.SaveSheetSetting();
    // Has to come after FindColumns, which reads the markers.
    TakeOutMarkers(*table);
    if (HaveHeadingsAB(records_)) HeadWithAB(*table, head, columns);
    Fill(*table, records_, columns);
    if (!table->IsValid()) return false;

    // Export works on this clone, because the table in the drawing is deleted before the file is
    // written.
    const std::unique_ptr<const TDbSheet> sheet(static_cast<TDbSheet*>(table->clone()));
    TPickEntSet placed;
    placed.IncludeBegin();
    table->SetLocation(UcsToWcs({}));
    table->SetRotation(UcsAngleToWcs(0));
    // Once there is an id the drawing owns the table, so the pointer lets go; without one it still
    // deletes it.
    if (!table->AddToCSpace(1).IsNull()) (void)table.release();
    placed.IncludeEnd();
    const int answer = VekExport::DragMovePickSet(
        placed, {}, L"\n请点取坐标表位置（左上角点）或[设置(S)/输出坐标值(E)]<退出>: ", L"S E");
    // A picked place keeps the table and ends the loop. In the other cases it is taken out of the
    // drawing again.
    if (answer == RTNORM) return false;
    const wchar_t letter = answer == RTKWORD ? TypedLetter() : 0;
    placed.Delete();
    if (letter == L'S') return ChooseStyle(), true;
    // Leaving the file dialog without a name brings the table back for another try; Enter or Esc,
    // with no letter, ends the command.
    return letter == L'E' && !Export(*sheet);
  }

  // Yes leads to another round even if the dialog is then cancelled, so a bad template brings the
  // question again. No ends the command.
  bool AskForStyle(const wchar_t* question) {
    if (MainFrame()->MessageBox(question, L"", MB_YESNO) != IDYES) return false;
    ChooseStyle();
    return true;
  }

  void ChooseStyle() {
    // The dialog writes into style_ itself, so a cancelled one has to give the name back.
    const CString before = style_.m_name;
    if (style_.DoModal() != IDOK)
      style_.m_name = before;
    else if (style_.m_name.CompareNoCase(before) != 0)
      isNewStyle_ = true;
  }

  // false: the user gave no file.
  bool Export(const TDbSheet& sheet) const {
    CString name = VariableAsText(L"DWGPREFIX");
    if (name.IsEmpty()) name = VekGeLib::g_strSysPath;
    CFileDialog dialog(FALSE, L".txt", name + L"坐标值输出", OFN_HIDEREADONLY | OFN_OVERWRITEPROMPT,
                       L"纯文本(*.txt)|*.txt|Word文档(*.doc)|*.doc|Word文档(*.docx)|*.docx|"
                       L"Excel工作薄(*.xls)|*.xls|Excel工作薄(*.xlsx)|*.xlsx||",
                       MainFrame());
    dialog.m_ofn.lpstrTitle = L"坐标值输出";
    TRegProperty stored(CString(GetRegLocation()) + L"\\Settings", L"Sheet");
    stored.GetValue(L"SaveType", dialog.m_ofn.nFilterIndex);
    if (dialog.DoModal() != IDOK) return false;
    const CString path = dialog.GetPathName();
    const int kind = KindOf(dialog);
    stored.SetValue(L"SaveType", kind);
    // A failed write brings the message but still returns true, and the command ends.
    if (!Write(path, kind, sheet))
      AfxMessageBox(ShownPath(path) +
                    L" 已存在，\n并被另一任务或其他用户打开，不能与已打开文档的名称相同。\n"
                    L"请为要保存的文档键入其他名称。");
    return true;
  }

  // The file's extension counts more than the filter that was left chosen.
  static int KindOf(const CFileDialog& dialog) {
    // "a.DOC" typed under the text filter gives kDocument. An extension not listed here leaves the
    // decision to the filter.
    const CString extension = dialog.GetFileExt();
    for (const auto& [name, kind] : {std::pair{L"txt", kText},
                                     {L"doc", kDocument},
                                     {L"docx", kDocumentX},
                                     {L"xls", kWorkbook},
                                     {L"xlsx", kWorkbookX}})
      if (extension.CompareNoCase(name) == 0) return kind;
    return dialog.m_ofn.nFilterIndex;
  }

  bool Write(const CString& path, int kind, const TDbSheet& sheet) const {
    // Text comes from the records, the other kinds from the filled table with its headings.
    if (kind == kText) return WriteWholeFile(HostPath(path), BytesOfText(AsText(records_)));
    if (kind == kWorkbook || kind == kWorkbookX) return WriteWorkbook(path, AsWorkbook(sheet));
    OfficeDocument document;
    AppendTo(document, sheet);
    return WriteTextDocument(path, document);
  }

  // Begins at 1, as nFilterIndex does. The order has to match the filter string in Export, and the
  // stored SaveType relies on it too.
  enum Kind { kText = 1, kDocument, kDocumentX, kWorkbook, kWorkbookX };  // as the filters stand
  const std::vector<CoordinateRecord> records_;
  CSelectCoordSheetDlg style_{MainFrame()};
  bool isNewStyle_ = false;
};

}  // namespace

void TCoordSheet() {
  TPickEntSet marks;
  const int answer = SelectLoopWithCount(L"\n请选择坐标标注<退出>：", L"\n请选择坐标标注：",
                                         TRBList(RTDXF0, L"VEK_COORD"), marks, nullptr, nullptr, 0);
  // Stands before the check, so that a cancelled selection loses its highlight as well.
  marks.Unhighlight();
  if (answer != RTNORM) return;
  std::vector<CoordinateRecord> records;
  for (const TEntitySet entity : marks)
    if (const ObjectGuard<TDbSymbCoord> mark(entity.Id(), AcDb::kForRead); mark) records.emplace_back(*mark);
  OrderCoordRecords(records);
  LabelMixedAxes(records);
  CString repeated;
  for (const CString& number : RepeatedNumbers(records))
    repeated += (repeated.IsEmpty() ? L"" : L"、") + number;
  // Repeated numbers don't forbid a table; an answer other than yes ends the command.
  if (!repeated.IsEmpty() &&
      VekExport::YesNoQuestion(L"\n编号" + repeated + L"的坐标重复！是否生成坐标表？", 1) != 1)
    return;
  const ModuleResources resources;
  CoordinateTable(std::move(records)).Run();
}
