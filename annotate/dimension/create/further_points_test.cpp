// The conversation about further points, with a chain of 3000 and 2000 from the origin.
#include "annotate/dimension/create/further_points.h"

#include <gmock/gmock.h>

#include "testing/dimension_lengths.h"
#include "testing/module_test.h"

using testing::ElementsAre;

TEST_F(ModuleTest, FurtherPointsAreAddedAndTakenBack) {
  const std::pair<const wchar_t*, std::vector<double>> talks[] = {
      {L"pt 1000,0\npt 6000,0\nenter", {1000, 2000, 2000, 1000}},
      {L"pt 1000,0\npt 6000,0\ntext U\ntext U\nexpect 请输入其他标注点<退出>\nesc", {3000, 2000}},
      // A point that the chain had before is no step that U takes back.
      {L"pt 1000,0\npt 3000,50\ntext U\nenter", {3000, 2000}},
      {L"pt 1000,0\ntext R\npt 4000,0\npt @500,0\nenter", {1000, 2000, 1500, 500}},
      {L"pt 1000,0\ntext R\nesc\npt @500,0\nenter", {1000, 500, 1500, 2000}},
  };
  for (const auto& [talk, lengths] : talks) {
    Run(L"run TDimMP 0,0 3000,0 1500,800 5000,0 .");
    const auto* const dimension = EntitiesOf<TDbDimension2>().back();
    const auto steps = Feed(talk);
    AddOtherDimPoints(dimension->objectId(), {5000, 0, 0});
    EXPECT_EQ(LengthsOf(*dimension), lengths) << CString(talk);
  }
  EXPECT_TRUE(HasPrinted(L"点取位置不合适!"));
}
