// What the measuring line of the two-point dimension crosses, turned into curves and points. Objects come
// from the drawing, found by selection, and from taken-apart block references, found by walking their leaves;
// both are only looked at here. Points WCS.
#pragma once

#include <vector>

#include "annotate/dimension/crossed/block_leaves.h"
#include "annotate/dimension/crossed/two_point_jig.h"

class TDbWall;
using ObjectList = std::vector<const AcDbEntity*>;  // borrowed
using Walls = std::vector<const TDbWall*>;          // likewise

struct TwoPointOptions {
  bool wallCentres = false;  // walls at the middle of their thickness, else at both faces
  bool total = false;
  bool lines = true, walls = true, columns = true, openings = true;
};

struct CrossedObjects {
  ObjectList All() const;
  ObjectList live;    // of the drawing
  ObjectList leaves;  // of block references
};

void SortByDistance(TADSGePointList& points, const TADSGePoint3d& from);  // the nearest first

constexpr double kEqualDistance = 0.1;  // mm: of distances that differ by less none is the shorter one

// What a line (UCS) crosses, in order along it. A wall is crossed also where an opening interrupts it. RTNORM
// only when something was found.
int SelectCrossed(TPickEntSet& crossed, const TADSGePoint3d& start, const TADSGePoint3d& end,
                  const TRBList& filter);
ObjectList LiveObjects(const TPickEntSet& entities);
// Walls of which a part or an opening lies in a polygon (UCS).
ObjectList WallsIn(const TADSGePointList& area);
// In the drawing, or among the leaves that the wall belongs to.
Walls WallsMetBy(const TDbWall& wall, const BlockLeaves& leaves);
// A wall's base line, a line's or another curve's first segment; bounded.
ZYGeCurveSegment CurveOf(const AcDbEntity& object);
// From start to end, within 0.1.
bool AreCurvesParallel(const AcDbEntity& a, const AcDbEntity& b);
bool IsParallelTo(const AcDbEntity& curve, const AcGeVector3d& direction);
bool AreAllLines(const ObjectList& objects);

// Leaf walls of which a face is crossed between the points, and crossed leaf lines.
ObjectList CollectBlockEntitiesCrossingLine(const BlockLeaves& leaves, const TADSGePoint3d& p1,
                                            const TADSGePoint3d& p2);
// The object nearest to the point; null when there is none.
const AcDbEntity* FindNearestCurve(const ObjectList& objects, const TADSGePoint3d& p1);

// Walls lying along crossed axis lines, those whose ends come nearest to the measuring line. Lines only.
ObjectList FindWallsAlongLines(const ObjectList& lines, const TADSGePoint3d& p1);
ObjectList FindBlockWallsAlongLines(const BlockLeaves& leaves, const ObjectList& lines,
                                    const TADSGePoint3d& p1);

// The point lies beside both faces of a wall, and between them.
bool LiesBetween(const ZYGeCurveSegment& left, const ZYGeCurveSegment& right, double width,
                 const TADSGePoint3d& point);

// Where other walls meet it, a wall's face is cut short: a measuring line along those would miss it. This one
// reaches at least as far as the base line.
ZYGeCurveSegment ToBaseEnds(ZYGeCurveSegment face, const ZYGeCurveSegment& base);

// The curves to intersect with the measuring line.
std::vector<ZYGeCurveSegment> CollectCurvesForCrossing(const CrossedObjects& crossed,
                                                       const TwoPointOptions& options);
