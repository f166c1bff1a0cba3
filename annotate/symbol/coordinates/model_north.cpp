// Reads north from coordinate marks and north arrows.
#include "annotate/symbol/coordinates/model_north.h"

#include <cmath>
#include <cstdint>
#include <map>
#include <numbers>

#include "annotate/frame/coordinates.h"
#include "annotate/frame/sheets.h"
#include "annotate/symbol/coordinates/coordinate_settings.h"
#include "annotate/symbol/standing_symbols.h"
#include "platform/host/drawing/database.h"
#include "platform/kernel/entities/symbol/north_arrow.h"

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

static double Through(const AcGeMatrix3d& m, double direction) {
  return DirectionAngle({}, m * AcGeVector3d(std::cos(direction), std::sin(direction), 0));
}

static bool TellsNorth(const AcDbEntity& entity) {
  const auto* const mark = TDbSymbCoord::cast(&entity);
  return mark ? mark->colorIndex() == kSourceColours[kWorldCoordinates]
              : TDbSymbNorthThumb::cast(&entity) != nullptr;
}

namespace {
struct ChosenNorth {
  double north = kUp;
  std::optional<double> arrow;  // as it stood then
};
}  // namespace
static std::map<uint32_t, ChosenNorth> chosenNorths;  // of each drawing, as long as the program runs

static ChosenNorth& ChosenHere() {
  return chosenNorths[acdbHostApplicationServices()->workingDatabase()->Number()];
}

namespace {

// The marks and arrows that stand together: those of the drawing itself, else those of the first reference
// that has some.
class NorthSymbols {
 public:
  NorthSymbols() {
    auto symbols = StandingSymbols(TellsNorth);
    std::erase_if(symbols, [](const StandingSymbol& each) {
      return each.isOnSheet && TDbSymbNorthThumb::cast(each.symbol);
    });
    for (const StandingSymbol& each : symbols)
      if (each.reference == symbols[0].reference) Add(each);
  }

  std::optional<double> Arrow() const { return arrows_.empty() ? std::nullopt : std::optional(arrows_[0]); }

  // As the marks have it, read where they lie: there they count from the origin.
  std::optional<double> OfMarks() const {
    std::vector<double> known{ChosenHere().north};
    known.insert(known.end(), arrows_.begin(), arrows_.end());
    for (double& north : known) north = Through(toWorld_.inverse(), north);
    known.push_back(kUp);
    const auto north = NorthOfMarks(marks_, known);
    return north ? std::optional(Through(toWorld_, *north)) : std::nullopt;
  }

 private:
  void Add(const StandingSymbol& each) {
    if (const auto* const arrow = TDbSymbNorthThumb::cast(each.symbol))
      return arrows_.push_back(Through(each.toWorld, arrow->GetRotation()));
    const auto& mark = *TDbSymbCoord::cast(each.symbol);
    if (marks_.empty()) toWorld_ = each.toWorld;
    if (!(each.toWorld == toWorld_)) return;
    AcGePoint3d place = mark.GetLocation();
    if (each.isOnSheet && each.reference.isNull()) place = PlanFrame(place).toWorld * place;
    marks_.push_back({TADSGePoint3d(place) / each.metre, mark.GetValue()});
  }

  std::vector<MarkedPlace> marks_;
  AcGeMatrix3d toWorld_;        // from where they lie
  std::vector<double> arrows_;  // WCS
};

}  // namespace

double ModelNorth() {
  const NorthSymbols symbols;
  if (const auto north = symbols.OfMarks()) return *north;
  const auto arrow = symbols.Arrow();
  const ChosenNorth& chosen = ChosenHere();
  return arrow == chosen.arrow ? chosen.north : arrow.value_or(kUp);
}

void ChooseNorth(double north) {
  ChosenHere() = {north, NorthSymbols().Arrow()};
}

double NorthAt(const TADSGePoint3d& place) {
  const AcGeVector3d north = TADSGePoint3d(PointAt({}, ModelNorth(), 1));
  return DirectionAngle({}, PlanFrame(place).toWorld.inverse() * north);
}
