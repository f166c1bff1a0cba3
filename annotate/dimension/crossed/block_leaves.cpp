// Explodes block references near a selection.
#include "annotate/dimension/crossed/block_leaves.h"

#include "annotate/frame/coordinates.h"
#include "annotate/frame/entities.h"
#include "annotate/frame/layers/layer_list.h"
#include "platform/host/entities/arcs.h"
#include "platform/host/entities/block_reference.h"
#include "platform/host/entities/lines.h"
#include "platform/kernel/entities/building/wall.h"
#include "platform/kernel/services/layers.h"
#include "platform/kernel/services/shown_entities.h"

// Takes apart the block references around a selection. The selection only shapes an area: axes,
// walls and references in it are added up to a box in WCS, and each reference that a crossing
// window over this box finds is exploded, whether it was selected or not. ExplodeBlockRefToLeaves
// appends to the caller's list, so results of several calls add up. Axes are told by their layer
// name, compared without the reference's prefix and without regard to case.
bool IsOnAxisLayer(const AcDbEntity& entity) {
  TDPtrList<CString> names;
  GetSpecialAxisLayersName(names);
  for (const auto& name : names)
    if (WithoutReference(entity.layer()).CompareNoCase(name) == 0) return true;
  return false;
}

// Grows the area by what the object says of it; other objects say nothing.
static void AddToArea(const AcDbEntity& entity, AcDbExtents& area) {
  const auto* const line = AcDbLine::cast(&entity);
  const auto* const wall = TDbWall::cast(&entity);
  if (line && IsOnAxisLayer(entity)) {
    area.addPoint(line->startPoint());
    area.addPoint(line->endPoint());
  } else if (wall) {
    // A wall counts by its end points alone, so its thickness does not widen the area.
    area.addPoint(wall->GetWallData().StartPoint());
    area.addPoint(wall->GetWallData().EndPoint());
  } else if (ReferenceOf(&entity) ||
             ((entity.isKindOf(AcDbArc::desc()) || entity.isKindOf(AcDbCircle::desc())) &&
              IsOnAxisLayer(entity))) {
    AcDbExtents own;
    // An entity that cannot give its extents is left out, and the area stays as it was.
    if (entity.getGeomExtents(own) == Acad::eOk) area.addExt(own);
  }
}

void ExplodeBlocksInSelectionExtents(BlockLeaves& leaves, const TPickEntSet& selection) {
  AcDbExtents area;
  for (const auto id : selection) {
    const ObjectGuard<AcDbEntity> entity(id, AcDb::kForRead);
    if (entity) AddToArea(*entity, area);
  }
  // Must come before the corners are read, because empty extents hold no usable points.
  if (area.IsEmpty()) return;
  const auto &low = area.minPoint(), &high = area.maxPoint();
  AcDbExtents window;
  // All four corners are converted, as two would not span the box in a turned UCS. With the UCS at
  // 45 degrees, (0, 0) and (10, 10) fall on one of its axes and would give a window without
  // height.
  for (const TADSGePoint3d corner : {low, {high.x, low.y, 0}, high, {low.x, high.y, 0}})
    window.addPoint(WcsToUcs(corner));
  TPickEntSet references;
  if (references.Get(L"C", TADSGePoint3d(window.minPoint()), TADSGePoint3d(window.maxPoint()),
                     TRBList(RTDXF0, kReferences)) != RTNORM)
    return;
  for (const auto id : references)
    if (const auto* const reference = AcDbEntity::cast(LiveObject(id)))
      ExplodeBlockRefToLeaves(*reference, leaves);
}

void ExplodeBlockRefToLeaves(const AcDbEntity& reference, BlockLeaves& leaves) {
  // Moving hands the ownership of each leaf to the caller's list.
  for (auto& leaf : CollectBlockRefEntities(reference)) leaves.push_back(std::move(leaf));
}
