// By which north coordinates were given to places.
#pragma once

#include <numbers>
#include <optional>
#include <vector>

#include "platform/kernel/geometry/point.h"

inline constexpr double kUp = std::numbers::pi / 2;  // the direction of north where nothing tells another
inline constexpr double kNearOrigin = 1e-3;          // metres; so near to it a mark tells no direction

// What a mark tells of world coordinates.
struct MarkedPlace {
  TADSGePoint3d place, value;  // metres; of the value x to the east, y to the north
};
// The direction of north, radians, by which the marks were made, the latest ones counting most; none: they do
// not tell. One of the known directions is returned as it is when marks fit it: values are rounded, and
// coordinates of a survey lie so far from their origin that an angle taken from them anew each time would
// drift by metres. byWays: where all marks have moved, the ways between them tell it.
std::optional<double> NorthOfMarks(const std::vector<MarkedPlace>& marks, const std::vector<double>& known,
                                   bool byWays = true);
