// ARC and CIRCLE.
#include "platform/host/entities/arcs.h"

#include <numbers>

#include "platform/host/drawing/filer.h"

// Keeps, files, draws and edits arcs and circles. Both hold their centre in world coordinates and
// a normal for their plane; an arc adds two angles that InOneTurn brings into one turn. A normal
// that looks down is replaced by the z axis, for which an arc must also convert its angles in
// FaceUp. Grip indices follow the order in which subGetGripPoints lists the points, so the two
// grip methods of a class must change together.
VEK_CLASS_BODY(AcDbArc, AcDbCurve, L"ARC")
VEK_CLASS_BODY(AcDbCircle, AcDbCurve, L"CIRCLE")

using std::numbers::pi;

// std::fmod keeps the sign, so negative angles get a turn added: -90 degrees becomes 270. A tiny
// negative angle can round up to exactly 2 pi in that sum; the last line makes it 0 and keeps the
// range half open.
static double InOneTurn(double angle) {
  angle = std::fmod(angle, 2 * pi);
  if (angle < 0) angle += 2 * pi;
  return angle >= 2 * pi ? 0 : angle;
}

static AcGePoint3d OnCircle(const AcGePoint3d& centre, double radius, double angle) {
  return centre + AcGeVector3d(std::cos(angle), std::sin(angle)) * radius;
}

// Draws in plan, or in the plane of a tilted circle.
static void DrawArc(AcGiWorldGeometry& geometry, const AcGePoint3d& centre, const AcGeVector3d& normal,
                    double radius, double start, double sweep) {
  if (normal.isCodirectionalTo(AcGeVector3d::kZAxis)) return geometry.Arc(centre, radius, start, sweep);
  const auto toWorld = PlaneToWorld(normal);
  geometry.PushTransform(toWorld);
  // The centre is in world coordinates while the pushed matrix expects those of the plane, so it
  // is taken back first. Without the inverse the matrix would move it twice.
  geometry.Arc(toWorld.inverse() * centre, radius, start, sweep);
  geometry.PopTransform();
}

AcDbArc::AcDbArc(const AcGePoint3d& centre, double radius, double startAngle, double endAngle)
    : centre_(centre), radius_(radius), start_(InOneTurn(startAngle)), end_(InOneTurn(endAngle)) {}

// The angles count in the plane of the given normal. FaceUp therefore runs last, when both angles
// and the normal are in place.
AcDbArc::AcDbArc(const AcGePoint3d& centre, const AcGeVector3d& normal, double radius, double startAngle,
                 double endAngle)
    : AcDbArc(centre, radius, startAngle, endAngle) {
  normal_ = normal.normal();
  FaceUp();
}

// An arc seen from below runs the other way round.
void AcDbArc::FaceUp() {
  // Seen from the other side the x axis is reversed, so an angle a becomes pi - a, and start and
  // end change places to stay counter-clockwise. An arc from 0 to 90 degrees becomes one from 90
  // to 180.
  if (!LooksDown(normal_)) return;
  normal_ = AcGeVector3d::kZAxis;
  // Kept because start_ is overwritten before end_ is worked out from it.
  const double start = start_;
  start_ = InOneTurn(pi - end_);
  end_ = InOneTurn(pi - start);
}

// Passing 0 adds a turn: from 350 to 10 degrees is -340 + 360 = 20. Equal angles give a full turn,
// not an empty arc.
double AcDbArc::totalAngle() const {
  const double sweep = end_ - start_;
  return sweep > 0 ? sweep : sweep + 2 * pi;
}

Acad::ErrorStatus AcDbArc::setCenter(const AcGePoint3d& centre) {
  assertWriteEnabled();
  centre_ = centre;
  return Acad::eOk;
}
Acad::ErrorStatus AcDbArc::setRadius(double radius) {
  // Written as a negation so that NaN is refused along with negative values. Zero is accepted.
  if (!(radius >= 0)) return Acad::eInvalidInput;
  assertWriteEnabled();
  radius_ = radius;
  return Acad::eOk;
}
Acad::ErrorStatus AcDbArc::setStartAngle(double angle) {
  assertWriteEnabled();
  // totalAngle adds at most one turn, so it relies on both angles being stored within [0, 2pi).
  start_ = InOneTurn(angle);
  return Acad::eOk;
}
Acad::ErrorStatus AcDbArc::setEndAngle(double angle) {
  assertWriteEnabled();
  end_ = InOneTurn(angle);
  return Acad::eOk;
}

std::vector<PlanCurve> AcDbArc::Curves() const {
  return {PlanCurve::Arc(centre_, radius_, start_, totalAngle())};
}

// The normal is filed before the centre because PlanePoint needs it. Angles from a drawing file
// may lie outside one turn, and the normal may look down; both are put right after the last field,
// since FaceUp needs them all.
void AcDbArc::FileFields(AcDbDwgFiler& filer) {
  AcDbCurve::FileFields(filer);
  filer.Subclass("AcDbCircle");
  filer.Optional("thickness", 39, thickness_, 0.0);
  filer.Optional("normal", 210, normal_, AcGeVector3d::kZAxis);
  filer.PlanePoint("centre", 10, centre_, normal_);
  filer.Field("radius", 40, radius_);
  filer.Subclass("AcDbArc");
  filer.Angle("start", 50, start_);
  filer.Angle("end", 51, end_);
  if (!filer.IsReading() || !filer.IsDrawingFile()) return;
  start_ = InOneTurn(start_);
  end_ = InOneTurn(end_);
  FaceUp();
}

bool AcDbArc::subWorldDraw(AcGiWorldDraw* draw) const {
  DrawArc(draw->geometry(), centre_, normal_, radius_, start_, totalAngle());
  return true;
}

Acad::ErrorStatus AcDbArc::subTransformBy(const AcGeMatrix3d& m) {
  double factor = 1;
  // Asked before any field changes, so a refused transformation leaves the arc as it was.
  if (!KeepsCircles(m, normal_, factor)) return Acad::eCannotScaleNonUniformly;
  const auto plane = PlaneToWorld(normal_);
  const auto normal = TransformedNormal(normal_, m);
  // Takes directions from the axes of the old plane to those of the new one. The stored angles
  // count from these axes, not from the world's.
  const auto toNewPlane = PlaneToWorld(normal).inverse() * m * plane;
  const auto turned = [&](double angle) {
    const auto direction = toNewPlane * AcGeVector3d(std::cos(angle), std::sin(angle));
    return InOneTurn(std::atan2(direction.y, direction.x));
  };
  const double start = turned(start_), end = turned(end_);
  const bool mirrored = toNewPlane.IsMirroring();
  // Mirroring reverses the sense of the arc. If 0 and 90 degrees turn into 180 and 90, the
  // exchange gives 90 to 180, again counter-clockwise and again a quarter.
  start_ = mirrored ? end : start;
  end_ = mirrored ? start : end;
  centre_ = m * centre_;
  radius_ *= factor;
  normal_ = normal;
  FaceUp();
  return Acad::eOk;
}

Acad::ErrorStatus AcDbArc::subGetGripPoints(AcGePoint3dArray& points) const {
  points.push_back(centre_);
  // The middle is counted from the start along the sweep. For 350 to 10 degrees that is 360,
  // whereas the mean of the two angles would be 180, on the opposite side.
  for (const double angle : {start_, start_ + totalAngle(), start_ + totalAngle() / 2})
    points.push_back(OnCircle(centre_, radius_, angle));
  return Acad::eOk;
}

Acad::ErrorStatus AcDbArc::subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) {
  // The centre moves the arc; an end turns round the centre; the middle changes the radius.
  for (const int index : indices) {
    // Worked out anew for every index, so that a grip moved earlier in the same call is taken into
    // account.
    AcGePoint3dArray grips;
    subGetGripPoints(grips);
    if (index < 0 || index > 3) return Acad::eInvalidIndex;
    // From the centre to the grip's new place: its length serves as the radius, its direction as
    // an angle. A dragged end thus keeps the radius, and a dragged middle keeps both angles.
    const auto moved = grips[index] + offset - centre_;
    if (index == 0)
      centre_ += offset;
    else if (index == 3)
      radius_ = std::hypot(moved.x, moved.y);
    else
      (index == 1 ? start_ : end_) = InOneTurn(std::atan2(moved.y, moved.x));
  }
  return Acad::eOk;
}

Acad::ErrorStatus AcDbArc::subGetStretchPoints(AcGePoint3dArray& points) const {
  points.push_back(OnCircle(centre_, radius_, start_));
  points.push_back(OnCircle(centre_, radius_, end_));
  return Acad::eOk;
}

// A full circle looks the same from both sides, so a normal that looks down is simply replaced;
// there are no angles to convert.
AcDbCircle::AcDbCircle(const AcGePoint3d& centre, const AcGeVector3d& normal, double radius)
    : centre_(centre), normal_(LooksDown(normal) ? AcGeVector3d::kZAxis : normal.normal()), radius_(radius) {}

Acad::ErrorStatus AcDbCircle::setCenter(const AcGePoint3d& centre) {
  assertWriteEnabled();
  centre_ = centre;
  return Acad::eOk;
}
Acad::ErrorStatus AcDbCircle::setRadius(double radius) {
  if (!(radius >= 0)) return Acad::eInvalidInput;
  assertWriteEnabled();
  radius_ = radius;
  return Acad::eOk;
}

std::vector<PlanCurve> AcDbCircle::Curves() const {
  return {PlanCurve::Arc(centre_, radius_, 0, 2 * pi)};
}

void AcDbCircle::FileFields(AcDbDwgFiler& filer) {
  AcDbCurve::FileFields(filer);
  filer.Subclass("AcDbCircle");
  filer.Optional("thickness", 39, thickness_, 0.0);
  filer.Optional("normal", 210, normal_, AcGeVector3d::kZAxis);
  filer.PlanePoint("centre", 10, centre_, normal_);
  filer.Field("radius", 40, radius_);
  // Comes after the centre, which has to be read with the normal it was filed with.
  if (LooksDown(normal_)) normal_ = AcGeVector3d::kZAxis;
}

bool AcDbCircle::subWorldDraw(AcGiWorldDraw* draw) const {
  DrawArc(draw->geometry(), centre_, normal_, radius_, 0, 2 * pi);
  return true;
}

Acad::ErrorStatus AcDbCircle::subTransformBy(const AcGeMatrix3d& m) {
  double factor = 1;
  if (!KeepsCircles(m, normal_, factor)) return Acad::eCannotScaleNonUniformly;
  centre_ = m * centre_;
  radius_ *= factor;
  normal_ = TransformedNormal(normal_, m);
  return Acad::eOk;
}

Acad::ErrorStatus AcDbCircle::subGetGripPoints(AcGePoint3dArray& points) const {
  points.push_back(centre_);
  // Grip 1 is at 0 degrees, 2 at 90, 3 at 180 and 4 at 270; moving a grip finds its angle again as
  // (index - 1) * pi / 2.
  for (int quarter = 0; quarter < 4; quarter++)
    points.push_back(OnCircle(centre_, radius_, quarter * pi / 2));
  return Acad::eOk;
}

Acad::ErrorStatus AcDbCircle::subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) {
  for (const int index : indices) {
    if (index < 0 || index > 4) return Acad::eInvalidIndex;
    if (index == 0) {
      centre_ += offset;
      continue;
    }
    const auto moved = OnCircle(centre_, radius_, (index - 1) * pi / 2) + offset - centre_;
    // The new radius is the distance to the dragged point: with radius 10, moving grip 1 by 5,0
    // gives 15, and by 0,10 about 14.1.
    radius_ = std::hypot(moved.x, moved.y);
  }
  return Acad::eOk;
}

Acad::ErrorStatus AcDbCircle::subGetStretchPoints(AcGePoint3dArray& points) const {
  points.push_back(centre_);
  return Acad::eOk;
}
