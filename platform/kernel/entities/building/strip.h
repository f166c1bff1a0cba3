// What runs straight between two points, with a width: slabs on edge, ramps, beams. Points WCS, lengths
// drawing units.
#pragma once

#include "platform/kernel/entities/base/entity_base.h"
#include "platform/kernel/entities/base/file_geometry.h"
#include "platform/kernel/geometry/polygon.h"
#include "platform/kernel/services/scale.h"

// Gives an entity class a straight axis and a width, whichever base class it is built on. The two
// end points and the width are the whole state: filing, transforms and grips work on them
// directly, and derived classes take their long edges from Side when they need an outline.
template <class Base>
class StripEntity : public Base {
 public:
  void SetStrip(const TADSGePoint3d& start, const TADSGePoint3d& end, double width) {
    this->assertWriteEnabled();
    start_ = start;
    end_ = end;
    width_ = width;
  }
  int IsValid() const override { return width_ > 0 && ZYGeCurveSegment(start_, end_, 0).IsValid(); }
  void FileFields(AcDbDwgFiler& filer) override {
    Base::FileFields(filer);
    FilePoint(filer, "start", start_);
    FilePoint(filer, "end", end_);
    filer.Field("width", 40, width_);
  }

 protected:
  explicit StripEntity(double millimetres) : width_(FromMillimetres(millimetres)) {}
  // A positive offset goes to the right of the way from start to end. With a width of 250 the left
  // edge lies at -125 and the right one at 125.
  ZYGeLine Side(int side) const {  // 0 left, 1 right, from start to end
    return ZYGeLine(start_, end_).Offset(side ? width_ / 2 : -width_ / 2);
  }

  Acad::ErrorStatus subTransformBy(const AcGeMatrix3d& m) override {
    this->assertWriteEnabled();
    start_ = m * AcGePoint3d(start_);
    end_ = m * AcGePoint3d(end_);
    width_ *= PlanScale(m);
    this->TurnLayout(m);
    return Acad::eOk;
  }
  Acad::ErrorStatus subGetGripPoints(AcGePoint3dArray& points) const override {
    points.insert(points.end(), {start_, end_});
    return Acad::eOk;
  }
  Acad::ErrorStatus subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) override {
    this->assertWriteEnabled();
    // The indices follow the order of subGetGripPoints, start before end; with both given the
    // strip shifts without turning.
    if (indices.contains(0)) start_ += offset;
    if (indices.contains(1)) end_ += offset;
    return Acad::eOk;
  }

  TADSGePoint3d start_, end_;
  double width_;
};
