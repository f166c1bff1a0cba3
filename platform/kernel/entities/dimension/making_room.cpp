// Which dimensions are in each other's way after a change.
#include "platform/kernel/entities/dimension/making_room.h"

#include <algorithm>

#include "platform/host/drawing/filer.h"
#include "platform/host/drawing/shown.h"
#include "platform/host/drawing/step_watchers.h"
#include "platform/host/drawing/tables.h"
#include "platform/host/finding/spatial_index.h"
#include "platform/kernel/entities/dimension/dimension.h"
#include "platform/kernel/services/options.h"

namespace {

using Obstacle = TDbDimension2::Obstacle;

const TDbDimension2* ShownDimension(AcDbObjectId id) {
  const auto* const dimension = TDbDimension2::cast(LiveObject(id));
  return dimension && IsShown(*dimension) ? dimension : nullptr;
}

// As it was; null: it is new, or no dimension.
std::unique_ptr<TDbDimension2> Before(const ChangedObject& changed) {
  if (!changed.before || !changed.object.isKindOf(TDbDimension2::desc())) return nullptr;
  auto before = std::make_unique<TDbDimension2>();
  changed.before->seek(0, AcDb::kSeekFromStart);
  before->dwgInFields(changed.before);
  return before;
}

// The others where a dimension lies, or has lain before.
std::vector<AcDbObjectId> Beside(const AcDbObject& dimension, const TDbDimension2& place) {
  TADSGePoint3d low, high;
  if (place.GetExtents2d(low, high) != RTNORM) return {};
  auto near = SpatialIndex::Of(*dimension.database()).Candidates(dimension.ownerId(), low, high);
  std::erase_if(near, [&](AcDbObjectId id) { return id == dimension.objectId() || !ShownDimension(id); });
  return near;
}

// What a command has placed is its own, on a locked layer, too.
bool CanChange(AcDbObjectId id, const std::set<AcDbObjectId>& placed) {
  return placed.contains(id) || !IsOnLockedLayer(*ShownDimension(id));
}

void MakeRoom(const std::set<AcDbObjectId>& placed, Obstacle kind) {
  // What came later takes the room that the other one leaves, and that one what is left then.
  const auto makeRoom = [&](AcDbObjectId id, AcDbObjectId other) {
    if (!CanChange(id, placed) || !ShownDimension(other)->IsInWayOf(*ShownDimension(id), kind)) return;
    AdjustTexts({id});
    if (placed.contains(other)) AdjustTexts({other}), AdjustTexts({id});
  };
  for (const auto id : placed) {
    if (!ShownDimension(id)) continue;
    for (const auto near : Beside(*ShownDimension(id), *ShownDimension(id))) {
      // Those that were copied or moved together stand as they did.
      if (kind == Obstacle::kAll && placed.contains(near)) continue;
      makeRoom(id, near);
      makeRoom(near, id);
    }
  }
}

void StepEnds(AcDbDatabase&, const std::vector<ChangedObject>& changed) {
  if (!g_nDimAdjust) return;
  // New ones, and those with lines where they had none. Whoever changes only texts wants them so.
  std::set<AcDbObjectId> placed;
  std::vector<std::pair<const AcDbObject*, std::unique_ptr<TDbDimension2>>> gone;  // and as they were
  for (const auto& change : changed) {
    if (change.object.objectId().IsFromReference()) continue;  // it stands as in its own drawing
    const auto* const dimension = ShownDimension(change.object.objectId());
    auto before = Before(change);
    if (dimension && before && dimension->HasLinesOf(*before)) continue;
    if (dimension) placed.insert(dimension->objectId());
    if (before) gone.emplace_back(&change.object, std::move(before));
  }
  MakeRoom(placed, Obstacle::kLine);
  MakeRoom(placed, Obstacle::kAll);
  // Of two that have parted, numbers that stood aside for the other one go back.
  const auto goBack = [&](AcDbObjectId id) {
    const auto* const dimension = ShownDimension(id);
    if (dimension && CanChange(id, placed) && dimension->CanNumbersGoBack()) AdjustTexts({id});
  };
  for (const auto& [object, before] : gone)
    for (const auto id : Beside(*object, *before)) {
      if (before->IsInWayOf(*ShownDimension(id), Obstacle::kInUsualPlace)) goBack(id);
      if (ShownDimension(id)->IsInWayOf(*before, Obstacle::kInUsualPlace)) goBack(object->objectId());
    }
}

[[maybe_unused]] const bool isWatching = (WhenStepEnds(StepEnds), true);

}  // namespace

void StepBack(const std::set<AcDbObjectId>& placed) {
  if (g_nDimAdjust) MakeRoom(placed, Obstacle::kLine);
}
