// The dimension of a radius or a diameter. Points WCS.
#pragma once

#include "platform/kernel/entities/base/entity_base.h"
#include "platform/kernel/entities/dimension/dimension_look.h"

class TDbText;

class TDbRadiusDim : public TDbEntity {
 public:
  VEK_CLASS(TDbRadiusDim)

  void SetDimCenter(const TADSGePoint3d& centre);
  const TADSGePoint3d& GetDimCenter() const { return centre_; }
  void SetDimEndPoint(const TADSGePoint3d& point);  // on the circle
  const TADSGePoint3d& GetDimEndPoint() const { return end_; }
  // Above 0: from the end point towards the centre; below 0: outwards. The line of a diameter always crosses
  // the circle; a negative length makes it longer beyond.
  void SetDimLen(double length, LengthUnit unit = kPaper);
  double GetDimLen(LengthUnit unit = kPaper) const { return FromPaper(length_, unit); }
  void SetDiameter(int on) { Store(diameter_, on != 0); }
  int IsDiameter() const { return diameter_; }
  void SetText(const wchar_t* text);  // null: the measured value
  CString GetText() const { return ShownText(Look()); }
  void GetDimText(TDbText& text) const;  // its string, style and height, for measuring
  double WidthOverText() const;          // of the circle, at the upper edge of a text in its middle; du
  // Centres of the text.
  TADSGePoint3d GetDefaultTextPos() const { return DefaultTextPos(Look()); }
  TADSGePoint3d GetTextPos() const { return TextPos(Look()); }
  void SetTextPos(const TADSGePoint3d& centre);  // onto the default place: back to it for good
  void SetStyleId(AcDbObjectId style) { SetStyle(DimensionStyle::FromRecord(style)); }
  void SetStyle(const DimensionStyle& style) { Store(style_, style); }
  AcDbObjectId GetStyleId() const { return style_.id; }

  const wchar_t* GetDefaultLayer() const override;
  int IsValid() const override;
  Acad::ErrorStatus ExplodeOrDraw(ZYGiExplodeDrawBase& target) const override;
  int GetSubTextNum() const override { return 1; }
  TSubText* GetSubText(int index) const override;
  double GetSubTextRotation(int index) const override;
  void SetSubText(int index, const wchar_t* text) override;
  bool IsMeasured(int) const override { return !ownText_; }
  void CopyPropertiesFrom(const TEntityBase* source, int mask = 0x1ffff) override;
  void FileFields(AcDbDwgFiler& filer) override;
  void ScaleLook(const AcGeMatrix3d& m) override;

 protected:
  Acad::ErrorStatus subTransformBy(const AcGeMatrix3d& m) override;
  // 0 the end point, which slides on the circle, 1 the free end, 2 the text.
  Acad::ErrorStatus subGetGripPoints(AcGePoint3dArray& points) const override;
  Acad::ErrorStatus subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) override;
  void subSetDefaults(AcDbDatabase& database) override { style_.Join(database); }

 private:
  DimensionSizes Look() const { return LookOfDimStyle(style_, printScale_); }
  CString ShownText(const DimensionSizes& look) const;
  TADSGePoint3d DefaultTextPos(const DimensionSizes& look) const;
  TADSGePoint3d TextPos(const DimensionSizes& look) const;
  AcGeVector3d Outwards() const;
  TADSGePoint3d FreeEnd() const;
  double ClearOfArc(double out, double radius, const DimensionSizes& look) const;
  CentredText PlacedText(const DimensionSizes& look) const;

  TADSGePoint3d centre_, end_;
  double length_ = 12;  // ps
  bool diameter_ = false, ownText_ = false, textMoved_ = false;
  CString text_;
  AcGeVector3d textOffset_;  // from the default place
  DimensionStyle style_;
};
