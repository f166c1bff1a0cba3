// Which way is north in the plan. Directions WCS, radians.
#pragma once

#include <optional>
#include <vector>

#include "platform/kernel/geometry/point.h"

// What a mark tells of world coordinates.
struct MarkedPlace {
  TADSGePoint3d place, value;  // metres; of the value x to the east, y to the north
};
// By which north the marks were made, the latest ones counting most; none: they do not tell. One of the known
// directions is returned as it is when marks fit it: values are rounded, and coordinates of a survey lie so
// far from their origin that an angle taken from them anew each time would drift by metres.
std::optional<double> NorthOfMarks(const std::vector<MarkedPlace>& marks, const std::vector<double>& known);

// As the marks of world coordinates have it, else that of the first north arrow of model space, else up.
double ModelNorth();
// The same as it is seen at a place of the current space, WCS: views of a sheet may turn the plan.
double NorthAt(const TADSGePoint3d& place);
