// Kinds of stairs: where their flights, landings and rails lie. Drawing: stair_drawing.cpp.
#include "platform/kernel/entities/building/stair.h"

#include <algorithm>
#include <cmath>

#include "platform/kernel/entities/base/file_geometry.h"
#include "platform/kernel/entities/building/slab.h"

VEK_ABSTRACT_CLASS_BODY(TDbStair, TDbEntity)
VEK_CLASS_BODY(TDbLineStair, TDbStair, L"VEK_LINESTAIR")
VEK_CLASS_BODY(TDbRectStair, TDbStair, L"VEK_RECTSTAIR")

namespace {

constexpr double kRailOverFlight = 50;  // mm of the building

ZYGePoly2D Box(double left, double bottom, double right, double top) {
  ZYGePoly2D box(1);
  for (const TADSGePoint3d& p : {TADSGePoint3d(left, bottom), TADSGePoint3d(left, top),
                                 TADSGePoint3d(right, top), TADSGePoint3d(right, bottom)})
    box.AppendNode(p);
  return box;
}

}  // namespace

void TDbStair::FileFields(AcDbDwgFiler& filer) {
  TDbEntity::FileFields(filer);
  FilePoint(filer, "location", location_);
  filer.Angle("rotation", 50, rotation_);
  filer.Field("flightWidth", 40, sizes_.flightWidth);
  filer.Field("stepWidth", 40, sizes_.stepWidth);
  filer.Field("well", 40, sizes_.well);
  filer.Field("landingDepth", 40, sizes_.landingDepth);
  filer.ListField("flights", 90, sizes_.steps, [&](int& steps) { filer.Field("steps", 70, steps); });
  if (sizes_.steps.empty()) sizes_.steps = StairSizes().steps;  // a damaged file
  filer.Field("startSide", 70, sizes_.startSide);
  filer.Field("floor", 70, sizes_.floor);
  filer.Field("cutStep", 40, sizes_.cutStep);
}

AcGeMatrix3d TDbStair::ToWorld() const {
  return AcGeMatrix3d::translation(AcGePoint3d(location_).asVector()) *
         AcGeMatrix3d::rotation(rotation_, AcGeVector3d::kZAxis);
}

void TDbStair::FillFlight(const StairFlight& flight, TDbLineStair* stair) const {
  if (!stair) return;
  stair->CopyPropertiesFrom(this);
  stair->SetLocation(ToWorld(flight.lowLeft));
  stair->SetRotation(rotation_ + flight.climb - M_PI / 2);
  StairSizes sizes = sizes_;
  sizes.steps = {flight.steps};
  stair->SetSizes(sizes);
}

void TDbStair::FillSlab(const ZYGePoly2D& outline, TDbSlab* slab) const {
  if (!slab) return;
  ZYGePoly2D placed = outline;
  placed.TransformBy(ToWorld());
  slab->SetOutline(placed);
}

void TDbStair::FillRail(const ZYGePoly2D& outline, TDbHandRail* rail) const {
  if (!rail) return;
  ZYGePoly2D placed = outline;
  placed.TransformBy(ToWorld());
  rail->SetPath(placed, FromMillimetres(kRailWidth));
}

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
  return partnerBelow_ ? ZYGeCurveSegment(up, low, 0, 1) : ZYGeCurveSegment(low, up, 0, 1);
}

StairPlan TDbLineStair::Plan() const {
  StairPlan plan;
  plan.flights = {{{0, 0}, M_PI / 2, Steps(0)}};
  return plan;
}

void TDbLineStair::FileFields(AcDbDwgFiler& filer) {
  TDbStair::FileFields(filer);
  filer.Field("partnerBelow", 70, partnerBelow_);
}

StairPlan TDbRectStair::Plan() const {
  const double first = FlightLength(Steps(0)), second = FlightLength(Steps(1)), top = std::max(first, second);
  const double width = sizes_.flightWidth, far = width + sizes_.well, whole = far + width;
  // The first flight stands on the left, or on the right with the other start side.
  const bool mirrored = sizes_.startSide != 0;
  StairPlan plan;
  plan.flights = {{{mirrored ? far : 0, top - first}, M_PI / 2, Steps(0)},
                  {{mirrored ? width : whole, top}, -M_PI / 2, Steps(1)}};
  plan.landings = {Box(0, top, whole, top + sizes_.landingDepth)};
  const double over = FromMillimetres(kRailOverFlight);
  plan.rails = {Box(width - over, 0, far + over, top)};
  return plan;
}

TADSGePoint3d TDbRectStair::GetUpLeft2d() const {
  return ToWorld(Plan().landings[0][1]);
}
TADSGePoint3d TDbRectStair::GetUpRight2d() const {
  return ToWorld(Plan().landings[0][2]);
}

int TDbRectStair::ExplodeTo(TDbLineStair* flight1, TDbLineStair* flight2, TDbSlab* landing, TDbHandRail* rail,
                            const void*, const void*, const void*, const void*, const void*) const {
  const StairPlan plan = Plan();
  FillFlight(plan.flights[0], flight1);
  FillFlight(plan.flights[1], flight2);
  FillSlab(plan.landings[0], landing);
  FillRail(plan.rails[0], rail);
  return 1;
}
