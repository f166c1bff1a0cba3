// Looks for parts of buildings and axes in blocks.
#include "platform/kernel/entities/building/plan_blocks.h"

#include <algorithm>

#include "platform/host/drawing/block.h"
#include "platform/host/entities/block_reference.h"
#include "platform/kernel/entities/axis/axis_grid.h"
#include "platform/kernel/entities/building/column.h"
#include "platform/kernel/entities/building/corner_window.h"
#include "platform/kernel/entities/building/opening.h"
#include "platform/kernel/entities/building/outer_parts.h"
#include "platform/kernel/entities/building/slab.h"
#include "platform/kernel/entities/building/stair.h"
#include "platform/kernel/entities/building/wall.h"
#include "platform/kernel/services/scale.h"
#include "platform/kernel/services/shown_entities.h"

// Decides whether a block shows a plan by searching its entities and the blocks nested in them.
// Has takes the contents of a block from ContentsOf, which searches it once and keeps the result
// in the block's own units, and then applies the scale of the place in question. One block can
// thus count as a plan at one scale and not at another without a second search.
static constexpr double kShortestAxis = 3000;  // mm

bool IsPartOfBuilding(const AcDbEntity& entity) {
  const AcRxClass* const kinds[] = {TDbWall::desc(),        TDbOpening::desc(),  TDbCornerWin::desc(),
                                    TDbColumn::desc(),      TDbStair::desc(),    TDbSlab::desc(),
                                    TDbOutlinePart::desc(), TDbStripPart::desc()};
  return std::any_of(std::begin(kinds), std::end(kinds),
                     [&](const AcRxClass* kind) { return entity.isKindOf(kind); });
}

bool PlanBlocks::Has(const AcDbBlockTableRecord& block, double scale) {
  const Contents& contents = ContentsOf(block);
  // The comparison is strict. Where 3000 mm are 3000 units, an axis 35 long counts at scale 100,
  // as 3500, but not at scale 50, as 1750.
  return contents.hasParts || contents.longestAxis * scale > FromMillimetres(kShortestAxis);
}

bool PlanBlocks::LiesWithAxes(const AcDbEntity& entity) {
  // The first entity asked about on a layer settles the answer for all later ones on it.
  const auto [known, isNew] = axisLayers_.try_emplace(entity.layerId());
  if (isNew) known->second = IsAxis(entity, L"*");
  return known->second;
}

const PlanBlocks::Contents& PlanBlocks::ContentsOf(const AcDbBlockTableRecord& block) {
  const auto [known, isNew] = known_.try_emplace(block.objectId());
  // The entry exists before the search starts, so a block met again inside itself returns it and
  // the recursion ends. The reference survives the insertions of nested calls, because
  // unordered_map does not move its elements.
  Contents& contents = known->second;
  if (!isNew) return contents;
  contents.hasParts = block.isFromExternalReference();
  for (const auto id : block.EntityIds()) {
    // With parts found, Has no longer looks at the axis length, so the rest can be skipped.
    if (contents.hasParts) break;
    const auto* const entity = AcDbEntity::cast(LiveObject(id));
    if (!entity) continue;
    if (const auto reference = ReferenceOf(entity)) {
      const auto* const inner = AcDbBlockTableRecord::cast(LiveObject(reference->blockTableRecord()));
      if (!inner) continue;
      const Contents& within = ContentsOf(*inner);
      // Plain assignment loses nothing, since hasParts is still false whenever this is reached.
      contents.hasParts = within.hasParts;
      contents.longestAxis =
          std::max(contents.longestAxis, within.longestAxis * reference->blockTransform().scale());
    } else if (IsPartOfBuilding(*entity)) {
      contents.hasParts = true;
    } else if (LiesWithAxes(*entity)) {
      AcDbExtents box;
      // The diagonal of the box stands for the length, which is exact for a straight line. An
      // entity without extents adds nothing.
      if (entity->getGeomExtents(box) == Acad::eOk)
        contents.longestAxis = std::max(contents.longestAxis, box.minPoint().distanceTo(box.maxPoint()));
    }
  }
  return contents;
}
