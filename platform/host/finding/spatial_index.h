// Which entities of a block may draw something in a rectangle. Boxes are kept up to date as entities change,
// so a question costs what it finds.
#pragma once

#include <memory>
#include <vector>

#include "platform/host/drawing/database.h"
#include "platform/host/drawing/picture.h"

class SpatialIndex {
 public:
  // The index of a drawing; it goes when the drawing goes.
  static SpatialIndex& Of(AcDbDatabase& database);
  ~SpatialIndex();

  // Entities whose box touches the rectangle, ascending. Pick curves belong to the box.
  std::vector<AcDbObjectId> Candidates(AcDbObjectId block, const AcGePoint3d& low, const AcGePoint3d& high);
  // Of what one of them draws the shapes that touch the rectangle, or all of it where that is little. The
  // result lives in the entity or in room.
  const Picture& PartNear(const AcDbEntity& candidate, const AcGePoint3d& low, const AcGePoint3d& high,
                          Picture& room);

 private:
  explicit SpatialIndex(AcDbDatabase& database);
  struct State;
  std::unique_ptr<State> state_;
};
