// Columns. Lengths: drawing units; points WCS.
#pragma once

#include "platform/kernel/entities/base/entity_base.h"
#include "platform/kernel/geometry/polygon.h"
#include "platform/kernel/services/scale.h"

class TColumnData {
 public:
  enum Shape { kRectangle = 1, kCircle = 2, kRegular = 3, kFree = 8, kAngle = 10 };

  const TADSGePoint3d& GetLocation() const { return location; }  // the centre
  double GetRotation() const { return rotation; }
  int GetSectionShape() const { return shape; }
  // Closed, counter-clockwise; a rectangle from its own lower left corner, a circle as two half circles.
  int GetOutline(ZYGePoly2D& outline) const;
  int GetOutlinePoly(ZYGePoly2D& outline) const { return GetOutline(outline); }
  bool HoldsEnd(const ZYGeCurveSegment& wall, int end) const;  // of its base line; 0 start, 1 end
  bool IsCrossedBy(ZYGeCurveSegment wall) const;
  bool Holds(const ZYGeCurveSegment& wall) const {
    return HoldsEnd(wall, 0) || HoldsEnd(wall, 1) || IsCrossedBy(wall);
  }
  double GetVolume() const;
  int Has3D() const { return height > 0; }
  void FileFields(AcDbDwgFiler& filer);

  int shape = kRectangle;
  TADSGePoint3d location;
  double rotation = 0;
  double width = FromMillimetres(400),
         depth = FromMillimetres(400);  // a circle or regular one: width = diameter
  int sides = 6;                        // of a regular one
  double height = FromMillimetres(3000);
  ZYGePoly2D freeOutline{1};             // kFree: about the location, at rotation 0
  double flange = FromMillimetres(200);  // kAngle: thickness of both legs
};

class TDbColumn : public TDbEntity {
 public:
  VEK_CLASS(TDbColumn)
  const TColumnData& GetColumnData() const { return data_; }
  TColumnData& EditColumnData() { return assertWriteEnabled(), data_; }
  const CString& GetMaterialText() const { return material_; }
  // Walls whose base line ends in it, in order of creation.
  const std::vector<AcDbObjectId>& GetWallIds() const { return walls_; }
  void SetWallIds(const std::vector<AcDbObjectId>& walls) { Store(walls_, walls); }

  const wchar_t* GetDefaultLayer() const override { return L"COLUMN"; }
  int GetDefaultLayerColour() const override { return 7; }
  int IsValid() const override { return data_.width > 0; }
  DrawnPlace GetDrawnPlace() const override { return DrawnPlace::Above; }
  Acad::ErrorStatus ExplodeOrDraw(ZYGiExplodeDrawBase& target) const override;
  void FileFields(AcDbDwgFiler& filer) override;
  void Changed(ObjectChange change) override;

 protected:
  Acad::ErrorStatus subTransformBy(const AcGeMatrix3d& m) override;
  Acad::ErrorStatus subGetGeomExtents(AcDbExtents& extents) const override;     // of the outline
  Acad::ErrorStatus subGetGripPoints(AcGePoint3dArray& points) const override;  // centre, vertices
  Acad::ErrorStatus subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) override;

 private:
  TColumnData data_;
  CString material_ = L"钢筋混凝土";
  std::vector<AcDbObjectId> walls_;
};

// Outline of a column of the drawing; 0: there is no such column.
int GetColumnOutline(AcDbObjectId column, ZYGePoly2D& outline);
