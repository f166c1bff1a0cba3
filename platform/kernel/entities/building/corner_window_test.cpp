// Windows round a corner, and the two walls that hold them.
#include "platform/kernel/entities/building/corner_window.h"

#include <algorithm>

#include "platform/kernel/entities/building/opening.h"
#include "platform/kernel/entities/building/wall.h"
#include "platform/kernel/services/entity_sets.h"
#include "testing/own_drawing.h"

namespace {

// Checks a corner window against the two walls that hold it: what it cuts out of them, how it
// follows them and how it leaves them. The fixture draws walls along +x and +y that meet at (5000,
// 0), and adds a window with legs of 900 and 600. The walls are 200 thick to the left of their
// direction and 100 to the right, so the inner faces meet at (4800, 200) and the outer ones at
// (5100, -100).
class CornerWindow : public OwnDrawingTest {
 protected:
  static AcDbObjectId Wall(const TADSGePoint3d& from, const TADSGePoint3d& to) {
    auto* wall = new TDbWall;
    wall->EditWallData().SetWidths(200, 100);
    wall->EditWallData().SetBaseLine({from, to, 0, 0});
    return wall->AddToMSpace(1);
  }
  AcDbObjectId lower_ = Wall({0, 0}, {5000, 0}), upright_ = Wall({5000, 0}, {5000, 4000}), window_ = [] {
    auto* window = new TDbCornerWin;
    window->SetCorner({5000, 0}, 900, 600);
    return window->AddToMSpace(1);
  }();

  static const CornerPlace& PlaceOf(AcDbObjectId window) {
    return TDbCornerWin::cast(LiveObject(window))->GetPlace();
  }
  // How far the window's leg reaches from the corner, in the wall's own running direction; 0: it has none.
  static double LegIn(AcDbObjectId wall) {
    TDPtrList<TOpeningData> openings;
    TDbWall::cast(LiveObject(wall))->GetOpenings(openings);
    // Two openings would also give 0, so a window cut twice into a wall fails the length checks.
    if (openings.Length() != 1) return 0;
    EXPECT_EQ(openings.At(0)->kind, TOpeningData::kCorner);
    TADSGePoint3d start, end;
    openings.At(0)->GetSidePoints(start, end);
    return start.Distance2d(end);
  }
  void Move(const std::vector<AcDbObjectId>& parts, double x, double y) {
    // One undo step encloses the whole move, so the parts count as moved together.
    drawing_.undoBegin();
    for (const AcDbObjectId part : parts)
      ObjectGuard<AcDbEntity>(part, AcDb::kForWrite)->transformBy(AcGeMatrix3d::translation({x, y, 0}));
    drawing_.undoEnd();
  }
};

TEST_F(CornerWindow, TakesItsVolumeOutOfBothWallsTogether) {
  const auto volume = [&] {
    return TDbWall::cast(LiveObject(lower_))->GetVolume() + TDbWall::cast(LiveObject(upright_))->GetVolume();
  };
  const double left = volume();
  ObjectGuard<AcDbEntity>(window_, AcDb::kForWrite)->erase();
  // The L of both walls covers 5100 * 300 + 300 * 3800 = 2.67e6, which at a height of 3000 makes
  // 8010e6. The window takes 1200 * 300 + 600 * 300 = 540000 over its height of 1500, or 810e6.
  EXPECT_NEAR(left, 7200e6, 1e4);
  EXPECT_NEAR(volume(), 8010e6, 1e4);
}

TEST_F(CornerWindow, CutsBothWallsFromTheInnerCorner) {
  EXPECT_DOUBLE_EQ(PlaceOf(window_).inner[0].x, 5000 - 200 - 900);
  EXPECT_DOUBLE_EQ(PlaceOf(window_).outer[0].y, -100);
  EXPECT_DOUBLE_EQ(PlaceOf(window_).inner[2].y, 200 + 600);
  // The opening reaches to the outer corner, so the wall thickness of 300 adds to the leg: 900 +
  // 300 here, 600 + 300 below.
  EXPECT_DOUBLE_EQ(LegIn(lower_), 1200);
  EXPECT_DOUBLE_EQ(LegIn(upright_), 900);
  // No line of a wall runs round the corner.
  for (const AcDbObjectId wall : {lower_, upright_})
    for (const auto& piece : Pieces(*AcDbEntity::cast(LiveObject(wall)))) {
      AcDbExtents box;
      piece->getGeomExtents(box);
      EXPECT_TRUE(box.maxPoint().x < 3901 || box.minPoint().y > 799);
    }
}

TEST_F(CornerWindow, GoesWhereItsWallsGoOnceInAnyOrder) {
  std::vector<AcDbObjectId> parts{lower_, upright_, window_};
  // next_permutation runs through all six orders only from a sorted start.
  std::sort(parts.begin(), parts.end());
  double x = 5000;
  do {
    Move(parts, 1000, 0);
    EXPECT_DOUBLE_EQ(PlaceOf(window_).corner.x, x += 1000);
    EXPECT_DOUBLE_EQ(LegIn(lower_), 1200);
  } while (std::next_permutation(parts.begin(), parts.end()));
  Move({lower_, upright_}, 0, 500);
  EXPECT_DOUBLE_EQ(PlaceOf(window_).corner.y, 500);
}

// Whatever was drawn first.
TEST_F(CornerWindow, CopiesKeepEachLegInTheWallThatRunsAsBefore) {
  for (const double x : {10000.0, 20000.0}) {
    AcDbObjectId lower, upright;
    // The second round draws the upright wall first and from top to bottom, so neither order nor
    // direction may decide which leg goes where.
    if (x > 10000) upright = Wall({x, 4000}, {x, 0});
    lower = Wall({x - 5000, 0}, {x, 0});
    if (upright.isNull()) upright = Wall({x, 0}, {x, 4000});
    const auto* const window = TDbCornerWin::cast(LiveObject(window_));
    std::unique_ptr<TDbCornerWin> copy(static_cast<TDbCornerWin*>(window->clone()));
    copy->transformBy(AcGeMatrix3d::translation({x - 5000, 0, 0}));
    copy.release()->AddToMSpace(1);
    EXPECT_DOUBLE_EQ(LegIn(lower), 900 + 300) << x;
    EXPECT_DOUBLE_EQ(LegIn(upright), 600 + 300) << x;
  }
}

TEST_F(CornerWindow, LeavesWholeWallsBehind) {
  // At y = 9000 the corner is far beyond the upright wall, which ends at 4000.
  Move({window_}, 0, 9000);
  EXPECT_TRUE(PlaceOf(window_).walls[0].isNull());
  EXPECT_EQ(LegIn(lower_), 0);
  Move({window_}, 0, -9000);
  EXPECT_DOUBLE_EQ(LegIn(upright_), 900);
  ObjectGuard<AcDbEntity>(window_, AcDb::kForWrite)->erase();
  EXPECT_EQ(LegIn(upright_), 0);
}

}  // namespace
