// The building parts that a line across a structural plan meets, and the points by which a chain measures
// them. Points WCS.
#pragma once

#include <optional>
#include <vector>

#include "platform/kernel/geometry/polygon.h"

enum PartKind {
  kNoPart,
  kLinePart,
  kWallPart,
  kColumnPart,
  kBeamPart,
  kFootingPart,
  kSlabHolePart,
  kFloorSlabPart,
  kPolylinePart
};

// Fields are int, as the controls of a dialog exchange them.
struct PartOptions {
  int wallFaces = 0;  // both faces, else the middle of the thickness
  int beamEdges = 0;  // both edges, else the axis
  int total = 1;      // an overall dimension beside the chain
  int counts[kPolylinePart + 1] = {0, 1, 1, 1, 1, 1, 1, 1, 1};  // by kind
};

PartKind KindOf(const AcDbEntity& entity);
// Columns, single footings, holes and slabs: they have no direction, and their outline is measured.
bool IsCompact(PartKind kind, const AcDbEntity& entity);
int GetOutlineOf(const AcDbEntity& compact, ZYGePoly2D& outline);
// Of any other part. None: it bends.
std::optional<ZYGeLine> AxisOf(const AcDbEntity& part);
// One or two points, three of a column whose middle counts. direction: of the chain, radians.
std::vector<TADSGePoint3d> PointsAlong(const AcDbEntity& part, const PartOptions& options, double direction);
