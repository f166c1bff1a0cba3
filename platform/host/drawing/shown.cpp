// Layers hide whole entities, and single pieces of what a reference draws.
#include "platform/host/drawing/shown.h"

#include <algorithm>
#include <unordered_map>

#include "platform/host/drawing/block.h"
#include "platform/host/drawing/tables.h"
#include "platform/host/entities/block_reference.h"
#include "platform/host/entities/viewport.h"

namespace {

// Remembers what it was asked: most pieces lie on few layers.
class Layers {
 public:
  // Layers entered here are never looked up, so these states win over those in the drawing. One
  // that is given both ways ends as frozen, because that is written last.
  explicit Layers(const FrozenLayers& frozen = {}, AcDbObjectId off = {}) {
    if (!off.isNull()) states_[off] = kOff;
    for (const auto layer : frozen) states_[layer] = kFrozen;
  }
  bool Show(AcDbObjectId id) { return Of(id) == kShown; }
  // Layers that are off hide what lies on them, not what references on them show of others.
  bool Hide(const DrawnWhole& whole) {
    const State state = Of(whole.layer);
    return state == kFrozen || (state == kOff && !whole.isReference);
  }

 private:
  enum State { kShown, kOff, kFrozen };
  State Of(AcDbObjectId id) {
    // The record is read only the first time a layer is asked for, and an id without a layer
    // record counts as shown. Answers are not refreshed, so an object of this class must not
    // outlive a change to layers.
    const auto [entry, isNew] = states_.try_emplace(id, kShown);
    const auto* layer = isNew ? AcDbLayerTableRecord::cast(LiveObject(id)) : nullptr;
    if (layer) entry->second = layer->isFrozen() ? kFrozen : layer->isOff() ? kOff : kShown;
    return entry->second;
  }

  std::unordered_map<AcDbObjectId, State> states_;
};

// Returns the picture itself when every shape stays, which spares a copy; otherwise the rest is
// put into room. The result lives as long as whichever it is. The two must not be the same object,
// because room is emptied before the shapes are copied.
template <class Stays>
const Picture& Rest(const Picture& whole, Picture& room, Stays stays) {
  if (std::all_of(whole.shapes.begin(), whole.shapes.end(), stays)) return whole;
  room = {{}, whole.wholes, whole.pickCurves};
  std::copy_if(whole.shapes.begin(), whole.shapes.end(), std::back_inserter(room.shapes), stays);
  return room;
}

// The shapes that layers leave, those on a certain layer in any case.
const Picture& Rest(const Picture& whole, Layers& layers, AcDbObjectId shown, Picture& room) {
  // A shape can lie on a visible layer and still go, because a block reference somewhere round it
  // is hidden.
  const auto isPartOfHidden = whole.PartsOfHidden([&](const DrawnWhole& part) { return layers.Hide(part); });
  return Rest(whole, room, [&](const DrawnShape& shape) {
    return (shape.layer == shown || layers.Show(shape.layer)) && !isPartOfHidden(shape);
  });
}

// What a reference on a layer that is off shows of others; empty: nothing.
const Picture& OnOtherLayers(const AcDbEntity& entity, const Picture& part, Layers& layers, Picture& room) {
  static const Picture none;
  const bool isReference = AcDbBlockReference::cast(&entity) != nullptr;
  // What passes is a reference whose layer is off but not frozen: asked about as a reference, such
  // a layer hides only when it is frozen.
  if (!isReference || layers.Show(entity.layerId()) || layers.Hide({entity.layerId(), true})) return none;
  return Rest(part, layers, {}, room);
}

bool IsShown(const AcDbEntity& entity, Layers& layers) {
  Picture room;
  // The picture is needed only when the entity's own layer does not show, so for most entities on
  // visible layers it is not asked for.
  return entity.visibility() != AcDb::kInvisible &&
         (layers.Show(entity.layerId()) ||
          !OnOtherLayers(entity, entity.GetPicture(), layers, room).shapes.empty());
}

}  // namespace

bool IsHiddenLayer(AcDbObjectId id) {
  const auto* const layer = AcDbLayerTableRecord::cast(LiveObject(id));
  // An id that leads to no layer counts as not hidden.
  return layer && (layer->isOff() || layer->isFrozen());
}

AcDbObjectId LayerWithin(const AcDbEntity& entity, AcDbObjectId referenceLayer) {
  const auto* const own = AcDbLayerTableRecord::cast(LiveObject(entity.layerId()));
  // A line on layer 0 in a block inserted on FURN gets FURN, while one on SOFA keeps SOFA. A layer
  // that cannot be found is treated like layer 0.
  return referenceLayer.isNull() || (own && own->Name() != L"0") ? entity.layerId() : referenceLayer;
}

std::shared_ptr<const AcDbBlockReference> ReferenceOf(const AcDbEntity* entity) {
  return entity ? entity->AsReference() : nullptr;
}

bool IsShown(const AcDbEntity& entity, const FrozenLayers& frozen, AcDbObjectId off) {
  Layers layers(frozen, off);
  return IsShown(entity, layers);
}

const Picture& ShownPart(const AcDbEntity& entity, Picture& room, const FrozenLayers& frozen,
                         AcDbObjectId off) {
  return ShownPart(entity, entity.GetPicture(), room, frozen, off);
}

const Picture& ShownPart(const AcDbEntity& entity, const Picture& part, Picture& room,
                         const FrozenLayers& frozen, AcDbObjectId off) {
  Layers layers(frozen, off);
  const Picture& others = OnOtherLayers(entity, part, layers, room);
  // When nothing is left on other layers, room is free to be filled again, now with the entity's
  // own layer counting as shown.
  return others.shapes.empty() ? Rest(part, layers, entity.layerId(), room) : others;
}

const Picture& PartByLayers(const AcDbEntity& entity, Picture& room) {
  Layers layers;
  const auto& whole = entity.GetPicture();
  const bool isHidden = layers.Hide({entity.layerId(), AcDbBlockReference::cast(&entity) != nullptr});
  const auto isPartOfHidden = whole.PartsOfHidden([&](const DrawnWhole& part) { return layers.Hide(part); });
  return Rest(whole, room, [&](const DrawnShape& shape) {
    // Shapes on hidden layers stay, since a program that knows the layers leaves them out itself.
    // Those on visible layers go when the entity or a reference within it is hidden: with FURN
    // frozen, a SOFA line of a chair on FURN goes, but the chair's FURN line stays.
    return !layers.Show(shape.layer) || !(isHidden || isPartOfHidden(shape));
  });
}

AcDbExtents ShownExtents(AcDbObjectId block) {
  AcDbExtents extents;
  const auto* record = AcDbBlockTableRecord::cast(LiveObject(block));
  // Without such a block the box stays as it was made, with nothing added.
  if (!record) return extents;
  // Shared by all entities of the block, so each layer is looked up once.
  Layers layers;
  for (const auto id : record->EntityIds()) {
    const auto* entity = AcDbEntity::cast(LiveObject(id));
    if (!entity) continue;
    const auto* const view = AcDbViewport::cast(entity);
    // A view that is on counts even when its layer is hidden, so its layer is not asked about.
    const bool counts = (view && view->isOn()) || IsShown(*entity, layers);
    AcDbExtents box;
    // Entities that report no box are left out without failing the rest.
    if (counts && entity->getGeomExtents(box) == Acad::eOk) extents.addExt(box);
  }
  return extents;
}
