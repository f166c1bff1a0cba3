// Holes in walls, dimensioned and labelled.
#include <gmock/gmock.h>

#include <cmath>

#include "annotate/dimension/building/holes/hole_label_text.h"
#include "annotate/frame/system_variables.h"
#include "platform/kernel/entities/dimension/dimension.h"
#include "platform/kernel/entities/symbol/leader.h"
#include "platform/kernel/services/options.h"
#include "testing/module_test.h"

using testing::ElementsAre;

class Holes : public ModuleTest {
 protected:
  static std::vector<CString> Dimensions() {
    std::vector<CString> all;
    for (const auto* dimension : EntitiesOf<TDbDimension2>()) {
      CString texts;
      for (int i = 0; i < dimension->GetSegmentNum(); i++) texts += (i ? L" " : L"") + dimension->GetText(i);
      all.push_back(texts);
    }
    return all;
  }
  static std::vector<CString> Labels() {
    std::vector<CString> all;
    for (const auto* label : EntitiesOf<TDbSymbMultiLeader>()) {
      TADSGePointList vertexes;
      label->GetLeaderVertexes(vertexes);
      const CString text = Formatted(L"%s/%s %d", label->GetText1(), label->GetText2(), vertexes.Length());
      all.push_back(text);
    }
    return all;
  }
  // Three holes; the second is round and stands above the first but for its middle.
  static constexpr wchar_t kWall[] =
      L"run WALL . . . 0,0 9000,0 .\nrun WALL . . . 0,-2000 0,2000 .\nrun OPENING 2 2000,0 800 600 300 0 .\n"
      L"run OPENING 2 4000,0 200 200 1800 0 .\nrun SETFIELD L data.holeType=1 .\n"
      L"run OPENING 2 4000,0 1000 200 300 0 .\n";
};

TEST_F(Holes, AreMeasuredFromWhatIsNearest) {
  // From the wall; the wide hole above the small one has a row of its own. In a block as in the drawing.
  for (const wchar_t* const place : {L"run BLOCK B 0,0 ALL .\nrun INSERT B 0,0 1 0 .\n", L""}) {
    acDocManager->New();
    Run(CString(kWall) + place + L"run TCaveSize ALL .");
    EXPECT_THAT(Dimensions(), ElementsAre(L"3380 1000", L"1480 800 1600"));
  }
  // An axis through a hole does not count for it.
  Run(L"run ERASE L .\nrun ERASE L .\nrun LAYER M DOTE C 1 . L DOTE . .\nrun LINE 8900,-900 8900,900 .\nrun "
      L"LINE "
      L"2000,-900 2000,900 .\nrun LAYER S 0 .\nrun TCaveSize\ndlg 6307 click 6309 click 6315\ntext "
      L"ALL\nenter");
  EXPECT_THAT(Dimensions(), ElementsAre(L"1500 1000", L"400 400 1600"));
  Run(L"run TCaveSize\ndlg 6307 click 6316 type 6313 \"0\" click 6309\nbox 1\nesc");
  // A column that is flush with the wall.
  Run(L"run NEW\nrun WALL . . . 0,0 9000,0 .\nrun COLUMN . 4000,0 400 240 .\nrun OPENING 2 2500,0 800 600 "
      L"300 0 "
      L".\nrun TCaveSize\ndlg 6307 click 6310\ntext ALL\nenter");
  EXPECT_THAT(Dimensions(), ElementsAre(L"800 900"));
  // The wall across the end, also where a window goes round the corner.
  Run(L"run NEW\nrun WALL . . . 0,0 9000,0 9000,4000 .\nrun CORNERWINDOW 9000,0 600 600 1500 .\n"
      L"run OPENING 2 7500,0 800 600 300 0 .\nrun TCaveSize ALL .");
  EXPECT_THAT(Dimensions(), ElementsAre(L"800 980"));
  // In a round wall each along its own opening.
  Run(L"run NEW\nrun WALL . . . 12000,0 A 0,12000 -12000,0 .\nrun OPENING 2 0,12000 800 600 300 0 .\n"
      L"run OPENING 2 7200,9600 800 600 300 0 .\nrun TCaveSize ALL .");
  EXPECT_THAT(Dimensions(), ElementsAre(L"11600 800", L"9200 800"));
}

TEST_F(Holes, AreMeasuredBesideOtherRows) {
  // On the usual side, on the other side of the wall, then beyond the first.
  Run(L"run WALL . . . 0,0 6000,0 .\nrun OPENING 2 2000,0 800 600 300 0 .\n"
      L"run TCaveSize ALL .\nrun TCaveSize ALL .\nrun TCaveSize ALL .");
  std::vector<double> heights;
  for (const auto* const dimension : EntitiesOf<TDbDimension2>())
    heights.push_back(dimension->GetDimCurve().StartPoint().y);
  ASSERT_THAT(heights, testing::SizeIs(3));
  EXPECT_LT(heights[0] * heights[1], 0);
  EXPECT_NEAR(std::fabs(heights[2]), std::fabs(heights[0]) + 800, 1e-6);
  EXPECT_GT(heights[0] * heights[2], 0);
  // With no distance between rows there is no beyond.
  const ScopedDoubleOverride distance(g_dMultDimDist, 0);
  Run(L"run TCaveSize ALL .");
  EXPECT_EQ(EntitiesOf<TDbDimension2>().size(), 4u);
}

TEST_F(Holes, HaveLabels) {
  Run(CString(kWall) +
      L"run OPENING 2 7000,0 800 600 300 0 .\nrun THoleDim\npick 1600,50\npick L\nenter\npt "
      L"3000,3000\nesc");
  EXPECT_THAT(Labels(), ElementsAre(L"留洞800*600/洞底标高0.300M 2"));
  // Where one of its holes has changed, the label turns red, even if that one alone is chosen; with both it
  // is right again. The user's own notes stay.
  Run(L"run TLeader\ndlg 1022 type 1032 \"见结施-05\" type 1035 \"防火封堵\"\npt 2000,0\npt 1500,-1800\npt "
      L"500,-1800\nenter\nenter");
  const auto* const label = EntitiesOf<TDbSymbMultiLeader>()[0];
  const int usual = label->m_nTextColor;
  for (const double height : {500, 600}) {
    ObjectGuard<TDbOpening>(EntitiesOf<TDbOpening>().back()->objectId(), AcDb::kForWrite)
        ->EditOpeningData()
        .height = height;
    for (const wchar_t* const chosen : {L"pick 6600,50", L"text ALL"}) {
      Run(Formatted(L"run THoleDim\ndlg 6322 click 57238\n%s\nenter\nesc", chosen));
      EXPECT_THAT(Labels(), ElementsAre(L"留洞800*600/洞底标高0.300M 2", L"见结施-05/防火封堵 1"));
      EXPECT_EQ(label->m_nTextColor, height == 600 ? usual : 1);
    }
  }
  // Texts typed before are offered, the first one too.
  Run(L"run THoleDim\ndlg 6322 expect 57238 checked expect 57236 unchecked type 6323 \"预留\" click "
      L"6325\ndlg 6322 type 6323 \"孔\" click 6325\n"
      L"dlg 6322 choose 6323 \"预留\"\ndlg 6322 choose 6323 \"留洞\"\nesc");
}

TEST_F(Holes, LeaveLabelsThatOnlyPassThem) {
  // One that its wall left behind still is the hole's own, also after the settings lost a blank.
  Run(LR"(
    run WALL . . . 0,0 6000,0 .
    run WALL . . . 0,4000 6000,4000 .
    run OPENING 2 3000,0 800 600 1200 0 .
    run OPENING 2 3000,4000 500 500 1200 0 .
    run THoleDim
    dlg 6322 click 57236 type 6323 "留洞 "
    pick 2600,50
    enter
    pt 3000,7000
    pick 2750,4050
    enter
    pt 4000,7000
    esc
    run TLeader
    dlg 1022 type 1032 "KL1 250*500" type 1035 ""
    pt 3000,2000
    pt 3000,-2500
    pt 1000,-2500
    enter
    enter
    run MOVE
    pick 300,4120
    enter
    pt 0,0
    pt 0,300
    run SETFIELD
    pick 2600,50
    text width=1000
    enter
    run SETFIELD
    pick 2750,4350
    text width=700
    enter
    run THoleDim
    dlg 6322 click 57238
    pick 2650,4350
    enter
    esc)");
  EXPECT_THAT(Labels(), ElementsAre(L"留洞 800*600/洞底标高1.200M 1", L"留洞 700*500/洞底标高1.200M 1",
                                    L"KL1 250*500/ 1"));
  Run(L"run THoleDim\ndlg 6322 click 57238\ntext ALL\nenter\nesc");
  EXPECT_THAT(Labels(), ElementsAre(L"留洞 1000*600/洞底标高1.200M 1", L"留洞 700*500/洞底标高1.200M 1",
                                    L"KL1 250*500/ 1"));
  // One of two holes that share it is round now.
  Run(L"run NEW\nrun WALL . . . 0,0 9000,0 .\nrun OPENING 2 2000,0 800 600 1200 0 .\n"
      L"run OPENING 2 5000,0 800 600 1200 0 .\nrun THoleDim\ndlg 6322 click 57236\npick 1600,50\n"
      L"pick 4600,50\nenter\npt 3500,2500\nesc\nrun MOVE\npick 300,120\nenter\npt 0,0\npt 0,300\n"
      L"run SETFIELD\npick 4600,350\ntext data.holeType=1\nenter\n"
      L"run THoleDim\ndlg 6322 click 57238\ntext ALL\nenter\nesc");
  EXPECT_TRUE(HasPrinted(L"有同一标注对应的多个洞口参数不统一"));
}

TEST_F(Holes, HaveLabelsThatAreWrittenAnewWithinTheirWords) {
  TDbOpening hole;
  TOpeningData& data = hole.EditOpeningData();
  data.width = 800, data.height = 600, data.elevation = 2400;
  const CString cases[][4] = {
      {L"风管留洞600*400", L"洞底标高2.100M", L"风管留洞800*600", L"洞底标高2.400M"},
      {L"桥架200*100留洞600*400", L"洞底标高h+2.10", L"桥架200*100留洞800*600", L"洞底标高h+2.40"},
      {L"DN100套管Φ150(柔性)", L"孔中心标高：2100mm", L"DN100套管800*600(柔性)", L"孔中心标高：2700mm"},
      {L"留洞600*400*240", L"吊顶内h+50.0000", L"留洞800*600*240", L"吊顶内h+2400.0000"},  // a suffix
      {L"Φ150", L"底标高%%p0.000m", L"800*600", L"底标高2.400m"},
      {L"600*400", L"2", L"800*600", L"2.400"},
      {L"风管500*320，留洞大小(600*400)", L"见详图，顶标高2.10", L"风管500*320，留洞大小(800*600)",
       L"见详图，顶标高3.00"},
      {L"留洞600*400", L"洞中心H+2.3", L"留洞800*600", L"洞中心H+2.700"},
      // Ducts, pipes and storeys have numbers of their own.
      {L"600*400留洞(风管500*320)", L"管底标高2.200", L"800*600留洞(风管500*320)", L"管底标高2.200"},
      {L"风管500*320留600*400*240洞", L"标高2.100", L"风管500*320留800*600*240洞", L"标高2.100"},
      {L"风管500*320洞口：600*400", L"洞底标高1F+2.100", L"风管500*320洞口：800*600", L"洞底标高1F+2.100"},
      {L"桥架200*100，风管500*320", L"h+12层+2.1", L"桥架800*600，风管500*320", L"h+12层+2.1"},
      {L"洞口加筋2%%c12", L"顶标高+3，底标高+2.4", L"洞口加筋2%%c12", L"顶标高+3，底标高+2.4"},
      {L"留洞DN100", L"标高见建施-05", L"留洞DN100", L"标高见建施-05"}};
  for (const auto& [upper, lower, newUpper, newLower] : cases) {
    EXPECT_EQ(WithSize(upper, hole), newUpper);
    EXPECT_EQ(WithElevation(lower, hole), newLower);
  }
  EXPECT_EQ(WithSize(L"桥架200*100留洞Φ300(暂定)", hole, L"套管"), L"套管800*600(暂定)");
  data.m_wFlags |= TOpeningData::kHasDepth;
  data.depth = 150;
  for (const wchar_t* const old : {L"留洞600*400(暂定)", L"留洞600*400*120(暂定)"})
    EXPECT_EQ(WithSize(old, hole, {}, L""), L"留洞800*600*150");
}

TEST_F(Holes, KeepTheWordsOfTheirLabels) {
  // Of three trades; the lintel's size is none of a hole.
  Run(LR"(
    run WALL . . . 0,0 12000,0 .
    run OPENING 2 2000,0 600 400 2100 0 .
    run OPENING 2 5000,0 600 400 2100 0 .
    run OPENING 2 8000,0 600 400 2100 0 .
    run TLeader
    dlg 1022 type 1032 "GL1 240*180" type 1035 ""
    pt 2000,0
    pt 1000,-2000
    pt 500,-2000
    enter
    enter
    run THoleDim
    dlg 6322 click 57236 type 6323 "风管留洞"
    pick 1700,50
    enter
    pt 3000,2500
    dlg 6322 type 6323 "电缆留洞" click 6329 type 6330 "见电施"
    pick 4700,50
    enter
    pt 6000,2500
    dlg 6322 type 6323 "套管留洞" type 6330 "中心标高2.300"
    pick 7700,50
    enter
    pt 9000,2500
    esc)");
  for (auto* const hole : EntitiesOf<TDbOpening>()) {
    const ObjectGuard<TDbOpening> changed(hole->objectId(), AcDb::kForWrite);
    changed->EditOpeningData().width = 800;
    changed->EditOpeningData().elevation = 2200;
  }
  constexpr wchar_t kRefresh[] = L"run THoleDim\ndlg 6322 click 57238 %s\ntext ALL\nenter\nesc";
  Run(Formatted(kRefresh, L""));
  EXPECT_THAT(Labels(), ElementsAre(L"GL1 240*180/ 1", L"风管留洞800*400/洞底标高2.200M 1",
                                    L"电缆留洞800*400/见电施 1", L"套管留洞800*400/中心标高2.400 1"));
  // What is typed in the dialog is meant for all, also the words that it had; the next time they stay.
  Run(Formatted(kRefresh, L"type 6323 \"套管留洞\""));
  Run(Formatted(kRefresh, L"click 6318 type 6320 \"(暂定)\""));
  Run(Formatted(kRefresh, L""));
  EXPECT_THAT(Labels(),
              ElementsAre(L"GL1 240*180/ 1", L"套管留洞800*400(暂定)/洞底标高2.200M 1",
                          L"套管留洞800*400(暂定)/见电施 1", L"套管留洞800*400(暂定)/中心标高2.400 1"));
  // A label that tells the height is wrong once that of one of its holes differs, whatever the dialog says.
  Run(L"run NEW\nrun WALL . . . 0,0 9000,0 .\nrun OPENING 2 2000,0 600 400 2100 0 .\n"
      L"run OPENING 2 5000,0 600 400 2100 0 .\nrun THoleDim\ndlg 6322 click 57236 click 6324\npick 1700,50\n"
      L"pick 4700,50\nenter\npt 3500,2500\ndlg 6322 click 6329\nesc\n"
      L"run SETFIELD\npick 4700,50\ntext elevation=2250\nenter");
  Run(Formatted(kRefresh, L""));
  EXPECT_TRUE(HasPrinted(L"有同一标注对应的多个洞口参数不统一"));
}

TEST_F(Holes, OfAReferenceShareALabel) {
  Run(CString(kWall) +
      L"run OPENING 2 7000,0 800 600 300 0 .\nrun BLOCK plan 0,0 ALL .\nrun INSERT plan 0,0 . .\nrun "
      L"THoleDim\ndlg 6322 click 57236\npick 1600,50\npick 6600,50\npick 6600,50\nenter\npt 3000,3000\nesc");
  EXPECT_THAT(Labels(), ElementsAre(L"留洞800*600/洞底标高0.300M 2"));
}

TEST_F(Holes, AreLabelledOffWalls) {
  // At a wall that falls steeply: right below is taken by another one, right above is free. Whole sizes only.
  Run(L"run WALL . . . 0,0 1553,-5796 .\nrun OPENING 2 776,-2898 800 600 1200 0 .\nrun SETFIELD L "
      L"elevationBase=1 .\nrun WALL . . . 3000,-3300 4000,-3300 .\nrun THoleDim\ndlg 6322 click 57237 click "
      L"6331 "
      L"type 6333 \"12.5\" click 6331\nbox 1\nwindow 1000,-2000 500,-3800\nenter\nesc");
  EXPECT_THAT(Labels(), ElementsAre(L"留洞800*600/洞底标高1.200M 1"));
  const auto point = EntitiesOf<TDbSymbMultiLeader>()[0]->GetLeaderPoint();
  EXPECT_NEAR(point.x, 1936, 1);
  EXPECT_NEAR(point.y, -2587, 1);
  // Neighbours keep off each other.
  acDocManager->New();
  Run(L"run WALL . . . 0,0 12000,0 .\nrun OPENING 2 1500,0 300 300 2400 0 .\nrun OPENING 2 3000,0 300 300 "
      L"2400 0 "
      L".\nrun THoleDim\ndlg 6322 click 57237\ntext ALL\nenter\nesc");
  const auto labels = EntitiesOf<TDbSymbMultiLeader>();
  ASSERT_EQ(labels.size(), 2u);
  EXPECT_LT(labels[0]->GetLeaderPoint().y * labels[1]->GetLeaderPoint().y, 0);
}
