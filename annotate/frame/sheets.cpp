// Looks through the viewports of a layout into the model.
#include "annotate/frame/sheets.h"

#include <algorithm>

#include "annotate/frame/point_relations.h"
#include "platform/host/drawing/block.h"
#include "platform/host/drawing/layout.h"
#include "platform/host/drawing/tables.h"
#include "platform/host/editor/system_variables.h"
#include "platform/host/entities/arcs.h"
#include "platform/host/entities/lines.h"
#include "platform/host/entities/viewport.h"
#include "platform/host/finding/spatial_index.h"
#include "platform/kernel/entities/building/opening.h"
#include "platform/kernel/services/adding.h"
#include "platform/kernel/services/scale.h"
#include "platform/kernel/services/styles.h"

// Finds which viewport of a sheet a point belongs to, and turns that into the matrices and scale
// for measuring there. ViewportsNear fetches candidates from the spatial index, the Find functions
// choose one by its frame, and HitOf adds the way from paper to model and whether something is
// drawn near. PlanFrame is built from such a hit and converts lengths, on which DimStyleAt bases
// its factor. A hit with number 0 means no view, and PlanFrame then falls back to the current
// space.
static ZYGePoly2D FrameOf(const AcDbViewport& viewport) {
  ZYGePoly2D frame(1);
  for (const AcGePoint3d& corner : viewport.Frame()) frame.AppendNode(corner);
  frame.Compress();
  return frame;
}

// A segment without length is turned down before the nearest point is asked for. The limit itself
// no longer counts as near.
static bool PassesNear(const ZYGeCurveSegment& segment, const TADSGePoint3d& point, double distance) {
  return segment.GetLength() > 0 && segment.closestPointTo(point).Distance2d(point) < distance;
}

// An opening is tested by the lines and arcs it explodes into. A piece of another kind fails both
// casts and counts as not near.
static bool OpeningPassesNear(const TDbOpening& opening, const TADSGePoint3d& point, double reach) {
  const auto pieces = ExplodedPieces(opening);
  return std::any_of(pieces.begin(), pieces.end(), [&](const auto& piece) {
    if (const auto* const line = AcDbLine::cast(piece.get()))
      return PassesNear(ZYGeLine(line->startPoint(), line->endPoint()), point, reach);
    const auto* const arc = AcDbArc::cast(piece.get());
    return arc && PassesNear(ZYGeArc(arc->center(), arc->radius(), arc->startAngle(), arc->endAngle()), point,
                             reach);
  });
}

// A line, wall or other outline of model space passes within 50 mm of the point, or a part of an opening
// within 100 mm.
static bool IsNearModelGeometry(const TADSGePoint3d& point) {
  auto* const drawing = acdbHostApplicationServices()->workingDatabase();
  if (!drawing) return false;
  const double reach = FromMillimetres(100);
  // The box is as wide as the larger of the two limits, so one query serves both: outlines are
  // then held to half of it, openings to the whole.
  const AcGeVector3d corner(reach, reach, 0);
  // Only what may lie near is looked at: this runs at every move of the pointer.
  const auto candidates = SpatialIndex::Of(*drawing).Candidates(
      drawing->ModelSpaceId(), AcGePoint3d(point) - corner, AcGePoint3d(point) + corner);
  for (const auto id : candidates) {
    // An entity that yields no segments skips the loop but still gets the test for openings below.
    const ZYGePoly2D outline{TEntitySet(id)};
    for (int i = 0; i < outline.TotalSegments(); i++) {
      ZYGeCurveSegment segment;
      if (outline.Nth(i, segment) == RTNORM && PassesNear(segment, point, reach / 2)) return true;
    }
    const auto* const opening = TDbOpening::cast(LiveObject(id));
    if (opening && OpeningPassesNear(*opening, point, reach)) return true;
  }
  return false;
}

// The viewports of the sheet that lie between two points, some beside them.
static std::vector<const AcDbViewport*> ViewportsNear(const AcGePoint3d& low, const AcGePoint3d& high) {
  std::vector<const AcDbViewport*> viewports;
  auto* const drawing = acdbHostApplicationServices()->workingDatabase();
  // In model space the list stays empty, which is how the Find functions come to return number 0
  // there.
  if (!drawing || !VekExport::IsPaperSpace()) return viewports;
  for (const auto id : SpatialIndex::Of(*drawing).Candidates(drawing->PaperSpaceId(), low, high)) {
    const auto* const viewport = AcDbViewport::cast(LiveObject(id));
    if (viewport && viewport->number() > 1 && viewport->isOn()) viewports.push_back(viewport);
  }
  return viewports;
}

static ViewportHit HitOf(const AcDbViewport& viewport, const AcGePoint3d& point) {
  // Nearness is tested after mapping into the model, so the limits are lengths of the building: 50
  // mm there is only half a millimetre on paper in a view at 1:100.
  const auto toModel = viewport.ModelToPaper().inverse();
  return {viewport.number(), IsNearModelGeometry(toModel * point), toModel, viewport.width()};
}

ViewportHit FindViewportAtPoint(const TADSGePoint3d& point) {
  ViewportHit best;
  double bestArea = 0;
  for (const auto* const viewport : ViewportsNear(point, point)) {
    if (GetPtPolyRelation(point, FrameOf(*viewport)) != kInside) continue;
    const ViewportHit hit = HitOf(*viewport, point);
    const double area = viewport->width() * viewport->height();
    // Pairs compare their first part first, and false sorts before true, so a view with geometry
    // near wins whatever its area. A plan with a wall at the point beats a smaller detail that is
    // empty there; if both show something, the smaller area decides. On a tie the earlier one
    // stays, and number 0 lets the first hit through.
    if (best.number && std::pair(!hit.nearGeometry, area) >= std::pair(!best.nearGeometry, bestArea))
      continue;
    best = hit;
    bestArea = area;
  }
  return best;
}

static constexpr double kUnderView = 30;  // mm on the sheet: how far below its view a title may stand

ViewportHit FindViewportOfTitle(const TADSGePoint3d& point) {
  const AcDbViewport* above = nullptr;
  // The box reaches upwards only: for a title at y = 100 it ends at y = 130, and a view counts
  // when its lower edge is above the title. Of several the narrowest is taken.
  for (const auto* const viewport : ViewportsNear(point, point + TADSGePoint3d(0, kUnderView))) {
    TADSGePoint3d low, high;
    FrameOf(*viewport).GetExtend(low, high);
    if (low.y > point.y && (!above || viewport->width() < above->width())) above = viewport;
  }
  // The view of the whole plan may reach behind a detail and its title.
  const ViewportHit around = FindViewportAtPoint(point);
  // A view around the title gives way when it shows nothing near, which also covers there being
  // none, or when it is wider. With a wall of a 400 wide plan behind the title, an 80 wide detail
  // above still gets it.
  const bool isUnder = above && (!around.nearGeometry || above->width() < around.width);
  // The title lies outside the frame of the view above, but that view's matrix maps it all the
  // same.
  return isUnder ? HitOf(*above, point) : around;
}

ViewportHit FindViewportOfHeight(const TADSGePoint3d& point) {
  const ViewportHit around = FindViewportAtPoint(point);
  if (around.number) return around;
  constexpr double kBesideView = 30;  // mm on the sheet
  const AcGeVector3d reach(kBesideView, 0, 0);
  const AcDbViewport* beside = nullptr;
  double least = kBesideView;
  for (const auto* const viewport : ViewportsNear(point - reach, point + reach)) {
    TADSGePoint3d low, high;
    FrameOf(*viewport).GetExtend(low, high);
    // Negative between the two sides, otherwise the distance to the nearer one. For a frame from x
    // = 100 to 300, a point at 320 gives max(-220, 20) = 20, and one at 200 gives -100.
    const double apart = std::max(low.x - point.x, point.x - high.x);
    // Each match lowers the limit for the next, so the nearest view remains; of two equally near
    // the later one wins.
    if (apart <= least && low.y <= point.y && point.y <= high.y) beside = viewport, least = apart;
  }
  return beside ? HitOf(*beside, point) : around;
}

PlanFrame::PlanFrame(const ViewportHit& view)
    : toUcs(UcsToWorld().inverse()), isBareSheet(!view.number && VekExport::IsPaperSpace()) {
  // Without a view toWorld stays the identity and toUcs that of the current space.
  if (!view.number) return;
  toWorld = view.toModel;
  // The right-hand matrix acts first: from paper to the model's world, then into the model's UCS.
  // The current UCS would be that of the sheet.
  toUcs = acdbHostApplicationServices()->workingDatabase()->ModelUcs().inverse() * toWorld;
}

// A made-up hit with an identity matrix takes the branch for views. So isBareSheet stays false and
// toUcs comes from the model's UCS even while a sheet is current.
PlanFrame PlanFrame::OfPlan() {
  ViewportHit asItLies;
  asItLies.number = 1;  // 0 is the paper beside all views
  return PlanFrame(asItLies);
}

// In a view at 1:100 of a plan in millimetres toWorld scales by 100, so 5000 is drawn 50 long and
// Measured(50) gives 5000 again. On the bare sheet the two are not inverse: this one divides by
// the print scale, Measured takes the paper length as it is.
double PlanFrame::Drawn(double millimetres) const {
  return FromMillimetres(millimetres) / (isBareSheet ? ModelPScale() : toWorld.scale());
}

double PlanFrame::Measured(double drawn) const {
  return drawn * (isBareSheet ? FromMillimetres(1) : toWorld.scale());
}

// On the bare sheet the unit cancels out and the drawn length comes back unchanged, as 420 does in
// the test.
double PlanFrame::Millimetres(double drawn) const {
  return Measured(drawn) / FromMillimetres(1);
}

AcDbObjectId DimStyleAt(const TADSGePoint3d& place, AcDbObjectId style, bool* made) {
  const auto* const plain = AcDbDimStyleTableRecord::cast(LiveObject(style));
  if (!plain) return {};
  DimensionNumbers numbers(*plain);
  // Multiplied, not set, so that a factor the style already has is kept. A view that shows the
  // plan at 1:100 in the same unit adds a factor of 100.
  numbers.factor *= PlanFrame(place).Measured(1);
  return InitScaledDimStyle(style, numbers, nullptr, made);
}

// Goes from the entity to the block that owns it and on to that block's layout. Where a link is
// missing the current layout stays.
void GoToLayoutOf(AcDbObjectId entity) {
  const auto* const object = AcDbEntity::cast(LiveObject(entity));
  const auto* const space = object ? AcDbBlockTableRecord::cast(LiveObject(object->ownerId())) : nullptr;
  const auto* const layout = space ? AcDbLayout::cast(LiveObject(space->getLayoutId())) : nullptr;
  if (layout && layout->objectId() != CurrentLayout(*object->database()))
    SetVariable(L"CTAB", layout->Name());
}
