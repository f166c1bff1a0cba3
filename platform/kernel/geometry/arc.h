// Circles and arcs. An arc always runs counter-clockwise from its start to its end angle. Angles in radians.
#pragma once

#include "platform/kernel/geometry/point.h"

class TEntitySet;
class ZYGeCurveSegment;

class ZYGeCircle {
 public:
  ZYGeCircle(const TADSGePoint3d& centre = {}, double radius = 0) : centre_(centre), radius_(radius) {}
  explicit ZYGeCircle(const TEntitySet& circle);  // a CIRCLE or ARC of the drawing; else radius 0
  const TADSGePoint3d& GetCenterPt() const { return centre_; }
  const TADSGePoint3d& Center() const { return centre_; }
  double GetRadius() const { return radius_; }
  int HitTest2d(const TADSGePoint3d& p) const;  // 1 inside, 2 outside, 5 on it

 protected:
  TADSGePoint3d centre_;
  double radius_;
};

// Directions from start counter-clockwise to end, both included.
struct ZYGeSector {
  double start = 0, end = 0;
  bool Has(double angle) const;
};

class ZYGeArc : public ZYGeCircle {
 public:
  ZYGeArc() = default;  // invalid
  // Angles are brought into [0, 2pi); equal ones are a full turn.
  ZYGeArc(const TADSGePoint3d& centre, double radius, double start, double end);
  // Through three points; its start may be p3. Points on one line: invalid.
  ZYGeArc(const TADSGePoint3d& p1, const TADSGePoint3d& p2, const TADSGePoint3d& p3);
  explicit ZYGeArc(const ZYGeCurveSegment& arc);  // of a clockwise one the start is the segment's end

  int IsValid() const;  // longer than the tolerance
  TADSGePoint3d GetStartPoint() const;
  TADSGePoint3d GetEndPoint() const;
  double GetStartAngle() const;  // [0, 2pi)
  double GetEndAngle() const;
  double GetBulge() const;  // included angle, in (0, 2pi]
  double GetLength() const;
  // 0 off it and off the circle's other part, 3 start, 4 end, 5 between; inside the circle 1, outside 2.
  int HitTest2d(const TADSGePoint3d& p) const;
  int PtOnArc(const TADSGePoint3d& p) const;  // 1 = on the arc, ends included

  ZYGeSector m_sector;
};
