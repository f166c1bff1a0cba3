// VEK_ELEVATION: a height mark with one value, or one for each floor.
//
// The mark opens towards a quadrant: its foot K lies base length along +-u from the location, the triangle
// stands on K towards +-v, and the text line runs on along +-u.
#pragma once

#include "platform/kernel/entities/symbol/symbol.h"

class TDbConfig;

// A number that begins with the minus of documents and input methods (−, –, －), with a hyphen instead. Words
// stay as they are.
CString WithPlainMinus(const CString& height);

// The number of a height without what may stand round it: the code or sign for plus or minus, and brackets.
CString BareHeight(const CString& height);

class TDbSymbElevation : public TDbSymbWithText {
 public:
  enum { kFilledTriangle = 32 };  // bit of m_nStyle

  VEK_CLASS(TDbSymbElevation)
  VEK_EDIT_METHOD
  TDbSymbElevation();

  int m_nStyle = 0;

  // Rows from the lowest floor up, joined by "$", each "value" or "value&note". Values may hold more decimals
  // than shown.
  const CString& GetText() const { return text_; }
  void SetText(const wchar_t* text) { Store(text_, text); }
  CString GetText(int subText) const { return GetStoredText(subText); }
  const CString& GetLowText() const { return lowText_; }
  void SetLowText(const wchar_t* text) { Store(lowText_, text); }
  int IsPrec2() const { return twoDecimals_; }  // 1 two decimals, 0 three
  void SetPrec2(int two) { Store(twoDecimals_, two); }
  double GetElev1() const;  // the number of the first row, metres
  // What is shown of each row: integer part, fraction from its point on, note.
  void GetTexts(TWCStringList& integers, TWCStringList& fractions, TWCStringList& notes) const;

  int IsArchElev() const { return floors_; }  // 1 heights of floors, 0 of a site
  void SetArchElev(int floors) { Store(floors_, floors); }
  int IsDote() const { return dot_; }
  void SetDote(int on) { Store(dot_, on); }
  int IsHollowTriangle() const { return hollow_; }
  void SetHollowTriangle(int on) { Store(hollow_, on); }
  int IsCross() const { return cross_; }
  void SetCross(int on) { Store(cross_, on); }
  int IsStandard() const { return floorBrackets_; }  // brackets round the values from the second floor on
  void SetStandard(int on) { Store(floorBrackets_, on); }
  int IsParentheses() const { return noteBrackets_; }  // round notes, while the values have none
  void SetParentheses(int on) { Store(noteBrackets_, on); }
  int IsAtLineSide() const { return atLineEnd_; }  // texts end with their line
  void SetAtLineSide(int on) { Store(atLineEnd_, on); }
  int IsUpDownTextElev() const { return upDown_; }
  void SetUpDownTextElev(int on) { Store(upDown_, on); }
  int IsNewSitePlanElev() const { return upperRight_; }
  void SetNewSitePlanElev(int on) { Store(upperRight_, on); }
  int HasBaseLine() const { return baseLine_; }
  void SetBaseLine(int on) { Store(baseLine_, on); }
  int HasLeader() const { return leader_; }
  void SetLeader(int on) { Store(leader_, on); }

  double GetBaseLen(LengthUnit unit) const { return FromPaper(baseLength_, unit); }
  void SetBaseLen(double length, LengthUnit unit) { Store(baseLength_, ToPaper(length, unit)); }
  double GetLeaderLen(LengthUnit unit) const { return FromPaper(leaderLength_, unit); }
  void SetLeaderLen(double length, LengthUnit unit) { Store(leaderLength_, ToPaper(length, unit)); }
  double GetTextBaseLen(LengthUnit unit) const { return FromPaper(textLength_, unit); }
  void SetTextBaseLen(double length, LengthUnit unit) { Store(textLength_, ToPaper(length, unit)); }
  double GetDefaultTextBaseLen(LengthUnit unit) const;  // the widest text on it and a little more

  TADSGePoint3d GetLocation() const { return location_; }
  void SetLocation(const TADSGePoint3d& location);  // texts that were moved go with it
  void SetTextPoint(const TADSGePoint3d& point);
  void SetLowTextPt(const TADSGePoint3d& point);
  TADSGePoint3d GetDefaultTextLocation() const;   // foot of the lowest row, on the side where the rows begin
  TADSGePoint3d GetDefaultTextLocation2() const;  // of the low text
  // Seven points: 0 location, 1 end of the text line, 2 direction, 4 end of the base line, 6 end of the
  // leader; the others, and ends that the mark lacks, lie on its foot.
  void GetVertexes(TADSGePoint3d vertexes[7]) const;
  void GetVertexes(TArray<TADSGePoint3d>& vertexes) const;

  Acad::ErrorStatus ExplodeOrDraw(ZYGiExplodeDrawBase& target) const override;
  void FileFields(AcDbDwgFiler& filer) override;
  // Value and note of each row in turn, then the low text; as shown, without brackets and sign code.
  int GetSubTextNum() const override { return 2 * static_cast<int>(Rows().size()) + 1; }
  CString GetStoredText(int index) const override;
  void SetSubText(int index, const wchar_t* text) override;  // the text line grows with it
  bool IsRepeated(int) const override { return false; }
  bool IsMeasured(int index) const override;  // heights; values may be words, too
  std::unique_ptr<TDbText> PlaceText(int index) const override;

 protected:
  std::vector<CString*> TextFields() override { return {&text_, &lowText_}; }
  Acad::ErrorStatus subTransformBy(const AcGeMatrix3d& m) override;
  // 0 location, 1 direction, 2 text, then the ends of base line and leader, where there are.
  Acad::ErrorStatus subGetGripPoints(AcGePoint3dArray& points) const override;
  Acad::ErrorStatus subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) override;
  // 0, 2 location, 1, 4 free end of the base line, 3 end of the leader.
  Acad::ErrorStatus subGetStretchPoints(AcGePoint3dArray& points) const override;

 private:
  struct Row {
    CString value, note;                   // as stored
    CString integer, fraction, shownNote;  // as shown
  };
  std::vector<Row> Rows() const;
  CString ShownNumber(const CString& value) const;  // rounded; other texts as they are
  bool HasSymbol() const { return (m_nStyle & kFilledTriangle) || hollow_ || dot_ || cross_; }
  bool HasTextLine() const { return !HasSymbol(); }
  bool HasLowText() const { return !lowText_.IsEmpty() && HasTextLine() && !floors_ && upDown_; }
  bool IsFlushRight() const { return (atLineEnd_ != 0) == (along_ > 0); }
  const TDbConfig* Settings() const;
  double TriangleSize() const;  // du
  TADSGePoint3d Foot() const { return GetLocation() + Along(baseLine_ ? along_ * GetBaseLen(kDrawn) : 0); }
  TADSGePoint3d TextLineStart() const;
  double ValueWidth() const;  // of the widest value, and of the widest note with its gap
  double NoteWidth() const;
  TADSGePoint3d RowsStart() const;  // lower left corner of the lowest row
  void DrawSymbol(ZYGiExplodeDrawBase& target) const;

  AcGePoint3d location_;
  int along_ = 1, up_ = 1;  // the quadrant: +1 or -1
  CString text_, lowText_;
  int twoDecimals_, floors_ = 1, dot_ = 0, hollow_ = 0, cross_ = 0, floorBrackets_ = 0, noteBrackets_ = 1,
                    atLineEnd_ = 1, upDown_ = 0, upperRight_ = 0, baseLine_ = 0, leader_ = 0;
  double baseLength_ = 7, leaderLength_ = 7, textLength_;
  TextPlace textPlace_, lowTextPlace_;
};
