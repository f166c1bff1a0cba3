// VEK_INDEXPOINTER: a leader from a detail or a cut to a circle that tells the number of the detail and of
// its drawing.
#pragma once

#include "platform/kernel/entities/symbol/symbol.h"
#include "platform/kernel/geometry/polygon.h"

class TDbSymbIndexPointer : public TDbSymbWithText {
 public:
  enum TSymbIPTextAlign { kStart = 1, kCentre, kEnd };
  enum { kNoRange = 1, kCircleRange, kRectangleRange, kRoundedRange };  // point index styles

  VEK_CLASS(TDbSymbIndexPointer)
  VEK_EDIT_METHOD
  TDbSymbIndexPointer();

  unsigned char m_nSection = 0;  // 1: section index, 0: pointing index
  int IsIndexPointer() const { return !m_nSection; }
  void SetIndexPointer(int pointing) { Store(m_nSection, !pointing); }

  // Leader: start point - added point - turn point, WCS.
  TADSGePoint3d GetStartPoint() const { return start_; }
  void SetStartPoint(const TADSGePoint3d& point) { Store(start_, point); }
  TADSGePoint3d GetTurnPoint() const { return turn_; }
  void SetTurnPoint(const TADSGePoint3d& point) { Store(turn_, point); }
  int HasAddedPoint() const { return hasAdded_; }
  TADSGePoint3d GetAddedPoint() const { return added_; }
  void SetAddedPoint(const TADSGePoint3d& point);
  void ClearAddedPoint() { Store(hasAdded_, 0); }

  // Pointing index: diameter of the circle round the detail, du. Section index: length of the section lines
  // in ps, positive when the view is to the left of the leader's first segment.
  double GetSourceExtent() const { return extent_; }
  void GetSourceExtent(double& extent) const { extent = extent_; }
  void SetSourceExtent(double extent) { Store(extent_, extent); }

  // Signed length of the base line from the turn point, negative to the left. The circle lies beyond its end.
  double GetTextBaseLen(LengthUnit unit) const { return FromPaper(baseLength_, unit); }
  void SetTextBaseLen(double length, LengthUnit unit) { Store(baseLength_, ToPaper(length, unit)); }
  double GetDefaultTextBaseLen(LengthUnit unit) const { return FromPaper(3 * GetTextHeight(), unit); }
  TADSGePoint3d GetTextBasePoint() const { return GetTurnPoint() + Along(GetTextBaseLen(kDrawn)); }
  double GetRadius(LengthUnit unit) const { return FromPaper(kRadius, unit); }

  const CString& GetText1() const { return text1_; }  // above the line
  void SetText1(const wchar_t* text) { Store(text1_, text); }
  const CString& GetText2() const { return text2_; }  // below it
  void SetText2(const wchar_t* text) { Store(text2_, text); }
  const CString& GetIndexLabel() const { return indexLabel_; }  // in the circle, over the diameter
  void SetIndexLabel(const wchar_t* text) { Store(indexLabel_, text); }
  const CString& GetDrawingLabel() const { return drawingLabel_; }  // under it
  void SetDrawingLabel(const wchar_t* text) { Store(drawingLabel_, text); }
  // Style of texts 1 and 2; the labels have the style of the symbol.
  AcDbObjectId GetDimTextStyle() const { return noteStyle_; }
  void SetDimTextStyle(AcDbObjectId style) { Store(noteStyle_, style); }
  int GetTextAlign() const { return textAlign_; }  // TSymbIPTextAlign
  void SetTextAlign(int alignment) { Store(textAlign_, alignment); }
  // 1: texts 1 and 2 stand on a line behind the circle, 0: on the base line.
  int GetDimPos() const { return behindCircle_; }
  void SetDimPos(int behind) { Store(behindCircle_, behind); }
  double GetExtendLineLen() const { return extension_; }  // ps, of the line behind the circle
  void SetExtendLineLen(double length) { Store(extension_, length); }
  // The line on which texts 1 and 2 stand grows until they leave the circle free.
  void FitLineToTexts();
  bool IsSingleLineText(bool upper) const;        // false: it has line breaks
  double GetTextWidthUp(int) const { return 0; }  // page width of a text with breaks; 0: it never wraps
  double GetTextWidthDown(int) const { return 0; }

  // Outline round the detail of a pointing index.
  int GetPointIndexStyle() const { return rangeStyle_; }
  void SetPointIndexStyle(int style) { Store(rangeStyle_, style); }
  double GetCenterPointX() const { return centre_.x; }
  double GetCenterPointY() const { return centre_.y; }
  double GetCenterPointZ() const { return centre_.z; }
  void SetCenterPointX(double x) { Store(centre_.x, x); }
  void SetCenterPointY(double y) { Store(centre_.y, y); }
  void SetCenterPointZ(double z) { Store(centre_.z, z); }
  ZYGePoly2D Range() const;  // the outline itself, closed; empty when there is none
  // Sides of the rectangle, du, signed, along layout rotation + angle.
  double GetSourceExtentX() const { return sideX_; }
  void SetSourceExtentX(double side) { Store(sideX_, side); }
  double GetSourceExtentY() const { return sideY_; }
  void SetSourceExtentY(double side) { Store(sideY_, side); }
  double GetAngle() const { return angle_; }
  double GetChamferAngleRadius() const { return cornerRadius_; }  // du
  void SetChamferAngleRadius(double radius) { Store(cornerRadius_, radius); }
  const CString& GetFrameLineStyle() const { return lineType_; }  // name
  void SetFrameLineStyle(const wchar_t* name) { Store(lineType_, name); }
  AcDbObjectId GetFrameLineStyleId() const;
  double GetFrameLineWidth() const { return lineWidth_; }  // ps
  void SetFrameLineWidth(double width) { Store(lineWidth_, width); }

  // Section lines. The first one is always there and lies on the leader; SetCutLine stores the others and
  // drops a line equal to it.
  ZYGeLine GetFirstLine() const { return {GetStartPoint(), hasAdded_ ? GetAddedPoint() : GetTurnPoint()}; }
  void GetCutLineAll(TArray<ZYGeLine>& lines) const;
  void SetCutLine(const TArray<ZYGeLine>& lines);
  void ClearCutLine();
  ZYGeLine AsDrawn(const ZYGeLine& sectionLine) const;  // beside the leader

  // Width of a text in drawing units, and that of so many digits more; "" gives 0.
  static double CalcTextLen(const wchar_t* text, AcDbObjectId style, double height, int digits);

  Acad::ErrorStatus ExplodeOrDraw(ZYGiExplodeDrawBase& target) const override;
  void CopyPropertiesFrom(const TEntityBase* source, int mask = 0x1ffff) override;
  void FileFields(AcDbDwgFiler& filer) override;
  // 0 text 1, 1 text 2, 2 index label, 3 drawing label. Hits of a search count without the empty ones of the
  // first two.
  std::unique_ptr<TDbText> PlaceText(int index) const override;
  void SetSubText(int index, const wchar_t* text) override;  // the line grows with it
  TTextPosition FindSubText(const wchar_t* find, TTextPosition& start, TTextRange* range) const override;
  int TextOfHit(const TTextPosition& hit) const override;

 protected:
  void subSetDefaults(AcDbDatabase& database) override;
  std::vector<CString*> TextFields() override { return {&text1_, &text2_, &indexLabel_, &drawingLabel_}; }
  Acad::ErrorStatus subTransformBy(const AcGeMatrix3d& m) override;
  // 0 start, 1 turn point, 2 end of the base line, then the added point and a corner of the range, where
  // there are.
  Acad::ErrorStatus subGetGripPoints(AcGePoint3dArray& points) const override;
  Acad::ErrorStatus subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) override;
  Acad::ErrorStatus subGetStretchPoints(AcGePoint3dArray& points) const override;

 private:
  static constexpr double kRadius = 5;  // ps
  double Sense() const { return baseLength_ < 0 ? -1 : 1; }
  TADSGePoint3d CircleCentre() const { return GetTextBasePoint() + Along(Sense() * GetRadius(kDrawn)); }
  std::vector<int> CountedTexts() const;  // sub-texts without the empty ones of texts 1 and 2
  TADSGePoint3d RangeCorner() const;
  TADSGePoint3d LeaderStart() const;  // on the edge of the range
  void DrawRange(ZYGiExplodeDrawBase& target) const;
  void DrawSectionLines(ZYGiExplodeDrawBase& target) const;
  void KeepLinesOnLeader(const ZYGeLine& old);

  AcGePoint3d start_, turn_, added_, centre_;
  int hasAdded_ = 0, behindCircle_ = 0, textAlign_, rangeStyle_ = kCircleRange;
  double extent_ = 0, baseLength_ = 10.5, extension_ = 0;
  double sideX_ = 0, sideY_ = 0, angle_ = 0, cornerRadius_ = 0, lineWidth_ = 0;
  CString text1_, text2_, indexLabel_, drawingLabel_, lineType_;
  AcDbObjectId noteStyle_;
  std::vector<std::pair<AcGePoint3d, AcGePoint3d>> furtherLines_;
};
