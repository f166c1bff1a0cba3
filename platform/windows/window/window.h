// Windows: everything on the screen that gets messages. A CWnd is the object of one window; without a window
// each of its operations is harmless (0, "", FALSE), so commands may go on talking to a dialog that is gone.
//
// The layer itself keeps which window is active and which control has the focus; the toolkit only follows. So
// dialogs behave alike in a real window and without a screen.
#pragma once

#include <initializer_list>

#include "platform/windows/base/base_object.h"
#include "platform/windows/base/text.h"
#include "platform/windows/window/message_map.h"

class CBitmap;
class CBrush;
class CButton;
class CComboBox;
class CDataExchange;
class CDC;
class CFont;
class CMenu;
class NativeWindow;
class QWidget;
using HBRUSH = const CBrush*;

struct CREATESTRUCT {
  int x = 0, y = 0, cx = 0, cy = 0;
  DWORD style = 0;
  CWnd* hwndParent = nullptr;
  const wchar_t* lpszName = nullptr;
};
struct CTLCOLORSTRUCT {
  CWnd* control = nullptr;
  UINT kind = 0;
};

// Relatives for GetWindow: children stand in template order.
inline constexpr UINT GW_HWNDNEXT = 2, GW_HWNDPREV = 3, GW_OWNER = 4, GW_CHILD = 5;

class CWnd : public CObject {
  DECLARE_DYNAMIC(CWnd)
 public:
  CWnd() = default;
  CWnd(const CWnd&) = delete;
  CWnd& operator=(const CWnd&) = delete;
  // Gives a window up that still exists: one made by this object is destroyed, a control of a template lives
  // on.
  ~CWnd() override;

  // The window.
  HWND GetSafeHwnd() const { return native_ ? const_cast<CWnd*>(this) : nullptr; }
  // A plain window; className and title may be null. A control class makes its own kind of window.
  BOOL Create(const wchar_t* className, const wchar_t* title, DWORD style, const RECT& rect, CWnd* parent,
              UINT id);
  BOOL CreateEx(DWORD exStyle, const wchar_t* className, const wchar_t* title, DWORD style, const RECT& rect,
                CWnd* parent, UINT id);
  // WM_DESTROY, then the children, then WM_NCDESTROY and PostNcDestroy. FALSE when there is no window any
  // more.
  virtual BOOL DestroyWindow();
  // Takes a window that exists over: this object gets its messages from now on.
  BOOL SubclassWindow(HWND window);
  BOOL SubclassDlgItem(UINT id, CWnd* parent);

  // Relatives.
  CWnd* GetDlgItem(int id) const;  // null when there is none; -1: the first control without an id
  // Controls that must be there, and be of that kind.
  CComboBox& Combo(int id) const;
  CButton& Button(int id) const;
  // Controls that a dialog lacks are passed over.
  void EnableItems(std::initializer_list<int> ids, bool on) const;
  void ShowItems(std::initializer_list<int> ids, bool on) const;
  CWnd* GetParent() const;               // of a top-level window: its owner
  CWnd* GetParentOwner() const;          // the nearest window that is no child
  CWnd* GetWindow(UINT relation) const;  // GW_
  int GetDlgCtrlID() const;
  BOOL IsChild(const CWnd* window) const;

  // Text, state, place. Rectangles of the window are in screen pixels, those of the client area begin at (0,
  // 0).
  void GetWindowText(CString& text) const;
  CString GetWindowTextW() const;
  int GetWindowTextLength() const;
  void SetWindowText(const wchar_t* text);
  void SetWindowTextW(const wchar_t* text) { SetWindowText(text); }
  void SetDlgItemText(int id, const wchar_t* text);
  int GetDlgItemText(int id, CString& text) const;
  BOOL EnableWindow(BOOL enable = TRUE);  // returns whether it was disabled
  BOOL IsWindowEnabled() const;
  BOOL ShowWindow(int command);  // returns whether it was visible; hiding by code deactivates nothing
  BOOL IsWindowVisible() const;  // with all its parents
  // Relative to the parent's client area, else the screen.
  void MoveWindow(const RECT& rect, BOOL repaint = TRUE);
  void MoveWindow(int x, int y, int width, int height, BOOL repaint = TRUE);
  BOOL SetWindowPos(const CWnd* after, int x, int y, int width, int height, UINT flags);
  void GetWindowRect(RECT* rect) const;
  void GetClientRect(RECT* rect) const;
  void ScreenToClient(POINT* point) const;
  void ScreenToClient(RECT* rect) const;
  void ClientToScreen(POINT* point) const;
  void ClientToScreen(RECT* rect) const;
  void CenterWindow(CWnd* over = nullptr);
  DWORD GetStyle() const;
  BOOL ModifyStyle(DWORD remove, DWORD add, UINT flags = 0);

  int GetScrollPos(int bar) const;  // SB_HORZ, SB_VERT
  int GetScrollLimit(int bar) const;

  // Painting. WM_PAINT comes after the first showing and after each Invalidate, once the present handler is
  // done.
  void Invalidate(BOOL erase = TRUE);
  void InvalidateRect(const RECT* rect, BOOL erase = TRUE);
  void UpdateWindow();  // paints now what is invalid
  CDC* GetDC();
  int ReleaseDC(CDC* dc);
  CFont* GetFont() const;  // the one set by SetFont, else one like the template's
  void SetFont(CFont* font, BOOL redraw = TRUE);

  // Focus and activation.
  CWnd* SetFocus();         // activates the window's top level first; returns who had the focus
  static CWnd* GetFocus();  // of an editable combo: its inner edit
  static CWnd* GetActiveWindow();
  static CPoint GetCaretPos();  // in the edit that has the focus
  CWnd* SetCapture();
  static CWnd* GetCapture();
  static CWnd* WindowFromPoint(POINT screen);

  // Messages. SendMessage runs at once and may carry pointers; PostMessage runs after the present handler.
  LRESULT SendMessage(UINT message, WPARAM wParam = 0, LPARAM lParam = 0);
  BOOL PostMessage(UINT message, WPARAM wParam = 0, LPARAM lParam = 0);
  uintptr_t SetTimer(uintptr_t id, UINT milliseconds, void* callback = nullptr);
  BOOL KillTimer(uintptr_t id);
  BOOL UpdateData(BOOL save = TRUE);  // runs DoDataExchange; FALSE when it failed
  int MessageBox(const wchar_t* text, const wchar_t* caption = nullptr, UINT type = 0);
  int MessageBoxW(const wchar_t* text, const wchar_t* caption = nullptr, UINT type = 0) {
    return MessageBox(text, caption, type);
  }

  // What classes override.
  // Typed, mouse and posted messages, before their window; TRUE: done.
  virtual BOOL PreTranslateMessage(MSG* message);
  virtual void PreSubclassWindow() {}
  virtual LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam);
  virtual LRESULT DefWindowProc(UINT message, WPARAM wParam, LPARAM lParam);

  NativeWindow* Native() const { return native_; }  // for the layer itself (native_window.h)

 protected:
  virtual void DoDataExchange(CDataExchange*) {}
  virtual void PostNcDestroy() {}
  virtual BOOL OnCommand(WPARAM wParam, LPARAM lParam);
  virtual BOOL OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* result);
  // The control's own turn at a message that goes to its parent; TRUE keeps it from the parent.
  virtual BOOL OnChildNotify(UINT message, WPARAM wParam, LPARAM lParam, LRESULT* result);
  LRESULT Default();  // the rest of the message being handled

  // Handlers of the ON_WM_... entries; here each does what the window does by itself.
  void OnActivate(UINT state, CWnd* other, BOOL minimised);
  void OnClose();
  int OnCreate(CREATESTRUCT* create);
  void OnDestroy();
  void OnNcDestroy();
  void OnPaint();
  void OnSize(UINT type, int width, int height);
  void OnSizing(UINT edge, RECT* rect);
  void OnMove(int x, int y);
  void OnTimer(uintptr_t id);
  BOOL OnSetCursor(CWnd* window, UINT hit, UINT message);
  LRESULT OnNcHitTest(CPoint screen);
  void OnNcLButtonDown(UINT hit, CPoint screen);
  void OnGetMinMaxInfo(MINMAXINFO* info);
  void OnKeyDown(UINT key, UINT repeat, UINT flags);
  void OnChar(UINT character, UINT repeat, UINT flags);
  void OnKillFocus(CWnd* to);
  void OnVScroll(UINT code, UINT position, CWnd* bar);
  void OnMouseMove(UINT flags, CPoint point);
  void OnLButtonDown(UINT flags, CPoint point);
  void OnLButtonUp(UINT flags, CPoint point);
  void OnLButtonDblClk(UINT flags, CPoint point);
  void OnRButtonDown(UINT flags, CPoint point);
  BOOL OnMouseWheel(UINT flags, short delta, CPoint screen);
  HBRUSH OnCtlColor(CDC* dc, CWnd* control, UINT kind);

  static const MessageMap* GetThisMessageMap();
  virtual const MessageMap* GetMessageMap() const { return GetThisMessageMap(); }

  BOOL FinishCreation(NativeWindow* made);

  friend class NativeWindow;  // of the layer itself
  NativeWindow* native_ = nullptr;
};

BOOL IsWindow(HWND window);  // also for an object that is gone
BOOL ReleaseCapture();
BOOL GetCursorPos(POINT* screen);  // where the input being delivered was made
DWORD GetMessagePos();
short GetKeyState(int key);  // negative: down
BOOL ClipCursor(const RECT* screen);
struct TRACKMOUSEEVENT {
  DWORD cbSize = 0, dwFlags = 0;
  HWND hwndTrack = nullptr;
  DWORD dwHoverTime = 0;
};
inline constexpr DWORD TME_HOVER = 1, TME_LEAVE = 2, HOVER_DEFAULT = 0xFFFFFFFF;
BOOL TrackMouseEvent(TRACKMOUSEEVENT* request);  // one WM_MOUSEHOVER or WM_MOUSELEAVE for each request

// Loops inside a handler: the next input or posted message, waiting for it; FALSE when there will be none any
// more.
BOOL GetMessage(MSG* message, HWND window = nullptr, UINT first = 0, UINT last = 0);
BOOL PeekMessage(MSG* message, HWND window, UINT first, UINT last, UINT remove);
BOOL TranslateMessage(const MSG* message);
LRESULT DispatchMessage(const MSG* message);

// The program's main window and its drawing view, as windows of this layer. Without a screen both exist at a
// fixed size. The widgets stay the caller's; a call with null widgets forgets them.
void SetMainWindows(QWidget* frame, QWidget* drawingView);
CWnd* MainFrame();
CWnd* DrawingView();
inline CWnd* AfxGetMainWnd() {
  return MainFrame();
}

// Message boxes: MB_ types, answers IDOK ... IDNO. Texts are shown as they stand.
inline constexpr UINT MB_OK = 0, MB_OKCANCEL = 1, MB_YESNOCANCEL = 3, MB_YESNO = 4, MB_ICONHAND = 0x10,
                      MB_ICONSTOP = 0x10, MB_ICONERROR = 0x10, MB_ICONQUESTION = 0x20,
                      MB_ICONEXCLAMATION = 0x30, MB_ICONWARNING = 0x30, MB_ICONINFORMATION = 0x40,
                      MB_DEFBUTTON2 = 0x100;
int MessageBox(HWND owner, const wchar_t* text, const wchar_t* caption, UINT type);
inline int MessageBoxW(HWND owner, const wchar_t* text, const wchar_t* caption, UINT type) {
  return MessageBox(owner, text, caption, type);
}
int AfxMessageBox(const wchar_t* text, UINT type = MB_OK, UINT helpId = 0);
