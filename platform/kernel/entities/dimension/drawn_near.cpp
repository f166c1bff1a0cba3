// Turns the pictures of what lies near a dimension into boxes.
#include "platform/kernel/entities/dimension/drawn_near.h"

#include <algorithm>
#include <tuple>

#include "platform/host/drawing/block.h"
#include "platform/host/drawing/shown.h"
#include "platform/host/drawing/tables.h"
#include "platform/host/entities/block_reference.h"
#include "platform/host/entities/hatch.h"
#include "platform/host/finding/spatial_index.h"
#include "platform/kernel/entities/base/draw_geometry.h"
#include "platform/kernel/entities/dimension/dimension.h"
#include "platform/kernel/entities/symbol/review_note.h"
#include "platform/kernel/services/records.h"
#include "platform/kernel/services/shown_entities.h"

void DrawnNear::AddAllAround(const AcDbEntity& dimension) {
  AcDbDatabase* const drawing = GivenOrCurrent(dimension.database());
  if (!drawing) return;
  AddBlock(*drawing, dimension.ownerId().isNull() ? drawing->CurrentSpaceId() : dimension.ownerId(),
           dimension);
}

void DrawnNear::AddBlock(AcDbDatabase& drawing, AcDbObjectId block, const AcDbEntity& dimension) {
  const AcGeMatrix3d fromWorld = toWorld_.inverse();
  const auto &low = region_.minPoint(), &high = region_.maxPoint();
  // A turned block makes a slanted rectangle of the region, so all four corners are taken back
  // into its coordinates; two opposite ones could give too small a box.
  AcDbExtents region;
  for (const double x : {low.x, high.x})
    for (const double y : {low.y, high.y}) region.addPoint(fromWorld * AcGePoint3d(x, y, 0));
  // The blocks on the way down. AddReference() looks here to stop at one that holds itself, so
  // each has to be taken off again at the end.
  blocks_.push_back(block);
  for (const auto id : SpatialIndex::Of(drawing).Candidates(block, region.minPoint(), region.maxPoint())) {
    const auto* const other = AcDbEntity::cast(LiveObject(id));
    if (!other || other == &dimension || TDbSymbModi::cast(other) || !IsShown(*other)) continue;
    if (const auto* const reference = AcDbBlockReference::cast(other)) {
      AddReference(drawing, *reference, dimension);
      continue;
    }
    if (IsHiddenLayer(LayerWithin(*other, layerAround_))) continue;
    if (const auto* const hatch = AcDbHatch::cast(other); hatch && !hatch->IsSolid()) continue;
    // Inside a reference only constant definitions show as they are; for the others the reference
    // has attributes of its own, which AddReference() adds.
    if (const auto* const tag = AcDbAttributeDefinition::cast(other);
        tag && blocks_.size() > 1 && !tag->isConstant())
      continue;
    AddShown(*other);
  }
  blocks_.pop_back();
}

void DrawnNear::AddShown(const AcDbEntity& entity) {
  Picture room;
  Add(ShownPart(entity, room));
  // The line of a dimension is added once more under a kind of its own, so that it can be told
  // from plain lines, and even where takesLines_ is off.
  if (const auto* const row = TDbDimension2::cast(&entity))
    Add(ToDrawnPath(row->GetDimCurve()), DrawnBox::DimensionLine);
}

void DrawnNear::AddReference(AcDbDatabase& drawing, const AcDbBlockReference& reference,
                             const AcDbEntity& dimension) {
  const auto* const block = AcDbBlockTableRecord::cast(LiveObject(reference.blockTableRecord()));
  if (!block || std::find(blocks_.begin(), blocks_.end(), block->objectId()) != blocks_.end())
    return;  // it holds itself
  // These three describe the block that is looked at and change for the nested one, so they are
  // put back before the next entity of the outer block.
  const auto outer = std::tuple(toWorld_, layerAround_, takesLines_);
  const auto toWorld = toWorld_ * reference.blockTransform();
  takesLines_ = plans_.Has(*block, toWorld.scale());
  if (!reference.Clips().empty() || reference.Places().size() > 1) {
    Picture room;
    Add(ShownPart(reference, room));
  } else {
    // Attributes stand in the space of the reference, not in that of its block, so they go in
    // before toWorld_ changes.
    for (const auto* const attribute : reference.Attributes()) Add(attribute->GetPicture());
    toWorld_ = toWorld;
    layerAround_ = LayerWithin(reference, layerAround_);
    AddBlock(drawing, block->objectId(), dimension);
  }
  std::tie(toWorld_, layerAround_, takesLines_) = outer;
}

void DrawnNear::Add(const Picture& picture) {
  for (const auto& drawn : picture.shapes) {
    // Looked up just when the layer changes, so that a run of shapes on one layer needs one
    // look-up. A layer that isn't found counts as plotted.
    if (drawn.layer != lastLayer_) {
      lastLayer_ = drawn.layer;
      const auto* const layer = AcDbLayerTableRecord::cast(LiveObject(lastLayer_));
      isPlotted_ = !layer || layer->isPlottable();
    }
    if (!isPlotted_) continue;
    if (const auto* const path = std::get_if<DrawnPath>(&drawn.shape)) {
      if (takesLines_) Add(*path, DrawnBox::Line);
    } else {
      const auto& text = std::get<DrawnText>(drawn.shape);
      // Raised by half the height so that the middle line of the box runs through the middle of
      // the signs: a height of 350 gives 175 to either side.
      const AcGePoint3d foot = text.origin + text.up * (text.look.height / 2);
      Add(foot, foot + text.along * text.width, text.look.height / 2, DrawnBox::Text);
    }
  }
}

void DrawnNear::Add(const DrawnPath& path, DrawnBox::Kind kind) {
  // The path is flattened in units of its block, but the deviation is in those of the world: 5 at
  // a scale of 100 becomes 0.05.
  const auto points = Flatten(path, deviation_ / toWorld_.scale());
  const double halfWidth = std::max(path.startWidth, path.endWidth) / 2;
  for (size_t i = 1; i < points.size(); i++) Add(points[i - 1], points[i], halfWidth, kind);
}

void DrawnNear::Add(const AcGePoint3d& start, const AcGePoint3d& end, double height, DrawnBox::Kind kind) {
  const TADSGePoint3d from = toWorld_ * start, to = toWorld_ * end;
  const double halfHeight = height * toWorld_.scale();
  const auto &low = region_.minPoint(), &high = region_.maxPoint();
  if (std::max(from.x, to.x) + halfHeight < low.x || std::min(from.x, to.x) - halfHeight > high.x ||
      std::max(from.y, to.y) + halfHeight < low.y || std::min(from.y, to.y) - halfHeight > high.y)
    return;
  const double length = from.Distance2d(to);
  // A single point has no direction; the x axis avoids a division by 0. From (0, 0) to (300, 400)
  // the length is 500, the direction (0.6, 0.8) and the half length 250.
  const AcGeVector3d along = length > 0 ? AcGeVector3d(to - from) / length : AcGeVector3d::kXAxis;
  boxes_.push_back({kind, {(from + to) / 2, along, length / 2, halfHeight}});
}
