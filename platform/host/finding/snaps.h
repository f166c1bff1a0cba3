// Object snaps: the points that OSMODE asks for near the pointer.
#pragma once

#include <optional>

#include "platform/host/view/drawing_view.h"

inline constexpr int snapsOff = 16384;  // in OSMODE: those that it asks for rest

struct Snap {
  AcGePoint3d point;  // WCS
  SnapMark mark = SnapMark::None;
  // From the base: the point is the foot of a perpendicular, a centre, or on a line that leads to the base,
  // also beyond its ends, as openings part walls.
  bool showsWay = false;
};
// base: UCS; may be null. Endpoints, middles, centres, crossings and feet come before the nearest point of a
// curve.
std::optional<Snap> FindSnap(const AcGePoint3d& pointer, const AcGePoint3d* base);
