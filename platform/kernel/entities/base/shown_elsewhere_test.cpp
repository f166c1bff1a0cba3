// Entities look in blocks and attached drawings, and taken out of them, as they do where they were made.
#include "platform/host/drawing/block.h"
#include "platform/host/drawing/tables.h"
#include "platform/kernel/entities/axis/axis_label_set.h"
#include "platform/kernel/entities/dimension/dimension.h"
#include "platform/kernel/entities/dimension/radius_dimension.h"
#include "platform/kernel/entities/table/test_sheet.h"
#include "platform/kernel/entities/text/text.h"
#include "platform/kernel/services/entity_sets.h"
#include "platform/kernel/services/styles.h"
#include "testing/drawing_test.h"
#include "testing/folder_test.h"

namespace {

// Checks that texts and shapes tell the same when a plan is put into a block, attached to another
// drawing or exploded. A test typically draws something, reads its texts or shapes, changes the
// surroundings and reads them again. Entities() stands for the drawing that is current at that
// moment, so the expected values have to be read before Attach, which saves the drawing into the
// fixture's own folder and goes on in a new one.
class ShownElsewhere : public DrawingTest {
 protected:
  // Puts the shapes of all entities into one list, in the order of the entities, so that two
  // readings can be compared index by index.
  static std::vector<DrawnShape> Shapes(const EntityIds& entities) {
    std::vector<DrawnShape> shapes;
    for (const auto id : entities) {
      const auto& drawn = AcDbEntity::cast(LiveObject(id))->GetPicture().shapes;
      shapes.insert(shapes.end(), drawn.begin(), drawn.end());
    }
    return shapes;
  }
  static std::vector<CString> Texts() {
    std::vector<CString> texts;
    for (const auto& shape : Shapes(Entities()))
      if (const auto* const text = std::get_if<DrawnText>(&shape.shape)) texts.push_back(text->text);
    return texts;
  }
  // Draws it, with its area and a dimension.
  static std::vector<CString> TextsOfRoom() {
    auto* const dimension = new TDbDimension2;
    dimension->SetStyleId(InitDimStyle(kDimLinear));
    dimension->AppendSegment(6000);
    dimension->AddToMSpace(1);
    Run(L"run SPACE 0,0 6000,0 6000,4000 0,4000 . A");
    return Texts();
  }
  // Saves the drawing and attaches it to a new one.
  void Attach(const CString& settings = L"", const CString& scale = L".") {
    // The settings run in the new drawing ahead of the attaching, so that its unit and blocks are
    // there first. They have to end with a line break, because the next command follows them
    // directly.
    Run(L"run SAVEAS \"" + File() + L"\"\nrun NEW\n" + settings + L"run ATTACH \"" + File() + L"\" . 0,0 " +
        scale + L" .");
  }
  CString File() const { return SystemPath((folder_.path / "plan.dxf").string()); }

 private:
  // GoogleTest leaves TestBody pure virtual, so the empty one is what allows this fixture to be a
  // plain member. Inside the struct, folder_ is the inherited member and not the one declared
  // below.
  struct Folder : FolderTest {
    std::filesystem::path path = folder_;
    void TestBody() override {}
  } folder_;
};

void AddMarks() {
  auto* const dimension = new TDbDimension2;
  dimension->SetStyleId(InitDimStyle(kDimLinear));
  for (const double length : {1000, 100, 2000}) dimension->AppendSegment(length);
  dimension->SetTextPos(2, {2000, 2000});
  dimension->AddToMSpace();
  dimension->AdjustDim(1);
  // This dimension is still adjusted after it was added, so it is closed here; the other entities
  // are finished before they are added.
  dimension->close();
  auto* const radius = new TDbRadiusDim;
  radius->SetStyleId(InitDimStyle(kDimRadius));
  radius->SetDimCenter({5000, 5000}), radius->SetDimEndPoint({8000, 5000});
  radius->SetTextPos({6000, 7000});
  radius->AddToMSpace(1);
  auto* const labels = new TDbAxisLabelSet;
  labels->AddAxis({{0, 0}, {0, 5000}, 0, 1}, 0, L"1", kKeepOthers);
  labels->AddAxis({{300, 0}, {300, 5000}, 0, 1}, 0, L"2", kKeepOthers);
  labels->AddToMSpace(1);
  auto* const table = new TDbSheet;
  Fill(*table, 2, 2);
  table->AddToMSpace(1);
}

TEST_F(ShownElsewhere, TakenOutOfScaledBlocks) {
  for (const wchar_t* const scale : {L"0.01", L"0.5", L"40"}) {
    acDocManager->New();
    Run(L"run WALL . . . 0,0 9000,0 .\nrun OPENING . 3000,0 . . . . .\nrun SETFIELD L bayWindow=1 .\n"
        L"run SPACE 0,0 6000,0 6000,4000 0,4000 . A\nrun STAIR . 9000,5000 . . . . . . . 1 .\n"
        L"run TRADELABEL VEK_EQUIPDIM 500,500 A . .");
    AddMarks();
    Run(CString(L"run BLOCK B 0,0 ALL .\nrun INSERT B 700,900 ") + scale + L" 30");
    const auto before = Shapes(Entities());
    Run(L"run EXPLODE L .");
    const auto after = Shapes(Entities());
    // This has to stop the test, since the loop uses one index for both lists.
    ASSERT_EQ(after.size(), before.size()) << scale;
    for (size_t i = 0; i < before.size(); i++) {
      const auto box = [i](const std::vector<DrawnShape>& shapes) {
        return Picture{{shapes[i]}, {}, {}}.Extents();
      };
      // The tolerance grows with the shape: a box with a diagonal of 5000 may shift by 0.5, one
      // with a diagonal of 50 only by 0.005.
      const double size = box(before).minPoint().distanceTo(box(before).maxPoint());
      EXPECT_LT(box(before).minPoint().distanceTo(box(after).minPoint()), 1e-4 * size) << scale << " " << i;
      EXPECT_LT(box(before).maxPoint().distanceTo(box(after).maxPoint()), 1e-4 * size) << scale << " " << i;
      if (const auto* const text = std::get_if<DrawnText>(&before[i].shape)) {
        // std::get throws if the shape at this index is no longer a text, and that fails the test
        // too.
        EXPECT_EQ(std::get<DrawnText>(after[i].shape).text, text->text) << scale;
      }
    }
    // Others may take the style of such a dimension for theirs.
    const auto* const style =
        AcDbDimStyleTableRecord::cast(LiveObject(EntitiesOf<TDbDimension2>()[0]->GetStyleId()));
    // The factor has to undo the scale of the block: at 0.5 a length of 6000 is drawn as 3000, and
    // a dimlfac of 2 brings it back to 6000.
    EXPECT_NEAR(style->dimlfac() * std::wcstod(scale, nullptr), 1, 1e-9);
  }
}

TEST_F(ShownElsewhere, AttachedToDrawingsInTheOtherUnit) {
  const CString room = L"run SPACE 0,0 6000,0 6000,4000 0,4000 . A";
  Run(room);
  const auto own = Texts();
  // At this scale the side of 6000 becomes 6 in the new drawing, yet the texts have to be those
  // read before.
  Attach(L"set METRES 1\n", L"0.001");
  EXPECT_EQ(Texts(), own);
}

// A house in a site plan that is attached once more: only the references round it within that plan count.
TEST_F(ShownElsewhere, AttachedWithABlockThatTurnsAPlanIntoMetres) {
  const auto own = TextsOfRoom();
  Run(L"run BLOCK B 0,0 ALL .\nset METRES 1\nrun INSERT B 0,0 0.001 0");
  // The style is asked for again now that the unit is metres; the dimension inside the block must
  // not change its number through that.
  InitDimStyle(kDimLinear);
  EXPECT_EQ(Texts(), own);
  Attach();
  EXPECT_EQ(Texts(), own);
}

// A detail at double size in a plan that a block turns into metres, taken apart step by step.
TEST_F(ShownElsewhere, DetailsTellTheSameWhenPlansInMetresAreTakenApart) {
  const auto own = TextsOfRoom();
  // With A at 2 inside B at 0.001, the length of 6000 is drawn as 12, so a text measured from the
  // drawn size would differ at once.
  Run(L"run BLOCK A 0,0 ALL .\nrun INSERT A 0,0 2 0\nrun BLOCK B 0,0 ALL .\nset METRES 1\n"
      L"run INSERT B 0,0 0.001 0");
  InitDimStyle(kDimLinear);
  EXPECT_EQ(Texts(), own);
  // This takes off the outer reference, to B, and leaves the one to A in the drawing.
  Run(L"run EXPLODE L .");
  EXPECT_EQ(Texts(), own);
  Attach();
  EXPECT_EQ(Texts(), own);
  // Attach saved the drawing after the first step, so the opened file goes on from there and this
  // EXPLODE takes the second step.
  Run(L"run NEW\nrun OPEN \"" + File() + L"\"\nrun EXPLODE ALL .");
  EXPECT_EQ(Texts(), own);
}

TEST_F(ShownElsewhere, MirroredTextsStayWhereTheyStand) {
  auto* const text = new TDbText;
  text->SetText(L"图例");
  text->AddToMSpace(1);
  Run(L"run BLOCK B 0,0 ALL .\nrun INSERT B 200,100 0.01 0\nrun SETFIELD L scaleX=-0.01 .\nrun EXPLODE L .");
  const auto box = Picture{Shapes(Entities()), {}, {}}.Extents();
  // The text was given no position and the block stands at 200,100, so the lower corner of its box
  // has to stay within 20 of that point after the mirroring.
  EXPECT_LT(box.minPoint().distanceTo({200, 100}), 20);
}

// A block turns the plan into metres, before or after their style has followed.
TEST_F(ShownElsewhere, DimensionsOfPlansThatBecomeMetresTellTheSame) {
  for (const bool isRenewed : {false, true}) {
    acDocManager->New();
    auto* const dimension = new TDbDimension2;
    dimension->SetStyleId(InitDimStyle(kDimLinear));
    dimension->AppendSegment(6000);
    dimension->AddToMSpace(1);
    Run(L"run BLOCK B 0,0 ALL .\nset METRES 1\nrun INSERT B 0,0 0.001 0");
    if (isRenewed) InitDimStyle(kDimLinear);
    // The segment is drawn 6 long by now, but its text has to give 6000 with the old style and
    // with the renewed one, and again once the block is gone.
    EXPECT_EQ(Texts(), std::vector<CString>{L"6000"});
    Run(L"run EXPLODE L .");
    EXPECT_EQ(Texts(), std::vector<CString>{L"6000"});
  }
}

// The other drawing has records of the same names that look otherwise.
TEST_F(ShownElsewhere, AttachedBesideOtherRecordsOfTheSameNames) {
  Run(L"run RECTANG 0,0 300,300\nrun BLOCK LAMP 0,0 L .");
  {
    // The inner scope ends the guard's hold on the style before the commands below draw with it.
    const ObjectGuard<AcDbTextStyleTableRecord> style(VekExport::GetTextStyleId(L"STANDARD"),
                                                      AcDb::kForWrite);
    style->setXScale(0.7);
  }
  Run(L"run SPACE 0,0 6000,0 6000,4000 0,4000 . A\nrun BEAM 0,0 6000,0 .");
  auto* const table = new TDbSheet;
  Fill(*table, 1, 1);
  (*table)(0, 0)->SetText(L"{BLOCK=LAMP|0|1|1|1}");
  table->AddToMSpace(1);
  const auto own = Shapes(Entities());
  // The new drawing gets a LAMP of its own, a circle instead of the square, and its STANDARD style
  // is not given the 0.7.
  Attach(L"run CIRCLE 0,0 150\nrun BLOCK LAMP 0,0 L .\n");
  const auto attached = Shapes(Entities());
  ASSERT_EQ(attached.size(), own.size());
  for (size_t i = 0; i < own.size(); i++) {
    if (const auto* const text = std::get_if<DrawnText>(&own[i].shape)) {
      EXPECT_EQ(text->look.widthFactor, 0.7);
      EXPECT_EQ(std::get<DrawnText>(attached[i].shape).look.widthFactor, 0.7);
    } else {
      // A lamp taken from the wrong drawing shows here, since a circle does not have the vertices
      // of the square.
      EXPECT_EQ(std::get<DrawnPath>(attached[i].shape).vertices, std::get<DrawnPath>(own[i].shape).vertices);
    }
    // The two ids belong to different drawings and cannot be equal, so the test compares only
    // whether a linetype is named at all.
    EXPECT_EQ(attached[i].linetype.isNull(), own[i].linetype.isNull()) << i;
  }
}

// Rooms name no text style; new texts take the current one.
TEST_F(ShownElsewhere, RoomsKeepTheirLettersWhenTheCurrentStyleChanges) {
  Run(L"run SPACE 0,0 6000,0 6000,4000 0,4000 . A");
  InitTextStyle(L"NARROW");
  Run(L"set TEXTSTYLE NARROW");
  for (const auto& shape : Shapes(Entities()))
    EXPECT_EQ(std::get<DrawnText>(shape.shape).look.widthFactor, 1);
}

}  // namespace
