// The walk through references, against what the drawing shows of them.
#include "platform/kernel/services/shown_entities.h"

#include <algorithm>
#include <fstream>

#include "platform/host/drawing/shown.h"
#include "platform/host/drawing/tables.h"
#include "testing/drawing_test.h"
#include "testing/folder_test.h"
#include "testing/short_dxf.h"

namespace {

// Where shapes start, and on which layers: "WALL 10,0".
void AddStarts(const Picture& picture, std::vector<std::wstring>& starts) {
  for (const auto& shape : picture.shapes) {
    const auto* const path = std::get_if<DrawnPath>(&shape.shape);
    const AcGePoint3d at = path ? path->vertices[0] : std::get<DrawnText>(shape.shape).origin;
    const auto* const layer = AcDbLayerTableRecord::cast(LiveObject(shape.layer));
    starts.push_back(Formatted(L"%s %.3f,%.3f", layer->Name(), at.x, at.y).Std());
  }
  // Sorted, so that two lists compare equal whatever order the entities came in.
  std::sort(starts.begin(), starts.end());
}

std::vector<std::wstring> Drawn(const AcDbEntity& reference) {
  Picture room;
  std::vector<std::wstring> starts;
  // A reference that is not shown itself gives an empty list, as ForEachShown should for one on a
  // frozen layer.
  if (IsShown(reference)) AddStarts(ShownPart(reference, room), starts);
  return starts;
}

std::vector<std::wstring> Found(const AcDbEntity& reference) {
  std::vector<std::wstring> starts;
  ForEachShown(reference, [&](const ShownEntity& shown) {
    // Goes through Copies and not the entity itself, so transform and layer are tested along with
    // the choice of entities.
    for (const auto& copy : shown.Copies()) AddStarts(copy->GetPicture(), starts);
  });
  return starts;
}

class ShownEntities : public DrawingTest {
 protected:
  static const AcDbEntity& Last() { return *AcDbEntity::cast(LiveObject(Entities().back())); }
};

struct FileOfReferences : FolderTest {
  void TestBody() override {}
  CString Write(const std::string& text) const {
    const auto path = folder_ / "references.dxf";
    std::ofstream(path, std::ios::binary) << Dxf(text);
    return SystemPath(path.string());
  }
};

}  // namespace

TEST_F(ShownEntities, AreThoseThatTheDrawingShows) {
  std::string layers = "0 SECTION|2 TABLES|0 TABLE|2 LAYER|", parts, references;
  for (const std::string layer : {"0", "WALL", "OFF", "ICE"}) {
    layers += "0 LAYER|2 " + layer + "|70 " + (layer == "ICE" ? "1" : "0") + "|62 " +
              (layer == "OFF" ? "-7" : "7") + "|";
    // The growing text serves as a source of distinct positions: 57, 82, 107 and 131 for the four
    // layers. A start therefore tells which line in which reference it belongs to.
    const std::string x = std::to_string(layers.size());
    parts += "0 LINE|8 " + layer + "|10 " + x + "|20 0|11 0|21 9|";
    references += "0 INSERT|8 " + layer + "|2 PART|66 1|10 " + x + "000|20 0|50 30|0 ATTRIB|8 0|10 " + x +
                  "500|20 0|40 1|1 x|2 TAG|0 SEQEND|";
  }
  // Neither of these may turn up: the line is invisible by its group 60, and the attribute
  // definition is not constant.
  parts += "0 LINE|8 0|60 1|10 0|20 0|11 0|21 9|0 ATTDEF|8 0|10 0|20 0|40 1|1 x|2 TAG|3 ?|70 0|";
  std::string whole = references;
  // The references are used twice, inside WHOLE to show PART and in the drawing to show WHOLE. The
  // search ends because the new text does not contain the old.
  for (size_t at = 0; (at = whole.find("2 PART", at)) != std::string::npos;) whole.replace(at, 6, "2 WHOLE");
  const FileOfReferences file;
  Run(L"run OPEN \"" +
      file.Write(layers + "0 ENDTAB|0 ENDSEC|0 SECTION|2 BLOCKS|0 BLOCK|2 PART|10 0|20 0|" + parts +
                 "0 ENDBLK|0 BLOCK|2 WHOLE|10 0|20 0|" + references + "0 ENDBLK|0 ENDSEC|" +
                 "0 SECTION|2 ENTITIES|" + whole +
                 "0 INSERT|8 WALL|2 WHOLE|10 0|20 7|41 2|42 -2|43 2|70 3|71 2|44 20|45 30|0 ENDSEC") +
      L"\"");
  const auto entities = Entities();
  // Four references to WHOLE, one for each layer, and the mirrored array of 3 columns and 2 rows.
  ASSERT_EQ(entities.size(), 5u);
  size_t count = 0;
  for (const auto id : entities) {
    const auto& reference = *AcDbEntity::cast(LiveObject(id));
    EXPECT_EQ(Found(reference), Drawn(reference)) << reference.layer();
    count += Found(reference).size();
  }
  // Guards against lists that agree because both are nearly empty. The array alone brings 6 places
  // with 7 visible entities each, 42 in all.
  EXPECT_GT(count, 60u);

  int taken = 0, hidden = 0;
  ForEachShown(
      *AcDbEntity::cast(LiveObject(entities[0])),
      [&](const ShownEntity& shown) { taken++, hidden += shown.isHidden; }, HiddenParts::kTaken);
  EXPECT_EQ(taken, 16);  // 4 lines in each of 3 references that are not frozen, and the attributes
  // In the references on 0 and WALL the lines on OFF and ICE are hidden, 2 each. In the one on OFF
  // the line on 0 and the attribute inherit OFF as well, which makes 4.
  EXPECT_EQ(hidden, 8);
}

TEST_F(ShownEntities, BlocksThatHoldThemselvesEnd) {
  const FileOfReferences file;
  Run(L"run OPEN \"" +
      file.Write("0 SECTION|2 BLOCKS|0 BLOCK|2 A|10 0|20 0|0 LINE|8 0|10 0|20 0|11 5|21 0|0 INSERT|8 0|2 B|"
                 "10 1|20 0|0 INSERT|8 0|2 B|10 2|20 0|0 ENDBLK|0 BLOCK|2 B|10 0|20 0|0 INSERT|8 0|2 A|10 1|"
                 "20 0|0 ENDBLK|0 ENDSEC|0 SECTION|2 ENTITIES|0 INSERT|8 0|2 A|10 0|20 0|0 ENDSEC") +
      L"\"");
  ASSERT_EQ(Entities().size(), 1u);
  // Only the line of A is left: each B is entered, but the A inside it is already open and ends
  // the walk there.
  EXPECT_EQ(Found(Last()).size(), 1u);
}

TEST_F(ShownEntities, TellWhatTheBoundariesLeaveAndInWhichUnit) {
  Run(L"set METRES 1\nrun LINE 0,0 1000,0 .\nrun LINE 0,1000 1000,1000 .\nrun BLOCK DETAIL 0,0 ALL .\n"
      L"run INSERT DETAIL 0,0 2 0\nrun INSERT DETAIL 5000,0 2 0\nrun BLOCK PLAN 0,0 ALL .\n"
      L"run INSERT PLAN 0,0 0.001 0\nrun CLIP 1,0 -1,-1 1,1 .");
  std::vector<int> places;
  ForEachShown(Last(), [&](const ShownEntity& shown) {
    places.push_back(shown.place);
    // Only the insertion by 0.001 turns the unit; the factor 2 of the detail is mere enlargement.
    // Both are in the transform: 2 * 0.001 = 0.002.
    EXPECT_DOUBLE_EQ(shown.unitChange, 0.001);
    EXPECT_NEAR(shown.toWorld.scale(), 0.002, 1e-9);
    EXPECT_EQ(shown.clips.size(), 1u);
  });
  // PLAN has place 0, the first DETAIL 1 and the second 2. The second starts at x = 5, outside the
  // boundary from -1 to 1, and so does the upper line of the first at y = 2, which leaves one
  // line.
  EXPECT_EQ(places, std::vector<int>{1});

  // Rooms say what they have, however large the detail.
  Run(L"run NEW\nset METRES 1\nrun SPACE 0,0 6000,0 6000,4000 0,4000 . A\nrun BLOCK ROOM 0,0 ALL .\n"
      L"run INSERT ROOM 0,0 2 0\nrun BLOCK PLAN 0,0 ALL .\nrun INSERT PLAN 0,0 0.001 0");
  std::wstring texts;
  ForEachShown(Last(), [&](const ShownEntity& shown) {
    for (const auto& copy : shown.Copies())
      for (const auto& shape : copy->GetPicture().shapes)
        texts += std::get<DrawnText>(shape.shape).text.Std();
  });
  // 6000 by 4000 millimetres are 24 square metres. Neither the factor 2 nor the change of unit may
  // alter that number.
  EXPECT_NE(texts.find(L"24.00m"), std::wstring::npos) << CString(texts.c_str());
}
