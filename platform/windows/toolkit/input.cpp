// The way of input: from a mouse or key message to the window that it is meant for. What the toolkit, a
// script or a handler makes takes this one way.
#include "platform/windows/toolkit/input.h"

#include <QApplication>
#include <QTimer>
#include <deque>
#include <map>

#include "platform/windows/toolkit/dialog_window.h"
#include "platform/windows/toolkit/tips.h"
#include "platform/windows/window/drawing_link.h"

// Finds the window that a mouse or key event is meant for and takes the event there as a message.
// MouseInput and KeyInput choose the target and hand a message to QueueInput, which posts it and
// runs what is posted, unless a loop elsewhere takes messages itself. DispatchInput brings a
// message through activation, filters and translation to its window. They share one InputState,
// which is set before a message is queued, because handlers read it while they run.
bool MessagesAreTaken();

namespace {

struct InputState {
  CPoint pointer, messagePoint;
  std::map<int, bool> keys;
  CRect clip;
  bool clipped = false;
  std::wstring characters;  // what the key being pressed types
  CWnd* under = nullptr;
  struct Request {
    CWnd* window;
    DWORD flags;
  };
  std::vector<Request> requests;  // of TrackMouseEvent
};
InputState& State() {
  static InputState state;
  return state;
}

void Leave(CWnd* window) {
  auto& requests = State().requests;
  for (size_t i = 0; i < requests.size(); i++)
    if (requests[i].window == window) {
      // Copied and erased before the send, for a handler may call TrackMouseEvent and change the
      // vector. A request for hover alone is dropped without a message.
      const bool leave = requests[i].flags & TME_LEAVE;
      requests.erase(requests.begin() + i);
      if (leave && IsAlive(window)) window->SendMessage(WM_MOUSELEAVE);
      return;
    }
}

void LeaveFor(CWnd* next) {
  // The new window is noted before handlers of the leave run. Default hears of it even without a
  // request, unless the first handler destroyed the window.
  CWnd* left = std::exchange(State().under, next);
  Leave(left);
  if (IsAlive(left)) left->Native()->Default(WM_MOUSELEAVE, 0, 0);
}

}  // namespace

UINT MouseFlags() {
  UINT flags = 0;
  if (GetKeyState(VK_LBUTTON) < 0) flags |= MK_LBUTTON;
  if (GetKeyState(VK_RBUTTON) < 0) flags |= MK_RBUTTON;
  if (GetKeyState(VK_MBUTTON) < 0) flags |= MK_MBUTTON;
  if (GetKeyState(VK_SHIFT) < 0) flags |= MK_SHIFT;
  if (GetKeyState(VK_CONTROL) < 0) flags |= MK_CONTROL;
  return flags;
}

void QueueInput(const MSG& message) {
  MSG stamped = message;
  stamped.pt = State().pointer;
  PostToWindow(stamped);
  if (!MessagesAreTaken()) RunPosted();
}

NativeWindow* WindowAt(NativeWindow* top, CPoint screen) {
  NativeWindow* behind = nullptr;
  // The last child lies on top, so it is tried first. A hit that does not lie behind wins and is
  // searched in turn; one that lies behind counts when there is no such hit.
  for (auto at = top->children.rbegin(); at != top->children.rend(); ++at) {
    NativeWindow* child = *at;
    if (child->IsTop() || !child->visible || !child->enabled || child->IsTransparent() ||
        !child->ScreenRect().PtInRect(screen))
      continue;
    if (!child->LiesBehind()) return WindowAt(child, screen);
    behind = child;
  }
  return behind ? behind : top;
}

void MouseInput(NativeWindow* top, UINT message, CPoint screen, int wheel) {
  const KeepWindows keep;
  auto& state = State();
  if (state.clipped) {
    // Right and bottom edges lie outside the rectangle: with left 10 and right 20, x 25 becomes
    // 19. The max keeps an empty rectangle from giving std::clamp an upper bound below the lower
    // one.
    screen.x = std::clamp(screen.x, state.clip.left, std::max(state.clip.left, state.clip.right - 1));
    screen.y = std::clamp(screen.y, state.clip.top, std::max(state.clip.top, state.clip.bottom - 1));
  }
  // Pointer and buttons are noted before the test for a modal dialog, so GetCursorPos and
  // GetKeyState follow them even when the message goes nowhere.
  state.pointer = screen;
  if (message == WM_LBUTTONDOWN || message == WM_LBUTTONDBLCLK) SetKeyState(VK_LBUTTON, true);
  if (message == WM_RBUTTONDOWN || message == WM_RBUTTONDBLCLK) SetKeyState(VK_RBUTTON, true);
  if (message == WM_MBUTTONDOWN) SetKeyState(VK_MBUTTON, true);
  if (message == WM_LBUTTONUP) SetKeyState(VK_LBUTTON, false);
  if (message == WM_RBUTTONUP) SetKeyState(VK_RBUTTON, false);
  if (message == WM_MBUTTONUP) SetKeyState(VK_MBUTTON, false);

  if (!top->IsUsable()) return;  // covered by a modal dialog
  if (auto* dialog = dynamic_cast<DialogWindow*>(top);
      dialog && !Layer().capture && dialog->FrameInput(message, screen))
    return;
  NativeWindow* target = Layer().capture ? Layer().capture : WindowAt(top, screen);
  if (message == WM_MOUSEWHEEL) {
    // The focus gets the wheel if the target has no use for it, but not across top-level windows.
    // The point stays in screen coordinates, unlike that of a button or move.
    if (Layer().focus && Layer().focus->Top() == top && !target->WantsWheel()) target = Layer().focus;
    QueueInput(
        {target->object, message, MAKEWPARAM(MouseFlags(), wheel), MAKELPARAM(screen.x, screen.y), 0, {}});
    return;
  }
  if (message == WM_MOUSEMOVE && state.under != target->object) {
    LeaveFor(target->object);
    if (target->dead) return;
  }
  if (message == WM_MOUSEMOVE) PointerMoved(target);
  if (message == WM_LBUTTONDOWN) HideTip();
  const CPoint point = screen - target->ClientOrigin();
  // Kept apart because delivery may destroy the target; the object is tested before WM_CONTEXTMENU
  // follows the release.
  CWnd* object = target->object;
  QueueInput({object, message, MouseFlags(), MAKELPARAM(point.x, point.y), 0, {}});
  if (message == WM_RBUTTONUP && IsAlive(object))
    QueueInput(
        {object, WM_CONTEXTMENU, reinterpret_cast<WPARAM>(object), MAKELPARAM(screen.x, screen.y), 0, {}});
}

void PointerLeft() {
  if (Layer().capture) return;
  LeaveFor(nullptr);
  HideTip();
}

void KeyInput(int key, const std::wstring& characters) {
  auto* focus = Layer().focus ? Layer().focus : Layer().active;
  if (!focus || !focus->Top()->IsUsable()) return;
  State().characters = characters;
  QueueInput({focus->object, WM_KEYDOWN, WPARAM(key), 1, 0, {}});
}

bool TypeOverDrawing(int key, const wchar_t* characters) {
  const CWnd* const view = DrawingView();
  if (!view || !Layer().focus || !view->IsChild(Layer().focus->object)) return false;
  KeyInput(key, characters);
  return true;
}

BOOL TranslateMessage(const MSG* message) {
  if (message->message != WM_KEYDOWN) return FALSE;
  // Taken out, so a second call for the same key types nothing. A key that types "ab" posts two
  // WM_CHAR.
  const std::wstring typed = std::exchange(State().characters, {});
  for (wchar_t character : typed)
    PostToWindow({message->hwnd, WM_CHAR, WPARAM(character), 1, 0, message->pt});
  return !typed.empty();
}

void DispatchInput(MSG message) {
  NativeWindow* window = message.hwnd->Native();
  const bool press = message.message == WM_LBUTTONDOWN || message.message == WM_RBUTTONDOWN ||
                     message.message == WM_MBUTTONDOWN || message.message == WM_LBUTTONDBLCLK;
  if (press) {
    // Asked again, as a modal dialog may have opened since the message was queued.
    if (!window->IsUsable()) return;
    ActivateTop(window->Top(), WA_CLICKACTIVE);
    if (!IsAlive(message.hwnd)) return;
  }
  State().messagePoint = message.pt;
  // Put aside while filters run, so that keys handled by a nested loop do not mix with them. If a
  // filter takes the key, its characters go too.
  const std::wstring typed =
      message.message == WM_KEYDOWN ? std::exchange(State().characters, {}) : std::wstring();
  const bool main = window->IsInside(MainFrame()->Native());
  if (main && GetDrawingLink()) {
    if (GetDrawingLink()->FilterMessage(message) || !IsAlive(message.hwnd)) return;
    window = message.hwnd->Native();
  }
  for (NativeWindow* at = window; at && !at->dead; at = at->parent) {
    const bool top = at->IsTop();
    struct Scope {  // a handler runs: what it destroys stays in memory until it returns
      explicit Scope(NativeWindow* window) { Layer().handling.push_back(window); }
      ~Scope() {
        Layer().handling.pop_back();
        Layer().Clean();
      }
    };
    {
      Scope scope(at);
      if (at->object->PreTranslateMessage(&message)) return;
      // Tested inside the scope, because its end may free a window that the handler destroyed.
      if (at->dead) return;
    }
    if (top) break;
  }
  if (!IsAlive(message.hwnd)) return;
  State().characters = typed;
  TranslateMessage(&message);
  if (message.message == WM_MOUSEMOVE)
    window->Send(WM_SETCURSOR, reinterpret_cast<WPARAM>(message.hwnd), MAKELPARAM(HTCLIENT, WM_MOUSEMOVE));
  if (IsAlive(message.hwnd)) window->Send(message.message, message.wParam, message.lParam);
}

static std::deque<std::function<void()>> theComing;
void ComingInput(const std::function<void()>& input) {
  theComing.push_back(input);
}
bool NextInput() {
  if (theComing.empty()) return false;
  // Copied and removed before it runs, so that an input whose handler waits in its own loop can
  // call NextInput without running itself again.
  const auto input = theComing.front();
  theComing.pop_front();
  input();
  return true;
}

void RestNow() {
  auto& requests = State().requests;
  for (size_t i = 0; i < requests.size(); i++)
    if (requests[i].window == State().under && (requests[i].flags & TME_HOVER)) {
      // A request gives one hover. With TME_HOVER | TME_LEAVE the leave part stays, with hover
      // alone the request goes, both before the send, since the handler may ask anew.
      requests[i].flags &= ~TME_HOVER;
      CWnd* window = requests[i].window;
      if (!requests[i].flags) requests.erase(requests.begin() + i);
      if (IsAlive(window)) window->SendMessage(WM_MOUSEHOVER);
      return;
    }
}

void SetPointer(int x, int y) {
  State().pointer = State().messagePoint = CPoint(x, y);
}
void SetKeyState(int key, bool down) {
  State().keys[key] = down;
}
short GetKeyState(int key) {
  const auto found = State().keys.find(key);
  return found != State().keys.end() && found->second ? static_cast<short>(0x8000) : 0;
}
BOOL GetCursorPos(POINT* screen) {
  *screen = State().pointer;
  return TRUE;
}
DWORD GetMessagePos() {
  return static_cast<DWORD>(MAKELPARAM(State().messagePoint.x, State().messagePoint.y));
}
BOOL ClipCursor(const RECT* screen) {
  State().clipped = screen != nullptr;
  if (screen) State().clip = *screen;
  return TRUE;
}

BOOL TrackMouseEvent(TRACKMOUSEEVENT* request) {
  if (!IsAlive(request->hwndTrack)) return FALSE;
  auto& requests = State().requests;
  std::erase_if(requests, [&](const auto& old) { return old.window == request->hwndTrack; });
  requests.push_back({request->hwndTrack, request->dwFlags & (TME_HOVER | TME_LEAVE)});
  // The timer carries no window: when it fires, RestNow looks for a hover request of whoever is
  // under the pointer then.
  if (request->dwFlags & TME_HOVER)
    QTimer::singleShot(request->dwHoverTime == HOVER_DEFAULT ? 400 : static_cast<int>(request->dwHoverTime),
                       qApp, [] { Guarded(RestNow); });
  return TRUE;
}
