// Measures areas and shows which they are.
#include "annotate/symbol/area/measured_area.h"

#include "annotate/frame/layers/layer_list.h"
#include "platform/host/drawing/block.h"
#include "platform/host/drawing/database.h"
#include "platform/host/entities/arcs.h"
#include "platform/host/entities/block_reference.h"
#include "platform/host/entities/hatch.h"
#include "platform/host/finding/regions.h"
#include "platform/kernel/geometry/point_list.h"
#include "platform/kernel/services/entity_sets.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/prompts.h"
#include "platform/kernel/services/scale.h"

static double SquareMetres(double area) {
  const double metre = FromMillimetres(1000);
  return area / metre / metre;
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
    if (curve->getArea(area) != Acad::eOk) return std::nullopt;
    if (curve->getClosestPointTo(point, nearest) == Acad::eOk) measured.leaderStart = nearest;
  } else if (const auto* const hatch = AcDbHatch::cast(copy.get());
             !hatch || hatch->getArea(area) != Acad::eOk) {
    return std::nullopt;
  }
  measured.squareMetres = SquareMetres(area);
  if (toWorld == AcGeMatrix3d::kIdentity)
    measured.Show(id);
  else
    measured.ShowCopy(std::move(copy));
  return measured;
}

// What lies on layer 0 lies on that of the reference.
static void AddCurvesOf(const AcDbBlockReference& reference, const AcGeMatrix3d& toWorld,
                        const CString& layer, const CString& pattern, std::vector<PlanCurve>& curves) {
  const ObjectGuard<AcDbBlockTableRecord> block(reference.blockTableRecord(), AcDb::kForRead);
  if (!block) return;
  for (const AcGeVector3d& place : reference.Places()) {
    const AcGeMatrix3d transform = toWorld * AcGeMatrix3d::translation(place) * reference.blockTransform();
    for (const AcDbObjectId id : block->EntityIds()) {
      const ObjectGuard<AcDbEntity> entity(id, AcDb::kForRead);
      if (!entity) continue;
      const CString own = entity->layer() == L"0" ? layer : entity->layer();
      if (const auto* const nested = AcDbBlockReference::cast(entity.Get())) {
        AddCurvesOf(*nested, transform, own, pattern, curves);
      } else if (AcDbCurve::cast(entity.Get()) && acutWcMatch(WithoutReference(own), pattern) == RTNORM) {
        std::unique_ptr<AcDbCurve> copy(static_cast<AcDbCurve*>(entity->clone()));
        if (copy->transformBy(transform) != Acad::eOk) continue;
        const auto pieces = copy->Curves();
        curves.insert(curves.end(), pieces.begin(), pieces.end());
      }
    }
  }
}

static std::vector<PlanCurve> CurvesInSight(const CString& layers) {
  TADSGePoint3d low, high;
  VekExport::GetScreenCorner(low, high);
  TADSGePointList view;
  for (const TADSGePoint3d& corner : {low, TADSGePoint3d(high.x, low.y), high, TADSGePoint3d(low.x, high.y)})
    view.Append(corner);
  view.TransUCS(0, 1);
  std::vector<PlanCurve> curves;
  TPickEntSet found;
  found.Get(L"CP", view, nullptr,
            TRBList(RTDXF0, L"LINE,ARC,CIRCLE,LWPOLYLINE,POLYLINE,ELLIPSE,SPLINE").Append(8, layers));
  for (const AcDbObjectId id : found)
    if (const ObjectGuard<AcDbCurve> curve(id, AcDb::kForRead); curve) {
      const auto pieces = curve->Curves();
      curves.insert(curves.end(), pieces.begin(), pieces.end());
    }
  if (g_nRefState == 0) return curves;
  found.Get(L"CP", view, nullptr, TRBList(RTDXF0, L"INSERT,VEK_BLOCK_INSERT"));
  for (const AcDbObjectId id : found)
    if (const ObjectGuard<AcDbBlockReference> reference(id, AcDb::kForRead); reference)
      AddCurvesOf(*reference, {}, reference->layer(), layers, curves);
  return curves;
}

std::optional<MeasuredArea> MeasureRegion(const TADSGePoint3d& point, const CString& layers) {
  const std::vector<Outline> outlines = TraceRegion(CurvesInSight(layers), point);
  if (outlines.empty()) return std::nullopt;
  MeasuredArea measured;
  measured.leaderStart = point;
  for (const Outline& outline : outlines) {
    measured.squareMetres += SquareMetres(SignedArea(outline));  // islands run the other way round
    measured.ShowCopy(AsPolyline(outline));
  }
  return measured;
}
