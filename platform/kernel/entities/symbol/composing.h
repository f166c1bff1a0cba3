// VEK_COMPOSING: a leader with a paragraph for each layer of a construction, each on a base line of its own.
#pragma once

#include "platform/kernel/entities/symbol/symbol.h"

class TDbSymbComposing : public TDbSymbWithText {
 public:
  VEK_CLASS(TDbSymbComposing)
  VEK_EDIT_METHOD

  TADSGePoint3d GetStartPoint() const { return start_; }
  void SetStartPoint(const TADSGePoint3d& point) { Store(start_, point); }
  TADSGePoint3d GetTurnPoint() const { return turn_; }
  TADSGePoint3d GetEndPoint() const { return turn_; }
  void SetTurnPoint(const TADSGePoint3d& point) { Store(turn_, point); }
  // Signed length of the base lines, negative to the left.
  double GetTextBaseLen(LengthUnit unit) const { return FromPaper(baseLength_, unit); }
  void SetTextBaseLen(double length, LengthUnit unit) { Store(baseLength_, ToPaper(length, unit)); }

  const CString& GetText() const { return text_; }
  void SetText(const wchar_t* text) { Store(text_, text); }
  int IsSideText() const { return sideText_; }  // 1: behind the ends of the lines, 0: on them
  void SetSideText(int side) { Store(sideText_, side); }
  // Margin at each end of the text. With the second argument 1 it comes with the sign of the base length.
  double GetDist2Line(LengthUnit unit, int signedLength) const {
    return FromPaper(signedLength ? Sense() * margin_ : margin_, unit);
  }
  void SetDist2Line(double distance, LengthUnit unit) { Store(margin_, std::abs(ToPaper(distance, unit))); }
  double GetDistSymbol() const { return GetTextHeight(); }  // ps
  // Width that the text may take, with the sign of the base length. 0, or a width against that sign: as wide
  // as it needs; that width comes back then.
  double GetPageWidth(LengthUnit unit) const;
  void SetPageWidth(double width, LengthUnit unit) { Store(pageWidth_, ToPaper(width, unit)); }
  // Texts on the lines begin at their left; those behind the ends turn to the line. There is no other
  // alignment.
  void SetAlignBySymbol() {}
  // The usual margins, and texts on the lines as wide as the lines leave room.
  void FitTextToLines();

  // Of the dots at the start and at further points, ps. A note without further points shows none.
  double GetCirPointSize() const { return dotSize_; }
  void SetCirPointSize(double size) { Store(dotSize_, size); }
  void AddDotLoc(const AcGePoint3d& point);  // further dots on the leader
  void DelDotLoc(int index);
  void GetAllDots(AcGePoint3dArray& dots) const { dots = dots_; }
  int HasOtherPoint() const { return !dots_.empty(); }

  Acad::ErrorStatus ExplodeOrDraw(ZYGiExplodeDrawBase& target) const override;
  void FileFields(AcDbDwgFiler& filer) override;
  // One sub-text for each line of the stored text.
  int GetSubTextNum() const override { return Block()->GetSubTextNum(); }
  TSubText* GetSubText(int index) const override { return Block()->GetSubText(index); }
  CString GetStoredText(int index) const override { return Block()->GetStoredText(index); }
  std::vector<int> GetTextCodes(int index) const override { return Block()->GetTextCodes(index); }
  void SetSubText(int index, const wchar_t* text) override;
  bool IsRepeated(int) const override { return false; }
  void AddGlyphAreas(int index, int first, int length, TTextRange& range) const override;
  std::unique_ptr<TDbText> PlaceText(int) const override { return Block(); }

 protected:
  std::vector<CString*> TextFields() override { return {&text_}; }
  Acad::ErrorStatus subTransformBy(const AcGeMatrix3d& m) override;
  // 0 start, 1 turn point, 2 free end, then the dots.
  Acad::ErrorStatus subGetGripPoints(AcGePoint3dArray& points) const override;
  Acad::ErrorStatus subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) override;
  Acad::ErrorStatus subGetStretchPoints(AcGePoint3dArray& points) const override;

 private:
  double Sense() const { return baseLength_ < 0 ? -1 : 1; }
  double WrapWidth() const { return pageWidth_ * Sense() > 0 ? std::abs(pageWidth_) : 0; }  // ps
  bool IsTurnedUp() const;  // the turn point lies above the start: on the lowest line
  // The row of text that stands on the line at the turn point.
  int RowAtTurn(const std::vector<PlacedLine>& rows) const;
  std::unique_ptr<TDbMText> Block() const;  // all rows where they stand

  AcGePoint3d start_, turn_;
  double baseLength_ = 30, margin_ = 2, pageWidth_ = 0, dotSize_ = 0;
  CString text_;
  int sideText_ = 0;
  AcGePoint3dArray dots_;
};
