// Blocks that the package inserts. Most are references of the host's kind and count as such; a multi-view
// insert is none, but shows a block in the same way.
#pragma once

#include "platform/host/entities/block_reference.h"
#include "platform/kernel/entities/base/entity_base.h"

class TDbBlockInsert : public AcDbBlockReference {
 public:
  VEK_CLASS(TDbBlockInsert)
};

class TDbInsert : public AcDbBlockReference {
 public:
  VEK_CLASS(TDbInsert)
};

class TDbMultiViewInsert : public TDbEntity {
 public:
  VEK_CLASS(TDbMultiViewInsert)
  void SetPosition(const TADSGePoint3d& position) { Store(position_, position); }
  const TADSGePoint3d& GetPosition() const { return position_; }
  void SetRotation(double rotation) { Store(rotation_, rotation); }
  double GetRotation() const { return rotation_; }
  void SetScale(double scale) { Store(scale_, scale); }
  void SetBlockId(AcDbObjectId block) { Store(block_, block); }
  std::shared_ptr<const AcDbBlockReference> AsReference() const override;  // a free one that shows the same

  int IsValid() const override { return !block_.isNull(); }
  Acad::ErrorStatus ExplodeOrDraw(ZYGiExplodeDrawBase& target) const override;
  void FileFields(AcDbDwgFiler& filer) override;

 protected:
  Acad::ErrorStatus subTransformBy(const AcGeMatrix3d& m) override;
  Acad::ErrorStatus subGetGripPoints(AcGePoint3dArray& points) const override;  // its position
  Acad::ErrorStatus subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) override;

 private:
  TADSGePoint3d position_;
  double rotation_ = 0, scale_ = 1;
  bool mirrored_ = false;  // about its own x axis
  AcDbObjectId block_;
};
