// Break lines, cut lines and interior views.
#include <gmock/gmock.h>

#include "platform/host/drawing/tables.h"
#include "platform/host/entities/lines.h"
#include "platform/kernel/entities/symbol/break_lines.h"
#include "platform/kernel/entities/symbol/in_sight.h"
#include "testing/module_test.h"

using testing::ElementsAre;
using testing::SizeIs;

class CutLines : public ModuleTest {
 protected:
  static std::vector<std::pair<int, int>> Lines() {  // by their ends along x
    std::vector<std::pair<int, int>> lines;
    for (const auto* line : EntitiesOf<AcDbLine>())
      lines.emplace_back(std::lround(std::min(line->startPoint().x, line->endPoint().x)),
                         std::lround(std::max(line->startPoint().x, line->endPoint().x)));
    std::sort(lines.begin(), lines.end());
    return lines;
  }
  static constexpr wchar_t kLines[] = L"run LINE 0,500 8000,500 .\nrun LINE 0,9000 8000,9000 .\n";
};

TEST_F(CutLines, BreakLinesHaveTheirNumberOfBreaks) {
  Run(L"run TRupture\npt 0,0\ntext N\ntext 256\ntext 3\npt 5000,0\nrun TRupture\npt 0,0\npt 0,0");
  const auto lines = EntitiesOf<TDbSymbRupture>();
  ASSERT_THAT(lines, SizeIs(1));
  EXPECT_EQ(lines[0]->GetRuptureNum(), 3);
}

TEST_F(CutLines, CutAwayWhatLiesOutside) {
  // What the reach does not touch stays whole, and one U brings all of it back.
  Run(CString(kLines) + L"run TSymbCut\npt 5000,0\npt 5000,1000\npt 3000,500");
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
  EXPECT_THAT(Lines(), ElementsAre(std::pair(0, 3000), std::pair(0, 8000), std::pair(5000, 8000)));
  EXPECT_THAT(EntitiesOf<TDbSymbRupture>(), SizeIs(1));
}

TEST_F(CutLines, PolylinesBecomeCutLines) {
  Run(L"run PLINE 0,0 4000,0 4000,3000 0,3000 C\nrun TSymbCut\ntext S\npick 2000,0\ndlg 1058 click 1089\npt "
      L"2000,3000\ntext 2\nesc\ndlg 1058 click 1\nedit L\ndlg 1058 click 1115 click 1");
  const auto cuts = EntitiesOf<TDbSymbCut>();
  ASSERT_THAT(cuts, SizeIs(1));
  EXPECT_EQ(cuts[0]->GetEdgeType(2), 2);
  EXPECT_TRUE(cuts[0]->IsHideLine());
}

TEST_F(CutLines, InteriorViewsLookToTheirSides) {
  Run(L"run TInsight\npt 0,0\ndlg 1196 type 1418 \"a\" choose 1418 \"a\" choose 1418 \"A\"\ndlg 1196 click "
      L"1425 type 1420 \"12\" type 1414 \"\"\npt 9000,0\nesc");
  const auto views = EntitiesOf<TDbInSight>();
  ASSERT_THAT(views, SizeIs(4));
  EXPECT_EQ(views[0]->GetNumberText() + views[0]->GetNumberRightText(), L"AB");
  for (int i = 1; i < 4; i++) EXPECT_EQ(views[i]->GetMapNoText(), L"12");
}
