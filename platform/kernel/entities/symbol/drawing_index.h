// VEK_DRAWINGINDEX: a number in a circle, alone or over the number of a drawing, with a name and a scale
// beside it. Axis labels are made of it too. Heights and the line width are ps.
#pragma once

#include "platform/kernel/entities/symbol/symbol.h"

class TDbSymbDrawingIndex : public TDbSymbWithText {
 public:
  VEK_CLASS(TDbSymbDrawingIndex)
  VEK_EDIT_METHOD
  TDbSymbDrawingIndex();

  TADSGePoint3d GetCenter() const { return centre_; }
  void SetCenter(const TADSGePoint3d& centre);                                  // name and scale move along
  double GetRadius(LengthUnit unit) const { return FromPaper(radius_, unit); }  // new: 7 ps
  void SetRadius(double radius, LengthUnit unit) { Store(radius_, ToPaper(radius, unit)); }
  double GetLineWidth() const { return lineWidth_; }
  void SetLineWidth(double width) { Store(lineWidth_, width); }

  const CString& GetIndexLabel() const { return indexLabel_; }
  void SetIndexLabel(const wchar_t* text) { Store(indexLabel_, text); }
  const CString& GetDrawingLabel() const { return drawingLabel_; }  // empty: the index label stands alone
  void SetDrawingLabel(const wchar_t* text) { Store(drawingLabel_, text); }
  // The label "1/A" of a sub axis: its halves stand on either side of a slanted stroke.
  void SetSubNumber(int sub) { Store(subNumber_, sub); }

  const CString& GetDrawingNameText() const { return nameText_; }
  void SetDrawingNameText(const wchar_t* text) { Store(nameText_, text); }
  const CString& GetScaleText() const { return scaleText_; }
  void SetScaleText(const wchar_t* text) { Store(scaleText_, text); }
  int IsDrawDrawingName() const { return drawName_; }
  void SetDrawDrawingName(int draw) { Store(drawName_, draw); }
  int IsDrawScale() const { return drawScale_; }
  void SetDrawScale(int draw) { Store(drawScale_, draw); }
  double GetDrawingNameTextHeight() const { return nameHeight_; }
  void SetDrawingNameTextHeight(double height) { Store(nameHeight_, height); }
  double GetScaleTextHeight() const { return scaleHeight_; }
  void SetScaleTextHeight(double height) { Store(scaleHeight_, height); }
  AcDbObjectId GetDrawingNameStyleId() const { return nameStyle_; }
  void SetDrawingNameStyleId(AcDbObjectId style) { Store(nameStyle_, style); }
  AcDbObjectId GetScaleStyleId() const { return scaleStyle_; }
  void SetScaleStyleId(AcDbObjectId style) { Store(scaleStyle_, style); }
  // 0 detail: name and scale right of the circle. 1 drawing name: the name on a line, the scale below it.
  unsigned char GetDrawingIndexStyle() const { return style_; }
  void SetDrawingIndexStyle(unsigned char style) { Store(style_, style); }
  unsigned char GetOutCircleTextAlignment() const { return outside_; }  // style 0: 0 centre, 1 bottom
  void SetOutCircleTextAlignment(unsigned char alignment) { Store(outside_, alignment); }
  // Style 1: 0 start, 1 centre, 2 end.
  unsigned char GetNumberDrawingTextAlignment() const { return onLine_; }
  void SetNumberDrawingTextAlignment(unsigned char alignment) { Store(onLine_, alignment); }

  // Lower left points of name and scale, WCS.
  TADSGePoint3d GetDrawingNameTextPt() const { return name_.Or(GetDefaultDrawingNameTextLocation()); }
  void SetDrawingNameTextPt(const TADSGePoint3d& point);
  TADSGePoint3d GetScaleTextPt() const { return scale_.Or(GetDefaultScaleTextLocation()); }
  void SetScaleTextPt(const TADSGePoint3d& point);
  TADSGePoint3d GetDefaultDrawingNameTextLocation() const;
  TADSGePoint3d GetDefaultScaleTextLocation() const;

  Acad::ErrorStatus ExplodeOrDraw(ZYGiExplodeDrawBase& target) const override;
  void CopyPropertiesFrom(const TEntityBase* source, int mask = 0x1ffff) override;
  void FileFields(AcDbDwgFiler& filer) override;
  // 0 index label, 1 drawing label, 2 name, 3 scale.
  std::unique_ptr<TDbText> PlaceText(int index) const override;
  bool IsMeasured(int index) const override { return index == 3; }

 protected:
  std::vector<CString*> TextFields() override {
    return {&indexLabel_, &drawingLabel_, &nameText_, &scaleText_};
  }
  Acad::ErrorStatus subTransformBy(const AcGeMatrix3d& m) override;
  // Centre, scale, name; at the centre too while they are not drawn.
  Acad::ErrorStatus subGetGripPoints(AcGePoint3dArray& points) const override;
  Acad::ErrorStatus subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) override;
  Acad::ErrorStatus subGetStretchPoints(AcGePoint3dArray& points) const override;

 private:
  bool HasName() const { return drawName_ && !nameText_.IsEmpty(); }
  bool HasScale() const { return drawScale_ && !scaleText_.IsEmpty(); }
  double NameWidth() const { return HasName() ? WidthOf(nameText_, nameHeight_, nameStyle_) : 0; }
  double ScaleWidth() const { return HasScale() ? WidthOf(scaleText_, scaleHeight_, scaleStyle_) : 0; }
  double NameLineLength() const;
  void TakeSubNumber(ZYGiExplodeDrawBase& target) const;

  AcGePoint3d centre_;
  double radius_ = 7, lineWidth_ = 0;
  CString indexLabel_, drawingLabel_, nameText_, scaleText_;
  int subNumber_ = 0, drawName_ = 0, drawScale_ = 0;
  double nameHeight_, scaleHeight_;
  AcDbObjectId nameStyle_, scaleStyle_;
  unsigned char style_ = 0, outside_ = 0, onLine_ = 1;
  TextPlace name_, scale_;
};
