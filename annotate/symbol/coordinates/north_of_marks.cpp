// Finds the turn between places and their coordinates.
#include "annotate/symbol/coordinates/north_of_marks.h"

#include <cmath>

#include "annotate/frame/coordinates.h"

static constexpr double kRounding = 1e-5;  // metres; stored values are rounded by far less

static double Length(const TADSGePoint3d& point) {
  return std::hypot(point.x, point.y);
}

// How far a mark with this north would lie from its value.
static double Miss(const MarkedPlace& mark, double north) {
  const TADSGePoint3d value =
      AcGeMatrix3d::rotation(kUp - north, AcGeVector3d::kZAxis) * AcGePoint3d(mark.place);
  return value.Distance2d(mark.value);
}

// The north that turns a way in the plan into its coordinates; none: it would have to grow or shrink.
static std::optional<double> NorthOf(const AcGeVector3d& way, const AcGeVector3d& coordinates) {
  const double length = Length(way);
  if (length < kNearOrigin || std::fabs(length - Length(coordinates)) > kRounding) return std::nullopt;
  return kUp - (DirectionAngle({}, coordinates) - DirectionAngle({}, way));
}

// Counted from the origin. A slight turn beside a known north is none: a mark that was moved a little
// sideways keeps its distance from the origin, too.
static std::optional<double> NorthOf(const MarkedPlace& mark, const std::vector<double>& known) {
  constexpr double kSlight = 2e-5;  // radians, a thousandth of a degree
  const double length = Length(mark.place), sideways = std::sqrt(4 * kRounding * length);
  for (const double north : known)
    if (Miss(mark, north) < std::max(sideways, kSlight * length)) return std::nullopt;
  return NorthOf(mark.place, mark.value);
}

// Of a plan that was moved: the longest way from the first mark that another one agrees with.
static std::optional<double> NorthOfWays(const std::vector<MarkedPlace>& marks,
                                         const std::vector<double>& known) {
  for (size_t first = 0; first + 1 < marks.size(); first++) {
    std::optional<double> north;
    double longest = 0;
    for (size_t i = first + 1; i < marks.size(); i++) {
      const AcGeVector3d way = marks[i].place - marks[first].place;
      const auto found = NorthOf(way, marks[i].value - marks[first].value);
      if (found && Length(way) > longest) north = found, longest = Length(way);
    }
    if (!north) continue;
    const auto isNear = [&](double other, double rounding) {
      return std::fabs(std::remainder(other - *north, 4 * kUp)) * longest < rounding;
    };
    for (const double each : known)
      if (isNear(each, kRounding / 100)) return each;
    // The way from the origin is longer and tells it more exactly, if the plan still lies there.
    const auto exact = NorthOf(marks[first].place, marks[first].value);
    return exact && isNear(*exact, kRounding) ? exact : north;
  }
  return std::nullopt;
}

// Which this mark and another one tell alike, counted from the origin; of those the farthest.
static std::optional<double> NorthWithAnother(const MarkedPlace& mark, const std::vector<MarkedPlace>& marks,
                                              const std::vector<double>& known) {
  std::optional<double> north;
  double farthest = 0;
  for (const MarkedPlace& other : marks) {
    if (&other == &mark) continue;
    const MarkedPlace& farther = Length(other.place) > Length(mark.place) ? other : mark;
    const auto found = NorthOf(farther, known);
    if (!found || Length(farther.place) <= farthest) continue;
    if (std::max(Miss(mark, *found), Miss(other, *found)) > kRounding) continue;
    north = found;
    farthest = Length(farther.place);
  }
  return north;
}

std::optional<double> NorthOfMarks(const std::vector<MarkedPlace>& marks, const std::vector<double>& known,
                                   bool byWays) {
  // As far from the origin as they tell: north alone can part them from their coordinates.
  std::vector<MarkedPlace> standing;
  for (const MarkedPlace& mark : marks)
    if (std::fabs(Length(mark.place) - Length(mark.value)) <= kRounding) standing.push_back(mark);
  for (auto mark = standing.rbegin(); mark != standing.rend(); ++mark) {
    if (Length(mark->place) < kNearOrigin) continue;
    for (const double north : known)
      if (Miss(*mark, north) < kRounding) return north;
    if (const auto north = NorthWithAnother(*mark, standing, known)) return north;
  }
  if (const auto north = byWays ? NorthOfWays(marks, known) : std::nullopt) return north;
  for (auto mark = standing.rbegin(); mark != standing.rend(); ++mark)
    if (const auto north = NorthOf(*mark, known)) return north;
  return std::nullopt;
}
