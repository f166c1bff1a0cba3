// Tests of drawn shapes against points, regions and fences.
#include "platform/host/finding/hit_tests.h"

#include <algorithm>

// Ends that were computed on different ways still count as touching.
static constexpr double touch = 1e-5;

// Heights are left out, here and in the tests built on it.
double PlanDistance(const AcGePoint3d& a, const AcGePoint3d& b) {
  return std::hypot(a.x - b.x, a.y - b.y);
}

std::vector<PlanCurve> CurvesOf(const DrawnPath& path) {
  std::vector<PlanCurve> curves;
  const size_t count = path.vertices.size();
  // A lone vertex becomes a line without length, so that a point can still be hit.
  if (count == 1) curves.push_back(PlanCurve::Line(path.vertices[0], path.vertices[0]));
  // A closed path has one more curve, from the last vertex to the first: three vertices give 3
  // curves, open ones 2. Vertices without a bulge start a straight line.
  for (size_t i = 0; i + (path.closed ? 0 : 1) < count && count > 1; i++)
    curves.push_back(PlanCurve::Bulge(path.vertices[i], path.vertices[(i + 1) % count],
                                      i < path.bulges.size() ? path.bulges[i] : 0));
  return curves;
}

std::vector<PlanCurve> EdgesOf(const DrawnPath& path) {
  auto curves = CurvesOf(path);
  if (path.outlines.empty()) return curves;
  std::vector<PlanCurve> edges;
  // Each pair is a range of curve numbers without its end: 0 and 4 take the curves 0 to 3.
  for (const auto& [first, end] : path.outlines) edges.insert(edges.end(), &curves[first], &curves[end]);
  return edges;
}

std::vector<AcGePoint3d> BoxOf(const DrawnText& text) {
  const auto along = text.along * text.width, up = text.up * text.look.height;
  // The corners go round the box, as OutlineOf needs them, and the box turns with the text.
  return {text.origin, text.origin + along, text.origin + along + up, text.origin + up};
}

std::vector<PlanCurve> OutlineOf(const std::vector<AcGePoint3d>& corners) {
  std::vector<PlanCurve> lines;
  for (size_t i = 0; i < corners.size(); i++)
    lines.push_back(PlanCurve::Line(corners[i], corners[(i + 1) % corners.size()]));
  return lines;
}

static AcGePoint3d NearestOn(const PlanCurve& curve, const AcGePoint3d& point) {
  return curve.PointAt(curve.PartAt(point));
}

// Arcs count by the side of their bulge on which the point lies.
bool IsWithin(const std::vector<PlanCurve>& outline, const AcGePoint3d& point) {
  bool within = false;
  for (const auto& side : outline) {
    const auto &a = side.from, &b = side.to;
    // Counts the sides that a ray to the right crosses. An end at exactly the height of the point
    // counts as below, so a corner shared by two sides is not counted twice, and level sides never
    // reach the division.
    if ((a.y > point.y) != (b.y > point.y) && point.x < a.x + (point.y - a.y) * (b.x - a.x) / (b.y - a.y))
      within = !within;
    // Outside the circle the point cannot lie between chord and arc, so the count for the chord
    // stands.
    if (side.sweep == 0 || PlanDistance(point, side.centre) > side.radius) continue;
    // Between chord and arc the answer is the other way round.
    double cross = (b.x - a.x) * (point.y - a.y) - (b.y - a.y) * (point.x - a.x);
    // On the chord itself only one of the two halves of a circle may count.
    if (cross == 0) cross = a.x < b.x || (a.x == b.x && a.y < b.y) ? -1 : 1;
    // An arc with positive sweep bulges to the right of its chord, where cross is negative. For
    // the upper half circle from (1,0) to (-1,0) the point (0,0.5) gives cross = -1, so the answer
    // is turned round.
    if ((cross < 0) == (side.sweep > 0)) within = !within;
  }
  return within;
}

std::optional<Hit> HitAt(const Picture& picture, const AcGePoint3d& point, double aperture) {
  std::optional<Hit> best;
  const auto offer = [&](double rank, const AcGePoint3d& on) {
    // Only a smaller rank replaces the best, so of equal ones the shape that comes first in the
    // picture stays.
    if (!best || rank < best->rank) best = Hit{rank, on};
  };
  for (const auto& drawn : picture.shapes) {
    if (const auto* text = std::get_if<DrawnText>(&drawn.shape)) {
      const auto box = OutlineOf(BoxOf(*text));
      const bool near = std::any_of(box.begin(), box.end(), [&](const PlanCurve& side) {
        return PlanDistance(NearestOn(side, point), point) <= aperture / 2;
      });
      // Texts rank at half the aperture: with an aperture of 4 a line at distance 1 beats the
      // text, one at 3 loses to it.
      if (near || IsWithin(box, point)) offer(aperture / 2, point);
      continue;
    }
    const auto& path = std::get<DrawnPath>(drawn.shape);
    const auto curves = EdgesOf(path);
    // Wide paths are measured from the border of their band, using the greater width over the
    // whole length. At width 2 a pointer 1.5 from the middle line has distance 0.5, and within the
    // band 0.
    const double half = std::max(path.startWidth, path.endWidth) / 2;
    for (const auto& curve : curves) {
      const auto on = NearestOn(curve, point);
      const double distance = std::max(0.0, PlanDistance(on, point) - half);
      // Of an area any real line there comes first.
      if (distance <= aperture) offer(drawn.aim == Aim::Pattern ? aperture : distance, on);
    }
    // The inside of a filled path gets the worst rank there is, so that edges and texts on it can
    // still be picked.
    if (path.filled && IsWithin(curves, point)) offer(aperture, point);
  }
  return best;
}

// Part of the straight line at which it first touches the curve.
static std::optional<double> FirstContact(const PlanCurve& line, const PlanCurve& curve) {
  std::optional<double> first;
  const auto offer = [&](double part) {
    if (!first || part < *first) first = part;
  };
  std::vector<AcGePoint3d> crossings;
  Meet(line, curve, crossings);
  for (const auto& crossing : crossings) offer(line.PartAt(crossing));
  // Ends that touch, and lines that lie on each other.
  for (const auto& end : {curve.from, curve.to}) {
    const double part = line.PartAt(end);
    if (PlanDistance(line.PointAt(part), end) <= touch) offer(part);
  }
  // The ends of the line itself are needed when it lies wholly on a longer one: neither end of the
  // curve is near it then.
  for (const double part : {0.0, 1.0}) {
    const auto end = line.PointAt(part);
    if (PlanDistance(NearestOn(curve, end), end) <= touch) offer(part);
  }
  return first;
}

// The outline is made from the member, as the parameter is already moved from. This relies on
// corners_ being declared before outline_.
Region::Region(std::vector<AcGePoint3d> corners)
    : corners_(std::move(corners)), outline_(OutlineOf(corners_)) {
  for (const auto& corner : corners_) box_.addPoint(corner);
}

bool Region::IsFarFrom(const PlanCurve& curve) const {
  const auto &low = box_.minPoint(), &high = box_.maxPoint();
  const auto [from, to] = curve.Box();
  // Widened by the touch tolerance, so that curves which just touch the region are not turned
  // away.
  return to.x + touch < low.x || from.x - touch > high.x || to.y + touch < low.y || from.y - touch > high.y;
}

bool Region::Holds(const AcGePoint3d& point) const {
  return IsWithin(outline_, point) ||
         std::any_of(outline_.begin(), outline_.end(), [&](const PlanCurve& side) {
           return PlanDistance(NearestOn(side, point), point) <= touch;
         });
}

bool Region::Meets(const PlanCurve& curve) const {
  if (IsFarFrom(curve)) return false;
  // One end is enough: a curve that starts outside and never touches the edge lies outside as a
  // whole.
  if (Holds(curve.from)) return true;
  return std::any_of(outline_.begin(), outline_.end(),
                     [&](const PlanCurve& side) { return FirstContact(side, curve).has_value(); });
}

// The pieces between the places where the curve meets the edge lie inside or outside as a whole.
std::vector<std::pair<double, double>> Region::PartsWithin(const PlanCurve& curve) const {
  if (IsFarFrom(curve)) return {};
  // Start and end of the curve are cuts as well. Crossings at 0.25 and 0.75 give three pieces,
  // whose middles 0.125, 0.5 and 0.875 are tested; if only the second is held, the result is 0.25
  // to 0.75.
  std::vector<double> parts{0, 1};
  for (const auto& side : outline_) {
    std::vector<AcGePoint3d> crossings;
    Meet(side, curve, crossings);
    for (const auto& crossing : crossings) parts.push_back(curve.PartAt(crossing));
  }
  std::sort(parts.begin(), parts.end());
  std::vector<std::pair<double, double>> within;
  for (size_t i = 1; i < parts.size(); i++) {
    if (!Holds(curve.PointAt((parts[i - 1] + parts[i]) / 2))) continue;
    // A piece that starts where the last one ended extends it, so a curve that merely touches the
    // edge is not split.
    if (within.empty() || within.back().second != parts[i - 1]) within.push_back({parts[i - 1], parts[i]});
    within.back().second = parts[i];
  }
  return within;
}

bool Region::Encloses(const PlanCurve& curve) const {
  // Both ends can lie inside while the middle leaves a concave region, so this only rejects early
  // and PartsWithin decides.
  if (!Holds(curve.from) || !Holds(curve.to)) return false;
  const auto within = PartsWithin(curve);
  // The exact comparison works because 0 and 1 are put into the list as they are and come back
  // unchanged.
  return within.size() == 1 && within[0] == std::pair(0.0, 1.0);
}

// Calls test with all curves of a shape, and whether its inside belongs to it.
template <class Test>
static bool AnyShape(const Picture& picture, bool pickCurves, Test test) {
  // Stops at the first shape for which test is true; a test that returns false is shown all of
  // them.
  for (const auto& drawn : picture.shapes) {
    if (const auto* path = std::get_if<DrawnPath>(&drawn.shape)) {
      if (test(EdgesOf(*path), path->filled)) return true;
    } else if (test(OutlineOf(BoxOf(std::get<DrawnText>(drawn.shape))), true)) {
      return true;
    }
  }
  // Region::Meets and MeetFence ask for the pick curves too. Region::Encloses does not, so they
  // cannot keep an entity out of a window.
  return pickCurves && std::any_of(picture.pickCurves.begin(), picture.pickCurves.end(),
                                   [&](const DrawnPath& path) { return test(CurvesOf(path), false); });
}

bool Region::Meets(const Picture& picture) const {
  // Without corners there is no corners_[0] for the test below.
  if (corners_.empty()) return false;
  return AnyShape(picture, true, [&](const std::vector<PlanCurve>& curves, bool isArea) {
    return std::any_of(curves.begin(), curves.end(), [&](const PlanCurve& curve) { return Meets(curve); }) ||
           (isArea && IsWithin(curves, corners_[0]));
  });
}

bool Region::Encloses(const Picture& picture) const {
  // Looks for one curve that is not enclosed, and so can stop at the first.
  const bool anyOutside = AnyShape(picture, false, [&](const std::vector<PlanCurve>& curves, bool) {
    return std::any_of(curves.begin(), curves.end(),
                       [&](const PlanCurve& curve) { return !Encloses(curve); });
  });
  // With no shapes nothing is outside either, so the empty picture must be refused on its own.
  return !picture.shapes.empty() && !anyOutside;
}

std::optional<double> MeetFence(const Picture& picture, const std::vector<AcGePoint3d>& fence) {
  for (size_t i = 0; i + 1 < fence.size(); i++) {
    const auto piece = PlanCurve::Line(fence[i], fence[i + 1]);
    std::optional<double> first;
    AnyShape(picture, true, [&](const std::vector<PlanCurve>& curves, bool isArea) {
      // A piece that starts inside an area meets it at once, even if it crosses none of its edges.
      if (isArea && IsWithin(curves, piece.from)) first = 0;
      for (const auto& curve : curves)
        if (const auto part = FirstContact(piece, curve); part && (!first || *part < *first)) first = part;
      // Goes on through all shapes, because a later one may be met earlier on the piece.
      return false;
    });
    // The pieces are taken in order, so the first with a contact holds the answer: 0.5 on the
    // second piece gives 1.5.
    if (first) return static_cast<double>(i) + *first;
  }
  return std::nullopt;
}
