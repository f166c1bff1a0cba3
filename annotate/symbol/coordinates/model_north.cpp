// Reads north from coordinate marks and north arrows.
#include "annotate/symbol/coordinates/model_north.h"

#include <cmath>
#include <numbers>

#include "annotate/frame/coordinates.h"
#include "annotate/frame/sheets.h"
#include "annotate/symbol/coordinates/coordinate_settings.h"
#include "platform/kernel/entities/symbol/north_arrow.h"
#include "platform/kernel/services/adding.h"
#include "platform/kernel/services/scale.h"

static constexpr double kUp = std::numbers::pi / 2;
// Metres. Stored values are rounded by far less; so near to the origin a mark tells no direction.
static constexpr double kRounding = 1e-5, kNearOrigin = 1e-3;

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

// Counted from the origin. A mark that was moved a little sideways keeps its distance from there and would
// tell a slight turn: next to a known north it tells nothing.
static std::optional<double> NorthOf(const MarkedPlace& mark, const std::vector<double>& known) {
  const double sideways = std::sqrt(4 * kRounding * Length(mark.place));
  for (const double north : known)
    if (Miss(mark, north) < sideways) return std::nullopt;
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
    for (const double each : known)
      if (std::fabs(std::remainder(each - *north, 4 * kUp)) * longest < kRounding / 100) return each;
    return north;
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

std::optional<double> NorthOfMarks(const std::vector<MarkedPlace>& marks, const std::vector<double>& known) {
  for (auto mark = marks.rbegin(); mark != marks.rend(); ++mark) {
    if (Length(mark->place) < kNearOrigin) continue;
    for (const double north : known)
      if (Miss(*mark, north) < kRounding) return north;
    if (const auto north = NorthWithAnother(*mark, marks, known)) return north;
  }
  if (const auto north = NorthOfWays(marks, known)) return north;
  for (auto mark = marks.rbegin(); mark != marks.rend(); ++mark)
    if (const auto north = NorthOf(*mark, known)) return north;
  return std::nullopt;
}

double ModelNorth() {
  std::vector<MarkedPlace> marks;
  const double metre = FromMillimetres(1000);
  const auto addMarks = [&](const wchar_t* space, bool onSheet) {
    for (const auto id : VekExport::GetEntFromBlockByDxf(L"VEK_COORD", space)) {
      const auto* const mark = TDbSymbCoord::cast(LiveObject(id));
      if (!mark || mark->colorIndex() != kSourceColours[kWorldCoordinates]) continue;
      AcGePoint3d place = mark->GetLocation();
      if (onSheet) place = PlanFrame(place).toWorld * place;
      marks.push_back({TADSGePoint3d(place) / metre, mark->GetValue()});
    }
  };
  addMarks(L"*Model_Space", false);
  if (VekExport::IsPaperSpace()) addMarks(L"*Paper_Space", true);
  std::vector<double> known;
  const AcDbObjectIdArray arrows = VekExport::GetEntFromBlockByDxf(L"VEK_NORTHTHUMB", L"*Model_Space");
  if (!arrows.isEmpty())
    if (const auto* const arrow = TDbSymbNorthThumb::cast(LiveObject(arrows[0])))
      known.push_back(arrow->GetRotation());
  known.push_back(kUp);
  return NorthOfMarks(marks, known).value_or(known[0]);
}

double NorthAt(const TADSGePoint3d& place) {
  const AcGeVector3d north = TADSGePoint3d(PointAt({}, ModelNorth(), 1));
  return DirectionAngle({}, PlanFrame(place).toWorld.inverse() * north);
}
