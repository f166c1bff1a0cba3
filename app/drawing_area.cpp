// Keeps the picture of the plan in step with drawing and view.
#include "app/drawing_area.h"

#include <QPainter>

#include "platform/host/drawing/shown.h"
#include "platform/host/editor/documents.h"
#include "platform/host/editor/input.h"
#include "platform/kernel/services/scale.h"
#include "platform/windows/toolkit/input.h"

// Paints the current drawing from a plan image that is built in portions, and passes the mouse on
// to the editor as Windows messages. Changes in the drawing or view only mark the image stale or
// queue new entities in added_; paintEvent then adds these or starts afresh, and the timer work_
// carries on what is left. Follow has to run before view_ or drawing_ is used, since both may have
// been replaced since the last event.
DrawingArea::DrawingArea() {
  setMouseTracking(true);
  // Qt now erases nothing before a paint, so paintEvent has to fill the whole area itself.
  setAttribute(Qt::WA_OpaquePaintEvent);
  setCursor(Qt::CrossCursor);
  setMinimumSize(300, 200);
  work_.setSingleShot(true);
  work_.callOnTimeout(this, [this] { PaintOn(); });
}

DrawingArea::~DrawingArea() {
  if (drawing_) drawing_->RemoveListener(this);
  // Both callbacks hold this object and must not outlive it.
  CurrentView().onChange = nullptr, CurrentView().onFlush = nullptr;
}

// What a drawing shows where nobody has looked yet: all that is drawn, or what an A3 sheet has room for at
// its print scale.
static AcDbExtents FirstSight(const AcDbDatabase& drawing) {
  const auto all = ShownExtents(drawing.CurrentSpaceId());
  // At a print scale of 100 an empty drawing shows 42000 by 29700 units; with tilemode off it
  // shows 420 by 297.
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
      // A flush wants the finished picture at once, so the plan is worked to its end here instead
      // of in portions by the timer.
      if (stale_ && drawing_) plan_.Start(*drawing_, *view_), stale_ = false;
      while (!plan_.Work(1000)) continue;
      repaint();
    };
    stale_ = true;
  }
  if (view_->Size().x != width() || view_->Size().y != height() ||
      view_->DotsPerPixel() != devicePixelRatioF())
    view_->SetSize(width(), height(), devicePixelRatioF());
  if (drawing_ && !view_->IsChosen()) view_->LookAt(FirstSight(*drawing_));
}

void DrawingArea::PaintOn() {
  // Work returns false while something is left. The timer of zero lets waiting events through
  // before the next portion.
  if (!plan_.Work(25)) work_.start(0);
  update();
}

void DrawingArea::EntityAppended(AcDbObjectId entity) {
  added_.push_back(entity);
}

void DrawingArea::ObjectChanged(AcDbObjectId object, ObjectChange change) {
  const auto isNew = std::find(added_.begin(), added_.end(), object);
  // An entity still in added_ is only drawn at the next paint, so modifying it before then does
  // not make the picture stale.
  if (isNew != added_.end() && change == ObjectChange::Modified) return;
  // A new entity goes on top of the picture; anything else needs it afresh.
  const auto* entity = change == ObjectChange::Appended ? AcDbEntity::cast(LiveObject(object)) : nullptr;
  if (!entity || entity->ownerId() != drawing_->CurrentSpaceId()) stale_ = true;
  overlay_.EntitiesChanged();
  update();
}

void DrawingArea::DatabaseClosing(AcDbDatabase*) {
  // Forgetting the drawing here keeps Follow and the destructor from calling RemoveListener on it
  // once it is closed.
  drawing_ = nullptr;
  plan_.Clear();
  stale_ = true;
  update();
}

void DrawingArea::paintEvent(QPaintEvent*) {
  Follow();
  // The queue is emptied even if the picture is stale or an Add fails, because the fresh start
  // below then replaces adding them one by one.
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
  // An unfinished overlay starts the timer as well; PaintOn then asks for another paint, which
  // calls Paint again.
  if (drawing_ && !overlay_.Paint(painter, *drawing_, *view_)) work_.start(0);
}

void DrawingArea::resizeEvent(QResizeEvent*) {
  Follow();
}

void DrawingArea::SendMouse(const QSinglePointEvent& event, unsigned message, int wheel) {
  NoteInput(event);
  MSG sent;
  sent.hwnd = DrawingView();
  sent.message = message;
  // The wheel's turn goes into the high half and the button flags into the low one, as
  // WM_MOUSEWHEEL has them; other messages carry 0 there.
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
    // The centre moves against the pointer, and y is turned round because it grows downwards in
    // the widget but upwards in the plan. At 2 units a pixel, a drag by (10, 5) moves the centre
    // by (-20, 10).
    view_->Look({view_->Centre().x - moved.x() * pixel, view_->Centre().y + moved.y() * pixel},
                view_->Height());
  }
  SendMouse(*event, WM_MOUSEMOVE);
}

void DrawingArea::leaveEvent(QEvent*) {
  wasPressed_ = false;
  TheEditor().PointerLeft();
}

void DrawingArea::mousePressEvent(QMouseEvent* event) {
  wasPressed_ = true;
  if (event->button() == Qt::MiddleButton) heldPlan_ = event->position();
  if (event->button() == Qt::LeftButton) SendMouse(*event, WM_LBUTTONDOWN);
  if (event->button() == Qt::RightButton) SendMouse(*event, WM_RBUTTONDOWN);
}

void DrawingArea::mouseReleaseEvent(QMouseEvent* event) {
  if (!wasPressed_) return;
  if (event->button() == Qt::LeftButton) SendMouse(*event, WM_LBUTTONUP);
  if (event->button() == Qt::RightButton) SendMouse(*event, WM_RBUTTONUP);
}

void DrawingArea::mouseDoubleClickEvent(QMouseEvent* event) {
  // Qt sends the second press as this event instead of a press, so the flag still comes from the
  // first one.
  if (!wasPressed_) return;
  if (event->button() == Qt::LeftButton) SendMouse(*event, WM_LBUTTONDBLCLK);
  Follow();
  if (event->button() == Qt::MiddleButton && drawing_)
    view_->LookAt(ShownExtents(drawing_->CurrentSpaceId()));
}

void DrawingArea::wheelEvent(QWheelEvent* event) {
  SendMouse(*event, WM_MOUSEWHEEL, event->angleDelta().y());
}
