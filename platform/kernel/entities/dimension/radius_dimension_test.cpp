/*
 * Checks radius and diameter dimensions through their public methods: first the line, the shown
 * value and the place of the text for lengths of either sign, then that the text box stays on its
 * own side of the circle.
 */
#include "platform/kernel/entities/dimension/radius_dimension.h"

#include "platform/host/entities/lines.h"
#include "testing/own_drawing.h"

namespace {

// About the origin, radius 5000, measured at (5000, 0); scale 1:100.
TEST(RadiusDimension, LineRunsToTheCentreOrOutwards) {
  const struct {
    bool diameter;
    double length, from, to;
    const wchar_t* text;
  } cases[] = {{false, 3000, 5000, 2000, L"R5000"},
               {false, -3000, 5000, 8000, L"R5000"},
               {true, 3000, -5000, 5000, L"%%c10000"},
               {true, -3000, -5000, 8000, L"%%c10000"}};
  for (const auto& c : cases) {
    TDbRadiusDim dimension;
    dimension.SetPScale(100);
    dimension.SetDimCenter({0, 0});
    dimension.SetDimEndPoint({5000, 0});
    dimension.SetDiameter(c.diameter);
    dimension.SetDimLen(c.length, kDrawn);
    EXPECT_NEAR(dimension.GetDimLen(kPaper), c.length / 100, 1e-9);
    EXPECT_EQ(dimension.GetText(), c.text);
    const auto pieces = Pieces(dimension);
    // The dimension line is the first thing that ExplodeOrDraw draws, ahead of arrows and text.
    const auto* line = AcDbLine::cast(pieces.front().get());
    ASSERT_TRUE(line);
    EXPECT_NEAR(line->startPoint().x, c.from, 1e-6);
    EXPECT_NEAR(line->endPoint().x, c.to, 1e-6);
    // The middle of the line: 5000 - 3000 / 2 = 3500, or 6500 outwards.
    EXPECT_NEAR(dimension.GetTextPos().x, 5000 - c.length / 2, 1e-6);
    EXPECT_GT(dimension.GetTextPos().y, 0);
  }
}

TEST(RadiusDimension, TheTextKeepsClearOfTheArc) {
  // With circles this small a text in the middle of the line could strike the arc, so ClearOfArc
  // has to move it.
  for (const double radius : {1000, 1500, 2000, 3000})
    for (const double length : {1200, -1200}) {
      TDbRadiusDim dimension;
      dimension.SetPScale(100);
      dimension.SetDimEndPoint({radius, 0});
      dimension.SetDimLen(length, kDrawn);
      const std::unique_ptr<TSubText> text(dimension.GetSubText(0));
      TADSGePoint3d low, high;
      text->GetExtent2d(low, high);
      if (length > 0)
        EXPECT_LT(high.Distance2d({}), radius);
      else
        EXPECT_GT(low.Distance2d({}), radius);
    }
}

}  // namespace
