// Lines and directions in plan, and the plain geometry calls of the host.
#include "platform/host/geometry/plan_geometry.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "platform/host/drawing/ads.h"

// Plane geometry on raw coordinate arrays: directions brought into one turn, the crossing of
// endless lines, and distances to a segment and beyond its ends. The host's acut and acdb calls at
// the bottom rest on these. acdbInters first asks for the crossing of the endless lines and only
// then measures how far it lies outside either segment. Crossings and segment distances ignore z;
// acutDistance counts it, and acutPolar and acdbInters hand on that of their first point.
static constexpr double kFullTurn = 2 * std::numbers::pi;
static constexpr double kZeroLength = 1e-6;
static constexpr double kParallelSine = 1e-6;
static constexpr double kRounding = 1e-10;

static double Length(double x, double y) {
  return std::sqrt(x * x + y * y);
}

double NormalAngle(double angle) {
  angle = std::fmod(angle, kFullTurn);
  // fmod keeps the sign, so -pi/2 arrives here negative and becomes 3pi/2. A tiny negative such as
  // -1e-12 is not raised, as it would land just below a full turn; the return makes it 0.
  if (angle < -kRounding) angle += kFullTurn;
  return angle < 0 || angle >= kFullTurn - kRounding ? 0 : angle;
}

double VectorAngle(double x, double y) {
  return Length(x, y) < kZeroLength ? 0 : NormalAngle(std::atan2(y, x));
}

bool CrossEndlessLines(const double* a1, const double* a2, const double* b1, const double* b2,
                       double crossing[2]) {
  double aLength = Length(a2[0] - a1[0], a2[1] - a1[1]), bLength = Length(b2[0] - b1[0], b2[1] - b1[1]);
  if (aLength < kZeroLength || bLength < kZeroLength) return false;
  // The point is reckoned along the shorter line: far ends would cost its last digits.
  if (aLength > bLength) std::swap(a1, b1), std::swap(a2, b2), std::swap(aLength, bLength);
  const double ax = (a2[0] - a1[0]) / aLength, ay = (a2[1] - a1[1]) / aLength;
  const double bx = (b2[0] - b1[0]) / bLength, by = (b2[1] - b1[1]) / bLength;
  // Cross product of two unit vectors, so the limit for parallel lines depends on the angle alone
  // and not on their lengths.
  const double sine = ax * by - ay * bx;
  // Written as a negation so that a sine that is not a number is refused too.
  if (!(std::fabs(sine) > kParallelSine)) return false;
  const auto isNearer = [a1](const double* p, const double* q) {
    return Length(p[0] - a1[0], p[1] - a1[1]) < Length(q[0] - a1[0], q[1] - a1[1]);
  };
  // Either point of b gives the same crossing; the one nearer to a1 keeps the differences small
  // and so their digits.
  const double* const onB = isNearer(b2, b1) ? b2 : b1;
  // For a from 0,0 to 10,0 and b from 4,-5 to 4,5 the sine is 1 and onB is 4,-5: along is 4 and
  // the crossing 4,0.
  const double along = ((onB[0] - a1[0]) * by - (onB[1] - a1[1]) * bx) / sine;
  crossing[0] = a1[0] + ax * along, crossing[1] = a1[1] + ay * along;
  return true;
}

double DistanceBeyondEnds(const double* start, const double* end, const double* point) {
  const double dx = end[0] - start[0], dy = end[1] - start[1], length = Length(dx, dy);
  if (length < kZeroLength) return Length(point[0] - start[0], point[1] - start[1]);
  // Measured from the nearer end, so that a far one costs no digits.
  const double fromStart = ((point[0] - start[0]) * dx + (point[1] - start[1]) * dy) / length;
  const double fromEnd = ((end[0] - point[0]) * dx + (end[1] - point[1]) * dy) / length;
  // On a segment from 0 to 10 a point at 13 has fromStart 13 and fromEnd -3, which gives 3;
  // between the ends both are positive and 0 wins.
  return std::max({0.0, -fromStart, -fromEnd});
}

double DistanceToSegment(const double* start, const double* end, const double* point) {
  const double dx = end[0] - start[0], dy = end[1] - start[1], square = dx * dx + dy * dy;
  const double x = point[0] - start[0], y = point[1] - start[1];
  // Clamping moves a foot beyond an end back to that end; a segment without length measures from
  // its start.
  const double along = square > 0 ? std::clamp((x * dx + y * dy) / square, 0.0, 1.0) : 0;
  return Length(x - dx * along, y - dy * along);
}

double acutAngle(const ads_point a, const ads_point b) {
  return VectorAngle(b[0] - a[0], b[1] - a[1]);
}

void acutPolar(const ads_point p, double angle, double distance, ads_point out) {
  // All three are worked out before out is written, so out may be the same array as p.
  const double x = p[0] + distance * std::cos(angle), y = p[1] + distance * std::sin(angle), z = p[2];
  out[0] = x, out[1] = y, out[2] = z;
}

double acutDistance(const ads_point a, const ads_point b) {
  return std::hypot(a[0] - b[0], a[1] - b[1], a[2] - b[2]);
}

int acdbInters(const ads_point a1, const ads_point a2, const ads_point b1, const ads_point b2, int bounded,
               ads_point out) {
  double crossing[2];
  if (!CrossEndlessLines(a1, a2, b1, b2, crossing)) return RTERROR;
  const double tolerance = AcGeContext::gTol.equalPoint();
  const double beyondA = DistanceBeyondEnds(a1, a2, crossing), beyondB = DistanceBeyondEnds(b1, b2, crossing);
  // With bounded 0 the ends do not matter. Otherwise a crossing may miss an end by the tolerance,
  // and a refusal leaves out untouched.
  if (bounded && (beyondA > tolerance || beyondB > tolerance)) return RTERROR;
  out[2] = a1[2];
  std::copy_n(crossing, 2, out);
  return RTNORM;
}
