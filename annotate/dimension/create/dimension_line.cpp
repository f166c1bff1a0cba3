// Distances of dimension lines from the measured points.
#include "annotate/dimension/create/dimension_line.h"

#include "annotate/frame/point_editing.h"
#include "platform/kernel/services/options.h"

// Works out and sets the distance of a dimension line: the present distance less the line's signed
// distance from the point gives the new one, which MoveDimLineTo then stores.
bool DistanceThrough(const TDbDimension2& dimension, const TADSGePoint3d& point, double& distance) {
  const auto line = dimension.GetDimCurve();
  TADSGePoint3d foot;
  if (line.ProjectToMe(point, foot) != RTNORM) return false;
  distance = dimension.GetDist2DimLine(kDrawn) - line.GetDist2Me(point);
  return true;
}

bool MoveDimLineTo(TDbDimension2& dimension, const TADSGePoint3d& point) {
  double distance;
  if (!DistanceThrough(dimension, point, distance)) return false;
  if (dimension.IsAngular()) {
    // An arc's radius shrinks by what the distance grows: from 600 to 400, a radius of 3000
    // becomes 3200.
    const double radius = dimension.GetDimRadius() - (distance - dimension.GetDist2DimLine(kDrawn));
    if (radius <= VekGeLib::DistanceTolerance) return false;
    dimension.SetDimRadius(radius);
  }
  dimension.SetDist2DimLine(distance, kDrawn);
  return true;
}

std::unique_ptr<TDbDimension2> TotalOf(const TDbDimension2& interval) {
  auto total = CloneDim(interval);
  const double distance = interval.GetDist2DimLine(kDrawn), spacing = interval.GetPScale() * g_dMultDimDist;
  // Outside means away from zero: with a spacing of 800, 600 gives 1400 and -600 gives -1400; 0
  // counts as positive.
  total->SetDist2DimLine(distance + (distance < -VekGeLib::DistanceTolerance ? -spacing : spacing), kDrawn);
  return total;
}
