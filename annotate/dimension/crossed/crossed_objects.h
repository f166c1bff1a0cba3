// What the measuring line of the two-point dimension crosses, turned into curves and points. Objects belong
// to the drawing or come out of references; they are only looked at here. Points WCS.
#pragma once

#include <vector>

#include "platform/kernel/entities/building/plan_parts.h"
#include "platform/kernel/geometry/point_list.h"
#include "platform/kernel/services/entity_sets.h"

struct TwoPointOptions {
  bool wallCentres = false;  // walls at the middle of their thickness, else at both faces
  bool total = false;
  bool lines = true, walls = true, columns = true, openings = true;
};

void SortByDistance(TADSGePointList& points, const TADSGePoint3d& from);  // the nearest first

constexpr double kEqualDistance = 0.1;  // mm: of distances that differ by less none is the shorter one

// The parts that stand along a line; those of references, too, where they take part.
PlanParts PartsAlong(const TADSGePoint3d& start, const TADSGePoint3d& end);
// What a line crosses and passes the filter: of the drawing in order along it, then out of references. A wall
// is crossed also where an opening interrupts it, and where the line runs within a wall that it joins.
ObjectList Crossed(const PlanParts& parts, const TADSGePoint3d& start, const TADSGePoint3d& end,
                   const TRBList& filter);
// A wall's base line, a line's or another curve's first segment; bounded.
ZYGeCurveSegment CurveOf(const AcDbEntity& object);
// From start to end, within 0.1.
bool AreCurvesParallel(const AcDbEntity& a, const AcDbEntity& b);
bool IsParallelTo(const AcDbEntity& curve, const AcGeVector3d& direction);
bool AreAllLines(const ObjectList& objects);

// The object nearest to the point; null when there is none.
const AcDbEntity* FindNearestCurve(const ObjectList& objects, const TADSGePoint3d& p1);

// Walls lying along crossed axis lines, those whose ends come nearest to the measuring line. Lines only.
ObjectList FindWallsAlongLines(const PlanParts& parts, const ObjectList& lines, const TADSGePoint3d& p1);

// Where other walls meet it, a wall's face is cut short: a measuring line along those would miss it. This one
// reaches at least as far as the base line.
ZYGeCurveSegment ToBaseEnds(ZYGeCurveSegment face, const ZYGeCurveSegment& base);

// The curves to intersect with the measuring line.
Curves CollectCurvesForCrossing(const PlanParts& parts, const ObjectList& crossed,
                                const TwoPointOptions& options);
