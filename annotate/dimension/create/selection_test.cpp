// Dimensions of blocks and of whole selections.
#include <gmock/gmock.h>

#include <fstream>
#include <numbers>

#include "platform/kernel/entities/dimension/dimension.h"
#include "platform/windows/files/file_calls.h"
#include "testing/dimension_lengths.h"
#include "testing/module_test.h"
#include "testing/short_dxf.h"

using testing::ElementsAre;

class SelectionDimension : public ModuleTest {
 protected:
  // The dimensions drawn last, each as its lengths and where its line runs in the UCS.
  static std::vector<double> Last(size_t fromLast = 0) {
    const auto all = EntitiesOf<TDbDimension2>();
    return fromLast < all.size() ? LengthsOf(*all[all.size() - 1 - fromLast]) : std::vector<double>();
  }
};

TEST_F(SelectionDimension, OneBlockIsDimensionedFromTheCornerAtThePointer) {
  Run(L"run RECTANG 0,0 1200,800\nrun LINE 0,400 1200,400 .\nrun BLOCK B 600,400\n"
      L"window -10,-10 1210,810\nenter\nrun UCS Z 20\n"
      L"run INSERT B 5000,0 1 30\nrun KINSERT VEK_MVINSERT B 9000,0 . 30");
  // The corners of the block lie at 30 degrees about its middle; also a pointer in the very middle.
  for (const wchar_t* const pick : {L"5000,0", L"9000,0"})
    for (const wchar_t* const place : {L"1500,900", L"-1500,900", L"0,0"}) {
      Run(CString(L"run TBlockdim\npick ") + pick + L"\nenter\npt @" + place);
      EXPECT_THAT(Last(1), ElementsAre(1200)) << CString(place);
      EXPECT_THAT(Last(0), ElementsAre(800)) << CString(place);
    }
  const size_t before = EntitiesOf<TDbDimension2>().size();
  Run(L"run TBlockdim\nenter\nrun TBlockdim\npick 5000,0\nenter\nenter");
  EXPECT_EQ(EntitiesOf<TDbDimension2>().size(), before);
}

TEST_F(SelectionDimension, SeveralBlocksAreDimensionedOutsideWhereThereIsRoom) {
  Run(L"run RECTANG 0,0 1200,300\nrun BLOCK B 0,0\npick 600,0\nenter\nrun INSERT B 5000,0 1 0\n"
      L"run INSERT B 5000,5000 1 0\nrun LINE 5000,5800 6200,5800 .\nrun UCS Z 90\n"
      L"run TBlockdim\npick *5600,0\npick *5600,5000\nenter");
  std::vector<double> lines;  // where the dimension lines run across their direction
  for (const auto* const dimension : EntitiesOf<TDbDimension2>()) {
    const auto start = dimension->GetDimCurve().StartPoint();
    lines.push_back(std::round(dimension->GetDimCurve().GetLength() > 1000 ? start.y : start.x));
  }
  EXPECT_THAT(lines, ElementsAre(900, 4400, 4400, 4400));
  // In a narrow gap the number stands between its line and its block, not on the edge of the next one.
  acDocManager->New();
  Run(L"run RECTANG 0,0 1200,800\nrun BLOCK TABLE 0,0 ALL .\nrun INSERT TABLE 0,0 1 0 .\n"
      L"run INSERT TABLE 2200,0 1 0 .\nrun TBlockdim ALL .");
  const auto& height = *EntitiesOf<TDbDimension2>().back();
  EXPECT_GT(height.GetTextPos(0).x, height.GetDimCurve().StartPoint().x);
}

TEST_F(SelectionDimension, BlocksAreAsLargeAsWhatTheyHold) {
  // Neither the printed width of walls counts nor the number of a window in the front, nor attributes.
  Run(L"run WALL . . . 0,0 6000,0 6000,4000 0,4000 0,0 .\nrun OPENING 1 3000,0 1500 1500 900 0 .\n"
      L"run TEXT 0,-900 350 0 NO\nrun TTextAtrExc\ndlg 1187 click 1412\npick 100,-800\nenter\nesc\nrun BLOCK "
      L"H 0,0 ALL .\nrun UCS Z 30\nrun INSERT H 0,0 1 0 C1515 .\n"
      L"run TBlockdim ALL .\npt 3000,-2000");
  EXPECT_THAT(Last(1), ElementsAre(6240));
  EXPECT_THAT(Last(0), ElementsAre(4240));
  Run(L"run ERASE L .\nrun ERASE L .\nrun TQuickDim ALL .\ntext T\npt 3000,-2000");
  EXPECT_THAT(Last(), ElementsAre(6240));
  // Also where they are polylines; what is thicker than a pen counts whole.
  const CString lines = L"run NEW\nrun WALL . . . 0,0 6000,0 6000,4000 0,4000 0,0 .\nrun EXPLODE ALL .\n";
  Run(lines + L"run TQuickDim ALL .\ntext A\npt 3000,-2000");
  EXPECT_THAT(Last(1), ElementsAre(6240));
  EXPECT_THAT(Last(0), ElementsAre(240, 5760, 240));
  Run(lines + L"set PRINTSCALE 20\nrun TQuickDim ALL .\ntext T\npt 3000,-2000");
  EXPECT_THAT(Last(), ElementsAre(6290));
  // Nor do axes and dimensions, hidden or not, in an attached house.
  const CString house = TempFolder() + L"house.dxf";
  Run(L"run NEW\nrun WALL . . . 0,0 0,4000 6000,4000 6000,0 0,0 .\nrun TDimMP 0,0 6000,0 3000,-2000 .\n"
      L"run LAYER M DOTE .\nrun LINE 0,-3000 0,9000 .\nrun SAVEAS \"" +
      house + L"\"\nrun NEW\nrun ATTACH \"" + house + L"\" . 0,0 1 0");
  for (const wchar_t* const hidden : {L"", L"run LAYER F house|ANNO_DIM .\n"}) {
    Run(hidden + CString(L"run TBlockdim\npick 500,120\nenter\npt 3000,-5000"));
    EXPECT_THAT(Last(1), ElementsAre(6240));
    EXPECT_THAT(Last(0), ElementsAre(4240));
  }
}

TEST_F(SelectionDimension, NotesAndTablesOfOtherProgramsAreNoPartOfThePlan) {
  const std::string path = testing::TempDir() + "received.dxf";
  std::ofstream(path) << Dxf(
      "0 SECTION|2 BLOCKS|0 BLOCK|8 0|2 *T1|10 0|20 0|0 LINE|8 0|10 0|20 0|11 900|21 0|0 ENDBLK|0 ENDSEC|"
      "0 SECTION|2 ENTITIES|0 LINE|8 0|10 0|20 0|11 6000|21 0|"
      "0 ACAD_TABLE|100 AcDbEntity|8 0|100 AcDbBlockReference|2 *T1|10 9000|20 0|"
      "0 MULTILEADER|100 AcDbEntity|8 0|100 AcDbMLeader|300 CONTEXT_DATA{|41 350|304 A|12 8000|22 0|301 }|"
      "0 ENDSEC");
  const CString file(FromUtf8(path).c_str());
  for (const CString& shown : {L"run OPEN " + file, L"run NEW\nrun ATTACH " + file + L" . 0,0 1 0"}) {
    Run(shown + L"\nrun TQuickDim ALL .\ntext T\npt 3000,-2000");
    EXPECT_THAT(Last(), ElementsAre(6000)) << shown;
  }
}

TEST_F(SelectionDimension, BlocksOfOtherOfficesEndAtTheirWalls) {
  for (const wchar_t* const axes : {L"轴线", L"S-Grid"}) {
    acDocManager->New();
    Run(CString(L"run LAYER M ") + axes +
        L" .\nrun LINE 4000,-2000 4000,6000 .\nrun LINE -2000,0 10000,0 .\nrun LAYER S 0 .\n"
        L"run RECTANG 0,0 8000,4000\nrun BLOCK H 0,0 ALL .\nrun INSERT H 0,0 1 0 .\n"
        L"run TBlockdim ALL .\npt 3000,-6000");
    EXPECT_THAT(Last(1), ElementsAre(8000));
    EXPECT_THAT(Last(0), ElementsAre(4000));
  }
}

TEST_F(SelectionDimension, BlocksEndAtTheirBoundary) {
  // The number of the window that it cuts reaches beyond it.
  Run(L"run WALL . . . 0,0 6000,0 .\nrun OPENING 1 3000,0 1500 1500 900 0 .\nrun BLOCK H 0,0 ALL .\n"
      L"run INSERT H 0,0 1 0\nrun CLIP 1000,120 -900,-900 3100,900 .\nrun TBlockdim ALL .\npt 1500,-2000");
  EXPECT_THAT(Last(1), ElementsAre(3100));
  EXPECT_THAT(Last(0), ElementsAre(240));
}

TEST_F(SelectionDimension, BlocksWithoutWidthHaveOneDimension) {
  Run(L"run LINE 0,0 0,900 .\nrun BLOCK POLE 0,0 ALL .\nrun INSERT POLE 0,0 1 0 .\n"
      L"run TBlockdim ALL .\npt 1500,-500");
  EXPECT_EQ(EntitiesOf<TDbDimension2>().size(), 1u);
  Run(L"run INSERT POLE 9000,0 1 0 .\nrun TBlockdim\npick 0,450\npick 9000,450\nenter");
  EXPECT_EQ(EntitiesOf<TDbDimension2>().size(), 3u);
  EXPECT_THAT(Last(), ElementsAre(900));
}

TEST_F(SelectionDimension, BlocksThatWereFlippedOverKeepTheirSize) {
  Run(L"run RECTANG 0,0 1200,600\nrun BLOCK B 0,0 ALL .\nrun INSERT B 0,0 1 30");
  ObjectGuard<AcDbEntity>(Entities().back(), AcDb::kForWrite)
      ->transformBy(AcGeMatrix3d::rotation(std::numbers::pi, AcGeVector3d::kXAxis));
  Run(L"run TBlockdim ALL .\npt 1500,-900");
  EXPECT_THAT(Last(1), ElementsAre(1200));
  EXPECT_THAT(Last(0), ElementsAre(600));
}

TEST_F(SelectionDimension, ASelectionIsDimensionedAlongTheSideOfThePointer) {
  Run(L"run UCS Z 30\nrun WALL . . . 0,0 9000,0 9000,6000 0,6000 0,0 .\nrun WALL 60 60 . 5000,0 5000,6000 .\n"
      L"run OPENING 1 2500,0 1800 1500 900 . C1815\nrun OPENING 0 7000,0 900 2100 0 1 .");
  const CString room = L"run TQuickDim\nwindow -1000,-1500 10000,7500\nenter\n";
  Run(room + L"text A\npt 4000,-1500");
  EXPECT_THAT(Last(1), ElementsAre(9240));
  EXPECT_THAT(Last(0), ElementsAre(120, 1600, 1800, 1600, 1550, 900, 1550, 120));
  Run(room + L"text C\npt -1500,3000");
  EXPECT_THAT(Last(0), ElementsAre(120, 6000, 120));
  Run(room + L"text T\npt 4000,8000");
  EXPECT_THAT(Last(0), ElementsAre(9240));
  // A wall without those that it meets ends at their faces.
  Run(L"run TQuickDim\npick 5060,3000\nenter\ntext C\npt 7000,3000");
  EXPECT_THAT(Last(0), ElementsAre(5760));
  // What has no width runs one way only; a point gives nothing.
  Run(L"run LINE 20000,0 20000,5000 .\nrun TQuickDim\npick 20000,1000\nenter\ntext A\npt 20500,6000");
  EXPECT_THAT(Last(0), ElementsAre(5000));
  // Columns alone from edge to edge; review clouds are no part of the plan.
  acDocManager->New();
  Run(L"run COLUMN . 0,0 400 400 .\nrun COLUMN . 6000,0 400 400 .\nrun TRevCloud\npt 4000,2000\npt "
      L"8000,6000\n"
      L"pt 9000,7000\nesc\nrun TQuickDim ALL .\ntext A\npt 3000,-2000");
  EXPECT_THAT(Last(1), ElementsAre(6400));
  EXPECT_THAT(Last(0), ElementsAre(400, 5600, 400));
  const size_t before = EntitiesOf<TDbDimension2>().size();
  Run(L"run POINT 30000,0\nrun TQuickDim\npick 30000,0\nenter\npt 30000,500\n" + room + L"enter\n" + room +
      L"esc");
  EXPECT_EQ(EntitiesOf<TDbDimension2>().size(), before);
}

TEST_F(SelectionDimension, LinesThatMissTheirCornerByAHairMeetThere) {
  // Beside both ends of the selection, and within it.
  Run(L"run UCS Z 30\nrun LINE 0,0 6000,0 .\nrun LINE 2,0 0,4000 .\n"
      L"run LINE 239,240 240,3760 3600,3760 3601.2,240 240,240 .\nrun LINE 5998.4,0 5999.2,4000 .\n"
      L"run TQuickDim ALL .\ntext A\npt 3000,-2000");
  EXPECT_THAT(Last(1), ElementsAre(6000));
  EXPECT_THAT(Last(0), ElementsAre(240, 3360, 2400));
  // On larger paper less is a hair.
  Run(L"set PRINTSCALE 50\nrun TQuickDim ALL .\ntext C\npt 3000,-2000");
  EXPECT_THAT(Last(0), ElementsAre(2, 238, 3360, 1, 2397, 2));
  // What leans by one has no width.
  Run(L"run LINE 20000,0 20000.9,5000 .\nrun TQuickDim\npick 20000,1000\nenter\npt 20500,6000");
  EXPECT_THAT(Last(0), ElementsAre(5000));
}
