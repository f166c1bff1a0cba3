// VEK_MULTILEADER: leaders from one or more points meet at a leader point, from which a line with a text
// above and one below runs along the layout axis.
#pragma once

#include "platform/kernel/entities/symbol/symbol.h"
#include "platform/kernel/geometry/point_list.h"

class TDbSymbMultiLeader : public TDbSymbWithText {
 public:
  enum TArrowStyle { kNone, kDot, kArrow, kCross, kShortSlash };

  VEK_CLASS(TDbSymbMultiLeader)
  VEK_EDIT_METHOD
  TDbSymbMultiLeader();

  TADSGePoint3d GetLeaderPoint() const { return leaderPoint_; }
  void SetLeaderPoint(const TADSGePoint3d& point) { Store(leaderPoint_, point); }
  // Signed length of the base line, negative to the left.
  double GetTextBaseLen(LengthUnit unit) const { return FromPaper(baseLength_, unit); }
  void SetTextBaseLen(double length, LengthUnit unit) { Store(baseLength_, ToPaper(length, unit)); }
  double GetDefaultTextBaseLen(LengthUnit unit) const;  // > 0: as wide as the texts
  TADSGePoint3d GetTextBasePoint() const { return GetLeaderPoint() + Along(GetTextBaseLen(kDrawn)); }

  // Where the leaders begin. flag 1: the first one sets the leader direction, 0: only when there is none yet.
  void GetLeaderVertexes(TADSGePointList& vertexes) const;
  void SetLeaderVertexes(const TADSGePointList& vertexes, int flag);
  TADSGePoint3d GetLeaderDirection() const { return direction_; }  // a point on the first leader

  const CString& GetText1() const { return text1_; }  // above the line
  void SetText1(const wchar_t* text) { Store(text1_, text); }
  const CString& GetText2() const { return text2_; }  // below it
  void SetText2(const wchar_t* text) { Store(text2_, text); }
  int GetText(int index, TDbText& text) const;  // a placed copy of text 0 or 1; 0 for other indices

  int GetArrow() const { return arrow_; }  // TArrowStyle
  void SetArrow(int style) { Store(arrow_, style); }
  double GetArrowSize(LengthUnit unit) const { return FromPaper(arrowSize_, unit); }
  void SetArrowSize(double size, LengthUnit unit) { Store(arrowSize_, ToPaper(size, unit)); }
  int GetTextAlign() const { return textAlign_; }  // 1 start, 2 centre, 3 end of the line
  void SetTextAlign(int alignment) { Store(textAlign_, alignment); }
  int IsLeaderParall() const { return parallel_; }
  void SetLeaderParalle(int parallel) { Store(parallel_, parallel); }
  void SetSideText(int side) { Store(sideText_, side); }  // texts behind the end of the line
  // Gap below the line / text height.
  void SetText2BaseRatio(double ratio) { Store(text2Ratio_, ratio); }

  bool FirstLeaderRises() const;  // from left to right, as the base line runs
  // Ends of the short slash at the first leader, WCS.
  TADSGePoint3d m_ptTick1, m_ptTick2;

  Acad::ErrorStatus ExplodeOrDraw(ZYGiExplodeDrawBase& target) const override;
  void CopyPropertiesFrom(const TEntityBase* source, int mask = 0x1ffff) override;
  void FileFields(AcDbDwgFiler& filer) override;
  std::unique_ptr<TDbText> PlaceText(int index) const override;
  std::vector<int> GetTextCodes(int index) const override;  // notes tell areas and the sizes of holes

 protected:
  std::vector<CString*> TextFields() override { return {&text1_, &text2_}; }
  Acad::ErrorStatus subTransformBy(const AcGeMatrix3d& m) override;
  // 0 leader point, 1 free end of the base line, 2 + i vertex i.
  Acad::ErrorStatus subGetGripPoints(AcGePoint3dArray& points) const override;
  Acad::ErrorStatus subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) override;
  Acad::ErrorStatus subGetStretchPoints(AcGePoint3dArray& points) const override;

 private:
  TADSGePoint3d FootOf(const TADSGePoint3d& vertex) const;  // where its leader meets the base line
  bool RisesFrom(const AcGePoint3d& vertex) const;
  TADSGePoint3d TurnedOver(const TADSGePoint3d& endOfSlash) const;  // to lean to the other side
  void DrawHead(ZYGiExplodeDrawBase& target, const TADSGePoint3d& vertex, const TADSGePoint3d& foot) const;

  AcGePoint3d leaderPoint_, direction_;
  bool hasDirection_ = false;
  std::vector<AcGePoint3d> vertexes_;
  double baseLength_ = 10.5, arrowSize_, text2Ratio_;
  CString text1_, text2_;
  int arrow_ = kArrow, textAlign_, parallel_ = 0, sideText_ = 0;
};
