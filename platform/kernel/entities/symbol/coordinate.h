// VEK_COORD: the coordinates of a point, its number, or both, on a line that a leader joins to it.
#pragma once

#include "platform/kernel/entities/symbol/symbol.h"

class TDbSymbCoord : public TDbSymbWithText {
 public:
  enum { kCoordinates, kNumber, kBoth };  // show modes

  VEK_CLASS(TDbSymbCoord)
  TDbSymbCoord();

  int m_nArrowStyle;  // 0 none, 1 dot, 2 arrow, 3 cross

  TADSGePoint3d GetLocation() const { return location_; }  // the value stays when it moves
  void SetLocation(const TADSGePoint3d& location) { Store(location_, location); }
  // Metres. "X=" and "A=" show its Y, "Y=" and "B=" its X.
  TADSGePoint3d GetValue() const { return value_; }
  void SetValue(const TADSGePoint3d& value) { Store(value_, value); }
  unsigned char GetPrecNum() const { return decimals_; }
  void SetPrecNum(unsigned char decimals) { Store(decimals_, decimals); }
  int IsAB() const { return ab_; }  // labels A and B rather than X and Y
  void SetAB(int ab) { Store(ab_, ab); }
  int GetShowMode() const { return show_; }
  void SetShowMode(int mode) { Store(show_, mode); }
  const CString& GetTextNumber() const { return number_; }
  void SetTextNumber(const wchar_t* number) { Store(number_, number); }
  TADSGePoint3d GetTurnPoint() const { return turn_; }
  void SetTurnPoint(const TADSGePoint3d& point) { Store(turn_, point); }
  // 0, 3: the line runs to the right, else left.
  void SetQuadrant(unsigned char quadrant) { Store(quadrant_, quadrant); }
  // Where the number stands for a mark with this location and turn point: behind the line, or alone on it.
  TADSGePoint3d GetTextNumberPoint(const TADSGePoint3d& turn) const;
  void SetTextNumberPoint(const TADSGePoint3d& point);

  Acad::ErrorStatus ExplodeOrDraw(ZYGiExplodeDrawBase& target) const override;
  void FileFields(AcDbDwgFiler& filer) override;
  // The drawn ones of X, Y and number.
  int GetSubTextNum() const override { return 3; }
  CString GetStoredText(int index) const override;
  void SetSubText(int index, const wchar_t* text) override;  // only the number is a text of its own
  bool IsRepeated(int) const override { return false; }
  bool IsMeasured(int index) const override { return index < 2; }
  std::unique_ptr<TDbText> PlaceText(int index) const override;

  // Location and turn point: the texts lead away from the location afterwards.
  void AddHandGrips(std::vector<Grip>& grips) const override;

 protected:
  std::vector<CString*> TextFields() override { return {&number_}; }
  Acad::ErrorStatus subTransformBy(const AcGeMatrix3d& m) override;
  // Location, turn point, number; while it is not drawn, at the turn point too.
  Acad::ErrorStatus subGetGripPoints(AcGePoint3dArray& points) const override;
  Acad::ErrorStatus subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) override;
  Acad::ErrorStatus subGetStretchPoints(AcGePoint3dArray& points) const override;

 private:
  double Sense() const { return quadrant_ == 0 || quadrant_ == 3 ? 1 : -1; }
  double LineLength() const;  // du

  AcGePoint3d location_, turn_, value_;
  unsigned char decimals_, quadrant_ = 0;
  int ab_, show_ = kCoordinates;
  CString number_;
  TextPlace numberPlace_;
};
