// The package's inserts of blocks.
#include "platform/kernel/entities/building/block_insert.h"

#include <cmath>

#include "platform/kernel/entities/base/file_geometry.h"

// Keeps a multi-view insert as a position, rotation, scale, mirror flag and block id, and builds a
// temporary block reference from them through AsReference whenever it is drawn or exploded.
VEK_CLASS_BODY(TDbBlockInsert, AcDbBlockReference, L"VEK_BLOCK_INSERT")
VEK_CLASS_BODY(TDbInsert, AcDbBlockReference, L"VEK_INSERT")
VEK_CLASS_BODY(TDbMultiViewInsert, TDbEntity, L"VEK_MVINSERT")

std::shared_ptr<const AcDbBlockReference> TDbMultiViewInsert::AsReference() const {
  auto reference = std::make_unique<AcDbBlockReference>(position_, block_);
  reference->setRotation(rotation_);
  // A mirrored insert gets a negative y factor only: scale 2 gives 2, -2, 2.
  reference->setScaleFactors({scale_, mirrored_ ? -scale_ : scale_, scale_});
  reference->setPropertiesFrom(this);
  return reference;
}

Acad::ErrorStatus TDbMultiViewInsert::ExplodeOrDraw(ZYGiExplodeDrawBase& target) const {
  target.DrawEntity(AsReference().get());
  return Acad::eOk;
}

void TDbMultiViewInsert::FileFields(AcDbDwgFiler& filer) {
  TDbEntity::FileFields(filer);
  FilePoint(filer, "position", position_);
  filer.Angle("rotation", 50, rotation_);
  filer.Field("scale", 40, scale_);
  filer.Field("mirrored", 70, mirrored_);
  filer.Field("block", 340, block_);
}

Acad::ErrorStatus TDbMultiViewInsert::subTransformBy(const AcGeMatrix3d& m) {
  assertWriteEnabled();
  // The turned x axis gives the new rotation, so it is taken before rotation_ is overwritten. The
  // flag holds the rest of a mirroring: rotation 0 mirrored about the y axis becomes pi with
  // mirrored_ toggled, and the two together leave the block's y axis upright.
  const AcGeVector3d x = m * Towards(rotation_);
  position_ = m * AcGePoint3d(position_);
  rotation_ = std::atan2(x.y, x.x);
  scale_ *= PlanScale(m);
  if (m.IsMirroring()) mirrored_ = !mirrored_;
  TurnLayout(m);
  return Acad::eOk;
}

Acad::ErrorStatus TDbMultiViewInsert::subGetGripPoints(AcGePoint3dArray& points) const {
  points.push_back(position_);
  return Acad::eOk;
}

Acad::ErrorStatus TDbMultiViewInsert::subMoveGripPointsAt(const AcArray<int>& indices,
                                                          const AcGeVector3d& offset) {
  if (!indices.isEmpty()) SetPosition(AcGePoint3d(position_) + offset);
  return Acad::eOk;
}
