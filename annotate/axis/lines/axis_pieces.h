// Axes that were drawn in several pieces, or twice. Points WCS.
#pragma once

#include <memory>
#include <vector>

#include "annotate/frame/angle_ranges.h"
#include "platform/host/drawing/entity.h"
#include "platform/kernel/geometry/curve_segment.h"
#include "platform/kernel/services/entity_sets.h"

// Adds an axis to the current space, on that layer.
AcDbObjectId AddAxis(std::unique_ptr<AcDbEntity> axis, const wchar_t* layer);
void SetEnds(AcDbEntity& axis, const ZYGeCurveSegment& curve);  // of a line or arc that lies on the curve
AngleRange RangeOf(const ZYGeCurveSegment& arc);

// From the outermost start to the outermost end of two lines on one, in the direction of the first.
ZYGeCurveSegment Hull(const ZYGeCurveSegment& line, const ZYGeCurveSegment& other);

// A line around a centre, running outwards. Of one right through the centre only a half counts: the longer
// one by far, else that towards `end`.
ZYGeCurveSegment RayTowards(const ZYGeCurveSegment& line, const TADSGePoint3d& centre,
                            const TADSGePoint3d& end);

// Axes that were drawn twice count as one within that, in drawing units: a millimetre of the building.
double SameAxisWithin();
// The pieces of an axis that are in the drawing.
TPickEntSet FindPieces(const ZYGeCurveSegment& axis);
// Whether one piece stands there from end to end.
bool IsDrawn(const ZYGeCurveSegment& axis);
// One curve for each axis, from its outermost end to the other: pieces on one line or circle are one axis.
std::vector<ZYGeCurveSegment> JoinPieces(const std::vector<ZYGeCurveSegment>& pieces);
// The same for the rays around an arc or a circle; `first` is one of them. Lines through the centre count
// where the arc lies; on a full circle where they turn from the first ray by less than half of it,
// counter-clockwise or the other way.
std::vector<ZYGeCurveSegment> JoinRays(const std::vector<ZYGeCurveSegment>& pieces,
                                       const ZYGeCurveSegment& around, const ZYGeCurveSegment& first,
                                       bool counterClockwise);
