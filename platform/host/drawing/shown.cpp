// Layers hide whole entities, and single pieces of what a reference draws.
#include "platform/host/drawing/shown.h"

#include <algorithm>
#include <unordered_map>

#include "platform/host/drawing/block.h"
#include "platform/host/drawing/tables.h"

namespace {

// Remembers what it was asked: most pieces lie on few layers.
class Layers {
 public:
  bool Show(AcDbObjectId id) {
    const auto [entry, isNew] = shows_.try_emplace(id, true);
    const auto* layer = isNew ? AcDbLayerTableRecord::cast(LiveObject(id)) : nullptr;
    if (layer) entry->second = !layer->isOff() && !layer->isFrozen();
    return entry->second;
  }

 private:
  std::unordered_map<AcDbObjectId, bool> shows_;
};

}  // namespace

bool IsShown(const AcDbEntity& entity) {
  return entity.visibility() != AcDb::kInvisible && Layers().Show(entity.layerId());
}

const Picture& ShownPart(const AcDbEntity& entity, Picture& room) {
  const Picture& whole = entity.GetPicture();
  Layers layers;
  const auto shows = [&](const DrawnShape& shape) {
    return shape.layer == entity.layerId() || layers.Show(shape.layer);
  };
  if (std::all_of(whole.shapes.begin(), whole.shapes.end(), shows)) return whole;
  room = {{}, whole.pickCurves};
  std::copy_if(whole.shapes.begin(), whole.shapes.end(), std::back_inserter(room.shapes), shows);
  return room;
}

AcDbExtents ShownExtents(AcDbObjectId block) {
  AcDbExtents extents;
  const auto* record = AcDbBlockTableRecord::cast(LiveObject(block));
  if (!record) return extents;
  Layers layers;
  for (const auto id : record->EntityIds()) {
    const auto* entity = AcDbEntity::cast(LiveObject(id));
    AcDbExtents box;
    if (entity && entity->visibility() != AcDb::kInvisible && layers.Show(entity->layerId()) &&
        entity->getGeomExtents(box) == Acad::eOk)
      extents.addExt(box);
  }
  return extents;
}
