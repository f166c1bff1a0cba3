// Records of symbol tables, found or made by name. A null database is the current one.
#pragma once

#include <memory>
#include <type_traits>

#include "platform/host/drawing/database.h"
#include "platform/host/drawing/tables.h"
#include "platform/host/dxf/references.h"
#include "platform/kernel/services/wide_text.h"

// The name that a record of another drawing has there: "WALL" for "PLAN|WALL" of an attached one and for
// "PLAN$0$WALL" of one that was bound. Others keep theirs.
CString OwnName(const CString& record);

inline AcDbDatabase* GivenOrCurrent(AcDbDatabase* database) {
  return database ? database : acdbHostApplicationServices()->workingDatabase();
}

template <class Table>
AcDbObjectId FindRecord(AcDbDatabase* database, const wchar_t* name) {
  AcDbObjectId id;
  Table* table = nullptr;
  database = GivenOrCurrent(database);
  if (!database || !name || !*name || database->getSymbolTable(table, AcDb::kForRead) != Acad::eOk) return id;
  table->getAt(name, id);
  table->close();
  return id;
}

// For what an entity draws: in the drawing that it was made in, also where another one shows that. A free one
// belongs to the current drawing.
template <class Table>
AcDbObjectId FindRecordFor(const AcDbObject& entity, const wchar_t* name) {
  return FindRecord<Table>(entity.database(), NameWhereShown(entity, name));
}

// Takes the record over and closes it. Null: not taken, the caller still owns it.
template <class Table>
AcDbObjectId AddRecord(AcDbDatabase* database, AcDbSymbolTableRecord* record) {
  AcDbObjectId id;
  Table* table = nullptr;
  database = GivenOrCurrent(database);
  if (!database || !record || database->getSymbolTable(table, AcDb::kForWrite) != Acad::eOk) return id;
  if (table->add(id, record) == Acad::eOk)
    record->close();
  else
    id.setNull();
  table->close();
  return id;
}

// An existing record stays as it is; fill prepares a new one, which undo leaves there: only blocks go again,
// with the contents that the step gave them. Null for an empty or illegal name.
template <class Table, class Record, class Fill>
AcDbObjectId FindOrMakeRecord(AcDbDatabase* database, const wchar_t* name, Fill fill) {
  const AcDbObjectId found = FindRecord<Table>(database, name);
  if (!found.isNull()) return found;
  auto record = std::make_unique<Record>();
  if (!name || record->setName(name) != Acad::eOk) return found;
  fill(*record);
  const AcDbObjectId made = AddRecord<Table>(database, record.get());
  if (made.isNull()) return made;
  record.release();
  if constexpr (!std::is_same_v<Table, AcDbBlockTable>) made.database()->KeepAtUndo(made);
  return made;
}

// Names of a table ("STYLE", "LAYER" ...) of the current drawing in table order, those of references
// included.
class TSymbolStringList : public TWCStringList {
 public:
  explicit TSymbolStringList(const wchar_t* table);
};

// One record of a table by name; empty when there is none.
class TSymbolTableRecord {
 public:
  TSymbolTableRecord(const wchar_t* table, const wchar_t* name);
  bool IsEmpty() const { return id_.isNull(); }
  bool operator!() const { return IsEmpty(); }
  AcDbObjectId Id() const { return id_; }

 private:
  AcDbObjectId id_;
};
