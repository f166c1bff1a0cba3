// Drawings survive their files; damaged files leave everything as it was.
#include "platform/host/dxf/drawing_file.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <numbers>

#include "platform/host/drawing/block.h"
#include "platform/host/drawing/copy_block.h"
#include "platform/host/drawing/dictionary.h"
#include "platform/host/drawing/layout.h"
#include "platform/host/dxf/dxf_text.h"
#include "platform/host/dxf/references.h"
#include "platform/host/entities/arcs.h"
#include "platform/host/entities/block_reference.h"
#include "platform/host/entities/dimensions.h"
#include "platform/host/entities/hatch.h"
#include "platform/host/entities/lines.h"
#include "platform/host/entities/polyline.h"
#include "platform/host/entities/viewport.h"
#include "platform/windows/files/paths.h"
#include "testing/folder_test.h"
#include "testing/full_disk.h"
#include "testing/short_dxf.h"

using std::numbers::pi;

namespace {

class DrawingFile : public FolderTest {
 protected:
  // Binary mode keeps the line ends as they are on disk, so that texts can be compared byte for
  // byte. A file that cannot be opened gives an empty text, not an error.
  static std::string Text(const CString& path) {
    std::ifstream file(HostPath(path), std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
  }
  // Appends to the given block, or to the model space if the id is null. The entity is still open
  // after appending and is closed here; the guard closes the block on return, so the caller may
  // open both again at once.
  static AcDbObjectId Add(AcDbDatabase& drawing, AcDbEntity* entity, AcDbObjectId block = {}) {
    ObjectGuard<AcDbBlockTableRecord> space(block.isNull() ? drawing.ModelSpaceId() : block, AcDb::kForWrite);
    AcDbObjectId id;
    EXPECT_EQ(space->appendAcDbEntity(id, entity), Acad::eOk);
    entity->close();
    return id;
  }
};

// One of everything that the host knows.
void Fill(AcDbDatabase& drawing, AcDbObjectId (*add)(AcDbDatabase&, AcDbEntity*, AcDbObjectId)) {
  // A third has no finite decimal form, and 2e6 + 1e-7 needs 14 significant digits. Both have to
  // come back from text.
  add(drawing, new AcDbLine({0.1, 0.2, 0.3}, {1.0 / 3, 2e6 + 1e-7}), {});
  add(drawing, new AcDbArc({5, 5}, 2.5, 0.15, 6.1), {});  // no degrees read as exactly the first
  add(drawing, new AcDbCircle({5, 5}, AcGeVector3d::kXAxis, 2), {});
  auto* const polyline = new AcDbPolyline;
  polyline->addVertexAt(0, {0, 0}, 0.5, 1, 2);
  polyline->addVertexAt(1, {10, 0});
  // A bulge is the tangent of a quarter of the arc's angle, so -1 is a clockwise half circle. It
  // belongs to the segment that starts here, which in this closed polyline runs from (10, 10) back
  // to (0, 0).
  polyline->addVertexAt(2, {10, 10}, -1);
  polyline->setClosed(true);
  polyline->setColorIndex(3);
  add(drawing, polyline, {});
  // The string holds what a DXF value can stumble over: characters beyond ASCII, carets, which
  // introduce control characters there, and the sequences %%d and \U+4E2D, which have a meaning of
  // their own.
  auto* const text = new AcDbText({100, 0}, L"轴线 ^U2^U 50%%d\\U+4E2D", {}, 3.5, pi / 6);
  text->setJustification(AcDb::kJustMidCenter);
  text->setAlignmentPoint({100, 0});
  text->setVisibility(AcDb::kInvisible);
  add(drawing, text, {});
  auto* const paragraph = new AcDbMText;
  // DXF puts at most 250 characters into one group of such contents, so more than 600 need several
  // groups, to be joined again in order. The raw line break and tab at the end must be escaped,
  // since a line break would otherwise end the value.
  paragraph->setContents(CString(std::wstring(600, L'长')) + L"\\P{\\H5;b}\n\tc");
  paragraph->setAttachment(5);
  paragraph->setRotation(0.3);
  add(drawing, paragraph, {});
  // Measured along the y axis, this one shows 1000 and not the distance between its points. The
  // aligned one below measures 5, from (0, 0) to (3, 4), and <> in its text stands for that value.
  add(drawing, new AcDbRotatedDimension(pi / 2, {0, 0}, {200, 1000}, {300, 500}), {});
  add(drawing, new AcDbAlignedDimension({0, 0}, {3, 4}, {0, 10}, L"<>米"), {});
  add(drawing, new AcDbPoint({1, 2, 3}), {});
  // The corners of a solid go in a zigzag, so these four make a square: the third lies above the
  // first and the fourth above the second.
  add(drawing, new AcDbSolid({0, 0}, {1, 0}, {0, 1}, {1, 1}), {});

  AcDbBlockTable* blocks = nullptr;
  drawing.getSymbolTable(blocks, AcDb::kForWrite);
  auto* const block = new AcDbBlockTableRecord;
  AcDbObjectId blockId;
  block->setName(L"门 1");
  block->setOrigin({10, 5});
  blocks->add(blockId, block);
  // The record and the table are closed before the next lines, because add opens the record for
  // writing itself.
  block->close();
  blocks->close();
  add(drawing, new AcDbLine({10, 5}, {20, 5}), blockId);
  add(drawing, new AcDbAttributeDefinition({10, 5}, L"M1", L"NO", L"编号"), blockId);
  // The insertion point equals the origin of the block, so without rotation the content would lie
  // where it was drawn. With the quarter turn below, the end of its line goes from (20, 5) to (10,
  // 15).
  const auto reference = add(drawing, new AcDbBlockReference({10, 5}, blockId), {});
  ObjectGuard<AcDbBlockReference> open(reference, AcDb::kForWrite);
  open->setRotation(pi / 2);
  // The attribute has the tag NO of the definition in the block, but a value of its own. Appending
  // leaves it open, so it is closed here.
  auto* const attribute = new AcDbAttribute({10, 5}, L"M1521", L"NO");
  open->appendAttribute(attribute);
  attribute->close();
  auto* const viewport = new AcDbViewport;
  // At a scale of 0.01 the 100 by 50 on paper show 10000 by 5000 units of the model.
  viewport->setWidth(100), viewport->setHeight(50), viewport->setCustomScale(0.01);
  add(drawing, viewport, drawing.PaperSpaceId());
  AcDbDictionary* groups = nullptr;
  drawing.getGroupDictionary(groups, AcDb::kForWrite);
  auto* const group = new AcDbGroup;
  AcDbObjectId groupId;
  groups->setAt(L"*U", group, groupId);
  // A group knows its members by id, so it comes back whole only if the reference keeps its handle
  // in the file.
  group->append(reference);
  group->close();
  groups->close();
}

// Entities of a space, in drawing order.
std::vector<const AcDbEntity*> EntitiesOf(const AcDbDatabase& drawing) {
  // Only the model space is searched, and ids that lead to no entity are passed over. The pointers
  // belong to the drawing's present content; after a readDwgFile they have to be fetched again, as
  // that exchanges the content.
  std::vector<const AcDbEntity*> entities;
  for (const auto id : AcDbBlockTableRecord::cast(LiveObject(drawing.ModelSpaceId()))->EntityIds())
    if (const auto* const entity = AcDbEntity::cast(LiveObject(id))) entities.push_back(entity);
  return entities;
}

TEST_F(DrawingFile, EverythingSurvives) {
  AcDbDatabase drawing;
  Fill(drawing, Add);
  // Model and paper space each have their own coordinate system. This call sets that of the model;
  // after setTilemode(false) the second call sets that of the paper.
  drawing.SetUcs({1, 2}, AcGeVector3d::kYAxis, -AcGeVector3d::kXAxis);
  drawing.setTilemode(false);
  drawing.SetUcs({3, 4}, AcGeVector3d::kXAxis, AcGeVector3d::kYAxis);
  ASSERT_EQ(drawing.saveAs(Path("a.dwg")), Acad::eOk);
  // False makes a drawing without the usual tables, so whatever is found in it later came from the
  // file.
  AcDbDatabase read(false);
  ASSERT_EQ(read.readDwgFile(Path("a.dwg")), Acad::eOk) << ToUtf8(read.LastMessage().Std());
  ASSERT_EQ(read.saveAs(Path("b.dwg")), Acad::eOk);
  // A second writing shows what the reader lost or changed. What the writer leaves out would be
  // missing from both texts, which is why the entities themselves are compared further down.
  EXPECT_TRUE(Text(Path("a.dwg")) == Text(Path("b.dwg")));
  EXPECT_EQ(read.ucsorg(), AcGePoint3d(3, 4));
  // The model's origin (1, 2) plus one step along its x axis, which is the world's y axis, gives
  // (1, 3). The origin (3, 4) checked above is that of the paper space, which is current.
  EXPECT_EQ(read.ModelUcs() * AcGePoint3d(1, 0), AcGePoint3d(1, 3));

  const auto before = EntitiesOf(drawing), after = EntitiesOf(read);
  ASSERT_EQ(before.size(), after.size());
  for (size_t i = 0; i < before.size(); i++) {
    const auto kind = ToUtf8(before[i]->DxfName());
    AcDbExtents a, b;
    // The results are compared with each other and not with eOk, so a kind without extents passes
    // as long as it has none after reading either.
    EXPECT_EQ(before[i]->getGeomExtents(a), after[i]->getGeomExtents(b)) << kind;
    EXPECT_TRUE(a.minPoint() == b.minPoint() && a.maxPoint() == b.maxPoint()) << kind;
    EXPECT_EQ(before[i]->colorIndex(), after[i]->colorIndex()) << kind;
    EXPECT_EQ(before[i]->visibility(), after[i]->visibility()) << kind;
    // Whole ids would differ, since they also carry the number of their drawing. The handle is the
    // part that the file keeps.
    EXPECT_EQ(before[i]->objectId().Handle(), after[i]->objectId().Handle()) << kind;
  }
}

TEST_F(DrawingFile, OrderAndErasedOnes) {
  AcDbDatabase drawing;
  const auto a = Add(drawing, new AcDbLine({1, 0}, {2, 0})), b = Add(drawing, new AcDbLine({3, 0}, {4, 0}));
  Add(drawing, new AcDbLine({5, 0}, {6, 0}));
  // The temporary guard ends with the statement, so the line is closed again before the drawing is
  // saved.
  ObjectGuard<AcDbLine>(b, AcDb::kForWrite)->erase();
  ASSERT_EQ(drawing.saveAs(Path("a.dwg")), Acad::eOk);
  // A drawing may take in its own file: ids of before open nothing then.
  ASSERT_EQ(drawing.readDwgFile(Path("a.dwg")), Acad::eOk);
  // The line itself is back under the same handle, but the content now has another number, so the
  // old id no longer matches.
  EXPECT_FALSE(a.isValid());
  const auto lines = EntitiesOf(drawing);
  ASSERT_EQ(lines.size(), 2u);
  // With the middle line left out of the file, the first and the third remain, still in the order
  // in which they were added.
  EXPECT_LT(lines[0]->objectId(), lines[1]->objectId());
  EXPECT_EQ(AcDbLine::cast(lines[1])->startPoint(), AcGePoint3d(5, 0));
}

TEST_F(DrawingFile, DamagedOnesChangeNothing) {
  AcDbDatabase drawing;
  Fill(drawing, Add);
  ASSERT_EQ(drawing.saveAs(Path("whole.dwg")), Acad::eOk);
  const auto whole = Text(Path("whole.dwg"));
  // The drawing is filled beforehand, so a failed reading that emptied it or added to it would
  // show in this count.
  const auto count = EntitiesOf(drawing).size();
  const auto notANumber = [&] {
    auto text = whole;
    // This finds the radius 2.5 of the arc from Fill. The offset 4 skips the line end, the code 40
    // and its line end, so exactly the three characters of the value are replaced. Changing that
    // radius in Fill means changing it here.
    const size_t radius = text.find("\n40\n2.5\n");
    return text.replace(radius + 4, 3, "2,5");
  }();
  // Erasing the first ENDSEC leaves a section that runs straight into the start of the next one.
  const std::string end = "0\nENDSEC\n", withoutEnd = std::string(whole).erase(whole.find(end), end.size());
  // Each damaged text comes with a piece of the message expected for it. The second loses just its
  // last four characters, EOF and the line end, and so stops after a bare group code 0.
  const std::pair<std::string, const wchar_t*> cases[] = {
      {whole.substr(0, whole.size() / 2), L"不完整"},
      {whole.substr(0, whole.size() - 4), L"不完整"},
      {notANumber, L"已损坏"},
      {withoutEnd, L"有一段没有结束"},
      {whole.substr(0, whole.rfind("0\nEOF")) + "0\nSECTION\n2\nENTITIES\n0\nENDSEC\n0\nEOF\n",
       L"ENTITIES 段重复"},
      {"PK\x03\x04 no drawing at all", L"不是图形文件"},
      {"", L"不完整"},
  };
  for (const auto& [text, message] : cases) {
    // The stream is a temporary: it is flushed and closed at the end of this statement, before the
    // file is read. The same name serves all cases, as opening it cuts off the old content.
    std::ofstream(HostPath(Path("bad.dwg")), std::ios::binary) << text;
    EXPECT_NE(drawing.readDwgFile(Path("bad.dwg")), Acad::eOk);
    // Find gives the position of the piece or -1, so the rest of the message may change freely.
    EXPECT_GE(drawing.LastMessage().Find(message), 0) << ToUtf8(drawing.LastMessage().Std());
    EXPECT_EQ(EntitiesOf(drawing).size(), count);
  }
  AcDbDatabase empty(false);
  AcDbBlockTable* table = nullptr;
  EXPECT_NE(empty.readDwgFile(Path("missing.dwg")), Acad::eOk);
  // An empty path must fail as well. After both failures the drawing still has no tables, which
  // the next line checks.
  EXPECT_NE(empty.readDwgFile(L""), Acad::eOk);
  EXPECT_NE(empty.getSymbolTable(table, AcDb::kForRead), Acad::eOk);

  // A disk that fills up leaves the old file.
  {
    // Room for half the text makes the writing break off midway. The limit lasts until the end of
    // this block, and the later savings need it gone.
    const FullDisk disk(whole.size() / 2);
    EXPECT_NE(drawing.saveAs(Path("whole.dwg")), Acad::eOk);
    EXPECT_GE(drawing.LastMessage().Find(L"磁盘空间不足"), 0);
  }
  // The folder "no" does not exist, and saving does not create it.
  EXPECT_NE(drawing.saveAs(Path("no/whole.dwg")), Acad::eOk);
  EXPECT_GE(drawing.LastMessage().Find(L"文件夹不存在"), 0);
  EXPECT_TRUE(Text(Path("whole.dwg")) == whole);
  // The two are whole.dwg and bad.dwg. A third would be a leftover of one of the failed savings.
  EXPECT_EQ(std::distance(std::filesystem::directory_iterator(folder_), {}), 2)
      << "nothing is left beside it";
  ASSERT_EQ(drawing.saveAs(Path("whole.dwg"), true), Acad::eOk);
  // The backup must hold the bytes from before the saving. A copy made too late would hold the new
  // text.
  EXPECT_TRUE(Text(Path("whole.bak")) == whole);
}

TEST_F(DrawingFile, OldFilesWithoutHandlesInCodePage936) {
  // Dxf takes groups as code, space and value, parted by bars. None of these has a handle, no
  // table declares the layers, block A holds B, which comes after it, and RING holds itself. The
  // words in code page 936 are those that the expectations below spell out.
  std::ofstream(HostPath(Path("old.dxf")), std::ios::binary)
      << Dxf("0 SECTION|2 HEADER|9 $ACADVER|1 AC1009|9 $CLAYER|8 \xD6\xE1\xCF\xDF|0 ENDSEC|"
             "0 SECTION|2 BLOCKS|0 BLOCK|8 0|2 A|70 0|10 1|20 0|30 0|0 INSERT|8 0|2 B|10 0|20 0|0 ENDBLK|"
             "0 BLOCK|8 0|2 B|70 0|10 0|20 0|30 0|0 LINE|8 0|10 0|20 0|11 5|21 0|0 ENDBLK|"
             "0 BLOCK|8 0|2 RING|10 0|20 0|30 0|0 LINE|8 0|10 0|20 0|11 5|21 0|0 INSERT|8 0|2 RING|10 0|20 "
             "0|0 ENDBLK|"
             "0 ENDSEC|"
             "0 SECTION|2 ENTITIES|0 INSERT|8 0|2 A|10 101|20 0|"
             "0 TEXT|8 \xD6\xE1\xCF\xDF|10 0|20 0|40 3|1 \xB5\xD8\xC3\xE6 %%p0.000|"
             "0 ARC|8 0|10 -10|20 0|40 5|50 0|51 90|210 0|220 0|230 -1|"
             "0 POLYLINE|8 0|66 1|70 1|0 VERTEX|8 0|10 0|20 0|42 1|0 VERTEX|8 0|10 4|20 0|0 SEQEND|8 0|"
             "0 POINT|8 0|10 7|20 8|0 ENDSEC");
  AcDbDatabase drawing(false);
  ASSERT_EQ(drawing.readDwgFile(Path("old.dxf")), Acad::eOk) << ToUtf8(drawing.LastMessage().Std());
  const auto entities = EntitiesOf(drawing);
  // They are the reference, the text, the arc, the polyline and the point. VERTEX and SEQEND
  // belong to the polyline and do not count as entities of the space.
  ASSERT_EQ(entities.size(), 5u);
  AcDbExtents box;
  entities[0]->getGeomExtents(box);
  // A is inserted at x = 101 and has its base point at 1, so the content of B, which starts at 0,
  // begins at 101 - 1 = 100.
  EXPECT_EQ(box.minPoint(), AcGePoint3d(100, 0)) << "a block may stand before the one it holds";
  EXPECT_STREQ(AcDbText::cast(entities[1])->textString(), L"地面 %%p0.000");
  EXPECT_EQ(entities[1]->layer(), L"轴线");
  // The file has no layer table: the current layer and that of the text are just the same name,
  // and must lead to one layer and not to two.
  EXPECT_EQ(entities[1]->layerId(), drawing.clayer());
  // Seen from below: mirrored, and still counter-clockwise.
  const auto* const arc = AcDbArc::cast(entities[2]);
  EXPECT_EQ(arc->center(), AcGePoint3d(10, 0));
  // With the normal (0, 0, -1) the arc's own x axis points to the world's -x. Its centre -10
  // becomes 10, its start at 0 degrees becomes pi and its end at 90 becomes pi / 2. Start and end
  // then change places, to run counter-clockwise.
  EXPECT_NEAR(arc->startAngle(), pi / 2, 1e-12);
  EXPECT_NEAR(arc->endAngle(), pi, 1e-12);
  EXPECT_EQ(AcDb2dPolyline::cast(entities[3])->numVerts(), 2u);
  // A block that shows itself would keep whoever explodes it busy for ever.
  EXPECT_EQ(AcDbBlockTableRecord::cast(LiveObject(drawing.FindBlock(L"RING")))->EntityIds().size(), 1u);
  // Saving in the new form works although no object in the old file had a handle.
  EXPECT_EQ(drawing.saveAs(Path("new.dxf")), Acad::eOk);
}

TEST_F(DrawingFile, KeepsWhatOtherProgramsWrote) {
  // The numbers are spelled as in the file below, 1 and not 1.0: an entity that nobody changed
  // must come out with its groups as they were.
  const std::string ellipse = "100\nAcDbEllipse\n10\n1\n20\n2\n30\n0\n40\n0.5\n";
  // The reference with handle 21 leads to its clip boundary in steps: extension dictionary 30, its
  // entry ACAD_FILTER with dictionary 31, and the entry SPATIAL there with the filter 32. A lost
  // link anywhere would lose the boundary.
  std::ofstream(HostPath(Path("other.dxf")), std::ios::binary) << Dxf(
      "0 SECTION|2 HEADER|9 $ACADVER|1 AC1027|9 $INSUNITS|70 4|0 ENDSEC|"
      "0 SECTION|2 BLOCKS|0 BLOCK|5 10|100 AcDbEntity|8 0|100 AcDbBlockBegin|2 B|10 0|20 0|30 0|"
      "0 LINE|5 11|100 AcDbEntity|8 0|100 AcDbLine|10 0|20 0|11 50|21 0|0 ENDBLK|5 12|0 ENDSEC|"
      "0 SECTION|2 ENTITIES|0 ELLIPSE|5 20|330 0|100 AcDbEntity|8 W|370 30|100 AcDbEllipse|10 1|20 2|30 0|40 "
      "0.5|"
      "0 INSERT|5 21|102 {ACAD_XDICTIONARY|360 30|102 }|330 0|100 AcDbEntity|8 0|440 16777216|"
      "100 AcDbBlockReference|2 B|10 100|20 0|30 0|"
      "0 HATCH|5 22|100 AcDbEntity|8 0|440 33554559|100 AcDbHatch|10 0|20 0|30 0|210 0|220 0|230 1|2 "
      "SOLID|70 1|71 0|91 2|"
      "92 3|72 0|73 1|93 4|10 0|20 0|10 10|20 0|10 10|20 10|10 0|20 10|97 0|"
      "92 1|93 1|72 2|10 5|20 5|40 2|50 0|51 360|73 1|97 0|75 0|76 1|98 0|0 ENDSEC|"
      "0 SECTION|2 OBJECTS|0 DICTIONARY|5 1|330 0|100 AcDbDictionary|3 X|350 2|"
      "0 MATERIAL|5 2|330 1|100 AcDbMaterial|1 brick|"
      "0 DICTIONARY|5 30|330 21|100 AcDbDictionary|280 1|3 ACAD_FILTER|360 31|"
      "0 DICTIONARY|5 31|330 30|100 AcDbDictionary|280 1|3 SPATIAL|360 32|"
      "0 SPATIAL_FILTER|5 32|330 31|100 AcDbFilter|100 AcDbSpatialFilter|70 2|10 110|20 0|10 120|20 10|"
      "210 0|220 0|230 1|11 0|21 0|31 0|71 1|72 0|73 0|"
      "40 1|40 0|40 0|40 -100|40 0|40 1|40 0|40 0|40 0|40 0|40 1|40 0|"
      "40 1|40 0|40 0|40 0|40 0|40 1|40 0|40 0|40 0|40 0|40 1|40 0|0 ENDSEC");
  AcDbDatabase drawing(false);
  ASSERT_EQ(drawing.readDwgFile(Path("other.dxf")), Acad::eOk) << ToUtf8(drawing.LastMessage().Std());
  const auto entities = EntitiesOf(drawing);
  ASSERT_EQ(entities.size(), 3u);
  EXPECT_STREQ(entities[0]->DxfName(), L"ELLIPSE");
  EXPECT_EQ(entities[0]->layer(), L"W");
  EXPECT_EQ(entities[1]->transparency().alpha, 255);  // that of its block
  // 33554559 is 0x0200007F, and the lowest byte, 0x7F, is the 127.
  EXPECT_EQ(entities[2]->transparency().alpha, 127);
  double area = 0;
  EXPECT_EQ(dynamic_cast<const AcDbHatch*>(entities[2])->getArea(area), Acad::eOk);
  // The outer loop is a square of 10 by 10, and the circle of radius 2 inside is a hole, so 4 * pi
  // is taken off.
  EXPECT_NEAR(area, 100 - 4 * pi, 1e-9);

  // A clip boundary goes along with its reference, and with copies of it.
  ObjectGuard<AcDbBlockReference> reference(entities[1]->objectId(), AcDb::kForWrite);
  ASSERT_EQ(AcDbIndexFilterManager::numFilters(reference), 1);
  reference->setPosition({200, 0});
  // The copy is made after the move, so it too stands at (200, 0) and must show the same clipped
  // part.
  auto* const copy = AcDbBlockReference::cast(reference->clone());
  // The original is closed before the drawing is saved and read again.
  reference.Close();
  Add(drawing, copy);
  ASSERT_EQ(drawing.saveAs(Path("again.dxf")), Acad::eOk);
  const auto text = Text(Path("again.dxf"));
  for (const auto& kept : {ellipse, std::string("370\n30\n"), std::string("100\nAcDbMaterial\n1\nbrick\n"),
                           std::string("$INSUNITS\n70\n4\n")})
    EXPECT_NE(text.find(kept), std::string::npos) << kept;
  ASSERT_EQ(drawing.readDwgFile(Path("again.dxf")), Acad::eOk);
  const auto again = EntitiesOf(drawing);
  ASSERT_EQ(again.size(), 4u);
  // The original is still the second entity; the copy was appended last.
  for (const auto* const entity : {again[1], again[3]}) {
    const auto* const clipped = AcDbBlockReference::cast(entity);
    AcDbFilter* filter = nullptr;
    ASSERT_EQ(AcDbIndexFilterManager::getFilter(clipped, 0, AcDb::kForRead, filter), Acad::eOk);
    const auto& clip = AcDbSpatialFilter::cast(filter)->Boundary();
    // The boundary is stored as it lay when it was made. Its inverse matrix takes the points back
    // into the block, and the present transform takes them out again: 110 - 100 + 200 = 210.
    const auto toWorld = clipped->blockTransform() * clip.inverseBlockTransform;
    EXPECT_EQ(toWorld * AcGePoint3d(clip.points[0].x, clip.points[0].y), AcGePoint3d(210, 0));
    EXPECT_EQ(toWorld * AcGePoint3d(clip.points[1].x, clip.points[1].y), AcGePoint3d(220, 10));
    filter->close();
  }
}

// What other programs put into tables and known entities. Each text stands in the file, and has to stand
// there again.
TEST_F(DrawingFile, KeepsEveryGroupOfKnownThings) {
  // The pieces are built into the file below and looked for in what is written, so they use the
  // writer's spelling: 950.0 for a real number, 3 for a whole one. Where figures depend on each
  // other they agree, as the dashes 500, 200 and 250 of the line type make up its length 950.
  const std::string
      layerStates = "5 27D|102 {ACAD_XDICTIONARY|360 50|102 }|",
      gasPipe =
          "73 3|40 950.0|49 500.0|74 0|49 -200.0|74 2|75 0|340 31|46 100.0|50 90.0|44 -100.0|45 -50.0|9 GAS|"
          "49 -250.0|74 0|",
      shapeFile = "5 31|330 30|100 AcDbSymbolTableRecord|100 AcDbTextStyleTableRecord|2 |70 1|",
      upright = "2 UPRIGHT|70 4|40 0.0|41 1.0|50 0.0|71 6|", door = "1 |4 一扇门|",
      equalScale = "2 DOOR|340 0|280 1|281 1|70 4|", boundary = "102 {ACAD_REACTORS|330 61|102 }|330 20|",
      vertices = "10 0.0|20 0.0|91 7|10 9.0|20 0.0|91 8|",
      hatch =
          "2 SOLID|70 1|71 1|91 1|92 3|72 0|73 1|93 3|10 0.0|20 0.0|10 9.0|20 0.0|10 9.0|20 9.0|"
          "97 1|330 60|75 0|76 1|47 0.5|98 1|10 5.0|20 1.0|450 0|",
      slant = "50 0.0|52 75.0|", horizontal = "51 10.0|", turnedText = "53 20.0|",
      unknownClass = "100 OtherData|90 3|300 x|",
      view = "16 0.0|26 -1.0|36 1.0|17 7.0|27 0.0|37 0.0|45 20000.0|90 81920|340 60|331 34|",
      columns =
          "101 Embedded Object|70 1|10 1.0|20 0.0|30 0.0|11 0.0|21 0.0|31 0.0|40 60.0|41 9.0|42 126.0|"
          "43 9.0|71 2|72 2|44 60.0|45 6.0|73 0|74 0|46 9.0|46 8.0|",
      bodies = "0 SECTION|2 ACDSDATA|70 2|71 1|0 ACDSRECORD|90 0|2 AcDbDs::ID|280 10|320 41|0 ENDSEC";
  // These groups recur in the records and entities below. 330 20 names the owner, the model space,
  // and the leading bar lets the second piece follow a handle directly.
  const std::string record = "100 AcDbSymbolTableRecord|", entity = "|330 20|100 AcDbEntity|8 0|";
  std::ofstream(HostPath(Path("other.dxf")), std::ios::binary) << Dxf(
      "0 SECTION|2 HEADER|9 $ACADVER|1 AC1032|0 ENDSEC|0 SECTION|2 TABLES|"
      "0 TABLE|2 LAYER|" +
      layerStates + "330 0|100 AcDbSymbolTable|70 1|0 LAYER|5 34|" + record +
      "100 AcDbLayerTableRecord|2 FURNITURE|70 0|62 1|0 ENDTAB|"
      "0 TABLE|2 LTYPE|5 28|100 AcDbSymbolTable|70 1|0 LTYPE|5 29|" +
      record + "100 AcDbLinetypeTableRecord|2 GAS|70 0|3 |72 65|" + gasPipe +
      "0 ENDTAB|"
      "0 TABLE|2 STYLE|5 30|100 AcDbSymbolTable|70 2|0 STYLE|" +
      shapeFile + "40 0|41 1|50 0|71 0|42 1|3 ltypeshp.shx|4 |0 STYLE|5 32|" + record +
      "100 AcDbTextStyleTableRecord|" + upright +
      "42 1|3 txt|4 |0 ENDTAB|"
      // A name where a handle belongs leads to nothing.
      "0 TABLE|2 DIMSTYLE|5 38|100 AcDbSymbolTable|70 1|0 DIMSTYLE|105 39|" +
      record +
      "100 AcDbDimStyleTableRecord|2 D|70 0|340 standard|341 |0 ENDTAB|"
      "0 TABLE|2 BLOCK_RECORD|5 48|100 AcDbSymbolTable|70 3|0 BLOCK_RECORD|5 20|" +
      record + "100 AcDbBlockTableRecord|2 *Model_Space|0 BLOCK_RECORD|5 21|" + record +
      "100 AcDbBlockTableRecord|2 *Paper_Space|0 BLOCK_RECORD|5 22|" + record + "100 AcDbBlockTableRecord|" +
      equalScale +
      "0 ENDTAB|0 ENDSEC|"
      "0 SECTION|2 BLOCKS|0 BLOCK|5 23|100 AcDbEntity|8 0|100 AcDbBlockBegin|2 DOOR|70 0|10 0|20 0|30 0|3 "
      "DOOR|" +
      door +
      "0 LINE|5 25|100 AcDbEntity|8 0|6 GAS|100 AcDbLine|10 0|20 0|11 9|21 0|0 ENDBLK|5 24|0 ENDSEC|0 "
      "SECTION|2 ENTITIES|0 LWPOLYLINE|5 60|" +
      boundary + "100 AcDbEntity|8 0|100 AcDbPolyline|90 2|70 1|" + vertices + "0 HATCH|5 61" + entity +
      "100 AcDbHatch|10 0|20 0|30 0|210 0|220 0|230 1|" + hatch + "0 DIMENSION|5 62" + entity +
      "100 AcDbDimension|2 *D1|10 0|20 5|30 0|11 5|21 5|31 0|70 32|" + horizontal + turnedText +
      "3 D|100 AcDbAlignedDimension|13 0|23 0|33 0|14 9|24 0|34 0|" + slant + "100 AcDbRotatedDimension|" +
      unknownClass + "0 MTEXT|5 63" + entity + "100 AcDbMText|10 0|20 0|30 0|40 3|41 60|71 1|1 one\\Ntwo|" +
      columns +
      "0 VIEWPORT|5 64|330 21|"
      "100 AcDbEntity|67 1|8 0|100 AcDbViewport|10 200|20 150|30 0|40 300|41 200|68 2|69 2|12 3000|22 0|" +
      view +
      "0 ENDSEC|0 SECTION|2 OBJECTS|0 DICTIONARY|5 C|330 0|100 AcDbDictionary|0 DICTIONARY|5 50|330 27D|"
      "100 AcDbDictionary|0 ENDSEC|" +
      bodies);
  AcDbDatabase drawing(false);
  ASSERT_EQ(drawing.readDwgFile(Path("other.dxf")), Acad::eOk) << ToUtf8(drawing.LastMessage().Std());
  ASSERT_EQ(drawing.saveAs(Path("again.dxf")), Acad::eOk);
  const auto lines = [](const std::string& groups) {
    // The line end put in front ties the first code to the start of a line, so that 40 is not
    // found inside 140. The EOF added by Dxf is cut off, as the pieces stand in the middle of the
    // file.
    const auto file = Dxf(groups);
    return "\n" + file.substr(0, file.rfind("\n0\nEOF"));
  };
  const auto text = Text(Path("again.dxf"));
  for (const auto& kept : {layerStates, gasPipe, shapeFile, upright, door, equalScale, boundary, vertices,
                           hatch, slant, horizontal, turnedText, unknownClass, view, columns, bodies})
    EXPECT_NE(text.find(lines(kept)), std::string::npos) << kept;
  ASSERT_EQ(drawing.readDwgFile(Path("again.dxf")), Acad::eOk);
  ASSERT_EQ(drawing.saveAs(Path("third.dxf")), Acad::eOk);
  // Reading its own file and writing it once more must give the same bytes. A group that was both
  // kept and written anew would appear twice here.
  EXPECT_TRUE(Text(Path("third.dxf")) == text) << "nothing grows";

  // Copies follow nothing that belongs to the original.
  const auto copyOf = [&](uint64_t handle, AcDbObjectId space) {
    // An id is made from the drawing's number and a handle of the file. That works here because
    // handles stay the same through saving and reading; the number is asked for anew, as reading
    // changes it.
    Add(drawing, AcDbEntity::cast(LiveObject({drawing.Number(), handle})->clone()), space);
  };
  copyOf(0x61, {});
  copyOf(0x64, drawing.PaperSpaceId());
  // With the originals erased, a link still found in the file could only come from the copies or
  // from something that still points at the erased ones.
  ObjectGuard<AcDbEntity>({drawing.Number(), 0x61}, AcDb::kForWrite)->erase();
  ObjectGuard<AcDbEntity>({drawing.Number(), 0x64}, AcDb::kForWrite)->erase();
  ASSERT_EQ(drawing.saveAs(Path("copies.dxf")), Acad::eOk);
  const auto copies = Text(Path("copies.dxf"));
  // These are the hatch's link to its boundary, the viewport's link to its clipping outline, the
  // outline's link back to the hatch, and the mark that ties the hatch to its boundary.
  for (const auto& gone : {"97 1|330 60|", "340 60|", "330 61|", "71 1|91 1|"})
    EXPECT_EQ(copies.find(lines(gone)), std::string::npos) << gone;
  // 81920 - 65536 = 16384: with the outline its flag goes too, while the other flag stays. So does
  // 331 34, which names a layer and therefore belongs to the drawing, not to the original
  // viewport.
  EXPECT_NE(copies.find(lines("90 16384|331 34|")), std::string::npos);

  // In other drawings line types have their signs too, whether these copy a block or show the whole.
  AcDbDatabase copying, showing;
  // The line in DOOR uses the line type GAS, which draws its sign from a shape file, so the line
  // type and the text style behind it must come along with the block.
  EXPECT_FALSE(CopyBlock(drawing.FindBlock(L"DOOR"), copying, SameName::Keep).isNull());
  AcDbBlockTable* blocks = nullptr;
  showing.getSymbolTable(blocks, AcDb::kForWrite);
  auto* const reference = new AcDbBlockTableRecord;
  reference->setName(L"PLAN");
  // A path makes the block stand for another drawing. Its content is not there until
  // LoadReferences has run below.
  reference->setPathName(Path("other.dxf"));
  blocks->add(reference);
  const auto plan = reference->objectId();
  reference->close();
  blocks->close();
  Add(showing, new AcDbBlockReference({0, 0}, plan));
  EXPECT_TRUE(LoadReferences(showing, Path("showing.dxf")).empty());
  for (AcDbDatabase* const each : {&copying, &showing}) {
    ASSERT_EQ(each->saveAs(Path("signs.dxf")), Acad::eOk);
    const auto signs = Text(Path("signs.dxf"));
    EXPECT_NE(signs.find("ltypeshp.shx"), std::string::npos);
    EXPECT_NE(signs.find("\n9\nGAS\n"), std::string::npos);
    // A handle 0 here would leave the sign without its shape file: the link has to lead to the
    // style in the new drawing.
    EXPECT_EQ(signs.find(lines("74 2|75 0|340 0|")), std::string::npos);
  }
}

TEST_F(DrawingFile, NewClipBoundariesFindTheirPlaceBesideWhatTheReferenceBrought) {
  // The three references differ in what they bring: 20 already has a clip boundary, 21 has an
  // extension dictionary with something else in it, and 22 has no dictionary at all.
  std::ofstream(HostPath(Path("clips.dxf")), std::ios::binary) << Dxf(
      "0 SECTION|2 BLOCKS|0 BLOCK|5 10|100 AcDbEntity|8 0|100 AcDbBlockBegin|2 B|10 0|20 0|30 0|"
      "0 LINE|5 11|100 AcDbEntity|8 0|100 AcDbLine|10 0|20 0|11 50|21 0|0 ENDBLK|5 12|0 ENDSEC|"
      "0 SECTION|2 ENTITIES|"
      "0 INSERT|5 20|102 {ACAD_XDICTIONARY|360 30|102 }|100 AcDbEntity|8 0|100 AcDbBlockReference|2 B|10 "
      "0|20 0|"
      "0 INSERT|5 21|102 {ACAD_XDICTIONARY|360 33|102 }|100 AcDbEntity|8 0|100 AcDbBlockReference|2 B|10 "
      "0|20 0|"
      "0 INSERT|5 22|100 AcDbEntity|8 0|100 AcDbBlockReference|2 B|10 0|20 0|0 ENDSEC|"
      "0 SECTION|2 OBJECTS|0 DICTIONARY|5 1|330 0|100 AcDbDictionary|"
      "0 DICTIONARY|5 30|330 20|100 AcDbDictionary|280 1|3 ACAD_FILTER|360 31|"
      "0 DICTIONARY|5 31|330 30|100 AcDbDictionary|280 1|3 SPATIAL|360 32|"
      "0 SPATIAL_FILTER|5 32|330 31|100 AcDbFilter|100 AcDbSpatialFilter|70 2|10 0|20 0|10 9|20 9|71 1|"
      "0 DICTIONARY|5 33|330 21|100 AcDbDictionary|280 1|3 LOOK|360 34|"
      "0 MATERIAL|5 34|330 33|100 AcDbMaterial|1 brick|0 ENDSEC");
  AcDbDatabase drawing(false);
  ASSERT_EQ(drawing.readDwgFile(Path("clips.dxf")), Acad::eOk) << ToUtf8(drawing.LastMessage().Std());
  // The line in the block runs from 0 to 50 along the x axis, and the rectangle from (20, -5) to
  // (30, 5) leaves the part from 20 to 30. For the first reference it replaces the boundary from 0
  // to 10.
  for (const auto* const entity : EntitiesOf(drawing))
    ObjectGuard<AcDbBlockReference>(entity->objectId(), AcDb::kForWrite)->Clip({{20, -5}, {30, 5}});
  for (int i = 0; i < 2; i++) {  // what was written once is found again
    ASSERT_EQ(drawing.saveAs(Path("again.dxf")), Acad::eOk);
    ASSERT_EQ(drawing.readDwgFile(Path("again.dxf")), Acad::eOk);
  }
  const auto entities = EntitiesOf(drawing);
  ASSERT_EQ(entities.size(), 3u);
  for (const auto* const entity : entities) {
    AcDbExtents extents;
    ASSERT_EQ(entity->getGeomExtents(extents), Acad::eOk);
    EXPECT_TRUE(extents.minPoint().isEqualTo({20, 0}));
    EXPECT_TRUE(extents.maxPoint().isEqualTo({30, 0}));
  }
  // The foreign entry keeps its place and its handle beside the new boundary.
  EXPECT_NE(Text(Path("again.dxf")).find("3\nLOOK\n360\n34\n"), std::string::npos);

  // They go with their references, and so does all that belongs to these.
  for (const auto* const entity : entities)
    ObjectGuard<AcDbEntity>(entity->objectId(), AcDb::kForWrite)->erase();
  // MATERIAL goes as well, because its owner is the extension dictionary of the second reference.
  ASSERT_EQ(drawing.saveAs(Path("again.dxf")), Acad::eOk);
  const auto left = Text(Path("again.dxf"));
  for (const auto* const gone : {"SPATIAL", "ACAD_FILTER", "MATERIAL"})
    EXPECT_EQ(left.find(gone), std::string::npos) << gone;
}

TEST_F(DrawingFile, ChangedTextsAreNoFieldsAnyMore) {
  // The field hangs on the text by way of its extension dictionary 30 and the entry ACAD_FIELD,
  // and has a second field, 33, below it.
  std::ofstream(HostPath(Path("fields.dxf")), std::ios::binary) << Dxf(
      "0 SECTION|2 ENTITIES|0 TEXT|5 20|102 {ACAD_XDICTIONARY|360 30|102 }|100 AcDbEntity|8 0|100 AcDbText|"
      "10 0|20 0|40 3|1 办公室|0 ENDSEC|0 SECTION|2 OBJECTS|0 DICTIONARY|5 1|330 0|100 AcDbDictionary|"
      "0 DICTIONARY|5 30|330 20|100 AcDbDictionary|280 1|3 ACAD_FIELD|360 31|"
      "0 DICTIONARY|5 31|330 30|100 AcDbDictionary|280 1|3 TEXT|360 32|"
      "0 FIELD|5 32|330 31|100 AcDbField|1 _text|360 33|0 FIELD|5 33|330 32|100 AcDbField|1 AcVar|0 ENDSEC");
  AcDbDatabase drawing(false);
  ASSERT_EQ(drawing.readDwgFile(Path("fields.dxf")), Acad::eOk) << ToUtf8(drawing.LastMessage().Std());
  const auto id = EntitiesOf(drawing).at(0)->objectId();
  // The saved file is what counts, so every call writes it anew. The word looked for is also part
  // of ACAD_FIELD, so the dictionary entry has to disappear along with the fields.
  const auto hasField = [&] {
    EXPECT_EQ(drawing.saveAs(Path("again.dxf")), Acad::eOk);
    return Text(Path("again.dxf")).find("FIELD") != std::string::npos;
  };
  drawing.undoBegin();
  // Moving the text leaves its content alone, so the field may stay.
  ObjectGuard<AcDbText>(id, AcDb::kForWrite)->setPosition({5, 5});
  drawing.undoEnd();
  EXPECT_TRUE(hasField());
  drawing.undoBegin();
  // Once the content is set by hand, a field left in place would contradict it.
  ObjectGuard<AcDbText>(id, AcDb::kForWrite)->setTextString(L"经理室");
  drawing.undoEnd();
  EXPECT_FALSE(hasField());
  drawing.undoBack();
  // Undo must bring back the field too, and not just the old string.
  EXPECT_TRUE(hasField());
}

TEST_F(DrawingFile, ArraysOfBlocksStayArrays) {
  // The same array comes without subclass markers, with the marker for arrays, and with that of a
  // plain reference. All three must be read as 3 columns by 2 rows.
  for (const std::string frame :
       {"", "100 AcDbEntity|100 AcDbMInsertBlock|", "100 AcDbEntity|100 AcDbBlockReference|"}) {
    SCOPED_TRACE(frame);
    std::ofstream(HostPath(Path("array.dxf")), std::ios::binary)
        << Dxf("0 SECTION|2 BLOCKS|0 BLOCK|2 B|10 0|20 0|0 LINE|8 0|10 0|20 0|11 5|21 0|0 ENDBLK|0 ENDSEC|"
               "0 SECTION|2 ENTITIES|0 INSERT|8 0|" +
               frame +
               "66 1|2 B|10 100|20 0|41 2|42 2|50 90|70 3|71 2|44 20|45 30|"
               "0 ATTRIB|8 0|10 100|20 0|40 1|1 x|2 TAG|0 SEQEND|0 ENDSEC|0 EOF");
    AcDbDatabase drawing(false);
    ASSERT_EQ(drawing.readDwgFile(Path("array.dxf")), Acad::eOk) << ToUtf8(drawing.LastMessage().Std());
    {
      // Mirrored about the y axis.
      ObjectGuard<AcDbEntity> array(EntitiesOf(drawing)[0]->objectId(), AcDb::kForWrite);
      // The guard lives in a block of its own, so the array is closed before it is saved.
      array->transformBy(AcGeMatrix3d().setToMirroring({0, 0}, {0, 1, 0}));
    }
    ASSERT_EQ(drawing.saveAs(Path("again.dxf")), Acad::eOk);
    ASSERT_EQ(drawing.readDwgFile(Path("again.dxf")), Acad::eOk);
    const auto entities = EntitiesOf(drawing);
    ASSERT_EQ(entities.size(), 1u);
    // Each of the 3 * 2 places shows one line and one attribute: 6 * 2 = 12.
    EXPECT_EQ(entities[0]->GetPicture().shapes.size(), 12u);  // with the attribute of each
    AcArray<void*> pieces;
    ASSERT_EQ(entities[0]->explode(pieces), Acad::eOk);
    ASSERT_EQ(pieces.length(), 6);
    AcDbExtents whole;
    for (void* const piece : pieces) {
      // Exploding hands new entities to the caller, who has to delete them. The array holds bare
      // pointers, so ownership is taken before the first check that could leave the loop.
      const std::unique_ptr<AcDbEntity> owned(static_cast<AcDbEntity*>(piece));
      const auto* const reference = AcDbBlockReference::cast(owned.get());
      ASSERT_TRUE(reference);
      EXPECT_EQ(reference->Attributes().size(), 1u);
      const auto start = reference->blockTransform() * AcGePoint3d(),
                 end = reference->blockTransform() * AcGePoint3d(5, 0);
      whole.addPoint(start), whole.addPoint(end);
    }
    // Turned by 90 degrees, the columns go up to y = 40 and the rows go left from x = 100 to 70.
    // The line, scaled to 10, reaches y = 50. Mirroring then turns 70 to 100 into -100 to -70.
    EXPECT_TRUE(whole.minPoint().isEqualTo({-100, 0})) << whole.minPoint().x;
    EXPECT_TRUE(whole.maxPoint().isEqualTo({-70, 50})) << whole.maxPoint().x;
  }
}

TEST_F(DrawingFile, EntitiesOfOtherProgramsShowAndMove) {
  // The cases below keep references to these matrices, so they have to live as long as the array
  // does.
  const AcGeMatrix3d turn = AcGeMatrix3d::rotation(pi / 2, AcGeVector3d::kZAxis, {0, 0}),
                     mirror = AcGeMatrix3d().setToMirroring({0, 0}, {1, 0, 0}),
                     shift = AcGeMatrix3d::translation({1000, 0, 0});
  const struct {
    // The groups common to all entities are left out here and put in by the loop.
    const char* entity;
    const AcGeMatrix3d& m;
    // The first ellipse, for one, has its centre at (100, 0) and half axes of 50 and 25. The
    // quarter turn takes it to (0, 100), standing upright, hence (-25, 50) to (25, 150).
    AcGePoint3d min, max;  // of its picture then; equal: it has none
    // It shows that the stored groups moved along with the picture: the pattern angle 15 becomes
    // 105 after the quarter turn, and the tip of the multileader goes from 8 to 1008. An empty
    // string is found in any text, so those cases rest on the picture.
    const char* group;     // what the file holds then
  } cases[] = {
      {"0 ELLIPSE|100 AcDbEllipse|10 100|20 0|30 0|11 50|21 0|31 0|40 0.5|41 0|42 6.283185307179586",
       turn,
       {-25, 50},
       {25, 150},
       "\n20\n100.0\n"},
      {"0 ELLIPSE|100 AcDbEllipse|10 100|20 0|30 0|11 50|21 0|31 0|40 0.5|41 0|42 1.570796326794897",
       mirror,
       {100, -25},
       {150, 0},
       "\n230\n-1.0\n"},
      {"0 SPLINE|100 AcDbSpline|71 2|72 6|73 3|40 0|40 0|40 0|40 1|40 1|40 1|41 1|41 0.7071067811865476|41 1|"
       "10 10|20 0|30 0|10 10|20 10|30 0|10 0|20 10|30 0",
       shift,
       {1000, 0},
       {1010, 10},
       "\n10\n1010.0\n"},
      {"0 LEADER|100 AcDbLeader|3 STANDARD|76 2|10 0|20 0|30 0|10 30|20 40|30 0",
       mirror,
       {0, -40},
       {30, 0},
       ""},
      {"0 POLYLINE|100 AcDb3dPolyline|66 1|10 0|20 0|30 0|70 9|0 VERTEX|5 31|100 AcDbEntity|8 0|"
       "100 AcDbVertex|100 AcDb3dPolylineVertex|10 1|20 2|30 3|70 32|0 VERTEX|5 32|100 AcDbEntity|8 0|"
       "100 AcDbVertex|100 AcDb3dPolylineVertex|10 5|20 2|30 3|70 32|0 SEQEND|5 33|100 AcDbEntity|8 0",
       turn,
       {-2, 1},
       {-2, 5},
       ""},
      {"0 HATCH|100 AcDbHatch|10 0|20 0|30 0|210 0|220 0|230 1|2 LINE|70 0|71 0|91 1|92 1|93 2|72 3|10 7|20 "
       "0|"
       "11 3|21 0|40 0.5|50 0|51 180|73 1|72 1|10 4|20 0|11 10|21 0|97 0|75 0|76 1|52 15|41 2|77 0|78 0|98 0",
       turn,
       {},
       {},
       "\n52\n105.0\n"},
      {"0 MULTILEADER|100 AcDbMLeader|300 CONTEXT_DATA{|40 1|10 5|20 6|30 0|302 LEADER{|10 7|20 0|30 0|"
       "304 LEADER_LINE{|10 8|20 0|30 0|305 }|303 }|301 }|10 1|20 1|30 1",
       shift,
       {1007, 0},
       {1008, 0},
       "\n10\n1008.0\n"}};
  for (const auto& [entity, m, min, max, group] : cases) {
    std::string body = entity;
    // The common groups go before the first subclass marker: 0 ELLIPSE gets its handle, owner and
    // layer, and 100 AcDbEllipse follows. The search stops at the first marker, so the vertices of
    // a polyline, which bring their own, stay as they are.
    body.insert(body.find("|100 "), "|5 30|330 0|100 AcDbEntity|8 0");
    std::ofstream(HostPath(Path("other.dxf")), std::ios::binary)
        << Dxf("0 SECTION|2 HEADER|9 $ACADVER|1 AC1027|0 ENDSEC|0 SECTION|2 ENTITIES|" + body + "|0 ENDSEC");
    AcDbDatabase drawing(false);
    ASSERT_EQ(drawing.readDwgFile(Path("other.dxf")), Acad::eOk) << ToUtf8(drawing.LastMessage().Std());
    ObjectGuard<AcDbEntity> moved(EntitiesOf(drawing).at(0)->objectId(), AcDb::kForWrite);
    ASSERT_EQ(moved->transformBy(m), Acad::eOk) << entity;
    const AcDbExtents extents = moved->GetPicture().Extents();
    EXPECT_EQ(extents.IsEmpty(), min == max) << entity;
    if (!extents.IsEmpty()) {
      // The picture's own z is put into the expected point, so the comparison is about x and y
      // only.
      EXPECT_LT(extents.minPoint().distanceTo({min.x, min.y, extents.minPoint().z}), 0.01) << entity;
      EXPECT_LT(extents.maxPoint().distanceTo({max.x, max.y, extents.maxPoint().z}), 0.01) << entity;
    }
    // The entity is closed here and not at the end of the loop body, because the drawing is saved
    // next.
    moved.Close();
    ASSERT_EQ(drawing.saveAs(Path("again.dxf")), Acad::eOk);
    EXPECT_NE(Text(Path("again.dxf")).find(group), std::string::npos) << entity;
  }
}

}  // namespace
