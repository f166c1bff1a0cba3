// INSERT: a block shown at a place, with its attributes.
#pragma once

#include "platform/host/drawing/id_walk.h"
#include "platform/host/entities/attributes.h"
#include "platform/host/entities/clip_boundary.h"

class AcDbBlockTableRecord;
class AcDbObjectIterator;

// Position, rotation and scales place the definition's origin: a reference at that origin leaves its contents
// where they were drawn.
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
  Acad::ErrorStatus setRotation(double rotation);  // turns about the position
  const AcGeVector3d& scaleFactors() const { return scale_; }
  Acad::ErrorStatus setScaleFactors(const AcGeVector3d& scale);
  const AcGeVector3d& normal() const { return normal_; }
  AcGeMatrix3d blockTransform() const;
  // By which it turns its block into another unit, as ChangeOfUnit tells it. A reference that shows a detail
  // larger than the plan around it keeps the change when it is taken out of there.
  double UnitChange() const;
  // How far from there it shows its block and attributes; WCS. More than one place in arrays only.
  virtual std::vector<AcGeVector3d> Places() const { return {AcGeVector3d()}; }

  // Attributes, in the order of their definitions. Erasing the current one is allowed while walking.
  // With eOk the drawing owns the attribute, or a free reference does, which gives it no id.
  Acad::ErrorStatus appendAttribute(AcDbObjectId& id, AcDbAttribute* attribute);
  Acad::ErrorStatus appendAttribute(AcDbAttribute* attribute);
  AcDbObjectIterator* attributeIterator() const;         // the caller deletes it
  std::vector<AcDbObjectId> AttributeIds() const;        // without erased ones
  std::vector<const AcDbAttribute*> Attributes() const;  // those of a free copy too
  const std::vector<ClipBoundary>& Clips() const { return clips_; }
  // The corners of the polygons in which it shows its block, where this takes them from there.
  std::vector<std::vector<AcGePoint3d>> ClipCorners(const AcGeMatrix3d& fromBlock) const;
  // Shows only what lies in the polygon, or between two corners; WCS. Earlier boundaries go.
  Acad::ErrorStatus Clip(const AcGePoint2dArray& points);
  AcRxObject* clone() const override;              // with copies of its attributes
  void ScaleLook(const AcGeMatrix3d&) override {}  // its contents have the look
  std::shared_ptr<const AcDbBlockReference> AsReference() const override {
    return {std::shared_ptr<void>(), this};
  }
  void FileFields(AcDbDwgFiler& filer) override;

 protected:
  void subComplete() override;
  void subErase(bool erasing) override;
  bool subWorldDraw(AcGiWorldDraw* draw) const override;
  Acad::ErrorStatus subTransformBy(const AcGeMatrix3d& m) override;
  Acad::ErrorStatus subExplode(AcArray<void*>& pieces) const override;
  Acad::ErrorStatus subGetGripPoints(AcGePoint3dArray& points) const override;
  Acad::ErrorStatus subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) override;
  std::vector<AcDbObjectId> subEntities() const override { return AttributeIds(); }
  // The class that stands above its fields in drawing files.
  virtual const char* FileClass() const { return "AcDbBlockReference"; }
  void FilePlacing(AcDbDwgFiler& filer);
  AcGeMatrix3d AxesToWorld() const;  // turned as the reference, from the world's origin
  void KeepUnitChange(double change);
  std::unique_ptr<AcDbBlockReference> SingleAt(const AcGeVector3d& place) const;

 private:
  friend class DrawingReader;
  friend class ReferenceLoader;
  friend class DrawingWriter;
  AcGePoint3d position_;
  AcDbObjectId block_;
  double rotation_ = 0;
  AcGeVector3d scale_{1, 1, 1}, normal_{0, 0, 1};
  std::vector<AcDbObjectId> attributes_;                        // of a resident reference
  std::vector<std::unique_ptr<AcDbAttribute>> freeAttributes_;  // of a free one, until it joins a drawing
  std::vector<ClipBoundary> clips_;                             // one at most comes from drawing files
};

// By how much a reference of that scale changes the unit of a plan: 0.001 turns it into metres, 1000 into
// millimetres. Others, 1, are those of details, whose parts are as large as they say.
double ChangeOfUnit(double scale);
// The same of all references round a plan, from the outermost in: outer is that of those round this one. An
// attached drawing keeps its own unit, whatever shows it.
double UnitChangeIn(const AcDbBlockReference& reference, double outer);

class AcDbObjectIterator : public IdWalk {
 public:
  using IdWalk::IdWalk;
  AcDbObjectId objectId() const { return Id(); }
};

// Asks a reference whether its definition is a dynamic block.
class AcDbDynBlockReference {
 public:
  explicit AcDbDynBlockReference(const AcDbBlockReference* reference) : reference_(reference) {}
  bool isDynamicBlock() const;

 private:
  const AcDbBlockReference* reference_;
};
