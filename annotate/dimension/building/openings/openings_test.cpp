// Dimensions of single doors and windows: what they are located by, and on which side.
#include <gmock/gmock.h>

#include "annotate/frame/system_variables.h"
#include "platform/kernel/services/options.h"
#include "testing/dimension_lengths.h"
#include "testing/module_test.h"

using testing::ElementsAre;

// Drives the dimension commands with scripted input in a drawing and compares the segment lengths
// of the resulting dimension with numbers worked out from the plan. Mode presses a radio button of
// dialog 1157, a fence or a drag then makes the dimension, and Last reads it back. The mode
// outlives both the command and the drawing, so a test that depends on it sets it first or relies
// on the reset in TearDown. Where a wall is drawn with default widths, the expected lengths put
// its faces 120 from its line.
class OpeningDimensions : public ModuleTest {
 protected:
  // A window at 1250 to 2750 in a long wall; at x 4000 a thin partition on the one side and a thicker one on
  // the other; axes at the wall's ends and at x 6000.
  static constexpr wchar_t kPlan[] =
      L"run WALL 185 185 . 0,0 9000,0 .\nrun WALL 60 60 . 4000,0 4000,6000 .\nrun WALL 100 100 . 4000,0 "
      L"4000,-6000 .\n"
      L"run WALL . . . 0,0 0,6000 .\nrun WALL . . . 9000,6000 9000,0 .\nrun OPENING 1 2000,0 1500 1500 900 0 "
      L".\n"
      L"run LAYER M DOTE .\nrun LINE 0,-1000 0,7000 .\nrun LINE 6000,-1000 6000,7000 .\n"
      L"run LINE 9000,-1000 9000,7000 .\nrun LAYER S 0 .\n";
  // The mode is static in the module, so without this reset a test would pass its last choice on
  // to the next one.
  void TearDown() override {
    Mode(1311);
    ModuleTest::TearDown();
  }
  // Starts the fence command only to reach its dialog; the click stores the mode and esc leaves
  // before a point is given.
  static void Mode(int button) {
    const CString steps = Formatted(L"run TDimIndoor\ndlg 1157 click %d\nesc", button);
    Run(steps);
  }
  // Needs at least one dimension in the drawing, since back() on an empty list is undefined.
  static std::vector<double> Last() { return LengthsOf(*EntitiesOf<TDbDimension2>().back()); }
};

// The fence's x picks the jamb and its end picks the face. At x 2600 the jamb at 2750 is nearer,
// so the axis at 6000 gives 3250. The partitions' faces at 3940 and 3900 give 1190 and 1150. In
// the last case the chain runs on from 6000 to the inner face at 8880 and then to the axis at
// 9000, hence 2880 and 120.
TEST_F(OpeningDimensions, ByAxisPierAndBoth) {
  const struct {
    int mode;
    const wchar_t* fence;
    std::vector<double> lengths;
  } cases[] = {
      {1311, L"1500,-900 1500,900", {1250, 1500}},  // the axis of the wall at the end
      {1311, L"2600,-900 2600,900", {1500, 3250}},  // an axis on the way is nearer
      {1313, L"2600,-900 2600,900", {1500, 1190}},  // as far as the partition on that side
      {1313, L"2600,900 2600,-900", {1500, 1150}},  // ... and on the other one
      {1313, L"1500,900 1500,-900", {1370, 1500}},  // to the outer corner
      {1312, L"2600,-900 2600,900", {1500, 3250, 2880, 120}},
  };
  // The second round moves and turns the UCS; the same input must give the same lengths, which
  // fails if UCS and WCS points are mixed.
  for (const wchar_t* const place : {L"", L"run UCS M 3000,2000\nrun UCS Z 30\n"}) {
    acDocManager->New();
    Run(place + CString(kPlan));
    for (const auto& c : cases) {
      Mode(c.mode);
      Run(CString(L"run TDimIndoor ") + c.fence);
      EXPECT_EQ(Last(), c.lengths) << c.mode << " " << c.fence;
    }
  }
}

TEST_F(OpeningDimensions, TheFenceMustRunThroughTheOpening) {
  // It begins in the number of one door or runs over the leaf of another, and crosses a third one.
  Run(L"run WALL . . . 0,0 9000,0 .\nrun WALL . . . 0,1500 9000,1500 .\n"
      L"run OPENING 0 2700,1500 900 2100 0 0 .\nrun OPENING 0 3300,0 900 2100 0 0 .\n"
      L"run TDimIndoor 3000,1200 3000,-1500");
  // The door on the lower wall spans 2850 to 3750, and x 3000 is nearer to 2850. No wall crosses
  // on that side, so the pier runs to the free end at 0.
  EXPECT_THAT(Last(), ElementsAre(2850, 900));
  Run(L"run TDimIndoor 3000,1200 3000,200");
  EXPECT_TRUE(HasPrinted(L"没有正确选中一个门窗!"));
  acDocManager->New();
  Run(L"run WALL . . . 0,0 6000,0 .\nrun WALL . . . 0,0 0,4000 .\nrun OPENING 0 1200,0 900 2100 0 0 .\n"
      L"run OPENING 0 0,900 900 2100 0 2 .\nrun TDimIndoor 800,1500 850,-1500");
  // The fence meets the lower wall at x 825, next to the jamb at 750. It ends below the wall, so
  // the outer corner at -120 counts: 750 + 120 = 870.
  EXPECT_THAT(Last(), ElementsAre(870, 900));
}

TEST_F(OpeningDimensions, AClickBesideADoorStaysThereWithCentresAmongTheSnaps) {
  Run(L"run WALL . . . 0,0 6000,0 .\nrun OPENING 0 3000,0 900 2100 0 0 .\n"
      L"run ZOOM -4000,-4000 10000,6000\nset OSMODE 39\nrun TDimIndoor\nclick 3000,-500\nclick 3000,700");
  // OSMODE 39 contains the centre snap, bit 4. The door's left jamb is at 3000 - 450 = 2550,
  // measured from the wall's end at 0.
  EXPECT_THAT(Last(), ElementsAre(2550, 900));
}

TEST_F(OpeningDimensions, BeginAtTheOpeningIfTheyLieNear) {
  for (const int scale : {50, 100, 200}) {
    acDocManager->New();
    Run(Formatted(L"set PRINTSCALE %d\n", scale) + kPlan +
        L"run TDimIndoor 1500,-900 1500,1400\nrun TDimIndoor 1500,-900 1500,4000");
    const auto all = EntitiesOf<TDbDimension2>();
    // Extension lines are at most 1500 long at any scale: a line at 1400 still starts them on the
    // opening at 0, one at 4000 starts them at 4000 - 1500 = 2500.
    EXPECT_NEAR(all[0]->GetLocation().y, 0, 1e-6) << scale;
    EXPECT_NEAR(all[1]->GetLocation().y, 2500, 1e-6) << scale;
  }
}

TEST_F(OpeningDimensions, ThePierReachesTheCorner) {
  // Also at a partition that leans away from the door.
  Mode(1313);
  Run(L"run WALL . . . 0,0 9000,0 .\nrun WALL 60 60 . 6500,0 9000,2500 .\nrun OPENING 0 4500,0 1000 2100 0 0 "
      L".\n"
      L"run TDimIndoor 4750,-800 4750,900");
  // The partition leans at 45 degrees, so its near face meets the wall's face at y 120 where x is
  // 6500 + 120 - 60 * sqrt(2), about 6535. From the jamb at 5000 that leaves 1535.
  EXPECT_THAT(Last(), ElementsAre(1000, 1535));
  // The free end of a round wall has another place on each face.
  Run(L"run NEW\nrun WALL . . . -5000,0 A 0,5000 5000,0 .\nrun OPENING 0 0,5000 900 2100 0 0 .\n"
      L"run TDimIndoor 100,4000 100,6000");
  EXPECT_THAT(Last(), ElementsAre(4670, 900));
  Run(L"run TDimIndoor 100,6000 100,4000");
  // Measured along the chord, the outer face ends 5120 from the middle and the inner one 4880;
  // less half the door, 450, that is 4670 and 4430.
  EXPECT_THAT(Last(), ElementsAre(4430, 900));
}

TEST_F(OpeningDimensions, APlanIsMeasuredAsItStandsNotAsItWasDrawn) {
  const struct {
    const wchar_t* what;
    const wchar_t* plan;
    std::vector<double> lengths;
  } cases[] = {
      {L"the partition stands on the other side",
       L"run WALL . . . 0,0 9000,0 .\nrun WALL . . . 3000,0 3000,3000 .\n",
       {380, 1000}},
      {L"a wall in two pieces",
       L"run WALL . . . 0,0 0,3000 .\nrun WALL . . . 0,0 2400,0 .\nrun WALL . . . 2400,0 9000,0 .\n",
       {3620, 1000}},
  };
  // The near jamb is at 3500. The partition's face at 3120 leaves 380 although the fence ends on
  // the other side; the wall in two pieces is followed past 2400 to the outer corner at -120,
  // which gives 3620. Without axes, mode 1311 falls back to the pier, so both modes must agree.
  for (const auto& c : cases)
    for (const wchar_t* const place : {L"", L"run BLOCK B 0,0 ALL .\nrun INSERT B 0,0 1 0 .\n"})
      for (const int mode : {1311, 1313}) {  // there are no axes
        acDocManager->New();
        Mode(mode);
        Run(CString(c.plan) + L"run OPENING 0 4000,0 1000 2100 0 0 .\n" + place +
            L"run TDimIndoor 3700,900 3700,-900");
        EXPECT_EQ(Last(), c.lengths) << CString(c.what) << place << mode;
      }
}

TEST_F(OpeningDimensions, OwnPartitionsStandAtWallsOfReferencesAndTheOtherWayRound) {
  const CString partition = L"run WALL . . . 3000,0 3000,3000 .\n",
                asBlock = L"run BLOCK B 0,0 ALL .\nrun INSERT B 0,0 1 0 .\n",
                wall = L"run WALL . . . 0,0 9000,0 .\nrun OPENING 0 4500,0 900 2100 0 0 .\n";
  for (const CString& plan : {wall + asBlock + partition, partition + asBlock + wall}) {
    acDocManager->New();
    Mode(1313);
    Run(plan + L"run TDimIndoor 4300,-900 4300,900");
    // The jamb at 4050 less the partition's face at 3120 leaves 930, whichever of the two walls is
    // inside the block.
    EXPECT_THAT(Last(), ElementsAre(930, 900)) << plan;
  }
}

TEST_F(OpeningDimensions, PickedAndDragged) {
  Run(kPlan);
  SetSysVarInt(L"OSMODE", 37);
  SetSysVarInt(L"ORTHOMODE", 1);
  // The click on 1313 comes during the second drag and discards it, so three picks of the window
  // leave two dimensions. The later point and the pick at 0,3000 hit no opening and must add
  // nothing.
  Run(L"run TDIMINDOORJIG\npick 1250,0\npt 1400,-1200\npick 1250,0\nmove 1400,-1200\ndlg 1157 click 1313\n"
      L"pick 1250,0\npt 2700,800\npt 2000,3000\npick 0,3000\nenter");
  const auto all = EntitiesOf<TDbDimension2>();
  ASSERT_EQ(all.size(), 2u);
  EXPECT_THAT(LengthsOf(*all[0]), ElementsAre(1250, 1500));
  EXPECT_NEAR(all[0]->GetDimCurve().MidPoint().y, -1200, 1e-6);
  EXPECT_THAT(LengthsOf(*all[1]), ElementsAre(1500, 1190));
  EXPECT_TRUE(HasPrinted(L"选择无效，请重新选择！"));
  EXPECT_EQ(GetSysVarInt(L"OSMODE", 0), 37);
  EXPECT_EQ(GetSysVarInt(L"ORTHOMODE", 0), 1);
}

TEST_F(OpeningDimensions, InsideABlockUnlessReferencesAreClosed) {
  // Turned by 90 degrees about 20000,0, a plan point x,y lands at 20000 - y,x. The drag to
  // 19200,2700 therefore stands for 2700,800 in the plan, on the side of the thin partition.
  Run(kPlan + CString(L"run BLOCK B 0,0\nwindow 10000,8000 -1500,-7000\nenter\nrun INSERT B 20000,0 1 90"));
  {
    // The override ends with this block, so the same block can be measured afterwards.
    const ScopedIntOverride closed(g_nRefState, 0);
    Run(L"run TDimIndoor 19100,1500 20900,1500");
    EXPECT_TRUE(EntitiesOf<TDbDimension2>().empty());
    EXPECT_TRUE(HasPrinted(L"没有正确选中一个门窗!"));
  }
  Run(L"run TDimIndoor 20900,1400 19100,1400");
  EXPECT_THAT(Last(), ElementsAre(1250, 1500));
  Mode(1313);
  Run(L"run TDIMINDOORJIG\npick 20000,1250\npt 19200,2700\nenter");
  EXPECT_THAT(Last(), ElementsAre(1500, 1190));
}
