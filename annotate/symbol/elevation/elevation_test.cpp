// Height marks: placed, continued, edited in their dialog.
#include <gmock/gmock.h>

#include "annotate/symbol/elevation/commands.h"
#include "annotate/symbol/elevation/elevation_settings.h"
#include "annotate/symbol/elevation/floor_texts.h"
#include "testing/module_test.h"

using testing::ElementsAre;
using testing::IsEmpty;

// Drives the height mark commands by scripts of typed input, clicks and dialog entries, then
// compares the marks that stand in the drawing. The fixture resets the remembered settings before
// each test, and Texts and Last read the results back in the order the marks were made. Tests
// without the fixture check the text and site height helpers directly. Within a test, commands
// share the drawing and the settings, so later expectations often depend on what earlier lines
// left behind.
class HeightMarks : public ModuleTest {
 protected:
  void SetUp() override {
    ModuleTest::SetUp();
    // The settings are global and outlive a drawing; without this, decimals or text height chosen
    // in one test would show up in the next.
    g_elevation = ElevationSettings();
  }
  // As the marks show them, oldest first; floors divided by "|".
  static std::vector<CString> Texts() {
    std::vector<CString> texts;
    for (const auto* mark : EntitiesOf<TDbSymbElevation>()) {
      TWCStringList integers, fractions, notes;
      mark->GetTexts(integers, fractions, notes);
      CString text;
      for (int i = 0; i < integers.Length(); i++)
        text += (i ? L"|" : L"") + integers[i] + fractions[i] + notes[i];
      texts.push_back(text);
    }
    return texts;
  }
  // Needs at least one mark, because the index is the count less one.
  static const TDbSymbElevation& Last() { return *EntitiesOf<TDbSymbElevation>().at(Texts().size() - 1); }
};

TEST(FloorTexts, ComeApartAndTogether) {
  // Taking apart and joining must give back each text unchanged, also the empty one, an empty
  // first floor and a note that itself holds an &.
  for (const wchar_t* const text : {L"", L"3.000$6.000&2F$9.000", L"&abc", L"$3.000", L"3.000&a&b"}) {
    const auto floors = SplitFloors(text);
    EXPECT_EQ(JoinFloors(floors, true), text);
  }
  // An & at the very start divides nothing: the whole text is the value, not a note without one.
  EXPECT_EQ(SplitFloors(L"&abc")[0].value, L"&abc");
  // The note 1F goes, having no value beside it, but the empty floor keeps its place before the $.
  EXPECT_EQ(JoinFloors({{L"", L"1F"}, {L"3.000", L""}}, false), L"$3.000");
}

TEST(FloorTexts, LoseIdleBlanksOnly) {
  // Blanks within one number go, even between 3 and .6. Those between several numbers stay, since
  // 0 3 -6 would otherwise run together.
  for (const auto& [typed, height] :
       {std::pair(L" - 0.450 ", L"-0.450"), {L"3  .6", L"3.6"}, {L"0 3  -6 ±0", L"0 3  -6 ±0"}})
    EXPECT_EQ(TypedHeight(typed), height);
}

TEST(SiteHeights, FollowEachOther) {
  SiteHeight site;
  const auto type = [&site](CString SiteHeight::*field, const wchar_t* text) {
    // Type tells whether the text was taken. The three fields are shown in either case, so a
    // refusal must also leave them unchanged.
    const CString isTaken = site.Type(field, text, false) ? L"" : L"refused: ";
    return isTaken + site.absolute + L" = " + site.relative + L" + " + site.offset;
  };
  EXPECT_EQ(type(&SiteHeight::absolute, L"见总图"), L"见总图 =  + 50");  // each for itself
  site.isFollowing = 1;
  // Each row starts from what the row before left. An offset of 52.3 and -0.45 give 51.85; 53.00
  // typed as absolute gives 53.00 - 52.3 = 0.70. A relative text that is no number counts as 0, so
  // the absolute height falls back to 52.30.
  const std::tuple<CString SiteHeight::*, const wchar_t*, const wchar_t*> typed[] = {
      {&SiteHeight::offset, L"52.3", L"52.30 =  + 52.3"},
      {&SiteHeight::relative, L"-0.45", L"51.85 = -0.45 + 52.3"},
      {&SiteHeight::absolute, L"53 .00", L"53.00 = 0.70 + 52.3"},
      {&SiteHeight::absolute, L"53x", L"refused: 53.00 = 0.70 + 52.3"},
      {&SiteHeight::absolute, L"0 3 6", L"refused: 53.00 = 0.70 + 52.3"},
      {&SiteHeight::offset, L"+5", L"refused: 53.00 = 0.70 + 52.3"},
      {&SiteHeight::relative, L"室外", L"52.30 = 室外 + 52.3"},
      {&SiteHeight::relative, L"−0.45", L"51.85 = −0.45 + 52.3"},  // as documents write it
      {&SiteHeight::absolute, L"–1.2", L"-1.2 = -53.50 + 52.3"},
      {&SiteHeight::relative, L"–见详图", L"52.30 = –见详图 + 52.3"},
      {&SiteHeight::relative, L"", L"52.30 =  + 52.3"},
  };
  for (const auto& [field, text, expected] : typed) EXPECT_EQ(type(field, text), expected);
  // The absolute height gains a third decimal here, and the empty relative one becomes 0.000.
  site.FillEmptyOnes(true);
  EXPECT_EQ(site.absolute + L" " + site.relative, L"52.300 0.000");
}

TEST_F(HeightMarks, MeasureFromTheNearestOne) {
  Run(L"run TElev 0,3000\ndlg 1043 click 1\npt 500,3500");
  // The mark at 4500 stands 1500 above the one that reads 3.000, hence 4.500. Of the two further
  // commands one is cancelled and one is left before its direction is given, so neither may leave
  // a mark.
  Run(L"run TElev 100,4500\ndlg 1043 click 1\npt 500,0\nrun TElev 0,0\ndlg 1043 click 2\nrun TElev 0,0\ndlg "
      L"1043 click 1\nesc");
  EXPECT_THAT(Texts(), ElementsAre(L"3.000", L"4.500"));
  // What the user types at once takes the place of the measured height.
  Run(L"run TElev 0,0\ndlg 1043 keys \"6.5\" click 1\nenter\nedit L\ndlg 1043 keys \"7\" click 1");
  EXPECT_EQ(Texts().back(), L"7.000");
}

TEST_F(HeightMarks, TakeThePastedMinusOfOthers) {
  // The minus here is not the one of the keyboard. Read as a number it gives -0.450 + 3.000 =
  // 2.550 for the second mark, and raising both by 0.3 gives the texts below. Lost on the way, it
  // would give 3.450 instead.
  Run(L"run SYMBOL VEK_ELEVATION location=0,0 text=−0.450 .\nrun TElev 0,3000\ndlg 1043 click 1\nenter\n"
      L"run TCheckElev\npick 0,3000\ntext ALL\nenter\n"
      L"run TChangeValElev\ndlg 1186 click 1337 type 1340 \"0.3\"\ntext ALL\nenter\nesc");
  EXPECT_TRUE(HasPrinted(L"全部正确!"));
  EXPECT_THAT(Texts(), ElementsAre(L"-0.150", L"2.850"));
}

TEST_F(HeightMarks, StandWhereTheUserMeans) {
  // With the ortho mode on, a bare distance follows an axis although the pointer stands off it, so
  // 2400 goes straight up from the mark at 0.
  SetVariable(L"ORTHOMODE", 1);
  Run(LR"(
    run SYMBOL VEK_ELEVATION location=0,0 text=0.000 .
    run TMElev
    move 400,900
    text 2400
    pt 1000,3000
    esc
    run TMElev
    click 9000,3000
    pt 10000,4000
    text @0,3600
    dlg 1043 click 1083
    move 12000,8000
    text 3000
    esc
    run TElev
    text R
    pick 0,0
    text @0,1200
    dlg 1043 click 1
    text B
    move 300,2500
    text 700
    text L
    move 2500,1500
    text 900
    enter)");
  // 6.600 is 3600 above the mark clicked at 3.000, and 9.600 a typed 3000 further up. The last
  // mark stands 1200 above the one picked as reference.
  EXPECT_THAT(Texts(), ElementsAre(L"%%P0.000", L"2.400", L"3.000", L"6.600", L"9.600", L"1.200"));
  // The pointer was well off both axes, at 300,2500 and at 2500,1500; the typed lengths count as
  // they are.
  EXPECT_NEAR(Last().GetBaseLen(kDrawn), 700, 1e-6);
  EXPECT_NEAR(Last().GetLeaderLen(kDrawn), 900, 1e-6);
}

TEST_F(HeightMarks, CountOnFromWhatWasMeasured) {
  // 1425 mm does not fit two decimals. Counting on from the rounded texts would add up the errors,
  // while the measured heights run 1.425, 2.850, 4.275 and 5.700.
  for (int i = 0; i < 5; i++)
    Run(Formatted(L"run TElev 0,%d\ndlg 1043 choose 1084 \"0.00\" click 1\npt 500,%d", 1425 * i,
                  1425 * i + 500));
  EXPECT_EQ(Texts().back(), L"5.70");
  Run(L"edit L\ndlg 1043 keys \"5.71\" click 1\nrun TElev 0,7100\ndlg 1043 click 1\nenter");
  // A typed 5.71 counts as it stands, though the mark is at 5700: 1400 further up gives 7.11, not
  // 7.10.
  EXPECT_EQ(Texts().back(), L"7.11");
}

TEST_F(HeightMarks, CountOnFromTheOthersWhereOneWasNudged) {
  // The third mark stands at 6040 instead of 6000. Taken at its word, it would give 6 + 2.96 =
  // 8.960 at 9000. Put back to 6000 by the marks that agree on zero, it gives 9.000. The 6.000 at
  // 7500 is 1.46 m off in its zero, too far to confirm or correct anything. The wet room marks
  // agree with each other, but neither reads 0.000, so they must not win with 8.980.
  for (const auto& [nudged, next] :
       {std::pair(L"6.00000 .", L"9.000"),  // floors that are figures of their own
        {L"6.00000 .\nrun LINE 0,0 0,9000 .", L"9.000"},
        {L"6.00000 .\nrun SYMBOL VEK_ELEVATION location=-5000,7500 text=6.000 .", L"9.000"},  // of another
        {L"6.00000 .\nrun SYMBOL VEK_ELEVATION location=-500,0 text=-0.020 .\n"  // beside wet rooms
         L"run SYMBOL VEK_ELEVATION location=-500,3000 text=2.980 .",
         L"9.000"},
        {L"6.000 .", L"8.960"}}) {  // typed ones are meant
    // Each case starts in a new drawing, since marks of the case before would count as well.
    Run(L"run NEW\nrun LINE 0,3000 9000,3000 .\nrun LINE 0,6000 9000,6000 .\n"
        L"run SYMBOL VEK_ELEVATION location=0,0 text=0 .\n"
        L"run SYMBOL VEK_ELEVATION location=0,3000 text=3.00000 .\n"
        L"run SYMBOL VEK_ELEVATION location=-900,6040 text=" +
        CString(nudged) + L"\nrun TElev 0,9000\ndlg 1043 click 1\nenter");
    EXPECT_EQ(Texts().back(), next) << nudged;
  }
}

TEST_F(HeightMarks, StayTrueBesideWetRoomsThatLieLower) {
  // The two lower marks agree with each other and stand alone against 0.00000, which looks like a
  // nudged mark. As neither reads 0.000 it stays at level 0; moved to 20 it would give 2.980.
  Run(L"run RECTANG 0,0 9000,6000\nrun SYMBOL VEK_ELEVATION location=0,0 text=0.00000 .\n"
      L"run SYMBOL VEK_ELEVATION location=5000,0 text=-0.020 .\n"
      L"run SYMBOL VEK_ELEVATION location=8000,0 text=-0.020 .\nrun TElev 0,3000\ndlg 1043 click 1\nenter");
  EXPECT_EQ(Texts().back(), L"3.000");
}

TEST_F(HeightMarks, CountFromThoseOfASectionThatIsShown) {
  Run(L"run LINE 0,2000 9000,2000 .\nrun LINE 0,5600 9000,5600 .\nrun TElev 9000,2000\ndlg 1043 keys \"0\" "
      L"click "
      L"1\npt 10000,2500\nrun BLOCK P 0,0 ALL .\nrun INSERT P 0,20000 1 0");
  // The block is inserted 20000 higher, so its zero mark shows at 22000 and this place lies 3600
  // above it.
  const CString mark = L"pt 9000,25600\npt 10000,26000\nesc\n";
  // The first pick meets a line of the block, not a mark, and must be refused with the prompt
  // still open. The second meets the mark within the block, which then serves as reference for the
  // new mark and for the check.
  Run(L"run TMElev\n" + mark +
      L"run ERASE L .\nrun TMElev\ntext R\npick 100,22000\nexpect 标高点\ntext R\n"
      L"pick 9000,22000\n" +
      mark + L"run TCheckElev\npick 9000,22000\ntext L\nenter");
  EXPECT_TRUE(HasPrinted(L"选择无效!"));
  EXPECT_TRUE(HasPrinted(L"全部正确!"));
  EXPECT_THAT(Texts(), ElementsAre(L"3.600"));
  // The view centres 5000,24000 at 210,148.5 on the sheet. At 1:100 the point 250,164.5 shows
  // 9000,25600, the same place as before.
  Run(L"run ERASE L .\nrun LAYOUT N A .\nrun LAYOUT V 0,0 420,297 C 5000,24000 100\nrun TMElev\npt "
      L"250,164.5\npt "
      L"260,168.5\nesc");
  EXPECT_EQ(Texts().back(), L"3.600");
}

TEST_F(HeightMarks, OfAFloorPlanCountLastBesideIt) {
  const CString walls = L"run WALL . . . 0,0 30000,0 30000,12000 0,12000 0,0 .\n";
  // The inserted plan brings its -0.450 to 27000,-2500, nearer to the new mark than the 0.000 at
  // the far end of the elevation. Counting from it would give 5.650.
  Run(walls +
      L"run SYMBOL VEK_ELEVATION location=27000,13500 text=-0.450 .\nrun BLOCK PLAN 0,0 ALL .\n"
      L"run INSERT PLAN 0,-16000 1 0\nrun RECTANG 0,0 30000,3600\n"
      L"run SYMBOL VEK_ELEVATION location=-1500,0 text=0.000 .\n"
      L"run TElev 31500,3600\ndlg 1043 click 1\nenter");
  EXPECT_EQ(Texts().back(), L"3.600");
  // So do those of a plan in the drawing itself, but for the plan.
  Run(L"run NEW\n" + walls +
      L"run SYMBOL VEK_ELEVATION location=27000,3000 text=-0.020 .\nrun SYMBOL VEK_ELEVATION "
      L"location=-1500,16000 text=0.000 .\nrun RECTANG 0,16000 30000,19600\n"
      L"run TElev 31500,19600\ndlg 1043 click 1\nenter");
  EXPECT_EQ(Texts().back(), L"3.600");
  // Within the walls the mark of the plan does count, as both belong to the same figure.
  Run(L"run TElev 24000,3000\ndlg 1043 click 1\nenter");
  EXPECT_EQ(Texts().back(), L"-0.020");
  // Those of a section are as good as the own ones.
  Run(L"run NEW\nrun SYMBOL VEK_ELEVATION location=0,0 text=0.000 .\nrun SYMBOL VEK_ELEVATION "
      L"location=0,3600 text=3.600 .\nrun BLOCK SECTION 0,0 ALL .\nrun INSERT SECTION 0,20000 1 0\n"
      L"run SYMBOL VEK_ELEVATION location=-1500,0 text=0.000 .\nrun TElev 9000,23600\ndlg 1043 click 1\n"
      L"enter");
  EXPECT_EQ(Texts().back(), L"3.600");
}

TEST_F(HeightMarks, CountFromThoseOfTheSameFigure) {
  // The 10.800 of the lower facade is 7200 away from the new mark, the 0.000 of the upper one
  // 28000. By distance alone the new mark would read 18.000; its own facade makes it 0.
  const CString facades =
      L"run RECTANG 0,0 24000,10800\nrun RECTANG 0,18000 24000,28800\n"
      L"run SYMBOL VEK_ELEVATION location=26000,10800 text=10.800 .\n"
      L"run SYMBOL VEK_ELEVATION location=-2000,18000 text=0.000 .\n";
  // Each addition tries to join the two facades, to part the upper one from its mark, or to offer
  // a nearer mark. The 0.000 at 29300,21350 belongs to the small rectangle and would give -3.350.
  for (const wchar_t* const beside : {
           L"",
           L"run RECTANG -3000,-1000 27000,30000",  // a frame, nearer to the marks
           // no frame, though its marks stand within its ends
           L"run LINE -3000,17800 27000,17800 .\nrun RECTANG 11000,22000 12000,24000\nset PRINTSCALE 50",
           L"run RECTANG 29000,20500 29240,22500\nrun SYMBOL VEK_ELEVATION location=29300,21350 text=0.000 .",
           // What runs through both, or would if it showed.
           L"run LAYER M DOTE .\nrun LINE 1000,-2000 1000,30000 .",
           L"run LAYER M HELP .\nrun LINE 1000,-2000 1000,30000 .\nrun LAYER S 0 F HELP .",
           L"run LINE 1000,-2000 1000,30000 .\nrun BLOCK B 0,0 L .\nrun INSERT B 0,0 1 0\n"
           L"run CLIP 1000,14000 500,-3000 1500,3000 .",
       }) {
    Run(L"run NEW\n" + facades + beside + L"\nrun TElev 26000,18000\ndlg 1043 click 1\nenter");
    EXPECT_EQ(Texts().back(), L"%%P0.000") << beside;
  }
  // Beside the views of a sheet there are none.
  Run(L"run NEW\nset METRES 1\nrun RECTANG 0,0 25,12\nrun RECTANG 300,100 325,112\nrun LAYOUT N A .\n"
      L"run SYMBOL VEK_ELEVATION location=30,200 text=5.000 .\n"
      L"run SYMBOL VEK_ELEVATION location=300,200 text=0.000 .\nrun TElev 150,200\ndlg 1043 click 1\nenter");
  // On the bare sheet distance decides: 5.000 is 120 away, 0.000 is 150. The two rectangles of the
  // plan lie near the same coordinates and must not sort these marks into figures.
  EXPECT_EQ(Texts().back(), L"5.000");
}

TEST_F(HeightMarks, CountFromThoseThatShow) {
  const CString mark = L"run TElev 9000,3600\ndlg 1043 click 1\nenter";
  Run(L"run SYMBOL VEK_ELEVATION location=9000,0 text=0.150 .");
  // Hidden by its own visibility and not by a layer. The mark still counts below, as long as it is
  // the one mark there is.
  ObjectGuard<AcDbEntity>(Entities()[0], AcDb::kForWrite)->setVisibility(AcDb::kInvisible);
  Run(mark);
  EXPECT_EQ(Texts().back(), L"3.750");  // where none does
  // ERASE L takes the 3.750 away. The hidden 0.150 is now nearer than the 0.000 at the origin, yet
  // the one that shows wins.
  Run(L"run ERASE L .\nrun SYMBOL VEK_ELEVATION location=0,0 text=0.000 .\n" + mark);
  EXPECT_EQ(Texts().back(), L"3.600");
}

TEST_F(HeightMarks, OfASectionKnowNothingOfOthersAndOfTheSite) {
  // The frame is turned, so heights run along the world's -x. The copy brings a second pair with
  // another zero, the site mark 50.25 stands just below the next floor, and 屋面 has no number.
  // Counted from the site mark, 7.200 would read 51.45.
  Run(LR"(
    run UCS Z 90
    run TMElev
    pt 0,0
    pt 1000,1000
    pt 0,3600
    esc
    run COPY ALL . 0,0 30000,-20000
    run TZElev
    dlg 1043 type 1127 "50.25" type 1125 ""
    pt 0,6000
    pt 1000,7000
    esc
    edit L
    dlg 1043 click 1
    run TMElev
    pt 0,7200
    pt 1000,8200
    esc
    run SYMBOL VEK_ELEVATION location=300,10000 text=屋面 .
    run TElev 300,10800
    dlg 1043 click 1
    enter)");
  EXPECT_THAT(Texts(), ElementsAre(L"%%P0.000", L"3.600", L"%%P0.000", L"3.600", L"50.25", L"7.200", L"屋面",
                                   L"10.800"));
}

TEST_F(HeightMarks, KeepTheLookOfTheLastOne) {
  // Decimals and text height are chosen once. The second command opens the dialog without changing
  // them, and the third places its marks without a dialog; both must take them over.
  Run(L"run TElev 0,0\ndlg 1043 choose 1084 \"0.00\" choose 1052 \"5.0\" click 1\nenter\nrun TElev 0,3000\n"
      L"dlg 1043 click 1\nenter\nrun TMElev\npt 0,6000\npt 500,7000\nesc");
  EXPECT_THAT(Texts(), ElementsAre(L"%%P0.00", L"3.00", L"6.00"));
  EXPECT_EQ(Last().GetTextHeight(), 5);
}

TEST_F(HeightMarks, OnASheetTellThoseOfThePlan) {
  // At 1:100 the 45 mm between the two points are 4500 in the plan, which gives 4.500. The mark is
  // then moved down by 10 mm, and the check has to find it and bring it back to 72.5.
  Run(L"run LINE 0,0 9000,0 .\nrun LINE 0,4500 9000,4500 .\nrun LAYOUT N A .\nrun LAYOUT V 0,0 200,100 100\n"
      L"run TMElev\npt 150,27.5\npt 160,40\npt 150,72.5\nesc\nrun MOVE L . 0,0 0,-10\n"
      L"run TCheckElev\ntext T\ntext ALL\nenter\ntext D");
  EXPECT_THAT(Texts(), ElementsAre(L"%%P0.000", L"4.500"));
  EXPECT_LT(Last().GetLocation().Distance(TADSGePoint3d(150, 72.5, 0)), 1e-6);
  // Right of the view, heights still go by the view at that level: 72.5 reads 4.500 again, and 10
  // mm lower is 1000 less.
  Run(L"run TMElev\npt 215,72.5\npt 225,80\npt 215,62.5\nesc");  // beside the view
  EXPECT_THAT(Texts(), ElementsAre(L"%%P0.000", L"4.500", L"4.500", L"3.500"));
}

TEST_F(HeightMarks, GetBaseLineAndLeaderByKeywords) {
  // Of 1500,300 just the 1500 along the base line counts, and the leader takes its 900 downwards.
  // The last point gives the direction.
  Run(L"run TElev 0,0\ndlg 1043 click 1\ntext B\nexpect 基线位置\npt 1500,300\ntext L\npt 0,-900\npt "
      L"100,-100");
  EXPECT_TRUE(HasPrinted(L"标高设置：基线开; 引线关"));
  EXPECT_NEAR(Last().GetBaseLen(kDrawn), 1500, 1e-6);
  EXPECT_NEAR(Last().GetLeaderLen(kDrawn), 900, 1e-6);
  // Both were switched on by the mark before and are remembered, so the same keywords now switch
  // them off.
  Run(L"run TElev 0,0\ndlg 1043 expect 1080 checked click 1\ntext B\ntext L\nenter");
  EXPECT_FALSE(Last().HasBaseLine() || Last().HasLeader());
}

TEST_F(HeightMarks, GoOnInATurnedFrameAndInMetres) {
  Run(L"set METRES 1\nrun UCS 100,50 .\nrun UCS Z 90\nrun TMElev\npt 0,3\npt 1,4\npt 7,4.5\ndlg 1043 "
      L"click 1083\npt 9,6\nenter");
  EXPECT_THAT(Texts(), ElementsAre(L"3.000", L"4.500", L"6.000"));
  // User x,y lies at 100 - y, 50 + x in the world. The last point was 9,6, but the mark aligns
  // with the one at x = 7 and so stands at 94,57 instead of 94,59.
  EXPECT_LT(Last().GetLocation().Distance(TADSGePoint3d(94, 57, 0)), 1e-6);
}

TEST_F(HeightMarks, TakeTheFloorsTypedWhileTheyHang) {
  Run(L"run TMElev\npt 0,0\ndlg 1043 click 1138\ndlg 1072 choose 1137 \"2\" click 1140 click 1142 type 1143 "
      L"\"-1\" click 1\npt 1000,1000\nexpect 下一点\ndlg 1043 close");
  // There is no floor 0: the note after -1F is 1F. The floors are typed after the place is given,
  // and the mark that already hangs takes them.
  EXPECT_THAT(Texts(), ElementsAre(L"%%P0.000(-1F)|3.000(1F)|6.000(2F)"));
  // Closing the dialog ends the command, before the place is given as well as after it. Neither
  // run may leave a mark, so the count stays at one.
  Run(L"run TMElev\ndlg 1043 close");
  Run(L"run TMElev\npt 0,0\ndlg 1043 close");
  EXPECT_THAT(Texts(), testing::SizeIs(1));
}

TEST_F(HeightMarks, KeepTheNotesOfTheirFloorsWhenOneIsAdded) {
  // From 14F, two floors of 3900 are added, and the note of the middle one is overwritten by hand.
  // When a further floor comes on top it must count on to 17F and 11.700 without writing 15F over
  // that note.
  Run(L"run TElev 0,0\ndlg 1043 click 1138\ndlg 1072 choose 1142 on type 1143 \"14\" type 1139 \"3900\" type "
      L"1137 "
      L"\"2\" click 1140 click 1\ndlg 1043 double 1059 130,50 keys \"避难层\" key enter click 1\nenter\nedit "
      L"L\n"
      L"dlg 1043 click 1138\ndlg 1072 type 1137 \"1\" click 1140 type 1139 \"当前层高\" click 1\ndlg 1043 "
      L"click 1");
  EXPECT_THAT(Texts(), ElementsAre(L"%%P0.000(14F)|3.900(避难层)|7.800(16F)|11.700(17F)"));
}

TEST_F(HeightMarks, KeepBothColumnsOfTheirFloors) {
  // Value and note are typed into two columns of one row. Neither may be lost when a row is
  // deleted and inserted afterwards.
  Run(L"run TElev 0,0\ndlg 1043 keys \"3.3\" key tab keys \"2F\" key enter click 1059 130,5 key delete key "
      L"insert click 1\nenter");
  EXPECT_THAT(Texts(), ElementsAre(L"3.300(2F)"));
}

TEST_F(HeightMarks, TakeFloorsTypedFromTheLowestOne) {
  // The list shows the highest floor at the top, but typing starts at the lowest and goes up.
  // Until the last entry is left with tab, the top row still shows its old 0.000.
  const CString typed = L"click 1136 40,30 key f2 keys \"0\" key tab keys \"3.3\" key enter keys \"6.6\" ";
  Run(L"run TElev 0,0\ndlg 1043 click 1138\ndlg 1072 choose 1137 \"2\" click 1140 " + typed +
      L"expect 1136 \"0.000\\n3.300\\n0.000\" key tab expect 1136 \"6.600\\n3.300\\n0.000\"\n"
      L"dlg 1072 choose 1137 \"1\" click 1136 40,30 key f2 keys \"−1\" click 1140 click 1\n"
      L"dlg 1043 click 1\nenter");
  // The mark keeps its floors from the lowest up, the other way round than the list. The minus
  // typed was again the one of documents and comes out as a plain one.
  EXPECT_THAT(Texts(), ElementsAre(L"-1.000|%%P0.000|3.300|6.300"));
}

TEST_F(HeightMarks, OfSitesShowASecondHeight) {
  // With 50 as offset, 3.2 gives 53.20, -1 gives 49.00 and an empty field 50.00. The x of 5x is
  // refused and the 5 stays.
  Run(L"run TZElev\ndlg 1043 choose 1084 \"0.00\" click 1111 type 1118 \"50\" type 1125 \"3.2\" expect 1127 "
      L"\"53.20\" type 1125 \"-1\" expect 1127 \"49.00\" type 1127 \"5x\" expect 1127 \"5\" type 1125 "
      L"\"\" expect 1127 \"50.00\" keys \"2\" expect 1127 \"52.00\" type 1127 \"\" key tab expect 1127 "
      L"\"0.00\" type 1127 \"52\"\n"
      L"dlg 1043 click 1120\npt 0,0\npt 1,1\ndlg 1043 click 1079 choose 1053 \"右侧\"\npt 5000,0\nesc");
  // The first mark keeps its second height in the low text, which Texts does not read, so it is
  // checked apart. The second mark has it as a note in brackets.
  EXPECT_THAT(Texts(), ElementsAre(L"52.00", L"52.00(2.00)"));
  EXPECT_EQ(EntitiesOf<TDbSymbElevation>()[0]->GetLowText(), L"2.00");
  Run(L"edit L\ndlg 1043 expect 1079 checked expect 1053 \"右侧\" click 1398 choose 1053 \"右上\" click 1");
  EXPECT_TRUE(Last().IsCross() && Last().IsNewSitePlanElev());
}

TEST_F(HeightMarks, OfSitesKnowTheGroundFloorFromOthers) {
  // Each pair names a mark and the offset the dialog should then propose; 50 is the default where
  // the mark tells none. 3.600 is no ground floor, -0.05 is too small for a height above the sea,
  // and 52.10 with 51.60 names the ground.
  for (const auto& [mark, offset] : {std::pair(L"text=0.000&52.30", L"52.3"),
                                     {L"text=3.600&55.90", L"50"},
                                     {L"text=0.000&-0.05", L"50"},
                                     {L"archElev=0 text=52.00&-0.30", L"52.3"},
                                     {L"archElev=0 text=52.00 lowText=%%P0.00", L"52"},
                                     {L"prec2=1 archElev=0 text=52.28500&-0.015", L"52.3"},
                                     {L"prec2=1 archElev=0 text=51.85&-0.450", L"52.3"},
                                     {L"archElev=0 text=52.10&51.60", L"50"}}) {
    // An offset found for one mark would otherwise stay in the settings and hide that the next
    // mark tells none.
    g_elevation = ElevationSettings();
    Run(Formatted(
        L"run NEW\nrun SYMBOL VEK_ELEVATION %s .\nrun TZElev\ndlg 1043 click 1111 expect 1118 \"%s\"\nesc",
        mark, offset));
  }
  g_elevation = ElevationSettings();
  // The block holds a 60.1 of its own. It must not win over the 52.3 that stands in the drawing
  // itself.
  Run(L"run NEW\nrun SYMBOL VEK_ELEVATION text=0.000&60.1 .\nrun BLOCK NEIGHBOUR 0,0 ALL .\nrun INSERT "
      L"NEIGHBOUR 9000,0 1 0\n"
      L"run SYMBOL VEK_ELEVATION text=0.000&52.3 .\nrun TZElev\ndlg 1043 click 1111 expect 1118 "
      L"\"52.3\"\nesc");
}

TEST_F(HeightMarks, OfSitesCountOnFromTheGroundFloorThatWasTyped) {
  Run(L"set METRES 1");
  // The first command types the offset 52.30, the second keeps it: 52.285 shows as 52.29. The
  // third switches the link off, so 51.60 is just a second height and changes no offset. The
  // fourth switches it on again, and -0.45 gives 51.85.
  for (const wchar_t* const typed :
       {L"click 1111 type 1118 \"52.30\" type 1125 \"0.000\"", L"type 1125 \"-0.015\"",
        L"click 1111 type 1127 \"52.10\" type 1125 \"51.60\"", L"click 1111 type 1125 \"-0.45\""})
    Run(Formatted(L"run TZElev\ndlg 1043 %s\npt 0,0\npt 2,2\nesc", typed));
  // With fresh settings the 52.3 can come from nowhere but the marks. The one with 51.60 tells no
  // zero and is passed over.
  g_elevation = ElevationSettings();  // in another start
  Run(L"run TZElev\ndlg 1043 click 1111 type 1125 \"0.000\"\npt 0,0\npt 2,2\nesc");
  EXPECT_THAT(Texts(), ElementsAre(L"52.30", L"52.29", L"52.10", L"51.85", L"52.30"));
  // It is raised with them. That of a second house holds also when its first mark was taken back.
  const CString mark = L"pt 0,0\npt 2,2\nesc\n";
  Run(L"run TChangeValElev\ndlg 1186 click 1337 type 1340 \"0.3\"\ntext ALL\nenter\nesc\nrun TZElev\ndlg "
      L"1043 type 1125 \"-0.3\"\n" +
      mark + L"edit L\ndlg 1043 expect 1127 \"52.30\" click 1\nrun TZElev\ndlg 1043 type 1118 \"60\"\n" +
      mark + L"run U\nrun TZElev\n" + mark);
  // Raised by 0.3, the offset is 52.6, so -0.3 gives 52.30. With 60 typed it gives 59.70; after
  // the undo no mark tells 60 any more, but the next one still reads 59.70.
  EXPECT_THAT(Texts(), ElementsAre(L"52.60", L"52.59", L"52.40", L"52.15", L"52.60", L"52.30", L"59.70"));
  // In another drawing its marks count. What is typed stays as it is.
  Run(L"run NEW\nrun SYMBOL VEK_ELEVATION archElev=0 text=52.60&0.00 .\nrun TZElev\ndlg 1043 expect 1118 "
      L"\"52.6\" type 1127 \"51.855\" choose 1084 \"0.000\"\n" +
      mark);
  // Typed while two decimals were in force, 51.855 must not have been rounded before three were
  // chosen.
  EXPECT_EQ(Texts().back(), L"51.855");
  // The offset keeps its millimetres beside heights that are rounded.
  Run(L"run TZElev\ndlg 1043 choose 1084 \"0.00\" type 1118 \"52.145\" type 1127 \"51.34\"\n" + mark +
      L"run TZElev\ndlg 1043 expect 1118 \"52.145\"\nesc");
}

TEST_F(HeightMarks, OfTwoHousesKeepTheirOwnGroundFloors) {
  // The first house lies at 21.35, the second at 22.1. Editing a mark of the first must use its
  // own offset, 21.35 - 0.300 = 21.05, and leave 22.1 for the next new mark. Picking that mark as
  // reference brings 21.35 back: with 0.150 it makes 21.50.
  Run(LR"(
    set METRES 1
    run TZElev
    dlg 1043 click 1111 type 1118 "21.35" type 1125 "-0.450"
    pt 0,0
    pt 2,2
    esc
    run TZElev
    dlg 1043 type 1118 "22.1" type 1125 "0.000"
    pt 60,0
    pt 62,2
    esc
    edit 0,0
    dlg 1043 expect 1118 "21.35" type 1125 "-0.300" click 1
    run TZElev
    dlg 1043 expect 1118 "22.1" type 1125 "0.150"
    text R
    pick 0,0
    pt 20,0
    pt 22,2
    esc)");
  EXPECT_THAT(Texts(), ElementsAre(L"21.05", L"22.10", L"21.50"));
}

TEST_F(HeightMarks, ALookAtOneChangesNoOther) {
  // The dialog shows the 7.0 of the edited mark but is cancelled, so the next mark must still get
  // the default 3.5.
  Run(L"run TMElev\npt 0,0\npt 1000,500\nesc\nrun SETFIELD L textHeight=7 .\nedit L\ndlg 1043 expect 1052 "
      L"\"7.0\" click "
      L"2\nrun TMElev\npt 9000,0\npt 10000,500\nesc");
  EXPECT_EQ(Last().GetTextHeight(), 3.5);
}

TEST_F(HeightMarks, AreEditedInTheirDialog) {
  // The x is refused with a message, and the 5.0 typed before it stays in force.
  Run(L"run TElev 0,0\ndlg 1043 click 1\npt 1,1\nedit L\ndlg 1043 type 1052 \"5.0\" type 1052 \"x\"\nbox "
      L"1\ndlg 1043 click 1106 click 1138\ndlg 1072 choose 1137 \"1\" click 1140 click 1\ndlg 1043 click 1");
  EXPECT_THAT(Texts(), ElementsAre(L"%%P0.000|(3.000)"));
  EXPECT_EQ(Last().GetTextHeight(), 5);
  Run(L"edit L\ndlg 1043 click 1052 key end key back key back key back click 1");
  EXPECT_EQ(Last().GetTextHeight(), 5);  // an emptied field goes back to what it had
  // The line under the text must be at least as long as the larger text needs; the small margin
  // allows for rounding.
  EXPECT_GE(Last().GetTextBaseLen(kPaper), Last().GetDefaultTextBaseLen(kPaper) - 1e-9);
  Run(L"edit L\ndlg 1043 click 1138\ndlg 1072 click 1141 click 1\ndlg 1043 click 2");
  // The dialog was cancelled after its floors had been changed, so the mark keeps both.
  EXPECT_THAT(Texts(), ElementsAre(L"%%P0.000|(3.000)"));
}
