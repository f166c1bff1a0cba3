// The frame of dialogs and what the user does with it; who is disabled while a modal dialog runs.
#include "platform/windows/toolkit/dialog_window.h"

#include <QPainter>

#include "platform/windows/window/drawing_link.h"

namespace {

// Painting reads the window's style and the layer's active window afresh each time and keeps no
// copy, so whoever changes the active window has to call update() on the frame, as LeaveActive and
// ActivateTop do.
class FrameWidget : public QWidget {
 public:
  explicit FrameWidget(QWidget* owner) : QWidget(owner) {
    setWindowFlags(Qt::Dialog | Qt::FramelessWindowHint);
    setAttribute(Qt::WA_ShowWithoutActivating);
  }
  // Shared by the painting and by HitFrame, so that the drawn cross and the area that answers
  // HTCLOSE stay the same. In a frame 200 wide the box covers x 160 to 198 and y 1 to 29, which
  // leaves the outline free.
  static QRect CloseBox(QSize size) { return QRect(size.width() - 40, 1, 39, 29); }

 protected:
  void paintEvent(QPaintEvent*) override {
    NativeWindow* window = WindowOf(this);
    const bool active = window && Layer().active == window;
    QPainter painter(this);
    painter.fillRect(rect(), kFace);
    painter.fillRect(QRect(0, 0, width(), kFrameTop - 2),
                     active ? QColor(255, 255, 255) : QColor(243, 243, 243));
    painter.setPen(QColor(120, 120, 120));
    painter.drawRect(rect().adjusted(0, 0, -1, -1));
    painter.setPen(active ? Qt::black : QColor(130, 130, 130));
    painter.setFont(DefaultFont());
    int left = 9;
    // This attribute marks an icon set on this very widget; windowIcon() alone would fall back to
    // that of the application.
    if (testAttribute(Qt::WA_SetWindowIcon)) {
      windowIcon().paint(&painter, left, 0, 16, kFrameTop - 2);
      left += 20;
    }
    // The title ends 43 short of the right edge, clear of the close box, which begins at 40. At
    // width 200 without an icon it runs from 9 to 157.
    painter.drawText(QRect(left, 0, width() - left - 43, kFrameTop - 2),
                     Qt::AlignVCenter | Qt::TextSingleLine, windowTitle());
    if (!window || !(window->style & WS_SYSMENU)) return;
    const QPoint middle = CloseBox(size()).center();
    painter.setRenderHint(QPainter::Antialiasing);
    painter.drawLine(middle + QPoint(-5, -5), middle + QPoint(5, 5));
    painter.drawLine(middle + QPoint(-5, 5), middle + QPoint(5, -5));
  }
};

QPalette DialogPalette() {
  QPalette palette(kFace);
  for (auto group : {QPalette::Active, QPalette::Inactive}) {
    palette.setColor(group, QPalette::Window, kFace);
    palette.setColor(group, QPalette::Button, kFace);
    palette.setColor(group, QPalette::Base, Qt::white);
    palette.setColor(group, QPalette::Text, Qt::black);
    palette.setColor(group, QPalette::WindowText, Qt::black);
    palette.setColor(group, QPalette::ButtonText, Qt::black);
    palette.setColor(group, QPalette::Highlight, QColor(0, 120, 215));
    palette.setColor(group, QPalette::HighlightedText, Qt::white);
  }
  // A disabled field takes the colour of the dialog's face instead of white.
  palette.setColor(QPalette::Disabled, QPalette::Base, kFace);
  return palette;
}

// What the desktop keeps a new dialog above. A panel that has stepped aside for a modal one cannot be it: the
// main window would cover both.
QWidget* OwnerFrame(const NativeWindow::Making& making) {
  // Only a modal dialog climbs past hidden owners, and the climb ends at one without a parent even
  // if that is hidden too. Without a parent or a frame the result is null, and the new frame has
  // no owner.
  NativeWindow* owner = making.parent ? making.parent->Top() : nullptr;
  while (making.modal && owner && !owner->visible && owner->parent) owner = owner->parent->Top();
  return owner && owner->frame ? owner->frame->window() : nullptr;
}

// Returns the widget of the client area, which is not always the frame: a dialog with a caption
// gets an inner widget, one without is its own frame. The constructor finds the outer one again
// through window().
QWidget* MakeClient(const NativeWindow::Making& making) {
  if (making.style & WS_CHILD) return new QWidget(making.parent ? making.parent->widget : nullptr);
  QWidget* frame = new FrameWidget(OwnerFrame(making));
  // Has to happen before the frame is shown; the toolkit ignores a change of modality on a visible
  // window.
  if (making.modal) frame->setWindowModality(Qt::ApplicationModal);
  // WS_CAPTION consists of two bits, one of them WS_BORDER, so a simple test for non-zero would
  // give a caption to a dialog that has just a border.
  if ((making.style & WS_CAPTION) != WS_CAPTION) return frame;
  return new QWidget(frame);
}

}  // namespace

// The size passed in is that of the client area, while place of a top window includes the margins.
// With a caption, a client of 300 x 200 gives a place of 306 x 236 and an inner widget at 3, 33.
DialogWindow::DialogWindow(const Making& making, CSize client) : NativeWindow(making, MakeClient(making)) {
  visible = false;
  modal = making.modal;
  if (!IsTop()) {
    place = CRect(place.TopLeft(), client);
    widget->setGeometry(place.left, place.top, client.cx, client.cy);
    widget->hide();
    return;
  }
  frame = widget->window();
  if (frame != widget) {
    margin = CRect(kFrameSide, kFrameTop, kFrameSide, kFrameSide);
    Own(frame);
  }
  frame->setPalette(DialogPalette());
  frame->setWindowTitle(ToQt(text));
  place = CRect(place.TopLeft(),
                CSize(client.cx + margin.left + margin.right, client.cy + margin.top + margin.bottom));
  frame->setGeometry(ToQt(place));
  widget->setGeometry(margin.left, margin.top, client.cx, client.cy);
}

LRESULT DialogWindow::Default(UINT message, WPARAM wParam, LPARAM lParam) {
  switch (message) {
    case WM_NCHITTEST:
      return HitFrame(CPoint(GET_X_LPARAM(lParam), GET_Y_LPARAM(lParam)));
    // Drag always reckons from this point and this rectangle, not from the last step, so nothing
    // adds up when a size is clamped on the way.
    case WM_NCLBUTTONDOWN:
      hit_ = static_cast<int>(wParam);
      from_ = CPoint(GET_X_LPARAM(lParam), GET_Y_LPARAM(lParam));
      start_ = place;
      return 0;
    default:
      return NativeWindow::Default(message, wParam, lParam);
  }
}

// The order of the tests decides where areas overlap: the client area comes first, then the close
// box, then the edges. In a dialog that can be sized, the row above the close box therefore still
// answers as the top edge.
int DialogWindow::HitFrame(CPoint screen) const {
  const CRect all = ScreenRect();
  if (!all.PtInRect(screen)) return HTNOWHERE;
  if (CRect(ClientOrigin(), ClientSize()).PtInRect(screen)) return HTCLIENT;
  const QRect close = FrameWidget::CloseBox(QSize(all.Width(), all.Height()));
  if ((style & WS_SYSMENU) && close.contains(screen.x - all.left, screen.y - all.top)) return HTCLOSE;
  if (!(style & WS_THICKFRAME)) return screen.y < all.top + margin.top ? HTCAPTION : HTBORDER;
  // Corners reach 8 along the edges although the sides are only 3 thick. With the bottom at 200, y
  // from 197 is the bottom edge in the middle, but near the sides y from 192 is already a corner.
  const bool left = screen.x < all.left + 8, right = screen.x >= all.right - 8;
  if (screen.y < all.top + kFrameSide) return left ? HTTOPLEFT : right ? HTTOPRIGHT : HTTOP;
  if (screen.y >= all.bottom - 8 && screen.y >= all.bottom - (left || right ? 8 : kFrameSide))
    return left ? HTBOTTOMLEFT : right ? HTBOTTOMRIGHT : HTBOTTOM;
  if (screen.x < all.left + kFrameSide) return HTLEFT;
  return screen.x >= all.right - kFrameSide ? HTRIGHT : HTCAPTION;
}

MINMAXINFO DialogWindow::Limits() const {
  MINMAXINFO limits;
  limits.ptMinTrackSize = {112, 27};
  limits.ptMaxTrackSize = {10000, 10000};
  // The handler writes into the same structure; what it leaves alone keeps the values set above.
  object->SendMessage(WM_GETMINMAXINFO, 0, reinterpret_cast<LPARAM>(&limits));
  return limits;
}
CRect DialogWindow::Adjusted(CRect wanted) const {
  if (!IsTop() || !(style & WS_THICKFRAME)) return wanted;
  const MINMAXINFO limits = Limits();
  // Grows to the right and downwards only, so the top left corner stays where the caller wanted
  // it.
  wanted.right = std::max(wanted.right, wanted.left + limits.ptMinTrackSize.x);
  wanted.bottom = std::max(wanted.bottom, wanted.top + limits.ptMinTrackSize.y);
  return wanted;
}

void DialogWindow::Drag(CPoint screen) {
  const CPoint by = screen - from_;
  CRect to = start_;
  if (hit_ == HTCAPTION) {
    to.OffsetRect(by);
    dragged = true;
    Move(to);
    return;
  }
  // The sizing codes from HTLEFT to HTBOTTOMRIGHT are consecutive; holding the close box or a
  // plain border moves nothing.
  if (hit_ < HTLEFT || hit_ > HTBOTTOMRIGHT) return;
  const bool left = hit_ == HTLEFT || hit_ == HTTOPLEFT || hit_ == HTBOTTOMLEFT;
  const bool right = hit_ == HTRIGHT || hit_ == HTTOPRIGHT || hit_ == HTBOTTOMRIGHT;
  const bool top = hit_ == HTTOP || hit_ == HTTOPLEFT || hit_ == HTTOPRIGHT;
  const bool bottom = hit_ == HTBOTTOM || hit_ == HTBOTTOMLEFT || hit_ == HTBOTTOMRIGHT;
  const MINMAXINFO limits = Limits();
  // Dragging the left edge outwards gives a negative distance, hence the sign. From left 100 and
  // width 300, a move by -20 gives width 320 and left 80; the right edge stays at 400, also when
  // the width is clamped.
  const int width = std::clamp(start_.Width() + (right  ? by.x
                                                 : left ? -by.x
                                                        : 0),
                               limits.ptMinTrackSize.x, limits.ptMaxTrackSize.x);
  const int height = std::clamp(start_.Height() + (bottom ? by.y
                                                   : top  ? -by.y
                                                          : 0),
                                limits.ptMinTrackSize.y, limits.ptMaxTrackSize.y);
  (left ? to.left : to.right) = left ? start_.right - width : start_.left + width;
  (top ? to.top : to.bottom) = top ? start_.bottom - height : start_.top + height;
  // WM_SIZING numbers the edges from 1 in the same order as the hit codes, so HTBOTTOMRIGHT
  // becomes 8. The handler may change the rectangle in place or destroy the dialog, so the move
  // comes afterwards and only if it still lives.
  Send(WM_SIZING, static_cast<WPARAM>(hit_ - HTLEFT + 1), reinterpret_cast<LPARAM>(static_cast<RECT*>(&to)));
  if (!dead) Move(to);
}

bool DialogWindow::FrameInput(UINT message, CPoint screen) {
  const KeepWindows keep;
  // Once something is held, all mouse messages end here, even over the client area, until the
  // button is released.
  if (hit_ != HTNOWHERE) {
    if (message == WM_MOUSEMOVE) Drag(screen);
    if (message == WM_LBUTTONUP) {
      // Let go before closing: the handler may run further messages, which must not find the
      // dialog still held. It closes only if the release is over the box as well.
      const int held = std::exchange(hit_, HTNOWHERE);
      if (held == HTCLOSE && HitFrame(screen) == HTCLOSE) CloseByBox(this);
    }
    return true;
  }
  if (margin.top == 0 && !(style & WS_THICKFRAME)) return false;
  if (CRect(ClientOrigin(), ClientSize()).PtInRect(screen)) return false;
  if (message == WM_LBUTTONDOWN || message == WM_LBUTTONDBLCLK) {
    ActivateTop(this, WA_CLICKACTIVE);
    const LPARAM at = MAKELPARAM(screen.x, screen.y);
    // Activating runs handlers that may destroy the dialog, so dead is asked before each further
    // message.
    const LRESULT hit = dead ? HTNOWHERE : Send(WM_NCHITTEST, 0, at);
    if (!dead && hit != HTNOWHERE) Send(WM_NCLBUTTONDOWN, static_cast<WPARAM>(hit), at);
  }
  return true;
}

void ModalScope::Begin(NativeWindow* dialog) {
  if (DrawingLink* link = GetDrawingLink()) link->ModalBegins();
  auto& layer = Layer();
  // ActivateTop does nothing while a window is being left, so the new dialog could not become
  // active. That leaving is set aside here and taken up again by the destructor.
  if (layer.leaving) leaving_ = std::exchange(layer.leaving, nullptr)->object;
  if (layer.active && layer.active != dialog) {
    active_ = layer.active->object;
    focus_ = layer.focus ? layer.focus->object : nullptr;
    // The main frame is never told either: nothing there listens.
    silent_ = layer.active == MainFrame()->Native();
    for (auto* window : layer.handling) silent_ |= !window->dead && window->Top() == layer.active;
    if (silent_)
      layer.active = layer.focus = nullptr;
    else
      LeaveActive(dialog);
  }
  for (auto* top : layer.tops)
    if (top != dialog && top->enabled) {
      // Only windows that were enabled are noted, so one that was disabled before, perhaps by an
      // outer modal dialog, stays so when this one ends.
      top->Enable(false);
      disabled_.push_back(top->object);
    }
  layer.capture = nullptr;
}

ModalScope::~ModalScope() {
  auto& layer = Layer();
  // Objects are noted rather than native windows, and each is checked, since any of them may have
  // been destroyed while the dialog ran.
  for (CWnd* window : disabled_)
    if (IsAlive(window)) window->Native()->Enable(true);
  if (silent_ && IsAlive(active_)) {
    layer.active = active_->Native();
    // No messages are sent, just as none were when the window was left. If the control is gone,
    // the window itself takes the focus.
    layer.focus = IsAlive(focus_) ? focus_->Native() : layer.active;
    FollowFocus();
  }
  if (leaving_) {  // go on with leaving that window
    // LeaveActive had already cleared both before it was interrupted and expects to find them so.
    layer.active = layer.focus = nullptr;
    layer.leaving = IsAlive(leaving_) ? leaving_->Native() : nullptr;
  }
}
