// Boxes of measured entities.
#include "annotate/dimension/create/measured_box.h"

#include <algorithm>

#include "platform/host/entities/attributes.h"
#include "platform/kernel/entities/building/block_insert.h"
#include "platform/kernel/entities/building/corner_window.h"
#include "platform/kernel/entities/building/opening.h"
#include "platform/kernel/services/adding.h"

// Not more than the reference shows: it may be clipped.
static AcDbExtents BoxOf(const AcDbBlockReference& reference) {
  AcDbExtents all, shown;
  for (const auto& piece : ExplodedPieces(reference))
    if (!piece->isKindOf(AcDbAttributeDefinition::desc())) AddToBox(*piece, all);
  if (all.IsEmpty() || reference.getGeomExtents(shown) != Acad::eOk) return {};
  const auto &low = all.minPoint(), &high = all.maxPoint();
  const auto &least = shown.minPoint(), &greatest = shown.maxPoint();
  return {{std::max(low.x, least.x), std::max(low.y, least.y), low.z},
          {std::min(high.x, greatest.x), std::min(high.y, greatest.y), high.z}};
}

void AddToBox(const AcDbEntity& entity, AcDbExtents& box) {
  AcDbExtents own;
  if (const auto* const opening = TDbOpening::cast(&entity)) {
    ZYGePoly2D outline;
    TADSGePoint3d low, high;
    opening->GetOpeningData().GetOutlinePoly(0, outline);
    if (outline.GetExtend(low, high) == RTNORM) own.set(low, high);
  } else if (const auto* const window = TDbCornerWin::cast(&entity)) {
    ZYGePoly2D inner, glass, middle, outer;
    window->GetOutline(inner, glass, middle, outer);
    for (const ZYGePoly2D& edge : {inner, outer})
      for (const TADSGePoint3d& point : edge) own.addPoint(point);
  } else if (const auto* const reference = AcDbBlockReference::cast(&entity)) {
    own = BoxOf(*reference);
  } else if (const auto* const insert = TDbMultiViewInsert::cast(&entity)) {
    own = BoxOf(*insert->AsReference());
  } else {
    entity.getGeomExtents(own);
  }
  if (!own.IsEmpty()) box.addExt(own);
}
