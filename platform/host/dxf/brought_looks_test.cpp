// Entities look as the program that wrote them showed them, and their files say so again.
#include <gtest/gtest.h>

#include <QImage>
#include <filesystem>
#include <fstream>
#include <numbers>

#include "platform/host/drawing/block.h"
#include "platform/host/drawing/database.h"
#include "platform/host/entities/block_reference.h"
#include "platform/host/entities/dimensions.h"
#include "platform/host/entities/hatch.h"
#include "platform/host/entities/polyline.h"
#include "platform/host/view/plot.h"
#include "testing/folder_test.h"
#include "testing/short_dxf.h"

using std::numbers::pi;

namespace {

// Reads short DXF texts written by hand, in which a bar parts one line of the file from the next,
// and checks what their entities show. Some tests look at the shapes of GetPicture, some at pixels
// of a plotted picture and some at the saved text. Many pass through SavedTwice, which also checks
// that a saved file, read and saved again, stays the same. The databases for reading are made with
// false, so they start empty.
class BroughtLooks : public FolderTest {
 protected:
  std::string Saved(AcDbDatabase& drawing, const char* name) const {
    EXPECT_EQ(drawing.saveAs(Path(name)), Acad::eOk);
    return Text(name);
  }
  void Read(AcDbDatabase& drawing, const std::string& text) const {
    // Binary, so that bytes of any code page reach the file unchanged. The stream is a temporary
    // and closes the file before the next line reads it.
    std::ofstream(folder_ / "given.dxf", std::ios::binary) << text;
    ASSERT_EQ(drawing.readDwgFile(Path("given.dxf")), Acad::eOk) << ToUtf8(drawing.LastMessage().Std());
  }
  // What it saves, it saves again after reading it.
  std::string SavedTwice(AcDbDatabase& drawing) const {
    // Leaves once.dxf and twice.dxf in the folder, and several tests read them afterwards, so the
    // names must stay.
    const auto once = Saved(drawing, "once.dxf");
    AcDbDatabase again(false);
    EXPECT_EQ(again.readDwgFile(Path("once.dxf")), Acad::eOk);
    EXPECT_TRUE(Saved(again, "twice.dxf") == once);
    return once;
  }
  // Plots and exports take the path as the host writes it, while databases take the one from Path.
  CString PathOutside(const char* name) const { return CString((folder_ / name).wstring()); }
  QImage Picture(const char* name) const { return QImage(QString::fromStdString((folder_ / name).string())); }
  // Throws if the model space is empty, so a file that lost its entities fails the test at once.
  static AcDbObjectId First(const AcDbDatabase& drawing) {
    return AcDbBlockTableRecord::cast(LiveObject(drawing.ModelSpaceId()))->EntityIds().at(0);
  }
};

const AcDbMText* TextOf(const AcDbDimension& dimension) {
  for (const auto& piece : dimension.Pieces())
    if (const auto* const text = AcDbMText::cast(piece.get())) return text;
  return nullptr;
}

// Looks only at the corners of paths, not at points between them, so the tests ask for the ends of
// lines.
bool Draws(const AcDbEntity& entity, const AcGePoint3d& vertex) {
  for (const auto& shape : entity.GetPicture().shapes)
    if (const auto* const path = std::get_if<DrawnPath>(&shape.shape))
      for (const auto& point : path->vertices)
        if (point.isEqualTo(vertex)) return true;
  return false;
}

// The style has texts 350 high, the dimension sets 700. Its file shows a line at 4 that no style would give.
const char kDimension[] =
    "0 SECTION|2 HEADER|9 $ACADVER|1 AC1027|0 ENDSEC|"
    "0 SECTION|2 TABLES|0 TABLE|2 DIMSTYLE|5 9|100 AcDbSymbolTable|70 1|"
    "0 DIMSTYLE|105 A|100 AcDbSymbolTableRecord|100 AcDbDimStyleTableRecord|2 PLAN|70 0|40 100|140 3.5|271 "
    "0|0 ENDTAB|0 ENDSEC|"
    "0 SECTION|2 BLOCKS|0 BLOCK|5 10|100 AcDbEntity|8 0|100 AcDbBlockBegin|2 *D7|70 1|10 0|20 0|30 0|"
    "0 LINE|5 11|100 AcDbEntity|8 0|62 0|370 -2|100 AcDbLine|10 0|20 4|30 0|11 6000|21 4|31 0|"
    "0 MTEXT|5 12|100 AcDbEntity|8 0|62 3|100 AcDbMText|10 3000|20 1400|30 0|40 700|41 0|71 5|72 1|1 "
    "\\A1;6000|0 ENDBLK|5 13|0 ENDSEC|"
    "0 SECTION|2 ENTITIES|0 DIMENSION|5 20|100 AcDbEntity|8 DIM|62 1|100 AcDbDimension|2 *D7|10 6000|20 "
    "1000|30 0|11 3000|21 1400|31 0|70 32|71 5|3 PLAN|100 AcDbAlignedDimension|13 0|23 0|33 0|14 6000|24 "
    "0|34 0|50 0|100 AcDbRotatedDimension|1001 ACAD|1000 DSTYLE|1002 {|1070 140|1040 7|1002 }|0 ENDSEC";

TEST_F(BroughtLooks, DimensionsKeepThatOfTheirFileUntilTheyChange) {
  AcDbDatabase drawing(false);
  Read(drawing, Dxf(kDimension));
  const auto id = First(drawing);
  // Stays valid through the whole test: changes and undo work on this same object, so each check
  // below sees its present state.
  const auto& dimension = *AcDbRotatedDimension::cast(LiveObject(id));
  const auto height = [&] { return TextOf(dimension)->textHeight(); };
  // Makes each change a step of its own. The guard is a temporary, so the object is closed again
  // before undoEnd, and one undoBack takes back just this change.
  const auto change = [&](auto apply) {
    drawing.undoBegin();
    apply(*ObjectGuard<AcDbRotatedDimension>(id, AcDb::kForWrite));
    drawing.undoEnd();
  };
  // The number in the block of the file is 700 high, the same as the dimension's own 7 times the
  // scale of 100. The line at 4 tells whether the look is still that of the file.
  EXPECT_EQ(height(), 700);
  EXPECT_TRUE(Draws(dimension, {6000, 4}));
  // The pieces lie on layer 0 in their block and so take the layer of the dimension.
  for (const auto& shape : dimension.GetPicture().shapes) EXPECT_EQ(shape.layer, drawing.FindLayer(L"DIM"));
  // Colour 0 and weight -2 mean "by block" and must be saved like that, not as the colour 1 that
  // the dimension gives them.
  EXPECT_NE(SavedTwice(drawing).find("\n62\n0\n370\n-2\n"), std::string::npos);

  // It goes along where the dimension goes, and into copies.
  change([](auto& open) { open.transformBy(AcGeMatrix3d::translation({0, 1000, 0})); });
  EXPECT_TRUE(Draws(dimension, {6000, 1004}));
  // The copy belongs to no drawing yet and has to carry the look with it.
  const std::unique_ptr<AcDbDimension> copy(AcDbDimension::cast(dimension.clone()));
  EXPECT_TRUE(Draws(*copy, {6000, 1004}));
  // Out of a block at another scale it comes smaller.
  copy->transformBy(AcGeMatrix3d::scaling(0.5));
  // Halved, the line's end at 6000, 1004 comes to 3000, 502 and the number from 700 to 350.
  copy->ScaleLook(AcGeMatrix3d::scaling(0.5));
  EXPECT_TRUE(Draws(*copy, {3000, 502}));
  EXPECT_EQ(TextOf(*copy)->textHeight(), 350);
  AcDbDatabase moved(false);
  // Called for the file it leaves: once.dxf now holds the dimension after its move.
  SavedTwice(drawing);
  ASSERT_EQ(moved.readDwgFile(Path("once.dxf")), Acad::eOk);
  EXPECT_TRUE(Draws(*AcDbEntity::cast(LiveObject(First(moved))), {6000, 1004}));

  // Other data, another layer or style, a turn on the head: it is drawn anew, by its own settings.
  change([](auto& open) { open.setXLine2Point({7000, 0}); });
  // The second point went from 6000 to 7000 and the first stays at 0, so the number is measured
  // again.
  EXPECT_EQ(TextOf(dimension)->text(), L"7000");
  EXPECT_EQ(height(), 700);
  EXPECT_FALSE(Draws(dimension, {6000, 1004}));
  // The height of 7 that the dimension sets for itself outlives the look of the file.
  EXPECT_NE(SavedTwice(drawing).find("\n1000\nDSTYLE\n1002\n{\n1070\n140\n1040\n7.0\n"), std::string::npos);
  // The look is among the fields that a step records, so undo brings it back with the old point.
  ASSERT_TRUE(drawing.undoBack());
  EXPECT_TRUE(Draws(dimension, {6000, 1004}));
  change([](auto& open) { open.transformBy(AcGeMatrix3d::rotation(pi, AcGeVector3d::kZAxis, {0, 0})); });
  // Half a turn would carry the line's end from 6000, 1004 to here, had the old look been turned
  // along.
  EXPECT_FALSE(Draws(dimension, {-6000, -1004}));
  EXPECT_EQ(height(), 700);
  ASSERT_TRUE(drawing.undoBack());
  change([](auto& open) { open.setLayer(L"0"); });
  for (const auto& shape : dimension.GetPicture().shapes) EXPECT_EQ(shape.layer, drawing.FindLayer(L"0"));
  EXPECT_EQ(height(), 700);
  ASSERT_TRUE(drawing.undoBack());
  EXPECT_TRUE(Draws(dimension, {6000, 1004}));
  // Only the style is opened, not the dimension, so the dimension must notice by itself that its
  // style is another. Its own 7 at the new scale of 50 makes the 350 below.
  ObjectGuard<AcDbDimStyleTableRecord>(dimension.dimensionStyle(), AcDb::kForWrite)->setDimscale(50);
  EXPECT_FALSE(Draws(dimension, {6000, 1004}));
  EXPECT_EQ(height(), 350);
}

// Its file shows 700 where DIMTXT would give 350, or 3.5 without a scale.
TEST_F(BroughtLooks, NumbersOfAFixedHeightOrWithoutAScaleStayAsHighAsTheyWere) {
  // Cuts out the height that the dimension sets for itself, from its extended data up to the end
  // of the section.
  std::string fixed = kDimension;
  fixed.erase(fixed.find("|1001 ACAD"), fixed.rfind("|0 ENDSEC") - fixed.find("|1001 ACAD"));
  // Copied before the text style goes in, so that each of the two texts differs from the usual one
  // in a single respect.
  std::string unscaled = fixed;
  // A scale of 0 names no scale at all, which leaves only the 3.5 of the style to go by.
  unscaled.replace(unscaled.find("40 100|140"), 6, "40 0");
  // The dimension style now names text style B, whose fixed height is 7; at a scale of 100 that
  // makes 700.
  fixed.insert(fixed.find("271 0"), "340 B|");
  fixed.insert(fixed.find("0 TABLE|2 DIMSTYLE"),
               "0 TABLE|2 STYLE|5 7|100 AcDbSymbolTable|70 1|0 STYLE|5 B|100 AcDbSymbolTableRecord|100 "
               "AcDbTextStyleTableRecord|2 FIXED|70 0|40 7|41 1|3 txt|0 ENDTAB|");
  for (const auto& given : {fixed, unscaled}) {
    AcDbDatabase drawing(false);
    Read(drawing, Dxf(given));
    const ObjectGuard<AcDbRotatedDimension> dimension(First(drawing), AcDb::kForWrite);
    // Moving the point has the dimension drawn anew, so the 700 below is no longer simply the
    // paragraph of the file.
    dimension->setXLine2Point({7000, 0});
    EXPECT_EQ(TextOf(*dimension)->text(), L"7000");
    EXPECT_EQ(TextOf(*dimension)->textHeight(), 700);
    const std::unique_ptr<AcDbDimension> copy(AcDbDimension::cast(dimension->clone()));
    copy->transformBy(AcGeMatrix3d::scaling(0.5));
    copy->ScaleLook(AcGeMatrix3d::scaling(0.5));
    EXPECT_EQ(TextOf(*copy)->textHeight(), 350);
  }
}

// Several dimensions may share a block, which each moves to its own place.
TEST_F(BroughtLooks, DimensionsMoveTheirBlock) {
  // Group 12 says how far the block is moved. It may stand in the common part of the dimension or
  // in that of its kind, so below names the place before which it is put. From 6000 the line's end
  // comes to 6500. With the normal pointing down, the x axis of the dimension runs the other way,
  // and 500 along it leads to 5500.
  const struct {
    const char *below, *shift;
    double x;
  } cases[] = {{"|100 AcDbAlignedDimension", "|12 500|22 0|32 0", 6500},
               {"|50 0", "|12 500|22 0|32 0", 6500},
               {"|100 AcDbAlignedDimension", "|12 500|22 0|32 0|210 0|220 0|230 -1", 5500}};
  for (const auto& [below, shift, x] : cases) {
    std::string moved = kDimension;
    moved.insert(moved.find(below), shift);
    AcDbDatabase drawing(false), again(false);
    Read(drawing, Dxf(moved));
    EXPECT_TRUE(Draws(*AcDbEntity::cast(LiveObject(First(drawing))), {x, 4})) << below << shift;
    SavedTwice(drawing);
    // This text has been read and saved twice, so a shift that was applied again at each reading
    // would show as another x.
    ASSERT_EQ(again.readDwgFile(Path("twice.dxf")), Acad::eOk);
    EXPECT_TRUE(Draws(*AcDbEntity::cast(LiveObject(First(again))), {x, 4})) << below << shift;
  }
}

TEST_F(BroughtLooks, DimensionsKeepThemInReferences) {
  // The block with flag 4 below is an external reference and finds this file by its bare name, as
  // both lie in the same folder.
  std::ofstream(folder_ / "plan.dxf", std::ios::binary) << Dxf(kDimension);
  AcDbDatabase drawing(false);
  Read(drawing, Dxf("0 SECTION|2 BLOCKS|0 BLOCK|8 0|2 PLAN|70 4|10 0|20 0|1 plan.dxf|0 ENDBLK|8 0|0 ENDSEC|"
                    "0 SECTION|2 ENTITIES|0 INSERT|8 0|2 PLAN|10 0|20 0|0 ENDSEC"));
  // The first entity is the reference, so its picture must include the dimension with the look
  // from the other file.
  EXPECT_TRUE(Draws(*AcDbEntity::cast(LiveObject(First(drawing))), {6000, 4}));
}

TEST_F(BroughtLooks, ParagraphsKeepTheirMask) {
  // Group 90 with 1 takes the colour of the mask from 63, or from 421 if that is there; with 2 it
  // takes that of the background, shown as -1. A full colour is marked by 0x1000000, so 3355443,
  // which is 0x333333, becomes 0x1333333.
  const struct {
    const char* mask;
    int colour;
    const char* saved;
  } cases[] = {
      {"90 1|63 3|45 1.5|441 0", 3, "\n90\n1\n63\n3\n45\n1.5\n441\n0\n"},
      {"90 1|63 250|421 3355443|45 2|441 0", 0x1333333, "\n421\n3355443\n"},
      {"90 2|63 256|45 1.5|441 0", -1, "\n90\n2\n63\n256\n"},
  };
  for (const auto& [mask, colour, saved] : cases) {
    AcDbDatabase drawing(false);
    Read(drawing,
         Dxf(std::string("0 SECTION|2 ENTITIES|0 MTEXT|5 20|100 AcDbEntity|8 0|100 AcDbMText|10 0|20 "
                         "0|30 0|40 10|41 80|71 1|72 1|1 A|") +
             mask + "|0 ENDSEC"));
    const auto& text = *AcDbMText::cast(LiveObject(First(drawing)));
    // The mask comes first and the text second, as later shapes cover earlier ones.
    ASSERT_EQ(text.GetPicture().shapes.size(), 2u);
    const auto& box = text.GetPicture().shapes[0];
    EXPECT_EQ(box.colour, colour) << "it lies below the text";
    EXPECT_TRUE(std::get<DrawnPath>(box.shape).filled);
    // Group 45 counts in text heights and includes the text itself: 1.5 leaves half of the height
    // of 10, thus 5, and 2 leaves 10. The corner at the top right then lies at 85, 5 or 90, 10.
    const double margin = colour == 0x1333333 ? 10 : 5;
    EXPECT_TRUE(Draws(text, {80 + margin, margin})) << "as wide as the paragraph, and a margin";
    EXPECT_NE(SavedTwice(drawing).find(saved), std::string::npos) << mask;
  }
}

TEST_F(BroughtLooks, ParagraphsOfAProgramThatNeverWrapsStayOnOneLine) {
  // At a height of 100 the two words do not fit into the width of 500, so they take two lines,
  // each a shape of its own, unless the comment at the top names the program that does not wrap.
  for (const auto& [comment, lines] : {std::pair("999 dxfrw 0.6.3|", 1u), {"999 by hand|", 2u}, {"", 2u}}) {
    AcDbDatabase drawing(false), again(false);
    Read(drawing, Dxf(std::string(comment) + "0 SECTION|2 ENTITIES|0 MTEXT|100 AcDbEntity|8 0|100 AcDbMText|"
                                             "10 0|20 0|40 100|41 500|71 1|1 Ground floor|0 ENDSEC"));
    ASSERT_EQ(drawing.saveAs(Path("saved.dxf")), Acad::eOk);
    ASSERT_EQ(again.readDwgFile(Path("saved.dxf")), Acad::eOk);
    // The saved file must lead to the same number of lines as the given one.
    for (const auto* const shown : {&drawing, &again})
      EXPECT_EQ(AcDbEntity::cast(LiveObject(First(*shown)))->GetPicture().shapes.size(), lines) << comment;
  }
}

// 3000 along and 1234 up from the origin, in a system that is turned by 90 degrees.
TEST_F(BroughtLooks, OrdinatesAreMeasuredAlongTheirOwnAxes) {
  // Group 51 holds the negative of the angle of the x axis, so 270 means 90 degrees: x points up
  // and y to the left. Seen that way, the point at -1234, 3000 lies 3000 along x and 1234 along y.
  const auto ordinate = [](const char* handle, int kind) {
    return std::string("0 DIMENSION|5 ") + handle + "|100 AcDbEntity|8 0|100 AcDbDimension|10 0|20 0|70 " +
           std::to_string(kind) + "|51 270|100 AcDbOrdinateDimension|13 -1234|23 3000|14 -2000|24 3000|";
  };
  const auto expectLengths = [](const AcDbDatabase& drawing, const char* when) {
    const auto ids = AcDbBlockTableRecord::cast(LiveObject(drawing.ModelSpaceId()))->EntityIds();
    EXPECT_NEAR(AcDbDimension::cast(LiveObject(ids.at(0)))->measurement(), 3000, 1e-6) << when;
    EXPECT_NEAR(AcDbDimension::cast(LiveObject(ids.at(1)))->measurement(), 1234, 1e-6) << when;
    return ids;
  };
  AcDbDatabase drawing(false), again(false);
  // Kind 6 is an ordinate, and 64 added to it asks for the one along x. So the first measures 3000
  // and the second 1234.
  Read(drawing, Dxf("0 SECTION|2 ENTITIES|" + ordinate("20", 6 + 64) + ordinate("21", 6) + "0 ENDSEC"));
  const auto ids = expectLengths(drawing, "read");
  // The changes add up, as the mirroring meets what is already turned. Its axis passes beside the
  // origin, so the origin of the measure moves too, and lengths stay right only if they are taken
  // from that origin along the dimension's own axes.
  for (const auto& [when, change] : {std::pair("turned", AcGeMatrix3d::rotation(0.5, AcGeVector3d::kZAxis)),
                                     {"mirrored", AcGeMatrix3d().setToMirroring({3, 0}, {1, 2, 0})}}) {
    for (const auto id : ids) ObjectGuard<AcDbDimension>(id, AcDb::kForWrite)->transformBy(change);
    expectLengths(drawing, when);
  }
  Read(again, Saved(drawing, "turned.dxf"));
  expectLengths(again, "saved and read again");
}

// A red area stands behind the text in the file, but is drawn before it: in the model and in a block.
TEST_F(BroughtLooks, AreasLieWhereTheirProgramSentThem) {
  // Writes the text first and the area second, with the next handle. Without another order the
  // area would cover the text.
  const auto contents = [](int text, const std::string& owner) {
    const std::string frame = "|330 " + owner + "|100 AcDbEntity|8 0|";
    return "0 TEXT|5 " + std::to_string(text) + frame + "100 AcDbText|10 0|20 0|40 9|1 AB|0 SOLID|5 " +
           std::to_string(text + 1) + frame +
           "62 1|100 AcDbTrace|10 -9|20 -9|11 90|21 -9|12 -9|22 30|13 90|23 30|";
  };
  // The block record names its extension dictionary, which leads to the table with the order.
  const auto record = [](const char* handle, const char* extension, const char* name) {
    return std::string("0 BLOCK_RECORD|5 ") + handle + "|102 {ACAD_XDICTIONARY|360 " + extension +
           "|102 }|100 AcDbSymbolTableRecord|100 AcDbBlockTableRecord|2 " + name + "|";
  };
  // The table gives the area the sort handle 10. That is below the text's own handle, so the area
  // is drawn first although it was written later.
  const auto order = [](const char* extension, const char* block, const char* table, const char* area) {
    return std::string("0 DICTIONARY|5 ") + extension + "|330 " + block +
           "|100 AcDbDictionary|3 ACAD_SORTENTS|360 " + table + "|0 SORTENTSTABLE|5 " + table + "|330 " +
           extension + "|100 AcDbSortentsTable|330 " + block + "|331 " + area + "|5 10|";
  };
  AcDbDatabase drawing(false);
  Read(drawing,
       Dxf("0 SECTION|2 TABLES|0 TABLE|2 BLOCK_RECORD|5 9|70 2|" + record("20", "50", "*Model_Space") +
           record("21", "60", "NOTE") +
           "0 ENDTAB|0 ENDSEC|0 SECTION|2 BLOCKS|0 BLOCK|5 22|330 21|8 0|2 NOTE|70 0|10 0|20 0|" +
           contents(30, "21") + "0 ENDBLK|5 23|330 21|8 0|0 ENDSEC|0 SECTION|2 ENTITIES|" +
           contents(40, "20") +
           "0 INSERT|5 43|330 20|100 AcDbEntity|8 0|100 AcDbBlockReference|2 NOTE|10 0|20 100|0 ENDSEC|"
           "0 SECTION|2 OBJECTS|0 DICTIONARY|5 C|330 0|100 AcDbDictionary|" +
           order("50", "20", "51", "41") + order("60", "21", "61", "31") + "0 ENDSEC"));
  const auto saved = SavedTwice(drawing);
  AcDbDatabase again(false);
  ASSERT_EQ(again.readDwgFile(Path("twice.dxf")), Acad::eOk);
  // Both the given file and the one saved twice must yield this order.
  for (const AcDbDatabase* each : {&drawing, &again}) {
    const auto& space = *AcDbBlockTableRecord::cast(LiveObject(each->ModelSpaceId()));
    const auto entities = space.InDrawingOrder();
    ASSERT_EQ(entities.size(), 3u);
    // Handles are hexadecimal: the area 41 sorts as 10 and so comes before the text 40, and the
    // reference 43 stays last.
    EXPECT_EQ(entities[0].Handle(), 0x41u);
    EXPECT_EQ(entities[1].Handle(), 0x40u);
    // Inside the block the same holds for area 31 and text 30, so the text is the second of two
    // shapes.
    const auto& shapes = AcDbEntity::cast(LiveObject(entities[2]))->GetPicture().shapes;
    ASSERT_EQ(shapes.size(), 2u);
    EXPECT_TRUE(std::holds_alternative<DrawnText>(shapes[1].shape));
  }
}

// What a block leaves to its references comes from them, even from their layer.
TEST_F(BroughtLooks, PiecesShowTheColourOfTheirReference) {
  AcDbDatabase drawing(false);
  // The line at 10 takes colour and line type by block, the one at 20 those of its own layer
  // GREEN, and the one at 30 lies on layer 0, which stands for the layer of the reference. The
  // reference lies on RED and has the dashes of that layer.
  Read(drawing,
       Dxf("0 SECTION|2 TABLES|0 TABLE|2 LTYPE|70 1|0 LTYPE|2 DASH|70 0|3 |72 65|73 2|40 20|49 10|49 -10|0 "
           "ENDTAB|0 TABLE|2 LAYER|70 2|0 LAYER|2 "
           "RED|70 0|62 1|6 DASH|0 LAYER|2 GREEN|70 0|62 3|6 "
           "Continuous|0 "
           "ENDTAB|0 ENDSEC|"
           "0 SECTION|2 BLOCKS|0 BLOCK|8 0|2 B|70 0|10 0|20 0|0 LINE|8 GREEN|62 0|6 BYBLOCK|10 0|20 10|11 "
           "90|21 "
           "10|0 LINE|8 GREEN|10 0|20 20|11 90|21 20|0 LINE|8 0|10 0|20 30|11 90|21 30|0 ENDBLK|8 0|0 ENDSEC|"
           "0 SECTION|2 ENTITIES|0 INSERT|8 RED|2 B|10 0|20 0|0 ENDSEC"));
  ASSERT_EQ(PlotDrawing(drawing, PathOutside("plot.png"), 1), L"");
  // The exported drawing must look the same when plotted, so both pictures go through the same
  // check.
  ASSERT_EQ(ExportPlainDrawing(drawing, PathOutside("plain.dxf")), L"");
  AcDbDatabase plain(false);
  ASSERT_EQ(plain.readDwgFile(Path("plain.dxf")), Acad::eOk);
  ASSERT_EQ(PlotDrawing(plain, PathOutside("plain.png"), 1), L"");
  for (const char* const name : {"plot.png", "plain.png"}) {
    const QImage picture = Picture(name);
    // The picture is 2500 dots wide for a sheet of 297. The middle of the lines, at 45, 20, falls
    // on the middle of the sheet, at 148.5, 105.
    const double dots = 2500 / 297.0;
    std::vector<std::pair<bool, bool>> lines;  // red, with gaps
    for (const int y : {10, 20, 30}) {
      int red = 0, green = 0;
      for (int x = 0; x < 90; x++) {
        const QRgb at = picture.pixel(static_cast<int>((148.5 - 45 + x + 0.5) * dots),
                                      static_cast<int>(std::lround((105 + 20 - y) * dots)));
        // A lead of 50 leaves out white, black and grey, where the two channels are about equal.
        red += qRed(at) > qGreen(at) + 50;
        green += qGreen(at) > qRed(at) + 50;
      }
      // Of the 90 places, a full line colours nearly all and dashes of 10 with gaps of 10 about
      // half. So fewer than 80 means gaps, while more than 30 shows that a line is there at all.
      lines.emplace_back(red > green, red + green < 80);
      EXPECT_GT(red + green, 30) << name << y;
    }
    EXPECT_EQ(lines, (std::vector<std::pair<bool, bool>>{{true, true}, {false, false}, {true, true}}))
        << name;
  }
}

TEST_F(BroughtLooks, ColoursThatRunIntoEachOtherShowTheFirst) {
  AcDbDatabase drawing(false);
  Read(drawing,
       Dxf("0 SECTION|2 ENTITIES|0 HATCH|5 41|100 AcDbEntity|8 0|100 AcDbHatch|10 0|20 0|30 0|210 0|220 "
           "0|230 1|2 SOLID|70 1|71 0|91 1|92 3|72 0|73 1|93 3|10 0|20 0|10 9|20 0|10 9|20 9|97 0|75 0|76 "
           "1|98 0|450 1|451 0|460 0|461 0|452 0|462 0|453 2|463 0|421 13168840|463 1|421 15794160|470 "
           "LINEAR|0 ENDSEC"));
  // The first colour stands at 463 0 and the second at 463 1; the hatch is one shape in the first,
  // again marked as a full colour.
  EXPECT_EQ(AcDbEntity::cast(LiveObject(First(drawing)))->GetPicture().shapes.at(0).colour,
            0x1000000 + 13168840);
}

// In a view at 1:100 dashes are as long as beside it, if the drawing wants that.
TEST_F(BroughtLooks, SheetsMayShowLineTypesAlikeInAllViews) {
  // The view is 100 high on the sheet and shows a height of 10000. The line of 20000 is thus 200
  // long on paper, and a dash of 10 stays 10 there if the switch is on, or shrinks to 0.1.
  for (const bool onPaper : {true, false}) {
    AcDbDatabase drawing(false);
    Read(drawing,
         Dxf(std::string("0 SECTION|2 HEADER|9 $PSLTSCALE|70 ") + (onPaper ? "1" : "0") +
             "|0 ENDSEC|0 SECTION|2 TABLES|0 TABLE|2 LTYPE|70 1|0 LTYPE|2 DASH|70 0|3 |72 65|73 2|40 20|49 "
             "10|49 "
             "-10|0 ENDTAB|0 ENDSEC|0 SECTION|2 ENTITIES|0 LINE|8 0|6 DASH|10 0|20 0|11 20000|21 0|"
             "0 VIEWPORT|67 1|8 0|10 200|20 100|40 200|41 100|68 2|69 2|12 10000|22 0|45 10000|0 ENDSEC"));
    EXPECT_NE(SavedTwice(drawing).find(onPaper ? "$PSLTSCALE\n70\n1\n" : "$PSLTSCALE\n70\n0\n"),
              std::string::npos);
    // Leaves the model for the sheet, so that the plot shows the view and not the line itself.
    drawing.setTilemode(false);
    ASSERT_EQ(PlotDrawing(drawing, PathOutside("plot.png"), 1), L"");
    const QImage picture = Picture("plot.png");
    const double dots = 2500 / 420.0;
    // Rows count from the top, hence 297 - y. Two rows are tried, because a thin line may fall to
    // either side of the border between them.
    const auto isDark = [&](double x, double y) {
      const int column = static_cast<int>(x * dots), row = static_cast<int>((297 - y) * dots);
      return qGray(picture.pixel(column, row)) < 128 || qGray(picture.pixel(column, row + 1)) < 128;
    };
    int dark = 0;
    // Looks at 190 places between the ends of the line, which lie at 100 and 300. Dashes as long
    // as their gaps darken about half of them, which is 95.
    for (int x = 105; x < 295; x++) dark += isDark(x, 100);
    if (onPaper)
      EXPECT_NEAR(dark, 95, 15);
    else
      EXPECT_GT(dark, 180) << "its dashes are too fine to see";
  }
}

TEST_F(BroughtLooks, ViewsEndAtTheirOutline) {
  AcDbDatabase drawing(false);
  // Flag 65536 says that the view is cut by another entity, here the circle AA with a radius of 30
  // around the middle of the view.
  Read(drawing,
       Dxf("0 SECTION|2 ENTITIES|0 LINE|8 0|10 0|20 0|11 20000|21 0|0 CIRCLE|5 AA|67 1|8 0|10 200|20 100|40 "
           "30|"
           "0 VIEWPORT|67 1|8 0|10 200|20 100|40 200|41 100|68 2|69 2|12 10000|22 0|45 10000|90 65536|340 AA|"
           "0 ENDSEC"));
  drawing.setTilemode(false);
  ASSERT_EQ(PlotDrawing(drawing, PathOutside("plot.png"), 1), L"");
  const QImage picture = Picture("plot.png");
  const double dots = 2500 / 420.0;
  const auto isDark = [&](double x) {
    const int column = static_cast<int>(x * dots), row = static_cast<int>(197 * dots);
    return qGray(picture.pixel(column, row)) < 128 || qGray(picture.pixel(column, row + 1)) < 128;
  };
  // The circle reaches from 170 to 230. The line shows at 180 but not at 150, although that still
  // lies within the rectangle of the view, which starts at 100.
  EXPECT_TRUE(isDark(180));
  EXPECT_FALSE(isDark(150));
}

TEST_F(BroughtLooks, OldFilesSayItElsewhere) {
  AcDbDatabase drawing(false);
  Read(
      drawing,
      Dxf("0 SECTION|2 TABLES|0 TABLE|2 DIMSTYLE|70 1|0 DIMSTYLE|2 OLD|70 0|40 1|41 10|5 TICK|6 |7 _TICK|0 "
          "ENDTAB|0 ENDSEC|"
          "0 SECTION|2 BLOCKS|0 BLOCK|8 0|2 _TICK|70 0|10 0|20 0|0 LINE|8 0|10 -1|20 -1|11 1|21 1|0 ENDBLK|8 "
          "0|0 BLOCK|8 0|2 *D1|70 1|10 0|20 0|0 TEXT|8 0|10 40|20 7|40 5|1 100|0 ENDBLK|8 0|0 ENDSEC|"
          "0 SECTION|2 ENTITIES|0 POLYLINE|8 0|66 1|40 5|41 2|0 VERTEX|8 0|10 0|20 0|0 VERTEX|8 0|10 9|20 "
          "0|40 "
          "0|41 0|0 VERTEX|8 0|10 9|20 9|0 SEQEND|8 0|"
          "0 DIMENSION|8 0|2 *D1|10 100|20 5|11 50|21 9|70 0|3 OLD|13 0|23 0|14 100|24 0|0 ENDSEC"));
  const auto& entities = AcDbBlockTableRecord::cast(LiveObject(drawing.ModelSpaceId()))->EntityIds();
  const auto& vertices = AcDb2dPolyline::cast(LiveObject(entities.at(0)))->Vertices();
  // The polyline's own widths of 5 and 2 hold for vertices that name none. The zeros of the second
  // vertex are given, so they count and are not taken for missing.
  const double widths[][2] = {{5, 2}, {0, 0}, {5, 2}};
  for (size_t i = 0; i < 3; i++) {
    EXPECT_EQ(vertices.at(i).startWidth, widths[i][0]);
    EXPECT_EQ(vertices.at(i).endWidth, widths[i][1]);
  }
  const auto& dimension = *AcDbDimension::cast(LiveObject(entities.at(1)));
  ASSERT_NE(TextOf(dimension), nullptr);
  // Text and height are those in the block *D1, as nothing has changed the dimension yet.
  EXPECT_EQ(TextOf(dimension)->text(), L"100");
  EXPECT_EQ(TextOf(dimension)->textHeight(), 5);
  SavedTwice(drawing);
  // Drawn anew, its ends are the block that the style names.
  ObjectGuard<AcDbDimension>(entities.at(1), AcDb::kForWrite)->setDimensionText(L"A");
  // The style names _TICK for the second end and a size of 10. Its corner at -1, -1 becomes -10,
  // -10, and from the end of the dimension line at 100, 5 that leads to 90, -5.
  EXPECT_TRUE(Draws(dimension, {90, -5}));
}

// Some programs write layers and colours above the first name, or below the second; and endless lines as
// lines.
TEST_F(BroughtLooks, LayersStandBesideAnyNameOfAnEntity) {
  // The same four values go to one of three places in each entity, while the others stay empty.
  // The place between the two names is the usual one.
  const std::string common = "8 WALLS|62 1|370 50|420 255|";
  const auto read = [&](AcDbDatabase& drawing, const std::string& above, const std::string& between,
                        const std::string& below) {
    const auto entity = [&](const char* kind, const char* name, const char* data) {
      return kind + above + "100 AcDbEntity|" + between + name + below + data;
    };
    Read(drawing, Dxf("0 SECTION|2 ENTITIES|" +
                      entity("0 XLINE|5 20|", "100 AcDbLine|", "10 0|20 7|30 0|11 1|21 0|31 0|") +
                      entity("0 ELLIPSE|5 21|", "100 AcDbEllipse|", "10 0|20 0|30 0|11 9|21 0|31 0|40 0.5|") +
                      "0 ENDSEC"));
  };
  AcDbDatabase usual(false), above(false), below(false);
  read(usual, "", common, "");
  const auto& line = *AcDbEntity::cast(LiveObject(First(usual)));
  EXPECT_EQ(line.layerId(), usual.FindLayer(L"WALLS"));
  // The endless line runs along x through 0, 7 and is drawn as far as 1e7 from there. Its second
  // name says AcDbLine, so only the kind tells that it has no end.
  EXPECT_TRUE(Draws(line, {1e7, 7}));
  const auto saved = SavedTwice(usual);
  read(above, common, "", "");
  // Compared with the text of the usual order: equal files mean that layer, colour, weight and
  // full colour were all found in the unusual place.
  EXPECT_TRUE(SavedTwice(above) == saved);
  read(below, "", "", common);
  EXPECT_TRUE(SavedTwice(below) == saved);
}

TEST_F(BroughtLooks, LayersHaveALineTypeOfTheirOwn) {
  AcDbDatabase drawing(false);
  // A layer cannot take its line type from a layer or a block, so both names must turn into
  // Continuous.
  Read(drawing, Dxf("0 SECTION|2 TABLES|0 TABLE|2 LAYER|70 2|0 LAYER|2 A|70 0|62 7|6 ByLayer|0 LAYER|2 B|70 "
                    "0|62 7|6 BYBLOCK|0 ENDTAB|0 ENDSEC"));
  const auto continuous = drawing.FindLinetype(L"Continuous");
  for (const auto* const name : {L"0", L"A", L"B"}) {
    ObjectGuard<AcDbLayerTableRecord> layer(drawing.FindLayer(name), AcDb::kForWrite);
    EXPECT_EQ(layer->linetypeObjectId(), continuous);
    // The setter has to refuse them as well, or a change by hand would bring in what reading keeps
    // out.
    for (const auto* const other : {L"ByLayer", L"ByBlock"})
      EXPECT_NE(layer->setLinetypeObjectId(drawing.FindLinetype(other)), Acad::eOk);
  }
  const auto text = SavedTwice(drawing);
  // Starts at the first layer, as the line types listed before may themselves be called ByLayer.
  const auto layers = text.substr(text.find("\n0\nLAYER\n"));
  EXPECT_EQ(layers.find("\n6\nByLayer\n"), std::string::npos);
  EXPECT_NE(layers.find("\n6\nContinuous\n"), std::string::npos);
}

// Old files name a code page, some hold UTF-8 all the same.
TEST_F(BroughtLooks, TextsOfEveryCodePageCanBeRead) {
  // The version and the page only suggest how to read the bytes. UTF-8 is found in old files that
  // name a page, and bytes of a page in AC1032, where UTF-8 is the rule. The bytes C7 BD are valid
  // either way, and there the old file's page wins. In the last case the digit after \M+ names the
  // page for a single letter: 1 is 932, 2 is 950 and 5 is 936.
  const struct {
    const char *version, *page, *bytes;
    const wchar_t* text;
  } cases[] = {{"AC1015", "ANSI_1251", "\xCF\xEB\xE0\xED", L"План"},
               {"AC1015", "ANSI_932", "\x95\xBD\x96\xCA\x90\x7D\xC3\xBD\xC4", L"平面図ﾃｽﾄ"},
               {"AC1015", "ANSI_949", "\xC6\xF2\xB8\xE9\xB5\xB5", L"평면도"},
               {"AC1015", "ANSI_1252", "\x96 30\xB0", L"– 30°"},
               {"AC1015", "ANSI_1252", "Caf\xE9", L"Café"},
               {"AC1015", "ANSI_936", "\xC7\xBD", L"墙"},  // would be one letter in UTF-8, too
               {"AC1015", "ANSI_936", "一层", L"一层"},
               {"AC1009", "", "30° 墙", L"30° 墙"},
               {"AC1009", "", "\xC7\xBD", L"墙"},
               {"AC1032", "ANSI_1252", "План", L"План"},
               {"AC1032", "ANSI_936", "\xC7\xBD\xCC\xE5", L"墙体"},
               {"AC1015", "ANSI_936", "\\M+195BD\\M+2A4A4\\M+5C7BD", L"平中墙"}};
  for (const auto& c : cases) {
    AcDbDatabase drawing(false);
    // An empty page leaves the variable out altogether, so the file says nothing about its bytes.
    Read(drawing, Dxf(std::string("0 SECTION|2 HEADER|9 $ACADVER|1 ") + c.version +
                      (*c.page ? std::string("|9 $DWGCODEPAGE|3 ") + c.page : std::string()) +
                      "|0 ENDSEC|0 SECTION|2 ENTITIES|0 TEXT|8 0|10 0|20 0|40 3|1 " + c.bytes + "|0 ENDSEC"));
    EXPECT_EQ(CString(AcDbText::cast(LiveObject(First(drawing)))->textString()), c.text)
        << c.page << c.version;
  }
}

TEST_F(BroughtLooks, LongTextsMayBeCutWithinACharacter) {
  AcDbDatabase drawing(false);
  // The letter 墙 is E5 A2 99 in UTF-8 and is cut after its first byte, so the pieces must be
  // joined as bytes before they are turned into letters.
  Read(drawing,
       Dxf("0 SECTION|2 HEADER|9 $ACADVER|1 AC1021|0 ENDSEC|0 SECTION|2 ENTITIES|0 MTEXT|8 0|10 0|20 0|"
           "40 3|3 砖\xE5|1 \xA2\x99 M5|0 ENDSEC"));
  EXPECT_EQ(CString(AcDbMText::cast(LiveObject(First(drawing)))->contents()), L"砖墙 M5");
}

TEST_F(BroughtLooks, HatchesHeedIslandsAndTheEye) {
  // One closed loop of four corners, in the form that a hatch uses for a polyline.
  const auto square = [](int from, int to) {
    std::string loop = "92 3|72 0|73 1|93 4|";
    const int corners[][2] = {{from, from}, {to, from}, {to, to}, {from, to}};
    for (const auto& [x, y] : corners) loop += "10 " + std::to_string(x) + "|20 " + std::to_string(y) + "|";
    return loop + "97 0|";
  };
  const auto hatch = [&](int style, const char* pattern) {
    return Dxf(
        "0 SECTION|2 ENTITIES|0 HATCH|8 0|100 AcDbHatch|10 0|20 0|30 0|210 0|220 0|230 1|2 A|70 0|71 "
        "0|91 3|" +
        square(0, 100) + square(20, 80) + square(40, 60) + "75 " + std::to_string(style) +
        "|76 1|52 0|41 1|77 0|78 1|53 0|43 0|44 0|45 0|" + pattern + "|98 0|0 ENDSEC");
  };
  // The squares are 100, 60 and 20 wide. Style 0 fills every other ring, 10000 - 3600 + 400 =
  // 6800; style 1 only the outermost, 6400; and style 2 ignores the inner loops.
  const double areas[] = {10000 - 3600 + 400, 10000 - 3600, 10000};
  for (int style = 0; style < 3; style++) {
    AcDbDatabase drawing(false);
    Read(drawing, hatch(style, "46 10|79 0"));
    const auto& read = *AcDbHatch::cast(LiveObject(First(drawing)));
    double area = 0;
    EXPECT_EQ(read.getArea(area), Acad::eOk);
    EXPECT_NEAR(area, areas[style], 1e-6);
    double length = 0;  // lines 10 apart
    for (const auto& shape : read.GetPicture().shapes) {
      const auto& line = std::get<DrawnPath>(shape.shape).vertices;
      length += line[0].distanceTo(line[1]);
    }
    EXPECT_NEAR(length, areas[style] / 10, 101);
  }
  AcDbDatabase drawing(false);
  // Dots 0.1 apart in rows 0.1 apart make 1000 times 1000 on this square. Instead of so many
  // shapes it is one filled area, made paler by its alpha.
  Read(drawing, hatch(2, "46 0.1|79 2|49 0|49 -0.1"));  // a million dots
  const auto& shapes = AcDbEntity::cast(LiveObject(First(drawing)))->GetPicture().shapes;
  ASSERT_EQ(shapes.size(), 1u);
  EXPECT_TRUE(std::get<DrawnPath>(shapes[0].shape).filled);
  EXPECT_LT(shapes[0].alpha, 255);
}

// Other programs bend them by the frame, which is no part of the line.
TEST_F(BroughtLooks, SmoothedPolylinesKeepTheirFrame) {
  AcDbDatabase drawing(false);
  // Flag 16 marks the two points of the frame and flag 8 the two points of the bent line itself.
  Read(drawing, Dxf("0 SECTION|2 ENTITIES|0 POLYLINE|8 0|66 1|10 0|20 0|30 0|70 4|75 6|"
                    "0 VERTEX|8 0|10 0|20 0|30 0|70 16|0 VERTEX|8 0|10 50|20 90|30 0|70 16|"
                    "0 VERTEX|8 0|10 0|20 0|30 0|70 8|0 VERTEX|8 0|10 40|20 30|30 0|70 8|1001 ACAD|1070 5|"
                    "0 SEQEND|8 0|0 ENDSEC"));
  const ObjectGuard<AcDb2dPolyline> polyline(First(drawing), AcDb::kForWrite);
  ASSERT_TRUE(polyline);
  // Only the points of the bent line count here, not those of the frame.
  EXPECT_EQ(polyline->numVerts(), 2u);
  EXPECT_EQ(polyline->transformBy(AcGeMatrix3d::translation({1000, 0, 0})), Acad::eOk);
  EXPECT_TRUE(Draws(*polyline, {1040, 30}));
  const auto saved = SavedTwice(drawing);
  // The frame is still saved, and it has moved along: its point at 50, 90 is now at 1050, 90. The
  // extended data of the last vertex stays too.
  for (const char* const kept :
       {"\n70\n4\n75\n6\n", "\n10\n1050.0\n20\n90.0\n30\n0.0\n70\n16\n", "\n1070\n5\n"})
    EXPECT_NE(saved.find(kept), std::string::npos) << kept;
}

TEST_F(BroughtLooks, LineTypesShowTheirLetters) {
  AcDbDatabase drawing(false);
  // The pattern is a dash of 30, a gap of 15, the letter 12 high and again a gap of 15. On a line
  // of 90 the letter thus stands around 45, between two full dashes.
  Read(drawing,
       Dxf("0 SECTION|2 TABLES|0 TABLE|2 STYLE|5 3|70 1|0 STYLE|5 A|100 AcDbTextStyleTableRecord|2 "
           "STANDARD|70 0|40 0|41 1|50 0|71 0|42 3|3 txt|4 |0 ENDTAB|0 TABLE|2 LTYPE|70 1|0 LTYPE|100 "
           "AcDbLinetypeTableRecord|2 GAS|70 0|3 |72 65|73 3|40 60|49 30|74 0|49 -15|74 2|75 0|340 "
           "A|46 12|50 0|44 -6|45 -6|9 煤|49 -15|74 0|0 ENDTAB|0 ENDSEC|0 SECTION|2 ENTITIES|"
           "0 LINE|8 0|6 GAS|10 0|20 0|11 90|21 0|0 ENDSEC"));
  // The exported drawing has to show the letter as well, in whatever way it keeps it.
  ASSERT_EQ(ExportPlainDrawing(drawing, PathOutside("plain.dxf")), L"");
  AcDbDatabase plain(false);
  ASSERT_EQ(plain.readDwgFile(Path("plain.dxf")), Acad::eOk);
  for (AcDbDatabase* const each : {&drawing, &plain}) {
    ASSERT_EQ(PlotDrawing(*each, PathOutside("plot.png"), 1), L"");
    const QImage picture = Picture("plot.png");
    const double dots = 2500 / 297.0;
    int dark = 0;  // above and below the line, in the middle of its gap
    // Rows next to the line are left out, so the line itself cannot be taken for the letter. Of
    // the 44 places more than three must be dark.
    for (int x = -5; x <= 5; x++)
      for (const int y : {-3, -2, 2, 3})
        dark += qGray(picture.pixel(static_cast<int>((148.5 + x) * dots),
                                    static_cast<int>((105 + y) * dots))) < 200;
    EXPECT_GT(dark, 3);
  }
}

TEST_F(BroughtLooks, AttributeDefinitionsShowTheirTag) {
  AcDbDatabase drawing(false);
  // The first is filled in for each reference; the second has flag 2, so its text is fixed for the
  // whole block.
  const std::string definition = "0 ATTDEF|8 0|10 0|20 0|40 3|1 |3 |2 NAME|70 0|",
                    constant = "0 ATTDEF|8 0|10 0|20 9|40 3|1 A-00|3 |2 NUMBER|70 2|";
  Read(drawing, Dxf("0 SECTION|2 BLOCKS|0 BLOCK|8 0|2 B|70 0|10 0|20 0|" + definition + constant +
                    "0 ENDBLK|8 0|0 ENDSEC|0 SECTION|2 ENTITIES|" + definition + constant +
                    "0 INSERT|8 0|2 B|10 50|20 0|0 ENDSEC"));
  std::vector<CString> shown;
  for (const auto id : AcDbBlockTableRecord::cast(LiveObject(drawing.ModelSpaceId()))->EntityIds())
    for (const auto& shape : AcDbEntity::cast(LiveObject(id))->GetPicture().shapes)
      shown.push_back(std::get<DrawnText>(shape.shape).text);
  // Directly in the model both definitions show their tags. In the reference the first shows
  // nothing, as no attribute was attached, and the constant one shows its text.
  EXPECT_EQ(shown, (std::vector<CString>{L"NAME", L"NUMBER", L"A-00"}));
}

}  // namespace
