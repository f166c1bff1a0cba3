// Entities on their way to another place of a grip.
#include <gmock/gmock.h>

#include "testing/drawing_test.h"

// Drags the grip that two inserts of one nested block share and checks the preview as well as the
// result. The view's change callback notes what is previewed, and the extents show that both
// inserts moved.
TEST_F(DrawingTest, BlocksWithinBlocksShowWhileAGripIsDragged) {
  Run(LR"(
    run CIRCLE 0,0 300
    run BLOCK WC 0,0 L .
    run INSERT WC 0,0 1 0 .
    run RECTANG -500,-500 500,500
    run BLOCK BATH 0,0 ALL .
    run INSERT BATH 3000,0 1 0 .
    run INSERT BATH 3000,0 1 90 .
    run ZOOM A
    window 2000,-1000 4000,1000)");
  std::vector<int> wholes;  // of the shapes at the pointer
  CurrentView().onChange = [&](bool) {
    const auto& shapes = CurrentView().Shown().preview.shapes;
    // An empty preview leaves the list alone, so the shapes last shown outlive the end of the
    // drag.
    if (!shapes.empty()) wholes.clear();
    for (const auto& shape : shapes) wholes.push_back(shape.partOf);
  };
  Run(L"click 3000,0\nmove 4000,0\npt 5000,0");
  CurrentView().onChange = nullptr;
  EXPECT_THAT(wholes, testing::ElementsAre(0, -1, 1, -1));
  for (const auto id : Entities())
    EXPECT_EQ(AcDbEntity::cast(LiveObject(id))->GetPicture().Extents().minPoint().x, 4500);
}
