// What all stairs have in common, and the single flight. Drawing: stair_drawing.cpp.
#include "platform/kernel/entities/building/stair.h"

#include "platform/kernel/entities/base/file_geometry.h"
#include "platform/kernel/entities/building/slab.h"

// Stores a stair as an insertion point, a rotation and a set of sizes, and derives its geometry on
// demand. ExplodeTo and the corner getters ask the virtual Plan for the layout in the stair frame
// and bring it into the drawing with ToWorld, so no derived outline is kept that could go stale.
// ExplodeTo turns each flight into a TDbLineStair, whose own plan is one flight climbing from its
// origin.
VEK_ABSTRACT_CLASS_BODY(TDbStair, TDbEntity)
VEK_CLASS_BODY(TDbLineStair, TDbStair, L"VEK_LINESTAIR")

constexpr int kMostSteps = 1000;  // of a flight: more stand in damaged files only

void TDbStair::FileFields(AcDbDwgFiler& filer) {
  TDbEntity::FileFields(filer);
  FilePoint(filer, "location", location_);
  filer.Angle("rotation", 50, rotation_);
  filer.Field("flightWidth", 40, sizes_.flightWidth);
  filer.Field("stepWidth", 40, sizes_.stepWidth);
  filer.Field("well", 40, sizes_.well);
  filer.Field("landingDepth", 40, sizes_.landingDepth);
  filer.ListField("flights", 90, sizes_.steps, [&](int& steps) { filer.Field("steps", 70, steps); });
  // Steps() falls back to the last entry of the list, so the list must never be empty after
  // loading.
  if (sizes_.steps.empty()) sizes_.steps = StairSizes().steps;  // a damaged file
  for (int& steps : sizes_.steps) steps = std::min(steps, kMostSteps);
  filer.Field("startSide", 70, sizes_.startSide);
  filer.Field("floor", 70, sizes_.floor);
  filer.Field("cutStep", 40, sizes_.cutStep);
}

// The right factor acts first: a point is turned about the stair's origin and then moved to the
// insertion point. Swapped, the location itself would be turned.
AcGeMatrix3d TDbStair::ToWorld() const {
  return AcGeMatrix3d::translation(AcGePoint3d(location_).asVector()) *
         AcGeMatrix3d::rotation(rotation_, AcGeVector3d::kZAxis);
}

StairParts TDbStair::ExplodeTo() const {
  const StairPlan plan = Plan();
  const AcGeMatrix3d toWorld = ToWorld();
  StairParts parts;
  for (const StairFlight& flight : plan.flights) {
    TDbLineStair& part = *parts.flights.emplace_back(std::make_unique<TDbLineStair>());
    part.CopyPropertiesFrom(this);
    part.SetLocation(ToWorld(flight.lowLeft));
    // A single flight climbs at a quarter turn in its own frame, so that much is taken off. A
    // flight that climbs at -90 degrees in an unturned stair gets a rotation of -180 degrees.
    part.SetRotation(rotation_ + flight.climb - M_PI / 2);
    StairSizes sizes = sizes_;
    sizes.steps = {flight.steps};
    part.SetSizes(sizes);
    part.SetPartnerBelow(flight.partnerBelow);
  }
  for (ZYGePoly2D outline : plan.landings) {
    outline.TransformBy(toWorld);
    parts.landings.push_back(outline);
  }
  for (ZYGePoly2D path : plan.rails) {
    path.TransformBy(toWorld);
    TDbHandRail rail;
    rail.SetPath(path, Millimetres(kRailWidth));
    rail.GetPolyTrace(parts.rails.emplace_back());
  }
  return parts;
}

TADSGePoint3d TDbStair::GetUpLeft2d() const {
  const StairPlan plan = Plan();
  return plan.landings.empty() ? location_ : ToWorld(plan.landings.front()[1]);
}
TADSGePoint3d TDbStair::GetUpRight2d() const {
  const StairPlan plan = Plan();
  return plan.landings.empty() ? location_ : ToWorld(plan.landings.back()[2]);
}

// Both factors are 0 or 1. Nine steps of 280 make a flight 8 * 280 = 2240 long, because the last
// step line is also the upper end.
TADSGePoint3d TDbLineStair::Corner(int right, int up) const {
  return ToWorld({right * sizes_.flightWidth, up * FlightLength(Steps(0))});
}

ZYGePoly2D TDbLineStair::GetOutline2d() const {
  ZYGePoly2D outline(1);
  for (const TADSGePoint3d& corner : {GetLowLeft2d(), GetLowRight2d(), GetUpRight2d(), GetUpLeft2d()})
    outline.AppendNode(corner);
  return outline;
}

ZYGeCurveSegment TDbLineStair::GetSideCurve2d(int side) const {
  const TADSGePoint3d low = side == 0 ? GetLowLeft2d() : GetLowRight2d();
  const TADSGePoint3d up = side == 0 ? GetUpLeft2d() : GetUpRight2d();
  // The caller relies on the direction, so the ends are swapped and not just the side chosen.
  return partnerBelow_ ? ZYGeCurveSegment(up, low, 0, 1) : ZYGeCurveSegment(low, up, 0, 1);
}

StairPlan TDbLineStair::Plan() const {
  StairPlan plan;
  plan.flights = {{{0, 0}, M_PI / 2, Steps(0)}};
  plan.ways = {{0}};
  return plan;
}

void TDbLineStair::FileFields(AcDbDwgFiler& filer) {
  TDbStair::FileFields(filer);
  filer.Field("partnerBelow", 70, partnerBelow_);
}
