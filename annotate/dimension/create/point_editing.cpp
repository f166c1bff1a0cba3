// Changes that the dimension commands make to dimensions.
#include "annotate/dimension/create/point_editing.h"

#include "annotate/frame/coordinates.h"
#include "annotate/frame/entities.h"
#include "platform/kernel/services/options.h"

// Edits go through EditDim, which opens the dimension for writing, applies the change and adjusts
// the texts only if the change succeeded. Points arrive in the UCS and are turned to world
// coordinates just before use. New dimensions enter the drawing as copies, so the caller keeps its
// own.
std::unique_ptr<TDbDimension2> CloneDim(const TDbDimension2& dimension) {
  return std::unique_ptr<TDbDimension2>(TDbDimension2::cast(dimension.clone()));
}

void AdjustTexts(TDbDimension2& dimension) {
  if (g_nDimAdjust) dimension.AdjustDim(g_nDimAdjust != 2, 1, 1);
}

void AdjustTexts(const std::vector<AcDbObjectId>& dimensions) {
  for (const auto id : dimensions)
    if (const ObjectGuard<TDbDimension2> dimension(id, AcDb::kForWrite); dimension) AdjustTexts(*dimension);
}

AcDbObjectId AddDimCopy(const TDbDimension2& dimension) {
  auto copy = CloneDim(dimension);
  copy->SetLayoutRotation(UcsAngleToWcs(0));
  AdjustTexts(*copy);
  const auto id = AddToSpaceOnDefaultLayer(1, copy.get());
  // Once added, the copy belongs to the drawing; if it was refused, the pointer still owns and
  // deletes it.
  if (!id.isNull()) copy.release();
  return id;
}

template <class Change>
static bool EditDim(AcDbObjectId id, Change change) {
  const ObjectGuard<TDbDimension2> dimension(id, AcDb::kForWrite);
  if (!dimension || !change(*dimension)) return false;
  AdjustTexts(*dimension);
  return true;
}

bool AddPointToDim(const PointStack&, AcDbObjectId dimension, TADSGePoint3d point) {
  return EditDim(dimension, [&](TDbDimension2& edited) { return edited.AddSegment(UcsToWcs(point)); });
}

void RemovePointFromDim(const PointStack&, AcDbObjectId dimension, TADSGePoint3d point) {
  EditDim(dimension, [&](TDbDimension2& edited) { return edited.FindAndRemoveSegment(UcsToWcs(point)); });
}

void UndoLastDimPoint(PointStack& points, AcDbObjectId dimension) {
  // The point must be read before Pop discards it. It leaves the stack even if the dimension
  // cannot be opened.
  if (!points.IsEmpty()) RemovePointFromDim(points, dimension, points.Top());
  points.Pop();
}
