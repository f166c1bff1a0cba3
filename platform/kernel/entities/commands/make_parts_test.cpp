// Building parts as they are offered, in both units of drawings.
#include "platform/host/entities/lines.h"
#include "platform/host/entities/polyline.h"
#include "platform/host/view/drawing_view.h"
#include "platform/kernel/entities/building/band_window.h"
#include "platform/kernel/entities/building/column.h"
#include "platform/kernel/entities/building/corner_window.h"
#include "platform/kernel/entities/building/opening.h"
#include "platform/kernel/entities/building/space.h"
#include "platform/kernel/entities/building/wall.h"
#include "testing/drawing_test.h"

// A plan made with the offered sizes; points are given in metres.
static std::vector<AcDbExtents> BoxesOfPlan(bool inMetres) {
  acDocManager->New();
  // The same point in the unit of the drawing: at(16, 0) gives "16,0 " or "16000,0 ". The blank at
  // the end parts it from the next answer.
  const auto at = [&](double x, double y) {
    return Formatted(L"%g,%g ", inMetres ? x : 1000 * x, inMetres ? y : 1000 * y);
  };
  // The unit is set before anything is drawn, since the offered sizes depend on it. A lone dot is
  // Enter and takes what is offered. In the row for STAIR seven dots run from the rotation to the
  // starting side, 1 is the kind of floor, and the last dot takes the preset of the cut.
  const CString steps =
      (inMetres ? L"set METRES 1\n" : L"") +
      (L"run WALL . . . " + at(0, 0) + at(16, 0) + L".\nrun OPENING . " + at(3, 0) +
       L". . . . .\nrun SETFIELD L bayWindow=1 .\nrun COLUMN . " + at(0, 0) + L". . .\nrun RAIL " + at(0, 5) +
       at(3, 5) + L". .\nrun STAIR . " + at(4, 5) + L". . . . . . . 1 .\n");
  const auto result = RunScript(steps);
  EXPECT_TRUE(result.ok) << result.message;
  std::vector<AcDbExtents> boxes;
  for (const auto id : AllEntities(*acDocManager->curDocument()->database(), nullptr)) {
    const auto* const part = AcDbEntity::cast(LiveObject(id));
    AcDbExtents box;
    EXPECT_EQ(part->getGeomExtents(box), Acad::eOk);
    boxes.push_back(box);
    if (const auto* opening = TDbOpening::cast(part)) {
      // The number is the same in both units, so it has to come from millimetres and not from the
      // bare width in the drawing.
      EXPECT_EQ(opening->GetOpeningData().number, L"C1515");
    }
  }
  return boxes;
}

TEST_F(DrawingTest, OfferedPartsAreAsLargeInMetres) {
  const auto millimetres = BoxesOfPlan(false), metres = BoxesOfPlan(true);
  // Wall, opening, column, rail and stair. Both counts are asserted because the loop below uses
  // one index for both lists.
  ASSERT_EQ(metres.size(), 5u);
  ASSERT_EQ(millimetres.size(), metres.size());
  for (size_t i = 0; i < metres.size(); i++) {
    // Metres times 1000 must fall on the millimetres. Comparing both corners checks place as well
    // as size, to a hundredth of a millimetre.
    const AcGeVector3d low = metres[i].minPoint().asVector() * 1000 - millimetres[i].minPoint().asVector(),
                       high = metres[i].maxPoint().asVector() * 1000 - millimetres[i].maxPoint().asVector();
    EXPECT_LT(low.length(), 0.01) << i << " " << metres[i].minPoint();
    EXPECT_LT(high.length(), 0.01) << i << " " << metres[i].maxPoint();
  }
}

// Walls of halls stand outside the columns and their axes.
TEST_F(DrawingTest, NumbersOfWindowsStandClearOfAxes) {
  // The same wall drawn from left to right and from right to left. A side chosen only by the
  // direction of the wall would pass one case and fail the other.
  for (const wchar_t* wall : {L"-370,-370 20000,-370", L"20000,-370 -370,-370"}) {
    acDocManager->New();
    RunScript(CString(L"run LAYER M DOTE .\nrun LINE -1000,0 21000,0 .\nrun LAYER S 0 .\nrun WALL . . . ") +
              wall + L" .\nrun OPENING . 5000,-370 . . . . .");
    // The caller owns the text that GetSubText returns.
    const std::unique_ptr<TSubText> number(EntitiesOf<TDbOpening>()[0]->GetSubText(0));
    TADSGePoint3d low, high;
    number->GetExtent2d(low, high);
    // The axis runs at y = 0, above the wall, so even the top of the number must lie below the
    // wall's own line at -370.
    EXPECT_LT(high.y, -370) << wall;
  }
}

// Each case first draws a wall with offered widths from 0,0 to 3600,0, then another that comes
// close to it. Points that are meant must stay: a wall of 60 and 60 at y = 60 has its face at 120,
// flush with the thicker one, and may not be pulled to y = 0. Clicks that just miss must be pulled
// in: 3610,-10 becomes 3600,0.
TEST_F(DrawingTest, WallsKeepTheirWayWhereTheyMeetOthers) {
  const struct {
    const wchar_t* what;
    const wchar_t* steps;
    TADSGePoint3d start, end;  // of the last wall
  } cases[] = {
      {L"flush with a thicker one", L"run WALL 60 60 . 3600,60 7200,60 .", {3600, 60}, {7200, 60}},
      {L"a step in the front", L"run WALL . . . 7200,120 3600,120 .", {7200, 120}, {3600, 120}},
      {L"a balcony that ends flush with the wall",
       L"run WALL 60 60 . 60,0 60,-1500 3540,-1500 3540,0 .",
       {3540, -1500},
       {3540, 0}},
      {L"a click beside the end", L"run WALL . . . 3610,-10 3610,-4000 .", {3600, 0}, {3600, -4000}},
      {L"a click beside the line", L"run WALL . . . 1800,-4000 1800,-30 .", {1800, -4000}, {1800, 0}},
  };
  for (const auto& c : cases) {
    acDocManager->New();
    Run(L"run WALL . . . 0,0 3600,0 .\n" + CString(c.steps));
    // The last wall made is the one that is judged; the balcony makes three in one command.
    const TWallData& wall = EntitiesOf<TDbWall>().back()->GetWallData();
    EXPECT_LT(wall.StartPoint().Distance2d(c.start), 1e-6) << CString(c.what);
    EXPECT_LT(wall.EndPoint().Distance2d(c.end), 1e-6) << CString(c.what);
  }
}

TEST_F(DrawingTest, WallsHealWhereOneIsTakenBack) {
  // Compares what the walls draw, not their fields, so a gap left in a face shows up even where
  // the axes are right again.
  const auto drawn = [] {
    std::vector<std::vector<AcGePoint3d>> paths;
    for (const auto* const wall : EntitiesOf<TDbWall>())
      for (const auto& shape : wall->GetPicture().shapes)
        if (const auto* const path = std::get_if<DrawnPath>(&shape.shape)) paths.push_back(path->vertices);
    return paths;
  };
  Run(L"run WALL . . . 0,0 6000,0 .\nrun OPENING . 1500,0 . . . . .");
  const auto before = drawn();
  // Against the middle of the wall, on from there, and round.
  Run(L"run WALL . . . 3000,-4000 3000,30 5000,3000 A 7000,4000 9000,3000 U U U U .");
  EXPECT_EQ(drawn(), before);
  // Here one piece is taken back and another drawn in its place, and the U after the command then
  // undoes all of it. Both ways of going back must close the face of the first wall.
  Run(L"run WALL . . . 3000,-4000 3000,30 5000,3000 U 3000,3000 .\nrun U");
  EXPECT_EQ(drawn(), before);
}

TEST_F(DrawingTest, OutlinesAreSeenUntilTheirCommandEnds) {
  size_t corners = 0;
  // Looks at the outline while a command is still asking; corners keeps what the last look found.
  // Once Run returns the outline must be gone, so it could not be counted then.
  TheEditor().onWaiting = [&] {
    const auto& shapes = CurrentView().Outline().shapes;
    corners = shapes.empty() ? 0 : std::get<DrawnPath>(shapes[0].shape).vertices.size();
  };
  // The U takes back 9000,9000 and leaves three corners: 0,0, 6000,0 and 6000,4000.
  const CString begin = L"run SPACE 0,0 6000,0 6000,4000 9000,9000 U\nmove 0,0\n";
  for (const wchar_t* const end : {L"esc", L"pt 0,4000\nenter\ntext A"}) {
    Run(begin + end);
    EXPECT_EQ(corners, 3u);
    EXPECT_TRUE(CurrentView().Outline().shapes.empty());
  }
  // Only the run that was finished and named leaves a room; the one left with esc adds nothing.
  EXPECT_EQ(EntitiesOf<TDbSpace>().size(), 1u);
}

TEST_F(DrawingTest, WhatIsDrawnAnewMeetsNoHiddenWalls) {
  Run(L"run WALL . . . 0,0 6000,0 .\nrun LAYER M OLD S 0 .");
  const AcDbObjectId old = EntitiesOf<TDbWall>().at(0)->objectId();
  // The guard is a temporary, so the wall is closed again at the end of this statement, before the
  // next commands need it.
  ObjectGuard<AcDbEntity>(old, AcDb::kForWrite)->setLayer(L"OLD");
  // The second wall is drawn while OLD can still be seen and so joins the old wall. Then OLD is
  // frozen, and the third wall is laid exactly over the old one.
  Run(L"run WALL . . . 0,0 0,3000 .\nrun LAYER F OLD .\nrun WALL . . . 0,0 6000,0 .\n"
      L"run OPENING 1 3000,0 . . . . .");
  const auto walls = EntitiesOf<TDbWall>();
  // The point 3000,0 lies on both the old wall and the last; the opening must take the one that is
  // seen.
  EXPECT_EQ(EntitiesOf<TDbOpening>().at(0)->GetOpeningData().wallId, walls.back()->objectId());
  // Exactly one neighbour: the old wall also starts at 0,0 but is hidden, so it may not be listed.
  EXPECT_EQ(walls.back()->GetWallData().neighbours, std::vector{walls[1]->objectId()});
  // Hidden columns and windows belong to their walls like others.
  Run(L"run LAYER M COLUMN S 0 F COLUMN .\nrun COLUMN . 6000,0 . . .");
  EXPECT_EQ(walls.back()->GetWallData().GetEndColumnId(), EntitiesOf<TDbColumn>().at(0)->objectId());
  // What has met before still does.
  EXPECT_EQ(TDbWall::cast(LiveObject(old))->GetWallData().neighbours, std::vector{walls[1]->objectId()});
}

// A number made of the sizes counts width and height in hundreds of millimetres. The opening is
// 1500 wide about x = 3000, so its end at 3750 pulled to 4050 makes it 1800, and C1515 becomes
// C1815. The letters in front are kept, and a number such as C1, which does not spell the sizes,
// stays as it is.
TEST_F(DrawingTest, NumbersOfOpeningsFollowTheirSizes) {
  const struct {
    const wchar_t* number;
    const wchar_t* steps;
    const wchar_t* then;
    double width;
  } cases[] = {
      {L"C1515", L"pick L\nrun GRIP 3750,0 4050,0", L"C1815", 1800},
      {L"LC1515", L"pick L\nrun GRIP 2250,0 2550,0", L"LC1215", 1200},
      {L"C1", L"pick L\nrun GRIP 3750,0 4050,0", L"C1", 1800},
      // A double click asks for them.
      {L"LC1515", L"edit L\ntext 1200\ntext 1800\nenter\nenter\nexpect LC1218\nenter", L"LC1218", 1200},
      {L"C1515", L"edit L\ntext 1200\nenter\nenter\nenter\ntext C2", L"C2", 1200},
      {L"C1515", L"edit L\ntext 1200\nesc", L"C1515", 1500},
      {L"C1515", L"edit L\ntext 0\nenter\nenter\nenter\nenter", L"C1515", 1500},
  };
  for (const auto& c : cases) {
    acDocManager->New();
    // With OSMODE 0 no object snap can draw the grips away from the coordinates given.
    Run(Formatted(L"set OSMODE 0\nrun WALL . . . 0,0 6000,0 .\nrun OPENING 1 3000,0 . . . . %s\n", c.number) +
        c.steps);
    const TOpeningData& opening = EntitiesOf<TDbOpening>().at(0)->GetOpeningData();
    EXPECT_EQ(opening.number, c.then) << CString(c.steps);
    EXPECT_NEAR(opening.width, c.width, 1e-6) << CString(c.steps);
  }
  // Comes from the last case, where the width 0 was refused and the old sizes stayed.
  EXPECT_TRUE(HasPrinted(L"尺寸无效"));
  Run(L"run NEW\nset OSMODE 0\nrun WALL . . . 0,0 0,6000 15000,6000 15000,0 0,0 .\n"
      L"run BANDWINDOW 1000,6000 5000,6000 . .\npick L\nrun GRIP 5000,6000 5600,6000\nesc\n"
      L"run CORNERWINDOW 15000,0 . . . .\npick L\nrun GRIP 13980,0 13380,0");
  const auto windows = EntitiesOf<TDbCornerWin>();
  // From 1000 to the new end at 5600 are 4600, hence 46. Both windows are found in the one list,
  // the band window first because it was made first.
  EXPECT_EQ(windows.at(0)->GetNumber(), L"DC4615");
  EXPECT_EQ(windows.at(1)->GetNumber(), L"ZJC2615");
}

TEST_F(DrawingTest, BandWindowsKeepTheirPlaceAndWidth) {
  // The expected points lie on the face of the wall, not on its middle. In the first case both
  // ends rise by 1500, so the face is at 1500 - 120 = 1380. On the round wall the radius grows
  // from 5000 to 5120, which takes -3000,-4000 to -3072,-4096. In the last, the faces at 765 - 120
  // = 645 and 765 - 250 = 515 meet halfway, at 580.
  const struct {
    const wchar_t* steps;
    std::vector<TADSGePoint3d> face;
  } cases[] = {
      {L"run WALL . . . 0,0 9000,0 .\nrun BANDWINDOW 2500,0 6500,0 . .\nrun ZOOM A\n"
       L"window 10000,2000 -1000,-1000\nrun GRIP 9000,0 9000,1500\nrun GRIP 0,0 0,1500",
       {{2500, 1380}, {6500, 1380}}},
      // Most of a tower.
      {L"run WALL . . . 5000,0 A -5000,0 0,-5000 .\nrun BANDWINDOW 0,5000 -3000,-4000 . .\nrun ZOOM A\n"
       L"window 6000,6000 -6000,-6000\nrun GRIP 0,-5000 0,-5600\nrun GRIP 0,-5600 0,-5000",
       {{0, 5120}, {-3072, -4096}}},
      {L"run WALL . . . 5000,0 A -5000,0 0,-5000 .\nrun BANDWINDOW 4000,3000 -3000,-4000 . .\nrun ZOOM A\n"
       L"window 6000,6000 -6000,-6000\nrun GRIP 0,-5000 0,-5600\nrun GRIP 0,-5600 0,-5000",
       {{4096, 3072}, {-3072, -4096}}},
      // The middles of walls of unequal thickness run on side by side, but for the last digits.
      {L"run WALL . . . 0,0 6000,0 .\nrun WALL 120 250 . 6000,0 12000,0 .\n"
       L"run BANDWINDOW 4800,0 7500,0 . .\nrun MOVE ALL . 0,0 1234.567,765.432",
       {{6034, 645}, {7234, 580}, {8734, 515}}},
  };
  for (const auto& [steps, face] : cases) {
    acDocManager->New();
    Run(CString(L"set OSMODE 0\n") + steps);
    const ZYGePoly2D now = EntitiesOf<TDbBandWin>().at(0)->GetRow().Line(1);
    // Asserted, since the loop reads as many points from the expected face as the window has.
    ASSERT_EQ(now.Length(), static_cast<int>(face.size()));
    for (int i = 0; i < now.Length(); i++)
      EXPECT_LT(now[i].Distance2d(face[i]), 5) << CString(steps) << AcGePoint3d(now[i]);
  }
}

// The wall has all its 240 on the right of its line, so its middle is at y = -120. With the widths
// exchanged the middle moves to y = 120, and the opening must move along and keep its wall.
TEST_F(DrawingTest, AnOpeningStaysInItsWallWhateverWidthsThatGets) {
  Run(L"run WALL 0 240 . 0,0 6000,0 .\nrun OPENING 0 1500,-120 900 2100 0 0 .\n"
      L"run SETFIELD 500,0 leftWidth=240 rightWidth=0 .");
  const TOpeningData& opening = EntitiesOf<TDbOpening>().at(0)->GetOpeningData();
  EXPECT_EQ(opening.wallId, EntitiesOf<TDbWall>().at(0)->objectId());
  EXPECT_LT(opening.insertion.Distance2d({1500, 120}), 1e-6);
}

TEST_F(DrawingTest, WallsTakenApartKeepTheirThickLines) {
  // Lists the width of each path in the order of the entities. Equal lists before and after mean
  // that no line was lost, added or thinned.
  const auto widths = [] {
    std::vector<double> found;
    for (const auto* const entity : EntitiesOf<AcDbEntity>())
      for (const auto& shape : entity->GetPicture().shapes)
        if (const auto* const path = std::get_if<DrawnPath>(&shape.shape)) found.push_back(path->startWidth);
    return found;
  };
  Run(L"run WALL . . . 0,0 6000,0 .\nrun WALL . . . 0,0 A 0,3000 3000,5000 .\nrun OPENING 1 3000,0 . . . . "
      L".");
  const auto before = widths();
  Run(L"run EXPLODE ALL .");
  // Shows that EXPLODE did its work; untouched walls would also have equal widths.
  EXPECT_GT(Entities().size(), 12u);
  EXPECT_EQ(widths(), before);
  // Taken apart again these become plain lines, but what is half as wide as long fills a column.
  Run(L"run NEW\nrun WALL . . . 0,0 6000,0 .\nrun EXPLODE ALL .");
  // The first piece is 6000 long, so 3000 is just half its length, the least that is still kept.
  // The other three pieces come out with width 0.
  ObjectGuard<AcDbPolyline>(Entities()[0], AcDb::kForWrite)->setConstantWidth(3000);
  Run(L"run EXPLODE ALL .");
  EXPECT_EQ(widths(), std::vector<double>({3000, 0, 0, 0}));
}

TEST_F(DrawingTest, RoomsKeepTheirAreaWhenABlockTurnsThePlanIntoMetres) {
  // The room is 6000 by 4000 in millimetres. The drawing then changes to metres, and the insert at
  // 0.001 makes it 6 by 4, so the area must still read 24 square metres.
  Run(L"run SPACE 0,0 6000,0 6000,4000 0,4000 . A\nrun BLOCK plan 0,0 ALL .\nset METRES 1\n"
      L"run INSERT plan 0,0 0.001 0 .");
  CString texts;
  for (const auto& shape : EntitiesOf<AcDbEntity>().at(0)->GetPicture().shapes)
    if (const auto* const text = std::get_if<DrawnText>(&shape.shape)) texts += text->text;
  EXPECT_GE(texts.Find(L"24.00m"), 0) << texts;
}

// Their rails have a width in millimetres.
TEST_F(DrawingTest, StairsAreDrawnAfreshWhenTheUnitOfTheDrawingChanges) {
  // One figure for the whole picture: the distance from first to last point, summed over all
  // paths. It changes when the rails are drawn with another width.
  const auto lengthOfLines = [] {
    double length = 0;
    for (const auto& shape : EntitiesOf<AcDbEntity>().at(0)->GetPicture().shapes)
      if (const auto* const path = std::get_if<DrawnPath>(&shape.shape))
        length += path->vertices.front().distanceTo(path->vertices.back());
    return length;
  };
  Run(L"run STAIR RECT 0,0 . . . \"9,9\" . . 0 1 5");
  const double before = lengthOfLines();
  Run(L"set METRES 1");
  EXPECT_GT(std::abs(lengthOfLines() - before), 10);
  Run(L"set METRES 0");
  // Going back must give the first picture again, so nothing may be left over from the drawing in
  // metres.
  EXPECT_NEAR(lengthOfLines(), before, 1e-6);
}

TEST_F(DrawingTest, ADamagedStairEndsSomewhere) {
  // SETFIELD writes the field directly and passes by the checks in MakeStair, so the picture
  // itself has to set a limit to the steps.
  Run(L"run STAIR LINE 0,0 . . . \"12\" . . 0 1 5\nrun SETFIELD L steps=100000000 .");
  EXPECT_LT(EntitiesOf<AcDbEntity>().at(0)->GetPicture().shapes.size(), 10000u);
}

TEST_F(DrawingTest, LayersAndLineTypesAreGivenByName) {
  Run(L"run LAYER M DOTE S 0 .\nrun LINE 0,0 1,0 .\nrun SETFIELD L layer=DOTE linetype=Continuous .");
  EXPECT_STREQ(EntitiesOf<AcDbEntity>().at(0)->layer(), L"DOTE");
  // Must come before the next run: HasPrinted would find the refusals that follow.
  EXPECT_FALSE(HasPrinted(L"值无效"));
  // There is no layer NONE, and DOTE names a layer but no line type, so both are refused and the
  // old layer stays.
  Run(L"run SETFIELD L layer=NONE linetype=DOTE .");
  EXPECT_STREQ(EntitiesOf<AcDbEntity>().at(0)->layer(), L"DOTE");
  EXPECT_TRUE(HasPrinted(L"值无效: layer"));
  EXPECT_TRUE(HasPrinted(L"值无效: linetype"));
}

TEST_F(DrawingTest, FieldsAreThoseOfTheClickedEntityOrTheLast) {
  // The first column is 400 wide about 0,0, so the pick at 200,0 hits its edge. The dot after the
  // second SETFIELD is Enter, which takes the column made last.
  Run(L"run COLUMN . 0,0 400 400 .\nrun COLUMN . 5000,0 400 400 .\nrun SETFIELD\npick 200,0\ntext width=500\n"
      L"enter\nrun SETFIELD . width=600 .\nrun LISTFIELD\npick 200,50");
  const auto columns = EntitiesOf<TDbColumn>();
  EXPECT_EQ(columns.at(0)->GetColumnData().width, 500);
  EXPECT_EQ(columns.at(1)->GetColumnData().width, 600);
  // The line break in front makes sure that the whole name is width and not the end of a longer
  // one.
  EXPECT_TRUE(HasPrinted(L"\nwidth=500"));
}

// The opening is chosen with its wall, and still follows it.
TEST_F(DrawingTest, FieldsAreSetInAllThatWasChosen) {
  Run(L"run WALL . . . 0,0 6000,0 .\nrun OPENING 1 3000,0 1800 1500 900 0 .\nrun COLUMN . 0,5000 400 400 .");
  // Wall and opening are chosen and the column is not, so Enter in SETFIELD takes these two and
  // not the last entity.
  SetFirstSelection({Entities()[0], Entities()[1]});
  Run(L"run SETFIELD . ｃｏｌｏｕｒ＝３ leftWidth=60 rightWidth=60 nonsense=1 .");
  const auto openings = EntitiesOf<TDbOpening>();
  // The wall is now 60 + 60 = 120 thick. The opening was open at the same time and learns this
  // only because SetFields closes it before the wall.
  EXPECT_EQ(openings.at(0)->GetOpeningData().wallThickness, 120);
  EXPECT_EQ(openings[0]->colorIndex(), 3);
  EXPECT_EQ(EntitiesOf<TDbWall>().at(0)->colorIndex(), 3);
  // 256 is the colour by layer, so the column was left alone.
  EXPECT_EQ(EntitiesOf<TDbColumn>().at(0)->colorIndex(), 256);
  EXPECT_TRUE(HasPrinted(L"已修改 2 个对象"));
  EXPECT_TRUE(HasPrinted(L"已修改 1 个对象"));
  const std::wstring refusal = L"无效: nonsense";
  // First and last place are the same when the refusal is printed once for both entities. They
  // would also agree if it were missing, which is why the next line looks for it.
  EXPECT_EQ(Transcript().find(refusal), Transcript().rfind(refusal));
  EXPECT_TRUE(HasPrinted(refusal.c_str()));
  Run(L"run SETFIELD L colour=4 .");
  EXPECT_EQ(EntitiesOf<TDbColumn>()[0]->colorIndex(), 4);
}

TEST_F(DrawingTest, ABlockTakenApartGivesWhatItHoldsHoweverItWasCut) {
  // The two lines at x = 5000 and beyond lie outside the clip, which ends at 4000, and must come
  // back all the same.
  Run(L"run WALL . . . 0,0 6000,0 6000,4000 0,4000 0,0 .\nrun EXPLODE ALL .\n"
      L"run LINE 5000,1000 5000,2000 5500,2000 .\nrun BLOCK B 0,0 ALL .\nrun INSERT B 0,0 . .\n"
      L"run CLIP 120,2000 -500,-500 4000,5000 .\nrun EXPLODE ALL .");
  // Two faces for each of the four walls.
  EXPECT_EQ(EntitiesOf<AcDbPolyline>().size(), 8u);
  EXPECT_EQ(EntitiesOf<AcDbLine>().size(), 2u);
}
