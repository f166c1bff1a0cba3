// The line or arc that a user means by his pick, wherever it stands.
#pragma once

#include "platform/kernel/geometry/curve_segment.h"

class AcDbEntity;

enum PickedCurveKinds { kPickedLine = 1, kPickedArc = 2, kPickedCircle = 4 };

// The picked entity itself when it is of these kinds; else the first of its pieces, down through all blocks,
// on which the point (WCS) lies. Invalid: there is none. A circle gives one half.
ZYGeCurveSegment CurveAtPick(const AcDbEntity& entity, const TADSGePoint3d& point, int kinds);
ZYGeCurveSegment CurveAtPick(const TEntitySet& picked, const TADSGePoint3d& point, int kinds);
