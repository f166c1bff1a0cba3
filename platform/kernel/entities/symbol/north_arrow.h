// VEK_NORTHTHUMB: the north arrow. Its rotation is the WCS direction of the tip; the layout rotation does not
// count.
#pragma once

#include "platform/kernel/entities/symbol/symbol.h"

class TDbSymbNorthThumb : public TDbSymbWithText {
 public:
  VEK_CLASS(TDbSymbNorthThumb)
  TADSGePoint3d GetCenter() const { return centre_; }
  void SetCenter(const TADSGePoint3d& centre);  // the text moves along
  double GetRotation() const { return rotation_; }
  void SetRotation(double direction) { Store(rotation_, direction); }
  double GetRadius(LengthUnit unit) const { return FromPaper(12, unit); }
  TADSGePoint3d GetNorthPoint() const;            // the tip
  void SetTextPoint(const TADSGePoint3d& point);  // middle of the text
  TADSGePoint3d GetDefaultTextLocation() const;

  Acad::ErrorStatus ExplodeOrDraw(ZYGiExplodeDrawBase& target) const override;
  void FileFields(AcDbDwgFiler& filer) override;
  bool FilterGroup(int group, CString& value) const override;  // 50: rotation, radians
  bool SetFilterGroup(int group, const CString& value) override;
  std::unique_ptr<TDbText> PlaceText(int index) const override;

 protected:
  std::vector<CString*> TextFields() override { return {&text_}; }
  Acad::ErrorStatus subTransformBy(const AcGeMatrix3d& m) override;
  Acad::ErrorStatus subGetGripPoints(AcGePoint3dArray& points) const override;  // centre, tip, text
  Acad::ErrorStatus subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) override;
  Acad::ErrorStatus subGetStretchPoints(AcGePoint3dArray& points) const override;

 private:
  AcGePoint3d centre_;
  double rotation_ = 1.5707963267948966;  // up
  CString text_ = L"北";
  TextPlace textPlace_;
};
