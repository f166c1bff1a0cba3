// A chain in the drawing to which objects are added, and from which they are removed; its overall dimension
// follows. Points WCS.
#pragma once

#include <vector>

#include "platform/kernel/entities/dimension/dimension.h"

class PlacedChain {
 public:
  // Adds copies of both; total may be null.
  void Add(const TDbDimension2& chain, const TDbDimension2* total);
  // Adds the points of an object that are missing. When none is, they are removed, but for those that were
  // there before it was added: with less than `least` intervals left nothing changes, and it is false. An
  // unwanted overall dimension stays as it is.
  bool Toggle(const std::vector<TADSGePoint3d>& points, bool withTotal, int least = 0);
  // A chain that has lost its last interval shows nothing, and nobody could ever pick it.
  void EraseEmptied() const;

  TADSGePoint3d start, end;  // of its dimension line

 private:
  void TakeEnds(const TDbDimension2& chain);
  void FollowWithTotal() const;
  AcDbObjectId chain_, total_;
  std::vector<TADSGePoint3d> shared_;  // on the dimension line: where added objects found a point of another
  std::vector<AcDbObjectId> added_;    // all so far
};
