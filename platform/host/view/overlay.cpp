// Paints what prompts and drags show, over any plan.
#include "platform/host/view/overlay.h"

#include <QPainter>

#include "platform/host/editor/input.h"
#include "platform/host/prompts/grips.h"
#include "platform/host/view/painting.h"

static QRect AreaOf(const PlanView& view) {
  return {0, 0, static_cast<int>(view.Size().x), static_cast<int>(view.Size().y)};
}

static void PaintSnap(QPainter& painter, SnapMark snap, const QPointF& at) {
  // In pixels, so a mark stays the same size however large the plan is shown.
  constexpr double r = 6;
  painter.setPen(QPen(QColor(0, 230, 80), 2));
  painter.setBrush(Qt::NoBrush);
  const auto line = [&](double x1, double y1, double x2, double y2) {
    painter.drawLine(at + QPointF(x1, y1), at + QPointF(x2, y2));
  };
  switch (snap) {
    case SnapMark::None:
      break;
    case SnapMark::End:
      painter.drawRect(QRectF(at - QPointF(r, r), QSizeF(2 * r, 2 * r)));
      break;
    case SnapMark::Middle:
      painter.drawPolygon(QPolygonF({at + QPointF(0, -r), at + QPointF(r, r), at + QPointF(-r, r)}));
      break;
    case SnapMark::Centre:
      painter.drawEllipse(at, r, r);
      break;
    case SnapMark::Intersection:
      line(-r, -r, r, r);
      line(-r, r, r, -r);
      break;
    case SnapMark::Perpendicular:
      line(-r, -r, -r, r);
      line(-r, r, r, r);
      line(-r, 0, 0, 0);
      line(0, 0, 0, r);
      break;
    case SnapMark::Nearest:
      // Upper left, upper right, lower left, lower right: the order makes the sides cross, which
      // gives an hourglass.
      painter.drawPolygon(
          QPolygonF({at + QPointF(-r, -r), at + QPointF(r, -r), at + QPointF(-r, r), at + QPointF(r, r)}));
      break;
  }
}

void Overlay::PaintChosen(QPainter& painter, const AcDbDatabase& drawing, const PlanView& view) {
  if (view.Highlighted().empty()) {
    chosen_ = {};
    return;
  }
  const QTransform planToDots = PlanToDots(view);
  // Painted again only when the chosen entities or the view have changed; otherwise the kept image
  // is laid down. Ids that lead to no entity are passed over.
  if (chosenVersion_ != view.HighlightVersion() || chosen_.planToDots != planToDots) {
    chosen_ = {EmptyImage(view, QImage::Format_ARGB32_Premultiplied), planToDots};
    chosenVersion_ = view.HighlightVersion();
    QPainter onImage(&chosen_.image);
    PicturePainter pictures(onImage, drawing, {.hairline = view.DotsPerPixel()});
    pictures.SetView(planToDots, chosen_.image.rect());
    for (const auto id : view.Highlighted())
      if (const auto* entity = AcDbEntity::cast(LiveObject(id))) pictures.Paint(*entity, true);
  }
  chosen_.Draw(painter, PlanToPixels(view));
}

bool Overlay::PaintDragged(QPainter& painter, const AcDbDatabase& drawing, const PlanView& view) {
  const auto& guide = view.Shown();
  // The list is compared by its address, so a drag has to hand over the same one as long as it
  // lasts; another list starts from nothing.
  if (dragged_ != guide.dragged) onTheWay_.Clear();
  dragged_ = guide.dragged;
  const QTransform move = PlanTransform(guide.move);
  // Without a list, or with a move that flattens everything to a line, there is nothing to paint
  // and nothing to wait for. The scale below also divides by the root of this determinant.
  if (!dragged_ || move.determinant() == 0) return true;
  const QTransform toDots = move * PlanToDots(view);
  // Work that has begun is finished before a new start, even if the pointer has moved on, or a
  // steady drag might never get a whole image. patternScale undoes the scaling of the move: twice
  // as large means a determinant of 4 and a factor of 0.5, so dashes keep their length.
  if (onTheWay_.IsReady() && !onTheWay_.IsDrawnFor(toDots))
    onTheWay_.Start(
        drawing, *dragged_, {EmptyImage(view, QImage::Format_ARGB32_Premultiplied), toDots},
        {.hairline = view.DotsPerPixel(), .patternScale = 1 / std::sqrt(std::fabs(move.determinant()))});
  if (!onTheWay_.IsReady()) onTheWay_.Work(25);
  onTheWay_.Draw(painter, move * PlanToPixels(view));
  return onTheWay_.IsReady();
}

bool Overlay::Paint(QPainter& painter, const AcDbDatabase& drawing, const PlanView& view) {
  const auto at = [&](const AcGePoint3d& p) {
    const auto pixel = view.ToPixel(p);
    return QPointF(pixel.x, pixel.y);
  };
  PaintChosen(painter, drawing, view);
  for (const auto& grip : ShownGrips())
    painter.fillRect(QRectF(at(grip) - QPointF(4, 4), QSizeF(8, 8)), QColor(0, 120, 255));
  // The rest is painted even if this is not ready; the answer goes to the caller at the end.
  const bool isWhole = PaintDragged(painter, drawing, view);
  PicturePainter pictures(painter, drawing, PaintLook());
  pictures.SetView(PlanToPixels(view), AreaOf(view));
  const auto& guide = view.Shown();
  // Pictures go before the setPen calls below: PicturePainter remembers the pen it has set and
  // would not notice that the painter has another one.
  pictures.Paint(view.Outline());
  pictures.Paint(guide.preview);
  for (const auto& line : view.Lines()) {
    const QColor colour =
        line.colour == -1 ? QColor(255, 255, 255) : PicturePainter::ScreenColour(line.colour);
    painter.setPen(QPen(colour, 1, line.highlighted ? Qt::DashLine : Qt::SolidLine));
    painter.drawLine(at(line.from), at(line.to));
  }
  if (guide.rubberLine) {
    painter.setPen(QPen(QColor(230, 200, 80), 1, Qt::DashLine));
    painter.drawLine(at(guide.rubberLine->first), at(guide.rubberLine->second));
  }
  if (!guide.rubberOutline.empty()) {
    QPolygonF outline;
    for (const auto& p : guide.rubberOutline) outline << at(p);
    const QColor colour = guide.crossing ? QColor(80, 220, 120) : QColor(90, 150, 255);
    painter.setPen(QPen(colour, 1, guide.crossing ? Qt::DashLine : Qt::SolidLine));
    painter.setBrush(QColor(colour.red(), colour.green(), colour.blue(), 40));
    painter.drawPolygon(outline);
  }
  PaintSnap(painter, guide.snap, at(guide.snapPoint));
  if (!guide.tip.IsEmpty()) {
    const QPointF pointer = at(TheEditor().Pointer()) + QPointF(16, 20);
    const QString tip = QString::fromStdWString(guide.tip.Std()).trimmed();
    // Four pixels wider on the left and right and two higher above and below than the text;
    // drawText starts at the measured corner again by taking 4 and 2 back.
    const QRectF box = painter.boundingRect(QRectF(pointer, QSizeF(400, 400)), 0, tip).adjusted(-4, -2, 4, 2);
    painter.setPen(QColor(100, 100, 100));
    painter.setBrush(QColor(255, 255, 225));
    painter.drawRect(box);
    painter.setPen(Qt::black);
    painter.drawText(box.adjusted(4, 2, 0, 0), tip);
  }
  return isWhole;
}
