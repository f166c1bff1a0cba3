// Symbols that stretch between two points and hold no text.
#pragma once

#include "platform/kernel/entities/base/entity_base.h"

class TwoPointSymbol : public TDbEntity {
 public:
  VEK_CLASS(TwoPointSymbol)
  TADSGePoint3d GetStartPoint() const { return start_; }
  void SetStartPoint(const TADSGePoint3d& point) { Store(start_, point); }
  TADSGePoint3d GetEndPoint() const { return end_; }
  void SetEndPoint(const TADSGePoint3d& point) { Store(end_, point); }

  const wchar_t* GetDefaultLayer() const override;
  void FileFields(AcDbDwgFiler& filer) override;

 protected:
  Acad::ErrorStatus subTransformBy(const AcGeMatrix3d& m) override;
  Acad::ErrorStatus subGetGripPoints(AcGePoint3dArray& points) const override;  // both ends
  Acad::ErrorStatus subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) override;
  Acad::ErrorStatus subGetStretchPoints(AcGePoint3dArray& points) const override;

 private:
  AcGePoint3d start_, end_;
};

// VEK_SYMMETRY: an axis of symmetry, a chain line with two strokes across near each end.
class TDbSymbSymmetry : public TwoPointSymbol {
 public:
  VEK_CLASS(TDbSymbSymmetry)
  Acad::ErrorStatus ExplodeOrDraw(ZYGiExplodeDrawBase& target) const override;
};
