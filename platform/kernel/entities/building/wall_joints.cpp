// Joints of walls.
#include "platform/kernel/entities/building/wall_joints.h"

#include <cmath>

#include "platform/kernel/services/options.h"

using VekGeLib::DistanceTolerance;

namespace {

// Works out in plan where the faces of a wall end at a joint and which stretches of a face another
// wall covers. JoinWallEnd turns the walls that touch one end into rays, takes the nearest ray on
// each side by angle and lets Meet find the corner of the two faces. FindBranches handles the
// points in between, where walls end on the base line or cross it. WallsMeet is the plain
// yes-or-no test. All distances are 2D and compared with DistanceTolerance, and nothing is kept
// from one call to the next.
constexpr double kFlat = 0.01;       // radians: walls that run on nearly straight are not mitred
// Two walls 200 thick may have their corner up to 5 * (200 + 200) = 2000 from the joint; beyond
// that the face stays square.
constexpr double kLongestMitre = 5;  // times both thicknesses

// fmod keeps the sign of the angle, so a negative one gets a full turn added: -90 degrees becomes
// 270.
double Turn(double angle) {
  const double turned = std::fmod(angle, 2 * M_PI);
  return turned < 0 ? turned + 2 * M_PI : turned;
}

// A wall as it leaves the joint: its left and right seen from there.
struct Ray {
  // Points into the caller's vector, so rays must not outlive it; null for the wall being joined.
  const JointWall* wall;
  double angle;
  bool outwards;  // it leaves the joint in its own running direction
  // For a wall that runs towards the joint left and right are swapped: side 0 is its face 1.
  int Face(int side) const { return outwards ? side : 1 - side; }
};

bool HoldsInside(const ZYGeCurveSegment& base, const TADSGePoint3d& p) {
  return base.closestPointTo(p).Distance2d(p) <= DistanceTolerance &&
         p.Distance2d(base.StartPoint()) > DistanceTolerance &&
         p.Distance2d(base.EndPoint()) > DistanceTolerance;
}

std::vector<Ray> RaysAt(const TADSGePoint3d& joint, const std::vector<JointWall>& others) {
  std::vector<Ray> rays;
  for (const JointWall& other : others) {
    const ZYGeCurveSegment& base = other.shape.base;
    if (base.StartPoint().Distance2d(joint) <= DistanceTolerance)
      rays.push_back({&other, base.IDirection(0), true});
    if (base.EndPoint().Distance2d(joint) <= DistanceTolerance)
      rays.push_back({&other, base.IDirection(1), false});
    // The ends were taken above and HoldsInside refuses them, so no end is counted twice. A wall
    // that passes through the joint gives two opposite rays.
    if (!HoldsInside(base, joint)) continue;
    const double direction = base.Direction(joint);
    rays.push_back({&other, direction, true});
    rays.push_back({&other, direction + M_PI, false});
  }
  return rays;
}

}  // namespace

bool Meet(ZYGeCurveSegment a, ZYGeCurveSegment b, const TADSGePoint3d& near, TADSGePoint3d& at) {
  a.SetLineFlag(0);
  b.SetLineFlag(0);
  TADSGePoint3d first, second;
  const int count = a.Intersection(b, first, second);
  if (count == 0) return false;
  // With one crossing second holds nothing to compare. With two, at distances 30 and 12 from near,
  // the one at 12 is taken.
  at = count == 2 && near.Distance2d(second) < near.Distance2d(first) ? second : first;
  return true;
}

ZYGeCurveSegment WallShape::Face(int face) const {
  ZYGeCurveSegment curve = base.Offset(face, width[face]);
  curve.SetLineFlag(1);
  return curve;
}

// Two straight ones lie beside each other: most of a plan does.
static bool AreApart(const ZYGeCurveSegment& a, const ZYGeCurveSegment& b) {
  const auto beyond = [&](double a1, double a2, double b1, double b2) {
    return std::min(a1, a2) > std::max(b1, b2) + DistanceTolerance ||
           std::min(b1, b2) > std::max(a1, a2) + DistanceTolerance;
  };
  // Only straight ones: an arc can bulge out of the box of its end points.
  return a.IsLine() && b.IsLine() &&
         (beyond(a.StartPoint().x, a.EndPoint().x, b.StartPoint().x, b.EndPoint().x) ||
          beyond(a.StartPoint().y, a.EndPoint().y, b.StartPoint().y, b.EndPoint().y));
}

bool WallsMeet(ZYGeCurveSegment a, ZYGeCurveSegment b) {
  if (AreApart(a, b)) return false;
  const auto holds = [](const ZYGeCurveSegment& base, const TADSGePoint3d& end) {
    return base.closestPointTo(end).Distance2d(end) <= DistanceTolerance;
  };
  // Ends are tested with the tolerance first, so a wall that stops a hair short of the other still
  // meets it, which the bare crossing below could miss.
  if (holds(a, b.StartPoint()) || holds(a, b.EndPoint()) || holds(b, a.StartPoint()) ||
      holds(b, a.EndPoint()))
    return true;
  a.SetLineFlag(1);
  b.SetLineFlag(1);
  TADSGePoint3d first, second;
  return a.Intersection(b, first, second) > 0;
}

WallEnd JoinWallEnd(const WallShape& wall, int end, const std::vector<JointWall>& others) {
  WallEnd result;
  const TADSGePoint3d joint = end ? wall.base.EndPoint() : wall.base.StartPoint();
  const Ray own{nullptr, wall.base.IDirection(end), end == 0};
  std::vector<Ray> rays = RaysAt(joint, others);
  // Drops what lies along this wall itself, such as its own entry in the list. Comparing cosines
  // spares the wrap at a full turn: 0.001 and 2 pi - 0.001 count as close.
  std::erase_if(rays, [&](const Ray& ray) { return std::cos(ray.angle - own.angle) > std::cos(kFlat); });
  if (rays.empty()) {
    // A free end gets one cap over the whole thickness: 120 left and 80 right give -80 to 120.
    result.caps.push_back({-wall.width[1], wall.width[0]});
    return result;
  }
  for (int side = 0; side < 2; side++) {
    // The left face meets the right one of the next wall counter-clockwise, and the other way round.
    const auto sweep = [&](const Ray& ray) {
      // With this wall at 0 degrees and others at 90 and 200, the left sweeps are 90 and 200 and
      // the right ones 270 and 160: left joins the first, right the second.
      return Turn(side == 0 ? ray.angle - own.angle : own.angle - ray.angle);
    };
    const Ray* next = &rays[0];
    for (const Ray& ray : rays)
      if (sweep(ray) < sweep(*next)) next = &ray;
    const int face = own.Face(side), otherFace = next->Face(1 - side);
    const WallShape& other = next->wall->shape;
    result.joined[face] = next->wall->id;
    // Faces that run on nearly parallel cross far away or not at all, so no corner is sought and
    // reach stays 0. Left widths of 150 here and 100 there leave a cap from 100 to 150.
    if (std::abs(sweep(*next) - M_PI) < kFlat) {
      // It runs on: what it is thinner by is closed.
      const double mine = wall.width[face], its = other.width[otherFace], sign = face == 0 ? 1 : -1;
      if (mine > its + DistanceTolerance) result.caps.push_back({sign * its, sign * mine});
      continue;
    }
    TADSGePoint3d corner;
    const ZYGeCurveSegment curve = wall.Face(face);
    if (!Meet(curve, other.Face(otherFace), joint, corner)) continue;
    if (corner.Distance2d(joint) > kLongestMitre * (wall.Thickness() + other.Thickness())) continue;
    // Two walls 200 thick, centred on their base lines, leave the joint at 0 and 90 degrees: for
    // the first the left face stops 100 short (-100) and the right one runs 100 on (+100).
    result.reach[face] = -curve.PathDistance(corner, end == 0);
  }
  return result;
}

std::vector<FaceBranch> FindBranches(const WallShape& wall, const std::vector<JointWall>& others) {
  std::vector<FaceBranch> branches;
  const auto add = [&](const JointWall& other, int face, const TADSGePoint3d& at) {
    FaceBranch branch{other.id, face, {}, {}};
    const ZYGeCurveSegment curve = wall.Face(face);
    if (Meet(curve, other.shape.Face(0), at, branch.from) && Meet(curve, other.shape.Face(1), at, branch.to))
      branches.push_back(branch);
  };
  for (const JointWall& other : others) {
    const ZYGeCurveSegment& base = other.shape.base;
    bool ends = false;
    for (int end = 0; end < 2; end++) {
      const TADSGePoint3d at = end ? base.EndPoint() : base.StartPoint();
      const double direction = base.IDirection(end);
      if (wall.base.closestPointTo(at).Distance2d(at) > DistanceTolerance) continue;
      // Set even where the touch is at an end of this wall: that is a corner for JoinWallEnd, and
      // the crossing test below must not take it up again.
      ends = true;
      const double lean = std::sin(direction - wall.base.Direction(at));
      // The sign of the sine tells the side: a wall leaving at 90 degrees from one that runs at 0
      // gives 1, so it covers the left face. Nearly parallel ones cover none.
      if (HoldsInside(wall.base, at) && std::abs(lean) > kFlat) add(other, lean > 0 ? 0 : 1, at);
    }
    TADSGePoint3d first, second;
    ZYGeCurveSegment body = wall.base, crossing = base;
    body.SetLineFlag(1);
    crossing.SetLineFlag(1);
    const int count = ends ? 0 : body.Intersection(crossing, first, second);
    for (int i = 0; i < count; i++) {
      const TADSGePoint3d& at = i ? second : first;
      if (!HoldsInside(wall.base, at) || !HoldsInside(base, at)) continue;
      for (int face = 0; face < 2; face++) add(other, face, at);
    }
  }
  return branches;
}
