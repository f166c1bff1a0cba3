// Drawings show the drawings that they refer to, and keep none of their contents.
#include "platform/host/dxf/references.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "platform/host/drawing/block.h"
#include "platform/host/drawing/copy_block.h"
#include "platform/host/drawing/database.h"
#include "platform/host/drawing/drawing_header.h"
#include "platform/host/entities/block_reference.h"
#include "platform/host/entities/dimensions.h"
#include "platform/host/entities/lines.h"
#include "platform/host/entities/texts.h"
#include "testing/folder_test.h"

namespace {

// Tests how a drawing shows other drawings, saves without their contents and finds their files
// again. The helpers build small drawings in memory; a test saves them to its folder, then reads
// the outer one back or calls LoadReferences on it. LayersIn writes down what came out as a text
// in which brackets stand for nested blocks. A drawing must be on disk before the one that shows
// it is loaded, but Attach only records a path, so files may name each other before either exists.
class References : public FolderTest {
 protected:
  // Puts the entity into model space and hands it over to the drawing. The layer is set by name
  // only after that, since a name stands for a layer only within a drawing, so one other than 0
  // must be made with AddLayer first.
  static AcDbObjectId Add(AcDbDatabase& drawing, AcDbEntity* entity, const wchar_t* layer = L"0") {
    const ObjectGuard<AcDbBlockTableRecord> space(drawing.ModelSpaceId(), AcDb::kForWrite);
    AcDbObjectId id;
    EXPECT_EQ(space->appendAcDbEntity(id, entity), Acad::eOk);
    entity->setLayer(layer);
    entity->close();
    return id;
  }
  static void AddLayer(AcDbDatabase& drawing, const wchar_t* name, int colour) {
    AcDbLayerTable* layers = nullptr;
    drawing.getSymbolTable(layers, AcDb::kForWrite);
    auto* const layer = new AcDbLayerTableRecord;
    layer->setName(name);
    layer->setColorIndex(colour);
    layers->add(layer);
    layer->close();
    layers->close();
  }
  // A block that shows another drawing, once.
  static void Attach(AcDbDatabase& drawing, const wchar_t* name, const wchar_t* path, bool overlay = false) {
    AcDbBlockTable* blocks = nullptr;
    drawing.getSymbolTable(blocks, AcDb::kForWrite);
    auto* const block = new AcDbBlockTableRecord;
    block->setName(name);
    block->setPathName(path);
    block->SetOverlay(overlay);
    blocks->add(block);
    block->close();
    blocks->close();
    Add(drawing, new AcDbBlockReference({1000, 0}, block->objectId()));
  }
  // The block must exist, since the result is dereferenced at once. Tests for a missing block ask
  // FindBlock instead.
  static const AcDbBlockTableRecord& Block(AcDbDatabase& drawing, const wchar_t* name) {
    return *AcDbBlockTableRecord::cast(LiveObject(drawing.FindBlock(name)));
  }
  // Names of the layers of what a block shows, nested blocks included.
  static CString LayersIn(AcDbDatabase& drawing, AcDbObjectId block) {
    // Layers stand in the order of the entities, each followed by a space, and a block reference
    // becomes the bracketed text of its block. A block without entities gives "()", while a
    // reference whose block is not there gives nothing; tests tell an unreadable file from a
    // reference that leads back by this.
    CString layers;
    for (const auto id : AcDbBlockTableRecord::cast(LiveObject(block))->EntityIds()) {
      const auto* const entity = AcDbEntity::cast(LiveObject(id));
      if (!entity) continue;
      const auto* const reference = AcDbBlockReference::cast(entity);
      if (!entity) continue;
      if (!reference)
        layers += CString(entity->layer()) + L" ";
      else if (LiveObject(reference->blockTableRecord()))
        layers += L"(" + LayersIn(drawing, reference->blockTableRecord()) + L") ";
    }
    return layers.TrimRight();
  }
  // The wall comes first, and tests rely on that order: its text is "WALL 0 0", and the first
  // entity of the loaded block is the wall.
  void SavePlan() {  // a wall, a line on layer 0 and a text
    AcDbDatabase plan;
    AddLayer(plan, L"WALL", 3);
    Add(plan, new AcDbLine({0, 0}, {500, 0}), L"WALL");
    Add(plan, new AcDbLine({0, 0}, {0, 500}));
    Add(plan, new AcDbText({0, 0}, L"一层", {}, 300, 0));
    ASSERT_EQ(plan.saveAs(Path("plan.dxf")), Acad::eOk);
  }
};

// Takes one sheet through four rounds: read it, change a layer's colour and save, read and save
// again, then do so without plan.dxf. The text of the first changed save is the measure for the
// later ones.
TEST_F(References, ContentsShowAndStayInTheirDrawing) {
  SavePlan();
  AcDbDatabase sheet;
  Attach(sheet, L"PLAN", L".\\plan.dxf");
  ASSERT_EQ(sheet.saveAs(Path("sheet.dxf")), Acad::eOk);

  AcDbDatabase read(false);
  ASSERT_EQ(read.readDwgFile(Path("sheet.dxf")), Acad::eOk);
  EXPECT_TRUE(read.ReferenceFaults().empty());
  // A layer of the plan gets the name of the block and a bar in front, so WALL becomes PLAN|WALL.
  // Layer 0 keeps its plain name, here for the line and the text.
  EXPECT_STREQ(LayersIn(read, read.ModelSpaceId()), L"(PLAN|WALL 0 0)");
  const auto wall = Block(read, L"PLAN").EntityIds()[0];
  AcDbEntity* entity = nullptr;
  EXPECT_EQ(acdbOpenObject(entity, wall, AcDb::kForWrite), Acad::eFromExternalReference);

  // How its layers look is for the sheet to say.
  {
    // The braces end the write access to the layer before the sheet is saved.
    const ObjectGuard<AcDbLayerTableRecord> layer(read.FindLayer(L"PLAN|WALL"), AcDb::kForWrite);
    EXPECT_EQ(layer->colorIndex(), 3);
    // The name ties the layer to the plan and can't be changed, but the colour can.
    EXPECT_NE(layer->setName(L"WALL"), Acad::eOk);
    layer->setColorIndex(5);
  }
  ASSERT_EQ(read.saveAs(Path("sheet.dxf")), Acad::eOk);
  const auto saved = Text("sheet.dxf");
  // These letters stand only in the plan's text entity, so finding them in the sheet would mean
  // that contents were written along.
  EXPECT_EQ(saved.find("一层"), std::string::npos);
  AcDbDatabase again(false);
  ASSERT_EQ(again.readDwgFile(Path("sheet.dxf")), Acad::eOk);
  // The plan still says 3 for WALL. The 5 comes from the sheet and must win when the plan is
  // loaded anew.
  EXPECT_EQ(AcDbLayerTableRecord::cast(LiveObject(again.FindLayer(L"PLAN|WALL")))->colorIndex(), 5);
  ASSERT_EQ(again.saveAs(Path("sheet.dxf")), Acad::eOk);
  // Reading and saving without a change gives the same text, so nothing piles up from one save to
  // the next.
  EXPECT_EQ(Text("sheet.dxf"), saved);

  // Without its file nothing is lost.
  std::filesystem::remove(folder_ / "plan.dxf");
  AcDbDatabase alone(false);
  ASSERT_EQ(alone.readDwgFile(Path("sheet.dxf")), Acad::eOk);
  // A missing file is told as a fault, but reading the sheet still succeeds.
  ASSERT_EQ(alone.ReferenceFaults().size(), 1u);
  EXPECT_STREQ(alone.ReferenceFaults()[0], L"找不到外部参照 PLAN: .\\plan.dxf");
  ASSERT_EQ(alone.saveAs(Path("sheet.dxf")), Acad::eOk);
  // The path and the colour 5 must now come from the sheet alone, and saving without the plan must
  // not drop them.
  EXPECT_EQ(Text("sheet.dxf"), saved);
}

// The expected scale is the millimetres in one drawing unit. Where the named unit gives letters or
// things of an unlikely size, another one is taken: letters of 0.35 in metres are 350 mm high, so
// the scale is 1000, but letters of 350 would be 350 m high, so the unit counts as a millimetre
// and the scale is 1.
TEST_F(References, AreAsLargeAsTheirLettersTell) {
  // Codes of INSUNITS, passed on to setInsunits like the constants of AcDbDatabase.
  constexpr int kInches = 1, kCentimetres = 5;
  const struct {
    // What the drawing claims as its unit; 0 names none.
    int named;
    double letters, things;  // 0: none
    double scale;
    double apart = 0;  // from the first thing to another one
    // Feet shown to the reader back up the claim of inches: letters of 6 then give 25.4, while 175
    // without feet gives 1.
    bool showsFeet = false;
  } cases[] = {{AcDbDatabase::kMillimetres, 350, 0, 1},
               {AcDbDatabase::kMetres, 0.35, 0, 1000},
               {AcDbDatabase::kMetres, 350, 0, 1},
               {AcDbDatabase::kMetres, 0, 3000, 1},
               {AcDbDatabase::kMetres, 0, 60, 1000},
               {AcDbDatabase::kMetres, 70, 0, 1},
               {AcDbDatabase::kMetres, 2.5, 6000, 1},
               {AcDbDatabase::kMillimetres, 0.35, 60, 1000},
               {AcDbDatabase::kMillimetres, 2, 100, 1},  // a detail
               {AcDbDatabase::kMillimetres, 1.75, 20, 1000, 200},
               {AcDbDatabase::kMillimetres, 2, 600, 1, 30000},  // nobody can read its letters
               {AcDbDatabase::kMillimetres, 3.5, 420, 1},       // a title frame
               {0, 3.5, 420, 1},
               {0, 2, 0, 1000},
               {0, 2.5, 6000, 1},
               {0, 350, 0, 1},
               {0, 0, 60, 1},
               {kInches, 6, 0, 25.4, 0, true},
               {kInches, 3.5, 420, 1},
               {kInches, 0.35, 60, 1000},
               {kInches, 175, 0, 1},
               {kInches, 0, 3000, 1},
               {kCentimetres, 35, 0, 10},
               {kCentimetres, 0, 600, 10}};
  // Each row starts with new databases and writes over plan.dxf, so no row sees the entities of
  // the one before.
  for (const auto& c : cases) {
    AcDbDatabase plan, sheet;
    plan.setInsunits(c.named);
    // LUNITS goes in as a raw header variable with group code 70: 4 is architectural, with feet
    // and inches, and 2 is decimal.
    static_cast<DrawingHeader*>(plan.FindObject(plan.HeaderId()))
        ->others.push_back({"$LUNITS", {{70, c.showsFeet ? "     4" : "     2"}}});
    if (c.letters > 0) Add(plan, new AcDbText({0, 0}, L"一层", {}, c.letters, 0));
    // The line starts at 0, so its length is also the extent of the drawing when nothing else is
    // there.
    if (c.things > 0) Add(plan, new AcDbLine({0, 0}, {c.things, 0}));
    // A second line of the same length stretches the extent but not the things: 20 with 200 apart
    // gives lines from 0 to 20 and from 200 to 220.
    if (c.apart > 0) Add(plan, new AcDbLine({c.apart, 0}, {c.apart + c.things, 0}));
    ASSERT_EQ(plan.saveAs(Path("plan.dxf")), Acad::eOk);
    Attach(sheet, L"PLAN", L"plan.dxf");
    // The sheet is not saved here. Its path only tells the folder in which plan.dxf is looked for.
    LoadReferences(sheet, Path("sheet.dxf"));
    EXPECT_EQ(ScaleFromUnits(Block(sheet, L"PLAN")), c.scale)
        << c.named << " " << c.letters << " " << c.things;
  }
}

// Here a shows b and b shows a again, so loading has to stop by itself. Both also show the plan,
// but a does so only as an overlay.
TEST_F(References, NestedOnesEndWhereTheyLeadBack) {
  SavePlan();
  AcDbDatabase a, b, sheet;
  AddLayer(a, L"A", 1);
  Add(a, new AcDbPoint({0, 0}), L"A");
  Attach(a, L"B", L"b.dxf");
  // An overlay shows in its own drawing but not where that drawing is itself referred to, so the
  // sheet gets the plan through b alone.
  Attach(a, L"PLAN", L"plan.dxf", true);
  Attach(b, L"A", L"a.dxf");
  Attach(b, L"PLAN", L"plan.dxf");
  Attach(sheet, L"A", L"a.dxf");
  ASSERT_EQ(a.saveAs(Path("a.dxf")), Acad::eOk);
  ASSERT_EQ(b.saveAs(Path("b.dxf")), Acad::eOk);
  ASSERT_EQ(sheet.saveAs(Path("sheet.dxf")), Acad::eOk);

  AcDbDatabase read(false);
  ASSERT_EQ(read.readDwgFile(Path("sheet.dxf")), Acad::eOk);
  // The outer brackets are A with its point on A|A, the next ones B, the innermost the plan. The
  // way from B back to A leaves nothing, not even empty brackets, and neither does the overlay in
  // A.
  EXPECT_STREQ(LayersIn(read, read.ModelSpaceId()), L"(A|A ((PLAN|WALL 0 0)))");
  ASSERT_EQ(read.saveAs(Path("again.dxf")), Acad::eOk);
  AcDbDatabase again(false);
  // Without a.dxf nothing leads to b.dxf, though that file is still there. B could come only from
  // again.dxf, which must not hold nested references.
  std::filesystem::remove(folder_ / "a.dxf");
  ASSERT_EQ(again.readDwgFile(Path("again.dxf")), Acad::eOk);
  EXPECT_FALSE(Block(again, L"A").isDependent());
  EXPECT_TRUE(again.FindBlock(L"B").isNull());
}

// Found by their files: other drawings may name them otherwise.
TEST_F(References, EachDrawingIsLoadedOnce) {
  AcDbDatabase a, b, sheet;
  AddLayer(a, L"A", 1);
  Add(a, new AcDbPoint({0, 0}), L"A");
  Add(b, new AcDbPoint({0, 0}));
  // OTHER is the file that the sheet calls A, so its contents must appear as A|A and not under a
  // second name.
  Attach(b, L"OTHER", L"a.dxf");
  // The next two lead back to the sheet and to b itself, and the last one to a file that does not
  // exist.
  Attach(b, L"UP", L"sheet.dxf");
  Attach(b, L"SELF", L"b.dxf");
  Attach(b, L"NONE", L"none.dxf");
  Attach(sheet, L"A", L"a.dxf");
  Attach(sheet, L"B", L"b.dxf");
  Attach(sheet, L"BAD", L"bad.dxf");
  ASSERT_EQ(a.saveAs(Path("a.dxf")), Acad::eOk);
  ASSERT_EQ(b.saveAs(Path("b.dxf")), Acad::eOk);
  ASSERT_EQ(sheet.saveAs(Path("sheet.dxf")), Acad::eOk);
  // This file can be found but not read, unlike none.dxf. It has to be there before the sheet is
  // read.
  std::ofstream(folder_ / "bad.dxf") << "no drawing";

  AcDbDatabase read(false);
  ASSERT_EQ(read.readDwgFile(Path("sheet.dxf")), Acad::eOk);
  // In B stand its point on 0, then A under the sheet's name for it, then "()" for NONE; UP and
  // SELF leave nothing. The last "()" is BAD.
  EXPECT_STREQ(LayersIn(read, read.ModelSpaceId()), L"(A|A) (0 (A|A) ()) ()");
  // Leading back is no fault, so only NONE and BAD are told, in the order in which they are met: B
  // is loaded before BAD.
  ASSERT_EQ(read.ReferenceFaults().size(), 2u);
  EXPECT_STREQ(read.ReferenceFaults()[0], L"找不到外部参照 NONE: none.dxf");
  EXPECT_GE(read.ReferenceFaults()[1].Find(L"bad.dxf"), 0);
}

TEST_F(References, StayFoundWhenTheDrawingMoves) {
  SavePlan();
  AcDbDatabase sheet;
  Attach(sheet, L"PLAN", L".\\plan.dxf");
  // The plan is found from the sheet's first place, and each KeepReferences then names it from a
  // new one.
  LoadReferences(sheet, Path("sheet.dxf"));
  KeepReferences(sheet, Path("below/sheet.dxf"));
  EXPECT_STREQ(Block(sheet, L"PLAN").PathName(), L"..\\plan.dxf");
  // Two folders higher up, the spelling of the path depends on where the test folder lies, so only
  // the file that it leads to is compared.
  const CString elsewhere = SystemPath((folder_.parent_path().parent_path() / "sheet.dxf").string());
  KeepReferences(sheet, elsewhere);
  EXPECT_STREQ(FindXrefFile(Block(sheet, L"PLAN").PathName(), elsewhere), Path("plan.dxf"));
  // No relative path leads from one drive to another, so the full path is kept.
  KeepReferences(sheet, L"D:\\sheet.dxf");
  EXPECT_STREQ(Block(sheet, L"PLAN").PathName(), Path("plan.dxf"));
}

TEST_F(References, AreNamedFromTheDrawingWithinAProject) {
  // Each row holds the drawing, the file it shows and the expected path. Folders match without
  // regard to case, as school and School do. Two steps up and one down stay relative, and so do
  // three up to a file lying right there, but three up and one down give the full path. So do
  // files that share nothing but the drive.
  const wchar_t* const cases[][3] = {
      {L"Z:\\school\\plans\\a.dxf", L"Z:\\School\\base\\site.dxf", L"..\\base\\site.dxf"},
      {L"Z:\\school\\plans\\1\\a.dxf", L"Z:\\school\\base\\site.dxf", L"..\\..\\base\\site.dxf"},
      {L"Z:\\school\\plans\\1\\2\\a.dxf", L"Z:\\school\\base\\site.dxf", L"Z:\\school\\base\\site.dxf"},
      {L"Z:\\school\\plans\\1\\2\\a.dxf", L"Z:\\school\\site.dxf", L"..\\..\\..\\site.dxf"},
      {L"Z:\\plans\\a.dxf", L"Z:\\server\\site.dxf", L"Z:\\server\\site.dxf"}};
  for (const auto& [drawing, file, path] : cases) EXPECT_STREQ(PathFrom(drawing, file), path) << drawing;
}

// Another building may have a drawing of that name.
TEST_F(References, ThoseFromAnotherPlaceAreNamed) {
  SavePlan();
  std::filesystem::create_directory(folder_ / "tower");
  AcDbDatabase sheet;
  // The capital P is meant: it must not count as another place when the sheet later lies beside
  // plan.dxf.
  Attach(sheet, L"PLAN", L".\\Plan.dxf");
  ASSERT_EQ(sheet.saveAs(Path("tower/sheet.dxf")), Acad::eOk);
  AcDbDatabase read(false);
  ASSERT_EQ(read.readDwgFile(Path("tower/sheet.dxf")), Acad::eOk);
  // The file is looked for in tower, found one folder higher and used, yet told as a fault with
  // both places.
  ASSERT_EQ(read.ReferenceFaults().size(), 1u);
  EXPECT_EQ(read.ReferenceFaults()[0],
            L"外部参照 PLAN 不在 .\\Plan.dxf, 已采用 " + CString(FromUtf8((folder_ / "plan.dxf").string())));
  EXPECT_STREQ(LayersIn(read, read.ModelSpaceId()), L"(PLAN|WALL 0 0)");
  // In the same folder only the case differs.
  ASSERT_EQ(sheet.saveAs(Path("sheet.dxf")), Acad::eOk);
  AcDbDatabase beside(false);
  ASSERT_EQ(beside.readDwgFile(Path("sheet.dxf")), Acad::eOk);
  EXPECT_TRUE(beside.ReferenceFaults().empty());
}

TEST_F(References, LayersGoWithThoseOfTheirDrawing) {
  SavePlan();
  AcDbDatabase sheet;
  Attach(sheet, L"PLAN", L"plan.dxf");
  // Loading before the save brings PLAN|WALL into the sheet, so that the saved file has a layer
  // that can become stale.
  LoadReferences(sheet, Path("sheet.dxf"));
  AddLayer(sheet, L"OWN", 1);
  ASSERT_EQ(sheet.saveAs(Path("sheet.dxf")), Acad::eOk);
  // This plan replaces the first one and has WALL2 but no WALL.
  AcDbDatabase plan;
  AddLayer(plan, L"WALL2", 3);
  ASSERT_EQ(plan.saveAs(Path("plan.dxf")), Acad::eOk);
  AcDbDatabase read(false);
  ASSERT_EQ(read.readDwgFile(Path("sheet.dxf")), Acad::eOk);
  // A layer with the name of a reference goes when its drawing no longer has it, but the sheet's
  // own layer stays even though no entity uses it.
  EXPECT_TRUE(read.FindLayer(L"PLAN|WALL").isNull());
  for (const wchar_t* const layer : {L"PLAN|WALL2", L"OWN"}) EXPECT_FALSE(read.FindLayer(layer).isNull());
}

TEST_F(References, AttachingIsTakenBackAsAWhole) {
  SavePlan();
  AcDbDatabase sheet;
  // The second round attaches under the same names, so whatever the first undo left behind would
  // get in its way.
  for (int i = 0; i < 2; i++) {
    sheet.undoBegin();
    Attach(sheet, L"PLAN", Path("plan.dxf"));
    // Loading happens within the undo step, so that the layers and contents it brings go back
    // together with the block.
    EXPECT_TRUE(LoadReferences(sheet, Path("sheet.dxf")).empty());
    sheet.undoEnd();
    EXPECT_STREQ(LayersIn(sheet, sheet.ModelSpaceId()), L"(PLAN|WALL 0 0)");
    EXPECT_TRUE(sheet.undoBack());
    EXPECT_TRUE(sheet.FindBlock(L"PLAN").isNull());
    EXPECT_TRUE(sheet.FindLayer(L"PLAN|WALL").isNull());
    EXPECT_STREQ(LayersIn(sheet, sheet.ModelSpaceId()), L"");
  }
}

TEST_F(References, CopiedBlocksShowThemInTheOtherDrawing) {
  SavePlan();
  AcDbDatabase sheet, other;
  Attach(sheet, L"PLAN", L"plan.dxf");
  LoadReferences(sheet, Path("sheet.dxf"));
  const AcDbObjectId copy = CopyBlock(sheet.FindBlock(L"PLAN"), other, SameName::Keep);
  // There are no brackets around the text, as the block itself is walked and not a reference to
  // it.
  EXPECT_STREQ(LayersIn(other, copy), L"PLAN|WALL 0 0");
  // The other drawing has no place of its own from which plan.dxf could be found, so the copy gets
  // the full path.
  EXPECT_STREQ(Block(other, L"PLAN").PathName(), Path("plan.dxf"));
}

TEST_F(References, BlocksOfOtherDrawingsStayThere) {
  AcDbDatabase plan, sheet;
  AcDbBlockTable* blocks = nullptr;
  plan.getSymbolTable(blocks, AcDb::kForWrite);
  auto* const door = new AcDbBlockTableRecord;
  door->setName(L"DOOR");
  blocks->add(door);
  blocks->close();
  auto* const line = new AcDbLine({0, 0}, {1, 0});
  door->appendAcDbEntity(line);
  line->close();
  door->close();
  // In the loaded plan this gives "(0)" for the line inside the door, and the dimension gives the
  // plain 0 after it.
  Add(plan, new AcDbBlockReference({1, 1}, door->objectId()));
  Add(plan, new AcDbRotatedDimension(0, {0, 0}, {10, 0}, {0, 5}));
  ASSERT_EQ(plan.saveAs(Path("plan.dxf")), Acad::eOk);
  Attach(sheet, L"PLAN", L"plan.dxf");
  ASSERT_EQ(sheet.saveAs(Path("sheet.dxf")), Acad::eOk);

  AcDbDatabase read(false);
  ASSERT_EQ(read.readDwgFile(Path("sheet.dxf")), Acad::eOk);
  EXPECT_STREQ(LayersIn(read, read.FindBlock(L"PLAN")), L"(0) 0");
  // Blocks of the plan get its name in front, as its layers do.
  const AcDbObjectId shown = read.FindBlock(L"PLAN|DOOR");
  // It may live on the stack because the append has to be refused, which leaves it with the test.
  AcDbBlockReference copy({0, 0}, shown);
  const ObjectGuard<AcDbBlockTableRecord> space(read.ModelSpaceId(), AcDb::kForWrite);
  EXPECT_EQ(space->appendAcDbEntity(&copy), Acad::eFromExternalReference);
  const ObjectGuard<AcDbTextStyleTableRecord> style(read.FindTextStyle(L"PLAN|STANDARD"), AcDb::kForWrite);
  EXPECT_EQ(style->erase(), Acad::eFromExternalReference);
  ASSERT_EQ(read.saveAs(Path("sheet.dxf")), Acad::eOk);
  // This covers the plain name and PLAN|DOOR alike, as both hold these letters.
  EXPECT_EQ(Text("sheet.dxf").find("DOOR"), std::string::npos);
}

}  // namespace
