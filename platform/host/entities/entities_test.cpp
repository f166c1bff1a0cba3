// What host entities answer: places, extents, pieces, crossings, data lists.
#include <gtest/gtest.h>

#include <algorithm>
#include <numbers>

#include "platform/host/drawing/block.h"
#include "platform/host/drawing/database.h"
#include "platform/host/entities/arcs.h"
#include "platform/host/entities/block_reference.h"
#include "platform/host/entities/dimensions.h"
#include "platform/host/entities/lines.h"
#include "platform/host/entities/polyline.h"
#include "platform/host/entities/viewport.h"
#include "platform/host/geometry/geometry_lines.h"
#include "testing/own_drawing.h"

using std::numbers::pi;

namespace {

// Works on the drawing_ that the base class supplies. Add and AddBlock put objects into it and
// return ids, since whatever was added is closed by then and must be reopened through an
// ObjectGuard. Kinds, Meet and ExpectBox also take free entities that belong to no drawing.
class Entities : public OwnDrawingTest {
 protected:
  // A null block id stands for model space. Once appended, the entity belongs to the drawing, so
  // callers must not delete it and should use the id rather than their old pointer.
  AcDbObjectId Add(AcDbEntity* entity, AcDbObjectId block = {}) {
    ObjectGuard<AcDbBlockTableRecord> space(block.isNull() ? drawing_.ModelSpaceId() : block,
                                            AcDb::kForWrite);
    AcDbObjectId id;
    EXPECT_EQ(space->appendAcDbEntity(id, entity), Acad::eOk);
    entity->close();
    return id;
  }
  // The origin is the base point: a reference puts this point of the block, not its zero, at its
  // own position.
  AcDbObjectId AddBlock(const wchar_t* name, const AcGePoint3d& origin = {}) {
    AcDbBlockTable* table = nullptr;
    drawing_.getSymbolTable(table, AcDb::kForWrite);
    auto* const block = new AcDbBlockTableRecord;
    AcDbObjectId id;
    block->setName(name);
    block->setOrigin(origin);
    table->add(id, block);
    block->close();
    table->close();
    return id;
  }
  // The kinds of the pieces; frees them.
  static std::vector<std::wstring> Kinds(const AcDbEntity& entity) {
    std::vector<std::wstring> kinds;
    // Pieces returns owning pointers; the temporary list lives until the loop ends, so each name
    // is copied before its entity goes.
    for (const auto& piece : Pieces(entity)) kinds.push_back(piece->DxfName());
    return kinds;
  }
  static AcGePoint3dArray Meet(const AcDbEntity& a, const AcDbEntity& b, AcDb::Intersect mode) {
    AcGePoint3dArray points;
    // A failed call marks the test as failed but still returns the points, so an expected empty
    // result means that the call succeeded and found nothing.
    EXPECT_EQ(a.intersectWith(&b, mode, points), Acad::eOk);
    return points;
  }
  static void ExpectBox(const AcDbEntity& entity, const AcGePoint3d& low, const AcGePoint3d& high) {
    AcDbExtents box;
    // ASSERT leaves only this helper, not the test that called it; it keeps an unset box from
    // being compared.
    ASSERT_EQ(entity.getGeomExtents(box), Acad::eOk);
    EXPECT_TRUE(box.minPoint().isEqualTo(low) && box.maxPoint().isEqualTo(high))
        << box.minPoint().x << "," << box.minPoint().y << " - " << box.maxPoint().x << ","
        << box.maxPoint().y;
  }
};

// Nests INNER in OUTER to see that exploding goes down one level at a time, then uses DOOR for
// base points, attributes, cycles and changed definitions.
TEST_F(Entities, ReferencesShowTheirBlockAndExplode) {
  const auto inner = AddBlock(L"INNER"), outer = AddBlock(L"OUTER"), door = AddBlock(L"DOOR", {10, 5});
  Add(new AcDbText({0, 0}, L"t", {}, 3), inner);
  auto* const square = new AcDbPolyline;
  for (const auto& [x, y] : {std::pair(0, 0), {10, 0}, {10, 10}, {0, 10}})
    square->addVertexAt(square->numVerts(), AcGePoint2d(x, y));
  square->setClosed(true);
  Add(square, outer);
  Add(new AcDbBlockReference({0, 0}, inner), outer);
  const auto reference = Add(new AcDbBlockReference({0, 0}, outer));
  // The guard closes the reference at the end of this statement; the clone is free, belongs to the
  // test and still finds its block.
  const std::unique_ptr<AcDbEntity> copy(
      AcDbEntity::cast(ObjectGuard<AcDbEntity>(reference, AcDb::kForRead)->clone()));
  // The nested reference comes out whole as INSERT; its text appears only when that piece is
  // exploded in turn.
  EXPECT_EQ(Kinds(*copy), (std::vector<std::wstring>{L"LWPOLYLINE", L"INSERT"}));
  // Four vertices give three sides, and the closed flag adds the fourth.
  EXPECT_EQ(Kinds(*Pieces(*copy)[0]), std::vector<std::wstring>(4, L"LINE"));
  EXPECT_EQ(Kinds(*Pieces(*copy)[1]), std::vector<std::wstring>{L"TEXT"});
  AcArray<void*> none;
  EXPECT_NE(AcDbLine().explode(none), Acad::eOk)
      << "whoever explodes until nothing is left must come to an end";

  // Both ends are given in block coordinates. Less the base point (10,5) they are (0,0) and
  // (10,0), so a reference placed at (10,5) shows the line just where it was drawn.
  Add(new AcDbLine({10, 5}, {20, 5}), door);
  Add(new AcDbAttributeDefinition({10, 5}, L"", L"NO", L""), door);
  const auto placed = Add(new AcDbBlockReference({10, 5}, door));
  ObjectGuard<AcDbBlockReference> open(placed, AcDb::kForWrite);
  // The attribute definition adds nothing to the box: a reference does not show it, though
  // exploding below does bring it out.
  ExpectBox(*open, {10, 5}, {20, 5});
  open->setRotation(pi / 2);
  // A quarter turn about the position takes the offset (10,0) to (0,10), so the far end goes from
  // (20,5) to (10,15).
  ExpectBox(*open, {10, 5}, {10, 15});
  auto* const attribute = new AcDbAttribute({10, 5}, L"M1", L"NO");
  open->appendAttribute(attribute);
  attribute->close();
  // The pieces come from the definition: the attached attribute M1 is not among them, its ATTDEF
  // is.
  EXPECT_EQ(Kinds(*open), (std::vector<std::wstring>{L"LINE", L"ATTDEF"}));

  // The clone needs attributes of its own. If it shared them, moving it by 100 would also drag the
  // number of the first door from 10 to 110.
  const std::unique_ptr<AcDbBlockReference> moved(AcDbBlockReference::cast(open->clone()));
  moved->transformBy(AcGeMatrix3d::translation({100, 0, 0}));
  ASSERT_EQ(moved->Attributes().size(), 1u);
  EXPECT_EQ(moved->Attributes()[0]->position(), AcGePoint3d(110, 5));
  EXPECT_EQ(open->Attributes()[0]->position(), AcGePoint3d(10, 5));

  // OUTER already holds INNER, so a reference to OUTER inside INNER would make a block contain
  // itself and drawing it would never end. Appending has to refuse it.
  auto* const ring = new AcDbBlockReference({0, 0}, outer);
  AcDbObjectId refused;
  EXPECT_NE(ObjectGuard<AcDbBlockTableRecord>(inner, AcDb::kForWrite)->appendAcDbEntity(refused, ring),
            Acad::eOk);
  ring->close();

  // A definition that changes changes its references.
  open.Close();
  // The reference stays open for reading while its block changes, so its second box must come from
  // the present definition and not from one kept since the first call.
  ObjectGuard<AcDbBlockReference> seen(placed, AcDb::kForRead);
  AcDbExtents before, after;
  seen->getGeomExtents(before);
  Add(new AcDbLine({10, 5}, {500, 5}), door);
  seen->getGeomExtents(after);
  // The new line ends 490 from the base point; turned by a quarter that is 5 + 490 = 495 in y.
  EXPECT_NEAR(after.maxPoint().y, 495, 1e-6);
  // With its block erased the reference has nothing to come apart into, and explode must report
  // that instead of returning an empty success.
  ObjectGuard<AcDbBlockTableRecord>(door, AcDb::kForWrite)->erase();
  EXPECT_NE(seen->explode(none), Acad::eOk);
}

// The number of a door stays at the door, also where nobody may edit it.
TEST_F(Entities, AttributesOnLockedLayersMoveWithTheirReference) {
  const auto layer = drawing_.FindLayer(L"0");
  const auto placed = Add(new AcDbBlockReference({0, 0}, AddBlock(L"DOOR")));
  ObjectGuard<AcDbBlockReference> door(placed, AcDb::kForWrite);
  auto* const number = new AcDbAttribute({10, 5}, L"M1", L"NO");
  door->appendAttribute(number);
  number->close();
  // The lock comes after the door is open for writing, because opening objects on a locked layer
  // for writing is refused, as the last check shows for the attribute.
  ObjectGuard<AcDbLayerTableRecord>(layer, AcDb::kForWrite)->setIsLocked(true);
  door->transformBy(AcGeMatrix3d::translation({0, 5000, 0}));
  EXPECT_EQ(door->Attributes()[0]->position(), AcGePoint3d(10, 5005));
  const auto id = door->AttributeIds()[0];
  door.Close();
  // The ordinary way to write is barred, yet the attribute moved above: transformBy on the
  // reference has to reach its attributes past the lock.
  EXPECT_FALSE(ObjectGuard<AcDbAttribute>(id, AcDb::kForWrite));
}

// Applies a mirroring with a turn and then its inverse to one entity of each kind. Arcs, bulges,
// scales and text angles must each survive the change of handedness.
TEST_F(Entities, MirrorAndBack) {
  const auto mirror = AcGeMatrix3d().setToMirroring({3, 0}, {1, 2, 0}),
             turn = AcGeMatrix3d::rotation(0.7, {0, 0, 1}, {5, 6});
  auto* const polyline = new AcDbPolyline;
  polyline->addVertexAt(0, {0, 0}, 0.5);
  polyline->addVertexAt(1, {10, 0});
  const auto block = AddBlock(L"B");
  Add(new AcDbArc({2, 0}, 5, 0.1, 2), block);
  auto* const reference = new AcDbBlockReference({7, 8}, block);
  reference->setScaleFactors({2, 2, 2});
  for (AcDbEntity* const entity : std::initializer_list<AcDbEntity*>{
           new AcDbArc({1, 2}, 3, 0.2, 4), polyline, reference, new AcDbText({1, 1}, L"ab", {}, 3, 0.4),
           new AcDbRotatedDimension(0.3, {0, 0}, {10, 3}, {5, 5})}) {
    // The list holds bare pointers; each round takes ownership of its own entity and frees it at
    // the end.
    const std::unique_ptr<AcDbEntity> owned(entity);
    AcDbExtents before, mirrored, after;
    entity->getGeomExtents(before);
    const auto* const text = AcDbText::cast(entity);
    const auto start = text ? text->position() : AcGePoint3d();
    // The right factor acts first: the entity is mirrored, then turned.
    ASSERT_EQ(entity->transformBy(turn * mirror), Acad::eOk);
    entity->getGeomExtents(mirrored);
    // Without this check a transformBy that did nothing would pass, since the box afterwards would
    // equal the one before.
    EXPECT_FALSE(mirrored.minPoint().isEqualTo(before.minPoint()));
    ASSERT_EQ(entity->transformBy((turn * mirror).inverse()), Acad::eOk);
    entity->getGeomExtents(after);
    EXPECT_TRUE(after.minPoint().isEqualTo(before.minPoint()) &&
                after.maxPoint().isEqualTo(before.maxPoint()))
        << ToUtf8(entity->DxfName());
    // A text could fill the same box from another corner, so its start is compared too. For the
    // other kinds this compares a default point with itself.
    EXPECT_EQ(text ? text->position() : start, start);
  }
}

// Compares three views of one paragraph under a mirroring reference: the box of the reference, the
// box of the exploded paragraph, and the union of the boxes of its single lines.
TEST_F(Entities, ParagraphsStayWhereAMirroredBlockShowsThem) {
  const auto block = AddBlock(L"B");
  auto* const text = new AcDbMText;
  text->setContents(L"first\\Psecond\\P3");
  text->setTextHeight(3);
  text->setLocation({1, 2});
  text->setRotation(0.4);
  Add(text, block);
  AcDbBlockReference reference({7, 8}, block);
  reference.setScaleFactors({-1, 1, 1});
  reference.setRotation(0.7);
  AcDbExtents shown, lines;
  reference.getGeomExtents(shown);
  const auto pieces = Pieces(reference);
  // at() throws when nothing came out, which ends the test cleanly before the index access below.
  ExpectBox(*pieces.at(0), shown.minPoint(), shown.maxPoint());
  for (const auto& line : Pieces(*pieces[0])) {
    AcDbExtents box;
    line->getGeomExtents(box);
    lines.addExt(box);
    EXPECT_TRUE(AcDbText::cast(line.get())->isMirroredInX());
  }
  EXPECT_TRUE(lines.minPoint().isEqualTo(shown.minPoint()) && lines.maxPoint().isEqualTo(shown.maxPoint()));
  // Mirroring in x takes the text direction 0.4 to pi - 0.4, and the reference turns it to pi +
  // 0.3. Letters mirrored in x run backwards from their rotation, so the rotation kept is 0.3,
  // that is 0.7 - 0.4.
  EXPECT_NEAR(AcDbMText::cast(pieces[0].get())->rotation(), 0.7 - 0.4, 1e-9);
}

// A text has a position where its glyphs start and an alignment point that its justification
// refers to. Setting one must bring the other along, and each change is checked after closing and
// reopening.
TEST_F(Entities, AlignedTexts) {
  const auto id = Add(new AcDbText({0, 0}, L"abc", {}, 10));
  ObjectGuard<AcDbText> text(id, AcDb::kForWrite);
  // Taken while the text is still left-justified; the width does not depend on the justification,
  // so half of it is the distance between start and centre.
  const double half = text->Width() / 2;
  text->setJustification(AcDb::kJustCenter);
  text->setAlignmentPoint({100, 0});
  text.Close();
  ObjectGuard<AcDbText> centred(id, AcDb::kForWrite);
  EXPECT_EQ(centred->position(), AcGePoint3d(100 - half, 0));
  centred->setPosition({0, 0});
  centred.Close();
  ObjectGuard<AcDbText> again(id, AcDb::kForWrite);
  // Now the position leads: a start at 0 puts the centre at half the width.
  EXPECT_EQ(again->alignmentPoint(), AcGePoint3d(half, 0));
  // Left texts stay where their glyphs are.
  again->setAlignmentPoint(again->position());
  again->setJustification(AcDb::kJustLeft);
  again.Close();
  EXPECT_EQ(ObjectGuard<AcDbText>(id, AcDb::kForRead)->position(), AcGePoint3d(0, 0));
}

TEST_F(Entities, Paragraphs) {
  AcDbMText text;
  // A plain line end counts as a paragraph break just like \P, and the plain text gives it back as
  // it came.
  text.setContents(L"a\r\nb");
  text.setTextHeight(3);
  EXPECT_EQ(text.text(), L"a\r\nb");
  EXPECT_EQ(Kinds(text), std::vector<std::wstring>(2, L"TEXT"));
  // Four pieces: the font group splits off the first character, the second follows in the old
  // font, the empty paragraph gives none, and the height change splits "x{" from "y". An escaped
  // brace is a character, not a group.
  text.setContents(L"{\\fSimSun|b1;粗}细\\P\\P\\C1;x\\{\\H2x;y");
  EXPECT_EQ(text.text(), L"粗细\r\n\r\nx{y");
  EXPECT_EQ(Pieces(text).size(), 4u);
  // The width of the widest line so far serves as a measure for wrapping, so the test needs no
  // fixed glyph widths.
  const double line = text.actualWidth();
  text.setContents(L"中文文字 word word");
  text.setWidth(line * 3);
  EXPECT_EQ(text.text(), L"中文文字 word word") << "wrapping adds no line ends";
  EXPECT_GT(Pieces(text).size(), 1u);
  EXPECT_LE(text.actualWidth(), line * 3 + 1e-6);
}

// Covers the ways of stacking: nothing below the caret makes a raised index, a slash draws a bar,
// a caret with both parts stacks without one, and # sets a slash between them as a piece of its
// own. The last case is about lines under and over letters.
TEST_F(Entities, ParagraphsStackTheirFractions) {
  const struct {
    const wchar_t *contents, *plain;
    std::vector<CString> pieces;
    bool isRaised;  // all behind the first piece
  } cases[] = {{L"12m\\S2^ ;", L"12m2", {L"12m", L"2"}, true},
               {L"10\\S1/2;", L"101/2", {L"10", L"1", L"%%o2"}, false},
               {L"10{\\H0.7x;\\S+0.1^ -0.05;}", L"10+0.1/-0.05", {L"10", L"+0.1", L"-0.05"}, false},
               {L"10\\S1#2;", L"101/2", {L"10", L"1", L"/", L"2"}, false},
               {L"\\La\\lb\\Oc", L"abc", {L"%%ua", L"b", L"%%oc"}, false}};
  for (const auto& [contents, plain, expected, isRaised] : cases) {
    AcDbMText text;
    text.setContents(contents);
    text.setTextHeight(10);
    EXPECT_EQ(text.text(), plain);
    const auto pieces = Pieces(text);
    ASSERT_EQ(pieces.size(), expected.size()) << ToUtf8(contents);
    double right = 0;
    for (size_t i = 0; i < pieces.size(); i++) {
      const auto& piece = *AcDbText::cast(pieces[i].get());
      EXPECT_EQ(piece.textString(), expected[i]);
      if (isRaised && i > 0) {
        // The line hangs from the location at 0, so with height 10 its baseline lies at -10. A
        // raised piece must start more than half a height above that and be smaller than the main
        // text.
        EXPECT_GT(piece.position().y, -10 + 5);
        EXPECT_LT(piece.height(), 8);
      }
      right = std::max(right, piece.position().x + piece.Width());
    }
    // Stacked parts count towards the width too, so no piece may reach beyond it.
    EXPECT_LE(right, text.actualWidth() + 1e-9) << ToUtf8(contents);
  }
}

TEST_F(Entities, Dimensions) {
  AcDbRotatedDimension dimension(0, {0, 0}, {1000, 200}, {0, 0});
  dimension.setDimLinePoint({300, 500});
  // Only the distance of the dimension line matters: the point slides along the line to stand over
  // the second measured point, from x 300 to x 1000, and keeps y 500.
  EXPECT_EQ(dimension.dimLinePoint(), AcGePoint3d(1000, 500));
  // Measured along the rotation 0, hence 1000 and not the slanted distance of about 1020.
  EXPECT_NEAR(dimension.measurement(), 1000, 1e-9);
  const auto isText = [](const auto& piece) { return AcDbMText::cast(piece.get()) != nullptr; };
  const auto pieces = Pieces(dimension);
  ASSERT_EQ(std::count_if(pieces.begin(), pieces.end(), isText), 1);
  EXPECT_EQ(AcDbMText::cast(pieces.back().get())->text(), L"1000");

  // A dimension that lives in the drawing has a block for its picture, which the free one above
  // does not need to show its pieces.
  const auto id = Add(AcDbEntity::cast(dimension.clone()));
  ObjectGuard<AcDbRotatedDimension> resident(id, AcDb::kForWrite);
  resident->setTextPosition({0, 900});
  // The mark <> stands for the measured value, so the text reads 1000+1 and would follow a new
  // measurement.
  resident->setDimensionText(L"<>+1");
  // Read while the dimension is still open for writing: the block has to follow the setters
  // without waiting for a close.
  ObjectGuard<AcDbBlockTableRecord> block(resident->dimBlockId(), AcDb::kForRead);
  ASSERT_NE(block.Get(), nullptr);
  const auto* const text = AcDbMText::cast(LiveObject(block->EntityIds().back()));
  ASSERT_NE(text, nullptr);
  EXPECT_EQ(text->location(), AcGePoint3d(0, 900));
  EXPECT_EQ(text->text(), L"1000+1");
  EXPECT_EQ(resident->dimLinePoint(), AcGePoint3d(1000, 500));
  AcArray<int> start;
  start.append(0);
  // Grip 0 is the first measured point; moved from 0 to -500 it leaves 1000 - (-500) = 1500.
  resident->moveGripPointsAt(start, {-500, 0, 0});
  EXPECT_NEAR(resident->measurement(), 1500, 1e-9);

  AcDb3PointAngularDimension angle;
  angle.setXLine1Point({10, 0}), angle.setXLine2Point({0, 10}), angle.setArcPoint({5, 5});
  EXPECT_NEAR(angle.measurement(), pi / 2, 1e-9);
  // The same two points, but the arc now runs on the other side of the vertex, so the rest of the
  // full circle is measured.
  angle.setArcPoint({-5, -5});
  EXPECT_NEAR(angle.measurement(), pi * 3 / 2, 1e-9);
  AcDb2LineAngularDimension lines;
  lines.setXLine1Start({-10, 0}), lines.setXLine1End({10, 0}), lines.setXLine2Start({0, 1}),
      lines.setXLine2End({5, 6});
  // The lines meet at (-1,0). Seen from there, (20,5) lies at about 13 degrees, between the
  // directions 0 and 45; (0,30) below lies at about 88 degrees, in the neighbouring sector from 45
  // to 180.
  lines.setArcPoint({20, 5});
  EXPECT_NEAR(lines.measurement(), pi / 4, 1e-9);
  lines.setArcPoint({0, 30});
  EXPECT_NEAR(lines.measurement(), pi * 3 / 4, 1e-9);
}

TEST_F(Entities, ViewportsHaveNumbersOfTheirOwn) {
  const auto first = Add(new AcDbViewport, drawing_.PaperSpaceId());
  auto* const copy = AcDbEntity::cast(ObjectGuard<AcDbViewport>(first, AcDb::kForRead)->clone());
  // The clone comes from number 2 but must not keep it; being appended gives it the next one.
  const auto second = Add(copy, drawing_.PaperSpaceId());
  EXPECT_EQ(ObjectGuard<AcDbViewport>(first, AcDb::kForRead)->number(), 2);
  EXPECT_EQ(ObjectGuard<AcDbViewport>(second, AcDb::kForRead)->number(), 3);
}

TEST_F(Entities, Crossings) {
  const AcDbLine a({0, 0, 0}, {1, 0, 0}), b({5, -1, 900}, {5, 1, 900});
  // The crossing is sought in plan, so a height difference of 900 does not matter, and the point
  // takes the height of the first entity. Extending only b is no help, as a ends at x 1.
  EXPECT_EQ(Meet(a, b, AcDb::kExtendThis), AcGePoint3dArray{AcGePoint3d(5, 0, 0)});
  EXPECT_TRUE(Meet(a, b, AcDb::kExtendArg).empty());
  EXPECT_TRUE(Meet(a, AcDbLine({0.5, 0}, {2, 0}), AcDb::kExtendBoth).empty()) << "along each other";
  EXPECT_EQ(Meet(a, AcDbLine({1, 0}, {1, 7}), AcDb::kOnBothOperands).size(), 1u) << "ends count";
  const AcDbCircle circle({0, 0}, AcGeVector3d::kZAxis, 2);
  EXPECT_EQ(Meet(circle, AcDbLine({-5, 0}, {5, 0}), AcDb::kOnBothOperands).size(), 2u);
  EXPECT_EQ(Meet(circle, AcDbLine({-5, 2}, {5, 2}), AcDb::kOnBothOperands).size(), 1u) << "touches";
  // The full circles meet at x 1, above and below the axis; the arc covers just the upper half.
  EXPECT_EQ(
      Meet(AcDbArc({0, 0}, 2, 0, pi), AcDbCircle({2, 0}, AcGeVector3d::kZAxis, 2), AcDb::kOnBothOperands)
          .size(),
      1u);
  AcDbXline nowhere;
  // A construction line without a direction has no crossings, but asking is no error.
  EXPECT_TRUE(Meet(nowhere, a, AcDb::kOnBothOperands).empty());
  AcDbPolyline corner;
  for (const auto& point : {AcGePoint2d(0, 0), AcGePoint2d(5, 0), AcGePoint2d(5, 5)})
    corner.addVertexAt(corner.numVerts(), point);
  double width = -1, parameter = 0;
  EXPECT_EQ(corner.getConstantWidth(width), Acad::eOk);
  EXPECT_EQ(width, 0);
  // The line passes through (5,0), which is the end of one segment and the start of the next.
  EXPECT_EQ(Meet(corner, AcDbLine({4, -1}, {6, 1}), AcDb::kOnBothOperands).size(), 1u)
      << "a corner counts once";
  // The point lies 0.01 beside the curve, so the nearest point (5,2.5) counts: halfway along the
  // second segment, 1 + 2.5 / 5.
  corner.getParamAtPoint({5.01, 2.5}, parameter);
  EXPECT_NEAR(parameter, 1.5, 1e-9);
  // Whatever is no curve is met on its pieces; texts are not.
  const AcDbAlignedDimension dimension({0, 0}, {100, 0}, {0, 50});
  EXPECT_EQ(Meet(dimension, AcDbLine({50, 40}, {50, 60}), AcDb::kOnBothOperands),
            AcGePoint3dArray{AcGePoint3d(50, 50)});
}

TEST_F(Entities, GeometryValues) {
  const auto& x = AcGeVector3d::kXAxis;
  const auto& y = AcGeVector3d::kYAxis;
  const auto& z = AcGeVector3d::kZAxis;
  // The angle runs counter-clockwise about the reference vector, so turning that vector over gives
  // the rest of the full circle.
  EXPECT_NEAR(y.angleTo(x, z), 3 * pi / 2, 1e-12);
  EXPECT_NEAR(y.angleTo(x, -z), pi / 2, 1e-12);
  EXPECT_EQ(x.perpVector(), y);
  EXPECT_EQ(y.perpVector(), -x);
  AcGePoint3d point;
  EXPECT_TRUE(AcGeRay3d({0, 0}, x).intersectWith(AcGeLine3d(AcGePoint3d(0, 5), y), point))
      << "its start counts";
  EXPECT_FALSE(AcGeRay3d({1, 0}, x).intersectWith(AcGeLine3d(AcGePoint3d(0, 5), y), point));
  EXPECT_FALSE(AcGeLine3d({0, 0}, x).intersectWith(AcGeLine3d(AcGePoint3d(5, 0), -x), point))
      << "the same line";
}

// An item of a data list; null when it is absent.
const resbuf* Find(const resbuf* list, int group) {
  while (list && list->restype != group) list = list->rbnext;
  return list;
}

// Reads, changes and writes back lists of groups, then walks the drawing from a reference with
// attributes to the line after it.
TEST_F(Entities, DataLists) {
  const auto dimension = Add(new AcDbRotatedDimension(pi / 2, {0, 0}, {200, 1000}, {300, 500}));
  const auto circle = Add(new AcDbCircle({1, 2}, AcGeVector3d::kZAxis, 3), drawing_.PaperSpaceId());
  ads_name name;
  acdbGetAdsName(name, dimension);
  resbuf* list = acdbEntGet(name);
  EXPECT_STREQ(Find(list, 0)->resval.rstring, L"DIMENSION");
  EXPECT_NEAR(Find(list, 50)->resval.rreal, pi / 2, 1e-12);
  // The dimension line stands over the second measured point, so the y given as 500 comes back as
  // 1000.
  EXPECT_EQ(Find(list, 10)->resval.rpoint[1], 1000);
  EXPECT_EQ(Find(list, 70)->resval.rint, 32);
  EXPECT_EQ(Find(list, 67), nullptr);
  acutRelRb(list);

  acdbGetAdsName(name, circle);
  list = acdbEntGet(name);
  EXPECT_EQ(Find(list, 67)->resval.rint, 1);
  // The list is the caller's own copy; nothing changes in the drawing until acdbEntMod takes it.
  const_cast<resbuf*>(Find(list, 40))->resval.rreal = 7;
  EXPECT_EQ(acdbEntMod(list), RTNORM);
  acutRelRb(list);
  EXPECT_EQ(ObjectGuard<AcDbCircle>(circle, AcDb::kForRead)->radius(), 7);
  // A short list is allowed, but a layer name that the drawing lacks must make the whole change
  // fail.
  list = acutBuildList(-1, name, 8, L"no such layer", RTNONE);
  EXPECT_NE(acdbEntMod(list), RTNORM);
  acutRelRb(list);

  const auto block = AddBlock(L"B");
  const auto reference = Add(new AcDbBlockReference({0, 0}, block));
  for (const auto* const tag : {L"A", L"B"}) {
    auto* const attribute = new AcDbAttribute({0, 0}, L"v", tag);
    ObjectGuard<AcDbBlockReference>(reference, AcDb::kForWrite)->appendAttribute(attribute);
    attribute->close();
  }
  const auto last = Add(new AcDbLine);
  std::wstring kinds;
  acdbGetAdsName(name, reference);
  // One name serves as input and output. The call that finds nothing more leaves it as it was, so
  // afterwards it still names the last entity.
  while (acdbEntNext(name, name) == RTNORM) {
    list = acdbEntGet(name);
    kinds += Find(list, 0)->resval.rstring;
    kinds += L' ';
    acutRelRb(list);
  }
  EXPECT_EQ(kinds, L"ATTRIB ATTRIB SEQEND LINE ");
  AcDbObjectId end;
  acdbGetObjectId(end, name);
  EXPECT_EQ(end, last);
}

}  // namespace
