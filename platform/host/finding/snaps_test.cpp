// Where the pointer snaps to.
#include "platform/host/finding/snaps.h"

#include <filesystem>
#include <fstream>

#include "platform/host/drawing/block.h"
#include "platform/host/drawing/database.h"
#include "platform/host/editor/system_variables.h"
#include "platform/host/entities/dimensions.h"
#include "platform/host/entities/hatch.h"
#include "platform/host/entities/viewport.h"
#include "platform/windows/files/paths.h"
#include "testing/drawing_test.h"
#include "testing/short_dxf.h"

// Draws small plans, sets OSMODE and compares what FindSnap returns with a point worked out by
// hand. Each test builds its drawing first, by typed commands, a written DXF or appended entities,
// and sets the view by Look or ZOOM before it asks, because the aperture is ten pixels turned into
// drawing units. The modes are sums of bits: 37 is 1 + 4 + 32, for ends, centres and crossings.
// Several pointers lie nearer to a wrong point than to the right one, so a search for the merely
// nearest point would fail.
TEST_F(DrawingTest, SnapsFindWhatUsersSeeAsEndsMiddlesAndCentres) {
  Run(LR"(
    set OSMODE 0
    run ARC 1000,0 707.107,707.107 0,1000
    run CIRCLE 5000,0 1000
    run CIRCLE 7015,0 1000
    run LINE 0,3000 100,3000 .)");
  CurrentView().Look({3500, 1500}, 5000);
  constexpr int usual = 37, middle = 2, centre = 4, foot = 128;
  // The arc's middle is at 45 degrees, where its two drawn halves meet; (924,383) is at 22.5
  // degrees, the middle of one half, and must give nothing. (5000,1001) is 1 from the circle but
  // 1001 from its centre: the curve under the pointer asks for the centre. In the last case the
  // base projects to x = 500 while the line ends at 100, so there is no foot.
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
    // The base goes in for every case, but only mode 128 lets it choose the point; otherwise it
    // affects no more than showsWay.
    const auto snap = FindSnap(pointer, &base);
    EXPECT_EQ(snap.has_value(), found.has_value()) << modes << " " << pointer;
    // EXPECT_EQ does not end the test, so an empty result must be skipped before it is read.
    if (!snap || !found) continue;
    // The tolerance covers the rounded coordinates, both those typed for the arc and those
    // expected here.
    EXPECT_LT(snap->point.distanceTo(*found), 0.01) << modes << " " << snap->point;
  }
}

TEST_F(DrawingTest, SnapsAndPicksLeaveOutWhatFillsAnArea) {
  // Lines of a pattern 3 apart, which end on the left side of a square.
  const auto file =
      std::filesystem::temp_directory_path() / ("vek_fill_" + std::to_string(getpid()) + ".dxf");
  // Codes 10 and 20 stand before x and y: the corners are (10,10), (90,10), (90,90) and (10,90).
  // Outline and hatch share them.
  const std::string corners = "10 10|20 10|10 90|20 10|10 90|20 90|10 10|20 90|";
  // The unnamed stream closes at the end of this statement, so the file is complete before Open
  // reads it.
  std::ofstream(file) << Dxf(
      "0 SECTION|2 ENTITIES|0 LWPOLYLINE|90 4|70 1|" + corners +
      "0 HATCH|2 LINE|70 0|91 1|92 3|72 0|73 1|93 4|" + corners +
      "97 0|75 0|76 1|52 0|41 1|77 0|78 1|53 0|43 0|44 11|45 0|46 3|79 0|98 0|0 ENDSEC");
  CString message;
  EXPECT_NE(acDocManager->Open(SystemPath(file.string()), message), nullptr) << message;
  std::filesystem::remove(file);
  CurrentView().Look({50, 50}, 800);
  SetVariable(L"OSMODE", 37);
  // The pattern line at y = 11 ends at (10,11), 3 from the pointer; the corner (10,10) is 3.16
  // away. The corner wins only if pattern lines offer neither ends nor crossings.
  const auto snap = FindSnap({13, 11}, nullptr);
  ASSERT_TRUE(snap);
  EXPECT_LT(snap->point.distanceTo({10, 10}), 1e-6) << snap->point;
  EXPECT_EQ(PickAt({50, 12}, nullptr).entity, Entities()[0]);  // the pattern has a line at 11

  // A fill between three outlines: its path runs through the first island on its way to the second.
  auto* const fill = new AcDbHatch;
  for (const auto& [low, high] : {std::pair(1000, 2000), {1200, 1400}, {1600, 1800}}) {
    DrawnPath outline;
    outline.vertices = {AcGePoint3d(low, low), AcGePoint3d(high, low), AcGePoint3d(high, high),
                        AcGePoint3d(low, high)};
    fill->AppendLoop(outline);
  }
  auto& drawing = *acDocManager->curDocument()->database();
  AcDbObjectId id;
  ObjectGuard<AcDbBlockTableRecord>(drawing.ModelSpaceId(), AcDb::kForWrite)->appendAcDbEntity(id, fill);
  fill->close();
  Run(L"run LINE 1300,0 1300,3000 .");
  CurrentView().Look({1500, 1500}, 1600);
  // The pointer is 2 from the line at x = 1300 and inside the first island, where the fill's
  // joining path must not count as something to cross.
  EXPECT_FALSE(FindSnap({1302, 1302}, nullptr));
  EXPECT_TRUE(FindSnap({1201, 1202}, nullptr));
  EXPECT_TRUE(PickAt({1330, 1330}, nullptr, false, 10).entity.isNull());
  // Between the islands, which end at 1400 and begin again at 1600, the area is filled and can be
  // picked; 1330 above lies in a hole.
  EXPECT_EQ(PickAt({1500, 1500}, nullptr, false, 10).entity, id);
}

TEST_F(DrawingTest, SnapsFindThePlanBehindAViewOfTheSheet) {
  Run(LR"(
    run RECTANG 0,0 3476,4000
    run LAYOUT N A
    run LAYOUT V 10,10 150,120 100
    run ZOOM A)");
  const auto* const view = EntitiesOf<AcDbViewport>().back();
  // Points are written in plan units and taken to the sheet, as FindSnap takes and returns sheet
  // points here.
  const auto onSheet = [&](double x, double y) { return view->ModelToPaper() * AcGePoint3d(x, y); };
  const auto near = onSheet(20, -30), base = onSheet(1000, 3000);
  SetVariable(L"OSMODE", 1);
  ASSERT_TRUE(FindSnap(near, nullptr));
  EXPECT_LT(FindSnap(near, nullptr)->point.distanceTo(onSheet(0, 0)), 1e-6);
  SetVariable(L"OSMODE", 128);
  ASSERT_TRUE(FindSnap(onSheet(1100, 10), &base));
  EXPECT_LT(FindSnap(onSheet(1100, 10), &base)->point.distanceTo(onSheet(1000, 0)), 1e-6);

  SetVariable(L"OSMODE", 1);
  const auto layer = AcDbEntity::cast(LiveObject(Entities()[0]))->layerId();
  // Freezes the layer in this view alone. The index still lists the rectangle; the search drops it
  // by the view's frozen layers.
  ObjectGuard<AcDbViewport>(view->objectId(), AcDb::kForWrite)->SetFrozenLayers({layer});
  EXPECT_FALSE(FindSnap(near, nullptr));
}

TEST_F(DrawingTest, SnapsFindTheTicksOfDimensionsNotWhatRunsPastThem) {
  auto& drawing = *acDocManager->curDocument()->database();
  auto* const style = AcDbDimStyleTableRecord::cast(LiveObject(drawing.dimstyle()));
  ObjectGuard<AcDbDimStyleTableRecord> ticks(style->objectId(), AcDb::kForWrite);
  ticks->setDimscale(100), ticks->setDimtsz(1), ticks->setDimdle(2);
  auto* const dimension =
      new AcDbRotatedDimension(0, {0, 0, 0}, {6000, 0, 0}, {0, 1000, 0}, L"", drawing.dimstyle());
  AcDbObjectId id;
  ObjectGuard<AcDbBlockTableRecord>(drawing.ModelSpaceId(), AcDb::kForWrite)->appendAcDbEntity(id, dimension);
  dimension->close();
  // Makes sure that the dimension line really runs 2 * 100 past its tick; otherwise the snap below
  // would prove nothing.
  ASSERT_NEAR(dimension->GetPicture().Extents().minPoint().x, -200, 1e-6);
  CurrentView().Look({0, 1000}, 20000);
  SetVariable(L"OSMODE", 1);
  // The line's own end at (-200,1000) is about 14 away, the tick at (0,1000) about 190, and yet
  // the tick must be found.
  const auto snap = FindSnap({-190, 1010}, nullptr);
  ASSERT_TRUE(snap);
  EXPECT_LT(snap->point.distanceTo({0, 1000}), 1e-6) << snap->point;
}
