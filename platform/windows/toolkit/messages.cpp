// The way of messages: sent ones run at once, posted ones and input wait in one queue.
#include <QApplication>
#include <QElapsedTimer>
#include <deque>
#include <exception>
#include <functional>

#include "platform/windows/toolkit/input.h"
#include "platform/windows/toolkit/native_window.h"
#include "platform/windows/window/drawing_link.h"

namespace {

const QEvent::Type kWake = static_cast<QEvent::Type>(QEvent::registerEventType());

struct Queue {
  std::deque<MSG> messages;
  int takers = 0;  // GetMessage loops: they want the messages themselves
  // True from the posting of a kWake event until the Waker receives it, so a burst of posts costs
  // one event.
  bool woken = false;
  std::exception_ptr kept;
};
Queue& TheQueue() {
  static Queue queue;
  return queue;
}

// Lets any event loop of the toolkit deliver what was posted.
class Waker : public QObject {
 public:
  bool event(QEvent* event) override {
    if (event->type() != kWake) return QObject::event(event);
    // Cleared before the delivery, so that a handler that posts during RunPosted can ask for a
    // further event.
    TheQueue().woken = false;
    // With a taker about, the messages stay in the queue; the end of Taking asks for another
    // event, so they are not forgotten.
    if (!TheQueue().takers) Guarded([] { RunPosted(); });
    return true;
  }
};
void Wake() {
  static Waker waker;
  if (std::exchange(TheQueue().woken, true)) return;
  QCoreApplication::postEvent(&waker, new QEvent(kWake), Qt::LowEventPriority);
}

// Calls that run now; Default() does the rest of the innermost.
std::vector<MessageCall>& Running() {
  static std::vector<MessageCall> running;
  return running;
}

}  // namespace

// A dead window answers 0. While the handler runs, this record stands in Layer().handling and
// Clean deletes nothing, so a handler may destroy its own window. When the outermost Send ends,
// the records buried meanwhile can be freed.
LRESULT NativeWindow::Send(UINT message, WPARAM wParam, LPARAM lParam) {
  if (dead || !object) return 0;
  struct Scope {
    Scope(NativeWindow* window, const MessageCall& call) {
      Layer().handling.push_back(window);
      Running().push_back(call);
    }
    ~Scope() {
      Running().pop_back();
      Layer().handling.pop_back();
      Layer().Clean();
    }
  } scope(this, {message, wParam, lParam, 0});
  return object->WindowProc(message, wParam, lParam);
}

LRESULT CWnd::Default() {
  if (Running().empty()) return 0;
  // A copy, because a Send made inside DefWindowProc may grow the vector and move its elements.
  const MessageCall call = Running().back();
  return DefWindowProc(call.message, call.wParam, call.lParam);
}

// Searches the class's own map, then those of its bases. An entry must fit the message, the code
// and an id range: 10 to 19 catches 12. A handler that returns false lets the search go on. A list
// ends at an entry without a call.
static bool CallMap(CWnd* window, const MessageMap* map, UINT code, UINT id, MessageCall& call) {
  for (; map; map = map->base ? map->base() : nullptr)
    for (const MessageEntry* entry = map->entries; entry->call; entry++)
      if (entry->message == call.message && entry->code == code && id >= entry->first && id <= entry->last &&
          entry->call(window, call))
        return true;
  return false;
}

LRESULT CWnd::WindowProc(UINT message, WPARAM wParam, LPARAM lParam) {
  if (message == WM_COMMAND) {
    if (OnCommand(wParam, lParam)) return 0;
  } else if (message == WM_NOTIFY) {
    LRESULT result = 0;
    if (OnNotify(wParam, lParam, &result)) return result;
  } else {
    // Plain messages are looked up with code 0 and id 0, so their entries must hold that code and
    // a range that includes 0.
    MessageCall call{message, wParam, lParam, 0};
    if (CallMap(this, GetMessageMap(), 0, 0, call)) return call.result;
  }
  return DefWindowProc(message, wParam, lParam);
}

LRESULT CWnd::DefWindowProc(UINT message, WPARAM wParam, LPARAM lParam) {
  return native_ ? native_->Default(message, wParam, lParam) : 0;
}

BOOL CWnd::OnCommand(WPARAM wParam, LPARAM lParam) {
  // lParam carries the object's address. IsAlive compares it without reading it, so null or a
  // control that has ended just skips the first offer.
  CWnd* control = reinterpret_cast<CWnd*>(lParam);
  LRESULT result = 0;
  if (IsAlive(control) && control->OnChildNotify(WM_COMMAND, wParam, lParam, &result)) return TRUE;
  if (!native_) return TRUE;  // the control's handler ended this window
  MessageCall call{WM_COMMAND, wParam, lParam, 0};
  return CallMap(this, GetMessageMap(), HIWORD(wParam), LOWORD(wParam), call);
}

BOOL CWnd::OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* result) {
  const NMHDR* header = reinterpret_cast<NMHDR*>(lParam);
  if (IsAlive(header->hwndFrom) && header->hwndFrom->OnChildNotify(WM_NOTIFY, wParam, lParam, result))
    return TRUE;
  if (!native_) return TRUE;
  MessageCall call{WM_NOTIFY, wParam, lParam, 0};
  if (!CallMap(this, GetMessageMap(), header->code, LOWORD(wParam), call)) return FALSE;
  *result = call.result;
  return TRUE;
}

BOOL CWnd::OnChildNotify(UINT message, WPARAM wParam, LPARAM lParam, LRESULT* result) {
  // The shift by WM_REFLECT keeps what a control answers about itself apart from what its own
  // children send it under the same message number.
  MessageCall call{WM_REFLECT + message, wParam, lParam, 0};
  UINT code = 0;
  if (message == WM_COMMAND) code = HIWORD(wParam);
  if (message == WM_NOTIFY) code = reinterpret_cast<NMHDR*>(lParam)->code;
  if (!CallMap(this, GetMessageMap(), code, 0, call)) return FALSE;
  *result = call.result;
  return TRUE;
}

void NativeWindow::Notify(WORD code) {
  if (dead || !parent || parent->exchanging) return;
  parent->Send(WM_COMMAND, MAKEWPARAM(id, code), reinterpret_cast<LPARAM>(object));
}

LRESULT NativeWindow::Notify(UINT code, NMHDR& header) {
  if (dead || !parent || parent->exchanging) return 0;
  header = {object, static_cast<uintptr_t>(id), code};
  return parent->Send(WM_NOTIFY, id, reinterpret_cast<LPARAM>(&header));
}

void PostToWindow(const MSG& message) {
  TheQueue().messages.push_back(message);
  Wake();
}

bool RunPosted() {
  bool any = false;
  auto& queue = TheQueue();
  // What handlers post meanwhile is delivered too, but a pair that posts to each other must not hold the
  // program.
  for (int count = 0; !queue.messages.empty() && count < 10000; count++) {
    // Copied and removed before the dispatch, since the handler may run a loop of its own that
    // takes from this queue.
    const MSG message = queue.messages.front();
    queue.messages.pop_front();
    // A message to a window that has gone is dropped, yet it counts as something done.
    if (IsAlive(message.hwnd)) DispatchInput(message);
    any = true;
  }
  // After 10000 messages the rest waits for a later wake event, and the caller gets its turn.
  if (!queue.messages.empty()) Wake();
  return any;
}

static bool Takes(const MSG& message, HWND window, UINT first, UINT last) {
  // A null window fits all windows, and first and last both 0 fit all messages; 0 and 5 fit the
  // numbers 0 to 5.
  return (!window || message.hwnd == window) &&
         ((!first && !last) || (message.message >= first && message.message <= last));
}

static bool TakeMessage(MSG* message, HWND window, UINT first, UINT last, bool remove) {
  auto& messages = TheQueue().messages;
  for (auto at = messages.begin(); at != messages.end(); ++at) {
    if (!Takes(*at, window, first, last)) continue;
    *message = *at;
    if (remove) messages.erase(at);
    return true;
  }
  return false;
}

// While a handler's own loop asks for messages, nobody else delivers them.
struct Taking {
  Taking() { TheQueue().takers++; }
  ~Taking() {
    TheQueue().takers--;
    if (!TheQueue().messages.empty()) Wake();
  }
};

BOOL PeekMessage(MSG* message, HWND window, UINT first, UINT last, UINT remove) {
  // Held across processEvents: a wake event handled there would otherwise deliver the messages to
  // their windows before TakeMessage looks.
  const Taking taking;
  QCoreApplication::processEvents();
  return TakeMessage(message, window, first, last, remove);
}

BOOL GetMessage(MSG* message, HWND window, UINT first, UINT last) {
  // Counted here as well as in PeekMessage, so that the wait at the end of the loop leaves
  // messages in the queue too.
  const Taking taking;
  while (!PeekMessage(message, window, first, last, TRUE)) {
    if (NextInput()) continue;
    DrawingLink* link = GetDrawingLink();
    if (HasKept() || (link ? link->IsHeadless() || link->IsAborting() : !HasScreen()))
      return FALSE;  // nobody will give more
    QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
  }
  return TRUE;
}

bool MessagesAreTaken() {
  return TheQueue().takers > 0;
}

LRESULT DispatchMessage(const MSG* message) {
  return IsAlive(message->hwnd)
             ? message->hwnd->SendMessage(message->message, message->wParam, message->lParam)
             : 0;
}

void KeepException() {
  // Must run inside a catch block. The first exception stays; later ones are dropped until
  // ThrowKept has emptied the place.
  if (!TheQueue().kept) TheQueue().kept = std::current_exception();
}
bool HasKept() {
  return TheQueue().kept != nullptr;
}
void ThrowKept() {
  if (auto kept = std::exchange(TheQueue().kept, nullptr)) std::rethrow_exception(kept);
}

void PumpWindows(bool wait) {
  const bool any = RunPosted();
  if (!qApp) return;
  // Sleeps only if the caller agrees, nothing was delivered and no exception is kept; otherwise
  // the caller should look at its own condition first.
  QCoreApplication::processEvents(wait && !any && !HasKept() ? QEventLoop::WaitForMoreEvents
                                                             : QEventLoop::AllEvents);
  RunPosted();
  PaintInvalid();
  // processEvents leaves deferred deletions alone. They are done here once no handler runs, as one
  // further out may still be using its widget.
  if (Layer().handling.empty()) QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
  ThrowKept();
}

void RunModal(const std::function<bool()>& ended, const std::function<void()>& cancel) {
  Layer().modalRuns++;
  DrawingLink* link = GetDrawingLink();
  // Without input, the first three rounds call cancel and the fourth gives up. Script steps in
  // between do not reset the count.
  for (int refusals = 0; !ended();) {
    if (link && link->IsAborting()) return;
    PumpWindows(false);
    if (ended()) return;
    if (link && link->StepModal()) continue;
    if (link ? link->IsHeadless() : !HasScreen()) {
      if (++refusals > 3) return;  // it will not be cancelled; nobody can answer it
      cancel();
    } else {
      PumpWindows(true);
    }
  }
}
