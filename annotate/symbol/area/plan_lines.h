// The lines of a plan by place, as somebody sees them who walks along a strip of it.
#pragma once

#include <boost/geometry.hpp>
#include <boost/geometry/index/rtree.hpp>
#include <functional>
#include <set>
#include <vector>

#include "platform/host/geometry/plan_curve.h"

// Runs straight on from a place; low and high count across it, + to the left.
struct Strip {
  AcGePoint3d start;
  AcGeVector3d along;
  double length, low, high;

  AcGePoint3d At(double way, double across) const {
    return start + along * way + along.perpVector() * across;
  }
  double WayOf(const AcGePoint3d& place) const { return (place - start).dotProduct(along); }
  double AcrossOf(const AcGePoint3d& place) const { return (place - start).dotProduct(along.perpVector()); }
  double Width() const { return high - low; }
  bool Holds(const AcGePoint3d& place) const {
    const double way = WayOf(place), across = AcrossOf(place);
    return way >= 0 && way <= length && across >= low && across <= high;
  }
  Strip Grown(double ends, double sides) const {
    return {At(-ends, 0), along, length + 2 * ends, low - sides, high + sides};
  }
  std::vector<AcGePoint3d> Corners() const {
    return {At(0, low), At(length, low), At(length, high), At(0, high)};
  }
};

// Each line has an owner, a number that the caller gives.
class PlanLines {
 public:
  using Test = std::function<bool(size_t owner)>;

  explicit PlanLines(double metre) : metre_(metre) {}  // in drawing units
  void Add(const std::vector<PlanCurve>& curves, size_t owner);

  std::set<size_t> OwnersIn(const Strip& strip) const;  // by the boxes of their lines
  std::vector<const PlanCurve*> Near(const AcGePoint3d& place, size_t owner) const;
  // The stretches of the strip that such lines touch, in order.
  std::vector<std::pair<double, double>> Touched(const Strip& strip, size_t owner) const;

  struct Along {
    double first, last, across;
    size_t owner;
  };
  // Ordered by where they begin.
  std::vector<Along> LinesAlong(const Strip& strip, const Test& test) const;
  // As far as such lines run on without a break from the start of the strip, whatever its length.
  double FilledLength(const Strip& strip, const Test& test) const;

 private:
  struct Line {
    PlanCurve curve;
    size_t owner;
  };
  std::vector<const Line*> In(const Strip& strip) const;  // by their boxes

  using Corner = boost::geometry::model::point<double, 2, boost::geometry::cs::cartesian>;
  using Box = boost::geometry::model::box<Corner>;
  const double metre_;
  std::vector<Line> lines_;
  boost::geometry::index::rtree<std::pair<Box, size_t>, boost::geometry::index::quadratic<16>> boxes_;
};
