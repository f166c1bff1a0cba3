// Adding entities to the drawing, and collecting them from its blocks.
#pragma once

#include <memory>
#include <vector>

#include "platform/host/drawing/entity.h"

namespace VekExport {
// To the space that the user works in. close 1: appended and closed, 0: left open for writing. A layer that
// was set stays, else it becomes the current one. Null: not taken, the caller deletes it.
AcDbObjectId AddToCurrentSpace(AcDbEntity* entity, int close = 1);
// The same, always to model space.
AcDbObjectId AddToModelSpace(AcDbEntity* entity, int close = 1);

// Ids of a block's entities with these names ("A,B"), oldest first.
AcDbObjectIdArray GetEntFromBlockByDxf(const wchar_t* dxfNames, const wchar_t* block);
// The same from any database. 0 = success.
int GetEntInRangeByDxf(AcDbObjectIdArray& ids, AcDbDatabase* database, const wchar_t* block,
                       const wchar_t* dxfNames);
template <class... Arguments>
int Tas2d2hshd0djsh13(Arguments&&... arguments) {
  return GetEntInRangeByDxf(std::forward<Arguments>(arguments)...);
}
void FreeExplodedEntities(AcArray<void*>& pieces);  // deletes them and empties the array
inline void Tasd3A12hsh22ddjsh13(AcArray<void*>& pieces) {
  FreeExplodedEntities(pieces);
}
}  // namespace VekExport

// What an entity explodes into, in no drawing; nothing when it does not explode.
std::vector<std::unique_ptr<AcDbEntity>> ExplodedPieces(const AcDbEntity& entity);

// To any block or space, closed. Null: refused, and the entity is gone.
AcDbObjectId AddToBlock(AcDbObjectId block, std::unique_ptr<AcDbEntity> entity);
