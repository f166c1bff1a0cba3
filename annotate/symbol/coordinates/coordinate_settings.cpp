// Coordinates in the world turned to the north, in the UCS, or on the site.
#include "annotate/symbol/coordinates/coordinate_settings.h"

#include <cmath>
#include <numbers>

#include "annotate/frame/coordinates.h"
#include "platform/kernel/entities/symbol/north_arrow.h"
#include "platform/kernel/services/adding.h"
#include "platform/kernel/services/entity_sets.h"
#include "platform/kernel/services/scale.h"
#include "platform/kernel/services/styles.h"

CoordinateSettings g_coordinates;

static constexpr double kUp = std::numbers::pi / 2;

CoordinateSettings::CoordinateSettings()
    : textStyle(GetTextStyleName(kTextNote)), textHeight(GetTextHeightByTs(kTextNote)) {}

double ModelNorth() {
  const AcDbObjectIdArray arrows = VekExport::GetEntFromBlockByDxf(L"VEK_NORTHTHUMB", L"*Model_Space");
  if (arrows.isEmpty()) return kUp;
  const ObjectGuard<TDbSymbNorthThumb> arrow(arrows[0], AcDb::kForRead);
  return arrow ? arrow->GetRotation() : kUp;
}

CoordinateFrame::CoordinateFrame(double north) : source_(g_coordinates.source), turn_(kUp - north) {
  if (source_ != kSiteCoordinates) return;
  TPickEntSet sites;
  if (sites.Get(L"X", nullptr, nullptr, TRBList(RTDXF0, L"VEK_AREAREDLINE")) != RTNORM) {
    acutPrintf(L"\n未找到场地红线实体。");
    return;
  }
  if (const ObjectGuard<TDbAreaRedLine> site(sites[0].Id(), AcDb::kForRead); site)
    site_.reset(static_cast<TDbAreaRedLine*>(site->clone()));
}

static TADSGePoint3d Turned(const TADSGePoint3d& point, double angle) {
  return AcGeMatrix3d::rotation(angle, AcGeVector3d::kZAxis) * AcGePoint3d(point);
}

static constexpr double kMetre = 1000;

TADSGePoint3d CoordinateFrame::ValueOf(const TADSGePoint3d& place) const {
  TADSGePoint3d value = place;
  if (source_ == kWorldCoordinates) value = Turned(place, turn_);
  if (source_ == kUserCoordinates) value = WcsToUcs(place);
  if (site_) site_->CalcUcsPtByWcsPt(value);
  const auto tidied = [](double number) { return std::fabs(number) < 1e-6 ? 0 : number; };
  const double metre = FromMillimetres(kMetre);
  return {tidied(value.x / metre), tidied(value.y / metre)};
}

TADSGePoint3d CoordinateFrame::PlaceOf(const TADSGePoint3d& value) const {
  TADSGePoint3d place = value * FromMillimetres(kMetre);
  if (source_ == kWorldCoordinates) return Turned(place, -turn_);
  if (source_ == kUserCoordinates) return UcsToWcs(place);
  if (site_) site_->CalcWcsPtByUcsPt(place);
  return place;
}
