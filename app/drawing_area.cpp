// Keeps the picture of the plan in step with drawing and view, and paints what lies over it.
#include "app/drawing_area.h"

#include <QPainter>

#include "platform/host/drawing/shown.h"
#include "platform/host/editor/documents.h"
#include "platform/host/editor/input.h"
#include "platform/host/prompts/grips.h"
#include "platform/host/view/drawing_view.h"
#include "platform/host/view/painting.h"
#include "platform/kernel/services/scale.h"
#include "platform/windows/toolkit/input.h"

DrawingArea::DrawingArea() {
  setMouseTracking(true);
  setFocusPolicy(Qt::StrongFocus);
  setAttribute(Qt::WA_InputMethodEnabled);
  setAttribute(Qt::WA_OpaquePaintEvent);
  setCursor(Qt::CrossCursor);
  setMinimumSize(300, 200);
  work_.setSingleShot(true);
  work_.callOnTimeout(this, [this] { PaintOn(); });
}

DrawingArea::~DrawingArea() {
  if (drawing_) drawing_->RemoveListener(this);
  CurrentView().onChange = nullptr, CurrentView().onFlush = nullptr;
}

// What a drawing shows where nobody has looked yet: all that is drawn, or what an A3 sheet has room for at
// its print scale.
static AcDbExtents FirstSight(const AcDbDatabase& drawing) {
  const auto all = ShownExtents(drawing.CurrentSpaceId());
  const double scale = drawing.tilemode() ? DocGetPScale() : 1;
  return all.IsEmpty() ? AcDbExtents({}, {420 * scale, 297 * scale}) : all;
}

void DrawingArea::Follow() {
  auto* document = acDocManager->curDocument();
  auto* drawing = document ? document->database() : nullptr;
  if (drawing != drawing_) {
    if (drawing_) drawing_->RemoveListener(this);
    drawing_ = drawing;
    if (drawing_) drawing_->AddListener(this);
    plan_.Clear();
    stale_ = true;
  }
  if (view_ != &CurrentView()) {
    view_ = &CurrentView();  // the one before may be gone with its drawing
    view_->onChange = [this](bool whole) {
      stale_ |= whole;
      update();
    };
    view_->onFlush = [this] {
      Follow();
      if (stale_ && drawing_) plan_.Start(*drawing_, *view_), stale_ = false;
      while (!plan_.Work(1000)) continue;
      repaint();
    };
    stale_ = true;
  }
  if (view_->Size().x != width() || view_->Size().y != height()) view_->SetSize(width(), height());
  if (drawing_ && !view_->IsChosen()) view_->LookAt(FirstSight(*drawing_));
}

void DrawingArea::PaintOn() {
  if (!plan_.Work(25)) work_.start(0);
  update();
}

void DrawingArea::EntityAppended(AcDbObjectId entity) {
  added_.push_back(entity);
}

void DrawingArea::ObjectChanged(AcDbObjectId object, ObjectChange change) {
  const auto isNew = std::find(added_.begin(), added_.end(), object);
  if (isNew != added_.end() && change == ObjectChange::Modified) return;
  // A new entity goes on top of the picture; anything else needs it afresh.
  const auto* entity = change == ObjectChange::Appended ? AcDbEntity::cast(LiveObject(object)) : nullptr;
  if (!entity || entity->ownerId() != drawing_->CurrentSpaceId()) stale_ = true;
  chosen_ = {};
  update();
}

void DrawingArea::DatabaseClosing(AcDbDatabase*) {
  drawing_ = nullptr;
  plan_.Clear();
  stale_ = true;
  update();
}

void DrawingArea::paintEvent(QPaintEvent*) {
  Follow();
  for (const auto entity : std::exchange(added_, {}))
    if (!stale_ && !plan_.Add(entity)) stale_ = true;
  if (drawing_ && stale_) {
    plan_.Start(*drawing_, *view_);
    stale_ = false;
    plan_.Work(25);
  }
  if (!plan_.IsReady()) work_.start(0);
  QPainter painter(this);
  painter.fillRect(rect(), Qt::black);
  plan_.Draw(painter, PlanToPixels(*view_));
  if (drawing_) PaintOverlay(painter);
}

void DrawingArea::resizeEvent(QResizeEvent*) {
  Follow();
}

static void PaintSnap(QPainter& painter, SnapMark snap, const QPointF& at) {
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
      painter.drawPolygon(
          QPolygonF({at + QPointF(-r, -r), at + QPointF(r, -r), at + QPointF(-r, r), at + QPointF(r, r)}));
      break;
  }
}

void DrawingArea::PaintChosen(QPainter& painter) {
  if (view_->Highlighted().empty()) {
    chosen_ = {};
    return;
  }
  const QTransform planToPixels = PlanToPixels(*view_);
  if (chosen_.image.size() != size() || chosen_.version != view_->HighlightVersion() ||
      chosen_.planToPixels != planToPixels) {
    chosen_ = {QImage(size(), QImage::Format_ARGB32_Premultiplied), view_->HighlightVersion(), planToPixels};
    chosen_.image.fill(Qt::transparent);
    QPainter onImage(&chosen_.image);
    PicturePainter pictures(onImage, *drawing_, PaintLook());
    pictures.SetView(planToPixels, rect());
    for (const auto id : view_->Highlighted())
      if (const auto* entity = AcDbEntity::cast(LiveObject(id))) pictures.Paint(*entity, true);
  }
  painter.drawImage(0, 0, chosen_.image);
}

void DrawingArea::PaintDragged(QPainter& painter) {
  const auto& guide = view_->Shown();
  if (dragged_ != guide.dragged) onTheWay_.Clear();
  dragged_ = guide.dragged;
  const QTransform move = PlanTransform(guide.move);
  if (!dragged_ || move.determinant() == 0) return;
  const QTransform toPixels = move * PlanToPixels(*view_);
  if (onTheWay_.IsReady() && !onTheWay_.IsDrawnFor(toPixels)) {
    QImage ground(size(), QImage::Format_ARGB32_Premultiplied);
    ground.fill(Qt::transparent);
    onTheWay_.Start(*drawing_, *dragged_, ground, toPixels, 1 / std::sqrt(std::fabs(move.determinant())));
  }
  if (!onTheWay_.IsReady() && !onTheWay_.Work(25)) work_.start(0);
  onTheWay_.Draw(painter, toPixels);
}

void DrawingArea::PaintOverlay(QPainter& painter) {
  const auto at = [&](const AcGePoint3d& p) {
    const auto pixel = view_->ToPixel(p);
    return QPointF(pixel.x, pixel.y);
  };
  PaintChosen(painter);
  for (const auto& grip : ShownGrips())
    painter.fillRect(QRectF(at(grip) - QPointF(4, 4), QSizeF(8, 8)), QColor(0, 120, 255));
  PaintDragged(painter);
  PicturePainter pictures(painter, *drawing_, PaintLook());
  pictures.SetView(PlanToPixels(*view_), rect());
  const auto& guide = view_->Shown();
  pictures.Paint(guide.preview);
  for (const auto& line : view_->Lines()) {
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
    const QRectF box = painter.boundingRect(QRectF(pointer, QSizeF(400, 400)), 0, tip).adjusted(-4, -2, 4, 2);
    painter.setPen(QColor(100, 100, 100));
    painter.setBrush(QColor(255, 255, 225));
    painter.drawRect(box);
    painter.setPen(Qt::black);
    painter.drawText(box.adjusted(4, 2, 0, 0), tip);
  }
}

void DrawingArea::SendMouse(const QSinglePointEvent& event, unsigned message, int wheel) {
  NoteInput(event);
  MSG sent;
  sent.hwnd = DrawingView();
  sent.message = message;
  sent.wParam = MAKEWPARAM(static_cast<int>(MouseFlags()), wheel);
  sent.lParam = MAKELPARAM(static_cast<int>(event.position().x()), static_cast<int>(event.position().y()));
  GetCursorPos(&sent.pt);
  TheEditor().HandleMessage(sent);
  update();
}

void DrawingArea::mouseMoveEvent(QMouseEvent* event) {
  Follow();
  if (event->buttons() & Qt::MiddleButton) {
    const QPointF moved = event->position() - heldPlan_;
    heldPlan_ = event->position();
    const double pixel = view_->PixelSize();
    view_->Look({view_->Centre().x - moved.x() * pixel, view_->Centre().y + moved.y() * pixel},
                view_->Height());
  }
  SendMouse(*event, WM_MOUSEMOVE);
}

void DrawingArea::leaveEvent(QEvent*) {
  TheEditor().PointerLeft();
}

void DrawingArea::mousePressEvent(QMouseEvent* event) {
  if (event->button() == Qt::MiddleButton) heldPlan_ = event->position();
  if (event->button() == Qt::LeftButton) SendMouse(*event, WM_LBUTTONDOWN);
  if (event->button() == Qt::RightButton) SendMouse(*event, WM_RBUTTONDOWN);
}

void DrawingArea::mouseReleaseEvent(QMouseEvent* event) {
  if (event->button() == Qt::LeftButton) SendMouse(*event, WM_LBUTTONUP);
  if (event->button() == Qt::RightButton) SendMouse(*event, WM_RBUTTONUP);
}

void DrawingArea::mouseDoubleClickEvent(QMouseEvent* event) {
  if (event->button() == Qt::LeftButton) SendMouse(*event, WM_LBUTTONDBLCLK);
  Follow();
  if (event->button() == Qt::MiddleButton && drawing_)
    view_->LookAt(ShownExtents(drawing_->CurrentSpaceId()));
}

void DrawingArea::wheelEvent(QWheelEvent* event) {
  SendMouse(*event, WM_MOUSEWHEEL, event->angleDelta().y());
}
