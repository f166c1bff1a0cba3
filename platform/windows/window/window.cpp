// CWnd: the operations of a window's object. Without a window each of them does nothing.
#include "platform/windows/window/window.h"

#include <QAbstractScrollArea>
#include <QApplication>
#include <QInputMethodEvent>
#include <QLineEdit>
#include <QPainter>
#include <QScrollBar>
#include <QTimer>
#include <algorithm>
#include <map>

#include "platform/windows/controls/controls.h"
#include "platform/windows/dialogs/dialog.h"
#include "platform/windows/painting/device_context.h"
#include "platform/windows/toolkit/input.h"
#include "platform/windows/toolkit/native_window.h"
#include "platform/windows/window/window_place.h"

// Each CWnd works through native_, the NativeWindow it is attached to, and most calls are
// forwarded there. CreateEx makes that window, attaches the object and lets FinishCreation send
// WM_CREATE; SubclassWindow attaches the object to a window that already exists. Messages go
// through native_->Send, and the On... handlers at the end fall back to Default. Focus,
// activation, capture and the list of top windows are shared by all windows through Layer(), while
// timers live in a map of their own. Handlers can destroy a window while it is being worked on, so
// some methods look at native_ again after sending.
IMPLEMENT_DYNAMIC(CWnd, CObject)

const MessageMap* CWnd::GetThisMessageMap() {
  // The single empty entry ends the list, and the null base ends the chain of maps, so a lookup
  // that climbs from a derived class stops here.
  static const MessageEntry none[] = {{}};
  static const MessageMap map{nullptr, none};
  return &map;
}

CWnd::~CWnd() {
  if (!native_) return;
  NativeWindow* native = native_;
  // The window has an object of its own and this one was only attached over it: the window
  // outlives this object, and its own object takes over again. Otherwise the window goes down
  // together with its object.
  if (native->own && native->own.get() != this) {
    if (native->object == this) native->object = native->own.get();
    NativeWindow::Detach(this);
  } else {
    DestroyNative(native);
  }
}

namespace {

// Shows what an input method composes where the text will stand.
class PlainWidget : public QWidget {
 public:
  explicit PlainWidget(QWidget* parent) : QWidget(parent) {
    setAttribute(Qt::WA_InputMethodEnabled);
    composing_.setFrame(false);
    // The keyboard focus has to stay with the window itself; the line edit only displays the
    // composition.
    composing_.setFocusPolicy(Qt::NoFocus);
    composing_.hide();
  }
  void SetTypingPlace(const QRect& place) {
    composing_.setGeometry(place);
    // Makes the input method ask for the cursor rectangle again, so that its candidate list
    // follows the new place.
    updateMicroFocus();
  }
  QVariant inputMethodQuery(Qt::InputMethodQuery query) const override {
    return query == Qt::ImCursorRectangle ? composing_.geometry() : QWidget::inputMethodQuery(query);
  }

 protected:
  void inputMethodEvent(QInputMethodEvent* event) override {
    composing_.setText(event->preeditString());
    // An empty composition, as when it is finished or cancelled, hides the field again so that it
    // does not cover what the class paints.
    composing_.setVisible(!event->preeditString().isEmpty());
  }

 private:
  QLineEdit composing_{this};
};

// A window without a look of its own: the classes that use it paint it.
class PlainWindow : public NativeWindow {
 public:
  // Only a WS_CHILD window gets a parent widget; others become frameless top windows even when a
  // parent is given. The parent is read unchecked here because CreateEx refuses a child whose
  // parent has no window.
  explicit PlainWindow(const Making& making)
      : NativeWindow(making, new PlainWidget(making.style & WS_CHILD ? making.parent->widget : nullptr)) {
    if (IsTop()) frame->setWindowFlags(Qt::Tool | Qt::FramelessWindowHint);
    widget->setGeometry(ToQt(place));
  }
  // The class answers them.
  bool WantsKey(int key) const override { return key >= VK_PRIOR && key <= VK_DOWN; }
  bool IsTabStop() const override { return style & WS_TABSTOP; }
  // The class may hold texts of its own.
  CString Text() const override {
    CString shown = text;
    // lParam carries a pointer to a CString, not to a character buffer. A class that does not
    // answer leaves the stored text in place, since shown starts out as a copy of it.
    object->SendMessage(WM_GETTEXT, 0, reinterpret_cast<LPARAM>(&shown));
    return shown;
  }
};

}  // namespace

void SetTypingPlace(const CWnd& window, const RECT& place) {
  // The cast holds because the constructor of PlainWindow puts a PlainWidget into every such
  // window.
  if (auto* const native = NativeAs<PlainWindow>(&window))
    static_cast<PlainWidget&>(*native->widget).SetTypingPlace(ToQt(place));
}

BOOL CWnd::Create(const wchar_t* className, const wchar_t* title, DWORD style, const RECT& rect, CWnd* parent,
                  UINT id) {
  return CreateEx(0, className, title, style, rect, parent, id);
}

BOOL CWnd::CreateEx(DWORD, const wchar_t* className, const wchar_t* title, DWORD style, const RECT& rect,
                    CWnd* parent, UINT id) {
  // An object stands for one window at a time, so a second creation fails, as does a child without
  // a living parent window.
  if (native_ || ((style & WS_CHILD) && !(parent && parent->native_))) return FALSE;
  NativeWindow::Making making{
      this, parent ? parent->native_ : nullptr, style, static_cast<int>(id), CString(title), rect};
  NativeWindow* made = className ? MakeControl(ToUtf8(className), making) : nullptr;
  // A missing class name, or one that MakeControl has no control for, gives a plain window that
  // the class paints itself.
  if (!made) made = new PlainWindow(making);
  // The window may have come with another object; from here on messages have to reach this one,
  // and WM_CREATE is still to be sent.
  if (this != made->object) made->Attach(this);
  return FinishCreation(made);
}

// Tells the new window of its birth; a WM_CREATE answered with -1 undoes it.
BOOL CWnd::FinishCreation(NativeWindow* made) {
  CREATESTRUCT create{made->place.left,      made->place.top, made->place.Width(),
                      made->place.Height(),  made->style,     made->parent ? made->parent->object : nullptr,
                      made->text.GetString()};
  PreSubclassWindow();
  if (made->Send(WM_CREATE, 0, reinterpret_cast<LPARAM>(&create)) == -1) {
    DestroyNative(made);
    return FALSE;
  }
  // The WM_CREATE handler may already have destroyed the window, in which case it must not be
  // shown and native_ decides the result.
  if (!made->dead && made->visible) made->Show(true);
  return native_ != nullptr;
}

BOOL CWnd::DestroyWindow() {
  return DestroyNative(native_);
}

BOOL CWnd::SubclassWindow(HWND window) {
  // Fails when this object already has a window or the other one has none; nothing has been
  // changed by then.
  if (native_ || !window || !window->native_) return FALSE;
  NativeWindow* native = window->native_;
  native->Attach(this);
  PreSubclassWindow();
  native->StyleChanged();  // the class may have its own sizes
  native->Invalidate(true);
  return TRUE;
}
BOOL CWnd::SubclassDlgItem(UINT id, CWnd* parent) {
  return parent ? SubclassWindow(parent->GetDlgItem(static_cast<int>(id))) : FALSE;
}

CWnd* CWnd::GetDlgItem(int id) const {
  NativeWindow* child = native_ ? native_->Child(id) : nullptr;
  return child ? child->object : nullptr;
}
// The item must exist and its object must be a CComboBox: neither is checked. For an id that may
// be absent use GetDlgItem, which returns null.
CComboBox& CWnd::Combo(int id) const {
  return static_cast<CComboBox&>(*GetDlgItem(id));
}
CButton& CWnd::Button(int id) const {
  return static_cast<CButton&>(*GetDlgItem(id));
}
void CWnd::EnableItems(std::initializer_list<int> ids, bool on) const {
  // Ids without a control are skipped, so one list can serve dialogs that lack some of the items.
  for (const int id : ids)
    if (CWnd* const control = GetDlgItem(id)) control->EnableWindow(on);
}
void CWnd::ShowItems(std::initializer_list<int> ids, bool on) const {
  for (const int id : ids)
    if (CWnd* const control = GetDlgItem(id)) control->ShowWindow(on ? SW_SHOW : SW_HIDE);
}
CWnd* CWnd::GetParent() const {
  return native_ && native_->parent ? native_->parent->object : nullptr;
}
CWnd* CWnd::GetParentOwner() const {
  return native_ ? native_->Top()->object : nullptr;
}
CWnd* CWnd::GetWindow(UINT relation) const {
  if (!native_) return nullptr;
  // For a top window the stored parent is its owner, so GetParent answers this; a child has no
  // owner.
  if (relation == GW_OWNER) return native_->IsTop() ? GetParent() : nullptr;
  const NativeWindow* holder = relation == GW_CHILD ? native_ : native_->parent;
  std::vector<CWnd*> all;
  // Top windows are left out because they stand among the children of their owner without being
  // siblings inside it.
  if (holder)
    for (auto* child : holder->children)
      if (!child->IsTop()) all.push_back(child->object);
  if (relation == GW_CHILD) return all.empty() ? nullptr : all.front();
  // The position is moved by one and checked against both ends. With three siblings, next of the
  // last gives 3 and previous of the first gives -1, and both return null. A relation other than
  // GW_HWNDNEXT steps back.
  const auto at =
      std::find(all.begin(), all.end(), native_->object) - all.begin() + (relation == GW_HWNDNEXT ? 1 : -1);
  return at >= 0 && at < static_cast<std::ptrdiff_t>(all.size()) ? all[static_cast<size_t>(at)] : nullptr;
}
int CWnd::GetDlgCtrlID() const {
  return native_ ? native_->id : 0;
}
BOOL CWnd::IsChild(const CWnd* window) const {
  // A window is not its own child, hence the comparison before IsInside.
  return native_ && window && window->native_ && window->native_ != native_ &&
         window->native_->IsInside(native_);
}

CString CWnd::GetWindowTextW() const {
  return native_ ? native_->Text() : CString();
}
void CWnd::GetWindowText(CString& text) const {
  text = GetWindowTextW();
}
int CWnd::GetWindowTextLength() const {
  // Fetches the whole text to measure it, which for a plain window also sends WM_GETTEXT.
  return GetWindowTextW().GetLength();
}
void CWnd::SetWindowText(const wchar_t* text) {
  if (native_) native_->SetText(CString(text));
}
void CWnd::SetDlgItemText(int id, const wchar_t* text) {
  if (CWnd* control = GetDlgItem(id)) control->SetWindowText(text);
}
int CWnd::GetDlgItemText(int id, CString& text) const {
  CWnd* control = GetDlgItem(id);
  // A missing control empties the caller's text, so no old value survives and the length is 0.
  text = control ? control->GetWindowTextW() : CString();
  return text.GetLength();
}

BOOL CWnd::EnableWindow(BOOL enable) {
  if (!native_) return FALSE;
  // The result tells whether the window was disabled before the call, not whether the call
  // succeeded. Disabling an enabled window compares 0 with 1, acts, and returns 0; doing it again
  // compares 1 with 1, sends no WM_ENABLE and returns 1.
  const BOOL disabled = !native_->enabled;
  if (disabled != !enable) {
    native_->Enable(enable);
    native_->Send(WM_ENABLE, enable);
  }
  return disabled;
}
BOOL CWnd::IsWindowEnabled() const {
  return native_ && native_->enabled;
}

BOOL CWnd::ShowWindow(int command) {
  if (!native_) return FALSE;
  // Every command except SW_HIDE counts as showing, and the result is the visibility before the
  // call.
  const BOOL visible = native_->visible, show = command != SW_HIDE;
  if (visible == show) return visible;
  native_->Send(WM_SHOWWINDOW, show);
  // The WM_SHOWWINDOW handler may have destroyed the window.
  if (!native_) return visible;
  native_->Show(show);
  // Showing a top window also activates it, except with SW_SHOWNA; children never take the
  // activation this way.
  if (show && native_->IsTop() && command != SW_SHOWNA) ActivateTop(native_, WA_ACTIVE);
  return visible;
}
BOOL CWnd::IsWindowVisible() const {
  return native_ && native_->IsShown();
}

void CWnd::MoveWindow(const RECT& rect, BOOL) {
  if (native_) native_->Move(rect);
}
void CWnd::MoveWindow(int x, int y, int width, int height, BOOL repaint) {
  MoveWindow(CRect({x, y}, {width, height}), repaint);
}
BOOL CWnd::SetWindowPos(const CWnd*, int x, int y, int width, int height, UINT flags) {
  if (!native_) return FALSE;
  // Starting from the present place keeps whatever the flags exclude. The move comes first because
  // the right and bottom edges are counted from the new corner: a window at 10, 20 sized to 200 by
  // 80 with SWP_NOMOVE ends at 210, 100.
  CRect to = native_->place;
  if (!(flags & SWP_NOMOVE)) to.MoveToXY(x, y);
  if (!(flags & SWP_NOSIZE)) to.right = to.left + width, to.bottom = to.top + height;
  // An unchanged place causes no move. The window to be placed after is ignored, so the stacking
  // order is not touched here.
  if (!(to == native_->place)) native_->Move(to);
  if (flags & SWP_SHOWWINDOW) ShowWindow(flags & SWP_NOACTIVATE ? SW_SHOWNA : SW_SHOW);
  if (flags & SWP_HIDEWINDOW) ShowWindow(SW_HIDE);
  return TRUE;
}
void CWnd::GetWindowRect(RECT* rect) const {
  *rect = native_ ? native_->ScreenRect() : CRect();
}
void CWnd::GetClientRect(RECT* rect) const {
  *rect = native_ ? CRect({0, 0}, native_->ClientSize()) : CRect();
}
void CWnd::ScreenToClient(POINT* point) const {
  // The origin is the client area's corner on the screen: with 100, 50 the screen point 130, 70
  // becomes 30, 20.
  if (native_) *point = CPoint(*point) - native_->ClientOrigin();
}
void CWnd::ScreenToClient(RECT* rect) const {
  if (!native_) return;
  const CPoint origin = native_->ClientOrigin();
  CRect moved(*rect);
  moved.OffsetRect(-origin.x, -origin.y);
  *rect = moved;
}
void CWnd::ClientToScreen(POINT* point) const {
  if (native_) *point = CPoint(*point) + native_->ClientOrigin();
}
void CWnd::ClientToScreen(RECT* rect) const {
  if (!native_) return;
  CRect moved(*rect);
  moved.OffsetRect(native_->ClientOrigin());
  *rect = moved;
}
void CWnd::CenterWindow(CWnd* over) {
  if (!native_) return;
  if (!over) over = GetParent();
  // A hidden parent gives no useful centre, so the main frame stands in for it.
  if (!over || !over->IsWindowVisible()) over = MainFrame();
  CRect around, own = native_->place;
  over->GetWindowRect(around);
  // The corner is kept from going negative: a window 500 wide over a centre at 200 would start at
  // -50 and is put at 0.
  own.MoveToXY(std::max(0, around.CenterPoint().x - own.Width() / 2),
               std::max(0, around.CenterPoint().y - own.Height() / 2));
  native_->Move(own);
}

DWORD CWnd::GetStyle() const {
  return native_ ? native_->style : 0;
}
BOOL CWnd::ModifyStyle(DWORD remove, DWORD add, UINT flags) {
  if (!native_) return FALSE;
  const DWORD old = native_->style;
  // Bits are removed before others are added, so a bit named in both ends up set.
  native_->style = (old & ~remove) | add;
  if (native_->style != old) {
    native_->StyleChanged();
    native_->Invalidate(true);
  }
  // The zeros are never used as a place or size, because both are excluded by the added flags;
  // only the caller's other flags take effect.
  if (flags) SetWindowPos(nullptr, 0, 0, 0, 0, flags | SWP_NOMOVE | SWP_NOSIZE);
  return native_->style != old;
}

void CWnd::Invalidate(BOOL erase) {
  if (native_) native_->Invalidate(erase);
}
// The rectangle is ignored and the whole window is repainted, so painting code cannot count on a
// small area.
void CWnd::InvalidateRect(const RECT*, BOOL erase) {
  Invalidate(erase);
}
void CWnd::UpdateWindow() {
  if (native_ && native_->IsShown()) native_->PaintNow();
}
// Null unless the widget is a scroll area, which makes position and limit 0 for other windows. Any
// value but SB_VERT means the horizontal bar.
static QScrollBar* Bar(const NativeWindow* native, int bar) {
  auto* area = native ? qobject_cast<QAbstractScrollArea*>(native->widget) : nullptr;
  return !area ? nullptr : bar == SB_VERT ? area->verticalScrollBar() : area->horizontalScrollBar();
}
int CWnd::GetScrollPos(int bar) const {
  return Bar(native_, bar) ? Bar(native_, bar)->value() : 0;
}
int CWnd::GetScrollLimit(int bar) const {
  return Bar(native_, bar) ? Bar(native_, bar)->maximum() : 0;
}
// The caller owns the new context and has to give it back through ReleaseDC, which deletes it.
CDC* CWnd::GetDC() {
  return native_ ? new CClientDC(this) : nullptr;
}
int CWnd::ReleaseDC(CDC* dc) {
  delete dc;
  return dc != nullptr;
}

CFont* CWnd::GetFont() const {
  static CFont usual;
  // Made at the first call and then shared by all windows without a font of their own, so callers
  // must not change or delete it. The size is in tenths of a point: 90 is 9 points.
  if (!usual.Data()) usual.CreatePointFont(90, L"宋体");
  return !native_ ? nullptr : native_->font ? native_->font : &usual;
}
void CWnd::SetFont(CFont* font, BOOL) {
  // Sent as a message so that a class handling WM_SETFONT sees the change; the redraw argument is
  // ignored and TRUE is always passed.
  SendMessage(WM_SETFONT, reinterpret_cast<WPARAM>(font), TRUE);
}

CWnd* CWnd::SetFocus() {
  // Has to be read before the focus moves, or the new window would be returned as the old one.
  CWnd* old = GetFocus();
  if (native_ && native_->IsUsable()) GiveFocus(native_);  // not to what a modal dialog has disabled
  return old;
}
CWnd* CWnd::GetFocus() {
  return Layer().focus ? Layer().focus->object : nullptr;
}
CWnd* CWnd::GetActiveWindow() {
  return Layer().active ? Layer().active->object : nullptr;
}
CWnd* CWnd::SetCapture() {
  CWnd* old = GetCapture();
  Layer().capture = native_;
  return old;
}
CWnd* CWnd::GetCapture() {
  return Layer().capture ? Layer().capture->object : nullptr;
}
BOOL ReleaseCapture() {
  Layer().capture = nullptr;
  return TRUE;
}
CWnd* CWnd::WindowFromPoint(POINT screen) {
  const auto& tops = Layer().tops;
  NativeWindow* frame = MainFrame()->Native();
  // Searched from the end of the list, so the window added last wins where several overlap. The
  // main frame is passed over and asked after the loop, so that it never hides a window lying
  // above it.
  for (auto top = tops.rbegin(); top != tops.rend(); ++top)
    if (*top != frame && (*top)->visible && (*top)->ScreenRect().PtInRect(screen))
      return WindowAt(*top, screen)->object;
  return frame->ScreenRect().PtInRect(screen) ? WindowAt(frame, screen)->object : nullptr;
}

LRESULT CWnd::SendMessage(UINT message, WPARAM wParam, LPARAM lParam) {
  return native_ ? native_->Send(message, wParam, lParam) : 0;
}
BOOL CWnd::PostMessage(UINT message, WPARAM wParam, LPARAM lParam) {
  if (!native_) return FALSE;
  // The entry names the object, not its native window, and the handler's result is not available
  // to the caller.
  PostToWindow({this, message, wParam, lParam, 0, {}});
  return TRUE;
}

// Keyed by object and id, so two windows can use the same id without disturbing each other.
static std::map<std::pair<CWnd*, uintptr_t>, QTimer*>& Timers() {
  static std::map<std::pair<CWnd*, uintptr_t>, QTimer*> timers;
  return timers;
}
uintptr_t CWnd::SetTimer(uintptr_t id, UINT milliseconds, void*) {
  if (!native_) return 0;
  // Setting an id again replaces its timer; otherwise the old one would go on ticking with no
  // entry left to stop it.
  KillTimer(id);
  QTimer* timer = new QTimer(native_->widget);  // ends with the window
  CWnd* object = this;
  QObject::connect(timer, &QTimer::timeout, [object, id] {
    Guarded([&] {
      // The tick holds a bare pointer to the object, so it is checked for being alive before it is
      // used.
      if (IsAlive(object)) object->SendMessage(WM_TIMER, id);
    });
  });
  QObject::connect(timer, &QObject::destroyed, [object, id, timer] {
    const auto found = Timers().find({object, id});
    // KillTimer deletes late, so a replaced timer can vanish after its successor is registered.
    // Set id 1 twice: when the first timer is destroyed, the entry already holds the second, the
    // comparison fails and the entry stays.
    if (found != Timers().end() && found->second == timer) Timers().erase(found);
  });
  Timers()[{object, id}] = timer;
  timer->start(static_cast<int>(milliseconds));
  return id;
}
BOOL CWnd::KillTimer(uintptr_t id) {
  const auto found = Timers().find({this, id});
  if (found == Timers().end()) return FALSE;
  QTimer* timer = found->second;
  Timers().erase(found);
  timer->stop();
  // KillTimer may be called from the WM_TIMER handler, while this timer's signal is still running,
  // so it cannot be deleted on the spot. Stopping it first prevents further ticks until then.
  timer->deleteLater();
  return TRUE;
}

int CWnd::MessageBox(const wchar_t* text, const wchar_t* caption, UINT type) {
  // The box belongs to the top window, not to the control or child that asks.
  return ::MessageBox(GetParentOwner(), text, caption, type);
}

BOOL CWnd::PreTranslateMessage(MSG*) {
  // FALSE means that the message was not used up here and takes its normal way; a class overrides
  // this to catch keys early.
  return FALSE;
}

BOOL IsWindow(HWND window) {
  return IsAlive(window);
}

// This and the handlers below ignore their parameters and call Default without arguments. An
// override that calls its base with changed values therefore does not pass those changes on.
void CWnd::OnActivate(UINT, CWnd*, BOOL) {
  Default();
}
void CWnd::OnClose() {
  Default();
}
int CWnd::OnCreate(CREATESTRUCT*) {
  // An override that returns -1 makes FinishCreation destroy the window and the creation fail.
  return static_cast<int>(Default());
}
void CWnd::OnDestroy() {
  Default();
}
void CWnd::OnNcDestroy() {
  Default();
}
void CWnd::OnPaint() {
  Default();
}
void CWnd::OnSize(UINT, int, int) {
  Default();
}
void CWnd::OnSizing(UINT, RECT*) {
  Default();
}
void CWnd::OnMove(int, int) {
  Default();
}
void CWnd::OnTimer(uintptr_t) {
  Default();
}
BOOL CWnd::OnSetCursor(CWnd*, UINT, UINT) {
  return Default() != 0;
}
LRESULT CWnd::OnNcHitTest(CPoint) {
  return Default();
}
void CWnd::OnNcLButtonDown(UINT, CPoint) {
  Default();
}
void CWnd::OnGetMinMaxInfo(MINMAXINFO*) {
  Default();
}
void CWnd::OnKeyDown(UINT, UINT, UINT) {
  Default();
}
void CWnd::OnChar(UINT, UINT, UINT) {
  Default();
}
void CWnd::OnKillFocus(CWnd*) {
  Default();
}
void CWnd::OnVScroll(UINT, UINT, CWnd*) {
  Default();
}
void CWnd::OnMouseMove(UINT, CPoint) {
  Default();
}
void CWnd::OnLButtonDown(UINT, CPoint) {
  Default();
}
void CWnd::OnLButtonUp(UINT, CPoint) {
  Default();
}
void CWnd::OnLButtonDblClk(UINT, CPoint) {
  Default();
}
void CWnd::OnRButtonDown(UINT, CPoint) {
  Default();
}
BOOL CWnd::OnMouseWheel(UINT, short, CPoint) {
  // Compared with 0 instead of cast, so that any non-zero answer counts as handled.
  return Default() != 0;
}
HBRUSH CWnd::OnCtlColor(CDC*, CWnd*, UINT) {
  // The brush travels as a number in the message result, so a handler's answer has to be a brush
  // pointer or 0.
  return reinterpret_cast<HBRUSH>(Default());
}
