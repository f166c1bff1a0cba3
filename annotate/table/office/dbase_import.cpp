// TDbf2Sheet: a dBASE or FoxPro file becomes a table, its fields the columns.
#include "annotate/dbf/table_functions.h"
#include "annotate/frame/coordinates.h"

#include "annotate/table/commands.h"
#include "platform/host/drawing/database.h"
#include "platform/host/editor/documents.h"
#include "platform/kernel/entities/table/sheet.h"
#include "platform/kernel/entities/text/text_codes.h"
#include "platform/kernel/services/prompts.h"
#include "platform/kernel/services/styles.h"
#include "platform/windows/base/code_page.h"
#include "platform/windows/files/paths.h"

namespace {

// Builds a sheet from the records of a database file: row 0 takes the field names, the rows below
// take one record each. TDbf2Sheet asks for the file, sizes the sheet from the field and record
// counts and asks for a corner before it builds anything. Fill then moves the file's current
// record from first to last, and CellText reads a field of whichever record is current, so a move
// must come before the reads. OpenTable holds the file open until the command returns, by whatever
// path.
struct OpenTable {
  explicit OpenTable(const CString& path) : table(DbfOpen(handle, path)) {}
  ~OpenTable() { DbfClose(handle); }
  // Must be declared before table: members are initialised in this order, and the initialiser of
  // table already passes the handle to DbfOpen.
  DbfHandle handle;
  DbfTable* table;
};

constexpr double kTextHeight = 3.5, kRowHeight = 7, kColumnWidth = 24;  // ps

// What the file says, with all digits; empty where it says nothing.
CString CellText(DbfTable* table, int field) {
  if (table->IsBlank(field)) return L"";
  const VARIANT value = table->GetFieldValue(field);
  DateParts date;
  switch (value.vt) {
    case VT_R8:
      // Fifteen significant digits hide binary rounding: a stored 0.1 shows as 0.1, without a tail
      // of noise.
      return Formatted(L"%.15g", value.dblVal);
    case VT_CY:
      // Currency counts ten-thousandths, so 125000 gives 12.5.
      return Formatted(L"%.15g", value.cyVal / 1e4);
    case VT_BOOL:
      return value.boolVal ? L"是" : L"否";
    case VT_DATE: {
      if (!CalendarFromDate(value.date, date)) return L"";
      const CString day = Formatted(L"%04d-%02d-%02d", date.year, date.month, date.day);
      // Only fields of type 'D' show the bare day, such as 2024-03-05; the others add hours and
      // minutes, 2024-03-05 14:07.
      return table->GetFields()[field].type == 'D' ? day
                                                   : day + Formatted(L" %02d:%02d", date.hour, date.minute);
    }
    default:
      return DbfReadFieldText(table, field) ? DbfGetLastText() : L"";
  }
}

void Fill(TDbSheet& sheet, DbfTable* table) {
  DbfFieldInfo* const fields = DbfGetFieldInfoList(table);
  for (int i = 0; i < sheet.GetColumnNum(); i++) {
    // Replaces the width that InitSheet gave: a field of length 10 becomes 10 * 3.5 = 35 wide.
    sheet.GetColumn(i)->SetWidth(fields[i].length * kTextHeight);
    sheet(0, i)->SetText(FromCodePage936(fields[i].name).c_str());
  }
  DbfFreeFieldInfo(fields);
  int row = 1;
  // The sheet was sized beforehand and does not grow here. The test on row keeps the writing
  // inside it if the walk yields more records than were counted; if it yields fewer, the last rows
  // stay empty.
  for (DbfMoveFirst(table, true); !DbfIsEOF(table) && row < sheet.GetRowNum(); DbfMoveNext(table, true)) {
    for (int i = 0; i < sheet.GetColumnNum(); i++) sheet(row, i)->SetText(WithPowers(CellText(table, i)));
    row++;
  }
}

}  // namespace

void TDbf2Sheet() {
  CString path = acDocManager->curDocument()->Folder();
  if (VekExport::GetFileDia(L"dbf", L"选择一DBF文件", path) != RTNORM) return;
  const OpenTable file(path);
  if (!file.table) {
    acutPrintf(L"\n不能打开数据库文件'%s'", ShownPath(path));
    return;
  }
  // One row more than there are records, for the field names: 100 records make 101 rows.
  const int columns = DbfGetFieldCount(file.table), rows = DbfGetRecordCount(file.table, true) + 1;
  const AcDbObjectId textStyle = acdbHostApplicationServices()->workingDatabase()->textstyle();
  TADSGePoint3d corner;
  // The point is asked for last, so a file without fields or a missing text style ends the command
  // before the user has to pick.
  if (columns == 0 || textStyle.isNull() || VekExport::GetPickPoint(nullptr, L"\n左上角点", corner) != RTNORM)
    return;

  auto sheet = std::make_unique<TDbSheet>();
  sheet->InitSheet(rows, columns, kRowHeight, kColumnWidth);
  sheet->SetLocation(UcsToWcs(corner));
  sheet->SetRotation(UcsAngleToWcs(0));
  sheet->SetTitleText(ShownPath(path));
  sheet->GetTitle().GetCell().GetGridStyle().SetTextStyleId(InitTextStyle(kTextTableTitle));
  sheet->SetTitleHeight(kRowHeight, kPaper);
  sheet->SetRowHeight(kRowHeight, kPaper);
  TGridStyle& style = sheet->GetGridStyle();
  style.SetOverrideAll(1);
  style.SetTextHeight(kTextHeight);
  style.SetTextStyleId(textStyle);
  Fill(*sheet, file.table);
  // Follows Fill, because the texts and column widths are in place only then.
  sheet->CalculateRowHeight(0, rows - 1);
  // Ownership passes on only when adding gave an object id. Otherwise the unique_ptr keeps the
  // sheet and deletes it on return.
  if (sheet->IsValid() && !sheet->AddToCSpace(1).IsNull()) sheet.release();
}
