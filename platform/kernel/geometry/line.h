// A line, bounded or endless, and the base of all curve segments. Everything works in plan; results keep the
// z of the curve that was asked. Side 0 = left of the running direction or on the curve, side 1 = right.
// Signed distances and offsets are the other way round: + right, - left.
#pragma once

#include <utility>

#include "platform/kernel/geometry/point.h"

class TEntitySet;

class ZYGeLine {
 public:
  explicit ZYGeLine(int flag = 1) : flag_(flag) {}  // empty: both ends in the origin
  ZYGeLine(const TADSGePoint3d& start, const TADSGePoint3d& end, int flag = 1)
      : start_(start), end_(end), flag_(flag) {}
  ZYGeLine(const TADSGePoint3d& p, double angle);  // endless
  ZYGeLine(const TEntitySet& line, int flag);      // a LINE of the drawing; else empty
  ZYGeLine(const ZYGeLine&) = default;
  ZYGeLine& operator=(const ZYGeLine&) = default;
  virtual ~ZYGeLine() = default;

  virtual const TADSGePoint3d& StartPoint() const { return start_; }
  virtual const TADSGePoint3d& EndPoint() const { return end_; }
  const TADSGePoint3d& GetStartPoint() const { return StartPoint(); }
  const TADSGePoint3d& GetEndPoint() const { return EndPoint(); }
  // Moves the ends. An arc keeps its centre when both lie on its circle, and its angle follows.
  virtual void SetPoints(const TADSGePoint3d& start, const TADSGePoint3d& end) { start_ = start, end_ = end; }
  virtual void SetElevation(double z) { start_.z = end_.z = z; }
  // 1 bounded, 0 endless (an arc: its full circle). Only Intersection obeys it.
  void SetLineFlag(int flag) { flag_ = flag; }
  int GetLineFlag() const { return flag_; }

  virtual double GetBulge() const { return 0; }  // signed included angle; 0 = straight
  virtual double GetLength() const;
  virtual double Direction() const;                               // [0, 2pi); of an arc: at its start
  virtual AcGeVector3d Direction3d() const;                       // unit vector; zero for a zero length
  virtual TADSGePoint3d MidPoint() const;                         // on the curve
  virtual TADSGePoint3d NearPoint(const TADSGePoint3d& p) const;  // the nearer END, a tie gives the start
  virtual TADSGePoint3d FarPoint(const TADSGePoint3d& p) const;   // the other end
  // Within the ends.
  virtual TADSGePoint3d closestPointTo(const TADSGePoint3d& p, const AcGeTol& tol = AcGeContext::gTol) const;
  virtual int OnWhichSide(const TADSGePoint3d& p) const;
  // 0 on the extension, 1 left, 2 right, 3 start, 4 end, 5 between the ends. Ignores the flag.
  virtual int HitTest2d(const TADSGePoint3d& p) const;

  ZYGeLine Offset(double distance) const;                           // + right, - left
  int Intersection(const ZYGeLine& other, TADSGePoint3d& p) const;  // 0 or 1 point; 0 leaves p as it was
  virtual void transformBy(const AcGeMatrix3d& m);
  bool operator==(const ZYGeLine& other) const;  // same ends, same angle

 protected:
  TADSGePoint3d start_, end_;
  int flag_ = 1;
};

// Parallel in plan, in either sense, unless the sine between them is greater; without one, that of the
// package. Files round, and so do users.
bool RunAlike(const AcGeVector3d& a, const AcGeVector3d& b, double sine);
bool RunAlike(const AcGeVector3d& a, const AcGeVector3d& b);
bool RunAlike(const ZYGeLine& a, const ZYGeLine& b);  // of an arc its chord counts

// Two crossing lines leave their crossing in four directions: the ones before and after the given one,
// counter-clockwise.
std::pair<double, double> RaysBeside(const ZYGeLine& a, const ZYGeLine& b, double direction);
