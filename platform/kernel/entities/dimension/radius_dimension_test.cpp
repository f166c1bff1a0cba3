#include "platform/kernel/entities/dimension/radius_dimension.h"

#include "platform/host/entities/lines.h"
#include "testing/own_drawing.h"

namespace {

// About the origin, radius 1000, measured at (1000, 0); scale 1:100.
TEST(RadiusDimension, LineRunsToTheCentreOrOutwards) {
  const struct {
    bool diameter;
    double length, from, to;
    const wchar_t* text;
  } cases[] = {{false, 600, 1000, 400, L"R1000"},
               {false, -1500, 1000, 2500, L"R1000"},
               {true, 600, -1000, 1000, L"%%c2000"},
               {true, -1500, -1000, 2500, L"%%c2000"}};
  for (const auto& c : cases) {
    TDbRadiusDim dimension;
    dimension.SetPScale(100);
    dimension.SetDimCenter({0, 0});
    dimension.SetDimEndPoint({1000, 0});
    dimension.SetDiameter(c.diameter);
    dimension.SetDimLen(c.length, 0);
    EXPECT_NEAR(dimension.GetDimLen(1), c.length / 100, 1e-9);
    EXPECT_EQ(dimension.GetText(), c.text);
    const auto pieces = Pieces(dimension);
    const auto* line = AcDbLine::cast(pieces.front().get());
    ASSERT_TRUE(line);
    EXPECT_NEAR(line->startPoint().x, c.from, 1e-6);
    EXPECT_NEAR(line->endPoint().x, c.to, 1e-6);
    EXPECT_NEAR(dimension.GetTextPos().x, 1000 - c.length / 2, 1e-6);
    EXPECT_GT(dimension.GetTextPos().y, 0);
  }
}

}  // namespace
