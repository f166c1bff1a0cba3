// What blocks draw, as it bounds rooms: doors as if they were shut.
#pragma once

#include "annotate/symbol/area/plan_lines.h"

struct Thing {
  std::vector<PlanCurve> lines;   // without leaves that stand open
  std::vector<PlanCurve> leaves;  // of doors, as they are drawn: open, so far as one can tell
  std::vector<PlanCurve> shut;    // the same leaves, shut
  bool hasDoor = false;
  std::vector<Strip> strips;        // that it may fill, if it is no thicker than a window
  bool isThin = false;              // as glass and doors are
  std::vector<AcGePoint3d> points;  // on all lines and leaves
  double length = 0;                // from end to end
};
std::vector<AcGePoint3d> PointsOn(const std::vector<PlanCurve>& curves);
AcGeVector3d DirectionOf(const std::vector<PlanCurve>& curves);  // of the longest straight one
Strip StripRound(const std::vector<AcGePoint3d>& points, const AcGeVector3d& along);
// The lowest and highest place across the strip.
std::pair<double, double> ReachAcross(const Thing& thing, const Strip& strip);
// Doors and glass close a gap, and what is as thick as the wall. Furniture is neither.
bool Closes(const Thing& thing, const Strip& gap, double metre);
// axis: along which the block was drawn.
Thing ThingOf(const std::vector<PlanCurve>& curves, const AcGeVector3d& axis, double metre);
