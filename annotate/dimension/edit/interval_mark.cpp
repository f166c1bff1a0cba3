// Intervals of dimensions that commands work on.
#include "annotate/dimension/edit/interval_mark.h"

#include "platform/host/entities/lines.h"

int IntervalAt(const TDbDimension2& dimension, const TADSGePoint3d& point) {
  const std::unique_ptr<TSubText> text(dimension.GetSubTextAt(point));
  return text ? text->GetIndex() : dimension.HitTestOnDimSeg(point);
}

bool IsBetweenEnds(const TADSGePoint3d& point, const ZYGeCurveSegment& curve) {
  return curve.HitTest2d(point) == 5;
}

TemporaryEntity IntervalMark(const TDbDimension2& dimension, const ZYGeCurveSegment& interval) {
  auto line = std::make_unique<AcDbLine>(interval.StartPoint(), interval.EndPoint());
  line->setColorIndex(1, true);
  return {dimension.ownerId(), std::move(line)};
}
