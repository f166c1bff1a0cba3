// Points added to and taken from stored dimensions.
#include "annotate/dimension/create/point_editing.h"

#include "annotate/frame/coordinates.h"
#include "annotate/frame/system_variables.h"
#include "platform/kernel/services/options.h"

void AdjustTexts(TDbDimension2& dimension) {
  if (g_nDimAdjust) dimension.AdjustDim(g_nDimAdjust != 2, 1, 1);
}

template <class Change>
static void EditDim(AcDbObjectId id, Change change) {
  const ObjectGuard<TDbDimension2> dimension(id, AcDb::kForWrite);
  if (!dimension) return;
  change(*dimension);
  AdjustTexts(*dimension);
}

void AddPointToDim(const PointStack&, AcDbObjectId dimension, TADSGePoint3d point) {
  EditDim(dimension, [&](TDbDimension2& edited) { edited.AddSegment(UcsToWcs(point)); });
}

void RemovePointFromDim(const PointStack&, AcDbObjectId dimension, TADSGePoint3d point) {
  EditDim(dimension, [&](TDbDimension2& edited) { edited.FindAndRemoveSegment(UcsToWcs(point)); });
}

void UndoLastDimPoint(PointStack& points, AcDbObjectId dimension) {
  if (!points.IsEmpty()) RemovePointFromDim(points, dimension, points.Top());
  points.Pop();
}

int MergeOsmode(int wanted) {
  constexpr int switchedOff = 0x4000;
  return (GetSysVarInt(L"OSMODE", 0) & ~switchedOff) | wanted;
}

TADSGePoint3d CrossProduct(const TADSGePoint3d& a, const TADSGePoint3d& b) {
  return AcGeVector3d(a).crossProduct(b);
}
