// Gaps in walls, and what closes them.
#pragma once

#include <boost/geometry.hpp>
#include <boost/geometry/index/rtree.hpp>
#include <functional>
#include <vector>

#include "platform/host/geometry/plan_curve.h"

// A line that may run from wall to wall. Where a wall runs along it, no farther to its left or right than
// this, there is no gap.
struct Crossing {
  PlanCurve line;
  double left, right;
};

// The curves of a plan, found by place. Each belongs to something with a number; who asks tells which of
// these are walls.
class Gaps {
 public:
  struct Curve {
    PlanCurve curve;
    size_t owner;
  };
  using IsWall = std::function<bool(size_t owner)>;

  Gaps(std::vector<Curve> curves, double metre);  // metre: in drawing units

  // Whether a piece of the line, at least so long, closes a gap: walls hold both its ends, which go on from
  // there, across it or away from it, and turn or end within a distance.
  bool IsClosedBy(const Crossing& crossing, double least, double toCorner, const IsWall& isWall) const;
  bool HasWallAlong(const Crossing& crossing, const IsWall& isWall) const;

  std::vector<const Curve*> At(const AcGePoint3d& place) const;  // within 10 mm, by their boxes

 private:
  using Corner = boost::geometry::model::point<double, 2, boost::geometry::cs::cartesian>;
  using Box = boost::geometry::model::box<Corner>;
  static Box BoxOf(const PlanCurve& curve, double margin);
  std::vector<const Curve*> Near(const PlanCurve& line, double margin) const;
  bool IsHeld(const PlanCurve& line, int end, double toCorner, const IsWall& isWall) const;
  std::vector<double> MeetingsOf(const PlanCurve& line, const IsWall& isWall) const;  // as parts of it

  const double metre_;
  const std::vector<Curve> curves_;
  boost::geometry::index::rtree<std::pair<Box, size_t>, boost::geometry::index::quadratic<16>> boxes_;
};
