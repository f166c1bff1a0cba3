// Interpolates heights of roads.
#include "annotate/symbol/road/road_heights.h"

#include <cmath>

#include "annotate/frame/sheets.h"
#include "annotate/symbol/road/road_line.h"
#include "platform/kernel/services/options.h"

// Turns a place in plan into a height by its distance along a road from the first mark. Between
// two marks the height runs linearly and goes on at the same rate outside them; a single mark uses
// the slope in percent. Along measures on the given path, or on the straight through the marks.
// IsDefined has to hold before HeightAt, which divides by the distance between marks of different
// heights.
RoadHeights::RoadHeights(const ElevationReference& first, const std::optional<ElevationReference>& second,
                         double slope)
    : first_(first), second_(second), slope_(slope), isStraight_(true) {
  if (!second_) return;
  line_.AppendNode(first_.location);
  line_.AppendNode(second_->location);
}

RoadHeights::RoadHeights(const ElevationReference& first, const std::optional<ElevationReference>& second,
                         double slope, const ZYGePoly2D& line)
    : first_(first), second_(second), slope_(slope), line_(line), isStraight_(false) {}

bool RoadHeights::IsOnLine() const {
  return isStraight_ || (!NearestOn(line_, first_.location).isBeyond &&
                         (!second_ || !NearestOn(line_, second_->location).isBeyond));
}

bool RoadHeights::IsDefined() const {
  // Equal marks may share a place, as HeightAt returns their value before it divides.
  return !second_ || first_.value == second_->value ||
         std::fabs(Along(second_->location)) > VekGeLib::DistanceTolerance;
}

double RoadHeights::Along(const TADSGePoint3d& place) const {
  if (!isStraight_) return NearestOn(line_, place).along - NearestOn(line_, first_.location).along;
  const AcGeVector3d way(place.x - first_.location.x, place.y - first_.location.y, 0);
  // One mark gives no direction to project on, so the plain distance counts, equal all round.
  if (!second_) return way.length();
  const AcGeVector3d road(second_->location.x - first_.location.x, second_->location.y - first_.location.y,
                          0);
  return way.dotProduct(road.normal());
}

double RoadHeights::HeightAt(const TADSGePoint3d& place) const {
  if (!second_) {
    // The slope works alike on both sides of the mark: at -2 percent, 5 m before or after 3.6
    // gives 3.5.
    const double metres = PlanFrame(first_.location).Millimetres(std::fabs(Along(place))) / 1000;
    return first_.value + slope_ / 100 * metres;
  }
  if (first_.value == second_->value) return first_.value;
  return first_.value + (second_->value - first_.value) * Along(place) / Along(second_->location);
}
