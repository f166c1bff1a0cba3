// INSERT: a block shown at a place, with its attributes.
#pragma once

#include "platform/host/entities/attributes.h"

class AcDbBlockTableRecord;
class AcDbObjectIterator;

// Position, rotation and scales place the definition's origin: a reference at that origin leaves its contents where they
// were drawn.
class AcDbBlockReference : public AcDbEntity {
 public:
  VEK_CLASS(AcDbBlockReference)
  AcDbBlockReference() = default;
  AcDbBlockReference(const AcGePoint3d& position, AcDbObjectId block) : position_(position), block_(block) {}
  AcDbObjectId blockTableRecord() const { return block_; }
  Acad::ErrorStatus setBlockTableRecord(AcDbObjectId block);
  const AcGePoint3d& position() const { return position_; }
  Acad::ErrorStatus setPosition(const AcGePoint3d& position);
  double rotation() const { return rotation_; }
  Acad::ErrorStatus setRotation(double rotation);    // turns about the position
  const AcGeVector3d& scaleFactors() const { return scale_; }
  Acad::ErrorStatus setScaleFactors(const AcGeVector3d& scale);
  const AcGeVector3d& normal() const { return normal_; }
  AcGeMatrix3d blockTransform() const;

  // Attributes, in the order of their definitions. Erasing the current one is allowed while walking.
  Acad::ErrorStatus appendAttribute(AcDbObjectId& id, AcDbAttribute* attribute);  // resident references only
  Acad::ErrorStatus appendAttribute(AcDbAttribute* attribute);
  AcDbObjectIterator* attributeIterator() const;     // the caller deletes it
  std::vector<AcDbObjectId> AttributeIds() const;    // without erased ones
  void FileFields(AcDbDwgFiler& filer) override;

 protected:
  void subErase(bool erasing) override;
  bool subWorldDraw(AcGiWorldDraw* draw) const override;
  Acad::ErrorStatus subTransformBy(const AcGeMatrix3d& m) override;
  Acad::ErrorStatus subExplode(AcArray<void*>& pieces) const override;
  Acad::ErrorStatus subGetGripPoints(AcGePoint3dArray& points) const override;
  Acad::ErrorStatus subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) override;
  Acad::ErrorStatus subGetStretchPoints(AcGePoint3dArray& points) const override;
  void subSetLayer(AcDbObjectId layer) override;

 private:
  friend class DrawingReader;
  friend class DrawingWriter;
  AcGePoint3d position_;
  AcDbObjectId block_;
  double rotation_ = 0;
  AcGeVector3d scale_{1, 1, 1}, normal_{0, 0, 1};
  std::vector<AcDbObjectId> attributes_;             // resident references
};

class AcDbObjectIterator {
 public:
  explicit AcDbObjectIterator(std::vector<AcDbObjectId> ids) : ids_(std::move(ids)) {}
  void start() { index_ = 0; }
  bool done() const { return index_ >= ids_.size(); }
  void step() { index_++; }
  AcDbObjectId objectId() const { return done() ? AcDbObjectId() : ids_[index_]; }

 private:
  std::vector<AcDbObjectId> ids_;
  size_t index_ = 0;
};

// Asks a reference whether its definition is a dynamic block.
class AcDbDynBlockReference {
 public:
  explicit AcDbDynBlockReference(const AcDbBlockReference* reference) : reference_(reference) {}
  bool isDynamicBlock() const;

 private:
  const AcDbBlockReference* reference_;
};
