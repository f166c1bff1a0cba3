// VEK_MODI: a review note, one or more clouds round what it speaks of and a text beside them.
#pragma once

#include "platform/kernel/entities/symbol/symbol.h"
#include "platform/kernel/geometry/polygon.h"

class TDbSymbModi : public TDbSymbWithText {
 public:
  VEK_CLASS(TDbSymbModi)
  VEK_EDIT_METHOD
  TDbSymbModi();

  // Outlines, each edge of which becomes an arc of the cloud: the main one, and frames that were added.
  void SetModiPoly(const ZYGePoly2D& outline) { Store(main_, outline); }
  void GetModiPoly(ZYGePoly2D& outline) const { outline = main_; }  // empty: none
  void AddPoly(const ZYGePoly2D& frame);
  void RemovePoly(int index);                          // of the added ones; none there: nothing
  void GetPolys(TDPtrList<ZYGePoly2D>& frames) const;  // without the main one
  double GetArcAngle() const { return arc_; }          // +0.5 bulges outwards on a counter-clockwise one
  void SetArcAngle(double angle) { Store(arc_, angle); }
  double GetEndWidth() const { return endWidth_; }  // ps, at the end of each arc
  void SetEndWidth(double width) { Store(endWidth_, width); }

  int GetCommentKind() const { return kind_; }  // 0 triangle, 1 text block, others a plain text
  void SetCommentKind(int kind) { Store(kind_, kind); }
  int GetModiKind() const { return checkKind_; }  // 1: cloud of a check
  void SetModiKind(int kind) { Store(checkKind_, kind); }
  void SetCheckBelongModule(const wchar_t* module) { Store(checkModule_, module); }

  const CString& GetEditionTitle() const { return editionTitle_; }
  void SetEditionTitle(const wchar_t* text) { Store(editionTitle_, text); }
  const CString& GetEditionText() const { return editionText_; }
  void SetEditionText(const wchar_t* text) { Store(editionText_, text); }
  int GetIsShowEdition() const { return showText_; }  // the text and its frame, not the clouds
  void SetIsShowEdition(int show) { Store(showText_, show); }
  TADSGePoint3d GetEditLocal() const { return textPlace_.Or(GetDefaultTextLocation()); }
  void SetEditLocal(const TADSGePoint3d& point);
  TADSGePoint3d GetDefaultTextLocation()
      const;  // beside the upper right of the main cloud, clear of its arcs
  double GetPageWidth(LengthUnit unit) const { return FromPaper(pageWidth_, unit); }
  void SetPageWidth(double width, LengthUnit unit) { Store(pageWidth_, ToPaper(width, unit)); }
  double GetLineSpace(LengthUnit unit) const { return FromPaper(lineSpace_, unit); }
  void SetLineSpace(double gap, LengthUnit unit) { Store(lineSpace_, ToPaper(gap, unit)); }
  int GetAlignment() const { return alignment_; }  // 10 left, 11 centre, 12 right, 13 both sides
  void SetAlignment(int alignment) { Store(alignment_, alignment); }
  int IsCommentOneLine() const { return oneLine_; }  // the fields of a text block in one line
  void SetCommentOneLine(int on) { Store(oneLine_, on); }

  bool HasFields() const;     // a text block shows something besides the edition text
  CString BlockText() const;  // of a text block: these fields, then the edition text
  const CString& GetTimeTitle() const { return fields_[kTime].title; }
  void SetTimeTitle(const wchar_t* text) { Store(fields_[kTime].title, text); }
  const CString& GetTimeText() const { return fields_[kTime].text; }
  void SetTimeText(const wchar_t* text) { Store(fields_[kTime].text, text); }
  int IsShowCTime() const { return fields_[kTime].shown; }
  void SetShowCTime(int show) { Store(fields_[kTime].shown, show); }
  const CString& GetNameTitle() const { return fields_[kName].title; }
  void SetNameTitle(const wchar_t* text) { Store(fields_[kName].title, text); }
  const CString& GetNameText() const { return fields_[kName].text; }
  void SetNameText(const wchar_t* text) { Store(fields_[kName].text, text); }
  int IsShowCName() const { return fields_[kName].shown; }
  void SetShowCName(int show) { Store(fields_[kName].shown, show); }
  const CString& GetTypeTitle() const { return fields_[kType].title; }
  void SetTypeTitle(const wchar_t* text) { Store(fields_[kType].title, text); }
  const CString& GetTypeText() const { return fields_[kType].text; }
  void SetTypeText(const wchar_t* text) { Store(fields_[kType].text, text); }
  int IsShowCType() const { return fields_[kType].shown; }
  void SetShowCType(int show) { Store(fields_[kType].shown, show); }
  const CString& GetDrawingNoTitle() const { return fields_[kDrawingNo].title; }
  void SetDrawingNoTitle(const wchar_t* text) { Store(fields_[kDrawingNo].title, text); }
  const CString& GetDrawingNoText() const { return fields_[kDrawingNo].text; }
  void SetDrawingNoText(const wchar_t* text) { Store(fields_[kDrawingNo].text, text); }
  int IsShowCDWGNo() const { return fields_[kDrawingNo].shown; }
  void SetShowCDWGNo(int show) { Store(fields_[kDrawingNo].shown, show); }
  const CString& GetSubTitle() const { return fields_[kSubject].title; }
  void SetSubTitle(const wchar_t* text) { Store(fields_[kSubject].title, text); }
  const CString& GetSubjectText() const { return fields_[kSubject].text; }
  void SetSubjectText(const wchar_t* text) { Store(fields_[kSubject].text, text); }
  int IsShowCSub() const { return fields_[kSubject].shown; }
  void SetShowCSub(int show) { Store(fields_[kSubject].shown, show); }
  const CString& GetStatusTitle() const { return fields_[kStatus].title; }
  const CString& GetStatusText() const { return fields_[kStatus].text; }
  int IsShowCStatus() const { return fields_[kStatus].shown; }

  Acad::ErrorStatus ExplodeOrDraw(ZYGiExplodeDrawBase& target) const override;
  const wchar_t* GetDefaultLayer() const override;
  void FileFields(AcDbDwgFiler& filer) override;
  std::unique_ptr<TDbText> PlaceText(int index) const override;  // 0: all of the text
  void AddGlyphAreas(int index, int first, int length, TTextRange& range) const override;

 protected:
  std::vector<CString*> TextFields() override { return {&editionText_}; }
  Acad::ErrorStatus subTransformBy(const AcGeMatrix3d& m) override;
  // Place of the text, then the nodes of all outlines.
  Acad::ErrorStatus subGetGripPoints(AcGePoint3dArray& points) const override;
  Acad::ErrorStatus subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) override;
  Acad::ErrorStatus subGetStretchPoints(AcGePoint3dArray& points) const override;

 private:
  enum { kTime, kName, kType, kDrawingNo, kSubject, kStatus, kFields };
  struct NoteField {
    CString title, text;
    int shown = 0;
  };
  void DrawCloud(ZYGiExplodeDrawBase& target, const ZYGePoly2D& outline) const;
  double TriangleReach() const;  // from its centre to a corner, so that the text stands inside

  ZYGePoly2D main_;
  std::vector<ZYGePoly2D> frames_;
  double arc_ = 0.5, endWidth_ = 0.5, pageWidth_ = 0, lineSpace_;
  int kind_ = 0, checkKind_ = 0, showText_ = 1, alignment_ = 10, oneLine_ = 0;
  CString checkModule_, editionTitle_, editionText_;
  TextPlace textPlace_;
  NoteField fields_[kFields];
};
