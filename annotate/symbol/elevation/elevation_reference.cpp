// Heights measured from a mark of the drawing.
#include "annotate/symbol/elevation/elevation_reference.h"

#include <algorithm>

#include "annotate/frame/sheets.h"
#include "platform/kernel/services/adding.h"
#include "platform/kernel/services/scale.h"

TRBList HeightMarks() {
  return TRBList(RTDXF0, L"VEK_ELEVATION");
}

static double UpTo(const TADSGePoint3d& place) {
  return (PlanFrame(place).toUcs * AcGePoint3d(place)).y;
}

static constexpr double kMetre = 1000;

double ElevationReference::HeightAt(const TADSGePoint3d& place) const {
  return value + (UpTo(place) - (isMark ? UpTo(location) : 0)) / FromMillimetres(kMetre);
}

TADSGePoint3d ElevationReference::MovedTo(double height, const TADSGePoint3d& place) const {
  const AcGeMatrix3d toUcs = PlanFrame(place).toUcs;
  const AcGeVector3d up(0, (height - HeightAt(place)) * FromMillimetres(kMetre));
  return place + TADSGePoint3d(toUcs.inverse() * up);
}

bool ReadReference(AcDbObjectId id, ElevationReference& reference) {
  const ObjectGuard<TDbSymbElevation> mark(id, AcDb::kForRead);
  if (mark) reference = ElevationReference(*mark);
  return static_cast<bool>(mark);
}

std::vector<ElevationReference> FloorMarks() {
  std::vector<ElevationReference> marks;
  const wchar_t* const space = VekExport::IsPaperSpace() ? L"*Paper_Space" : L"*Model_Space";
  for (const AcDbObjectId id : VekExport::GetEntFromBlockByDxf(L"VEK_ELEVATION", space)) {
    const auto* const mark = TDbSymbElevation::cast(LiveObject(id));
    const bool isNumber = mark && mark->GetText(0).FindOneOf(L"0123456789") >= 0;  // not 屋面
    if (isNumber && mark->IsArchElev()) marks.emplace_back(*mark);
  }
  return marks;
}

ElevationReference NearestOf(const std::vector<ElevationReference>& marks, const TADSGePoint3d& place) {
  const auto nearest = std::min_element(marks.begin(), marks.end(), [&](const auto& a, const auto& b) {
    return place.Distance2d(a.location) < place.Distance2d(b.location);
  });
  return nearest == marks.end() ? ElevationReference() : *nearest;
}

bool PickReference(ElevationReference& reference) {
  TEntitySet mark;
  return mark.FilterSelect(L"\n点取参考标高<退出>: ", HeightMarks()) == RTNORM &&
         ReadReference(mark, reference);
}
