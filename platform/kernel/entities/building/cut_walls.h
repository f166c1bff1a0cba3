// Walls that end at an outline, for drawings that are broken off.
#pragma once

#include <map>

#include "platform/kernel/entities/building/wall.h"

// What an outline does to walls and to the openings in them. It is planned before anything changes: walls
// change when others leave.
class WallCut {
 public:
  WallCut(const ZYGePoly2D& outline, bool removesInside) : outline_(outline), removesInside_(removesInside) {}
  void Plan(const TDbWall& wall);
  enum Fate {
    kStays,
    kGoes,     // to be erased
    kDivided,  // to be left as lines, beside which the walls end
  };
  const std::map<AcDbObjectId, Fate>& Openings() const { return openings_; }  // of the planned walls
  // Shortens the walls that the outline cuts; one that falls apart gets copies.
  void Apply() const;

 private:
  using Parts = std::vector<ZYGePoly2D>;
  Parts LeftOf(const TDbWall& wall) const;
  Fate FateIn(const TDbWall& wall, AcDbObjectId opening) const;
  Fate FateOf(AcDbObjectId opening, const TDbWall& wall) const;

  const ZYGePoly2D& outline_;
  const bool removesInside_;
  std::map<AcDbObjectId, Parts> walls_;  // what is left of their base lines
  std::map<AcDbObjectId, Fate> openings_;
};
