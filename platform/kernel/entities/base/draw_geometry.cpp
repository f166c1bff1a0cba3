// Curves as drawn pieces.
#include "platform/kernel/entities/base/draw_geometry.h"

#include <algorithm>
#include <cmath>

#include "platform/kernel/services/options.h"

void DrawCurve(ZYGiExplodeDrawBase& target, const ZYGeCurveSegment& curve) {
  if (curve.IsLine()) return target.Line(curve.StartPoint(), curve.EndPoint());
  if (curve.IsCircle()) return target.Circle(curve.GetCircle().GetCenterPt(), curve.GetCircle().GetRadius());
  const ZYGeArc arc = curve.GetArc();
  target.Arc(arc.GetCenterPt(), arc.GetRadius(), arc.GetStartAngle(), arc.GetEndAngle());
}

void DrawPath(ZYGiExplodeDrawBase& target, const ZYGePoly2D& path) {
  for (int i = 0; i < path.TotalSegments(); i++) {
    // Sides that cannot be read or are not valid are skipped, and the rest of the path is still
    // drawn.
    ZYGeCurveSegment side;
    if (path.Nth(i, side) == RTNORM && side.IsValid()) DrawCurve(target, side);
  }
}

std::vector<ZYGeCurveSegment> LeaveOut(const ZYGeCurveSegment& curve, const std::vector<Stretch>& stretches) {
  const double length = curve.GetLength();
  std::vector<std::pair<double, double>> gaps;
  const auto place = [&](const TADSGePoint3d& point) {
    TADSGePoint3d foot = point;
    curve.ProjectToMe(point, foot);
    const double at = curve.PathDistance(foot, 1);
    // Off an arc the nearer end counts.
    return at < 0 && !curve.IsLine() && -at > -curve.PathDistance(foot, 0) ? length
                                                                           : std::clamp(at, 0.0, length);
  };
  // The two points may come in either order. minmax returns references to temporaries, which
  // push_back copies into doubles before they end.
  for (const auto& [a, b] : stretches) gaps.push_back(std::minmax(place(a), place(b)));
  std::sort(gaps.begin(), gaps.end());
  // An empty gap at the end lets the loop also emit the part behind the last stretch.
  gaps.emplace_back(length, length);
  std::vector<ZYGeCurveSegment> parts;
  double at = 0;
  for (const auto& [from, to] : gaps) {
    // Remainders within the tolerance are dropped. On a length of 10, the gaps 2 to 4 and 3 to 6
    // leave 0 to 2 and 6 to 10.
    if (from - at > VekGeLib::DistanceTolerance) {
      TADSGePoint3d start = curve.StartPoint(), end = curve.EndPoint();
      if (at > 0) curve.Polar(at, start, 1);
      if (from < length) curve.Polar(from, end, 1);
      parts.push_back(curve);
      parts.back().SetPoints(start, end);
    }
    // A gap may lie inside an earlier one, so the position must not move back.
    at = std::max(at, to);
  }
  return parts;
}

DrawnPath ToDrawnPath(const ZYGeCurveSegment& curve) {
  DrawnPath path;
  path.vertices = {curve.StartPoint(), curve.EndPoint()};
  // The kernel bulge is used as the arc's angle; a half circle, pi, gives the host bulge 1.
  if (!curve.IsLine()) path.bulges = {std::tan(curve.GetBulge() / 4)};
  return path;
}
