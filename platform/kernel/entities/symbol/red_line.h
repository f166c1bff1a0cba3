// VEK_AREAREDLINE: the outline of a building site, with coordinates of its own.
#pragma once

#include "platform/kernel/entities/base/entity_base.h"
#include "platform/kernel/geometry/polygon.h"

class TDbAreaRedLine : public TDbEntity {
 public:
  VEK_CLASS(TDbAreaRedLine)
  void SetRedLine(const ZYGePoly2D& outline) { Store(outline_, outline); }  // closed, WCS
  void GetRedLinePoints(TADSGePointList& points) const;
  // The site's origin and the direction of its x axis, WCS.
  void SetSiteAxes(const TADSGePoint3d& origin, double direction);
  // In place, between the world and the site.
  void CalcUcsPtByWcsPt(TADSGePoint3d& point) const;
  void CalcWcsPtByUcsPt(TADSGePoint3d& point) const;

  const wchar_t* GetDefaultLayer() const override { return L"RED_LINE"; }
  int GetDefaultLayerColour() const override { return 1; }
  int IsValid() const override { return outline_.Length() > 2; }
  Acad::ErrorStatus ExplodeOrDraw(ZYGiExplodeDrawBase& target) const override;
  void FileFields(AcDbDwgFiler& filer) override;

 protected:
  Acad::ErrorStatus subTransformBy(const AcGeMatrix3d& m) override;             // the axes go along
  Acad::ErrorStatus subGetGripPoints(AcGePoint3dArray& points) const override;  // vertices
  Acad::ErrorStatus subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) override;

 private:
  ZYGePoly2D outline_{1};
  AcGePoint3d origin_;
  double direction_ = 0;
};
