/*
 * Checks chain dimensions, straight and along arcs, by reading back their points, lengths, texts
 * and grips. Tests start from one of two makers, a straight interval of 3000 or a quarter circle
 * about the origin, so that expected coordinates can be worked out by hand. They change the
 * dimension through its calls and compare through helpers that allow for rounding. At the print
 * scale of 100 one paper millimetre is 100 drawing units, which links the paper and drawn
 * distances.
 */
#include "platform/kernel/entities/dimension/dimension.h"

#include <gmock/gmock.h>

#include "platform/host/entities/lines.h"
#include "platform/kernel/entities/text/text_search.h"

namespace {

constexpr double kPi = M_PI;

// At the origin, along x, one interval of 3000, the line 6 ps = 600 above it.
std::unique_ptr<TDbDimension2> Straight() {
  auto dimension = std::make_unique<TDbDimension2>();
  dimension->SetPScale(100);
  dimension->SetLocation({0, 0});
  dimension->AppendSegment(3000);
  return dimension;
}

// About the origin, radius of the measured arc 5000, the dimension arc 1200 outside it, 0 to 90 degrees.
std::unique_ptr<TDbDimension2> Arc() {
  auto dimension = std::make_unique<TDbDimension2>();
  dimension->SetPScale(100);
  dimension->SetLocation({5000, 0});
  dimension->SetRotation(kPi / 2);
  // Negative puts the line to the right of the running direction: the arc starts upwards at (5000,
  // 0), so its right is outside, at 5000 + 1200 = 6200.
  dimension->SetDist2DimLine(-1200, kDrawn);
  dimension->SetAngular(1);
  dimension->SetObjRadius(5000);
  dimension->SetDimRadius(6200);
  // Intervals of an arc are given as lengths on the dimension arc, hence 6200 and not 5000: 6200 *
  // pi / 2 is about 9738.94.
  dimension->AppendSegment(6200 * kPi / 2);
  return dimension;
}

void ExpectPoint(const AcGePoint3d& actual, double x, double y) {
  EXPECT_NEAR(actual.x, x, 1e-6);
  EXPECT_NEAR(actual.y, y, 1e-6);
}

AcGePoint3d Start(const TDbDimension2& dimension) {
  AcGePoint3d point;
  dimension.getStartPoint(point);
  return point;
}

AcGePoint3d End(const TDbDimension2& dimension) {
  AcGePoint3d point;
  dimension.getEndPoint(point);
  return point;
}

std::vector<double> Lengths(const TDbDimension2& dimension) {
  std::vector<double> lengths;
  for (int i = 0; i < dimension.GetSegmentNum(); i++)
    lengths.push_back(std::round(dimension.GetSegment(i) * 100) / 100);
  return lengths;
}

// Angles of the dimension arc's ends about a centre, in degrees.
void ExpectArc(const TDbDimension2& dimension, double from, double to) {
  const ZYGeArc arc(dimension.GetDimCurve());
  ExpectPoint(arc.GetCenterPt(), 0, 0);
  // remainder() takes whole turns off, so an expected start of -60 is also met by 300: the
  // difference of 360 leaves 0.
  EXPECT_NEAR(std::remainder(arc.GetStartAngle() * 180 / kPi - from, 360), 0, 1e-6);
  EXPECT_NEAR(std::remainder(arc.GetEndAngle() * 180 / kPi - to, 360), 0, 1e-6);
}

using testing::ElementsAre;

TEST(ChainDimension, LineStandsToTheLeftOfTheMeasuredPoints) {
  auto d = Straight();
  ExpectPoint(Start(*d), 0, 600);
  EXPECT_EQ(d->GetDist2DimLine(kDrawn), 600);
  // Moves the measured side only: the 50 along the line is dropped, and as the line stays at y =
  // 600 its distance grows from 600 to 1000, which is 10 on paper.
  d->SetFixLinePos({50, -400});
  ExpectPoint(d->GetLocation(), 0, -400);
  EXPECT_NEAR(d->GetDist2DimLine(kPaper), 10, 1e-9);
  ExpectPoint(End(*d), 3000, 600);
  d->SetRotation(2 * kPi);
  EXPECT_EQ(d->GetRotation(), 0);
}

TEST(ChainDimension, PointsSplitExtendAndGo) {
  auto d = Straight();
  d->SetTextContent(0, L"T");
  EXPECT_TRUE(d->AddSegment({-500, 0}));
  EXPECT_EQ(d->GetText(1), L"T");
  // Only the place along the line counts, not the 9999. The split drops the own text, so the part
  // at index 1 shows what it measures.
  EXPECT_TRUE(d->AddSegment({1000, 9999}));
  EXPECT_FALSE(d->AddSegment({1000, 9999}));
  EXPECT_FALSE(d->AddSegment({-500, 50}));
  ExpectPoint(d->GetLocation(), -500, 0);
  EXPECT_THAT(Lengths(*d), ElementsAre(500, 1000, 2000));
  EXPECT_EQ(d->GetText(1), L"1000");

  EXPECT_TRUE(d->FindPoint({-500, 0}));
  EXPECT_FALSE(d->FindPoint({-400, 0}));
  TADSGePoint3d p(3000, 7);
  EXPECT_EQ(d->HitTestOnPoint(p), 3);
  ExpectPoint(p, 3000, 600);
  EXPECT_EQ(d->HitTestOnDimSeg({3500, 0}), -1);
  EXPECT_EQ(d->HitTestOnDimSeg({700, 0}), 1);

  // An inner point joins its two intervals, 1000 + 2000 = 3000; the first point takes its interval
  // with it and moves the location.
  EXPECT_TRUE(d->FindAndRemoveSegment({1000, 0}));
  EXPECT_TRUE(d->FindAndRemoveSegment({-500, 0}));
  ExpectPoint(d->GetLocation(), 0, 0);
  EXPECT_THAT(Lengths(*d), ElementsAre(3000));
  d->RemoveSegment(0);
  // The chain is empty by now. Another removal must change nothing, and the location must still
  // serve as the start for the next point.
  d->RemoveSegment(0);
  EXPECT_TRUE(d->AddSegment({-800, 0}));
  ExpectPoint(d->GetLocation(), -800, 0);
  EXPECT_THAT(Lengths(*d), ElementsAre(800));
}

TEST(ChainDimension, NegativeLengthLaysItBackwards) {
  auto d = Straight();
  d->SetLocation({1000, 0});
  // The sign says to which side of the location the interval lies: 1000 - 600 = 400 becomes the
  // new location, and the length is kept as 600.
  d->SetSegment(0, -600);
  EXPECT_EQ(d->IsReverse(), 1);
  ExpectPoint(d->GetLocation(), 400, 0);
  EXPECT_EQ(d->GetSegment(0), 600);
  ExpectPoint(Start(*d), 400, 600);
  ExpectPoint(End(*d), 1000, 600);
  d->SetSegment(0, 500);
  EXPECT_EQ(d->IsReverse(), 0);
  ExpectPoint(d->GetLocation(), 1000, 0);
  d->SetSegment(0, -600);
  EXPECT_TRUE(d->AddSegment({0, 0}));
  ExpectPoint(d->GetLocation(), 0, 0);
  EXPECT_THAT(Lengths(*d), ElementsAre(400, 600));
}

TEST(ChainDimension, ArcKeepsItsCentre) {
  auto d = Arc();
  EXPECT_EQ(d->GetDist2DimLine(), -12);
  EXPECT_NEAR(d->GetSegment(0), 9738.94, 0.01);
  EXPECT_EQ(d->GetText(0), L"90°");
  ExpectArc(*d, 0, 90);
  // The angle is kept, not the length: 7000 * pi / 2 is about 10995.57.
  d->SetDimRadius(7000);
  EXPECT_NEAR(d->GetSegment(0), 10995.57, 0.01);
  ExpectArc(*d, 0, 90);
  d->SetRotation(kPi);
  ExpectArc(*d, 90, 180);
  d->SetLocation({0, 5000});
  ExpectArc(*d, 90, 180);
}

TEST(ChainDimension, ArcGrowsAtTheNamedEnd) {
  const TADSGePoint3d at300(std::cos(5 * kPi / 3), std::sin(5 * kPi / 3));
  auto atEnd = Arc(), atStart = Arc(), atNearer = Arc();
  EXPECT_TRUE(atEnd->AddSegment(at300, false));
  ExpectArc(*atEnd, 0, 300);
  EXPECT_TRUE(atStart->AddSegment(at300, true));
  ExpectArc(*atStart, -60, 90);
  // Without a named end the nearer one grows: from 300 degrees it is 60 to the start at 0 but 210
  // to the end at 90.
  EXPECT_TRUE(atNearer->AddSegment(at300));
  ExpectArc(*atNearer, -60, 90);
}

// The arcs cover 0 to 170 and 170 to 340 degrees. They touch at 170 and leave a gap of 20 on the
// other side, so whichever takes in the other, the result must run from 0 to 340.
TEST(ChainDimension, ArcsMergeAcrossTheSmallerGap) {
  for (const bool lateFirst : {false, true}) {
    auto early = Arc(), late = Arc();
    early->SetSegment(0, 6200 * 170 * kPi / 180);
    late->SetSegment(0, 6200 * 170 * kPi / 180);
    late->GetDimCurve();  // fixes the centre
    late->SetRotation(kPi / 2 + 170 * kPi / 180);
    auto& into = lateFirst ? late : early;
    EXPECT_TRUE(into->MergeDim(lateFirst ? early.get() : late.get()));
    ExpectArc(*into, 0, 340);
    EXPECT_EQ(into->GetSegmentNum(), 2);
  }
  EXPECT_FALSE(Arc()->MergeDim(Straight().get()));
  auto lengths = Arc();
  lengths->SetDimArcLen(1);
  EXPECT_FALSE(Arc()->MergeDim(lengths.get()));  // angles and lengths do not mix
}

TEST(ChainDimension, GripsMoveLineAndStartsButNoInterval) {
  auto d = Straight();
  AcGePoint3dArray grips;
  const auto move = [&](TDbDimension2& dimension, int grip, double x, double y) {
    AcArray<int> indices;
    indices.append(grip);
    dimension.moveGripPointsAt(indices, {x, y, 0});
  };
  d->getGripPoints(grips);
  ASSERT_EQ(grips.size(), 4u);
  // Of these offsets the 5000 along the line is dropped, or the interval would change.
  for (int i = 0; i < 2; i++) move(*d, 3, 5000, -300);
  EXPECT_EQ(d->GetSegment(0), 3000);
  ExpectPoint(d->GetGripPoint(3), 3000, -300);
  ExpectPoint(d->GetGripPoint(2), 0, 0);
  move(*d, 2, 0, 100);  // the common start; the line and the own start stay
  ExpectPoint(d->GetGripPoint(2), 0, 100);
  ExpectPoint(d->GetGripPoint(3), 3000, -300);
  ExpectPoint(Start(*d), 0, 600);

  auto arc = Arc();
  arc->getGripPoints(grips);
  move(*arc, 0, 50, 0);
  move(*arc, 1, 0, 50);
  // Both offsets point away from the centre, at the start along x and at the end along y, so they
  // add up: 6200 + 50 + 50.
  EXPECT_NEAR(arc->GetDimRadius(), 6300, 1e-6);
  ExpectPoint(arc->GetGripPoint(2), 5000, 0);
}

TEST(ChainDimension, TrimmingGivesTwoWholeDimensions) {
  auto d = Straight();
  d->SetLocation({3000, 0});
  d->SetRotation(kPi);
  AcArray<void*> pieces;
  ASSERT_EQ(d->getSplitCurves({{2000, -600, 0}}, pieces), Acad::eOk);
  ASSERT_EQ(pieces.length(), 2);
  std::unique_ptr<TDbDimension2> first(TDbDimension2::cast(static_cast<AcDbEntity*>(pieces[0])));
  std::unique_ptr<TDbDimension2> second(TDbDimension2::cast(static_cast<AcDbEntity*>(pieces[1])));
  ExpectPoint(first->GetLocation(), 3000, 0);
  EXPECT_NEAR(first->GetSegment(0), 1000, 1e-9);
  // The cut at x = 2000 leaves 1000 to the first piece and 2000 to the second, which runs on to 0.
  ExpectPoint(second->GetLocation(), 2000, 0);
  ExpectPoint(End(*second), 0, -600);
}

TEST(ChainDimension, TurnsMirrorsAndScalesAsOnePiece) {
  for (const bool angular : {false, true}) {
    for (const bool mirror : {false, true}) {
      auto d = angular ? Arc() : Straight();
      d->AddSegment({1000, 1000});
      d->SetTextPos(0, {700, 900});
      AcGeMatrix3d m;
      if (mirror)
        m.setToMirroring({100, 0, 0}, {1, 2, 0});
      else
        m = AcGeMatrix3d::rotation(0.7, {0, 0, 1}, {100, 0, 0}) * AcGeMatrix3d::scaling(2);
      // Where the grips and the text's centre would go if each were moved by itself; the dimension
      // as a whole has to arrive at the same points.
      std::vector<AcGePoint3d> expected;
      AcGePoint3dArray before, after;
      d->getGripPoints(before);
      before.push_back(d->GetTextPos(0));
      for (const auto& p : before) expected.push_back(m * p);
      d->transformBy(m);
      d->getGripPoints(after);
      // A mirrored arc runs back to front, so the text of interval 0 is now that of interval 1 of
      // the two.
      after.push_back(d->GetTextPos(angular && mirror ? 1 : 0));
      if (angular && mirror) {  // counter-clockwise again: everything runs the other way
        // Grips 0 and 1 are the ends of the line and change places. Those after them are reversed,
        // but not the text's centre, which was added last.
        std::swap(expected[0], expected[1]);
        std::reverse(expected.begin() + 2, expected.end() - 1);
      }
      for (size_t i = 0; i < expected.size(); i++) ExpectPoint(after[i], expected[i].x, expected[i].y);
    }
  }
}

// With one interval the limit is 1.5 times its length, and 60 units stay free: 600 allows up to
// 900, so a text of 870 is written 540 wide, while 500 allows just 750 and leaves it at 870.
TEST(ChainDimension, TextsThatNearlyFitAreWrittenNarrower) {
  const struct {
    const char* what;
    double length;
    TADSGePoint3d moved;  // along the row and across it
    double width;
  } cases[] = {
      {"ends before its neighbours", 600, {0, 0}, 540},
      {"as plain to read", 800, {0, 0}, 740},
      {"would be hard to read", 500, {0, 0}, 870},
      {"on the other side of the line", 600, {0, -550}, 540},
      {"beside its interval there is room", 600, {700, 0}, 870},
  };
  for (const auto& c : cases) {
    for (const double turned : {0.0, 1.1}) {
      auto d = Straight();
      d->SetSegment(0, c.length);
      d->SetRotation(turned);
      const AcGeVector3d along = Towards(turned);
      const AcGeVector3d way = along * c.moved.x + along.perpVector() * c.moved.y;
      if (way.length() > 0) d->SetTextPos(0, AcGePoint3d(d->GetTextPos(0)) + way);
      const std::unique_ptr<TSubText> text(d->GetSubText(0));
      TADSGePoint3d low, high;
      text->GetExtent2d(low, high);
      // GetSubText() gives the box before it is turned, so the width lies along x for both
      // directions.
      EXPECT_NEAR(high.x - low.x, c.width, 1) << c.what << " " << turned;
    }
  }
}

TEST(ChainDimension, TextsMoveOutOfNarrowIntervals) {
  auto d = Straight();
  d->AddSegment({3100, 0});
  d->AddSegment({3200, 0});
  d->AddSegment({6200, 0});
  d->AddSegment({6300, 0});
  d->SetTextPos(0, {500, 900});
  d->AdjustDim(1);
  const auto places = [&] {
    std::vector<TADSGePoint3d> result;
    for (int i = 0; i < d->GetSegmentNum(); i++) result.push_back(d->GetTextPos(i));
    return result;
  };
  const auto adjusted = places();
  ExpectPoint(adjusted[0], 500, 900);  // put there by hand
  EXPECT_GT(adjusted[4].x, 6300);      // the last one stands outside the chain
  for (int i = 0; i < 5; i++) {
    for (int j = 0; j < i; j++) {
      const std::unique_ptr<TSubText> a(d->GetSubText(i)), b(d->GetSubText(j));
      TADSGePoint3d lowA, highA, lowB, highB;
      a->GetExtent2d(lowA, highA), b->GetExtent2d(lowB, highB);
      const double space = 100;  // else two numbers read as one
      EXPECT_TRUE(highA.x + space <= lowB.x || highB.x + space <= lowA.x || highA.y <= lowB.y ||
                  highB.y <= lowA.y)
          << i << " lies on " << j;
    }
  }
  d->AdjustDim(1);
  const auto again = places();
  for (int i = 0; i < 5; i++) ExpectPoint(again[i], adjusted[i].x, adjusted[i].y);
  // GetTextPos() writes nothing but a 0, so 1 is set before. A number moved by AdjustDim() still
  // counts as default, one placed by hand does not.
  int isDefault = 1;
  d->GetTextPos(4, &isDefault);
  EXPECT_EQ(isDefault, 1);
  d->GetTextPos(0, &isDefault);
  EXPECT_EQ(isDefault, 0);
}

TEST(ChainDimension, NumbersWithoutRoomKeepTheOrderOfTheirIntervals) {
  auto d = Straight();
  for (const double x : {3110, 3230, 3360, 3500, 6000}) d->AddSegment({x, 0});
  d->AdjustDim(1);
  // The last number seen on either side of the line, far to the left to begin with. Order is asked
  // for within one side only, as numbers on opposite sides may overlap along x.
  TADSGePoint3d last[2] = {{-1e9, 0}, {-1e9, 0}};
  for (int i = 0; i < d->GetSegmentNum(); i++) {
    const auto at = d->GetTextPos(i);
    auto& before = last[at.y > d->GetDimCurve().StartPoint().y];
    EXPECT_GT(at.x, before.x) << i;
    EXPECT_LT(std::abs(at.x - 3300), 2000) << i;
    before = at;
  }
}

}  // namespace

TEST(ChainDimension, HitsLieOnTheirSigns) {
  const auto dimension = Straight();
  dimension->SetTextContent(0, L"3000");
  TTextPosition start;
  TTextRange whole, sign;
  dimension->FindSubText(L"3000", start, &whole);
  start = TTextPosition();
  dimension->FindSubText(L"3", start, &sign);
  ASSERT_EQ(sign.Length(), 1);
  ExpectPoint(sign[0][0], whole[0][0].x, whole[0][0].y);
  // The four digits are equally wide, so the first takes a quarter of the whole.
  EXPECT_NEAR(sign[0][1].x - sign[0][0].x, (whole[0][1].x - whole[0][0].x) / 4, 1);
}
