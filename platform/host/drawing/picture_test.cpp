// What entities draw, inside each other too, and how large it is.
#include "platform/host/drawing/picture.h"

#include <gtest/gtest.h>

#include "platform/host/drawing/entity.h"

namespace {

// Draws what it is told to.
class Sketch : public AcDbEntity {
 public:
  using Draw = std::function<void(AcGiWorldDraw&)>;
  // Index 256 takes the colour of the layer and 0 that of the block around it; other numbers here
  // are colours of their own.
  explicit Sketch(Draw draw, int colour = 256) : draw_(std::move(draw)) { setColorIndex(colour); }

 protected:
  // The comma runs the callback first and then returns true, whatever it has drawn.
  bool subWorldDraw(AcGiWorldDraw* draw) const override { return draw_(*draw), true; }
  Acad::ErrorStatus subTransformBy(const AcGeMatrix3d&) override { return Acad::eNotApplicable; }

 private:
  Draw draw_;
};

TEST(Picture, ExtentsReachTheOutermostPointsOfArcsAndWidths) {
  const Sketch sketch([](AcGiWorldDraw& draw) {
    DrawnPath halfCircle;  // counter-clockwise from the right: through the top
    halfCircle.vertices = {{10, 0, 0}, {-10, 0, 0}};
    // A bulge is the tangent of a quarter of the arc's angle, so 1 stands for 180 degrees, and a
    // positive one turns counter-clockwise.
    halfCircle.bulges = {1};
    draw.geometry().Draw(halfCircle);
    DrawnPath wide;
    wide.vertices = {{0, -5, 0}, {20, -5, 0}};
    wide.startWidth = wide.endWidth = 4;
    draw.geometry().Draw(wide);
  });
  const auto extents = sketch.GetPicture().Extents();
  // The left end comes from the arc; the lowest point is the line at -5 less half of its width of
  // 4, so -7.
  EXPECT_TRUE(extents.minPoint().isEqualTo({-10, -7, 0}));
  EXPECT_TRUE(extents.maxPoint().isEqualTo({20, 10, 0}));
}

// Shapes are recorded in the order of drawing. The piece with colour 0 and the line drawn directly
// both end up with the 5 of the outer entity, while the one with a colour of its own keeps 1.
TEST(Picture, PiecesTakeFromTheirEntityWhatTheyDoNotSay) {
  const auto line = [](AcGiWorldDraw& draw) { draw.geometry().Line({0, 0, 0}, {1, 0, 0}); };
  const Sketch byBlock(line, 0), red(line, 1);
  const Sketch outer(
      [&](AcGiWorldDraw& draw) {
        draw.geometry().draw(&byBlock);
        draw.geometry().draw(&red);
        line(draw);
      },
      5);
  const auto picture = RecordPicture(outer);
  ASSERT_EQ(picture.shapes.size(), 3u);
  EXPECT_EQ(picture.shapes[0].colour, 5);
  EXPECT_EQ(picture.shapes[1].colour, 1);
  EXPECT_EQ(picture.shapes[2].colour, 5);
}

TEST(Picture, AnEntityThatHoldsItselfIsDrawnOnce) {
  const AcDbEntity* self = nullptr;
  // The callback holds self by reference, because the address of the sketch is known only after it
  // is built. It must be set before the picture is recorded.
  const Sketch sketch([&](AcGiWorldDraw& draw) {
    draw.geometry().Line({0, 0, 0}, {1, 0, 0});
    draw.geometry().draw(self);
  });
  self = &sketch;
  EXPECT_EQ(RecordPicture(sketch).shapes.size(), 1u);
}

TEST(Picture, ArcsFollowTransformations) {
  AcGeMatrix3d mirror, squeeze;
  mirror.setToMirroring({0, 0, 0}, {0, 1, 0});
  squeeze(1, 1) = 0.5;  // circles become ellipses
  // The quarter arc runs from (10, 0) to (0, 10), so its untouched box is (0, 0) to (10, 10). Each
  // case gives that box after its matrix: squeezing, for example, halves the height to 5.
  const struct {
    const char* name;
    AcGeMatrix3d matrix;
    AcGePoint3d low, high;
  } cases[] = {
      {"moved", AcGeMatrix3d::translation({100, 0, 0}), {100, 0, 0}, {110, 10, 0}},
      {"mirrored", mirror, {-10, 0, 0}, {0, 10, 0}},
      {"turned", AcGeMatrix3d::rotation(1.5707963267948966, AcGeVector3d::kZAxis), {-10, 0, 0}, {0, 10, 0}},
      {"squeezed", squeeze, {0, 0, 0}, {10, 5, 0}},
  };
  for (const auto& c : cases) {
    const Sketch sketch([&](AcGiWorldDraw& draw) {
      draw.geometry().PushTransform(c.matrix);
      draw.geometry().Arc({0, 0, 0}, 10, 0, 1.5707963267948966);
      draw.geometry().PopTransform();
    });
    const auto extents = RecordPicture(sketch).Extents();
    EXPECT_LT(extents.minPoint().distanceTo(c.low), 0.01) << c.name;
    EXPECT_LT(extents.maxPoint().distanceTo(c.high), 0.01) << c.name;
  }
}

TEST(Picture, ChordsKeepToTheirDeviation) {
  DrawnPath circle;
  circle.vertices = {{1000, 0, 0}, {-1000, 0, 0}};
  circle.bulges = {1, 1};
  circle.closed = true;
  // A chord may stray by 1 from a radius of 1000, which allows about 0.089 radians for each, so
  // some 71 chords go round. The limit of 100 points catches a division that is needlessly fine.
  const auto points = Flatten(circle, 1);
  EXPECT_TRUE(points.front().isEqualTo(points.back()));
  EXPECT_LT(points.size(), 100u);
  for (size_t i = 1; i < points.size(); i++) {
    const AcGePoint3d middle((points[i].x + points[i - 1].x) / 2, (points[i].y + points[i - 1].y) / 2);
    // The middle of a chord is where it strays furthest. A deviation of 1 puts it at 999, and 0.1
    // is left as tolerance.
    EXPECT_GT(middle.distanceTo({}), 998.9);
  }
}

}  // namespace
