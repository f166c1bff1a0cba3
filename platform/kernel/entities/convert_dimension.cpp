// Dimensions of the host become dimensions of the package.
#include <algorithm>
#include <cmath>

#include "platform/host/block.h"
#include "platform/host/entities/dimensions.h"
#include "platform/host/entities/texts.h"
#include "platform/kernel/entities/dimension.h"
#include "platform/kernel/entities/radius_dimension.h"
#include "platform/kernel/services/entity_sets.h"
#include "platform/kernel/services/styles.h"

namespace {

double AngleFrom(const AcGePoint3d& centre, const AcGePoint3d& point) {
  return std::atan2(point.y - centre.y, point.x - centre.x);
}

// Brings an angle into the range from 0 up to a full turn. fmod keeps the sign, so -90 degrees
// needs the full turn added and becomes 270.
double Turn(double angle) {
  const double turned = std::fmod(angle, 2 * M_PI);
  return turned < 0 ? turned + 2 * M_PI : turned;
}

std::unique_ptr<TDbDimension2> FromLinear(const LinearDimension& old) {
  auto made = std::make_unique<TDbDimension2>();
  const AcGePoint3d &first = old.xLine1Point(), &second = old.xLine2Point();
  AcGeVector3d along = old.LineDirection().normal();
  // The chain must run from the first point towards the second, else its interval would lie on the
  // wrong side of the start.
  if (along.dotProduct(second - first) < 0) along = -along;
  made->SetStyleId(InitDimStyle(kDimLinear));
  made->SetLocation(first);
  made->SetRotation(std::atan2(along.y, along.x));
  // Measured to the left of the running direction: from (0, 0) to (1000, 0) with the line at y =
  // 500 it is 500. The 0 says that this is a drawn length, not one on paper.
  made->SetDist2DimLine(along.perpVector().dotProduct(old.dimLinePoint() - first), 0);
  made->AddSegment(second);
  // Both extension lines begin at their own measured point.
  AcGePoint3dArray grips;
  made->getGripPoints(grips);
  AcArray<int> last;
  last.append(3);
  // A single interval has four grips, and the one at index 3 is the start of the second extension
  // line. With another number of grips nothing is moved.
  if (grips.size() == 4) made->moveGripPointsAt(last, second - grips[3]);
  return made;
}

// start: where the extension lines begin, from the centre.
std::unique_ptr<TDbDimension2> FromAngle(const AcGePoint3d& centre, double from, double sweep, double start,
                                         double radius, int kind) {
  // The chain starts on the ray at the angle from, and its rotation is the tangent there, a
  // quarter turn further on. Sweeps run counter-clockwise.
  auto made = std::make_unique<TDbDimension2>();
  made->SetStyleId(InitDimStyle(kind));
  made->SetAngular(1);
  if (kind == kDimArcLength) made->SetDimArcLen(1);
  made->SetLocation(centre + AcGeVector3d(std::cos(from), std::sin(from), 0) * start);
  made->SetRotation(from + M_PI / 2);
  made->SetDist2DimLine(start - radius, 0);
  made->SetDimRadius(radius);
  made->SetObjRadius(start);
  // The length is divided by the dimension radius to give an angle again, so angular mode and
  // radius must be set before: a quarter turn at 1000 goes in as 1570.8 and is kept as 1.5708.
  made->AppendSegment(sweep * radius, 1);
  return made;
}

std::unique_ptr<TDbDimension2> FromTwoLines(const AcDb2LineAngularDimension& old) {
  const ZYGeLine lines[] = {{old.xLine1Start(), old.xLine1End(), 0}, {old.xLine2Start(), old.xLine2End(), 0}};
  TADSGePoint3d centre;
  // Parallel lines have no centre; the old dimension then stays.
  if (!lines[0].Intersection(lines[1], centre)) return nullptr;
  const double at = AngleFrom(centre, old.arcPoint()), radius = centre.Distance2d(old.arcPoint());
  // Of the four sectors between the lines the one that holds the arc.
  double before = 2 * M_PI, after = 2 * M_PI, start = radius;
  for (const ZYGeLine& line : lines) {
    for (const double ray : {line.Direction(), line.Direction() + M_PI}) {
      // Turns from the arc point back and on to the nearest of the four rays. With lines at 0 and
      // 60 degrees and the arc at 120, the rays at 60 and 180 are nearest, 60 away on both sides,
      // so the sweep is 120 from 60.
      before = std::min(before, Turn(at - ray));
      after = std::min(after, Turn(ray - at));
    }
  }
  for (const ZYGeLine& line : lines) {
    // An extension line begins where its measured line ends short of the arc, or starts beyond it.
    for (const double ray : {at - before, at + after}) {
      // Only the line that lies along this ray counts, whichever way it was drawn.
      if (std::abs(std::sin(line.Direction() - ray)) > 1e-6) continue;
      const AcGeVector3d along(std::cos(ray), std::sin(ray), 0);
      const double a = along.dotProduct(AcGePoint3d(line.StartPoint()) - AcGePoint3d(centre));
      const double b = along.dotProduct(AcGePoint3d(line.EndPoint()) - AcGePoint3d(centre));
      // The ends of the line as distances from the centre, with what lies behind it cut off. For a
      // line from 200 to 800 a radius of 1000 gives 800, 500 gives 500 and 100 gives 200.
      const double begins = std::clamp(radius, std::max(std::min(a, b), 0.0), std::max({a, b, 0.0}));
      // The dimension has one start radius for both sides, so the one farther from the arc is
      // used.
      if (std::abs(begins - radius) > std::abs(start - radius)) start = begins;
    }
  }
  return FromAngle(centre, at - before, before + after, start, radius, kDimAngular);
}

std::unique_ptr<TDbDimension2> FromThreePoints(const AcDb3PointAngularDimension& old) {
  const AcGePoint3d& centre = old.centerPoint();
  double from = AngleFrom(centre, old.xLine1Point()), to = AngleFrom(centre, old.xLine2Point());
  // If the arc point is not met on the way from the first ray to the second, the arc goes the
  // other way round. With rays at 0 and 90 degrees and the arc at 200, it runs from 90 through 270
  // degrees to 0.
  if (Turn(AngleFrom(centre, old.arcPoint()) - from) > Turn(to - from)) std::swap(from, to);
  return FromAngle(centre, from, Turn(to - from), centre.distanceTo(old.xLine1Point()),
                   centre.distanceTo(old.arcPoint()), kDimAngular);
}

std::unique_ptr<TDbDimension2> FromArc(const AcDbArcDimension& old) {
  const AcGePoint3d& centre = old.centerPoint();
  const double from = AngleFrom(centre, old.xLine1Point());
  // Takes the arc as running counter-clockwise from the first point to the second, with no swap as
  // for three points.
  return FromAngle(centre, from, Turn(AngleFrom(centre, old.xLine2Point()) - from),
                   centre.distanceTo(old.xLine1Point()), centre.distanceTo(old.arcPoint()), kDimArcLength);
}

std::unique_ptr<TDbRadiusDim> FromRound(const RoundDimension& old, bool diameter) {
  auto made = std::make_unique<TDbRadiusDim>();
  made->SetStyleId(InitDimStyle(kDimRadius));
  made->SetDiameter(diameter);
  const TADSGePoint3d far = old.FarPoint(), end = old.ChordPoint();
  // A diameter has its two points on opposite sides, so the centre lies halfway; for a radius the
  // far point is itself the centre.
  made->SetDimCenter(diameter ? (far + end) / 2 : far);
  made->SetDimEndPoint(end);
  return made;
}

std::unique_ptr<AcDbEntity> Convert(const AcDbDimension& old) {
  if (const auto* linear = LinearDimension::cast(&old)) return FromLinear(*linear);
  if (const auto* lines = AcDb2LineAngularDimension::cast(&old)) return FromTwoLines(*lines);
  if (const auto* points = AcDb3PointAngularDimension::cast(&old)) return FromThreePoints(*points);
  if (const auto* arc = AcDbArcDimension::cast(&old)) return FromArc(*arc);
  if (const auto* radius = AcDbRadialDimension::cast(&old)) return FromRound(*radius, false);
  if (const auto* diameter = AcDbDiametricDimension::cast(&old)) return FromRound(*diameter, true);
  // Other kinds are not converted, and ConvertDim leaves them in the drawing.
  return nullptr;
}

// A text of its own, without codes; "<>" in it stands for the measured value.
CString OwnText(const AcDbDimension& old, const CString& measured) {
  AcDbMText paragraph;
  paragraph.setContents(old.dimensionText());
  CString text = paragraph.text();
  text.Replace(L"<>", measured);
  return text;
}

}  // namespace

// Puts a dimension of the package in place of one of the host and returns 1, with the new one in
// out. The old one is erased only after the new one is in its block; on 0 it remains and out is
// empty.
int ConvertDim(const TEntitySet& in, TEntitySet& out) {
  out = TEntitySet();
  ObjectGuard<AcDbDimension> old(in, AcDb::kForWrite);
  if (!old) return 0;
  std::unique_ptr<AcDbEntity> made = Convert(*old);
  if (!made || !TEntityBase::Cast(made.get())->IsValid()) return 0;
  const CString text = old->dimensionText();
  // An empty text and a bare "<>" both mean the measured value alone, which the new dimension
  // writes by itself.
  const bool own = !text.IsEmpty() && text != L"<>";
  if (auto* chain = TDbDimension2::cast(made.get())) {
    if (own) chain->SetTextContent(0, OwnText(*old, chain->GetText(0)));
    // Only a text that was moved by hand passes on its place; others are laid out by the new
    // dimension.
    if (!old->isUsingDefaultTextPosition()) chain->SetTextPos(0, old->textPosition());
  } else if (auto* round = TDbRadiusDim::cast(made.get())) {
    if (own) round->SetText(OwnText(*old, round->GetText()));
    if (!old->isUsingDefaultTextPosition()) round->SetTextPos(old->textPosition());
  }
  made->setPropertiesFrom(old);
  AcDbObjectId id;
  ObjectGuard<AcDbBlockTableRecord> space(old->ownerId(), AcDb::kForWrite);
  // If the block does not take it, the pointer still owns the new object and deletes it.
  if (!space || space->appendAcDbEntity(id, made.get()) != Acad::eOk) return 0;
  // The database owns the object from here on: it is closed, not deleted.
  made.release()->close();
  old->erase();
  out = TEntitySet(id);
  return 1;
}
