// The numbers of the axes of one grid: an ordered list of axes, each with a number in a circle beyond one or
// both of its ends. Side 0 is the start of the axes, side 1 their end. Parallel axes run alike, radial ones
// outwards, arcs counter-clockwise; an axis given the other way round is turned. Points WCS.
#pragma once

#include "platform/kernel/entities/axis/axis_net.h"
#include "platform/kernel/entities/axis/axis_number.h"
#include "platform/kernel/entities/base/entity_base.h"

class TDbDimension2;
class TDbSymbDrawingIndex;
class XAxisDimSet;

class TDbAxisLabelSet : public TDbEntity {
 public:
  VEK_CLASS(TDbAxisLabelSet)
  VEK_EDIT_METHOD
  // What AddAxis and AddLabel take and GetHideSideFlagByIndex gives.
  enum AxisFlag { kSubNumber = 1, kNoLabelAtStart = 2, kNoLabelAtEnd = 4 };
  static int SidesWithLabel(int flags);  // as a mask: 1 side 0, 2 side 1

  // Axes.
  int GetAxisNum() const { return static_cast<int>(axes_.size()); }
  ZYGeCurveSegment GetAxis(int index) const;              // with both ends; empty out of range
  void SetAxis(int index, const ZYGeCurveSegment& axis);  // another line for it, which runs alike
  void SetFirstAxis(const ZYGeCurveSegment& axis);        // replaces axis 0
  void SetFirstSegment(const ZYGeCurveSegment& axis) { SetFirstAxis(axis); }
  void ReverseOrder();  // the last axis becomes the first
  void NegateParams();  // turns all others about their start to run like axis 0
  // Since its order was chosen its numbers have come to run the other way for the reader.
  bool IsTurnedRound() const { return m_wOrient & kTurnedRound; }
  // The flags belong to the curve as it is given. text null: the number that follows. In a set with a centre
  // the start moves on along the curve by the distance of axis 0 from the centre: callers put that length in
  // front.
  void AddAxis(const ZYGeCurveSegment& axis, int flags, const wchar_t* text, Renumbering renumber);
  // The axis through the point, as long as its neighbours.
  void AddLabel(const TADSGePoint3d& point, int flags, const wchar_t* text, Renumbering renumber);
  void RemoveLabel(int index, Renumbering renumber);  // with its axis
  void ConvertFrom(const XAxisDimSet& axes);
  int IsArcAxisNet() const { return Net().kind != AxisNet::Parallel; }
  int IsArcAxis() const { return Net().kind == AxisNet::Arcs; }
  TADSGePoint3d GetArcNetCenter() const;  // of radial lines; else the start of axis 0
  // Through the axis ends of that side, from the first axis to the last: a line or an arc.
  ZYGeCurveSegment GetOrthoCurve(int side) const;
  int OnWhichSide(const TADSGePoint3d& point) const;
  int NearestAxis(const TADSGePoint3d& point) const;
  int HitTestOnAxis(const TADSGePoint3d& point) const;  // index, or -1
  int PlaceOf(ZYGeCurveSegment axis) const;             // the index at which it would join the set
  // There are axes beyond that one, on the side of it where the other curve would join the set.
  bool GoesOn(int index, const ZYGeCurveSegment& towards) const;

  // Numbers.
  CString GetLabel(int index) const;
  CString GetText(int index) const { return GetLabel(index); }
  void SetLabel(int index, const wchar_t* text, Renumbering renumber);  // "": no number
  void SortAxisLabel(const wchar_t* first);
  int IsSortAuto() const { return sortAuto_; }
  void SetSortAuto(int on) { Store(sortAuto_, on != 0); }
  int IsChangePreNum() const { return changeFirst_; }
  void SetChangePreNum(int first) { Store(changeFirst_, first != 0); }

  // Parts of a grid. A set remembers where the numbers end that its own go on from; so it finds that set
  // again, also in a copy of the plan. Puts the set behind that one, and numbers it as its continuation. An
  // axis that both have shows its number there alone, which keeps its place here. Null: there is none before
  // it any more.
  void SetPrevLink(AcDbObjectId previous, Renumbering renumber = kAllZones);
  bool IsBehind(const TDbAxisLabelSet& other) const;
  bool GoesOnFrom(const TDbAxisLabelSet& other) const;  // is behind it, and has numbers that follow
  // The number in front of the first one; empty: the set begins by itself. Shared axes do not count.
  CString NumberBefore() const;
  bool IsShared(int index) const { return index >= 0 && index < GetAxisNum() && axes_[index].shared; }

  // Sides: the whole set, and each axis; a label shows when both allow it. Masks: 1 side 0, 2 side 1.
  int GetVisSides() const { return visibleSides_; }
  void SetVisSides(int mask) { Store(visibleSides_, mask & 3); }
  void HideSide(int side, int hide);
  int GetHideSide() const { return (~visibleSides_ & 3) << 2; }  // 4 side 0, 8 side 1 hidden
  int GetAxisVisSides(int index) const;                          // 0 out of range
  void SetAxisVisSides(int index, int mask);
  void HideAxisLabel(int index, int side, int hide);
  int GetHideSideFlagByIndex(int index) const;

  // Circles and leaders.
  TADSGePoint3d GetLabelCenter(int index, int side) const;
  double GetCirRadius(LengthUnit unit = kPaper) const { return FromPaper(radius_, unit); }
  void SetCirRadius(double radius, LengthUnit unit = kPaper) { Store(radius_, ToPaper(radius, unit)); }
  void SetDrawLeader(int draw) { Store(drawLeader_, draw != 0); }
  // The row of circles begins that far beyond the outermost axis end, or beyond the end of axis 0; the last
  // call counts.
  void SetLeaderLen(int side, double length, LengthUnit unit = kPaper);
  void SetLeaderLenOneByOne(int side, double length, LengthUnit unit = kPaper);
  double GetLeaderLen(int side, LengthUnit unit = kPaper) const {
    return FromPaper(rows_[side == 1].length, unit);
  }
  // Circles that would stand on each other step aside, all others stand on their axes. To be called after
  // every change. False: none has moved.
  bool SeparateLabels();
  int HitTestOnLabel(const TADSGePoint3d& point) const;   // among the visible ones
  int HitTestOnLabel0(const TADSGePoint3d& point) const;  // hidden ones too
  // Fills two dimensions: the bays, and the whole length one spacing further out. 0: one axis only, or no
  // room inside.
  int GetDimension(int side, TDbDimension2* bays, TDbDimension2* whole) const;

  void SetTextStyleId(AcDbObjectId style) { Store(textStyle_, style); }
  AcDbObjectId GetTextStyleId() const { return textStyle_; }
  void SetTextLayerId(AcDbObjectId layer) { Store(textLayer_, layer); }
  AcDbObjectId GetTextLayerId() const { return textLayer_; }

  int m_nEditing = 0;      // set while a command works on the labels
  uint16_t m_wOrient = 0;  // what the order of the axes was while they told it: see OrderOf
  enum Orientation {
    kGrowsClockwise = 0x10,  // -1
    kOrderKnown = 0x20,      // else 0 without kGrowsClockwise
    kTurnedRound = 0x40,     // see IsTurnedRound
  };

  const wchar_t* GetDefaultLayer() const override;
  int IsValid() const override;  // has an axis of its own
  Acad::ErrorStatus ExplodeOrDraw(ZYGiExplodeDrawBase& target) const override;
  int GetSubTextNum() const override { return GetAxisNum(); }
  TSubText* GetSubText(int index) const override;
  TSubText* GetSubTextAt(const TADSGePoint3d& point) const override;
  CString GetStoredText(int index) const override { return GetLabel(index); }
  void SetSubText(int index, const wchar_t* text) override { SetLabel(index, text, kKeepOthers); }
  void CopyPropertiesFrom(const TEntityBase* source, int mask = 0x1ffff) override;
  void FileFields(AcDbDwgFiler& filer) override;
  void ScaleLook(const AcGeMatrix3d& m) override;

  // The same circles: they take their whole row out or in.
  void AddHandGrips(std::vector<Grip>& grips) const override;
  // Behind them the axes: a parallel one goes aside with its line.
  AcArray<int> GripsFollowing(const AcDbEntity& dragged, const AcGePoint3d& grip) const override;

 protected:
  Acad::ErrorStatus subTransformBy(const AcGeMatrix3d& m) override;
  // Centres of the visible circles: side 0 of all axes, then side 1. Moving one, wherever to, means that
  // those in its way step aside.
  Acad::ErrorStatus subGetGripPoints(AcGePoint3dArray& points) const override;
  Acad::ErrorStatus subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) override;

 private:
  struct Axis {
    ZYGeCurveSegment curve;
    CString number;
    bool sub = false;
    int visible = 3;
    double aside[2] = {0, 0};  // radii, + to the left of the outward direction
    bool shared = false;       // its number stands in the set before this one
    bool Counts() const { return !shared && !number.IsEmpty(); }
  };
  // Where the numbers of a set end.
  struct LastNumber {
    ZYGeCurveSegment axis;  // the last one of its own
    CString number;
  };
  struct Row {
    double length = 24;      // ps
    bool fromFirst = false;  // counted from the end of axis 0
  };
  // The way from an axis end to its circle.
  struct LabelPlace {
    TADSGePoint3d end, bend, centre;
    AcGeVector3d outwards;
  };

  std::vector<ZYGeCurveSegment> Curves() const;
  bool RunsBack() const;  // to the left or down
  AxisNet Net() const { return NetOf(Curves()); }
  int OrderBefore() const { return m_wOrient & kGrowsClockwise ? -1 : m_wOrient & kOrderKnown ? 1 : 0; }
  LabelPlace PlaceLabel(const AxisNet& net, int index, int side, bool aside = true) const;
  double EndLevel(const AxisNet& net, int index, int side) const;
  double OutermostLevel(const AxisNet& net, int side) const;
  bool Shows(int index, int side) const { return axes_[index].visible & visibleSides_ & (1 << side); }
  std::vector<std::pair<int, int>> VisibleLabels() const;  // index, side; in the order of the grips
  bool SeparateRow(const AxisNet& net, int side);
  int NearestLabel(const TADSGePoint3d& point, bool hiddenToo) const;
  void MoveAside(ZYGeCurveSegment axis, const AcGeVector3d& offset);
  void Insert(ZYGeCurveSegment axis, int flags, const wchar_t* text, Renumbering renumber);
  CString NumberFor(int index, bool sub, const CString& before) const;  // before: as NumberBefore
  bool HasAsOwn(const ZYGeCurveSegment& line) const;
  LastNumber Last() const;
  bool IsFront(int index, const CString& before) const;  // no number comes before that place
  bool FollowsOn(const CString& before) const;
  std::vector<CString> Counted(int from, const CString& before, bool allZones) const;
  void Renumber(int from, const CString& before, bool allZones = false);
  void CountLeadingSubs();  // those before the first main number, which count down to it
  void KeepOrder(const AxisNet& net, int order);
  std::unique_ptr<TDbSymbDrawingIndex> Circle(int index, const TADSGePoint3d& centre) const;

  std::vector<Axis> axes_;
  LastNumber before_;           // of the set before this one
  std::vector<CString> freed_;  // numbers that left the front: new axes there take them, the last one first
  Row rows_[2];
  double radius_ = 4;  // ps
  int visibleSides_ = 3;
  bool drawLeader_ = true, sortAuto_ = true, changeFirst_ = false;
  AcDbObjectId textStyle_, textLayer_;
};
