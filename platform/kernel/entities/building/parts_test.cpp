// Balconies, beams, footings and the package's inserts.
#include "platform/host/drawing/block.h"
#include "platform/host/entities/lines.h"
#include "platform/kernel/entities/building/block_insert.h"
#include "platform/kernel/entities/building/outer_parts.h"
#include "platform/kernel/entities/building/structure.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/styles.h"
#include "testing/own_drawing.h"

// Checks that a part mirrored as a whole covers the same extents as its drawn pieces mirrored one
// by one. Outlined builds the parts that have an outline, the test adds two strips and a block
// insert, and one loop puts them all through the same matrix. The pieces are taken before the part
// itself is transformed, so they still show it in its old place.
template <class Part>
static std::unique_ptr<AcDbEntity> Outlined(double width) {
  ZYGePoly2D outline(1);
  for (const TADSGePoint3d& corner : {TADSGePoint3d(0, 0), {3000, 0}, {3000, 1500}, {0, 1000}})
    outline.AppendNode(corner);
  auto part = std::make_unique<Part>();
  part->SetOutline(outline, width);
  return part;
}

TEST_F(OwnDrawingTest, PartsTurnAndMirrorAsTheyAreDrawn) {
  VekGeLib::g_pCurrentDb = &drawing_;
  const AcDbObjectId block = InitBlock(L"CHAIR");
  {
    // The inner braces end this guard, so the block is no longer held open for writing when the
    // insert is made.
    ObjectGuard<AcDbBlockTableRecord> record(block, AcDb::kForWrite);
    auto* const line = new AcDbLine({0, 0, 0}, {600, 200, 0});
    record->appendAcDbEntity(line);
    // Once appended, the line belongs to the database, so it is closed here and not deleted.
    line->close();
  }
  std::vector<std::unique_ptr<AcDbEntity>> parts;
  parts.push_back(Outlined<TDbBalcony>(120));
  parts.push_back(Outlined<TDbApron>(600));
  parts.push_back(Outlined<TDbStep>(300));
  auto slab = std::make_unique<TDbVertSlab>();
  slab->SetStrip({0, 0}, {3000, 500}, 100);
  auto beam = std::make_unique<TDbStruBeam>();
  beam->SetStrip({0, 0}, {6000, 1000}, 300);
  auto insert = std::make_unique<TDbMultiViewInsert>();
  insert->SetBlockId(block);
  insert->SetPosition({500, 500});
  insert->SetRotation(0.4);
  parts.push_back(std::move(slab));
  parts.push_back(std::move(beam));
  parts.push_back(std::move(insert));
  AcGeMatrix3d m;
  // The direction is slanted to both axes, so a part that gets only its turn or only its
  // reflection right does not pass by symmetry.
  m.setToMirroring({100, 0, 0}, {1, 2, 0});
  for (const auto& part : parts) {
    AcDbExtents wanted, found;
    for (const auto& piece : Pieces(*part)) {
      AcDbExtents own;
      piece->transformBy(m);
      // Each piece is measured after its transform; turning a finished box instead would give a
      // larger one.
      piece->getGeomExtents(own);
      wanted.addExt(own);
    }
    part->transformBy(m);
    part->getGeomExtents(found);
    EXPECT_LT(found.minPoint().distanceTo(wanted.minPoint()), 1e-6) << ToUtf8(part->DxfName());
    EXPECT_LT(found.maxPoint().distanceTo(wanted.maxPoint()), 1e-6) << ToUtf8(part->DxfName());
  }
  // The global must not keep pointing at this test's drawing once the test is over.
  VekGeLib::g_pCurrentDb = nullptr;
}
