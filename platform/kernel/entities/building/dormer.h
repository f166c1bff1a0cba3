// Dormers: windows that stand upright in a roof. Lengths: drawing units; points WCS; angles radians.
#pragma once

#include "platform/kernel/entities/base/entity_base.h"
#include "platform/kernel/services/scale.h"

struct CentredText;

class TDormerPar {
 public:
  TADSGePoint3d insertion;  // middle of the window, on its outer side
  double rotation = 0;      // along the window; the roof rises to the left
  double windowWidth = FromMillimetres(1200), windowHeight = FromMillimetres(1200);

  double GetWindowWidth() const { return windowWidth; }
  double GetWindowHeight() const { return windowHeight; }
  // The point that lies that far along the window from its middle and that far back into the roof.
  TADSGePoint3d At(double along, double back) const;
};

class TDbDormer : public TDbEntity {
 public:
  VEK_CLASS(TDbDormer)
  const TDormerPar& GetDormerPar() const { return par_; }
  TDormerPar& EditDormerPar() { return assertWriteEnabled(), par_; }
  const CString& GetNumber() const { return number_; }

  const wchar_t* GetDefaultLayer() const override { return L"WINDOW"; }
  int GetDefaultLayerColour() const override { return 7; }
  int IsValid() const override;
  Acad::ErrorStatus ExplodeOrDraw(ZYGiExplodeDrawBase& target) const override;
  int GetSubTextNum() const override { return 1; }
  TSubText* GetSubText(int index) const override;
  double GetSubTextRotation(int index) const override;
  void SetSubText(int index, const wchar_t* text) override;
  void FileFields(AcDbDwgFiler& filer) override;

 protected:
  Acad::ErrorStatus subTransformBy(const AcGeMatrix3d& m) override;
  // Both ends of the window, insertion point.
  Acad::ErrorStatus subGetGripPoints(AcGePoint3dArray& points) const override;
  Acad::ErrorStatus subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) override;

 private:
  CentredText Number() const;

  TDormerPar par_;
  CString number_;
  AcDbObjectId textStyle_;
};
