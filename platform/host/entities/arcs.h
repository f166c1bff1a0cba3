// ARC and CIRCLE. Angles count from the x axis, counter-clockwise; a mirrored arc is still counter-clockwise.
#pragma once

#include "platform/host/drawing/entity.h"

// Declares the two round curves of a drawing, each with a centre, a radius and the normal of its
// plane. The public setters change one value each, while the protected overrides draw, transform
// and drag the whole shape. Arc angles are stored within one turn, and the sweep is derived from
// them on demand.
class AcDbArc : public AcDbCurve {
 public:
  VEK_CLASS(AcDbArc)
  AcDbArc() = default;
  AcDbArc(const AcGePoint3d& centre, double radius, double startAngle, double endAngle);
  // The normal may have any length. If it looks down, the angles read back differ from those
  // given, since they then count from above.
  AcDbArc(const AcGePoint3d& centre, const AcGeVector3d& normal, double radius, double startAngle,
          double endAngle);
  const AcGePoint3d& center() const { return centre_; }
  double radius() const { return radius_; }
  double startAngle() const { return start_; }  // [0, 2pi); start > end passes 0
  double endAngle() const { return end_; }
  double totalAngle() const;  // (0, 2pi]
  const AcGeVector3d& normal() const { return normal_; }
  Acad::ErrorStatus setCenter(const AcGePoint3d& centre);
  // A negative radius or NaN gives eInvalidInput and changes nothing.
  Acad::ErrorStatus setRadius(double radius);
  Acad::ErrorStatus setStartAngle(double angle);  // any angle
  Acad::ErrorStatus setEndAngle(double angle);

  std::vector<PlanCurve> Curves() const override;
  // Reads and writes through the same calls, so the order of fields is the same both ways.
  void FileFields(AcDbDwgFiler& filer) override;

 protected:
  bool DrawsDefinitions() const override { return false; }
  bool subWorldDraw(AcGiWorldDraw* draw) const override;
  Acad::ErrorStatus subTransformBy(const AcGeMatrix3d& m) override;
  Acad::ErrorStatus subGetGripPoints(AcGePoint3dArray& points) const override;  // centre, start, end, middle
  // An index outside 0 to 3 gives eInvalidIndex.
  Acad::ErrorStatus subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) override;
  Acad::ErrorStatus subGetStretchPoints(AcGePoint3dArray& points) const override;

 private:
  // To be called after normal_ and both angles are set. It does nothing unless the normal looks
  // down.
  void FaceUp();
  // In world coordinates, even for a tilted arc.
  AcGePoint3d centre_;
  // Of unit length when set through the constructor.
  AcGeVector3d normal_{0, 0, 1};
  // With both angles at 0, a default arc counts as a full turn of radius 0.
  double radius_ = 0, start_ = 0, end_ = 0, thickness_ = 0;
};

// Has no angles, so turning it over or mirroring it needs no exchange of ends as in the arc.
class AcDbCircle : public AcDbCurve {
 public:
  VEK_CLASS(AcDbCircle)
  AcDbCircle() = default;
  AcDbCircle(const AcGePoint3d& centre, const AcGeVector3d& normal, double radius);
  const AcGePoint3d& center() const { return centre_; }
  double radius() const { return radius_; }
  const AcGeVector3d& normal() const { return normal_; }
  Acad::ErrorStatus setCenter(const AcGePoint3d& centre);
  Acad::ErrorStatus setRadius(double radius);

  bool isClosed() const override { return true; }
  std::vector<PlanCurve> Curves() const override;  // from angle 0
  void FileFields(AcDbDwgFiler& filer) override;

 protected:
  bool DrawsDefinitions() const override { return false; }
  bool subWorldDraw(AcGiWorldDraw* draw) const override;
  Acad::ErrorStatus subTransformBy(const AcGeMatrix3d& m) override;
  Acad::ErrorStatus subGetGripPoints(AcGePoint3dArray& points) const override;  // centre, four quadrants
  // Index 0 moves the circle; 1 to 4 change the radius and leave the centre.
  Acad::ErrorStatus subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) override;
  Acad::ErrorStatus subGetStretchPoints(AcGePoint3dArray& points) const override;

 private:
  AcGePoint3d centre_;
  AcGeVector3d normal_{0, 0, 1};
  double radius_ = 0, thickness_ = 0;
};
