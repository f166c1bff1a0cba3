// Axes that go into label sets or out of them, with their numbers and their points in the rows of dimensions.
// The grid then stands as if it had been numbered so from the start.
#pragma once

#include "annotate/axis/labels/dimension_rows.h"
#include "annotate/axis/labels/grid_parts.h"

// An axis as TDbAxisLabelSet::AddAxis takes it: for a set of rays with the way from the centre in front.
ZYGeCurveSegment AxisToAdd(const TDbAxisLabelSet& set, ZYGeCurveSegment axis);
// The line of a new axis through a point. It runs like the axis `like` of the set: parallel, concentric, or
// on a ray of the same centre.
ZYGeCurveSegment AxisThrough(const TDbAxisLabelSet& set, const ZYGeCurveSegment& like,
                             const TADSGePoint3d& point);

// A new axis in a set that is open for reading, and its points in the rows on the sides where it gets a
// number. In a straight grid these are the rows of the front up to which it is drawn. In line with an axis of
// the set it is a piece of that, whose number then shows there, too; unless it has another one. flags, number
// and renumber as for TDbAxisLabelSet::AddLabel. True: circles had to make room for each other.
bool AddAxisThrough(TDbAxisLabelSet& set, const ZYGeCurveSegment& like, const TADSGePoint3d& point, int flags,
                    const wchar_t* number, Renumbering renumber);
// The same for an axis that was drawn.
bool AddDrawnAxis(TDbAxisLabelSet& set, const ZYGeCurveSegment& drawn, int flags, Renumbering renumber);

// Axes leave a set that is open for writing; one without axes is erased. renumber: sub numbers that now lead
// count down to the first main number.
void RemoveAxes(TDbAxisLabelSet& set, const std::set<int>& indices, Renumbering renumber);
void RemoveRecordedLabels(const TAllAxis& removed, Renumbering renumber);
