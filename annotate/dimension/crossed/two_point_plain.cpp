// TDimTPold: the walls and axes that a line between two points crosses, without dialog or drag: the dimension
// line stands at the first point. Openings and columns are chosen by hand, further points follow.
#include <algorithm>

#include "annotate/dimension/create/further_points.h"
#include "annotate/dimension/crossed/commands.h"
#include "annotate/dimension/crossed/wall_ends.h"
#include "annotate/frame/coordinates.h"
#include "annotate/frame/point_editing.h"
#include "annotate/frame/sheets.h"
#include "annotate/frame/system_variables.h"
#include "platform/kernel/entities/building/column.h"
#include "platform/kernel/entities/building/opening.h"
#include "platform/kernel/entities/building/wall.h"
#include "platform/kernel/services/guards.h"
#include "platform/kernel/services/layers.h"
#include "platform/kernel/services/scale.h"
#include "platform/kernel/services/styles.h"

static int g_bDimTPoldCentre = 0;  // walls at the middle of their thickness, else at both faces

namespace {

constexpr int kNearest = 512, kSnapsLater = 0x21;  // object snaps; later: end, intersection
constexpr double kGap = 6;                         // mm on paper

// A line counts just where the mask for the axis layers fits too, hence the inner and-group; walls
// pass whatever their layer.
TRBList WallsAndAxes() {
  TRBList filter(-4, L"<or");
  filter.Append(RTDXF0, L"VEK_WALL,VEK_CURTAIN_WALL").Append(-4, L"<and").Append(RTDXF0, L"LINE");
  filter.Append(GetAxisLayerRBMask()).Append(-4, L"and>").Append(-4, L"or>");
  return filter;
}

// The line or the wall face at a point, UCS. Invalid: there is none.
ZYGeCurveSegment CurveAt(const TADSGePoint3d& point) {
  // The selection wants the point in UCS, the wall's own geometry compares in WCS, hence the
  // conversion further down. Of several entities at the point the first found decides, and a line
  // need not be an axis here.
  TPickEntSet found;
  if (found.Get(nullptr, point, nullptr, TRBList(RTDXF0, L"VEK_WALL,VEK_CURTAIN_WALL,LINE")) != RTNORM)
    return ZYGeCurveSegment();
  const ObjectGuard<AcDbEntity> entity(found[0], AcDb::kForRead);
  const auto* const wall = TDbWall::cast(entity.Get());
  if (!wall) return entity ? CurveOf(*entity) : ZYGeCurveSegment();
  ZYGeCurveSegment left, right;
  wall->GetWallData().GetSideCurve(left, right);
  return wall->GetWallData().OffsetGeomCenter().OnWhichSide(UcsToWcs(point)) == 0 ? left : right;
}

void PrintTooFew() {
  acutPrintf(L"\n选中的对象数目太少, 不能进行两点标注!");
}

// The steps hand their results on through the members: AskLine sets both ends and the reference
// direction, FindCrossings and AskOpenings gather points_, AddDimension sorts and measures them.
// Points are kept in WCS and turned to UCS for prompts.
class PlainTwoPointRun {
 public:
  void Run() {
    if (!AskLine()) return;
    InitLayer(LAY_DIM, 1);
    const ScopedVariable osmode(L"OSMODE", 0);
    // Without a second point p2_ is unset, so the crossings are skipped and the dimension rests on
    // what is chosen by hand.
    if (!choosesObjects_ && !FindCrossings()) return;
    if (!AskOpenings()) return;
    const auto id = AddDimension();
    if (id.isNull()) return;
    SetSysVarInt(L"OSMODE", MergeOsmode(kSnapsLater));
    AddOtherDimPoints(id, last_);
  }

 private:
  bool AskLine() {
    const ScopedVariable osmode(L"OSMODE", kNearest);
    TADSGePoint3d picked;
    if (!AskStart(picked)) return false;
    reference_ = CurveAt(picked);
    startsOnObject_ = reference_.IsValid();
    p1_ = UcsToWcs(picked);
    if (startsOnObject_) reference_.ProjectToMe(p1_, p1_);

    const int result =
        acedGetPoint(WcsToUcs(p1_), startsOnObject_ ? L"\n终点<选物体>: " : L"\n终点<退出>: ", picked);
    // Enter is an answer only when the line starts on an object, which then gives the direction;
    // else it ends the command.
    choosesObjects_ = startsOnObject_ && result == RTNONE;
    if (choosesObjects_) return true;
    if (result != RTNORM) return false;
    p2_ = UcsToWcs(picked);
    const auto end = CurveAt(picked);
    endsOnObject_ = end.IsValid();
    if (endsOnObject_) MoveOnto(end);
    return true;
  }

  static bool AskStart(TADSGePoint3d& start) {
    for (;;) {
      // The setting of acedInitGet holds for one input, so it is renewed on each round. C is the
      // one keyword, hence RTKWORD alone tells that the mode is to change.
      acedInitGet(0, L"C");
      const int result = acedGetPoint(nullptr,
                                      g_bDimTPoldCentre ? L"\n起点(当前墙中标注)或 [墙面标注(C)]<退出>: "
                                                        : L"\n起点(当前墙面标注)或 [墙中标注(C)]<退出>: ",
                                      start);
      if (result != RTKWORD) return result == RTNORM;
      g_bDimTPoldCentre = !g_bDimTPoldCentre;
    }
  }

  // The end of the line: square to the start object where there is one, else the foot of the picked point.
  void MoveOnto(const ZYGeCurveSegment& end) {
    if (!startsOnObject_) {
      end.ProjectToMe(p2_, p2_);
      return;
    }
    TADSGePoint3d found[2];
    // From a start wall along x at 0,0 this looks along y: an end wall at y 6000, picked at
    // 1500,6000, yields 0,6000. A round end may be met twice, then the picked point decides; when
    // it is not met, p2_ stays as picked.
    const int count =
        end.Intersection(ZYGeLine(p1_, reference_.Direction(p1_) + M_PI / 2), found[0], found[1]);
    if (count == 1) p2_ = found[0];
    if (count == 2) p2_ = ZYGeLine(found[0], found[1]).NearPoint(p2_);
  }

  // False: nothing lies there.
  bool FindCrossings() {
    const auto objects = Crossed(PlanParts(), p1_, p2_, WallsAndAxes());
    if (objects.empty()) return false;
    if (!startsOnObject_)
      if (const auto* const nearest = FindNearestCurve(objects, p1_)) reference_ = CurveOf(*nearest);
    TPickEntSet crossed;
    for (const auto* const object : objects) crossed.Add(object->objectId());
    // The askew ones go first, so that the user sees highlighted, and may exclude, just what would
    // be measured.
    KeepParallel(crossed);
    LetUserExclude(crossed);

    // Heights are dropped here and in each curve below, so that walls and line meet in plan
    // whatever their elevation.
    const ZYGeLine line({p1_.x, p1_.y}, {p2_.x, p2_.y});
    ObjectList measured;
    for (const auto id : crossed) measured.push_back(AcDbEntity::cast(LiveObject(id)));
    // Behind a round wall the straight ones tell the direction.
    if (!reference_.IsLine() && !measured.empty()) reference_ = CurveOf(*measured.front());
    for (auto curve :
         CollectCurvesForCrossing(PlanParts(), measured, {.wallCentres = g_bDimTPoldCentre != 0})) {
      curve.SetElevation(0);
      TADSGePoint3d found[2];
      const int count = curve.Intersection(line, found[0], found[1]);
      points_.insert(points_.end(), found, found + count);
    }
    // The objects at both ends count even if KeepParallel has dropped them; p1_ joins in
    // AskOpenings, which runs also when the crossings are skipped.
    if (endsOnObject_) points_.push_back(p2_);
    return true;
  }

  void KeepParallel(TPickEntSet& crossed) const {
    // Collected apart, so that the set does not change while it is iterated.
    TPickEntSet askew;
    for (const auto id : crossed) {
      const ObjectGuard<AcDbEntity> entity(id, AcDb::kForRead);
      const auto curve = entity ? CurveOf(*entity) : ZYGeCurveSegment();
      if (!curve.IsLine() || !RunAlike(curve, reference_)) askew.Add(id);
    }
    crossed -= askew;
  }

  static void LetUserExclude(TPickEntSet& crossed) {
    crossed.Highlight();
    TPickEntSet excluded;
    // Enter and Esc both end this loop, not the command.
    while (excluded.Get(L":S:$", L"请选择不要标注的轴线和墙体:", L"", WallsAndAxes()) == RTNORM) {
      excluded.Unhighlight();
      crossed -= excluded;
    }
    crossed.Unhighlight();
  }

  // False: the user ends the command.
  bool AskOpenings() {
    if (startsOnObject_) points_.push_back(p1_);
    TPickEntSet chosen;
    const int result =
        chosen.Get(L":$", L"选择其他要标注的门窗和柱子:", L"", TRBList(RTDXF0, L"VEK_OPENING,VEK_COLUMN"));
    // An empty selection goes on with the points found so far.
    if (result == RTCAN) return false;
    for (const auto id : chosen) {
      const ObjectGuard<AcDbEntity> entity(id, AcDb::kForRead);
      TADSGePoint3d first, last;
      if (const auto* const column = TDbColumn::cast(entity.Get())) {
        ZYGePoly2D outline;
        column->GetColumnData().GetOutline(outline);
        // The width as seen along the measuring direction, so a turned column counts with its
        // outermost corners.
        std::tie(first, last) = OutermostPoints(outline, reference_.Direction(p1_) + M_PI / 2);
      } else if (const auto* const opening = TDbOpening::cast(entity.Get())) {
        opening->GetOpeningData().GetSidePoints(first, last);
        // Each opening replaces the anchor, so the last one chosen decides where the extension
        // lines begin. In centre mode it stays unset and AddDimension takes a place beside the
        // chain.
        if (!g_bDimTPoldCentre) anchor_ = first;
      } else {
        continue;
      }
      points_.insert(points_.end(), {first, last});
    }
    return true;
  }

  // Its line runs through the first point, its extension lines begin at the anchor.
  AcDbObjectId AddDimension() {
    if (points_.size() < 2) return PrintTooFew(), AcDbObjectId();
    for (auto& point : points_) point.z = 0;
    std::sort(points_.begin(), points_.end(), [&](const TADSGePoint3d& a, const TADSGePoint3d& b) {
      return a.Distance2d(p1_) < b.Distance2d(p1_);
    });
    const TADSGePoint3d first = points_.front();
    // The point farthest from p1_, from which Run lets further points follow.
    last_ = points_.back();
    const double along = reference_.Direction(p1_);
    const auto across = reference_.EndPoint() - reference_.StartPoint();
    // Turns the chain to run from first to last. With a reference from 0,0 to 0,1000 and last 5000
    // to the right, the cross product is positive, and 90 - 90 gives 0 degrees; with last to the
    // left it is negative and 180 results.
    const double side = CrossProduct(last_ - first, across).z < 0 ? M_PI / 2 : -M_PI / 2;
    const double rotation = NormalizeAngle(along + side);

    TDbDimension2 dimension;
    dimension.SetStyleId(DimStyleAt(first, InitDimStyle(kDimLinear)));
    dimension.SetLocation(first);
    dimension.SetRotation(rotation);
    for (const auto& point : points_) dimension.AddSegment(point);
    // Without an anchor they begin to the right of the running direction, 600 away at a scale of
    // 100.
    dimension.SetFixLinePos(anchor_ ? *anchor_ : PointAt(first, rotation - M_PI / 2, kGap * DocGetPScale()));
    dimension.SetDimLinePos(first);
    if (!dimension.IsValid()) return PrintTooFew(), AcDbObjectId();
    return AddDimCopy(dimension);
  }

  TADSGePoint3d p1_, p2_, last_;
  ZYGeCurveSegment reference_;  // what is measured runs along it
  bool startsOnObject_ = false, endsOnObject_ = false, choosesObjects_ = false;
  std::vector<TADSGePoint3d> points_;
  std::optional<TADSGePoint3d> anchor_;
};

}  // namespace

void TDimTPold() {
  DocGetPickFirst().Free();
  // Ortho mode would force the second point level or upright.
  const ScopedVariable ortho(L"ORTHOMODE", 0);
  PlainTwoPointRun().Run();
}
