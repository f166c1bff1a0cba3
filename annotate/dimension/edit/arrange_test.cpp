// Dimensions lined up: by length, by position, to a reference, at one spacing.
#include <gmock/gmock.h>

#include "platform/host/drawing/tables.h"
#include "platform/host/entities/dimensions.h"
#include "platform/kernel/entities/dimension/dimension.h"
#include "platform/kernel/services/adding.h"
#include "platform/kernel/services/styles.h"
#include "testing/module_test.h"

using testing::ElementsAre;

// Checks the commands that line dimensions up, by running them in a drawing and reading the
// positions back. The fixture has rows with lines at y 800 and 1500 that begin at 0 and 300, and
// one of the host with its line at 1000 that begins at -200 and -100. Lines and Starts see own
// chains only, in the order of the drawing, so the host's is read through host_ until it is
// converted. The tests on plain ModuleTest draw what they need themselves and watch the texts.
class LinedUpDimensions : public ModuleTest {
 protected:
  // Two rows that differ in everything, and one of the host; the second runs backwards.
  void SetUp() override {
    ModuleTest::SetUp();
    Run(L"run TDimMP 0,0 3000,0 1500,800 .\nrun TDimMP 7000,300 4000,300 5500,1500 .");
    host_ = new AcDbRotatedDimension(0, {8000, -200, 0}, {11000, -100, 0}, {0, 1000, 0});
    VekExport::AddToCurrentSpace(host_);
  }
  // y of the dimension lines, and of where the first extension lines begin.
  static std::vector<double> Lines() {
    std::vector<double> lines;
    for (const auto* const dimension : EntitiesOf<TDbDimension2>()) {
      AcGePoint3d start;
      dimension->getStartPoint(start);
      // Whole units, so that the tests can compare exact numbers.
      lines.push_back(std::round(start.y));
    }
    return lines;
  }
  static std::vector<double> Starts() {
    std::vector<double> starts;
    for (const auto* const dimension : EntitiesOf<TDbDimension2>())
      starts.push_back(std::round(dimension->GetLocation().y));
    return starts;
  }
  // Use it only while the dimension stays one of the host. TArrangeDim converts it, and the tests
  // of that command count a third chain instead.
  AcDbRotatedDimension* host_ = nullptr;
};

TEST_F(LinedUpDimensions, ByLengthAndByPosition) {
  // The move only drags the copies; the point that follows decides. Hence -500 and not -900.
  Run(L"run TArrangeDimLen ALL .\nmove 0,-900\npt 0,-500");
  EXPECT_THAT(Starts(), ElementsAre(-500, -500));
  EXPECT_THAT(Lines(), ElementsAre(800, 1500));
  // The start at 8000,-200 goes straight down to the common line, and the dimension line stays at
  // 1000.
  EXPECT_EQ(host_->xLine1Point().y, -500);
  EXPECT_EQ(host_->dimLinePoint().y, 1000);
  // Q turns to the reference, here the first row at 800. ALL selects that row again, which must do
  // no harm.
  Run(L"run TArrangeDimPos\ntext Q\npick 2500,800\ntext ALL\nenter");
  EXPECT_THAT(Lines(), ElementsAre(800, 800));
  EXPECT_EQ(host_->dimLinePoint().y, 800);
  // Given up in the drag, nothing moves and all shows again.
  Run(L"run TArrangeDimPos ALL .\nmove 0,3000\nesc\nrun TDimMP 0,5000 0,8000 -800,6000 .");
  // The new chain runs upwards from y 5000, so its line begins there; the rows are still at 800
  // after the drag was given up.
  EXPECT_THAT(Lines(), ElementsAre(800, 800, 5000));
  // One chain is now upright among level ones, so no common direction is left.
  Run(L"run TArrangeDimPos ALL .");
  EXPECT_TRUE(HasPrinted(L"尺寸线的方向不同，无法位置取齐!"));
}

TEST_F(LinedUpDimensions, OfWallsThatWereMeasured) {
  // On both sides of a door, to a tenth of a millimetre.
  Run(L"run NEW\nrun TDimMP 0,0 3000,0.1 1500,800 .\nrun TDimMP 4000,0 7000,0 5500,1500 .\nrun "
      L"TArrangeDimPos "
      L"ALL .\npt 0,1200");
  // A rise of 0.1 over 3000 turns the first row by about 0.002 degrees, which must still count as
  // the same direction.
  EXPECT_THAT(Lines(), ElementsAre(1200, 1200));
  Run(L"run TDimMP 0,0 3000,0 1500,3000 .\nrun TDimIsometry\npick 1500,1200\ntext ALL\nenter\ntext 1000");
  // The row picked at 1200 stays, with the one level with it, and the row from 3000 comes to 1200
  // + 1000.
  EXPECT_THAT(Lines(), ElementsAre(1200, 1200, 2200));
}

TEST_F(LinedUpDimensions, BothAtOnceOrAsAReference) {
  // The first point is for the starts, the second for the dimension lines.
  Run(L"run TArrangeDim ALL .\npt 0,-300\npt 0,2000");
  EXPECT_THAT(Lines(), ElementsAre(2000, 2000, 2000));  // the host's was converted
  EXPECT_THAT(Starts(), ElementsAre(-300, -300, -300));
  // Both questions are answered with Enter, so starts and lines keep their places.
  Run(L"run TArrangeDim ALL .\nenter\nenter");
  EXPECT_THAT(Lines(), ElementsAre(2000, 2000, 2000));
  // L is the chain just drawn, with its line at 6000 and its starts at 5000. The mode outlives the
  // command, so the second run is there only to switch back with Q; runs that follow would
  // otherwise ask for a reference first.
  Run(L"run TDimMP 0,5000 3000,5000 1500,6000 .\nrun TArrangeDim\ntext Q\npick L\ntext ALL\nenter\nrun "
      L"TArrangeDim\ntext "
      L"Q\nenter");
  EXPECT_THAT(Lines(), ElementsAre(6000, 6000, 6000, 6000));
  EXPECT_THAT(Starts(), ElementsAre(5000, 5000, 5000, 5000));
}

TEST_F(LinedUpDimensions, AtOneSpacing) {
  Run(L"run TDimMP 0,0 3000,0 1500,-900 .\nrun TDimIsometry\npick 2500,800\ntext ALL\nenter\ntext 1000");
  // The picked row stays at 800, and the others go one spacing to the side they were on: 1500 to
  // 800 + 1000, and -900 to 800 - 1000.
  EXPECT_THAT(Lines(), ElementsAre(800, 1800, -200));
  // Pieces of one row stay one, also when they were placed by eye.
  Run(L"run NEW\nrun TDimMP 0,0 7200,0 100,-2500 .\nrun TDimMP 0,0 3600,0 100,-1800 .\nrun TDimMP 3600,0 "
      L"7200,0 5000,-1780 .\nrun TDimIsometry\npick 100,-2500\ntext ALL\nenter\ntext 900");
  // The two pieces at -1800 and -1780 are 20 apart and count as one row, so both go to -2500 +
  // 900.
  EXPECT_THAT(Lines(), ElementsAre(-2500, -1600, -1600));
  // Now one of the two pieces is the reference. The other is level with it and stays, and the long
  // row goes to -1600 - 1000.
  Run(L"run TDimIsometry\npick 100,-1600\ntext ALL\nenter\ntext 1000");
  EXPECT_THAT(Lines(), ElementsAre(-2600, -1600, -1600));
  // The spacing is one on paper: it serves at every scale, in metres, and on sheets.
  const std::pair<const wchar_t*, const wchar_t*> drawings[] = {
      {L"set PRINTSCALE 20\nrun TDimMP 0,0 300,0 150,80 .\nrun TDimMP 0,0 300,0 150,130 .\nrun TDimIsometry\n"
       L"pick 290,80\npick 290,130",
       L"<200>"},
      {L"set METRES 1\nrun TDimMP 0,0 3,0 1.5,.8 .\nrun TDimMP 0,0 3,0 1.5,1.3 .\nrun TDimIsometry\npick "
       L"2.9,.8\npick 2.9,1.3",
       L"<1>"},
      {L"run LAYOUT N A\nrun TDimMP 0,0 30,0 15,8 .\nrun TDimMP 0,0 30,0 15,13 .\nrun TDimIsometry\npick "
       L"29,8\npick 29,13",
       L"<10>"}};
  // Enter ends the selection, the offered spacing is compared, and Esc leaves before anything is
  // moved. At scale 20 the offer is 200 and on the sheet 10, the same 10 on paper.
  for (const auto& [steps, offered] : drawings)
    Run(CString(L"run NEW\n") + steps + L"\nenter\nexpect " + offered + L"\nesc");
}

TEST_F(ModuleTest, NumbersThatLieOnOthersStepAside) {
  const struct {
    const wchar_t* steps;
    // How many numbers leave their usual place, over all chains of the drawing.
    int moved;
  } cases[] = {
      // Those that just fit their intervals stay.
      {L"run TDimMP 0,0 2000,0 600,800 2800,0 3800,0 4600,0 6600,0 .\nrun TArrangeDimLen ALL .\nesc", 0},
      {L"run TDimMP 0,0 800,0 400,800 .\nrun TDimMP 800,0 1800,0 1300,800 .\nrun TDimMP 1800,0 2600,0 "
       L"2200,800 .\nrun TArrangeDimLen ALL .\nesc",
       0},
      {L"run TDimMP 0,5000 3000,5000 600,4000 6000,5000 9000,5000 .\nrun TDimMP 200,5000 3200,5000 600,3100 "
       L"6200,5000 9200,5000 .\nrun TArrangeDimPos ALL .\npt 0,4000",
       3},
      {L"run TDimMP 5000,0 5000,3000 4000,600 5000,6000 5000,9000 .\nrun TDimMP 5000,200 5000,3200 3100,600 "
       L"5000,6200 5000,9200 .\nrun TArrangeDimPos ALL .\npt 4000,0",
       3},
      // No room beside the number in its own interval: it leaves the line.
      {L"run TDimMP 0,0 1100,0 600,800 2200,0 3300,0 .\nrun TDimMP 100,0 1200,0 600,1700 2300,0 3400,0 "
       L".\nrun "
       L"TArrangeDimPos ALL .\npt 0,800",
       3},
      {L"run LAYOUT N A\nrun LAYOUT V 0,0 200,100 100\nrun TDimMP 20,50 50,50 40,60 80,50 .\nrun "
       L"TArrangeDimPos ALL .\npt 0,65",
       0}};
  for (const auto& [steps, moved] : cases) {
    Run(CString(L"run NEW\n") + steps);
    int found = 0;
    for (const auto* const chain : EntitiesOf<TDbDimension2>())
      for (int i = 0; i < chain->GetSegmentNum(); i++) {
        // GetTextPos sets it to 0 when the number has been moved from its usual place.
        int usual = 1;
        const int over = chain->HitTestOnDimSeg(chain->GetTextPos(i, &usual));
        found += !usual;
        // A moved number may hang off the dimension line, where it hits no interval, but it must
        // not stand over that of a neighbour, where it would be read as the wrong length.
        EXPECT_TRUE(over == i || over < 0) << CString(steps) << i;
      }
    EXPECT_EQ(found, moved) << CString(steps);
  }
}

TEST_F(ModuleTest, NumbersOfDetailsStepAsideAsFarOnPaper) {
  const auto places = [](int scale) {
    // Whole division, so the scale has to be a multiple of 10. All coordinates grow with it: at 10
    // the line is placed at y 100, at 20 at y 200.
    const int times = scale / 10;
    Run(Formatted(
        L"run NEW\nset PRINTSCALE %d\nrun TDimMP 0,0 %d,0 0,%d %d,0 .\nrun TDimMP %d,0 %d,0 %d,%d %d,0 .\n"
        L"run TArrangeDimPos ALL .\npt 0,%d",
        scale, 110 * times, 90 * times, 220 * times, 10 * times, 120 * times, 20 * times, 170 * times,
        230 * times, 100 * times));
    std::vector<double> heights;
    for (const auto* const chain : EntitiesOf<TDbDimension2>())
      for (int i = 0; i < chain->GetSegmentNum(); i++)
        heights.push_back(std::round(chain->GetTextPos(i).y / scale * 100));
    return heights;
  };
  EXPECT_EQ(places(10), places(20));
  // The comparison above would also hold if no number had stepped aside at either scale. One
  // height other than 1275 shows that they do not all stand level there.
  EXPECT_THAT(places(20), testing::Contains(testing::Ne(1275)));
}

// The mode chosen with Q in the first drawing is still on in the second, so the pick at 1500,800
// there names the reference and the last Q switches back.
TEST_F(ModuleTest, AReferenceCountsForAllThatFitIt) {
  // Arcs whose centres differ by less than can be seen.
  Run(L"run ARC 5000,0 4698.4631,1710.1007 3830.2222,3213.9381\nrun TDimArc\npick 4698.4631,1710.1007\npt "
      L"1000,360\npt 5500,2000\nenter\nrun ARC 3000,5196.1524 2052.1209,5638.1557 1041.8891,5908.8465\nrun "
      L"TDimArc\npick 2052.1209,5638.1557\npt 500,1300\npt 2400,6600\nenter\nrun TArrangeDim\ntext Q\npick "
      L"L\ntext ALL\nenter");
  // The second dimension is the reference, with its arc through 2400,6600. About the centre 0,0
  // that is a radius of 7022.8, which the first one, placed through 5500,2000, has to take over.
  for (const auto* const arc : EntitiesOf<TDbDimension2>()) EXPECT_NEAR(arc->GetDimRadius(), 7023, 1);
  // Dimensions of another scale keep it, and texts that were moved their distance.
  Run(L"run NEW\nrun TDimMP 0,0 3000,0 1500,800 .\nset PRINTSCALE 50\nrun TDimMP 4000,300 5000,300 5500,1500 "
      L"7000,300 .\nrun TDimTxtMir\npt 4500,1640\nrun TArrangeDim\npick 1500,800\npick 6000,1500\nenter\nrun "
      L"TArrangeDim\ntext Q\nenter");
  // The chain drawn at scale 50, whose line was moved from 1500 to the 800 of the reference.
  const auto* const small = EntitiesOf<TDbDimension2>().back();
  // The number that was not mirrored gives the usual distance above the line. The mirrored one
  // must lie as far below it, at 800 less that distance.
  const double usual = small->GetTextPos(1).y - 800;
  EXPECT_EQ(small->GetPScale(), 50);
  EXPECT_NEAR(small->GetTextPos(0).y, 800 - usual, 1e-6);
}
