// Records of windows: making, relatives, place, state, and an orderly end.
#include "platform/windows/toolkit/native_window.h"

#include <QHash>
#include <algorithm>
#include <cmath>
#include <unordered_set>

// The objects that stand for a window now. Attach and Detach keep this set in step with native_.
static std::unordered_set<const CWnd*>& Objects() {
  static std::unordered_set<const CWnd*> objects;
  return objects;
}
static QHash<QWidget*, NativeWindow*>& Widgets() {
  static QHash<QWidget*, NativeWindow*> widgets;
  return widgets;
}

WindowLayer& Layer() {
  static WindowLayer layer;
  return layer;
}

// Looks up the address without reading through it, so it may be asked about an object that is
// already deleted.
bool IsAlive(const CWnd* object) {
  return Objects().count(object) != 0;
}

void NativeWindow::Attach(CWnd* to) {
  object = to;
  to->native_ = this;
  Objects().insert(to);
}
void NativeWindow::Detach(CWnd* from) {
  if (!from) return;
  from->native_ = nullptr;
  Objects().erase(from);
}

// Climbs to the nearest registered widget, so an inner part of a control finds its control. It
// stops at a toolkit window, so a popup is not taken for a part of its owner.
NativeWindow* WindowOf(QWidget* widget) {
  for (; widget; widget = widget->parentWidget()) {
    if (auto* window = Widgets().value(widget)) return window;
    if (widget->isWindow()) return nullptr;
  }
  return nullptr;
}

NativeWindow::NativeWindow(const Making& making, QWidget* widget)
    : object(nullptr),
      parent(making.parent),
      style(making.style),
      id(making.id),
      text(making.text),
      place(making.place),
      widget(widget),
      frame(widget) {
  StartInput();
  if (making.object) Attach(making.object);
  // A top-level window with an owner is listed twice: among the owner's children, so that it dies
  // with the owner, and in tops. Walks over controls therefore skip children that are IsTop.
  if (parent) parent->children.push_back(this);
  if (IsTop()) Layer().tops.push_back(this);
  visible = style & WS_VISIBLE;
  enabled = !(style & WS_DISABLED);
  shownFont = parent && !IsTop() ? parent->shownFont : DefaultFont();
  if (!widget) return;
  Widgets().insert(widget, this);
  widget->setFocusPolicy(Qt::NoFocus);  // the layer moves the focus
  widget->setMouseTracking(true);
  widget->setFont(shownFont);
  widget->setEnabled(enabled);
  if (!visible) widget->hide();  // else it would appear together with its parent
}

NativeWindow::~NativeWindow() {
  // The object must leave the register before the members are destroyed, or IsAlive would still
  // say yes to a freed address.
  Detach(own.get());
}

void NativeWindow::Replace(QWidget* by) {
  if (by == widget) return;
  if (widget) Widgets().remove(widget);
  widget = frame = by;
  if (by) Widgets().insert(by, this);
}

void NativeWindow::Own(QWidget* other) {
  Widgets().insert(other, this);
  other->setFocusPolicy(Qt::NoFocus);
  other->setMouseTracking(true);
}

NativeWindow* NativeWindow::Top() {
  NativeWindow* at = this;
  while (!at->IsTop() && at->parent) at = at->parent;
  return at;
}

// Where several controls share an id, the first in template order is found.
NativeWindow* NativeWindow::Child(int wanted) const {
  for (auto* child : children)
    if (!child->IsTop() && child->id == wanted) return child;
  return nullptr;
}

// A window is inside itself. The climb ends at the top-level window, so a dialog is not inside its
// owner.
bool NativeWindow::IsInside(const NativeWindow* ancestor) const {
  for (auto* at = this; at; at = at->parent) {
    if (at == ancestor) return true;
    if (at->IsTop()) break;
  }
  return false;
}

// For a dialog at (100, 50) with margins of 8 and 30, a control at (10, 10) without margins begins
// at (118, 90): its own (10, 10) plus the dialog's (108, 80).
CPoint NativeWindow::ClientOrigin() const {
  CPoint origin(place.left + margin.left, place.top + margin.top);
  return IsTop() || !parent ? origin : origin + parent->ClientOrigin();
}

CRect NativeWindow::ScreenRect() const {
  const CPoint origin = ClientOrigin();
  return {{origin.x - margin.left, origin.y - margin.top}, place.Size()};
}

void NativeWindow::Move(CRect to) {
  to = Adjusted(to);
  // A negative extent becomes zero: left 10 and right 4 give right 10.
  to.right = std::max(to.right, to.left), to.bottom = std::max(to.bottom, to.top);
  const CRect from = place;
  // Stored before the messages go out, so handlers see the new place; ClientSize below also reads
  // it.
  place = to;
  const CSize client = ClientSize();
  if (frame && frame != widget) {
    frame->setGeometry(ToQt(to));
    // Inside a frame the client widget is placed relative to that frame, not to the screen or the
    // parent.
    if (widget) widget->setGeometry(margin.left, margin.top, client.cx, client.cy);
  } else if (widget) {
    widget->setGeometry(ToQt(to));
  }
  const bool sized = !(from.Size() == to.Size()), moved = !(from.TopLeft() == to.TopLeft());
  // On desktops of 125 % it may begin elsewhere within a dot now.
  const double dots = widget ? widget->devicePixelRatioF() : 1;
  // At a scale of 1.25 a moved control is drawn anew, as its corner may fall on another part of a
  // dot; at 2 its picture still fits.
  if (sized || (moved && !IsTop() && dots != std::floor(dots))) Invalidate(true);
  if (moved) Send(WM_MOVE, 0, MAKELPARAM(to.left + margin.left, to.top + margin.top));
  if (sized && !dead) Send(WM_SIZE, SIZE_RESTORED, MAKELPARAM(client.cx, client.cy));
}

void NativeWindow::SetText(const CString& to) {
  text = to;
  if (frame && frame != widget) frame->setWindowTitle(ToQt(to)), frame->update();
  Invalidate(true);
}

void NativeWindow::Show(bool on) {
  visible = on;
  if (on)
    style |= WS_VISIBLE;
  else
    style &= ~WS_VISIBLE;
  if (frame) frame->setVisible(on);
  // The constructor hides the widget of an invisible window. Inside a frame it is shown for good,
  // and from then on the frame alone decides.
  if (frame != widget && widget) widget->show();
  if (on) Invalidate(false);
  if (IsTop()) FollowFocus();
}

void NativeWindow::Enable(bool on) {
  enabled = on;
  if (on)
    style &= ~WS_DISABLED;
  else
    style |= WS_DISABLED;
  // A disabled dialog keeps its look; its controls just get no input.
  if (widget && !IsTop()) widget->setEnabled(on);
  if (!IsTop()) Invalidate(false);
}

bool NativeWindow::IsShown() const {
  for (auto* at = this; at; at = at->parent) {
    if (!at->visible) return false;
    if (at->IsTop()) break;
  }
  return true;
}

// This is where the controls of a disabled dialog turn out unusable, because Enable leaves the
// dialog's widget enabled.
bool NativeWindow::IsUsable() const {
  for (auto* at = this; at; at = at->parent) {
    if (!at->enabled) return false;
    if (at->IsTop()) break;
  }
  return true;
}

LRESULT NativeWindow::Default(UINT message, WPARAM wParam, LPARAM lParam) {
  switch (message) {
    case WM_PAINT:
      // PaintNow clears this before WM_PAINT. Reaching this line means that no handler kept the
      // message, and PaintByHand then lets the widget draw itself.
      ownLook = true;
      PaintLook();
      return 0;
    case WM_ACTIVATE:
      if (LOWORD(wParam)) RestoreFocus(this);
      return 0;
    case WM_CLOSE:
      DestroyNative(this);
      return 0;
    case WM_SETCURSOR: {
      if (!IsTop() && parent && parent->Send(message, wParam, lParam)) return TRUE;
      // The message climbs through the parents, while wParam names the window it began at; a
      // parent must not reset its own cursor for a child.
      if (widget && object == reinterpret_cast<CWnd*>(wParam)) widget->unsetCursor();
      return FALSE;
    }
    case WM_NCHITTEST:
      return HTCLIENT;
    case WM_GETFONT:
      return reinterpret_cast<LRESULT>(object->GetFont());
    case WM_SETFONT:
      font = reinterpret_cast<CFont*>(wParam);
      // A null font means the default one, not that of the parent.
      shownFont = font ? FontOf(*font) : DefaultFont();
      FontChanged();
      Invalidate(true);
      return 0;
    // Owners draw and measure: a control may do it itself.
    case WM_DRAWITEM: {
      LRESULT result = 0;
      CWnd* control = reinterpret_cast<DRAWITEMSTRUCT*>(lParam)->hwndItem;
      return IsAlive(control) && control->OnChildNotify(message, wParam, lParam, &result);
    }
    case WM_MEASUREITEM: {
      LRESULT result = 0;
      auto* control = Child(static_cast<int>(wParam));
      return control && control->object && control->object->OnChildNotify(message, wParam, lParam, &result);
    }
    case WM_MOUSEWHEEL:
      // An unused wheel turn climbs from parent to parent up to the top-level window.
      return !IsTop() && parent ? parent->Send(message, wParam, lParam) : 0;
    default:
      return 0;
  }
}

bool DestroyNative(NativeWindow* window) {
  if (!window || window->dead) return false;
  static std::unordered_set<NativeWindow*> dying;
  // A handler of WM_DESTROY may destroy the same window again. The inner call finds it here and
  // returns false.
  if (!dying.insert(window).second) return false;
  if (window->IsTop() && window->frame) window->frame->hide();
  ForgetFocus(window);
  window->Send(WM_DESTROY);
  // A child takes itself out of the list when it is destroyed, so the list is read anew in each
  // round. One that is already dying would stay there, and the loop would not end without the pop.
  while (!window->children.empty()) {
    auto* child = window->children.back();
    if (!DestroyNative(child) && !window->children.empty() && window->children.back() == child)
      window->children.pop_back();  // it is being destroyed further out
  }
  window->Send(WM_NCDESTROY);

  auto& layer = Layer();
  if (window->parent) std::erase(window->parent->children, window);
  std::erase(layer.tops, window);
  if (layer.capture == window) layer.capture = nullptr;
  if (window->widget) Widgets().remove(window->widget);
  if (window->frame) {
    Widgets().remove(window->frame);
    window->frame->hide();  // no painting any more
    // Not deleted at once, since an event of this very widget may be what led here.
    window->frame->deleteLater();
  }
  // Set after both messages, because Send refuses a dead window.
  window->dead = true;
  dying.erase(window);
  // Read before Bury, which may delete the record at once; after it, window must not be touched.
  CWnd* object = window->object;
  const bool others = object != window->own.get();
  NativeWindow::Detach(object);
  if (others) NativeWindow::Detach(window->own.get());
  layer.Bury(window);
  // The layer's own object goes with the record and gets no last call.
  if (others) NativeWindow::Finish(object);
  return true;
}

// Its last call: the object may delete itself.
void NativeWindow::Finish(CWnd* object) {
  object->PostNcDestroy();
}

void WindowLayer::Bury(NativeWindow* window) {
  dead_.push_back(window);
  Clean();
}
void WindowLayer::Clean() {
  if (!handling.empty() || keepers > 0) return;
  // The list is emptied first, so that a Clean reached from a destructor finds nothing to delete
  // twice.
  for (auto* window : std::exchange(dead_, {})) delete window;
}
