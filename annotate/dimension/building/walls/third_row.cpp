// TDim3New and TDim3: the third row of dimensions, between a wall and the two rows that stand there: axes,
// ends and openings of the wall, and of others picked afterwards.
#include <algorithm>
#include <cmath>
#include <optional>

#include "annotate/dimension/building/axes.h"
#include "annotate/dimension/building/walls/commands.h"
#include "annotate/dimension/building/walls/wall_points.h"
#include "annotate/dimension/crossed/crossed_objects.h"
#include "annotate/frame/coordinates.h"
#include "annotate/frame/point_editing.h"
#include "platform/kernel/entities/building/corner_window.h"
#include "platform/kernel/entities/building/opening.h"
#include "platform/kernel/entities/building/wall.h"
#include "platform/kernel/services/layers.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/picks.h"
#include "platform/kernel/services/prompts.h"
#include "platform/kernel/services/scale.h"

namespace {

// Multiplied by DocGetPScale() in FindPlace, where it caps the extension lines of a row placed by
// the fence's end: at a scale of 100 they are at most 1500 long.
constexpr double kLongestExtension = 15;  // ps
constexpr wchar_t kWalls[] = L"VEK_WALL,VEK_CURTAIN_WALL";

// What the two commands do differently.
struct RowRules {
  // True for TDim3 alone: a fence that meets no single wall or opening may then still lead to a
  // wall through a corner window.
  bool takesCornerWindows;
  // row: a point on the side where it stands.
  ZYGeCurveSegment (*firstLine)(const TWallData& wall, const TADSGePoint3d& row);
  // Separate from firstLine because TDim3 puts its first row on the wall's own axis, while the
  // walls that follow are measured on their base lines.
  ZYGeCurveSegment (*furtherLine)(const TWallData& wall, const TADSGePoint3d& row);
  // Receives a record that already has the ends of the line, its side and its base point. It may
  // move or remove those ends as well as add points between them.
  void (*addPoints)(XThirdDimData& record, const TDbWall& wall);
};

// Without its sign the distance can be compared for points on either side of the wall.
double AwayFrom(const ZYGeCurveSegment& wall, const TADSGePoint3d& point) {
  return std::fabs(wall.GetDist2Me(point));
}

// Where the new row shall lie, as the fence tells it.
struct RowPlace {
  TADSGePoint3d beginning;  // the extension lines begin at its distance
  TADSGePoint3d line;       // on a dimension line
  std::optional<TADSGePoint3d>
      next;  // on the next one, a spacing farther; else the row itself runs through `line`

  // From a wall's base line to the row; below 0: there is no room for it.
  double Distance(const ZYGeCurveSegment& base) const {
    const double first = AwayFrom(base, line), second = next ? AwayFrom(base, *next) : first;
    return std::min(first, second) - std::fabs(first - second);
  }
};

// Makes one row in a fixed order: the fence finds the wall, AddFirst sets place_ and firstLine_
// and stores the first dimension, then AddFurtherWalls merges more walls into it. Measure,
// Continues and Turn read those two fields, so none of them can be used before AddFirst has set
// them.
class ThirdRow {
 public:
  explicit ThirdRow(const RowRules& rules) : rules_(rules) {}

  void Run() {
    // Otherwise walls selected before the command could answer the later question for further
    // walls.
    DocGetPickFirst().Free();
    VekGeLib::adsout << L"\n请用线选第一、二道尺寸线及墙体!";
    if (acedGetPoint(nullptr, L"\n起点<退出>: ", start_) != RTNORM ||
        acedGetPoint(start_, L"\n终点<退出>: ", end_) != RTNORM)
      return;
    InitLayer(LAY_DIM, 1);
    // The fence points stay in the UCS for the selection by fence; whatever is compared with the
    // geometry of entities needs them in the WCS.
    fenceEnd_ = UcsToWcs(end_);
    wall_ = FindWall();
    if (wall_.isNull()) {
      VekGeLib::adsout << L"\n没有正确选中一段墙!";
      return;
    }
    const auto id = AddFirst();
    // AddFirst gives a null id, among other cases, when the wall cannot be opened or the two rows
    // leave no room before it.
    if (id.isNull()) {
      VekGeLib::adsout << L"\n无效的选择!";
      return;
    }
    AddFurtherWalls(id);
  }

 private:
  TPickEntSet Crossed(const wchar_t* types) const {
    TADSGePointList fence;
    fence.Append(start_);
    fence.Append(end_);
    TPickEntSet found;
    found.Get(L"F", fence, nullptr, TRBList(RTDXF0, types));
    return found;
  }

  AcDbObjectId FindWall() const {
    const auto walls = Crossed(kWalls);
    // Exactly one wall settles it. With none or several the search goes on to openings: where a
    // window interrupts the wall, a fence through the window still finds the wall by the opening's
    // wallId.
    if (walls.Length() == 1) return walls[0];
    const auto openings = Crossed(L"VEK_OPENING");
    if (openings.Length() == 1) {
      const auto* const opening = TDbOpening::cast(LiveObject(openings[0]));
      return opening && LiveObject(opening->GetOpeningData().wallId) ? opening->GetOpeningData().wallId
                                                                     : AcDbObjectId();
    }
    // Left empty for TDim3New, so that a corner window alone ends in the message that no wall was
    // selected.
    const auto windows = rules_.takesCornerWindows ? Crossed(L"VEK_CORNER_WINDOW") : TPickEntSet();
    const auto* const window = windows.Length() == 1 ? TDbCornerWin::cast(LiveObject(windows[0])) : nullptr;
    if (!window) return AcDbObjectId();
    // A corner window belongs to more than one wall. The one whose straight line from start to end
    // meets the fence is meant: a fence along x = 8500 picks the wall from 0,0 to 9000,0 and not
    // the one that rises at x = 9000.
    for (const auto id : WallsOf(*window)) {
      const TWallData wall((TEntitySet(id)));
      const ZYGeLine base(wall.StartPoint(), wall.EndPoint()), fence(UcsToWcs(start_), fenceEnd_);
      TADSGePoint3d at;
      if (base.Intersection(fence, at) == 1) return id;
    }
    return AcDbObjectId();
  }

  // Beside the two dimensions whose lines the fence crosses, else through its end.
  RowPlace FindPlace(const ZYGeCurveSegment& base) const {
    const ZYGeLine fence(UcsToWcs(start_), fenceEnd_);
    std::vector<const TDbDimension2*> rows;
    // The selection also returns dimensions of which the fence meets just a text or an extension
    // line, so the dimension line itself is intersected once more.
    for (const auto id : Crossed(L"VEK_DIMENSION2")) {
      const auto* const row = TDbDimension2::cast(LiveObject(id));
      TADSGePoint3d at, other;
      if (row && row->GetDimCurve().Intersection(fence, at, other) > 0) rows.push_back(row);
    }
    if (rows.size() == 2) {
      const auto *first = rows[0], *second = rows[1];
      // The order in which the fence returns the rows depends on how it was drawn; after the swap
      // the row nearer to the wall comes first and gives the start of the extension lines.
      if (AwayFrom(base, second->GetLocation()) < AwayFrom(base, first->GetLocation()))
        std::swap(first, second);
      return {first->GetLocation(), first->GetDimCurve().MidPoint(), second->GetDimCurve().MidPoint()};
    }
    // From the fence's end the extension lines reach back towards the wall, but not past it. At a
    // scale of 100, an end 2000 away gives a reach of 1500, and they begin 500 from the base line;
    // an end 900 away gives 900, and they begin on the base line.
    TADSGePoint3d foot = fenceEnd_;
    base.ProjectToMe(fenceEnd_, foot);
    const double reach = std::min(kLongestExtension * DocGetPScale(), foot.Distance2d(fenceEnd_));
    return {PointAt(fenceEnd_, DirectionAngle(fenceEnd_, foot), reach), fenceEnd_, std::nullopt};
  }

  std::unique_ptr<TDbDimension2> Measure(const TDbWall& wall, const ZYGeCurveSegment& line) const {
    XThirdDimData record(line);
    // AddFirst has refused a negative distance for the first wall, but a further wall may lie
    // closer to the rows, so it is held at 0 here. The start is then limited to the line's
    // distance, so that no extension line begins beyond the row.
    record.lineDistance = std::max(place_.Distance(wall.GetWallData()), 0.0);
    record.startDistance = std::min(AwayFrom(wall.GetWallData(), place_.beginning), record.lineDistance);
    // Taken from the measured line and not from the wall, as the line may run opposite to the way
    // the wall was drawn.
    record.side = line.OnWhichSide(place_.line);
    record.basePoint = place_.line;
    // Comes after basePoint is set, because the choice of the near face reads it.
    rules_.addPoints(record, wall);
    return CreateDimEntityFromVertexList(record);
  }

  AcDbObjectId AddFirst() {
    const ObjectGuard<TDbWall> wall(wall_, AcDb::kForRead);
    if (!wall) return AcDbObjectId();
    // The place must be known first: TDim3 chooses the face to measure by the side on which
    // place_.line lies.
    place_ = FindPlace(wall->GetWallData());
    if (place_.Distance(wall->GetWallData()) < 0) return AcDbObjectId();
    firstLine_ = rules_.firstLine(wall->GetWallData(), place_.line);
    return AddDim(Measure(*wall, firstLine_));
  }

  bool Continues(const TWallData& wall) const {
    // A straight wall never continues a round one, nor the reverse. Straight walls have to run
    // alike with the first line; round ones have to share its centre and radius.
    if (wall.IsLine() != firstLine_.IsLine()) return false;
    if (wall.IsLine()) return RunAlike(wall, firstLine_);
    const auto first = firstLine_.GetArc(), other = wall.GetArc();
    // Round walls typed in rounded coordinates have centres slightly apart, hence a tolerance. It
    // is given in millimetres and converted to the drawing's unit.
    const double tolerance = FromMillimetres(TDbDimension2::kSameCentre);
    return first.GetCenterPt().Distance2d(other.GetCenterPt()) <= tolerance &&
           std::fabs(first.GetRadius() - other.GetRadius()) <= tolerance;
  }

  // Round the circle, first one way, then the other: each arc then joins the chain across the gap beside it.
  double Turn(const TWallData& wall) const {
    const auto centre = firstLine_.GetArc().GetCenterPt();
    // The remainder brings the difference into -pi to pi, so directions of 350 and 10 degrees are
    // 20 apart and not 340. With the first wall at 45 degrees, walls at 135 and 315 both get 90
    // and come before the one at 225, which gets 180.
    return std::fabs(std::remainder(
        DirectionAngle(centre, wall.MidPoint()) - DirectionAngle(centre, firstLine_.MidPoint()), 2 * M_PI));
  }

  void AddFurtherWalls(AcDbObjectId id) {
    TPickEntSet picked;
    // The first row is already in the drawing, so leaving this question keeps it as it is.
    if (SelectEntities(L"\n选择其他墙体:", picked, TRBList(RTDXF0, kWalls)) != RTNORM) return;
    // The first wall is in the row already; a selection of everything would measure it a second
    // time.
    picked -= TEntitySet(wall_);
    std::vector<const TDbWall*> walls;
    for (const auto other : picked) {
      const auto* const wall = TDbWall::cast(LiveObject(other));
      if (wall && Continues(wall->GetWallData())) walls.push_back(wall);
    }
    // Straight walls are merged in the order of the selection. For round ones the sort is stable,
    // so walls equally far round keep that order among themselves.
    if (!firstLine_.IsLine())
      std::stable_sort(walls.begin(), walls.end(), [&](const TDbWall* a, const TDbWall* b) {
        return Turn(a->GetWallData()) < Turn(b->GetWallData());
      });
    const ObjectGuard<TDbDimension2> row(id, AcDb::kForWrite);
    if (!row) return;
    for (const auto* const wall : walls) {
      auto part = Measure(*wall, rules_.furtherLine(wall->GetWallData(), place_.line));
      // A part that cannot be merged is not lost: it becomes a dimension of its own.
      if (part && !row->MergeDim(part.get())) AddDim(std::move(part));
    }
    // Both steps wait until every part has been merged, since merging changes the segments they
    // work on.
    row->RemoveZeroSegment();
    AdjustTexts(*row);
  }

  RowRules rules_;
  TADSGePoint3d start_, end_;  // of the fence, UCS
  TADSGePoint3d fenceEnd_;     // WCS
  AcDbObjectId wall_;
  RowPlace place_;
  ZYGeCurveSegment firstLine_;  // of the first wall
};

// The side does not matter here; the second parameter is there to fit RowRules.
ZYGeCurveSegment WholeLine(const TWallData& wall, const TADSGePoint3d&) {
  return MeasuredLine(wall);
}

// With false the chain does not begin at the inner faces of columns; the axes through them count
// instead.
void AddAllPoints(XThirdDimData& record, const TDbWall& wall) {
  BuildWallSegmentDims(record, wall, false);
}

// The extent of the face towards the row, on the base line.
ZYGeCurveSegment FaceLine(const TWallData& wall, const TADSGePoint3d& row) {
  ZYGeCurveSegment line = wall;
  line.SetLineFlag(1);
  line.SetElevation(0);
  // A round wall keeps its base arc; the projection of face ends is for straight walls.
  if (!line.IsLine()) return line;
  const auto face = wall.GetStandardSideCurve(wall.ProjectSide(row));
  TADSGePoint3d start, end;
  // Projected on the base line, the ends of either face lie on one line with the axes and jambs. A
  // wall from 0 to 9000, 240 thick with corners at both ends, gives -120 to 9120 from outside and
  // 120 to 8880 from inside.
  line.ProjectToMe(face.StartPoint(), start);
  line.ProjectToMe(face.EndPoint(), end);
  return start < end ? ZYGeCurveSegment(start, end, 0) : ZYGeCurveSegment(end, start, 0);
}

// On the wall's own axis where it has one.
ZYGeCurveSegment FaceLineOnAxis(const TWallData& wall, const TADSGePoint3d& row) {
  const auto line = FaceLine(wall, row);
  // A round wall gets an invalid axis and so keeps the line of its face.
  const auto axis = line.IsLine() ? AxisAlong(PlanParts(), wall, AcrossMiddle(wall)) : ZYGeCurveSegment();
  if (!axis.IsValid()) return line;
  TADSGePoint3d start, end;
  axis.ProjectToMe(line.StartPoint(), start);
  axis.ProjectToMe(line.EndPoint(), end);
  return {start, end, 0};
}

// Axes near an end of the face take its place; points between the outer and the inner corner go.
void AddFacePoints(XThirdDimData& record, const TDbWall& entity) {
  const TWallData& wall = entity.GetWallData();
  ZYGeCurveSegment base = wall.IsLine() ? ToBaseEnds(wall.GetLongBaseLine(), wall) : ZYGeCurveSegment(wall);
  base.SetLineFlag(1);
  base.SetElevation(0);
  // The ends are read anew for each axis, as the one before may have changed them. An axis the
  // record does not accept replaces the nearer end. One accepted within a wall's width of an end
  // drives that end out: with a face from -120 to 9120 and a width of 240, the axis at 0 removes
  // -120 and the one at 9000 removes 9120, while one at 3600 is simply added.
  for (const auto& at : CrossingsOf(base, PlanParts().AxesAcross(base))) {
    const TADSGePoint3d first = *record.First(), last = *record.Last();
    if (record.Insert(at) != RTNORM)
      record.Replace(at.Distance2d(last) <= at.Distance2d(first) ? record.Length() - 1 : 0,
                     new TADSGePoint3d(at));
    else if (at.Distance2d(first) < wall.GetWidth())
      record.Remove(0);
    else if (at.Distance2d(last) < wall.GetWidth())
      record.Remove(record.Length() - 1);
  }
  AddJambs(record, entity);
  if (!base.IsLine()) return;

  const auto left = wall.GetStandardSideCurve(0), right = wall.GetStandardSideCurve(1);
  // Measured inwards from each end of the base line, a point is in the corner if it lies past that
  // end but before the farther of the two face ends. With faces starting at -120 and 120 on a base
  // starting at 0, a point at 50 goes, while those at 0 and 120 stay.
  const auto liesInCorner = [&](const TADSGePoint3d& point) {
    for (const int end : {0, 1}) {
      const auto inner = [&](const ZYGeCurveSegment& face) {
        return base.PathDistance(end ? face.EndPoint() : face.StartPoint(), end == 0);
      };
      const double along = base.PathDistance(point, end == 0);
      if (along > VekGeLib::DistanceTolerance &&
          along < std::max(inner(left), inner(right)) - VekGeLib::DistanceTolerance)
        return true;
    }
    return false;
  };
  // Just the neighbours of the two ends are tested, and more than two points are required each
  // time, so the ends themselves remain.
  if (record.Length() > 2 && liesInCorner(record[1])) record.Remove(1);
  if (record.Length() > 2 && liesInCorner(record[record.Length() - 2])) record.Remove(record.Length() - 2);
}

}  // namespace

// Measures the whole wall with the axes found along it, at its columns and at the walls that join
// it.
void TDim3New() {
  ThirdRow({false, WholeLine, WholeLine, AddAllPoints}).Run();
}

// Measures the face towards the row, lets nearby axes replace its ends, and also accepts a corner
// window.
void TDim3() {
  ThirdRow({true, FaceLineOnAxis, FaceLine, AddFacePoints}).Run();
}
