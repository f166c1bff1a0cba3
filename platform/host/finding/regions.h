// The areas that curves enclose together, wherever they cross and overrun each other. In plan.
#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "platform/host/entities/polyline.h"

using Outline = std::vector<PlanCurve>;  // closed, each curve begins where the one before ends

// The outline of the area round the point, counter-clockwise, then those of the islands in it, clockwise.
// Empty: the point lies in the open.
std::vector<Outline> TraceRegion(const std::vector<PlanCurve>& curves, const AcGePoint3d& point);

// All areas between curves, and which lie beside each other.
class AreaMap {
 public:
  // The curves have these numbers.
  AreaMap(const std::vector<PlanCurve>& curves, const std::vector<size_t>& numbers);
  ~AreaMap();

  static constexpr size_t kOpen = SIZE_MAX;  // what lies round all areas; it has no edges
  struct Edge {
    PlanCurve curve;             // with the area on its left
    size_t beyond;               // the area on the other side
    std::vector<size_t> curves;  // the numbers of those that run there
  };
  struct Area {
    double size = 0;  // without islands, as the edges run round them, too
    std::vector<Edge> edges;
  };
  size_t Round(const AcGePoint3d& point) const;  // the smallest one
  const Area& operator[](size_t area) const;
  std::vector<Outline> OutlinesOf(size_t area) const;  // as TraceRegion gives them

 private:
  struct Contents;
  std::unique_ptr<Contents> contents_;
};
using TraceOnMap = std::function<std::vector<Outline>(const AreaMap& map, bool isAll)>;
// Looks for outlines round the point: on a map of the curves near it, and of more of them as long as what is
// found does not lie in the window, at least by the margin from its edge. The numbers are those in the list.
std::vector<Outline> TraceNearFirst(const std::vector<PlanCurve>& curves, const AcGePoint3d& point,
                                    double margin, const TraceOnMap& trace);

// The outlines of what lies within both a and b, odd-even: counter-clockwise, those of islands clockwise.
std::vector<Outline> CommonRegion(const Outline& a, const Outline& b);

std::unique_ptr<AcDbPolyline> AsPolyline(const Outline& outline);  // closed
