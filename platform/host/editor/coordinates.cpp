// Points between the user's coordinate system, the world and the screen.
#include <algorithm>

#include "platform/host/drawing/database.h"
#include "platform/host/editor/editor.h"
#include "platform/host/editor/system_variables.h"
#include "platform/host/view/drawing_view.h"

// Turns points, vectors and angles between the user's system, the world and the pixels of the
// current view. Everything about the user's system rests on one matrix, built on each call from
// the working database, so a new origin or axis counts at once. Without a working database it is
// the identity, and both systems agree.
AcGeMatrix3d UcsToWorld() {
  AcGeMatrix3d toWorld;
  if (const auto* drawing = acdbHostApplicationServices()->workingDatabase()) {
    const auto x = drawing->ucsxdir(), y = drawing->ucsydir();
    toWorld.setCoordSystem(drawing->ucsorg(), x, y, x.crossProduct(y));
  }
  return toWorld;
}

AcGePoint3d ToWorld(const AcGePoint3d& ucs) {
  return UcsToWorld() * ucs;
}

AcGePoint3d ToUcs(const AcGePoint3d& world) {
  return UcsToWorld().inverse() * world;
}

// In radians, measured in the world's xy plane: an x axis that points up gives pi/2.
double UcsAngle() {
  const auto x = UcsToWorld() * AcGeVector3d::kXAxis;
  return std::atan2(x.y, x.x);
}

bool acedGetCurrentUCS(AcGeMatrix3d& toWorld) {
  toWorld = UcsToWorld();
  return true;
}

// The system that an entity of that normal has: every program finds the same x axis for it.
static AcGeMatrix3d PlaneOfNormal(const ads_point given) {
  const auto z = AcGeVector3d(given[0], given[1], given[2]).normal();
  // The limit of 1/64 holds for a normal of length 1, so that is set first. The normal 0,0,1 gives
  // the x axis 1,0,0; the normal 1,0,0 gives 0,1,0.
  const bool isNearZ = std::abs(z.x) < 1.0 / 64 && std::abs(z.y) < 1.0 / 64;
  const auto x = (isNearZ ? AcGeVector3d::kYAxis : AcGeVector3d::kZAxis).crossProduct(z).normal();
  AcGeMatrix3d toWorld;
  return toWorld.setCoordSystem(AcGePoint3d::kOrigin, x, z.crossProduct(x), z);
}

// The short 0 is the world, 1 the user's system, and a point is the normal of an entity. Anything
// else is refused.
static bool FindSystem(const resbuf* code, AcGeMatrix3d& toWorld) {
  if (!code) return false;
  if (code->restype == RT3DPOINT || code->restype == RTPOINT) {
    toWorld = PlaneOfNormal(code->resval.rpoint);
    return true;
  }
  if (code->restype != RTSHORT || code->resval.rint < 0 || code->resval.rint > 1) return false;
  toWorld = code->resval.rint == 1 ? UcsToWorld() : AcGeMatrix3d();
  return true;
}

int acedTrans(const ads_point point, const resbuf* from, const resbuf* to, int isVector, ads_point result) {
  AcGeMatrix3d fromWorld, toWorld;
  if (!FindSystem(from, fromWorld) || !FindSystem(to, toWorld)) return RTERROR;
  const auto change = toWorld.inverse() * fromWorld;
  // Vectors have no place, so only the turn applies to them, not the shift of origins.
  if (isVector) {
    const auto vector = change * AcGeVector3d(point[0], point[1], point[2]);
    std::copy_n(&vector.x, 3, result);
  } else {
    const auto moved = change * AcGePoint3d(point[0], point[1], point[2]);
    std::copy_n(&moved.x, 3, result);
  }
  return RTNORM;
}

bool acedCoordFromPixelToWorld(int, const POINT& pixel, ads_point world) {
  const auto point = CurrentView().ToWorld(pixel.x, pixel.y);
  std::copy_n(&point.x, 3, world);
  return true;
}

bool acedCoordFromWorldToPixel(int, const ads_point world, POINT& pixel) {
  const auto point = CurrentView().ToPixel({world[0], world[1], world[2]});
  // Rounded to the nearest pixel; a cast alone would cut towards zero.
  pixel.x = static_cast<LONG>(std::lround(point.x));
  pixel.y = static_cast<LONG>(std::lround(point.y));
  return true;
}
