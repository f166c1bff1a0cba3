// Coordinates in the world turned to the north, in the UCS, or on the site.
#include "annotate/symbol/coordinates/coordinate_settings.h"

#include <cmath>

#include "annotate/symbol/coordinates/north_of_marks.h"
#include "annotate/symbol/standing_symbols.h"
#include "platform/host/drawing/database.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/scale.h"
#include "platform/kernel/services/styles.h"
#include "platform/windows/base/rounded_text.h"

// Converts places of a drawing to coordinates in metres and back, for the world, the UCS or the
// site. Find prepares a frame for one source. ValueOf applies the plan's matrix, then the turn to
// north or the site's own system, then the division into metres, and PlaceOf undoes these steps in
// reverse. IsRight compares the value that a mark stores with the one that ValueOf gives for its
// place.
CoordinateSettings g_coordinates;

CoordinateSettings::CoordinateSettings()
    : textStyle(GetTextStyleName(kTextNote)), textHeight(GetTextHeightByTs(kTextNote)) {}

std::optional<int> SourceOf(const TDbSymbCoord& mark) {
  for (const int source : {kWorldCoordinates, kUserCoordinates, kSiteCoordinates})
    if (mark.colorIndex() == kSourceColours[source]) return source;
  return std::nullopt;
}

static constexpr double kMetre = 1000;

// A north of 60 degrees gives a turn of 30, which carries that direction to 90.
CoordinateFrame::CoordinateFrame(int source, double north) : source_(source), turn_(kUp - north) {}

std::optional<CoordinateFrame> CoordinateFrame::Find(int source, double north) {
  CoordinateFrame frame(source, north);
  if (source != kSiteCoordinates) return frame;
  const auto sites =
      StandingSymbols([](const AcDbEntity& entity) { return TDbAreaRedLine::cast(&entity) != nullptr; });
  if (sites.empty()) return std::nullopt;
  // Of several outlines the first counts. The frame owns a clone moved by toWorld, so the outline
  // in the drawing stays as it is.
  frame.site_.reset(static_cast<TDbAreaRedLine*>(sites[0].symbol->clone()));
  frame.site_->transformBy(sites[0].toWorld);
  return frame;
}

static TADSGePoint3d Turned(const TADSGePoint3d& point, double angle) {
  return AcGeMatrix3d::rotation(angle, AcGeVector3d::kZAxis) * AcGePoint3d(point);
}

TADSGePoint3d CoordinateFrame::ValueOf(const TADSGePoint3d& place, const PlanFrame& plan) const {
  TADSGePoint3d value = (source_ == kUserCoordinates ? plan.toUcs : plan.toWorld) * AcGePoint3d(place);
  if (source_ == kWorldCoordinates) value = Turned(value, turn_);
  if (site_) site_->CalcUcsPtByWcsPt(value);
  // A turn can leave a residue such as -1e-12; as 0 it shows no minus sign.
  const auto tidied = [](double number) { return std::fabs(number) < 1e-6 ? 0 : number; };
  const double metre = FromMillimetres(kMetre);
  return {tidied(value.x / metre), tidied(value.y / metre)};
}

bool CoordinateFrame::IsRight(const TDbSymbCoord& mark) const {
  const TADSGePoint3d place = mark.GetLocation(), value = mark.GetValue();
  const bool isInPlan = mark.ownerId() == mark.database()->ModelSpaceId();
  const TADSGePoint3d right = ValueOf(place, isInPlan ? PlanFrame::OfPlan() : PlanFrame(place));
  // Both tests are needed: at three decimals 1.2341 and 1.2344 read alike, while 1.23449999 and
  // 1.23450001 read apart although they differ by 2e-8.
  const auto areEqual = [](double a, double b) {
    return std::fabs(a - b) < 1e-6 || RoundedText(a, g_nCoordPrec) == RoundedText(b, g_nCoordPrec);
  };
  return areEqual(right.x, value.x) && areEqual(right.y, value.y);
}

TADSGePoint3d CoordinateFrame::PlaceOf(const TADSGePoint3d& value, const TADSGePoint3d& seenFrom) const {
  const PlanFrame plan(seenFrom);
  // Metres go first here because ValueOf divides by them last; the plan's inverse closes for the
  // same reason.
  TADSGePoint3d place = value * FromMillimetres(kMetre);
  if (source_ == kWorldCoordinates) place = Turned(place, -turn_);
  if (site_) site_->CalcWcsPtByUcsPt(place);
  return (source_ == kUserCoordinates ? plan.toUcs : plan.toWorld).inverse() * AcGePoint3d(place);
}
