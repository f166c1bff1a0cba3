// TParallelDim and TRoadWideDim: the distances of parallel or concentric things along a line across them, on
// the layers that the user names.
#include <algorithm>

#include "annotate/dimension/create/dimension_line.h"
#include "annotate/dimension/create/further_points.h"
#include "annotate/dimension/crossed/commands.h"
#include "annotate/frame/coordinates.h"
#include "annotate/frame/dialogs.h"
#include "annotate/frame/entities.h"
#include "annotate/frame/layers/layer_list.h"
#include "annotate/frame/layers/layer_mask_dialog.h"
#include "annotate/frame/layers/pick_filter_dialog.h"
#include "annotate/frame/part_curves.h"
#include "annotate/frame/point_editing.h"
#include "annotate/frame/sheets.h"
#include "annotate/frame/system_variables.h"
#include "platform/host/editor/editor.h"
#include "platform/kernel/services/adding.h"
#include "platform/kernel/services/guards.h"
#include "platform/kernel/services/layers.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/prompts.h"
#include "platform/kernel/services/records.h"
#include "platform/kernel/services/scale.h"
#include "platform/kernel/services/shown_entities.h"
#include "platform/kernel/services/styles.h"
#include "platform/package/symbol_jig.h"

namespace {

// Turns a line drawn by the user into a dimension of what it crosses. DimensionParallels asks for
// the line, collects the curves at it whose layers pass, and lets ParallelCrossings make points
// and a direction of them. A local dimension built from these is dragged into place, and only then
// does a copy enter the drawing, to be extended by further points. The two commands differ in the
// LayerChoice they hand over. Picked points are UCS, curves and crossings WCS.
constexpr wchar_t kCrossed[] =
    L"POLYLINE,LWPOLYLINE,LINE,ARC,CIRCLE,VEK_WALL,VEK_CORNER_WINDOW,VEK_OPENING,VEK_COLUMN,VEK_BALCONY,"
    L"VEK_APRON,VEK_STEP,VEK_SLAB,VEK_VERTSLAB,VEK_ASCENT";
constexpr int kSnaps = 0x21;  // end, intersection

// Which layers count; none: all.
class LayerChoice {
 public:
  virtual ~LayerChoice() = default;
  virtual void Ask() = 0;  // the settings dialog
  // Layers of attached and bound drawings go by their own names, too.
  bool Passes(CString name) const {
    // MakeUpper changes the by-value name in place, so both comparisons below ignore case. With
    // the layer DOTE listed, PLAN|DOTE passes by its own name; AXIS_DOTE passes only when
    // isKeyword_ is set.
    const CString own = OwnName(name.MakeUpper());
    return layers_.IsEmpty() || std::any_of(layers_.begin(), layers_.end(), [&](CString layer) {
             layer.MakeUpper();
             return isKeyword_ ? own.Find(layer) >= 0 : own == layer || name == layer;
           });
  }
  const CStringArray& Layers() const { return layers_; }

 protected:
  CStringArray layers_;
  bool isKeyword_ = false;  // a name counts when it contains one of them
};

class AxisLayers : public LayerChoice {
 public:
  AxisLayers() {
    // The dialog finds its settings through these globals, so they must be set before one is
    // constructed. Constructing it without showing it is enough to read the stored choice.
    Prepare();
    Take(CCommonLayerMaskDlg());
  }
  void Ask() override {
    Prepare();
    const ModuleResources resources;
    CCommonLayerMaskDlg dialog;
    if (dialog.DoModal() == IDOK) Take(dialog);
  }

 private:
  static void Prepare() {
    g_strMaskIniSection = L"ParallelDim";
    g_strMaskFirstUseKey = L"firstlayerdlg1";
    g_strMaskLayersSection = L"ParallelDimLayerMask";
  }
  void Take(const CCommonLayerMaskDlg& dialog) {
    layers_ = dialog.GetLayers();
    isKeyword_ = dialog.m_nMaskStyle != 0;
  }
};

class RoadLayers : public LayerChoice {
 public:
  RoadLayers() {
    // Defaults and file name have to be in place before the dialog object below reads its layers.
    // isKeyword_ stays false here: road layers count by whole names.
    g_arrSiftExDefaultLayers.RemoveAll();
    GetLayerNamesByKeys(g_arrSiftExDefaultLayers, {L"道路中线", L"道路"});
    g_strSiftExFileName = L"LayerFilter_RoadWide.txt";
    layers_ = CLayerSiftDlgEx().GetLayers();
  }
  void Ask() override {
    const ModuleResources resources;
    CLayerSiftDlgEx dialog;
    if (dialog.DoModal() == IDOK) layers_ = dialog.GetLayers();
  }
};

class CTParallelDimJig : public TSymbEdJig {
 public:
  explicit CTParallelDimJig(TDbDimension2& dimension) : dimension_(dimension) {
    SetPrompt(L"\n请点取尺寸线位置<退出>:");
    setUserInputControls(kAccept3dCoordinates | kNullResponseAccepted);
  }
  bool update() override { return MoveDimLineTo(dimension_, m_ptCurrent), true; }
  AcDbEntity* entity() const override { return &dimension_; }

 private:
  TDbDimension2& dimension_;
};

// Points UCS.
bool AskLine(LayerChoice& layers, TADSGePoint3d& start, TADSGePoint3d& end) {
  for (;;) {
    // acedInitGet holds for the next request only, so it is repeated in each round; otherwise S
    // would be refused after the settings dialog.
    acedInitGet(0, L"S");
    const int result = acedGetPoint(nullptr, L"\n请选择起点或 [设置图层过滤 (S)]<退出>: ", start);
    if (result == RTNORM) break;
    if (result != RTKWORD) return false;
    layers.Ask();
  }
  return acedGetPoint(start, L"\n选择终点<退出>: ", end) == RTNORM;
}

// Of everything that lies at the line.
Curves CollectCurves(const TADSGePoint3d& start, const TADSGePoint3d& end, const LayerChoice& layers) {
  const ZYGeLine drawn(start, end);
  const ZYGeLine line(UcsToWcs(start), UcsToWcs(end));
  TADSGePointList strip;
  // The second edge is added backwards so that the polygon does not cross itself, which a CP
  // selection refuses. For a line from x = 0 to 10 the corners run 0, 10, 10, 0; with both edges
  // forwards they would run 0, 10, 0, 10.
  for (const double side : {1.0, -1.0}) {
    const ZYGeLine edge = drawn.Offset(FromMillimetres(side));
    strip.Append(side > 0 ? edge.StartPoint() : edge.EndPoint());
    strip.Append(side > 0 ? edge.EndPoint() : edge.StartPoint());
  }
  TPickEntSet crossed;
  crossed.Get(L"CP", strip, nullptr, TRBList(RTDXF0, WithReferences(kCrossed)));
  Curves curves;
  const auto add = [&](const Curves& more) { curves.insert(curves.end(), more.begin(), more.end()); };
  const auto addPart = [&](const AcDbEntity& part) {
    if (layers.Passes(part.layer())) add(CurvesOfPart(part));
  };
  for (const auto id : crossed) {
    const ObjectGuard<AcDbEntity> entity(id, AcDb::kForRead);
    if (!entity) continue;
    // With references open, the parts inside are tested one by one by their own layers. Closed,
    // the reference's layer must pass first. A block with lines at 20000, 20500 and 21000 gives
    // 500, 500 when open and 1000 when closed.
    if (!ReferenceOf(entity.Get()))
      addPart(*entity);
    else if (g_nRefState > 0)
      for (const auto& part : CollectBlockRefEntities(*entity)) addPart(*part);
    else if (layers.Passes(entity->layer()))
      add(OutermostCurvesOf(*entity, line, layers.Layers()));
  }
  return curves;
}

AcDbObjectId AddCopy(const TDbDimension2& dimension) {
  auto copy = CloneDim(dimension);
  copy->SetLayoutRotation(UcsAngleToWcs(0));
  AdjustTexts(*copy);
  if (g_bTextDefaultLayer) copy->setLayer(InitLayer(LAY_S_MARK, 1), true);
  // Once added, the copy belongs to the drawing and must be released; after a failure the pointer
  // still deletes it.
  const auto id = VekExport::AddToCurrentSpace(copy.get());
  if (!id.isNull()) copy.release();
  return id;
}

void DimensionParallels(LayerChoice& layers) {
  InitLayer(LAY_DIM, 1);
  TADSGePoint3d start, end;
  if (!AskLine(layers, start, end)) return;
  double direction = 0;
  const auto points = ParallelCrossings(CollectCurves(start, end, layers),
                                        ZYGeLine(UcsToWcs(start), UcsToWcs(end)), direction);
  TDbDimension2 dimension;
  if (!points.empty()) {
    dimension.SetDist2DimLine(0.0, kPaper);
    dimension.SetStyleId(DimStyleAt(points.front(), InitDimStyle(kDimLinear)));
    dimension.SetLocation(points.front());
    dimension.SetRotation(direction);
    for (const auto& point : points) dimension.AddSegment(point);
    dimension.SetFixLinePos(points.front());
  }
  // Without crossings the dimension is still as constructed and has to be refused here, too:
  // points.back() below needs a point. Crossings at 0, 3600 and 6300 give the lengths 3600 and
  // 2700.
  if (!dimension.IsValid()) {
    acutPrintf(L"\n选中的与第一个对象平行的对象太少, 不能进行平行标注!");
    return;
  }
  CTParallelDimJig jig(dimension);
  // Leaving the drag ends the command before anything has been added, so there is no dimension to
  // take back.
  if (jig.DoIt() != RTNORM) return;
  const auto id = AddCopy(dimension);
  const ScopedVariable snaps(L"OSMODE", MergeOsmode(kSnaps));
  AddOtherDimPoints(id, points.back());
}

}  // namespace

void TParallelDim() {
  // Stays in force through the settings dialog, the drag and the further points; TRoadWideDim
  // leaves g_bDynDim as it is.
  const ScopedIntOverride dynamic(g_bDynDim, 0);
  AxisLayers layers;
  DimensionParallels(layers);
}

void TRoadWideDim() {
  RoadLayers layers;
  DimensionParallels(layers);
}
