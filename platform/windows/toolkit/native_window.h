// What stands behind a CWnd that has a window: its record in the layer and its widget. Every control kind
// derives from it and answers the messages that nobody handles (Default). Only for sources of this folder.
#pragma once

#include <QPointer>
#include <QWidget>
#include <functional>
#include <memory>
#include <vector>

#include "platform/windows/painting/conversions.h"
#include "platform/windows/painting/surface.h"
#include "platform/windows/window/window.h"

inline constexpr QColor kFace(240, 240, 240);      // the ground of dialogs and buttons
inline constexpr QColor kGreyText(109, 109, 109);  // of what is disabled

class NativeWindow {
 public:
  // What a window is made from; place is relative to the parent's client area, or on the screen.
  struct Making {
    CWnd* object = nullptr;  // null: the layer makes one of the control's class
    NativeWindow* parent = nullptr;
    DWORD style = 0;
    int id = -1;
    CString text;
    CRect place;
    int imageId = 0;  // of a picture in the resources
    bool modal = false;
  };
  NativeWindow(const Making& making, QWidget* widget);
  virtual ~NativeWindow();
  NativeWindow(const NativeWindow&) = delete;

  // Messages. Both are safe against handlers that destroy the window.
  LRESULT Send(UINT message, WPARAM wParam = 0, LPARAM lParam = 0);
  virtual LRESULT Default(UINT message, WPARAM wParam, LPARAM lParam);
  // To the parent, the control's own map first; dropped while the parent exchanges data.
  void Notify(WORD code);
  LRESULT Notify(UINT code, NMHDR& header);
  bool ChildNotify(UINT message, WPARAM wParam, LPARAM lParam, LRESULT* result) {  // the control itself only
    return object->OnChildNotify(message, wParam, lParam, result);
  }

  // Relatives.
  NativeWindow* Top();  // the window that is active when this one has the focus
  NativeWindow* Child(int id) const;
  bool IsInside(const NativeWindow* ancestor) const;
  bool IsTop() const { return !(style & WS_CHILD); }

  // Place.
  CRect ScreenRect() const;
  CPoint ClientOrigin() const;  // on the screen
  CSize ClientSize() const {
    return {place.Width() - margin.left - margin.right, place.Height() - margin.top - margin.bottom};
  }
  void Move(CRect to);                                           // WM_MOVE and WM_SIZE when something changed
  virtual CRect Adjusted(CRect wanted) const { return wanted; }  // a closed combo keeps its height

  // State.
  virtual CString Text() const { return text; }
  virtual void SetText(const CString& to);
  virtual void Show(bool on);
  virtual void Enable(bool on);
  bool IsShown() const;   // with all parents
  bool IsUsable() const;  // enabled with all parents
  virtual bool TakesFocus() const { return false; }
  virtual bool IsTabStop() const { return (style & WS_TABSTOP) && TakesFocus(); }
  virtual bool TakesEnter() const { return false; }     // with the focus, as push buttons do
  virtual NativeWindow* FocusTarget() { return this; }  // an editable combo hands the focus to its edit
  // Keys that the dialog must not take: Enter, Esc, arrows, Tab.
  virtual bool WantsKey(int) const { return false; }
  virtual bool WantsWheel() const { return false; }     // under the pointer, without the focus
  virtual bool IsTransparent() const { return false; }  // the mouse meets what lies behind
  virtual bool LiesBehind() const { return false; }     // a frame around others: they meet the mouse first
  virtual void WidgetMoved() {}  // the toolkit placed the widget: parts of a control follow
  virtual void StyleChanged() {}
  virtual void FontChanged() {}

  // Painting.
  void Invalidate(bool eraseToo);
  void EraseNow();             // what was drawn by hand, when that was asked for
  void PaintNow();             // WM_PAINT when something is invalid
  virtual void PaintLook() {}  // WM_PAINT that nobody handled: asks for colours, has owner-drawn looks drawn
  // The one whose look a hand-painted picture replaces.
  virtual QWidget* PaintedWidget() const { return widget; }
  // OnCtlColor of the parent: usually black on what lies behind.
  ContextColours AskColours(UINT kind, QBrush& brush);
  void DrawByOwner(DRAWITEMSTRUCT& item);  // the whole control, through the parent's WM_DRAWITEM
  void DrawItemByOwner(DRAWITEMSTRUCT& item, QPainter& painter, QRect place, QColor back);  // a row of a list

  void Replace(QWidget* by);  // the widget is another from now on
  void Own(QWidget* other);   // a further widget whose events are this window's
  // Lets an object speak for this window. One that spoke before keeps answering, but gets no messages any
  // more.
  void Attach(CWnd* to);
  static void Detach(CWnd* from);
  static void Finish(CWnd* object);

  CWnd* object;                         // gets the messages
  std::unique_ptr<CWnd> own;            // the layer's object, for controls that no other has taken
  NativeWindow* parent;                 // of a top-level window: its owner
  std::vector<NativeWindow*> children;  // in template order: tab order; owned top-level windows too
  DWORD style;
  int id;
  CString text;
  CRect place;               // the whole window
  CRect margin;              // what the frame takes at each side
  QPointer<QWidget> widget;  // the client area
  QPointer<QWidget> frame;   // the top-level widget around it; the same without a caption
  bool visible = false, enabled = true, dead = false;
  int exchanging = 0;                 // runs of UpdateData
  NativeWindow* lastFocus = nullptr;  // of a top-level window: who gets the focus back
  CFont* font = nullptr;
  QFont shownFont;
  Surface paint, over;  // drawn by hand
  bool invalid = false, erase = false, ownLook = true;
  int templateId = 0;  // of dialogs
  int defaultButton = IDOK;
  bool modal = false, box = false;

  // What text and ground of a cell, or of the control itself, are painted with.
  virtual std::pair<QColor, QColor> ColoursAt(int, int) { return {Qt::black, Qt::white}; }
  virtual CString TipText(CPoint) { return {}; }  // of a part of the window, as a tool bar's button

 protected:
  // To the widget, as if it came from the toolkit.
  void ForwardMouse(UINT message, WPARAM wParam, LPARAM lParam);
  void ForwardKey(UINT message, WPARAM wParam);
  QPointer<QWidget> pressed_;  // the inner widget that was pressed and gets all until the release
};

// All windows of the process.
class WindowLayer {
 public:
  std::vector<NativeWindow*> tops;  // dialogs, boxes and the main frame, in the order of making
  NativeWindow* active = nullptr;
  NativeWindow* focus = nullptr;
  NativeWindow* capture = nullptr;
  NativeWindow* leaving = nullptr;      // being deactivated
  int modalRuns = 0;                    // counts modal loops begun, to notice that a handler opened one
  std::vector<NativeWindow*> handling;  // whose handlers run now, innermost last

  int keepers = 0;

  void Bury(NativeWindow* window);  // deletes it when no handler can be using it any more
  void Clean();

 private:
  std::vector<NativeWindow*> dead_;
};
WindowLayer& Layer();

// While one lives, destroyed windows stay in memory, marked as dead: for code that tells a window something
// and goes on with it.
class KeepWindows {
 public:
  KeepWindows() { Layer().keepers++; }
  ~KeepWindows() {
    Layer().keepers--;
    Layer().Clean();
  }
  KeepWindows(const KeepWindows&) = delete;
};

// Makes the window of a control kind (resource script names: Button, Edit, ComboBox ...); null for an unknown
// one.
NativeWindow* MakeControl(const std::string& kind, const NativeWindow::Making& making);
// Destroys with WM_DESTROY, children, WM_NCDESTROY. False when it is gone already.
bool DestroyNative(NativeWindow* window);
bool IsAlive(const CWnd* object);
NativeWindow* WindowOf(QWidget* widget);  // the window that a widget belongs to; null for foreign ones
template <class Kind>
Kind* NativeAs(const CWnd* window) {
  return window ? dynamic_cast<Kind*>(window->Native()) : nullptr;
}

// Focus and activation (focus.cpp).
void GiveFocus(NativeWindow* to);
void ActivateTop(NativeWindow* top, UINT how);
void LeaveActive(NativeWindow* next);    // focus-lost codes, then WM_ACTIVATE 0
void RestoreFocus(NativeWindow* top);    // to the control that had it last
void DropActive(NativeWindow* window);   // it hides for good: the main frame is active, nobody is told
void ForgetFocus(NativeWindow* window);  // likewise for a window that dies
void FollowFocus();                      // lets the toolkit's focus follow
// What Enter presses in a dialog: the push button that has the focus, else the default one, seen or not; null
// where there is none.
NativeWindow* ButtonOfEnter(const NativeWindow* dialog);

// Messages (messages.cpp).
void PostToWindow(const MSG& message);
void DispatchInput(MSG message);  // activation, PreTranslateMessage, then the window
bool RunPosted();                 // true: there was something
// Runs a handler called by the toolkit: what it throws waits until the toolkit's frames are left.
template <class Act>
void Guarded(const Act& act) {
  try {
    act();
  } catch (...) {
    void KeepException();
    KeepException();
  }
}
void ThrowKept();
bool HasKept();
// Runs until `ended`: by script steps, or by what the toolkit has. Calls `cancel` when nobody will ever give
// input.
void RunModal(const std::function<bool()>& ended, const std::function<void()>& cancel);

void PaintInvalid();  // WM_PAINT to all windows that wait for it

// Input (input.cpp).
void StartInput();
QFont DefaultFont();
