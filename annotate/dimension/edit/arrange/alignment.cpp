// The rules by which dimensions are lined up.
#include "annotate/dimension/edit/arrange/alignment.h"

#include <cmath>

#include "annotate/frame/coordinates.h"
#include "platform/host/entities/dimensions.h"
#include "platform/host/geometry/geometry_lines.h"
#include "platform/kernel/services/options.h"

// Reads where a dimension lies, checks that a set can share one line or arc, and moves dimensions
// onto it. TargetOf describes one dimension, ClassifyArrangeSet compares such descriptions and
// fills the common target, and Place writes that target's point back. Dimensions of the host are
// read through a temporary chain, so both sorts are measured alike, but they are written through
// their own classes. Place does not compare kinds again, so callers classify first.
static ArrangeKind KindOf(const TDbDimension2& chain) {
  // Asked first, so that a length of an arc that also counts as angular keeps its own kind.
  if (chain.IsDimArcLen()) return ArrangeKind::kArcLength;
  return chain.IsAngular() ? ArrangeKind::kAngular : ArrangeKind::kLinear;
}

// Where the longest extension line begins.
static TADSGePoint3d ExtensionStart(const TDbDimension2& chain, bool isHost) {
  TADSGePoint3d start = chain.GetLocation();
  // The starts of an own chain are set by one point, while each extension line of the host may
  // begin elsewhere.
  if (!isHost) return start;
  AcGePoint3dArray grips;
  chain.getGripPoints(grips);
  const auto line = chain.GetDimCurve();
  const auto length = [&](const TADSGePoint3d& point) { return std::fabs(line.GetDist2Me(point)); };
  // Distances count from the dimension line, on either side of it. With the line at y 6000, a grip
  // at y 5000 is 1000 away and wins over one at 5300, which is 700 away; within the tolerance the
  // earlier one stays.
  for (size_t i = 2; i < grips.size(); i++)
    if (length(grips[i]) > length(start) + VekGeLib::DistanceTolerance) start = grips[i];
  return start;
}

ArrangeTarget TargetOf(const AcDbEntity& dimension, ArrangeMode mode) {
  const auto* const host = AcDbDimension::cast(&dimension);
  // Owns the temporary chain that the pointer below refers to, so it has to live until the end of
  // the function.
  const auto made = host ? AsChain(*host) : nullptr;
  const auto* const chain = host ? made.get() : TDbDimension2::cast(&dimension);
  if (!chain) return {};
  const auto line = chain->GetDimCurve();
  ArrangeTarget target{KindOf(*chain), line.StartPoint(), {}, 0};
  if (mode == ArrangeMode::kLength) target.point = ExtensionStart(*chain, host != nullptr);
  if (target.kind == ArrangeKind::kLinear)
    target.angle = chain->GetRotation();
  else
    target.centre = line.GetCircle().GetCenterPt();
  return target;
}

ArrangeKind ClassifyArrangeSet(const TPickEntSet& selection, ArrangeMode mode, ArrangeTarget& target) {
  for (const TEntitySet entity : selection) {
    const ObjectGuard<AcDbEntity> dimension(entity.Id(), AcDb::kForRead);
    const ArrangeTarget own = dimension ? TargetOf(*dimension, mode) : ArrangeTarget();
    // Neither fails the set nor sets the target, so a set of nothing but these leaves the target's
    // kind as it came in.
    if (own.kind == ArrangeKind::kNone) continue;
    if (own.kind == ArrangeKind::kArcLength && mode == ArrangeMode::kLength) return ArrangeKind::kArcLength;
    // The first dimension that can be lined up sets the measure for the rest, unless the caller
    // brought a reference.
    if (target.kind == ArrangeKind::kNone) target = own;
    const bool fits = own.kind == target.kind &&
                      (own.kind == ArrangeKind::kLinear
                           ? RunAlike(Towards(own.angle), Towards(target.angle))
                           : own.centre.Distance2d(target.centre) <= VekGeLib::DistanceTolerance);
    // No dimension has the kind kMismatch itself, so once set it stays to the end. By length a
    // later length of an arc is still reported in its stead.
    if (!fits) target.kind = ArrangeKind::kMismatch;
  }
  return target.kind;
}

namespace {

// The foot of the perpendicular: only the distance across the line changes, and the measured
// length stays. For a target through 0,-500 with angle 0, the point 8000,-200 goes to 8000,-500.
AcGePoint3d OnLine(const ArrangeTarget& target, const AcGePoint3d& point) {
  const AcGeVector3d along = Towards(target.angle);
  return AcGeLine3d(target.point, along).closestPointTo(point);
}

// As far from the centre as the target's point, in the direction of the other one.
AcGePoint3d OnArc(const ArrangeTarget& target, const AcGePoint3d& point) {
  // The direction from the centre is kept, and with it the measured angle. With the centre at 0,0
  // and the target's point at 0,500, the point 300,0 goes to 500,0.
  return PointAt(target.centre, DirectionAngle(target.centre, point), target.centre.Distance2d(target.point));
}

void PlaceStarts(AcDbEntity& dimension, const ArrangeTarget& target) {
  if (auto* const chain = TDbDimension2::cast(&dimension)) {
    chain->SetFixLinePos(target.point);
  } else if (auto* const linear = LinearDimension::cast(&dimension)) {
    // Read before the starts move and put back after them, so that the dimension line stays where
    // it was.
    const AcGePoint3d line = linear->dimLinePoint();
    linear->setXLine1Point(OnLine(target, linear->xLine1Point()));
    linear->setXLine2Point(OnLine(target, linear->xLine2Point()));
    linear->setDimLinePoint(line);
  } else if (auto* const angle = AcDb3PointAngularDimension::cast(&dimension)) {
    angle->setXLine1Point(OnArc(target, angle->xLine1Point()));
    angle->setXLine2Point(OnArc(target, angle->xLine2Point()));
  } else if (auto* const lines = AcDb2LineAngularDimension::cast(&dimension)) {
    // Each side is given by two points, and either may be the outer one. Only the one farther from
    // the centre moves, along its own ray, so the side keeps its direction.
    const auto isFarther = [&](const AcGePoint3d& a, const AcGePoint3d& b) {
      return target.centre.Distance2d(a) > target.centre.Distance2d(b);
    };
    if (isFarther(lines->xLine1Start(), lines->xLine1End()))
      lines->setXLine1Start(OnArc(target, lines->xLine1Start()));
    else
      lines->setXLine1End(OnArc(target, lines->xLine1End()));
    if (isFarther(lines->xLine2Start(), lines->xLine2End()))
      lines->setXLine2Start(OnArc(target, lines->xLine2Start()));
    else
      lines->setXLine2End(OnArc(target, lines->xLine2End()));
  }
}

// For straight dimensions any point of the common line will do. Arcs take only the radius from the
// target: each arc point keeps its direction from the centre, and so the arc stays on its side of
// the angle.
void PlaceLine(AcDbEntity& dimension, const ArrangeTarget& target) {
  if (auto* const chain = TDbDimension2::cast(&dimension))
    chain->SetDimLinePos(target.point);
  else if (auto* const linear = LinearDimension::cast(&dimension))
    linear->setDimLinePoint(target.point);
  else if (auto* const arc = AcDbArcDimension::cast(&dimension))
    arc->setArcPoint(OnArc(target, arc->arcPoint()));
  else if (auto* const angle = AcDb3PointAngularDimension::cast(&dimension))
    angle->setArcPoint(OnArc(target, angle->arcPoint()));
  else if (auto* const lines = AcDb2LineAngularDimension::cast(&dimension))
    lines->setArcPoint(OnArc(target, lines->arcPoint()));
}

}  // namespace

void Place(AcDbEntity& dimension, ArrangeMode mode, const ArrangeTarget& target) {
  // An arc through its own centre would have no radius.
  const bool isArc = target.kind != ArrangeKind::kLinear;
  if (isArc && target.centre.Distance2d(target.point) <= VekGeLib::DistanceTolerance) return;
  if (mode == ArrangeMode::kLength)
    PlaceStarts(dimension, target);
  else
    PlaceLine(dimension, target);
}
