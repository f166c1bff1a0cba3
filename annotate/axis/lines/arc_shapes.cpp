// Arcs from what a user points at or types.
#include "annotate/axis/lines/arc_shapes.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "annotate/frame/coordinates.h"
#include "platform/kernel/geometry/arc.h"
#include "platform/kernel/services/options.h"

// Each way of giving an arc is reduced to centre, radius, start angle and counter-clockwise sweep.
// A direction or a chord is first turned into a sweep, and ArcBySweep alone normalizes and checks
// it; three points go through ZYGeArc instead.
constexpr double kTurn = 2 * std::numbers::pi;

std::optional<ArcShape> ArcThrough(const TADSGePoint3d& start, const TADSGePoint3d& second,
                                   const TADSGePoint3d& end) {
  const ZYGeArc arc(start, second, end);
  if (!arc.IsValid()) return {};
  return ArcShape{arc.GetCenterPt(), arc.GetRadius(), arc.GetStartAngle(), arc.GetBulge()};
}

std::optional<ArcShape> ArcAround(const TADSGePoint3d& centre, const TADSGePoint3d& start,
                                  const TADSGePoint3d& towards) {
  if (centre.Distance2d(towards) <= VekGeLib::DistanceTolerance) return {};
  return ArcBySweep(centre, start, acutAngle(centre, towards) - acutAngle(centre, start));
}

std::optional<ArcShape> ArcBySweep(const TADSGePoint3d& centre, const TADSGePoint3d& start, double sweep) {
  const double radius = centre.Distance2d(start);
  // Brings the sweep to 0 up to, not including, a full turn: -90 degrees become 270, while 360
  // become 0 and are refused below.
  sweep -= kTurn * std::floor(sweep / kTurn);
  // Sweep times radius is the length of the arc, which can be held against a distance.
  if (radius <= VekGeLib::DistanceTolerance || sweep * radius <= VekGeLib::DistanceTolerance) return {};
  return ArcShape{centre, radius, acutAngle(centre, start), sweep};
}

std::optional<ArcShape> ArcByChord(const TADSGePoint3d& centre, const TADSGePoint3d& start, double chord) {
  const double diameter = 2 * centre.Distance2d(start);
  if (chord > diameter + VekGeLib::DistanceTolerance) return {};
  // A chord of 4000 at radius 2000 gives 2 * asin(1), half a circle; the limit of 1 catches chords
  // longer than the diameter within the tolerance.
  return ArcBySweep(centre, start, 2 * std::asin(std::min(chord / diameter, 1.0)));
}

ArcShape OtherPart(const ArcShape& arc) {
  return {arc.centre, arc.radius, NormalizeAngle(arc.start + arc.sweep), kTurn - arc.sweep};
}

ArcShape Lengthened(ArcShape arc, double length) {
  // At radius 500 a length of 1000 is 2 radians, but an arc of 270 degrees gains only 45 at each
  // end and closes.
  const double more = std::min(length / arc.radius, (kTurn - arc.sweep) / 2);
  arc.start -= more;
  arc.sweep += 2 * more;
  return arc;
}
