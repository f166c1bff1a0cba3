// How walls meet: where their faces end at corners and T junctions, and which parts of a face lie inside
// another wall. Plain geometry: WCS, drawing units. Faces: 0 left, 1 right of the base line.
#pragma once

#include <vector>

#include "platform/host/drawing/object.h"
#include "platform/kernel/geometry/curve_segment.h"

struct WallShape {
  ZYGeCurveSegment base;
  double width[2] = {0, 0};               // from the base line to either face
  ZYGeCurveSegment Face(int face) const;  // square to the base line at both ends
  double Thickness() const { return width[0] + width[1]; }
};

struct JointWall {
  AcDbObjectId id;
  WallShape shape;
};

// One end of a wall.
struct WallEnd {
  // How far each face runs on beyond the square end (+) or stops before it (-).
  double reach[2] = {0, 0};
  AcDbObjectId joined[2];  // the wall whose face continues that face; null: free
  // Lines that close the wall square to its end, from and to across the base line, + left.
  struct Cap {
    double from = 0, to = 0;
    friend bool operator==(const Cap&, const Cap&) = default;
  };
  std::vector<Cap> caps;
  friend bool operator==(const WallEnd&, const WallEnd&) = default;
};
// The crossing of two endless curves that lies nearest to a point; false: there is none.
bool Meet(ZYGeCurveSegment a, ZYGeCurveSegment b, const TADSGePoint3d& near, TADSGePoint3d& at);
// The base lines cross, or an end of one lies on the other.
bool WallsMeet(ZYGeCurveSegment a, ZYGeCurveSegment b);
// end: 0 start, 1 end. Of the others only those that touch that end count.
WallEnd JoinWallEnd(const WallShape& wall, int end, const std::vector<JointWall>& others);

// A part of a face that lies inside a wall that ends there or crosses it.
struct FaceBranch {
  AcDbObjectId wall;
  int face = 0;
  TADSGePoint3d from, to;
};
std::vector<FaceBranch> FindBranches(const WallShape& wall, const std::vector<JointWall>& others);
