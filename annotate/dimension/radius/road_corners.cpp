// TArcRadDim: labels the radii of road corners, many at once or one by one.
#include <algorithm>
#include <cmath>

#include "annotate/dimension/radius/commands.h"
#include "annotate/dimension/radius/road_corner_dialog.h"
#include "annotate/dimension/radius/wide_polylines.h"
#include "annotate/frame/coordinates.h"
#include "annotate/frame/dialogs.h"
#include "annotate/frame/system_variables.h"
#include "platform/host/editor/editor.h"
#include "platform/kernel/entities/dimension/number_places.h"
#include "platform/kernel/entities/dimension/radius_dimension.h"
#include "platform/kernel/entities/text/text.h"
#include "platform/kernel/geometry/polygon.h"
#include "platform/kernel/services/guards.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/picks.h"
#include "platform/kernel/services/prompts.h"

enum ArcRadDimMode { kMany = 0, kSingle = 1, kEnd = 2 };
static int g_nArcRadDimMode = kSingle;  // with which the next run begins

namespace {

constexpr int kNearest = 512;  // object snap
constexpr wchar_t kArcs[] = L"POLYLINE,LWPOLYLINE,ARC";

std::vector<ZYGeArc> CollectArcSegments(AcDbObjectId id) {
  std::vector<ZYGeArc> arcs;
  const auto path = ZYGePoly2D(TEntitySet(id));
  ZYGeCurveSegment segment;
  for (int i = 0; path.Nth(i, segment) == RTNORM; i++)
    if (std::fabs(segment.GetBulge()) > 1e-6) arcs.push_back(segment.GetArc());
  return arcs;
}

bool IsLayerInList(const CStringArray& layers, const CString& name) {
  return std::any_of(layers.begin(), layers.end(),
                     [&](const CString& layer) { return layer.CompareNoCase(name) == 0; });
}

void ShowSettings(CRoadCornerRadiusDlg& dialog) {
  const ModuleResources resources;
  dialog.DoModal();
}

NumberBox TextOf(const TDbRadiusDim& label) {
  TDbText text;
  label.GetDimText(text);
  const TADSGePoint3d size = text.GetExtents(kDrawn);
  const double angle = label.GetSubTextRotation(0);
  return {label.GetTextPos(), Towards(angle), size.x / 2, size.y / 2};
}

struct LabelledArc {
  ZYGeArc arc;
  AcDbObjectId label;
};

// Where a label may stand, counted from the middle of its arc: to one side, then to the other. The last one
// holds when none is free.
std::vector<double> TurnsUpTo(double end, double step) {
  std::vector<double> turns;
  for (const int side : {1, -1})
    for (double turn = 0; turn < end; turn += step) turns.push_back(side * turn);
  turns.insert(turns.end(), {end, -end, 0});
  return turns;
}

// The middles of both kerbs of a bend lie on one ray, and so do their radii. Where they would be written into
// each other the outer one stands outside its arc, further ones beside it, as far as their arcs reach.
void KeepApart(std::vector<LabelledArc> arcs) {
  std::stable_sort(arcs.begin(), arcs.end(), [](const LabelledArc& a, const LabelledArc& b) {
    return a.arc.GetRadius() < b.arc.GetRadius();
  });
  std::vector<NumberBox> texts;
  for (const LabelledArc& labelled : arcs) {
    const ObjectGuard<TDbRadiusDim> label(labelled.label, AcDb::kForWrite);
    if (!label) continue;  // a text
    NumberBox text = TextOf(*label);
    const auto isTaken = [&] {
      return std::any_of(texts.begin(), texts.end(), [&](const NumberBox& other) {
        // On a kerb that was drawn twice one label covers the other.
        return text.Meets(other) && text.centre.Distance2d(other.centre) > VekGeLib::DistanceTolerance;
      });
    };
    const auto centre = label->GetDimCenter();
    const double middle = DirectionAngle(centre, label->GetDimEndPoint()), radius = labelled.arc.GetRadius();
    const double end = std::min(labelled.arc.GetBulge() / 2, M_PI / 4);
    if (isTaken())
      for (const double turn : TurnsUpTo(end, 3 * text.halfHeight / radius)) {
        label->SetDimLen(-std::fabs(label->GetDimLen()));
        label->SetDimEndPoint(PointAt(centre, middle + turn, radius));
        text = TextOf(*label);
        if (!isTaken()) break;
      }
    texts.push_back(text);
  }
}

void LabelAll(const TPickEntSet& picked, CRoadCornerRadiusDlg& dialog) {
  const auto& layers = dialog.LayerFilter();
  int rejected = 0;
  std::vector<LabelledArc> labelled;
  for (const auto id : picked) {
    const ObjectGuard<AcDbEntity> entity(id, AcDb::kForRead);
    if (!entity) continue;
    if (!layers.IsEmpty() && !IsLayerInList(layers, entity->layer())) {
      rejected++;
      continue;
    }
    for (const auto& arc : CollectArcSegments(id))
      labelled.push_back({arc, AddRoadCornerLabel(dialog.Look(), ZYGeCurveSegment(arc).MidPoint(), arc)});
  }
  KeepApart(std::move(labelled));
  if (rejected == picked.Length()) acutPrintf(L"选择对象图层无效，请重新选择！");
}

// Both give the next mode.
int LabelArcBatch(CRoadCornerRadiusDlg& dialog) {
  for (;;) {
    TPickEntSet picked;
    wchar_t letter = 0;
    const int result = SelectEntities(L"\n请批量选择待标注的圆弧或[单个标注(Q)/设置(S)]<退出>：", picked,
                                      TRBList(RTDXF0, kArcs), L"Q S", letter);
    if (result == RTNORM)
      LabelAll(picked, dialog);
    else if (result != RTKWORD)
      return kEnd;
    else if (letter == L'Q')
      return kSingle;
    else
      ShowSettings(dialog);
  }
}

int LabelArcSingle(CRoadCornerRadiusDlg& dialog) {
  const WidePolylinePicking picking;
  for (;;) {
    acedInitGet(0, L"Q S");
    TEntitySet picked;
    TADSGePoint3d point;
    const int result = SelectEntity(L"\n请点取待标注的圆弧或[批量标注(Q)/设置(S)]<退出>：", picked, point,
                                    TRBList(RTDXF0, kArcs));
    if (result == RTNORM) {
      point = UcsToWcs(point);
      for (const auto& arc : CollectArcSegments(picked))
        if (arc.PtOnArc(point)) AddRoadCornerLabel(dialog.Look(), point, arc);
      continue;
    }
    if (result != RTKWORD) return kEnd;
    if (TypedLetter() == L'Q') return kMany;
    ShowSettings(dialog);
  }
}

}  // namespace

void TArcRadDim() {
  const ScopedVariable snaps(L"OSMODE", MergeOsmode(kNearest));
  CRoadCornerRadiusDlg dialog;
  for (int mode = g_nArcRadDimMode; mode != kEnd;) {
    g_nArcRadDimMode = mode;
    mode = mode == kMany ? LabelArcBatch(dialog) : LabelArcSingle(dialog);
  }
}
