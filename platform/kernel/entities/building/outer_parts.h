// What stands outside or on the edge of a building: balconies, aprons, steps, ramps, upright slabs. Points
// WCS, lengths drawing units.
#pragma once

#include "platform/kernel/entities/building/strip.h"

// A closed outline and edges beside it.
class TDbOutlinePart : public TDbEntity {
 public:
  // One isKindOf test against this class finds balconies, aprons and steps alike, which is how
  // IsPartOfBuilding recognises them.
  VEK_CLASS(TDbOutlinePart)
  void SetOutline(const ZYGePoly2D& outline, double width);

  // Balconies take this layer as it is; aprons and steps replace it.
  const wchar_t* GetDefaultLayer() const override { return L"BALCONY"; }
  int GetDefaultLayerColour() const override { return 7; }
  int IsValid() const override { return outline_.Length() > 2; }
  void FileFields(AcDbDwgFiler& filer) override;

 protected:
  ZYGePoly2D Inwards(double distance) const;  // below 0: outwards
  // The transform and the grips are handled here once for the shared outline, so a derived kind
  // only has to say how it is drawn.
  Acad::ErrorStatus subTransformBy(const AcGeMatrix3d& m) override;
  Acad::ErrorStatus subGetGripPoints(AcGePoint3dArray& points) const override;  // vertices
  Acad::ErrorStatus subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) override;

  ZYGePoly2D outline_{1};
  // What it measures depends on the kind: a balcony lays it inwards as its parapet, an apron
  // outwards as its strip.
  double width_ = FromMillimetres(300);
};

class TDbBalcony : public TDbOutlinePart {
 public:
  VEK_CLASS(TDbBalcony)
  const ZYGePoly2D& GetOutline() const { return outline_; }
  // The comma assigns first and then yields 1, so the result is 1 whatever Inwards gives.
  int GetPolyIn(ZYGePoly2D& inner) const { return inner = Inwards(width_), 1; }  // inner edge of its parapet
  Acad::ErrorStatus ExplodeOrDraw(ZYGiExplodeDrawBase& target) const override;
};

// The sloping strip round a building.
class TDbApron : public TDbOutlinePart {
 public:
  VEK_CLASS(TDbApron)
  int Get2DInPoly(ZYGePoly2D& inner) const { return inner = outline_, 1; }
  // The outline is the inner edge of the apron. With a width of 600, Inwards gets -600 and the
  // outer edge runs 600 outside it.
  int Get2DOutPoly(ZYGePoly2D& outer) const { return outer = Inwards(-width_), 1; }
  const wchar_t* GetDefaultLayer() const override { return L"APRON"; }
  Acad::ErrorStatus ExplodeOrDraw(ZYGiExplodeDrawBase& target) const override;
};

// Adds treads to the inherited outline and width, and therefore overrides FileFields, which
// balconies and aprons inherit unchanged.
class TDbStep : public TDbOutlinePart {
 public:
  VEK_CLASS(TDbStep)
  int GetOutline2d(ZYGePoly2D& outline) const { return outline = outline_, 1; }
  const wchar_t* GetDefaultLayer() const override { return L"STEP"; }
  void FileFields(AcDbDwgFiler& filer) override;
  Acad::ErrorStatus ExplodeOrDraw(ZYGiExplodeDrawBase& target) const override;

 private:
  int treads_ = 2;
};

// Common base of upright slabs and ramps, so that a single class check covers both.
class TDbStripPart : public StripEntity<TDbEntity> {
 public:
  VEK_CLASS(TDbStripPart)
  const wchar_t* GetDefaultLayer() const override { return L"BALCONY"; }
  int GetDefaultLayerColour() const override { return 7; }

 protected:
  TDbStripPart() : StripEntity(100) {}
};

class TDbVertSlab : public TDbStripPart {
 public:
  VEK_CLASS(TDbVertSlab)
  const TADSGePoint3d& GetStartPoint() const { return start_; }
  const TADSGePoint3d& GetEndPoint() const { return end_; }
  // The slab stands upright, so the width of its strip in plan is its thickness.
  double GetThickness() const { return width_; }
  Acad::ErrorStatus ExplodeOrDraw(ZYGiExplodeDrawBase& target) const override;
};

// A ramp, from its low to its high end; left and right as seen when climbing.
class TDbAscent : public TDbStripPart {
 public:
  VEK_CLASS(TDbAscent)
  TADSGePoint3d GetLowLeft2d() const { return Side(0).StartPoint(); }
  // Side 0 is the left and side 1 the right, looking from start to end. The strip has to run
  // uphill for these names to hold: swapping its ends exchanges low with high and left with right.
  TADSGePoint3d GetLowRight2d() const { return Side(1).StartPoint(); }
  TADSGePoint3d GetUpLeft2d() const { return Side(0).EndPoint(); }
  TADSGePoint3d GetUpRight2d() const { return Side(1).EndPoint(); }
  const wchar_t* GetDefaultLayer() const override { return L"STEP"; }
  Acad::ErrorStatus ExplodeOrDraw(ZYGiExplodeDrawBase& target) const override;
};
