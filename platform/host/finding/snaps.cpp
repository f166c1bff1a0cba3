// Finds the snap point nearest to the pointer.
#include "platform/host/finding/snaps.h"

#include "platform/host/editor/system_variables.h"
#include "platform/host/finding/hit_tests.h"
#include "platform/host/finding/selection.h"

static constexpr int endBit = 1, middleBit = 2, centreBit = 4, crossingBit = 32, footBit = 128,
                     nearestBit = 512, snapsOff = 16384;
static constexpr double aperturePixels = 10;

std::optional<Snap> FindSnap(const AcGePoint3d& pointer, const AcGePoint3d* base) {
  const int modes = GetShortVariable(L"OSMODE");
  if ((modes & snapsOff) || !(modes & ~snapsOff)) return std::nullopt;
  const double aperture = aperturePixels * CurrentView().PixelSize();

  std::vector<PlanCurve> near;
  for (const auto id : VisibleEntitiesNear(pointer, aperture)) {
    const auto* entity = AcDbEntity::cast(LiveObject(id));
    if (!entity) continue;
    for (const auto& drawn : entity->GetPicture().shapes) {
      const auto* path = std::get_if<DrawnPath>(&drawn.shape);
      if (!path) continue;
      for (const auto& curve : CurvesOf(*path))
        if (PlanDistance(curve.PointAt(curve.PartAt(pointer)), pointer) <= aperture) near.push_back(curve);
    }
  }

  std::optional<Snap> best;
  double bestDistance = aperture;
  const auto offer = [&](const AcGePoint3d& point, SnapMark mark) {
    const double distance = PlanDistance(point, pointer);
    if (distance > bestDistance || (best && distance == bestDistance)) return;
    bestDistance = distance;
    best = Snap{point, mark};
  };
  for (size_t i = 0; i < near.size(); i++) {
    const auto& curve = near[i];
    if (modes & endBit) {
      offer(curve.from, SnapMark::End);
      offer(curve.to, SnapMark::End);
    }
    if (modes & middleBit) offer(curve.PointAt(0.5), SnapMark::Middle);
    if (modes & crossingBit) {
      std::vector<AcGePoint3d> crossings;
      for (size_t j = i + 1; j < near.size(); j++) Meet(curve, near[j], crossings);
      for (const auto& crossing : crossings) offer(crossing, SnapMark::Intersection);
    }
    if ((modes & footBit) && base)
      offer(curve.PointAt(curve.PartAt(ToWorld(*base))), SnapMark::Perpendicular);
  }
  // A centre lies away from its arc: the pointer on the arc asks for it.
  if ((modes & centreBit) && !best)
    for (const auto& curve : near)
      if (curve.sweep != 0) best = Snap{curve.centre, SnapMark::Centre};
  if ((modes & nearestBit) && !best)
    for (const auto& curve : near) offer(curve.PointAt(curve.PartAt(pointer)), SnapMark::Nearest);
  return best;
}
