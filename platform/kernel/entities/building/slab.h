// Slabs: landings of stairs, floors. Points WCS.
#pragma once

#include "platform/kernel/entities/base/entity_base.h"
#include "platform/kernel/geometry/polygon.h"
#include "platform/kernel/services/scale.h"

class TDbSlab : public TDbEntity {
 public:
  VEK_CLASS(TDbSlab)
  const ZYGePoly2D& GetOutline() const { return outline_; }  // closed
  void SetOutline(const ZYGePoly2D& outline) { Store(outline_, outline); }

  const wchar_t* GetDefaultLayer() const override { return L"BALCONY"; }
  int GetDefaultLayerColour() const override { return 7; }
  int IsValid() const override { return outline_.Length() > 2; }
  Acad::ErrorStatus ExplodeOrDraw(ZYGiExplodeDrawBase& target) const override;
  void FileFields(AcDbDwgFiler& filer) override;

 protected:
  Acad::ErrorStatus subTransformBy(const AcGeMatrix3d& m) override;
  Acad::ErrorStatus subGetGripPoints(AcGePoint3dArray& points) const override;  // vertices
  Acad::ErrorStatus subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) override;

 private:
  ZYGePoly2D outline_{1};
};

// A hand rail: a double line along a path, or the closed outline of the rail between the flights of a stair.
class TDbHandRail : public TDbEntity {
 public:
  VEK_CLASS(TDbHandRail)
  void SetPath(const ZYGePoly2D& path, double width);
  int GetPolyTrace(ZYGePoly2D& trace) const;  // closed outline
  // Its two sides; of a closed rail the outline itself and its inner edge.
  int GetSidePoly2d(ZYGePoly2D& first, ZYGePoly2D& second) const;

  const wchar_t* GetDefaultLayer() const override { return L"STAIR"; }
  int GetDefaultLayerColour() const override { return 7; }
  int IsValid() const override { return !!path_; }  // it has a length
  Acad::ErrorStatus ExplodeOrDraw(ZYGiExplodeDrawBase& target) const override;
  void FileFields(AcDbDwgFiler& filer) override;

 protected:
  Acad::ErrorStatus subTransformBy(const AcGeMatrix3d& m) override;
  Acad::ErrorStatus subGetGripPoints(AcGePoint3dArray& points) const override;  // vertices
  Acad::ErrorStatus subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) override;

 private:
  ZYGePoly2D path_{0};
  double width_ = FromMillimetres(60);
};
