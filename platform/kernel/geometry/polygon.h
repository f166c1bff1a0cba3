// Paths of lines and arcs, open or closed, and upright rectangles. An angle belongs to the segment from its
// node to the next one: signed included angle, + counter-clockwise.
#pragma once

#include "platform/kernel/geometry/curve_segment.h"
#include "platform/kernel/geometry/point_list.h"

class AcDbEntity;
class TDbText;

class ZYGePoly2D : public TADSGePointList {
 public:
  explicit ZYGePoly2D(int closed = 0) : closed_(closed) {}
  explicit ZYGePoly2D(const TEntitySet& entity);  // polyline, LINE, ARC; CIRCLE: two half circles; else empty
  static ZYGePoly2D Of(const AcDbEntity& entity);  // the same of a free entity
  explicit ZYGePoly2D(const TDbText& text);        // its box, closed, from the lower left counter-clockwise

  void Reset();  // no nodes, open
  void Free() { Reset(); }
  void SetClosed(int closed) { closed_ = closed; }
  int IsClosed() const { return closed_; }
  void SetElevation(double z);
  bool operator!() const;  // fewer than two different nodes

  void AppendNode(const TADSGePoint3d& p, double angle = 0, int visible = 1);
  int AppendNode(TADSGePoint3d* p) override;
  void InsertNode(int index, const TADSGePoint3d& p, double angle = 0, int visible = 1);
  void InsertAt(int index, TADSGePoint3d* p) { InsertNode(index, *std::unique_ptr<TADSGePoint3d>(p)); }
  void Remove(int index) { RemoveNode(index); }
  void RemoveNode(int index);   // with its angle
  void RemoveBugle(int index);  // of an angle without a node; else nothing
  void SetBulge(int index, double angle);
  double GetBulge(int index) const;  // 0 where there is none
  // The segment's start with its angle; its end only when last is 1.
  void AppendSegment(const ZYGeCurveSegment& segment, int last);

  int TotalSegments() const;
  // Segment i, bounded. RTNORM, or RTERROR out of range. visible may be null.
  int Nth(int index, ZYGeCurveSegment& segment, int* visible = nullptr) const;

  void Reverse();   // angles go with their segments and change sign
  void Compress();  // drops repeated neighbours, also last = first of a closed path
  void TransformBy(const AcGeMatrix3d& m);

  double PathArea() const;  // > 0 CLOCKWISE, < 0 counter-clockwise; open paths close straight
  double GetLength() const;
  // From node 0 along the path to the path's nearest point.
  double PathDistance2d(const TADSGePoint3d& p) const;
  TADSGePoint3d GetPoint(double distance) const;  // the other way round; held to the ends
  // -(i + 1) inside edge i, k + 1 on vertex k, 0 off the path; within t.
  int HitTestOnCurve(const TADSGePoint3d& p, double t) const;
  int Has(const TADSGePoint3d& p) const;                         // inside the closed path, edge included
  int GetExtend(TADSGePoint3d& low, TADSGePoint3d& high) const;  // RTNORM; RTERROR without nodes

  // + right, - left; mitred, segment k stays segment k, arcs keep their centre.
  ZYGePoly2D Offset(double distance) const;
  ZYGePoly2D QuickOffset(double distance) const { return Offset(distance); }
  ZYGePoly2D MapToPolygon(int chords) const;  // arcs as that many chords each
  // Points for selections, as RT3DPOINTs: each node once; a fence repeats the first point of a closed path.
  TRBList Polygon(int chords) const;
  TRBList Fence(int chords) const;

 private:
  int closed_ = 0;
  std::vector<double> angles_;
  std::vector<int> visible_;
};

class ZYGeRectAngle {
 public:
  ZYGeRectAngle(const TADSGePoint3d& p1, const TADSGePoint3d& p2);  // any two opposite corners
  ZYGePoly2D AsPoly2D() const;             // closed: lower left, lower right, upper right, upper left
  bool Has(const TADSGePoint3d& p) const;  // edge included

 private:
  TADSGePoint3d low_, high_;
};
