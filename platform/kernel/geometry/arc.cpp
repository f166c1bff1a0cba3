// Circles and counter-clockwise arcs.
#include "platform/kernel/geometry/arc.h"

#include <numbers>

#include "platform/host/geometry/plan_geometry.h"
#include "platform/kernel/geometry/curve_segment.h"
#include "platform/kernel/services/options.h"

using VekGeLib::DistanceTolerance;
// Describes an arc by its centre, its radius and a sector that runs counter-clockwise. The
// constructors bring other descriptions into that form by swapping the ends of clockwise curves,
// and length, included angle and end points are worked out from the sector. Hit tests go through
// ZYGeCurveSegment.
static constexpr double kFullTurn = 2 * std::numbers::pi;

int ZYGeCircle::HitTest2d(const TADSGePoint3d& p) const {
  const double outside = p.Distance2d(centre_) - radius_;
  return std::fabs(outside) <= DistanceTolerance ? 5 : outside < 0 ? 1 : 2;
}

// From the sector's start counter-clockwise to an angle, in [0, 2pi).
static double Turn(const ZYGeSector& sector, double angle) {
  // From 350 to 10 degrees gives -340, brought to 20, so sectors across zero need no case of their
  // own.
  return NormalAngle(angle - sector.start);
}
static double Span(const ZYGeSector& sector) {
  const double span = Turn(sector, sector.end);
  // Equal ends would give an empty span; they stand for the whole circle.
  return span < VekGeLib::g_angleZero ? kFullTurn : span;
}

bool ZYGeSector::Has(double angle) const {
  const double turn = Turn(*this, angle), rounding = 1e-9;
  // An angle a hair before the start turns by almost 2 pi and still counts as the start.
  return turn <= Span(*this) + rounding || turn >= kFullTurn - rounding;
}

ZYGeArc::ZYGeArc(const TADSGePoint3d& centre, double radius, double start, double end)
    : ZYGeCircle(centre, radius), m_sector{NormalAngle(start), NormalAngle(end)} {}

ZYGeArc::ZYGeArc(const TADSGePoint3d& p1, const TADSGePoint3d& p2, const TADSGePoint3d& p3) {
  // Centre = crossing of the perpendicular bisectors of the two chords.
  const TADSGePoint3d a = (p1 + p2) / 2, b = (p2 + p3) / 2, u = p2 - p1, v = p3 - p2;
  TADSGePoint3d centre;
  // Points on one line have parallel bisectors. The radius then stays 0, which IsValid() rejects.
  if (!CrossEndlessLines(a, a + TADSGePoint3d(-u.y, u.x), b, b + TADSGePoint3d(-v.y, v.x), centre)) return;
  centre.z = p1.z;
  // (-1,0), (0,1), (1,0) give 1 * -1 - 1 * 1 = -2, a right turn, so the arc starts at p3.
  const bool clockwise = u.x * v.y - u.y * v.x < 0;
  *this = ZYGeArc(centre, centre.Distance2d(p1), acutAngle(centre, clockwise ? p3 : p1),
                  acutAngle(centre, clockwise ? p1 : p3));
}

ZYGeArc::ZYGeArc(const ZYGeCurveSegment& arc) {
  if (arc.IsLine()) return;
  const auto circle = arc.GetCircle();
  const bool clockwise = arc.GetBulge() < 0;
  *this = ZYGeArc(circle.Center(), circle.GetRadius(),
                  acutAngle(circle.Center(), clockwise ? arc.EndPoint() : arc.StartPoint()),
                  acutAngle(circle.Center(), clockwise ? arc.StartPoint() : arc.EndPoint()));
}

int ZYGeArc::IsValid() const {
  return radius_ > 0 && GetLength() > DistanceTolerance;
}

static TADSGePoint3d OnCircle(const TADSGePoint3d& centre, double radius, double angle) {
  TADSGePoint3d p;
  acutPolar(centre, angle, radius, p);
  return p;
}
TADSGePoint3d ZYGeArc::GetStartPoint() const {
  return OnCircle(centre_, radius_, m_sector.start);
}
TADSGePoint3d ZYGeArc::GetEndPoint() const {
  return OnCircle(centre_, radius_, m_sector.end);
}
double ZYGeArc::GetStartAngle() const {
  return NormalAngle(m_sector.start);
}
double ZYGeArc::GetEndAngle() const {
  return NormalAngle(m_sector.end);
}
double ZYGeArc::GetBulge() const {
  return Span(m_sector);
}
double ZYGeArc::GetLength() const {
  return radius_ * GetBulge();
}
int ZYGeArc::HitTest2d(const TADSGePoint3d& p) const {
  return ZYGeCurveSegment(*this).HitTest2d(p);
}
int ZYGeArc::PtOnArc(const TADSGePoint3d& p) const {
  // From 3 on the codes mean the ends or between them.
  return IsValid() && HitTest2d(p) >= 3;
}
