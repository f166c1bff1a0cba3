// Adding points to dimensions that stand in the drawing.
#include <gmock/gmock.h>

#include "platform/host/entities/dimensions.h"
#include "platform/host/entities/lines.h"
#include "platform/kernel/entities/dimension/dimension.h"
#include "platform/kernel/services/adding.h"
#include "testing/dimension_lengths.h"
#include "testing/module_test.h"

using testing::ElementsAre;

// Checks that points can be added to a chain that already stands, by editing it, by dividing one
// interval and by breaking a dimension of the host. SetUp draws a chain measured at x 0, 3000 and
// 5000 with its line at y 800, so each test starts from the lengths 3000 and 2000. Lengths reads
// the intervals back by the chain's index in the drawing.
class AddingPoints : public ModuleTest {
 protected:
  void SetUp() override {
    ModuleTest::SetUp();
    Run(L"run TDimMP\npt 0,0\npt 3000,0\npt 1500,800\npt 5000,0\nenter");
  }
  static std::vector<double> Lengths(int index = 0) {
    return LengthsOf(*EntitiesOf<TDbDimension2>().at(index));
  }
};

TEST_F(AddingPoints, AUserEditAddsAndTakesBack) {
  // The point 6000,50 differs from 6000,0 only across the dimension line and would add an interval
  // of no length. After the three U only 7000,0 counts: 7000 - 5000 gives the last 2000.
  Run(L"edit L\npt 1000,0\npt 6000,0\npt 6000,50\ntext U\ntext U\ntext U\npt 7000,0\nenter");
  EXPECT_THAT(Lengths(), ElementsAre(3000, 2000, 2000));
  EXPECT_TRUE(HasPrinted(L"点取位置不合适!"));
}

TEST_F(AddingPoints, OneIntervalIsDividedInsideOnly) {
  Run(L"run LAYER M OTHER LO OTHER .\nrun TDimDivide\npt 4000,800\npt 2000,0\npt 3000,0\npt 3500,0\npt "
      L"4500,0\ntext U\nenter");
  // Only the interval from 3000 to 5000 was picked, so 2000 and its own end 3000 divide nothing. U
  // takes 4500 back, and 3500 leaves 500 and 1500.
  EXPECT_THAT(Lengths(), ElementsAre(3000, 500, 1500));
  EXPECT_TRUE(HasPrinted(L"请点取区域内部!"));
  EXPECT_TRUE(EntitiesOf<AcDbLine>().empty());
}

TEST_F(AddingPoints, DimensionsOfTheHostAreConverted) {
  auto* const host = new AcDbRotatedDimension(0, {0, 5000, 0}, {4000, 5300, 0}, {0, 6000, 0});
  host->setDimensionText(L"own");
  VekExport::AddToCurrentSpace(host);
  Run(L"run TBreakDim\npt 1000,6000\npt 9000,0\nenter");
  // Index 0 is the chain of SetUp.
  const auto* const converted = EntitiesOf<TDbDimension2>().at(1);
  EXPECT_THAT(Lengths(1), ElementsAre(4000, 5000));
  EXPECT_EQ(converted->GetText(0), L"own");
  AcGePoint3d start;
  converted->getStartPoint(start);
  EXPECT_LT(start.distanceTo({0, 6000, 0}), 1e-6);
  EXPECT_TRUE(EntitiesOf<AcDbDimension>().empty());
}
