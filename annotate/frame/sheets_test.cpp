// What one measures on a sheet.
#include "annotate/frame/sheets.h"

#include "platform/kernel/entities/dimension/dimension.h"
#include "testing/module_test.h"

TEST_F(ModuleTest, ViewsShowThePlanUprightInItsUnit) {
  Run(L"set METRES 1\nrun UCS 100,50 108,56\nrun PLINE 0,0 9,0 .\nrun LAYOUT N A\n"
      L"run UCS M 20,10\nrun LAYOUT V -20,-10 180,90 C 9,0 100\nrun UCS W\nrun TDimMP 10,50 100,50 50,30 .");
  Run(L"run TDimMP 0,200 420,200 200,220 .");
  EXPECT_EQ(EntitiesOf<TDbDimension2>().at(0)->GetText(0), L"9000");
  EXPECT_EQ(EntitiesOf<TDbDimension2>().at(1)->GetText(0), L"420") << "on the paper";
  const PlanFrame plan({10, 50, 0});
  EXPECT_EQ(plan.toUcs * AcGePoint3d(10, 50), AcGePoint3d());
  EXPECT_EQ(plan.toWorld * AcGePoint3d(10, 50), AcGePoint3d(100, 50));
  // Beside the view, and in the plan itself, places are what they are.
  EXPECT_EQ(PlanFrame({10, 150, 0}).toWorld, AcGeMatrix3d());
  Run(L"set TILEMODE 1");
  EXPECT_EQ(PlanFrame({10, 50, 0}).toWorld, AcGeMatrix3d());
}
