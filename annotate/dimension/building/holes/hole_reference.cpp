// Searches along the faces of a wall.
#include "annotate/dimension/building/holes/hole_reference.h"

#include <algorithm>

#include "annotate/frame/coordinates.h"
#include "platform/kernel/entities/building/column.h"

namespace {

// Finds what the distance from a hole can be measured to, from each of its two sides and along
// both faces of its wall. A Search handles one side and one face: its constructor lays a line just
// outside the face, from the hole to past the wall's end, and Run looks along it. Axes come first
// if wanted, then columns and other walls, and last the corner of the wall itself. Offer collects
// the candidates and keeps the nearest. Heights are set to 0 beforehand, so that the geometry is
// that of the plan.
TADSGePoint3d Flat(TADSGePoint3d point) {
  point.z = 0;
  return point;
}

// Of the wall that goes on round a joint; 0 at a free end.
double JoinedWidth(const PlanParts& parts, const TDbWall& wall, int end, int face) {
  // The larger of the two side widths is taken, so the reach suffices whichever side of the
  // neighbour lies that way.
  const auto* const next = TDbWall::cast(parts.Beside(wall, wall.GetWallData().ends[end].joined[face]));
  return next ? std::max(next->GetWallData().GetWidth(2), next->GetWallData().GetWidth(3)) : 0;
}

// Serves one end and one face, and is meant for a single Run, since found_ and result_ keep what
// was offered. It holds references to the parts and the wall, which must outlive it.
class Search {
 public:
  Search(const PlanParts& parts, const TOpeningData& hole, const TDbWall& entity, int end, int face)
      : parts_(parts), entity_(entity), halfWidth_(hole.width / 2) {
    const TWallData& wall = wall_;
    result_.end = end;
    result_.face = face;
    base_.SetElevation(0);
    TADSGePoint3d jambs[2];
    hole.GetSidePoints(jambs[0], jambs[1]);
    const TADSGePoint3d jamb = Flat(jambs[end]), other = Flat(jambs[1 - end]);
    // out leads from the hole towards the chosen end, but across is taken from the first jamb to
    // the second for both ends. So a face stays on the same side: with jambs running at 0 degrees,
    // face 0 lies at 90 and face 1 at -90.
    const double out = DirectionAngle(other, jamb),
                 across = DirectionAngle(Flat(jambs[0]), Flat(jambs[1])) + (face ? -kQuarter : kQuarter);
    const double half = wall.GetWidth(4) / 2;
    const TADSGePoint3d wallEnd = end ? base_.EndPoint() : base_.StartPoint();
    foot_ = jamb;
    centreFoot_ = (jamb + other) / 2;
    const ZYGeLine chord(base_.StartPoint(), base_.EndPoint());
    // Distances to axes are measured on the base line, so the jamb and the centre of the hole are
    // moved onto it. At curved walls they stay where they are.
    if (!base_.IsArc()) {
      base_.ProjectToMe(jamb, foot_);
      base_.ProjectToMe((jamb + other) / 2, centreFoot_);
    }
    outerSide_ = PointAt(jamb, across, half + mm_);
    outerCentre_ = PointAt((jamb + other) / 2, across, half + mm_);
    faceSide_ = PointAt(jamb, across, half);
    // Starts on the base line, hence the width of this side alone, while the jamb above is moved
    // by half of the whole.
    faceCorner_ = PointAt(wallEnd, across, wall.GetWidth(face ? 3 : 2));
    const double joined = JoinedWidth(parts, entity, end, face);
    // A millimetre back towards the hole, so that a part right at the jamb is still crossed.
    begin_ = PointAt(outerSide_, out, -mm_);
    // Straight on from the face, as far as the wall that stands across its end.
    const double length = outerSide_.Distance2d(PointAt(faceCorner_, across, mm_));
    // With 900 mm from jamb to corner and a joined wall of 120, the line ends 1021 mm from the
    // jamb. A curved wall has no straight way there from the jamb, so its corner is the start.
    beyond_ = base_.IsArc() ? PointAt(PointAt(faceCorner_, across, mm_), out, mm_ + joined)
                            : PointAt(outerSide_, out, length + mm_ + joined);
    inwards_ = across + 2 * kQuarter;
  }

  HoleReference Run(bool withAxes) {
    // An axis ends the search, even if a column or wall is nearer.
    if (withAxes) SearchAxes();
    if (!found_) SearchParts();
    if (!found_) {
      // Here the kind stays as the result had it from the start.
      result_.point = faceCorner_;
      result_.distance = faceSide_.Distance2d(faceCorner_);
    }
    return result_;
  }

 private:
  static constexpr double kQuarter = 1.5707963267948966;

  // What runs through the hole itself does not count.
  void Offer(HoleReference::Kind kind, const TADSGePoint3d& point, double distance, double fromCentre) {
    // For a hole 300 wide, a point 100 from its centre is dropped, while one at 149.5 still counts
    // thanks to the millimetre of slack. Of equally distant candidates the first one stays.
    if (fromCentre < halfWidth_ - mm_ || (found_ && distance >= result_.distance)) return;
    result_.kind = kind;
    result_.point = point;
    result_.distance = distance;
    found_ = true;
  }

  void SearchAxes() {
    ZYGeCurveSegment base = base_;
    base.SetLineFlag(0);
    for (const auto& axis : parts_.AxesAcross(ZYGeCurveSegment(begin_, beyond_, 0), L"LINE")) {
      TADSGePoint3d points[2];
      // The line along the face only selects the axes; the point itself is where the axis meets
      // the base line. A curved base can be met twice, and then the point nearer to this side of
      // the hole counts.
      const int count = base.Intersection(axis, points[0], points[1]);
      if (count == 0) continue;
      const TADSGePoint3d& point =
          count == 2 && points[1].Distance2d(faceSide_) < points[0].Distance2d(faceSide_) ? points[1]
                                                                                          : points[0];
      Offer(HoleReference::kAxis, point, foot_.Distance2d(point), centreFoot_.Distance2d(point));
    }
  }

  void SearchParts() {
    // Columns that are flush with the wall are met just inside its face.
    const double inset = 2 * mm_;
    // The box spans both lines that OfferOutline may follow, the one outside the face and the one
    // shifted inwards for columns.
    AcDbExtents area(begin_, begin_);
    for (const auto& point : {beyond_, PointAt(begin_, inwards_, inset), PointAt(beyond_, inwards_, inset)})
      area.addPoint(point);
    for (const auto* const entity : parts_.Around(area)) {
      // The wall that holds the hole is no reference for it here; its corner is left to Run.
      if (entity == &entity_) continue;
      const auto* const column = TDbColumn::cast(entity);
      const auto* const wall = TDbWall::cast(entity);
      if (wall && base_.IsArc()) {
        OfferCommonCorner(wall->GetWallData());
        continue;
      }
      ZYGePoly2D outline;
      if (column)
        column->GetColumnData().GetOutlinePoly(outline);
      else if (wall)
        wall->GetWallData().GetOutlinePoly1(0, outline);
      // The line lies 1 mm outside the face, so an inset of 2 mm puts it 1 mm inside for columns.
      // For other entities the outline is still empty, and nothing is offered.
      OfferOutline(outline, column ? inset : 0);
    }
  }

  void OfferOutline(const ZYGePoly2D& outline, double inwards) {
    const ZYGeCurveSegment line(PointAt(begin_, inwards_, inwards), PointAt(beyond_, inwards_, inwards), 0);
    // Moved in by the same amount as the line, so that the distance runs parallel to the face.
    const TADSGePoint3d from = PointAt(outerSide_, inwards_, inwards);
    // Negative until the outline has been crossed.
    double nearest = -1;
    TADSGePoint3d point;
    for (int i = 0; i < outline.TotalSegments(); i++) {
      ZYGeCurveSegment edge;
      if (outline.Nth(i, edge) != RTNORM) continue;
      edge.SetElevation(0);
      TADSGePoint3d points[2];
      const int count = line.Intersection(edge, points[0], points[1]);
      for (int k = 0; k < count; k++)
        if (const double distance = from.Distance2d(points[k]); nearest < 0 || distance < nearest)
          nearest = distance, point = points[k];
    }
    if (nearest >= 0)
      Offer(HoleReference::kBuildingPart, point, nearest,
            PointAt(outerCentre_, inwards_, inwards).Distance2d(point));
  }

  static std::vector<TADSGePoint3d> Corners(const TWallData& wall) {
    ZYGeCurveSegment left, right;
    wall.GetSideCurve(left, right);
    return {Flat(left.StartPoint()), Flat(left.EndPoint()), Flat(right.StartPoint()), Flat(right.EndPoint())};
  }

  // Curved walls end at the corners that they share with others.
  void OfferCommonCorner(const TWallData& other) {
    const std::vector<TADSGePoint3d> theirs = Corners(other);
    // Corners count as shared within a thousandth of a millimetre. The first such pair ends both
    // loops, and the distance is the straight one, not that along the curve.
    for (const TADSGePoint3d& corner : Corners(wall_))
      for (const TADSGePoint3d& common : theirs)
        if (corner.Distance2d(common) < mm_ / 1000)
          return Offer(HoleReference::kBuildingPart, common, faceSide_.Distance2d(common),
                       outerCentre_.Distance2d(common));
  }

  const PlanParts& parts_;
  const TDbWall& entity_;
  // Members are initialised in the order they are declared: entity_ has to stand before wall_, and
  // wall_ before base_.
  const TWallData& wall_ = entity_.GetWallData();
  ZYGeCurveSegment base_ = wall_;
  // The length of one millimetre in the drawing, used as the margin throughout.
  const double mm_ = FromMillimetres(1), halfWidth_;
  TADSGePoint3d foot_, centreFoot_;                         // on the base line
  TADSGePoint3d outerSide_, outerCentre_, begin_, beyond_;  // just outside the face
  TADSGePoint3d faceSide_, faceCorner_;
  double inwards_ = 0;  // direction from the face into the wall
  // Until this is set, the distance in result_ means nothing to Offer.
  bool found_ = false;
  HoleReference result_;
};

}  // namespace

// Gives four results, both faces of end 0 and then both of end 1, each from a Search of its own.
std::vector<HoleReference> FindHoleDimReferences(const PlanParts& parts, const TOpeningData& hole,
                                                 const TDbWall& wall, bool withAxes) {
  std::vector<HoleReference> found;
  for (const int end : {0, 1})
    for (const int face : {0, 1}) found.push_back(Search(parts, hole, wall, end, face).Run(withAxes));
  return found;
}
