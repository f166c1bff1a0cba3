// Radius and diameter of whatever is round.
#include "platform/kernel/entities/dimension/dimension.h"
#include "platform/kernel/entities/dimension/radius_dimension.h"
#include "testing/module_test.h"

TEST_F(ModuleTest, RadiusAndDiameterOfRoundThings) {
  // The arc wall has its centre at 23000,0 and an axis radius of 3000, with faces at 3120 and
  // 2880. The polyline's bulge of -0.414213562 is a quarter turn over a chord of 3000, so its
  // radius is 3000 / sqrt(2) = 2121.32. Inserting block P moves it by -30000 in x, which puts the
  // middle of that arc at 3621.32,-7500.
  Run(L"run UCS Z 30\nrun ARC 3000,0 2121.3203,2121.3203 0,3000\nrun CIRCLE 10000,0 600\n"
      L"run WALL . . . 26000,0 A 25121.3203,2121.3203 23000,3000 .\nrun COLUMN 2 30000,0 1000 1000 .\n"
      L"run COLUMN 1 40000,0 400 400 .\nrun PLINE 30000,-6000 33000,-6000 B -0.414213562 33000,-9000 B 0 "
      L"30000,-9000 C\nrun BLOCK P 30000,-6000\npick 30000,-7000\nenter\nrun INSERT P 0,-6000 1 0");
  const struct {
    const wchar_t *command, *pick, *text;
    bool outwards;
  } cases[] = {
      {L"TDimRad", L"2121.3203,2121.3203", L"R3000", false},
      {L"TDimRad", L"10600,0", L"R600", true},
      {L"TDimDia", L"10000,600", L"%%c1200", true},
      {L"TDimRad", L"3621.32034,-7500", L"R2121", false},  // in a block
      {L"TDimRad", L"25206.173,2206.173", L"R3120", false},
      {L"TDimRad", L"25036.467,2036.467", L"R2880", false},
      {L"TDimRad", L"30500,0", L"R500", true},  // where two arcs of its outline meet
      {L"TDimRad", L"29500,0", L"R500", true},
  };
  for (const auto& c : cases) {
    Run(CString(L"run ") + c.command + L"\npick " + c.pick);
    const auto* const dimension = EntitiesOf<TDbRadiusDim>().back();
    EXPECT_EQ(dimension->GetText(), c.text) << CString(c.pick);
    EXPECT_EQ(dimension->GetDimLen() < 0, c.outwards) << CString(c.pick);
  }
  // From the outer face of a wall the text stands behind the inner one, in a block as well.
  Run(L"run WALL . . . 56000,0 A 55121.3203,2121.3203 53000,3000 .\nrun BLOCK W 0,0 L .\n"
      L"run INSERT W 0,0 1 0\nrun TDimRad\npick 55206.173,2206.173");
  // at(4) is the R3120 case of the table above, back() the wall in block W. A case put in before
  // the former shifts its index.
  for (const auto* const outer : {EntitiesOf<TDbRadiusDim>().at(4), EntitiesOf<TDbRadiusDim>().back()}) {
    const std::unique_ptr<TSubText> text(outer->GetSubText(0));
    TADSGePoint3d low, high;
    text->GetExtent2d(low, high);
    EXPECT_EQ(outer->GetText(), L"R3120");
    // The middle of the text plus half its width, from the centre, has to stay short of the inner
    // face.
    EXPECT_LT(outer->GetTextPos().Distance2d(outer->GetDimCenter()) + (high.x - low.x) / 2, 2880);
  }
  // The square column is picked on a straight edge and at its middle; 0,-7500 lies on the straight
  // left side of the polyline in block P.
  const std::pair<const wchar_t*, const wchar_t*> refusals[] = {{L"40200,50", L"点取位置不是柱子的圆弧部位!"},
                                                                {L"40000,0", L"请恰当的点取柱子位置!"},
                                                                {L"0,-7500", L"请选择弧线!"},
                                                                {L"60000,1000", L"请选择弧线!"}};
  // Twice as high, the circle of radius 500 becomes an ellipse with its top at 60000,1000, so it
  // no longer counts as round.
  Run(L"run CIRCLE 60000,0 500\nrun BLOCK E 60000,0 L .\nrun INSERT E 60000,0 1 0\nrun SETFIELD L scaleY=2 "
      L".");
  for (const auto& [pick, message] : refusals) {
    Run(CString(L"run TDimRad\npick ") + pick);
    EXPECT_TRUE(HasPrinted(message)) << CString(message);
  }
  // The extra one belongs to the wall in block W; a refusal must leave no dimension behind.
  EXPECT_EQ(EntitiesOf<TDbRadiusDim>().size(), std::size(cases) + 1);
}

TEST_F(ModuleTest, DetailsTellHalfMillimetres) {
  const auto texts = [&](const wchar_t* scale) {
    Run(CString(L"set PRINTSCALE ") + scale +
        L"\nrun CIRCLE 0,0 2.5\nrun TDimDia\npick 2.5,0\nrun CIRCLE 0,0 6.25\n" +
        L"run TDimRad\npick 6.25,0\nrun TDimMP 0,0 212.5,0 200,-100 287.5,0 .");
    // Labels of the earlier call stay in the drawing, so the newest ones are read from the end.
    const auto round = EntitiesOf<TDbRadiusDim>();
    const auto* const chain = EntitiesOf<TDbDimension2>().back();
    return round[round.size() - 2]->GetText() + L" " + round.back()->GetText() + L" " + chain->GetText(0) +
           L" " + chain->GetText(1);
  };
  // At 20 a decimal shows where there is one: 6.25 gives 6.3. At 25 212.5 becomes 213, yet the
  // second part stays 287.5 - 212.5 = 75.
  EXPECT_EQ(texts(L"20"), L"%%c5 R6.3 212.5 75");
  EXPECT_EQ(texts(L"25"), L"%%c5 R6 213 75");
}

// The view's scale of 50 counts: the arc's radius of 60 reads 3000, its half circle pi * 3000 =
// 9425, and the rectangle's side of 60 reads 3000.
TEST_F(ModuleTest, OverAViewSizesAreThoseOfTheBuilding) {
  Run(L"run LAYOUT N A\nrun LAYOUT V 0,0 400,280 50\nrun ARC 160,100 100,160 40,100\n"
      L"run TDimRad\npick 57.573593,142.426407\nrun TDimDia\npick 142.426407,142.426407\n"
      L"run TDimArc\npick 100,160\npt 100,180\npt 100,180\nenter\nrun ERASE\npick 100,160\nenter\n"
      L"run RECTANG 200,100 260,130\nrun TQuickDim\npick 230,100\nenter\ntext T\npt 230,200");
  EXPECT_EQ(EntitiesOf<TDbRadiusDim>().at(0)->GetText(), L"R3000");
  EXPECT_EQ(EntitiesOf<TDbRadiusDim>().at(1)->GetText(), L"%%c6000");
  EXPECT_EQ(EntitiesOf<TDbDimension2>().at(0)->GetText(0), L"9425");
  EXPECT_EQ(EntitiesOf<TDbDimension2>().at(1)->GetText(0), L"3000");
}
