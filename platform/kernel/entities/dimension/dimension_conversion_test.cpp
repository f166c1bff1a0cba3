/*
 * Adds host dimensions to a drawing in memory, converts them with ConvertDim and inspects what
 * then stands in their place. First come a straight, an angular and an arc length dimension with
 * their end points and texts, then styles whose sizes or numbers follow other conventions, and
 * last a kind that is refused. The cases share one drawing, which is made the working one for both
 * the host and the package before anything is added to it.
 */
#include <gtest/gtest.h>

#include "platform/host/drawing/database.h"
#include "platform/host/drawing/tables.h"
#include "platform/host/entities/dimensions.h"
#include "platform/kernel/entities/dimension/dimension.h"
#include "platform/kernel/services/adding.h"
#include "platform/kernel/services/entity_sets.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/styles.h"

namespace {

TEST(ConvertDim, KeepsPointsTextAndKind) {
  AcDbDatabase drawing;
  acdbHostApplicationServices()->setWorkingDatabase(&drawing);
  VekGeLib::g_pCurrentDb = &drawing;
  // Measured from right to left, so the chain has to start at x = 3000 and run at 180 degrees. The
  // second point lies 200 higher than the first, which gives its extension line a start of its
  // own.
  auto* leftwards = new AcDbRotatedDimension(0, {3000, 0, 0}, {0, 200, 0}, {0, 900, 0}, L"<> mm");
  // The lines meet at the origin only when prolonged. The arc point lies at 135 degrees, so the
  // angle meant is the one between the rays at 90 and 180 degrees, with radius 3000 * sqrt(2) =
  // 4242.6407.
  auto* lines = new AcDb2LineAngularDimension;
  lines->setXLine1Start({1000, 0, 0}), lines->setXLine1End({2000, 0, 0});
  lines->setXLine2Start({0, 1000, 0}), lines->setXLine2End({0, 2000, 0});
  lines->setArcPoint({-3000, 3000, 0});
  // The length is taken where the measured points lie: 1000 * pi / 2 = 1570.8. The dimension line
  // itself runs through the arc point, at radius 1272.7922.
  auto* arc = new AcDbArcDimension;
  arc->setXLine1Point({1000, 0, 0}), arc->setXLine2Point({0, 1000, 0}), arc->setArcPoint({900, 900, 0});
  const struct {
    AcDbEntity* old;
    double startX, startY, endX, endY;
    const wchar_t* text;
    int style;  // 0: one that writes numbers as the old dimension did
  } cases[] = {{leftwards, 3000, 900, 0, 900, L"3000 mm", kDimLinear},
               {lines, 0, 4242.6407, -4242.6407, 0, L"90°", kDimAngular},
               {arc, 1272.7922, 0, 0, 1272.7922, L"1570.8", 0}};
  for (const auto& c : cases) {
    const AcDbObjectId id = VekExport::AddToModelSpace(c.old);
    TEntitySet out;
    ASSERT_TRUE(ConvertDim(TEntitySet(id), out));
    // The old dimension is erased once the new one has been appended.
    EXPECT_EQ(LiveObject(id), nullptr);
    const auto* made = TDbDimension2::cast(LiveObject(out));
    ASSERT_NE(made, nullptr);
    AcGePoint3d start, end;
    made->getStartPoint(start), made->getEndPoint(end);
    EXPECT_NEAR(start.x, c.startX, 1e-3);
    EXPECT_NEAR(start.y, c.startY, 1e-3);
    EXPECT_NEAR(end.x, c.endX, 1e-3);
    EXPECT_NEAR(end.y, c.endY, 1e-3);
    EXPECT_EQ(made->GetText(0), c.text);
    if (c.style) {
      EXPECT_EQ(made->GetStyleId(), InitDimStyle(c.style));
    }
  }
  TEntitySet out;
  // A detail at ten times its size, in a style of another program, whose sizes are drawing units.
  auto* const detailStyle = new AcDbDimStyleTableRecord;
  detailStyle->setName(L"DETAIL");
  detailStyle->setDimlfac(0.1);
  detailStyle->setDimtxt(3.5);
  detailStyle->setDimscale(100);
  detailStyle->setDimpost(L"<> mm");
  const auto style = VekExport::AddDimStyle(detailStyle);
  EXPECT_EQ(LookOfDimStyle({style}, 50).textHeight, 7);
  auto* const detail = new AcDbRotatedDimension(0, {0, 0, 0}, {3000, 0, 0}, {0, 900, 0});
  detail->setDimensionStyle(style);
  detail->setLineweight(50);
  ASSERT_TRUE(ConvertDim(TEntitySet(VekExport::AddToModelSpace(detail)), out));
  const auto* const madeDetail = TDbDimension2::cast(LiveObject(out));
  EXPECT_EQ(madeDetail->GetText(0), L"300 mm");
  // The letters were 3.5 * 100 = 350 high, and 3.5 at print scale 100 gives the same.
  EXPECT_EQ(madeDetail->GetPScale(), 100);  // as large as it was
  for (const auto& shape : madeDetail->GetPicture().shapes) EXPECT_EQ(shape.lineweight, 50);
  // Others give letters in drawing units, which a scale makes larger or smaller.
  auto* const tallStyle = new AcDbDimStyleTableRecord;
  tallStyle->setName(L"TALL");
  tallStyle->setDimtxt(300);
  tallStyle->setDimscale(0.5);
  auto* const tall = new AcDbRotatedDimension(0, {0, 0, 0}, {3000, 0, 0}, {0, 900, 0});
  tall->setDimensionStyle(VekExport::AddDimStyle(tallStyle));
  ASSERT_TRUE(ConvertDim(TEntitySet(VekExport::AddToModelSpace(tall)), out));
  // These letters were 300 * 0.5 = 150 high. A scale of 0.5 is far from the 150 / 3.5 = 42.857
  // that the letters ask for, so the latter becomes the print scale.
  EXPECT_NEAR(TDbDimension2::cast(LiveObject(out))->GetPScale() * 3.5, 150, 1e-9);
  // Surveys are rounded, site plans show metres.
  const struct {
    double factor, rounding;
    // In zeros, 8 is the DIMZIN bit that drops trailing zeros: with it 3597.600 is written 3597.6.
    int decimals, zeros;
    const wchar_t *text, *half;
  } styles[] = {{1, 10, 0, 0, L"3600", L"1800"},    {0.001, 0, 2, 0, L"3.60", L"1.80"},
                {1, 0, 1, 0, L"3597.6", L"1798.8"}, {1, 10, 2, 8, L"3600", L"1800"},
                {1, 0, 3, 8, L"3597.6", L"1798.8"}, {1, 0, 0, 0, L"3598", L"1799"}};
  for (const auto& c : styles) {
    auto* const record = new AcDbDimStyleTableRecord;
    record->setName(Formatted(L"S%d", static_cast<int>(&c - styles)));
    record->setDimlfac(c.factor), record->setDimrnd(c.rounding), record->setDimdec(c.decimals);
    record->setDimzin(c.zeros), record->setDimscale(10);
    auto* const dimension = new AcDbRotatedDimension(0, {0, 0, 0}, {3597.6, 0, 0}, {0, 900, 0});
    dimension->setDimensionStyle(VekExport::AddDimStyle(record));
    ASSERT_TRUE(ConvertDim(TEntitySet(VekExport::AddToModelSpace(dimension)), out));
    EXPECT_EQ(TDbDimension2::cast(LiveObject(out))->GetText(0), c.text);
    const ObjectGuard<TDbDimension2> made(out, AcDb::kForWrite);
    // Splits the chain in its middle. The new interval has no text from the source, so its number
    // shows whether the style itself rounds and writes as the old one did.
    made->AddSegment({1798.8, 0});
    EXPECT_EQ(made->GetText(1), c.half);
  }
  EXPECT_FALSE(ConvertDim(TEntitySet(VekExport::AddToModelSpace(new AcDbOrdinateDimension)), out));
  // The set still held the last converted dimension; a refused conversion has to empty it too.
  EXPECT_TRUE(out.IsNull());
  // The drawing is local to the test, so neither global may keep pointing to it.
  acdbHostApplicationServices()->setWorkingDatabase(nullptr);
  VekGeLib::g_pCurrentDb = nullptr;
}

}  // namespace
