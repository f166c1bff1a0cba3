// Intervals of dimensions that commands work on.
#include "annotate/dimension/edit/interval_mark.h"

#include <cmath>

#include "platform/host/entities/lines.h"

// A chord over more than half a circle lies on the other side of the centre: the one drawn nearest counts.
int IntervalOnLine(const TDbDimension2& dimension, const TADSGePoint3d& point) {
  if (!dimension.IsAngular() || !dimension.IsDimChord()) return dimension.HitTestOnDimSeg(point);
  int nearest = -1;
  double least = HUGE_VAL;
  for (int i = 0; i < dimension.GetSegmentNum(); i++) {
    const ZYGeCurveSegment chord(dimension.IntervalCurve(i).GetLine());
    const double distance = chord.closestPointTo(point).Distance2d(point);
    if (distance < least) least = distance, nearest = i;
  }
  return nearest;
}

int IntervalAt(const TDbDimension2& dimension, const TADSGePoint3d& point) {
  const std::unique_ptr<TSubText> text(dimension.GetSubTextAt(point));
  return text ? text->GetIndex() : IntervalOnLine(dimension, point);
}

bool IsBetweenEnds(const TADSGePoint3d& point, const ZYGeCurveSegment& curve) {
  return curve.HitTest2d(point) == 5;
}

TemporaryEntity IntervalMark(const TDbDimension2& dimension, const ZYGeCurveSegment& interval) {
  auto line = std::make_unique<AcDbLine>(interval.StartPoint(), interval.EndPoint());
  line->setColorIndex(1, true);
  return {dimension.ownerId(), std::move(line)};
}
