// Looks for axis lines.
#include "annotate/dimension/building/axes.h"

#include "platform/host/entities/arcs.h"
#include "platform/host/entities/lines.h"
#include "platform/kernel/entities/axis/axis_grid.h"
#include "platform/kernel/entities/building/wall.h"

Curves DrawnAxesAcross(const ZYGeCurveSegment& curve, const wchar_t* types) {
  Curves axes;
  for (const auto id : AxesAcross(curve, types)) {
    axes.emplace_back(TEntitySet(id));
    axes.back().SetElevation(0);
  }
  return axes;
}

Curves BlockAxesAcross(const ZYGeCurveSegment& curve, const BlockLeaves& leaves) {
  Curves axes;
  ZYGeCurveSegment across = curve;
  across.SetElevation(0);
  across.SetLineFlag(1);
  for (const auto& leaf : leaves) {
    ZYGeCurveSegment axis;
    if (const auto* const circle = AcDbCircle::cast(leaf.get()))
      axis.SetCircle(circle->center(), circle->radius());
    else if (leaf->isKindOf(AcDbLine::desc()) || leaf->isKindOf(AcDbArc::desc()))
      ZYGePoly2D::Of(*leaf).Nth(0, axis);
    axis.SetElevation(0);
    TADSGePoint3d first, second;
    if (axis.IsValid() && across.Intersection(axis, first, second) > 0 && IsOnAxisLayer(*leaf))
      axes.push_back(axis);
  }
  return axes;
}

ZYGeLine AcrossMiddle(const TWallData& wall) {
  return {wall.GetStandardSideCurve(0).MidPoint(), wall.GetStandardSideCurve(1).MidPoint()};
}

ZYGeCurveSegment AxisAlong(const TWallData& wall, const ZYGeLine& across, const BlockLeaves& leaves) {
  for (const auto& axes : {DrawnAxesAcross(across, L"LINE"), BlockAxesAcross(across, leaves)})
    for (const auto& axis : axes)
      if (axis.IsLine() && RunAlike(axis, wall)) return axis;
  return ZYGeCurveSegment();
}
