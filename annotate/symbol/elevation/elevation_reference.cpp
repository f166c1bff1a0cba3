// Heights measured from a mark of the drawing.
#include "annotate/symbol/elevation/elevation_reference.h"

#include "platform/kernel/services/adding.h"
#include "platform/kernel/services/scale.h"

TRBList HeightMarks() {
  return TRBList(RTDXF0, L"VEK_ELEVATION");
}

double ElevationReference::HeightAt(double above) const {
  constexpr double kMetre = 1000;
  return value + above / FromMillimetres(kMetre);
}

bool ReadReference(AcDbObjectId id, ElevationReference& reference) {
  const ObjectGuard<TDbSymbElevation> mark(id, AcDb::kForRead);
  if (mark) reference = ElevationReference(*mark);
  return static_cast<bool>(mark);
}

ElevationReference LastElevation() {
  ElevationReference reference;
  const AcDbObjectIdArray marks = VekExport::GetEntFromBlockByDxf(L"VEK_ELEVATION", L"*Model_Space");
  if (!marks.isEmpty()) ReadReference(marks.last(), reference);
  return reference;
}

bool PickReference(ElevationReference& reference) {
  TEntitySet mark;
  return mark.FilterSelect(L"\n点取参考标高<退出>: ", HeightMarks()) == RTNORM &&
         ReadReference(mark, reference);
}
