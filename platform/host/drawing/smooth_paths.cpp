// Points of ellipses and splines, and the arcs between them.
#include "platform/host/drawing/smooth_paths.h"

#include <algorithm>
#include <functional>
#include <numbers>

// An arc from each of these places of the curve to the next.
static DrawnPath ArcsThrough(const std::vector<double>& places,
                             const std::function<AcGePoint3d(double)>& at) {
  DrawnPath path;
  path.smooth = true;
  path.vertices.push_back(at(places[0]));
  for (size_t i = 1; i < places.size(); i++) {
    // The middle is taken halfway in the parameter, which need not be halfway along the curve.
    const AcGePoint3d middle = at((places[i - 1] + places[i]) / 2), next = at(places[i]);
    const AcGeVector3d before = middle - path.vertices.back(), after = next - middle;
    // These are the cosine and sine of the turn between the two chords, both scaled by the chord
    // lengths, and taken in x and y only.
    const double along = before.x * after.x + before.y * after.y,
                 aside = before.x * after.y - before.y * after.x;
    // On a circle the chords turn by half of the arc's angle, and a bulge is the tangent of a
    // quarter of it, hence the half here. A quarter circle turns by 45 degrees and gives 0.414.
    // With a turn of 90 degrees or more the piece becomes straight.
    path.bulges.push_back(along > 0 ? std::tan(std::atan2(aside, along) / 2) : 0);
    path.vertices.push_back(next);
  }
  path.closed = path.vertices.size() > 3 && path.vertices.front().isEqualTo(path.vertices.back());
  // The last point repeats the first. Without it there are as many bulges as vertices, and the
  // last bulge belongs to the closing piece.
  if (path.closed) path.vertices.pop_back();
  return path;
}

// Each span between two knots is divided evenly.
static std::vector<double> PlacesBetween(std::vector<double> knots) {
  // Repeated knots would give spans without length.
  knots.erase(std::unique(knots.begin(), knots.end()), knots.end());
  constexpr size_t most = 4000;
  // Keeps long curves near 4000 arcs: 10 knots get 16 parts for each span, 1000 knots get 4, and
  // beyond 4000 each span is a single part. There must be at least one knot.
  const size_t parts = std::clamp<size_t>(most / knots.size(), 1, 16);
  std::vector<double> places{knots[0]};
  for (size_t i = 1; i < knots.size(); i++)
    for (size_t part = 1; part <= parts; part++)
      places.push_back(std::lerp(knots[i - 1], knots[i], static_cast<double>(part) / parts));
  return places;
}

DrawnPath EllipsePath(const AcGePoint3d& centre, const AcGeVector3d& major, const AcGeVector3d& minor,
                      double first, double sweep) {
  constexpr double whole = 2 * std::numbers::pi;
  sweep = std::clamp(sweep, -whole, whole);
  // About 16 arcs for each radian, so a full turn takes 101, and never fewer than 4. A negative
  // sweep runs the other way.
  const int count = std::max(4, static_cast<int>(std::ceil(std::fabs(sweep) * 16)));
  std::vector<double> places;
  for (int i = 0; i <= count; i++) places.push_back(first + sweep * i / count);
  DrawnPath path =
      ArcsThrough(places, [&](double t) { return centre + major * std::cos(t) + minor * std::sin(t); });
  path.centre = centre;
  return path;
}

// By the rule of de Boor, with weights.
DrawnPath SplinePath(SplineData spline) {
  const int degree = spline.degree, count = static_cast<int>(spline.controls.size());
  const std::vector<double>& knots = spline.knots;
  // A cubic spline with 4 controls needs 8 knots. They must not descend, and the part between
  // knots[degree] and knots[count], where the curve is defined, must have a length. Otherwise the
  // path comes back empty.
  const bool isWhole = degree > 0 && degree < 16 && count > degree &&
                       static_cast<int>(knots.size()) == count + degree + 1 &&
                       std::is_sorted(knots.begin(), knots.end()) && knots[degree] < knots[count];
  if (!isWhole) return {};
  // Missing weights become 1, which leaves their controls plain.
  spline.weights.resize(count, 1);
  const auto begin = knots.begin() + degree, end = knots.begin() + count;
  return ArcsThrough(PlacesBetween({begin, end + 1}), [&](double t) {
    // Finds the span that t lies in. At the very end the search gives count, so the last span is
    // used.
    const int next = static_cast<int>(std::upper_bound(begin, end, t) - knots.begin());
    const int span = std::clamp(next - 1, degree, count - 1);
    std::vector<std::pair<AcGeVector3d, double>> points;
    // Only degree + 1 controls act on a span. They are multiplied by their weights, which are
    // blended alongside and divided out at the end.
    for (int i = span - degree; i <= span; i++)
      points.emplace_back(spline.controls[i].asVector() * spline.weights[i], spline.weights[i]);
    for (int level = 1; level <= degree; level++)
      for (int i = degree; i >= level; i--) {
        const double from = knots[span - degree + i], to = knots[span + 1 + i - level];
        // Repeated knots make the distance zero; the share is then 0 instead of a division by it.
        const double share = to > from ? (t - from) / (to - from) : 0;
        points[i] = {points[i - 1].first * (1 - share) + points[i].first * share,
                     points[i - 1].second * (1 - share) + points[i].second * share};
      }
    const auto& [sum, weight] = points[degree];
    return AcGePoint3d() + sum * (weight != 0 ? 1 / weight : 1);
  });
}

DrawnPath PathThrough(std::vector<AcGePoint3d> points) {
  // Equal neighbours would lie zero apart, and the slopes divide by that distance.
  points.erase(std::unique(points.begin(), points.end()), points.end());
  if (points.size() < 2) return {};
  const size_t last = points.size() - 1;
  std::vector<double> knots{0};
  for (size_t i = 1; i <= last; i++) knots.push_back(knots.back() + points[i].distanceTo(points[i - 1]));

  // How the curve bends at its points follows from a row of equations, each with three neighbours.
  std::vector<AcGeVector3d> bends(points.size());
  std::vector<double> factors(points.size());
  const auto slope = [&](size_t i) { return (points[i + 1] - points[i]) / (knots[i + 1] - knots[i]); };
  for (size_t i = 1; i < last; i++) {
    const double before = knots[i] - knots[i - 1], after = knots[i + 1] - knots[i];
    // Removes the left neighbour from the equation. For (0, 0), (10, 0), (10, 10) this is 40, and
    // the slopes differ by (-1, 1), so the bend in the middle is (-0.15, 0.15).
    const double whole = 2 * (before + after) - before * factors[i - 1];
    factors[i] = after / whole;
    bends[i] = ((slope(i) - slope(i - 1)) * 6 - bends[i - 1] * before) / whole;
  }
  // Goes back from the last inner point to the first, as each bend needs the finished one on its
  // right. With two points there is none, and the path is straight.
  for (size_t i = last; i-- > 1;) bends[i] -= bends[i + 1] * factors[i];

  return ArcsThrough(PlacesBetween(knots), [&](double t) {
    // Searches the inner knots only, so next stays between 1 and last, even for t at either end.
    const size_t next = std::upper_bound(knots.begin() + 1, knots.end() - 1, t) - knots.begin(), i = next - 1;
    const double length = knots[next] - knots[i], done = t - knots[i], left = knots[next] - t;
    // A straight line between the points plus two bending terms that are zero at both ends, so the
    // curve meets every point.
    return points[i] + (points[next] - points[i]) * (done / length) +
           bends[i] * (left * (left * left - length * length) / (6 * length)) +
           bends[next] * (done * (done * done - length * length) / (6 * length));
  });
}
