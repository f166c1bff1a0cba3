// Straight lines as values: endless ones, rays and segments, in plan and in space.
#pragma once

#include "platform/host/geometry/geometry_values.h"

// The XY plane is the only one that anybody projects onto.
class AcGePlane {
 public:
  static const AcGePlane kXYPlane;
};
// Drops z; the plane argument is not read and merely lets calls name the plane.
inline AcGePoint2d Project(const AcGePoint3d& point, const AcGePlane& = AcGePlane::kXYPlane) {
  return {point.x, point.y};
}

// Holds the points start_ + along_ * t. hasStart_ stops t at 0 and hasEnd_ stops it at 1, and
// closestPointTo applies both; distanceTo, isOn and intersectWith build on it, so rays and
// segments need no code of their own.
class AcGeLinearEnt3d {
 public:
  // True for exactly one common point; collinear lines have none. Ends count, within the tolerance.
  bool intersectWith(const AcGeLinearEnt3d& line, AcGePoint3d& point,
                     const AcGeTol& tol = AcGeContext::gTol) const;
  // Compares directions, not positions: collinear lines are parallel too, and so are lines of
  // opposite direction.
  bool isParallelTo(const AcGeLinearEnt3d& line, const AcGeTol& tol = AcGeContext::gTol) const {
    return along_.isParallelTo(line.along_, tol);
  }
  AcGePoint3d closestPointTo(const AcGePoint3d& point, const AcGeTol& tol = AcGeContext::gTol) const;
  // Past a bounded end the distance runs to that end: for a segment from (0,0) to (4,0), the point
  // (7,4) is 5 away.
  double distanceTo(const AcGePoint3d& point, const AcGeTol& tol = AcGeContext::gTol) const {
    return closestPointTo(point, tol).distanceTo(point);
  }
  bool isOn(const AcGePoint3d& point, const AcGeTol& tol = AcGeContext::gTol) const {
    return distanceTo(point, tol) <= tol.equalPoint();
  }
  // The unit vector, whereas along_ keeps the full length that a segment's endPoint and length
  // need.
  AcGeVector3d direction() const { return along_.normal(); }
  AcGePoint3d pointOnLine() const { return start_; }

 protected:
  AcGeLinearEnt3d(const AcGePoint3d& start, const AcGeVector3d& along, bool hasStart, bool hasEnd)
      : start_(start), along_(along), hasStart_(hasStart), hasEnd_(hasEnd) {}
  AcGePoint3d start_;
  AcGeVector3d along_;  // to the end
  bool hasStart_, hasEnd_;
};

class AcGeLine3d : public AcGeLinearEnt3d {
 public:
  AcGeLine3d() : AcGeLine3d(AcGePoint3d::kOrigin, AcGeVector3d::kXAxis) {}
  AcGeLine3d(const AcGePoint3d& point, const AcGeVector3d& along)
      : AcGeLinearEnt3d(point, along, false, false) {}
  AcGeLine3d(const AcGePoint3d& a, const AcGePoint3d& b) : AcGeLine3d(a, b - a) {}
  // Replaces point and direction together by assigning a new line, so the constructors stay the
  // one place that sets the flags.
  AcGeLine3d& set(const AcGePoint3d& point, const AcGeVector3d& along) {
    return *this = AcGeLine3d(point, along);
  }
  AcGeLine3d& set(const AcGePoint3d& a, const AcGePoint3d& b) { return *this = AcGeLine3d(a, b); }
};

// Bounded at its start alone: points behind it have the start as their nearest point, and the
// length of along sets no limit ahead.
class AcGeRay3d : public AcGeLinearEnt3d {
 public:
  AcGeRay3d(const AcGePoint3d& start, const AcGeVector3d& along)
      : AcGeLinearEnt3d(start, along, true, false) {}
};

class AcGeLineSeg3d : public AcGeLinearEnt3d {
 public:
  // along_ must span the whole way from a to b, because the end is the point at t = 1; a unit
  // vector would cut the segment to length 1.
  AcGeLineSeg3d(const AcGePoint3d& a, const AcGePoint3d& b) : AcGeLinearEnt3d(a, b - a, true, true) {}
  AcGePoint3d startPoint() const { return start_; }
  AcGePoint3d endPoint() const { return start_ + along_; }
  double length() const { return along_.length(); }
};

// The plan counterpart, which stores plan values and leaves nearest points and crossings to
// InSpace.
class AcGeLinearEnt2d {
 public:
  bool intersectWith(const AcGeLinearEnt2d& line, AcGePoint2d& point,
                     const AcGeTol& tol = AcGeContext::gTol) const;
  bool isParallelTo(const AcGeLinearEnt2d& line, const AcGeTol& tol = AcGeContext::gTol) const {
    return along_.isParallelTo(line.along_, tol);
  }
  AcGePoint2d closestPointTo(const AcGePoint2d& point, const AcGeTol& tol = AcGeContext::gTol) const;
  double distanceTo(const AcGePoint2d& point, const AcGeTol& tol = AcGeContext::gTol) const {
    return closestPointTo(point, tol).distanceTo(point);
  }
  AcGeVector2d direction() const { return along_.normal(); }
  AcGePoint2d pointOnLine() const { return start_; }

 protected:
  AcGeLinearEnt2d(const AcGePoint2d& start, const AcGeVector2d& along, bool bounded)
      : start_(start), along_(along), bounded_(bounded) {}
  AcGePoint2d start_;
  AcGeVector2d along_;
  // One flag for both ends, so a plan entity is either endless or a segment, not a ray.
  bool bounded_;

 private:
  // Nested so that it may read the protected members when it builds the line in space.
  struct InSpace;
};

class AcGeLine2d : public AcGeLinearEnt2d {
 public:
  AcGeLine2d() : AcGeLine2d(AcGePoint2d(), AcGeVector2d(1, 0)) {}
  AcGeLine2d(const AcGePoint2d& point, const AcGeVector2d& along) : AcGeLinearEnt2d(point, along, false) {}
  AcGeLine2d(const AcGePoint2d& a, const AcGePoint2d& b) : AcGeLine2d(a, b - a) {}
  AcGeLine2d& set(const AcGePoint2d& point, const AcGeVector2d& along) {
    return *this = AcGeLine2d(point, along);
  }
  AcGeLine2d& set(const AcGePoint2d& a, const AcGePoint2d& b) { return *this = AcGeLine2d(a, b); }
};

class AcGeLineSeg2d : public AcGeLinearEnt2d {
 public:
  // Both ends lie at the origin: closestPointTo then gives the origin, and intersectWith finds
  // nothing, as there is no direction.
  AcGeLineSeg2d() : AcGeLineSeg2d(AcGePoint2d(), AcGePoint2d()) {}
  AcGeLineSeg2d(const AcGePoint2d& a, const AcGePoint2d& b) : AcGeLinearEnt2d(a, b - a, true) {}
  AcGeLineSeg2d& set(const AcGePoint2d& a, const AcGePoint2d& b) { return *this = AcGeLineSeg2d(a, b); }
  AcGePoint2d startPoint() const { return start_; }
  AcGePoint2d endPoint() const { return start_ + along_; }
  double length() const { return along_.length(); }
};
