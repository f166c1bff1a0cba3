// Rotated and aligned dimensions.
#include "platform/host/drawing/filer.h"
#include "platform/host/drawing/tables.h"
#include "platform/host/entities/dimensions.h"

// Measures between two points along a dimension line and lays out the picture for it. The two
// kinds differ in LineDirection: one takes it from a stored rotation, the other from the points
// themselves. PointsChanged keeps linePoint_ at the foot of the second point on that line, and
// Compute relies on it. It must therefore run after points or rotation have changed, as the
// constructors, setRotation and the reading of files do.
VEK_ABSTRACT_CLASS_BODY(LinearDimension, AcDbDimension)
VEK_CLASS_BODY(AcDbRotatedDimension, LinearDimension, L"DIMENSION")
VEK_CLASS_BODY(AcDbAlignedDimension, LinearDimension, L"DIMENSION")

Acad::ErrorStatus LinearDimension::setXLine1Point(const AcGePoint3d& point) {
  return SetPoint(point1_, point);
}
Acad::ErrorStatus LinearDimension::setXLine2Point(const AcGePoint3d& point) {
  return SetPoint(point2_, point);
}
Acad::ErrorStatus LinearDimension::setDimLinePoint(const AcGePoint3d& point) {
  return SetPoint(linePoint_, point);
}

// Needs a direction of length 1, else the foot lands too near or too far. The point (4, 7) on a
// level line through (0, 10) has its foot at (4, 10).
static AcGePoint3d FootOn(const AcGePoint3d& point, const AcGePoint3d& on, const AcGeVector3d& direction) {
  return on + direction * (point - on).dotProduct(direction);
}

// Slides the point of the line along the line only, so the line itself stays where it was put.
void LinearDimension::PointsChanged() {
  // A point that lies there already keeps its digits.
  const auto foot = FootOn(point2_, linePoint_, LineDirection());
  if (foot.distanceTo(linePoint_) > 1e-9) linePoint_ = foot;
}

// The points (0, 0) and (4, 3) measure 4 with a rotation of 0 and 5 when aligned. The second foot
// needs no projection, as it is linePoint_ itself.
void LinearDimension::Compute(DimensionPicture& look) const {
  const auto direction = LineDirection();
  const auto foot1 = FootOn(point1_, linePoint_, direction), foot2 = linePoint_;
  look.measurement = foot1.distanceTo(foot2);
  look.ends = {foot1, foot2};
  const auto out = (foot2 - foot1).normal();
  if (!look.style->dimse1()) look.ExtensionLine(point1_, foot1);
  if (!look.style->dimse2()) look.ExtensionLine(point2_, foot2);
  // The line runs past its ends only when the style has a tick size above 0.
  const double beyond = look.style->dimtsz() > 0 ? look.style->dimdle() * look.scale : 0;
  look.Line(foot1 - out * beyond, foot2 + out * beyond, look.style->dimclrd());
  // Feet that coincide give no direction for arrows, so there are none; the measurement is then 0.
  if (!out.isZeroLength()) {
    look.Arrow(foot1, -out);
    look.Arrow(foot2, out, true);
  }
  // Takes the direction of the line and not `out`, which turns round when the points are swapped
  // and is zero when the feet coincide.
  look.PlaceText(foot1 + (foot2 - foot1) / 2, direction);
}

AcDbRotatedDimension::AcDbRotatedDimension(double rotation, const AcGePoint3d& point1,
                                           const AcGePoint3d& point2, const AcGePoint3d& linePoint,
                                           const wchar_t* text, AcDbObjectId style)
    : rotation_(rotation) {
  point1_ = point1, point2_ = point2, linePoint_ = linePoint;
  setDimensionText(text);
  setDimensionStyle(style);
  // Comes last because it needs all three points and the rotation. It cannot move to the base
  // constructor, where the LineDirection of this class is not yet in reach.
  PointsChanged();
}

Acad::ErrorStatus AcDbRotatedDimension::setRotation(double rotation) {
  assertWriteEnabled();
  rotation_ = rotation;
  PointsChanged();
  return Acad::eOk;
}

AcGeVector3d AcDbRotatedDimension::LineDirection() const {
  return {std::cos(rotation_), std::sin(rotation_)};
}

// The direction goes through the matrix as a vector, so a move leaves the rotation alone, while a
// quarter turn about z makes 120 degrees out of 30.
void AcDbRotatedDimension::TransformData(const AcGeMatrix3d& m) {
  const auto direction = m * LineDirection();
  rotation_ = AcGeVector2d(direction.x, direction.y).angle();
  LinearDimension::TransformData(m);
}

// The points belong to the part named for aligned dimensions, and the rotation also goes before
// the marker of its own class. The foot is set once the points and the rotation are in.
void AcDbRotatedDimension::FileFields(AcDbDwgFiler& filer) {
  LinearDimension::FileFields(filer);
  filer.Subclass("AcDbAlignedDimension");
  filer.Field("point1", 13, point1_);
  filer.Field("point2", 14, point2_);
  filer.Angle("rotation", 50, rotation_);
  filer.Subclass("AcDbRotatedDimension");
  if (filer.IsReading()) PointsChanged();
}

AcDbAlignedDimension::AcDbAlignedDimension(const AcGePoint3d& point1, const AcGePoint3d& point2,
                                           const AcGePoint3d& linePoint, const wchar_t* text,
                                           AcDbObjectId style) {
  point1_ = point1, point2_ = point2, linePoint_ = linePoint;
  setDimensionText(text);
  setDimensionStyle(style);
  PointsChanged();
}

// From (1, 1) to (4, 5) it is (0.6, 0.8). Points that coincide give no direction; the x axis then
// keeps the length at 1, which FootOn needs.
AcGeVector3d AcDbAlignedDimension::LineDirection() const {
  const auto along = (point2_ - point1_).normal();
  return along.isZeroLength() ? AcGeVector3d::kXAxis : along;
}

// No rotation is filed, because the direction follows from the two points; both must be read
// before the foot is set.
void AcDbAlignedDimension::FileFields(AcDbDwgFiler& filer) {
  LinearDimension::FileFields(filer);
  filer.Subclass("AcDbAlignedDimension");
  filer.Field("point1", 13, point1_);
  filer.Field("point2", 14, point2_);
  if (filer.IsReading()) PointsChanged();
}
