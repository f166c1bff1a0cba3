// Walls and curtain walls. The data of a wall are its base line, with a width to either side and what its
// joints, openings and columns make of it. Lengths: drawing units; points WCS; side 0 = left, 1 = right of
// the base line.
#pragma once

#include "platform/kernel/entities/base/entity_base.h"
#include "platform/kernel/entities/building/wall_joints.h"
#include "platform/kernel/geometry/polygon.h"
#include "platform/kernel/services/scale.h"

class TOpeningData;

// An opening in a wall: where its middle and its jambs stand on the middle of the thickness.
struct WallGap {
  AcDbObjectId opening;
  TADSGePoint3d middle, start, end;
  bool isSquare = false;  // in a round wall: its jambs are square to the line between them, not to the wall
  // Points beside the line, between which it leaves that open.
  std::pair<TADSGePoint3d, TADSGePoint3d> Along(const ZYGeCurveSegment& line) const;
};

class TWallData : public ZYGeCurveSegment {
 public:
  TWallData() : ZYGeCurveSegment(0) {}         // endless until a caller sets the line flag
  explicit TWallData(const TEntitySet& wall);  // of a wall of the drawing; else empty
  // An arc must run counter-clockwise: a clockwise one is turned, left and right change places.
  void SetBaseLine(const ZYGeCurveSegment& base);
  bool WasClockwise() const { return wasClockwise_; }
  void SetWidths(double left, double right) { width_[0] = left, width_[1] = right; }
  WallShape Shape() const;

  // Faces as they are: cut or mitred at joints, without gaps at openings, running like the base line. All
  // curves come back bounded.
  int GetSideCurve(ZYGeCurveSegment& left, ZYGeCurveSegment& right) const;
  int GetStandardCurve(ZYGeCurveSegment& left, ZYGeCurveSegment& right) const;
  ZYGeCurveSegment GetStandardSideCurve(int side) const;
  // Outer edge of the insulation outside the face.
  ZYGeCurveSegment GetStandardSideCurve1(int side) const;
  bool IsInsulateOnSide(int side) const { return insulation_[side != 0] > 0; }
  double GetInsulateThick(int side) const { return insulation_[side != 0]; }
  ZYGeCurveSegment OffsetGeomCenter() const;  // along the middle of the thickness
  ZYGeCurveSegment GetLongBaseLine() const;   // as far as the face ends reach
  AcDbCurve* GetAcDbCurve(int which) const;   // 1 middle, 2 left, 3 right face; the caller deletes it
  // Closed, counter-clockwise, without insulation.
  int GetOutlinePoly1(double z, ZYGePoly2D& outline) const;
  double GetWidth(int which = 4) const;  // 4 whole, 2 left, 3 right of the base line
  int ProjectSide(const TADSGePoint3d& point) const { return OnWhichSide(point); }
  // Whether a point lies in its thickness.
  bool Holds(const TADSGePoint3d& point) const;
  double GetElevation() const { return StartPoint().z; }
  double GetHeight() const { return height_; }
  void SetHeight(double height) { height_ = height; }
  const CString& GetStyleText() const { return material_; }
  int GetUsageFlag() const { return usage_; }  // 0: counts in statistics
  int Has3D() const { return height_ > 0; }

  // The wall that continues that face round the joint. With one wall there both are the same; null: a free
  // end.
  AcDbObjectId GetLeftStart() const { return ends[0].joined[0]; }
  AcDbObjectId GetRightStart() const { return ends[0].joined[1]; }
  AcDbObjectId GetLeftEnd() const { return ends[1].joined[0]; }
  AcDbObjectId GetRightEnd() const { return ends[1].joined[1]; }
  // The column that holds that end of the base line.
  AcDbObjectId GetStartColumnId() const { return columns[0]; }
  AcDbObjectId GetEndColumnId() const { return columns[1]; }

  // On copies: the base line ends at x, where other walls cross it, as if this wall were divided there. A
  // face on whose side another wall stands stops at that wall's near face, else square at x. An end that
  // already lies at x keeps its joint.
  void MoveEnd(int end, const TADSGePoint3d& x, const std::vector<TWallData>& others);

  void transformBy(const AcGeMatrix3d& m) override;
  void FileFields(AcDbDwgFiler& filer);

  // What its surroundings make of the wall; kept up to date by building_links.cpp.
  WallEnd ends[2];
  AcDbObjectId columns[2];
  std::vector<AcDbObjectId> innerColumns;  // between the ends of the base line
  std::vector<AcDbObjectId> neighbours;    // all walls that it meets or crosses
  std::vector<WallGap> gaps;
  std::vector<FaceBranch> branches;

 private:
  void ExchangeSides();
  void Turn();

  double width_[2] = {FromMillimetres(120), FromMillimetres(120)}, insulation_[2] = {0, 0};
  double height_ = FromMillimetres(3000);
  CString material_ = L"砖墙";
  int usage_ = 0;
  bool wasClockwise_ = false;
};

// What stands on the floor: an outline and its height.
struct Footprint {
  ZYGePoly2D outline;
  double height = 0;
};

class TDbWall : public TDbCurveEntity {
 public:
  VEK_CLASS(TDbWall)
  const TWallData& GetWallData() const { return data_; }
  TWallData& EditWallData() { return assertWriteEnabled(), data_; }

  void GetOpeningIdList(AcDbObjectIdArray& openings) const;
  // Copies, along the wall; the list owns them.
  int GetOpenings(TDPtrList<TOpeningData>& openings) const;
  // Inserts both jambs of each opening, as their feet on the curve.
  void GetOpeningSidePoints(const ZYGeCurveSegment& curve, const TDPtrList<TOpeningData>& openings,
                            TPointList& points) const;
  // Openings off. What it shares with a column belongs to that, and what two walls share to one of them.
  // others: to which no links lead, and which have all that it shares with them.
  double GetVolume(const std::vector<Footprint>& others = {}) const;
  Footprint GetFootprint() const;  // walls that end in one point share it

  const wchar_t* GetDefaultLayer() const override { return L"WALL"; }
  int GetDefaultLayerColour() const override { return 7; }
  int IsValid() const override { return data_.IsValid() && data_.GetWidth() > 0; }
  Acad::ErrorStatus ExplodeOrDraw(ZYGiExplodeDrawBase& target) const override;
  void AddPickCurves(std::vector<DrawnPath>& curves) const override;  // the base line, broken at openings
  void FileFields(AcDbDwgFiler& filer) override;
  void Changed(ObjectChange change) override;
  DrawnPlace GetDrawnPlace() const override { return DrawnPlace::Below; }
  std::vector<AcDbObjectId> ErasedWith() const override;  // openings that stand in no other wall, too

  // As a curve it is its base line.
  Acad::ErrorStatus getStartPoint(AcGePoint3d& point) const override;
  Acad::ErrorStatus getEndPoint(AcGePoint3d& point) const override;
  Acad::ErrorStatus getClosestPointTo(const AcGePoint3d& given, AcGePoint3d& on,
                                      bool extend = false) const override;

 protected:
  Acad::ErrorStatus subTransformBy(const AcGeMatrix3d& m) override;
  Acad::ErrorStatus subGetGeomExtents(AcDbExtents& extents) const override;     // of the faces
  Acad::ErrorStatus subGetGripPoints(AcGePoint3dArray& points) const override;  // start, end, middle
  Acad::ErrorStatus subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) override;
  Acad::ErrorStatus subGetStretchPoints(AcGePoint3dArray& points) const override;
  virtual bool HasMiddleLine() const { return false; }

  TWallData data_;
};

class TDbCurtainWall : public TDbWall {
 public:
  VEK_CLASS(TDbCurtainWall)

 protected:
  bool HasMiddleLine() const override { return true; }
};
