// Heights along a road, from two marks or from one and a slope. Points WCS, heights in metres.
#pragma once

#include <optional>

#include "annotate/symbol/elevation/elevation_reference.h"
#include "platform/kernel/geometry/polygon.h"

class RoadHeights {
 public:
  // Straight from mark to mark, or away from the only one.
  RoadHeights(const ElevationReference& first, const std::optional<ElevationReference>& second, double slope);
  // Along the line of the road.
  RoadHeights(const ElevationReference& first, const std::optional<ElevationReference>& second, double slope,
              const ZYGePoly2D& line);

  bool IsOnLine() const;                    // the marks lie beside the road's line, not past its ends
  bool IsDefined() const;                   // false: two marks with different heights stand in one place
  bool HasLine() const { return !!line_; }  // any place has a height when there is none
  const ZYGePoly2D& Line() const { return line_; }
  bool GoesOnBeyondEnds() const { return isStraight_; }
  double HeightAt(const TADSGePoint3d& place) const;

 private:
  double Along(const TADSGePoint3d& place) const;  // du, from the first mark

  ElevationReference first_;
  std::optional<ElevationReference> second_;
  double slope_;     // percent, up or down from the only mark
  ZYGePoly2D line_;  // empty: there is one mark and no road
  bool isStraight_;
};
