// Paths at a distance from a path.
#include <numbers>
#include <optional>

#include "platform/kernel/geometry/polygon.h"
#include "platform/kernel/services/options.h"

// Where two moved neighbours meet, near the corner that they had in common.
static TADSGePoint3d Join(const ZYGeCurveSegment& from, const ZYGeCurveSegment& to,
                          const TADSGePoint3d& corner) {
  const TADSGePoint3d end = from.EndPoint(), start = to.StartPoint();
  if (end.Distance2d(start) <= VekGeLib::NumberTolerance) return end;
  ZYGeCurveSegment a = from, b = to;
  a.SetLineFlag(0), b.SetLineFlag(0);
  TADSGePoint3d p1, p2;
  const int count = a.Intersection(b, p1, p2);
  if (count == 0) return (end + start) / 2;  // parallel, or arcs that no longer reach each other
  return count == 2 && p2.Distance2d(corner) < p1.Distance2d(corner) ? p2 : p1;
}

ZYGePoly2D ZYGePoly2D::Offset(double distance) const {
  const int segments = TotalSegments(), nodes = Length();
  // Segments without length, and arcs whose radius is used up, leave the joint to their neighbours.
  std::vector<std::optional<ZYGeCurveSegment>> moved(segments);
  int first = -1, last = -1;
  for (int i = 0; i < segments; i++) {
    ZYGeCurveSegment segment;
    Nth(i, segment);
    if (segment.GetLength() <= VekGeLib::NumberTolerance) continue;
    const auto copy = segment.Offset(distance);
    if (copy.GetLength() <= VekGeLib::NumberTolerance) continue;
    moved[i] = copy;
    last = i;
    if (first < 0) first = i;
  }
  ZYGePoly2D result(closed_);
  if (first < 0) return result;

  const ZYGeCurveSegment* arriving = closed_ ? &*moved[last] : nullptr;
  for (int node = 0; node < nodes; node++) {
    const ZYGeCurveSegment* leaving = nullptr;
    for (int i = node; i < segments && !leaving; i++)
      if (moved[i]) leaving = &*moved[i];
    if (!leaving && closed_) leaving = &*moved[first];
    if (arriving && leaving)
      result.AppendNode(Join(*arriving, *leaving, (*this)[node]));
    else
      result.AppendNode(leaving ? leaving->StartPoint() : arriving->EndPoint());
    if (node < segments && moved[node]) arriving = &*moved[node];
  }
  for (int i = 0; i < segments; i++) {
    if (!moved[i] || moved[i]->IsLine()) continue;
    const double angle = moved[i]->GetBulge();
    moved[i]->SetPoints(result[i], result[(i + 1) % nodes]);
    const double changed = moved[i]->GetBulge();
    // An arc that its neighbours cut away runs all round when its ends have passed each other.
    result.SetBulge(i, std::fabs(changed) > std::fabs(angle) + std::numbers::pi ? 0 : changed);
  }
  return result;
}
