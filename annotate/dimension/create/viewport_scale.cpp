// Looks through the viewports of a layout into the model.
#include "annotate/dimension/create/viewport_scale.h"

#include <algorithm>

#include "annotate/frame/point_relations.h"
#include "platform/host/drawing/database.h"
#include "platform/host/entities/arcs.h"
#include "platform/host/entities/lines.h"
#include "platform/host/entities/viewport.h"
#include "platform/host/finding/spatial_index.h"
#include "platform/kernel/entities/building/opening.h"
#include "platform/kernel/services/adding.h"
#include "platform/kernel/services/scale.h"

// Finds the viewport of the current layout that holds a paper point, carries the point over into
// model coordinates, and tells whether something measurable is drawn near it there.
// FindViewportAtPoint works on a set that the caller passes in, as AllViewports gathers it from
// the whole drawing, so it does the filtering by layout itself. It ends in IsNearModelGeometry,
// which takes rough candidates from the spatial index and then tests their outlines and, for
// openings, their exploded pieces.
TPickEntSet AllViewports() {
  TPickEntSet viewports;
  viewports.Get(L"X", nullptr, nullptr, TRBList(RTDXF0, L"VIEWPORT"));
  return viewports;
}

static ZYGePoly2D FrameOf(const AcDbViewport& viewport) {
  const auto& centre = viewport.centerPoint();
  const double x = viewport.width() / 2, y = viewport.height() / 2;
  ZYGePoly2D frame(1);
  for (const auto& [sx, sy] : {std::pair(-1, -1), {1, -1}, {1, 1}, {-1, 1}})
    frame.AppendNode({centre.x + sx * x, centre.y + sy * y, centre.z});
  return frame;
}

// The first viewport that fits is returned, so where two overlap the order of the set decides. An
// empty result has number 0.
ViewportHit FindViewportAtPoint(const TADSGePoint3d& point, const TPickEntSet& viewports) {
  const auto paper = acdbHostApplicationServices()->workingDatabase()->CurrentSpaceId();
  for (const auto id : viewports) {
    const ObjectGuard<AcDbViewport> viewport(id, AcDb::kForRead);
    if (!viewport || viewport->blockId() != paper || viewport->number() <= 1 ||
        GetPtPolyRelation(point, FrameOf(*viewport)) != kInside)
      continue;
    const auto& centre = viewport->centerPoint();
    const auto& view = viewport->viewCenter();
    const double scale = viewport->customScale();
    // The offset from the viewport's centre on paper is divided by the scale and added to the
    // view's centre. With scale 0.01, centre x 200, view x 5000 and a point at x 210, the model x
    // is 5000 + 10 / 0.01 = 6000.
    const TADSGePoint3d inModel(view.x + (point.x - centre.x) / scale, view.y + (point.y - centre.y) / scale);
    return {viewport->number(), scale, IsNearModelGeometry(inModel)};
  }
  return {};
}

// Segments without length never count, and the distance itself is excluded.
static bool PassesNear(const ZYGeCurveSegment& segment, const TADSGePoint3d& point, double distance) {
  return segment.GetLength() > 0 && segment.closestPointTo(point).Distance2d(point) < distance;
}

static bool OpeningPassesNear(const TDbOpening& opening, const TADSGePoint3d& point, double reach) {
  // Only lines and arcs among the pieces are tested; other kinds are passed over.
  const auto pieces = ExplodedPieces(opening);
  return std::any_of(pieces.begin(), pieces.end(), [&](const auto& piece) {
    if (const auto* const line = AcDbLine::cast(piece.get()))
      return PassesNear(ZYGeLine(line->startPoint(), line->endPoint()), point, reach);
    const auto* const arc = AcDbArc::cast(piece.get());
    return arc && PassesNear(ZYGeArc(arc->center(), arc->radius(), arc->startAngle(), arc->endAngle()), point,
                             reach);
  });
}

bool IsNearModelGeometry(const TADSGePoint3d& point) {
  auto* const drawing = acdbHostApplicationServices()->workingDatabase();
  if (!drawing) return false;
  const double reach = FromMillimetres(100);
  // Half the side of the search square. It must not be smaller than the larger of the two
  // distances tested below, or the index would hold back entities that count.
  const AcGeVector3d corner(reach, reach, 0);
  // Only what may lie near is looked at: this runs at every move of the pointer.
  const auto candidates = SpatialIndex::Of(*drawing).Candidates(
      drawing->ModelSpaceId(), AcGePoint3d(point) - corner, AcGePoint3d(point) + corner);
  for (const auto id : candidates) {
    const ZYGePoly2D outline{TEntitySet(id)};
    for (int i = 0; i < outline.TotalSegments(); i++) {
      ZYGeCurveSegment segment;
      if (outline.Nth(i, segment) == RTNORM && PassesNear(segment, point, reach / 2)) return true;
    }
    // An opening gets a second chance through its pieces, with twice the distance: one whose
    // outline lies 70 mm away still counts if a piece does.
    const auto* const opening = TDbOpening::cast(LiveObject(id));
    if (opening && OpeningPassesNear(*opening, point, reach)) return true;
  }
  return false;
}
