// TDimArc: the length, the chord or the angle of an arc, as the pointer chooses; further points divide it.
#include "annotate/dimension/create/commands.h"
#include "annotate/dimension/create/picked_curve.h"
#include "annotate/dimension/create/point_by_point_jig.h"
#include "annotate/dimension/create/point_editing.h"
#include "annotate/frame/coordinates.h"
#include "annotate/frame/point_relations.h"
#include "annotate/frame/sheets.h"
#include "annotate/frame/system_variables.h"
#include "platform/host/entities/arcs.h"
#include "platform/kernel/entities/building/wall.h"
#include "platform/kernel/services/adding.h"
#include "platform/kernel/services/guards.h"
#include "platform/kernel/services/layers.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/picks.h"
#include "platform/kernel/services/scale.h"
#include "platform/kernel/services/styles.h"

static constexpr int kSnaps = 0xA1;  // end, intersection, perpendicular

// Of the arcs that the wall shows, the nearest one beside the point.
static ZYGeArc NearestArcOf(const TDbWall& wall, const TADSGePoint3d& point) {
  ZYGeArc nearest;
  double least = 1e10;
  for (const auto& piece : ExplodedPieces(wall)) {
    if (!piece->isKindOf(AcDbArc::desc())) continue;
    ZYGeCurveSegment segment;
    TADSGePoint3d foot;
    if (ZYGePoly2D::Of(*piece).Nth(0, segment) != RTNORM || segment.ProjectToMe(point, foot) != RTNORM)
      continue;
    const ZYGeArc arc = segment.GetArc();
    const double distance = foot.Distance2d(point);
    if (distance < least && GetPtArcRelation(foot, arc) == kInside) least = distance, nearest = arc;
  }
  return nearest;
}

// Asks until an arc is picked. False: the user ends the command.
static bool PickArc(ZYGeArc& arc) {
  for (;;) {
    TEntitySet picked;
    TADSGePoint3d point;
    if (SelectEntity(L"\n请选择要标注的弧段<退出>:", picked, point, TRBList()) != RTNORM) return false;
    point = UcsToWcs(point);
    if (picked.Is(L"VEK_WALL") || picked.Is(L"VEK_CURTAIN_WALL")) {
      const ObjectGuard<TDbWall> wall(picked, AcDb::kForRead);
      if (wall && wall->GetWallData().IsArc())
        arc = NearestArcOf(*wall, point);
      else
        acutPrintf(L"\n请选弧墙!");
    } else {
      arc = CurveAtPick(picked, point, kPickedArc).GetArc();
      if (!arc.IsValid()) acutPrintf(L"\n请选择弧段!");
    }
    if (arc.IsValid()) return true;
  }
}

// Its dimension arc lies 6 mm on paper outside the measured one.
static void MeasureArc(const ZYGeArc& arc, TDbDimension2& dimension) {
  const double radius = arc.GetRadius() + 6 * DocGetPScale();
  dimension.SetStyleId(DimStyleAt(arc.GetStartPoint(), InitDimStyle(kDimArcLength)));
  dimension.SetAngular(1);
  dimension.SetDimArcLen(1);
  dimension.SetDist2DimLine(-6.0, kPaper);
  dimension.SetDimRadius(radius);
  dimension.SetObjRadius(arc.GetRadius());
  dimension.SetLocation(arc.GetStartPoint());
  dimension.SetRotation(ZYGeCurveSegment(arc).IDirection(0));
  dimension.AppendSegment(arc.GetBulge() * radius);
}

// False: the user drops the dimension.
static bool DragIntoPlace(const ZYGeArc& arc, TDbDimension2& dimension) {
  TDimensionEdJig jig(&dimension, L"\n请移动光标位置确定要标注的尺寸类型<退出>: ", nullptr, nullptr);
  jig.SetNoRubberBand();
  jig.measuredArc = arc;
  jig.mode = TDimensionEdJig::kArcKind;
  if (jig.Drag() != RTNORM) return false;
  jig.prompt = L"\n请指定标注点: ";
  jig.mode = TDimensionEdJig::kDimensionLine;
  int result = jig.Drag();
  if (result == RTCAN) return false;
  jig.prompt = L"\n请输入其他标注点<退出>: ";
  jig.mode = TDimensionEdJig::kFurtherPoint;
  for (;;) {
    jig.RenewWorkingCopy();
    result = jig.Drag();
    if (result != RTNORM) return result != RTCAN;
    jig.CommitWorkingCopy();
  }
}

void TDimArc() {
  const ScopedIntOverride dynamic(g_bDynDim, 0);
  ZYGeArc arc;
  if (!PickArc(arc)) return;
  InitLayer(LAY_DIM, 1);
  const ScopedVariable snaps(L"OSMODE", MergeOsmode(kSnaps));

  TDbDimension2 dimension;
  MeasureArc(arc, dimension);
  if (DragIntoPlace(arc, dimension) && dimension.IsValid()) AddDimCopy(dimension);
}
