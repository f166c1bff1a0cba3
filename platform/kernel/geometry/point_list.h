// Lists of points: a plain one, one whose points stand in order along a curve, and one that becomes a path of
// it.
#pragma once

#include <memory>

#include "platform/kernel/geometry/point.h"
#include "platform/kernel/services/pointer_list.h"

class ZYGeCurveSegment;
class ZYGePoly2D;

using TGroups = int;  // a coordinate system: 0 WCS, 1 UCS

// Owns its points; copies are deep.
class TADSGePointList : public TDPtrList<TADSGePoint3d> {
 public:
  TADSGePointList() : TDPtrList(1) {}
  int Compare(const TADSGePoint3d* a, const TADSGePoint3d* b) const override {
    return *a == *b ? 0 : *a < *b ? -1 : 1;
  }

  using TDPtrList::Append;
  int Append(const TADSGePoint3d& p) { return Append(new TADSGePoint3d(p)); }
  int NewAppend(const TADSGePoint3d& p);    // unless an equal point is there; its index
  void TransUCS(TGroups from, TGroups to);  // in place
  TADSGePoint3d Center() const;             // mean of the points; origin when there are none
};

// Points in order along a reference curve, between the list's first and last point.
class TPointList : public TADSGePointList {
 public:
  TPointList() = default;
  TPointList(const TADSGePoint3d& a, const TADSGePoint3d& b);
  TPointList(const TPointList& other);
  ~TPointList() override;

  // Orders and compares by the feet on the reference curve but keeps the point as given. RTNORM: added, or
  // equal to an inner point and dropped. RTERROR: beyond an end or equal to one; nothing changes.
  int Insert(const TADSGePoint3d& p);

 protected:
  ZYGeCurveSegment Reference() const;  // without a curve of its own: the line from first to last point
  void SetReference(const ZYGeCurveSegment& curve);

 private:
  std::unique_ptr<ZYGeCurveSegment> reference_;
};

class TSortedVertexList : public TPointList {
 public:
  TSortedVertexList(const ZYGeCurveSegment& curve);  // holds its two ends
  // Open path through the feet of the points; pieces of an arc stay arcs with their share of the angle.
  ZYGePoly2D AsPoly2D() const;
};
