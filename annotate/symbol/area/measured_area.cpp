// Measures areas and shows which they are.
#include "annotate/symbol/area/measured_area.h"

#include <numbers>

#include "annotate/dimension/crossed/block_leaves.h"
#include "annotate/dimension/crossed/part_curves.h"
#include "annotate/frame/layers/layer_list.h"
#include "annotate/frame/sheets.h"
#include "platform/host/drawing/block.h"
#include "platform/host/drawing/clipped_picture.h"
#include "platform/host/drawing/database.h"
#include "platform/host/drawing/shown.h"
#include "platform/host/entities/arcs.h"
#include "platform/host/entities/block_reference.h"
#include "platform/host/entities/hatch.h"
#include "platform/host/entities/polyline.h"
#include "platform/host/finding/regions.h"
#include "platform/kernel/entities/symbol/red_line.h"
#include "platform/kernel/geometry/point_list.h"
#include "platform/kernel/services/entity_sets.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/prompts.h"

// On a sheet that of what the view shows at the point.
static double SquareMetres(double area, const TADSGePoint3d& point) {
  const double metres = PlanFrame(point).Millimetres(1) / 1000;
  return area * metres * metres;
}

MeasuredArea::~MeasuredArea() {
  for (const AcDbObjectId entity : shown_) TEntitySet(entity).Unhighlight();
}

void MeasuredArea::Show(AcDbObjectId entity) {
  shown_.push_back(entity);
  TEntitySet(entity).Highlight();
}

void MeasuredArea::ShowCopy(std::unique_ptr<AcDbEntity> copy) {
  AcDbDatabase& drawing = *acdbHostApplicationServices()->workingDatabase();
  Show(copies_.emplace_back(drawing.CurrentSpaceId(), std::move(copy)).Id());
}

std::optional<MeasuredArea> MeasureEntity(AcDbObjectId id, const AcGeMatrix3d& toWorld,
                                          const TADSGePoint3d& point) {
  const ObjectGuard<AcDbEntity> original(id, AcDb::kForRead);
  if (!original) return std::nullopt;
  std::unique_ptr<AcDbEntity> copy(static_cast<AcDbEntity*>(original->clone()));
  if (copy->transformBy(toWorld) != Acad::eOk) return std::nullopt;
  MeasuredArea measured;
  measured.leaderStart = point;
  double area = 0;
  if (const auto* const curve = AcDbCurve::cast(copy.get())) {
    AcGePoint3d nearest;
    const bool isPlane = PlanePolyline::cast(curve) || AcDbCircle::cast(curve);
    if (!isPlane || curve->getArea(area) != Acad::eOk) return std::nullopt;
    if (curve->getClosestPointTo(point, nearest) == Acad::eOk) measured.leaderStart = nearest;
  } else if (const auto* const hatch = AcDbHatch::cast(copy.get());
             !hatch || hatch->getArea(area) != Acad::eOk) {
    return std::nullopt;
  }
  measured.squareMetres = SquareMetres(area, point);
  if (toWorld == AcGeMatrix3d::kIdentity)
    measured.Show(id);
  else
    measured.ShowCopy(std::move(copy));
  return measured;
}

constexpr wchar_t kBounds[] =
    L"LINE,ARC,CIRCLE,LWPOLYLINE,POLYLINE,ELLIPSE,SPLINE,VEK_WALL,VEK_CURTAIN_WALL,VEK_COLUMN,VEK_BALCONY,"
    L"VEK_APRON,VEK_STEP,VEK_ASCENT,VEK_AREAREDLINE";

static PlanCurve ToPlanCurve(const ZYGeCurveSegment& segment) {
  if (segment.IsCircle())
    return PlanCurve::Arc(segment.GetCircle().Center(), segment.GetCircle().GetRadius(), 0,
                          2 * std::numbers::pi);
  return PlanCurve::Bulge(segment.StartPoint(), segment.EndPoint(), std::tan(segment.GetBulge() / 4));
}

namespace {

// The curves that bound areas, of all layers that match the pattern.
struct Bounds {
  CString layers;
  std::vector<PlanCurve> curves;
  std::vector<PlanCurve> axes;  // they run through rooms; on layers that the user names they are curves

  void Add(const AcDbEntity& entity);
  void AddReference(const AcDbBlockReference& reference, const AcGeMatrix3d& toWorld, const CString& layer,
                    std::vector<std::vector<AcGePoint3d>> clips = {});
};

// Parts of buildings have their outlines, whole also where doors stand.
void Bounds::Add(const AcDbEntity& entity) {
  auto& to = layers == L"*" && IsOnAxisLayer(entity) ? axes : curves;
  Curves outline;
  if (const auto* const site = TDbAreaRedLine::cast(&entity)) {
    TADSGePointList corners;
    site->GetRedLinePoints(corners);
    for (int i = 0; i < corners.Length(); i++)
      outline.emplace_back(corners[i], corners[(i + 1) % corners.Length()], 0);
  } else if (CString(entity.DxfName()).Left(4) == L"VEK_") {
    outline = CurvesOfPart(entity);
  } else {
    const auto pieces = AcDbCurve::cast(&entity)->Curves();
    to.insert(to.end(), pieces.begin(), pieces.end());
  }
  for (const ZYGeCurveSegment& segment : outline) to.push_back(ToPlanCurve(segment));
}

// What lies on layer 0 lies on that of the reference.
void Bounds::AddReference(const AcDbBlockReference& reference, const AcGeMatrix3d& toWorld,
                          const CString& layer, std::vector<std::vector<AcGePoint3d>> clips) {
  const ObjectGuard<AcDbBlockTableRecord> block(reference.blockTableRecord(), AcDb::kForRead);
  if (!block) return;
  for (auto& corners : reference.ClipCorners(toWorld * reference.blockTransform()))
    clips.push_back(std::move(corners));
  for (const AcGeVector3d& place : reference.Places()) {
    const AcGeMatrix3d transform = toWorld * AcGeMatrix3d::translation(place) * reference.blockTransform();
    for (const AcDbObjectId id : block->EntityIds()) {
      const ObjectGuard<AcDbEntity> entity(id, AcDb::kForRead);
      if (!entity || !IsShown(*entity)) continue;
      const CString own = entity->layer() == L"0" ? layer : entity->layer();
      if (const auto* const nested = AcDbBlockReference::cast(entity.Get())) {
        AddReference(*nested, transform, own, clips);
      } else if (acutWcMatch(entity->DxfName(), kBounds) == RTNORM &&
                 acutWcMatch(WithoutReference(own), layers) == RTNORM) {
        const std::unique_ptr<AcDbEntity> copy(static_cast<AcDbEntity*>(entity->clone()));
        if (copy->transformBy(transform) == Acad::eOk && IsInSight(*copy, clips)) Add(*copy);
      }
    }
  }
}

}  // namespace

static Bounds BoundsInSight(const CString& layers) {
  TADSGePoint3d low, high;
  VekExport::GetScreenCorner(low, high);
  TADSGePointList view;
  for (const TADSGePoint3d& corner : {low, TADSGePoint3d(high.x, low.y), high, TADSGePoint3d(low.x, high.y)})
    view.Append(corner);
  view.TransUCS(0, 1);
  Bounds bounds{layers, {}, {}};
  TPickEntSet found;
  found.Get(L"CP", view, nullptr, TRBList(RTDXF0, kBounds).Append(8, layers));
  for (const AcDbObjectId id : found)
    if (const ObjectGuard<AcDbEntity> bound(id, AcDb::kForRead); bound) bounds.Add(*bound);
  if (g_nRefState == 0) return bounds;
  found.Get(L"CP", view, nullptr, TRBList(RTDXF0, L"INSERT,VEK_INSERT,VEK_BLOCK_INSERT"));
  for (const AcDbObjectId id : found)
    if (const ObjectGuard<AcDbBlockReference> reference(id, AcDb::kForRead); reference)
      bounds.AddReference(*reference, {}, reference->layer());
  return bounds;
}

std::optional<MeasuredArea> MeasureRegion(const TADSGePoint3d& point, const CString& layers) {
  Bounds bounds = BoundsInSight(layers);
  std::vector<Outline> outlines = TraceRegion(bounds.curves, point);
  if (outlines.empty()) {
    bounds.curves.insert(bounds.curves.end(), bounds.axes.begin(), bounds.axes.end());
    outlines = TraceRegion(bounds.curves, point);
  }
  if (outlines.empty()) return std::nullopt;
  MeasuredArea measured;
  measured.leaderStart = point;
  for (const Outline& outline : outlines) {
    measured.squareMetres += SquareMetres(SignedArea(outline), point);  // islands run the other way round
    measured.ShowCopy(AsPolyline(outline));
  }
  return measured;
}
