// Block definitions and their entities.
#include "platform/host/drawing/block.h"

#include <algorithm>
#include <functional>
#include <set>

#include "platform/host/drawing/database_state.h"
#include "platform/host/drawing/filer.h"
#include "platform/host/dxf/extensions.h"
#include "platform/host/dxf/foreign_objects.h"
#include "platform/host/entities/block_reference.h"

// Guards the contents of blocks and spaces against rings, so that walks down through shown blocks
// end. Entities enter through appendAcDbEntity, which tests them before the database takes them
// over; CutRings breaks rings among blocks already there. The id list keeps the order of
// appending, from which the order of drawing is worked out on request. ShowAsBlock fills its
// blocks with copies and passes by the tests and defaults of appending.
VEK_CLASS_BODY(AcDbBlockTableRecord, AcDbSymbolTableRecord, L"BLOCK_RECORD")
VEK_CLASS_BODY(AcDbBlockTable, AcDbSymbolTable, nullptr)

Acad::ErrorStatus AcDbBlockTableRecord::setOrigin(const AcGePoint3d& origin) {
  assertWriteEnabled();
  origin_ = origin;
  return Acad::eOk;
}

void AcDbBlockTableRecord::TakeDefinition(const AcDbBlockTableRecord& from) {
  assertWriteEnabled();
  origin_ = from.origin_;
  description_ = from.description_, explodable_ = from.explodable_, scaling_ = from.scaling_;
}

// A path that is not empty makes this an external reference, and appendAcDbEntity then refuses new
// entities.
Acad::ErrorStatus AcDbBlockTableRecord::setPathName(const wchar_t* path) {
  assertWriteEnabled();
  path_ = path;
  return Acad::eOk;
}

void AcDbBlockTableRecord::SetOverlay(bool overlay) {
  assertWriteEnabled();
  overlay_ = overlay;
}

// "*U" asks for a name; spaces keep theirs.
bool AcDbBlockTableRecord::IsAllowedName(const CString& name) const {
  return AcDbSymbolTableRecord::IsAllowedName(name.GetAt(0) == L'*' ? name.Mid(1) : name);
}

// Only a star with one more sign gets a number. All kinds share the counter, so *U1 may be
// followed by *D2, and names in use are skipped: with *U1 in the table and the counter at 0, *U
// becomes *U2.
void AcDbBlockTable::CompleteName(AcDbSymbolTableRecord& record) const {
  const CString kind = record.Name();
  if (kind.GetLength() != 2 || kind[0] != L'*') return;
  CString name;
  do {
    name.Format(L"%s%d", kind, ++lastNumber_);
  } while (has(name));
  record.setName(name);
}

// Null: the object shows none.
static AcDbObjectId ShownBlock(const AcDbObject* object) {
  if (const auto* const reference = AcDbBlockReference::cast(object)) return reference->blockTableRecord();
  const auto* const annotation = ForeignAnnotation::cast(object);
  return annotation ? annotation->Block() : AcDbObjectId();
}

// Goes down depth first. A shown block enters seen once, which spares repeated work and ends the
// walk even in a ring.
static bool Shows(const AcDbBlockTableRecord& block, AcDbObjectId wanted, std::set<AcDbObjectId>& seen) {
  for (const auto id : block.EntityIds()) {
    const AcDbObjectId shown = ShownBlock(LiveObject(id));
    if (shown.isNull() || !seen.insert(shown).second) continue;
    if (shown == wanted) return true;
    const auto* const inner = AcDbBlockTableRecord::cast(LiveObject(shown));
    if (inner && Shows(*inner, wanted, seen)) return true;
  }
  return false;
}

bool AcDbBlockTableRecord::Shows(AcDbObjectId block) const {
  std::set<AcDbObjectId> seen;
  return ::Shows(*this, block, seen);
}

// Damaged files and drawings that refer to each other have such rings.
void AcDbDatabase::State::CutRings() {
  std::unordered_map<AcDbObjectId, bool> isOpen;  // the blocks met: true while their contents are walked
  // A block not in isOpen is new, true marks those on the path down to here, false those done. The
  // recursion does not filter a list that is already being filtered, as an open block is not
  // entered again.
  const std::function<void(AcDbBlockTableRecord&)> walk = [&](AcDbBlockTableRecord& block) {
    isOpen[block.objectId()] = true;
    std::erase_if(block.entities_, [&](AcDbObjectId id) {
      auto* const shown = AcDbBlockTableRecord::cast(Find(ShownBlock(Find(id.Handle())).Handle()));
      if (!shown) return false;
      const auto met = isOpen.find(shown->objectId());
      if (met == isOpen.end()) return walk(*shown), false;
      // An open block is shown again, so this entity closes a ring. If A shows B and B shows A, a
      // walk from A cuts the reference in B and keeps the one in A; a block that is done may be
      // shown again.
      if (met->second) objects.erase(id.Handle());
      return met->second;
    });
    isOpen[block.objectId()] = false;
  };
  for (const auto id : static_cast<AcDbSymbolTable*>(Find(blocks.Handle()))->RecordIds())
    if (!isOpen.count(id)) walk(*static_cast<AcDbBlockTableRecord*>(Find(id.Handle())));
}

Acad::ErrorStatus AcDbBlockTableRecord::appendAcDbEntity(AcDbObjectId& id, AcDbEntity* entity) {
  id.setNull();
  if (!entity) return Acad::eNullObjectPointer;
  if (objectId().isNull()) return Acad::eNotInDatabase;
  if (!isWriteEnabled()) return Acad::eNotOpenForWrite;
  if (!entity->objectId().isNull()) return Acad::eAlreadyInDb;
  if (isFromExternalReference()) return Acad::eFromExternalReference;
  // No file of this drawing holds the blocks of others.
  if (ShownBlock(entity).IsFromReference()) return Acad::eFromExternalReference;
  const auto* const shown = AcDbBlockTableRecord::cast(LiveObject(ShownBlock(entity)));
  // B must not go into A when B is A or shows A at some depth. Layouts are exempt from this test.
  if (!isLayout() && shown && (shown == this || shown->Shows(objectId()))) return Acad::eInvalidInput;
  auto* const drawing = database();
  entity->setDatabaseDefaults(drawing);
  const auto status = drawing->AddObject(id, entity, objectId());
  if (status != Acad::eOk) return status;
  // Only now, as on failure the caller still owns the entity and the block must not list it.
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

AcDbObjectId AcDbBlockTableRecord::DrawnAs(AcDbObjectId entity) const {
  const auto moved = drawnAs_.find(entity);
  return moved == drawnAs_.end() ? entity : moved->second;
}

// Without moved entities nothing is sorted by id: the given order counts.
void AcDbBlockTableRecord::SortForDrawing(std::vector<AcDbObjectId>& entities) const {
  if (!drawnAs_.empty())
    std::stable_sort(entities.begin(), entities.end(),
                     [this](AcDbObjectId a, AcDbObjectId b) { return DrawnAs(a) < DrawnAs(b); });
  // Most stay where they are: the places of the others are filled up.
  std::vector<AcDbObjectId> above, onTop;  // from the first that lies above, in order; after all
  // count never passes the entity being read, so nothing unread is overwritten. Once one lies
  // above, those in turn follow it and keep their order: a in turn, b above, c in turn, d on top
  // and e of another place give a, e, b, c, d.
  size_t count = 0;
  for (const auto id : entities) {
    const auto* const entity = AcDbEntity::cast(LiveObject(id));
    const auto place = entity ? entity->GetDrawnPlace() : DrawnPlace::InTurn;
    if (place == DrawnPlace::OnTop)
      onTop.push_back(id);
    else if (place == DrawnPlace::Above || (!above.empty() && place == DrawnPlace::InTurn))
      above.push_back(id);
    else
      entities[count++] = id;
  }
  std::copy(onTop.begin(), onTop.end(), std::copy(above.begin(), above.end(), entities.begin() + count));
}

std::vector<AcDbObjectId> AcDbBlockTableRecord::InDrawingOrder() const {
  auto entities = entities_;
  SortForDrawing(entities);
  return entities;
}

// The list becomes the order of drawing as it stands, so the old moves and the stored sort entry
// have to go with the old list. An id left out is lost to the block without being erased.
void AcDbBlockTableRecord::SetDrawingOrder(std::vector<AcDbObjectId> entities) {
  assertWriteEnabled();
  entities_ = std::move(entities);
  drawnAs_.clear();
  if (const auto* const order = EntryOf(ExtensionOf(extras_.get(), database()->Number()), L"ACAD_SORTENTS"))
    database()->EraseOwned(order->objectId(), true);
}

// They are among the latest: what lies before the first of them is not walked.
void AcDbBlockTableRecord::Forget(const std::unordered_set<AcDbObjectId>& gone) {
  // left counts the ids still to be found from the end. With ids 1 to 100 in the list and 98 and
  // 100 gone, the walk stops at 98, and 99 moves up. An id that is not here only makes the walk
  // longer.
  auto first = entities_.end();
  for (size_t left = gone.size(); left > 0 && first != entities_.begin();) left -= gone.count(*--first);
  entities_.erase(std::remove_if(first, entities_.end(), [&](AcDbObjectId id) { return gone.count(id) > 0; }),
                  entities_.end());
}

void AcDbBlockTableRecord::subErase(bool erasing) {
  for (const auto id : entities_) database()->EraseOwned(id, erasing);
}

void AcDbBlockTableRecord::FileFields(AcDbDwgFiler& filer) {
  AcDbSymbolTableRecord::FileFields(filer);
  if (filer.IsDrawingFile()) {  // the rest stands with the contents, in a section of its own
    filer.Subclass("AcDbBlockTableRecord");
    filer.Field("name", 2, name_);
    filer.Field("layout", 340, layout_);
  } else {
    filer.Field("origin", 10, origin_);
    filer.Field("path", 1, path_);
    filer.Field("overlay", 0, overlay_);
    filer.Field("dynamic", 0, dynamic_);
    filer.Field("description", 4, description_);
  }
  filer.Field("explodable", 280, explodable_);
  filer.Field("scaling", 281, scaling_);
}

// Fills the old record anew where there is one, so that what refers to it keeps its id; otherwise
// makes a block with a name such as *D1, which IsSaved keeps out of files. The pieces stay with
// the caller, as clones are stored.
AcDbObjectId AcDbDatabase::ShowAsBlock(const std::vector<std::unique_ptr<AcDbEntity>>& pieces,
                                       AcDbObjectId old) {
  auto& table = *static_cast<AcDbBlockTable*>(FindObject(state_->blocks));
  auto* record = AcDbBlockTableRecord::cast(FindObject(old));
  if (record) {
    for (const auto id : record->entities_) FindObject(id)->erased_ = true;  // somebody may still read them
    record->entities_.clear();
  } else {
    auto made = std::make_unique<AcDbBlockTableRecord>();
    made->name_ = L"*D";
    made->dimensionLook_ = true;
    table.CompleteName(*made);
    record = made.get();
    state_->Adopt(std::move(made), state_->nextHandle, state_->blocks);
    table.Include(*record);
  }
  for (const auto& piece : pieces) {
    std::unique_ptr<AcDbEntity> copy(AcDbEntity::cast(piece->clone()));
    record->entities_.push_back(state_->Adopt(std::move(copy), state_->nextHandle, record->objectId()));
  }
  return record->objectId();
}
