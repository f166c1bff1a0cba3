// Symbols made by their fields, as scripts do it.
#include <numbers>

#include "platform/kernel/entities/symbol/in_sight.h"
#include "platform/kernel/entities/symbol/leader.h"
#include "testing/drawing_test.h"

// Checks that SYMBOL reads fields in the coordinates of the user and stores them in those of the
// world. The UCS has its origin at 1000,0 and its x axis along the world's y, so a point x,y lands
// at 1000 - y, x and each angle grows by 90 degrees.
class MakeSymbolTest : public DrawingTest {};

TEST_F(MakeSymbolTest, FieldsCountInTheUsersCoordinates) {
  Run(LR"(
    run UCS 1000,0 1000,100
    run SYMBOL VEK_MULTILEADER vertexes=1 vertex=0,0 leaderPoint=500,300 textBaseLen=20 "text1=two words" .
    run SYMBOL VEK_TEXT location=10,20 rotation=30 "text=a\nb" .
    run SYMBOL VEK_TDBINSIGHT position=0,0 rotation=45 .)");
  const auto* leader = EntitiesOf<TDbSymbMultiLeader>().at(0);
  EXPECT_EQ(leader->GetText1(), L"two words");
  // From 500,300: 1000 - 300 = 700 and 500.
  EXPECT_EQ(AcGePoint3d(leader->GetLeaderPoint()), AcGePoint3d(700, 500));
  EXPECT_EQ(AcGePoint3d(leader->GetTextBasePoint()), AcGePoint3d(700, 2500));
  const auto* text = EntitiesOf<TDbText>().at(0);
  EXPECT_EQ(text->GetText(), L"a\r\nb");
  // 30 + 90 = 120 degrees.
  EXPECT_NEAR(text->GetRotation(), 2 * std::numbers::pi / 3, 1e-9);
  const TADSGePoint3d tip = EntitiesOf<TDbInSight>().at(0)->GetGripPoint(1) - TADSGePoint3d(1000, 0);
  // 45 + 90 = 135 degrees; a symbol turned twice would point to 225.
  EXPECT_NEAR(std::atan2(tip.y, tip.x), 3 * std::numbers::pi / 4, 1e-9);

  Run(L"run SYMBOL VEK_NOTHING\nrun SYMBOL VEK_TEXT colour=x .");
  EXPECT_TRUE(HasPrinted(L"没有此对象类型: VEK_NOTHING"));
  EXPECT_TRUE(HasPrinted(L"没有此字段或值无效: colour"));
}
