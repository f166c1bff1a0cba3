// Searches along the faces of a wall.
#include "annotate/dimension/building/holes/hole_reference.h"

#include <algorithm>

#include "annotate/dimension/building/axes.h"
#include "annotate/dimension/crossed/crossed_objects.h"
#include "annotate/frame/coordinates.h"
#include "platform/host/drawing/database.h"
#include "platform/kernel/entities/building/column.h"
#include "platform/kernel/services/entity_sets.h"

namespace {

TADSGePoint3d Flat(TADSGePoint3d point) {
  point.z = 0;
  return point;
}

// Of the wall that goes on round a joint; 0 at a free end.
double JoinedWidth(const TDbWall& wall, int end, int face, const BlockLeaves& leaves) {
  const TWallData& data = wall.GetWallData();
  const auto at = end ? data.EndPoint() : data.StartPoint();
  const auto* const next = LiveObject(data.ends[end].joined[face]);
  double width = 0;
  for (const auto* const other : WallsMetBy(wall, leaves)) {
    const TWallData& joined = other->GetWallData();
    if (wall.objectId().isNull() ? joined.closestPointTo(at).Distance2d(at) < 1e-3 : other == next)
      width = std::max({width, joined.GetWidth(2), joined.GetWidth(3)});
  }
  return width;
}

class Search {
 public:
  Search(const TOpeningData& hole, const TDbWall& entity, const BlockLeaves& leaves, int end, int face)
      : entity_(entity), leaves_(leaves), halfWidth_(hole.width / 2) {
    const TWallData& wall = wall_;
    result_.end = end;
    result_.face = face;
    base_.SetElevation(0);
    TADSGePoint3d jambs[2];
    hole.GetSidePoints(jambs[0], jambs[1]);
    const TADSGePoint3d jamb = Flat(jambs[end]), other = Flat(jambs[1 - end]);
    const double out = DirectionAngle(other, jamb),
                 across = DirectionAngle(Flat(jambs[0]), Flat(jambs[1])) + (face ? -kQuarter : kQuarter);
    const double half = wall.GetWidth(4) / 2;
    const TADSGePoint3d wallEnd = end ? base_.EndPoint() : base_.StartPoint();
    foot_ = jamb;
    centreFoot_ = (jamb + other) / 2;
    const ZYGeLine chord(base_.StartPoint(), base_.EndPoint());
    if (!base_.IsArc()) {
      base_.ProjectToMe(jamb, foot_);
      base_.ProjectToMe((jamb + other) / 2, centreFoot_);
    }
    outerSide_ = PointAt(jamb, across, half + mm_);
    outerCentre_ = PointAt((jamb + other) / 2, across, half + mm_);
    faceSide_ = PointAt(jamb, across, half);
    faceCorner_ = PointAt(wallEnd, across, wall.GetWidth(face ? 3 : 2));
    const double joined = JoinedWidth(entity, end, face, leaves);
    begin_ = PointAt(outerSide_, out, -mm_);
    // Straight on from the face, as far as the wall that stands across its end.
    const double length = outerSide_.Distance2d(PointAt(faceCorner_, across, mm_));
    beyond_ = base_.IsArc() ? PointAt(PointAt(faceCorner_, across, mm_), out, mm_ + joined)
                            : PointAt(outerSide_, out, length + mm_ + joined);
    inwards_ = across + 2 * kQuarter;
  }

  HoleReference Run(bool withAxes) {
    if (withAxes) SearchAxes();
    if (!found_) SearchParts();
    if (!found_) {
      result_.point = faceCorner_;
      result_.distance = faceSide_.Distance2d(faceCorner_);
    }
    return result_;
  }

 private:
  static constexpr double kQuarter = 1.5707963267948966;

  // inwards: from the line just outside the face.
  TPickEntSet Crossed(const TRBList& filter, double inwards = 0) const {
    TPickEntSet found;
    SelectCrossed(found, WcsToUcs(PointAt(begin_, inwards_, inwards)),
                  WcsToUcs(PointAt(beyond_, inwards_, inwards)), filter);
    return found;
  }

  // What runs through the hole itself does not count.
  void Offer(HoleReference::Kind kind, const TADSGePoint3d& point, double distance, double fromCentre) {
    if (fromCentre < halfWidth_ - mm_ || (found_ && distance >= result_.distance)) return;
    result_.kind = kind;
    result_.point = point;
    result_.distance = distance;
    found_ = true;
  }

  void SearchAxes() {
    ZYGeCurveSegment base = base_;
    base.SetLineFlag(0);
    Curves axes = BlockAxesAcross(ZYGeCurveSegment(begin_, beyond_, 0), leaves_);
    std::erase_if(axes, [](const ZYGeCurveSegment& axis) { return !axis.IsLine(); });
    for (const TEntitySet entity : Crossed(TRBList(RTDXF0, L"LINE").Append(8, L"DOTE")))
      axes.emplace_back(entity);
    for (auto& axis : axes) {
      axis.SetElevation(0);
      TADSGePoint3d points[2];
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
    TPickEntSet parts = Crossed(TRBList(RTDXF0, L"VEK_WALL"));
    parts += Crossed(TRBList(RTDXF0, L"VEK_COLUMN"), inset);
    ObjectList all = LiveObjects(parts);
    for (const auto& leaf : leaves_) all.push_back(leaf.get());
    for (const auto* const entity : all) {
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
      OfferOutline(outline, column ? inset : 0);
    }
  }

  void OfferOutline(const ZYGePoly2D& outline, double inwards) {
    const ZYGeCurveSegment line(PointAt(begin_, inwards_, inwards), PointAt(beyond_, inwards_, inwards), 0);
    const TADSGePoint3d from = PointAt(outerSide_, inwards_, inwards);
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
    for (const TADSGePoint3d& corner : Corners(wall_))
      for (const TADSGePoint3d& common : theirs)
        if (corner.Distance2d(common) < mm_ / 1000)
          return Offer(HoleReference::kBuildingPart, common, faceSide_.Distance2d(common),
                       outerCentre_.Distance2d(common));
  }

  const TDbWall& entity_;
  const TWallData& wall_ = entity_.GetWallData();
  const BlockLeaves& leaves_;
  ZYGeCurveSegment base_ = wall_;
  const double mm_ = FromMillimetres(1), halfWidth_;
  TADSGePoint3d foot_, centreFoot_;                         // on the base line
  TADSGePoint3d outerSide_, outerCentre_, begin_, beyond_;  // just outside the face
  TADSGePoint3d faceSide_, faceCorner_;
  double inwards_ = 0;  // direction from the face into the wall
  bool found_ = false;
  HoleReference result_;
};

}  // namespace

std::vector<HoleReference> FindHoleDimReferences(const TOpeningData& hole, const TDbWall& wall,
                                                 const BlockLeaves& leaves, bool withAxes) {
  std::vector<HoleReference> found;
  for (const int end : {0, 1})
    for (const int face : {0, 1}) found.push_back(Search(hole, wall, leaves, end, face).Run(withAxes));
  return found;
}
