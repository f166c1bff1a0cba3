// Sheet2Excel, Sheet2WPS, Sheet2Word: tables shown in the user's own spreadsheet or word processor.
#include "annotate/table/commands.h"
#include "annotate/table/office/office_sheet.h"
#include "platform/kernel/services/guards.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/picks.h"
#include "platform/windows/window/window.h"

// Writes picked tables to a temporary file and hands that file to the desktop to open. A workbook
// takes exactly one table, while a text document collects as many as the user selects, in the
// order of the selection. Both ways use the same filter for picking and end in Show. The commands
// set DYNMODE to 0 before their first prompt and choose the kind of file and the message for
// failure.
static const TRBList& Tables() {
  static const TRBList filter(RTDXF0, L"VEK_SHEET");
  return filter;
}

// failure: when the desktop has no program for such files.
static void Show(const CString& path, bool written, const wchar_t* failure) {
  // A file that could not be written is not opened; both failures end in the same message.
  if (!written || !ShowOfficeFile(path)) AfxMessageBox(failure, MB_ICONEXCLAMATION);
}

static void ExportWorkbook(const wchar_t* failure) {
  TEntitySet picked;
  if (SelectEntity(L"\n请选择表格<退出>: ", picked, Tables()) != RTNORM) return;
  const ObjectGuard<TDbSheet> table(picked, AcDb::kForRead);
  if (!table) return;
  const CString path = TemporaryOfficeFile(L".xlsx");
  Show(path, WriteWorkbook(path, WorkbookOf(*table)), failure);
}

static void ExportDocument(const wchar_t* failure, bool withSigns) {
  TPickEntSet picked;
  if (SelectEntities(L"\n请选择表格<退出>: ", picked, Tables()) != RTNORM) return;
  OfficeDocument document;
  // An entity that does not open as a table is passed over, and the others still go into the
  // document.
  for (const AcDbObjectId id : picked.AsIdArray())
    if (const ObjectGuard<TDbSheet> table(id, AcDb::kForRead); table) AppendTo(document, *table, withSigns);
  const CString path = TemporaryOfficeFile(L".docx");
  Show(path, WriteTextDocument(path, document), failure);
}

void Sheet2Excel() {
  const ScopedVariable dynamicInput(L"DYNMODE", 0);
  ExportWorkbook(L"请检查是否安装Microsoft Excel!");
}

void Sheet2WPS() {
  const ScopedVariable dynamicInput(L"DYNMODE", 0);
  acedInitGet(0, L"E W");
  wchar_t answer[256] = L"";
  const int result = acedGetKword(L"\n请选择导出类型[导出WPS表格(E)/导出WPS文档(W)]<导出WPS表格>:", answer);
  if (result == RTCAN) return;
  // Enter leaves the answer empty, which is not W and so leads to the workbook, the default that
  // the prompt names. Only RTCAN ends the command above.
  if (*answer == L'W')
    ExportDocument(L"请检查是否安装WPS!", g_nProductId == 2);
  else
    ExportWorkbook(L"请检查是否安装WPS!");
}

void Sheet2Word() {
  const ScopedVariable dynamicInput(L"DYNMODE", 0);
  ExportDocument(L"不能执行Microsoft Word!", true);
}
