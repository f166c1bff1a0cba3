// VEK_ARROW: a path with a head at its last node and texts beside the segment at either.
#pragma once

#include "platform/kernel/entities/symbol/symbol.h"
#include "platform/kernel/geometry/polygon.h"

class TDbSymbArrow : public TDbSymbWithText {
 public:
  enum TArTextAlign { kAtLineEnd = 1, kMiddleOfLine, kFlushWithEnd, kAtArrow };
  enum { kArrow, kHalfArrow, kDot, kCross, kNone };  // arrow styles

  VEK_CLASS(TDbSymbArrow)
  VEK_EDIT_METHOD
  TDbSymbArrow();

  int m_nArrowStyle = kArrow;

  const ZYGePoly2D& GetPoly2D() const { return path_; }
  void GetPoly2D(ZYGePoly2D& path) const { path = path_; }
  void SetPoly2D(const ZYGePoly2D& path) { Store(path_, path); }
  const CString& GetText() const { return text1_; }
  void SetText(const wchar_t* text) { Store(text1_, text); }
  const CString& GetText2() const { return text2_; }
  void SetText2(const wchar_t* text) { Store(text2_, text); }
  void SetShowText2(int show) { Store(showText2_, show); }
  int GetTextAlign() const { return textAlign_; }
  void SetTextAlign(int alignment) { Store(textAlign_, alignment); }
  double GetArrowSize(LengthUnit unit) const { return FromPaper(arrowSize_, unit); }
  void SetArrowSize(double size, LengthUnit unit) { Store(arrowSize_, ToPaper(size, unit)); }
  // Gap below the line / text height.
  void SetText2BaseRatio(double ratio) { Store(text2Ratio_, ratio); }

  // Where the texts begin, end or have their middle, as the alignment says; WCS.
  void SetTextLocation(const TADSGePoint3d& point);
  void SetText2Location(const TADSGePoint3d& point);
  TADSGePoint3d GetDefaultTextLocation() const { return UsualPlace(0); }
  TADSGePoint3d GetDefaultText2Location() const { return UsualPlace(1); }

  int IsValid() const override { return !path_.IsEmpty(); }
  Acad::ErrorStatus ExplodeOrDraw(ZYGiExplodeDrawBase& target) const override;
  const wchar_t* GetDefaultLayer() const override;
  void CopyPropertiesFrom(const TEntityBase* source, int mask = 0x1ffff) override;
  void FileFields(AcDbDwgFiler& filer) override;
  std::unique_ptr<TDbText> PlaceText(int index) const override;

 protected:
  std::vector<CString*> TextFields() override { return {&text1_, &text2_}; }
  Acad::ErrorStatus subTransformBy(const AcGeMatrix3d& m) override;
  // Nodes, then both texts; one that is not drawn has its grip at the first node, where it moves nothing.
  Acad::ErrorStatus subGetGripPoints(AcGePoint3dArray& points) const override;
  Acad::ErrorStatus subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) override;
  Acad::ErrorStatus subGetStretchPoints(AcGePoint3dArray& points) const override;

 private:
  // Where the texts stand on the path. Directions WCS.
  struct Anchor {
    TADSGePoint3d point;
    double towardsTip;    // how the path runs there; an arc: the chord of the stretch beside the texts
    TADSGePoint3d aside;  // where that stretch lies farthest from the line through the point
    double reading;       // the direction towards the tip or its opposite
  };
  Anchor TextAnchor() const;
  TADSGePoint3d UsualPlace(int index) const;
  void DrawHead(ZYGiExplodeDrawBase& target) const;

  ZYGePoly2D path_;
  CString text1_, text2_;
  int showText2_ = 0, textAlign_ = kAtLineEnd;
  double arrowSize_, text2Ratio_;
  TextPlace places_[2];
};
