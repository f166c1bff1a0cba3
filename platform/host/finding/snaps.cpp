// Finds the snap point nearest to the pointer.
#include "platform/host/finding/snaps.h"

#include <algorithm>
#include <numbers>

#include "platform/host/drawing/shown.h"
#include "platform/host/editor/editor.h"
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

bool IsCircle(const PlanCurve& curve) {
  return std::fabs(curve.sweep) > 2 * std::numbers::pi - 1e-9;
}

// Points are offered; the nearest one within the aperture stays, of equally near ones the first.
class SnapSearch {
 public:
  SnapSearch(const AcGePoint3d& pointer, int modes) : pointer_(pointer), modes_(modes) {}
  const std::optional<Snap>& Best() const { return best_; }

  // Offers the ends and middles of what is near, and returns it.
  std::vector<Piece> FindPieces() {
    std::vector<Piece> near;
    int smoothPaths = 0;
    for (const auto id : VisibleEntitiesNear(pointer_, aperture_)) {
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
          if (Away(curve) > aperture_) continue;
          if (!path->smooth && !IsCircle(curve)) OfferEnds({curve});
          const bool isArc = !path->smooth && curve.sweep != 0;
          near.push_back({curve, number, isArc ? curve.centre : path->centre});
        }
        if (path->smooth && !path->closed && near.size() > before) OfferEnds(curves);
      }
    }
    return near;
  }

  // Of one piece with those behind it.
  void OfferCrossings(const std::vector<Piece>& near, size_t first) {
    const auto& [curve, smoothPath, centre] = near[first];
    std::vector<AcGePoint3d> crossings;
    for (size_t i = first + 1; i < near.size(); i++)
      if (smoothPath == 0 || smoothPath != near[i].smoothPath) Meet(curve, near[i].curve, crossings);
    for (const auto& crossing : crossings) Offer(crossing, SnapMark::Intersection);
  }

  void OfferFoot(const Piece& piece, const AcGePoint3d& from) {
    const double part = piece.curve.PartAt(from);
    const auto foot = piece.curve.PointAt(part);
    const AcGeVector3d across = AcGeVector3d(from.x - foot.x, from.y - foot.y).normal();
    // Where the foot lies beyond an end, the nearest point is that end. Arcs of one curve join less exactly.
    const double least = piece.smoothPath ? 1e-3 : 1e-6;
    if (std::fabs(across.dotProduct(piece.curve.DirectionAt(part))) < least)
      Offer(foot, SnapMark::Perpendicular);
  }

  // A centre lies away from its arc: the pointer on the arc asks for it.
  void TakeCentre(const std::vector<Piece>& near) {
    const auto nearest = std::min_element(near.begin(), near.end(), [&](const Piece& a, const Piece& b) {
      return a.centre.has_value() != b.centre.has_value() ? a.centre.has_value()
                                                          : Away(a.curve) < Away(b.curve);
    });
    if (nearest != near.end() && nearest->centre) best_ = Snap{*nearest->centre, SnapMark::Centre};
  }

  void OfferNearest(const std::vector<Piece>& near) {
    for (const auto& piece : near)
      Offer(piece.curve.PointAt(piece.curve.PartAt(pointer_)), SnapMark::Nearest);
  }

 private:
  double Away(const PlanCurve& curve) const {
    return PlanDistance(curve.PointAt(curve.PartAt(pointer_)), pointer_);
  }
  void Offer(const AcGePoint3d& point, SnapMark mark) {
    const double distance = PlanDistance(point, pointer_);
    if (distance > bestDistance_ || (best_ && distance == bestDistance_)) return;
    bestDistance_ = distance;
    best_ = Snap{point, mark};
  }
  void OfferEnds(const std::vector<PlanCurve>& whole) {
    if (modes_ & endBit) {
      Offer(whole.front().from, SnapMark::End);
      Offer(whole.back().to, SnapMark::End);
    }
    if (const auto middle = PointAlong(whole, LengthOf(whole) / 2); middle && (modes_ & middleBit))
      Offer(*middle, SnapMark::Middle);
  }

  const AcGePoint3d pointer_;
  const int modes_;
  const double aperture_ = aperturePixels * CurrentView().PixelSize();
  double bestDistance_ = aperture_;
  std::optional<Snap> best_;
};
}  // namespace

std::optional<Snap> FindSnap(const AcGePoint3d& pointer, const AcGePoint3d* base) {
  const int modes = GetShortVariable(L"OSMODE");
  if ((modes & snapsOff) || !(modes & ~snapsOff)) return std::nullopt;
  SnapSearch search(pointer, modes);
  const auto near = search.FindPieces();
  for (size_t i = 0; i < near.size(); i++) {
    if (modes & crossingBit) search.OfferCrossings(near, i);
    if ((modes & footBit) && base) search.OfferFoot(near[i], ToWorld(*base));
  }
  if ((modes & centreBit) && !search.Best()) search.TakeCentre(near);
  if ((modes & nearestBit) && !search.Best()) search.OfferNearest(near);
  return search.Best();
}

void SwitchSnaps() {
  const int modes = GetShortVariable(L"OSMODE") ^ snapsOff;
  SetVariable(L"OSMODE", modes);
  PrintText(modes & snapsOff ? L" <捕捉关>" : L" <捕捉开>");
}
