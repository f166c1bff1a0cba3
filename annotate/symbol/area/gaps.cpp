// Looks for the walls at both ends of a gap.
#include "annotate/symbol/area/gaps.h"

#include <algorithm>

#include "platform/host/finding/hit_tests.h"

static bool Holds(const PlanCurve& wall, const PlanCurve& line, int end, double toCorner, double touch) {
  const AcGePoint3d& place = end == 0 ? line.from : line.to;
  if (PlanDistance(wall.PointAt(wall.PartAt(place)), place) > touch) return false;
  const bool isFrom = PlanDistance(wall.from, place) < PlanDistance(wall.to, place);
  const AcGePoint3d &corner = isFrom ? wall.from : wall.to, &rest = isFrom ? wall.to : wall.from;
  const double away = (rest - corner).dotProduct(line.DirectionAt(end)) * (end == 0 ? -1 : 1);
  const bool isAcross = std::fabs(away) <= 0.99 * PlanDistance(rest, corner);
  return PlanDistance(corner, place) <= (isAcross ? toCorner : touch) && (isAcross || away > 0);
}

static bool MeetsSquarely(const PlanCurve& wall, const PlanCurve& cut) {
  std::vector<AcGePoint3d> meetings;
  Meet(wall, cut, meetings);
  return !meetings.empty() &&
         std::fabs(wall.DirectionAt(wall.PartAt(meetings[0])).dotProduct(cut.DirectionAt(0))) < 0.1;
}

Gaps::Box Gaps::BoxOf(const PlanCurve& curve, double margin) {
  const AcGePoint3d &a = curve.sweep == 0 ? curve.from : curve.centre, &b = curve.sweep == 0 ? curve.to : a;
  const double reach = curve.radius + margin;
  return {{std::min(a.x, b.x) - reach, std::min(a.y, b.y) - reach},
          {std::max(a.x, b.x) + reach, std::max(a.y, b.y) + reach}};
}

Gaps::Gaps(std::vector<Curve> curves, double metre) : metre_(metre), curves_(std::move(curves)) {
  std::vector<std::pair<Box, size_t>> boxes;
  for (size_t i = 0; i < curves_.size(); i++) boxes.emplace_back(BoxOf(curves_[i].curve, 0), i);
  boxes_ = decltype(boxes_)(boxes);
}

std::vector<const Gaps::Curve*> Gaps::Near(const PlanCurve& line, double margin) const {
  std::vector<const Curve*> found;
  const auto isNear = boost::geometry::index::intersects(BoxOf(line, margin));
  for (auto it = boxes_.qbegin(isNear); it != boxes_.qend(); ++it) found.push_back(&curves_[it->second]);
  return found;
}

std::vector<const Gaps::Curve*> Gaps::At(const AcGePoint3d& place) const {
  return Near(PlanCurve::Line(place, place), 0.01 * metre_);
}

bool Gaps::IsHeld(const PlanCurve& line, int end, double toCorner, const IsWall& isWall) const {
  const auto near = At(end == 0 ? line.from : line.to);
  return std::any_of(near.begin(), near.end(), [&](const Curve* wall) {
    return isWall(wall->owner) && Holds(wall->curve, line, end, toCorner, 0.01 * metre_);
  });
}

std::vector<double> Gaps::MeetingsOf(const PlanCurve& line, const IsWall& isWall) const {
  if (line.sweep != 0) return {0, 1};
  std::vector<AcGePoint3d> points{line.from, line.to};
  for (const Curve* wall : Near(line, 0.01 * metre_)) {
    if (!isWall(wall->owner)) continue;
    Meet(wall->curve, line, points);
    for (const AcGePoint3d& end : {wall->curve.from, wall->curve.to})
      if (PlanDistance(line.PointAt(line.PartAt(end)), end) < 0.01 * metre_) points.push_back(end);
  }
  std::vector<double> parts;
  for (const AcGePoint3d& point : points) parts.push_back(line.PartAt(point));
  std::sort(parts.begin(), parts.end());
  return parts;
}

bool Gaps::IsClosedBy(const Crossing& crossing, double least, double toCorner, const IsWall& isWall) const {
  const double length = crossing.line.Length();
  if (length < least) return false;
  const auto meetings = MeetingsOf(crossing.line, isWall);
  for (size_t i = 1; i < meetings.size(); i++) {
    if ((meetings[i] - meetings[i - 1]) * length < least) continue;
    const PlanCurve piece = crossing.line.Piece(meetings[i - 1], meetings[i]);
    if (IsHeld(piece, 0, toCorner, isWall) && IsHeld(piece, 1, toCorner, isWall) &&
        !HasWallAlong({piece, crossing.left, crossing.right}, isWall))
      return true;
  }
  return false;
}

bool Gaps::HasWallAlong(const Crossing& crossing, const IsWall& isWall) const {
  const auto& [line, left, right] = crossing;
  const auto hasWallAt = [&](double part) {
    const AcGeVector3d side = line.DirectionAt(part).perpVector();
    const AcGePoint3d place = line.PointAt(part);
    const PlanCurve cut = PlanCurve::Line(place + side * left, place - side * right);
    const auto near = Near(cut, 0);
    return std::any_of(near.begin(), near.end(), [&](const Curve* curve) {
      return isWall(curve->owner) && MeetsSquarely(curve->curve, cut);
    });
  };
  // Not only at one end, as columns stand beside windows; nor all the way, as windows are in walls.
  return hasWallAt(0.02) && hasWallAt(0.98);
}
