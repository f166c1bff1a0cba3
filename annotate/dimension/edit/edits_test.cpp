// Dimensions merged, divided, broken and trimmed, and their texts. A chain of 1200, 2400 and 1200 from the
// origin.
#include <gmock/gmock.h>

#include "annotate/frame/angle_ranges.h"
#include "annotate/frame/coordinates.h"
#include "platform/host/drawing/tables.h"
#include "platform/host/entities/dimensions.h"
#include "platform/host/entities/lines.h"
#include "platform/host/entities/texts.h"
#include "platform/kernel/entities/axis/axis_label_set.h"
#include "platform/kernel/entities/building/opening.h"
#include "platform/kernel/entities/dimension/dimension.h"
#include "platform/kernel/entities/symbol/coordinate.h"
#include "platform/kernel/services/adding.h"
#include "platform/kernel/services/styles.h"
#include "testing/dimension_lengths.h"
#include "testing/module_test.h"

using testing::ElementsAre;
using testing::SizeIs;

// Runs scripts of commands and then reads the entities that they leave in the drawing. The chain
// is drawn before each test, so it is the first dimension until a script erases it or starts a new
// drawing. The helpers look the dimensions up at each call, because an edit may add, remove or
// replace them. Tests that need another starting point begin their script with NEW.
class DimensionEdits : public ModuleTest {
 protected:
  void SetUp() override {
    ModuleTest::SetUp();
    // The first two points are measured, the third puts the line at y 800, and the later ones
    // continue the row: 3600 - 1200 = 2400 and 4800 - 3600 = 1200.
    Run(L"run TDimMP 0,0 1200,0 600,800 3600,0 4800,0 .");
  }
  static std::vector<const TDbDimension2*> Dims() { return EntitiesOf<TDbDimension2>(); }
  // With at(), a missing dimension ends the test with an exception instead of a read past the end.
  static std::vector<double> Lengths(size_t index = 0) { return LengthsOf(*Dims().at(index)); }
  // The start lies on the dimension line, not at the measured point, so its y tells where the line
  // stands.
  static AcGePoint3d Start(const TDbDimension2& dimension) {
    AcGePoint3d start;
    dimension.getStartPoint(start);
    return start;
  }
};

TEST_F(DimensionEdits, AnOverallDimensionStandsOutsideWhatIsFramed) {
  // The frame reaches from y 500 to 1200 and so takes in the line at 800. At 1:100 the spacing of
  // 8 mm is 800, which puts the new line at 1600.
  Run(L"run UCS Z 0\nrun TMergeMoveDim\npt -500,500\npt 5300,1200\nenter");
  ASSERT_THAT(Dims(), SizeIs(2));
  EXPECT_THAT(Lengths(1), ElementsAre(4800));
  EXPECT_NEAR(Start(*Dims()[1]).y, 1600, 1);  // one spacing of 8 mm
  // With one of the host below, drawn the other way: outwards is the side of the last one.
  VekExport::AddToCurrentSpace(new AcDbRotatedDimension(0, {6000, 100, 0}, {4800, 0, 0}, {0, 800, 0}));
  // This frame ends at y 1000, below the overall dimension at 1600. The chain from 0 to 4800 and
  // the host's from 4800 to 6000 together span 6000.
  Run(L"run TMergeMoveDim\npt -500,500\npt 6500,1000\nenter");
  EXPECT_THAT(Lengths(2), ElementsAre(6000));
  // The added row is vertical. The four counted are the chain, two overall dimensions and this
  // row; a fifth would mean that the refused command drew something.
  Run(L"run TDimMP 0,5000 0,7000 -800,6000 .\nrun TMergeMoveDim\npt -5000,-500\npt 5300,9000\nenter");
  EXPECT_TRUE(HasPrinted(L"已选择的尺寸标注方向不一致，请重新选择！"));
  EXPECT_THAT(Dims(), SizeIs(4));
  // A row that begins on its own line has a side too.
  Run(L"run ERASE ALL .");
  auto* const row = new TDbDimension2;
  // The distance is a zero with a minus sign, so its size alone cannot tell on which side of the
  // row the measured points lie.
  row->SetDist2DimLine(-0.0, kDrawn);
  row->AppendSegment(3000);
  VekExport::AddToCurrentSpace(row);
  Run(L"run TMergeMoveDim\npt -500,-500\npt 3500,500\nenter");
  // From the row's line at y 0, one spacing of 800 downwards.
  EXPECT_NEAR(Start(*Dims()[1]).y, -800, 1);
}

TEST_F(DimensionEdits, NumbersLeaveTheirPlacesOnlyForWhatIsInTheWay) {
  // The heights of the three numbers; in their usual place they stand at 1075, which is 275 above
  // the line at 800.
  const auto heights = [] {
    std::vector<double> heights;
    for (int i = 0; i < 3; i++) heights.push_back(Dims()[0]->GetTextPos(i).y);
    return heights;
  };
  // Neither a review's cloud nor lines that nobody plots are.
  Run(L"run TRevCloud\npt 1000,400\npt 3800,1300\npt 3000,3000\nesc\n"
      L"run LINE 0,0 4800,0 .\nrun TSymbCut -500,-3000 -500,3000 1800,0\nrun TDimAdjust ALL .");
  EXPECT_THAT(heights(), ElementsAre(1075, 1075, 1075));
  // A text in a block is, unless it is clipped away.
  Run(L"run TEXT 1800,2000 500 0 客厅客厅\nrun BLOCK ROOM 0,0 L .\nrun INSERT ROOM 900,0 0.5 0 .\n"
      L"run TDimAdjust ALL .");
  // Inserted at 900,0 with half the size, the text begins at 900 + 1800 / 2 = 1800 and y 2000 / 2
  // = 1000. There it runs into the middle number around x 2400, and that one alone gives way.
  EXPECT_THAT(heights(), ElementsAre(1075, testing::Ne(1075), 1075));
  // The clip keeps a corner of 100 by 100 that does not contain the text, so the middle number
  // returns to 1075.
  Run(L"run CLIP 2000,1125 0,0 100,100 .\nrun TDimAdjust ALL .");
  EXPECT_THAT(heights(), ElementsAre(1075, 1075, 1075));
  Run(L"run TDivideDim\npt 600,800\ntext 5\nenter");
  EXPECT_EQ(Dims()[0]->GetText(0), L"240X5=1200");
  // 1200 in five parts is labelled 240X5=1200. This longer text no longer fits in its usual place,
  // while its neighbours keep theirs.
  EXPECT_THAT(heights(), ElementsAre(testing::Ne(1075), 1075, 1075));
}

TEST_F(DimensionEdits, TheHandDragsWhatIsMeasuredAndWhereNumbersStand) {
  // Read anew at each use, as the number moves between the checks.
  const auto number = [] { return AcGePoint3d(Dims()[0]->GetTextPos(0)); };
  // The number is dropped exactly on the end of a selected line and then dragged on. From then on
  // both share a grip position, but the line must not follow.
  Run(L"set OSMODE 0\nrun DEzDimText\npt 600,1000\ntext 1210\nenter\n"
      L"run LINE 600,3000 900,4000 .\nwindow -500,-500 5500,5000\n"
      L"run GRIP 600,1075 600,3000\nrun GRIP 600,3000 600,2000");  // off the end of the line again
  EXPECT_EQ(number(), AcGePoint3d(600, 2000));
  EXPECT_EQ(EntitiesOf<AcDbLine>().at(0)->startPoint(), AcGePoint3d(600, 3000));
  Run(L"run GRIP 1200,0 1800,10");
  EXPECT_THAT(Lengths(), ElementsAre(1800, 1800, 1200));
  // The interval had the text 1210 of its own; once its point is dragged it shows the measured
  // value again.
  EXPECT_EQ(Dims()[0]->GetText(0), L"1800");
  // Out to -200 and back, so the lengths checked below are again those before this step.
  Run(L"run GRIP 0,0 -200,0\nrun GRIP -200,0 0,0");
  const wchar_t* const others[] = {L"1800,10 4000,10\nrefused 不能移到那里",  // beyond its neighbour
                                   L"0,800 0,0",                              // the dimension line
                                   L"4800,0 5400,300"};                       // which ends there
  // The first drag is refused and the other two move the line across, so the lengths stay as they
  // are after each of them.
  for (const CString drag : others) {
    Run(L"run GRIP " + drag);
    EXPECT_THAT(Lengths(), ElementsAre(1800, 1800, 1200)) << drag;
  }
  EXPECT_EQ(Dims()[0]->GetGripPoint(3), TADSGePoint3d(1800, 10));
  // The line was pulled from y 800 to 0 by its start and then to 300 by its end; the 600 along the
  // row in that last drag had no effect.
  EXPECT_EQ(Start(*Dims()[0]), AcGePoint3d(0, 300));
  Run(L"esc\nrun TResetDimP ALL .");
  // The middle of an interval of 1800, and 275 above the line, now at 300.
  EXPECT_EQ(number(), AcGePoint3d(900, 575));

  // The line of one row ends where another one is measured.
  Run(L"run NEW\nrun TDimMP 0,0 3000,0 1000,1000 9000,0 .\nrun TDimMP 0,1000 9000,1000 1000,1800 .\n"
      L"window -500,-500 10000,3000\nrun GRIP 9000,1000 12000,1300");
  EXPECT_EQ(Dims()[0]->GetGripPoint(1), TADSGePoint3d(9000, 1300));
  EXPECT_EQ(Dims()[1]->GetText(0), L"9000");

  Run(L"run NEW\nrun LAYER M DOTE .\nrun LINE 0,0 0,6000 .\nrun LINE 3600,0 3600,6000 .\n"
      L"run LINE -900,900 4500,900 .\nrun TAxisDim\npt 0,3000\ndlg 1017 click 1");
  const auto& axes = *EntitiesOf<TDbAxisLabelSet>().at(0);
  // One circle to drag, and one at the opposite end of the other axis that must stay.
  const auto circle = axes.GetLabelCenter(0, 0), other = axes.GetLabelCenter(1, 1);
  Run(Formatted(L"pick *%.3f,%.3f\nrun GRIP %.3f,%.3f 500,-9000\nesc", circle.x, circle.y, circle.x,
                circle.y));
  // The neighbour on the same side moves to y -9000 with the dragged circle, but keeps its own x
  // of 3600. The 500 sideways has no effect on it.
  EXPECT_EQ(AcGePoint3d(axes.GetLabelCenter(1, 0)), AcGePoint3d(3600, -9000));
  EXPECT_EQ(AcGePoint3d(axes.GetLabelCenter(1, 1)), AcGePoint3d(other));

  // The text of the coordinate is dragged from the right of its point to the left.
  Run(L"run TCoord\npt 0,20000\npt 2000,22000\nesc\npick L\nrun GRIP 2000,22000 -2000,22000");
  TADSGePoint3d low, high;
  EntitiesOf<TDbSymbCoord>().at(0)->GetExtents2d(low, high);
  EXPECT_LT(low.x, -3000);  // the texts lead away from the point
}

TEST_F(DimensionEdits, RowsWhoseLineEndsInAnAxisGoWithIt) {
  const struct {
    // Completes the GRIP command: a target on the same line, or a click on a line of its own.
    const wchar_t* to;
    // The last interval of both rows after the drag, and the y of the first row's line.
    double length, lineAt;
    // An extra command that runs before the drag; the last case locks the axis's layer with it.
    const wchar_t* lock = L"";
    const wchar_t* measuredAt = L"0";  // by the row whose line ends in the axis
  } cases[] = {
      {L"5400,40", 1800, 0},
      {L"4800,-500", 1200, -500},
      {L"\nclick 4830,-500", 1200, -500},
      {L"\nclick 4830,-500", 1200, -500, L"", L"300"},
      {L"5400,0", 1200, 0, L"run LAYER LO DOTE .\n"},
  };
  // Dragged to 5400, the last interval grows to 5400 - 3600 = 1800 in both rows, and the 40 across
  // is dropped. The click at 4830,-500 is 30 beside straight down, which is dropped likewise: the
  // length stays 1200 and the line goes to -500.
  for (const auto& [to, length, lineAt, lock, measuredAt] : cases) {
    Run(CString(L"run NEW\nset OSMODE 0\nrun LAYER M DOTE .\nrun LINE 4800,0 4800,6000 .\nrun LAYER S 0 .\n"
                L"run TDimMP 0,0 3600,0 1000,0 4800,") +
        measuredAt + L" .\nrun TDimMP 0,0 3600,0 1000,-800 4800,0 .\n" + lock +
        L"run ZOOM A\nwindow 9000,9000 -3000,-3000\nrun GRIP 4800,0 " + to + L"\nesc");
    // Both rows have to agree, the one whose line ends in the axis and the one that merely
    // measures it.
    for (const size_t row : {0, 1}) EXPECT_THAT(Lengths(row), ElementsAre(3600, length)) << CString(to);
    EXPECT_EQ(Start(*Dims()[0]).y, lineAt) << CString(to);
  }
}

// A point between two intervals gives to one what it takes from the other: from 1200 to 900 makes
// 900 and 2700, and their sum remains 3600. Dragging the first point to -300 lengthens the first
// interval alone, to 1500.
TEST_F(DimensionEdits, MeasuredPointsGoWhereTheyArePut) {
  const struct {
    // Steps in UCS coordinates, so the same text serves the turned plan.
    const wchar_t* drag;
    std::vector<double> lengths;
    AcGePoint3d starts[2];  // UCS, of the first two extension lines
  } cases[] = {
      {L"run GRIP 1200,0 900,-150", {900, 2700, 1200}, {{0, 0}, {900, -150}}},
      {L"click 1200,0\nclick 910,-140", {900, 2700, 1200}, {{0, 0}, {900, -150}}},  // snapped
      // Freely only along the row or only across it, as far as is typed.
      {L"click 1200,0\nclick 1500,200", {1500, 2100, 1200}, {{0, 0}, {1500, 0}}},
      {L"click 1200,0\nclick 1400,-300", {1200, 2400, 1200}, {{0, 0}, {1200, -300}}},
      {L"click 1200,0\nmove 910,-140\ntext 400", {800, 2800, 1200}, {{0, 0}, {800, 0}}},
      {L"run GRIP 0,0 0,-150", {1200, 2400, 1200}, {{0, -150}, {1200, -150}}},  // the common start
      {L"run GRIP 0,0 -300,-150\nrun GRIP -300,-150 -300,-400",
       {1500, 2400, 1200},
       {{-300, -400}, {1200, 0}}},
  };
  // With the UCS turned by 30° the expected values stay the same, which shows that along and
  // across are taken from the row and not from the world's axes.
  for (const wchar_t* const turn : {L"0", L"30"}) {
    for (const auto& [drag, lengths, starts] : cases) {
      // The extra line offers its end at 900,-150 as a snap, which catches the click at 910,-140.
      // Snapping is switched on after the drawing is done.
      Run(CString(L"run NEW\nrun UCS Z ") + turn + L"\nrun LINE 900,-150 900,-600 .\n" +
          L"run TDimMP 0,0 1200,0 600,800 3600,0 4800,0 .\nrun ZOOM A\nset OSMODE 1\npick L\n" + drag +
          L"\nesc");
      // Turning leaves tiny rounding errors, so the lengths are compared within a tolerance.
      EXPECT_THAT(Lengths(), testing::Pointwise(testing::DoubleNear(1e-6), lengths)) << turn << ToUtf8(drag);
      // The grips from 2 onwards are the measured points.
      for (const int i : {0, 1})
        EXPECT_LT(WcsToUcs(Dims()[0]->GetGripPoint(2 + i)).Distance2d(starts[i]), 1e-6)
            << turn << ToUtf8(drag);
    }
  }
  // Of two rows that share a point both follow or none.
  Run(L"run NEW\nrun TDimMP 0,0 3600,0 1000,800 6300,0 10800,0 .\nrun TDimMP 0,0 6300,0 1000,1600 .\n"
      L"run ZOOM A\nwindow -500,-500 12000,3000\nrun GRIP 6300,0 3000,0\nrefused 不能移到那里");
  // The second row alone could have shrunk to 3000, but in the first one that lies before the
  // neighbour at 3600. So neither row changes.
  EXPECT_THAT(Lengths(0), ElementsAre(3600, 2700, 4500));
  EXPECT_THAT(Lengths(1), ElementsAre(6300));
  // 6000 is allowed in both: 6000 - 3600 = 2400, 10800 - 6000 = 4800, and 6000 for the long row.
  Run(L"run GRIP 6300,0 6000,0");
  EXPECT_THAT(Lengths(0), ElementsAre(3600, 2400, 4800));
  EXPECT_THAT(Lengths(1), ElementsAre(6000));
  // So it is with a jamb and the row beside it. Windows stay in their walls, and rows with them.
  Run(L"run NEW\nset OSMODE 0\nrun WALL . . . 0,0 9000,0 .\nrun OPENING 1 3000,0 1500 1500 900 0 .\n"
      L"run TDimMP 0,0 2250,0 1000,900 3000,0 9000,0 .\nrun ZOOM A\nwindow 3900,1500 2000,-300\n"
      L"click 3000,0\nclick 3300,60\nrun GRIP 3300,0 3000,120\nclick 2250,0\nclick 1950,400");
  // The window is moved to 3300 and back, and then its left jamb goes from 2250 to 1950. That
  // leaves 3000 - 1950 = 1050 for the middle interval.
  EXPECT_THAT(Lengths(), ElementsAre(1950, 1050, 6000));
  // The 60 and 120 across the wall in the drags leave no trace in the measured point.
  EXPECT_EQ(Dims()[0]->GetGripPoint(4), TADSGePoint3d(3000, 0));
  // The jamb moved out by 300 while the other stayed at 3750: 1500 + 300 = 1800.
  EXPECT_EQ(EntitiesOf<TDbOpening>().at(0)->GetOpeningData().width, 1800);
  // Would pass the row's next point at 3000.
  Run(L"run GRIP 1950,0 3010,0\nrefused 不能移到那里");
  // Both kinds of window have a jamb at 4980, where the row also measures.
  for (const wchar_t* const window :
       {L"CORNERWINDOW 6000,0 900 1200 1500", L"BANDWINDOW 4980,0 6000,1200 ."}) {
    Run(CString(L"run NEW\nrun WALL . . . 0,0 6000,0 6000,4000 .\nrun ") + window + L" .\n" +
        L"run TDimMP 0,0 4980,0 1000,-1200 6000,0 .\nrun ZOOM A\nwindow -3000,-3000 9000,6000\n"
        L"run GRIP 4980,0 4600,60");
    // The jamb follows the drag along the wall to 4600; the 60 across is dropped.
    EXPECT_EQ(Dims()[0]->GetGripPoint(3), TADSGePoint3d(4600, 0)) << CString(window);
  }
  // Where a wall ends with its window the row follows the wall, which goes where it is put.
  Run(L"run NEW\nrun WALL . . . 0,0 6000,0 .\nrun OPENING 1 5250,0 1500 1500 900 0 .\n"
      L"run TDimMP 0,0 6000,0 1000,-1200 .\nrun ZOOM A\nwindow -500,-2000 7000,1000\nrun GRIP 6000,0 "
      L"6600,300");
  // The window reaches from 4500 to 6000, so its jamb and the wall's end coincide. The row
  // measures 6600 along its own direction, whatever the 300 across does to the wall.
  EXPECT_THAT(Lengths(), ElementsAre(6600));
}

// The window of 1500 around 3000 has its jambs at 2250 and 3750, so the row reads 2250, 1500 and
// 5250. A typed distance counts from the grip, and the pointer gives the direction.
TEST_F(DimensionEdits, WindowsGoAsFarAsIsTypedAndTakeTheirRowsAlong) {
  const struct {
    const wchar_t* drag;
    // Moving the right jamb by 300 to 4050 gives 1800 and 4950, with the middle at 3150. Moving
    // the whole window by 1800 to the left puts its jambs at 450 and 1950.
    std::vector<double> lengths;
    AcGePoint3d middle;  // of the window, UCS
  } cases[] = {
      {L"click 3750,0\nmove 3800,20\ntext 300", {2250, 1800, 4950}, {3150, 0}},    // beside a snap
      {L"click 2250,0\nmove 2200,-900\ntext 300", {1950, 1800, 5250}, {2850, 0}},  // a jamb only slides
      {L"click 3000,0\nmove 2600,60\ntext 1800", {450, 1500, 7050}, {1200, 0}},    // by more than its width
      {L"click 3000,0\nmove 3400,900\ntext 3000", {2250, 1500, 5250}, {3000, 3000}},  // into the other wall
      {L"run GRIP 3000,0 3060,60", {2310, 1500, 5190}, {3060, 0}},
      {L"run GRIP 3000,0 8300,0\nrefused 不能移到那里", {2250, 1500, 5250}, {3000, 0}},
      {L"run GRIP 3000,0 9900,2940", {2250, 1500, 5250}, {9900, 3000}},
  };
  // Turned as well as straight, so that no direction is taken from the world's axes by mistake.
  for (const wchar_t* const turn : {L"0", L"30"})
    for (const auto& [drag, lengths, middle] : cases) {
      // Snapping is off while the plan is drawn and on for the drag, where the snaps must not
      // override what is typed.
      Run(CString(L"run NEW\nset OSMODE 0\nrun UCS Z ") + turn +
          L"\nrun WALL . . . 0,0 9000,0 .\nrun WALL . . . 0,3000 12000,3000 .\n"
          L"run OPENING 1 3000,0 1500 1500 900 0 .\nrun TDimMP 0,0 2250,0 1000,900 3750,0 9000,0 .\n"
          L"run ZOOM A\nwindow 4000,-300 2000,1200\nset OSMODE 1\n" +
          drag + L"\nesc");
      // When the window goes into the other wall the row keeps its 2250, 1500 and 5250. At 8300
      // the window would end at 8300 + 750 = 9050, beyond the wall's 9000, and is refused.
      EXPECT_THAT(Lengths(), testing::Pointwise(testing::DoubleNear(1e-6), lengths)) << turn << ToUtf8(drag);
      const TADSGePoint3d stands = EntitiesOf<TDbOpening>().at(0)->GetOpeningData().insertion;
      // The insertion is stored in world coordinates, while the expected middle is in the UCS.
      EXPECT_LT(WcsToUcs(stands).Distance2d(middle), 1e-6) << turn << ToUtf8(drag);
    }
  // What is locked stays, and who drags it is told.
  Run(L"run NEW\nset OSMODE 0\nrun LAYER M A .\nrun LINE 0,0 900,0 .\nrun LAYER M B .\n"
      L"run LINE 900,0 900,900 .\nrun LAYER LO A .\nwindow -100,-100 1000,1000\nrun GRIP 900,0 1200,0");
  // Two lines share the point 900,0. The one on the locked layer stays and the other follows, so a
  // single locked entity does not hold up the whole drag.
  EXPECT_EQ(EntitiesOf<AcDbLine>().at(0)->endPoint(), AcGePoint3d(900, 0));
  EXPECT_EQ(EntitiesOf<AcDbLine>().at(1)->startPoint(), AcGePoint3d(1200, 0));
  EXPECT_TRUE(HasPrinted(L"该对象所在的图层已锁定"));
}

// The wall rises 3 on 4, and the window stands 3000 along it with jambs at 2250 and 3750. At the
// end a jog of 150 leads to a parallel piece.
TEST_F(DimensionEdits, WindowsSlideWhileThePointerIsBesideTheirWall) {
  const struct {
    const wchar_t *ortho, *drag;
    AcGePoint3d middle;  // of the window
    // Half a window less than the distance of its middle: 3600,2700 is 4500 along the wall, and
    // 4500 - 750 = 3750.
    double before;       // what the row shows there
  } cases[] = {
      {L"0", L"click 3480,2860", {3600, 2700}, 3750},
      {L"1", L"click 3480,2860", {3600, 2700}, 3750},
      {L"0", L"move 2568,1676\ntext 600", {2880, 2160}, 2850},  // the pointer is further across
      {L"0", L"click 3300,3100", {3300, 3100}, 2250},
      {L"0", L"click 11110,8520", {11110, 8520}, 2250},  // past the jog
  };
  // The click at 3480,2860 is 200 beside the wall and still slides the window to 4500 along it. In
  // the third case the pointer is 60 along and 200 across, yet the typed 600 counts along the
  // wall: 3000 + 600 - 750 = 2850. At 3300,3100 it is 500 away, so the window leaves the wall and
  // the row keeps 2250.
  for (const auto& [ortho, drag, middle, before] : cases) {
    Run(CString(L"run NEW\nset OSMODE 0\nrun WALL . . . 0,0 9600,7200 9510,7320 12710,9720 .\n"
                L"run OPENING 1 2400,1800 1500 1500 900 0 .\n"
                L"run TDimMP 0,0 1800,1350 260,1320 3000,2250 9600,7200 .\n"
                L"run ZOOM -9000,-3000 21000,15000\nwindow 20000,14000 -8000,-2000\nset ORTHOMODE ") +
        ortho + L"\nclick 2400,1800\n" + drag + L"\nesc");
    // The last case ends on the parallel piece behind the jog. That is only 150 across from the
    // first piece, but the window must not be drawn back to it.
    EXPECT_LT(EntitiesOf<TDbOpening>().at(0)->GetOpeningData().insertion.Distance2d(middle), 1e-6)
        << ortho << ToUtf8(drag);
    EXPECT_NEAR(Lengths().at(0), before, 1e-6) << ortho << ToUtf8(drag);
  }
}

TEST_F(DimensionEdits, ACrowdOfIntervalsIsMadeAtOnce) {
  Run(L"run TAverageDim\npick 200,800\ntext 1500\nesc");  // no number has room: none looks for another place
  // One of three intervals becomes 1500: 1500 + 2 = 1502.
  EXPECT_EQ(Dims()[0]->GetSegmentNum(), 1502);
  // A number in the crowd stands as high as that of the last interval, which has plenty of room.
  EXPECT_NEAR(Dims()[0]->GetTextPos(750).y, Dims()[0]->GetTextPos(1501).y, 1e-6);
}

TEST_F(DimensionEdits, NoIntervalReads0) {
  // Each way of making a row gets two points at most 0.4 apart, which would leave an interval that
  // reads 0: drawing, adding a point, merging, measuring lines, and measuring a wall with its
  // axes.
  const wchar_t* const cases[] = {
      L"run TDimMP 0,0 1500,0 100,800 1500.3,0 3000,0 3000.4,0 .",
      L"run TDimMP 0,0 1500,0 100,800 3000,0 .\nrun TBreakDim\npt 300,800\npt 1500.3,0\nenter",
      L"run TDimMP 0,0 1500,0 100,800 .\nrun TDimMP 1500.3,0 3000,0 1600,800 .\nrun TMergeDim\n"
      L"pick 300,800\npick 2000,800\nenter",
      L"run LINE 0,0 0,3000 .\nrun LINE 1500,0 1500,1400 .\nrun LINE 1500.3,1600 1500.3,3000 .\n"
      L"run LINE 3000,0 3000,3000 .\nrun TQuickDim\ntext ALL\nenter\ntext C\npt 1500,4500",
      L"run WALL . . . 0,0 3000,0 .\nrun LAYER M DOTE .\nrun LINE 1500,-900 1500,900 .\n"
      L"run LINE 1500.2,-900 1500.2,900 .\nrun TDim3New 700,-3000 700,300 ."};
  for (const CString steps : cases) {
    Run(L"run NEW\n" + steps);
    ASSERT_THAT(Dims(), SizeIs(1)) << steps;
    // The two close points have become one, so two intervals of about 1500 remain.
    EXPECT_EQ(Dims()[0]->GetSegmentNum(), 2) << steps;
    // Which of the two points is kept is left open, hence the tolerance of half a unit.
    EXPECT_NEAR(Dims()[0]->GetTotalSegValue(), 3000, 0.5) << steps;
  }
}

TEST_F(DimensionEdits, AChordOverMoreThanHalfACircleIsHitWhereItIsDrawn) {
  // The arc of radius 6000 runs over the top from -30° to 210°, so 240°. Its dimension line has
  // radius 7500, and the chord between its ends lies at y = -7500 / 2 = -3750, from x -6495 to
  // 6495. The pick at -4286,-3750 is on that chord, well away from the arc.
  Run(L"run NEW\nrun ARC 5196.1524227,-3000 0,6000 -5196.1524227,-3000\nrun TDimArc\n"
      L"pick 2440.4198585,5481.2727459\npt 0,7500\npt 0,7500\nenter\nrun TDimTog ALL .\n"
      L"run TDimDel\npt -4286,-3750\nenter");
  EXPECT_THAT(Dims(), SizeIs(0));
}

TEST_F(DimensionEdits, TextsOfATurnedPlanReadUprightAgain) {
  Run(L"run WALL . . . 0,0 4800,0 .\nrun OPENING 1 2400,0 1500 1500 900 0 .\nrun ROTATE ALL . 0,0 180\n"
      L"run TResetDimP ALL .");
  // The remainder makes a full turn count as none, so 0° and 360° both pass, while a text left on
  // its head at 180° fails.
  EXPECT_NEAR(std::remainder(Dims()[0]->GetSubTextRotation(0), 2 * M_PI), 0, 1e-9);
  EXPECT_NEAR(std::remainder(EntitiesOf<TDbOpening>().at(0)->GetSubTextRotation(0), 2 * M_PI), 0, 1e-9);
}

// In the second case the parts cover 350° to 10° and 40° to 50°. The gaps are 30° and 300°, so the
// span begins behind the larger one, at 350°, and sweeps 60° across zero. A part inside another
// adds nothing, and parts that leave no gap give the full 360°.
TEST(MergedAngles, BeginBehindTheWidestGap) {
  constexpr double degree = M_PI / 180;
  const struct {
    std::vector<AngleRange> parts;
    double from, sweep;
  } cases[] = {{{{0, 30}, {30, 45}}, 0, 75},
               {{{350, 20}, {40, 10}}, 350, 60},
               {{{10, 300}, {20, 10}}, 10, 300},
               {{{0, 200}, {180, 200}}, 0, 360},
               {{{90, 45}}, 90, 45}};
  // Copied, not referenced, because the parts are turned into radians in place.
  for (auto [parts, from, sweep] : cases) {
    for (auto& part : parts) part = {part.from * degree, part.sweep * degree};
    const auto span = SpanOf(parts);
    EXPECT_NEAR(span.from, from * degree, 1e-9);
    EXPECT_NEAR(span.sweep, sweep * degree, 1e-9);
  }
}

TEST_F(DimensionEdits, JoiningKeepsOwnTextsOnTheirInterval) {
  // This row is drawn from right to left, against the chain: 2400 from 8400 to 6000, then 1200
  // down to 4800, where the chain ends. The last one gets its own text.
  Run(L"run TDimMP 8400,2000 6000,2000 7000,2800 4800,2000 .\nrun DEzDimText\npt 5400,3000\ntext "
      L"自定\nenter");
  const auto steps = L"run TMergeDim\npt 300,800\npick L\nenter";
  Run(steps);
  ASSERT_THAT(Dims(), SizeIs(1));
  EXPECT_THAT(Lengths(), ElementsAre(1200, 2400, 1200, 1200, 2400));
  // In the joined row the order is reversed, so the interval with its own text, the second of its
  // row, is now the fourth.
  EXPECT_EQ(Dims()[0]->GetText(3), L"自定");
}

TEST_F(ModuleTest, AnOverallDimensionIsAsLargeAsThoseItSpans) {
  // The row is made at 1:20, and the current scale is 50 by the time the overall dimension is
  // made.
  Run(L"set PRINTSCALE 20\nrun TDimMP 0,0 300,0 100,100 900,0 .\nset PRINTSCALE 50\nrun TMergeMoveDim\n"
      L"window -100,50 1000,200\nenter");
  const auto* const overall = EntitiesOf<TDbDimension2>().at(1);
  EXPECT_EQ(overall->GetPScale(), 20);
  // One spacing of 8 mm at 1:20 is 160, above the line at 100. With the current scale it would be
  // 400 and the line at 500.
  EXPECT_NEAR(overall->GetDimCurve().StartPoint().y, 260, 1e-6);
}

TEST_F(ModuleTest, DimensionsOfOtherProgramsHaveTheScaleOfTheirStyle) {
  auto* const database = acDocManager->curDocument()->database();
  // The guard's scope ends with the statement, so the style is closed again before the dimensions
  // are made.
  if (const ObjectGuard<AcDbDimStyleTableRecord> style(database->dimstyle(), AcDb::kForWrite); style)
    style->setDimscale(20), style->setDimtxt(3.5);
  const double places[] = {0, 120, 320, 440};
  for (int i = 0; i < 3; i++)
    VekExport::AddToCurrentSpace(
        new AcDbRotatedDimension(0, {places[i], 0, 0}, {places[i + 1], 0, 0}, {0, 160, 0}));
  Run(L"run TMergeMoveDim\nwindow -50,-50 600,300\nenter");
  const auto* const overall = EntitiesOf<TDbDimension2>().at(0);
  EXPECT_EQ(overall->GetPScale(), 20);
  // The host's dimensions stand at 160, and a spacing is 8 x 20 = 160.
  EXPECT_NEAR(overall->GetDimCurve().StartPoint().y, 320, 1e-6);
  // The overall dimension goes first, so that the host's three are arranged alone.
  Run(L"run ERASE L .\nrun TArrangeDimPos ALL .\npt 0,300");
  for (const auto* const dimension : EntitiesOf<AcDbRotatedDimension>())
    EXPECT_NEAR(dimension->textPosition().y, 300, 10 * 20);  // a millimetre is 20
}

TEST_F(ModuleTest, ReceivedDimensionsKeepTheirNumbers) {
  auto* const site = new AcDbDimStyleTableRecord;  // in metres, without zeros at the end
  site->setName(L"SITE");
  // With the factor 0.001 a length of 12000 reads 12.
  site->setDimlfac(0.001), site->setDimscale(100), site->setDimtxt(3.5);
  const auto style = VekExport::AddDimStyle(site);
  // Builds the settings that a single dimension carries over its style, as a list of extended
  // data. The pointer releases the list when it goes out of scope.
  const auto own = [](auto... settings) {
    return std::unique_ptr<resbuf, decltype(&acutRelRb)>(
        acutBuildList(1001, L"ACAD", 1000, L"DSTYLE", 1002, L"{", settings..., 1002, L"}", 0), acutRelRb);
  };
  // Those of the middle row set their factor and their letters themselves; of the upper one only the first.
  const auto middle = own(1070, 144, 1040, 0.0005, 1070, 140, 1040, 2.5);
  const auto upper = own(1070, 140, 1040, 1.8, 1070, 271, 1070, 0, 1070, 3, 1000, L"4x<>");
  // Three rows, each of 12000 and 8500, which together make 20500.
  for (const double y : {0, 9000, 18000})
    for (const auto& [from, to] : {std::pair(0, 12000), std::pair(12000, 20500)}) {
      auto* const dimension =
          new AcDbRotatedDimension(0, {1. * from, y, 0}, {1. * to, y, 0}, {0, y - 1000, 0});
      dimension->setDimensionStyle(style);
      if (y == 9000) dimension->setXData(middle.get());
      // The second dimension of the upper row goes without, so the two of that row disagree.
      if (y == 18000 && from == 0) dimension->setXData(upper.get());
      VekExport::AddToCurrentSpace(dimension);
    }
  Run(L"run ZOOM A\nrun TMergeMoveDim\nwindow -500,-1500 21000,-500\nwindow -500,7500 21000,8500\n"
      L"window -500,16500 21000,17500\nesc\n"
      L"run TBreakDim\npick 3000,-1000\npt 4500,-1000\nenter\nrun TDivideDim\npick 15000,-1000\ntext "
      L"2\nenter");
  const auto dims = EntitiesOf<TDbDimension2>();
  ASSERT_THAT(dims, SizeIs(5));
  // 20500 x 0.001, without zeros at the end as in the style.
  EXPECT_EQ(dims[0]->GetText(0), L"20.5");
  // The factor of the dimensions themselves wins over that of the style: 20500 x 0.0005 = 10.25.
  EXPECT_EQ(dims[1]->GetText(0), L"10.25");
  EXPECT_EQ(dims[1]->GetLook().textHeight, 2.5);
  EXPECT_EQ(dims[2]->GetText(0), L"20.5");
  // The size of letters that just one of the two sets is not taken over; the style's 3.5 holds.
  EXPECT_EQ(dims[2]->GetLook().textHeight, 3.5);
  // The dimension of 12000 was converted on being picked and divided at 4500: 4.5 and 7.5.
  EXPECT_EQ(dims[3]->GetText(0), L"4.5");
  EXPECT_EQ(dims[3]->GetText(1), L"7.5");
  // 8500 in two parts is 4.25 each, and neither number is filled up with zeros.
  EXPECT_EQ(dims[4]->GetText(0), L"4.25X2=8.5");
  // A sheet at 1:500.
  Run(L"run LAYOUT N A");
  auto* const onSheet = new AcDbRotatedDimension(0, {0, 0, 0}, {24, 0, 0}, {0, -10, 0});
  onSheet->setDimensionStyle(style);
  onSheet->setXData(own(1070, 144, 1040, 0.5, 1070, 40, 1040, 1.0).get());
  VekExport::AddToCurrentSpace(onSheet);
  Run(L"run ZOOM A\nrun TBreakDim\npick 3,-10\npt 9,-10\nenter");
  // From 0 to 9 on the sheet, times the dimension's own factor of 0.5, which has to outlast the
  // conversion.
  EXPECT_EQ(EntitiesOf<TDbDimension2>().back()->GetText(0), L"4.5");
  // New ones in that style write as it does; those of the package keep their zeros, also under another
  // drawing's name.
  TDbDimension2 dimension;
  // Stands in no drawing; the style alone decides how its 3000 is written.
  dimension.AppendSegment(3000);
  dimension.SetStyleId(style);
  EXPECT_EQ(dimension.GetText(0), L"3");
  for (const wchar_t* const name : {L"_VEK_DIM_M", L"PLAN$_VEK_DIM_0.001"}) {
    auto* const ours = new AcDbDimStyleTableRecord;
    ours->setName(name);
    FillDimStyle(*ours, {}, 3.5, 3, 0.001);
    dimension.SetStyleId(VekExport::AddDimStyle(ours));
    EXPECT_EQ(dimension.GetText(0), L"3.000");
  }
}

// Each length ends in a half, and turning the plan can leave it a hair below. All of them must
// still round up, in package and host dimensions alike.
TEST_F(ModuleTest, HalvesReadAlikeHoweverThePlanIsTurned) {
  for (const double turn : {0.0, 0.3, 0.5, 3.5}) {
    Run(L"run NEW");
    auto* const database = acDocManager->curDocument()->database();
    // Without decimals the halves have to be rounded: 62.5 to 63, 112.5 to 113.
    ObjectGuard<AcDbDimStyleTableRecord>(database->dimstyle(), AcDb::kForWrite)->setDimdec(0);
    // With 17 digits the UCS gets the same angle as the host's dimension, which takes it in
    // radians directly.
    Run(Formatted(L"run UCS Z %.17g", turn * 180 / M_PI));
    for (const double width : {62.5, 112.5, 937.5, 1312.5}) {
      Run(Formatted(L"run TDimMP 500,%g %g,%g 550,%g .", width, 500 + width, width, width + 800));
      VekExport::AddToCurrentSpace(new AcDbRotatedDimension(turn, UcsToWcs({500, 3000 + width}),
                                                            UcsToWcs({500 + width, 3000 + width}),
                                                            UcsToWcs({500, 3800 + width})));
    }
    // After the conversion the dimensions of both origins are of one type, so a single loop reads
    // them.
    Run(L"run TConvDim ALL .\nrun TCheckDim ALL .");
    std::vector<CString> texts;
    for (const auto* const dimension : EntitiesOf<TDbDimension2>()) {
      int isMeasured = 1;
      texts.push_back(dimension->GetText(0, &isMeasured));
      // The conversion must not turn a measured number into a fixed text.
      EXPECT_TRUE(isMeasured) << turn;
    }
    EXPECT_THAT(texts,
                testing::UnorderedElementsAre(L"63", L"63", L"113", L"113", L"938", L"938", L"1313", L"1313"))
        << turn;
    // The check rounds as the texts do; otherwise it would set marks beside correct numbers.
    EXPECT_THAT(EntitiesOf<AcDbText>(), SizeIs(0)) << turn;
  }
}

// Numbers of one would be others in the other one's place.
TEST_F(ModuleTest, DimensionsThatMeasureOtherwiseStayApart) {
  // Two views of one sheet, at 1:100 and 1:50, each with a row below it.
  const CString views =
      LR"(
    run LAYOUT N A
    run LAYOUT V 0,0 100,60 100
    run LAYOUT V 110,0 250,60 50
    run TDimMP 20,15 80,15 30,5 .
    run TDimMP 120,15 240,15 130,5 .
    )";
  // Two arcs around the origin with radii 12000 and 8000. Their dimension lines pass through
  // 8100,10800 at radius 13500 and -5700,7600 at radius 9500.
  const CString arcs =
      LR"(
    run ARC 12000,0 7200,9600 0,12000
    run ARC 0,8000 -4800,6400 -8000,0
    run TDimArc
    pick 7200,9600
    pt 8100,10800
    pt 8100,10800
    enter
    run TDimArc
    pick -4800,6400
    pt -5700,7600
    pt -5700,7600
    enter
    )";
  // In the last case the dimensions show chords, so the picks move to the middle of these:
  // 6750,6750 is halfway between 13500,0 and 0,13500.
  const struct {
    CString steps;
    const wchar_t* words;
  } cases[] = {
      {views + L"run TMergeDim\npick 50,5\npick 200,5\nenter", L"比例不同, 无法连接!"},
      {views + L"run TMergeMoveDim\nwindow -5,-5 260,30\nenter", L"已选择的尺寸标注比例不一致，请重新选择！"},
      {arcs + L"run TMergeDim\npick 8100,10800\npick -5700,7600\nenter",
       L"所标注的圆弧半径不一样, 无法连接!"},
      {arcs + L"run TDimTog ALL .\nrun TMergeDim\npick 6750,6750\npick -4750,4750\nenter",
       L"所标注的圆弧半径不一样, 无法连接!"}};
  for (const auto& [steps, words] : cases) {
    Run(L"run NEW");
    // Clears what earlier cases printed, so that the message found is from this one.
    ClearTranscript();
    Run(steps);
    // Still two: nothing was joined and no overall dimension was added.
    EXPECT_THAT(EntitiesOf<TDbDimension2>(), SizeIs(2)) << steps;
    EXPECT_TRUE(HasPrinted(words)) << steps;
  }
}

TEST_F(DimensionEdits, EnterKeepsTheTextThatIsOffered) {
  Run(L"run DEzDimText\npt 600,1000\nexpect <1200>\nenter\nesc");
  EXPECT_EQ(Dims()[0]->GetText(0), L"1200");
}

TEST_F(DimensionEdits, IntervalsBecomeOneAndComeBack) {
  // The window holds the point at 1200, so the first two intervals are joined, and U takes that
  // back.
  Run(L"run DEzDimText\npt 500,800\ntext 自定\nenter\nrun TConbineDim\npt 1000,600\npt 1400,1000\ntext "
      L"U\nenter");
  // The own text must return along with its interval.
  EXPECT_EQ(Dims()[0]->GetText(0), L"自定");
  Run(L"run TConbineDim\npt 1000,600\npt 1400,1000\npt 3400,600\npt 3800,1000\ntext U\nenter");
  // Of two steps U undoes just the last: 1200 + 2400 stay joined as 3600, and the point at 3600 is
  // back.
  EXPECT_THAT(Lengths(), ElementsAre(3600, 1200));
}

TEST_F(DimensionEdits, AnIntervalOf360DegreesIsOneLikeOthers) {
  // The ring begins at angle 0 and runs counterclockwise. Divided at -90° it gives 270° and 90°;
  // trimmed at 90° with the pick at 45°, the part from 0° to 90° remains.
  const std::pair<const wchar_t*, std::vector<const wchar_t*>> edits[] = {
      {L"run TAverageDim\npt 0,5400\ntext 4\nenter", {L"90°", L"90°", L"90°", L"90°"}},
      {L"run TDimDivide\npt 0,5400\npt 0,-8000\nenter", {L"270°", L"90°"}},
      {L"run TDimTrimExt\npt 3818.4,3818.4\npt 0,8000", {L"90°"}}};
  for (const auto& [steps, texts] : edits) {
    Run(L"run NEW");
    auto* const ring = new TDbDimension2;
    ring->SetAngular(1);
    ring->SetDimRadius(5400);
    ring->SetLocation({5400, 0, 0});
    ring->SetRotation(M_PI / 2);
    ring->SetDist2DimLine(0, kDrawn);
    // An angular interval is stored as the length of its arc, so a full circle of radius 5400 is
    // 2π x 5400.
    ring->AppendSegment(2 * M_PI * 5400);
    VekExport::AddToCurrentSpace(ring);
    Run(steps);
    std::vector<CString> found;
    for (int i = 0; i < Dims()[0]->GetSegmentNum(); i++) found.push_back(Dims()[0]->GetText(i));
    EXPECT_EQ(found, std::vector<CString>(texts.begin(), texts.end())) << CString(steps);
  }
}

TEST_F(DimensionEdits, EqualPartsAreDividedOrLabelled) {
  // 2400 in three parts of 800.
  Run(L"run TAverageDim\npt 2400,800\ntext 3\nenter");
  EXPECT_THAT(Lengths(), ElementsAre(1200, 800, 800, 800, 1200));
  // Halves the first interval and labels its parts, so the row now has six intervals: 600, 600,
  // three of 800 and 1200.
  Run(L"run TAverageDim\ntext S\ndlg 6258 click 6261 type 6260 \"EQ\" click 1\npt 300,800\ntext 2\nenter");
  EXPECT_EQ(Dims()[0]->GetText(1), L"EQ");
  const struct {
    const wchar_t *x, *count, *label;
  } cases[] = {{L"1600", L"2", L"400X2=800"}, {L"1600", L"4", L"200X4=800"}, {L"2400", L"7", L"114.3X7=800"}};
  // A second division of the same interval starts from its measured 800 and not from the earlier
  // label: 800 / 4 = 200. Where it does not come out even, a decimal is added: 800 / 7 = 114.3.
  for (const auto& [x, count, label] : cases) {
    Run(CString(L"run TDivideDim\npt ") + x + L",800\ntext 0\ntext " + count + L"\nenter");
    // The point 1600 lies in the interval from 1200 to 2000, the third, and 2400 in the one after
    // it.
    EXPECT_EQ(Dims()[0]->GetText(*x == L'1' ? 2 : 3), label);
  }
  // The number is found among the words, and the words stay. A comma between digits is a decimal
  // one, 12.8 / 4 = 3.2, and is written as such; before words it is plain punctuation.
  const std::pair<const wchar_t*, const wchar_t*> typed[] = {
      {L"净宽1200", L"300X4=净宽1200"}, {L"1200,净宽", L"300X4=1200,净宽"}, {L"12,8", L"3,2X4=12,8"}};
  for (const auto& [text, label] : typed) {
    Run(CString(L"run NEW\nrun TDimMP 0,0 1200,0 600,800 .\nrun DEzDimText\npt 600,1000\ntext ") + text +
        L"\nesc\nrun TDivideDim\npt 600,800\ntext 4\nenter");
    EXPECT_EQ(Dims()[0]->GetText(0), label);
    // The command leaves nothing behind in the drawing but the dimension itself.
    EXPECT_THAT(EntitiesOf<AcDbEntity>(), SizeIs(1));
  }
  // So, too, where the style writes the words.
  Run(L"run NEW\nrun TDimMP 0,0 1200,0 600,800 .");
  ObjectGuard<AcDbDimStyleTableRecord>(Dims()[0]->GetStyleId(), AcDb::kForWrite)->setDimpost(L"净宽<>");
  Run(L"run TDivideDim\npt 600,800\ntext 4\nenter");
  EXPECT_EQ(Dims()[0]->GetText(0), L"300X4=净宽1200");
  // In metres bays need more decimals.
  Run(L"run NEW\nset METRES 1\nset DIMENSIONSINMETRES 1\nset PRINTSCALE 500\nrun TDimMP 0,0 14.7,0 7,10 .\n"
      L"run TDivideDim\npt 7,10\ntext 6\nenter");
  // 14.7 / 6 = 2.45, while the total keeps the three decimals of the style.
  EXPECT_EQ(Dims()[0]->GetText(0), L"2.45X6=14.700");
}

TEST_F(DimensionEdits, IntervalsAreDeletedAndDimensionsBroken) {
  Run(L"run TDimDel\npt 2400,800\nenter");
  // Taking out the middle interval leaves a gap, and one row cannot have that, so the rest becomes
  // a second dimension from 3600 on.
  ASSERT_THAT(Dims(), SizeIs(2));
  EXPECT_THAT(Lengths(0), ElementsAre(1200));
  EXPECT_THAT(Lengths(1), ElementsAre(1200));
  EXPECT_NEAR(Start(*Dims()[1]).x, 3600, 1e-6);
  Run(L"run TDimDel\npt 300,800\ntext A\npick L\nenter");
  EXPECT_THAT(Dims(), SizeIs(0));
  // The first break goes to the point nearest 3000, which is 3600. The second is nearest to the
  // start, where there is nothing to cut off, so the count stays two.
  Run(L"run TDimMP 0,0 1200,0 600,800 3600,0 4800,0 .\nrun TDimBreak\npt 3000,800\nrun TDimBreak\npt "
      L"100,800");
  EXPECT_THAT(Lengths(0), ElementsAre(1200, 2400));
  EXPECT_THAT(Lengths(1), ElementsAre(1200));
}

TEST_F(DimensionEdits, TrimmingKeepsThePickedSide) {
  // The first step extends the row by an interval from 4800 to 6000. The second keeps the side of
  // its pick at 5700, so it drops what lies before 2000 and shortens the second interval to 3600 -
  // 2000 = 1600.
  Run(L"run TDimTrimExt\npt 300,800\npt 6000,0\nrun TDimTrimExt\npt 5700,800\npt 2000,0");
  EXPECT_THAT(Lengths(), ElementsAre(1600, 1200, 1200));
  EXPECT_NEAR(Start(*Dims()[0]).x, 2000, 1e-6);
}

TEST_F(DimensionEdits, RelativePointsCountFromWhereTheRubberBandBegins) {
  // Each relative point counts from the one before: 1800 + 1500 = 3300, then 3300 + 900 = 4200.
  Run(L"run NEW\nrun TDimMP 0,0 1800,0 900,-1000\ntext @1500,0\ntext @900,0\nenter");
  EXPECT_THAT(Lengths(), ElementsAre(1800, 1500, 900));
  // The added point counts from the end nearest the pick, 4200 - 300 = 3900, and the dividing one
  // from the start of its interval, 0 + 600.
  Run(L"run TBreakDim\npick 3900,-1000\ntext @-300,0\nenter\nrun TDimDivide\npick 300,-1000\ntext "
      L"@600,0\nenter");
  EXPECT_THAT(Lengths(), ElementsAre(600, 1200, 1500, 600, 300));
}

TEST_F(DimensionEdits, TypedLengthsCountAlongTheDimension) {
  // Of 3000 from the origin, oblique, with its line 1000 to the right; the pointer always stands aslant.
  const CString drawn = L"run TDimMP 0,0 2400,1800 600,-800 .\nrun ZOOM -2000,-2000 6000,6000\n";
  // Along the row, -320,2260 is at 1100, so the first case goes 600, 1100, 1400. The 300 typed
  // while the pointer still rests there is refused for want of a direction. After R the distance
  // counts from the given point: 260,1320 is at 1000, and 1000 + 600 = 1600. Trimming counts from
  // the pick at 300, which gives 900.
  const std::pair<const wchar_t*, std::vector<double>> cases[] = {
      {L"run TDimDivide\npick 1800,100\nmove 920,-60\ntext 600\npt -320,2260\ntext 300\nrefused 方向\n"
       L"move 660,1620\ntext 300\nenter",
       {600, 500, 300, 1600}},
      {L"run TBreakDim\npick 840,-620\ntext R\npt 260,1320\nmove 1720,540\ntext 600\nenter", {1600, 1400}},
      {L"run TDimTrimExt\npick 840,-620\nmove 1460,2220\ntext 600", {900}},
      {L"run ERASE ALL .\nrun TDimMP\npt 0,0\npt 2400,1800\npt 600,-800\nmove 2580,3060\ntext 600\ntext R\n"
       L"pt 2660,3120\nmove 2180,5260\ntext 600\nenter",
       {3000, 600, 1000}},
  };
  // Neither ortho mode nor a turned UCS may change how a typed length is counted.
  for (const wchar_t* const settings : {L"set ORTHOMODE 0\n", L"set ORTHOMODE 1\n", L"run UCS Z 30\n"})
    for (const auto& [steps, lengths] : cases) {
      // Ortho mode is switched off at the end, so that it does not carry over into the next test.
      Run(CString(L"run NEW\n") + settings + drawn + steps + L"\nset ORTHOMODE 0");
      EXPECT_THAT(Lengths(), testing::Pointwise(testing::DoubleNear(1e-6), lengths)) << settings << steps;
    }
}

TEST_F(DimensionEdits, OrthoBindsNoClicks) {
  Run(L"run ZOOM A\nset ORTHOMODE 1\nset OSMODE 0\nrun TDimDivide\npick 1500,800\nclick 2000,-2500\n"
      L"move 2300,810\ntext 600\nenter\nset ORTHOMODE 0");
  // The click far below the row still divides it at 2000, although ortho mode would draw it
  // straight down. Clicked points are met within 30, the typed 600 exactly: 800 + 600 + 1000 =
  // 2400.
  EXPECT_THAT(Lengths(), ElementsAre(1200, testing::DoubleNear(800, 30), testing::DoubleNear(600, 1e-6),
                                     testing::DoubleNear(1000, 30), 1200));
  Run(L"run NEW\nrun TDimMP 0,0 3000,0 900,-1000 .\nrun ROTATE ALL . 0,0 30\nrun ZOOM A\nset ORTHOMODE 1\n"
      L"run TDimDivide\npt 2000,188\nmove 2200,300\ntext 600\nenter\nset ORTHOMODE 0");
  // In the turned row the 600 counts from the start along the row, which leaves 3000 - 600 = 2400.
  EXPECT_THAT(Lengths(), ElementsAre(testing::DoubleNear(600, 1e-6), testing::DoubleNear(2400, 1e-6)));
}

TEST_F(DimensionEdits, OnLockedLayersTheyAreRefused) {
  Run(L"run LAYER LO " + CString(Dims()[0]->layer()) + L" .");
  // Commands for one picked dimension refuse it right at the pick; the esc ends those that ask
  // again.
  for (const wchar_t* const command : {L"TDimTrimExt", L"TAverageDim", L"TDivideDim", L"TDimBreak",
                                       L"TDimDel", L"TBreakDim", L"TDimDivide"}) {
    ClearTranscript();
    Run(CString(L"run ") + command + L"\npick 2400,800\nesc");
    EXPECT_TRUE(HasPrinted(L"不能修改尺寸标注!")) << CString(command);
  }
  // Where several are selected, nothing more is asked either.
  for (const wchar_t* const command : {L"TArrangeDimLen", L"TArrangeDimPos", L"TArrangeDim", L"TDimTog",
                                       L"TDimAdjust", L"TResetDimP", L"TResetDimT"}) {
    ClearTranscript();
    Run(CString(L"run ") + command + L" ALL .");
    EXPECT_TRUE(HasPrinted(L"该对象所在的图层已锁定，不能编辑。")) << CString(command);
  }
}

TEST_F(DimensionEdits, TextsAreChecked) {
  const struct {
    // An empty mark means that no text may be added. 12500 contains the digits of 1250 but is
    // another number, so it is marked; in 5×250=1250 one of the numbers fits.
    const wchar_t *text, *mark;
  } cases[] = {{L"", L""},     {L"<>", L""},         {L"{\\C1;1250}", L""}, {L"1200", L"(1250)"},
               {L"约<>", L""}, {L"5×250=1250", L""}, {L"净宽1250", L""},    {L"12500", L"(1250)"}};
  for (const auto& [text, mark] : cases)
    for (const CString steps :
         {L"run TCheckDim ALL .\nrun TCheckDim ALL .", L"run TConvDim ALL .\nrun TCheckDim ALL ."}) {
      Run(L"run NEW");
      VekExport::AddToCurrentSpace(new AcDbRotatedDimension(0, {0, 0, 0}, {1250, 0, 0}, {0, 800, 0}, text),
                                   1);
      Run(steps);
      const auto marks = EntitiesOf<AcDbText>();
      ASSERT_LE(marks.size(), 1u) << CString(text) << steps;  // a second check adds nothing
      EXPECT_EQ(marks.empty() ? CString() : CString(marks[0]->textString()), mark) << CString(text) << steps;
    }
  Run(L"run NEW\nrun TDimMP 0,0 1250,0 100,800 .\nrun DEzDimText\npt 600,1075\ntext 等分\nenter\n"
      L"run TCheckDim ALL .");
  EXPECT_THAT(EntitiesOf<AcDbText>(), SizeIs(0));  // words say nothing wrong
  VekExport::AddToCurrentSpace(new AcDbRotatedDimension(0, {0, 0, 0}, {1250, 0, 0}, {0, 3000, 0}, L"L"), 1);
  Run(L"run TCheckDim ALL .");
  EXPECT_THAT(EntitiesOf<AcDbText>(), SizeIs(1));  // of the host they may
  // Drawn in metres, shown in millimetres.
  Run(L"run NEW\nset METRES 1\nrun TCheckDim\nexpect 选择对象\nesc");
  auto* const database = acDocManager->curDocument()->database();
  if (const ObjectGuard<AcDbDimStyleTableRecord> style(database->dimstyle(), AcDb::kForWrite); style)
    style->setDimlfac(1000);
  VekExport::AddToCurrentSpace(new AcDbRotatedDimension(0, {0, 0, 0}, {1.25, 0, 0}, {0, .8, 0}, L"1200"));
  Run(L"run TCheckDim ALL .");
  // 1.25 x 1000 = 1250 is compared with the written 1200.
  EXPECT_STREQ(EntitiesOf<AcDbText>().at(0)->textString(), L"(1250)");
}

TEST_F(DimensionEdits, TextsOfDetailsOnSheetsMayBeAHairOff) {
  Run(L"run NEW\nrun LAYOUT N A");  // in a view of 1:20, while the plan has 1:100
  auto* const database = acDocManager->curDocument()->database();
  ObjectGuard<AcDbDimStyleTableRecord>(database->dimstyle(), AcDb::kForWrite)->setDimlfac(20);
  // Lengths as they are shown; drawn they are a twentieth, which the factor 20 makes up for.
  for (const auto& [length, text] :
       {std::pair(599.9, L"600"), {9.5, L"9.5"}, {333.33, L"333.3"}, {12.5, L"12"}})
    VekExport::AddToCurrentSpace(
        new AcDbRotatedDimension(0, {0, 0, 0}, {length / 20, 0, 0}, {0, 8, 0}, text));
  Run(L"run TCheckDim ALL .");
  // 600 is off by 0.1 and 333.3 by 0.03, which is let through. 12 instead of 12.5 is off by 0.5
  // and gets the only mark.
  ASSERT_THAT(EntitiesOf<AcDbText>(), SizeIs(1));
  EXPECT_STREQ(EntitiesOf<AcDbText>()[0]->textString(), L"(12.5)");
}
