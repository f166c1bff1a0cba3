// By which points a wall is dimensioned along its length: the axes that cross it or run along the walls
// beside it, else its ends, and the jambs of its openings.
#pragma once

#include "annotate/dimension/building/chain_record.h"
#include "platform/kernel/entities/building/plan_parts.h"

class TDbWall;
class TWallData;

// The line on which a wall's points are collected: its base line, a straight one lengthened past all walls
// and columns at its ends. It runs to the right, or upwards, however the wall was drawn.
ZYGeCurveSegment MeasuredLine(const TWallData& wall);
// Where axes cross a wall's line. One along it, as exact as it was typed, meets it somewhere, too, and does
// not count.
std::vector<TADSGePoint3d> CrossingsOf(const ZYGeCurveSegment& line, const Curves& axes);
// The record stands on the wall's measured line. fromColumns: the chain begins at the inner faces of the
// columns that hold the wall's ends. Where nothing marks a straight wall no point is left.
void BuildWallSegmentDims(XThirdDimData& record, const TDbWall& wall, bool fromColumns);
// Without the openings that do not count in dimensions.
void AddJambs(XThirdDimData& record, const TDbWall& wall);
