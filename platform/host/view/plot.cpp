// Lays the drawing on its sheet and paints that into a file.
#include "platform/host/view/plot.h"

#include <algorithm>

#include <QBuffer>
#include <QFileInfo>
#include <QPageLayout>
#include <QPdfWriter>
#include <QSvgGenerator>

#include "platform/host/drawing/block.h"
#include "platform/host/drawing/database.h"
#include "platform/host/drawing/layout.h"
#include "platform/host/drawing/shown.h"
#include "platform/host/entities/viewport.h"
#include "platform/host/view/painting.h"
#include "platform/windows/files/replace_file.h"

namespace {

// Turns a drawing into a PNG, SVG or PDF file. SheetOf first chooses a paper size and a transform
// from plan to millimetres; the writer for the file's ending then sets up its device and calls
// PaintSheet, which scales those millimetres to dots. The picture grows in memory and reaches the
// disk only when it is complete. The sheet is settled before a device exists, so the three kinds
// of file show the same section at the same scale.
constexpr double pictureWidth = 2500;  // dots of a PNG
constexpr double hairline = 0.18;      // millimetres
constexpr double margin = 5;  // millimetres that stay free round a model, unless it brings its own frame

// A piece of paper, and where the plan lies on it.
struct Sheet {
  QSizeF size;             // millimetres
  QTransform planToPaper;  // to millimetres, y downwards
};

constexpr QSizeF aSheets[] = {{297, 210}, {420, 297}, {594, 420}, {841, 594}, {1189, 841}};

// Allows for less than a millimetre of difference and compares one orientation only; callers try
// the turned sheet themselves.
bool IsFrame(double width, double height, const QSizeF& sheet) {
  return std::abs(width - sheet.width()) < 1 && std::abs(height - sheet.height()) < 1;
}

// The smallest A sheet, lying or standing, that holds a plan of that size; beyond A0 one of the same shape.
QSizeF SmallestSheet(double width, double height) {
  const auto holds = [&](double w, double h) {
    // A plan of just the sheet's size brings its own frame and needs no margin: 420 by 297 goes on
    // A3. One of 290 by 200 is wider than the 287 that A4 leaves free, and goes on A3 too.
    return IsFrame(width, height, {w, h}) || (width <= w - 2 * margin && height <= h - 2 * margin);
  };
  for (const QSizeF& a : aSheets) {
    if (holds(a.width(), a.height())) return a;
    // The standing sheet is tried before the next larger one: 100 by 250 is too high for lying A4
    // but fits when it stands.
    if (holds(a.height(), a.width())) return a.transposed();
  }
  const QSizeF largest = width >= height ? QSizeF(1189, 841) : QSizeF(841, 1189);
  // The side that needs more decides, so both fit. A plan of 2368 by 500 needs 2378 with its
  // margins, twice the width of A0, and gets a sheet of 2378 by 1682.
  return largest * std::max((width + 2 * margin) / largest.width(), (height + 2 * margin) / largest.height());
}

// The frames of a layout; what lies beside them is not printed. Empty: it has none, or shows the plan
// elsewhere.
AcDbExtents FramesOn(AcDbObjectId paper) {
  AcDbExtents frames, box;
  std::vector<AcGePoint3d> views;
  for (const auto id : AcDbBlockTableRecord::cast(LiveObject(paper))->EntityIds()) {
    const auto* const entity = AcDbEntity::cast(LiveObject(id));
    if (const auto* const view = AcDbViewport::cast(entity)) {
      // Number 1 is the view of the paper itself and shows no plan. Viewports are never taken for
      // frames, whatever their size.
      if (view->number() > 1 && view->isOn()) views.push_back(view->centerPoint());
      continue;
    }
    if (!entity || !IsShown(*entity) || entity->getGeomExtents(box) != Acad::eOk) continue;
    const AcGeVector3d size = box.maxPoint() - box.minPoint();
    if (std::any_of(std::begin(aSheets), std::end(aSheets), [&](const QSizeF& a) {
          return IsFrame(size.x, size.y, a) || IsFrame(size.y, size.x, a);
        }))
      frames.addExt(box);
  }
  const auto &low = frames.minPoint(), &high = frames.maxPoint();
  // One view with its centre outside is enough to give up the frames, as a legend may have the
  // size of a sheet. Without views the frames stand; without frames the result is empty either
  // way.
  const bool areFramed = std::all_of(views.begin(), views.end(), [&](const AcGePoint3d& view) {
    return view.x > low.x && view.x < high.x && view.y > low.y && view.y < high.y;
  });
  return areFramed ? frames : AcDbExtents();
}

Sheet SheetOf(const AcDbDatabase& drawing, double printScale) {
  const auto* layout = drawing.tilemode() ? nullptr : AcDbLayout::cast(LiveObject(CurrentLayout(drawing)));
  auto extents = layout ? FramesOn(drawing.PaperSpaceId()) : AcDbExtents();
  if (extents.IsEmpty()) extents = ShownExtents(layout ? drawing.PaperSpaceId() : drawing.ModelSpaceId());
  // An empty drawing still needs a place: a single point ends up in the middle of a lying A4
  // sheet.
  if (extents.IsEmpty()) extents.addPoint(AcGePoint3d());
  const auto &low = extents.minPoint(), &high = extents.maxPoint();
  const auto inTheMiddle = [&](const QSizeF& size, double scale) -> Sheet {
    return {size, QTransform::fromTranslate(-(low.x + high.x) / 2, -(low.y + high.y) / 2) *
                      QTransform(scale, 0, 0, -scale, size.width() / 2, size.height() / 2)};
  };
  if (layout) {
    const QSizeF paper(layout->PaperWidth(), layout->PaperHeight());
    // The size is in millimetres and unit is the millimetres in one drawing unit. One drawing unit
    // of overhang is allowed on each side.
    const auto holdsAll = [&](const QSizeF& size, double unit) {
      return low.x > -1 && low.y > -1 && high.x < size.width() / unit + 1 &&
             high.y < size.height() / unit + 1;
    };
    constexpr double inch = 25.4;
    // Paper of 420 by 297 is only 16.5 by 11.7 inches, so a line that ends at 410 cannot be meant
    // in inches and is tried as millimetres below.
    if (layout->SaysInches())  // by mistake, where not all would fit; the paper may be turned
      for (const QSizeF& size : {paper, paper.transposed()})
        if (holdsAll(size, inch)) return inTheMiddle(size, inch);
    // Here the origin of the layout is the lower left corner of the paper, and nothing is centred.
    if (holdsAll(paper, 1)) return {paper, QTransform(1, 0, 0, -1, 0, paper.height())};
    // A layout is already drawn in millimetres of paper; the scale given is meant for model space.
    printScale = 1;
  }
  // At 100 units for each millimetre, a plan 40000 wide takes 400 millimetres. Zero or less counts
  // as 1.
  const double scale = printScale > 0 ? 1 / printScale : 1;
  return inTheMiddle(SmallestSheet((high.x - low.x) * scale, (high.y - low.y) * scale), scale);
}

void PaintSheet(QPainter& painter, const AcDbDatabase& drawing, const Sheet& sheet,
                double dotsPerMillimetre) {
  PaintLook look;
  look.background = Qt::white;
  // At least one dot: a PNG of lying A0 has 2.1 dots for each millimetre, where the hairline would
  // be 0.38 dots wide.
  look.hairline = std::max(1.0, hairline * dotsPerMillimetre);
  look.paperMillimetre = dotsPerMillimetre;
  PicturePainter pictures(painter, drawing, look);
  const QTransform toDots = QTransform::fromScale(dotsPerMillimetre, dotsPerMillimetre);
  pictures.SetView(sheet.planToPaper * toDots, QRectF(QPointF(), sheet.size * dotsPerMillimetre));
  pictures.PaintBlock(drawing.tilemode() ? drawing.ModelSpaceId() : drawing.PaperSpaceId());
}

bool WritePng(QIODevice& file, const AcDbDatabase& drawing, const Sheet& sheet) {
  const double dots = pictureWidth / sheet.size.width();
  QImage image(static_cast<int>(pictureWidth), static_cast<int>(std::lround(sheet.size.height() * dots)),
               QImage::Format_RGB32);
  if (image.isNull()) return false;
  image.fill(Qt::white);
  image.setDotsPerMeterX(static_cast<int>(dots * 1000));
  image.setDotsPerMeterY(static_cast<int>(dots * 1000));
  QPainter painter(&image);
  PaintSheet(painter, drawing, sheet, dots);
  painter.end();
  return image.save(&file, "PNG");
}

bool WriteSvg(QIODevice& file, const AcDbDatabase& drawing, const Sheet& sheet) {
  constexpr double most = 1e9;  // in all; whole numbers end soon after
  const double longest = std::max(sheet.size.width(), sheet.size.height());
  // Usually 100 dots for each millimetre, which is 2540 for an inch. Above ten million millimetres
  // the limit takes over: a side of 4.4e9 gets 5 dots for an inch.
  const int dotsPerInch = std::max(static_cast<int>(std::min(100.0, most / longest) * 25.4), 1);
  // Taken from the rounded resolution, so that the size and what is painted agree with what the
  // generator was told.
  const double dots = dotsPerInch / 25.4;
  QSvgGenerator generator;
  generator.setOutputDevice(&file);
  generator.setResolution(dotsPerInch);
  const QSize size = (sheet.size * dots).toSize();
  generator.setSize(size);
  generator.setViewBox(QRect(QPoint(), size));
  QPainter painter;
  if (!painter.begin(&generator)) return false;
  painter.fillRect(QRect(QPoint(), size), Qt::white);
  PaintSheet(painter, drawing, sheet, dots);
  return painter.end();
}

bool WritePdf(QIODevice& file, const AcDbDatabase& drawing, const Sheet& sheet) {
  constexpr int dotsPerInch = 1200;
  QPdfWriter writer(&file);
  writer.setResolution(dotsPerInch);
  // Portrait takes the size as it is given, also for a lying sheet. Without margins the painter's
  // origin is the corner of the paper.
  writer.setPageLayout(
      QPageLayout(QPageSize(sheet.size, QPageSize::Millimeter, QString(), QPageSize::ExactMatch),
                  QPageLayout::Portrait, QMarginsF()));
  QPainter painter;
  if (!painter.begin(&writer)) return false;
  PaintSheet(painter, drawing, sheet, dotsPerInch / 25.4);
  return painter.end();
}

}  // namespace

CString PlotDrawing(AcDbDatabase& drawing, const CString& path, double printScale) {
  const auto name = QString::fromStdWString(path.Std());
  const auto kind = QFileInfo(name).suffix().toLower();
  const auto write = kind == "png" ? WritePng : kind == "svg" ? WriteSvg : kind == "pdf" ? WritePdf : nullptr;
  if (!write) return L"A picture file ends in .png, .svg or .pdf: " + path;
  // Making the picture in memory first means that a failure on the way has not touched the file on
  // the disk.
  QBuffer picture;
  picture.open(QIODevice::WriteOnly);
  if (!write(picture, drawing, SheetOf(drawing, printScale))) return L"Cannot make the picture " + path;
  if (!WriteWholeFile(ToUtf8(path.Std()), picture.data().toStdString())) return L"Cannot write " + path;
  return CString();
}
