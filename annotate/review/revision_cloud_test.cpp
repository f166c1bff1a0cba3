// Revision clouds: drawn beside their dialog, extended, taken away and edited.
#include <gmock/gmock.h>

#include "annotate/frame/system_variables.h"
#include "annotate/review/cloud_dialog.h"
#include "annotate/review/cloud_outline.h"
#include "annotate/review/commands.h"
#include "platform/kernel/services/options.h"
#include "platform/windows/dialogs/dialog_driver.h"
#include "testing/module_test.h"

using testing::ElementsAre;
using testing::SizeIs;

// Plays whole commands from scripts of dialog clicks, points and keys and then examines the notes
// left in the drawing. The fixture resets the global cloud settings and the record of message
// boxes before each test, since both outlive a command. CloudsOf and Notes read the result back. A
// script must answer each prompt in order, so a change in the sequence of prompts shifts all later
// points of that script.
class RevisionClouds : public ModuleTest {
 protected:
  void SetUp() override {
    ModuleTest::SetUp();
    g_cloud = CloudSettings();
    ForgetShownBoxes();
  }
  static std::vector<ZYGePoly2D> CloudsOf(const TDbSymbModi& note) {
    // The main outline comes first and is counted even when it is empty, then the frames. A size
    // of 2 therefore means one frame.
    std::vector<ZYGePoly2D> clouds(1);
    note.GetModiPoly(clouds[0]);
    TDPtrList<ZYGePoly2D> frames;
    note.GetPolys(frames);
    for (const auto& frame : frames) clouds.push_back(frame);
    return clouds;
  }
  static std::vector<const TDbSymbModi*> Notes() { return EntitiesOf<TDbSymbModi>(); }
};

TEST_F(RevisionClouds, TheirArcsBulgeOutwardsHoweverTheyAreDrawn) {
  Run(L"run UCS Z 30");
  // Clockwise and counter-clockwise corners, a circle, paths traced either way, and objects.
  Run(L"run TRevCloud\ndlg 1083 click 1231\npt 0,0\npt 5000,4000\npt 5000,0\npt 0,4000\ndlg 1083 click "
      L"32982\n"
      L"pt 0,0\npt 2000,0\nexpect 圆心\npt 9000,0\nenter\ndlg 1083 click 32983\n"
      L"pt 0,0\nmove 3000,0\nmove 3000,3000\npt 0,3000\npt 0,0\nmove 0,3000\nmove 3000,3000\npt "
      L"3000,0\nenter");
  Run(L"run PLINE 0,0 3000,0 3000,3000 0,3000 C");
  Run(L"run CIRCLE 0,0 3000\nrun TRevCloud\ndlg 1083 click 32984\npick L\nenter");
  // Two rectangles, two circles, two traced paths and the converted circle.
  ASSERT_THAT(Notes(), SizeIs(7));
  for (const auto* const note : Notes())
    for (const auto& cloud : CloudsOf(*note)) {
      // A negative area means clockwise. One direction for all is what lets the arcs bulge
      // outwards however the points were given.
      EXPECT_LT(cloud.PathArea(), 0);
      EXPECT_TRUE(cloud.IsClosed());
      // The remainder leads from the last node back to the first, so a doubled node at the closing
      // point is found too.
      for (int i = 0; i < cloud.Length(); i++)
        EXPECT_GT(cloud[i].Distance(cloud[(i + 1) % cloud.Length()]), 1);
    }
  // The seven notes and the square polyline, which was not picked.
  EXPECT_THAT(EntitiesOf<AcDbEntity>(), SizeIs(8));  // the circle became a cloud
}

TEST_F(RevisionClouds, SmallCirclesStayRound) {
  const ArcLengths arcs(L"15", L"5");
  for (int i = 0; i < 400; i++) {
    const double radius = 300 + i;
    const ZYGePoly2D cloud = CircleCloud({}, radius, arcs);
    // A quarter of a circle has a chord of 1.414 times the radius. Staying below 1.42 means at
    // least four arcs, also for radii from 300 to 699, where the arc lengths asked for are long
    // against the circle.
    for (int node = 0; node < cloud.Length(); node++)
      ASSERT_LT(cloud[node].Distance(cloud[(node + 1) % cloud.Length()]), 1.42 * radius);
  }
}

TEST_F(RevisionClouds, TakeTheSettingsThatWereChosenBeforeTheyBegan) {
  // The second choice is made after the first note is finished and before the next cloud begins.
  // It must change the second note and leave the first as it was.
  Run(L"run TRevCloud\ndlg 1083 click 1231 click 6363\ndlg 6345 click 6356 click 1\npt 0,0\npt 3000,3000\n"
      L"dlg 1083 click 6363\ndlg 6345 click 6357 click 1\npt 6000,0\npt 9000,3000\nesc");
  ASSERT_THAT(Notes(), SizeIs(2));
  EXPECT_EQ(Notes()[0]->GetEndWidth(), 0);
  EXPECT_EQ(Notes()[1]->GetEndWidth(), 1.5);
}

TEST_F(RevisionClouds, OneNoteMayHaveSeveral) {
  // A cloud without size is asked for again; an option chosen in the middle of a drag begins it anew.
  const CString start =
      L"run TRevCloud\ndlg 1083 click 6373 type 6360 \"改\"\npt 0,0\npt 0,0\npt 0,0\npt 3000,3000\n"
      L"pt 6000,0\nmove 7000,1000\ndlg 1083 click 32982\npt 6000,0\npt 7000,0\n";
  // The first Enter ends the clouds, the point 9000,0 places the text, and the last Enter ends the
  // command.
  Run(start + L"enter\npt 9000,0\nenter");
  ASSERT_THAT(Notes(), SizeIs(1));
  // The rectangle of 3000 and the circle of radius 1000; neither the pair of equal points nor the
  // interrupted rectangle may leave a cloud.
  EXPECT_THAT(CloudsOf(*Notes()[0]), SizeIs(2));
  EXPECT_EQ(Notes()[0]->GetEditionText(), L"改");
  EXPECT_LT(Notes()[0]->GetEditLocal().Distance(TADSGePoint3d(9000, 0, 0)), 1);

  // Given up in a drag, what was finished stays, once and without its text.
  g_cloud = CloudSettings();
  // The settings were reset just before, because the script clicks the same options again and
  // expects to start from the defaults.
  Run(start + L"pt 20000,0\nmove 21000,0\nesc");
  ASSERT_THAT(Notes(), SizeIs(2));
  EXPECT_THAT(CloudsOf(*Notes()[1]), SizeIs(2));
  EXPECT_FALSE(Notes()[1]->GetIsShowEdition());
  // One undo must remove the whole note, though its clouds were shown in the drawing one after the
  // other.
  Run(L"run U");
  EXPECT_THAT(Notes(), SizeIs(1));
}

TEST_F(RevisionClouds, ListOffersTheNotesOfThisRun) {
  // The newest entry comes first: after A1 and A2, #0 is A2 and #1 is A1.
  Run(L"run TRevCloud\ndlg 1083 click 6371 type 6365 \"A1\"\npt 0,0\npt 3000,3000\npt 4000,0\n"
      L"dlg 1083 type 6365 \"A2\"\npt 6000,0\npt 9000,3000\npt 10000,0\n"
      L"dlg 1083 choose 6365 #1 expect 6365 \"A1\" choose 6365 #0 expect 6365 \"A2\"\nesc");
}

TEST_F(RevisionClouds, OptionsChosenWhileTheTextIsPlacedCount) {
  // The option and the text come while the note is being dragged, so they cancel the drag; it has
  // to start again with the same cloud and the new text.
  Run(L"run TRevCloud\npt 0,0\npt 3000,3000\nmove 5000,0\ndlg 1083 click 6371 type 6365 \"12\"\npt "
      L"6000,0\nenter");
  ASSERT_THAT(Notes(), SizeIs(1));
  EXPECT_EQ(Notes()[0]->GetCommentKind(), 0);
  EXPECT_EQ(Notes()[0]->GetEditionText(), L"12");
  EXPECT_TRUE(Notes()[0]->GetIsShowEdition());
  // The command sets the variable to 0 while it runs and has to give it back.
  EXPECT_EQ(GetShortVariable(L"OSMODE"), 33);
}

TEST_F(RevisionClouds, AreAddedToANoteAndTakenAway) {
  Run(L"run UCS Z 30\nrun TRevCloud\ndlg 1083 click 1231\npt 0,0\npt 3000,3000\nenter");
  Run(L"run TCloudLineAdd\npick L\npt 6000,0\npt 9000,3000\ntext Q\npt 14000,0\npt 15000,0\nenter");
  ASSERT_THAT(CloudsOf(*Notes()[0]), SizeIs(3));
  // The window holds the first cloud alone, which is the main outline, so one of the others has to
  // take that place.
  Run(L"run TCloudLineDel\npt -1000,-1000\npt 4000,4000\nenter");
  EXPECT_THAT(CloudsOf(*Notes()[0]), SizeIs(2));
  const CString all = L"run TCloudLineDel\npt -1000,-9000\npt 40000,9000\nenter";
  // With a text the last cloud may not go, and the whole deletion is refused; once the text is
  // empty, the same selection removes the note.
  Run(L"edit L\ndlg 57101 type 1482 \"改\" click 1\n" + all);  // its text keeps a cloud
  EXPECT_TRUE(HasPrinted(L"云线框不能全部删除，请重新选择！"));
  ASSERT_THAT(Notes(), SizeIs(1));
  Run(L"edit L\ndlg 57101 type 1482 \"\" click 1\n" + all);
  EXPECT_THAT(Notes(), SizeIs(0));
}

TEST_F(RevisionClouds, GoWhenTheyHaveNoText) {
  // The text is placed but was left empty, so deleting the one cloud deletes the note as well.
  Run(L"run TRevCloud\npt 0,0\npt 3000,3000\npt 6000,3000\nesc\nrun TCloudLineDel\npt -1000,-1000\n"
      L"pt 7000,7000\nenter");
  EXPECT_THAT(Notes(), SizeIs(0));
}

TEST_F(RevisionClouds, ComeFromPolylinesThatEndWhereTheyBegan) {
  Run(L"run PLINE 0,0 3000,0 3000,3000 0,3000 0,0 .\nrun TRevCloud\ndlg 1083 click 32984\npick L\nesc");
  // Two arcs there and back have three nodes, the fewest that ConvertObjects closes by itself.
  Run(L"run PLINE 6000,0 B 1 9000,0 B 1 6000,0 .\nrun TRevCloud\ndlg 1083 click 32984\npick L\nesc");
  EXPECT_THAT(Notes(), SizeIs(2));
}

TEST_F(RevisionClouds, AddedOnesSwellAsTheFirst) {
  // The scale changes between drawing and adding; the added cloud must keep the arc lengths of the
  // note and not take those of the new scale.
  Run(L"set PRINTSCALE 20\nrun TRevCloud\npt 0,0\npt 800,600\npt 1000,600\nesc\nset PRINTSCALE 100\nrun "
      L"TCloudLineAdd\n"
      L"pick L\npt 0,1000\npt 800,1600\nesc");
  // Of 5 to 20 mm: at 1:20 the outline of 2800 has seven at least.
  for (const auto& cloud : CloudsOf(*Notes()[0])) EXPECT_GE(cloud.Length(), 7);
}

TEST_F(RevisionClouds, AreEditedByTheDialogOfTheirKind) {
  Run(L"run TRevCloud\ndlg 1083 click 6371 type 6365 \"1\"\npt 0,0\npt 3000,3000\npt 6000,0\nenter");
  // The same note is edited in three ways: as text in place, then with product id 17 through
  // dialog 1083, and after TSetCheckModi through dialog 6382.
  Run(L"edit L\ntext 2");
  EXPECT_EQ(Notes()[0]->GetEditionText(), L"2");
  EXPECT_TRUE(Notes()[0]->GetIsShowEdition());
  const ScopedIntOverride product(g_nProductId, 17);
  Run(L"edit L\ndlg 1083 expect 6365 \"2\" expect 1235 \"5.0\" type 6365 \"3\" click 6380");
  EXPECT_EQ(Notes()[0]->GetEditionText(), L"3");
  Run(L"run TSetCheckModi\npick L\nenter\nedit L\ndlg 6382 type 6391 \"0.04\" key 9\nbox 1\n"
      L"dlg 6382 click 6389 click 1");
  EXPECT_FALSE(Notes()[0]->GetIsShowEdition());
  // The record was emptied in SetUp, so this one box belongs to the script above.
  ASSERT_THAT(ShownBoxes(), SizeIs(1));
}
