// Dimension lines that follow the pointer.
#include "annotate/dimension/create/dimension_line.h"

#include "testing/own_drawing.h"

TEST_F(OwnDrawingTest, TheDimensionLineRunsThroughThePointer) {
  TDbDimension2 straight;
  straight.SetLocation({0, 0, 0});
  straight.AppendSegment(3000);
  TDbDimension2 arc;
  arc.SetAngular(1);
  arc.SetLocation({3000, 0, 0});
  arc.SetDimRadius(3000);
  arc.SetRotation(M_PI / 2);
  arc.AppendSegment(3000);
  AcArray<int> firstExtension;
  firstExtension.append(2);
  // Measured points on either side of the line, on the line, and one whose extension line starts beyond it.
  AcGePoint3dArray grips;
  for (auto* const dimension : {&straight, &arc})
    for (const double before : {600.0, 0.0, -600.0})
      for (const bool startsBeyond : {false, true})
        for (const double x : {500.0, 2900.0, 4000.0}) {
          dimension->SetDist2DimLine(before, kDrawn);
          if (startsBeyond) {
            dimension->getGripPoints(grips);
            dimension->moveGripPointsAt(firstExtension, {0, 2000, 0});
          }
          const TADSGePoint3d pointer(x, 900);
          ASSERT_TRUE(MoveDimLineTo(*dimension, pointer));
          EXPECT_NEAR(dimension->GetDimCurve().GetDist2Me(pointer), 0, 1e-6)
              << x << " from " << before << (startsBeyond ? ", begins beyond the line" : "");
        }
}
