// The two-point dimension on a small plan.
#include <gmock/gmock.h>

#include "platform/kernel/entities/dimension/dimension.h"
#include "platform/kernel/services/registry.h"
#include "testing/dimension_lengths.h"
#include "testing/module_test.h"

using testing::ElementsAre;

// Runs commands as scripted input on a plan drawn afresh for each test and compares the lengths of
// the resulting dimensions. Measured counts the dimensions from the start of the drawing, so tests
// that erase or open a new drawing read the last one instead.
class TwoPoint : public ModuleTest {
 protected:
  // A room 9000 by 6000 with a thin wall at x 5000, a window in its lower side and a column at its lower left
  // corner.
  void SetUp() override {
    ModuleTest::SetUp();
    Run(L"run WALL . . . 0,0 9000,0 9000,6000 0,6000 0,0 .\nrun WALL 60 60 . 5000,0 5000,6000 .\n"
        L"run OPENING 1 2500,0 1800 1500 900 . C1815\nrun COLUMN . 0,0 400 400 .");
    // The options lie in the registry, not in the drawing, so they also hold in the new drawings
    // that some tests open. AllSize off keeps the overall dimension out, so that a run of TDimTP
    // adds one dimension.
    for (const wchar_t* name : {L"Wall", L"Axis", L"Coloumn", L"Window", L"WallTag"}) Option(name, 1);
    Option(L"AllSize", 0);
  }
  static void Option(const CString& name, int value) {
    TRegProperty(GetRegLocation(), L"Settings").SetValue(L"TwoPtDim" + name, value);
  }
  static std::vector<double> Measured(int index) { return LengthsOf(*EntitiesOf<TDbDimension2>().at(index)); }
};

TEST_F(TwoPoint, FacesOpeningsAndColumnsAtTheEndOfTheWalls) {
  const int ortho = GetShortVariable(L"ORTHOMODE");
  // Walls reach 120 to both sides: the column spans -200 to 200 and the wall -120 to 120, giving
  // 80, 240, 80. The window spans 1600 to 3400, hence 1400 before it and 1540 up to the thin
  // wall's face at 4940; from 5060 to 8880 remain 3820.
  Run(L"run TDimTP\npt -1000,2000\npt 10000,2000\npt 4000,-1500\nesc");
  // Column corner, wall, column corner, pier, window, pier, thin wall, room, wall.
  EXPECT_THAT(Measured(0), ElementsAre(80, 240, 80, 1400, 1800, 1540, 120, 3820, 240));
  EXPECT_EQ(GetShortVariable(L"ORTHOMODE"), ortho);
  // Placed on the other side, the openings and columns there count: there are none.
  Run(L"run TDimTP\npt -1000,2000\npt 10000,2000\npt 4000,7500\nesc");
  EXPECT_THAT(Measured(1), ElementsAre(240, 4820, 120, 3820, 240));
  // A shorter wall, of which the other end is the nearer one, leaves them on their side.
  Run(L"run WALL . . . 7000,0 7000,3500 .\nrun TDimTP\npt -1000,2000\npt 10000,2000\npt 4000,-1500\nesc");
  // The added wall spans 6880 to 7120 and splits 3820 into 1820, 240 and 1760. From the measuring
  // line at 2000 its upper end is 1500 away, its lower one 2000.
  EXPECT_THAT(Measured(2), ElementsAre(80, 240, 80, 1400, 1800, 1540, 120, 1820, 240, 1760, 240));
}

TEST_F(TwoPoint, AtTheFarEndItStartsWhereTheLongestWallEnds) {
  Run(L"run WALL . . . 20000,0 20000,2000 .\nrun WALL . . . 25000,500 25000,9000 .\n"
      L"run COLUMN . 20000,0 400 600 30\nrun TDimTP 19000,1000 26000,1000 22500,11000 .");
  const auto* const dimension = EntitiesOf<TDbDimension2>().at(0);
  // The dimension line at 11000 stands 2000 from 9000, where the longer wall ends; the other one
  // ends at 2000.
  EXPECT_NEAR(dimension->GetDist2DimLine(kDrawn), 2000, 1e-6);
  // A turned column is as wide as it looks from the chain.
  Run(L"run TDimTP 19000,1000 26000,1000 22500,-1000 .");
  // Turned by 30 degrees, 400 by 600 looks 400 cos 30 + 600 sin 30 = 646 wide: 203 on each side of
  // the wall's 240. From 20323 to the next face at 24880 there are 4557.
  EXPECT_THAT(Measured(1), ElementsAre(203, 240, 203, 4557, 240));
}

TEST_F(TwoPoint, TheRowOfWallEndsNearestToItsLineCounts) {
  // The outer walls have their inner faces at 20120 and 28880, the window spans 21050 to 22550;
  // the lengths below follow from these.
  const CString house =
      L"run WALL . . . 20000,0 29000,0 29000,9000 20000,9000 20000,0 .\n"
      L"run OPENING 1 21800,0 1500 1500 900 0 .\n";
  // The distance tells which row was chosen. At 3300 it is the inner wall with the door at 4000,
  // 700 away; at -1500 the front at 0, not the wall that ends at 4000. At 6500 the short wall's
  // end at 3000 counts, 3500 away, though the back wall at 9000 is nearer. The slanting facade
  // from 4000 to 5000 counts by its nearer edge, so 6500 gives 1500, and the columns at both of
  // its ends are measured.
  const struct {
    const wchar_t* what;
    CString steps;
    double distance;
    std::vector<double> lengths;
  } cases[] = {
      {L"the door of a room beside a longer wall",
       L"run WALL . . . 23600,0 23600,4000 .\nrun WALL . . . 20000,4000 23600,4000 .\n"
       L"run OPENING 0 21200,4000 900 2100 0 0 .\nrun TDimTP 19500,1500 24500,1500 21800,3300 .",
       700,
       {240, 630, 900, 1830, 240}},
      {L"below the house, not below the wall that ends first",
       L"run WALL . . . 24000,4000 24000,9000 .\nrun TDimTP 19400,6000 29600,6000 24000,-1500 .",
       1500,
       {240, 930, 1500, 1330, 240, 4760, 240}},
      {L"beyond a short wall, where nothing else is measured",
       L"run WALL . . . 24000,0 24000,3000 .\nrun TDimTP 19400,1000 29600,1000 24000,6500 .",
       3500,
       {240, 3760, 240, 4760, 240}},
      {L"a slanting facade is one row",
       L"run WALL . . . 40000,0 40000,4000 43600,5000 43600,0 .\nrun COLUMN . 40000,4000 400 400 .\n"
       L"run COLUMN . 43600,5000 400 400 .\nrun TDimTP 39000,2000 45000,2000 41800,6500 .",
       1500,
       {80, 240, 80, 3200, 80, 240, 80}},
  };
  for (const auto& c : cases) {
    // A new drawing holds neither the room of SetUp nor the walls of the case before.
    acDocManager->New();
    Run(L"run UCS Z 30\n" + house + c.steps);
    const auto& dimension = *EntitiesOf<TDbDimension2>().back();
    EXPECT_EQ(LengthsOf(dimension), c.lengths) << CString(c.what);
    EXPECT_NEAR(std::fabs(dimension.GetDist2DimLine(kDrawn)), c.distance, 1e-6) << CString(c.what);
  }
}

TEST_F(TwoPoint, AWallThatIsThereTwiceCountsOnce) {
  // As copied units bring the wall between them; also drawn the other way round, or a hair beside.
  for (const wchar_t* second : {L"20000,0 20000,4000", L"20000.01,4000 20000.01,0"})
    for (const wchar_t* command : {L"TDimTP", L"TDoubleLineDim"}) {
      // Both walls are 240 thick, so a copy counted apart would add lengths of 0 or 0.01 beside
      // the 240.
      Run(L"run WALL . . . 20000,0 20000,4000 .\nrun WALL . . . " + CString(second) + L" .\nrun " + command +
          L" 19500,2000 20500,2000 20000,-900 .");
      EXPECT_THAT(LengthsOf(*EntitiesOf<TDbDimension2>().back()), ElementsAre(240)) << second;
      // The window takes in walls and dimension, so that the next round again finds two walls and
      // not four.
      Run(L"run ERASE\nwindow 18000,-5000 22000,6000\nenter");
    }
}

TEST_F(TwoPoint, WhatTheChainSeesOfAPlan) {
  // The windows of flats run from 1500 to 3000 and from 5850 to 7650. asBlock turns the whole
  // drawing into a block put back at the same place. The column block is a square of 500 about its
  // insertion point, made of plain lines; scaled by 0.48 it is 240 wide, as thick as a wall.
  const CString room = L"run WALL . . . 0,0 6000,0 6000,4000 0,4000 0,0 .\n",
                flats =
                    L"run WALL . . . 0,0 9000,0 9000,6000 0,6000 0,0 .\nrun WALL . . . 4500,0 4500,6000 .\n"
                    L"run OPENING 1 2250,0 1500 1500 900 0 .\nrun OPENING 1 6750,0 1800 1500 900 0 .\n",
                asBlock = L"run BLOCK B 0,0 ALL .\nrun INSERT B 0,0 1 0 .\n",
                column =
                    L"run RECTANG 50000,-250 50500,250\nrun EXPLODE L .\nrun BLOCK COLUMN 50250,0\n"
                    L"window 49000,-900 52000,900\nenter\n",
                columnAndBed = room + column +
                               L"run INSERT COLUMN 3000,0 1 0 .\nrun LAYER M DOTE .\n"
                               L"run LINE -900,0 6900,0 .\nrun LAYER S 0 .\n"
                               L"run LINE 120,420 5880,420 .\nrun LINE 120,720 5880,720 .\n"
                               L"run LINE 4000,120 4000,2120 .\nrun BLOCK BED 4000,120 L .\n"
                               L"run INSERT BED 4000,120 1 0 .\nrun LINE 1000,0 1000,900 .\n"
                               L"run BLOCK DOOR 1000,0 L .\nrun INSERT DOOR 1000,0 1 0 .\n";
  // From the wall face at 120 to 1500 there are 1380, from 4620 to 5850 there are 1230; the cases
  // that share it measure the same flats in different ways.
  const std::vector<double> alongWindows = {240, 1380, 1500, 1380, 240, 1230, 1800, 1230, 240};
  // In the stepped front of 600 the windows span 900 to 2700 and 4650 to 6150; in the middle of a
  // room no wall divides the 1950 between them. The bath's walls at 2500 and 4500 are measured,
  // and the front window from 3750 to 5250 instead of the door, giving 1190, 690, 120, 690. A
  // window from 2100 to 5100 is cut at the axis at 3600, leaving 1500. In the plain-line plan the
  // column starts at -250, 130 before the wall's line at -120.
  const struct {
    const wchar_t* what;
    CString plan;
    const wchar_t* chain;
    std::vector<double> lengths;
  } cases[] = {
      {L"a front that steps back",
       L"run WALL . . . 0,0 3600,0 3600,600 7200,600 7200,6000 0,6000 0,0 .\n"
       L"run WALL . . . 3600,600 3600,6000 .\nrun OPENING 1 1800,0 1800 1500 900 0 .\n"
       L"run OPENING 1 5400,600 1500 1500 900 0 .\n",
       L"-500,3000 7800,3000 1800,-1500",
       {240, 780, 1800, 780, 240, 930, 1500, 930, 240}},
      {L"... in the middle of a room",
       L"run WALL . . . 0,0 3600,0 3600,1500 7200,1500 7200,6000 0,6000 0,0 .\n"
       L"run OPENING 1 1800,0 1800 1500 900 0 .\nrun OPENING 1 5400,1500 1500 1500 900 0 .\n",
       L"-500,3000 7800,3000 1800,-1500",
       {240, 780, 1800, 1950, 1500, 930, 240}},
      {L"... behind the parapet of a loggia",
       L"run WALL . . . 0,0 3600,0 3600,1500 7200,1500 7200,6000 0,6000 0,0 .\n"
       L"run WALL . . . 7200,0 7200,1500 .\nrun WALL 60 60 1100 3600,0 7200,0 .\n"
       L"run OPENING 1 1800,0 1800 1500 900 0 .\nrun OPENING 0 5400,1500 1500 2100 0 0 .\n",
       L"-500,3000 7800,3000 1800,-1500",
       {240, 780, 1800, 1950, 1500, 930, 240}},
      {L"a window that begins where the back of the house steps",
       L"run WALL . . . 0,0 6000,0 6000,6000 3000,6000 3000,7500 0,7500 0,0 .\n"
       L"run OPENING 1 3750,0 1500 1500 900 0 .\n",
       L"-500,3000 6500,3000 3000,-1500",
       {240, 2880, 1500, 1380, 240}},
      {L"a balcony",
       L"run WALL . . . 0,0 3600,0 3600,6000 0,6000 0,0 .\nrun WALL 60 60 . 0,0 0,-1500 3600,-1500 3600,0 .\n"
       L"run OPENING 1 1800,0 1800 1500 900 0 .\n",
       L"-500,3000 4200,3000 1800,-3000",
       {240, 780, 1800, 780, 240}},
      {L"the front, not the door of the bath before it",
       L"run WALL . . . 0,0 12000,0 12000,5000 0,5000 0,0 .\nrun WALL . . . 6000,0 6000,5000 .\n"
       L"run WALL 60 60 . 2500,5000 2500,3000 4500,3000 4500,5000 .\n"
       L"run OPENING 1 4500,0 1500 1800 900 0 .\nrun OPENING 0 3500,3000 800 2100 0 0 .\n",
       L"-500,4000 12500,4000 1000,-1500",
       {240, 2320, 120, 1190, 690, 120, 690, 630, 240, 5760, 240}},
      {L"a window between a wall and the axis at which the chain ends",
       room + L"run OPENING 1 1800,4000 1500 1500 900 0 .\nrun LAYER M DOTE .\n"
              L"run LINE 3600,-1000 3600,5000 .\nrun LAYER S 0 .\n",
       L"-900,2000 4200,2000 1800,5700",
       {240, 930, 1500, 1050}},
      {L"... and one that runs on beyond it",
       room + L"run OPENING 1 3600,4000 3000 1500 900 0 .\nrun LAYER M DOTE .\n"
              L"run LINE 3600,-1000 3600,5000 .\nrun LAYER S 0 .\n",
       L"-900,2000 4200,2000 1800,5700",
       {240, 1980, 1500}},
      {L"windows beside a shaft that ends nearer to the chain",
       flats + L"run WALL . . . 200,0 200,800 1000,800 1000,0 .\n", L"-500,3000 9500,3000 4000,600",
       alongWindows},
      {L"... but not those of the front, behind the blank back wall of a low wing",
       L"run WALL . . . 0,0 9000,0 9000,9000 4000,9000 4000,3600 0,3600 0,0 .\n"
       L"run WALL . . . 4000,0 4000,3600 .\nrun OPENING 1 2000,0 1500 1500 900 0 .\n",
       L"-900,2000 9900,2000 2000,4400",
       {240, 3760, 240, 4760, 240}},
      {L"... nor the doors behind a round front",
       L"run WALL . . . 0,0 9000,0 9000,8000 A 4500,9500 0,8000 0,0 .\nrun WALL . . . 0,4000 9000,4000 .\n"
       L"run OPENING 0 2000,4000 1000 2100 0 0 .\nrun LINE 4000,1000 4000,3000 .\n",
       L"-900,2000 4500,2000 2000,11000",
       {240, 3880}},
      {L"columns at each step",
       L"run WALL . . . 0,0 3600,0 3600,900 7200,900 7200,6000 0,6000 0,0 .\n"
       L"run WALL . . . 3600,900 3600,6000 .\nrun COLUMN . 0,0 400 400 .\nrun COLUMN . 7200,900 400 400 .\n",
       L"-500,3000 7800,3000 1800,-1500",
       {80, 240, 80, 3280, 240, 3280, 80, 240, 80}},
      {L"windows, along the one half of their wall", flats, L"-600,25 9600,25 3000,-1800", alongWindows},
      {L"... and along the other", flats, L"-600,-25 9600,-25 3000,-1800", alongWindows},
      {L"... in a block", flats + asBlock, L"-600,-25 9600,-25 3000,-1800", alongWindows},
      {L"no hidden column",
       room + L"run COLUMN . 0,0 500 500 .\nrun LAYER F COLUMN .\n",
       L"-500,2000 6500,2000 3000,-1500",
       {240, 5760, 240}},
      {L"the wall round a hidden window",
       room + L"run OPENING 1 0,2000 1500 1500 900 0 .\nrun LAYER F WINDOW .\n",
       L"-500,2000 6500,2000 3000,-1500",
       {240, 5760, 240}},
      {L"no column that touches a wall from outside",
       L"run WALL . . . 20000,-370 -370,-370 .\nrun COLUMN . 18000,0 500 500 .\n"
       L"run WALL . . . 9000,6000 18000,6000 .\n" +
           asBlock,
       L"13000,-2000 13000,9000 14000,3000",
       {240, 6130, 240}},
      {L"no furniture, not even its centre line",
       L"run WALL . . . 0,0 0,4000 .\nrun WALL . . . 6000,0 6000,4000 .\nrun LAYER M DOTE .\n"
       L"run LINE 1750,1000 1750,3000 .\nrun LAYER S 0 .\nrun RECTANG 1000,1500 2500,2500\n"
       L"run LINE 1200,1500 1200,2500 .\nrun BLOCK BASIN 1750,2000\nwindow 900,900 2600,3100\nenter\n"
       L"run INSERT BASIN 1750,2000 1 0 .\n",
       L"-500,2000 6500,2000 3000,-900",
       {240, 5760, 240}},
      {L"a column that is a block, along its wall",
       columnAndBed,
       L"-500,0 6500,0 3000,-900",
       {240, 2630, 500, 2630, 240}},
      {L"... but neither the bed nor the open door before that, although the floor is tiled",
       columnAndBed,
       L"-500,600 6500,600 3000,-900",
       {240, 5760, 240}},
      {L"columns and a window that are blocks, in a plan in plain lines",
       L"run LINE -120,-120 6120,-120 6120,4120 -120,4120 C\n"
       L"run LINE 120,120 5880,120 5880,3880 120,3880 C\n" +
           column + L"run INSERT COLUMN 0,0 1 0 .\nrun INSERT COLUMN 3000,0 0.48 0 .\n",
       L"-900,0 6500,0 3000,-900",
       {130, 370, 2630, 240, 3000}},
      {L"a plan in plain lines, with a bed",
       L"run LINE 2500,900 2500,2900 .\nrun BLOCK BED 0,0 L .\nrun INSERT BED 0,0 1 0 .\n"
       L"run LINE 0,0 0,4000 .\nrun LINE 240,0 240,4000 .\nrun LINE 5000,0 5000,4000 .\n"
       L"run LINE 5240,0 5240,4000 .\n" +
           asBlock,
       L"-500,2000 6500,2000 3000,-900",
       {240, 4760, 240}},
      {L"own walls drawn over those of another drawing",
       room + asBlock + L"run WALL 100 100 . 0,0 6000,0 6000,4000 0,4000 0,0 .\n",
       L"-500,2000 6500,2000 3000,-1500",
       {200, 5800, 200}},
  };
  for (const auto& c : cases) {
    acDocManager->New();
    Run(c.plan + L"run TDimTP " + c.chain + L" .");
    EXPECT_EQ(LengthsOf(*EntitiesOf<TDbDimension2>().back()), c.lengths) << CString(c.what);
  }
}

TEST_F(TwoPoint, AWallIsCrossedAlsoWhereAWindowInterruptsIt) {
  Run(L"run CORNERWINDOW 9000,6000 1200 900 . .");
  // The line at 2500 runs through the window of the lower wall, that at 8500 through the corner
  // window of the upper one; both walls are still found with their two faces.
  for (const CString line : {L"2500,-500 2500,6500", L"8500,-500 8500,6500"}) {
    const size_t before = EntitiesOf<TDbDimension2>().size();
    Run(L"run TDimTP " + line + L" 10500,3000 .\nrun TDimTPold " + line + L" . . .\n" + L"run TDimTwoPoint " +
        line + L" 10500,3000 .");
    const auto all = EntitiesOf<TDbDimension2>();
    // TDimTP and TDimTPold add one dimension each, TDimTwoPoint adds two. A failure must stop the
    // test here, because the indexing below relies on the count.
    ASSERT_EQ(all.size(), before + 4);
    EXPECT_THAT(LengthsOf(*all[before]), ElementsAre(240, 5760, 240));
    EXPECT_THAT(LengthsOf(*all[before + 1]), ElementsAre(240, 5760, 240));
    EXPECT_THAT(LengthsOf(*all[before + 2]), ElementsAre(6000));
  }
}

TEST_F(TwoPoint, OptionsDecideWhatCounts) {
  Option(L"WallTag", 0);
  Option(L"Coloumn", 0);
  Option(L"Window", 0);
  Run(L"run TDoubleLineDim\npt -1000,2000\npt 10000,2000\npt 4000,-1500\nesc");
  // With WallTag off walls count at their middle: 0, 5000 and 9000.
  EXPECT_THAT(Measured(0), ElementsAre(5000, 4000));
  // An option changed during the drag measures the same line anew.
  Run(L"run TDoubleLineDim\npt -1000,2000\npt 10000,2000\ndlg 1163 click 1118\npt 4000,-1500\nesc");
  // Now the jambs at 1600 and 3400 split the first 5000, while the measuring line stayed the same.
  EXPECT_THAT(Measured(1), ElementsAre(1600, 1800, 1600, 4000));
}

TEST_F(TwoPoint, AcrossAxesItMeasuresTheWallsThatLieAlongThem) {
  // Also when it begins on the first axis.
  Run(L"run LINE 0,-2000 0,8000 .\nrun LINE 9000,-2000 9000,8000 .\nrun COLUMN . 9000,0 400 400 .");
  for (const wchar_t* start : {L"-500,-1000", L"0,-1000"}) {
    Run(CString(L"run TDimTP\npt ") + start + L"\npt 9500,-1000\npt 4000,-2500\nesc");
    // At y -1000 the line meets just the axes, yet the columns and the window beside them are
    // measured: -200, 0, 200, 1600, 3400, 8800, 9000, 9200. The thin wall at 5000 has no axis and
    // leaves 5400 undivided.
    EXPECT_THAT(LengthsOf(*EntitiesOf<TDbDimension2>().back()),
                ElementsAre(200, 200, 1400, 1800, 5400, 200, 200))
        << start;
  }
  // Turned, no axis is left out for the last digits of a distance.
  Run(L"run UCS Z 20\nrun WALL . . . 20000,0 30800,0 30800,6000 20000,6000 20000,0 .\n"
      L"run WALL . . . 23600,0 23600,6000 .\nrun WALL . . . 26300,0 26300,6000 .\n"
      L"run COLUMN . 20000,0 400 400 .\nrun COLUMN . 30800,0 400 400 .");
  for (const wchar_t* x : {L"20000", L"23600", L"26300", L"30800"})
    Run(CString(L"run LINE ") + x + L",-2000 " + x + L",8000 .");
  Run(L"run TDimTP\npt 19000,-1000\npt 31000,-1000\npt 24000,-2500\nesc\nrun UCS W");
  EXPECT_THAT(LengthsOf(*EntitiesOf<TDbDimension2>().back()),
              ElementsAre(200, 200, 3400, 2700, 4300, 200, 200));
  // In a drawing made in metres the wall of another axis is no nearer.
  acDocManager->New();
  Run(L"set METRES 1\nrun WALL 0.12 0.12 3 -9,0 0,0 0,6 -9,6 -9,0 .\nrun WALL 0.12 0.12 3 -7,0 -7,1 .\n"
      L"run COLUMN . -9,0 0.4 0.4 .\nrun LINE -9,-2 -9,8 .\nrun LINE -2,-2 -2,8 .\n"
      L"run TDimTP\npt -10,-1\npt -1,-1\npt -4,-2.5\nesc\nset METRES 0");
  // From the column's edge at -9.2 to the axis at -2 there are 7.2. The wall at 0 stands 2 units
  // from that axis, which would be next to nothing in millimetres but is two metres here, so it
  // must not count.
  EXPECT_NEAR(EntitiesOf<TDbDimension2>().back()->GetTotalSegValue(), 7.2, 1e-6);
}

TEST_F(TwoPoint, ClicksAddAndRemoveObjectsAndTheTotalFollows) {
  Option(L"AllSize", 1);
  Option(L"Coloumn", 0);
  Option(L"Window", 0);
  // The window is clicked three times, added, removed and added again, so it ends up measured; the
  // click at 12120 adds the new wall beyond the first point of the line.
  Run(L"run WALL . . . 12000,0 12000,6000 .\nrun TDimTP\npt 10000,2000\npt -1000,2000\npt 4000,-1500\n"
      L"expect 直线、墙:\npt 2500,120\npt 12120,3000\npt 2500,120\npt 2500,120\nesc");
  // Drawn from right to left the chain grows at its start.
  EXPECT_THAT(Measured(0), ElementsAre(240, 2760, 240, 3820, 120, 1540, 1800, 1480, 240));
  // The total spans what the click added too: from 12120 to -120.
  EXPECT_THAT(Measured(1), ElementsAre(12240));
  // Without its last interval neither of the two stays behind.
  Run(L"run LINE 20000,0 20000,3000 .\nrun LINE 23000,0 23000,3000 .\n"
      L"run TDimTP\npt 19500,1500\npt 23500,1500\npt 21500,4000\npick 23000,500\nenter");
  // The two are those of the first run: with the line at 23000 taken away one point is left, too
  // few for either the chain or the total.
  EXPECT_EQ(EntitiesOf<TDbDimension2>().size(), 2u);
}

TEST_F(TwoPoint, WallsInsideBlocksAreMeasured) {
  Option(L"Coloumn", 0);
  Run(L"run BLOCK ROOM 0,0\nwindow -900,-900 9900,6900\nenter\nrun INSERT ROOM 20000,0 1 0");
  Run(L"run TDimTP\npt 19000,2000\npt 30000,2000\npt 24000,-1500\nesc");
  // The room stands 20000 further right, and the lengths begin at the wall, as columns are
  // switched off: 1480 from its face to the window.
  EXPECT_THAT(Measured(0), ElementsAre(240, 1480, 1800, 1540, 120, 3820, 240));
  Option(L"Coloumn", 1);
  Run(L"run TDimTP\npt 19000,2000\npt 30000,2000\npt 24000,-1500\nesc");
  EXPECT_THAT(Measured(1), ElementsAre(80, 240, 80, 1400, 1800, 1540, 120, 3820, 240));
  // Along a wall from which another branches off.
  Run(L"run WALL 60 60 . 0,30000 7000,30000 7000,35000 0,35000 0,30000 .\nrun WALL . . . 4000,30000 "
      L"4000,35000 .\n"
      L"run WALL . . . 4000,32500 7000,32500 .\nrun BLOCK BRANCH 0,30000\nwindow -900,29000 "
      L"8000,36000\nenter\n"
      L"run INSERT BRANCH 0,30000 1 0\nrun TDimTP\npt 4077,29000\npt 4077,36000\npt 8000,32000\nesc");
  // The line at 4077 runs inside the wall at 4000, which spans 3880 to 4120, and so does not cross
  // it. The branch at 32500 starts there and counts with 240; 2320 lie on both sides of it, up to
  // the faces at 30060 and 34940.
  EXPECT_THAT(Measured(2), ElementsAre(120, 2320, 240, 2320, 120));
  // What is clipped away is not there.
  Run(L"run CLIP 19880,3000 24000,-900 30000,6900 .\n"
      L"run TDimTP\npt 19000,2000\npt 30000,2000\npt 24000,7500\nesc");
  EXPECT_THAT(Measured(3), ElementsAre(120, 3820, 240));
  // Blocks far apart, in a turned coordinate system.
  Run(L"run WALL . . . 0,20000 0,22000 .\nrun BLOCK WALL 0,20000\nwindow -900,19000 900,23000\nenter\n"
      L"run INSERT WALL 40000,8000 1 0\nrun INSERT WALL 48000,0 1 0\nrun UCS Z 45\n"
      L"run TDimTP\npt *39000,9500\npt *49000,500\npt *44000,-1500\nesc");
  // The blocks stand 8000 apart in x and in y; square to the walls just the x counts, 8000 less
  // 240.
  EXPECT_THAT(Measured(4), ElementsAre(240, 7760, 240));
}

TEST_F(TwoPoint, AContinuedChainBeginsAtTheEndOfTheFormer) {
  // Also when an option changed during the drag measures it anew. The chain ends at a clicked line.
  Run(L"run LINE 10000,-4000 10000,-3000 .\nrun LINE 12000,-4000 12000,-1000 .\n"
      L"run TDimTP\npt 3000,2000\npt 9500,2000\npt 4000,-1500\npt 10000,-3500\npt 13000,-1500\n"
      L"expect 请点取标注位置\ndlg 1163 click 1118\npt 11000,-1500\nesc");
  EXPECT_THAT(Measured(1), ElementsAre(2000));
  // No wall reaches down to the dimension line, and the click is not quite on it.
  acDocManager->New();
  Run(L"run WALL . . . 0,-2000 0,2000 .\nrun WALL . . . 3000,-2000 3000,2000 .\n"
      L"run WALL . . . 6000,-2000 6000,2000 .\nrun TDimTP -500,0 3200,0 1500,-3000 7000,-3050 5000,-3000 .");
  // The first chain ends at the face at 3120, so the second begins with 2760 up to 5880. The click
  // at -3050 misses the dimension line at -3000 by 50 and still continues the chain.
  EXPECT_THAT(Measured(1), ElementsAre(2760, 240));
}

TEST_F(TwoPoint, AClickMeansWhatLightsUp) {
  // An axis runs through the turned column and the window.
  Option(L"Coloumn", 0);
  Option(L"Window", 0);
  Run(L"run UCS Z 30\nrun COLUMN . 20000,0 400 600 .\nrun LINE 19000,0 30000,0 .\n"
      L"run WALL . . . 22000,0 22000,5000 .\nrun WALL . . . 26000,0 26000,5000 .\n"
      L"run TDimTP\npt 21000,2000\npt 27000,2000\npt 24000,-1500\npt 20000,0\nesc");
  // The click at 20000,0 lies on the axis as well as on the column; the column counts with its 400
  // from 19800 to 20200, then 1680 follow up to the wall.
  EXPECT_THAT(Measured(0), ElementsAre(400, 1680, 240, 3760, 240));
}

TEST_F(TwoPoint, TheNearestCrossedObjectGivesTheDirection) {
  Option(L"Window", 0);
  const CString walls =
                    L"run WALL . . . 20000,0 20000,4000 .\nrun WALL . . . 23000,0 23000,4000 .\n"
                    L"run WALL . . . 26000,0 26000,4000 .\n",
                across = L"run TDimTP 19500,0 27000,0 23000,-3000 .\n";
  // The slanting wall moves 90 sideways on 1000, so the line meets it at 24545 and crosses 240
  // times the root of 1.0081, about 241. Its faces there are about 24424.5 and 24665.5, leaving
  // 1305 and 1215. The other two cases add an object that must change nothing.
  const struct {
    const wchar_t* what;
    CString steps;
    std::vector<double> lengths;
  } cases[] = {
      {L"a short wall that slants",
       L"run WALL . . . 24500,-500 24590,500 .\n",
       {240, 2760, 240, 1305, 241, 1215, 240}},
      {L"a chair",
       L"run LINE 21000,-100 22000,400 .\nrun BLOCK CH 21500,150\n"
       L"pick 21500,150\nenter\nrun INSERT CH 21500,0 1 0\n",
       {240, 2760, 240, 2760, 240}},
      // What runs along the measuring line is not crossed, wherever that begins.
      {L"a wall along the line", L"run WALL . . . 19000,0 27000,0 .\n", {240, 2760, 240, 2760, 240}},
  };
  for (const auto& c : cases) {
    Run(c.steps + walls + across);
    EXPECT_EQ(LengthsOf(*EntitiesOf<TDbDimension2>().back()), c.lengths) << CString(c.what);
    // These cases share one drawing, so walls, extras and dimension go before the next one; the
    // room of SetUp lies outside the window.
    Run(L"run ERASE\nwindow 18000,-5000 30000,6000\nenter");
  }
}

TEST_F(TwoPoint, StraightWallsTellTheDirectionBehindARoundOne) {
  const CString plan = L"run WALL . . . 32000,8000 A 26000,9500 20000,8000 .\n",
                rooms = L"run WALL . . . 20000,0 32000,0 .\nrun WALL . . . 20000,4000 32000,4000 .\n";
  Run(plan + L"run TDimTP 24000,10500 24000,5000 23000,3000 .");
  EXPECT_THAT(Measured(0), ElementsAre(240));
  Run(rooms +
      L"run TDimTP 24000,10500 24000,-800 23000,3000 .\n"
      L"run TDimTP 24000,-800 24000,10500 23000,3000 .\nrun TDimTPold 24000,10500 24000,-800 . . .");
  // The arc through the three points has radius 12750 about 26000,-3250. At x 24000 its faces,
  // radii 12870 and 12630, lie at 9463.6 and 9220.6: 243 in between, and 5101 down to the straight
  // wall's face at 4120.
  EXPECT_THAT(Measured(1), ElementsAre(243, 5101, 240, 3760, 240));
  EXPECT_THAT(Measured(2), ElementsAre(240, 3760, 240, 5101, 243));
  // TDimTPold drops what does not run straight and parallel to the reference, so the round wall is
  // missing.
  EXPECT_THAT(Measured(3), ElementsAre(240, 3760, 240));
}

TEST_F(TwoPoint, AClickOnAChainsOwnLinesMeansWhatLiesBelow) {
  Run(L"run WALL . . . 20000,-2000 20000,2000 .\nrun WALL . . . 23000,-2000 23000,2000 .\n"
      L"run WALL . . . 26000,-2000 26000,2000 .\nrun TDimTP 19500,-1500 27000,-1500 23000,0 23120,-1000 .");
  // The click at 23120,-1000 falls on an extension line of the chain as well as on the face of the
  // wall at 23000. It takes that wall away, leaving 5760 from 20120 to 25880.
  EXPECT_THAT(Measured(0), ElementsAre(240, 5760, 240));
  // A window whose jamb is the face of a wall adds its other jamb and takes nothing away.
  Option(L"Window", 0);
  Run(L"run WALL . . . 20000,2000 23000,2000 .\nrun OPENING 1 20870,2000 1500 1500 900 0 .\n"
      L"run TDimTP 19500,0 24000,0 21500,4500 20870,2120 .");
  // The window spans 20120 to 21620, its first jamb on the face of the wall at 20000. Just the
  // second jamb is new and splits 2760 into 1500 and 1260.
  EXPECT_THAT(Measured(1), ElementsAre(240, 1500, 1260, 240));
  // Clicked again it takes away only what it had added.
  Run(L"run TDimTP 19500,0 24000,0 21500,4500 20870,2120 20870,2120 .");
  // The face at 20120 belongs to the wall too and must survive the second click.
  EXPECT_THAT(Measured(2), ElementsAre(240, 2760, 240));
}

TEST_F(TwoPoint, NothingToMeasure) {
  const wchar_t* const tooFew = L"选中的对象数目太少, 不能进行两点标注!";
  Run(L"run TDimTP\npt 20000,0\npt 30000,0\nrun TDimTP\npt 20000,0\nesc");
  EXPECT_TRUE(HasPrinted(tooFew));
  // Otherwise the next check would pass on the message of the first run.
  ClearTranscript();
  // A single line gives one point, and a length needs two.
  Run(L"run LINE 20000,0 20000,5000 .\nrun TDimTP\npt 19000,100\npt 21000,100");
  EXPECT_TRUE(HasPrinted(tooFew));
  // Openings only, but the dimension stands at the end that has none.
  for (const wchar_t* name : {L"Wall", L"Axis", L"Coloumn"}) Option(name, 0);
  Option(L"AllSize", 1);
  Run(L"run TDimTP\npt -1000,5000\npt 10000,5000\npt 4000,7500");
  // AllSize is on, so this also tells that no total is left without its chain.
  EXPECT_TRUE(EntitiesOf<TDbDimension2>().empty());
}
