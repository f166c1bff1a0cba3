// Each function is one step on the cursor.
#include "annotate/dbf/table_functions.h"

#include "platform/windows/base/code_page.h"
#include "platform/windows/files/file_calls.h"

// Opens a table through a handle, moves the cursor over its records and turns fields into text.
// DbfOpen leaves the table in the handle, which owns it until DbfClose; the other functions take
// the bare pointer and expect it not to be null. Text goes through one static string, so it must
// be fetched before the next field is read.
static CString lastText;

DbfTable* DbfOpen(DbfHandle& handle, const wchar_t* path) {
  constexpr int readAndWrite = 6;
  // The former table goes first, so after a failure the handle is empty and pointers to the old
  // table are no longer valid.
  DbfClose(handle);
  if (_waccess(path, readAndWrite) != 0) return nullptr;
  auto table = std::make_unique<DbfTable>();
  try {
    if (!table->Open(path, handle.mode == 1 ? CFile::modeRead : CFile::modeReadWrite)) return nullptr;
  } catch (const CDBFException&) {
    return nullptr;
  }
  handle.table = table.release();
  return handle.table;
}

void DbfClose(DbfHandle& handle) {
  delete handle.table;
  handle.table = nullptr;
}

void DbfCloseTable(DbfTable* table) {
  table->Close();
}
int DbfGetFieldCount(DbfTable* table) {
  return table->GetFieldCount();
}
bool DbfIsEOF(DbfTable* table) {
  return table->IsEOF();
}
bool DbfIsDeleted(DbfTable* table) {
  return table->IsDeleted();
}

bool DbfMoveFirst(DbfTable* table, bool skipDeleted) {
  table->MoveFirst();
  // With records 0 and 1 deleted and 2 live, the cursor ends on 2. When all are deleted the result
  // is false.
  return skipDeleted && !table->IsEOF() && table->IsDeleted() ? DbfMoveNext(table, true) : true;
}

bool DbfMoveNext(DbfTable* table, bool skipDeleted) {
  do {
    table->MoveNext();
  } while (skipDeleted && !table->IsEOF() && table->IsDeleted());
  return !table->IsEOF();
}

int DbfGetRecordCount(DbfTable* table, bool skipDeleted) {
  if (!skipDeleted) return table->GetRecordCount();
  int count = 0;
  for (DbfMoveFirst(table, true); !table->IsEOF(); DbfMoveNext(table, true)) ++count;
  return count;
}

const DbfField* DbfReadFieldText(DbfTable* table, int index) {
  const auto& fields = table->GetFields();
  if (fields.empty()) return nullptr;
  // Emptied before the index is checked, so that a wrong index does not leave the text of an
  // earlier field.
  lastText.Empty();
  if (index < 0 || index >= static_cast<int>(fields.size())) return nullptr;
  std::string text;
  table->GetFieldValue(index, text);
  lastText = FromCodePage936(text);
  return &fields[index];
}

const wchar_t* DbfGetLastText() {
  return lastText;
}
void DbfSetLastText(const wchar_t* text) {
  lastText = text;
}

DbfFieldInfo* DbfGetFieldInfoList(DbfTable* table) {
  const int count = table->GetFieldCount();
  auto* fields = new DbfFieldInfo[count];
  for (int i = 0; i < count; ++i) fields[i] = table->GetFieldInfo(i);
  return fields;
}

void DbfFreeFieldInfo(DbfFieldInfo* fields) {
  delete[] fields;
}
