// Records by the names that users know.
#include "platform/kernel/services/records.h"

#include <cwctype>

#include "platform/host/drawing/block.h"

CString OwnName(const CString& record) {
  const int bar = record.ReverseFind(L'|');
  for (int end = record.GetLength() - 1; end > bar; end--) {
    int number = end;
    while (record[end] == L'$' && number > 0 && std::iswdigit(record[number - 1])) number--;
    if (number < end && number > 1 && record[number - 1] == L'$') return record.Mid(end + 1);
  }
  return record.Mid(bar + 1);
}

// Opens the table that a command line knows by this name.
static AcDbSymbolTable* OpenTable(const CString& name) {
  AcDbDatabase* const database = acdbHostApplicationServices()->workingDatabase();
  const auto open = [database](auto* table) -> AcDbSymbolTable* {
    return database->getSymbolTable(table, AcDb::kForRead) == Acad::eOk ? table : nullptr;
  };
  if (!database) return nullptr;
  if (name == L"LAYER") return open(static_cast<AcDbLayerTable*>(nullptr));
  if (name == L"STYLE") return open(static_cast<AcDbTextStyleTable*>(nullptr));
  if (name == L"LTYPE") return open(static_cast<AcDbLinetypeTable*>(nullptr));
  if (name == L"DIMSTYLE") return open(static_cast<AcDbDimStyleTable*>(nullptr));
  if (name == L"BLOCK") return open(static_cast<AcDbBlockTable*>(nullptr));
  if (name == L"APPID") return open(static_cast<AcDbRegAppTable*>(nullptr));
  return nullptr;
}

TSymbolStringList::TSymbolStringList(const wchar_t* tableName) {
  AcDbSymbolTable* const table = OpenTable(tableName);
  if (!table) return;
  for (const auto id : table->RecordIds())
    if (const auto* const record = AcDbSymbolTableRecord::cast(LiveObject(id))) Append(record->Name());
  table->close();
}

TSymbolTableRecord::TSymbolTableRecord(const wchar_t* tableName, const wchar_t* name) {
  AcDbSymbolTable* const table = OpenTable(tableName);
  if (!table) return;
  table->getAt(name, id_);
  table->close();
}
