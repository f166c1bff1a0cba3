// VEK_DRAWINGNAME: the title under a view, with its scale. Heights ps.
#pragma once

#include "platform/kernel/entities/symbol/symbol.h"
#include "platform/kernel/geometry/polygon.h"

// Keeps the texts, styles and paper heights of a view's title together with the one point it hangs
// on. Setters go through Store; places of name and scale are not kept but worked out from the
// position and the name's width whenever they are asked for. Text indices run 0 name, 1 scale, and
// PlaceText, IsMeasured and TextFields have to agree on that order.
class TDbDrawingName : public TDbSymbWithText {
 public:
  VEK_CLASS(TDbDrawingName)
  VEK_EDIT_METHOD
  TDbDrawingName();

  const CString& GetNameText() const { return name_; }
  void SetNameText(const wchar_t* text) { Store(name_, text); }
  const CString& GetScaleText() const { return scale_; }
  void SetScaleText(const wchar_t* text) { Store(scale_, text); }
  AcDbObjectId GetNameStyleId() const { return nameStyle_; }
  void SetNameStyleId(AcDbObjectId style) { Store(nameStyle_, style); }
  AcDbObjectId GetScaleStyleId() const { return scaleStyle_; }
  void SetScaleStyleId(AcDbObjectId style) { Store(scaleStyle_, style); }
  double GetNameHeight() const { return nameHeight_; }
  void SetNameHeight(double height) { Store(nameHeight_, height); }
  double GetScaleHeight() const { return scaleHeight_; }
  void SetScaleHeight(double height) { Store(scaleHeight_, height); }
  int IsShowScale() const { return showScale_; }
  void SetShowScale(int show) { Store(showScale_, show); }
  // 0 traditional: a thin line under the heavy one, 1 standard.
  short GetLayoutStyle() const { return layout_; }
  void SetLayoutStyle(short layout) { Store(layout_, layout); }
  TADSGePoint3d GetPosition() const { return position_; }  // under the middle of the name
  void SetPosition(const TADSGePoint3d& position) { Store(position_, position); }
  // Depends on the width of the name, so a new text, height or style shifts it while the position
  // stays.
  TADSGePoint3d GetNameLocation() const;  // lower left points
  TADSGePoint3d GetScaleLocation() const;
  // The part of the drawing that the name belongs to; not drawn.
  void SetRegionPoly(const AcGePoint3dArray& points) { Store(region_, points); }
  int GetRegionPoly(ZYGePoly2D& region) const;  // not 0: there is one

  Acad::ErrorStatus ExplodeOrDraw(ZYGiExplodeDrawBase& target) const override;
  // The mask goes to the base class only; styles and heights are copied whatever it says.
  void CopyPropertiesFrom(const TEntityBase* source, int mask = 0x1ffff) override;
  void FileFields(AcDbDwgFiler& filer) override;
  std::unique_ptr<TDbText> PlaceText(int index) const override;  // 0 name, 1 scale
  bool IsMeasured(int index) const override { return index == 1; }

 protected:
  // Pointers into this object, valid no longer than it lives.
  std::vector<CString*> TextFields() override { return {&name_, &scale_}; }
  Acad::ErrorStatus subTransformBy(const AcGeMatrix3d& m) override;
  Acad::ErrorStatus subGetGripPoints(AcGePoint3dArray& points) const override;
  Acad::ErrorStatus subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) override;
  Acad::ErrorStatus subGetStretchPoints(AcGePoint3dArray& points) const override;

 private:
  AcGePoint3d position_;
  CString name_, scale_;
  AcDbObjectId nameStyle_, scaleStyle_;
  // No initial value here: the constructor has to set both.
  double nameHeight_, scaleHeight_;
  int showScale_ = 1;
  short layout_ = 0;
  // Points in drawing coordinates, transformed along with the title; empty means that no region
  // was given.
  AcGePoint3dArray region_;
};
