// Filled areas for programs that fill nothing but wide lines.
#pragma once

#include <vector>

#include "platform/host/drawing/picture.h"

struct FillStrip {
  AcGePoint2d from, to;
  double startWidth, endWidth;
};
// Wide lines that cover the area. A rectangle and an arrow head need one each.
std::vector<FillStrip> StripsOf(const DrawnPath& area);
