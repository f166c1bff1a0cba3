// The kernel's point, which is also its vector. Everything works in plan unless said; z is carried along.
#pragma once

#include "platform/host/drawing/ads.h"

class ZYGeLine;
class ZYGeCircle;

struct TADSGePoint3d {
  constexpr TADSGePoint3d(double x = 0, double y = 0, double z = 0) : x(x), y(y), z(z) {}
  TADSGePoint3d(const double* point) : x(point[0]), y(point[1]), z(point[2]) {}  // from an ads_point
  TADSGePoint3d(const AcGePoint3d& p) : x(p.x), y(p.y), z(p.z) {}
  TADSGePoint3d(const AcGeVector3d& v) : x(v.x), y(v.y), z(v.z) {}
  operator AcGePoint3d() const { return {x, y, z}; }
  operator AcGeVector3d() const { return {x, y, z}; }
  // To and from ads_point: the point is three doubles in a row.
  operator double*() { return &x; }
  operator const double*() const { return &x; }

  TADSGePoint3d operator+(const TADSGePoint3d& p) const { return {x + p.x, y + p.y, z + p.z}; }
  TADSGePoint3d operator-(const TADSGePoint3d& p) const { return {x - p.x, y - p.y, z - p.z}; }
  TADSGePoint3d operator-() const { return {-x, -y, -z}; }
  TADSGePoint3d operator*(double f) const { return {x * f, y * f, z * f}; }
  TADSGePoint3d operator/(double f) const { return {x / f, y / f, z / f}; }
  TADSGePoint3d& operator+=(const TADSGePoint3d& p) { return *this = *this + p; }
  TADSGePoint3d& operator-=(const TADSGePoint3d& p) { return *this = *this - p; }

  double Distance(const TADSGePoint3d& p) const;                          // in space
  double Distance2d(const TADSGePoint3d& p) const;                        // in plan
  double Distance(const TADSGePoint3d& a, const TADSGePoint3d& b) const;  // to the endless line; a = b: to a
  double Distance(const ZYGeLine& line) const;                            // the same
  int Project(const ZYGeLine& line, TADSGePoint3d& foot) const;           // endless line, whatever its flag
  int Project(const ZYGeCircle& circle, TADSGePoint3d& foot) const;
  TADSGePoint3d Mirror(const TADSGePoint3d& centre) const { return centre * 2 - *this; }
  void GetRotationMatrix(double angle, double matrix[4][4]) const;  // counter-clockwise about this point
  void GetScaleMatrix(double factor, double matrix[4][4]) const;
  void TransformBy(const double matrix[4][4]);

  // Order: x, then y, then z; coordinates within DistanceTolerance count as equal.
  bool operator<(const TADSGePoint3d& p) const;
  bool operator>(const TADSGePoint3d& p) const { return p < *this; }
  bool operator==(const TADSGePoint3d& p) const { return !(*this < p) && !(p < *this); }

  double x, y, z;
};

AcGeVector3d Towards(double angle);                                                   // unit vector
TADSGePoint3d PointAt(const TADSGePoint3d& from, double direction, double distance);  // the same z
