// Drawings survive their files; damaged files leave everything as it was.
#include "platform/host/drawing_file.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <numbers>

#include "platform/host/block.h"
#include "platform/host/dictionary.h"
#include "platform/host/dxf_text.h"
#include "platform/host/entities/arcs.h"
#include "platform/host/entities/block_reference.h"
#include "platform/host/entities/dimensions.h"
#include "platform/host/entities/lines.h"
#include "platform/host/entities/polyline.h"
#include "platform/host/entities/viewport.h"
#include "platform/host/layout.h"
#include "platform/windows/paths.h"

using std::numbers::pi;

namespace {

// Saves a filled drawing, reads the file into an empty database, saves that again and compares
// both files byte by byte. So what counts is that reading brings back all that saving writes, in
// the same order. Fill stands outside the fixture and is handed Add, which puts an entity into a
// block and closes it. The files lie in a folder that lasts as long as the fixture.
class DrawingFile : public testing::Test {
 protected:
  DrawingFile()
      : folder_(std::filesystem::temp_directory_path() / ("vek_files_" + std::to_string(getpid()))) {
    // The process number in its name keeps test runs at the same time apart.
    std::filesystem::create_directories(folder_);
  }
  ~DrawingFile() override { std::filesystem::remove_all(folder_); }
  CString Path(const char* name) const { return SystemPath((folder_ / name).string()); }
  static std::string Text(const CString& path) {
    std::ifstream file(HostPath(path), std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
  }
  // A null block means the model space. The entity must come from new: the drawing owns it once it
  // is appended, so it is closed here and not deleted.
  static AcDbObjectId Add(AcDbDatabase& drawing, AcDbEntity* entity, AcDbObjectId block = {}) {
    ObjectGuard<AcDbBlockTableRecord> space(block.isNull() ? drawing.ModelSpaceId() : block, AcDb::kForWrite);
    AcDbObjectId id;
    EXPECT_EQ(space->appendAcDbEntity(id, entity), Acad::eOk);
    entity->close();
    return id;
  }
  std::filesystem::path folder_;
};

// One of everything that the host knows.
void Fill(AcDbDatabase& drawing, AcDbObjectId (*add)(AcDbDatabase&, AcDbEntity*, AcDbObjectId)) {
  // These numbers suffer if written too short: 2e6 + 1e-7 needs 14 digits.
  add(drawing, new AcDbLine({0.1, 0.2, 0.3}, {1.0 / 3, 2e6 + 1e-7}), {});
  add(drawing, new AcDbArc({5, 5}, 2.5, 1, 6.1), {});
  add(drawing, new AcDbCircle({5, 5}, AcGeVector3d::kXAxis, 2), {});
  auto* const polyline = new AcDbPolyline;
  polyline->addVertexAt(0, {0, 0}, 0.5, 1, 2);
  polyline->addVertexAt(1, {10, 0});
  polyline->addVertexAt(2, {10, 10}, -1);
  polyline->setClosed(true);
  polyline->setColorIndex(3);
  add(drawing, polyline, {});
  // Holds letters beyond ASCII beside ^, %% and \U+ sequences, which must come back as they were
  // typed.
  auto* const text = new AcDbText({100, 0}, L"轴线 ^U2^U 50%%d\\U+4E2D", {}, 3.5, pi / 6);
  text->setJustification(AcDb::kJustMidCenter);
  text->setAlignmentPoint({100, 0});
  text->setVisibility(AcDb::kInvisible);
  add(drawing, text, {});
  auto* const paragraph = new AcDbMText;
  // 600 letters are more than the 250 that DXF puts into one piece of a paragraph, and a raw line
  // break and tab stand beside the written \P.
  paragraph->setContents(CString(std::wstring(600, L'长')) + L"\\P{\\H5;b}\n\tc");
  paragraph->setAttachment(5);
  paragraph->setRotation(0.3);
  add(drawing, paragraph, {});
  add(drawing, new AcDbRotatedDimension(pi / 2, {0, 0}, {200, 1000}, {300, 500}), {});
  add(drawing, new AcDbAlignedDimension({0, 0}, {3, 4}, {0, 10}, L"<>米"), {});
  add(drawing, new AcDbPoint({1, 2, 3}), {});
  add(drawing, new AcDbSolid({0, 0}, {1, 0}, {0, 1}, {1, 1}), {});

  AcDbBlockTable* blocks = nullptr;
  drawing.getSymbolTable(blocks, AcDb::kForWrite);
  auto* const block = new AcDbBlockTableRecord;
  AcDbObjectId blockId;
  block->setName(L"门 1");
  block->setOrigin({10, 5});
  blocks->add(blockId, block);
  // Block and table must be closed before the next lines, as Add opens the block for writing by
  // its id.
  block->close();
  blocks->close();
  add(drawing, new AcDbLine({10, 5}, {20, 5}), blockId);
  add(drawing, new AcDbAttributeDefinition({10, 5}, L"M1", L"NO", L"编号"), blockId);
  const auto reference = add(drawing, new AcDbBlockReference({10, 5}, blockId), {});
  ObjectGuard<AcDbBlockReference> open(reference, AcDb::kForWrite);
  open->setRotation(pi / 2);
  auto* const attribute = new AcDbAttribute({10, 5}, L"M1521", L"NO");
  open->appendAttribute(attribute);
  attribute->close();
  auto* const viewport = new AcDbViewport;
  viewport->setWidth(100), viewport->setHeight(50), viewport->setCustomScale(0.01);
  add(drawing, viewport, drawing.PaperSpaceId());
  AcDbDictionary* groups = nullptr;
  drawing.getGroupDictionary(groups, AcDb::kForWrite);
  auto* const group = new AcDbGroup;
  AcDbObjectId groupId;
  groups->setAt(L"*U", group, groupId);
  // The group takes the reference by its id, so it does not matter that the reference is still
  // open here.
  group->append(reference);
  group->close();
  groups->close();
}

TEST_F(DrawingFile, EverythingSurvives) {
  AcDbDatabase drawing;
  Fill(drawing, Add);
  drawing.SetUcs({1, 2}, AcGeVector3d::kYAxis, -AcGeVector3d::kXAxis);
  ASSERT_EQ(drawing.saveAs(Path("a.dwg")), Acad::eOk);
  // With false the database starts without default contents, as readDwgFile expects.
  AcDbDatabase read(false);
  ASSERT_EQ(read.readDwgFile(Path("a.dwg")), Acad::eOk) << ToUtf8(read.LastMessage().Std());
  ASSERT_EQ(read.saveAs(Path("b.dwg")), Acad::eOk);
  const auto a = Text(Path("a.dwg")), b = Text(Path("b.dwg"));
  // Compared outside EXPECT_EQ, so that a failure does not print both files.
  EXPECT_TRUE(a == b);
}

}  // namespace
