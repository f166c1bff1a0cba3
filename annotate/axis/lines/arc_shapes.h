// The forms in which a user gives an arc. Points WCS, angles in radians; nothing where they make no arc.
#pragma once

#include <optional>

#include "platform/kernel/geometry/point.h"

// Counter-clockwise.
struct ArcShape {
  TADSGePoint3d centre;
  double radius, start, sweep;  // sweep above 0, at most 2pi
};

std::optional<ArcShape> ArcThrough(const TADSGePoint3d& start, const TADSGePoint3d& second,
                                   const TADSGePoint3d& end);
// Round a centre, from a point to the direction of another.
std::optional<ArcShape> ArcAround(const TADSGePoint3d& centre, const TADSGePoint3d& start,
                                  const TADSGePoint3d& towards);
std::optional<ArcShape> ArcBySweep(const TADSGePoint3d& centre, const TADSGePoint3d& start, double sweep);
std::optional<ArcShape> ArcByChord(const TADSGePoint3d& centre, const TADSGePoint3d& start, double chord);

ArcShape OtherPart(const ArcShape& arc);  // the rest of its circle
// Longer by that length at both ends, until they meet.
ArcShape Lengthened(ArcShape arc, double length);
