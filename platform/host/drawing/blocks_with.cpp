// Looks through blocks and what they show.
#include "platform/host/drawing/blocks_with.h"

#include <algorithm>

#include "platform/host/drawing/block.h"
#include "platform/host/drawing/shown.h"
#include "platform/host/entities/block_reference.h"

// Answers for a block once and remembers it: a block counts if an entity in it is wanted or shows
// a block that counts.
bool BlocksWith::Has(AcDbObjectId id) {
  const auto [known, isNew] = known_.try_emplace(id, false);  // so for a damaged one, which holds itself
  if (!isNew) return known->second;
  const auto* const block = AcDbBlockTableRecord::cast(LiveObject(id));
  if (!block) return false;
  const auto& ids = block->EntityIds();
  // Stored by key, not through known: the recursion may add entries, and a rehash would invalidate
  // the iterator.
  return known_[id] = std::any_of(ids.begin(), ids.end(), [this](AcDbObjectId part) {
           const auto* const entity = AcDbEntity::cast(LiveObject(part));
           const auto reference = ReferenceOf(entity);
           return entity && (isWanted_(*entity) || (reference && Has(reference->blockTableRecord())));
         });
}
