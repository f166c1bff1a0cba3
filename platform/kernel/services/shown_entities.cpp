// The walk through references. What hides, clips and repeats goes as when they are drawn.
#include "platform/kernel/services/shown_entities.h"

#include <algorithm>

#include "platform/host/drawing/block.h"
#include "platform/host/drawing/clipped_picture.h"
#include "platform/host/entities/block_reference.h"
#include "platform/host/entities/shown_copies.h"

// Walks from one block reference down through nested references and hands the plain entities it
// meets to a callback. ForEachShown starts a Walk, whose Enter opens a reference and repeats its
// content for each place; Take then reports an entity or goes back into Enter for a nested
// reference. Each level derives transform, layer, unit changes and clips from the Surroundings
// outside it, while the Walk itself holds the open blocks and the running counts.
CString WithReferences(const CString& types) {
  return types + L"," + kReferences;
}

bool IsExternalReference(AcDbObjectId blockReference) {
  const auto* const reference = AcDbBlockReference::cast(LiveObject(blockReference));
  const auto* const block =
      reference ? AcDbBlockTableRecord::cast(LiveObject(reference->blockTableRecord())) : nullptr;
  return block && block->isFromExternalReference();
}

std::vector<std::unique_ptr<AcDbEntity>> ShownEntity::Copies() const {
  auto copies = CopiesThrough(entity, toWorld, copyChange);
  for (const auto& copy : copies) copy->setLayer(layer);
  return copies;
}

namespace {

using Corners = std::vector<AcGePoint3d>;

// Where a block shows, and by what.
struct Surroundings {
  AcGeMatrix3d toWorld;
  AcDbObjectId layer;  // null: none is inherited
  double unitChange = 1, copyChange = 1;
  std::vector<Corners> clips;
};

class Walk {
 public:
  Walk(const std::function<void(const ShownEntity&)>& take, HiddenParts hidden)
      : take_(take), hidden_(hidden) {}

  void Enter(const AcDbEntity& entity, const AcDbBlockReference& reference, const Surroundings& outer) {
    const auto* const block = AcDbBlockTableRecord::cast(LiveObject(reference.blockTableRecord()));
    const auto isAround = [&](const AcDbBlockTableRecord* other) { return other == block; };
    if (!block || std::any_of(around_.begin(), around_.end(), isAround)) return;  // damaged: it holds itself
    Surroundings inner;
    inner.layer = LayerWithin(entity, outer.layer);
    if (entity.visibility() == AcDb::kInvisible || HidesAll(entity, inner.layer)) return;
    inner.unitChange = UnitChangeIn(reference, outer.unitChange);
    inner.copyChange = outer.copyChange * reference.UnitChange();
    inner.clips = outer.clips;
    // The corners are wanted in world coordinates, hence the outer transform. They are added to
    // the outer ones, so nested boundaries all stay in force.
    for (auto& corners : reference.ClipCorners(outer.toWorld * reference.blockTransform()))
      inner.clips.push_back(std::move(corners));
    const auto entities = block->InDrawingOrder();
    const auto attributes = reference.Attributes();
    // The early returns stand above this push, so it is always matched by the pop below. The size
    // of the list is also the depth that Take reports.
    around_.push_back(block);
    for (const AcGeVector3d& place : reference.Places()) {
      // Kept in a local, because nested references raise places_ while this place is still being
      // walked.
      const int number = places_++;
      Surroundings beside = outer;
      beside.toWorld = outer.toWorld * AcGeMatrix3d::translation(place);
      inner.toWorld = beside.toWorld * reference.blockTransform();
      for (const auto id : entities)
        if (const auto* const part = AcDbEntity::cast(LiveObject(id))) Take(*part, *block, number, inner);
      // Attributes lie beside the block, not in it. Those of the outermost reference inherit no
      // layer; those of a nested one get the layer of their reference.
      if (!beside.layer.isNull()) beside.layer = inner.layer;
      for (const auto* const attribute : attributes)
        if (!attribute->isInvisible()) Take(*attribute, *block, number, beside);
    }
    around_.pop_back();
  }

 private:
  // References on a layer that is off still show what lies on others.
  static bool HidesAll(const AcDbEntity& reference, AcDbObjectId id) {
    const auto* const layer = AcDbLayerTableRecord::cast(LiveObject(id));
    // A frozen layer hides the whole content. A layer that is merely off does so only for entities
    // that show a block without being block references.
    return layer && (layer->isFrozen() || (layer->isOff() && !AcDbBlockReference::cast(&reference)));
  }

  void Take(const AcDbEntity& entity, const AcDbBlockTableRecord& block, int place,
            const Surroundings& around) {
    // References count too, so the limit also bounds walks through deep nesting that shows little.
    if (pieces_++ >= mostPieces) return;
    if (const auto reference = ReferenceOf(&entity)) return Enter(entity, *reference, around);
    // Of attribute definitions only constant, visible ones show as they stand; for the others
    // Enter takes the attributes of the reference.
    const auto* const definition = AcDbAttributeDefinition::cast(&entity);
    if (entity.visibility() == AcDb::kInvisible ||
        (definition && (!definition->isConstant() || definition->isInvisible())))
      return;
    const AcDbObjectId layer = LayerWithin(entity, around.layer);
    const bool isHidden = IsHiddenLayer(layer);
    if ((isHidden && hidden_ == HiddenParts::kLeftOut) || !IsInClips(entity, around)) return;
    take_({entity, block, place, static_cast<int>(around_.size()), around.toWorld, layer, isHidden,
           around.unitChange, around.copyChange, around.clips});
  }

  static bool IsInClips(const AcDbEntity& entity, const Surroundings& around) {
    if (around.clips.empty()) return true;
    // The clips are in world coordinates but the entity is in those of its block, so a copy of the
    // corners is brought to the entity.
    const auto fromWorld = around.toWorld.inverse();
    auto clips = around.clips;
    for (auto& corners : clips)
      for (auto& corner : corners) corner = fromWorld * corner;
    return IsInSight(entity, clips);
  }

  // Only referred to: the callback has to outlive the Walk, which lasts for one call of
  // ForEachShown.
  const std::function<void(const ShownEntity&)>& take_;
  const HiddenParts hidden_;
  std::vector<const AcDbBlockTableRecord*> around_;  // from the outermost in
  int places_ = 0;
  size_t pieces_ = 0;
};

}  // namespace

void ForEachShown(const AcDbEntity& entity, const std::function<void(const ShownEntity&)>& take,
                  HiddenParts hidden) {
  if (const auto reference = ReferenceOf(&entity)) Walk(take, hidden).Enter(entity, *reference, {});
}
