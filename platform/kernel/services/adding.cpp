// Adding entities to spaces, and collecting them from blocks.
#include "platform/kernel/services/adding.h"

#include "platform/host/drawing/block.h"
#include "platform/host/finding/selection.h"
#include "platform/kernel/services/entity_sets.h"
#include "platform/kernel/services/records.h"

// Appends through a write guard on the space. A null id means no entity, a space that did not open
// or a refused append, and the entity then still belongs to the caller.
static AcDbObjectId AddTo(AcDbObjectId space, AcDbEntity* entity, int close) {
  AcDbObjectId id;
  ObjectGuard<AcDbBlockTableRecord> block(space, AcDb::kForWrite);
  if (!entity || !block || block->appendAcDbEntity(id, entity) != Acad::eOk) return {};
  // With close 0 the entity stays open, and the caller has to close it.
  if (close) entity->close();
  return id;
}

// Ids of a block's entities that pass the filter, oldest first.
static AcDbObjectIdArray EntitiesOfBlock(AcDbDatabase* database, const wchar_t* blockName,
                                         const wchar_t* dxfNames, bool& isFound) {
  AcDbObjectIdArray ids;
  database = GivenOrCurrent(database);
  // Paper space is that of the current layout, whatever its block is called.
  const bool isPaper = database && CString(blockName).CompareNoCase(L"*Paper_Space") == 0;
  // The paper space name never reaches the name lookup, so a layout's block is found through the
  // database instead. Case does not matter.
  const auto* const block = AcDbBlockTableRecord::cast(
      LiveObject(isPaper ? database->PaperSpaceId() : FindRecord<AcDbBlockTable>(database, blockName)));
  // Separates a missing block from one without matches, since both give an empty array.
  // GetEntInRangeByDxf turns the first into -1.
  isFound = block != nullptr;
  if (!block) return ids;
  const TRBList filter(RTDXF0, dxfNames);
  for (const auto id : block->EntityIds()) {
    const auto* const entity = AcDbEntity::cast(LiveObject(id));
    // Ids that do not open as an entity are passed over without an error.
    if (entity && PassesFilter(*entity, filter)) ids.append(id);
  }
  return ids;
}

namespace VekExport {

AcDbObjectId AddToCurrentSpace(AcDbEntity* entity, int close) {
  AcDbDatabase* const database = GivenOrCurrent(nullptr);
  return database ? AddTo(database->CurrentSpaceId(), entity, close) : AcDbObjectId();
}

AcDbObjectId AddToModelSpace(AcDbEntity* entity, int close) {
  AcDbDatabase* const database = GivenOrCurrent(nullptr);
  return database ? AddTo(database->ModelSpaceId(), entity, close) : AcDbObjectId();
}

AcDbObjectIdArray GetEntFromBlockByDxf(const wchar_t* dxfNames, const wchar_t* block) {
  bool isFound = false;
  return EntitiesOfBlock(nullptr, block, dxfNames, isFound);
}

int GetEntInRangeByDxf(AcDbObjectIdArray& ids, AcDbDatabase* database, const wchar_t* block,
                       const wchar_t* dxfNames) {
  bool isFound = false;
  // Replaces what the array held. On -1 it is empty.
  ids = EntitiesOfBlock(database, block, dxfNames, isFound);
  return isFound ? 0 : -1;
}

void FreeExplodedEntities(AcArray<void*>& pieces) {
  // The array holds untyped pointers, so the cast is what makes delete run the right destructor.
  // Pieces that a database has taken over must not be in here.
  for (void* const piece : pieces) delete static_cast<AcDbEntity*>(piece);
  pieces.removeAll();
}

}  // namespace VekExport

std::vector<std::unique_ptr<AcDbEntity>> ExplodedPieces(const AcDbEntity& entity) {
  AcArray<void*> exploded;
  entity.explode(exploded);
  std::vector<std::unique_ptr<AcDbEntity>> pieces;
  // Takes each raw pointer into ownership, so the pieces are deleted with the vector unless the
  // caller moves them on.
  for (void* const piece : exploded) pieces.emplace_back(static_cast<AcDbEntity*>(piece));
  return pieces;
}

AcDbObjectId AddToBlock(AcDbObjectId block, std::unique_ptr<AcDbEntity> entity) {
  // The pointer is released only after a successful append, when the database owns the entity. On
  // refusal it still owns the entity and deletes it on return.
  const AcDbObjectId id = AddTo(block, entity.get(), 1);
  if (!id.isNull()) entity.release();
  return id;
}
