// Crossed walls and lines: which count, and the curves they give.
#include "annotate/dimension/crossed/crossed_objects.h"

#include <algorithm>

#include "annotate/frame/coordinates.h"
#include "platform/host/entities/lines.h"
#include "platform/host/finding/selection.h"
#include "platform/kernel/entities/axis/axis_grid.h"
#include "platform/kernel/entities/building/corner_window.h"
#include "platform/kernel/entities/building/opening.h"
#include "platform/kernel/entities/building/wall.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/scale.h"
#include "platform/kernel/services/shown_entities.h"

// Finds what a measuring line crosses and turns it into curves that can be intersected. PartsAlong
// gathers the parts of references in the area, Crossed joins them with a fence selection in the
// drawing, and CollectCurvesForCrossing makes curves of the result. FindWallsAlongLines goes from
// lines to the walls beside them, using the same PlanParts. The object lists hold plain pointers
// and own nothing. Objects taken out of references have a null id, and several steps tell them
// from the drawing's own by it.
static constexpr double kReach = 500;         // mm, on either side of a line where its wall is looked for
static constexpr double kParallel = 0.1;      // sine
static constexpr double kThickestWall = 500;  // mm

void SortByDistance(TADSGePointList& points, const TADSGePoint3d& from) {
  points.QuickSort([&](const TADSGePoint3d& a, const TADSGePoint3d& b) {
    return b.Distance2d(from) > a.Distance2d(from) ? -1 : 1;
  });
}

// Walls and lines are read from the object itself, so they work without an id as well. Other kinds
// are read through their id; without one the result is an empty curve, which callers must expect.
ZYGeCurveSegment CurveOf(const AcDbEntity& object) {
  if (const auto* const wall = TDbWall::cast(&object)) {
    ZYGeCurveSegment base = wall->GetWallData();
    base.SetLineFlag(1);
    return base;
  }
  if (const auto* const line = AcDbLine::cast(&object)) return ZYGeLine(line->startPoint(), line->endPoint());
  return object.objectId().isNull() ? ZYGeCurveSegment() : ZYGeCurveSegment(TEntitySet(object.objectId()));
}

// What is no curve gives a vector of length 0, and so does a closed curve, whose start and end
// coincide.
static AcGeVector3d DirectionOf(const AcDbEntity& entity) {
  AcGePoint3d start, end;
  if (const auto* const curve = AcDbCurve::cast(&entity))
    curve->getStartPoint(start), curve->getEndPoint(end);
  return end - start;
}

bool IsParallelTo(const AcDbEntity& curve, const AcGeVector3d& direction) {
  return RunAlike(DirectionOf(curve), direction, kParallel);
}

bool AreCurvesParallel(const AcDbEntity& a, const AcDbEntity& b) {
  return IsParallelTo(a, DirectionOf(b));
}

// An empty list counts as all lines.
bool AreAllLines(const ObjectList& objects) {
  return std::all_of(objects.begin(), objects.end(),
                     [](const AcDbEntity* object) { return object->isKindOf(AcDbLine::desc()); });
}

// The box is widened in x and y only.
static AcDbExtents BoxAround(const TADSGePoint3d& a, const TADSGePoint3d& b) {
  AcDbExtents box(a, a);
  box.addPoint(b);
  const AcGeVector3d around(FromMillimetres(kReach), FromMillimetres(kReach), 0);
  return {box.minPoint() - around, box.maxPoint() + around};
}

// The base line of a wall, through the walls at the middle of which it ends.
static ZYGeCurveSegment ThroughJoints(const TDbWall& wall, const PlanParts& parts) {
  ZYGeCurveSegment base = CurveOf(wall);
  // Curved walls are not lengthened.
  if (!base.IsLine()) return base;
  const TADSGePoint3d ends[] = {base.StartPoint(), base.EndPoint()};
  double beyond[] = {0, 0};
  // A wall counts at an end if its base passes through that end and does not run parallel. Its
  // width is chosen by the side on which the other end of this wall lies, and where several walls
  // meet at one end the largest width holds.
  for (const auto* const other : parts.MetBy(wall)) {
    const TWallData& joined = other->GetWallData();
    for (const int end : {0, 1})
      if (!RunAlike(joined, base) &&
          joined.closestPointTo(ends[end]).Distance2d(ends[end]) <= VekGeLib::DistanceTolerance)
        beyond[end] = std::max(beyond[end], joined.GetWidth(joined.OnWhichSide(ends[1 - end]) == 0 ? 3 : 2));
  }
  TADSGePoint3d start, end;
  // A negative distance leads outwards past the end. A base of 3000 with 120 at the start and 0 at
  // the end becomes 3120 long.
  base.Polar(-beyond[0], start, 1);
  base.Polar(-beyond[1], end, 0);
  return {start, end, 0, 1};
}

// Only the number of intersections matters; the points are dropped.
static bool Crosses(const ZYGeCurveSegment& curve, const ZYGeLine& line) {
  TADSGePoint3d first, second;
  return curve.Intersection(line, first, second) > 0;
}

static bool CrossesWall(const TDbWall& wall, const ZYGeLine& line, const PlanParts& parts) {
  ZYGeCurveSegment left, right;
  wall.GetWallData().GetSideCurve(left, right);
  // One hit is enough: near a corner the base and the two faces can end at different places, and
  // the line may meet just one of them.
  return Crosses(ThroughJoints(wall, parts), line) || Crosses(left, line) || Crosses(right, line);
}

// Drawn over a wall of a reference, one of the drawing takes its place.
static bool IsCovered(const AcDbEntity& object, const ObjectList& crossed, const ZYGeLine& line) {
  // Only walls without an id can be covered, and below only walls with one can cover them.
  const auto* const wall = object.objectId().isNull() ? TDbWall::cast(&object) : nullptr;
  TADSGePoint3d at;
  // The place where the measuring line meets the middle of the wall. Without such a place there is
  // nothing to compare, and the wall stays.
  if (!wall || !Meet(wall->GetWallData().OffsetGeomCenter(), line, line.StartPoint(), at)) return false;
  // The covering wall must be parallel and have its middle within half its width of that place:
  // one 240 wide covers up to 120 to either side.
  return std::any_of(crossed.begin(), crossed.end(), [&](const AcDbEntity* other) {
    const auto* const own = other->objectId().isNull() ? nullptr : TDbWall::cast(other);
    return own && RunAlike(own->GetWallData(), wall->GetWallData()) &&
           std::fabs(own->GetWallData().OffsetGeomCenter().GetDist2Me(at)) <
               own->GetWallData().GetWidth() / 2;
  });
}

// The faces of walls along the measuring line. In a plan without walls each plain line may be one.
static Curves FacesAlong(const ZYGeLine& line, const ObjectList& plan) {
  Curves faces;
  const auto add = [&](const ZYGeCurveSegment& face) {
    if (!face.IsLine() || !face.IsValid() || !RunAlike(face.Direction3d(), line.Direction3d(), kParallel))
      return;
    TADSGePoint3d start, end;  // at a corner a column covers more than the walls do
    // Both ends move outwards, so a face of 1000 mm is looked for over 2000.
    face.Polar(-FromMillimetres(kReach), start, 1);
    face.Polar(-FromMillimetres(kReach), end, 0);
    faces.push_back(ZYGeLine(start, end));
  };
  // As soon as the plan holds one wall, plain lines are no longer taken for faces. Axes never are.
  const bool isPlain = std::none_of(plan.begin(), plan.end(),
                                    [](const AcDbEntity* part) { return part->isKindOf(TDbWall::desc()); });
  for (const auto* const part : plan) {
    ZYGeCurveSegment left, right;
    if (const auto* const wall = TDbWall::cast(part))
      wall->GetWallData().GetSideCurve(left, right), add(left), add(right);
    else if (isPlain && part->isKindOf(AcDbLine::desc()) && !IsAxis(*part))
      add(CurveOf(*part));
  }
  return faces;
}

// Jambs and the sides of columns do, where the measuring line runs in the wall. Beds and open doors stand
// before it.
static bool GoesThroughWall(const AcDbEntity& part, const ZYGeLine& line, const Curves& faces) {
  const ZYGeCurveSegment curve = CurveOf(part);
  TADSGePoint3d at, second;
  if (curve.Intersection(line, at, second) == 0) return false;
  // Places are measured along the part's own curve from its start; those of the faces are then
  // taken relative to this one.
  const double measured = curve.PathDistance(at, 1);
  // The start values lie so far apart that a part with a face on one side only fails the test
  // below. A jamb met at 200 with faces at 80 and 320 gives -120 and 120, a thickness of 240, and
  // passes.
  double before = -1e10, behind = 1e10;  // the nearest faces on both sides of the measuring line
  for (const auto& face : faces) {
    if (curve.Intersection(face, at, second) == 0) continue;
    const double place = curve.PathDistance(at, 1) - measured;
    if (place < 0)
      before = std::max(before, place);
    else
      behind = std::min(behind, place);
  }
  return behind - before < FromMillimetres(kThickestWall);
}

PlanParts PartsAlong(const TADSGePoint3d& start, const TADSGePoint3d& end) {
  // At 0 or below no area is worked out and the parts stay at their default.
  if (g_nRefState <= 0) return PlanParts();
  AcDbExtents area;
  // A first pass with default parts, because the area to gather them from is only now being found.
  for (const auto* const object :
       Crossed(PlanParts(), start, end, TRBList(RTDXF0, WithReferences(L"VEK_WALL,VEK_CURTAIN_WALL,LINE")))) {
    const auto* const line = AcDbLine::cast(object);
    AcDbExtents own;
    // A line that is no axis does not widen the area, and neither does an object without extents.
    if ((!line || IsAxis(*line)) && object->getGeomExtents(own) == Acad::eOk) area.addExt(own);
  }
  return PlanParts(area);
}

ObjectList Crossed(const PlanParts& parts, const TADSGePoint3d& start, const TADSGePoint3d& end,
                   const TRBList& filter) {
  // Openings are let in beside the caller's filter, as they lead to their walls. The list reads:
  // openings, or all conditions of the filter. The walls reached this way are held to the filter
  // later by addWall.
  TRBList withOpenings(-4, L"<or");
  withOpenings.Append(RTDXF0, L"VEK_OPENING,VEK_CORNER_WINDOW").Append(-4, L"<and");
  for (const resbuf* item = filter; item; item = item->rbnext) withOpenings.AppendCopy(item);
  withOpenings.Append(-4, L"and>").Append(-4, L"or>");
  TADSGePointList fence;
  // The fence selection expects UCS points, while the geometry below stays in WCS.
  fence.Append(WcsToUcs(start));
  fence.Append(WcsToUcs(end));
  TPickEntSet found;
  found.Get(L"F", fence, nullptr, withOpenings);

  const ZYGeLine line(start, end);
  ObjectList crossed;
  // One object can arrive by several ways, such as a wall by the fence and again by two of its
  // openings; it must be listed once.
  const auto add = [&](const AcDbEntity* object) {
    if (std::find(crossed.begin(), crossed.end(), object) == crossed.end()) crossed.push_back(object);
  };
  // Walls reached through an opening or the plan have not been hit by the fence themselves, so
  // both the filter and the crossing are tested here.
  const auto addWall = [&](const TDbWall* wall) {
    if (wall && PassesFilter(*wall, filter) && CrossesWall(*wall, line, parts)) add(wall);
  };
  for (const auto id : found) {
    const auto* const object = AcDbEntity::cast(LiveObject(id));
    if (!TDbOpening::cast(object) && !TDbCornerWin::cast(object))
      add(object);
    else
      for (const auto wall : WallsOf(*object)) addWall(TDbWall::cast(LiveObject(wall)));
  }
  // A copy that can grow, because the loop over the things below adds to it.
  ObjectList plan = parts.Around(BoxAround(start, end));
  for (const auto* const part : plan) addWall(TDbWall::cast(part));
  const auto addLines = [&](const ObjectList& parts, const auto& counts) {
    for (const auto* const part : parts)
      if (part->isKindOf(AcDbLine::desc()) && PassesFilter(*part, filter) && Crosses(CurveOf(*part), line) &&
          counts(*part))
        add(part);
  };
  // Lines straight from references need no test against wall faces.
  addLines(parts.OfReferences(), [](const AcDbEntity&) { return true; });
  for (const auto* const things : {&parts.OfThings(), &parts.WithinThings()}) {
    // Nothing has been crossed so far, so these things may themselves be the plan, and their lines
    // count without a wall around the measuring line. Asked anew for the second group, which is
    // therefore tested against faces once the first has given something.
    const bool mayBePlan = crossed.empty();
    // Faces are worked out only when the test will use them.
    const Curves faces = mayBePlan || things->empty() ? Curves() : FacesAlong(line, plan);
    addLines(*things,
             [&](const AcDbEntity& part) { return mayBePlan || GoesThroughWall(part, line, faces); });
    // Lets the lines of this group serve as faces for the next one.
    if (mayBePlan) plan.insert(plan.end(), things->begin(), things->end());
  }
  // The test reads a copy of the list, because erase_if moves the elements of the original while
  // it runs.
  std::erase_if(crossed,
                [&, all = crossed](const AcDbEntity* object) { return IsCovered(*object, all, line); });
  return crossed;
}

// Returns null if no object is a curve that gives a closest point. At equal distances the earlier
// object stays.
const AcDbEntity* FindNearestCurve(const ObjectList& objects, const TADSGePoint3d& p1) {
  const AcDbEntity* nearest = nullptr;
  double least = 1e10;
  for (const auto* const object : objects) {
    const auto* const curve = AcDbCurve::cast(object);
    AcGePoint3d closest;
    // With false the curve is not extended, so the distance is to its drawn part.
    if (!curve || curve->getClosestPointTo(p1, closest, false) != Acad::eOk) continue;
    const double distance = p1.Distance2d(closest);
    if (distance < least) least = distance, nearest = object;
  }
  return nearest;
}

static TADSGePoint3d FootOn(const AcDbEntity& object, const TADSGePoint3d& point) {
  // Starts as the point itself, for a curve that gives no foot.
  TADSGePoint3d foot = point;
  CurveOf(object).ProjectToMe(point, foot);
  return foot;
}

// Square to the line, of length 1. The way to the foot of a point would have no direction from a point on the
// line, and measuring lines are often drawn from the end of an axis.
static AcGeVector3d Across(const AcDbEntity& line) {
  const auto curve = CurveOf(line);
  return AcGeVector3d(curve.EndPoint() - curve.StartPoint()).perpVector().normal();
}

// Of the walls beside the line, the one whose middle is nearest to the foot of p1.
static const AcDbEntity* FindWallAlongLine(const PlanParts& parts, const AcDbEntity& line,
                                           const TADSGePoint3d& p1) {
  const auto foot = FootOn(line, p1);
  const ZYGeCurveSegment along = CurveOf(line);
  const auto isBeside = [&](const ZYGeCurveSegment& base) {
    const double ends[] = {along.PathDistance(base.StartPoint(), 1), along.PathDistance(base.EndPoint(), 1)};
    // The ends of the wall may come in either order along the line. It must share some length with
    // it: beside a line of 6000, a wall from 5000 to 9000 does, one from 6000 to 9000 does not.
    const auto [first, last] = std::minmax(ends[0], ends[1]);
    return first < along.GetLength() && last > 0 &&
           std::fabs(along.GetDist2Me(base.MidPoint())) < FromMillimetres(kReach);
  };
  const AcDbEntity* nearest = nullptr;
  double least = 1e10;
  for (const auto* const wall : parts.WallsAround(BoxAround(along.StartPoint(), along.EndPoint()))) {
    if (!AreCurvesParallel(*wall, line) || !isBeside(wall->GetWallData())) continue;
    const double distance = CurveOf(*wall).MidPoint().Distance2d(foot);
    if (distance < least) least = distance, nearest = wall;
  }
  return nearest;
}

// Of the walls found for each line, those whose ends come nearest to the measuring line.
ObjectList FindWallsAlongLines(const PlanParts& parts, const ObjectList& lines, const TADSGePoint3d& p1) {
  ObjectList chosen;
  if (lines.empty()) return chosen;
  // The direction comes from the first line and holds for all of them, so the lines should be
  // parallel.
  const ZYGeCurveSegment measuring(ZYGeLine(p1, p1 + TADSGePoint3d(Across(*lines[0])), 0));
  const double equal = FromMillimetres(kEqualDistance);
  double least = 1e11;
  for (const auto* const line : lines) {
    const auto* const wall = FindWallAlongLine(parts, *line, p1);
    if (!wall) continue;
    const auto base = CurveOf(*wall);
    const double distance = std::min(std::fabs(measuring.GetDist2Me(base.StartPoint())),
                                     std::fabs(measuring.GetDist2Me(base.EndPoint())));
    // A clearly nearer wall drops all earlier ones, while nearly equal ones gather. With a
    // tolerance of 10, distances of 300, 100 and 105 leave the second and third wall.
    if (distance < least - equal) chosen.clear();
    least = std::min(least, distance);
    // Two lines can lead to the same wall.
    const bool isNew = std::find(chosen.begin(), chosen.end(), wall) == chosen.end();
    if (distance < least + equal && isNew) chosen.push_back(wall);
  }
  return chosen;
}

// Lengthens a face to the feet of the base's ends and never shortens it: a face from 100 to 2900
// over a base from 0 to 3000 becomes 0 to 3000, while one that already reaches further keeps its
// ends. A curved face, or one without both feet, comes back unchanged. Face and base must run in
// the same direction.
ZYGeCurveSegment ToBaseEnds(ZYGeCurveSegment face, const ZYGeCurveSegment& base) {
  TADSGePoint3d start, end;
  if (!face.IsLine() || face.ProjectToMe(base.StartPoint(), start) != RTNORM ||
      face.ProjectToMe(base.EndPoint(), end) != RTNORM)
    return face;
  face.SetPoints(face.PathDistance(start, 1) < 0 ? start : face.StartPoint(),
                 face.PathDistance(end, 0) < 0 ? end : face.EndPoint());
  return face;
}

Curves CollectCurvesForCrossing(const PlanParts& parts, const ObjectList& crossed,
                                const TwoPointOptions& options) {
  Curves curves;
  const auto add = [&](const ZYGeCurveSegment& curve) {
    // Drops empty curves, such as CurveOf gives for some objects without an id.
    if (curve.IsValid()) curves.push_back(curve);
  };
  // With both kinds switched off, both are taken, so the choice never leaves the result empty by
  // itself.
  const bool neither = !options.lines && !options.walls;
  const auto addCurvesOf = [&](const AcDbEntity* object) {
    const auto* const wall = TDbWall::cast(object);
    if (!wall) {
      if (options.lines || neither) add(CurveOf(*object));
      return;
    }
    if (!options.walls && !neither) return;
    // The base reaches through the joined walls, so a measuring line that passes through a corner
    // still meets the curves lengthened to it.
    const auto base = ThroughJoints(*wall, parts);
    // The middle gives one curve for each wall in place of its two faces.
    if (options.wallCentres) return add(ToBaseEnds(wall->GetWallData().OffsetGeomCenter(), base));
    ZYGeCurveSegment left, right;
    wall->GetWallData().GetSideCurve(left, right);
    add(ToBaseEnds(left, base));
    add(ToBaseEnds(right, base));
  };
  for (const auto* const object : crossed) addCurvesOf(object);
  return curves;
}
