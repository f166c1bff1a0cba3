// Explodes block references near a selection.
#include "annotate/dimension/crossed/block_leaves.h"

#include <algorithm>

#include "annotate/frame/coordinates.h"
#include "annotate/frame/layers/layer_list.h"
#include "platform/host/drawing/block.h"
#include "platform/host/drawing/clipped_picture.h"
#include "platform/host/drawing/shown.h"
#include "platform/host/entities/arcs.h"
#include "platform/host/entities/block_reference.h"
#include "platform/host/entities/lines.h"
#include "platform/kernel/entities/building/wall.h"
#include "platform/kernel/services/adding.h"
#include "platform/kernel/services/layers.h"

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
    area.addPoint(wall->GetWallData().StartPoint());
    area.addPoint(wall->GetWallData().EndPoint());
  } else if (entity.isKindOf(AcDbBlockReference::desc()) ||
             ((entity.isKindOf(AcDbArc::desc()) || entity.isKindOf(AcDbCircle::desc())) &&
              IsOnAxisLayer(entity))) {
    AcDbExtents own;
    if (entity.getGeomExtents(own) == Acad::eOk) area.addExt(own);
  }
}

void ExplodeBlocksInSelectionExtents(BlockLeaves& leaves, const TPickEntSet& selection) {
  AcDbExtents area;
  for (const auto id : selection) {
    const ObjectGuard<AcDbEntity> entity(id, AcDb::kForRead);
    if (entity) AddToArea(*entity, area);
  }
  if (area.IsEmpty()) return;
  const auto &low = area.minPoint(), &high = area.maxPoint();
  AcDbExtents window;
  for (const TADSGePoint3d corner : {low, {high.x, low.y, 0}, high, {low.x, high.y, 0}})
    window.addPoint(WcsToUcs(corner));
  TPickEntSet references;
  if (references.Get(L"C", TADSGePoint3d(window.minPoint()), TADSGePoint3d(window.maxPoint()),
                     TRBList(RTDXF0, L"INSERT,VEK_BLOCK_INSERT,VEK_MVINSERT")) != RTNORM)
    return;
  for (const auto id : references) {
    const ObjectGuard<AcDbBlockReference> reference(id, AcDb::kForRead);
    if (reference)
      ExplodeBlockRefToLeaves(
          std::unique_ptr<AcDbBlockReference>(AcDbBlockReference::cast(reference->clone())), leaves);
  }
}

void ExplodeBlockRefToLeaves(std::unique_ptr<AcDbBlockReference> reference, BlockLeaves& leaves) {
  const size_t first = leaves.size();
  for (auto& piece : ExplodedPieces(*reference)) {
    if (!IsShown(*piece)) continue;
    if (auto* const nested = AcDbBlockReference::cast(piece.get())) {
      piece.release();
      ExplodeBlockRefToLeaves(std::unique_ptr<AcDbBlockReference>(nested), leaves);
      continue;
    }
    leaves.push_back(std::move(piece));
  }
  const auto clips = reference->ClipCorners(reference->blockTransform());
  leaves.erase(std::remove_if(leaves.begin() + first, leaves.end(),
                              [&](const auto& leaf) { return !IsInSight(*leaf, clips); }),
               leaves.end());
}
