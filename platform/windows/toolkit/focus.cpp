// Which window is active and which control has the focus. The layer decides, the toolkit follows.
//
// Leaving a window: its control loses the focus first, then the window gets WM_ACTIVATE 0; only then the next
// one is activated. Hiding by code, and boxes that a window's own handler opens, leave nothing.
#include <QApplication>
#include <QTimer>

#include "platform/windows/toolkit/input.h"
#include "platform/windows/toolkit/native_window.h"
#include "platform/windows/window/drawing_link.h"

static LPARAM AsParameter(const NativeWindow* window) {
  return window ? reinterpret_cast<LPARAM>(window->object) : 0;
}

// A handler may have destroyed the window that the user leaves; then only its object can be asked about.
static LPARAM IfAlive(CWnd* left) {
  return IsWindow(left) ? reinterpret_cast<LPARAM>(left) : 0;
}

static void ChangeFocus(NativeWindow* to) {
  auto& layer = Layer();
  NativeWindow* from = layer.focus;
  if (from == to) return FollowFocus();  // the toolkit may have led it elsewhere
  const KeepWindows keep;
  layer.focus = to;
  if (to) to->Top()->lastFocus = to;
  FollowFocus();
  CWnd* const left = from ? from->object : nullptr;
  if (from) from->Send(WM_KILLFOCUS, AsParameter(to));
  if (layer.focus == to && to) to->Send(WM_SETFOCUS, IfAlive(left));
}

// The visible frame of the active window, or null.
static QWidget* ActiveFrame() {
  const auto* const active = Layer().active;
  QWidget* const top = active && active->visible && active->frame ? active->frame->window() : nullptr;
  return top && top->isVisible() ? top : nullptr;
}

void LeaveActive(NativeWindow* next) {
  // By the desktop's means the user has left it already, and may compose in the next one.
  const QWidget* const frame = ActiveFrame();
  if (!frame || frame == QApplication::activeWindow()) FinishComposing();
  auto& layer = Layer();
  NativeWindow* old = layer.active;
  if (!old || layer.leaving) return;
  const KeepWindows keep;
  layer.leaving = old;
  struct Done {
    ~Done() { Layer().leaving = nullptr; }
  } done;
  NativeWindow* control = std::exchange(layer.focus, nullptr);
  layer.active = nullptr;
  if (old->frame) old->frame->update();
  CWnd* const left = old->object;
  if (control) control->Send(WM_KILLFOCUS, AsParameter(next));
  if (IsWindow(left)) old->Send(WM_ACTIVATE, WA_INACTIVE, AsParameter(next));
}

void ActivateTop(NativeWindow* top, UINT how) {
  auto& layer = Layer();
  if (layer.leaving) return;
  if (layer.active == top) return FollowFocus();  // it may have been hidden for a while
  const KeepWindows keep;
  CWnd* const left = layer.active ? layer.active->object : nullptr;
  LeaveActive(top);
  if (top->dead || layer.active) return;  // a handler went elsewhere
  layer.active = top;
  if (top->frame) top->frame->update();
  top->Send(WM_ACTIVATE, how, IfAlive(left));
  FollowFocus();
}

// WM_ACTIVATE by default gives the focus back to the control that had it.
void RestoreFocus(NativeWindow* top) {
  if (Layer().active != top || Layer().focus) return;
  NativeWindow* to = top->lastFocus;
  if (!to || to->dead || !to->IsUsable()) to = top;
  ChangeFocus(to);
}

void GiveFocus(NativeWindow* to) {
  if (!to || to->dead) return;
  const KeepWindows keep;
  to = to->FocusTarget();
  auto& layer = Layer();
  NativeWindow* top = to->Top();
  if (layer.leaving == top || (layer.active != top && !top->visible)) {  // remembered for the next time
    top->lastFocus = to;
    return;
  }
  if (layer.active != top) {
    top->lastFocus = to;
    ActivateTop(top, WA_ACTIVE);
    if (layer.active != top || to->dead) return;
  }
  ChangeFocus(to);
}

NativeWindow* ButtonOfEnter(const NativeWindow* dialog) {
  NativeWindow* const focus = Layer().focus;
  if (focus && focus->TakesEnter() && focus->enabled && focus->IsInside(dialog)) return focus;
  return dialog->Child(dialog->defaultButton);
}

void DropActive(NativeWindow* window) {
  auto& layer = Layer();
  if (layer.active != window) return;
  NativeWindow* frame = MainFrame()->Native();
  layer.active = frame != window ? frame : nullptr;
  layer.focus = layer.active ? DrawingView()->Native() : nullptr;
  FollowFocus();
}

void ForgetFocus(NativeWindow* window) {
  auto& layer = Layer();
  DropActive(window);
  if (layer.focus && layer.focus->IsInside(window)) layer.focus = layer.active;
  for (auto* top : layer.tops)
    if (top->lastFocus && top->lastFocus->IsInside(window)) top->lastFocus = nullptr;
  if (layer.leaving == window) layer.leaving = nullptr;
}

void FollowFocus() {
  if (!ActiveFrame()) return;
  QWidget* const to = Layer().focus && Layer().focus->widget ? Layer().focus->widget.data() : nullptr;
  // This reason changes no selection, neither in the old field nor in the new one.
  if (to && to->isVisible() && !to->hasFocus()) {
    ForgetTakenBack();
    to->setFocus(Qt::ActiveWindowFocusReason);
  }
  // The desktop answers late: a dialog that opens and hands the focus on at once must not ask for it.
  QTimer::singleShot(0, qApp, [] {
    QWidget* const top = ActiveFrame();
    if (top && QApplication::activeWindow() != top && !QApplication::activePopupWidget())
      top->activateWindow();
  });
}

bool ActivateDrawing(bool press) {
  auto& layer = Layer();
  CWnd* frame = MainFrame();
  if (!frame || layer.leaving) return true;
  NativeWindow* main = frame->Native();
  if (layer.active == main || (layer.active && !layer.active->IsShown())) return true;
  if (layer.active && !press && layer.active->Send(WM_ACAD_KEEPFOCUS) != 0) return false;
  main->lastFocus = DrawingView()->Native();
  ActivateTop(main, press ? WA_CLICKACTIVE : WA_ACTIVE);
  return true;
}
