// Where the parts of an opening lie.
#include <cmath>

#include "platform/kernel/entities/base/file_geometry.h"
#include "platform/kernel/entities/building/opening.h"
#include "platform/kernel/entities/building/wall.h"
#include "platform/kernel/services/options.h"

// A straight opening in a round wall has straight jambs that reach from face to face: each point lies where
// its line across the wall meets the arc that far left of the middle.
TADSGePoint3d TOpeningData::At(double along, double left) const {
  if (!IsLinear()) return OnWall(along, left);
  double across = left;
  // With radius 5000, a point 750 along the middle line lies 5000 - 4943.4 = 56.6 to the left of
  // the tangent at the insertion point. copysign keeps this right for a centre on the right, where
  // both radii are negative. The limit at 0 keeps the root defined when the opening reaches beyond
  // the arc.
  if (wallRadius != 0) {
    const double radius = wallRadius - left;
    across = wallRadius - std::copysign(std::sqrt(std::max(radius * radius - along * along, 0.0)), radius);
  }
  return insertion + Towards(rotation) * along + Towards(rotation + M_PI / 2) * across;
}

TADSGePoint3d TOpeningData::OnWall(double along, double left) const {
  if (wallRadius == 0) return insertion + Towards(rotation) * along + Towards(rotation + M_PI / 2) * left;
  const TADSGePoint3d centre = insertion + Towards(rotation + M_PI / 2) * wallRadius;
  // Dividing by the signed radius turns the right way for both bends: 500 along a radius of 5000
  // is 0.1 counter-clockwise, and -0.1 when the centre lies to the right. At along 0 the result is
  // the insertion point moved by left.
  const double turned = along / wallRadius, radius = wallRadius - left;
  return centre - Towards(rotation + M_PI / 2 + turned) * radius;
}

double TOpeningData::AlongWall(const TADSGePoint3d& point) const {
  const AcGeVector3d direction = Towards(rotation);
  if (wallRadius == 0) return direction.dotProduct(AcGePoint3d(point) - AcGePoint3d(insertion));
  const TADSGePoint3d centre = insertion + Towards(rotation + M_PI / 2) * wallRadius;
  // The inverse of OnWall. The signed radius flips the ray when the centre lies to the right, so
  // one formula serves both bends; the length of the ray does not matter. The remainder takes the
  // shorter way round the circle, so places before the insertion point come out negative.
  const TADSGePoint3d ray = (point - centre) / wallRadius;
  return std::remainder(std::atan2(ray.y, ray.x) - rotation + M_PI / 2, 2 * M_PI) * wallRadius;
}

// The width of an arc window is measured on the base line.
double TOpeningData::WidthScale() const {
  return IsLinear() ? 1 : wallRadius / (wallRadius - baseOffset);
}

double TOpeningData::HalfWidth(int end) const {
  // Other kinds may hold extensions too, but these do not count here.
  return (width / 2 + (kind == kExtended ? extensions[end] : 0)) * WidthScale();
}

void TOpeningData::SettleIn(const TDbWall& wall) {
  const TWallData& base = wall.GetWallData();
  const ZYGeCurveSegment middle = base.OffsetGeomCenter();
  TADSGePoint3d foot = insertion;
  middle.ProjectToMe(insertion, foot);
  foot.z = base.GetElevation();
  // Differences from rounding leave the stored point alone, so settling again in an unchanged wall
  // changes nothing. The rotation is treated likewise below.
  if (AcGeVector3d(foot - insertion).length() >= 1e-9) insertion = foot;
  const double direction = middle.Direction(foot);
  // This must be decided before rotation takes the new direction. A leaf with code 0 in a wall
  // that now runs the opposite way gets code 2: it hangs at the same place and opens to the same
  // side in the drawing.
  if (std::cos(direction - rotation) < 0) {
    // Seen along the wall it opens to the other side, and its jambs change places.
    sideCode = (sideCode + 2) % 4;
    std::swap(extensions[0], extensions[1]);
  }
  if (std::abs(std::remainder(direction - rotation, 2 * M_PI)) > 1e-12) rotation = direction;
  wallId = wall.objectId();
  wallThickness = base.GetWidth();
  baseOffset = (base.GetWidth(3) - base.GetWidth(2)) / 2;
  wallRadius = middle.IsLine() ? 0 : middle.GetCircle().GetRadius();
  isWallTurned = base.WasClockwise();
}

bool TOpeningData::MoveJamb(int end, const AcGeVector3d& offset) {
  TADSGePoint3d jambs[2];
  GetSidePoints(jambs[0], jambs[1]);
  const auto span = [&](double from, double to) {  // between two places on the wall, as the width measures it
    const double length = to - from;
    // A straight opening is measured by its chord: an arc of 1000 on radius 5000 counts as 998.3.
    // The sine makes the result positive for a negative radius as well.
    return IsLinear() && wallRadius != 0 ? 2 * wallRadius * std::sin(length / 2 / wallRadius) : length;
  };
  const double places[] = {AlongWall(jambs[0]), AlongWall(jambs[1])},
               place = AlongWall(AcGePoint3d(jambs[end]) + offset);
  const double now = end ? span(places[0], place) : span(place, places[1]);
  // Only the difference between the spans is added, so extensions, which are part of both, do not
  // get into the width. The scale brings an arc window back to its base line.
  const double changed = width + (now - span(places[0], places[1])) / WidthScale();
  if (changed <= VekGeLib::DistanceTolerance) return false;
  width = changed;
  // One jamb stays, so the middle goes half the way: the end jamb moved by 300 shifts the
  // insertion point by 150, and the start jamb moved by 300 does the same while the width shrinks.
  const double moved = (place - places[end]) / 2;
  // OnWall starts from the old insertion point and the old rotation, so the rotation may turn only
  // afterwards. On radius 5000, 150 turn it by 0.03, and it stays tangent to the wall.
  insertion = OnWall(moved, 0);
  if (wallRadius != 0) rotation += moved / wallRadius;
  return true;
}

void TOpeningData::GetSidePoints(TADSGePoint3d& start, TADSGePoint3d& end) const {
  start = At(-HalfWidth(0), 0);
  end = At(HalfWidth(1), 0);
}

void TOpeningData::GetSidePointsOnBase(TADSGePoint3d& start, TADSGePoint3d& end) const {
  start = At(-HalfWidth(0), baseOffset);
  end = At(HalfWidth(1), baseOffset);
}

int TOpeningData::GetOutlinePoly(double z, ZYGePoly2D& outline) const {
  // The angle of the faces has the sign of the radius. The left face is run from end to start and
  // gets the opposite sign. A straight opening has flat faces even in a round wall.
  const double half = wallThickness / 2, angle = IsLinear() ? 0 : (HalfWidth(0) + HalfWidth(1)) / wallRadius;
  outline = ZYGePoly2D(1);
  outline.AppendNode(At(-HalfWidth(0), half));
  outline.AppendNode(At(-HalfWidth(0), -half), angle);
  outline.AppendNode(At(HalfWidth(1), -half));
  outline.AppendNode(At(HalfWidth(1), half), -angle);
  outline.SetElevation(z);
  return 1;
}

void TOpeningData::FileFields(AcDbDwgFiler& filer) {
  FilePoint(filer, "insertion", insertion);
  filer.Field("width", 40, width);
  filer.Field("height", 40, height);
  filer.Field("elevation", 40, elevation);
  filer.Field("elevationBase", 70, elevationBase);
  filer.Field("depth", 40, depth);
  filer.Angle("rotation", 50, rotation);
  filer.Field("kind", 71, kind);
  filer.Field("sideCode", 70, sideCode);
  filer.Field("firstLeafWidth", 40, firstLeafWidth);
  filer.Field("number", 1, number);
  filer.Field("wall", 340, wallId);
  filer.Field("startExtension", 40, extensions[0]);
  filer.Field("endExtension", 40, extensions[1]);
  filer.Field("hasDeviceThick", 70, hasDeviceThick);
  filer.Field("deviceThick", 40, deviceThick);
  filer.Field("slab", 40, slab);
  filer.Field("flags", 70, m_wFlags);
  filer.Field("slabFlags", 70, m_nSlab);
  filer.Field("mark", 70, m_wMark);
  filer.Field("wallThickness", 40, wallThickness);
  filer.Field("baseOffset", 40, baseOffset);
  filer.Field("wallRadius", 40, wallRadius);
  filer.Optional("isWallTurned", 70, isWallTurned, false);
  filer.Optional("isNumberTurned", 70, isNumberTurned, false);
  bool bay = bayWindow.has_value();
  filer.Field("bayWindow", 70, bay);
  // On reading, a bay is made first so that the two fields below have a place to go, and one left
  // from before is dropped. On writing, the flag alone tells the reader whether they follow.
  if (filer.IsReading()) bay ? void(bayWindow.emplace()) : bayWindow.reset();
  if (!bay) return;
  filer.Field("bayKind", 70, bayWindow->m_nKind);
  filer.Field("bayDepth", 40, bayWindow->depth);
}

void XBayWindow::GetPolyCurve(const TADSGePoint3d& point, double outwards, double width, double wallWidth,
                              int, int, TDPtrList<ZYGePoly2D>& outlines, double insulation,
                              double millimetre) const {
  outlines.Free();
  const TADSGePoint3d out = Towards(outwards), along = Towards(outwards + M_PI / 2);
  const double face = wallWidth / 2 + insulation;
  // Glass and frame stand a third and two thirds of the frame's thickness inside the whole.
  for (const double inside : {60 * millimetre, 30 * millimetre, 0.0}) {
    auto* path = new ZYGePoly2D(0);
    // For width 1800, wall 240, depth 500 and no insulation the half widths are 840, 870 and 900,
    // and the fronts lie 560, 590 and 620 from the middle of the wall. All three paths end on the
    // face.
    const double half = width / 2 - inside, front = face + depth - inside;
    path->AppendNode(point + along * half + out * face);
    path->AppendNode(point + along * half + out * front);
    path->AppendNode(point - along * half + out * front);
    path->AppendNode(point - along * half + out * face);
    outlines.Append(path);
  }
}

void XBayWindow::GetVertSlabPoly(const TADSGePoint3d& point, double outwards, double width, double wallWidth,
                                 double slab, ZYGePoly2D& atStart, ZYGePoly2D& atEnd) const {
  const TADSGePoint3d out = Towards(outwards), along = Towards(outwards + M_PI / 2);
  const double face = wallWidth / 2;
  for (const int side : {1, -1}) {
    ZYGePoly2D& outline = side > 0 ? atStart : atEnd;
    outline = ZYGePoly2D(1);
    // The slabs lie outside the width: 1800 with slabs of 100 puts them between 900 and 1000 on
    // either side. As mirror images the two outlines run in opposite senses.
    const double inner = side * width / 2, outer = side * (width / 2 + slab);
    outline.AppendNode(point + along * inner + out * face);
    outline.AppendNode(point + along * inner + out * (face + depth));
    outline.AppendNode(point + along * outer + out * (face + depth));
    outline.AppendNode(point + along * outer + out * face);
  }
}
