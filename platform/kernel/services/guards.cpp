// Scoped changes of the host's state, and tables by their names.
#include "platform/kernel/services/guards.h"

#include "platform/host/drawing/block.h"
#include "platform/host/editor/system_variables.h"
#include "platform/kernel/services/records.h"

ScopedVariable::ScopedVariable(const wchar_t* name, int value) : name_(name), old_(GetShortVariable(name)) {
  SetVariable(name, value);
}
ScopedVariable::~ScopedVariable() {
  SetVariable(name_, old_);
}

TPushVarStr::TPushVarStr(const wchar_t* name, const wchar_t* text)
    : name_(name), old_(GetTextVariable(name)) {
  SetVariable(name, CString(text));
}
TPushVarStr::~TPushVarStr() {
  SetVariable(name_, old_);
}

TPushAcadUndo::TPushAcadUndo() : database_(acdbHostApplicationServices()->workingDatabase()) {
  if (database_) database_->undoBegin();
}
TPushAcadUndo::~TPushAcadUndo() {
  if (database_) database_->undoEnd();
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
