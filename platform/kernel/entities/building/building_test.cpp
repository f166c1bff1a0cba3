// Walls, openings and columns in a drawing: joints, gaps, and what happens when something moves.
#include <gmock/gmock.h>

#include "platform/host/drawing/block.h"
#include "platform/host/drawing/database.h"
#include "platform/host/editor/transcript.h"
#include "platform/host/entities/texts.h"
#include "platform/host/finding/selection.h"
#include "platform/kernel/entities/building/column.h"
#include "platform/kernel/entities/building/dormer.h"
#include "platform/kernel/entities/building/opening.h"
#include "platform/kernel/entities/building/slab.h"
#include "platform/kernel/entities/building/stair_kinds.h"
#include "platform/kernel/entities/building/wall.h"
#include "platform/kernel/entities/text/text.h"
#include "platform/kernel/services/adding.h"
#include "platform/kernel/services/entity_sets.h"
#include "platform/kernel/services/styles.h"
#include "testing/own_drawing.h"

namespace {

using testing::ElementsAre;

// Draws small plans and checks what the entities then know of each other. The helpers add a wall
// or an opening and hand back its id; adding it is enough for it to find its neighbours, so a test
// can read joints, gaps and points straight afterwards through WallOf and OpeningOf. Changes go
// through write guards, alone or between undoBegin and undoEnd, where several count as one step.
// Later tests turn to grips, selection, copies and stairs, some on entities that stand in no
// drawing. Points are compared in x and y only, to within 1e-6.
void ExpectPoint(const AcGePoint3d& actual, double x, double y) {
  EXPECT_NEAR(actual.x, x, 1e-6);
  EXPECT_NEAR(actual.y, y, 1e-6);
}

class Building : public OwnDrawingTest {
 protected:
  // `left` and `right` are the two halves of the thickness, measured from the base line as seen
  // from `from` to `to`. `angle` is the included angle of an arc: 0 is a straight wall, positive
  // runs counterclockwise.
  AcDbObjectId Wall(const TADSGePoint3d& from, const TADSGePoint3d& to, double left = 120, double right = 120,
                    double angle = 0) {
    auto* wall = new TDbWall;
    wall->EditWallData().SetWidths(left, right);
    wall->EditWallData().SetBaseLine({from, to, angle, 0});
    return wall->AddToMSpace(1);
  }
  // The opening is not told its wall: it has to find it from `at` when it is added. So the wall
  // must be there first, and `at` must lie within its thickness.
  AcDbObjectId Opening(const TADSGePoint3d& at, double width, int kind = TOpeningData::kDoor) {
    auto* opening = new TDbOpening;
    opening->EditOpeningData().insertion = at;
    opening->EditOpeningData().width = width;
    opening->EditOpeningData().kind = kind;
    return opening->AddToMSpace(1);
  }
  // The reference reaches into the live entity, so it shows later changes too. There is no check
  // for null: the id must be that of a wall that has not been erased.
  const TWallData& WallOf(AcDbObjectId id) { return TDbWall::cast(LiveObject(id))->GetWallData(); }
  const TOpeningData& OpeningOf(AcDbObjectId id) {
    return TDbOpening::cast(LiveObject(id))->GetOpeningData();
  }
  // The guard lets go of the entity when the function ends; the tests count on the neighbours
  // being up to date by then.
  void Move(AcDbObjectId id, double x, double y) {
    ObjectGuard<AcDbEntity> entity(id, AcDb::kForWrite);
    entity->transformBy(AcGeMatrix3d::translation({x, y, 0}));
  }
};

// Both walls have halves of 120. The left face of the first meets the near face of the second at
// 5000 - 120 = 4880, the right one runs on round the corner to 5000 + 120 = 5120.
TEST_F(Building, WallsMeetAtACorner) {
  const AcDbObjectId wall = Wall({0, 0}, {5000, 0}), up = Wall({5000, 0}, {5000, 4000});
  ZYGeCurveSegment left, right;
  WallOf(wall).GetSideCurve(left, right);
  ExpectPoint(left.EndPoint(), 4880, 120);
  ExpectPoint(right.EndPoint(), 5120, -120);
  ExpectPoint(left.StartPoint(), 0, 120);
  EXPECT_EQ(WallOf(wall).GetLeftEnd(), up);
  EXPECT_EQ(WallOf(wall).GetRightEnd(), up);
  EXPECT_TRUE(WallOf(wall).GetLeftStart().isNull());

  // With its neighbour 1000 further away the end stands free: the joint must be forgotten, and the
  // face goes back to the square end at 5000.
  Move(up, 1000, 0);
  EXPECT_TRUE(WallOf(wall).GetLeftEnd().isNull());
  WallOf(wall).GetSideCurve(left, right);
  ExpectPoint(left.EndPoint(), 5000, 120);
}

// The stem starts on the base line of the other wall, but its faces begin at that wall's face, y =
// 185. Drawn upwards, its left is the smaller x: 4000 - 60 = 3940.
TEST_F(Building, AWallStopsAtTheOneItRunsInto) {
  const AcDbObjectId through = Wall({0, 0}, {9000, 0}, 185, 185),
                     stem = Wall({4000, 0}, {4000, 6000}, 60, 60);
  ZYGeCurveSegment left, right;
  WallOf(stem).GetSideCurve(left, right);
  ExpectPoint(left.StartPoint(), 3940, 185);
  ExpectPoint(right.StartPoint(), 4060, 185);
  EXPECT_EQ(WallOf(stem).GetLeftStart(), through);
  WallOf(through).GetSideCurve(left, right);
  EXPECT_NEAR(left.GetLength(), 9000, 1e-6);  // the face stays whole ...
  AcArray<void*> pieces;
  TDbWall::cast(LiveObject(through))->explode(pieces);
  // Two parts of the left face, the right face and the two ends make 5.
  EXPECT_EQ(pieces.length(), 5);  // ... but is drawn open where the stem stands
  // Exploding hands over new entities as bare pointers; whoever asked for them has to free them.
  VekExport::FreeExplodedEntities(pieces);
}

// Three walls start at the same point of the long one. When the middle one leaves, just its own
// branch may go: 3 become 2, and those to either side stay joined.
TEST_F(Building, AWallClosesWhereAnotherLeft) {
  const AcDbObjectId through = Wall({0, 0}, {9000, 0});
  Wall({4000, 0}, {2000, 3000});
  const AcDbObjectId middle = Wall({4000, 0}, {4000, 4000});  // has the slanted ones to either side
  Wall({4000, 0}, {6000, 3000});
  EXPECT_EQ(WallOf(through).branches.size(), 3u);
  Move(middle, 0, 5000);
  EXPECT_EQ(WallOf(through).branches.size(), 2u);

  auto* glass = new TDbCurtainWall;  // shows its whole end, but stops at the brick wall
  glass->EditWallData().SetBaseLine({{1000, 0}, {1000, -3000}, 0, 0});
  const AcDbObjectId curtain = glass->AddToMSpace(1);
  EXPECT_EQ(WallOf(curtain).GetLeftStart(), through);
  // This time it is the wall run into that moves, not the one that ends there. The curtain wall
  // has to lose its joint all the same.
  Move(through, 0, 1000);
  EXPECT_TRUE(WallOf(curtain).GetLeftStart().isNull());
}

// The door reaches from 4250 to 5150, past the wall's end at 5000, so the corner lies within the
// opening. The wall must still be found there, though it draws nothing where an opening stands.
TEST_F(Building, AnOpeningAtTheCornerHidesNoWall) {
  const AcDbObjectId wall = Wall({0, 0}, {5000, 0});
  Opening({4700, 0}, 900);
  const AcDbObjectId up = Wall({5000, 0}, {5000, 4000});
  // A move by nothing still counts as a change, so the joint is looked for once more with the door
  // in place.
  Move(up, 0, 0);
  EXPECT_EQ(WallOf(up).GetLeftStart(), wall);
}

// With halves of 200 and 100 the middle of the wall lies at y = (200 - 100) / 2 = 50. The door is
// put in at y = 10 and is drawn onto that middle; its jambs stand at 2000 - 450 = 1550 and 2000 +
// 450 = 2450. On the base line the same jambs have y = 0.
TEST_F(Building, OpeningsCutTheirWall) {
  const AcDbObjectId wall = Wall({0, 0}, {5000, 0}, 200, 100), door = Opening({2000, 10}, 900);
  EXPECT_EQ(OpeningOf(door).wallId, wall);
  TADSGePoint3d start, end;
  OpeningOf(door).GetSidePoints(start, end);
  ExpectPoint(start, 1550, 50);
  ExpectPoint(end, 2450, 50);
  OpeningOf(door).GetSidePointsOnBase(start, end);
  ExpectPoint(start, 1550, 0);
  std::vector<DrawnPath> picks;
  TDbWall::cast(LiveObject(wall))->AddPickCurves(picks);
  // The door leaves one piece to pick on either side of it.
  EXPECT_EQ(picks.size(), 2u);

  Move(wall, 0, 3000);  // takes its door along
  ExpectPoint(OpeningOf(door).insertion, 2000, 3050);
  // Moved within its wall, the door keeps it, and the gap follows to 2500. Moved 5000 away it lies
  // outside, and both sides must forget each other: the door its wall, the wall its gap.
  Move(door, 500, 0);
  ExpectPoint(WallOf(wall).gaps[0].middle, 2500, 3050);
  Move(door, 0, 5000);
  EXPECT_TRUE(OpeningOf(door).wallId.isNull());
  EXPECT_TRUE(WallOf(wall).gaps.empty());
}

TEST_F(Building, NumbersDoNotFollowTheCurrentTextStyle) {
  TDbOpening window;
  window.EditOpeningData().number = L"C1815";
  // Width of the first text in the picture, or 0 if there is none. Two pictures without a number
  // would compare equal, hence the check that `before` is above 0.
  const auto width = [&] {
    for (const DrawnShape& shape : RecordPicture(window).shapes)
      if (const auto* number = std::get_if<DrawnText>(&shape.shape)) return number->width;
    return 0.0;
  };
  const double before = width();
  EXPECT_GT(before, 0);
  drawing_.setTextstyle(InitTextStyle(L"NARROW", &drawing_));
  EXPECT_EQ(width(), before);
}

// For a door the leaf decides: the number goes to the other side, right for side 0 and left for
// side 2, even where the halves differ. For a window the halves decide: the number goes to the
// thinner one, so 120 and 250 give left, 250 and 120 give right; equal halves give right.
TEST_F(Building, NumbersKeepClearOfLeavesAndOfTheOutside) {
  constexpr auto kDoor = TOpeningData::kDoor, kWindow = TOpeningData::kWindow;
  const struct {
    int kind, side;
    double left, right;  // halves of the wall
    bool isLeft;
  } cases[] = {{kDoor, 0, 120, 120, false},   {kDoor, 2, 120, 120, true},   {kDoor, 0, 120, 250, false},
               {kWindow, 0, 120, 120, false}, {kWindow, 0, 120, 250, true}, {kWindow, 0, 250, 120, false}};
  double y = 0;
  for (const auto& c : cases) {
    Wall({0, y}, {5000, y}, c.left, c.right);
    const ObjectGuard<TDbOpening> opening(Opening({2000, y}, 900, c.kind), AcDb::kForWrite);
    opening->EditOpeningData().sideCode = c.side;
    const std::unique_ptr<TSubText> number(opening->GetSubText(0));
    TADSGePoint3d low, high;
    number->GetExtent2d(low, high);
    EXPECT_EQ(low.y > y, c.isLeft) << c.kind << ' ' << c.side << ' ' << c.left;
    // Rows 5000 apart keep each opening clear of the walls of the other cases.
    y += 5000;
  }
  // Round walls have them on the same side as straight ones that are drawn the same way.
  for (const int way : {1, -1}) {
    // Both passes use the same quarter circle of radius 5000, drawn counterclockwise first and
    // clockwise then. The right-hand side is the outer one in the first and the inner one in the
    // second, so the number has to be further from the centre than 5000 only when `way` is 1. The
    // centres lie 40000 apart, so the two arcs do not meet.
    const TADSGePoint3d centre(way * 20000, 0), below(centre.x, -5000), right(centre.x + 5000, 0);
    Wall(way > 0 ? below : right, way > 0 ? right : below, 120, 120, way * M_PI / 2);
    const AcGeVector3d out = AcGeVector3d(1, -1, 0).normal();
    const ObjectGuard<TDbOpening> opening(Opening(centre + out * 5000, 900, kWindow), AcDb::kForRead);
    const std::unique_ptr<TSubText> number(opening->GetSubText(0));
    TADSGePoint3d low, high;
    number->GetExtent2d(low, high);
    EXPECT_EQ(((low + high) / 2).Distance2d(centre) > 5000, way > 0);
  }
}

// The wall takes its door along, and the door is then moved as well. Within one step that must not
// add up: the door ends at y = 1000, not 2000.
TEST_F(Building, OneStepMovesWallAndDoorOnceAndIsUndoneWhole) {
  const AcDbObjectId wall = Wall({0, 0}, {5000, 0}), door = Opening({2000, 0}, 900);
  const AcDbObjectId corner = Wall({5000, 0}, {5000, 4000});
  drawing_.undoBegin();
  Move(wall, 0, 1000);
  Move(door, 0, 1000);
  drawing_.undoEnd();
  ExpectPoint(OpeningOf(door).insertion, 2000, 1000);
  EXPECT_EQ(OpeningOf(door).wallId, wall);
  // One step back has to restore both positions and the joint at the corner, on both walls.
  drawing_.undoBack();
  ExpectPoint(OpeningOf(door).insertion, 2000, 0);
  EXPECT_EQ(WallOf(wall).GetLeftEnd(), corner);
  EXPECT_EQ(WallOf(corner).GetLeftStart(), wall);
}

// Half a turn about x = 2500 takes x to 5000 - x. The cases carry on from each other, so the door
// goes from 2000 to 3000, back to 2000, by 500 to 2500, and last stays at 2500 because it stands
// on the centre of the turn. Changing their order changes the expected numbers.
TEST_F(Building, WallAndDoorTurnOnceInAnyOrder) {
  const AcDbObjectId wall = Wall({0, 0}, {5000, 0}), door = Opening({2000, 0}, 900);
  const AcGeMatrix3d turn = AcGeMatrix3d::rotation(M_PI, AcGeVector3d::kZAxis, {2500, 0, 0});
  const struct {
    std::vector<AcDbObjectId> order;
    AcGeMatrix3d by;
    double x;
  } cases[] = {{{wall, door}, turn, 3000},
               {{door, wall}, turn, 2000},
               {{door, wall}, AcGeMatrix3d::translation({500, 0, 0}), 2500},
               {{wall}, turn, 2500}};
  for (const auto& c : cases) {
    drawing_.undoBegin();
    for (const AcDbObjectId id : c.order) ObjectGuard<AcDbEntity>(id, AcDb::kForWrite)->transformBy(c.by);
    drawing_.undoEnd();
    ExpectPoint(OpeningOf(door).insertion, c.x, 0);
    EXPECT_EQ(OpeningOf(door).sideCode, 0);  // opens to the same side of its wall
  }

  // At y = 1000 the door lies 60 from this wall's base line, well within its half of 120, while
  // its own wall is still at y = 0. Once that one has followed, the door must belong to it again
  // and stand at 1000, not 1060.
  Wall({0, 1060}, {5000, 1060});  // draws the door in before its own wall follows
  drawing_.undoBegin();
  Move(door, 0, 1000);
  Move(wall, 0, 1000);
  drawing_.undoEnd();
  ExpectPoint(OpeningOf(door).insertion, 2500, 1000);
  EXPECT_EQ(OpeningOf(door).wallId, wall);
}

// The wall is added last and still has to come first: the list runs from the bottom up, and
// ElementsAre compares the order, too.
TEST_F(Building, ColumnsLieOverWallsAndMaskedTextsOverAll) {
  auto* const name = new TDbText;
  name->SetMaskFlag(1);
  const AcDbObjectId text = name->AddToMSpace(1), column = (new TDbColumn)->AddToMSpace(1),
                     wall = Wall({0, 0}, {5000, 0});
  const auto* const space = AcDbBlockTableRecord::cast(LiveObject(drawing_.ModelSpaceId()));
  EXPECT_THAT(space->InDrawingOrder(), ElementsAre(wall, column, text));
}

// The wall is given clockwise, from the top to the right. It is kept the other way round: it
// starts at (5000, 0), and its angle is positive.
TEST_F(Building, ArcWallsRunCounterClockwise) {
  const AcDbObjectId wall = Wall({0, 5000}, {5000, 0}, 100, 200, -M_PI / 2);
  EXPECT_NEAR(WallOf(wall).GetBulge(), M_PI / 2, 1e-9);
  ExpectPoint(WallOf(wall).StartPoint(), 5000, 0);
  EXPECT_EQ(WallOf(wall).GetWidth(2), 200);
  const AcDbObjectId window =
      Opening({5000 / std::sqrt(2), 5000 / std::sqrt(2)}, 1000, TOpeningData::kArcWindow);
  EXPECT_EQ(OpeningOf(window).wallId, wall);
  EXPECT_FALSE(OpeningOf(window).IsLinear());
  TADSGePoint3d start, end;
  OpeningOf(window).GetSidePointsOnBase(start, end);
  EXPECT_NEAR(std::hypot(start.x, start.y), 5000, 1e-6);
  // The width of a round window is measured along the base line: 1000 of arc at radius 5000, not
  // 1000 straight across.
  EXPECT_NEAR(WallOf(wall).PathDistance(end, 1) - WallOf(wall).PathDistance(start, 1), 1000, 1e-6);

  // The lines of the wall end at the corners of a straight one.
  ObjectGuard<TDbOpening>(window, AcDb::kForWrite)->EditOpeningData().kind = TOpeningData::kWindow;
  ZYGePoly2D outline;
  OpeningOf(window).GetOutlinePoly(0, outline);
  for (const TADSGePoint3d& corner : outline) {
    // Larger than anything in this plan, so the first end looked at takes its place.
    double nearest = 1e9;
    for (const auto& piece : ExplodedPieces(*AcDbEntity::cast(LiveObject(wall)))) {
      AcGePoint3d ends[2];
      AcDbCurve::cast(piece.get())->getStartPoint(ends[0]);
      AcDbCurve::cast(piece.get())->getEndPoint(ends[1]);
      for (const AcGePoint3d& end : ends) nearest = std::min(nearest, corner.Distance2d(end));
    }
    EXPECT_LT(nearest, 1e-6);
  }

  // One jamb slides along the arc, the other one stays; that of a straight window, too.
  AcArray<int> endJamb;
  endJamb.append(2);
  for (const int kind : {TOpeningData::kArcWindow, TOpeningData::kWindow}) {
    ObjectGuard<TDbOpening>(window, AcDb::kForWrite)->EditOpeningData().kind = kind;
    OpeningOf(window).GetSidePoints(start, end);
    // The arc ends at a quarter turn, where the first pass puts the jamb. The second pass needs
    // another target or nothing would move, so it goes 0.1 further round the same circle, past the
    // end of the wall.
    const double turned = M_PI / 2 + (kind == TOpeningData::kWindow ? 0.1 : 0);
    // The jambs stand on the middle of the wall. It has 200 towards the centre and 100 outwards,
    // so it lies between radius 4800 and 5100, with its middle at 4950.
    const TADSGePoint3d to(4950 * std::cos(turned), 4950 * std::sin(turned));
    ObjectGuard<AcDbEntity>(window, AcDb::kForWrite)->moveGripPointsAt(endJamb, to - end);
    TADSGePoint3d startNow, endNow;
    OpeningOf(window).GetSidePoints(startNow, endNow);
    ExpectPoint(startNow, start.x, start.y);
    ExpectPoint(endNow, to.x, to.y);
  }
}

// The column is added after the wall, at the origin, and takes hold of the wall's start. Both
// sides keep note of it: the wall the id of the column, the column the id of the wall. Its corners
// run counterclockwise from the lower left, so number 3 is the upper left one.
TEST_F(Building, ColumnsKnowTheirWalls) {
  const AcDbObjectId wall = Wall({0, 0}, {5000, 0});
  auto* column = new TDbColumn;
  column->EditColumnData().width = 400;
  column->EditColumnData().depth = 600;
  const AcDbObjectId id = column->AddToMSpace(1);
  ZYGePoly2D outline;
  ASSERT_TRUE(GetColumnOutline(id, outline));
  ExpectPoint(outline[0], -200, -300);
  ExpectPoint(outline[3], -200, 300);
  EXPECT_EQ(WallOf(wall).GetStartColumnId(), id);
  EXPECT_THAT(TDbColumn::cast(LiveObject(id))->GetWallIds(), ElementsAre(wall));
  // The column now reaches from y = 600 to 1200 and no longer holds the start at y = 0.
  Move(id, 0, 900);
  EXPECT_TRUE(WallOf(wall).GetStartColumnId().isNull());
  EXPECT_TRUE(TDbColumn::cast(LiveObject(id))->GetWallIds().empty());

  Move(id, 0, -900);
  // Two columns now stand on the same end. When the wall leaves, both have to let go, though the
  // wall itself names a single start column.
  const AcDbObjectId onTop = (new TDbColumn)->AddToMSpace(1);
  Move(wall, 0, 900);
  for (const AcDbObjectId left : {id, onTop})
    EXPECT_TRUE(TDbColumn::cast(LiveObject(left))->GetWallIds().empty());
  // The wall may run on through the column.
  Move(wall, -2500, -900);
  EXPECT_THAT(TDbColumn::cast(LiveObject(id))->GetWallIds(), ElementsAre(wall));
  EXPECT_TRUE(WallOf(wall).GetStartColumnId().isNull());
  Move(wall, 0, 900);
  EXPECT_TRUE(TDbColumn::cast(LiveObject(id))->GetWallIds().empty());
}

// The wall renews the column as it goes, in the same step.
TEST_F(Building, WhatIsLockedStaysWhenItsNeighbourGoes) {
  const AcDbObjectId wall = Wall({0, 0}, {5000, 0}), column = (new TDbColumn)->AddToMSpace(1),
                     layer = TDbEntity::InitLayer(L"STRUCTURE", 1);
  ObjectGuard<AcDbEntity>(column, AcDb::kForWrite)->setLayer(layer);
  ObjectGuard<AcDbLayerTableRecord>(layer, AcDb::kForWrite)->setIsLocked(true);
  wall.database()->undoBegin();
  // The wall has to go first, so that the column is already touched in this step when its turn
  // comes. On the locked layer the guard then comes back empty, and the column is passed over.
  for (const auto id : {wall, column})
    if (const ObjectGuard<AcDbEntity> entity(id, AcDb::kForWrite); entity) entity->erase();
  wall.database()->undoEnd();
  EXPECT_EQ(LiveObject(wall), nullptr);
  EXPECT_NE(LiveObject(column), nullptr);
}

TEST_F(Building, LockedDoorsMoveWithTheirWallAndNothingElseIsSaid) {
  const AcDbObjectId wall = Wall({0, 0}, {5000, 0}), door = Opening({2000, 0}, 900),
                     layer = TDbEntity::InitLayer(L"DOORS", 1);
  ObjectGuard<AcDbEntity>(door, AcDb::kForWrite)->setLayer(layer);
  ObjectGuard<AcDbLayerTableRecord>(layer, AcDb::kForWrite)->setIsLocked(true);
  // Adding entities may have written something already; only what the move says is to be judged.
  ClearTranscript();
  // The door is among the chosen entities and its layer is locked. It still has to go with its
  // wall, by 3000 once, without a message about the lock.
  TransformEntities({wall, door}, AcGeMatrix3d::translation({0, 3000, 0}));
  ExpectPoint(OpeningOf(door).insertion, 2000, 3000);
  EXPECT_TRUE(Transcript().empty());
}

// The rail belongs to the caller until it is added to a drawing. With `to` at the origin both
// points coincide, which gives a rail without length.
TDbHandRail* Rail(const TADSGePoint3d& to) {
  ZYGePoly2D path;
  path.AppendNode({0, 0});
  path.AppendNode(to);
  auto* const rail = new TDbHandRail;
  rail->SetPath(path, 60);
  return rail;
}

// Each grip is moved just so far that nothing is left: the ends of wall and rail onto their
// starts, the column's corner from (200, 200) to (0, 200), one end of the dormer across its whole
// width of 1200. The move must be refused, with the entity as it was before.
TEST_F(Building, GripsLeaveNothingWithoutSize) {
  auto* column = new TDbColumn;
  column->EditColumnData().width = column->EditColumnData().depth = 400;
  const struct {
    AcDbObjectId id;
    int grip;
    AcGeVector3d offset;
  } moves[] = {{Wall({0, 0}, {5000, 0}), 1, {-5000, 0, 0}},
               {column->AddToMSpace(1), 3, {-200, 0, 0}},
               {(new TDbDormer)->AddToMSpace(1), 0, {1200, 0, 0}},
               {Rail({1000, 0})->AddToMSpace(1), 1, {-1000, 0, 0}}};
  for (const auto& [id, grip, offset] : moves) {
    ObjectGuard<AcDbEntity> entity(id, AcDb::kForWrite);
    AcDbExtents before, after;
    entity->getGeomExtents(before);
    AcArray<int> grips;
    grips.append(grip);
    EXPECT_EQ(entity->moveGripPointsAt(grips, offset), Acad::eInvalidInput);
    entity->getGeomExtents(after);
    EXPECT_EQ(after.maxPoint(), before.maxPoint());
  }
}

// Who makes a house wider moves its corners one after the other.
TEST_F(Building, OpeningsStayWhereTheyAreWhenTheirWallIsMovedEndByEnd) {
  const double c = std::cos(0.5), s = std::sin(0.5);
  // `end` is the number of the grip: 0 for the start of the wall, 1 for its end.
  struct Step {
    int end;
    AcGeVector3d way;
  };
  // `then` is where the opening should stand once all steps are done, given on the base line. It
  // keeps its distance from the end that stays, not its share of the length: in "wider and longer"
  // the wall grows from 6000 to 6600, and the opening stays 2000 from its start, not 2200. In
  // "askew" the length remains 10000, so 5000 along the new direction is (4000, 3000).
  const struct {
    const char* what;
    AcGePoint3d from, to;
    double bulge;
    AcGePoint3d opening;
    std::vector<Step> steps;
    AcGePoint3d then;
  } cases[] = {
      {"wider", {0, 0}, {0, 6000}, 0, {0, 2000}, {{0, {1500, 0, 0}}, {1, {1500, 0, 0}}}, {1500, 2000}},
      {"wider and longer",
       {0, 0},
       {0, 6000},
       0,
       {0, 2000},
       {{1, {900, 600, 0}}, {0, {900, 0, 0}}},
       {900, 2000}},
      {"a corner one way, then the other",
       {0, 0},
       {0, 6000},
       0,
       {0, 2000},
       {{1, {900, 0, 0}}, {1, {0, 600, 0}}, {0, {900, 0, 0}}},
       {900, 2000}},
      {"askew", {0, 0}, {6000, 8000}, 0, {3000, 4000}, {{1, {2000, -2000, 0}}}, {4000, 3000}},
      {"turned house",
       {0, 0},
       {6000 * c, 6000 * s},
       0,
       {2000 * c, 2000 * s},
       {{1, {-900 * s, 900 * c, 0}}, {0, {-900 * s, 900 * c, 0}}},
       {2000 * c - 900 * s, 2000 * s + 900 * c}},
      {"far aside", {0, 0}, {0, 2400}, 0, {0, 900}, {{1, {3000, 0, 0}}, {0, {3000, 0, 0}}}, {3000, 900}},
      {"set onto another wall", {0, 0}, {3000, 0}, 0, {2000, 0}, {{1, {-3000, 2800, 0}}}, {0, 2000}},
      {"round", {0, 0}, {6000, 0}, M_PI / 2, {1000, -800}, {{1, {900, 0, 0}}, {1, {-900, 0, 0}}}, {}},
  };
  for (const double turn : {0.0, M_PI / 6}) {  // also in a plan that is turned with the user's system
    const AcGeMatrix3d turned = AcGeMatrix3d::rotation(turn, AcGeVector3d::kZAxis);
    drawing_.SetUcs({}, turned * AcGeVector3d::kXAxis, turned * AcGeVector3d::kYAxis);
    for (const auto& [what, from, to, bulge, at, steps, then] : cases) {
      const AcDbObjectId wall = Wall(turned * from, turned * to, 120, 250, bulge),
                         window = Opening(turned * at, 900, TOpeningData::kWindow);
      const ZYGeCurveSegment middle = WallOf(wall).OffsetGeomCenter();
      const TADSGePoint3d before = OpeningOf(window).insertion;
      for (const auto& [end, way] : steps) {
        AcArray<int> grip;
        grip.append(end);
        // Every grip is a step of its own, as for a user. In between the wall lies slanted, and
        // the opening is fitted to that position before the next corner follows.
        drawing_.undoBegin();
        ObjectGuard<TDbWall>(wall, AcDb::kForWrite)->moveGripPointsAt(grip, turned * way);
        drawing_.undoEnd();
      }
      TADSGePoint3d right = before;
      // Halves of 120 and 250 put the middle of the wall off the base line, and openings stand on
      // the middle, so `then` is carried over to it first. The round wall has its end moved out
      // and back again; there the opening must return to where it was.
      if (bulge == 0) WallOf(wall).OffsetGeomCenter().ProjectToMe(turned * then, right);
      EXPECT_LT(OpeningOf(window).insertion.Distance2d(right), 1e-6) << what << ", turned by " << turn;
      // The next case draws over the same place; what is left standing would join with it.
      for (const auto id : {window, wall}) ObjectGuard<AcDbEntity>(id, AcDb::kForWrite)->erase();
    }
  }
}

// Two single pieces and two rows of dashes: 2 + 2 * 8 = 18 for a width of 1500. For 1e10 the
// number of dashes stops at 1000 a row, which gives 2002; without a limit the drawing would never
// end in practice.
TEST(Opening, AHoleOfAnyWidthHasFewDashes) {
  TDbOpening hole;
  hole.EditOpeningData().kind = TOpeningData::kHole;
  for (const double width : {1500., 1e10}) {
    hole.EditOpeningData().width = width;
    AcArray<void*> pieces;
    hole.explode(pieces);
    EXPECT_EQ(pieces.length(), 2 + 2 * (width < 1e9 ? 8 : 1000)) << width;
    VekExport::FreeExplodedEntities(pieces);
  }
}

TEST(HandRail, WithoutLengthDrawsNothing) {  // older drawings hold some
  const std::unique_ptr<TDbHandRail> rail(Rail({0, 0}));
  AcArray<void*> pieces;
  rail->explode(pieces);
  EXPECT_TRUE(pieces.isEmpty());
  EXPECT_FALSE(rail->IsValid());
}

// The left end moves out by 300, so the width grows from 1200 to 1500 and the middle goes to x =
// -150; the 50 across is dropped. The point 1200 behind the window is then (-150, 1200), mirrored
// (-150, -1200), and after the quarter turn (1200, -150).
TEST_F(Building, DormersWidenAtOneEndAndStayBehindTheirWindow) {
  TDbDormer dormer;
  AcArray<int> left;
  left.append(0);
  dormer.moveGripPointsAt(left, {-300, 50, 0});
  EXPECT_DOUBLE_EQ(dormer.GetDormerPar().GetWindowWidth(), 1500);
  dormer.transformBy(AcGeMatrix3d().setToMirroring({0, 0, 0}, {1, 0, 0}));
  dormer.transformBy(AcGeMatrix3d::rotation(M_PI / 2, AcGeVector3d::kZAxis, {0, 0, 0}));
  ExpectPoint(dormer.GetDormerPar().At(0, 1200), 1200, -150);
  ExpectPoint(dormer.GetGripPoint(2), 0, -150);
}

// The fence along the base line meets both walls, as the second one starts on it. The one across
// the door at x = 4000 finds the door but no wall, because the wall is cut there. The last filter
// also asks for 71 = 2, which leaves the hole and drops the door.
TEST_F(Building, FencesFindWhatTheyMean) {
  const AcDbObjectId wall = Wall({0, 0}, {5000, 0}), up = Wall({2000, 0}, {2000, 3000});
  const AcDbObjectId door = Opening({4000, 0}, 900), hole = Opening({1000, 0}, 500, TOpeningData::kHole);
  const auto along = [](const TADSGePoint3d& from, const TADSGePoint3d& to, const TRBList& filter) {
    TADSGePointList fence;
    fence.Append(from), fence.Append(to);
    TPickEntSet found;
    found.Get(L"F", fence, nullptr, filter);
    return std::vector<AcDbObjectId>(found.begin(), found.end());
  };
  const TRBList walls(RTDXF0, L"VEK_WALL,VEK_CURTAIN_WALL"), openings(RTDXF0, L"VEK_OPENING");
  EXPECT_THAT(along({0, 0}, {5000, 0}, walls), testing::UnorderedElementsAre(wall, up));
  EXPECT_THAT(along({4000, -500}, {4000, 500}, openings), ElementsAre(door));
  EXPECT_THAT(along({4000, -500}, {4000, 500}, walls), ElementsAre());
  TRBList holes = openings;
  holes.Append(71, 2);
  EXPECT_THAT(along({0, 0}, {5000, 0}, holes), ElementsAre(hole));
}

// Mirroring at the y axis takes the door to x = -2000 with its hinge still towards the origin.
// Seen along the wall that is now the other end, so code 1 becomes 0 while the rotation stays 0.
// Wall and door go in either order and must come out the same; undoing restores the start for the
// second order.
TEST_F(Building, MirroredOpeningsKeepSidesAndHinges) {
  const AcDbObjectId wall = Wall({0, 0}, {5000, 0}), door = Opening({2000, 0}, 900);
  const int up = 1;  // with the hinge towards the origin
  ObjectGuard<TDbOpening>(door, AcDb::kForWrite)->EditOpeningData().sideCode = up;
  for (const auto& [first, second] : {std::pair(wall, door), {door, wall}}) {
    drawing_.undoBegin();
    for (const AcDbObjectId id : {first, second})
      ObjectGuard<AcDbEntity>(id, AcDb::kForWrite)
          ->transformBy(AcGeMatrix3d().setToMirroring({0, 0, 0}, {0, 1, 0}));
    // The remainder takes off whole turns, so 2 * pi counts as 0.
    EXPECT_NEAR(std::remainder(OpeningOf(door).rotation, 2 * M_PI), 0, 1e-9);  // its number stands below
    EXPECT_EQ(OpeningOf(door).sideCode, 0);
    ExpectPoint(OpeningOf(door).insertion, -2000, 0);
    drawing_.undoEnd();
    drawing_.undoBack();
  }
}

// The copy is never added to the drawing, so no neighbour renews it: joint and gap must have been
// transformed together with the wall for it to draw the same lines.
TEST_F(Building, CopiesTurnAndMirrorWithTheirJoints) {
  for (const double bulge : {0.0, 0.8}) {
    const AcDbObjectId wall = Wall({0, 0}, {5000, 0}, 200, 100, bulge);
    Wall({5000, 0}, {5000, 4000});
    Opening(WallOf(wall).MidPoint(), 900);
    for (const bool mirror : {false, true}) {
      AcGeMatrix3d m = AcGeMatrix3d::rotation(0.7, AcGeVector3d::kZAxis, {100, 0, 0});
      if (mirror) m.setToMirroring({100, 0, 0}, {1, 2, 0});
      const auto* original = TDbWall::cast(LiveObject(wall));
      const std::unique_ptr<AcRxObject> copy(original->clone());
      TDbWall::cast(copy.get())->transformBy(m);
      AcArray<void*> pieces, copied;
      original->explode(pieces);
      TDbWall::cast(copy.get())->explode(copied);
      ASSERT_EQ(copied.length(), pieces.length());
      // Every drawn line of the one is there in the other.
      for (void* const piece : pieces) {
        AcGePoint3d from, to;
        AcDbCurve::cast(static_cast<AcDbEntity*>(piece))->getStartPoint(from);
        AcDbCurve::cast(static_cast<AcDbEntity*>(piece))->getEndPoint(to);
        from = m * from, to = m * to;
        double nearest = 1e9;
        for (void* const other : copied) {
          AcGePoint3d a, b;
          AcDbCurve::cast(static_cast<AcDbEntity*>(other))->getStartPoint(a);
          AcDbCurve::cast(static_cast<AcDbEntity*>(other))->getEndPoint(b);
          // A line may run the other way in the copy, so both pairings of the ends are measured
          // and the better one counts.
          nearest = std::min(
              {nearest, a.distanceTo(from) + b.distanceTo(to), b.distanceTo(from) + a.distanceTo(to)});
        }
        EXPECT_LT(nearest, 1e-6);
      }
      VekExport::FreeExplodedEntities(pieces);
      VekExport::FreeExplodedEntities(copied);
    }
  }
}

TEST_F(Building, APierEndsAtTheNextWall) {
  // As measured from the window: the base line of a copy is cut at the crossing wall.
  const AcDbObjectId wall = Wall({0, 0}, {9000, 0}, 185, 185), stem = Wall({4000, 0}, {4000, 6000}, 60, 60);
  // A copy of the data alone; the wall in the drawing stays whole.
  TWallData copy = WallOf(wall);
  copy.MoveEnd(1, {4000, 0}, {WallOf(stem)});
  ZYGeCurveSegment left, right;
  copy.GetSideCurve(left, right);
  // On the left the stem's near face stops the pier at 4000 - 60 = 3940. The stem does not reach
  // the right side, so that face goes to the new end at 4000.
  EXPECT_NEAR(left.EndPoint().x, 3940, 1e-6);
  EXPECT_NEAR(right.EndPoint().x, 4000, 1e-6);
}

// Two flights of 1200 with 100 between them make 2500. Left is meant as one climbs: the second
// flight comes back down the page, so its left edge is the larger x. It is 2500 when the first
// flight is at the left, and 1200 when the first one starts at 1300.
TEST(RectangularStair, FlightsClimbAsSeenFromBelow) {
  const struct {
    int startSide;
    double low1, low2;
  } cases[] = {{0, 0, 2500}, {1, 1300, 1200}};
  for (const auto& c : cases) {
    TDbRectStair stair;
    StairSizes sizes;
    sizes.startSide = c.startSide;
    stair.SetSizes(sizes);
    const StairParts parts = stair.ExplodeTo();
    ExpectPoint(parts.flights[0]->GetLowLeft2d(), c.low1, 0);
    ExpectPoint(parts.flights[0]->GetUpLeft2d(), c.low1, 2240);
    ExpectPoint(parts.flights[1]->GetLowLeft2d(), c.low2, 2240);
    ExpectPoint(parts.flights[1]->GetUpLeft2d(), c.low2, 0);
    ExpectPoint(stair.GetUpLeft2d(), 0, 3440);
    ExpectPoint(stair.GetUpRight2d(), 2500, 3440);
    ExpectPoint(parts.landings[0][0], 0, 2240);
    TADSGePoint3d low, high;
    parts.rails[0].GetExtend(low, high);
    // The rail lies over the gap from 1200 to 1300 and reaches 50 into either flight.
    ExpectPoint(low, 1150, 0);
    ExpectPoint(high, 1350, 2240);

    const AcGeMatrix3d mirror = AcGeMatrix3d().setToMirroring({0, 0, 0}, {0, 1, 0});
    stair.transformBy(mirror);
    ExpectPoint(stair.ExplodeTo().flights[0]->GetLowRight2d(), -c.low1, 0);  // left and right change places
  }
}

// The ways up and down begin on the same landing.
TEST(StairRoundAWell, SaysUpAndDownSideBySide) {
  TDbRectCornerStair stair;
  StairSizes sizes;
  sizes.steps = {7, 9, 7, 9};
  sizes.floor = StairSizes::Middle;
  stair.SetSizes(sizes);
  std::vector<AcDbExtents> texts;
  for (const auto& piece : ExplodedPieces(stair))
    if (const auto* const text = AcDbText::cast(piece.get())) text->getGeomExtents(texts.emplace_back());
  ASSERT_EQ(texts.size(), 2u);
  // The lowest point of the first text lies above the highest of the second, so the two cannot
  // overlap.
  EXPECT_GT(texts[0].minPoint().y, texts[1].maxPoint().y);
}

}  // namespace
