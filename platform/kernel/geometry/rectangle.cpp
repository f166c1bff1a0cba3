// A rectangle in any plane.
#include "platform/kernel/geometry/rectangle.h"

#include "platform/host/entities/polyline.h"

void TDbRect::GetPolyline(AcDbPolyline& outline) const {
  outline.reset(false, 4);
  outline.setNormal(normal_);
  outline.setElevation(centre_.z);
  const double c = std::cos(rotation_), s = std::sin(rotation_);
  // The sign pairs run lower left, lower right, upper right, upper left. With width 4, height 2, a
  // quarter turn and centre (0, 0), the first corner lands at (1, -2).
  for (const auto& [x, y] : {std::pair(-1, -1), {1, -1}, {1, 1}, {-1, 1}}) {
    const double along = x * width_ / 2, up = y * height_ / 2;
    outline.addVertexAt(outline.numVerts(), {centre_.x + along * c - up * s, centre_.y + along * s + up * c});
  }
  outline.setClosed(true);
}
