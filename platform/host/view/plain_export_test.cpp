// What is exported looks as the drawing does, and holds nothing but plain entities.
#include <gtest/gtest.h>

#include <QImage>
#include <QTemporaryDir>
#include <fstream>
#include <set>

#include "platform/host/drawing/block.h"
#include "platform/host/drawing/database.h"
#include "platform/host/drawing/shown.h"
#include "platform/host/entities/arcs.h"
#include "platform/host/entities/block_reference.h"
#include "platform/host/entities/lines.h"
#include "platform/host/entities/polyline.h"
#include "platform/host/entities/texts.h"
#include "platform/host/view/plot.h"
#include "testing/short_dxf.h"

namespace {

// Builds small drawings, in memory or from short DXF text, writes them with ExportDrawing into a
// temporary folder, reads the result into a second database and checks what came back. The first
// test compares the kinds of entities and two plotted pictures; the others look at lineweights, a
// frozen layer and attached drawings. Entities are appended through the id of their block, so the
// block must be in its table and closed before. The working database is state shared through the
// host services: the first test sets it, and clears it before its own databases go.
void Add(AcDbObjectId space, AcDbEntity* entity, int colour = 7) {
  ObjectGuard<AcDbBlockTableRecord> block(space, AcDb::kForWrite);
  entity->setColorIndex(colour);
  ASSERT_EQ(block->appendAcDbEntity(entity), Acad::eOk);
  entity->close();
}

// The record gets its id only when the table takes it in. Record and table are closed before the
// entities come, because Add opens the record again for writing. Colour 0 is ByBlock: the three
// entities take the colour of the reference that shows them.
AcDbObjectId AddSymbolBlock(AcDbDatabase& drawing) {
  AcDbBlockTable* table = nullptr;
  drawing.getSymbolTable(table, AcDb::kForWrite);
  auto* record = new AcDbBlockTableRecord;
  record->setName(L"SYMBOL");
  AcDbObjectId id;
  table->add(id, record);
  record->close();
  table->close();
  Add(id, new AcDbCircle({0, 0, 0}, AcGeVector3d::kZAxis, 10), 0);
  Add(id, new AcDbSolid({-5, 0, 0}, {5, 0, 0}, {0, 9, 0}), 0);
  Add(id, new AcDbText({-8, -8, 0}, L"4%%132 %%c8", AcDbObjectId(), 4, 0), 0);
  return id;
}

// Returns a share from 0 to 1; pictures of different size count as wholly different. Grey values
// must differ by more than 100 of 255, so slightly softer edges don't count. Two pictures that
// failed to load have the same empty size: the result is then 0/0, which is not a number, and a
// comparison with a limit fails as it should.
double ShareOfDifferentPixels(const QImage& a, const QImage& b) {
  if (a.size() != b.size()) return 1;
  int different = 0;
  for (int y = 0; y < a.height(); y++)
    for (int x = 0; x < a.width(); x++)
      different += std::abs(qGray(a.pixel(x, y)) - qGray(b.pixel(x, y))) > 100;
  return static_cast<double>(different) / a.width() / a.height();
}

TEST(PlainExport, LooksTheSameWithPlainEntitiesOnly) {
  AcDbDatabase drawing;
  acdbHostApplicationServices()->setWorkingDatabase(&drawing);
  const auto space = drawing.ModelSpaceId();
  auto* turned = new AcDbBlockReference({100, 100, 0}, AddSymbolBlock(drawing));
  turned->setRotation(0.5);
  turned->setScaleFactors({2, 2, 2});
  Add(space, turned, 1);
  auto* clipped = new AcDbBlockReference({140, 100, 0}, turned->blockTableRecord());
  // The triangle lies round the insertion point (140, 100) and cuts through the circle of radius
  // 10, so the export has to cut the entities of the block too.
  clipped->Clip({{128, 100}, {142, 92}, {150, 115}});
  Add(space, clipped, 3);
  auto* mirrored = new AcDbBlockReference({180, 100, 0}, turned->blockTableRecord());
  mirrored->setScaleFactors({-2, 2, 2});
  Add(space, mirrored, 5);
  auto* arrow = new AcDbPolyline;
  // The first piece widens from 0 to 10. The second is an arc: a bulge is the tangent of a quarter
  // of the angle, so 0.5 makes about 106 degrees.
  arrow->addVertexAt(0, {50, 50}, 0, 0, 10);
  arrow->addVertexAt(1, {90, 60}, 0.5, 0, 0);
  arrow->addVertexAt(2, {120, 60});
  Add(space, arrow);
  Add(space, new AcDbArc({200, 50, 0}, 20, 5, 1));
  Add(space, new AcDbLine({0, 0, 0}, {270, 180, 0}));

  QTemporaryDir folder;
  const auto path = [&](const char* name) { return CString(folder.filePath(name).toStdWString()); };
  ASSERT_EQ(ExportDrawing(drawing, path("plain.dxf"), true), L"");
  AcDbDatabase plain(false);
  ASSERT_EQ(plain.readDwgFile(path("plain.dxf")), Acad::eOk);
  std::set<std::wstring> kinds;
  for (const auto id : AcDbBlockTableRecord::cast(LiveObject(plain.ModelSpaceId()))->EntityIds())
    kinds.insert(LiveObject(id)->isA()->dxfName());
  // Comparing whole sets fails for an INSERT that is left over as well as for a kind that got
  // lost.
  EXPECT_EQ(kinds, (std::set<std::wstring>{L"LINE", L"ARC", L"CIRCLE", L"LWPOLYLINE", L"SOLID", L"TEXT"}));

  ASSERT_EQ(PlotDrawing(drawing, path("drawing.png"), 1), L"");
  // The plain drawing becomes the working database before it is plotted, as the first one was for
  // its own plot.
  acdbHostApplicationServices()->setWorkingDatabase(&plain);
  ASSERT_EQ(PlotDrawing(plain, path("plain.png"), 1), L"");
  const QImage a(folder.filePath("drawing.png")), b(folder.filePath("plain.png"));
  // The diagonal line makes the plan 270 by 180, which fits on a lying A4 sheet. Its picture has
  // 2500 by 1768 dots, so fewer than 2210 of them may differ.
  EXPECT_LT(ShareOfDifferentPixels(a, b), 0.0005);
  // Both databases are locals of this test; the host services must not keep a pointer to one of
  // them.
  acdbHostApplicationServices()->setWorkingDatabase(nullptr);
}

// A block has lines ByLayer on layer 0, ByBlock on another layer, and of a weight of their own.
TEST(PlainExport, KeepsLineweights) {
  QTemporaryDir folder;
  const auto path = [&](const char* name) { return folder.filePath(name).toStdWString(); };
  // The stream is a temporary and closes at the end of the statement, so the file is complete
  // before it is read. Group 370 is the lineweight in hundredths of a millimetre, -2 is ByBlock,
  // and without the group an entity is ByLayer. The first INSERT is ByLayer on WALL, the second
  // has a weight of 50.
  std::ofstream(folder.filePath("received.dxf").toStdString(), std::ios::binary) << Dxf(
      "0 SECTION|2 TABLES|0 TABLE|2 LAYER|5 2|100 AcDbSymbolTable|70 2|"
      "0 LAYER|5 3|100 AcDbSymbolTableRecord|100 AcDbLayerTableRecord|2 WALL|70 0|62 7|6 Continuous|370 70|"
      "0 LAYER|5 4|100 AcDbSymbolTableRecord|100 AcDbLayerTableRecord|2 THIN|70 0|62 7|6 Continuous|370 13|"
      "0 ENDTAB|0 ENDSEC|0 SECTION|2 BLOCKS|0 BLOCK|5 10|100 AcDbEntity|8 0|100 AcDbBlockBegin|2 B|10 0|20 0|"
      "0 LINE|5 11|100 AcDbEntity|8 0|100 AcDbLine|10 0|20 0|11 9|21 0|"
      "0 LINE|5 12|100 AcDbEntity|8 THIN|370 -2|100 AcDbLine|10 0|20 0|11 9|21 0|"
      "0 LINE|5 13|100 AcDbEntity|8 0|370 25|100 AcDbLine|10 0|20 0|11 9|21 0|0 ENDBLK|5 14|0 ENDSEC|"
      "0 SECTION|2 ENTITIES|0 INSERT|5 20|100 AcDbEntity|8 WALL|100 AcDbBlockReference|2 B|10 0|20 0|"
      "0 INSERT|5 21|100 AcDbEntity|8 WALL|370 50|100 AcDbBlockReference|2 B|10 0|20 0|0 ENDSEC");
  AcDbDatabase received(false), plain(false);
  ASSERT_EQ(received.readDwgFile(path("received.dxf").c_str()), Acad::eOk);
  ASSERT_EQ(ExportDrawing(received, path("plain.dxf").c_str(), true), L"");
  ASSERT_EQ(plain.readDwgFile(path("plain.dxf").c_str()), Acad::eOk);
  // Lines that stay ByLayer in the export depend on this weight.
  EXPECT_EQ(AcDbLayerTableRecord::cast(LiveObject(plain.FindLayer(L"WALL")))->lineweight(), 70);
  std::vector<int> weights;
  for (const auto id : AcDbBlockTableRecord::cast(LiveObject(plain.ModelSpaceId()))->EntityIds())
    weights.push_back(AcDbEntity::cast(LiveObject(id))->lineweight());
  // Three lines for each of two references. The line on layer 0 moves to the reference's layer and
  // can stay ByLayer (-1). The ByBlock line takes the weight of its reference: 70 through WALL for
  // the first, 50 for the second. It must be written as a number, since ByLayer would mean the 13
  // of its own layer THIN. The weight 25 stays.
  EXPECT_EQ(weights, (std::vector{-1, 70, 25, -1, 50, 25}));
}

// The export replaces the file that was just read. A failed ASSERT leaves only this function, so
// the calling test goes on with whatever is in plain, though it is already marked as failed.
void ExportReceived(const std::string& text, AcDbDatabase& plain) {
  QTemporaryDir folder;
  const CString path = folder.filePath("plain.dxf").toStdWString();
  AcDbDatabase received(false);
  std::ofstream(folder.filePath("plain.dxf").toStdString(), std::ios::binary) << Dxf(text);
  ASSERT_EQ(received.readDwgFile(path), Acad::eOk);
  ASSERT_EQ(ExportDrawing(received, path, true), L"");
  ASSERT_EQ(plain.readDwgFile(path), Acad::eOk);
}

TEST(PlainExport, HidesWhatLiesOnAFrozenLayer0) {
  AcDbDatabase plain(false);
  ExportReceived(
      "0 SECTION|2 TABLES|0 TABLE|2 LAYER|70 1|0 LAYER|100 AcDbSymbolTableRecord|"
      "100 AcDbLayerTableRecord|2 0|70 1|62 7|6 Continuous|0 ENDTAB|0 ENDSEC|0 SECTION|2 ENTITIES|"
      "0 LINE|8 0|10 0|20 0|11 9|21 0|0 ENDSEC",
      plain);
  // Holds whether the export drops the line or keeps it on a layer that is not shown.
  EXPECT_TRUE(ShownExtents(plain.ModelSpaceId()).IsEmpty());
}

// A plan comes back with what an attached site left in it, and is exported with the site again.
TEST(PlainExport, LeavesWhatOthersKnow) {
  const auto layer = [](const std::string& name, const char* colour) {
    return "0 LAYER|100 AcDbSymbolTableRecord|100 AcDbLayerTableRecord|2 " + name + "|70 0|62 " + colour +
           "|6 Continuous|";
  };
  const auto line = [](const std::string& handle, const std::string& layer) {
    return "0 LINE|5 " + handle + "|100 AcDbEntity|8 " + layer + "|100 AcDbLine|10 0|20 0|11 9|21 0|";
  };
  // Flag 4 marks a block as an attached drawing, and group 1 names its file, here beside the plan.
  const auto reference = [](const std::string& name) {
    return "0 BLOCK|100 AcDbEntity|8 0|100 AcDbBlockBegin|2 " + name + "|70 4|10 0|20 0|1 " + name +
           ".dxf|0 ENDBLK|";
  };
  const auto insert = [](const std::string& handle, const std::string& name) {
    return "0 INSERT|5 " + handle + "|100 AcDbEntity|8 0|100 AcDbBlockReference|2 " + name + "|10 0|20 0|";
  };
  const std::string layers = "0 SECTION|2 TABLES|0 TABLE|2 LAYER|5 2|100 AcDbSymbolTable|70 2|";
  QTemporaryDir folder;
  const auto write = [&](const char* name, const std::string& text) {
    std::string file = Dxf(text);
    // The short form separates its groups with a bar, so a layer name that contains one is written
    // with an exclamation mark and gets its bar only after Dxf has split the text.
    std::replace(file.begin(), file.end(), '!', '|');
    std::ofstream(folder.filePath(name).toStdString(), std::ios::binary) << file;
    return CString(folder.filePath(name).toStdWString());
  };
  const CString site =
      write("site.dxf", layers + layer("TREES", "5") + layer("WATER", "5") +
                            "0 ENDTAB|0 ENDSEC|0 SECTION|2 ENTITIES|" + line("40", "TREES") + "0 ENDSEC");
  // The leftover line has handle 40, as has the line in the site itself. No file is written for
  // the second reference, so it cannot be resolved.
  const CString path = write("plan.dxf", layers + layer("site$0$TREES", "3") + layer("gone!ROOFS", "3") +
                                             "0 ENDTAB|0 ENDSEC|0 SECTION|2 BLOCKS|" + reference("site") +
                                             reference("gone") + "0 ENDSEC|0 SECTION|2 ENTITIES|" +
                                             line("40", "site$0$TREES") + insert("41", "site") +
                                             line("42", "gone!ROOFS") + insert("43", "gone") + "0 ENDSEC");
  AcDbDatabase plan(false), exported(false);
  ASSERT_EQ(plan.readDwgFile(path), Acad::eOk);
  EXPECT_NE(ExportDrawing(plan, site), L"");  // it would be lost
  ASSERT_EQ(ExportDrawing(plan, path), L"");
  ASSERT_EQ(exported.readDwgFile(path), Acad::eOk);
  std::vector<std::wstring> shown;
  for (const auto id : AcDbBlockTableRecord::cast(LiveObject(exported.ModelSpaceId()))->EntityIds()) {
    const auto& entity = *AcDbEntity::cast(LiveObject(id));
    shown.push_back(entity.DxfName() + (L" " + entity.layer().Std()));
  }
  // First comes the leftover line, then the line that the reference to the site became. The
  // reference that finds no file stays an INSERT, and the line on its layer keeps the name with
  // the bar.
  EXPECT_EQ(shown, (std::vector<std::wstring>{L"LINE site$0$TREES", L"LINE site$0$TREES", L"LINE gone|ROOFS",
                                              L"INSERT 0"}));
  const auto* const trees = AcDbLayerTableRecord::cast(LiveObject(exported.FindLayer(L"site$0$TREES")));
  ASSERT_TRUE(trees);
  // Both files know this layer: the plan says 3, the site 5, and the site wins.
  EXPECT_EQ(trees->colorIndex(), 5);
  // Nothing lies on WATER in the site, so the layer is not brought along.
  EXPECT_TRUE(exported.FindLayer(L"site$0$WATER").isNull());
}

}  // namespace
