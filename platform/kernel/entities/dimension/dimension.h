// The chain dimension: intervals along one dimension line, straight or an arc. Points WCS, lengths of
// intervals drawing units.
//
// Straight: u = the direction of the chain, n = u turned left. The measured points stand on the fix line,
// which runs along u through the fix point, else through the location; the dimension line lies to its left by
// the distance. Arc: counter-clockwise; the extension lines start at the dimension radius plus the distance,
// so a distance above 0 is an arc inside them. The centre follows from the first complete set of values and
// stays from then on: later locations and rotations only turn the chain about it.
#pragma once

#include "platform/kernel/entities/base/entity_base.h"
#include "platform/kernel/entities/dimension/dimension_chain.h"
#include "platform/kernel/entities/dimension/dimension_look.h"
#include "platform/kernel/geometry/polygon.h"

struct ChainOfNumbers;
struct NumberLine;
class DrawnNear;
class TOpeningData;

class TDbDimension2 : public TDbCurveEntity {
 public:
  VEK_CLASS(TDbDimension2)
  VEK_EDIT_METHOD
  TDbDimension2();

  // Moves the whole chain; the fix point and own extension starts are dropped. Get: start of the first
  // extension line.
  void SetLocation(const TADSGePoint3d& point);
  TADSGePoint3d GetLocation() const;
  void SetRotation(double angle);
  double GetRotation() const;  // [0, 2pi)
  void SetDist2DimLine(double distance, LengthUnit unit = kPaper);
  double GetDist2DimLine(LengthUnit unit = kPaper) const;
  double GetRealDist2DimLine() const { return GetDist2DimLine(kPaper); }
  // Extension starts onto the line or arc through the point; the dimension line stays.
  void SetFixLinePos(const TADSGePoint3d& point);
  void SetDimLinePos(const TADSGePoint3d& point);  // the reverse

  int IsValidSegment(double length) const;  // longer than the tolerance
  void AppendSegment(double length);
  // A negative length of segment 0 lays the chain backwards from its location; all getters then show it along
  // the rotation. The next added point makes that final.
  void SetSegment(int index, double length);
  double GetSegment(int index) const;
  double GetTotalSegValue() const;
  int IsReverse() const { return reversed_; }
  // Makes the foot of the point a point of the chain; 0 when it is one already, or so near to one that the
  // interval between them would read 0. Arcs: beyond the ends the nearer one grows; atStart names it: 1 the
  // start, 0 the end, however far round.
  int AddSegment(const TADSGePoint3d& point);
  int AddSegment(const TADSGePoint3d& point, bool atStart);
  // 0 when no point is there. A full circle stays one and then begins at its next point.
  int FindAndRemoveSegment(const TADSGePoint3d& point);
  void RemoveSegment(int index);  // the location stays
  void RemoveZeroSegment();
  void JoinShortIntervals();  // those that would read 0 become part of the ones beside them
  int GetSegmentNum() const { return chain_.Count(); }

  // A point counts as the chain's own where AddSegment would add none for it.
  int FindPoint(const TADSGePoint3d& point) const;  // its foot is a point of the chain
  int HitTestOnPoint(TADSGePoint3d& point) const;   // moves it onto the dimension line; index there or -1
  int HitTestOnDimSeg(const TADSGePoint3d& point) const;  // interval that holds the foot, or -1
  int HitTestOnText(const TADSGePoint3d& point) const;    // interval whose text lies there, or -1

  ZYGeCurveSegment GetDimCurve() const;
  ZYGeCurveSegment IntervalCurve(int index) const;  // the part of it that one interval takes
  ZYGePoly2D GetPolySegOnDimLine() const;           // the chain's points on the dimension line
  // Takes over the other's points. 0 when kind, direction or centre differ; nothing changes then. Centres may
  // lie kSameCentre apart, in millimetres: arcs are typed in whole ones.
  static constexpr double kSameCentre = 5;
  int MergeDim(const TDbDimension2* other);

  void SetAngular(int on);
  void SetDimArcLen(int on);
  void SetDimChord(int on);
  void SwitchDimChord() { SetDimChord(!chord_); }
  int IsAngular() const { return angular_ ? 1 : 0; }
  int IsDimArcLen() const { return arcLength_ ? 64 : 0; }
  int IsDimChord() const { return chord_ ? 32 : 0; }
  void SetDimRadius(double radius);  // of the dimension arc
  double GetDimRadius() const { return dimRadius_; }
  void SetObjRadius(double radius);  // of the measured arc: texts only
  double GetObjRadius() const { return objectRadius_; }
  double MeasuredRadius() const { return objectRadius_ > 0 ? objectRadius_ : StartRadius(); }

  void SetStyleId(AcDbObjectId style) { SetStyle(DimensionStyle::FromRecord(style)); }
  AcDbObjectId GetStyleId() const { return style_.id; }
  void SetStyle(const DimensionStyle& style);
  const DimensionStyle& GetStyle() const { return style_; }
  DimensionSizes GetLook() const { return LookOfDimStyle(style_, printScale_); }
  int IsBind() const { return 0; }
  int IsValid() const override;

  bool ShowsLengths() const { return !angular_ || arcLength_ || chord_; }  // else angles
  // Shown text; *measured becomes 0 when it is an own one.
  CString GetText(int index, int* measured = nullptr) const;
  CString GetMeasuredText(int index) const;             // whatever is shown
  void SetTextContent(int index, const wchar_t* text);  // "" shows nothing
  void ResetTextContent();
  // Centre of the text; *isDefault becomes 0 when it was moved by hand.
  TADSGePoint3d GetTextPos(int index, int* isDefault = nullptr) const;
  void SetTextPos(int index, const TADSGePoint3d& centre);
  void ResetTextPos();
  // Puts the texts where they can be read: each in its usual place, or in the nearest free one when it would
  // lie on another text or a line there. Those moved by hand stay. movesInRow 0: none moves along its row.
  void AdjustDim(int movesInRow);
  // Numbers of the other one, which nobody moved by hand, stand beside its chain over this dimension line, or
  // are met by anything that this one draws, or stand aside for it.
  enum class Obstacle { kLine, kAll, kInUsualPlace };
  bool IsInWayOf(const TDbDimension2& other, Obstacle kind) const;
  // Numbers that AdjustDim moved aside would find their usual places free now.
  bool CanNumbersGoBack() const;
  bool HasLinesOf(const TDbDimension2& other) const;  // they are drawn in the same places

  const wchar_t* GetDefaultLayer() const override;
  Acad::ErrorStatus ExplodeOrDraw(ZYGiExplodeDrawBase& target) const override;
  int GetSubTextNum() const override { return chain_.Count(); }
  TSubText* GetSubText(int index) const override;
  double GetSubTextRotation(int index) const override;
  void SetSubText(int index, const wchar_t* text) override;  // "" shows the measured value again
  bool IsMeasured(int index) const override { return !chain_.intervals[index].ownText; }
  void CopyPropertiesFrom(const TEntityBase* source, int mask = 0x1ffff) override;

  // The numbers, and on straight ones the measured points, where their extension lines start.
  void AddHandGrips(std::vector<Grip>& grips) const override;
  // Of a row: the measured points that stand before the jambs of a door or window.
  AcArray<int> GripsFollowing(const AcDbEntity& dragged, const AcGePoint3d& grip) const override;
  Acad::ErrorStatus getStartPoint(AcGePoint3d& point) const override;
  Acad::ErrorStatus getEndPoint(AcGePoint3d& point) const override;
  Acad::ErrorStatus getClosestPointTo(const AcGePoint3d& given, AcGePoint3d& on,
                                      bool extend = false) const override;
  // At one point inside the dimension line: two complete dimensions.
  Acad::ErrorStatus getSplitCurves(const AcGePoint3dArray& points, AcArray<void*>& pieces) const override;
  void FileFields(AcDbDwgFiler& filer) override;
  void ScaleLook(const AcGeMatrix3d& m) override;

 protected:
  Acad::ErrorStatus subTransformBy(const AcGeMatrix3d& m) override;
  // 0, 1: ends of the dimension line; 2 + j: start of extension line j.
  Acad::ErrorStatus subGetGripPoints(AcGePoint3dArray& points) const override;
  Acad::ErrorStatus subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) override;
  Acad::ErrorStatus subGetStretchPoints(AcGePoint3dArray& points) const override;
  void subSetDefaults(AcDbDatabase& database) override { style_.Join(database); }

 private:
  double Distance() const { return distance_ * printScale_; }  // du
  double Tolerance() const;                                    // in the unit of the chain
  double LeastInterval() const;                                // likewise; shorter ones would read 0
  double ToChain(double length) const;                         // du to the unit of the chain
  double ToLength(double chain) const;
  TADSGePoint3d Centre() const;  // of arcs
  void ReleaseCentre();
  void MakeDirectionFinal();
  TADSGePoint3d FixStart() const;  // first measured point on the fix line or arc
  double StartRadius() const { return dimRadius_ + Distance(); }
  TADSGePoint3d PointOnLine(double at) const;
  ZYGeCurveSegment LineBetween(double from, double to) const;
  TADSGePoint3d ExtensionPoint(int index) const;
  double PlaceOf(const TADSGePoint3d& point) const;   // of its foot, from the start; arcs: [0, 2pi)
  double RunningAngle(double at) const;               // direction of the dimension line
  int AddPoint(const TADSGePoint3d& point, int end);  // end: -1 the nearer, 0 end, 1 start
  void MoveStart(double along);
  int FirstPointGrip() const { return 2 * chain_.Count() + 3; }  // of the measured points, for the hand
  int PointBefore(const TADSGePoint3d& jamb, const TOpeningData& opening) const;  // -1: none measures it
  // Along the row its intervals change, across it its extension lines. A dimension line that is held goes
  // along where the way leads more across. False: a neighbour is in the way.
  bool MoveMeasuredPoints(const std::set<int>& points, const AcGeVector3d& offset, bool isLineHeld);
  void MoveExtensionStart(int index, double left);
  double MiddleOf(int index) const;
  double RunningAngleAtText(int index) const;
  double TextAngle(int index) const;
  NumberLine LineAtNumber(int index) const;
  ChainOfNumbers Numbers(const DimensionSizes& look) const;
  DrawnNear NearNumbers(const ChainOfNumbers& chain) const;  // empty
  DrawnNear AllAroundNumbers(const ChainOfNumbers& chain, const DimensionSizes& look) const;
  double DefaultAcross(int index) const;                // from the dimension line to the text's centre
  double WidthInMiddle(int index, double width) const;  // of a text, in the middle of its interval
  CentredText PlacedText(int index, const DimensionSizes& look) const;
  CString MeasuredText(int index, const DimensionSizes& look) const;
  CString ShownText(int index, const DimensionSizes& look) const;
  bool ShowsInterval(int index) const;
  void DrawLines(ZYGiExplodeDrawBase& target, const DimensionSizes& look) const;
  void DrawExtensionLine(ZYGiExplodeDrawBase& target, int index, const DimensionSizes& look) const;

  TADSGePoint3d location_, fixPoint_;
  bool fixed_ = false;  // there is a fix point
  double rotation_ = 0;
  double distance_ = 6;  // ps
  DimensionChain chain_;
  DimensionStyle style_;
  bool angular_ = false, arcLength_ = false, chord_ = false;
  double dimRadius_ = 0, objectRadius_ = 0;
  bool reversed_ = false, reversePending_ = false;  // pending: the location still is the chain's other end
  mutable TADSGePoint3d centre_;
  mutable bool centreKnown_ = false;
  // Grips as they were read last, and how far each has moved since: a second move of a grip replaces its
  // first.
  mutable AcGePoint3dArray readGrips_;
  mutable std::vector<double> gripMoves_;
};

// Puts texts where they can be read, as the option g_nDimAdjust says; 0: they stay.
void AdjustTexts(TDbDimension2& dimension);
// The same for those among entities of the drawing, when all that belongs to them stands.
void AdjustTexts(const std::vector<AcDbObjectId>& entities);

class AcDbDimension;
// The chain that a dimension of the host is, in no drawing and without an own text. null: radii, ordinates.
std::unique_ptr<TDbDimension2> AsChain(const AcDbDimension& dimension);
// Turns a dimension of the host into one of the package, in the same space and on the same layer; the old one
// is erased. Radial and diametric ones become TDbRadiusDim. 0, out empty: no such dimension.
int ConvertDim(const TEntitySet& in, TEntitySet& out);
