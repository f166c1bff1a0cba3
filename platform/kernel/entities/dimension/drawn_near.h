// What is drawn near a dimension and may be in the way of its numbers.
#pragma once

#include "platform/kernel/entities/base/entity_base.h"
#include "platform/kernel/entities/building/plan_blocks.h"
#include "platform/kernel/entities/dimension/number_places.h"

class AcDbBlockReference;

class DrawnNear : public ZYGiExplodeDrawBase {
 public:
  // Only what touches the region counts. Chords that miss their arcs by up to the deviation stand for these.
  DrawnNear(const AcDbExtents& region, double deviation) : region_(region), deviation_(deviation) {}

  // What shows in the space of the dimension, also in blocks and attached drawings, but for itself and for
  // what is no part of the finished drawing or thin enough to read a number on: notes of reviews, layers that
  // nobody plots, patterns of hatches, lines of furniture and trees. A free one looks at the space that the
  // user works in.
  void AddAllAround(const AcDbEntity& dimension);
  void AddShown(const AcDbEntity& entity);  // what shows of one that is no reference
  // Pieces that an entity draws.
  void Take(std::unique_ptr<AcDbEntity> piece) override { DrawEntity(piece.get()); }
  void DrawEntity(const AcDbEntity* piece) override { Add(piece->GetPicture()); }

  const std::vector<DrawnBox>& Boxes() const { return boxes_; }

 private:
  void AddBlock(AcDbDatabase& drawing, AcDbObjectId block, const AcDbEntity& dimension);
  void AddReference(AcDbDatabase& drawing, const AcDbBlockReference& reference, const AcDbEntity& dimension);
  void Add(const Picture& picture);
  void Add(const DrawnPath& path, DrawnBox::Kind kind);
  void Add(const AcGePoint3d& start, const AcGePoint3d& end, double height, DrawnBox::Kind kind);

  const AcDbExtents region_;
  const double deviation_;
  AcGeMatrix3d toWorld_;              // from the block that is looked at
  std::vector<AcDbObjectId> blocks_;  // that one and those around it
  AcDbObjectId layerAround_;          // of its reference
  PlanBlocks plans_;
  bool takesLines_ = true;  // only texts of what stands in a plan
  AcDbObjectId lastLayer_;  // of the last shape
  bool isPlotted_ = true;
  std::vector<DrawnBox> boxes_;
};
