// Finds curves under a pick.
#include "annotate/dimension/create/picked_curve.h"

#include "annotate/frame/entities.h"
#include "platform/host/entities/arcs.h"
#include "platform/host/entities/lines.h"
#include "platform/kernel/geometry/polygon.h"
#include "platform/kernel/services/entity_sets.h"

// Turns a pick into one curve segment. The entity itself answers when its class is among the kind
// bits; otherwise a copy is exploded into leaves, and SegmentAt looks for a segment under the
// point.
static bool IsOfKinds(const AcDbEntity& entity, int kinds) {
  return (kinds & kPickedLine && entity.isKindOf(AcDbLine::desc())) ||
         (kinds & kPickedArc && entity.isKindOf(AcDbArc::desc())) ||
         (kinds & kPickedCircle && entity.isKindOf(AcDbCircle::desc()));
}

// A circle gives two halves.
static ZYGeCurveSegment SegmentAt(const AcDbEntity& leaf, const TADSGePoint3d& point) {
  const auto path = ZYGePoly2D::Of(leaf);
  ZYGeCurveSegment segment;
  // A failing Nth marks the end of the path.
  for (int i = 0; path.Nth(i, segment) == RTNORM; i++)
    if (segment.HitTest2d(point) >= 3) return segment;
  return ZYGeCurveSegment();
}

ZYGeCurveSegment CurveAtPick(const AcDbEntity& entity, const TADSGePoint3d& point, int kinds) {
  ZYGeCurveSegment found;
  if (IsOfKinds(entity, kinds)) {
    // The point plays no part here: a circle picked directly gives its first half, wherever the
    // pick lies.
    ZYGePoly2D::Of(entity).Nth(0, found);
    return found;
  }
  std::vector<std::unique_ptr<AcDbEntity>> leaves;
  ExplodeToLeafEntities(CopyOf(entity), leaves);
  // The first hit wins; later leaves are passed over.
  for (const auto& leaf : leaves)
    if (!found.IsValid() && IsOfKinds(*leaf, kinds)) found = SegmentAt(*leaf, point);
  return found;
}

ZYGeCurveSegment CurveAtPick(const TEntitySet& picked, const TADSGePoint3d& point, int kinds) {
  const ObjectGuard<AcDbEntity> entity(picked, AcDb::kForRead);
  return entity ? CurveAtPick(*entity, point, kinds) : ZYGeCurveSegment();
}
