// VEK_TDBINSIGHT: a circle that tells from where and in which directions a view is drawn, and where to find
// it. It looks in the WCS direction rotation + layout rotation.
#pragma once

#include "platform/kernel/entities/symbol/symbol.h"

class TDbInSight : public TDbSymbWithText {
 public:
  VEK_CLASS(TDbInSight)
  VEK_EDIT_METHOD
  TDbInSight();

  TADSGePoint3d m_ptPosition;  // centre
  // 0: up to four numbers, each with a triangle on its side. 1: one triangle, number over the number of the
  // drawing.
  uint16_t m_nMapNo = 0;

  double GetRadius() const { return radius_; }  // ps
  void SetRadius(double radius) { Store(radius_, radius); }
  double GetRotation() const { return rotation_; }
  void SetRotation(double angle) { Store(rotation_, angle); }
  // From the rotation to where its only view looks; 0: several views, or the number of a drawing.
  double TurnOfOnlyView() const;
  const CString& GetNumberText() const { return top_; }
  void SetNumberText(const wchar_t* text) { Store(top_, text); }
  const CString& GetNumberBottomText() const { return bottom_; }
  void SetNumberBottomText(const wchar_t* text) { Store(bottom_, text); }
  const CString& GetNumberLeftText() const { return left_; }
  void SetNumberLeftText(const wchar_t* text) { Store(left_, text); }
  const CString& GetNumberRightText() const { return right_; }
  void SetNumberRightText(const wchar_t* text) { Store(right_, text); }
  const CString& GetMapNoText() const { return mapNo_; }
  void SetMapNoText(const wchar_t* text) { Store(mapNo_, text); }

  Acad::ErrorStatus ExplodeOrDraw(ZYGiExplodeDrawBase& target) const override;
  const wchar_t* GetDefaultLayer() const override;
  void FileFields(AcDbDwgFiler& filer) override;
  // Style 0: top, bottom, left, right. Style 1: number, number of the drawing.
  std::unique_ptr<TDbText> PlaceText(int index) const override;

 protected:
  std::vector<CString*> TextFields() override;
  bool subWorldDraw(AcGiWorldDraw* draw) const override;
  Acad::ErrorStatus subTransformBy(const AcGeMatrix3d& m) override;
  Acad::ErrorStatus subGetGripPoints(AcGePoint3dArray& points) const override;  // centre, tip of the triangle
  Acad::ErrorStatus subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) override;
  Acad::ErrorStatus subGetStretchPoints(AcGePoint3dArray& points) const override;

 private:
  double Direction() const { return rotation_ + GetLayoutRotation(); }
  void DrawTriangle(ZYGiExplodeDrawBase& target, double direction) const;

  double radius_, rotation_ = 0;
  CString top_, bottom_, left_, right_, mapNo_;
};
