// Parts of the structure: beams, footings, holes in slabs, slabs of floors. Points WCS, lengths drawing
// units.
#pragma once

#include "platform/kernel/entities/building/strip.h"

// A beam or a strip footing along a straight axis.
class TDbStruBarBase : public StripEntity<TDbCurveEntity> {
 public:
  VEK_CLASS(TDbStruBarBase)
  TDbStruBarBase() : StripEntity(250) {}
  // Closed; edges p0-p1 and p3-p2 are the long ones, from start to end.
  int GetOutline(ZYGePoly2D& outline) const;

  const wchar_t* GetDefaultLayer() const override { return L"FOOTING"; }
  int GetDefaultLayerColour() const override { return 7; }
  DrawnPlace GetDrawnPlace() const override { return DrawnPlace::Below; }
  Acad::ErrorStatus ExplodeOrDraw(ZYGiExplodeDrawBase& target) const override;

  // As a curve it is its axis.
  Acad::ErrorStatus getStartPoint(AcGePoint3d& point) const override;
  Acad::ErrorStatus getEndPoint(AcGePoint3d& point) const override;
  Acad::ErrorStatus getClosestPointTo(const AcGePoint3d& given, AcGePoint3d& on,
                                      bool extend = false) const override;

 protected:
  virtual bool IsHidden() const { return false; }  // drawn dashed
};

class TDbStruBeam : public TDbStruBarBase {
 public:
  VEK_CLASS(TDbStruBeam)
  const wchar_t* GetDefaultLayer() const override { return L"BEAM"; }

 protected:
  bool IsHidden() const override { return true; }
};

// A footing below a column; in the same way a hole in a slab and the slab of a floor.
class TDbStruSelfBase : public TDbEntity {
 public:
  VEK_CLASS(TDbStruSelfBase)
  void SetOutline(const TADSGePoint3d& position, const ZYGePoly2D& outline);
  const TADSGePoint3d& GetPosition() const { return position_; }
  int GetOutline(ZYGePoly2D& outline) const { return outline = outline_, 1; }  // closed

  const wchar_t* GetDefaultLayer() const override { return L"FOOTING"; }
  int GetDefaultLayerColour() const override { return 7; }
  int IsValid() const override { return outline_.Length() > 2; }
  DrawnPlace GetDrawnPlace() const override { return DrawnPlace::Below; }
  Acad::ErrorStatus ExplodeOrDraw(ZYGiExplodeDrawBase& target) const override;
  void FileFields(AcDbDwgFiler& filer) override;

 protected:
  Acad::ErrorStatus subTransformBy(const AcGeMatrix3d& m) override;
  Acad::ErrorStatus subGetGripPoints(AcGePoint3dArray& points) const override;  // its position
  Acad::ErrorStatus subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) override;

  TADSGePoint3d position_;
  ZYGePoly2D outline_{1};
  int kind_ = 0;
};

class TDbStruHole : public TDbStruSelfBase {
 public:
  VEK_CLASS(TDbStruHole)
  void SetHoleType(int type) { Store(kind_, type); }
  int GetHoleType() const { return kind_; }  // 0: a hole as dimensions measure it
  const wchar_t* GetDefaultLayer() const override { return L"SLAB_HOLE"; }
  Acad::ErrorStatus ExplodeOrDraw(ZYGiExplodeDrawBase& target) const override;
};

class TDbStruFloorSlab : public TDbStruSelfBase {
 public:
  VEK_CLASS(TDbStruFloorSlab)
  TDbStruFloorSlab() { kind_ = 1; }
  void SetKind(int kind) { Store(kind_, kind); }
  int GetKind() const { return kind_; }  // 1: a slab as dimensions measure it
  const wchar_t* GetDefaultLayer() const override { return L"SLAB"; }
};
