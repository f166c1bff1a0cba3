// Plots small drawings and looks at the pictures.
#include "platform/host/view/plot.h"

#include <gtest/gtest.h>

#include <QFile>
#include <QImage>
#include <QPainter>
#include <QRegularExpression>
#include <QSvgRenderer>
#include <QTemporaryDir>
#include <numbers>

#include "platform/host/drawing/block.h"
#include "platform/host/drawing/database.h"
#include "platform/host/drawing/layout.h"
#include "platform/host/entities/arcs.h"
#include "platform/host/entities/hatch.h"
#include "platform/host/entities/lines.h"
#include "platform/host/entities/polyline.h"
#include "platform/host/entities/viewport.h"
#include "platform/host/view/painting.h"
#include "testing/own_drawing.h"
#include "testing/short_dxf.h"

namespace {

// Fills a drawing with a few entities, or reads one from short DXF text, plots it into a temporary
// folder and measures dots in the picture. Picture plots a PNG and loads it again; tests of
// documents plot an SVG and read or render it. Expected places follow from the sheet: a PNG is
// 2500 dots wide, so 2500 divided by the sheet's width gives the dots for a millimetre, and rows
// count from the top while plans count upwards. Some tests paint with PicturePainter directly,
// without a sheet.
class Plot : public OwnDrawingTest {
 protected:
  template <class Entity>
  void Add(Entity* entity, AcDbObjectId space = {}) {
    ObjectGuard<AcDbBlockTableRecord> block(space.isNull() ? drawing_.ModelSpaceId() : space,
                                            AcDb::kForWrite);
    ASSERT_EQ(block->appendAcDbEntity(entity), Acad::eOk);
    entity->close();
  }
  void AddBox(double x, double y, double width, double height, int colour = 7) {
    // A solid takes its corners in zigzag order: the third lies above the first, the fourth above
    // the second. Given in a ring they would make a bow tie.
    auto* box = new AcDbSolid({x, y, 0}, {x + width, y, 0}, {x, y + height, 0}, {x + width, y + height, 0});
    box->setColorIndex(colour);
    Add(box);
  }
  CString Path(const char* name) const { return CString(folder_.filePath(name).toStdWString()); }
  QImage Picture(double printScale = 1) {
    // Plots into the same file again and again. EXPECT only records a failure, so the function
    // still returns an image, as it must.
    EXPECT_EQ(PlotDrawing(drawing_, Path("plot.png"), printScale), L"");
    return QImage(folder_.filePath("plot.png"));
  }

  void Read(const std::string& text, AcDbDatabase& drawing) {
    QFile file(folder_.filePath("received.dxf"));
    ASSERT_TRUE(file.open(QIODevice::WriteOnly));
    file.write(Dxf(text).c_str());
    // Closing writes out what is still buffered; the reader opens the file by its name.
    file.close();
    ASSERT_EQ(drawing.readDwgFile(Path("received.dxf")), Acad::eOk);
  }

  QTemporaryDir folder_;
};

TEST_F(Plot, TheModelLiesOnTheSmallestSheetThatHoldsIt) {
  // The third plan is as large as A3 and needs no margin. The fourth is 400 by 200 on paper, too
  // wide for A4. The fifth is 3000 by 1000, larger than A0, and gets a larger sheet of the same
  // shape.
  const struct {
    double width, height, printScale;
    double sheetWidth, sheetHeight;  // A sheet, lying or standing
  } cases[] = {
      {200, 100, 1, 297, 210},       {100, 250, 1, 210, 297},          {420, 297, 1, 420, 297},
      {40000, 20000, 100, 420, 297}, {300000, 100000, 100, 1189, 841},
  };
  for (const auto& c : cases) {
    // The box is taken back after its plot, so that the next case measures its own box alone.
    drawing_.undoBegin();
    AddBox(500, 500, c.width, c.height);
    const auto picture = Picture(c.printScale);
    EXPECT_EQ(picture.width(), 2500);
    EXPECT_NEAR(picture.height(), 2500 * c.sheetHeight / c.sheetWidth, 2) << c.width;
    drawing_.undoEnd();
    drawing_.undoBack();
  }
}

TEST_F(Plot, ShowsWhatIsVisibleInItsColours) {
  ObjectGuard<AcDbLayerTableRecord> layer(drawing_.FindLayer(L"0"), AcDb::kForWrite);
  AddBox(0, 0, 100, 90, 7);
  AddBox(100, 0, 100, 90, 1);
  AddBox(0, 90, 100, 90, 5);
  AddBox(100, 90, 100, 90, 3);
  auto picture = Picture();
  const auto at = [&](double x, double y) {
    const double dots = 2500 / 297.0;
    // The four boxes together are 200 by 180 in the middle of a lying A4 sheet. That leaves 48.5
    // at the left and 15 above, so y = 0 lies 195 below the upper edge.
    return picture.pixel(static_cast<int>((x + 48.5) * dots), static_cast<int>((195 - y) * dots));
  };
  // Colour 7 is black on white paper.
  EXPECT_EQ(at(50, 45), qRgb(0, 0, 0));
  EXPECT_EQ(at(150, 45), qRgb(255, 0, 0));
  EXPECT_EQ(at(50, 135), qRgb(0, 0, 255));
  // Green may be darker than full green, so only limits are checked.
  EXPECT_GT(qGreen(at(150, 135)), 150);
  EXPECT_EQ(qRed(at(150, 135)), 0);

  // The boxes are on this layer, so the paper must be white where one of them was.
  layer->setIsOff(true);
  picture = Picture();
  EXPECT_EQ(at(50, 45), qRgb(255, 255, 255));
}

// Other programs write them with one of both as a true colour.
TEST_F(Plot, LinesOnBlackOrWhiteLayersShowOnPaperAndScreen) {
  // The layer text stops before its name; each use adds a name and a true colour. The line is 60
  // wide at y = 50 and the area covers the whole image, so both reach the dot at (50, 50) that is
  // looked at.
  const std::string layer =
                        "0 LAYER|100 AcDbSymbolTableRecord|100 AcDbLayerTableRecord|70 0|62 7|6 Continuous|",
                    line = "100 AcDbPolyline|90 2|70 0|43 60|10 0|20 50|10 99|20 50|",
                    area = "100 AcDbTrace|10 0|20 0|11 99|21 0|12 0|22 99|13 99|23 99|";
  // Black or white that comes from the layer turns into the colour that can be seen for a line,
  // but stays as it is for an area: a white one may be a mask that hides what is below. A true
  // colour of the entity itself stays also for a line.
  const struct {
    const char* what;
    std::string entity;
    QColor onPaper, onScreen;
  } cases[] = {
      {"a line on a white layer", "0 LWPOLYLINE|100 AcDbEntity|8 WHITE|" + line, Qt::black, Qt::white},
      {"a line on a black layer", "0 LWPOLYLINE|100 AcDbEntity|8 BLACK|" + line, Qt::black, Qt::white},
      {"a mask on a white layer", "0 SOLID|100 AcDbEntity|8 WHITE|" + area, Qt::white, Qt::white},
      {"an area on a black layer", "0 SOLID|100 AcDbEntity|8 BLACK|" + area, Qt::black, Qt::black},
      {"a line that is white itself", "0 LWPOLYLINE|100 AcDbEntity|8 BLACK|62 7|420 16777215|" + line,
       Qt::white, Qt::white},
  };
  for (const auto& [what, entity, onPaper, onScreen] : cases) {
    AcDbDatabase drawing(false);
    Read("0 SECTION|2 TABLES|0 TABLE|2 LAYER|70 2|" + layer + "2 WHITE|420 16777215|" + layer +
             "2 BLACK|420 0|0 ENDTAB|0 ENDSEC|0 SECTION|2 ENTITIES|" + entity + "0 ENDSEC",
         drawing);
    for (const auto& [background, seen] : {std::pair(Qt::white, onPaper), {Qt::black, onScreen}}) {
      QImage dots(100, 100, QImage::Format_RGB32);
      dots.fill(background);
      QPainter device(&dots);
      PicturePainter painter(device, drawing, {background});
      // An empty transform makes one drawing unit one dot, with y downwards.
      painter.SetView({}, dots.rect());
      painter.PaintBlock(drawing.ModelSpaceId());
      EXPECT_EQ(dots.pixelColor(50, 50), seen) << what;
    }
  }
}

// Printers fill every dot that an area touches, and so the ways between its pieces.
TEST_F(Plot, PiecesOfAHatchLieApartInDocumentsAndWhenExploded) {
  // The island has two corners with a bulge of 1, two half circles that make a circle of radius 20
  // inside the square. The third outline is a triangle beside both, with two sides of 20.
  const std::string square = "92 3|72 0|73 1|93 4|10 0|20 0|10 100|20 0|10 100|20 100|10 0|20 100|97 0|",
                    island = "92 3|72 1|73 1|93 2|10 30|20 50|42 1|10 70|20 50|42 1|97 0|",
                    beside = "92 3|72 0|73 1|93 3|10 200|20 0|10 220|20 0|10 220|20 20|97 0|";
  Read(
      "0 SECTION|2 BLOCKS|0 BLOCK|8 0|2 B|10 0|20 0|0 HATCH|8 0|100 AcDbHatch|10 0|20 0|30 0|210 0|220 0|"
      "230 1|2 SOLID|70 1|71 0|91 3|" +
          square + island + beside +
          "75 0|76 1|98 0|0 ENDBLK|0 ENDSEC|0 SECTION|2 ENTITIES|0 INSERT|8 0|2 B|10 0|20 0|42 0.5|0 ENDSEC",
      drawing_);
  ASSERT_EQ(PlotDrawing(drawing_, Path("plot.svg"), 1), L"");
  QFile document(folder_.filePath("plot.svg"));
  ASSERT_TRUE(document.open(QIODevice::ReadOnly));
  // Each outline begins with a move of its own. Joined outlines would have fewer moves, with lines
  // leading from one to the next.
  EXPECT_EQ(QString(document.readAll()).count(QRegularExpression("M[0-9]")), 3);

  const auto& space = *AcDbBlockTableRecord::cast(LiveObject(drawing_.ModelSpaceId()));
  const auto pieces = Pieces(*AcDbEntity::cast(LiveObject(space.EntityIds().at(0))));
  // The reference comes apart into one hatch that keeps its three outlines, not into one hatch for
  // each.
  ASSERT_EQ(pieces.size(), 1u);
  double area = 0;
  EXPECT_EQ(dynamic_cast<const AcDbHatch&>(*pieces[0]).getArea(area), Acad::eOk);
  // The square less the circle plus the triangle is 10000 - 1256.6 + 200. The reference halves y,
  // which leaves about 4471.7.
  EXPECT_NEAR(area, (100 * 100 - std::numbers::pi * 20 * 20 + 20 * 20 / 2) / 2, 5);
}

TEST_F(Plot, LinesHaveTheirWeightOrThatOfTheirLayer) {
  // The guard is a temporary and closes the layer at the end of the statement, before anything is
  // plotted.
  ObjectGuard<AcDbLayerTableRecord>(drawing_.FindLayer(L"0"), AcDb::kForWrite)->setLineweight(100);
  // Weights are hundredths of a millimetre. -1 takes the 100 of the layer, 0 and -3 give the
  // hairline of 0.18, and a polyline with a width of its own keeps its 2 millimetres whatever the
  // layer says.
  const struct {
    int weight;
    double width, seen;  // millimetres
  } cases[] = {{-1, 0, 1}, {50, 0, 0.5}, {0, 0, 0.18}, {-3, 0, 0.18}, {-1, 2, 2}};
  double y = 0;
  for (const auto& c : cases) {
    auto* const line = new AcDbPolyline;
    line->addVertexAt(0, {0, y}, 0, c.width, c.width);
    line->addVertexAt(1, {100, y}, 0, c.width, c.width);
    line->setLineweight(c.weight);
    Add(line);
    y += 10;
  }
  const QImage picture = Picture();
  const double dots = 2500 / 297.0;
  // The lines lie at y = 0 to 40 about the middle of the sheet, which is 105 below the upper edge.
  // The first is therefore 20 further down, and the others follow upwards.
  y = 105 + 20;
  for (const auto& c : cases) {
    double seen = 0;
    // Adds up the darkness of one column over 10 millimetres round the line. A dot that is partly
    // covered counts with its share, so widths below a whole dot can be measured.
    for (int row = static_cast<int>((y - 5) * dots); row < static_cast<int>((y + 5) * dots); row++)
      seen += (255 - qGray(picture.pixel(1250, row))) / 255.0 / dots;
    EXPECT_NEAR(seen, c.seen, 0.05) << c.weight;
    y -= 10;
  }
}

TEST_F(Plot, ALayoutShowsTheModelThroughItsViewport) {
  AddBox(-100000, -100000, 200000, 200000, 1);
  AcDbObjectId layout;
  ASSERT_EQ(AddLayout(drawing_, L"Sheet", layout), Acad::eOk);
  ASSERT_EQ(SetCurrentLayout(drawing_, L"Sheet"), Acad::eOk);
  auto* viewport = new AcDbViewport;
  // The viewport covers x from 110 to 310 and y from 50 to 150 on the paper. At 0.01 it shows
  // 20000 by 10000 units, well inside the red box.
  viewport->setCenterPoint({210, 100, 0});
  viewport->setWidth(200);
  viewport->setHeight(100);
  viewport->setCustomScale(0.01);
  Add(viewport, drawing_.PaperSpaceId());
  auto picture = Picture();
  const double dots = 2500 / 420.0;
  const auto isRed = [&](double x, double y) {
    return picture.pixel(static_cast<int>(x * dots), static_cast<int>((297 - y) * dots)) == qRgb(255, 0, 0);
  };
  EXPECT_TRUE(isRed(210, 100));
  // Two millimetres inside the lower left corner; the next two points lie just left of the
  // viewport and just above it.
  EXPECT_TRUE(isRed(112, 52));
  EXPECT_FALSE(isRed(108, 100));
  EXPECT_FALSE(isRed(210, 155));

  // Freezes the layer for this viewport alone. The guard closes it at the end of the statement,
  // before the next plot.
  ObjectGuard<AcDbViewport>(viewport->objectId(), AcDb::kForWrite)
      ->SetFrozenLayers({drawing_.FindLayer(L"0")});
  picture = Picture();
  EXPECT_FALSE(isRed(210, 100));
  ObjectGuard<AcDbViewport>(viewport->objectId(), AcDb::kForWrite)->SetFrozenLayers({});

  // What does not fit on its paper is laid on a larger sheet.
  Add(new AcDbLine({10, 10, 0}, {584, 410, 0}), drawing_.PaperSpaceId());
  picture = Picture();
  // The line is 574 by 400 and just fits within the margins of A2. Its middle (297, 210) is also
  // that of the sheet, so places on the paper keep their coordinates, and (200, 60) is still
  // inside the viewport.
  const double dotsOnA2 = 2500 / 594.0;
  EXPECT_EQ(picture.pixel(static_cast<int>(200 * dotsOnA2), static_cast<int>((420 - 60) * dotsOnA2)),
            qRgb(255, 0, 0));
}

TEST_F(Plot, AViewWithARoundOutlineShowsNothingBesideIt) {
  // Rows of letters fill the view, up to the corners of its square.
  std::string entities;
  for (int y = 0; y < 100; y += 5)
    entities += "0 TEXT|8 0|10 0|20 " + std::to_string(y) + "|40 4|1 HHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHHH|";
  // The viewport is 100 by 100 round (100, 100) and shows 100 units of height, so at scale 1. Its
  // group 340 names the circle with handle 60 as its outline.
  Read("0 SECTION|2 HEADER|9 $TILEMODE|70 0|0 ENDSEC|0 SECTION|2 ENTITIES|" + entities +
           "0 CIRCLE|5 60|100 AcDbEntity|67 1|8 0|100 AcDbCircle|10 100|20 100|30 0|40 50|"
           "0 VIEWPORT|5 61|100 AcDbEntity|67 1|8 0|100 AcDbViewport|10 100|20 100|30 0|40 100|41 100|"
           "68 2|69 2|12 50|22 50|45 100|90 65536|340 60|0 ENDSEC",
       drawing_);
  const QImage picture = Picture();
  const double dots = picture.width() / 420.0;
  int inside = 0, beside = 0;
  for (int y = 0; y < picture.height(); y++)
    for (int x = 0; x < picture.width(); x++) {
      // The distance from the middle of the circle in millimetres, with rows counted from below.
      // The corners of the square are 70.7 away, so letters there would show that only the
      // rectangle was cut. The limit of 51 leaves room for the circle's own line.
      const double away = std::hypot(x / dots - 100, (picture.height() - y) / dots - 100);
      if (qGray(picture.pixel(x, y)) < 200) (away < 51 ? inside : beside)++;
    }
  // Without this, an empty picture would pass the check that follows.
  EXPECT_GT(inside, 10000);
  EXPECT_EQ(beside, 0);
}

TEST_F(Plot, WhatLiesBesideTheFrameOfASheetIsNoPartOfIt) {
  AcDbObjectId layout;
  ASSERT_EQ(AddLayout(drawing_, L"Sheet", layout), Acad::eOk);
  ASSERT_EQ(SetCurrentLayout(drawing_, L"Sheet"), Acad::eOk);
  for (const double width : {420.0, 594.0}) {  // the paper's own, and a larger one
    // The proportion of A sheets, so the heights come within a fraction of a millimetre of 297 and
    // 420 and the outline is taken for a frame.
    const double height = width / std::sqrt(2);
    auto* const frame = new AcDbPolyline;
    for (const auto& [x, y] : {std::pair(0.0, 0.0), {width, 0}, {width, height}, {0, height}})
      frame->addVertexAt(frame->numVerts(), {x, y});
    frame->setClosed(true);
    Add(frame, drawing_.PaperSpaceId());
    // Lies 20 beside the frame and is higher than it; counted in, it would change the shape of the
    // sheet. In the second round the smaller frame is still there, inside the larger one.
    Add(new AcDbLine({width + 20, 0, 0}, {width + 20, 500, 0}), drawing_.PaperSpaceId());
    EXPECT_NEAR(Picture().height(), 2500 / std::sqrt(2), 4);
  }
  // A legend may be as large as a small sheet; the plan is none of the things beside it.
  auto* const view = new AcDbViewport;
  // The centre is far above the frames, so these no longer bound the sheet. All that stands on the
  // paper now counts, up to y = 2050, and the sheet must stand.
  view->setCenterPoint({300, 2000, 0});
  view->setWidth(100);
  view->setHeight(100);
  Add(view, drawing_.PaperSpaceId());
  EXPECT_GT(Picture().height(), 2500);
}

TEST_F(Plot, SheetsInInchesFillTheirPaper) {
  // Paper of 863.6 by 558.8 millimetres is 34 by 22 inches, so 33 units show as 838.2 millimetres.
  // A frame from -0.5 to 33.5 is within the tolerance of one unit. On the standing paper 33 is too
  // wide, and the paper is turned. Paper of 420 by 297 has only 16.5 inches of width, so lines
  // that end at 410 or 390 are taken as millimetres.
  const struct {
    const char* what;
    const char* settings;  // paper and unit
    double left, right, top;
    double paperWidth, paperHeight, seen;  // millimetres; how wide the frame is there
  } cases[] = {
      {"in inches", "44 863.6|45 558.8|72 0", 0, 33, 21, 863.6, 558.8, 33 * 25.4},
      {"a frame round the printed part", "44 863.6|45 558.8|72 0", -0.5, 33.5, 21.5, 863.6, 558.8, 34 * 25.4},
      {"on turned paper", "44 558.8|45 863.6|72 0", 0, 33, 21, 863.6, 558.8, 33 * 25.4},
      {"inches by mistake", "44 420|45 297|72 0", 10, 410, 287, 420, 297, 400},
      {"a number alone, inches by mistake", "44 420|45 297|72 0", 380, 390, 12, 420, 297, 10},
      {"in millimetres", "44 420|45 297|72 1", 10, 20, 20, 420, 297, 10},
  };
  for (const auto& c : cases) {
    const auto left = std::to_string(c.left), right = std::to_string(c.right), top = std::to_string(c.top);
    Read(
        "0 SECTION|2 HEADER|9 $TILEMODE|70 0|0 ENDSEC|0 SECTION|2 TABLES|0 TABLE|2 BLOCK_RECORD|5 1|"
        "100 AcDbSymbolTable|70 1|0 BLOCK_RECORD|5 12|100 AcDbSymbolTableRecord|"
        "100 AcDbBlockTableRecord|2 *Paper_Space|0 ENDTAB|0 ENDSEC|0 SECTION|2 ENTITIES|0 LINE|8 0|67 1|10 " +
            left + "|20 0|11 " + right + "|21 " + top +
            "|0 ENDSEC|0 SECTION|2 OBJECTS|0 DICTIONARY|5 30|100 AcDbDictionary|0 LAYOUT|5 42|"
            "100 AcDbPlotSettings|" +
            c.settings + "|100 AcDbLayout|1 A-1|71 1|330 12|0 ENDSEC",
        drawing_);
    // Saved and read once more, so paper size and unit must also survive the program's own way of
    // writing them.
    ASSERT_EQ(drawing_.saveAs(Path("saved.dxf")), Acad::eOk);
    ASSERT_EQ(drawing_.readDwgFile(Path("saved.dxf")), Acad::eOk);
    const QImage picture = Picture();
    EXPECT_NEAR(picture.height(), 2500 * c.paperHeight / c.paperWidth, 2) << c.what;
    // Finds the outermost dark columns. If nothing is dark, the difference is negative and the
    // check fails.
    int first = picture.width(), last = 0;
    for (int y = 0; y < picture.height(); y++)
      for (int x = 0; x < picture.width(); x++)
        if (qGray(picture.pixel(x, y)) < 200) first = std::min(first, x), last = std::max(last, x);
    EXPECT_NEAR((last - first) * c.paperWidth / 2500, c.seen, 2) << c.what;
  }
}

// Documents keep arcs as curves, pictures have chords.
TEST_F(Plot, ArcsLookTheSameInDocumentsAndPictures) {
  Add(new AcDbCircle({50, 50}, AcGeVector3d::kZAxis, 40));
  Add(new AcDbArc({150, 50}, 40, 1, 5.5));
  // A shallow arc, a half circle turning the other way, an arc of about 286 degrees and one that
  // is almost straight. The bulge also shifts the path, so that the four start at different
  // places.
  for (const double bulge : {0.4, -1.0, 3.0, 1e-7}) {
    auto* const path = new AcDbPolyline;
    path->addVertexAt(0, {20 + 20 * bulge, 110}, bulge, 1, 1);
    path->addVertexAt(1, {60 + 20 * bulge, 130}, 0, 1, 1);
    path->addVertexAt(2, {60 + 20 * bulge, 160}, -bulge, 1, 1);
    // A closed path has a third piece back to its start; the one with the negative bulge stays
    // open.
    path->setClosed(bulge > 0);
    Add(path);
  }
  // With one byte for a dot, the bytes of a scan line are grey values and can be compared
  // directly.
  const QImage picture = Picture().convertToFormat(QImage::Format_Grayscale8);
  ASSERT_EQ(PlotDrawing(drawing_, Path("plot.svg"), 1), L"");
  QImage document(picture.size(), QImage::Format_RGB32);
  QPainter painter(&document);
  // The new image has no defined contents; the white ground that the document brings covers them.
  QSvgRenderer(folder_.filePath("plot.svg")).render(&painter);
  painter.end();
  document.convertTo(QImage::Format_Grayscale8);
  int dark = 0, other = 0;
  for (int y = 0; y < picture.height(); y++)
    for (int x = 0; x < picture.width(); x++) {
      const int a = picture.constScanLine(y)[x], b = document.constScanLine(y)[x];
      dark += a < 128;
      // Counts only dots that differ by more than half the range, so that softer edges are
      // allowed. One such dot is permitted for 100 dark ones.
      other += std::abs(a - b) > 128;
    }
  EXPECT_GT(dark, 5000);
  EXPECT_LT(other, dark / 100);
}

// Text styles may say so.
TEST_F(Plot, LettersFarHigherThanTheirTextAreDrawnAtOnce) {
  QImage dots(100, 100, QImage::Format_RGB32);
  dots.fill(Qt::white);
  QPainter device(&dots);
  PicturePainter painter(device, drawing_, {Qt::white});
  painter.SetView({}, dots.rect());
  DrawnText text;
  text.text = L"HHH";
  text.look.height = 30;
  // Letters more than a thousand times as high as their text: the image shows only a tiny part of
  // them.
  text.look.westernHeight = 35000;
  ::Picture picture;
  picture.shapes.emplace_back().shape = text;
  painter.Paint(picture);
  // The strokes run far beyond the image above and below, so a column has the same colour near
  // both ends.
  EXPECT_EQ(dots.pixel(50, 5), dots.pixel(50, 95));
  int dark = 0;
  for (int x = 0; x < dots.width(); x++) dark += qGray(dots.pixel(x, 50)) < 128;
  // Some strokes must cross the middle row; an image that stayed white would pass the check
  // before.
  EXPECT_GT(dark, 6);
}

TEST_F(Plot, DocumentsOfWideSheetsHaveASize) {
  // At 100 dots for each millimetre this width would be 4.4e11 dots, too many for an int. The plot
  // goes down to 5 dots for an inch, which makes about 8.7e8.
  Add(new AcDbLine({0, 0}, {4.4e9, 5e8}));
  ASSERT_EQ(PlotDrawing(drawing_, Path("plot.svg"), 1), L"");
  const QSizeF size = QSvgRenderer(folder_.filePath("plot.svg")).viewBoxF().size();
  // Beyond A0 the sheet keeps the shape of A0, so a side that ran over would show as a wrong
  // proportion.
  EXPECT_NEAR(size.width() / size.height(), 1189.0 / 841, 0.01);
}

TEST_F(Plot, AFailureLeavesTheOldFile) {
  // An unknown ending fails before anything is painted, a missing folder only when the finished
  // picture is written.
  EXPECT_NE(PlotDrawing(drawing_, Path("plot.txt"), 1), L"");
  EXPECT_NE(PlotDrawing(drawing_, Path("missing/plot.png"), 1), L"");
  QFile old(folder_.filePath("folder.png"));
  // A folder has the name of the picture: writing must fail and leave the folder there.
  QDir().mkdir(old.fileName());
  EXPECT_NE(PlotDrawing(drawing_, Path("folder.png"), 1), L"");
  EXPECT_TRUE(QFileInfo(old).isDir());
  // The drawing is still empty; that is no failure, it makes a blank sheet.
  for (const char* name : {"plot.svg", "plot.pdf"})
    EXPECT_EQ(PlotDrawing(drawing_, Path(name), 1), L"") << name;
}

}  // namespace
