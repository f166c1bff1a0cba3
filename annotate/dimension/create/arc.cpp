// TDimArc: the length, the chord or the angle of an arc, as the pointer chooses; further points divide it.
#include <numbers>

#include "annotate/dimension/create/commands.h"
#include "annotate/dimension/create/dimension_jig.h"
#include "annotate/dimension/create/picked_curve.h"
#include "annotate/frame/coordinates.h"
#include "annotate/frame/last_point.h"
#include "annotate/frame/point_editing.h"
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

namespace {

// Arc length, chord or angle, by where the pointer is.
class ArcKindJig : public TDimensionEdJig {
 public:
  ArcKindJig(TDbDimension2& dimension, const ZYGeArc& arc)
      : TDimensionEdJig(dimension, dimension.GetLocation(), L"\n请移动光标位置确定要标注的尺寸类型<退出>: "),
        arc_(arc) {}

  bool update() override {
    const auto& centre = arc_.GetCenterPt();
    const double scale = DocGetPScale(), radius = arc_.GetRadius();
    // Within the arc's span: outside the circle its length, inside it the chord, but between that and the
    // centre the angle. The chord of an arc above a half circle lies behind the centre.
    const bool isInSpan = arc_.m_sector.Has(acutAngle(centre, point_));
    const bool isOutside = centre.Distance2d(point_) >= radius;
    TADSGePoint3d crossing;
    const bool isBeyondChord =
        arc_.GetBulge() >= std::numbers::pi ||
        ZYGeLine(centre, point_).Intersection(ZYGeLine(arc_.GetStartPoint(), arc_.GetEndPoint()), crossing) >
            0;
    const bool isLength = isInSpan && isOutside, isChord = isInSpan && !isOutside && isBeyondChord;
    const auto style = InitDimStyle(isLength ? kDimArcLength : isChord ? kDimLinear : kDimAngular);
    dimension_.SetStyleId(isLength || isChord ? DimStyleAt(arc_.GetStartPoint(), style) : style);
    dimension_.SetAngular(1);
    dimension_.SetDimArcLen(isLength);
    dimension_.SetDimChord(isChord);
    dimension_.SetDist2DimLine(isLength ? -6.0 : isChord ? 0.0 : 10.0, kPaper);
    // Inside a small arc the dimension arc has half its radius: 10 mm on paper may reach beyond the centre.
    const double inner = radius - 10 * scale;
    const bool isSmall = inner <= VekGeLib::DistanceTolerance;
    dimension_.SetDimRadius(isLength ? radius + 6 * scale : isChord ? radius : isSmall ? radius / 2 : inner);
    if (!isLength && !isChord && isSmall) dimension_.SetDist2DimLine(radius / 2, kDrawn);
    return true;
  }

 private:
  ZYGeArc arc_;
};

// Shows the dimension divided at the pointer, and leaves it as it is.
class DividingPointJig : public TDimensionEdJig {
 public:
  DividingPointJig(TDbDimension2& dimension, const TADSGePoint3d& pointer)
      : TDimensionEdJig(dimension, pointer, L"\n请输入其他标注点<退出>: ") {}

  bool update() override {
    divided_ = CloneDim(dimension_);
    divided_->AddSegment(point_);
    return true;
  }
  AcDbEntity* entity() const override { return divided_ ? divided_.get() : &dimension_; }

 protected:
  DragStatus Acquire(AcGePoint3d& point) override { return acquirePoint(point, UcsToWcs(LastPoint())); }

 private:
  std::unique_ptr<TDbDimension2> divided_;
};

}  // namespace

// The chord of an arc is measured by a straight dimension.
static void StraightenChord(TDbDimension2& dimension) {
  const auto curve = dimension.GetDimCurve();
  const auto start = curve.StartPoint(), end = curve.EndPoint();
  while (dimension.GetSegmentNum() > 0) dimension.RemoveSegment(0);
  dimension.SetObjRadius(0);
  dimension.SetDimRadius(0);
  dimension.SetAngular(0);
  dimension.SetDimChord(0);
  dimension.AppendSegment(start.Distance2d(end));
  dimension.AddSegment(start);
  dimension.SetLocation(start);
  dimension.SetFixLinePos(start);
  dimension.SetRotation(ZYGeLine(start, end).Direction());
}

// False: the user drops the dimension.
static bool DragIntoPlace(const ZYGeArc& arc, TDbDimension2& dimension) {
  ArcKindJig kind(dimension, arc);
  if (kind.Drag() != RTNORM) return false;
  if (dimension.IsDimChord()) StraightenChord(dimension);
  DimensionLineJig line(dimension, kind.GetPoint(), L"\n请指定标注点: ");
  if (line.Drag() == RTCAN) return false;
  for (auto pointer = line.GetPoint();;) {
    DividingPointJig further(dimension, pointer);
    const int result = further.Drag();
    if (result != RTNORM) return result != RTCAN;
    pointer = further.GetPoint();
    dimension.AddSegment(pointer);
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
