// Measures areas and shows which they are.
#include "annotate/symbol/area/measured_area.h"

#include <algorithm>
#include <map>
#include <numbers>
#include <unordered_map>

#include "annotate/frame/layers/layer_list.h"
#include "annotate/frame/part_curves.h"
#include "annotate/frame/sheets.h"
#include "annotate/symbol/area/room.h"
#include "platform/host/drawing/database.h"
#include "platform/host/drawing/shown.h"
#include "platform/host/drawing/tables.h"
#include "platform/host/entities/arcs.h"
#include "platform/host/entities/hatch.h"
#include "platform/host/entities/polyline.h"
#include "platform/host/finding/hit_tests.h"
#include "platform/host/finding/regions.h"
#include "platform/host/finding/spatial_index.h"
#include "platform/kernel/entities/axis/axis_grid.h"
#include "platform/kernel/entities/building/column.h"
#include "platform/kernel/entities/building/plan_blocks.h"
#include "platform/kernel/entities/building/wall.h"
#include "platform/kernel/entities/symbol/red_line.h"
#include "platform/kernel/geometry/point_list.h"
#include "platform/kernel/services/entity_sets.h"
#include "platform/kernel/services/layers.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/prompts.h"
#include "platform/kernel/services/records.h"
#include "platform/kernel/services/scale.h"
#include "platform/kernel/services/shown_entities.h"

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

// What bounds areas, on all layers that match the pattern.
class Bounds {
 public:
  // Of a space, as far as they reach into the area; WCS there.
  Bounds(const CString& layers, AcDbObjectId space, const AcDbExtents& area) : layers_(layers) {
    const auto &low = area.minPoint(), &high = area.maxPoint();
    const Region window({low, {high.x, low.y}, high, {low.x, high.y}});
    for (const auto id : SpatialIndex::Of(*space.database()).Candidates(space, low, high)) {
      const auto* const entity = AcDbEntity::cast(LiveObject(id));
      Picture room;
      if (!entity || !IsShown(*entity) || !window.Meets(ShownPart(*entity, room))) continue;
      if (!ReferenceOf(entity)) {
        if (Counts(*entity, entity->layerId())) AddLoose(*entity, entity->layerId());
      } else if (g_nRefState != 0) {
        AddReference(*entity);
      }
    }
  }

  std::vector<Outline> Round(const TADSGePoint3d& point, double paperMillimetre) const {
    std::vector<Outline> outlines = TraceRoom(curves_, own_, blocks_, paperMillimetre, point);
    if (!outlines.empty() && !IsSite(outlines[0])) return outlines;
    std::vector<StandingBlock> blocks = blocks_;
    blocks.insert(blocks.end(), zones_.begin(), zones_.end());
    if (!zones_.empty()) outlines = TraceRoom(curves_, own_, blocks, paperMillimetre, point);
    if (!outlines.empty() || axes_.empty()) return outlines;
    std::vector<PlanCurve> curves = curves_;
    curves.insert(curves.end(), axes_.begin(), axes_.end());
    return TraceRoom(curves, own_, blocks, paperMillimetre, point);
  }

 private:
  static bool LiesOn(AcDbObjectId layer, const CString& names) {
    const auto* const record = AcDbLayerTableRecord::cast(LiveObject(layer));
    return record && acutWcMatch(WithoutReference(record->Name()), names) == RTNORM;
  }
  bool Counts(const AcDbEntity& entity, AcDbObjectId layer) const {
    return acutWcMatch(entity.DxfName(), kBounds) == RTNORM && LiesOn(layer, layers_);
  }

  // By its layer. Furniture and notes are often drawn loose, or exploded; names have frames.
  enum class Kind { kBound, kFurniture, kNote };
  Kind KindOf(AcDbObjectId layer) {
    const auto [known, isNew] = kinds_.try_emplace(layer, Kind::kBound);
    const auto* const record = isNew ? AcDbLayerTableRecord::cast(LiveObject(layer)) : nullptr;
    if (!record) return known->second;
    TDPtrList<CString> furniture;
    GetSpecialFurnitureLayersName(furniture);
    const CString name = OwnName(record->Name()).MakeUpper();
    const CString usual = L",*FUR,*FURN*,*FIXT*,*FITTING*,*家具*,*洁具*,*厨具*,";
    if (acutWcMatch(name, LayerPattern(furniture).MakeUpper() + usual + LAY_TEXT) == RTNORM)
      known->second = Kind::kFurniture;
    else if (acutWcMatch(name, L"ANNO_*,SYMB_*") == RTNORM)
      known->second = Kind::kNote;
    return known->second;
  }

  // In the drawing itself or a plan that it shows. Closed polylines are things like those in blocks if they
  // are furniture, and may be zones if they are notes, also those clicked back to their start; all else of
  // both counts like axes. layer: its own; a plan may stand on that of notes.
  void AddLoose(const AcDbEntity& entity, AcDbObjectId layer) {
    const bool isBound = layers_ != L"*" || CString(entity.DxfName()).Left(4) == L"VEK_";
    const Kind kind = isBound ? Kind::kBound : KindOf(layer);
    const auto* const polyline = kind == Kind::kBound ? nullptr : PlanePolyline::cast(&entity);
    const auto sides = polyline ? polyline->Curves() : std::vector<PlanCurve>();
    const bool isNote = kind == Kind::kNote;
    if (!sides.empty() && (polyline->isClosed() || (isNote && sides.back().to == sides.front().from)))
      (isNote ? zones_ : blocks_).push_back(LooseThing(sides, isNote));
    else
      Add(entity, kind == Kind::kBound ? curves_ : axes_);
  }

  // Parts of buildings have their outlines, whole also where doors stand. Axes run through rooms; on layers
  // that the user names they are curves like others.
  void Add(const AcDbEntity& entity, std::vector<PlanCurve>& curves) {
    auto& to = layers_ == L"*" && axisLayers_.HasLayerOf(entity) ? axes_ : curves;
    Curves outline;
    if (const auto* const site = TDbAreaRedLine::cast(&entity)) {
      TADSGePointList corners;
      site->GetRedLinePoints(corners);
      for (int i = 0; i < corners.Length(); i++)
        outline.emplace_back(corners[i], corners[(i + 1) % corners.Length()], 0);
    } else if (CString(entity.DxfName()).Left(4) == L"VEK_") {
      outline = CurvesOfPart(entity);
    } else if (const auto* const curve = AcDbCurve::cast(&entity)) {  // files call meshes polylines, too
      const auto pieces = curve->Curves();
      to.insert(to.end(), pieces.begin(), pieces.end());
    }
    for (const ZYGeCurveSegment& segment : outline) to.push_back(ToPlanCurve(segment));
    const auto* const wall = TDbWall::cast(&entity);
    if (!wall && !TDbColumn::cast(&entity)) return;
    auto& own = TDbCurtainWall::cast(wall) ? own_.glass : own_.walls;
    own.insert(own.end(), to.end() - outline.size(), to.end());
    if (!wall) return;
    const TWallData& data = wall->GetWallData();
    for (const WallGap& gap : data.gaps)
      for (const int side : {0, 1})
        own_.openings.push_back(data.GetStandardSideCurve(side).closestPointTo(gap.middle));
  }

  void AddReference(const AcDbEntity& reference) {
    struct Contents {
      std::vector<PlanCurve> curves;
      AcGeMatrix3d toWorld;
      AcDbExtents box;    // along the block's own axes
      double filled = 0;  // of a column all
    };
    std::map<int, Contents> blocks;  // by place
    ForEachShown(reference, [&](const ShownEntity& shown) {
      Contents& own = blocks[shown.place];
      own.toWorld = shown.toWorld;
      const auto* const hatch = AcDbHatch::cast(&shown.entity);
      if (double size = 0; hatch && hatch->IsSolid() && hatch->getArea(size) == Acad::eOk) own.filled += size;
      if (!Counts(shown.entity, shown.layer)) return;
      if (LiesOn(shown.layer, L"*柱*,*COLU*")) own.filled = HUGE_VAL;
      const bool isOfPlan = plans_.Has(shown.block, shown.toWorld.scale());
      for (const auto& copy : shown.Copies())
        isOfPlan ? AddLoose(*copy, shown.entity.layerId()) : Add(*copy, own.curves);
      if (AcDbExtents box; shown.entity.getGeomExtents(box) == Acad::eOk) own.box.addExt(box);
    });
    for (auto& [place, own] : blocks) {
      if (own.curves.empty()) continue;
      const AcGePoint3d &low = own.box.minPoint(), &high = own.box.maxPoint();
      blocks_.push_back({std::move(own.curves),
                         {own.toWorld * low, own.toWorld * AcGePoint3d(high.x, low.y), own.toWorld * high,
                          own.toWorld * AcGePoint3d(low.x, high.y)},
                         2 * own.filled > (high.x - low.x) * (high.y - low.y)});
    }
  }

  const CString layers_;
  PlanBlocks plans_;
  LayersOfAxes axisLayers_;
  std::unordered_map<AcDbObjectId, Kind> kinds_;  // by layer
  std::vector<PlanCurve> curves_;
  OwnWalls own_;                       // they are among the curves
  std::vector<StandingBlock> blocks_;  // doors, furniture and trees, or plans that were drawn in plain lines
  std::vector<StandingBlock> zones_;   // of notes: count only on sites, and where nothing else closes
  std::vector<PlanCurve> axes_;        // and notes: count only where nothing else closes
};

// From the current space to another one that it shows.
std::vector<Outline> OutlinesRound(const TADSGePoint3d& point, const CString& layers, AcDbObjectId space,
                                   const AcGeMatrix3d& toSpace) {
  TADSGePoint3d low, high;
  VekExport::GetScreenCorner(low, high);
  AcDbExtents area;
  for (const AcGePoint3d corner : {low, {high.x, low.y}, high, {low.x, high.y}})
    area.addPoint(toSpace * corner);
  const TADSGePoint3d there = toSpace * AcGePoint3d(point);
  const double paper = DocGetPScale() * toSpace.scale();
  const std::vector<Outline> outlines = Bounds(layers, space, area).Round(there, paper);
  if (outlines.empty()) return outlines;
  // A polyline counts whole as soon as a piece of it is in sight: what else lies along it counts as well.
  AcDbExtents reach, all = area;
  AsPolyline(outlines[0])->getGeomExtents(reach);
  all.addExt(reach);
  const bool isInSight = all.minPoint() == area.minPoint() && all.maxPoint() == area.maxPoint();
  return isInSight ? outlines : Bounds(layers, space, all).Round(there, paper);
}

}  // namespace

std::optional<MeasuredArea> MeasureRegion(const TADSGePoint3d& point, const CString& layers) {
  const AcDbDatabase& drawing = *acdbHostApplicationServices()->workingDatabase();
  const ViewportHit view = FindViewportAtPoint(point);
  std::vector<Outline> outlines = OutlinesRound(point, layers, drawing.CurrentSpaceId(), {});
  // What reaches beyond the view, such as the frame of the sheet, has no scale.
  const auto isBeyond = [&](const PlanCurve& side) {
    return FindViewportAtPoint(side.from).number != view.number;
  };
  if (std::any_of(outlines.begin(), outlines.end(), [&](const Outline& outline) {
        return std::any_of(outline.begin(), outline.end(), isBeyond);
      }))
    outlines.clear();
  AcGeMatrix3d toSheet;
  if (view.number > 0) {
    const AcGeMatrix3d fromPlan = view.toModel.inverse();
    auto behind = OutlinesRound(point, layers, drawing.ModelSpaceId(), view.toModel);
    const double larger = fromPlan.scale() * fromPlan.scale();
    if (!behind.empty() && (outlines.empty() || SignedArea(behind[0]) * larger < SignedArea(outlines[0]))) {
      outlines = std::move(behind);
      toSheet = fromPlan;
    }
  }
  if (outlines.empty()) return std::nullopt;
  MeasuredArea measured;
  measured.leaderStart = point;
  for (const Outline& outline : outlines) {
    const double drawn = SignedArea(outline) * toSheet.scale() * toSheet.scale();
    measured.squareMetres += SquareMetres(drawn, point);  // islands run the other way round
    auto copy = AsPolyline(outline);
    copy->transformBy(toSheet);
    measured.ShowCopy(std::move(copy));
  }
  return measured;
}
