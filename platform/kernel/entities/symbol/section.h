// VEK_SYMB_SECTION: where a plan is cut, which way the section looks, and its number.
#pragma once

#include "platform/kernel/entities/symbol/symbol.h"
#include "platform/kernel/geometry/polygon.h"

class TDbInSight;

class TDbSymbSection : public TDbSymbWithText {
 public:
  VEK_CLASS(TDbSymbSection)
  VEK_EDIT_METHOD
  TDbSymbSection();

  const ZYGePoly2D& GetPoly2D() const { return path_; }  // the cut; nodes may coincide while it is dragged
  void GetPoly2D(ZYGePoly2D& path) const { path = path_; }
  void SetPoly2D(const ZYGePoly2D& path) { Store(path_, path); }
  const CString& GetText() const { return number_; }
  void SetText(const wchar_t* number) { Store(number_, number); }
  int HasViewLine() const { return viewLine_; }  // without it the cut is a cross-section
  void SetViewLine(int on) { Store(viewLine_, on); }
  // WCS directions in which the section looks; until set, to the right of the cut. The second one is that of
  // the far end, and counts only for cuts whose segments are not square to each other.
  void SetViewDirection(double direction) { SetView(0, direction); }
  void SetViewDirection2(double direction) { SetView(1, direction); }
  void SetNonPerpendicularitySection(int on) { Store(skew_, on); }

  int IsCornerAddText() const { return cornerTexts_; }  // the number at inner nodes too
  void SetCornerAddText(int on) { Store(cornerTexts_, on); }
  unsigned char GetSymbSectionStyle() const { return style_; }  // 0 common, 1 international
  void SetSymbSectionStyle(unsigned char style) { Store(style_, style); }

  // Number of the drawing that shows the section.
  const CString& GetDrawingIndex() const { return drawing_; }
  void SetDrawingIndex(const wchar_t* text) { Store(drawing_, text); }
  AcDbObjectId GetIndexStyleId() const { return drawingStyle_; }
  void SetIndexStyleId(AcDbObjectId style) { Store(drawingStyle_, style); }
  double GetIndexHeight() const { return drawingHeight_; }  // ps
  void SetIndexHeight(double height) { Store(drawingHeight_, height); }
  int GetIsHasIndexS() const { return drawingAt_[0]; }  // shown at the start
  void SetIsHasIndexS(int on) { Store(drawingAt_[0], on); }
  int GetIsHasIndexE() const { return drawingAt_[1]; }  // shown at the far end
  void SetIsHasIndexE(int on) { Store(drawingAt_[1], on); }
  int GetDimDirection() const { return drawingAlong_; }  // it reads 0 along the cut, 1 along the view
  void SetDimDirection(int direction) { Store(drawingAlong_, direction); }

  // Middles of the texts, WCS. end: 0 start, 1 far end; corner k: inner node k + 1.
  void SetTextLocation(int end, const TADSGePoint3d& point) { Put(end != 0, point); }
  void SetIndexLocation(int end, const TADSGePoint3d& point) { Put(2 + Corners() + (end != 0), point); }
  void SetCornerTextLocation(int corner, const TADSGePoint3d& point);
  TADSGePoint3d GetDefaultTextLocation(int end) const;
  TADSGePoint3d GetDefaultIndexLocation(int end) const;
  TADSGePoint3d GetDefaultCornerTextLocation(int corner) const;

  int IsValid() const override;
  Acad::ErrorStatus ExplodeOrDraw(ZYGiExplodeDrawBase& target) const override;
  void CopyPropertiesFrom(const TEntityBase* source, int mask = 0x1ffff) override;
  void FileFields(AcDbDwgFiler& filer) override;
  // Numbers at start, far end and corners, then the drawing numbers of both ends, shown or not.
  std::unique_ptr<TDbText> PlaceText(int index) const override;

 protected:
  std::vector<CString*> TextFields() override;
  Acad::ErrorStatus subTransformBy(const AcGeMatrix3d& m) override;
  // Nodes of the path, then the places of all numbers, in the order of the sub-texts. One that is not drawn
  // or stands in a circle has its grip at its node, where it moves nothing.
  Acad::ErrorStatus subGetGripPoints(AcGePoint3dArray& points) const override;
  Acad::ErrorStatus subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) override;
  Acad::ErrorStatus subGetStretchPoints(AcGePoint3dArray& points) const override;

 private:
  int Corners() const { return cornerTexts_ ? std::max(path_.Length() - 2, 0) : 0; }
  TADSGePoint3d EndNode(int end) const;
  double CutDirection(int end) const;  // from that end into the path
  double ViewDirection(int end) const;
  // Heavy lines on the piece from a node to the next, never longer than that. most: ps
  double LengthBeside(int node, int next, double most) const;
  double CutLineLength(int end) const;
  TADSGePoint3d MiddleOfCutLine(int end) const;
  // Middle of a text that stands clear of a point, in the given direction from it.
  TADSGePoint3d Beside(const TADSGePoint3d& point, double direction, const TDbText& text) const;
  std::unique_ptr<TDbText> NumberAt(const TADSGePoint3d& middle) const;
  std::unique_ptr<TDbText> DrawingNumberAt(const TADSGePoint3d& middle, int end) const;
  void SetView(int end, double direction);
  void Put(int index, const TADSGePoint3d& point);
  std::vector<TextPlace*> Places();  // in the order of the sub-texts
  TADSGePoint3d UsualPlace(int index) const;
  TADSGePoint3d PlaceOf(int index) const;
  bool CanBeMoved(int index) const;
  int NodeOf(int index) const;
  std::unique_ptr<TDbInSight> InSightAt(int end) const;

  ZYGePoly2D path_;
  CString number_, drawing_;
  int viewLine_ = 1, skew_ = 0, cornerTexts_ = 0, drawingAlong_ = 0;
  int drawingAt_[2] = {0, 0};
  bool hasView_[2] = {false, false};
  double view_[2] = {0, 0};
  unsigned char style_ = 0;
  AcDbObjectId drawingStyle_;
  double drawingHeight_;
  TextPlace texts_[2], drawings_[2];
  std::vector<TextPlace> corners_;
};
