// Tables of other programs.
#include <algorithm>

#include "platform/host/drawing/block.h"
#include "platform/host/drawing/filer.h"
#include "platform/host/dxf/dxf_text.h"
#include "platform/host/dxf/foreign_objects.h"
#include "platform/host/dxf/foreign_pictures.h"

// Draws and explodes a foreign table by way of a block reference that Shown builds afresh from the
// groups and block_ and that is dropped after the call. The block is thus known twice, by id in
// block_ and by name in group 2, and subComplete brings the name in line with the id.
VEK_CLASS_BODY(ForeignTable, ForeignAnnotation, nullptr)

void ForeignTable::FileFields(AcDbDwgFiler& filer) {
  Foreign::FileFields(filer);
  if (filer.IsDrawingFile() && !filer.IsReading()) return;  // its name stands among the groups
  filer.Subclass("AcDbBlockReference");
  filer.Field("block", 2, block_);
}

// Without a live block or a group 2 the groups stay as they were.
void ForeignTable::subComplete() {
  const auto* const block = AcDbBlockTableRecord::cast(LiveObject(block_));
  const auto name =
      std::find_if(groups_.begin(), groups_.end(), [](const FileGroup& group) { return group.group == 2; });
  if (block && name != groups_.end()) name->value = EncodeDxfText(block->Name());
}

std::unique_ptr<AcDbBlockReference> ForeignTable::Shown() const {
  const auto places = PointsOf(Groups(), 10), directions = PointsOf(Groups(), 11);
  auto shown = std::make_unique<AcDbBlockReference>(places.empty() ? AcGePoint3d() : places[0], block_);
  // Group 11 is a direction, not an angle: (0, 1) gives a quarter turn.
  if (!directions.empty()) shown->setRotation(AcGeVector2d(directions[0].x, directions[0].y).angle());
  return shown;
}

bool ForeignTable::subWorldDraw(AcGiWorldDraw* draw) const {
  return Shown()->worldDraw(draw);
}

Acad::ErrorStatus ForeignTable::subExplode(AcArray<void*>& pieces) const {
  return Shown()->explode(pieces);
}
