// Finds the snap point nearest to the pointer.
#include "platform/host/finding/snaps.h"

#include <algorithm>
#include <numbers>

#include "platform/host/drawing/shown.h"
#include "platform/host/editor/system_variables.h"
#include "platform/host/finding/hit_tests.h"
#include "platform/host/finding/selection.h"

static constexpr int endBit = 1, middleBit = 2, centreBit = 4, crossingBit = 32, footBit = 128,
                     nearestBit = 512, snapsOff = 16384;
static constexpr double aperturePixels = 10;

// Arcs and circles are drawn as two halves, which meet where no user sees an end.
static std::vector<PlanCurve> WholeCurvesOf(const DrawnPath& path) {
  auto curves = CurvesOf(path);
  if (curves.size() != 2 || path.bulges.size() != 2 || path.bulges[0] == 0) return curves;
  const PlanCurve &first = curves[0], &second = curves[1];
  const double near = 1e-6 * first.radius;
  if (path.bulges[0] != path.bulges[1] || PlanDistance(first.centre, second.centre) > near) return curves;
  return {PlanCurve::Arc(first.centre, first.radius, first.startAngle, first.sweep + second.sweep)};
}

namespace {
// A piece of a path. Of one curve drawn as many arcs all have the same number; they have no ends of their
// own.
struct Piece {
  PlanCurve curve;
  int smoothPath = 0;
  std::optional<AcGePoint3d> centre;
};
}  // namespace

static bool IsCircle(const PlanCurve& curve) {
  return std::fabs(curve.sweep) > 2 * std::numbers::pi - 1e-9;
}

std::optional<Snap> FindSnap(const AcGePoint3d& pointer, const AcGePoint3d* base) {
  const int modes = GetShortVariable(L"OSMODE");
  if ((modes & snapsOff) || !(modes & ~snapsOff)) return std::nullopt;
  const double aperture = aperturePixels * CurrentView().PixelSize();

  const auto away = [&](const PlanCurve& curve) {
    return PlanDistance(curve.PointAt(curve.PartAt(pointer)), pointer);
  };
  std::optional<Snap> best;
  double bestDistance = aperture;
  const auto offer = [&](const AcGePoint3d& point, SnapMark mark) {
    const double distance = PlanDistance(point, pointer);
    if (distance > bestDistance || (best && distance == bestDistance)) return;
    bestDistance = distance;
    best = Snap{point, mark};
  };
  const auto offerEnds = [&](const std::vector<PlanCurve>& whole) {
    if (modes & endBit) {
      offer(whole.front().from, SnapMark::End);
      offer(whole.back().to, SnapMark::End);
    }
    if (const auto middle = PointAlong(whole, LengthOf(whole) / 2); middle && (modes & middleBit))
      offer(*middle, SnapMark::Middle);
  };

  std::vector<Piece> near;
  int smoothPaths = 0;
  for (const auto id : VisibleEntitiesNear(pointer, aperture)) {
    const auto* entity = AcDbEntity::cast(LiveObject(id));
    if (!entity) continue;
    Picture room;
    for (const auto& drawn : ShownPart(*entity, room).shapes) {
      const auto* path = std::get_if<DrawnPath>(&drawn.shape);
      if (!path) continue;
      const auto curves = WholeCurvesOf(*path);
      const int number = path->smooth ? ++smoothPaths : 0;
      const size_t before = near.size();
      for (const auto& curve : curves) {
        if (away(curve) > aperture) continue;
        if (!path->smooth && !IsCircle(curve)) offerEnds({curve});
        const bool isArc = !path->smooth && curve.sweep != 0;
        near.push_back({curve, number, isArc ? curve.centre : path->centre});
      }
      if (path->smooth && !path->closed && near.size() > before) offerEnds(curves);
    }
  }

  for (size_t i = 0; i < near.size(); i++) {
    const auto& [curve, smoothPath, centre] = near[i];
    if (modes & crossingBit) {
      std::vector<AcGePoint3d> crossings;
      for (size_t j = i + 1; j < near.size(); j++)
        if (smoothPath == 0 || smoothPath != near[j].smoothPath) Meet(curve, near[j].curve, crossings);
      for (const auto& crossing : crossings) offer(crossing, SnapMark::Intersection);
    }
    if ((modes & footBit) && base) {
      const AcGePoint3d from = ToWorld(*base);
      const double part = curve.PartAt(from);
      const auto foot = curve.PointAt(part);
      const AcGeVector3d across = AcGeVector3d(from.x - foot.x, from.y - foot.y).normal();
      // Where the foot lies beyond an end, the nearest point is that end. Arcs of one curve join less
      // exactly.
      const double least = smoothPath ? 1e-3 : 1e-6;
      if (std::fabs(across.dotProduct(curve.DirectionAt(part))) < least) offer(foot, SnapMark::Perpendicular);
    }
  }
  // A centre lies away from its arc: the pointer on the arc asks for it.
  if ((modes & centreBit) && !best) {
    const auto nearest = std::min_element(near.begin(), near.end(), [&](const Piece& a, const Piece& b) {
      return a.centre.has_value() != b.centre.has_value() ? a.centre.has_value()
                                                          : away(a.curve) < away(b.curve);
    });
    if (nearest != near.end() && nearest->centre) best = Snap{*nearest->centre, SnapMark::Centre};
  }
  if ((modes & nearestBit) && !best)
    for (const auto& piece : near) offer(piece.curve.PointAt(piece.curve.PartAt(pointer)), SnapMark::Nearest);
  return best;
}
