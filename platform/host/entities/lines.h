// Straight entities: LINE, the endless XLINE and RAY, POINT and SOLID.
#pragma once

#include "platform/host/drawing/entity.h"

// Holds the shape of the straight entities in a few points and directions, from which the
// overrides draw, transform, file and edit them. Setters and FileFields are the public ways in,
// while the protected sub functions answer the calls of the shared entity base. LINE and the two
// endless kinds are curves and also give their geometry through Curves; POINT and SOLID are plain
// entities without it. XLINE and RAY share one implementation and differ in a single virtual
// answer, HasStart.
class AcDbLine : public AcDbCurve {
 public:
  VEK_CLASS(AcDbLine)
  AcDbLine() = default;
  // Takes the ends as they are, so a line of no length can be made.
  AcDbLine(const AcGePoint3d& start, const AcGePoint3d& end) : start_(start), end_(end) {}
  const AcGePoint3d& startPoint() const { return start_; }
  const AcGePoint3d& endPoint() const { return end_; }
  Acad::ErrorStatus setStartPoint(const AcGePoint3d& point);
  Acad::ErrorStatus setEndPoint(const AcGePoint3d& point);

  std::vector<PlanCurve> Curves() const override;
  void FileFields(AcDbDwgFiler& filer) override;

 protected:
  bool DrawsDefinitions() const override { return false; }
  bool subWorldDraw(AcGiWorldDraw* draw) const override;
  Acad::ErrorStatus subTransformBy(const AcGeMatrix3d& m) override;
  Acad::ErrorStatus subGetGripPoints(AcGePoint3dArray& points) const override;  // start, end, middle
  // Indices count in the order subGetGripPoints gives them: 0 the start, 1 the end, 2 the middle.
  // The two functions must change together.
  Acad::ErrorStatus subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) override;
  Acad::ErrorStatus subGetStretchPoints(AcGePoint3dArray& points) const override;

 private:
  AcGePoint3d start_, end_;
  double thickness_ = 0;
};

// A base point and a direction: the shared half of XLINE and RAY.
class EndlessLine : public AcDbCurve {
 public:
  VEK_CLASS(EndlessLine)
  const AcGePoint3d& basePoint() const { return base_; }
  Acad::ErrorStatus setBasePoint(const AcGePoint3d& point);
  Acad::ErrorStatus setUnitDir(const AcGeVector3d& direction);
  std::vector<PlanCurve> Curves() const override;
  // The status tells whether the curve has such a point, so look at it before using the output.
  Acad::ErrorStatus getStartPoint(AcGePoint3d& point) const override;  // rays only
  Acad::ErrorStatus getEndPoint(AcGePoint3d& point) const override;    // none
  void FileFields(AcDbDwgFiler& filer) override;

 protected:
  // Tells a ray, which begins at base_, from a line that runs both ways. Being pure, it also keeps
  // EndlessLine from being created by itself.
  virtual bool HasStart() const = 0;
  Acad::ErrorStatus subGetGeomExtents(AcDbExtents& extents) const override;  // none
  bool DrawsDefinitions() const override { return false; }
  bool subWorldDraw(AcGiWorldDraw* draw) const override;
  Acad::ErrorStatus subTransformBy(const AcGeMatrix3d& m) override;
  Acad::ErrorStatus subGetGripPoints(AcGePoint3dArray& points) const override;
  Acad::ErrorStatus subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) override;

  AcGePoint3d base_;
  // No constructor here takes a direction, so a new object gets its own from setUnitDir or from
  // filing.
  AcGeVector3d direction_;
};

class AcDbXline : public EndlessLine {
 public:
  VEK_CLASS(AcDbXline)

 protected:
  bool HasStart() const override { return false; }
};

class AcDbRay : public EndlessLine {
 public:
  VEK_CLASS(AcDbRay)

 protected:
  bool HasStart() const override { return true; }
};

class AcDbPoint : public AcDbEntity {
 public:
  VEK_CLASS(AcDbPoint)
  AcDbPoint() = default;
  explicit AcDbPoint(const AcGePoint3d& position) : position_(position) {}
  const AcGePoint3d& position() const { return position_; }
  Acad::ErrorStatus setPosition(const AcGePoint3d& position);
  void FileFields(AcDbDwgFiler& filer) override;

 protected:
  bool DrawsDefinitions() const override { return false; }
  bool subWorldDraw(AcGiWorldDraw* draw) const override;
  Acad::ErrorStatus subTransformBy(const AcGeMatrix3d& m) override;
  Acad::ErrorStatus subGetGripPoints(AcGePoint3dArray& points) const override;
  Acad::ErrorStatus subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) override;

 private:
  AcGePoint3d position_;
};

// A filled area with the outline 0-1-3-2.
class AcDbSolid : public AcDbEntity {
 public:
  VEK_CLASS(AcDbSolid)
  AcDbSolid() = default;
  // Corners come in the stored order, not round the outline: a unit square is given as (0,0),
  // (1,0), (0,1), (1,1).
  AcDbSolid(const AcGePoint3d& p0, const AcGePoint3d& p1, const AcGePoint3d& p2, const AcGePoint3d& p3)
      : corners_{p0, p1, p2, p3} {}
  // A triangle repeats its third corner, so the outline's edge 3-2 has no length.
  AcDbSolid(const AcGePoint3d& p0, const AcGePoint3d& p1, const AcGePoint3d& p2) : corners_{p0, p1, p2, p2} {}
  Acad::ErrorStatus setPointAt(int index, const AcGePoint3d& point);
  void FileFields(AcDbDwgFiler& filer) override;

 protected:
  bool DrawsDefinitions() const override { return false; }
  bool subWorldDraw(AcGiWorldDraw* draw) const override;
  Acad::ErrorStatus subTransformBy(const AcGeMatrix3d& m) override;
  Acad::ErrorStatus subGetGripPoints(AcGePoint3dArray& points) const override;
  Acad::ErrorStatus subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) override;

 private:
  AcGePoint3d corners_[4];
  AcGeVector3d normal_{0, 0, 1};
};
