// Arrays of blocks.
#include "platform/host/entities/block_array.h"

#include <algorithm>

#include "platform/host/drawing/block.h"
#include "platform/host/drawing/filer.h"

// Shows one block on a grid of columns and rows. Places gives the offsets from the reference's
// position, which the inherited drawing walks and exploding turns into single references. The
// spacings run along the reference's own turned axes, so a transformation has to work them out
// anew once the rotation has changed.
VEK_CLASS_BODY(AcDbMInsertBlock, AcDbBlockReference, L"INSERT")

std::vector<AcGeVector3d> AcDbMInsertBlock::Places() const {
  const auto* const block = AcDbBlockTableRecord::cast(LiveObject(blockTableRecord()));
  const size_t most = mostPieces / (block ? block->EntityIds().size() + 1 : 1);
  const auto axes = AxesToWorld();
  std::vector<AcGeVector3d> places;
  for (int row = 0; row < std::max(rows_, 1); row++)
    for (int column = 0; column < std::max(columns_, 1); column++) {
      // Checked before a place is added, so even a limit of 0 yields one: the offset zero, which
      // comes first.
      if (places.size() > most) return places;
      places.push_back(axes * AcGeVector3d(column * columnSpacing_, row * rowSpacing_));
    }
  return places;
}

void AcDbMInsertBlock::FileFields(AcDbDwgFiler& filer) {
  AcDbBlockReference::FileFields(filer);
  if (filer.IsDrawingFile() && filer.IsReading() && blockTableRecord().isNull()) {
    // Some programs write arrays as other references.
    filer.Subclass("AcDbBlockReference");
    FilePlacing(filer);
  }
  filer.Optional("columns", 70, columns_, 1);
  filer.Optional("rows", 71, rows_, 1);
  filer.Optional("columnSpacing", 44, columnSpacing_, 0.0);
  filer.Optional("rowSpacing", 45, rowSpacing_, 0.0);
}

Acad::ErrorStatus AcDbMInsertBlock::subTransformBy(const AcGeMatrix3d& m) {
  // Taken to the world before the base call changes rotation and normal. Spacings 10, 5 turned by
  // 90 degrees are -5, 10 in the world and 10, 5 again along the new axes.
  const auto spacing = AxesToWorld() * AcGeVector3d(columnSpacing_, rowSpacing_);
  const auto status = AcDbBlockReference::subTransformBy(m);
  if (status != Acad::eOk) return status;
  const auto moved = AxesToWorld().inverse() * (m * spacing);
  columnSpacing_ = moved.x, rowSpacing_ = moved.y;
  return Acad::eOk;
}

Acad::ErrorStatus AcDbMInsertBlock::subExplode(AcArray<void*>& pieces) const {
  for (const auto& place : Places()) pieces.append(SingleAt(place).release());
  return Acad::eOk;
}
