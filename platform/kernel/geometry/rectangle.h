// A rectangle in any plane.
#pragma once

#include "platform/kernel/geometry/point.h"

class AcDbPolyline;

// The centre and the rotation count in the plane's own coordinates, as those of a polyline with that normal.
class TDbRect {
 public:
  void SetRotation(double angle) { rotation_ = angle; }
  void SetNormal(const AcGeVector3d& normal) { normal_ = normal; }
  void SetCenter(const TADSGePoint3d& centre) { centre_ = centre; }
  void SetWidth(double width) { width_ = width; }
  void SetHeight(double height) { height_ = height; }
  // Its vertices become the four corners, counter-clockwise from the lower left, closed.
  void GetPolyline(AcDbPolyline& outline) const;

 private:
  double rotation_ = 0, width_ = 0, height_ = 0;
  AcGeVector3d normal_ = {0, 0, 1};
  TADSGePoint3d centre_;
};
