// By which points a wall is dimensioned along its length: the axes that cross it or run along the walls
// beside it, else its ends, and the jambs of its openings.
#pragma once

#include "annotate/dimension/building/chain_record.h"

class TDbWall;
class TWallData;

// The line on which a wall's points are collected: its base line, a straight one lengthened past all walls
// and columns at its ends. It runs to the right, or upwards, however the wall was drawn.
ZYGeCurveSegment MeasuredLine(const TWallData& wall);
// The record stands on the wall's measured line. fromColumns: the chain begins at the inner faces of the
// columns that hold the wall's ends. Where nothing marks a straight wall no point is left.
void BuildWallSegmentDims(XThirdDimData& record, const TDbWall& wall, bool fromColumns);
// Without the openings that do not count in dimensions.
void AddJambs(XThirdDimData& record, const TDbWall& wall);
