// Finds the snap point nearest to the pointer.
#include "platform/host/finding/snaps.h"

#include <algorithm>
#include <numbers>

#include "platform/host/drawing/shown.h"
#include "platform/host/editor/system_variables.h"
#include "platform/host/entities/viewport.h"
#include "platform/host/finding/hit_tests.h"
#include "platform/host/finding/spatial_index.h"

static constexpr int endBit = 1, middleBit = 2, centreBit = 4, crossingBit = 32, footBit = 128,
                     nearestBit = 512;
static constexpr double aperturePixels = 10;
static constexpr size_t mostNear = 200;  // nobody aims at one among more

// Arcs and circles are drawn as two halves, which meet where no user sees an end.
static std::vector<PlanCurve> WholeCurvesOf(const DrawnPath& path) {
  auto curves = EdgesOf(path);
  if (curves.size() != 2 || path.bulges.size() != 2 || path.bulges[0] == 0) return curves;
  const PlanCurve &first = curves[0], &second = curves[1];
  const double near = 1e-6 * first.radius;
  if (path.bulges[0] != path.bulges[1] || PlanDistance(first.centre, second.centre) > near) return curves;
  return {PlanCurve::Arc(first.centre, first.radius, first.startAngle, first.sweep + second.sweep)};
}

static bool IsCircle(const PlanCurve& curve) {
  return std::fabs(curve.sweep) > 2 * std::numbers::pi - 1e-9;
}

namespace {
// A piece of a path. Of one curve drawn as many arcs all have the same number; they have no ends of their
// own.
struct Piece {
  PlanCurve curve;
  int smoothPath = 0;
  std::optional<AcGePoint3d> centre;
  double away = 0;  // from the pointer
};

// One space, as seen where the pointer is: the current one, or the model through a view of the sheet. All
// points and lengths are those of that space.
struct Sight {
  AcDbObjectId space;
  AcGePoint3d pointer;
  std::optional<AcGePoint3d> base;
  double aperture;
  std::vector<AcGePoint3d> frame;  // nothing beyond it shows; empty: everything does
  FrozenLayers frozen;             // in this view
};

struct Found {
  Snap snap;
  double away = 0;  // from the pointer, where that met it
  // Ends, crossings and the like come before centres, and these before the nearest point of a curve.
  int Rank() const { return snap.mark == SnapMark::Nearest ? 2 : snap.mark == SnapMark::Centre ? 1 : 0; }
  bool operator<(const Found& other) const {
    return std::pair(Rank(), away) < std::pair(other.Rank(), other.away);
  }
};

// Points are offered; the nearest one within the aperture stays, of equally near ones the first.
class SnapSearch {
 public:
  SnapSearch(const Sight& sight, int modes) : sight_(sight), frame_(sight.frame), modes_(modes) {}

  std::optional<Found> Find(AcDbDatabase& drawing) {
    const AcGeVector3d reach(sight_.aperture, sight_.aperture);
    const AcGePoint3d low = sight_.pointer - reach, high = sight_.pointer + reach;
    auto& index = SpatialIndex::Of(drawing);
    for (const auto id : index.Candidates(sight_.space, low, high)) {
      const auto* const entity = AcDbEntity::cast(LiveObject(id));
      if (!entity || CurrentView().IsBlanked(id) || !IsShown(*entity, sight_.frozen)) continue;
      Picture near, room;
      for (const auto& drawn :
           ShownPart(*entity, index.PartNear(*entity, low, high, near), room, sight_.frozen).shapes)
        if (const auto* path = std::get_if<DrawnPath>(&drawn.shape); path && drawn.colour != -1)
          LookAt(*path, drawn.aim);
    }
    TakeNearest(near_);
    TakeNearest(marks_);
    for (size_t i = 0; i < near_.size() && near_[i].away < bestDistance_; i++) {
      if (modes_ & crossingBit) OfferCrossings(i);
      if ((modes_ & footBit) && sight_.base) OfferFoot(near_[i], *sight_.base);
    }
    if ((modes_ & centreBit) && !best_) TakeCentre();
    if ((modes_ & nearestBit) && !best_) OfferNearest();
    if (!best_) return std::nullopt;
    best_->showsWay = best_->mark == SnapMark::Perpendicular || best_->mark == SnapMark::Centre ||
                      (sight_.base && IsInLineWithBase(drawing));
    return Found{*best_, bestDistance_};
  }

 private:
  // Offers ends and middles, and keeps what is near.
  void LookAt(const DrawnPath& path, Aim aim) {
    if (aim == Aim::Nothing || aim == Aim::Pattern) return;
    if (aim == Aim::Middle)
      return OfferEnd(path.vertices.front() + (path.vertices.back() - path.vertices.front()) / 2);
    const bool isMark = aim != Aim::Points;
    const auto curves = WholeCurvesOf(path);
    const int number = path.smooth ? ++smoothPaths_ : 0;
    bool isNear = false;
    for (const auto& curve : curves) {
      const double away = PlanDistance(curve.NearestTo(sight_.pointer), sight_.pointer);
      if (away > bestDistance_ * (1 + 1e-9)) continue;  // its points are further, however they round
      isNear = true;
      if (!isMark && !path.smooth && !IsCircle(curve)) OfferEnds({curve});
      const bool isArc = !path.smooth && curve.sweep != 0;
      (isMark ? marks_ : near_).push_back({curve, number, isArc ? curve.centre : path.centre, away});
    }
    if (!isNear) return;
    if (isMark) {
      OfferEnd(curves.front().from);
      if (aim == Aim::Ends) OfferEnd(curves.back().to);
    } else if (path.smooth && !path.closed) {
      OfferEnds(curves);
    }
  }

  static void TakeNearest(std::vector<Piece>& pieces) {
    const auto isNearer = [](const Piece& a, const Piece& b) { return a.away < b.away; };
    if (pieces.size() > mostNear) {
      std::nth_element(pieces.begin(), pieces.begin() + mostNear, pieces.end(), isNearer);
      pieces.resize(mostNear);
    }
    std::stable_sort(pieces.begin(), pieces.end(), isNearer);
  }

  // Of one piece with those before it, which are nearer.
  void OfferCrossings(size_t last) {
    const auto& [curve, smoothPath, centre, away] = near_[last];
    std::vector<AcGePoint3d> crossings;
    for (size_t i = 0; i < last; i++)
      if (smoothPath == 0 || smoothPath != near_[i].smoothPath) Meet(curve, near_[i].curve, crossings);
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

  // By a line near either. Rounded coordinates may turn it by a thousandth.
  bool IsInLineWithBase(AcDbDatabase& drawing) const {
    const AcGePoint3d &point = best_->point, &base = *sight_.base;
    const auto leads = [&](const Piece& piece) {
      PlanCurve line = piece.curve;
      line.endlessStart = line.endlessEnd = true;
      const double aside =
          PlanDistance(line.NearestTo(point), point) + PlanDistance(line.NearestTo(base), base);
      return line.sweep == 0 && aside < 1e-3 * PlanDistance(base, point);
    };
    if (std::any_of(near_.begin(), near_.end(), leads)) return true;
    Sight there = sight_;
    there.pointer = base;
    SnapSearch atBase(there, 0);
    atBase.Find(drawing);
    return std::any_of(atBase.near_.begin(), atBase.near_.end(), leads);
  }

  // A centre lies away from its arc: the pointer on the arc asks for it.
  void TakeCentre() {
    const auto nearest =
        std::find_if(near_.begin(), near_.end(), [](const Piece& piece) { return piece.centre.has_value(); });
    if (nearest == near_.end()) return;
    best_ = Snap{*nearest->centre, SnapMark::Centre};
    bestDistance_ = nearest->away;
  }

  void OfferNearest() {
    for (const auto* const pieces : {&near_, &marks_})
      for (const auto& piece : *pieces) Offer(piece.curve.NearestTo(sight_.pointer), SnapMark::Nearest);
  }

  void Offer(const AcGePoint3d& point, SnapMark mark) {
    const double distance = PlanDistance(point, sight_.pointer);
    if (distance > bestDistance_ || (best_ && distance == bestDistance_)) return;
    if (!sight_.frame.empty() && !frame_.Holds(point)) return;
    bestDistance_ = distance;
    best_ = Snap{point, mark};
  }
  void OfferEnd(const AcGePoint3d& point) {
    if (modes_ & endBit) Offer(point, SnapMark::End);
  }
  void OfferEnds(const std::vector<PlanCurve>& whole) {
    OfferEnd(whole.front().from);
    OfferEnd(whole.back().to);
    if (!(modes_ & middleBit)) return;
    if (const auto middle = PointAlong(whole, LengthOf(whole) / 2)) Offer(*middle, SnapMark::Middle);
  }

  const Sight& sight_;
  const Region frame_;
  const int modes_;
  int smoothPaths_ = 0;
  std::vector<Piece> near_, marks_;
  double bestDistance_ = sight_.aperture;
  std::optional<Snap> best_;
};

// A view of the sheet that the pointer is in.
std::optional<Sight> SightThrough(const AcDbViewport& view, const Sight& sheet, AcDbObjectId model) {
  if (view.number() <= 1 || !view.isOn() || !Region(view.Frame()).Holds(sheet.pointer)) return std::nullopt;
  const auto toModel = view.ModelToPaper().inverse();
  Sight sight{model,        toModel * sheet.pointer, std::nullopt, sheet.aperture * toModel.scale(),
              view.Frame(), view.FrozenLayers()};
  if (sheet.base) sight.base = toModel * *sheet.base;
  for (auto& corner : sight.frame) corner = toModel * corner;
  return sight;
}
}  // namespace

std::optional<Snap> FindSnap(const AcGePoint3d& pointer, const AcGePoint3d* base) {
  const int modes = GetShortVariable(L"OSMODE");
  auto* const drawing = acdbHostApplicationServices()->workingDatabase();
  if ((modes & snapsOff) || !(modes & ~snapsOff) || !drawing) return std::nullopt;
  Sight here{
      drawing->CurrentSpaceId(), pointer, std::nullopt, aperturePixels * CurrentView().PixelSize(), {}, {}};
  if (base) here.base = ToWorld(*base);
  std::vector<Found> found;
  if (const auto own = SnapSearch(here, modes).Find(*drawing)) found.push_back(*own);
  if (here.space == drawing->PaperSpaceId())
    for (const auto id : SpatialIndex::Of(*drawing).Candidates(here.space, pointer, pointer)) {
      const auto* const view = AcDbViewport::cast(LiveObject(id));
      const auto sight = view ? SightThrough(*view, here, drawing->ModelSpaceId()) : std::nullopt;
      auto behind = sight ? SnapSearch(*sight, modes).Find(*drawing) : std::nullopt;
      if (!behind) continue;
      behind->snap.point = view->ModelToPaper() * behind->snap.point;
      behind->away *= view->customScale();
      found.push_back(*behind);
    }
  const auto best = std::min_element(found.begin(), found.end());
  return best == found.end() ? std::nullopt : std::optional(best->snap);
}
