// TOuterDim: brings chains and overall dimensions out to the outer faces of the building.
#include "annotate/dimension/crossed/commands.h"
#include "annotate/frame/point_editing.h"
#include "platform/kernel/services/entity_sets.h"
#include "platform/kernel/services/picks.h"

// The outermost points of the parts along a direction, WCS. False: none of them has a size.
static bool OuterPoints(const TPickEntSet& parts, double direction, TADSGePoint3d& first,
                        TADSGePoint3d& last) {
  const auto turn = AcGeMatrix3d::rotation(direction, AcGeVector3d::kZAxis);
  AcDbExtents box;
  for (const auto id : parts) {
    const ObjectGuard<AcDbEntity> part(id, AcDb::kForRead);
    if (!part) continue;
    const std::unique_ptr<AcDbEntity> copy(AcDbEntity::cast(part->clone()));
    AcDbExtents own;
    if (copy->transformBy(turn.inverse()) == Acad::eOk && copy->getGeomExtents(own) == Acad::eOk)
      box.addExt(own);
  }
  if (box.IsEmpty()) return false;
  first = turn * box.minPoint();
  last = turn * box.maxPoint();
  return true;
}

// A chain gets the two points; an overall dimension runs from one to the other.
static void BringOut(TDbDimension2& dimension, const TADSGePoint3d& first, const TADSGePoint3d& last) {
  const bool isOverall = dimension.GetSegmentNum() == 1;
  const auto before = dimension.GetDimCurve();
  dimension.AddSegment(first);
  dimension.AddSegment(last);
  if (!isOverall) return AdjustTexts(dimension);
  TDbDimension2 wanted;  // only to tell which of the old ends stay
  wanted.SetRotation(dimension.GetRotation());
  wanted.SetLocation(first);
  wanted.AddSegment(last);
  for (const auto& end : {before.StartPoint(), before.EndPoint()})
    if (!wanted.FindPoint(end)) dimension.FindAndRemoveSegment(end);
  AdjustTexts(dimension);
}

void TOuterDim() {
  TPickEntSet parts, dimensions;
  if (SelectEntities(L"请选择建筑构件:", parts,
                     TRBList(RTDXF0, L"VEK_COLUMN,VEK_WALL,VEK_WALL_PATCH,VEK_CURTAIN_WALL")) != RTNORM ||
      SelectEntities(L"请选择第一、二道尺寸线:", dimensions, TRBList(RTDXF0, L"VEK_DIMENSION2")) != RTNORM)
    return;
  for (const auto id : dimensions) {
    const ObjectGuard<TDbDimension2> dimension(id, AcDb::kForWrite);
    TADSGePoint3d first, last;
    if (dimension && !dimension->IsAngular() && OuterPoints(parts, dimension->GetRotation(), first, last))
      BringOut(*dimension, first, last);
  }
}
