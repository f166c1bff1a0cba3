// What a dimension measures, as a test compares it.
#pragma once

#include <cmath>
#include <vector>

#include "platform/kernel/entities/dimension/dimension.h"

// Of its intervals, in order; whole drawing units.
inline std::vector<double> LengthsOf(const TDbDimension2& dimension) {
  std::vector<double> lengths;
  for (int i = 0; i < dimension.GetSegmentNum(); i++) lengths.push_back(std::round(dimension.GetSegment(i)));
  return lengths;
}
