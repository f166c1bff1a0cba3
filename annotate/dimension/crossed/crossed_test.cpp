// The other dimensions of what a line crosses: building parts, parallel things, and chains brought outside.
#include <gmock/gmock.h>

#include "annotate/frame/system_variables.h"
#include "platform/kernel/entities/dimension/dimension.h"
#include "platform/kernel/services/options.h"
#include "platform/windows/files/file_calls.h"
#include "testing/dimension_lengths.h"
#include "testing/module_test.h"

using testing::ElementsAre;
using testing::IsEmpty;

class Crossed : public ModuleTest {
 protected:
  // Lengths of a dimension, counted from the last one; none: there is none.
  static std::vector<double> Last(size_t fromLast = 0) {
    const auto all = EntitiesOf<TDbDimension2>();
    return fromLast < all.size() ? LengthsOf(*all[all.size() - 1 - fromLast]) : std::vector<double>();
  }
  static size_t Count() { return EntitiesOf<TDbDimension2>().size(); }
};

class CrossedParts : public Crossed {
 protected:
  // Upright in a turned system: a beam, a strip footing, a wall, a single footing, a column, a line; one line
  // slants, one wall bends.
  void SetUp() override {
    ModuleTest::SetUp();
    Run(L"run UCS Z 30\nrun BEAM 0,0 0,9000 300\nrun STRIPFOOTING 4000,0 4000,9000 800\n"
        L"run WALL . . . 8000,0 8000,9000 .\nrun FOOTING 10500,3000 1600 1600 .\nrun COLUMN . 13000,3000 400 "
        L"400 .\n"
        L"run LINE 16000,0 16000,9000 .\nrun LINE 14000,0 15500,9000 .\n"
        L"run WALL . . . 18000,0 A 18200,4500 18000,9000 .");
  }
  // Puts the options of the dialog back.
  void TearDown() override {
    Run(L"run TDimTwoPoint\ndlg 6285 choose 6282 on choose 6272 on click 6275 click 6277\nesc");
    ModuleTest::TearDown();
  }
  const CString line = L"pt -1000,3000\npt 19000,3000\n";
};

TEST_F(CrossedParts, AreMeasuredAsTheDialogSays) {
  Run(L"run TDimTwoPoint\n" + line + L"pt 9000,-1000\nenter");
  EXPECT_THAT(Last(1), ElementsAre(3600, 800, 3600, 1700, 1600, 1500, 400, 2800));
  EXPECT_THAT(Last(0), ElementsAre(16000));
  // A change during the drag begins it anew.
  Run(L"run TDimTwoPoint\n" + line +
      L"dlg 6285 click 6276 click 6279 click 6282 click 6272\npt 9000,11000\nenter");
  EXPECT_THAT(Last(), ElementsAre(300, 3450, 800, 3480, 240, 1580, 1600, 1500, 400));
  EXPECT_EQ(Count(), 3u);
}

TEST_F(CrossedParts, ClicksAddAndRemoveAsLongAsTwoPointsStay) {
  Run(L"run TDimTwoPoint\npt -1000,8000\npt 5000,8000\npt 2000,-1000\npt 8120,5000\npt 4400,5000\nenter");
  EXPECT_THAT(Last(1), ElementsAre(8000));
  EXPECT_THAT(Last(0), ElementsAre(8000));
  Run(L"run TDimTwoPoint\npt 7000,8000\npt 16500,8000\npt 12000,-1000\npt 16000,5000\nenter");
  EXPECT_THAT(Last(1), ElementsAre(8000));
  EXPECT_TRUE(HasPrinted(L"选中的对象数目太少, 不能进行两点标注!"));
}

TEST_F(CrossedParts, WithoutDirectionGetTheirSizes) {
  Run(L"run TDimTwoPoint\npt 9000,3000\npt 13500,3000");
  ASSERT_EQ(Count(), 4u);
  for (const int i : {0, 1}) EXPECT_THAT(Last(i), ElementsAre(400));
  for (const int i : {2, 3}) EXPECT_THAT(Last(i), ElementsAre(1600));
  // One line alone gives nothing, and no way out leaves anything.
  for (const wchar_t* const way :
       {L"pt 15700,3000\npt 17000,3000", L"esc", L"pt -1000,3000\nesc", L"pt -1000,3000\npt 19000,3000\nesc",
        L"pt -1000,3000\npt 19000,3000\nenter", L"pt 0,20000\npt 1000,20000"})
    Run(CString(L"run TDimTwoPoint\n") + way);
  EXPECT_EQ(Count(), 4u);
}

TEST_F(Crossed, ARowOfColumnsIsMeasuredFromAxisToAxis) {
  const struct {
    const wchar_t* what;
    CString steps;
    double y;
  } cases[] = {{L"an opening in the slab lies in the way", L"run RECTANG 2000,-500 3000,500\n", 100},
               {L"along the axis of the row", L"run LINE -2000,0 8000,0 .\n", 0}};
  for (const auto& c : cases) {
    acDocManager->New();
    Run(L"run LINE 0,-1000 0,4000 .\nrun LINE 6000,-1000 6000,4000 .\nrun COLUMN . 0,0 400 400 .\n"
        L"run COLUMN . 6000,0 400 400 .\n" +
        c.steps + Formatted(L"run TDimTwoPoint -900,%g 7500,%g 3000,-800 .", c.y, c.y));
    EXPECT_THAT(Last(1), ElementsAre(200, 200, 5600, 200, 200)) << CString(c.what);
    // Nearer to the building than the axes reach.
    EXPECT_NEAR(EntitiesOf<TDbDimension2>().back()->GetDimCurve().StartPoint().y, -1800, 1e-6);
  }
  // A turned column has the sizes of its edges.
  Run(L"run COLUMN . 20000,0 400 600 30\nrun TDimTwoPoint 19000,0 25000,0");
  EXPECT_THAT(Last(1), ElementsAre(600));
  EXPECT_THAT(Last(0), ElementsAre(400));
}

TEST_F(Crossed, ParallelThingsOnTheWantedLayers) {
  Run(L"run UCS Z 30\nrun LAYER M DOTE .\nrun LINE 0,0 0,9000 .\nrun LINE 3600,0 3600,9000 .\n"
      L"run LINE 6300,0 6300,9000 .\nrun LINE 7000,0 7900,9000 .\nrun LAYER M OTHER .\n"
      L"run WALL . . . 0,0 0,9000 .\nrun RECTANG 8000,0 11000,5000");
  // Snapped from the first to the last axis; a further point is taken back.
  Run(L"run TParallelDim\npt 0,3000\npt 6300,3000\npt 3000,-1000\npt 1200,500\ntext U\nenter");
  EXPECT_THAT(Last(), ElementsAre(3600, 2700));
  // Without a mask walls and closed polylines count, too.
  Run(L"run TParallelDim\ntext S\ndlg 53334 type 53335 \"\" click 53340\npt -1000,3000\npt 12000,3000\n"
      L"pt 3000,-1000\nenter");
  EXPECT_THAT(Last(), ElementsAre(120, 120, 3480, 2700, 1700, 3000));
  // A window round a corner has its faces as a wall has.
  Run(L"run WALL . . . 40000,0 45000,0 45000,4000 .\nrun CORNERWINDOW 45000,0 . . . .\n"
      L"run TParallelDim\npt 44500,-1000\npt 44500,1000\npt 44000,0\nenter");
  EXPECT_THAT(Last(), ElementsAre(240));
  // Only the longer leaf of a door reaches the line.
  Run(L"run WALL . . . 60000,0 66000,0 .\nrun OPENING 7 63000,0 1200 2100 0 0 .\nrun LINE 64000,200 "
      L"64000,900 .\n"
      L"run TParallelDim\npt 61000,600\npt 64500,600\npt 63000,1500\nenter");
  EXPECT_THAT(Last(), ElementsAre(1600));
  // A block gives all its curves that show, and only the outermost ones while references are closed.
  Run(L"run LAYER M HIDDEN .\nrun LINE 20200,0 20200,3000 .\nrun LAYER S OTHER .\n"
      L"run LINE 20000,0 20000,3000 .\nrun LINE 20500,0 20500,3000 .\nrun LINE 21000,0 21000,3000 .\n"
      L"run BLOCK B 20000,0\nwindow 19900,-100 21100,3100\nenter\nrun BLOCK C 0,0\nenter\n"
      L"run LAYER F HIDDEN .\nrun INSERT B 20000,0 1 0\nrun LINE 25000,0 25000,3000 .");
  const CString acrossBlock = L"run TParallelDim\npt 19000,1000\npt 26000,1000\npt 23000,-1000\nenter";
  Run(acrossBlock);
  EXPECT_THAT(Last(), ElementsAre(500, 500, 4000));
  {
    const ScopedIntOverride closed(g_nRefState, 0);
    Run(acrossBlock);
  }
  EXPECT_THAT(Last(), ElementsAre(1000, 4000));
  Run(L"run CLIP\npick 20000,1500\npt 19900,-100\npt 20700,3100\nenter\n" + acrossBlock);
  EXPECT_THAT(Last(), ElementsAre(500, 4500));
  const size_t before = Count();
  Run(L"run TParallelDim\npt 0,30000\npt 9000,30000\nrun TParallelDim\npt 0,3000\npt 6300,3000\nenter");
  EXPECT_TRUE(HasPrinted(L"选中的与第一个对象平行的对象太少, 不能进行平行标注!"));
  EXPECT_EQ(Count(), before);
  Run(L"run TParallelDim\ntext S\ndlg 53334 type 53335 \"DOTE\" click 53340\nesc");
  // The axes of an attached plan are on the wanted layer, too.
  const CString plan = TempFolder() + L"parallels.dxf";
  Run(L"run SAVEAS \"" + plan + L"\"\nrun NEW\nrun ATTACH \"" + plan + L"\" . 0,0 . .\nrun UCS Z 30\n" +
      L"run TParallelDim\npt -500,3000\npt 6500,3000\npt 3000,-1000\nenter");
  EXPECT_THAT(Last(), ElementsAre(3600, 2700));
}

TEST_F(Crossed, RoadsStraightAndRound) {
  Run(L"run LAYER M ROAD .\nrun PLINE 0,20000 30000,20000 .\nrun PLINE 0,27000 30000,27000 .\n"
      L"run ARC 20000,0 14142.136,14142.136 0,20000\nrun ARC 27000,0 19091.883,19091.883 0,27000\n"
      L"run LAYER M ROAD_CENTER .\nrun LINE 0,23500 30000,23500 .");
  Run(L"run TRoadWideDim\npt 25000,19000\npt 26000,28000\npt 27000,21000\nenter");
  EXPECT_THAT(Last(), ElementsAre(3500, 3500));
  Run(L"run TRoadWideDim\npt 18000,1000\npt 28500,3000\npt 22000,5000\nenter");
  EXPECT_THAT(Last(), ElementsAre(7000));
}

TEST_F(Crossed, ChainsReachTheOuterFaces) {
  Run(L"run UCS Z 20\nrun WALL . . . 0,0 9000,0 9000,6000 0,6000 0,0 .\n"
      L"run TDimMP 0,0 5000,0 2500,-1500 9000,0 .\nrun TDimMP 9000,0 0,0 2500,-2500 .\n"
      L"run ARC 20000,0 22000,2000 24000,0\nrun TDimArc\npick 22000,2000\npt 22000,3000\npt "
      L"22000,3000\nenter");
  const auto arc = Last();
  for (int time = 0; time < 2; time++) {
    Run(L"run TOuterDim\npick 3000,-120\npick 9120,3000\nenter\nwindow -3000,-4000 26000,9000\nenter");
    EXPECT_THAT(Last(2), ElementsAre(120, 5000, 4000, 120));
    EXPECT_THAT(Last(1), ElementsAre(9240));
    EXPECT_EQ(Last(0), arc);
  }
}

TEST_F(Crossed, WithoutADialogOpeningsAreChosenByHand) {
  Run(L"run UCS Z 30\nrun WALL . . . 0,0 9000,0 9000,6000 0,6000 0,0 .\nrun WALL 60 60 . 5000,0 5000,6000 .\n"
      L"run OPENING 1 2500,0 1800 1500 900 . C1815\nrun COLUMN . 7000,0 400 600 30\nrun LAYER M DOTE .\n"
      L"run LINE 0,-2000 0,8000 .\nset OSMODE 4\nset ORTHOMODE 1");
  Run(L"run TDimTPold\npt -1000,3000\npt 10000,3000\npick 5060,2000\nenter\npick 2500,40\npick "
      L"7000,0\nenter\nenter");
  EXPECT_THAT(Last(), ElementsAre(120, 120, 1480, 1800, 3277, 646, 1557, 240));
  // From a face to the openings, and square from face to face.
  Run(L"run TDimTPold\npt 120,3000\nenter\npick 2500,40\nenter\nenter");
  EXPECT_THAT(Last(), ElementsAre(1480, 1800));
  Run(L"pick 2500,40\nrun TDimTPold\npt 120,3000\npt 8880,3500\nenter\nenter\nenter");  // not before
  EXPECT_THAT(Last(), ElementsAre(4820, 120, 3820));
  Run(L"run TDimTPold\ntext C\npt -1000,3000\npt 10000,3000\nenter\nenter\nenter");
  EXPECT_THAT(Last(), ElementsAre(5000, 4000));
  Run(L"run TDimTPold\ntext C\npt 0,7000\nenter\nenter");
  EXPECT_TRUE(HasPrinted(L"选中的对象数目太少, 不能进行两点标注!"));
  EXPECT_EQ(GetShortVariable(L"OSMODE"), 4);
  EXPECT_EQ(GetShortVariable(L"ORTHOMODE"), 1);
}
