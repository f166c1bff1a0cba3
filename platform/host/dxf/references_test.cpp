// Drawings show what they refer to, and keep nothing of it.
#include "platform/host/dxf/references.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "platform/host/drawing/block.h"
#include "platform/host/drawing/database.h"
#include "platform/host/entities/block_reference.h"
#include "platform/host/entities/dimensions.h"
#include "platform/host/entities/lines.h"
#include "platform/windows/files/paths.h"

namespace {

class References : public testing::Test {
 protected:
  References()
      : folder_(std::filesystem::temp_directory_path() / ("vek_references_" + std::to_string(getpid()))) {
    std::filesystem::create_directories(folder_ / "plans");
  }
  ~References() override { std::filesystem::remove_all(folder_); }
  CString Path(const char* name) const { return SystemPath((folder_ / name).string()); }
  std::string Text(const char* name) const {
    std::ifstream file(folder_ / name, std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
  }

  static AcDbEntity& Add(AcDbDatabase& drawing, AcDbEntity* entity, const wchar_t* layer = L"0",
                         const wchar_t* block = L"*Model_Space") {
    if (drawing.FindLayer(layer).isNull()) AddRecord<AcDbLayerTable, AcDbLayerTableRecord>(drawing, layer);
    entity->setLayer(drawing.FindLayer(layer));
    ObjectGuard<AcDbBlockTableRecord> space(drawing.FindBlock(block), AcDb::kForWrite);
    EXPECT_EQ(space->appendAcDbEntity(entity), Acad::eOk);
    entity->close();
    return *entity;
  }
  template <class Table, class Record>
  static AcDbObjectId AddRecord(AcDbDatabase& drawing, const wchar_t* name) {
    Table* table = nullptr;
    AcDbObjectId id;
    drawing.getSymbolTable(table, AcDb::kForWrite);
    auto* const record = new Record;
    record->setName(name);
    EXPECT_EQ(table->add(id, record), Acad::eOk);
    record->close();
    table->close();
    return id;
  }
  // Refers to a file; an INSERT shows it at the origin.
  static void Refer(AcDbDatabase& drawing, const wchar_t* name, const CString& path, bool overlay = false) {
    const auto id = AddRecord<AcDbBlockTable, AcDbBlockTableRecord>(drawing, name);
    ObjectGuard<AcDbBlockTableRecord> block(id, AcDb::kForWrite);
    block->setPathName(path);
    block->SetOverlay(overlay);
    block.Close();
    Add(drawing, new AcDbBlockReference({0, 0}, id));
  }
  static const AcDbBlockTableRecord* Block(const AcDbDatabase& drawing, const wchar_t* name) {
    return AcDbBlockTableRecord::cast(LiveObject(drawing.FindBlock(name)));
  }
  // What a block shows: kind and layer of each entity, blocks within by their names.
  static CString Contents(const AcDbDatabase& drawing, const wchar_t* block) {
    CString text;
    for (const auto id : Block(drawing, block)->EntityIds()) {
      const auto* const entity = AcDbEntity::cast(LiveObject(id));
      const auto* const reference = AcDbBlockReference::cast(entity);
      const auto* const shown =
          reference ? AcDbBlockTableRecord::cast(LiveObject(reference->blockTableRecord())) : nullptr;
      text += (text.IsEmpty() ? L"" : L" ") + (shown ? shown->Name() : CString(entity->DxfName())) + L":" +
              entity->layer();
    }
    return text;
  }

  std::filesystem::path folder_;
};

TEST_F(References, ShowTheOtherDrawingAndKeepNothingOfIt) {
  {
    AcDbDatabase plan;
    Add(plan, new AcDbLine({0, 0}, {10, 0}), L"WALL");
    Add(plan, new AcDbLine({0, 0}, {0, 10}));
    const auto door = AddRecord<AcDbBlockTable, AcDbBlockTableRecord>(plan, L"DOOR");
    Add(plan, new AcDbLine({5, 5}, {6, 5}), L"0", L"DOOR");
    Add(plan, new AcDbBlockReference({1, 1}, door), L"WALL");
    Add(plan, new AcDbRotatedDimension(0, {0, 0}, {10, 0}, {0, 5}));
    ASSERT_EQ(plan.saveAs(Path("plans/plan.dwg")), Acad::eOk);
    AcDbDatabase host;
    Refer(host, L"PLAN", L".\\plans\\plan.dwg");
    Add(host, new AcDbLine({0, 0}, {1, 1}));
    ASSERT_EQ(host.saveAs(Path("host.dwg")), Acad::eOk);
  }
  AcDbDatabase drawing(false);
  ASSERT_EQ(drawing.readDwgFile(Path("host.dwg")), Acad::eOk);
  EXPECT_STREQ(drawing.LastMessage(), L"");
  EXPECT_STREQ(Contents(drawing, L"PLAN"), L"LINE:PLAN|WALL LINE:0 PLAN|DOOR:PLAN|WALL DIMENSION:0");
  EXPECT_STREQ(Contents(drawing, L"PLAN|DOOR"), L"LINE:0");
  const auto* const reference =
      AcDbBlockReference::cast(LiveObject(Block(drawing, L"*Model_Space")->EntityIds()[0]));
  AcDbExtents extents;
  ASSERT_EQ(reference->getGeomExtents(extents), Acad::eOk);
  EXPECT_GE(extents.maxPoint().x, 10);

  // Read only, with names that stay.
  const auto line = Block(drawing, L"PLAN")->EntityIds()[0];
  EXPECT_FALSE(ObjectGuard<AcDbEntity>(line, AcDb::kForWrite));
  EXPECT_TRUE(ObjectGuard<AcDbEntity>(line, AcDb::kForRead));
  {
    ObjectGuard<AcDbLayerTableRecord> layer(drawing.FindLayer(L"PLAN|WALL"), AcDb::kForWrite);
    ASSERT_TRUE(layer);
    EXPECT_EQ(layer->setName(L"WALL"), Acad::eXRefDependent);
    EXPECT_EQ(layer->erase(), Acad::eXRefDependent);
    layer->setColorIndex(3);
    layer->setIsLocked(true);
  }
  AcDbBlockReference door({0, 0}, drawing.FindBlock(L"PLAN|DOOR"));
  ObjectGuard<AcDbBlockTableRecord> space(drawing.ModelSpaceId(), AcDb::kForWrite);
  EXPECT_EQ(space->appendAcDbEntity(&door), Acad::eXRefDependent);
  space.Close();

  // The file holds what this drawing says about the layer, and no contents.
  ASSERT_EQ(drawing.saveAs(Path("host.dwg")), Acad::eOk);
  const auto saved = Text("host.dwg");
  EXPECT_EQ(saved.find("DOOR"), std::string::npos);
  AcDbDatabase again(false);
  ASSERT_EQ(again.readDwgFile(Path("host.dwg")), Acad::eOk);
  ASSERT_EQ(again.saveAs(Path("again.dwg")), Acad::eOk);
  EXPECT_TRUE(Text("again.dwg") == saved);
  const auto* const kept = AcDbLayerTableRecord::cast(LiveObject(again.FindLayer(L"PLAN|WALL")));
  EXPECT_EQ(kept->colorIndex(), 3);
  EXPECT_TRUE(kept->isLocked());

  // Without the other file, too.
  std::filesystem::remove_all(folder_ / "plans");
  AcDbDatabase alone(false);
  ASSERT_EQ(alone.readDwgFile(Path("host.dwg")), Acad::eOk);
  EXPECT_GE(alone.LastMessage().Find(L".\\plans\\plan.dwg"), 0);
  EXPECT_STREQ(Contents(alone, L"PLAN"), L"");
  ASSERT_EQ(alone.saveAs(Path("alone.dwg")), Acad::eOk);
  EXPECT_TRUE(Text("alone.dwg") == saved);
}

// Each drawing holds a line on a layer of its own and refers to others.
TEST_F(References, WithinReferences) {
  const struct {
    const char* name;
    std::vector<std::pair<const wchar_t*, bool>> references;  // and whether they are overlaid
  } drawings[] = {
      {"a.dwg", {{L"b", false}, {L"c", false}}},
      {"b.dwg", {{L"c", false}, {L"d", true}, {L"a", false}}},
      {"c.dwg", {{L"b", false}, {L"host", false}, {L"none", false}}},
      {"d.dwg", {}},
      {"host.dwg", {{L"a", true}, {L"d", false}}},
  };
  for (const auto& [name, references] : drawings) {
    AcDbDatabase drawing;
    Add(drawing, new AcDbLine({0, 0}, {10, 0}), L"OWN");
    for (const auto& [other, overlay] : references) Refer(drawing, other, CString(other) + L".dwg", overlay);
    ASSERT_EQ(drawing.saveAs(Path(name)), Acad::eOk);
  }
  AcDbDatabase drawing(false);
  ASSERT_EQ(drawing.readDwgFile(Path("host.dwg")), Acad::eOk);
  EXPECT_EQ(drawing.LastMessage().Find(L"none.dwg"), drawing.LastMessage().GetLength() - 8);
  EXPECT_STREQ(Contents(drawing, L"a"), L"LINE:a|OWN b:0 c:0");
  EXPECT_STREQ(Contents(drawing, L"b"), L"LINE:b|OWN c:0");  // without the overlaid one, and not back to a
  EXPECT_STREQ(Contents(drawing, L"c"), L"LINE:c|OWN none:0");
  EXPECT_STREQ(Contents(drawing, L"d"), L"LINE:d|OWN");
  ASSERT_EQ(drawing.saveAs(Path("saved.dwg")), Acad::eOk);
  AcDbDatabase again(false);
  ASSERT_EQ(again.readDwgFile(Path("saved.dwg")), Acad::eOk);
  EXPECT_STREQ(Contents(again, L"*Model_Space"), L"LINE:OWN a:0 d:0");
}

TEST_F(References, DamagedFilesAreNamed) {
  AcDbDatabase host;
  Refer(host, L"BAD", L"bad.dwg");
  ASSERT_EQ(host.saveAs(Path("host.dwg")), Acad::eOk);
  std::ofstream(folder_ / "bad.dwg") << "no drawing";
  AcDbDatabase drawing(false);
  ASSERT_EQ(drawing.readDwgFile(Path("host.dwg")), Acad::eOk);
  EXPECT_GE(drawing.LastMessage().Find(L"bad.dwg"), 0);
}

}  // namespace
