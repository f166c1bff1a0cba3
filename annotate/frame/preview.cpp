// A control of a dialog that shows entities which are in no drawing yet.
#include "annotate/frame/preview.h"

#include "platform/kernel/services/adding.h"

// Puts loose entities into a scratch drawing and shows them in a dialog's preview, sized by their
// joint extents. The extents have to be taken first, because Show then moves the entities out of
// their list into the drawing.
AcDbExtents ExtentsOf(const FreeEntities& entities) {
  AcDbExtents extents;
  for (const auto& entity : entities) {
    AcDbExtents own;
    // Entities that give no extents are passed over, and do not spoil those of the others.
    if (entity->getGeomExtents(own) == Acad::eOk) extents.addExt(own);
  }
  return extents;
}

void EntityPreview::Show(FreeEntities entities, double field, std::unique_ptr<AcDbDatabase> scratch) {
  // The view lets go of the old block before the scratch drawing that holds it is destroyed by the
  // assignment.
  clearAll();
  scratch_ = std::move(scratch);
  if (entities.empty()) return;
  const AcDbExtents extents = ExtentsOf(entities);
  const AcGeVector3d size = extents.maxPoint() - extents.minPoint();
  const AcGePoint3d centre = extents.minPoint() + size / 2;
  for (auto& entity : entities) AddToBlock(scratch_->ModelSpaceId(), std::move(entity));
  // Looks straight down on the centre. With a field of 1.2, entities of 100 by 50 get a view of
  // 120 by 60.
  view()->setView({centre.x, centre.y, 1}, {centre.x, centre.y, 0}, AcGeVector3d::kYAxis, field * size.x,
                  field * size.y, AcGsView::kParallel);
  const ObjectGuard<AcDbBlockTableRecord> block(scratch_->ModelSpaceId(), AcDb::kForRead);
  view()->add(block, model());
}
