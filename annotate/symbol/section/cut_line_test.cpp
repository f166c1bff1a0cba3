// Break lines, cut lines and interior views.
#include <gmock/gmock.h>

#include "annotate/symbol/marks/in_sight_group.h"
#include "platform/host/drawing/tables.h"
#include "platform/host/entities/arcs.h"
#include "platform/host/entities/block_reference.h"
#include "platform/host/entities/lines.h"
#include "platform/host/finding/hit_tests.h"
#include "platform/kernel/entities/building/opening.h"
#include "platform/kernel/entities/building/wall.h"
#include "platform/kernel/entities/symbol/break_lines.h"
#include "platform/kernel/entities/symbol/in_sight.h"
#include "platform/windows/files/file_calls.h"
#include "testing/module_test.h"

using testing::ElementsAre;
using testing::SizeIs;

// Drives the drawing commands with scripted input, as a user would give it, and then reads back
// which entities are left and where they end. Cuts are given as two points of the break line and a
// third that tells the side or depth, so expected values follow from the x of those points,
// rounded to whole units. The commands keep their last choices from run to run, so TearDown has to
// put these back before the next test starts. Where one test needs several drawings, it begins
// each further one with a new document.
class CutLines : public ModuleTest {
 protected:
  // The commands go on with what was chosen last, as two break lines.
  void TearDown() override {
    g_inSight = {};
    // The transcript is cleared first so that HasPrinted sees only the TSymbCut run started here.
    // If that run reports double break lines, a second one answers Q to switch the mode back, and
    // esc leaves it without cutting.
    ClearTranscript();
    Run(L"run TSymbCut\nesc");
    if (HasPrinted(L"当前：绘双折断线")) Run(L"run TSymbCut\ntext Q\nesc");
    ModuleTest::TearDown();
  }
  static std::vector<std::pair<int, int>> Lines() {  // by their ends along x
    std::vector<std::pair<int, int>> lines;
    // The smaller x goes first, so the direction a line was drawn in does not matter. Sorting
    // afterwards makes the result independent of the order in which a cut leaves its pieces.
    for (const auto* line : EntitiesOf<AcDbLine>())
      lines.emplace_back(std::lround(std::min(line->startPoint().x, line->endPoint().x)),
                         std::lround(std::max(line->startPoint().x, line->endPoint().x)));
    std::sort(lines.begin(), lines.end());
    return lines;
  }
  // The cuts made at 5000 run from y = 0 to 1000, so they meet the line at 500 and miss the one at
  // 9000.
  static constexpr wchar_t kLines[] = L"run LINE 0,500 8000,500 .\nrun LINE 0,9000 8000,9000 .\n";
};

TEST_F(CutLines, BreakLinesHaveTheirNumberOfBreaks) {
  Run(L"run TRupture\npt 0,0\ntext N\ntext 256\ntext 3\npt 5000,0\nrun TRupture\npt 0,0\npt 0,0");
  const auto lines = EntitiesOf<TDbSymbRupture>();
  // The second TRupture gets the same point twice and must leave nothing, so one symbol is
  // expected, not two.
  ASSERT_THAT(lines, SizeIs(1));
  EXPECT_EQ(lines[0]->GetRuptureNum(), 3);
  // As far beyond the cut on a sheet.
  Run(L"run LAYOUT N A\nrun LAYOUT V 0,0 400,280 100\nrun TRupture\npt 10,20\npt 60,20");
  // The first symbol was started at 0, so its start x is the overshoot itself. On the sheet this
  // shrinks by the scale of 100: an overshoot of -300 would put the start at 10 - 3 = 7.
  EXPECT_NEAR(EntitiesOf<TDbSymbRupture>()[1]->GetStartPoint().x, 10 + lines[0]->GetStartPoint().x / 100,
              1e-9);
}

TEST_F(CutLines, CutAwayWhatLiesOutside) {
  // What the reach does not touch stays whole, and one U brings all of it back.
  Run(CString(kLines) + L"run TSymbCut\npt 5000,0\npt 5000,1000\npt 3000,500");
  // The kept area reaches from the break line at 5000 to the third point at 3000, which trims the
  // line at y = 500 to that stretch.
  EXPECT_THAT(Lines(), ElementsAre(std::pair(0, 8000), std::pair(3000, 5000)));
  ASSERT_THAT(EntitiesOf<TDbSymbCut>(), SizeIs(1));
  // Nobody plots the edges without breaks.
  std::vector<bool> plotted;
  for (const DrawnShape& shape : EntitiesOf<TDbSymbCut>()[0]->GetPicture().shapes)
    plotted.push_back(AcDbLayerTableRecord::cast(LiveObject(shape.layer))->isPlottable());
  EXPECT_THAT(plotted, ElementsAre(true, false, false, false));
  Run(L"run U");
  EXPECT_THAT(Lines(), ElementsAre(std::pair(0, 8000), std::pair(0, 8000)));
  EXPECT_THAT(EntitiesOf<TDbSymbCut>(), SizeIs(0));
  // Two break lines: what lies between them goes. Only the line, when nothing is to be cut.
  Run(L"run TSymbCut\ntext Q\npt 5000,0\npt 5000,1000\npt 3000,500\nrun TSymbCut\npt 7000,0\npt "
      L"7000,1000\nenter");
  // The strip from 3000 to 5000 falls out of the line at y = 500. The piece from 5000 to 8000 is
  // still whole although the second run drew its line at 7000, because enter instead of a third
  // point cuts nothing.
  EXPECT_THAT(Lines(), ElementsAre(std::pair(0, 3000), std::pair(0, 8000), std::pair(5000, 8000)));
  EXPECT_THAT(EntitiesOf<TDbSymbRupture>(), SizeIs(1));
}

TEST_F(CutLines, LeaveWhatLiesBesideATurnedOutline) {
  // The line at y = 1000 lies within the box round the diagonal edge, 0 to 10000 both ways, but on
  // the side away from the kept point. Choosing by boxes alone would wrongly cut it.
  Run(L"run LINE 8000,1000 9000,1000 .\nrun TSymbCut\npt 0,0\npt 10000,10000\npt 4000,7000");
  EXPECT_THAT(Lines(), SizeIs(1));
}

// A wall from 0 to 9000 with three windows, one of them at 5000, a circle there, and names on both sides.
static constexpr wchar_t kPlan[] =
    L"run WALL . . . 0,0 9000,0 .\nrun OPENING 1 2000,0 1500 1500 900 0 .\n"
    L"run OPENING 1 5000,0 1500 1500 900 0 .\nrun OPENING 1 8000,0 1500 1500 900 0 .\n"
    L"run CIRCLE 5000,2000 500\nrun TEXT 1000,1000 350 0 HALL\nrun TEXT 5100,1000 350 0 ROOM\n";

TEST_F(CutLines, WallsEndThere) {
  const auto walls = [] {
    std::vector<std::pair<int, int>> walls;
    for (const auto* const wall : EntitiesOf<TDbWall>())
      walls.emplace_back(std::lround(wall->GetWallData().StartPoint().x),
                         std::lround(wall->GetWallData().EndPoint().x));
    return walls;
  };
  // The window that the line runs through is left as lines, beside which the wall ends.
  Run(CString(kPlan) + L"run TSymbCut\npt 5000,-1000\npt 5000,3000\npt -1000,0");
  // The window at 5000 is 1500 wide and so begins at 5000 - 750 = 4250, where the wall has to
  // stop. Of the other two windows only the one at 2000 is on the kept side.
  EXPECT_THAT(walls(), ElementsAre(std::pair(0, 4250)));
  EXPECT_THAT(EntitiesOf<TDbOpening>(), SizeIs(1));
  EXPECT_THAT(EntitiesOf<AcDbCircle>(), SizeIs(0));
  // The circle is centred on the break line, so half of it stays, as an arc.
  EXPECT_THAT(EntitiesOf<AcDbArc>(), SizeIs(1));
  // Between two lines it falls apart, and each part keeps its windows.
  Run(CString(L"run NEW\n") + kPlan + L"run TSymbCut\ntext Q\npt 3500,-1000\npt 3500,3000\npt 6500,0");
  // The window at 5000 spans 4250 to 5750 and goes with the strip from 3500 to 6500; those at 2000
  // and 8000 lie clear of it.
  EXPECT_THAT(walls(), ElementsAre(std::pair(0, 3500), std::pair(6500, 9000)));
  const auto openings = EntitiesOf<TDbOpening>();
  ASSERT_THAT(openings, SizeIs(2));
  // An opening refers to its wall by id, so after the split each must name the part it stands in.
  // Comparing by index relies on walls and openings being listed in the same order.
  for (int i = 0; i < 2; i++)
    EXPECT_EQ(openings[i]->GetOpeningData().wallId, EntitiesOf<TDbWall>()[i]->objectId());
}

TEST_F(CutLines, NothingOfThePlanIsLeftBehind) {
  // Rooms from 0 to 12000, broken off at 5000; another plan begins at 20000.
  Run(L"run WALL . . . 0,0 12000,0 12000,4000 0,4000 0,0 .\nrun WALL . . . 8000,0 8000,4000 .\n"
      L"run OPENING 0 8000,2000 900 2100 0 0 .\nrun TEXT 9000,2000 350 0 ROOM\nrun TEXT 1000,2000 350 0 "
      L"HALL\n"
      L"run CIRCLE 9000,1000 300\nrun WALL . . . 20000,0 20000,4000 .\n"
      L"run TSymbCut\npt 5000,0\npt 5000,4000\npt -1000,2000");
  std::vector<int> reaches;
  for (const auto* const wall : EntitiesOf<TDbWall>())
    reaches.push_back(
        std::lround(std::max(wall->GetWallData().StartPoint().x, wall->GetWallData().EndPoint().x)));
  // The left wall ends at 0, the bottom and top walls are shortened to 5000, and the other plan
  // keeps its wall at 20000. The right wall at 12000 and the partition at 8000 are gone, though
  // the break line touches neither.
  EXPECT_THAT(reaches, testing::UnorderedElementsAre(0, 5000, 5000, 20000));
  EXPECT_THAT(EntitiesOf<TDbOpening>(), SizeIs(0));
  EXPECT_THAT(EntitiesOf<AcDbCircle>(), SizeIs(0));
  ASSERT_THAT(EntitiesOf<AcDbText>(), SizeIs(1));
  EXPECT_EQ(EntitiesOf<AcDbText>()[0]->textString(), CString(L"HALL"));
}

TEST_F(CutLines, TheDrawingBesideStays) {
  // Each has a mark at 9000, in the part that goes, and one at 24000, in the next drawing.
  const wchar_t* const kWalls =
      L"run WALL . . . 0,0 12000,0 12000,4000 0,4000 0,0 .\n"
      L"run WALL . . . 20000,0 32000,0 32000,4000 20000,4000 20000,0 .\n";
  const wchar_t* const kElevations = L"run RECTANG 0,0 12000,4000\nrun RECTANG 20000,0 32000,4000\n";
  // Crosses the break line and runs on under the next drawing. Counted from the line at 5000, it
  // ends at 35000 and the first rectangle at 7000; if the farther end set the reach, the circle at
  // 24000 would go too.
  const wchar_t* const kGround = L"run LINE -2000,-600 40000,-600 .\n";
  const wchar_t* const kWindow = L"run RECTANG 4500,900 6000,2400\n";  // at the line, which tells nothing
  const wchar_t* const kLevels = L"run LINE -2000,0 40000,0 .\nrun LINE -2000,3300 40000,3300 .\n";
  // ALL takes in what was drawn up to then, so in the plan below the rectangle alone becomes one
  // block reference, while the window and ground line stay separate.
  const wchar_t* const kBlock = L"run BLOCK P 0,0 ALL .\nrun INSERT P 0,0 1 0\n";
  for (const CString& plans :
       {CString(kWalls) + kGround, CString(kElevations), CString(kElevations) + kGround,
        CString(kElevations) + kGround + kLevels, CString(kElevations) + kWindow + kGround + kLevels,
        // Notes hang over the line, and a frame goes round it.
        CString(kElevations) + kGround +
            L"run RECTANG -800,-3000 42000,9000\nrun TRupture 4800,2000 5200,2000\n",
        CString(kElevations) + L"run TDimMP 4500,0 5500,0 5000,-800 .\n",
        CString(L"run RECTANG 0,0 12000,4000\n") + kBlock + kWindow + kGround,
        CString(kWalls) + kGround + L"run LINE -2000,1000 40000,1500 .\nrun LINE -2000,2000 40000,2500 .\n",
        CString(kWalls) + L"run TDimMP 0,0 12000,0 6000,-1000 20000,0 32000,0 .\n",
        CString(L"run WALL . . . 0,0 12000,0 .\nrun WALL . . . 20000,0 20000,4000 32000,4000 .\n"
                L"run WALL . . . 0,4000 20000,4000 .\n")}) {
    // Each plan needs an empty drawing, or the circles of the one before would be counted as well.
    acDocManager->New();
    Run(plans +
        L"run CIRCLE 9000,1000 300\nrun CIRCLE 24000,1000 300\nrun ZOOM A\n"
        L"run TSymbCut 5000,-1500 5000,5500 -1000,2000");
    const auto circles = EntitiesOf<AcDbCircle>();
    ASSERT_THAT(circles, SizeIs(1)) << plans;
    EXPECT_EQ(circles[0]->center().x, 24000) << plans;
  }
}

TEST_F(CutLines, BlocksKeepTheirLook) {
  Run(CString(kPlan) +
      L"run TEXT 0,600 350 0 NO\nrun TTextAtrExc\ndlg 1187 click 1412\npick 100,700\n"
      L"enter\nesc\nrun BLOCK P 0,0 ALL .\nrun LAYER M PLAN .\nrun INSERT P 0,0 1 0 C1815 .\n"
      L"run TSymbCut\npt 5000,-1000\npt 5000,3000\npt -1000,0");
  std::vector<CString> texts;
  for (const auto* const text : EntitiesOf<AcDbText>()) texts.push_back(text->textString());
  EXPECT_THAT(texts, testing::IsSupersetOf({L"HALL", L"C1815", L"C1515"}));
  EXPECT_THAT(EntitiesOf<TDbWall>(), SizeIs(0));  // they would join others, and close where windows were
  // The circle was drawn before the layer PLAN was made, so its arc can have this layer only from
  // the block reference that was inserted on it.
  EXPECT_EQ(CString(EntitiesOf<AcDbArc>().at(0)->layer()), L"PLAN");
}

TEST_F(CutLines, AttachedPlansStayAttached) {
  const CString plan = TempFolder() + L"p.dxf";
  Run(CString(kPlan) + L"run SAVEAS \"" + plan + L"\"\nrun NEW\nrun ATTACH \"" + plan +
      L"\" . 0,0 . .\nrun TSymbCut\npt 5000,-1000\npt 5000,3000\npt -1000,0\n"
      L"run TSymbCut\ntext Q\npt 1500,-1000\npt 1500,3000\npt 3500,0");
  const auto references = EntitiesOf<AcDbBlockReference>();
  // Cutting must not break up the attachment: after both cuts there is still one reference, and
  // just its picture is clipped.
  ASSERT_THAT(references, SizeIs(1));
  const Picture& picture = references[0]->GetPicture();
  EXPECT_NEAR(picture.Extents().maxPoint().x, 5000, 700);  // the first cut holds, round a window's number
  // The second cut takes the strip from 1500 to 3500, which hides 2500. The points at 500 and 4500
  // lie on either side of it and before the first cut at 5000, so they still show.
  for (const double x : {500, 2500, 4500}) {
    const bool isShown = HitAt(picture, {x, 120}, 50).has_value();
    EXPECT_EQ(isShown, x != 2500) << x;
  }
}

TEST_F(CutLines, NumbersOfAttachedPlansStayWhole) {
  const CString plan = TempFolder() + L"p.dxf";
  Run(L"run LINE 0,0 9000,0 .\nrun TEXT 4500,500 300 0 123456\nrun TEXT 4500,500 300 0 123456\n"
      L"run TEXT 7000,500 300 0 789\nrun SAVEAS \"" +
      plan + L"\"\nrun NEW\nrun ATTACH \"" + plan +
      L"\" . 0,0 . .\nrun TSymbCut\npt 5000,-1000\npt 5000,3000\npt -1000,0");
  const auto texts = [] {
    std::vector<CString> texts;
    for (const DrawnShape& shape : EntitiesOf<AcDbBlockReference>().at(0)->GetPicture().shapes)
      if (const auto* const text = std::get_if<DrawnText>(&shape.shape)) texts.push_back(text->text);
    return texts;
  };
  // Both texts start at 4500, on the kept side, and must come through unshortened, though they are
  // equal and lie on the same spot. The one at 7000 is beyond the line and goes.
  EXPECT_THAT(texts(), ElementsAre(L"123456", L"123456"));
  EXPECT_FALSE(HitAt(EntitiesOf<AcDbBlockReference>()[0]->GetPicture(), {6000, 0}, 50));
  // A strip that goes leaves them, too.
  Run(L"run TSymbCut\ntext Q\npt 3500,-1000\npt 3500,3000\npt 4800,0");
  EXPECT_THAT(texts(), ElementsAre(L"123456", L"123456"));
  EXPECT_FALSE(HitAt(EntitiesOf<AcDbBlockReference>()[0]->GetPicture(), {3700, 0}, 50));
}

TEST_F(CutLines, PolylinesBecomeCutLines) {
  Run(L"run PLINE 0,0 4000,0 4000,3000 0,3000 C\nrun TSymbCut\ntext S\npick 2000,0\ndlg 1058 click 1089\npt "
      L"2000,3000\ntext 2\nesc\ndlg 1058 click 1\nedit L\ndlg 1058 click 1115 click 1");
  const auto cuts = EntitiesOf<TDbSymbCut>();
  ASSERT_THAT(cuts, SizeIs(1));
  // Edges count from 0 at the first vertex, so the pick at 2000,3000 meets edge 2, from 4000,3000
  // to 0,3000. The answer 2 is its number of breaks, and must survive the later edit that hides
  // the lines.
  EXPECT_EQ(cuts[0]->GetEdgeType(2), 2);
  EXPECT_TRUE(cuts[0]->IsHideLine());
}

TEST_F(CutLines, InteriorViewsLookToTheirSides) {
  Run(L"run TInsight\npt 0,0\ndlg 1196 type 1418 \"a\" choose 1418 \"a\" choose 1418 \"A\"\ndlg 1196 click "
      L"1425 type 1420 \"12\" type 1414 \"\"\npt 9000,0\nesc");
  const auto views = EntitiesOf<TDbInSight>();
  ASSERT_THAT(views, SizeIs(4));
  EXPECT_EQ(views[0]->GetNumberText() + views[0]->GetNumberRightText(), L"AB");
  // The 12 is typed after the first point has been given, so the check starts with the second
  // view.
  for (int i = 1; i < 4; i++) EXPECT_EQ(views[i]->GetMapNoText(), L"12");
}

TEST_F(CutLines, ASingleInteriorViewLooksWhereTheUserPoints) {
  Run(L"run TInsight\ndlg 1196 choose 1425 off choose 1416 off type 1418 \"1\" type 1414 \"\" type 1413 \"\" "
      L"type 1426 \"\"\npt 0,0\npt 0,-3000\nesc");
  const auto looksDown = [] {
    const AcDbExtents extents = EntitiesOf<TDbInSight>().at(0)->GetPicture().Extents();
    // The symbol stands at y = 0, so it looks down if it reaches more than 50 farther below that
    // than above: from -700 to 400 it does, as 700 > 450.
    return -extents.minPoint().y > extents.maxPoint().y + 50;
  };
  EXPECT_TRUE(looksDown());
  // Turning the drawing number on and off again through the edit dialog must not lose the
  // direction that was pointed out at placing.
  for (const wchar_t* const withDrawing : {L"on", L"off"}) {
    Run(CString(L"edit L\ndlg 1196 choose 1425 ") + withDrawing + L" click 1427");
    EXPECT_TRUE(looksDown()) << withDrawing;
  }
}
