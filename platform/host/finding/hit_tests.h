// Whether pointer, window and fence meet what an entity draws. In plan, WCS; touching counts.
#pragma once

#include <functional>
#include <optional>

#include "platform/host/drawing/picture.h"
#include "platform/host/geometry/plan_curve.h"

double PlanDistance(const AcGePoint3d& a, const AcGePoint3d& b);

// The lines and arcs of a path.
std::vector<PlanCurve> CurvesOf(const DrawnPath& path);
std::vector<PlanCurve> EdgesOf(const DrawnPath& path);  // of a filled one those that can be seen
// Odd-even, for closed outlines; on the edge either answer.
bool IsWithin(const std::vector<PlanCurve>& outline, const AcGePoint3d& point);
// The four corners of a text's box.
std::vector<AcGePoint3d> BoxOf(const DrawnText& text);
// The lines from corner to corner, and back to the first.
std::vector<PlanCurve> OutlineOf(const std::vector<AcGePoint3d>& corners);

struct Hit {
  double rank = 0;  // the smaller the better: distance to a curve; texts and areas come after near curves
  AcGePoint3d on;   // on the curve; within a text or an area the pointer itself
};
// none: nothing drawn lies within the aperture.
std::optional<Hit> HitAt(const Picture& picture, const AcGePoint3d& point, double aperture);

// A window or polygon; its corners may lie in one line.
class Region {
 public:
  explicit Region(std::vector<AcGePoint3d> corners);
  const std::vector<AcGePoint3d>& Corners() const { return corners_; }
  bool Holds(const AcGePoint3d& point) const;
  bool Meets(const Picture& picture) const;
  bool Encloses(const Picture& picture) const;  // false for an empty picture
  bool Meets(const PlanCurve& curve) const;
  bool Encloses(const PlanCurve& curve) const;
  // The stretches of the curve that lie in the region, as parts of it, in order.
  std::vector<std::pair<double, double>> PartsWithin(const PlanCurve& curve) const;

 private:
  bool IsFarFrom(const PlanCurve& curve) const;  // most curves of an entity lie elsewhere
  std::vector<AcGePoint3d> corners_;
  std::vector<PlanCurve> outline_;
  AcDbExtents box_;
};

// Where the fence first meets the picture: whole number = its point, rest = part of the way to the next.
// none: nowhere.
std::optional<double> MeetFence(const Picture& picture, const std::vector<AcGePoint3d>& fence);
