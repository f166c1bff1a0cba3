// Dimensions of the host become those of the package.
#include <algorithm>
#include <cmath>
#include <memory>

#include "platform/host/drawing/block.h"
#include "platform/host/drawing/tables.h"
#include "platform/host/editor/system_variables.h"
#include "platform/host/entities/dimensions.h"
#include "platform/host/entities/texts.h"
#include "platform/kernel/entities/dimension/dimension.h"
#include "platform/kernel/entities/dimension/radius_dimension.h"
#include "platform/kernel/services/entity_sets.h"
#include "platform/kernel/services/styles.h"
#include "platform/windows/base/rounded_text.h"

namespace {

// What stands at the dimension, in one line, with the signs that ours have.
CString ShownText(const AcDbDimension& dimension) {
  static constexpr const wchar_t* kSigns[][2] = {{L"\r\n", L" "},  {L"%%d", L"°"}, {L"%%D", L"°"},
                                                 {L"%%C", L"%%c"}, {L"Ø", L"%%c"}, {L"∅", L"%%c"}};
  CString shown;
  for (const auto& piece : dimension.Pieces())
    if (const auto* const text = AcDbMText::cast(piece.get())) shown = text->text();
  for (const auto& [theirs, ours] : kSigns) shown.Replace(theirs, ours);
  return shown;
}

// The style of that kind that writes lengths as the source does.
AcDbObjectId StyleFor(const AcDbDimension& source, int kind) {
  DimensionNumbers numbers(source.Settings());
  numbers.scale = 1;
  if (numbers.around == L"<>") numbers.around.Empty();
  if (numbers.decimals > 0 && source.Settings().dimzin() & 8) {
    // Walls are often a hair off: parts of it tell millimetres, and more only where it does so itself.
    CString value = RoundedText(source.measurement() * numbers.factor, numbers.decimals, numbers.rounding);
    value.TrimRight(L"0");
    const int shown = value.GetLength() - 1 - value.Find(L'.');
    numbers.decimals = std::max(shown, std::min(numbers.decimals, numbers.DecimalsOfMillimetres()));
  }
  return InitScaledDimStyle(InitDimStyle(kind), numbers);
}

// A new one of ours, with the look of the source.
template <class Dimension>
std::unique_ptr<Dimension> DimensionLike(const AcDbDimension& source, AcDbObjectId style) {
  auto dimension = std::make_unique<Dimension>();
  const auto& theirs = source.Settings();
  if (const double scale = theirs.Scale(); scale != 1) {
    // Where their letters are no paper millimetres, that is no print scale: ours is by the shown letters.
    const double letters = scale * theirs.dimtxt() / LookOfDimStyle({style}, 1).textHeight;
    const bool isPrintScale = letters <= 2 * scale && scale <= 2 * letters;
    dimension->SetPScale(isPrintScale ? scale : letters);
  }
  const AcGeVector3d across = UcsToWorld() * AcGeVector3d::kXAxis;
  dimension->SetLayoutRotation(source.HorizontalAngle() != 0 ? source.HorizontalAngle()
                                                             : std::atan2(across.y, across.x));
  DimensionStyle ours{style};
  ours.tellsHalves = false;  // it has the decimals of the source
  ours.dropsZeros = theirs.dimzin() & 8;
  dimension->SetStyle(ours);
  return dimension;
}

std::unique_ptr<TDbDimension2> Straight(const LinearDimension& source) {
  const AcGeVector3d along = source.LineDirection(), across = source.xLine2Point() - source.xLine1Point();
  const double length = across.dotProduct(along);
  auto dimension = DimensionLike<TDbDimension2>(source, StyleFor(source, kDimLinear));
  dimension->SetLocation(source.xLine1Point());
  dimension->SetRotation(std::atan2(along.y, along.x) + (length < 0 ? M_PI : 0));
  dimension->AppendSegment(std::fabs(length));
  dimension->SetDimLinePos(source.dimLinePoint());
  // The second extension line starts at its own point.
  const AcGeVector3d offset = across - along * length;
  if (offset.length() > 1e-6) {
    AcGePoint3dArray grips;
    AcArray<int> second;
    second.append(3);
    dimension->getGripPoints(grips);
    dimension->moveGripPointsAt(second, offset);
  }
  return dimension;
}

double CounterClockwise(double from, double to) {
  const double angle = std::fmod(to - from, 2 * M_PI);
  return angle < 0 ? angle + 2 * M_PI : angle;
}

// From angle start counter-clockwise to end; arcRadius: of the dimension line, objectRadius: where extension
// lines begin.
std::unique_ptr<TDbDimension2> Arc(const AcDbDimension& source, const TADSGePoint3d& centre, double start,
                                   double end, double arcRadius, double objectRadius) {
  const bool isLength = AcDbArcDimension::cast(&source) != nullptr;
  auto dimension = DimensionLike<TDbDimension2>(
      source, isLength ? StyleFor(source, kDimArcLength) : InitDimStyle(kDimAngular));
  TADSGePoint3d location;
  acutPolar(centre, start, objectRadius, location);
  dimension->SetAngular(1);
  dimension->SetDimArcLen(isLength);
  dimension->SetDimRadius(arcRadius);
  dimension->SetObjRadius(objectRadius);
  dimension->SetDist2DimLine(objectRadius - arcRadius, kDrawn);
  dimension->SetLocation(location);
  dimension->SetRotation(start + M_PI / 2);
  dimension->AppendSegment(CounterClockwise(start, end) * arcRadius);
  return dimension;
}

// The side of the arc point decides in which order the two points stand.
std::unique_ptr<TDbDimension2> ThroughPoints(const AcDb3PointAngularDimension& source) {
  const TADSGePoint3d centre = source.centerPoint(), p1 = source.xLine1Point(), p2 = source.xLine2Point(),
                      onArc = source.arcPoint();
  const double first = acutAngle(centre, p1), second = acutAngle(centre, p2), at = acutAngle(centre, onArc);
  const bool inOrder = CounterClockwise(first, at) <= CounterClockwise(first, second);
  return Arc(source, centre, inOrder ? first : second, inOrder ? second : first, centre.Distance2d(onArc),
             centre.Distance2d(inOrder ? p1 : p2));
}

std::unique_ptr<TDbDimension2> BetweenLines(const AcDb2LineAngularDimension& source) {
  const ZYGeLine lines[] = {{source.xLine1Start(), source.xLine1End(), 0},
                            {source.xLine2Start(), source.xLine2End(), 0}};
  TADSGePoint3d centre;
  if (lines[0].Intersection(lines[1], centre) == 0) return nullptr;
  const double at = acutAngle(centre, TADSGePoint3d(source.arcPoint())),
               radius = centre.Distance2d(source.arcPoint());
  const auto [before, after] = RaysBeside(lines[0], lines[1], at);
  // Extension lines begin where the line that lies on the first ray ends.
  double objectRadius = radius;
  for (const auto& line : lines) {
    const auto liesOnRay = [&, first = before](const TADSGePoint3d& end) {
      return centre.Distance2d(end) > 0 && std::cos(acutAngle(centre, end) - first) > 1 - 1e-9;
    };
    if (liesOnRay(line.StartPoint())) objectRadius = centre.Distance2d(line.StartPoint());
    if (liesOnRay(line.EndPoint())) objectRadius = centre.Distance2d(line.EndPoint());
  }
  return Arc(source, centre, before, after, radius, objectRadius);
}

std::unique_ptr<AcDbEntity> Round(const RoundDimension& source) {
  auto dimension = DimensionLike<TDbRadiusDim>(source, StyleFor(source, kDimRadius));
  const bool isDiameter = source.isKindOf(AcDbDiametricDimension::desc());
  const TADSGePoint3d far = source.FarPoint(), onCircle = source.PointOnCircle();
  dimension->SetDimCenter(isDiameter ? (far + onCircle) / 2 : far);
  dimension->SetDimEndPoint(onCircle);
  dimension->SetDiameter(isDiameter);
  if (const auto text = ShownText(source); text != dimension->GetText()) dimension->SetText(text);
  if (!source.isUsingDefaultTextPosition()) dimension->SetTextPos(source.textPosition());
  return dimension;
}

}  // namespace

std::unique_ptr<TDbDimension2> AsChain(const AcDbDimension& source) {
  if (const auto* const linear = LinearDimension::cast(&source)) return Straight(*linear);
  if (const auto* const lines = AcDb2LineAngularDimension::cast(&source)) return BetweenLines(*lines);
  if (const auto* const angle = AcDb3PointAngularDimension::cast(&source)) return ThroughPoints(*angle);
  if (const auto* const arc = AcDbArcDimension::cast(&source)) {
    const TADSGePoint3d centre = arc->centerPoint(), start = arc->xLine1Point(), end = arc->xLine2Point();
    return Arc(source, centre, acutAngle(centre, start), acutAngle(centre, end),
               centre.Distance2d(arc->arcPoint()), centre.Distance2d(start));
  }
  return nullptr;
}

static std::unique_ptr<AcDbEntity> Converted(const AcDbDimension& source) {
  // One whose centre lies too far away does not show where the centre is.
  if (source.isKindOf(AcDbRadialDimensionLarge::desc())) return nullptr;
  if (const auto* const round = RoundDimension::cast(&source)) return Round(*round);
  auto dimension = AsChain(source);
  if (!dimension) return nullptr;
  // Angles in minutes, tolerances and the like are beyond our styles.
  if (const auto text = ShownText(source); text != dimension->GetText(0)) dimension->SetTextContent(0, text);
  if (!source.isUsingDefaultTextPosition()) dimension->SetTextPos(0, source.textPosition());
  return dimension;
}

int ConvertDim(const TEntitySet& in, TEntitySet& out) {
  out = TEntitySet();
  const ObjectGuard<AcDbDimension> source(in, AcDb::kForWrite);
  if (!source) return 0;
  auto converted = Converted(*source);
  ObjectGuard<AcDbBlockTableRecord> space(source->ownerId(), AcDb::kForWrite);
  if (!converted || !space) return 0;
  converted->setPropertiesFrom(source.Get());
  AcDbObjectId id;
  if (space->appendAcDbEntity(id, converted.get()) != Acad::eOk) return 0;
  converted.release()->close();
  source->erase();
  out = TEntitySet(id);
  return 1;
}
