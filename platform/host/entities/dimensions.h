// DIMENSION in its nine kinds. Measurement and look always follow from the data, at once after every setter.
#pragma once

#include "platform/host/entities/texts.h"

class AcDbDimStyleTableRecord;

class AcDbDimension : public AcDbEntity {
 public:
  VEK_CLASS(AcDbDimension)
  AcDbObjectId dimensionStyle() const { return style_; }
  Acad::ErrorStatus setDimensionStyle(AcDbObjectId style);
  const wchar_t* dimensionText() const { return text_; }    // "" or "<>": the measured value
  Acad::ErrorStatus setDimensionText(const wchar_t* text);  // raw codes of AcDbMText
  double measurement() const;  // drawing units without DIMLFAC, radians for angles
  Acad::ErrorStatus measurement(double& value) const { return value = measurement(), Acad::eOk; }
  AcGePoint3d textPosition() const;
  Acad::ErrorStatus setTextPosition(const AcGePoint3d& position);  // never moves the dimension line
  bool isUsingDefaultTextPosition() const { return !textMoved_; }
  // Its look as a block of the drawing, in drawing order; one AcDbMText, centred on textPosition. null while
  // free.
  AcDbObjectId dimBlockId() const;
  Acad::ErrorStatus recomputeDimBlock(bool force = true);
  const std::vector<std::unique_ptr<AcDbEntity>>& Pieces() const;  // the same entities, free
  virtual int Kind() const = 0;  // 0 rotated, 1 aligned, 2 to 8: as data lists show it
  void FileFields(AcDbDwgFiler& filer) override;

  // What a kind computes from its points.
  struct Look {
    const AcDbDimStyleTableRecord* style = nullptr;  // never null
    double measurement = 0;
    bool isAngle = false;
    const wchar_t* prefix = L"";
    AcGePoint3d textPosition;  // where the text stands unless it was moved
    double textRotation = 0;
    std::vector<std::unique_ptr<AcDbEntity>> pieces;  // lines, arcs and arrows; the text comes last
  };

 protected:
  virtual void Compute(Look& look) const = 0;
  virtual std::vector<AcGePoint3d*> Points() = 0;  // all definition points
  bool subWorldDraw(AcGiWorldDraw* draw) const override;
  Acad::ErrorStatus subTransformBy(const AcGeMatrix3d& m) override;
  Acad::ErrorStatus subExplode(AcArray<void*>& pieces) const override;
  Acad::ErrorStatus subGetGripPoints(AcGePoint3dArray& points) const override;
  Acad::ErrorStatus subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) override;
  Acad::ErrorStatus subGetStretchPoints(AcGePoint3dArray& points) const override;
  void subSetDefaults(AcDbDatabase& database) override;
  Acad::ErrorStatus SetPoint(AcGePoint3d& point, const AcGePoint3d& value);

 private:
  const Look& Renewed() const;
  AcDbObjectId style_;
  CString text_;
  AcGePoint3d textPosition_;
  bool textMoved_ = false;
  struct Cache;
  mutable std::shared_ptr<Cache> cache_;
};

// Rotated and aligned ones. dimLinePoint always reads as the foot of xLine2Point on the dimension line; the
// setter takes any point of that line.
class LinearDimension : public AcDbDimension {
 public:
  VEK_CLASS(LinearDimension)
  const AcGePoint3d& xLine1Point() const { return point1_; }
  const AcGePoint3d& xLine2Point() const { return point2_; }
  AcGePoint3d dimLinePoint() const;
  Acad::ErrorStatus setXLine1Point(const AcGePoint3d& point) { return SetPoint(point1_, point); }
  Acad::ErrorStatus setXLine2Point(const AcGePoint3d& point);  // the dimension line stays
  Acad::ErrorStatus setDimLinePoint(const AcGePoint3d& point) { return SetPoint(linePoint_, point); }
  virtual AcGeVector3d LineDirection() const = 0;

 protected:
  void Compute(Look& look) const override;
  std::vector<AcGePoint3d*> Points() override { return {&point1_, &point2_, &linePoint_}; }
  AcGePoint3d point1_, point2_, linePoint_;
};

class AcDbRotatedDimension : public LinearDimension {
 public:
  VEK_CLASS(AcDbRotatedDimension)
  AcDbRotatedDimension() = default;
  AcDbRotatedDimension(double rotation, const AcGePoint3d& point1, const AcGePoint3d& point2,
                       const AcGePoint3d& linePoint, const wchar_t* text = nullptr,
                       AcDbObjectId style = AcDbObjectId());
  double rotation() const { return rotation_; }
  Acad::ErrorStatus setRotation(double rotation);
  AcGeVector3d LineDirection() const override;
  int Kind() const override { return 0; }
  void FileFields(AcDbDwgFiler& filer) override;

 protected:
  Acad::ErrorStatus subTransformBy(const AcGeMatrix3d& m) override;

 private:
  double rotation_ = 0;
};

class AcDbAlignedDimension : public LinearDimension {
 public:
  VEK_CLASS(AcDbAlignedDimension)
  AcDbAlignedDimension() = default;
  AcDbAlignedDimension(const AcGePoint3d& point1, const AcGePoint3d& point2, const AcGePoint3d& linePoint,
                       const wchar_t* text = nullptr, AcDbObjectId style = AcDbObjectId());
  AcGeVector3d LineDirection() const override;
  int Kind() const override { return 1; }
  void FileFields(AcDbDwgFiler& filer) override;
};
