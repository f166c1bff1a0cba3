// One segment of a path: a line, an arc or a full circle, with a running direction. Angles in radians; sides
// and signs as in line.h. The bulge is the signed included angle: + counter-clockwise, 0 straight.
#pragma once

#include "platform/kernel/geometry/arc.h"
#include "platform/kernel/geometry/line.h"

class TRBList;
class ZYGePoly2D;

class ZYGeCurveSegment : public ZYGeLine {
 public:
  explicit ZYGeCurveSegment(int flag = 1) : ZYGeLine(flag) {}  // empty
  ZYGeCurveSegment(const TADSGePoint3d& start, const TADSGePoint3d& end, double angle, int flag = 1);
  // LINE, ARC (counter-clockwise), CIRCLE, first segment of a polyline; else empty.
  ZYGeCurveSegment(const TEntitySet& entity);
  ZYGeCurveSegment(const ZYGeLine& curve);  // an arc behind the reference stays one
  ZYGeCurveSegment(const ZYGeArc& arc);
  ZYGeCurveSegment(const ZYGeCircle& circle);  // counter-clockwise from angle 0

  void SetLine(const TADSGePoint3d& start, const TADSGePoint3d& end);
  void SetArc(const TADSGePoint3d& start, const TADSGePoint3d& end, double angle);
  void SetCircle(const TADSGePoint3d& centre, double radius);
  void SetPoints(const TADSGePoint3d& start, const TADSGePoint3d& end) override;
  void SetElevation(double z) override;

  int Is(int type) const;  // 0 line, 1 arc, 2 full circle
  bool IsLine() const { return Is(0); }
  bool IsArc() const { return Is(1); }
  bool IsCircle() const { return Is(2); }
  int IsValid() const;  // longer than the tolerance
  double GetBulge() const override { return angle_; }
  ZYGeArc GetArc() const;  // of a line: invalid
  ZYGeCircle GetCircle() const;
  ZYGeLine GetLine() const { return {start_, end_, flag_}; }  // of an arc: the chord

  double GetLength() const override;
  double Direction() const override { return Direction(start_); }
  double Direction(const TADSGePoint3d& p) const;  // running direction at p
  // Into the curve from its start (0) or its end (1).
  double IDirection(int end) const;
  AcGeVector3d Direction3d() const override;
  TADSGePoint3d MidPoint() const override;
  TADSGePoint3d closestPointTo(const TADSGePoint3d& p, const AcGeTol& tol = AcGeContext::gTol) const override;
  int OnWhichSide(const TADSGePoint3d& p) const override;
  int HitTest2d(const TADSGePoint3d& p) const override;

  // + right, - left; endless.
  double GetDist2Me(const TADSGePoint3d& p) const;
  // From the start (1) or back from the end (0). Lines: signed, beyond the ends too. Arcs: 0 to length on the
  // arc; off it negative, measured the other way round the circle.
  double PathDistance(const TADSGePoint3d& p, int fromStart) const;
  // Onto the endless line or full circle. RTERROR, foot untouched: a zero length or the centre of an arc.
  int ProjectToMe(const TADSGePoint3d& p, TADSGePoint3d& foot) const;
  // Point at a path distance from the start (1) or back from the end (0), beyond the ends too. RTNORM, or
  // RTERROR for a zero length.
  int Polar(double distance, TADSGePoint3d& p, int fromStart) const;

  // Copies in the same sense; an arc keeps centre and angle and becomes invalid when no radius is left.
  using ZYGeLine::Offset;
  ZYGeCurveSegment Offset(int side, double distance) const;  // |distance| to that side
  ZYGeCurveSegment Offset(double distance) const;            // + right, - left
  // 0, 1 or 2 points, in order of distance from the start of `other`; those not found stay as they were.
  // Parallel and overlapping curves give 0, a tangent 1; an end touched within the tolerance counts.
  using ZYGeLine::Intersection;
  int Intersection(const ZYGeCurveSegment& other, TADSGePoint3d& p1, TADSGePoint3d& p2) const;
  int Intersection(const ZYGeLine& other, TADSGePoint3d& p1, TADSGePoint3d& p2) const;
  void transformBy(const AcGeMatrix3d& m) override;

  TRBList AsFence(int chords) const;  // RT3DPOINTs; a line gives its two ends
  ZYGePoly2D AsPoly2D() const;
  // A new LINE, ARC or CIRCLE in the drawing, with the layer and properties of the other.
  TEntitySet MakeEntity(const TEntitySet& like) const;

 private:
  double angle_ = 0;
  TADSGePoint3d centre_;  // of an arc
};
using ZYGeDirectionCurve = ZYGeCurveSegment;
