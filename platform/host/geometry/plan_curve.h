// A straight piece or an arc, seen in plan: what all curves consist of. Distances, nearest points, areas and
// crossings of curves are computed here. z is carried along.
#pragma once

#include <optional>
#include <utility>

#include "platform/host/geometry/geometry_values.h"

struct PlanCurve {
  AcGePoint3d from, to;
  double sweep = 0;    // of an arc, + counter-clockwise; 0: straight
  AcGePoint3d centre;  // arcs only, as the two below
  double radius = 0, startAngle = 0;
  bool endlessStart = false, endlessEnd = false;  // goes on beyond that end; an arc then is a whole circle

  static PlanCurve Line(const AcGePoint3d& from, const AcGePoint3d& to);
  static PlanCurve Arc(const AcGePoint3d& centre, double radius, double startAngle, double sweep);
  static PlanCurve Bulge(const AcGePoint3d& from, const AcGePoint3d& to, double bulge);

  double Length() const;
  // The lower left and upper right corner of a box that holds it from end to end, round an arc a little wider
  // than need be.
  std::pair<AcGePoint3d, AcGePoint3d> Box() const;
  AcGePoint3d PointAt(double part) const;         // 0 from, 1 to
  AcGeVector3d DirectionAt(double part) const;    // unit vector of travel
  PlanCurve Piece(double from, double to) const;  // between two parts
  // Of the nearest point; beyond 0 and 1 only where it is endless.
  double PartAt(const AcGePoint3d& point) const;
  AcGePoint3d NearestTo(const AcGePoint3d& point) const { return PointAt(PartAt(point)); }
};

// Appends the points where a meets b, with z of a. Ends count; parallel or overlapping ones give none.
void Meet(const PlanCurve& a, const PlanCurve& b, std::vector<AcGePoint3d>& points);
// Of a chain of curves.
double LengthOf(const std::vector<PlanCurve>& curves);
// At this distance from the start; none: beyond the end.
std::optional<AcGePoint3d> PointAlong(const std::vector<PlanCurve>& curves, double distance);
// Between the curves, + when they run counter-clockwise; open ones are closed by a straight line.
double SignedArea(const std::vector<PlanCurve>& curves);
