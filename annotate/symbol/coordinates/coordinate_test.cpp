// Coordinate marks: placed one by one and in batches, in every system of coordinates.
#include <gmock/gmock.h>

#include <fstream>
#include <numbers>

#include "annotate/symbol/coordinates/batch_dialog.h"
#include "annotate/symbol/coordinates/coordinate_settings.h"
#include "annotate/symbol/coordinates/label_number.h"
#include "annotate/symbol/coordinates/north_of_marks.h"
#include "platform/host/entities/lines.h"
#include "platform/kernel/entities/dimension/dimension.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/scale.h"
#include "testing/module_test.h"
#include "testing/short_dxf.h"

using testing::ElementsAre;

// Runs commands by script and compares the texts of the marks that stand afterwards. The settings,
// the batch options and the choice of letters are globals, so SetUp puts them back; otherwise a
// test would depend on those that ran before it.
class CoordinateMarks : public ModuleTest {
 protected:
  void SetUp() override {
    ModuleTest::SetUp();
    g_coordinates = CoordinateSettings();
    g_batchPoints = BatchPoints();
    g_bABCoord = 0;
  }
  // As the marks show them, oldest first.
  static std::vector<CString> Texts() {
    std::vector<CString> texts;
    for (const auto* mark : EntitiesOf<TDbSymbCoord>()) {
      texts.push_back(mark->GetStoredText(0) + L" " + mark->GetStoredText(1));
      // The number is added just for marks that show more than coordinates, so the other
      // expectations can leave it out.
      if (mark->GetShowMode() != TDbSymbCoord::kCoordinates) texts.back() += L" " + mark->GetTextNumber();
    }
    return texts;
  }
  // Texts has one entry for each mark, so its size less one is the index of the newest. Without
  // marks that index wraps round, and at() refuses it.
  static const TDbSymbCoord& Last() { return *EntitiesOf<TDbSymbCoord>().at(Texts().size() - 1); }
};

TEST(LabelNumbers, CountByTheirEnd) {
  // Trailing digits keep their width until it overflows: A09 gives A10, A999 gives A1000. A letter
  // moves on by one, but z and Z have no next one and get a 1. A number that ends in another sign
  // stays as it is.
  const std::pair<const wchar_t*, const wchar_t*> next[] = {
      {L"A09", L"A10"}, {L"007", L"008"}, {L"A999", L"A1000"},
      {L"Aa", L"Ab"},   {L"z", L"z1"},    {L"Z", L"Z1"},
      {L"1-", L"1-"},   {L"", L""},       {L"99999999999999999999", L"100000000000000000000"}};
  for (const auto& [number, expected] : next) EXPECT_EQ(IncrementLabelNumber(number), expected);
  // A1 leads to A13 although A1 itself is free, because A12 is the highest of its kind; compared
  // as text, A9 would win. A20 lies above them and stays. "1-" is taken but can't be counted on,
  // so it comes back unchanged.
  const std::vector<CString> taken{L"", L"B", L"C", L"A9", L"A12", L"A3", L"1-"};
  const std::pair<const wchar_t*, const wchar_t*> free[] = {
      {L"", L""}, {L"1", L"1"}, {L"B", L"D"}, {L"A1", L"A13"}, {L"A20", L"A20"}, {L"1-", L"1-"}};
  for (const auto& [first, expected] : free) EXPECT_EQ(NextLabelNumber(first, taken), expected) << first;
}

TEST(NorthOfMarks, IsTheOneTheyWereMadeWith) {
  constexpr double kDegree = std::numbers::pi / 180;
  // Metres, as large as survey coordinates are: this far from the origin a tiny error of the angle
  // becomes a visible shift.
  const TADSGePoint3d corner(500125.927, 3800236.740);
  // The value is worked out at the original place, and the place is shifted afterwards. A movedBy
  // other than zero thus gives a mark that was moved after it was made.
  const auto made = [&](double x, double y, double north, TADSGePoint3d movedBy = {}) {
    const TADSGePoint3d place = corner + TADSGePoint3d(x, y);
    const TADSGePoint3d value =
        AcGeMatrix3d::rotation((90 - north) * kDegree, AcGeVector3d::kZAxis) * AcGePoint3d(place);
    return MarkedPlace{place + movedBy, value};
  };
  const TADSGePoint3d aside(5, 0), far(-700, 4000);
  // Marks made later win over earlier ones, so two of 75 degrees outweigh two of 90. One moved
  // mark among good ones is ignored, and alone it tells nothing, but several that were moved
  // together still tell their north. The turn of 0.0003 degrees shifts a value here by some 20
  // metres, which looks like a move.
  const struct {
    const char* marks;
    std::vector<MarkedPlace> places;
    double north;  // degrees; 0: they do not tell
  } cases[] = {
      {"none", {}, 0},
      {"north up", {made(0, 0, 90), made(50, 18, 90)}, 90},
      {"as the arrow", {made(0, 0, 33.46)}, 33.46},
      {"as nothing that is known", {made(0, 0, 75)}, 75},
      {"changed later", {made(0, 0, 90), made(9, 0, 90), made(50, 18, 75), made(47, 30, 75)}, 75},
      {"one of them moved, or a copy", {made(0, 0, 90), made(50, 18, 90), made(9, 0, 90, aside)}, 90},
      {"some with a slight turn, as if moved",
       {made(0, 0, 90), made(0, 0, 90.0003), made(50, 18, 90.0003)},
       90},
      {"the only one moved", {made(0, 0, 90, aside)}, 0},
      {"the plan moved a little", {made(0, 0, 90, aside), made(50, 18, 90, aside)}, 90},
      {"the plan moved", {made(0, 0, 33.46, far), made(9, 0, 33.46, far), made(50, 18, 33.46, far)}, 33.46},
  };
  for (const auto& [marks, places, north] : cases) {
    // The arrow's 33.46 and north up are offered as known directions; 75 is not among them and has
    // to be found from the marks alone.
    const double found = NorthOfMarks(places, {33.46 * kDegree, 90 * kDegree}).value_or(0);
    // The error is multiplied by the distance to the origin, about 3.8 million metres, so it is
    // measured as a shift. Less than 1e-6 metres asks for an angle right to about 2.6e-13 radians.
    EXPECT_NEAR((found - north * kDegree) * corner.Distance2d({}), 0, 1e-6) << marks;
  }
}

TEST_F(CoordinateMarks, TellTheSameSystemHoweverOftenTheCommandStarts) {
  // North is typed once, for the first mark; 90 is checked beside 75 to cover a plan without a
  // turn.
  for (const double north : {90.0, 75.0}) {
    Run(
        Formatted(L"run NEW\nrun TCoord\ntext S\ndlg 1033 type 1067 \"%g\" click 1\npt "
                  L"500125927,3800236740\npt 500135927,3800246740\nesc",
                  north));
    for (int i = 1; i < 12; i++) {
      // The factor i % 5 scatters the places, so that the marks don't stand in one line.
      const double x = 500125927 + 7919 * i, y = 3800236740 + 9000 * (i % 5);
      Run(Formatted(L"run TCoord\npt %.0f,%.0f\npt %.0f,%.0f\nesc", x, y, x + 9000, y + 9000));
    }
    const AcGeMatrix3d turn =
        AcGeMatrix3d::rotation((90 - north) * std::numbers::pi / 180, AcGeVector3d::kZAxis);
    for (const auto* const mark : EntitiesOf<TDbSymbCoord>()) {
      const TADSGePoint3d right = turn * AcGePoint3d(mark->GetLocation());
      // Compared with the true turn, not with the mark before, so that small errors adding up over
      // twelve runs would show.
      EXPECT_LT(mark->GetValue().Distance2d(right / 1000), 1e-5) << north;
    }
  }
}

TEST_F(CoordinateMarks, TellWorldUserAndSiteCoordinates) {
  // The x axis of this UCS runs along the world's y, so 100,200 in it is 300,100 in the world. The
  // point @20000,0 counts from the place of the mark before and not from its text, which gives
  // X=20.100. For the site, with its origin at 1000,1000 and the same directions, the place lies
  // 900 back along x and 700 up along y: A=0.700, B=-0.900. The last point is broken off with Esc
  // and leaves no mark.
  Run(LR"(
    run REDLINE 0,0 9000,0 9000,9000 . 1000,1000 1000,2000
    run UCS 500,0 500,1000
    run TCoord
    text S
    dlg 1033 choose 1061 "0.000" click 1062 click 1
    pt 100,200
    pt 1000,1000
    pt @20000,0
    pt 21000,1000
    esc
    run TCoord
    text S
    dlg 1033 click 1063 click 1070 click 1
    pt 100,200
    pt 1000,1000
    esc
    run TCoord
    text S
    dlg 1033 click 1071 click 1
    pt 100,200
    pt 1000,1000
    pt 100,300
    esc
    enter)");
  // The place is 300,100 in the world.
  EXPECT_THAT(Texts(),
              ElementsAre(L"X=0.100 Y=0.300", L"X=20.100 Y=0.300", L"A=0.200 B=0.100", L"A=0.700 B=-0.900"));
}

TEST_F(CoordinateMarks, GoOnTheNextDayAsTheLatestOneOfTheDrawing) {
  // Places carry a star and so count in the world, whatever UCS is set.
  const auto mark = [](const wchar_t* settings, int x = 50000, int y = 30000) {
    return Formatted(L"run TCoord\n%spt *%d,%d\npt *%d,%d\nesc\n", settings, x, y, x + 900, y + 900);
  };
  // The mark at 50000,30000 gives X=30, Y=50 in the world. From the site's origin at 20000,10000
  // it is A=20, B=30, and from the UCS at 2000,1000 it is A=29, B=48. On the sheet, 1100,900 lies
  // 500,300 from the middle of the view, which at 1:100 is the same place.
  const CString site = L"run REDLINE 0,0 90000,0 90000,70000 . 20000,10000 30000,10000\n" +
                       mark(L"text S\ndlg 1033 click 1071 click 1070 click 1\n"),
                world = mark(L"text S\ndlg 1033 click 1062 click 1064 click 1\n"),
                user = L"run UCS 2000,1000 .\n" + mark(L"text S\ndlg 1033 click 1063 click 1070 click 1\n"),
                sheet = L"run LAYOUT N A\nrun LAYOUT V 0,0 1200,1200 C 0,0 100\n" + mark(L"", 1100, 900);
  const CString file = FromUtf8(testing::TempDir() + "yesterday.dxf").c_str();
  const struct {
    const char* system;
    CString yesterday, today;
    const wchar_t* text;
  } cases[] = {
      {"of the site, with its letters", world + site, mark(L""), L"A=20.000 B=30.000"},
      {"of the world", site + world, mark(L""), L"X=30.000 Y=50.000"},
      {"of the user", site + user, mark(L""), L"A=29.000 B=48.000"},
      {"of the user, from a sheet", user, sheet, L"A=30.000 B=50.000"},
      {"of a user who has another one today", user, L"run UCS W\n" + mark(L""), L"X=30.000 Y=50.000"},
      {"of the site, recoloured", site + L"run SETFIELD L colour=3 .\n", mark(L""), L"X=30.000 Y=50.000"},
      {"of an attached drawing", site, L"run NEW\nrun ATTACH \"" + file + L"\" . 0,0 . .\n" + mark(L""),
       L"X=30.000 Y=50.000"},
  };
  for (const auto& [system, yesterday, today, text] : cases) {
    Run(L"run NEW\n" + yesterday + L"run SAVEAS \"" + file + L"\"\nrun CLOSE");
    // Stands for a new start of the program: after this the system can come from the opened
    // drawing alone.
    g_coordinates = CoordinateSettings();
    g_bABCoord = 0;
    Run(L"run OPEN \"" + file + L"\"\n" + today);
    EXPECT_EQ(Texts().back(), text) << system;
    Run(L"run CLOSE Y");
  }
  // Others don't, but what the user chooses goes on.
  Run(L"run NEW\n" + mark(L"") + L"run SETFIELD L colour=2 .\nrun OPEN \"" + file + L"\"\n" + mark(L"") +
      mark(L"") + L"run CLOSE Y\n" + mark(L""));
  EXPECT_THAT(Texts(), ElementsAre(L"X=30.000 Y=50.000", L"X=30.000 Y=50.000"));
  // The world is chosen in the dialog, and its mark then gets the site's colour 2. The third mark
  // still counts in the world, so the choice outweighs the colour.
  Run(L"run OPEN \"" + file + L"\"\n" + world + L"run SETFIELD L colour=2 .\n" + mark(L""));
  EXPECT_THAT(Texts(), ElementsAre(L"A=20.000 B=30.000", L"X=30.000 Y=50.000", L"X=30.000 Y=50.000"));
  // So does what he only confirms; its own drawing keeps it when he chooses another one elsewhere.
  const CString confirmed = mark(L"text S\ndlg 1033 click 1\n"), outline = site.Left(site.Find(L'\n') + 1);
  // The new drawing has an outline of its own, so the confirmed site goes on there and gives A=20,
  // B=30 before the world is chosen.
  Run(L"run CLOSE Y\nrun OPEN \"" + file + L"\"\n" + confirmed + L"run NEW\n" + outline + mark(L"") + world);
  EXPECT_THAT(Texts(), ElementsAre(L"A=20.000 B=30.000", L"X=30.000 Y=50.000"));
  Run(L"run CLOSE Y\n" + mark(L""));
  EXPECT_EQ(Texts().back(), L"A=20.000 B=30.000");
}

TEST_F(CoordinateMarks, TakeDimensionsToMetresAndBack) {
  const auto shownAfter = [](const wchar_t* unit) {
    Run(CString(L"run TCoord\ntext S\ndlg 1033 choose 1060 \"") + unit + L"\" click 1\nesc");
    return EntitiesOf<TDbDimension2>().at(0)->GetText(0);
  };
  Run(L"run TDimMP 0,0 3600,0 3000,-800 .");
  EXPECT_EQ(shownAfter(L"M              M"), L"3600.000");
  EXPECT_EQ(shownAfter(L"mm             M"), L"3600");
  // On the sheet the dimension spans 72 units, at 1:50 again 3600 of the plan, so both
  // expectations stay the same.
  Run(L"run LAYOUT N A\nrun LAYOUT V 0,0 200,100 50\nrun TDimMP 100,50 172,50 100,40 .");
  EXPECT_EQ(shownAfter(L"M              M"), L"3600.000");
  EXPECT_EQ(shownAfter(L"mm             M"), L"3600");
}

TEST_F(CoordinateMarks, KeepTheirSettingsWhenTheDialogIsCancelled) {
  // A number that differs from the default, so that a mere reset would be noticed as well.
  g_coordinates.startNumber = L"3";
  Run(LR"(
    run UCS 1000,0 .
    run TCheckCoord
    dlg 6096 click 1063 click 2
    run TCoord
    text S
    dlg 1033 click 1063 click 1115 choose 1086 "全部显示" type 1072 "7" click 1070 click 2
    pt 0,0
    pt 1000,3000
    esc)");
  // The UCS begins at 1000,0, so the origin picked in it reads Y=1.000 in the world. Had one of
  // the cancelled dialogs kept the user's system, it would read 0.000.
  EXPECT_THAT(Texts(), ElementsAre(L"X=0.000 Y=1.000"));
  EXPECT_EQ(Last().GetTextNumber(), L"");  // it shows none
  EXPECT_EQ(g_coordinates.startNumber, L"3");
  EXPECT_FALSE(g_coordinates.fixedAngle);
}

TEST_F(CoordinateMarks, KnowNorth) {
  // From an arrow that looks to the right; an OK that changes nothing keeps its exact direction.
  Run(LR"(
    set AUPREC 0
    run SYMBOL VEK_NORTHTHUMB centre=0,0 rotation=33.46 .
    run TCoord
    text S
    dlg 1033 expect 1067 "33" click 1
    pt 500000,0
    pt 500100,100
    esc)");
  // The field shows 33, as AUPREC is 0, while the prompt has the exact angle.
  EXPECT_TRUE(HasPrinted(L"北向角度33.46度"));
  const double north = 33.46 * std::numbers::pi / 180;
  // The place is 500 metres east. Had the shown 33 been read back as the angle, y would be off by
  // about 2 metres.
  EXPECT_NEAR(Last().GetValue().y, 500 * std::cos(north), 1e-6);
  EXPECT_NEAR(Last().GetValue().x, 500 * std::sin(north), 1e-6);
  // By two points, then from two marks; a batch has the same one.
  Run(LR"(
    run POINT 1000,0
    run TCoord
    text S
    dlg 1033 click 1068
    pt 0,0
    pt 10,0
    dlg 1033 expect 1067 "0" click 1
    text Q
    dlg 1085 click 1246 click 1099
    text ALL
    enter
    text S
    dlg 1033 expect 1067 "0" click 1
    text Q
    pt 0,1000
    pt 100,100
    esc
    run TCoord
    text S
    dlg 1033 click 1068
    text S
    pick 1000,0
    pick 0,1000
    enter
    dlg 1033 expect 1067 "0" click 2
    esc)");
  // North to the right turns the world by 90 degrees: the place 1000,0 lies one metre north, and
  // 0,1000 one metre west, hence Y=-1.000.
  EXPECT_THAT(Texts(), ElementsAre(testing::_, L"X=1.000 Y=0.000", L"X=0.000 Y=-1.000"));
  // In a turned system typed angles count in the world, picked directions as they lie.
  Run(LR"(
    run UCS Z 30
    run TCoord
    text S
    dlg 1033 click 1068
    pt 0,0
    text 90
    dlg 1033 expect 1067 "90" click 1068
    pt 0,0
    pt 10,0
    dlg 1033 expect 1067 "30" click 2
    esc)");
}

TEST_F(CoordinateMarks, KeepTheNorthOfThoseThatStand) {
  // North at 60 turns the plan by 30 degrees, so 10000,0 reads X=5.000, Y=8.660, and 0,20000 reads
  // X=17.321, Y=-10.000. The arrow added later points elsewhere, yet the same place has to read
  // the same again. Moving everything together doesn't hide the 60 either.
  Run(LR"(
    run TCoord
    text S
    dlg 1033 type 1067 "60" click 1
    pt 10000,0
    pt 12000,1000
    esc
    run SYMBOL VEK_NORTHTHUMB centre=0,0 rotation=0 .
    run TCoord
    pt 10000,0
    pt 12000,-3000
    pt 0,20000
    pt 2000,21000
    esc
    run MOVE ALL . 0,0 5000,300
    run TCoord
    text S
    dlg 1033 expect 1067 "60" click 2
    esc)");
  EXPECT_THAT(Texts(), ElementsAre(L"X=5.000 Y=8.660", L"X=5.000 Y=8.660", L"X=17.321 Y=-10.000"));
}

TEST_F(CoordinateMarks, OnASheetTellThoseOfThePlan) {
  // The two lines make the view centre on 4500,2250, shown at 100,50 of the sheet. At 1:100 the
  // point 145,72.5 is therefore 9000,4500 of the plan. The second point lies outside the view and
  // counts on the sheet itself, as 0.300.
  Run(L"run LINE 0,0 9000,0 .\nrun LINE 0,4500 9000,4500 .\nrun LAYOUT N A .\nrun LAYOUT V 0,0 200,100 100\n"
      L"run TCoord\npt 145,72.5\npt 150,85\npt 300,0\npt 310,10\nesc");
  EXPECT_THAT(Texts(), ElementsAre(L"X=4.500 Y=9.000", L"X=0.000 Y=0.300"));
  // The move takes the second mark to 145,27.5, inside the view, where the plan has 9000,0. Its
  // text is out of date until the check corrects it.
  Run(L"run MOVE L . 0,0 -155,27.5\nrun TCheckCoord\ndlg 6096 click 1\ntext ALL\nenter\ntext C");
  EXPECT_EQ(Texts().back(), L"X=0.000 Y=9.000");
}

TEST_F(CoordinateMarks, MoveTheModelOntoTheSurvey) {
  // The point stands on a layer that is then locked, and it has to move with the rest.
  Run(LR"(
    run LINE 0,0 1000,0 .
    run LAYER M 1 .
    run POINT 1000,0
    run LAYER LO 1 S 0 .
    run TCoord
    text S
    dlg 1033 click 1065
    pt 1000,0
    text "5000;1"
    text 5000,7000
    dlg 1033 click 1
    pt 5000,7000
    pt 6000,8000
    esc)");
  EXPECT_TRUE(HasPrinted(L"请按格式x,y正确输入坐标!"));
  EXPECT_THAT(Texts(), ElementsAre(L"X=7.000 Y=5.000"));
  // Calling 1000,0 by 5000,7000 moves the model by 4000,7000, so the start of the line goes from
  // the origin to 4000,7000.
  EXPECT_EQ(EntitiesOf<AcDbPoint>()[0]->position(), AcGePoint3d(5000, 7000, 0));
  EXPECT_EQ(EntitiesOf<AcDbLine>()[0]->startPoint(), AcGePoint3d(4000, 7000, 0));
  // With the user's system the origin moves and the model stays: 1,2 typed in the new UCS is the
  // old place 5000,7000.
  Run(L"run TCoord\ntext S\ndlg 1033 click 1063 click 1065\npt 5000,7000\ntext 1,2\ndlg 1033 click 1\npt "
      L"1,2\npt 9,9\nesc");
  EXPECT_EQ(AcGePoint3d(Last().GetLocation()), AcGePoint3d(5000, 7000, 0));
}

TEST_F(CoordinateMarks, NamePointsOfManyObjectsOnce) {
  Run(LR"(
    set METRES 1
    run LINE 0,0 10,0 .
    run LAYER M 1#楼墙体 .
    run PLINE 5,-5 5,5 15,5 .
    run LAYER S 0 .
    run CIRCLE 30,0 5
    run TCoord
    text Q
    dlg 1085 click 1245
    text ALL
    enter
    dlg 1085 close)");
  // Three corners of the polyline, two ends of the line, the centre of the circle at 30,0 and the
  // crossing at 5,0 make seven marks. A unit is a metre here, so the numbers are those of the
  // places.
  EXPECT_THAT(Texts(),
              ElementsAre(L"X=-5.000 Y=5.000", L"X=5.000 Y=5.000", L"X=5.000 Y=15.000", L"X=0.000 Y=0.000",
                          L"X=0.000 Y=10.000", L"X=0.000 Y=30.000", L"X=0.000 Y=5.000"));
  // Only one layer, picked in the drawing while the selection waits, and numbered.
  Run(LR"(
    run ERASE ALL .
    run PLINE 0,0 5,5 .
    run LAYER S 1#楼墙体 .
    run PLINE 10,0 20,0 .
    run TCoord
    text S
    dlg 1033 choose 1086 "仅显示编号" type 1072 "C9" click 1
    text Q
    dlg 1085 click 1246 click 1244 click 1249 click 1247
    dlg 1086 type 1250 "" click 1247
    pick 15,0
    enter
    dlg 1086 click 1
    text ALL
    enter
    text Q
    esc)");
  // The polyline from 0,0 to 5,5 is on another layer and gets no marks. C9 and C10 go to the ends
  // of the other one.
  EXPECT_THAT(Texts(), ElementsAre(L"X=0.000 Y=10.000 C9", L"X=0.000 Y=20.000 C10"));
  // The next run goes on after the highest; what was taken back does not count.
  Run(L"run TCoord\npt 0,0\npt 1000,1000\nesc\nrun U\nrun TCoord\npt 0,0\npt 1000,1000\nesc");
  // Counting on from the undone mark would give C12.
  EXPECT_EQ(Texts().back(), L"X=0.000 Y=0.000 C11");
}

TEST_F(CoordinateMarks, LeadAtAFixedAngle) {
  Run(L"run TCoord\ntext S\ndlg 1033 click 1115 type 1084 \"60\" type 1085 \"\" click 1\npt 0,0\npt "
      L"-1000,-1\n"
      L"enter");
  // The cursor is left of the place and slightly below it, so the leader keeps its slope of 60
  // degrees but runs down to the left. The slope alone would also fit the opposite direction,
  // hence the check of the sign.
  const TADSGePoint3d turn = Last().GetTurnPoint();
  EXPECT_NEAR(turn.y / turn.x, std::sqrt(3), 1e-3);
  EXPECT_LT(turn.x, 0);
  // The height field was emptied, and the mark still has a usable height.
  EXPECT_EQ(Last().GetTextHeight(), 3.5);
}

TEST_F(CoordinateMarks, HaveTheNumberThatTheUserTypes) {
  // Marks are 9000 apart, so that one doesn't lie on another; the number is read from the newest.
  const auto mark = [](const wchar_t* settings, int x) {
    Run(Formatted(L"run TCoord\ntext S\ndlg 1033 %s click 1\npt %d,0\npt %d,900\nesc", settings, x, x + 900));
    return Last().GetTextNumber();
  };
  EXPECT_EQ(mark(L"choose 1086 \"全部显示\" type 1072 \"1\"", 0), L"1");
  EXPECT_EQ(mark(L"expect 1072 \"2\"", 9000), L"2");
  EXPECT_EQ(mark(L"type 1072 \"5\"", 18000), L"5");
  EXPECT_EQ(mark(L"type 1072 \"3\"", 27000), L"3");  // free again, or another building
  // After 5 and then 3 the offer is 6: it follows the highest number, not the one typed last.
  EXPECT_EQ(mark(L"expect 1072 \"6\"", 36000), L"6");
}

TEST_F(CoordinateMarks, NamePointsOfOldPolylines) {
  const std::string path = testing::TempDir() + "old.dxf";
  // Here the corners are entities of their own between POLYLINE and SEQEND. The flag 70 with 1
  // closes the outline, which must not mark the first corner twice: three marks for three corners.
  std::ofstream(path) << Dxf(
      "0 SECTION|2 ENTITIES|0 POLYLINE|8 0|66 1|70 1|0 VERTEX|8 0|10 0|20 0|0 VERTEX|8 0|10 6000|20 0|"
      "0 VERTEX|8 0|10 6000|20 4000|0 SEQEND|0 ENDSEC");
  Run(L"run OPEN " + CString(FromUtf8(path).c_str()) + L"\nrun TCoord\ntext Q\ntext ALL\nenter\nesc");
  EXPECT_THAT(Texts(), ElementsAre(L"X=0.000 Y=0.000", L"X=0.000 Y=6.000", L"X=4.000 Y=6.000"));
}

TEST_F(CoordinateMarks, CountInTheSystemOfAPlanThatIsShown) {
  // North and site from a block: as it was drawn, and turned with it.
  const CString plan =
      L"run TNorthThumb\npt 12000,3000\npt 14000,5000\nrun REDLINE 0,0 80000,0 80000,62000 . 20000,10000 "
      L"30000,10000\n";
  const CString mark =
      L"run TCoord\ntext S\ndlg 1033 click 1062 click 1\npt 9000,6000\npt 10000,7000\nesc\n"
      L"run TCoord\ntext S\ndlg 1033 click 1071 click 1\npt 9000,6000\npt 10000,7000\nesc\n";
  // The arrow from 12000,3000 to 14000,5000 points to 45 degrees, so 9000,6000 turns into
  // X=10.607, Y=2.121. The site begins at 20000,10000, which gives X=-4.000, Y=-11.000. Both have
  // to stay the same when arrow and outline come from a block.
  Run(plan + mark + L"run BLOCK P 0,0 ALL .\nrun INSERT P 0,0 1 0\n" + mark);
  EXPECT_THAT(Texts(), ElementsAre(L"X=10.607 Y=2.121", L"X=-4.000 Y=-11.000"));
  // A boundary that leaves out the arrow turns nothing.
  Run(L"run ERASE ALL .\nrun INSERT P 0,0 1 0\nrun CLIP\npick 80000,9000\npt 70000,-900\npt "
      L"90000,60000\nenter\n" +
      mark);
  EXPECT_THAT(Texts(), ElementsAre(L"X=10.607 Y=2.121", L"X=-4.000 Y=-11.000"));
  // The UCS has the block's origin and its turn of 30 degrees, so 9000,6000 is the same point of
  // the plan, and the site's values don't change.
  Run(L"run ERASE ALL .\nrun INSERT P 5000,0 1 30\nrun UCS 5000,0 13660.254038,5000\n" + mark);
  // 15 degrees from north to the y axis of the world; the site goes along as a whole.
  EXPECT_THAT(Texts(), ElementsAre(testing::_, L"X=-4.000 Y=-11.000"));
  // The arrow's 45 and the block's 30 make 75. The typed 90 replaces it until the arrow is picked
  // inside the block.
  Run(L"run TCoord\ntext S\ndlg 1033 click 1062 expect 1067 \"75\" type 1067 \"90\" click 1066\npick "
      L"12000,4200\ndlg 1033 expect 1067 \"75\" click 2\nesc");
}

TEST_F(CoordinateMarks, OfASiteKnowNothingOfTheHousesOnIt) {
  // The house is moved and turned, so its arrow must not make north 75 + 30 = 105; the default of
  // 90 stays. Inserted at 0,0 without a turn, the same block does tell its 75. The rose, turned by
  // -15, gives 75 - 15 = 60 although the house was inserted before it.
  Run(L"run LINE 0,0 9000,0 .\nrun SYMBOL VEK_NORTHTHUMB rotation=75 .\nrun BLOCK HOUSE 0,0 ALL .\n"
      L"run INSERT HOUSE 50000,0 1 30\nrun TCoord\ntext S\ndlg 1033 expect 1067 \"90\" click 2\nesc");
  // Shown where it was drawn, its plan is the one that goes on.
  Run(L"run ERASE ALL .\nrun INSERT HOUSE 0,0 1 0\nrun TCoord\ntext S\ndlg 1033 expect 1067 \"75\" click "
      L"2\nesc");
  // A wind rose tells it, also behind the house.
  Run(LR"(
    run ERASE ALL .
    run SYMBOL VEK_NORTHTHUMB rotation=75 .
    run PLINE 0,3000 -900,900 -3000,0 -900,-900 0,-3000 900,-900 3000,0 900,900 0,3000 .
    run TEXT -1600,-3800 500 0 风玫瑰图
    run BLOCK ROSE 0,0 ALL .
    run INSERT HOUSE 50000,0 1 30
    run INSERT ROSE 0,50000 1 -15
    run TCoord
    text S
    dlg 1033 expect 1067 "60" click 2
    esc)");
}

TEST_F(CoordinateMarks, GoByTheOwnSiteBeforeThatOfANeighbour) {
  // From the own origin at 20000,10000 the place 60000,50000 reads 40 and 40; from the neighbour's
  // at 60000,30000 it would read X=20.000, Y=0.000. The own outline wins even with the layer
  // RED_LINE frozen.
  Run(L"run REDLINE 0,0 90000,0 90000,70000 . 60000,30000 70000,30000\nrun BLOCK NEIGHBOUR 0,0 ALL .\n"
      L"run REDLINE 0,0 90000,0 90000,70000 . 20000,10000 30000,10000\nrun LAYER F RED_LINE .\n"
      L"run INSERT NEIGHBOUR 0,0 1 0\nrun TCoord\ntext S\ndlg 1033 click 1071 click 1\npt "
      L"60000,50000\npt 66000,53000\nesc");
  EXPECT_THAT(Texts(), ElementsAre(L"X=40.000 Y=40.000"));
}

TEST_F(CoordinateMarks, AtTheOriginLeaveNorthToThePlanThatIsShown) {
  // The stored value is the place 10000,5000 turned by 15 degrees, so the mark in the block tells
  // a north of 75. The new mark at 0,0 reads zero under any north and tells nothing, so the block
  // still has to decide.
  Run(L"run SYMBOL VEK_COORD location=10000,5000 value=8.3651630374,7.4178195824 .\nrun SETFIELD L colour=3 "
      L".\n"
      L"run BLOCK P 0,0 ALL .\nrun INSERT P 0,0 1 0\nrun TCoord\npt 0,0\npt 900,900\nesc\n"
      L"run TCoord\ntext S\ndlg 1033 expect 1067 \"75\" click 2\nesc");
}

TEST_F(CoordinateMarks, GoByWhatShowsBeforeWhatIsHidden) {
  Run(L"run SYMBOL VEK_NORTHTHUMB rotation=45 .");
  // The temporary guard closes the arrow at the end of this statement, before the next script
  // reads it.
  ObjectGuard<AcDbEntity>(Entities()[0], AcDb::kForWrite)->setVisibility(AcDb::kInvisible);
  // Alone, the hidden arrow still counts with its 45; as soon as a visible one stands, that one's
  // 80 wins.
  Run(L"run TCoord\ntext S\ndlg 1033 expect 1067 \"45\" click 2\nesc\n"
      L"run SYMBOL VEK_NORTHTHUMB rotation=80 .\nrun TCoord\ntext S\ndlg 1033 expect 1067 \"80\" click "
      L"2\nesc");
}

TEST_F(CoordinateMarks, OfASiteNeedItsOutline) {
  // The place is refused, and the prompt that offers the settings comes again, so the user can
  // choose another source without a new start.
  Run(L"run TCoord\ntext S\ndlg 1033 click 1071 click 1\npt 0,0\nexpect 设置(S)\ntext Q\nesc\n");
  EXPECT_TRUE(HasPrinted(L"未找到场地红线实体。"));
  // Colour 2 makes it a mark of the site. Without an outline there is nothing to compare it with,
  // so the check has to leave its value alone.
  Run(L"run SYMBOL VEK_COORD value=5,6 .\nrun SETFIELD L colour=2 .\nrun TCheckCoord\ndlg 6096 click 1\ntext "
      L"ALL\nenter");
  EXPECT_THAT(Texts(), ElementsAre(L"X=6.000 Y=5.000"));
}

TEST_F(CoordinateMarks, KeepTheNorthThatTheUserSaid) {
  // The mark is moved alone, so its place and value no longer agree, and after ERASE no mark is
  // left at all; the typed 60 has to outlast both. An arrow that is drawn afterwards replaces it
  // with its 80.
  Run(L"run TCoord\ntext S\ndlg 1033 type 1067 \"60\" click 1\npt 10000,0\npt 12000,1000\nesc\n"
      L"run MOVE L . 0,0 0,5000\nrun TCoord\ntext S\ndlg 1033 expect 1067 \"60\" click 2\nesc\n"
      L"run ERASE ALL .\nrun TCoord\ntext S\ndlg 1033 expect 1067 \"60\" click 2\nesc\n"
      L"run SYMBOL VEK_NORTHTHUMB rotation=80 .\nrun TCoord\ntext S\ndlg 1033 expect 1067 \"80\" click "
      L"2\nesc\n");
}
