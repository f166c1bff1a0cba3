// What other programs drew can be measured, snapped to and bounded like entities of our own.
#include "platform/host/dxf/foreign_objects.h"

#include <filesystem>
#include <fstream>
#include <numbers>
#include <set>

#include "platform/host/drawing/block.h"
#include "platform/host/drawing/copy_block.h"
#include "platform/host/entities/polyline.h"
#include "platform/host/finding/snaps.h"
#include "platform/windows/files/paths.h"
#include "testing/drawing_test.h"
#include "testing/short_dxf.h"

using std::numbers::pi;

namespace {

// Opens small drawings written as DXF text and checks what can then be measured, snapped to,
// drawn, copied and saved. Open wraps short lists of groups in sections, writes them to a
// temporary file and loads it through the document manager. Several tests then run commands and
// save to the same path, so what they read back is the saved drawing and no longer the input. The
// destructor removes the file after each test.
class ForeignObjects : public DrawingTest {
 protected:
  // The process number keeps test programs that run side by side from writing to the same file.
  ForeignObjects()
      : file_(std::filesystem::temp_directory_path() / ("vek_foreign_" + std::to_string(getpid()) + ".dxf")) {
  }
  ~ForeignObjects() override { std::filesystem::remove(file_); }

  CString Path() const { return SystemPath(file_.string()); }
  // Entities without the groups that all have: "ELLIPSE AcDbEllipse|10 0".
  void Open(const std::vector<std::string>& entities, const std::string& blocks = "") const {
    // Blocks come before the entities, as the sections of a DXF file do, so that references find
    // them defined.
    std::string text = "0 SECTION|2 HEADER|9 $ACADVER|1 AC1027|0 ENDSEC|" + blocks + "0 SECTION|2 ENTITIES|";
    // The loop takes a copy because replace changes the string. The first space parts the kind
    // from its subclass: "ELLIPSE AcDbEllipse|10 0" becomes "0 ELLIPSE|100 AcDbEntity|8 0|100
    // AcDbEllipse|10 0". An entity without a space would make replace throw.
    for (std::string entity : entities)
      text += "0 " + entity.replace(entity.find(' '), 1, "|100 AcDbEntity|8 0|100 ") + "|";
    // The stream is a temporary that closes at the end of this statement, so the text is on disk
    // before Open reads it.
    std::ofstream(file_, std::ios::binary) << Dxf(text + "0 ENDSEC");
    CString message;
    EXPECT_NE(acDocManager->Open(Path(), message), nullptr) << message;
  }

  std::filesystem::path file_;
};

// The ellipse has half axes of 50 and 25 around (100, 0). The spline is an exact quarter circle of
// radius 10 around the origin: its middle weight is the cosine of 45 degrees.
const std::string kEllipse =
                      "ELLIPSE AcDbEllipse|10 100|20 0|30 0|11 50|21 0|31 0|40 0.5|41 0|42 6.283185307179586",
                  kQuarter =
                      "SPLINE AcDbSpline|71 2|72 6|73 3|40 0|40 0|40 0|40 1|40 1|40 1|41 1|41 "
                      "0.7071067811865476|41 1|10 10|20 0|30 0|10 10|20 10|30 0|10 0|20 10|30 0";

TEST_F(ForeignObjects, AreCurves) {
  // The middle is the point at half the length. An open curve is measured as if a chord closed it:
  // the quarter circle has 25 pi less the triangle of 50. The closed triangle with sides 4, 3 and
  // 5 is 12 long, so its middle lies 6 along, at (4, 2, 9). Ellipses that stand upright have no
  // area in plan.
  const struct {
    std::string entity;
    bool isClosed;
    AcGePoint3d start, middle, end;
    double area;
  } cases[] = {
      {kEllipse, true, {150, 0}, {50, 0}, {150, 0}, pi * 50 * 25},
      // Seen from below, from the side, and across its own longer axis.
      {"ELLIPSE AcDbEllipse|10 100|20 0|30 0|11 50|21 0|31 0|210 0|220 0|230 -1|40 1|41 0|42 "
       "3.141592653589793",
       false,
       {150, 0},
       {100, -50},
       {50, 0},
       pi * 1250},
      {"ELLIPSE AcDbEllipse|10 100|20 0|30 0|11 50|21 0|31 0|210 0|220 1|230 0|40 0.5|41 0|42 "
       "3.141592653589793",
       false,
       {150, 0},
       {100, 0, -25},
       {50, 0},
       0},
      {"ELLIPSE AcDbEllipse|10 0|20 0|30 0|11 0|21 0|31 50|210 0|220 -1|230 0|40 1|41 0|42 1.570796326794897",
       false,
       {0, 0, 50},
       {-35.35533906, 0, 35.35533906},
       {-50, 0},
       0},
      {kQuarter, false, {10, 0}, {7.07106781, 7.07106781}, {0, 10}, 25 * pi - 50},
      {"SPLINE AcDbSpline|71 3|74 3|11 0|21 0|31 0|11 10|21 10|31 0|11 20|21 0|31 0",
       false,
       {0, 0},
       {10, 10},
       {20, 0},
       125},
      {"POLYLINE AcDb3dPolyline|66 1|70 9|0 VERTEX|8 0|10 0|20 0|30 9|70 32|0 VERTEX|8 0|10 4|20 0|30 9|70 "
       "32|"
       "0 VERTEX|8 0|10 4|20 3|30 9|70 32|0 SEQEND|8 0",
       true,
       {0, 0, 9},
       {4, 2, 9},
       {0, 0, 9},
       6}};
  std::vector<std::string> entities;
  for (const auto& each : cases) entities.push_back(each.entity);
  Open(entities);
  const auto curves = EntitiesOf<AcDbCurve>();
  // The loop pairs curves with cases by index, so it must not start if an entity is lost or is no
  // curve.
  ASSERT_EQ(curves.size(), entities.size());
  for (size_t i = 0; i < curves.size(); i++) {
    const auto& [entity, isClosed, start, middle, end, area] = cases[i];
    const AcDbCurve& curve = *curves[i];
    EXPECT_EQ(curve.isClosed(), isClosed) << entity;
    AcGePoint3d first, last, on;
    double measured = 0;
    EXPECT_EQ(curve.getStartPoint(first), Acad::eOk);
    EXPECT_EQ(curve.getEndPoint(last), Acad::eOk);
    EXPECT_EQ(curve.getArea(measured), Acad::eOk);
    // Half the length is taken from the curve's own pieces, so this also checks that
    // getPointAtDist and Curves agree.
    EXPECT_EQ(curve.getPointAtDist(LengthOf(curve.Curves()) / 2, on), Acad::eOk);
    EXPECT_EQ(first, start) << entity << first;
    EXPECT_EQ(last, end) << entity << last;
    EXPECT_LT(on.distanceTo(middle), 0.02) << entity << on;
    // The tolerance grows with the area, about 0.04 for 1250 pi, and the fixed part remains for
    // those whose area is 0.
    EXPECT_NEAR(measured, area, area * 1e-5 + 1e-6) << entity;
  }
}

TEST_F(ForeignObjects, SnapsAndBoundariesSeeOneCurve) {
  Open({kEllipse, kQuarter});
  // The filter names the kind as the file does. It must find the ellipse alone although the spline
  // is a curve too; acutRelRb frees the list at the end of the test.
  const std::unique_ptr<resbuf, decltype(&acutRelRb)> filter(acutBuildList(RTDXF0, L"ELLIPSE", RTNONE),
                                                             acutRelRb);
  EXPECT_EQ(AllEntities(*acDocManager->curDocument()->database(), filter.get()).size(), 1u);

  CurrentView().Look({75, 0}, 200);
  constexpr int ends = 1, middle = 2, centre = 4, crossing = 32, foot = 128;
  // An empty found means that no snap may answer. The pointer at (100, 25.1) is next to the top of
  // the ellipse, where its arcs join: ends, middles and crossings must stay silent there, while
  // the centre and the foot of the perpendicular from (100, 80) are found. The spline has a middle
  // at 10 times the cosine of 45 degrees, 7.0711, but no centre.
  const struct {
    int modes;
    AcGePoint3d pointer, base;
    std::optional<AcGePoint3d> found;
  } cases[] = {{ends | middle | crossing, {100, 25.1}, {}, {}},  // inside there are joints
               {centre, {100, 25.1}, {}, AcGePoint3d(100, 0)},
               {foot, {100, 24}, {100, 80}, AcGePoint3d(100, 25)},
               {ends, {10, 0.1}, {}, AcGePoint3d(10, 0)},
               {middle, {7, 7}, {}, AcGePoint3d(7.0711, 7.0711)},
               {centre, {7, 7}, {}, {}}};
  for (const auto& [modes, pointer, base, found] : cases) {
    SetVariable(L"OSMODE", modes);
    // A missing snap becomes a point far away. If none is expected and none found, the distance is
    // 0; if only one of the two is missing, it is about a million and the check fails.
    const Snap nothing{{-1e6, 0}}, snap = FindSnap(pointer, &base).value_or(nothing);
    EXPECT_LT(snap.point.distanceTo(found.value_or(nothing.point)), 0.01) << modes << pointer << snap.point;
  }
  SetVariable(L"OSMODE", 0);

  // The line at x = 100 halves the ellipse. The boundary around (120, 0) must follow the line and
  // the right half, which is about 1963.5 in area.
  Run(L"run LINE 100,-30 100,30 .\nrun -BOUNDARY 120,0 .");
  double half = 0;
  EntitiesOf<AcDbPolyline>().at(0)->getArea(half);
  EXPECT_NEAR(half, pi * 50 * 25 / 2, 0.02);
}

// An ellipse with an island between the lower half of another one, drawn clockwise, and a spline.
TEST_F(ForeignObjects, HatchesKeepTheirEdges) {
  // The first path is a whole ellipse from 75 to 125 in x and from -50 to 50 in y. The second is
  // the island: an elliptic arc with half axes 20 and 10, and a straight spline of degree 1 from
  // (80, 0) to (120, 0) that closes it.
  const std::string outline =
      "92 1|93 1|72 3|10 100|20 0|11 0|21 50|40 0.5|50 0|51 360|73 1|97 0|"
      "92 1|93 2|72 3|10 100|20 0|11 20|21 0|40 0.5|50 0|51 180|73 0|"
      "72 4|94 1|73 0|74 0|95 4|96 2|40 0|40 0|40 1|40 1|10 80|20 0|10 120|20 0|97 0|97 0|75 0|76 1|";
  Open({"HATCH AcDbHatch|10 0|20 0|30 0|210 0|220 0|230 1|2 SOLID|70 1|71 0|91 2|" + outline + "98 0",
        "HATCH AcDbHatch|10 0|20 0|30 0|210 0|220 0|230 1|2 LINE|70 0|71 0|91 2|" + outline +
            "52 0|41 1|77 0|78 1|53 0|43 0|44 1|45 0|46 100|79 0|98 0"});
  // The island is cut out: 3926.99 less half of the small ellipse, 314.16, leaves 3612.83.
  const double expected = pi * 50 * 25 - pi * 20 * 10 / 2;
  const auto area = [&](size_t i) {
    double measured = 0;
    EXPECT_EQ(EntitiesOf<AcDbHatch>().at(i)->getArea(measured), Acad::eOk);
    return measured;
  };
  const auto box = [&](size_t i) {
    AcDbExtents extents;
    EntitiesOf<AcDbHatch>().at(i)->getGeomExtents(extents);
    return extents;
  };
  EXPECT_NEAR(area(0), expected, 0.02);
  EXPECT_LT(box(0).maxPoint().distanceTo({125, 50}), 1e-3);
  // Pattern lines lie 100 apart from y = 1 on, so the next ones, at -99 and 101, miss the ellipse.
  // At y = 1 its half width is 25 times the root of 1 - 0.02 squared, 24.995, hence the left end
  // at 75.005.
  EXPECT_LT(box(1).minPoint().distanceTo({75.005, 1}), 1e-2) << "the only line, above the island";

  // A quarter turn, saved and opened again.
  Run(L"run ROTATE ALL . 0,0 90\nrun SAVEAS " + Path());
  CString message;
  // Taken while the turned drawing is still open, to compare with what the file gives back. All
  // documents are then closed so that Open has to read the file.
  const auto turned = box(1);
  while (!acDocManager->Documents().empty()) acDocManager->Close(acDocManager->Documents().back().get());
  ASSERT_NE(acDocManager->Open(Path(), message), nullptr) << message;
  EXPECT_NEAR(area(0), expected, 0.02);
  // A quarter turn takes (x, y) to (-y, x): the outline now spans -50 to 50 in x and 75 to 125 in
  // y.
  EXPECT_LT(box(0).maxPoint().distanceTo({50, 125}), 1e-3);
  EXPECT_LT(box(1).minPoint().distanceTo(turned.minPoint()), 1e-6);
  EXPECT_LT(turned.minPoint().distanceTo({-1, 75.005}), 1e-2);
  std::ifstream file(file_);
  const std::string text{std::istreambuf_iterator<char>(file), {}};
  // An edge of type 3 followed directly by its centre must still stand in the saved groups; had
  // the hatch been written from its arcs, this sequence would be gone.
  EXPECT_NE(text.find("\n72\n3\n10\n"), std::string::npos) << "ellipses stay ellipses";
}

TEST_F(ForeignObjects, LeadersHaveArrows) {
  const std::string line = "|76 2|10 0|20 0|30 0|10 ",
                    settings = "|1001 ACAD|1000 DSTYLE|1002 {|1070 41|1040 10|1002 }";
  // The arrow is 2.5 long by default, and a missing 71 counts as 1. A first piece of 4 is too
  // short for it. The last case sets the size to 10 in its extended data, as value 41 of the
  // dimension style.
  const struct {
    std::string entity;
    double arrow;  // its length; 0: none
  } cases[] = {
      {"LEADER AcDbLeader|71 1" + line + "30|20 0|30 0", 2.5},
      {"LEADER AcDbLeader" + line + "30|20 0|30 0", 2.5},
      {"LEADER AcDbLeader|71 0" + line + "30|20 0|30 0", 0},
      {"LEADER AcDbLeader|71 1" + line + "4|20 0|30 0", 0},  // no room
      {"LEADER AcDbLeader|71 1" + line + "30|20 0|30 0|1001 ACAD|1000 DSTYLE|1002 {|1070 41|1040 10|1002 }",
       10}};
  std::vector<std::string> entities;
  for (const auto& each : cases) entities.push_back(each.entity);
  Open(entities);
  const auto leaders = EntitiesOf<AcDbEntity>();
  for (size_t i = 0; i < leaders.size(); i++) {
    // Only the head is filled, so what is left after the erasure is the arrow. The leaders run
    // along x, which makes the width of its box the length of the arrow.
    Picture arrow = leaders[i]->GetPicture();
    std::erase_if(arrow.shapes,
                  [](const DrawnShape& drawn) { return !std::get<DrawnPath>(drawn.shape).filled; });
    const AcDbExtents box = arrow.Extents();
    EXPECT_NEAR(box.IsEmpty() ? 0 : box.maxPoint().x - box.minPoint().x, cases[i].arrow, 1e-9) << i;
  }
}

TEST_F(ForeignObjects, NotesAndTablesShow) {
  const auto block = [](const std::string& name, const std::string& contents) {
    return "0 BLOCK|8 0|2 " + name + "|10 0|20 0|" + contents + "0 ENDBLK|";
  };
  // Handle 50 ties the last note to the block TAG, which it names by its group 341. The table
  // finds *T1 by name instead.
  const std::string
      record = "0 BLOCK_RECORD|5 50|100 AcDbSymbolTableRecord|100 AcDbBlockTableRecord|2 TAG|",
      blocks = "0 SECTION|2 TABLES|0 TABLE|2 BLOCK_RECORD|5 1|70 1|" + record +
               "0 ENDTAB|0 ENDSEC|0 SECTION|2 BLOCKS|" +
               block("*T1", "0 LINE|8 0|10 0|20 0|11 30|21 -10|0 TEXT|8 0|10 1|20 -9|40 3|1 C1|") +
               block("TAG", "0 CIRCLE|8 0|10 0|20 0|40 5|0 ATTDEF|8 0|10 -1|20 -1|40 2|1 |3 |2 NO|70 0|") +
               "0 ENDSEC|",
      place = "300 CONTEXT_DATA{|41 3|140 2|145 1|174 6|175 6|",
      leader =
          "302 LEADER{|290 1|10 20|20 10|30 0|11 1|21 0|31 0|40 5|304 LEADER_LINE{|10 0|20 0|30 0|305 }|"
          "303 }|301 }|170 1|290 1|291 1|";
  // The direction (0, 1) turns the table by a quarter: the line in its block from (0, 0) to (30,
  // -10) ends at (110, 30), so the lowest corner is the insertion point (100, 0).
  const std::string table =
      "ACAD_TABLE AcDbBlockReference|2 *T1|10 100|20 0|30 0|100 AcDbTable|11 0|21 1|31 0";
  Open({table,
        "MULTILEADER AcDbMLeader|" + place + "304 砖墙^J\\U+00B15|340 0|12 26|22 14|32 0|171 1|" + leader +
            "62 0",
        "MULTILEADER AcDbMLeader|" + place + "296 1|341 50|15 30|25 10|35 0|" + leader + "302 A3"},
       blocks);
  const auto entities = EntitiesOf<AcDbEntity>();
  ASSERT_EQ(entities.size(), 3u);
  // In the first note ^J breaks the line and \U+00B1 is the plus-minus sign, of which the last
  // digit 5 is no part: two texts come out. The second note shows the value of its attribute, A3,
  // and not the NO of the definition.
  const struct {
    AcGePoint3d low;
    std::vector<CString> texts;
  } cases[] = {{{100, 0}, {L"C1"}}, {{0, 0}, {L"砖墙", L"±5"}}, {{0, 0}, {L"A3"}}};
  const auto textsOf = [](const AcDbEntity& entity) {
    std::vector<CString> texts;
    for (const DrawnShape& drawn : entity.GetPicture().shapes)
      if (const auto* const text = std::get_if<DrawnText>(&drawn.shape)) texts.push_back(text->text);
    return texts;
  };
  // Each pass checks first and moves afterwards, so the second pass sees the entities 7 further
  // on. The pointers from before the move are used again, as MOVE changes the entities in place.
  for (const double moved : {0, 7}) {
    for (size_t i = 0; i < entities.size(); i++) {
      EXPECT_EQ(textsOf(*entities[i]), cases[i].texts);
      const AcGePoint3d low = entities[i]->GetPicture().Extents().minPoint();
      EXPECT_LT(low.distanceTo(cases[i].low + AcGeVector3d(moved, 0, 0)), 1e-6) << i;
    }
    Run(L"run MOVE ALL . 0,0 7,0");
  }
  // Taken out of a block that is turned they say the same.
  Run(L"run BLOCK SHEET 0,0 ALL .\nrun INSERT SHEET 0,0 2 90 .\nrun EXPLODE ALL .");
  // Texts are gathered in the order of the entities, so the comparison also fails if exploding
  // shuffles them.
  std::vector<CString> left;
  for (const auto* const entity : EntitiesOf<AcDbEntity>())
    for (const CString& text : textsOf(*entity)) left.push_back(text);
  EXPECT_EQ(left, (std::vector<CString>{L"C1", L"砖墙", L"±5", L"A3"}));
}

// Its block gets another name there.
TEST_F(ForeignObjects, TablesKeepTheirLookInOtherDrawings) {
  const std::string table =
      "0 ACAD_TABLE|100 AcDbEntity|8 0|100 AcDbBlockReference|2 *T7|10 0|20 0|30 0|100 AcDbTable|";
  Open({},
       "0 SECTION|2 BLOCKS|0 BLOCK|8 0|2 *T7|10 0|20 0|0 TEXT|8 0|10 0|20 0|40 3|1 C1|0 ENDBLK|"
       "0 BLOCK|8 0|2 LEGEND|10 0|20 0|" +
           table + "0 ENDBLK|0 ENDSEC|");
  AcDbDatabase other;
  // Only LEGEND is asked for, but the table inside it shows *T7, so that block has to come along.
  CopyBlock(acDocManager->curDocument()->database()->FindBlock(L"LEGEND"), other, SameName::Keep);
  // Saving and reading again proves that the link from the table to its block survives in the file
  // and not just in memory.
  ASSERT_EQ(other.saveAs(Path()), Acad::eOk);
  ASSERT_EQ(other.readDwgFile(Path()), Acad::eOk);
  const auto* const legend = AcDbBlockTableRecord::cast(LiveObject(other.FindBlock(L"LEGEND")));
  ASSERT_EQ(legend->EntityIds().size(), 1u);
  EXPECT_EQ(AcDbEntity::cast(LiveObject(legend->EntityIds()[0]))->GetPicture().shapes.size(), 1u);
}

// With all that their attributes say.
TEST_F(ForeignObjects, ReferencesWaitForLostBlocks) {
  // No block GONE is defined, so the reference has nothing to show and is counted, but its block
  // name and its attribute must come through a save.
  Open(
      {"INSERT AcDbBlockReference|66 1|2 GONE|10 7|20 8|0 ATTRIB|100 AcDbEntity|8 0|100 AcDbText|10 7|20 8|"
       "40 5|1 A-101|100 AcDbAttribute|2 NUMBER|70 0|0 SEQEND|100 AcDbEntity|8 0"});
  auto& document = *acDocManager->curDocument();
  EXPECT_EQ(UndrawnKinds(*document.database()), L"INSERT 1");
  EXPECT_EQ(document.Save(Path()), L"");
  std::ifstream file(file_, std::ios::binary);
  const std::string saved(std::istreambuf_iterator<char>(file), {});
  for (const char* const part : {"GONE", "A-101", "NUMBER"}) EXPECT_NE(saved.find(part), std::string::npos);
}

// Other programs refuse files in which a handle stands twice.
TEST_F(ForeignObjects, CopiesHavePartsOfTheirOwn) {
  Open(
      {"POLYLINE AcDb3dPolyline|66 1|70 8|0 VERTEX|5 A2|8 0|10 0|20 0|30 1|70 32|"
       "0 VERTEX|5 A3|8 0|10 900|20 0|30 2|70 32|0 SEQEND|5 A4|8 0"});
  // Each way to copy is tried in turn: COPY, taking the entity into a block, and exploding a
  // reference to that block.
  Run(L"run COPY ALL . 0,0 0,5000\nrun BLOCK B 0,0 L .\nrun INSERT B 0,0 1 0\nrun EXPLODE L .");
  EXPECT_EQ(acDocManager->curDocument()->Save(Path()), L"");
  std::ifstream file(file_);
  std::set<std::string> handles;
  std::string code, value, type, polyline;
  // A DXF file is pairs of lines, a group code and then its value.
  while (std::getline(file, code) && std::getline(file, value)) {
    if (code == "0") type = value;
    // Only values of group 5 reach the set; insert reports false when a handle is there already.
    EXPECT_TRUE(code != "5" || handles.insert(value).second) << type << " " << value;
    if (code == "5" && type == "POLYLINE") polyline = value;
    // Vertices follow their polyline, so the owner that each one names must be the polyline read
    // last. Its handle is remembered one line above.
    EXPECT_TRUE(code != "330" || type != "VERTEX" || value == polyline) << value;
  }
  // Copies get new handles, but the original must keep those it came with.
  for (const char* const original : {"A2", "A3", "A4"}) EXPECT_EQ(handles.count(original), 1u);
}

TEST_F(ForeignObjects, WhatHasNoPictureIsCounted) {
  const std::string corners =
      "0 VERTEX|8 0|10 0|20 0|70 64|0 VERTEX|8 0|10 5|20 0|70 64|0 VERTEX|8 0|10 0|20 5|70 64|"
      "0 VERTEX|8 0|10 5|20 5|70 64|0 SEQEND|8 0";
  // The first POLYLINE has 2 by 2 points and is drawn. The second claims -1 by -4, whose product
  // is also 4, and must be refused. The edge of the MESH runs to point 7 of only three, so nothing
  // of it remains. MLINE is drawn, and for SHAPE there is no drawing function.
  Open({"POLYLINE AcDbPolygonMesh|66 1|70 16|71 2|72 2|" + corners,
        "POLYLINE AcDbPolygonMesh|66 1|70 16|71 -1|72 -4|" + corners,
        "MLINE AcDbMline|71 1|72 2|73 1|11 0|21 0|12 1|22 0|13 0|23 1|74 1|41 5|75 0|11 9|21 0|12 1|22 0|13 "
        "0|23 "
        "1|74 1|41 5|75 0",
        "MESH AcDbSubDMesh|92 3|10 0|20 0|30 0|10 5|20 0|30 0|10 0|20 5|30 0|93 4|90 3|90 0|90 1|90 2|94 "
        "1|90 1|90 7|95 0",
        "SHAPE AcDbShape|10 0|20 0|40 5|2 TREE", "SHAPE AcDbShape|10 9|20 0|40 5|2 TREE"});
  EXPECT_EQ(UndrawnKinds(*acDocManager->curDocument()->database()), L"MESH 1, POLYLINE 1, SHAPE 2");
}

}  // namespace
