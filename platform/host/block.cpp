// Block definitions and their entities.
#include "platform/host/block.h"

#include <algorithm>

#include "platform/host/database.h"
#include "platform/host/entities/attributes.h"
#include "platform/host/filer.h"

// Adds to plain symbol table records what blocks need: numbered names for anonymous ones, and
// entities that are taken in, forgotten, or erased with their block. An entity comes in through
// appendAcDbEntity, which registers it with the drawing under this record as owner and then puts
// its id at the end of entities_, the list that the other methods read. The record must already be
// in a database and open for writing.
VEK_CLASS_BODY(AcDbBlockTableRecord, AcDbSymbolTableRecord, L"BLOCK_RECORD")
VEK_CLASS_BODY(AcDbBlockTable, AcDbSymbolTable, nullptr)

Acad::ErrorStatus AcDbBlockTableRecord::setOrigin(const AcGePoint3d& origin) {
  assertWriteEnabled();
  origin_ = origin;
  return Acad::eOk;
}

Acad::ErrorStatus AcDbBlockTableRecord::setPathName(const wchar_t* path) {
  assertWriteEnabled();
  path_ = path;
  return Acad::eOk;
}

// "*U" asks for a name; spaces keep theirs.
bool AcDbBlockTableRecord::IsAllowedName(const CString& name) const {
  return AcDbSymbolTableRecord::IsAllowedName(name.GetAt(0) == L'*' ? name.Mid(1) : name);
}

void AcDbBlockTable::CompleteName(AcDbSymbolTableRecord& record) const {
  const CString kind = record.Name();
  // Only a star and one more character ask for a number. The counter is shared by all kinds, so
  // *U1 may be followed by *D2; names already in the table are skipped.
  if (kind.GetLength() != 2 || kind[0] != L'*') return;
  CString name;
  do {
    name.Format(L"%s%d", kind, ++lastNumber_);
  } while (has(name));
  record.setName(name);
}

Acad::ErrorStatus AcDbBlockTableRecord::appendAcDbEntity(AcDbObjectId& id, AcDbEntity* entity) {
  id.setNull();
  if (!entity) return Acad::eNullObjectPointer;
  if (objectId().isNull()) return Acad::eNotInDatabase;
  if (!isWriteEnabled()) return Acad::eNotOpenForWrite;
  if (!entity->objectId().isNull()) return Acad::eAlreadyInDb;
  auto* const drawing = database();
  entity->setDatabaseDefaults(drawing);
  // The id is listed only after the drawing has accepted the entity, so a refusal leaves entities_
  // as it was.
  const auto status = drawing->AddObject(id, entity, objectId());
  if (status != Acad::eOk) return status;
  entities_.push_back(id);
  entity->subComplete();
  if (isLayout()) drawing->TellAppended(id);
  return Acad::eOk;
}

Acad::ErrorStatus AcDbBlockTableRecord::appendAcDbEntity(AcDbEntity* entity) {
  AcDbObjectId id;
  return appendAcDbEntity(id, entity);
}

Acad::ErrorStatus AcDbBlockTableRecord::newIterator(AcDbBlockTableRecordIterator*& iterator) const {
  iterator = new AcDbBlockTableRecordIterator(*this);
  return Acad::eOk;
}

bool AcDbBlockTableRecord::hasAttributeDefinitions() const {
  return std::any_of(entities_.begin(), entities_.end(), [](AcDbObjectId id) {
    return AcDbAttributeDefinition::cast(LiveObject(id)) != nullptr;
  });
}

void AcDbBlockTableRecord::Forget(AcDbObjectId entity) {
  // Searches from the back, where the latest additions are. The base() of a reverse iterator is
  // one element further on, hence the next() before erasing; an id that is not listed changes
  // nothing.
  const auto found = std::find(entities_.rbegin(), entities_.rend(), entity);
  if (found != entities_.rend()) entities_.erase(std::next(found).base());
}

void AcDbBlockTableRecord::subErase(bool erasing) {
  // The flag is passed on, so entities also come back when the erasing of the block is undone.
  for (const auto id : entities_) database()->EraseOwned(id, erasing);
}

void AcDbBlockTableRecord::FileFields(AcDbDwgFiler& filer) {
  AcDbSymbolTableRecord::FileFields(filer);
  if (filer.IsDrawingFile()) return;  // its parts stand in several sections of the file
  filer.Field("origin", 10, origin_);
  filer.Field("path", 1, path_);
  filer.Field("overlay", 0, overlay_);
  filer.Field("dynamic", 0, dynamic_);
}
