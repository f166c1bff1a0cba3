// Corner windows: how they follow their two walls, and how they are drawn.
#include "platform/kernel/entities/building/corner_window.h"

#include <cmath>

#include "platform/kernel/entities/base/draw_geometry.h"
#include "platform/kernel/entities/base/file_geometry.h"
#include "platform/kernel/entities/building/building_links.h"
#include "platform/kernel/entities/building/opening.h"
#include "platform/kernel/entities/building/opening_number.h"
#include "platform/kernel/entities/building/wall.h"
#include "platform/kernel/services/opening_labels.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/scale.h"

// Keeps a window that bends round a wall corner as three points on the inner faces and three on
// the outer, and derives lengths, outline and the place of its number from them. PlaceInCorner
// computes the points from two walls, while SetCorner lays out a provisional set that belongs to
// no wall. Grips and transformations write the points directly, so the order jamb, corner, jamb
// has to hold throughout.
VEK_CLASS_BODY(TDbCornerWin, TDbEntity, L"VEK_CORNER_WINDOW")

using VekGeLib::DistanceTolerance;

std::optional<CornerPlace> PlaceInCorner(const TDbWall& first, const TDbWall& second, double firstLeg,
                                         double secondLeg) {
  const TWallData* walls[] = {&first.GetWallData(), &second.GetWallData()};
  if (!walls[0]->IsLine() || !walls[1]->IsLine()) return std::nullopt;
  CornerPlace place{{first.objectId(), second.objectId()}, walls[0]->StartPoint(), {}, {}};
  // The start of the first base line is tried first, then its end. If the second wall reaches
  // neither within the tolerance, there is no common corner.
  if (walls[1]->NearPoint(place.corner).Distance2d(place.corner) > DistanceTolerance)
    place.corner = walls[0]->EndPoint();
  if (walls[1]->NearPoint(place.corner).Distance2d(place.corner) > DistanceTolerance) return std::nullopt;

  // The inner faces lie towards the other wall.
  ZYGeCurveSegment inner[2], outer[2];
  for (int i = 0; i < 2; i++) {
    const int towards = walls[i]->OnWhichSide(walls[1 - i]->FarPoint(place.corner));
    inner[i] = walls[i]->Shape().Face(towards), outer[i] = walls[i]->Shape().Face(1 - towards);
    // The outer faces meet beyond the ends of the base lines, so the faces are to intersect as
    // unlimited lines, not as segments.
    inner[i].SetLineFlag(0), outer[i].SetLineFlag(0);
  }
  TADSGePoint3d unused;
  if (inner[0].Intersection(inner[1], place.inner[1], unused) != 1 ||
      outer[0].Intersection(outer[1], place.outer[1], unused) != 1)
    return std::nullopt;
  const double legs[] = {firstLeg, secondLeg};
  for (int i = 0; i < 2; i++) {
    const TADSGePoint3d along = walls[i]->FarPoint(place.corner) - place.corner;
    // Legs count from the inner corner, not from where the base lines meet. With that meeting
    // point at x = 5000, an inner face 200 away and a leg of 900, the jamb of a wall running
    // towards -x lands at 5000 - 200 - 900 = 3900.
    const TADSGePoint3d jamb = place.inner[1] + along * (legs[i] / along.Distance2d({}));
    place.inner[2 * i] = jamb;
    // The foot of the perpendicular on the outer face keeps the jamb square to the wall; GetDepth
    // relies on this to give the wall thickness.
    outer[i].ProjectToMe(jamb, place.outer[2 * i]);
  }
  return place;
}

// Lays the window out as if both walls were 240 mm thick and centred on their base lines, and
// clears the wall ids. In millimetres, a corner at (5000, 0) with legs 900 and 600 gives the inner
// points (5120, 1020), (5120, 120) and (5720, 120).
void TDbCornerWin::SetCorner(const TADSGePoint3d& corner, double firstLeg, double secondLeg) {
  assertWriteEnabled();
  const double half = FromMillimetres(120);
  place_ = {{}, corner, {}, {}};
  place_.inner[0] = corner + TADSGePoint3d(half, half + firstLeg);
  place_.inner[1] = corner + TADSGePoint3d(half, half);
  place_.inner[2] = corner + TADSGePoint3d(half + secondLeg, half);
  place_.outer[0] = corner + TADSGePoint3d(-half, half + firstLeg);
  place_.outer[1] = corner - TADSGePoint3d(half, half);
  place_.outer[2] = corner + TADSGePoint3d(half + secondLeg, -half);
}

double TDbCornerWin::GetLeg(int wall) const {
  return place_.inner[1].Distance2d(place_.inner[2 * wall]);
}

double TDbCornerWin::GetDepth(int wall) const {
  return place_.inner[2 * wall].Distance2d(place_.outer[2 * wall]);
}

// Moving the corner point by the same fraction as the jambs keeps the path parallel to the faces
// in both legs. In walls 300 thick, a fraction of 1/3 runs 100 from the inner face.
ZYGePoly2D TDbCornerWin::Edge(double outwards) const {
  ZYGePoly2D edge;
  for (int i = 0; i < 3; i++)
    edge.AppendNode(place_.inner[i] + (place_.outer[i] - place_.inner[i]) * outwards);
  return edge;
}

void TDbCornerWin::GetOutline(ZYGePoly2D& inner, ZYGePoly2D& glass, ZYGePoly2D& middle,
                              ZYGePoly2D& outer) const {
  inner = Edge(0), glass = Edge(1. / 3), middle = Edge(2. / 3), outer = Edge(1);
}

TOpeningData TDbCornerWin::LegAsOpening() const {
  TOpeningData leg;
  leg.kind = TOpeningData::kCorner;
  leg.height = height_, leg.elevation = elevation_;
  leg.number = number_;
  return leg;
}

int TDbCornerWin::IsValid() const {
  return GetLeg(0) > DistanceTolerance && GetLeg(1) > DistanceTolerance;
}

void TDbCornerWin::FileFields(AcDbDwgFiler& filer) {
  TDbEntity::FileFields(filer);
  for (AcDbObjectId& wall : place_.walls) filer.Field("wall", 340, wall);
  FilePoint(filer, "corner", place_.corner);
  for (TADSGePoint3d& point : place_.inner) FilePoint(filer, "inner", point);
  for (TADSGePoint3d& point : place_.outer) FilePoint(filer, "outer", point);
  FileWindow(filer);
}

void TDbCornerWin::FileWindow(AcDbDwgFiler& filer) {
  filer.Field("height", 40, height_);
  filer.Field("elevation", 40, elevation_);
  filer.Field("number", 1, number_);
  filer.Field("textStyle", 340, textStyle_);
}

void TDbCornerWin::Changed(ObjectChange change) {
  CornerWindowChanged(*this, change);
}

Acad::ErrorStatus TDbCornerWin::ExplodeOrDraw(ZYGiExplodeDrawBase& target) const {
  for (int i = 0; i < 4; i++) DrawPath(target, Edge(i / 3.));
  const ZYGePoly2D inner = Edge(0), outer = Edge(1);
  // Edge is virtual and may give an empty path, which has no jambs to draw and no first point for
  // Number() to start from.
  if (inner.Length() == 0) return Acad::eOk;
  for (const int jamb : {0, inner.Length() - 1}) target.Line(inner[jamb], outer[jamb]);
  DrawDimensionText(target, Number(), LookOfOpeningNumber(TextStyleOr(textStyle_)));
  return Acad::eOk;
}

// Outside, beside the first leg.
CentredText TDbCornerWin::Number() const {
  const ZYGePoly2D outer = Edge(1);
  ZYGeCurveSegment leg;
  outer.Nth(0, leg);
  const TADSGePoint3d face = leg.MidPoint();
  // The direction from the inner to the outer end of the first jamb puts the number outside.
  return PlaceOpeningNumber(number_, face, ZYGeLine(Edge(0)[0], outer[0]).Direction(), GetSubTextRotation(0),
                            TextStyleOr(textStyle_), printScale_);
}

double TDbCornerWin::GetSubTextRotation(int) const {
  const ZYGePoly2D outer = Edge(1);
  return ReadableAngle(ZYGeLine(outer[1], outer[0]).Direction(), layoutRotation_);
}

TSubText* TDbCornerWin::GetSubText(int index) const {
  return index == 0 ? SubTextOf(Number()) : nullptr;
}

void TDbCornerWin::SetSubText(int index, const wchar_t* text) {
  if (index == 0) Store(number_, text);
}

Acad::ErrorStatus TDbCornerWin::subTransformBy(const AcGeMatrix3d& m) {
  assertWriteEnabled();
  place_.corner = m * AcGePoint3d(place_.corner);
  for (auto* edge : {place_.inner, place_.outer})
    for (int i = 0; i < 3; i++) edge[i] = m * AcGePoint3d(edge[i]);
  height_ *= PlanScale(m);
  elevation_ *= PlanScale(m);
  TurnLayout(m);
  return Acad::eOk;
}

Acad::ErrorStatus TDbCornerWin::subGetGripPoints(AcGePoint3dArray& points) const {
  // The order fixes the grip indices that subMoveGripPointsAt and MoveJambs test: 0 and 1 for the
  // jambs, 2 for the corner.
  for (const int jamb : {0, 2}) points.push_back((place_.inner[jamb] + place_.outer[jamb]) / 2);
  points.push_back(place_.corner);
  return Acad::eOk;
}

void TDbCornerWin::AddHandGrips(std::vector<Grip>& grips) const {
  BindToWalls(*this, grips, 2);
}

Acad::ErrorStatus TDbCornerWin::subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) {
  if (indices.contains(2)) return subTransformBy(AcGeMatrix3d::translation(offset));
  assertWriteEnabled();
  const auto size = [this] { return SizeInNumber(NumberedWidth(), height_, Millimetres(100)); };
  // FollowSize takes the old size beside the new one, so it is read before the jambs move.
  const CString before = size();
  const Acad::ErrorStatus moved = MoveJambs(indices, offset);
  FollowSize(number_, before, size());
  return moved;
}

// Adds the mean of both wall thicknesses, weighted by the label rule, to the sum of the legs. Legs
// of 900 and 600 in walls 300 thick give 1500 + 300 times the rule.
double TDbCornerWin::NumberedWidth() const {
  return GetLeg(0) + GetLeg(1) + (GetDepth(0) + GetDepth(1)) * TOpeningLabelData::GetCalWidthRule() / 2;
}

Acad::ErrorStatus TDbCornerWin::MoveJambs(const AcArray<int>& indices, const AcGeVector3d& offset) {
  for (const int leg : {0, 1}) {
    if (!indices.contains(leg)) continue;
    const AcGeVector3d along = AcGeVector3d(place_.inner[2 * leg] - place_.inner[1]).normal();
    // Just the part of the drag along the leg counts. A leg of 900 pulled back by 950 would come
    // to -50 and is refused before its points change.
    const double longer = along.dotProduct(offset);
    if (GetLeg(leg) + longer <= DistanceTolerance) return Acad::eInvalidInput;
    for (auto* edge : {place_.inner, place_.outer}) edge[2 * leg] += TADSGePoint3d(along * longer);
  }
  return Acad::eOk;
}
