// Ellipses and splines as drawn paths: chains of arcs that begin, end and have their middles on the curve.
#pragma once

#include "platform/host/drawing/picture.h"

// The curve centre + major * cos(t) + minor * sin(t), from t = first on; sweep < 0: the other way round.
// Once round at most.
DrawnPath EllipsePath(const AcGePoint3d& centre, const AcGeVector3d& major, const AcGeVector3d& minor,
                      double first, double sweep);

struct SplineData {
  int degree = 3;
  std::vector<double> knots;
  std::vector<AcGePoint3d> controls;
  std::vector<double> weights;  // those that are missing are 1
};
// Empty: its data do not fit together.
DrawnPath SplinePath(SplineData spline);
// The cubic curve through these points that is straight at its ends.
DrawnPath PathThrough(std::vector<AcGePoint3d> points);
