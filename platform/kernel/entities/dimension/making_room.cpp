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

// New ones, and those with lines where they had none. Whoever changes only texts wants them so.
std::set<AcDbObjectId> PlacedAnew(const std::vector<ChangedObject>& changed) {
  std::set<AcDbObjectId> placed;
  for (const auto& [id, fields] : changed) {
    const auto* const dimension = ShownDimension(id);
    if (!dimension) continue;
    TDbDimension2 before;
    if (fields) fields->seek(0, AcDb::kSeekFromStart), before.dwgInFields(fields);
    if (!dimension->HasLinesOf(before)) placed.insert(id);
  }
  return placed;
}

std::vector<AcDbObjectId> Beside(AcDbObjectId placed) {
  const auto* const dimension = ShownDimension(placed);
  AcDbExtents box;
  if (!dimension || dimension->getGeomExtents(box) != Acad::eOk) return {};
  auto near =
      SpatialIndex::Of(*placed.database()).Candidates(dimension->ownerId(), box.minPoint(), box.maxPoint());
  std::erase_if(near, [&](AcDbObjectId id) { return id == placed || !ShownDimension(id); });
  return near;
}

void Adjust(AcDbObjectId id) {
  if (const ObjectGuard<TDbDimension2> dimension(id, AcDb::kForWrite); dimension) AdjustTexts(*dimension);
}

void MakeRoom(const std::set<AcDbObjectId>& placed, Obstacle kind) {
  // What came later takes the room that the other one leaves, and that one what is left then.
  const auto makeRoom = [&](AcDbObjectId id, AcDbObjectId other) {
    if (!placed.contains(id) && IsOnLockedLayer(*ShownDimension(id))) return;
    if (!ShownDimension(other)->IsInWayOf(*ShownDimension(id), kind)) return;
    Adjust(id);
    if (placed.contains(other)) Adjust(other), Adjust(id);
  };
  for (const auto id : placed)
    for (const auto near : Beside(id)) {
      // Those that were copied or moved together stand as they did.
      if (kind == Obstacle::kAll && placed.contains(near)) continue;
      makeRoom(id, near);
      makeRoom(near, id);
    }
}

[[maybe_unused]] const bool isWatching =
    (WhenStepEnds([](AcDbDatabase&, const std::vector<ChangedObject>& changed) {
       if (!g_nDimAdjust) return;
       const auto placed = PlacedAnew(changed);
       StepBack(placed);
       MakeRoom(placed, Obstacle::kAll);
     }),
     true);

}  // namespace

void StepBack(const std::set<AcDbObjectId>& placed) {
  if (g_nDimAdjust) MakeRoom(placed, Obstacle::kLine);
}
