// Objects of other programs that this one does not know: kept as they came, written back as they came.
#pragma once

#include "platform/host/dxf/foreign_geometry.h"
#include "platform/host/entities/block_reference.h"
#include "platform/host/entities/hatch.h"
#include "platform/host/entities/polyline.h"

// What an entity keeps of its file. Its common properties are understood and may change; of the rest only
// what its kind says about places and sizes.
class ForeignData {
 public:
  // Null: this program knows all of the entity.
  static const ForeignData* Of(const AcDbEntity& entity) { return dynamic_cast<const ForeignData*>(&entity); }
  // The groups below the common ones; entities that follow it as its parts begin with their group 0.
  const ForeignGroups& Groups() const { return groups_; }
  // The handles of these parts are theirs: a copy holds those of the original.
  bool HasOwnParts() const { return ownsParts_; }
  const CString& Name() const { return name_; }  // of its kind

 protected:
  void FileData(AcDbDwgFiler& filer);
  void DrawGroups(AcGiWorldDraw& draw) const;
  Acad::ErrorStatus TransformGroups(const AcGeMatrix3d& m);

 private:
  friend class DrawingReader;
  friend class ForeignHatch;
  friend class ForeignPolyline;
  friend class ForeignTable;
  CString name_;
  ForeignGroups groups_;
  bool ownsParts_ = false;
};

template <class Base>
class Foreign : public Base, public ForeignData {
 public:
  const wchar_t* DxfName() const override { return Name(); }
  void FileFields(AcDbDwgFiler& filer) override {
    // Reader and writer move the groups as a whole.
    if (filer.IsDrawingFile() && !filer.IsReading()) return AcDbEntity::FileFields(filer);
    Base::FileFields(filer);
    if (!filer.IsDrawingFile()) FileData(filer);
  }

 protected:
  bool subWorldDraw(AcGiWorldDraw* draw) const override { return DrawGroups(*draw), true; }
  Acad::ErrorStatus subTransformBy(const AcGeMatrix3d& m) override { return TransformGroups(m); }
};

// Some kinds are drawn.
class ForeignEntity : public Foreign<AcDbEntity> {
 public:
  VEK_CLASS(ForeignEntity)
};

// A line with an arrow, which points at what a note says.
class ForeignLeader : public Foreign<AcDbEntity> {
 public:
  VEK_CLASS(ForeignLeader)

 protected:
  bool subWorldDraw(AcGiWorldDraw* draw) const override;
};

// What shows a block, as references do, but belongs to a program that knows more of it.
class ForeignAnnotation : public Foreign<AcDbEntity> {
 public:
  VEK_CLASS(ForeignAnnotation)
  AcDbObjectId Block() const { return block_; }

 protected:
  AcDbObjectId block_;
};

// A text or block with leaders.
class ForeignNote : public ForeignAnnotation {
 public:
  VEK_CLASS(ForeignNote)
  void FileFields(AcDbDwgFiler& filer) override;

 protected:
  bool subWorldDraw(AcGiWorldDraw* draw) const override;
  Acad::ErrorStatus subExplode(AcArray<void*>& pieces) const override;

 private:
  std::vector<std::unique_ptr<AcDbEntity>> Pieces() const;
  AcDbObjectId textStyle_, arrow_;
};

// A table: its block shows what its cells say.
class ForeignTable : public ForeignAnnotation {
 public:
  VEK_CLASS(ForeignTable)
  void FileFields(AcDbDwgFiler& filer) override;

 protected:
  bool subWorldDraw(AcGiWorldDraw* draw) const override;
  Acad::ErrorStatus subExplode(AcArray<void*>& pieces) const override;
  void subComplete() override;  // in another drawing the block has another name

 private:
  std::unique_ptr<AcDbBlockReference> Shown() const;
};

// An ellipse, a spline or a polyline in space.
class ForeignCurve : public Foreign<AcDbCurve> {
 public:
  VEK_CLASS(ForeignCurve)
  std::vector<PlanCurve> Curves() const override;
  bool isClosed() const override;
};

// A hatch that holds more than its base class files, such as elliptic outlines: those are drawn and measured
// as arcs. Of colours that run into each other it shows the first.
class ForeignHatch : public Foreign<AcDbHatch> {
 public:
  VEK_CLASS(ForeignHatch)
  AcRxObject* clone() const override;

 protected:
  bool subWorldDraw(AcGiWorldDraw* draw) const override;
  Acad::ErrorStatus subTransformBy(const AcGeMatrix3d& m) override;
};

// A smoothed polyline: its base class has the line, the groups also the frame and the tangents that bend it.
class ForeignPolyline : public Foreign<AcDb2dPolyline> {
 public:
  VEK_CLASS(ForeignPolyline)

 protected:
  bool subWorldDraw(AcGiWorldDraw* draw) const override { return AcDb2dPolyline::subWorldDraw(draw); }
  Acad::ErrorStatus subTransformBy(const AcGeMatrix3d& m) override;
  // It moves as a whole.
  Acad::ErrorStatus subGetGripPoints(AcGePoint3dArray& points) const override;
  Acad::ErrorStatus subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) override;
};

// An object without a picture, such as a material.
class ForeignObject : public AcDbObject {
 public:
  VEK_CLASS(ForeignObject)
  const std::string& TypeName() const { return name_; }
  const std::vector<FileGroup>& Groups() const { return groups_; }

 private:
  friend class DrawingReader;
  std::string name_;
  std::vector<FileGroup> groups_;
};

// The kinds of entities that are in a drawing but in no picture of it, with how many there are: "MLINE 3,
// REGION 1". Empty: none.
CString UndrawnKinds(AcDbDatabase& drawing);
