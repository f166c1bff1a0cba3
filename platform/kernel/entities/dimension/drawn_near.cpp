// Turns the pictures of what lies near a dimension into boxes.
#include "platform/kernel/entities/dimension/drawn_near.h"

#include "platform/host/drawing/shown.h"
#include "platform/host/drawing/tables.h"
#include "platform/host/entities/block_reference.h"
#include "platform/host/entities/hatch.h"
#include "platform/host/finding/spatial_index.h"
#include "platform/kernel/entities/base/draw_geometry.h"
#include "platform/kernel/entities/dimension/dimension.h"
#include "platform/kernel/entities/symbol/review_note.h"
#include "platform/kernel/services/records.h"

void DrawnNear::AddAllAround(const AcDbEntity& dimension) {
  AcDbDatabase* const drawing = GivenOrCurrent(dimension.database());
  if (!drawing) return;
  const auto space = dimension.ownerId().isNull() ? drawing->CurrentSpaceId() : dimension.ownerId();
  for (const auto id : SpatialIndex::Of(*drawing).Candidates(space, region_.minPoint(), region_.maxPoint())) {
    const auto* const other = AcDbEntity::cast(LiveObject(id));
    if (!other || other == &dimension || AcDbBlockReference::cast(other) || TDbSymbModi::cast(other) ||
        !IsShown(*other))
      continue;
    if (const auto* const hatch = AcDbHatch::cast(other); hatch && !hatch->IsSolid()) continue;
    Picture room;
    Add(ShownPart(*other, room));
    if (const auto* const row = TDbDimension2::cast(other))
      Add(ToDrawnPath(row->GetDimCurve()), DrawnBox::DimensionLine);
  }
}

void DrawnNear::Add(const Picture& picture) {
  for (const auto& drawn : picture.shapes) {
    if (drawn.layer != layer_) {
      layer_ = drawn.layer;
      const auto* const layer = AcDbLayerTableRecord::cast(LiveObject(layer_));
      isPlotted_ = !layer || layer->isPlottable();
    }
    if (!isPlotted_) continue;
    if (const auto* const path = std::get_if<DrawnPath>(&drawn.shape)) {
      Add(*path, DrawnBox::Line);
    } else {
      const auto& text = std::get<DrawnText>(drawn.shape);
      const AcGePoint3d foot = text.origin + text.up * (text.look.height / 2);
      Add(foot, foot + text.along * text.width, text.look.height / 2, DrawnBox::Text);
    }
  }
}

void DrawnNear::Add(const DrawnPath& path, DrawnBox::Kind kind) {
  const auto points = Flatten(path, deviation_);
  const double halfWidth = std::max(path.startWidth, path.endWidth) / 2;
  for (size_t i = 1; i < points.size(); i++) Add(points[i - 1], points[i], halfWidth, kind);
}

void DrawnNear::Add(const TADSGePoint3d& from, const TADSGePoint3d& to, double halfHeight,
                    DrawnBox::Kind kind) {
  const auto &low = region_.minPoint(), &high = region_.maxPoint();
  if (std::max(from.x, to.x) + halfHeight < low.x || std::min(from.x, to.x) - halfHeight > high.x ||
      std::max(from.y, to.y) + halfHeight < low.y || std::min(from.y, to.y) - halfHeight > high.y)
    return;
  const double length = from.Distance2d(to);
  const AcGeVector3d along = length > 0 ? AcGeVector3d(to - from) / length : AcGeVector3d::kXAxis;
  boxes_.push_back({kind, {(from + to) / 2, along, length / 2, halfHeight}});
}
