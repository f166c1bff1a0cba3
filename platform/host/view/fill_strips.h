// Filled areas for programs that fill nothing but wide lines.
#pragma once

#include <vector>

#include "platform/host/geometry/geometry_values.h"

struct FillStrip {
  AcGePoint2d from, to;
  double startWidth, endWidth;
};
// Wide lines that cover the area within the outline. A rectangle and an arrow head need one each.
std::vector<FillStrip> StripsOf(const std::vector<AcGePoint2d>& outline);
