// Clipped references: what is cut off is neither seen nor found.
#include "platform/host/entities/clip_boundary.h"

#include "platform/host/entities/polyline.h"
#include "platform/host/finding/snaps.h"
#include "testing/drawing_test.h"

// Draws small plans by script, clips block references in them and compares extents, picks, window
// selections and snaps with what the boundaries leave visible. The helper measures the newest
// entity, so each script has to end with the reference in question as the last one.
static AcDbExtents ExtentsOfLast() {
  AcDbExtents extents;
  const auto last = LastEntity(*acDocManager->curDocument()->database());
  EXPECT_EQ(AcDbEntity::cast(LiveObject(last))->getGeomExtents(extents), Acad::eOk);
  return extents;
}

TEST_F(DrawingTest, WhatABoundaryCutsOffIsNeitherSeenNorFound) {
  Run(LR"(
    set OSMODE 0
    run LINE 0,0 100,0 .
    run LINE 0,50 100,50 .
    run BLOCK INNER 0,0 ALL .
    run INSERT INNER 0,0 . .
    run CLIP 50,0 -10,-10 40,20 .)");
  // Of the lines at y 0 and 50, the boundary keeps the lower one up to x 40.
  EXPECT_EQ(ExtentsOfLast().maxPoint(), AcGePoint3d(40, 0));
  // The boundary goes along when the reference is moved, turned and enlarged, as a part of others too.
  Run(LR"(
    run MOVE L . 0,0 0,10
    run BLOCK OUTER 0,0 L .
    run INSERT OUTER 1000,0 2 90)");
  // The visible piece runs from 0,10 to 40,10 in OUTER. Doubled, turned by 90 degrees and moved by
  // 1000, its ends are 980,0 and 980,80.
  EXPECT_EQ(ExtentsOfLast().minPoint(), AcGePoint3d(980, 0));
  EXPECT_EQ(ExtentsOfLast().maxPoint(), AcGePoint3d(980, 80));
  Run(L"run CLIP 980,20 900,30 1100,30 1100,200 900,200 .");
  EXPECT_EQ(ExtentsOfLast().minPoint(), AcGePoint3d(980, 30));
  EXPECT_EQ(ExtentsOfLast().maxPoint(), AcGePoint3d(980, 80));

  CurrentView().Look({980, 50}, 400);
  SetVariable(L"OSMODE", 1);
  const struct {
    double y;
    bool shows;
  } cases[] = {{10, false}, {50, true}, {100, false}};
  // The line itself reaches from y 0 to 200. The outer boundary hides 10, the inner one 100; at 50
  // the pick passes through both references.
  for (const auto& [y, shows] : cases) {
    const AcGePoint3d point(980, y);
    const auto pick = PickAt(point, nullptr, true);
    EXPECT_EQ(pick.containers.size(), shows ? 2u : 0u) << y;
    EXPECT_EQ(EntitiesInWindow({970, y - 1}, {990, y + 1}, true, nullptr).size(), shows ? 1u : 0u) << y;
  }
  // This window encloses only the visible piece from 30 to 80, which is enough to select the
  // reference.
  EXPECT_EQ(EntitiesInWindow({970, 29}, {990, 81}, false, nullptr).size(), 1u);
  EXPECT_TRUE(FindSnap({980, 79}, nullptr));
  // The line's real end at y 200 is close, but cut off.
  EXPECT_FALSE(FindSnap({980, 199}, nullptr));
  // Takes back the second boundary only, so the piece begins at y 0 again.
  Run(L"run U");
  EXPECT_EQ(ExtentsOfLast().minPoint(), AcGePoint3d(980, 0));
}

TEST_F(DrawingTest, APickIntoABlockPassesOverWhatIsCutOff) {
  Run(LR"(
    set OSMODE 0
    run LINE 0,0 100,0 .
    run LINE 0,3 100,3 .
    run BLOCK B 0,0 ALL .
    run INSERT B 0,0 . .
    run CLIP 50,0 -10,2 200,20 .)");
  // The line at y 0 is 1 away but below the boundary's edge at y 2; the one at y 3 is 2 away and
  // must win.
  const auto pick = PickAt({50, 1}, nullptr, true, 5);  // nearer to the hidden line
  ASSERT_EQ(pick.containers.size(), 1u);
  AcDbExtents extents;
  AcDbEntity::cast(LiveObject(pick.entity))->getGeomExtents(extents);
  EXPECT_EQ(extents.minPoint(), AcGePoint3d(0, 3));
}

TEST_F(DrawingTest, SnapsFindTheMiddleOfAThickLineThatABoundaryCuts) {
  Run(L"set OSMODE 0\nrun PLINE 0,0 100,0 .");
  ObjectGuard<AcDbPolyline>(Entities()[0], AcDb::kForWrite)->setConstantWidth(10);
  Run(L"run BLOCK B 0,0 ALL .\nrun INSERT B 0,0 . .\nrun CLIP 50,0 -10,-10 60,10 .\nset OSMODE 1");
  CurrentView().Look({60, 0}, 400);
  // The band reaches from y -5 to 5 and is cut at x 60. Its cut corner 60,5 is nearer to the
  // cursor, yet the snap belongs on the centre line.
  const auto snap = FindSnap({60, 4}, nullptr);
  ASSERT_TRUE(snap);
  EXPECT_EQ(snap->point, AcGePoint3d(60, 0));
}

TEST(ClipBoundary, CutsNothingWhileItIsOff) {
  ClipBoundary clip;
  clip.points = {{0, 0}, {10, 5}};
  EXPECT_EQ(clip.InBlock().size(), 4u);
  clip.isOn = false;
  EXPECT_TRUE(clip.InBlock().empty());
}
