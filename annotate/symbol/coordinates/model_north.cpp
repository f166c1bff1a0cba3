// Reads north from coordinate marks and north arrows.
#include "annotate/symbol/coordinates/model_north.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <map>

#include "annotate/frame/coordinates.h"
#include "annotate/frame/sheets.h"
#include "annotate/symbol/coordinates/coordinate_settings.h"
#include "annotate/symbol/coordinates/north_of_marks.h"
#include "annotate/symbol/standing_symbols.h"
#include "platform/host/drawing/blocks_with.h"
#include "platform/host/drawing/database.h"
#include "platform/host/dxf/references.h"
#include "platform/kernel/entities/symbol/north_arrow.h"
#include "platform/kernel/services/scale.h"

static double Through(const AcGeMatrix3d& m, double direction) {
  return DirectionAngle({}, m * Towards(direction));
}

static bool HasWorldCoordinates(const AcDbEntity& entity) {
  const auto* const mark = TDbSymbCoord::cast(&entity);
  return mark && SourceOf(*mark) == kWorldCoordinates;
}

static bool LiesAtItsOrigin(const StandingSymbol& each) {
  return TADSGePoint3d(each.toWorld * AcGePoint3d()).Distance2d({}) < kNearOrigin * FromMillimetres(1000);
}

// A wind rose is a block of the drawing that is drawn round its arrow; a house reaches far to one side of it.
static bool IsInRose(const StandingSymbol& each, const TDbSymbNorthThumb& arrow) {
  const auto* const reference = AcDbEntity::cast(LiveObject(each.reference));
  if (!reference || SourceDrawing(arrow) != SourceDrawing(*reference)) return false;
  const AcDbExtents box = reference->GetPicture().Extents();
  const AcGePoint3d centre = each.toWorld * AcGePoint3d(arrow.GetCenter());
  const AcGeVector3d low = centre - box.minPoint(), high = box.maxPoint() - centre;
  const double reach = std::hypot(std::max(low.x, high.x), std::max(low.y, high.y));
  constexpr double kReach = 4.5;  // radii of the arrow
  return reach <= kReach * arrow.GetRadius(kDrawn) * each.toWorld.scale();
}

// A mark at the origin does so only beside others.
static bool TellsNorthAlone(const StandingSymbol& each) {
  const auto* const mark = TDbSymbCoord::cast(each.symbol);
  return !mark || mark->GetValue().Distance2d({}) > kNearOrigin;
}

// Marks that lost their colour, without those of building axes and those that are right on the site.
static std::vector<StandingSymbol> UncolouredMarks() {
  auto marks = StandingSymbols([](const AcDbEntity& entity) {
    const auto* const mark = TDbSymbCoord::cast(&entity);
    return mark && !SourceOf(*mark) && !mark->IsAB();
  });
  const auto site = marks.empty() ? std::nullopt : CoordinateFrame::Find(kSiteCoordinates, kUp);
  std::erase_if(marks, [&](const StandingSymbol& each) {
    const auto& mark = *TDbSymbCoord::cast(each.symbol);
    return site && site->ValueOf(each.toWorld * AcGePoint3d(mark.GetLocation())).Distance2d(mark.GetValue()) <
                       kNearOrigin;
  });
  return marks;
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

// The arrows, and the marks that stand together: those of the drawing itself, else those of the first
// reference that has some.
class NorthSymbols {
 public:
  NorthSymbols() {
    auto symbols = StandingSymbols([](const AcDbEntity& entity) {
      return HasWorldCoordinates(entity) || TDbSymbNorthThumb::cast(&entity);
    });
    // A house that was put on a site has an arrow for its own plan.
    BlocksWith sites([](const AcDbEntity& entity) {
      return HasWorldCoordinates(entity) || TDbAreaRedLine::cast(&entity);
    });
    const auto isForItsOwnPlan = [&](const StandingSymbol& each) {
      const auto* const arrow = TDbSymbNorthThumb::cast(each.symbol);
      return arrow && (each.isOnSheet || !(LiesAtItsOrigin(each) || sites.Has(arrow->blockId())));
    };
    std::vector<double> roses;
    for (const StandingSymbol& each : symbols)
      if (const auto* const arrow = TDbSymbNorthThumb::cast(each.symbol);
          isForItsOwnPlan(each) && !each.isOnSheet && IsInRose(each, *arrow))
        roses.push_back(Through(each.toWorld, arrow->GetRotation()));
    std::erase_if(symbols, isForItsOwnPlan);
    areColoured_ = !symbols.empty();
    if (!areColoured_) symbols = UncolouredMarks();
    const auto first = std::find_if(symbols.begin(), symbols.end(), TellsNorthAlone);
    const AcDbObjectId source = first != symbols.end() ? first->reference : AcDbObjectId();
    for (const StandingSymbol& each : symbols)
      if (const auto* const arrow = TDbSymbNorthThumb::cast(each.symbol))
        arrows_.push_back(Through(each.toWorld, arrow->GetRotation()));
      else if (each.reference == source)
        Add(each, *TDbSymbCoord::cast(each.symbol));
    // They are placed by eye, also before the site: they don't decide which marks count.
    arrows_.insert(arrows_.end(), roses.begin(), roses.end());
  }

  std::optional<double> Arrow() const { return arrows_.empty() ? std::nullopt : std::optional(arrows_[0]); }

  // As the marks have it, read where they lie: there they count from the origin.
  std::optional<double> OfMarks() const {
    std::vector<double> known{ChosenHere().north};
    known.insert(known.end(), arrows_.begin(), arrows_.end());
    for (double& north : known) north = Through(toWorld_.inverse(), north);
    known.push_back(kUp);
    // Marks are turned with their house, or with the whole plan and its arrow: in both cases the arrow tells.
    const auto north = NorthOfMarks(marks_, known, areColoured_ && (arrows_.empty() || !areTurned_));
    return north ? std::optional(Through(toWorld_, *north)) : std::nullopt;
  }

 private:
  void Add(const StandingSymbol& each, const TDbSymbCoord& mark) {
    if (marks_.empty()) toWorld_ = each.toWorld;
    if (!(each.toWorld == toWorld_)) return;
    areTurned_ |= std::fabs(std::remainder(mark.GetLayoutRotation(), 4 * kUp)) > 1e-9;
    AcGePoint3d place = mark.GetLocation();
    if (each.isOnSheet && each.reference.isNull()) place = PlanFrame(place).toWorld * place;
    marks_.push_back({TADSGePoint3d(place) / each.metre, mark.GetValue()});
  }

  std::vector<MarkedPlace> marks_;
  bool areColoured_;            // the marks; else they may count in another system
  bool areTurned_ = false;      // some of them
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

double NorthAt(const TADSGePoint3d& place) {
  const AcGeVector3d north = Towards(ModelNorth());
  return DirectionAngle({}, PlanFrame(place).toWorld.inverse() * north);
}

void ChooseNorth(double north) {
  ChosenHere() = {north, NorthSymbols().Arrow()};
}
