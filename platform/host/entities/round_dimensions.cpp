// Dimensions of angles, arcs, radii and diameters, and single coordinates.
#include <numbers>

#include "platform/host/drawing/filer.h"
#include "platform/host/drawing/tables.h"
#include "platform/host/entities/dimensions.h"
#include "platform/host/geometry/geometry_lines.h"

// Works out what angular, arc, radial, diametric and ordinate dimensions measure, and passes their
// lines, arrows and text to a DimensionPicture. Each Compute leaves the dimension itself unchanged
// and fills the picture from its stored points. Angular and arc dimensions turn those points into
// angles round a centre, take differences with Sweep and share DrawArc for the result. Because
// sweeps run counter-clockwise, the order of two points matters, and filing and mirroring take
// care of it for arcs. Filing passes through the base first, then the subclass marker, then the
// points.
VEK_CLASS_BODY(AcDb2LineAngularDimension, AcDbDimension, L"DIMENSION")
VEK_ABSTRACT_CLASS_BODY(CentredDimension, AcDbDimension)
VEK_CLASS_BODY(AcDb3PointAngularDimension, CentredDimension, L"DIMENSION")
VEK_CLASS_BODY(AcDbArcDimension, CentredDimension, L"DIMENSION")
VEK_ABSTRACT_CLASS_BODY(RoundDimension, AcDbDimension)
VEK_CLASS_BODY(AcDbRadialDimension, RoundDimension, L"DIMENSION")
VEK_CLASS_BODY(AcDbDiametricDimension, RoundDimension, L"DIMENSION")
VEK_CLASS_BODY(AcDbRadialDimensionLarge, RoundDimension, L"DIMENSION")
VEK_CLASS_BODY(AcDbOrdinateDimension, AcDbDimension, L"DIMENSION")

using std::numbers::pi;

static double AngleFrom(const AcGePoint3d& centre, const AcGePoint3d& point) {
  // Seen in plan: z plays no part.
  return AcGeVector2d(point.x - centre.x, point.y - centre.y).angle();
}
// From a to b, counter-clockwise, in [0, 2pi).
static double Sweep(double a, double b) {
  // Both angles must already lie in one turn from 0. From 3pi/2 to pi/2 the way leads past 0: pi/2
  // - 3pi/2 + 2pi = pi. Equal angles give 0, not a full circle.
  return b >= a ? b - a : b - a + 2 * pi;
}
static AcGeVector3d Direction(double angle) {
  return {std::cos(angle), std::sin(angle)};
}

// The dimension arc with its ends, and the lines to it from the measured points.
static void DrawArc(DimensionPicture& look, const AcGePoint3d& centre, double radius, double start,
                    double sweep, const AcGePoint3d& from1, const AcGePoint3d& from2) {
  const auto at = [&](double angle) { return centre + Direction(angle) * radius; };
  look.ExtensionLine(from1, at(start));
  look.ExtensionLine(from2, at(start + sweep));
  look.Arc(centre, radius, start, sweep);
  // Arrows follow the tangent away from the arc. At a start angle of 0 the tangent is (0,1), so
  // this one points along (0,-1), and the other points onwards in the sense of the sweep.
  look.Arrow(at(start), -Direction(start + pi / 2));
  look.Arrow(at(start + sweep), Direction(start + sweep + pi / 2), true);
  const double middle = start + sweep / 2;
  look.PlaceText(at(middle), Direction(middle + pi / 2));
}

void AcDb2LineAngularDimension::FileFields(AcDbDwgFiler& filer) {
  AcDbDimension::FileFields(filer);
  filer.Subclass("AcDb2LineAngularDimension");
  filer.Field("start1", 13, start1_);
  filer.Field("end1", 14, end1_);
  filer.Field("start2", 15, start2_);
  filer.Field("arcPoint", 16, arcPoint_);
}

void AcDb2LineAngularDimension::Compute(DimensionPicture& look) const {
  look.isAngle = true;
  AcGePoint2d corner;
  const AcGeLine2d line1(Project(start1_), Project(end1_)), line2(Project(start2_), Project(end2_));
  // Parallel lines have no corner, so nothing is measured or drawn, though the picture is already
  // marked as an angle.
  if (!line1.intersectWith(line2, corner)) return;
  // The corner is found in plan and takes its height from the first line; the radius is then
  // measured at that height.
  const AcGePoint3d centre(corner.x, corner.y, start1_.z);
  const double radius = centre.distanceTo({arcPoint_.x, arcPoint_.y, centre.z}),
               wanted = AngleFrom(centre, arcPoint_);
  // The lines part the plan into four sectors: the arc lies in that of its point.
  const auto d1 = line1.direction(), d2 = line2.direction();
  // Each line runs both ways from the corner, which makes four rays.
  double angles[4] = {d1.angle(), (-d1).angle(), d2.angle(), (-d2).angle()};
  double start = angles[0], end = angles[0];
  // Start becomes the nearest ray clockwise from the arc point, end the nearest counter-clockwise.
  // With lines along the axes and the point at pi/4, start stays 0, end goes from 0 to pi and then
  // to pi/2, and the measure is pi/2.
  for (const double angle : angles) {
    if (Sweep(angle, wanted) < Sweep(start, wanted)) start = angle;
    if (Sweep(wanted, angle) < Sweep(wanted, end)) end = angle;
  }
  look.measurement = Sweep(start, end);
  // Each end starts from the nearer end of its line.
  const auto from = [&](double angle) {
    // The sine vanishes at both 0 and pi, so either ray of the first line is recognised as its
    // own.
    const bool isLine1 = std::fabs(std::sin(angle - angles[0])) < 1e-9;
    const auto& a = isLine1 ? start1_ : start2_;
    const auto& b = isLine1 ? end1_ : end2_;
    const auto on = centre + Direction(angle) * radius;
    return a.distanceTo(on) < b.distanceTo(on) ? a : b;
  };
  DrawArc(look, centre, radius, start, look.measurement, from(start), from(end));
}

// Shared by the dimensions that have a centre, which differ in the marker they pass.
void CentredDimension::FilePoints(AcDbDwgFiler& filer, const char* subclass) {
  AcDbDimension::FileFields(filer);
  filer.Subclass(subclass);
  filer.Field("point1", 13, point1_);
  filer.Field("point2", 14, point2_);
  filer.Field("centre", 15, centre_);
}

void AcDb3PointAngularDimension::Compute(DimensionPicture& look) const {
  look.isAngle = true;
  const double a1 = AngleFrom(centre_, point1_), a2 = AngleFrom(centre_, point2_);
  // The arc point chooses between the angle and the rest of the circle. With the points at 0 and
  // pi/2 and the arc point at pi, the arc does not pass it going forward, so it starts at pi/2 and
  // measures 3pi/2.
  const bool forward = Sweep(a1, AngleFrom(centre_, arcPoint_)) <= Sweep(a1, a2);
  look.measurement = forward ? Sweep(a1, a2) : Sweep(a2, a1);
  DrawArc(look, centre_, centre_.distanceTo(arcPoint_), forward ? a1 : a2, look.measurement,
          forward ? point1_ : point2_, forward ? point2_ : point1_);
}

void AcDbArcDimension::FileFields(AcDbDwgFiler& filer) {
  FilePoints(filer, "AcDbArcDimension");
  if (!filer.IsDrawingFile() || !filer.IsReading()) return;
  // Other programs may give the ends the other way round: the arc passes its point.
  const double a1 = AngleFrom(centre_, point1_);
  // With the first point at pi/2, the second at 0 and the arc point at pi/4, the sweep to the arc
  // point is 7pi/4, more than the 3pi/2 to the second point, so the ends are swapped.
  if (Sweep(a1, AngleFrom(centre_, arcPoint_)) > Sweep(a1, AngleFrom(centre_, point2_)))
    std::swap(point1_, point2_);
}

void AcDbArcDimension::Compute(DimensionPicture& look) const {
  // Relies on the points being in counter-clockwise order and does not look at which side the arc
  // point is on.
  const double a1 = AngleFrom(centre_, point1_), sweep = Sweep(a1, AngleFrom(centre_, point2_));
  // The length along the measured arc, not along the drawn one: radius 2 and a sweep of pi/2 give
  // pi.
  look.measurement = centre_.distanceTo(point1_) * sweep;
  DrawArc(look, centre_, centre_.distanceTo(arcPoint_), a1, sweep, point1_, point2_);
}

void AcDbArcDimension::TransformData(const AcGeMatrix3d& m) {
  AcDbDimension::TransformData(m);
  // A mirror turns counter-clockwise into clockwise. Without the swap Compute would measure the
  // rest of the circle.
  if (m.IsMirroring()) std::swap(point1_, point2_);
}

void RoundDimension::FileFields(AcDbDwgFiler& filer) {
  AcDbDimension::FileFields(filer);
  filer.Subclass(Kind() == 3   ? "AcDbDiametricDimension"
                 : Kind() == 4 ? "AcDbRadialDimension"
                               : "AcDbRadialDimensionLarge");
  filer.Field("chord", 15, chord_);
  // Kind 7 leaves this out; its own FileFields uses code 40 for the jog angle.
  if (Kind() != 7) filer.Field("leaderLength", 40, leaderLength_);
}

void RoundDimension::Compute(DimensionPicture& look) const {
  // For a diameter, centre_ holds the opposite point of the circle, so this distance is the full
  // diameter and that end gets an arrow as well.
  look.measurement = centre_.distanceTo(chord_);
  look.prefix = Kind() == 3 ? L"%%c" : L"R";
  const auto out = (chord_ - centre_).normal();
  look.Line(centre_, chord_, look.style->dimclrd());
  look.Arrow(chord_, out);
  if (Kind() == 3) look.Arrow(centre_, -out);
  look.PlaceText(centre_ + (chord_ - centre_) / 2, out);
}

void AcDbRadialDimensionLarge::FileFields(AcDbDwgFiler& filer) {
  RoundDimension::FileFields(filer);
  filer.Field("start", 13, start_);
  filer.Field("jog", 14, jog_);
  filer.Angle("jogAngle", 40, jogAngle_);
}

void AcDbRadialDimensionLarge::Compute(DimensionPicture& look) const {
  // The measure still runs from centre_, while the drawn line begins at start_ and bends at jog_.
  look.measurement = centre_.distanceTo(chord_);
  look.prefix = L"R";
  const auto out = (chord_ - centre_).normal();
  look.Line(start_, jog_, look.style->dimclrd());
  look.Line(jog_, chord_, look.style->dimclrd());
  look.Arrow(chord_, out);
  look.PlaceText(jog_ + (chord_ - jog_) / 2, out);
}

void AcDbOrdinateDimension::FileFields(AcDbDwgFiler& filer) {
  AcDbDimension::FileFields(filer);
  filer.Subclass("AcDbOrdinateDimension");
  filer.Field("feature", 13, feature_);
  filer.Field("leaderEnd", 14, leaderEnd_);
}

void AcDbOrdinateDimension::TurnHorizontal(const AcGeMatrix3d& m) {
  // The angle by which the x axis is turned; a plain turn is subtracted whole. For a mirror the
  // change is brought to within pi/2 either way: flipping x gives a turn of pi, and with
  // horizontal_ at 0 the remainder is 0, so the reading direction stays.
  const double turn = std::atan2(m(1, 0), m(0, 0));
  // A mirrored axis may run either way: the dimension is read from the same side as before.
  horizontal_ -= m.IsMirroring() ? std::remainder(turn + 2 * horizontal_, pi) : turn;
}

void AcDbOrdinateDimension::Compute(DimensionPicture& look) const {
  // Distance from the origin along the chosen axis, without a sign. With a horizontal angle of 0,
  // feature (7,3) and origin (2,1) give 5 for X and 2 for Y.
  const auto across = Direction(HorizontalAngle()), measured = showsX_ ? across : across.perpVector();
  look.measurement = std::fabs((feature_ - origin_).dotProduct(measured));
  look.Line(feature_, leaderEnd_, look.style->dimclre());
  const auto out = (leaderEnd_ - feature_).normal();
  // The text stands one scaled text height beyond the leader's end, and for an X value it runs at
  // right angles to the horizontal direction.
  look.PlaceText(leaderEnd_ + out * (look.style->dimtxt() * look.scale),
                 showsX_ ? across.perpVector() : across);
}
