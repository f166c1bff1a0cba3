// What is exported looks as the drawing does, and holds nothing but plain entities.
#include <gtest/gtest.h>

#include <QImage>
#include <QTemporaryDir>
#include <set>

#include "platform/host/drawing/block.h"
#include "platform/host/drawing/database.h"
#include "platform/host/entities/arcs.h"
#include "platform/host/entities/block_reference.h"
#include "platform/host/entities/lines.h"
#include "platform/host/entities/polyline.h"
#include "platform/host/entities/texts.h"
#include "platform/host/view/fill_strips.h"
#include "platform/host/view/plot.h"

namespace {

void Add(AcDbObjectId space, AcDbEntity* entity, int colour = 7) {
  ObjectGuard<AcDbBlockTableRecord> block(space, AcDb::kForWrite);
  entity->setColorIndex(colour);
  ASSERT_EQ(block->appendAcDbEntity(entity), Acad::eOk);
  entity->close();
}

AcDbObjectId AddSymbolBlock(AcDbDatabase& drawing) {
  AcDbBlockTable* table = nullptr;
  drawing.getSymbolTable(table, AcDb::kForWrite);
  auto* record = new AcDbBlockTableRecord;
  record->setName(L"SYMBOL");
  AcDbObjectId id;
  table->add(id, record);
  record->close();
  table->close();
  Add(id, new AcDbCircle({0, 0, 0}, AcGeVector3d::kZAxis, 10), 0);
  Add(id, new AcDbSolid({-5, 0, 0}, {5, 0, 0}, {0, 9, 0}), 0);
  Add(id, new AcDbText({-8, -8, 0}, L"4%%132 %%c8", AcDbObjectId(), 4, 0), 0);
  return id;
}

double ShareOfDifferentPixels(const QImage& a, const QImage& b) {
  if (a.size() != b.size()) return 1;
  int different = 0;
  for (int y = 0; y < a.height(); y++)
    for (int x = 0; x < a.width(); x++)
      different += std::abs(qGray(a.pixel(x, y)) - qGray(b.pixel(x, y))) > 100;
  return static_cast<double>(different) / a.width() / a.height();
}

TEST(PlainExport, LooksTheSameWithPlainEntitiesOnly) {
  AcDbDatabase drawing;
  acdbHostApplicationServices()->setWorkingDatabase(&drawing);
  const auto space = drawing.ModelSpaceId();
  auto* turned = new AcDbBlockReference({100, 100, 0}, AddSymbolBlock(drawing));
  turned->setRotation(0.5);
  turned->setScaleFactors({2, 2, 2});
  Add(space, turned, 1);
  auto* clipped = new AcDbBlockReference({140, 100, 0}, turned->blockTableRecord());
  clipped->Clip({{128, 100}, {142, 92}, {150, 115}});
  Add(space, clipped, 3);
  auto* mirrored = new AcDbBlockReference({180, 100, 0}, turned->blockTableRecord());
  mirrored->setScaleFactors({-2, 2, 2});
  Add(space, mirrored, 5);
  auto* arrow = new AcDbPolyline;
  arrow->addVertexAt(0, {50, 50}, 0, 0, 10);
  arrow->addVertexAt(1, {90, 60}, 0.5, 0, 0);
  arrow->addVertexAt(2, {120, 60});
  Add(space, arrow);
  Add(space, new AcDbArc({200, 50, 0}, 20, 5, 1));
  Add(space, new AcDbLine({0, 0, 0}, {270, 180, 0}));

  QTemporaryDir folder;
  const auto path = [&](const char* name) { return CString(folder.filePath(name).toStdWString()); };
  ASSERT_EQ(ExportPlainDrawing(drawing, path("plain.dxf")), L"");
  AcDbDatabase plain(false);
  ASSERT_EQ(plain.readDwgFile(path("plain.dxf")), Acad::eOk);
  std::set<std::wstring> kinds;
  for (const auto id : AcDbBlockTableRecord::cast(LiveObject(plain.ModelSpaceId()))->EntityIds())
    kinds.insert(LiveObject(id)->isA()->dxfName());
  EXPECT_EQ(kinds, (std::set<std::wstring>{L"LINE", L"ARC", L"LWPOLYLINE", L"TEXT"}));

  ASSERT_EQ(PlotDrawing(drawing, path("drawing.png"), 1), L"");
  acdbHostApplicationServices()->setWorkingDatabase(&plain);
  ASSERT_EQ(PlotDrawing(plain, path("plain.png"), 1), L"");
  const QImage a(folder.filePath("drawing.png")), b(folder.filePath("plain.png"));
  EXPECT_LT(ShareOfDifferentPixels(a, b), 0.0005);
  acdbHostApplicationServices()->setWorkingDatabase(nullptr);
}

TEST(FillStrips, CoverTheAreaOfTheirOutline) {
  const struct {
    std::vector<AcGePoint2d> outline;
    double area;
    size_t strips;  // 0: any number
  } cases[] = {
      {{{0, 0}, {10, 10}, {7, 13}, {-3, 3}}, 60, 1},          // a turned rectangle
      {{{0, 0}, {2, 9}, {-2, 9}}, 18, 1},                     // an arrow head
      {{{0, 0}, {10, 0}, {10, 10}, {5, 5}, {0, 10}}, 75, 0},  // with a notch
      {{{0, 0}, {10, 0}}, 0, 0},
  };
  for (const auto& c : cases) {
    double area = 0;
    const auto strips = StripsOf(c.outline);
    for (const auto& strip : strips)
      area += strip.from.distanceTo(strip.to) * (strip.startWidth + strip.endWidth) / 2;
    EXPECT_NEAR(area, c.area, 0.5);
    if (c.strips > 0) {
      EXPECT_EQ(strips.size(), c.strips);
    }
  }
}

}  // namespace
