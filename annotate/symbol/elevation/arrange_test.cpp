// Height marks are raised and lined up; notes and indexes end on one vertical.
#include <gmock/gmock.h>

#include <cmath>

#include "platform/kernel/entities/symbol/elevation.h"
#include "platform/kernel/entities/symbol/index_pointer.h"
#include "platform/kernel/entities/symbol/leader.h"
#include "testing/module_test.h"

using testing::ElementsAre;

// Both helpers list the marks in the order in which EntitiesOf gives them, and the expectations
// below count on that being the order in which the scripts made them.
class ArrangedSymbols : public ModuleTest {
 protected:
  static std::vector<CString> Texts() {
    std::vector<CString> texts;
    for (const auto* mark : EntitiesOf<TDbSymbElevation>()) texts.push_back(mark->GetText());
    return texts;
  }
  // x, y and the free end of the base line.
  static std::vector<std::vector<int>> Places() {
    // One row for each mark. Whole drawing units are enough here, and rounding makes exact
    // matching possible. A mark without a base line gives its own x again as the third number.
    std::vector<std::vector<int>> places;
    for (const auto* mark : EntitiesOf<TDbSymbElevation>()) {
      TADSGePoint3d vertexes[7];
      mark->GetVertexes(vertexes);
      places.push_back({});
      for (const double value : {vertexes[0].x, vertexes[0].y, vertexes[4].x})
        places.back().push_back(static_cast<int>(std::lround(value)));
    }
    return places;
  }
};

TEST_F(ArrangedSymbols, HeightsAreRaisedAndNothingElse) {
  Run(LR"(
    run SYMBOL VEK_ELEVATION location=0,0 "text=0.000&(a)b$3.00000$屋面" standard=1 .
    run SYMBOL VEK_ELEVATION location=0,5000 text=6.99 prec2=1 .
    run SYMBOL VEK_ELEVATION location=0,9000 text=-0.45 archElev=0 lowText=1.000 .
    run SYMBOL VEK_ELEVATION location=0,-5000 text=±0.000 .
    run SYMBOL VEK_ELEVATION location=0,-9000 text=(3.600) .
    run SYMBOL VEK_ELEVATION location=0,-12000 text=±0.000=56.700 .
    run TChangeValElev
    dlg 1186 type 1340 "3.005"
    text ALL
    enter
    dlg 1186 click 1338 type 1340 "."
    box 1
    dlg 1186 expect 1340 "3.005"
    pick 0,0
    enter
    enter)");
  // 6.99 and 3.005 make 9.995, which shows as 10.00 at two decimals; -0.45 becomes 2.555. ±0.000
  // loses its sign and (3.600) its brackets. The first mark is taken by ALL and once more by the
  // pick after 1338, so it ends where it began, its five decimals kept. A text with = is no plain
  // number and stays.
  EXPECT_THAT(Texts(), ElementsAre(L"0.000&(a)b$3.00000$屋面", L"10.00", L"2.555", L"3.005", L"6.605",
                                   L"±0.000=56.700"));
  // The text of the first floor is the whole string as well, so = does not part floors.
  EXPECT_EQ(EntitiesOf<TDbSymbElevation>().back()->GetText(0), L"±0.000=56.700");
}

TEST_F(ArrangedSymbols, TheDifferenceIsMeasuredWhileTheSelectionWaits) {
  // The drawing counts in metres here, so the two points 2.5 apart give 2.500, and 1.000 becomes
  // 3.500.
  Run(LR"(
    set METRES 1
    run SYMBOL VEK_ELEVATION location=0,0 text=1.000 .
    run TChangeValElev
    dlg 1186 click 1337 click 1339
    pt 0,0
    pt 0,2.5
    dlg 1186 expect 1340 "2.500"
    pick 0,0
    enter
    dlg 1186 close)");
  EXPECT_THAT(Texts(), ElementsAre(L"3.500"));
}

TEST_F(ArrangedSymbols, MarksStandBelowEachOther) {
  Run(LR"(
    run UCS 1000,0 .
    run SYMBOL VEK_ELEVATION location=0,0 text=0 baseLine=1 baseLen=5 .
    run SYMBOL VEK_ELEVATION location=700,3000 text=3 baseLine=1 baseLen=5 .
    run SYMBOL VEK_ELEVATION location=100,6000 text=6 .
    run TArrangeElev ALL .
    pt 200,0
    pt -1000,0)");
  // The points are given in a UCS whose origin is at 1000: 200 puts the marks at 1200 and -1000
  // puts the ends of the base lines at 0. The heights y stay. The third mark has no base line.
  EXPECT_THAT(Places(), ElementsAre(ElementsAre(1200, 0, 0), ElementsAre(1200, 3000, 0),
                                    ElementsAre(1200, 6000, 1200)));
  // Enter leaves a step out; the mark's own vertical leaves its base line alone.
  Run(L"run TArrangeElev\ntext ALL\nenter\nenter\npt 200,0\nrun TArrangeElev ALL .\nesc");
  EXPECT_EQ(Places()[0][2], 0);
  // The mark picked after Q gives the vertical, 5000 in the UCS and 6000 in the world; the point
  // at 7000 then draws the base lines out to 8000.
  Run(L"run SYMBOL VEK_ELEVATION location=5000,0 text=0 .\nrun TArrangeElev\ntext Q\npick 5000,0\ntext "
      L"ALL\nenter\npt 7000,0");
  EXPECT_THAT(Places(), ElementsAre(ElementsAre(6000, 0, 8000), ElementsAre(6000, 3000, 8000),
                                    ElementsAre(6000, 6000, 6000), ElementsAre(6000, 0, 6000)));
  // Nothing to place where all are locked.
  Run(L"run LAYER LO SYMB_OTHER .\nrun TArrangeElev ALL .");
}

TEST_F(ArrangedSymbols, NotesAndIndexesEndOnOneVertical) {
  // The second index is made in a UCS turned by 0.01 degrees, which must still pass as the same
  // direction as the others.
  Run(LR"(
    run SYMBOL VEK_MULTILEADER vertexes=1 vertex=0,0 leaderPoint=500,300 textBaseLen=20 text1=a .
    run SYMBOL VEK_INDEXPOINTER startPoint=0,2000 turnPoint=9000,2500 textBaseLen=20 .
    run UCS Z 0.01
    run SYMBOL VEK_INDEXPOINTER startPoint=0,4000 turnPoint=5500,4500 textBaseLen=20 .
    run UCS W
    run TSymbAlign ALL .
    pt 5000,0)");
  EXPECT_NEAR(EntitiesOf<TDbSymbMultiLeader>()[0]->GetTextBasePoint().x, 5000, 1e-6);
  const auto indexes = EntitiesOf<TDbSymbIndexPointer>();
  EXPECT_NEAR(indexes[0]->GetTextBasePoint().x, 6000, 1e-6);  // its circle ends at 5000
  EXPECT_NEAR(indexes[1]->GetTextBaseLen(kPaper), 20, 1e-9);  // no room for its circle
  // Thirty degrees are too much: the directions differ and the command says so.
  Run(L"run UCS Z 30\nrun SYMBOL VEK_MULTILEADER vertexes=1 vertex=0,0 leaderPoint=500,300 textBaseLen=20 "
      L"text1=a .\nrun TSymbAlign ALL .\nesc");
  EXPECT_TRUE(HasPrinted(L"引出方向不一致"));
}
