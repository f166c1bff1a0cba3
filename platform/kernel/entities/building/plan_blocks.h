// Is a block a plan, or a thing that stands in one?
#pragma once

#include <unordered_map>

#include "platform/host/drawing/object.h"

class AcDbBlockTableRecord;
class AcDbEntity;

bool IsPartOfBuilding(const AcDbEntity& entity);  // walls and what stands in or at them, slabs and stairs

// Furniture and trees are not measured: which blocks show plans. Attached drawings do, and blocks with parts
// of buildings or axes, also in blocks within them. Remembers what it was asked.
class PlanBlocks {
 public:
  // scale: of the block where it shows. Centre lines of furniture are shorter than a room, and no axes.
  bool Has(const AcDbBlockTableRecord& block, double scale);

 private:
  struct Contents {
    bool hasParts = false;
    double longestAxis = 0;  // as long as the block has it
  };
  const Contents& ContentsOf(const AcDbBlockTableRecord& block);
  bool LiesWithAxes(const AcDbEntity& entity);

  std::unordered_map<AcDbObjectId, Contents> known_;
  std::unordered_map<AcDbObjectId, bool> axisLayers_;
};
