// TCoordSheet: a table of coordinate marks, in the drawing or as a file.
#include <array>
#include <memory>
#include <numeric>

#include "annotate/frame/coordinates.h"
#include "annotate/frame/dialogs.h"
#include "annotate/frame/selection.h"
#include "annotate/statistics/templates/coordinate_sheet_dialog.h"
#include "annotate/statistics/templates/sheet_templates.h"
#include "annotate/symbol/elevation/commands.h"
#include "annotate/symbol/elevation/coordinate_records.h"
#include "platform/host/drawing/colours.h"
#include "platform/host/editor/system_variables.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/prompts.h"
#include "platform/kernel/services/registry.h"
#include "platform/office/office_files.h"
#include "platform/windows/base/code_page.h"
#include "platform/windows/dialogs/file_dialog.h"
#include "platform/windows/files/file_calls.h"
#include "platform/windows/files/replace_file.h"
#include "platform/windows/painting/drawing_tools.h"

namespace {

using Columns = std::array<int, 3>;  // of number, x and y; -1: the table has none

// The head of a template tells them by markers.
Columns FindColumns(const TDbSheet& table, int head) {
  // Each marker may stand in narrow or in wide brackets. The order is that of Columns: number, x,
  // y.
  constexpr const wchar_t* kMarkers[][2] = {
      {L"(编号)", L"（编号）"}, {L"(X坐标)", L"（X坐标）"}, {L"(Y坐标)", L"（Y坐标）"}};
  Columns columns{-1, -1, -1};
  for (int column = 0; column < table.GetColumnNum(); column++) {
    const CString text = table(head, column)->GetText();
    for (size_t field = 0; field < columns.size(); field++) {
      if (text.Find(kMarkers[field][0]) < 0 && text.Find(kMarkers[field][1]) < 0) continue;
      // The first column with a marker keeps the field when a later one repeats it, and a cell
      // stands for one field at most.
      if (columns[field] < 0) columns[field] = column;
      break;
    }
  }
  return columns;
}

// Each record gets a copy of the last row.
void Fill(TDbSheet& table, const std::vector<CoordinateRecord>& records, const Columns& columns) {
  // The last row is the pattern. It is copied down before it is filled, so the next record starts
  // from an unfilled one. With two records and the pattern in row 2, rows 2 and 3 are filled and
  // the copy in row 4 is left over.
  int row = table.GetRowNum() - 1;
  for (const CoordinateRecord& record : records) {
    table.AddRowAt(row + 1);
    table.CopyRow(row, row + 1);
    const CString* const fields[] = {&record.number, &record.x, &record.y};
    for (size_t field = 0; field < columns.size(); field++)
      if (columns[field] >= 0) table(row, columns[field])->SetText(*fields[field]);
    row++;
  }
  // Takes away the copy that is left over. Without any record it is the pattern itself that goes.
  table.RemoveRow(row);
}

// Black where the cell has no colour of its own, and for white.
COLORREF PrintedColour(int index) {
  constexpr int kByBlock = 0, kWhite = 7, kByLayer = 256;
  if (index == kByBlock || index == kWhite || index == kByLayer) return 0;
  const uint32_t colour = ColourOfIndex(index);  // 0xRRGGBB
  // COLORREF has red in its lowest byte, the other way round than the value above, so the three
  // parts are taken out and put together anew: 0xFF0000 becomes 0x0000FF.
  return RGB(colour >> 16 & 0xFF, colour >> 8 & 0xFF, colour & 0xFF);
}

struct OfficeSheet {
  OfficeText title;  // empty when none shows
  OfficeTable table;
};

OfficeSheet AsOfficeSheet(const TDbSheet& table) {
  // Widths on paper are divided by this to get points: 35.28 mm are 100 points.
  constexpr double kPoint = 25.4 / 72;  // mm
  OfficeSheet sheet;
  OfficeTable& office = sheet.table;
  office.rows = table.GetRowNum();
  for (int column = 0; column < table.GetColumnNum(); column++)
    office.columnWidths.push_back(table.GetColumnWidth(column, 1) / kPoint);
  sheet.title.size = 15;
  // The title is taken only when it adds to the height of the sheet.
  if (table.GetSheetHeight(1, 1) > table.GetSheetHeight(0, 1)) sheet.title.text = table.GetTitleText();
  for (int row = 0; row < table.GetRowNum(); row++)
    for (int column = 0; column < table.GetColumnNum(); column++) {
      // A merged range is told once, by the cell that shows, together with its rows and columns;
      // the cells under it are left out.
      if (table.IsCovered(row, column)) continue;
      OfficeCell& cell = office.cells.emplace_back();
      cell.row = row;
      cell.column = column;
      if (const TGridRange* const range = table(row, column)->GetRange()) {
        cell.rows = range->Count(TGridRange::kRow);
        cell.columns = range->Count(TGridRange::kColumn);
      }
      cell.text = table(row, column)->GetText();
      cell.colour = PrintedColour(table.GetCellTextColor(row, column));
    }
  return sheet;
}

// In a workbook the title has the first row, also when it is empty.
OfficeTable WithTitle(const OfficeSheet& sheet) {
  // Works on a copy, since the sheet itself is handed on unchanged. The rows move down by one
  // before the title is added, or the title would move with them.
  OfficeTable table = sheet.table;
  table.rows++;
  for (OfficeCell& cell : table.cells) cell.row++;
  OfficeCell title;
  // Copies only the text part, so the place of the new cell stays as it was made.
  static_cast<OfficeText&>(title) = sheet.title;
  title.columns = static_cast<int>(table.columnWidths.size());
  table.cells.push_back(title);
  return table;
}

// Each round of Place loads the template, fills it and lets the user drag the table. It ends with
// a placed table, a written file or the user giving up; a new style or a cancelled file dialog
// leads to another round. The records stay the same throughout.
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
    // Two rows are the least: the last is the pattern for the records and the one before it is the
    // head with the markers.
    if (!table || table->GetRowNum() < 2) return AskForStyle(L"表格块错误,是否设置表格？");
    const Columns columns = FindColumns(*table, table->GetRowNum() - 2);
    // One field may be missing, as in {-1, 0, 1} for a table without numbers. With two missing the
    // user is asked for another style.
    if (std::count(columns.begin(), columns.end(), -1) > 1)
      return AskForStyle(L"表格错误,至少匹配两个字段。是否设置表格？");
    // Saved only now, when the template has proved to be usable.
    if (isNewStyle_) style_.SaveSheetSetting();
    // Has to follow FindColumns, which needs the markers to find its columns.
    TakeOutMarkers(*table);
    Fill(*table, records_, columns);
    if (!table->IsValid()) return false;

    // Taken before the table goes into the drawing, because the drawn table is deleted again by
    // the time the file is written.
    const OfficeSheet sheet = AsOfficeSheet(*table);
    TPickEntSet placed;
    placed.IncludeBegin();
    table->SetLocation(UcsToWcs({}));
    table->SetRotation(UcsAngleToWcs(0));
    // Once in the drawing, the table belongs to the database and must not be freed here. If it
    // could not be added, the pointer still frees it.
    if (!table->AddToCSpace(1).IsNull()) (void)table.release();
    placed.IncludeEnd();
    const int answer = VekExport::DragMovePickSet(
        placed, {}, L"\n请点取坐标表位置（左上角点）或[设置(S)/输出坐标值(E)]<退出>: ", L"S E");
    if (answer == RTNORM) return false;
    wchar_t keyword[8] = L"";
    if (answer == RTKWORD) acedGetInput(keyword);
    // Everything but a point takes the table out of the drawing again, also the keywords, since
    // the next round draws a new one.
    placed.Delete();
    // Another round follows even when the style dialog was cancelled; the table then comes back in
    // its old style.
    if (keyword[0] == L'S') return ChooseStyle(), true;
    return keyword[0] == L'E' && !Export(sheet);
  }

  bool AskForStyle(const wchar_t* question) {
    if (MainFrame()->MessageBox(question, L"", MB_YESNO) != IDYES) return false;
    ChooseStyle();
    return true;
  }

  void ChooseStyle() {
    // Kept because the dialog works on the member itself; Cancel has to bring the old name back.
    const CString before = style_.m_name;
    if (style_.DoModal() != IDOK)
      style_.m_name = before;
    else if (style_.m_name.CompareNoCase(before) != 0)
      isNewStyle_ = true;
  }

  // false: the user gave no file.
  bool Export(const OfficeSheet& sheet) const {
    // The folder of the drawing, or that of the program when the drawing tells none.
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
    // A file that could not be written is reported, but the command ends all the same; only a
    // cancelled dialog brings the table back.
    if (!Write(HostPath(path), kind, sheet))
      AfxMessageBox(path +
                    L" 已存在，\n并被另一任务或其他用户打开，不能与已打开文档的名称相同。\n"
                    L"请为要保存的文档键入其他名称。");
    return true;
  }

  // The file's extension counts more than the filter that was left chosen.
  static int KindOf(const CFileDialog& dialog) {
    // With the text filter chosen and a name ending in .xlsx a workbook is written. An extension
    // that is not in the list leaves it to the filter.
    const CString extension = dialog.GetFileExt();
    for (const auto& [name, kind] : {std::pair{L"txt", kText},
                                     {L"doc", kDocument},
                                     {L"docx", kDocumentX},
                                     {L"xls", kWorkbook},
                                     {L"xlsx", kWorkbookX}})
      if (extension.CompareNoCase(name) == 0) return kind;
    return dialog.m_ofn.nFilterIndex;
  }

  bool Write(const std::string& path, int kind, const OfficeSheet& sheet) const {
    // The text file is made from the records and not from the table, so the style has no say in
    // it. It is written in code page 936, the Chinese one of Windows.
    if (kind == kText) return WriteWholeFile(path, ToCodePage936(AsText(records_).Std()));
    if (kind == kWorkbook || kind == kWorkbookX) return WriteWorkbook(path, WithTitle(sheet));
    // Across the page.
    constexpr double kPageWidth = 428;  // points
    OfficeTable table = sheet.table;
    const double width = std::accumulate(table.columnWidths.begin(), table.columnWidths.end(), 0.0);
    // The columns keep their proportions: 100 and 114 points make 214, so each is doubled, to 200
    // and 228.
    for (double& column : table.columnWidths) column *= kPageWidth / width;
    return WriteDocument(path, {sheet.title, table, OfficeText()});
  }

  // Starts at 1 because the file dialog counts its filters from 1. The number is also what the
  // registry keeps, so filters and kinds have to change together.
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
  marks.Unhighlight();
  if (answer != RTNORM) return;
  std::vector<CoordinateRecord> records;
  for (const TEntitySet entity : marks)
    if (const ObjectGuard<TDbSymbCoord> mark(entity.Id(), AcDb::kForRead); mark) records.emplace_back(*mark);
  OrderCoordRecords(records);
  CString repeated;
  for (const CString& number : RepeatedNumbers(records))
    repeated += (repeated.IsEmpty() ? L"" : L"、") + number;
  // Asked only when a number occurs more than once; any answer but yes ends the command.
  if (!repeated.IsEmpty() &&
      VekExport::YesNoQuestion(L"\n编号" + repeated + L"的坐标重复！是否生成坐标表？", 1) != 1)
    return;
  // Stands before the table, whose style dialog needs the resources for as long as Run lasts.
  const ModuleResources resources;
  CoordinateTable(std::move(records)).Run();
}
