// The axes that walls stand for. Plain geometry, in a frame whose x and y axes are those of the drawing's
// user.
#pragma once

#include <vector>

#include "annotate/frame/angle_ranges.h"
#include "platform/kernel/geometry/curve_segment.h"

struct WallAxes {
  std::vector<ZYGeCurveSegment> lines;  // the first run from side to side, then up, then any way
  struct Arc {
    TADSGePoint3d centre;
    double radius;
    AngleRange range;
  };
  std::vector<Arc> arcs;         // those of a centre together
  std::vector<CString> reports;  // for the user, about what was left out
};

// Straight axes run from edge to edge of the rectangle; walls nearer to each other than `near` share one.
// Arcs around one centre end side by side.
WallAxes AxesOfWalls(const std::vector<ZYGeCurveSegment>& baseLines, const TADSGePoint3d& low,
                     const TADSGePoint3d& high, double near);
