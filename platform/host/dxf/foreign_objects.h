// Objects of other programs that this one does not know: kept as they came, written back as they came.
#pragma once

#include "platform/host/drawing/entity.h"
#include "platform/host/drawing/object_extras.h"

// An entity: its common properties are understood and may change. Of the rest only what its kind says about
// places and sizes; some kinds are drawn.
class ForeignEntity : public AcDbEntity {
 public:
  VEK_CLASS(ForeignEntity)
  const wchar_t* DxfName() const override { return name_; }
  void FileFields(AcDbDwgFiler& filer) override;
  // The groups below the common ones; entities that follow it as its parts begin with their group 0.
  const std::vector<FileGroup>& Groups() const { return groups_; }

 protected:
  bool subWorldDraw(AcGiWorldDraw* draw) const override;
  Acad::ErrorStatus subTransformBy(const AcGeMatrix3d& m) override;

 private:
  friend class DrawingReader;
  CString name_;
  std::vector<FileGroup> groups_;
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
