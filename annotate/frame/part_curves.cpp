// Curves of building parts, and those of them that run side by side.
#include "annotate/frame/part_curves.h"

#include <algorithm>
#include <cmath>

#include "annotate/frame/coordinates.h"
#include "annotate/frame/entities.h"
#include "platform/kernel/entities/building/column.h"
#include "platform/kernel/entities/building/corner_window.h"
#include "platform/kernel/entities/building/opening.h"
#include "platform/kernel/entities/building/outer_parts.h"
#include "platform/kernel/entities/building/slab.h"
#include "platform/kernel/entities/building/wall.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/records.h"

namespace {

class CurveList {
 public:
  void Line(const TADSGePoint3d& from, const TADSGePoint3d& to) { Add(ZYGeCurveSegment(from, to, 0)); }
  void Add(ZYGeCurveSegment curve) {
    // Parts stand at different heights; flattened, their curves can be crossed in plan.
    curve.SetElevation(0);
    // Degenerate curves are dropped here, so callers may add without checking.
    if (curve.IsValid()) curves.push_back(curve);
  }
  void Path(const ZYGePoly2D& path) {
    ZYGeCurveSegment segment;
    // Stops at the first index that the path lacks; an empty path therefore adds nothing.
    for (int i = 0; path.Nth(i, segment) == RTNORM; i++) Add(segment);
  }
  Curves curves;
};

// Front, frame and slabs of a bay window; its front comes back, empty when there is none.
ZYGeCurveSegment AddBayWindow(const TOpeningData& opening, CurveList& to) {
  ZYGeCurveSegment front;
  const ObjectGuard<TDbWall> host(opening.wallId, AcDb::kForRead);
  const auto* const bay = opening.GetBayWindow();
  // The invalid front that is returned makes AddOpening treat the opening as one without a bay.
  if (!host || !bay) return front;
  const TWallData& wall = host->GetWallData();
  const TADSGePoint3d middle = opening.GetChordMiddle();
  // The side codes 0 and 1 turn a quarter to the left of the opening's rotation, the others a
  // quarter to the right. With rotation 0, code 1 gives 90 degrees and code 3 gives -90.
  const double outwards = opening.rotation + (opening.sideCode < 2 ? M_PI / 2 : -M_PI / 2);
  // A probe one wall width out from the middle tells which side of the wall the bay is on, and so
  // whose insulation counts.
  const int side = wall.OnWhichSide(PointAt(middle, outwards, wall.GetWidth()));
  // Bits of the flag word, used below as yes or no; they are not lengths.
  const int atStart = opening.m_nSlab & TOpeningData::kSlabAtStart,
            atEnd = opening.m_nSlab & TOpeningData::kSlabAtEnd;
  TDPtrList<ZYGePoly2D> outlines;
  bay->GetPolyCurve(middle, outwards, opening.width, wall.GetWidth(), atStart, atEnd, outlines,
                    wall.IsInsulateOnSide(side) ? wall.GetInsulateThick(side) : 0);
  if (const auto* const whole = outlines.At(2)) {
    to.Path(*whole);
    // The second segment of the outline is taken as the front.
    whole->Nth(1, front);
  }
  if (bay->m_nKind != XBayWindow::kSideSlabs) return front;
  ZYGePoly2D slabs[2];
  bay->GetVertSlabPoly(middle, outwards, opening.width, wall.GetWidth(), opening.slab, slabs[0], slabs[1]);
  if (atStart) to.Path(slabs[0]);
  if (atEnd) to.Path(slabs[1]);
  return front;
}

// Open, square to the wall. The one hinge stands at the end jamb for the side codes 0 and 3.
void AddLeaves(const TOpeningData& door, CurveList& to) {
  TADSGePoint3d start, end;
  door.GetSidePointsOnBase(start, end);
  const bool atEnd = door.sideCode == 0 || door.sideCode == 3;
  const TADSGePoint3d hinge = atEnd ? end : start, other = atEnd ? start : end;
  // The leaf directions follow the same split of the side codes as the bay window, but start from
  // the line between the jambs.
  const double opens = DirectionAngle(start, end) + (door.sideCode < 2 ? M_PI / 2 : -M_PI / 2);
  const double first = door.GetFirstLeaf();
  if (door.kind == TOpeningData::kDoorWindow) {
    to.Line(hinge, PointAt(hinge, opens, first));
  } else if (door.kind == TOpeningData::kUnequalLeaves) {
    // The first leaf hangs at the jamb opposite the hinge and the other takes the rest: a width of
    // 1200 with a first leaf of 400 draws 400 and 800.
    to.Line(other, PointAt(other, opens, first));
    to.Line(hinge, PointAt(hinge, opens, door.width - first));
  } else if (door.kind == TOpeningData::kDoor) {
    const TADSGePoint3d tip = PointAt(hinge, opens, 0.975 * door.width);
    const TADSGePoint3d inner = PointAt(hinge, DirectionAngle(hinge, other), 0.05 * door.width);
    to.Line(hinge, tip);
    to.Line(tip, PointAt(inner, opens, 0.975 * door.width));
    to.Line(inner, hinge);
  }
}

void AddOpening(const TDbOpening& entity, CurveList& to) {
  const TOpeningData& opening = entity.GetOpeningData();
  const ZYGeCurveSegment front = AddBayWindow(opening, to);
  // Only kinds whose name contains this character get leaves; AddLeaves then decides by the door's
  // kind which lines to draw.
  if (entity.GetSubKind().Find(L"门") >= 0) AddLeaves(opening, to);
  ZYGePoly2D outline;
  opening.GetOutlinePoly(0, outline);
  // Without a bay the whole outline counts. With one, its curves are already in the list, and the
  // loop below adds at most the segments 1 and 3.
  if (!front.IsValid()) return to.Path(outline);
  // The face opposite to the bay.
  for (const int face : {1, 3}) {
    ZYGeCurveSegment edge;
    if (outline.Nth(face, edge) == RTNORM && edge.OnWhichSide(front.StartPoint()) == 0) to.Add(edge);
  }
}

// The radii do not matter, only that both are arcs and their centres coincide within the
// tolerance.
bool IsConcentric(const ZYGeCurveSegment& a, const ZYGeCurveSegment& b) {
  return !a.IsLine() && !b.IsLine() &&
         a.GetArc().Center().Distance2d(b.GetArc().Center()) <= VekGeLib::DistanceTolerance;
}

std::vector<TADSGePoint3d> Crossings(const ZYGeCurveSegment& curve, const ZYGeLine& line) {
  TADSGePoint3d points[2];
  const int count = curve.Intersection(line, points[0], points[1]);
  // The two pointers form a range, so a count of 0 gives an empty list and 1 leaves the unused
  // second point out.
  return {points, points + count};
}

}  // namespace

Curves CurvesOfPart(const AcDbEntity& part) {
  CurveList to;
  // Each branch fills what its part has, or adds lines directly; an outline left empty adds
  // nothing at the end.
  ZYGePoly2D outline, other;
  if (const auto* const wall = TDbWall::cast(&part)) {
    wall->GetWallData().GetOutlinePoly1(0, outline);
  } else if (const auto* const column = TDbColumn::cast(&part)) {
    column->GetColumnData().GetOutline(outline);
  } else if (const auto* const balcony = TDbBalcony::cast(&part)) {
    outline = balcony->GetOutline();
    balcony->GetPolyIn(other);
  } else if (const auto* const apron = TDbApron::cast(&part)) {
    apron->Get2DInPoly(outline);
    apron->Get2DOutPoly(other);
  } else if (const auto* const step = TDbStep::cast(&part)) {
    step->GetOutline2d(outline);
  } else if (const auto* const slab = TDbSlab::cast(&part)) {
    outline = slab->GetOutline();
  } else if (const auto* const upright = TDbVertSlab::cast(&part)) {
    const ZYGeLine axis(upright->GetStartPoint(), upright->GetEndPoint());
    // The axis runs along the middle, so a thickness of 200 puts the sides 100 to its left and
    // right. Two more lines close the ends.
    const double half = upright->GetThickness() / 2;
    const ZYGeLine sides[] = {axis.Offset(half), axis.Offset(-half)};
    for (const auto& side : sides) to.Line(side.StartPoint(), side.EndPoint());
    to.Line(sides[0].StartPoint(), sides[1].StartPoint());
    to.Line(sides[0].EndPoint(), sides[1].EndPoint());
  } else if (const auto* const ascent = TDbAscent::cast(&part)) {
    to.Line(ascent->GetLowLeft2d(), ascent->GetLowRight2d());
    to.Line(ascent->GetUpLeft2d(), ascent->GetUpRight2d());
    to.Line(ascent->GetLowLeft2d(), ascent->GetUpLeft2d());
    to.Line(ascent->GetLowRight2d(), ascent->GetUpRight2d());
  } else if (const auto* const opening = TDbOpening::cast(&part)) {
    AddOpening(*opening, to);
  } else if (const auto* const window = TDbCornerWin::cast(&part)) {
    ZYGePoly2D glass, middle;
    // Four outlines come back, but glass and middle are dropped; only the two passed as other and
    // outline are used.
    window->GetOutline(other, glass, middle, outline);
  } else {
    // Entities of any other type are taken by their own shape.
    outline = ZYGePoly2D::Of(part);
  }
  to.Path(outline);
  to.Path(other);
  return to.curves;
}

Curves OutermostCurvesOf(const AcDbEntity& reference, const ZYGeLine& line, const CStringArray& layers) {
  Curves outermost;
  // Chosen so that the first crossing replaces both, even one at distance 0.
  double least = 1e10, greatest = -1;
  for (const auto& part : CollectBlockRefEntities(reference)) {
    const auto isListed = [&](const CString& layer) {
      return std::find(layers.begin(), layers.end(), layer) != layers.end();
    };
    // A layer counts if the list has either its full name or its own name without the prefix. An
    // empty list lets everything through.
    if (!layers.IsEmpty() && !isListed(part->layer()) && !isListed(OwnName(part->layer()))) continue;
    for (const auto& curve : CurvesOfPart(*part))
      for (const auto& point : Crossings(curve, line)) {
        const double distance = point.Distance2d(line.StartPoint());
        // Done only once something is crossed, so the result is either empty or exactly two
        // curves.
        outermost.resize(2);
        // The first entry is the curve met nearest to the start of the line, the second the
        // farthest. Crossings at 300, 100 and 500 leave those at 100 and 500. With a single
        // crossing both entries are the same curve.
        if (distance < least) least = distance, outermost[0] = curve;
        if (distance > greatest) greatest = distance, outermost[1] = curve;
      }
  }
  return outermost;
}

std::vector<TADSGePoint3d> ParallelCrossings(const Curves& curves, const ZYGeLine& line, double& direction) {
  // Points into the caller's list, which stays unchanged throughout.
  const ZYGeCurveSegment* first = nullptr;
  TADSGePoint3d met;
  double least = 1e10;
  for (const auto& curve : curves)
    for (const auto& point : Crossings(curve, line))
      if (const double distance = point.Distance2d(line.StartPoint()); distance < least)
        least = distance, first = &curve, met = point;
  // The direction is left unset here, so callers must look at the result before using it.
  if (!first) return {};

  // Across concentric arcs the chain follows the radius through the first crossing, as far as the line
  // reaches.
  ZYGeLine across = line;
  if (first->IsLine()) {
    direction = first->Direction() + M_PI / 2;
    const AcGeVector3d way = line.EndPoint() - line.StartPoint();
    // The perpendicular has two senses; the one that goes with the line is kept. For a curve at 0
    // degrees it is 90, but a line drawn downwards turns it to 270.
    if (way.dotProduct(Towards(direction)) < 0) direction += M_PI;
  } else {
    const ZYGeLine radius(first->GetArc().Center(), met);
    TADSGePoint3d start = met, end = met;
    // Both ends of the line are dropped onto the radius, so the new line covers the same stretch
    // and runs the same way.
    line.StartPoint().Project(radius, start);
    line.EndPoint().Project(radius, end);
    across = ZYGeLine(start, end);
    direction = DirectionAngle(start, end);
  }
  // The sums above can pass a full turn, so the angle is brought back into the normal range.
  direction = NormalizeAngle(direction);

  std::vector<TADSGePoint3d> points;
  // Straight curves count only if they run like the first one, arcs only if they share its centre.
  // Lines are crossed with the given line, arcs with the radius.
  for (const auto& curve : curves)
    if ((curve.IsLine() && first->IsLine() && RunAlike(curve, *first)) || IsConcentric(curve, *first))
      for (const auto& point : Crossings(curve, across)) points.push_back(point);
  const AcGeVector3d along = Towards(direction);
  // Sorted by how far the points lie along the direction, not by their distance from the start: at
  // 0 degrees, x values of 5, 2 and 9 come out as 2, 5, 9. Points at the same place along it
  // compare as equal.
  std::sort(points.begin(), points.end(), [&](const TADSGePoint3d& a, const TADSGePoint3d& b) {
    return along.dotProduct(AcGeVector3d(b - a)) > 0;
  });
  return points;
}
