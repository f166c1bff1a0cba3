// Painting. WM_PAINT follows the layer's own marks, not the toolkit's paint events: what a handler draws is
// kept as a picture, and the toolkit's events only show it.
#include <QApplication>
#include <QPaintEvent>
#include <QPainter>
#include <QTimer>
#include <cmath>

#include "platform/windows/painting/device_context.h"
#include "platform/windows/painting/fonts.h"
#include "platform/windows/toolkit/input.h"
#include "platform/windows/toolkit/native_window.h"

namespace {

constexpr int kReach = 16;  // how far drawing on a window may go beyond it
const QEvent::Type kPaint = static_cast<QEvent::Type>(QEvent::registerEventType());
// True while PaintByHand has a widget draw its own look. The nested call then returns false and
// leaves the event to the widget.
bool passing = false;

// Lies over a dialog and shows what was drawn outside WM_PAINT, clipped by the dialog.
class Glass : public QWidget {
 public:
  explicit Glass(QWidget* under) : QWidget(under) {
    setAttribute(Qt::WA_TransparentForMouseEvents);
    setAttribute(Qt::WA_NoSystemBackground);
  }

 protected:
  void paintEvent(QPaintEvent*) override {
    QPainter painter(this);
    if (NativeWindow* top = WindowOf(parentWidget())) Draw(painter, top, {0, 0});
  }

 private:
  // A window's picture comes before those of its children, so what was drawn on a control lies
  // above what was drawn on the dialog. Positions add up from client area to client area.
  static void Draw(QPainter& painter, NativeWindow* window, QPoint at) {
    window->over.Draw(painter, at);
    for (auto* child : window->children)
      if (!child->IsTop() && child->visible)
        Draw(painter, child,
             at + QPoint(child->place.left + child->margin.left, child->place.top + child->margin.top));
  }
};

void ShowGlass(NativeWindow* window) {
  QWidget* under = window->Top()->widget;
  if (!under) return;
  Glass* glass = nullptr;
  for (QObject* child : under->children())
    if (auto* found = dynamic_cast<Glass*>(child)) glass = found;
  // One glass serves the whole top-level window. It is fitted and raised on each call, as the
  // window may have changed its size or gained controls since.
  if (!glass) glass = new Glass(under);
  glass->setGeometry(under->rect());
  glass->raise();
  glass->show();
  glass->update();
}

class Painter : public QObject {
 public:
  bool event(QEvent* event) override {
    if (event->type() != kPaint) return QObject::event(event);
    // Cleared before painting: a handler that invalidates something gets a new event instead of
    // being forgotten.
    posted = false;
    Guarded(PaintInvalid);
    return true;
  }
  bool posted = false;
};

// All erasing comes before the first WM_PAINT, so that a parent may draw on its controls in its own.
void EraseTree(NativeWindow* window) {
  if (!window->visible) return;
  window->EraseNow();
  for (auto* child : window->children)
    if (!child->IsTop()) EraseTree(child);
}

void PaintTree(NativeWindow* window) {
  if (!window->visible || window->dead) return;
  window->PaintNow();
  // Counted by index, with the size read anew, because a WM_PAINT handler may add or destroy
  // children.
  for (size_t i = 0; !window->dead && i < window->children.size(); i++)
    if (!window->children[i]->IsTop()) PaintTree(window->children[i]);
}

}  // namespace

void PaintInvalid() {
  // A copy, since handlers may open or destroy windows. The count below compares addresses alone
  // and so passes over a window that has gone meanwhile.
  const auto tops = Layer().tops;
  for (auto* top : tops)
    if (std::count(Layer().tops.begin(), Layer().tops.end(), top)) {
      EraseTree(top);
      PaintTree(top);
    }
}

void NativeWindow::Invalidate(bool eraseToo) {
  static Painter painter;
  invalid = true;
  // The wish to erase stays until EraseNow: Invalidate(false) after Invalidate(true) still erases.
  erase |= eraseToo;
  if (!std::exchange(painter.posted, true))
    QCoreApplication::postEvent(&painter, new QEvent(kPaint), Qt::LowEventPriority);
}

void NativeWindow::EraseNow() {
  if (!std::exchange(erase, false)) return;
  paint = {};
  if (!over.image.isNull()) {
    over = {};
    // The glass must be drawn again, or the dropped picture would stay on the screen.
    ShowGlass(this);
  }
}

void NativeWindow::PaintNow() {
  // Taken back before the message is sent, so an Invalidate made by the handler counts for the
  // next round.
  if (!std::exchange(invalid, false) || dead) return;
  // Usually done by EraseTree already; this catches a mark set since, for instance in the parent's
  // WM_PAINT.
  EraseNow();
  ownLook = false;
  Send(WM_PAINT);
  if (!dead && PaintedWidget()) PaintedWidget()->update();
}

// True means the widget has been painted here; false leaves it to draw itself. A handler that kept
// WM_PAINT without drawing leaves a control empty: ownLook is false, there is no picture, and the
// answer is still true.
bool PaintByHand(QWidget* widget) {
  if (passing) return false;
  NativeWindow* window = WindowOf(widget);
  if (!window || window->PaintedWidget() != widget) return false;
  if (window->ownLook && window->paint.image.isNull()) return false;
  // The widget's look goes below the picture if nobody replaced it, and for a top-level window in
  // either case, as its ground.
  if (window->ownLook || window->IsTop()) {
    passing = true;
    QPaintEvent whole(widget->rect());
    QCoreApplication::sendEvent(widget, &whole);
    passing = false;
  }
  if (!window->paint.image.isNull()) {
    QPainter painter(widget);
    window->paint.Draw(painter, {0, 0});
  }
  return true;
}

ContextColours NativeWindow::AskColours(UINT kind, QBrush& brush) {
  // One dot is enough: the context is there to collect the colours that the handler sets, not to
  // be drawn on. The window must have a parent to ask.
  Surface scratch({}, {1, 1}, 1);
  const auto context = MakeContext(scratch, object);
  const COLORREF face = ReferenceOf(kFace);
  context->SetBkMode(OPAQUE);
  context->SetBkColor(face);
  CTLCOLORSTRUCT question{object, kind};
  const LRESULT answer =
      parent->Send(WM_CTLCOLOR, reinterpret_cast<WPARAM>(context.get()), reinterpret_cast<LPARAM>(&question));
  brush = BrushOf(reinterpret_cast<HBRUSH>(answer));
  ContextColours colours = ColoursOf(*context);
  colours.transparent |= context->GetBkColor() == face;  // nobody chose it: what lies behind shows
  return colours;
}

void NativeWindow::DrawByOwner(DRAWITEMSTRUCT& item) {
  // Draws into the picture kept for WM_PAINT, which PaintByHand shows later. The context ends with
  // this call, and item.hDC with it.
  const auto context = MakeContext(*OpenSurface(object, SurfaceKind::Paint), object);
  item.CtlID = static_cast<UINT>(id);
  item.hwndItem = object;
  item.hDC = context.get();
  item.rcItem = CRect({0, 0}, ClientSize());
  parent->Send(WM_DRAWITEM, static_cast<WPARAM>(id), reinterpret_cast<LPARAM>(&item));
}

void NativeWindow::DrawItemByOwner(DRAWITEMSTRUCT& item, QPainter& painter, QRect place, QColor back) {
  // The row gets a picture of its own, so the owner draws from (0, 0) wherever the row stands in
  // the list. Without a parent the plain ground is still drawn.
  Surface surface(painter.deviceTransform().map(QPointF(place.topLeft())), place.size(),
                  painter.device()->devicePixelRatioF());
  surface.image.fill(back);
  const auto context = MakeContext(surface, object);
  item.CtlID = static_cast<UINT>(id);
  item.hwndItem = object;
  item.hDC = context.get();
  item.rcItem = CRect(0, 0, place.width(), place.height());
  if (parent) parent->Send(WM_DRAWITEM, static_cast<WPARAM>(id), reinterpret_cast<LPARAM>(&item));
  surface.Draw(painter, place.topLeft());
}

// The corner is in dots, the size in pixels. Corner (10.25, 20), size 100 by 40, scale 1.25 and
// reach 16 give 20 dots around, widened to whole dots: 166 by 90 from (-10, 0). The origin is then
// (16.2, 16), where the window's corner lies in the picture.
Surface::Surface(QPointF corner, QSize size, double dotsPerPixel, int reach) {
  const QMarginsF around(reach, reach, reach, reach);
  const QRect dots =
      QRectF(corner, QSizeF(size) * dotsPerPixel).marginsAdded(around * dotsPerPixel).toAlignedRect();
  // At least one dot, so even an empty window gets an image that is not null; a null image means
  // that nothing was opened.
  image = QImage(dots.size().expandedTo({1, 1}), QImage::Format_ARGB32);
  image.setDevicePixelRatio(dotsPerPixel);
  image.fill(Qt::transparent);
  origin = (corner - dots.topLeft()) / dotsPerPixel;
}

void Surface::Draw(QPainter& painter, QPoint at) const {
  if (image.isNull()) return;
  // Its own dots fall on those of the screen, also where the window has moved since.
  const QTransform toDots = painter.deviceTransform();
  // With the numbers above and no move since, 10.25 rounds to 10 and 16.2 * 1.25 = 20.25 to 20, so
  // the picture begins at -10 again, on a whole dot.
  const QPoint first = toDots.map(QPointF(at)).toPoint() - (origin * image.devicePixelRatio()).toPoint();
  painter.drawImage(toDots.inverted().map(QPointF(first)), image);
}

Surface* OpenSurface(CWnd* window, SurfaceKind kind) {
  NativeWindow* native = window ? window->Native() : nullptr;
  if (!native) return nullptr;
  const bool isOver = kind == SurfaceKind::Over;
  Surface& surface = isOver ? native->over : native->paint;
  // Made at the first drawing and reused until EraseNow drops it, so later drawings add to earlier
  // ones.
  if (surface.image.isNull()) {
    const QWidget* const on = native->PaintedWidget();
    const double dots = on ? on->devicePixelRatioF() : 1;
    // The corner is measured in dots from the toolkit window, so that its fraction matches where
    // the widget is really shown.
    const QPointF corner = on ? on->mapTo(on->window(), QPointF()) * dots : QPointF();
    const CSize size = native->ClientSize();
    surface = Surface(corner, QSize(size.cx, size.cy), dots, isOver ? kReach : 0);
  }
  return &surface;
}

void ShowSurface(CWnd* window) {
  NativeWindow* native = window ? window->Native() : nullptr;
  if (!native) return;
  if (!native->over.image.isNull()) ShowGlass(native);
  if (native->PaintedWidget()) native->PaintedWidget()->update();
}

QImage PictureOf(CWnd* window) {
  NativeWindow* native = window ? window->Native() : nullptr;
  if (!native || !native->widget) return {};
  // Seen as a part of its dialog, so that what lies behind shows where the control itself draws nothing.
  NativeWindow* top = native->Top();
  // Both origins are on the screen; their difference is the place within the top-level client area
  // that is grabbed.
  const CPoint at = native->ClientOrigin() - top->ClientOrigin();
  const CSize size = native->ClientSize();
  return top->widget->grab(QRect(at.x, at.y, size.cx, size.cy))
      .toImage()
      .convertToFormat(QImage::Format_ARGB32);
}

QFont FontOf(const CWnd* window) {
  return window && window->Native() ? window->Native()->shownFont : DefaultFont();
}

QFont DialogFont(const CString& face, int points) {
  // Dialogs are laid out for 宋体 9; the system's own dialog font 8 takes the same room.
  const bool system = face == L"MS Shell Dlg" || face == L"MS Shell Dlg 2" || face.IsEmpty();
  QFont font = FontFor(system ? QStringLiteral("宋体") : ToQt(face));
  // Points become pixels at 96 to the inch: 9 gives 12, and 10 gives 13.33, rounded to 13. The
  // system faces get 12 whatever the points say.
  font.setPixelSize(system ? 12 : std::max(1, static_cast<int>(std::lround(points * 96 / 72.0))));
  return font;
}
QFont DefaultFont() {
  return DialogFont(L"宋体", 9);
}
