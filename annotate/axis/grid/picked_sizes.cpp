// Dimensions count only together, when they lie on one line or arc.
#include "annotate/axis/grid/picked_sizes.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <optional>

#include "annotate/frame/coordinates.h"
#include "platform/host/drawing/tables.h"
#include "platform/host/entities/dimensions.h"
#include "platform/host/geometry/geometry_lines.h"
#include "platform/kernel/entities/dimension/dimension.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/picks.h"
#include "platform/kernel/services/scale.h"
#include "platform/windows/base/crt.h"
#include "platform/windows/base/rounded_text.h"

using std::numbers::pi;

namespace {

// Numbers along a dimension line.
struct Row {
  // Both lie on the dimension line, not on the measured object. Order swaps them when the row runs
  // the other way.
  AcGePoint3d start, end;
  AcGeVector3d along;
  std::vector<double> sizes;  // from start to end
};
// Numbers along a dimension arc, counter-clockwise.
struct ArcRow {
  AcGePoint3d centre;
  double radius;
  // In radians, unlike the sizes, which are degrees. Order sorts the rows by it.
  double middle;  // direction from the centre, [0, 2pi)
  std::vector<double> sizes;
};

double Sum(const std::vector<double>& sizes) {
  double sum = 0;
  for (const double size : sizes) sum += size;
  return sum;
}

// Drawing units for 1 as dimensions show lengths.
double ShownUnit() {
  // A dimension that shows 3.6 in metres thus stands for as many drawing units as one that shows
  // 3600 in millimetres.
  return FromMillimetres(DimensionsShowMetres() ? 1000 : 1);
}

std::vector<double> ShownNumbers(const TDbDimension2& dimension, double unit) {
  std::vector<double> numbers;
  // The text of each segment counts, not its drawn distance. A text that doesn't begin with a
  // number gives 0.
  for (int i = 0; i < dimension.GetSegmentNum(); i++) numbers.push_back(_wtof(dimension.GetText(i)) * unit);
  return numbers;
}

double ShownNumber(const AcDbDimension& dimension, double measured, double textUnit) {
  // A text that replaces the measured value wins over the geometry and is scaled by its own unit;
  // the measured value is already in the unit of the result.
  return dimension.IsMeasured() ? measured : _wtof(dimension.dimensionText()) * textUnit;
}

// Drawing units, rounded as its number is: others may have drawn a bay of 3600 as 3599.87. Coarser numbers
// don't count. Plans may be drawn smaller than their dimensions tell.
double MeasuredLength(const LinearDimension& dimension) {
  const auto& style = dimension.Settings();
  // Multiplying by the factor gives the number as shown, and dividing by it returns to drawing
  // units. With a factor of 100 one shown unit is only 0.01 drawing units, so the tolerance
  // shrinks to match.
  const double measured = dimension.measurement(), factor = style.LengthFactor(),
               millimetre = std::min(FromMillimetres(1), 1 / factor),
               shown = _wtof(RoundedText(measured * factor, style.dimdec(), style.dimrnd())) / factor;
  // In a millimetre drawing with factor 1, 3599.87 shown as 3600 is off by 0.13 and becomes 3600.
  // If coarse rounding shows 3580 as 3600, the difference is 20 and 3580 is kept.
  return std::fabs(shown - measured) < 0.15 * millimetre ? shown : measured;
}

std::optional<Row> RowOf(const AcDbEntity& entity) {
  if (const auto* chain = TDbDimension2::cast(&entity)) {
    // Chains that show angles, arc lengths or chords have no place in a straight row.
    if (chain->IsAngular() || chain->IsDimArcLen() || chain->IsDimChord()) return {};
    Row row{{}, {}, Towards(chain->GetRotation()), ShownNumbers(*chain, ShownUnit())};
    chain->getStartPoint(row.start);
    chain->getEndPoint(row.end);
    return row;
  }
  if (const auto* single = LinearDimension::cast(&entity)) {
    const auto along = single->LineDirection();
    const AcGePoint3d end = single->dimLinePoint();
    // The first measured point may lie far from the dimension line, so its foot on that line is
    // taken. BelongTogether can then compare rows by their start.
    const AcGePoint3d start = AcGeLine3d(end, along).closestPointTo(single->xLine1Point());
    return Row{start, end, along, {ShownNumber(*single, MeasuredLength(*single), ShownUnit())}};
  }
  return {};
}

std::optional<ArcRow> ArcRowOf(const AcDbEntity& entity) {
  constexpr double toDegrees = 180 / pi;
  if (const auto* chain = TDbDimension2::cast(&entity)) {
    // The reverse of the test in RowOf: only chains that show angles pass, still without arc
    // lengths and chords.
    if (!chain->IsAngular() || chain->IsDimArcLen() || chain->IsDimChord()) return {};
    ArcRow row{chain->GetDimCurve().GetCircle().GetCenterPt(), chain->GetDimRadius(), 0,
               ShownNumbers(*chain, 1)};
    // The row begins a quarter turn before its rotation, and half its sum leads to the middle. A
    // rotation of pi/2 with angles 30 and 30 begins at 0 and has its middle at 30 degrees, stored
    // as pi/6.
    row.middle = NormalizeAngle(chain->GetRotation() - pi / 2 + Sum(row.sizes) / toDegrees / 2);
    return row;
  }
  const auto single = [&](const AcDbDimension& dimension, const TADSGePoint3d& centre,
                          const AcGePoint3d& onArc) {
    // The measurement is in radians and is converted; a replacing text is taken as degrees, hence
    // the unit 1.
    return ArcRow{centre,
                  onArc.distanceTo(centre),
                  acutAngle(centre, TADSGePoint3d(onArc)),
                  {ShownNumber(dimension, dimension.measurement() * toDegrees, 1)}};
  };
  if (const auto* angle = AcDb3PointAngularDimension::cast(&entity))
    return single(*angle, angle->centerPoint(), angle->arcPoint());
  if (const auto* angle = AcDb2LineAngularDimension::cast(&entity)) {
    TADSGePoint3d centre = angle->arcPoint();  // of parallel lines: no arc
    // The 0 lets the lines meet beyond their ends, as the sides of an angle often stop short of
    // its centre.
    acdbInters(TADSGePoint3d(angle->xLine1Start()), TADSGePoint3d(angle->xLine1End()),
               TADSGePoint3d(angle->xLine2Start()), TADSGePoint3d(angle->xLine2End()), 0, centre);
    return single(*angle, centre, angle->arcPoint());
  }
  return {};
}

bool BelongTogether(const std::vector<Row>& rows) {
  // Needs at least one row, which PickRows makes sure of. The first row sets the line that the
  // others are held to.
  const AcGeLine3d line(rows[0].start, rows[0].along);
  return std::all_of(rows.begin(), rows.end(), [&](const Row& row) {
    return line.distanceTo(row.start) <= VekGeLib::DistanceTolerance && RunAlike(row.along, rows[0].along);
  });
}

bool BelongTogether(const std::vector<ArcRow>& rows) {
  return std::all_of(rows.begin(), rows.end(), [&](const ArcRow& row) {
    return row.centre == rows[0].centre &&
           std::fabs(row.radius - rows[0].radius) <= VekGeLib::DistanceTolerance;
  });
}

void Order(std::vector<Row>& rows) {
  constexpr double upright = 1e-9;
  auto along = rows[0].along;
  // The common direction runs to the right, or upwards when the line is upright: (-1, 0) becomes
  // (1, 0), and (0, -1) becomes (0, 1). The small limit keeps a tiny x from deciding for a nearly
  // upright line.
  if (along.x < -upright || (along.x <= upright && along.y < 0)) along.negate();
  for (Row& row : rows)
    if (row.along.dotProduct(along) < 0) {
      // Ends and sizes must turn together, or the sizes would no longer run from start to end.
      std::swap(row.start, row.end);
      std::reverse(row.sizes.begin(), row.sizes.end());
    }
  std::stable_sort(rows.begin(), rows.end(),
                   [&](const Row& a, const Row& b) { return (a.start - b.start).dotProduct(along) < 0; });
}

// The first row is the one behind the widest gap: a grid may well lie across the x axis.
void Order(std::vector<ArcRow>& rows) {
  std::stable_sort(rows.begin(), rows.end(),
                   [](const ArcRow& a, const ArcRow& b) { return a.middle < b.middle; });
  // The free angle between a row and the one before it: the distance of their middles less half of
  // each row. Row 0 follows the last one, hence the 360. Two rows of 30 degrees with middles at 15
  // and 345 have gaps of 0 before the first and 300 before the second, so the order becomes 345,
  // 15.
  const auto gapBefore = [&](size_t i) {
    const ArcRow &row = rows[i], &before = i > 0 ? rows[i - 1] : rows.back();
    const double between = (row.middle - before.middle) * 180 / pi + (i > 0 ? 0 : 360);
    return between - (Sum(row.sizes) + Sum(before.sizes)) / 2;
  };
  size_t first = 0;
  // The margin keeps rounding errors from choosing between equal gaps, as in a closed circle; the
  // earlier row then stays first.
  for (size_t i = 1; i < rows.size(); i++)
    if (gapBefore(i) > gapBefore(first) + 1e-6) first = i;
  // Rotating keeps the counter-clockwise order and changes only where it begins.
  std::rotate(rows.begin(), rows.begin() + static_cast<std::ptrdiff_t>(first), rows.end());
}

// Row or ArcRow decides which BelongTogether and Order are used. The user is asked again only when
// the rows don't lie together; a cancelled selection or one without usable dimensions returns an
// empty list.
template <class AnyRow>
std::vector<double> PickRows(std::optional<AnyRow> (*rowOf)(const AcDbEntity&)) {
  const TRBList dimensions(RTDXF0, L"VEK_DIMENSION2,DIMENSION");
  for (;;) {
    TPickEntSet picked;
    if (SelectEntities(L"\n请选择表示轴网尺寸的标注<返回>:", picked, dimensions) != RTNORM) return {};
    std::vector<AnyRow> rows;
    // The filter lets through every kind of DIMENSION, so those that rowOf can't use are dropped
    // here, as are entities that can't be opened.
    for (const auto& id : picked)
      if (const ObjectGuard<AcDbEntity> entity(id, AcDb::kForRead); entity)
        if (auto row = rowOf(*entity)) rows.push_back(*std::move(row));
    if (rows.empty()) return {};
    if (BelongTogether(rows)) {
      Order(rows);
      std::vector<double> sizes;
      for (const AnyRow& row : rows) sizes.insert(sizes.end(), row.sizes.begin(), row.sizes.end());
      return sizes;
    }
    acutPrintf(L"\n拾取的尺寸标注不共线,请重新选择!");
  }
}

}  // namespace

// Lengths come back in drawing units and angles in degrees, in the order of the sorted rows. An
// empty result makes OnPick leave the line as it is.
std::vector<double> PickSizes(bool wantAngles) {
  return wantAngles ? PickRows(ArcRowOf) : PickRows(RowOf);
}
