// Dimensions lined up: by length, by position, to a reference, at one spacing.
#include <gmock/gmock.h>

#include "platform/host/drawing/tables.h"
#include "platform/host/entities/dimensions.h"
#include "platform/kernel/entities/dimension/dimension.h"
#include "platform/kernel/services/adding.h"
#include "platform/kernel/services/entity_sets.h"
#include "platform/kernel/services/styles.h"
#include "testing/module_test.h"

using testing::ElementsAre;

class LinedUpDimensions : public ModuleTest {
 protected:
  // Two rows that differ in everything, and one of the host; the second runs backwards.
  void SetUp() override {
    ModuleTest::SetUp();
    Run(L"run TDimMP 0,0 3000,0 1500,800 .\nrun TDimMP 7000,300 4000,300 5500,1500 .");
    host_ = new AcDbRotatedDimension(0, {8000, -200, 0}, {11000, -100, 0}, {0, 1000, 0});
    VekExport::AddToModelSpace(host_, 1, 0);
  }
  // y of the dimension lines, and of where the first extension lines begin.
  static std::vector<double> Lines() {
    std::vector<double> lines;
    for (const auto* const dimension : EntitiesOf<TDbDimension2>()) {
      AcGePoint3d start;
      dimension->getStartPoint(start);
      lines.push_back(std::round(start.y));
    }
    return lines;
  }
  static std::vector<double> Starts() {
    std::vector<double> starts;
    for (const auto* const dimension : EntitiesOf<TDbDimension2>())
      starts.push_back(std::round(dimension->GetLocation().y));
    return starts;
  }
  AcDbRotatedDimension* host_ = nullptr;
};

TEST_F(LinedUpDimensions, ByLengthAndByPosition) {
  Run(L"run TArrangeDimLen ALL .\nmove 0,-900\npt 0,-500");
  EXPECT_THAT(Starts(), ElementsAre(-500, -500));
  EXPECT_THAT(Lines(), ElementsAre(800, 1500));
  EXPECT_EQ(host_->xLine1Point().y, -500);
  EXPECT_EQ(host_->dimLinePoint().y, 1000);
  Run(L"run TArrangeDimPos\ntext Q\npick 2500,800\ntext ALL\nenter");
  EXPECT_THAT(Lines(), ElementsAre(800, 800));
  EXPECT_EQ(host_->dimLinePoint().y, 800);
  // Given up in the drag, nothing moves and all shows again.
  Run(L"run TArrangeDimPos ALL .\nmove 0,3000\nesc\nrun TDimMP 0,5000 0,8000 -800,6000 .");
  EXPECT_THAT(Lines(), ElementsAre(800, 800, 5000));
  Run(L"run TArrangeDimPos ALL .");
  EXPECT_TRUE(HasPrinted(L"尺寸线的方向不同，无法位置取齐!"));
}

TEST_F(LinedUpDimensions, BothAtOnceOrAsAReference) {
  Run(L"run TArrangeDim ALL .\npt 0,-300\npt 0,2000");
  EXPECT_THAT(Lines(), ElementsAre(2000, 2000, 2000));  // the host's was converted
  EXPECT_THAT(Starts(), ElementsAre(-300, -300, -300));
  Run(L"run TArrangeDim ALL .\nenter\nenter");
  EXPECT_THAT(Lines(), ElementsAre(2000, 2000, 2000));
  Run(L"run TDimMP 0,5000 3000,5000 1500,6000 .\nrun TArrangeDim\ntext Q\npick L\ntext ALL\nenter\nrun "
      L"TArrangeDim\ntext "
      L"Q\nenter");
  EXPECT_THAT(Lines(), ElementsAre(6000, 6000, 6000, 6000));
  EXPECT_THAT(Starts(), ElementsAre(5000, 5000, 5000, 5000));
}

TEST_F(LinedUpDimensions, AtOneSpacing) {
  Run(L"run TDimMP 0,0 3000,0 1500,-900 .\nrun TDimIsometry\npick 2500,800\ntext ALL\nenter\ntext 1000");
  EXPECT_THAT(Lines(), ElementsAre(800, 1800, -200));
}
