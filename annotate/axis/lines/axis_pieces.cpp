// Pieces of one axis, found by the line, ray or circle on which they lie.
#include "annotate/axis/lines/axis_pieces.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "annotate/frame/angle_ranges.h"
#include "platform/host/entities/arcs.h"
#include "platform/host/entities/lines.h"
#include "platform/kernel/entities/axis/axis_grid.h"
#include "platform/kernel/entities/axis/axis_net.h"
#include "platform/kernel/services/adding.h"
#include "platform/kernel/services/layers.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/scale.h"

namespace {

bool IsInside(const ZYGeCurveSegment& line, const TADSGePoint3d& point) {
  return line.PathDistance(point, 1) > VekGeLib::DistanceTolerance &&
         line.PathDistance(point, 0) > VekGeLib::DistanceTolerance;
}

// Needs at least one arc, and all on one circle. Centre and radius come from the first; a full
// circle among them covers the rest and is returned at once.
ZYGeCurveSegment ArcsAsOne(const std::vector<ZYGeCurveSegment>& arcs) {
  std::vector<AngleRange> ranges;
  for (const auto& arc : arcs) {
    if (arc.IsCircle()) return arc;
    ranges.push_back(RangeOf(arc));
  }
  const auto circle = arcs[0].GetCircle();
  const auto span = SpanOf(ranges);
  if (span.sweep >= 2 * std::numbers::pi) return circle;
  return ZYGeArc(circle.GetCenterPt(), circle.GetRadius(), span.from, span.from + span.sweep);
}

}  // namespace

// The entity is released only once the space has taken it. If adding fails, the id is null and the
// unique_ptr deletes the entity on return.
AcDbObjectId AddAxis(std::unique_ptr<AcDbEntity> axis, const wchar_t* layer) {
  axis->setLayer(InitLayer(layer, 1));
  axis->setLinetypeScale(PatternScale(DocGetPScale()));
  const auto id = VekExport::AddToCurrentSpace(axis.get());
  if (!id.isNull()) axis.release();
  return id;
}

void SetEnds(AcDbEntity& axis, const ZYGeCurveSegment& curve) {
  if (auto* const line = AcDbLine::cast(&axis)) {
    line->setStartPoint(curve.StartPoint());
    line->setEndPoint(curve.EndPoint());
  } else if (auto* const arc = AcDbArc::cast(&axis)) {
    arc->setStartAngle(ZYGeArc(curve).GetStartAngle());
    arc->setEndAngle(ZYGeArc(curve).GetEndAngle());
  }
}

// The second value is what GetBulge gives, used as the sweep from the start angle; it is not the
// end angle.
AngleRange RangeOf(const ZYGeCurveSegment& arc) {
  const ZYGeArc round(arc);
  return {round.GetStartAngle(), round.GetBulge()};
}

// Measures both ends of the other line along the first, so the other may run either way. The
// result can only grow: a line of length 10 and another from 15 back to 8 give 0 to 15.
ZYGeCurveSegment Hull(const ZYGeCurveSegment& line, const ZYGeCurveSegment& other) {
  double low = 0, high = line.GetLength();
  for (const auto& end : {other.StartPoint(), other.EndPoint()}) {
    low = std::min(low, line.PathDistance(end, 1));
    high = std::max(high, line.PathDistance(end, 1));
  }
  TADSGePoint3d start = line.StartPoint(), end = line.EndPoint();
  line.Polar(low, start, 1);
  line.Polar(high, end, 1);
  return {start, end, 0, line.GetLineFlag()};
}

ZYGeCurveSegment RayTowards(const ZYGeCurveSegment& line, const TADSGePoint3d& centre,
                            const TADSGePoint3d& end) {
  const auto near = line.NearPoint(centre), far = line.FarPoint(centre);
  if (!IsInside(line, centre)) return {near, far, 0, 1};
  // With ends 3000 and 7000 from the centre, 3000 is less than 3500 and the far half wins; with
  // 4000 and 7000 the halves count as alike and `end` decides.
  const bool areHalves = near.Distance2d(centre) > far.Distance2d(centre) / 2;
  return {centre, areHalves ? line.NearPoint(end) : far, 0, 1};
}

double SameAxisWithin() {
  return FromMillimetres(1);
}

TPickEntSet FindPieces(const ZYGeCurveSegment& axis) {
  TPickEntSet pieces;
  for (const auto id : AxesAcross(axis))
    if (IsSameAxis(axis, ZYGeCurveSegment(TEntitySet(id)))) pieces.Add(id);
  return pieces;
}

// Joining must not lengthen the piece by more than the tolerance. Two pieces that cover the axis
// only together therefore do not count, while a longer piece does.
bool IsDrawn(const ZYGeCurveSegment& axis) {
  const auto across = AxesAcross(axis);
  return std::any_of(across.begin(), across.end(), [&](AcDbObjectId id) {
    const ZYGeCurveSegment piece{TEntitySet(id)};
    const auto joined = JoinPieces({piece, axis});
    return joined.size() == 1 && joined[0].GetLength() <= piece.GetLength() + SameAxisWithin();
  });
}

std::vector<ZYGeCurveSegment> JoinPieces(const std::vector<ZYGeCurveSegment>& pieces) {
  // Lines are folded into one hull as they come, so their group keeps one member; arcs are
  // collected, because their span needs all the ranges together.
  std::vector<std::vector<ZYGeCurveSegment>> groups;
  for (const auto& piece : pieces) {
    const auto group = std::find_if(groups.begin(), groups.end(), [&](const auto& members) {
      return SameLine(members[0], piece, SameAxisWithin());
    });
    if (group == groups.end())
      groups.push_back({piece});
    else if (piece.IsLine())
      group->front() = Hull(group->front(), piece);
    else
      group->push_back(piece);
  }
  std::vector<ZYGeCurveSegment> axes;
  for (const auto& members : groups) axes.push_back(members.size() > 1 ? ArcsAsOne(members) : members[0]);
  return axes;
}

std::vector<ZYGeCurveSegment> JoinRays(const std::vector<ZYGeCurveSegment>& pieces,
                                       const ZYGeCurveSegment& around, const ZYGeCurveSegment& first,
                                       bool counterClockwise) {
  const auto centre = around.GetCircle().GetCenterPt();
  // Tells whether `end` lies on the half that counts. Against an arc the end nearer to it wins,
  // and a tie goes to `end`.
  const auto counts = [&](const TADSGePoint3d& end, const TADSGePoint3d& other) {
    const auto away = [&](const TADSGePoint3d& p) { return around.closestPointTo(p).Distance2d(p); };
    if (!around.IsCircle()) return away(end) <= away(other);
    // With the first ray at 0° and counter-clockwise, an end at 90° counts and one at 270° does
    // not. Near 0° and 180° the sine cannot tell the sides, so there only the direction of the
    // first ray counts.
    const double turned = acutAngle(centre, end) - first.Direction();
    if (std::fabs(std::sin(turned)) < VekGeLib::_angSnap) return std::cos(turned) > 0;
    return (std::sin(turned) > 0) == counterClockwise;
  };
  std::vector<ZYGeCurveSegment> rays;
  for (const auto& piece : pieces) {
    const auto start = piece.StartPoint(), end = piece.EndPoint();
    const auto ray = RayTowards(piece, centre, counts(end, start) ? end : start);
    // Opposite rays through the centre lie on one line, so the direction is compared too; else
    // Hull would join 0° and 180° into one.
    const auto same = std::find_if(rays.begin(), rays.end(), [&](const auto& other) {
      return SameLine(other, ray, SameAxisWithin()) && std::cos(other.Direction() - ray.Direction()) > 0;
    });
    if (same == rays.end())
      rays.push_back(ray);
    else
      *same = Hull(*same, ray);
  }
  return rays;
}
