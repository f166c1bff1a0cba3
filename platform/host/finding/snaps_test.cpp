// Where the pointer snaps to.
#include "platform/host/finding/snaps.h"

#include "platform/host/editor/system_variables.h"
#include "testing/drawing_test.h"

TEST_F(DrawingTest, SnapsFindWhatUsersSeeAsEndsMiddlesAndCentres) {
  Run(LR"(
    set OSMODE 0
    run ARC 1000,0 707.107,707.107 0,1000
    run CIRCLE 5000,0 1000
    run CIRCLE 7015,0 1000
    run LINE 0,3000 100,3000 .)");
  CurrentView().Look({3500, 1500}, 5000);
  constexpr int usual = 37, middle = 2, centre = 4, foot = 128;
  const struct {
    int modes;
    AcGePoint3d pointer, base;
    std::optional<AcGePoint3d> found;
  } cases[] = {{middle, {707, 710}, {}, AcGePoint3d(707.1067, 707.1067)},
               {middle, {924, 383}, {}, {}},  // only a quarter of the arc
               {usual, {998, 3}, {}, AcGePoint3d(1000, 0)},
               {usual, {5000, 1001}, {}, AcGePoint3d(5000, 0)},
               {usual, {4000, 1}, {}, AcGePoint3d(5000, 0)},
               {centre, {6000, 1}, {}, AcGePoint3d(5000, 0)},  // the other circle passes near by
               {centre, {6014, 1}, {}, AcGePoint3d(7015, 0)},
               {foot, {60, 3000}, {50, 0}, AcGePoint3d(50, 3000)},
               {foot, {99, 3000}, {500, 0}, {}}};  // the foot lies beyond the end
  for (const auto& [modes, pointer, base, found] : cases) {
    SetVariable(L"OSMODE", modes);
    const auto snap = FindSnap(pointer, &base);
    EXPECT_EQ(snap.has_value(), found.has_value()) << modes << " " << pointer;
    if (!snap || !found) continue;
    EXPECT_LT(snap->point.distanceTo(*found), 0.01) << modes << " " << snap->point;
  }
}
