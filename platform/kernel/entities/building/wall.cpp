// Walls as entities.
#include "platform/kernel/entities/building/wall.h"

#include <algorithm>
#include <cmath>

#include "platform/host/editor/system_variables.h"
#include "platform/kernel/entities/base/draw_geometry.h"
#include "platform/kernel/entities/building/building_links.h"
#include "platform/kernel/entities/building/corner_window.h"
#include "platform/kernel/entities/building/opening.h"
#include "platform/kernel/services/options.h"

// Draws walls, answers for them as curves and moves their ends, all from the TWallData that each
// wall holds. The links in that data, such as neighbours, gaps and branches, are read here but
// worked out elsewhere: Changed passes each change on to WallChanged. Drawing cuts the faces at
// gaps and branches, while picking and curve queries go by the base line. When one end is moved,
// the gaps are carried over from the old middle line to the new one, by a factor that
// GrowthOfDistances finds from both.
VEK_CLASS_BODY(TDbWall, TDbCurveEntity, L"VEK_WALL")
VEK_CLASS_BODY(TDbCurtainWall, TDbWall, L"VEK_CURTAIN_WALL")

namespace {

constexpr double kHeavy = 0.5;  // ps

// What the distances of openings from the end that stays are multiplied by when the other end goes that way.
// Whoever moves a wall moves one end after the other, and in between it stands askew: its openings keep their
// place as seen along one axis. That is the wall itself where it stands right, before or after: along an axis
// of the user's system or square to the way; else the axis of the user's system beside it.
double GrowthOfDistances(const ZYGeCurveSegment& before, const ZYGeCurveSegment& after,
                         const AcGeVector3d& way) {
  // Round walls stretch evenly: from length 10 to 12 the distances grow by 1.2.
  if (!before.IsLine()) return after.GetLength() / before.GetLength();
  // The sine of 1 degree, and the cosines of 25 and 10.
  constexpr double kRight = 0.01745, kTurned = 0.9063, kBeside = 0.9848;
  // Directions are compared in the user's system, so that its X and Y axes can be tested as plain
  // coordinates.
  const AcGeMatrix3d toUcs = UcsToWorld().inverse();
  const AcGeVector3d old = toUcs * before.Direction3d(), now = toUcs * after.Direction3d(),
                     along = toUcs * way.normal();
  const auto offSquare = [&](const AcGeVector3d& wall) { return std::abs(wall.dotProduct(along)); };
  // The smallest of three sines or cosines, 0 for a wall exactly along an axis or square to the
  // way. A wall at 30 degrees, moved along X, gives min(0.866, 0.5, 0.866) = 0.5.
  const auto askew = [&](const AcGeVector3d& wall) {
    return std::min({std::abs(wall.x), std::abs(wall.y), offSquare(wall)});
  };
  // Keeps the place as projected on the axis. With old (1,0), now (0.8,0.6) and the axis (1,0) it
  // gives 1 / 0.8 = 1.25: an opening 4 from the end that stays goes to 5, where its x is still 4.
  const auto growth = [&](const AcGeVector3d& axis) {
    return std::abs(old.dotProduct(axis) / now.dotProduct(axis));
  };
  const AcGeVector3d& truest = askew(old) <= askew(now) ? old : now;
  // If the truer direction is square to the way, the wall may turn by almost 89 degrees, else by
  // 25. Beyond that, or when it comes to run backwards, distances stay as they are. The limit also
  // keeps the divisor in growth away from zero.
  if (askew(truest) < kRight)
    return old.dotProduct(now) > (offSquare(truest) < kRight ? kRight : kTurned) ? growth(truest) : 1;
  // Neither direction is right, so an axis counts only if both lie within 10 degrees of it.
  for (const AcGeVector3d& axis : {AcGeVector3d::kXAxis, AcGeVector3d::kYAxis})
    if (std::abs(old.dotProduct(axis)) > kBeside && std::abs(now.dotProduct(axis)) > kBeside)
      return growth(axis);
  return 1;
}

}  // namespace

void TDbWall::FileFields(AcDbDwgFiler& filer) {
  TDbCurveEntity::FileFields(filer);
  data_.FileFields(filer);
}

void TDbWall::Changed(ObjectChange change) {
  WallChanged(*this, change);
}

std::vector<AcDbObjectId> TDbWall::ErasedWith() const {
  std::vector<AcDbObjectId> openings;
  for (const WallGap& gap : data_.gaps) {
    // An opening whose middle also lies in the thickness of a neighbour can live on there, so it
    // is not erased with this wall.
    const auto holds = [&](AcDbObjectId id) {
      const auto* const wall = TDbWall::cast(LiveObject(id));
      return wall && wall->GetWallData().Holds(gap.middle);
    };
    if (std::none_of(data_.neighbours.begin(), data_.neighbours.end(), holds))
      openings.push_back(gap.opening);
  }
  return openings;
}

void TDbWall::GetOpeningIdList(AcDbObjectIdArray& openings) const {
  for (const WallGap& gap : data_.gaps) openings.append(gap.opening);
}

int TDbWall::GetOpenings(TDPtrList<TOpeningData>& openings) const {
  openings.Free();
  for (const WallGap& gap : data_.gaps) {
    const AcDbObject* object = LiveObject(gap.opening);
    const auto* opening = TDbOpening::cast(object);
    const auto* corner = TDbCornerWin::cast(object);
    // Ids that lead to neither kind are passed over, so the count returned can be less than the
    // number of gaps.
    if (!opening && !corner) continue;
    auto* data = new TOpeningData(opening ? opening->GetOpeningData() : corner->LegAsOpening());
    // A corner window reaches into two walls. Its leg here takes its width from the jambs, and its
    // wall, thickness and shift of the middle from this wall.
    if (corner) {
      data->width = gap.start.Distance2d(gap.end);
      data->wallId = objectId();
      data->wallThickness = data_.GetWidth();
      data->baseOffset = (data_.GetWidth(3) - data_.GetWidth(2)) / 2;
    }
    // A moved copy of a wall takes the openings along.
    data->insertion = gap.middle;
    const TADSGePoint3d along = gap.end - gap.start;
    // The angle runs from the start jamb to the end jamb, which is why the order of the two
    // matters wherever gaps are changed.
    if (data->IsLinear()) data->rotation = std::atan2(along.y, along.x);
    openings.Append(data);
  }
  return openings.Length();
}

void TDbWall::GetOpeningSidePoints(const ZYGeCurveSegment& curve, const TDPtrList<TOpeningData>& openings,
                                   TPointList& points) const {
  for (const TOpeningData& opening : openings) {
    TADSGePoint3d jambs[2];
    opening.GetSidePointsOnBase(jambs[0], jambs[1]);
    for (TADSGePoint3d& jamb : jambs) {
      TADSGePoint3d foot = jamb;
      // A jamb that has no foot on the curve adds no point.
      if (curve.ProjectToMe(jamb, foot) == RTNORM) points.Insert(foot);
    }
  }
}

Acad::ErrorStatus TDbWall::ExplodeOrDraw(ZYGiExplodeDrawBase& target) const {
  // Gaps are found for each line anew, since square jambs in a round wall meet inner and outer
  // lines at different places.
  const auto gapsAlong = [&](const ZYGeCurveSegment& line) {
    std::vector<Stretch> gaps;
    for (const WallGap& gap : data_.gaps) gaps.push_back(gap.Along(line));
    return gaps;
  };
  const auto drawOpen = [&](const ZYGeCurveSegment& line) {
    for (const auto& part : LeaveOut(line, gapsAlong(line))) DrawCurve(target, part);
  };
  // The width holds for all that is drawn until it is set again: faces and end caps are heavy,
  // insulation and middle line are not. With a print scale of 100 it comes to 50.
  target.SetWidth(kHeavy * printScale_);
  for (int face = 0; face < 2; face++) {
    const ZYGeCurveSegment line = data_.GetStandardSideCurve(face);
    std::vector<Stretch> open = gapsAlong(line);
    // Faces are also open where other walls branch off; the lines drawn through drawOpen break at
    // openings alone.
    for (const FaceBranch& branch : data_.branches)
      if (branch.face == face) open.emplace_back(branch.from, branch.to);
    for (const auto& part : LeaveOut(line, open)) DrawCurve(target, part);
  }
  for (int end = 0; end < 2; end++) {
    const TADSGePoint3d at = end ? data_.EndPoint() : data_.StartPoint();
    // Caps are measured from the base line, positive to the left. The direction is taken at the
    // end itself, so that caps of a round wall stand square to the arc there.
    const double left = data_.ZYGeCurveSegment::Direction(at) + M_PI / 2;
    const TADSGePoint3d across = Towards(left);
    for (const WallEnd::Cap& cap : data_.ends[end].caps)
      target.Line(at + across * cap.from, at + across * cap.to);
  }
  target.SetWidth(0);
  for (int side = 0; side < 2; side++)
    if (data_.IsInsulateOnSide(side)) drawOpen(data_.GetStandardSideCurve1(side));
  if (HasMiddleLine()) drawOpen(data_.OffsetGeomCenter());
  return Acad::eOk;
}

void TDbWall::AddPickCurves(std::vector<DrawnPath>& curves) const {
  std::vector<Stretch> gaps;
  // The jambs stand on the middle of the thickness, which lies beside the base line when the two
  // widths differ.
  for (const WallGap& gap : data_.gaps) gaps.emplace_back(gap.start, gap.end);
  for (const auto& part : LeaveOut(data_, gaps)) curves.push_back(ToDrawnPath(part));
}

Acad::ErrorStatus TDbWall::getStartPoint(AcGePoint3d& point) const {
  point = data_.StartPoint();
  return Acad::eOk;
}

Acad::ErrorStatus TDbWall::getEndPoint(AcGePoint3d& point) const {
  point = data_.EndPoint();
  return Acad::eOk;
}

Acad::ErrorStatus TDbWall::getClosestPointTo(const AcGePoint3d& given, AcGePoint3d& on, bool extend) const {
  // The start point stands in as the answer in case the projection sets none.
  TADSGePoint3d foot = data_.StartPoint();
  if (extend)
    data_.ProjectToMe(given, foot);
  else
    foot = data_.closestPointTo(given);
  on = foot;
  return Acad::eOk;
}

Acad::ErrorStatus TDbWall::subTransformBy(const AcGeMatrix3d& m) {
  assertWriteEnabled();
  data_.transformBy(m);
  TurnLayout(m);
  return Acad::eOk;
}

Acad::ErrorStatus TDbWall::subGetGeomExtents(AcDbExtents& extents) const {
  ZYGePoly2D outline;
  TADSGePoint3d low, high;
  data_.GetOutlinePoly1(data_.GetElevation(), outline);
  if (outline.GetExtend(low, high) != RTNORM) return Acad::eInvalidExtents;
  extents.set(low, high);
  return Acad::eOk;
}

Acad::ErrorStatus TDbWall::subGetGripPoints(AcGePoint3dArray& points) const {
  points.insert(points.end(), {data_.StartPoint(), data_.EndPoint(), data_.MidPoint()});
  return Acad::eOk;
}

Acad::ErrorStatus TDbWall::subGetStretchPoints(AcGePoint3dArray& points) const {
  points.insert(points.end(), {data_.StartPoint(), data_.EndPoint()});
  return Acad::eOk;
}

Acad::ErrorStatus TDbWall::subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) {
  const bool start = indices.contains(0), end = indices.contains(1);
  // The middle grip, or both ends at once, moves the wall as a whole; gaps and branches then go
  // along by the transform.
  if (indices.contains(2) || (start && end)) return subTransformBy(AcGeMatrix3d::translation(offset));
  if (!start && !end) return Acad::eOk;
  const TADSGePoint3d moved = AcGePoint3d(end ? data_.EndPoint() : data_.StartPoint()) + offset;
  // Checked before anything is written, so a refused move leaves the wall as it was.
  if (moved.Distance2d(end ? data_.StartPoint() : data_.EndPoint()) <= VekGeLib::DistanceTolerance)
    return Acad::eInvalidInput;
  assertWriteEnabled();
  // Taken before the base line changes, for the gaps stand on the middle line and their old
  // distances can be read from the old one only.
  const ZYGeCurveSegment before = data_.OffsetGeomCenter();
  // The bulge is kept, so an arc keeps its angle while its chord changes. The flag given here has
  // no effect, as SetBaseLine retains its own.
  data_.SetBaseLine({end ? data_.StartPoint() : moved, end ? moved : data_.EndPoint(), data_.GetBulge(), 0});
  const ZYGeCurveSegment after = data_.OffsetGeomCenter();
  const double growth = GrowthOfDistances(before, after, offset);
  for (WallGap& gap : data_.gaps) {
    const AcGeVector3d along(gap.end - gap.start);
    // The flag end also picks where distances count from: 1 from the start, 0 from the end, which
    // is each time the end that stays.
    const double places[] = {before.PathDistance(gap.start, end), before.PathDistance(gap.end, end)};
    // All three points slide by what the middle needs, so the opening keeps its width. Jambs at 3
    // and 5 with growth 1.25 slide by 4 * 0.25 = 1, to 4 and 6.
    const double slide = (places[0] + places[1]) / 2 * (growth - 1);
    after.Polar(before.PathDistance(gap.middle, end) + slide, gap.middle, end);
    after.Polar(places[0] + slide, gap.start, end);
    after.Polar(places[1] + slide, gap.end, end);
    // Doors open to the same side where the wall comes to run the other way.
    if (along.dotProduct(AcGeVector3d(gap.end - gap.start)) < 0) std::swap(gap.start, gap.end);
  }
  return Acad::eOk;
}
