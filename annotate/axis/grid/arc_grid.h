// A grid of arcs and rays about one centre, as its bays describe it, and the entities that it is drawn with.
#pragma once

#include "annotate/axis/grid/bays.h"
#include "annotate/axis/grid/pieces.h"
#include "platform/kernel/services/scale.h"

struct ArcGrid {
  BayList angles;  // between the rays, degrees
  BayList depths;  // between the arcs
  bool isClockwise = false;
  double startAngle = 0;                  // of the first ray, degrees
  double radius = FromMillimetres(3300);  // of the innermost arc
  // Which point of the grid the insertion point is.
  enum Corner { kCentre, kInnerStart, kOuterStart, kOuterEnd, kInnerEnd };
  int corner = kCentre;
  TADSGePoint3d insertion;  // WCS
  // An axis that stands in the drawing takes the place of the first ray.
  bool sharesAxis = false;

  double TotalAngle() const { return TotalOf(angles); }
  double TotalDepth() const { return TotalOf(depths); }
  bool IsFullCircle() const;
};

// turn: radians added to all directions, for a grid that stands in a turned coordinate system.
TADSGePoint3d CentreOf(const ArcGrid& grid, double turn);
// depth: how wide a ring the rays cross; they run on beyond it as all axes do.
GridPieces DrawArcGrid(const ArcGrid& grid, double turn, double depth);
