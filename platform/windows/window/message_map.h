// Message maps: a class's table from messages to its member functions.
//
//   BEGIN_MESSAGE_MAP(CMyDialog, CModelessDialog)
//     ON_BN_CLICKED(1027, &CMyDialog::OnHeight)
//     ON_WM_ACTIVATE()
//   END_MESSAGE_MAP()
//
// and DECLARE_MESSAGE_MAP() in the class. Entries of the derived class come first.
#pragma once

#include "platform/windows/window/messages.h"

// Builds each class's message table out of macros and turns raw message parameters into typed
// calls of member functions. A message travels as one MessageCall: the entry's function casts the
// window to the class of the map, unpacks wParam and lParam, runs the handler and leaves the
// answer in result. BEGIN_MESSAGE_MAP opens a function and an array, the ON_ lines fill that
// array, and END_MESSAGE_MAP closes both, so the three must stand in this order. Each map also
// leads to the map of its base class, where a search goes on when an entry answers false.
struct MessageCall {
  UINT message = 0;
  WPARAM wParam = 0;
  LPARAM lParam = 0;
  LRESULT result = 0;
};

// One row of a table. It holds plain numbers and a function without state, so nothing in it tells
// which kind of control an id belongs to.
struct MessageEntry {
  UINT message = 0;
  UINT code = 0;  // of WM_COMMAND and WM_NOTIFY
  // Lowest and highest control id, both included. A single id stands in both, reflected entries
  // take 0 to 0xFFFF, and messages without an id leave both at 0.
  UINT first = 0, last = 0;
  // A lambda that captures nothing converts to this pointer. Null marks the end of the table.
  bool (*call)(CWnd*, MessageCall&) = nullptr;  // false: not handled, look further
};

struct MessageMap {
  // A function instead of a pointer: the base's map is a static local, built when first asked for,
  // so the order in which source files are initialized does not matter.
  const MessageMap* (*base)();
  const MessageEntry* entries;  // closed by one without a call
};

// A control's notifications pass through its own map first, under these numbers.
inline constexpr UINT WM_REFLECT = 0x10000;

// GetMessageMap is virtual and finds the map of the object's real class; GetThisMessageMap is
// static and names one class's own map, which a derived map needs to reach its base. The macro
// leaves the access at protected, so members declared after it need their own access label.
#define DECLARE_MESSAGE_MAP()                   \
 protected:                                     \
  static const MessageMap* GetThisMessageMap(); \
  const MessageMap* GetMessageMap() const override;

// Leaves the function and the array open for the entries. ThisClass and MapBase are local names
// that MAP_ENTRY and END_MESSAGE_MAP rely on, so an entry macro does not compile outside a map.
#define BEGIN_MESSAGE_MAP(Class, BaseClass)        \
  const MessageMap* Class::GetMessageMap() const { \
    return GetThisMessageMap();                    \
  }                                                \
  const MessageMap* Class::GetThisMessageMap() {   \
    using ThisClass [[maybe_unused]] = Class;      \
    using MapBase = BaseClass;                     \
    static const MessageEntry entries[] = {
// For a class template with one parameter.
#define BEGIN_TEMPLATE_MESSAGE_MAP(Class, Parameter, BaseClass) \
  template <class Parameter>                                    \
  const MessageMap* Class<Parameter>::GetMessageMap() const {   \
    return GetThisMessageMap();                                 \
  }                                                             \
  template <class Parameter>                                    \
  const MessageMap* Class<Parameter>::GetThisMessageMap() {     \
    using ThisClass [[maybe_unused]] = Class<Parameter>;        \
    using MapBase = BaseClass;                                  \
    static const MessageEntry entries[] = {
// The empty entry has a null call and so ends the list; it also keeps the array valid when a map
// has no entries. The map is static because callers keep the returned address after the function
// ends.
#define END_MESSAGE_MAP()                                                            \
  {}                                                                                 \
  }                                                                                  \
  ;                                                                                  \
  static const MessageMap map{[] { return MapBase::GetThisMessageMap(); }, entries}; \
  return &map;                                                                       \
  }

// One entry; `act` sees the window as `self` and the message as `call`.
#define MAP_ENTRY(message, code, first, last, act)                                      \
  {message, static_cast<UINT>(code), static_cast<UINT>(first), static_cast<UINT>(last), \
   [](CWnd* window, [[maybe_unused]] MessageCall& call) -> bool {                       \
     auto* self = static_cast<ThisClass*>(window);                                      \
     act;                                                                               \
   }},
// The comma drops what the handler returns, even void, and yields true: the message counts as
// handled.
#define MAP_DO(act) (act, true)

// Controls: void(), BOOL() for the _EX kinds, void(UINT id) for ranges.
#define ON_CONTROL(code, id, handler) MAP_ENTRY(WM_COMMAND, code, id, id, return MAP_DO((self->*handler)()))
// The handler learns which control it was from the low word of wParam: with a range of 10 to 12
// and a click on 11 it receives 11.
#define ON_CONTROL_RANGE(code, first, last, handler) \
  MAP_ENTRY(WM_COMMAND, code, first, last, return MAP_DO((self->*handler)(LOWORD(call.wParam))))
// Stands in the map of the control's own class. The sum 0x10000 + 0x111 = 0x10111 keeps it apart
// from the WM_COMMAND entries for the control's children, and the id range is open since a control
// does not know its id here.
#define ON_CONTROL_REFLECT(code, handler) \
  MAP_ENTRY(WM_REFLECT + WM_COMMAND, code, 0, 0xFFFF, return MAP_DO((self->*handler)()))
// The handler decides: FALSE lets the search go on, other values end it.
#define ON_CONTROL_REFLECT_EX(code, handler) \
  MAP_ENTRY(WM_REFLECT + WM_COMMAND, code, 0, 0xFFFF, return (self->*handler)() != 0)
// Code 0 is also BN_CLICKED and STN_CLICKED, so this entry answers a button or a static with the
// same id as well as a menu item.
#define ON_COMMAND(id, handler) ON_CONTROL(0, id, handler)
#define ON_COMMAND_RANGE(first, last, handler) ON_CONTROL_RANGE(0, first, last, handler)
#define ON_BN_CLICKED(id, handler) ON_CONTROL(BN_CLICKED, id, handler)
#define ON_BN_DOUBLECLICKED(id, handler) ON_CONTROL(BN_DOUBLECLICKED, id, handler)
#define ON_STN_CLICKED(id, handler) ON_CONTROL(STN_CLICKED, id, handler)
#define ON_STN_DBLCLK(id, handler) ON_CONTROL(STN_DBLCLK, id, handler)
#define ON_EN_CHANGE(id, handler) ON_CONTROL(EN_CHANGE, id, handler)
#define ON_EN_SETFOCUS(id, handler) ON_CONTROL(EN_SETFOCUS, id, handler)
#define ON_EN_KILLFOCUS(id, handler) ON_CONTROL(EN_KILLFOCUS, id, handler)
// Codes of combos and lists overlap: CBN_SELCHANGE and LBN_SELCHANGE are both 1. An entry of the
// wrong kind therefore compiles and may still match.
#define ON_CBN_SELCHANGE(id, handler) ON_CONTROL(CBN_SELCHANGE, id, handler)
#define ON_CBN_EDITCHANGE(id, handler) ON_CONTROL(CBN_EDITCHANGE, id, handler)
#define ON_CBN_DROPDOWN(id, handler) ON_CONTROL(CBN_DROPDOWN, id, handler)
#define ON_CBN_CLOSEUP(id, handler) ON_CONTROL(CBN_CLOSEUP, id, handler)
#define ON_CBN_SELENDOK(id, handler) ON_CONTROL(CBN_SELENDOK, id, handler)
#define ON_CBN_SELENDCANCEL(id, handler) ON_CONTROL(CBN_SELENDCANCEL, id, handler)
#define ON_CBN_SETFOCUS(id, handler) ON_CONTROL(CBN_SETFOCUS, id, handler)
#define ON_CBN_KILLFOCUS(id, handler) ON_CONTROL(CBN_KILLFOCUS, id, handler)
#define ON_LBN_SELCHANGE(id, handler) ON_CONTROL(LBN_SELCHANGE, id, handler)
#define ON_LBN_DBLCLK(id, handler) ON_CONTROL(LBN_DBLCLK, id, handler)

// Notifications: void(NMHDR*, LRESULT*), BOOL(UINT id, NMHDR*, LRESULT*) for the _EX kinds.
#define MAP_NMHDR reinterpret_cast<NMHDR*>(call.lParam), &call.result
// MAP_NMHDR expands to two arguments, the record and the address of result. What the handler
// stores there becomes the answer; a handler that stores nothing leaves it as it was.
#define ON_NOTIFY(code, id, handler) \
  MAP_ENTRY(WM_NOTIFY, code, id, id, return MAP_DO((self->*handler)(MAP_NMHDR)))
// Two answers are separate here: the returned BOOL says whether the search ends, *result is what
// the sender gets. The id is taken from the whole of wParam, not from its low word.
#define ON_NOTIFY_EX_RANGE(code, first, last, handler) \
  MAP_ENTRY(WM_NOTIFY, code, first, last,              \
            return (self->*handler)(static_cast<UINT>(call.wParam), MAP_NMHDR) != 0)
#define ON_NOTIFY_EX(code, id, handler) ON_NOTIFY_EX_RANGE(code, id, id, handler)
#define ON_NOTIFY_REFLECT(code, handler) \
  MAP_ENTRY(WM_REFLECT + WM_NOTIFY, code, 0, 0xFFFF, return MAP_DO((self->*handler)(MAP_NMHDR)))
#define ON_NOTIFY_REFLECT_EX(code, handler) \
  MAP_ENTRY(WM_REFLECT + WM_NOTIFY, code, 0, 0xFFFF, return (self->*handler)(MAP_NMHDR) != 0)

// Other messages: LRESULT(WPARAM, LPARAM).
#define ON_MESSAGE(number, handler) \
  MAP_ENTRY(number, 0, 0, 0, call.result = (self->*handler)(call.wParam, call.lParam); return true)

// The usual messages go to the members of these names, declared in CWnd.
#define MAP_WM(number, invocation) MAP_ENTRY(number, 0, 0, 0, return MAP_DO(self->invocation))
// The C-style cast accepts integers and pointer-like handles alike, so handlers with different
// return types share this macro.
#define MAP_WM_RESULT(number, invocation) \
  MAP_ENTRY(number, 0, 0, 0, call.result = (LRESULT)(self->invocation); return true)
// Both halves are read as signed, since a point left of or above the origin is negative: a low
// word of 0xFFF6 gives x = -10.
#define MAP_POINT CPoint(GET_X_LPARAM(call.lParam), GET_Y_LPARAM(call.lParam))
#define MAP_FLAGS static_cast<UINT>(call.wParam)
#define MAP_LOW static_cast<UINT>(LOWORD(call.wParam))
#define MAP_HIGH static_cast<UINT>(HIWORD(call.wParam))
#define MAP_POINTER(Type) reinterpret_cast<Type*>(call.lParam)
// The other window is read from lParam as a CWnd pointer, so whoever sends the message must put
// one there.
#define ON_WM_ACTIVATE() MAP_WM(WM_ACTIVATE, OnActivate(MAP_LOW, MAP_POINTER(CWnd), MAP_HIGH))
#define ON_WM_CLOSE() MAP_WM(WM_CLOSE, OnClose())
#define ON_WM_CREATE() MAP_WM_RESULT(WM_CREATE, OnCreate(MAP_POINTER(CREATESTRUCT)))
#define ON_WM_DESTROY() MAP_WM(WM_DESTROY, OnDestroy())
#define ON_WM_NCDESTROY() MAP_WM(WM_NCDESTROY, OnNcDestroy())
#define ON_WM_PAINT() MAP_WM(WM_PAINT, OnPaint())
// Width and height are unsigned words, while ON_WM_MOVE reads its halves as signed because a
// position can be negative.
#define ON_WM_SIZE() \
  MAP_WM(WM_SIZE, OnSize(static_cast<UINT>(call.wParam), LOWORD(call.lParam), HIWORD(call.lParam)))
#define ON_WM_SIZING() MAP_WM(WM_SIZING, OnSizing(static_cast<UINT>(call.wParam), MAP_POINTER(RECT)))
#define ON_WM_MOVE() MAP_WM(WM_MOVE, OnMove(GET_X_LPARAM(call.lParam), GET_Y_LPARAM(call.lParam)))
#define ON_WM_TIMER() MAP_WM(WM_TIMER, OnTimer(call.wParam))
#define ON_WM_SETCURSOR()                                                                                  \
  MAP_WM_RESULT(WM_SETCURSOR, OnSetCursor(reinterpret_cast<CWnd*>(call.wParam), GET_X_LPARAM(call.lParam), \
                                          HIWORD(call.lParam)))
#define ON_WM_NCHITTEST() MAP_WM_RESULT(WM_NCHITTEST, OnNcHitTest(MAP_POINT))
// MAP_FLAGS passes wParam unchanged; for this message it is a hit-test code such as HTCAPTION, not
// a set of MK_ bits.
#define ON_WM_NCLBUTTONDOWN() MAP_WM(WM_NCLBUTTONDOWN, OnNcLButtonDown(MAP_FLAGS, MAP_POINT))
#define ON_WM_GETMINMAXINFO() MAP_WM(WM_GETMINMAXINFO, OnGetMinMaxInfo(MAP_POINTER(MINMAXINFO)))
#define ON_WM_KEYDOWN() MAP_WM(WM_KEYDOWN, OnKeyDown(MAP_FLAGS, LOWORD(call.lParam), HIWORD(call.lParam)))
#define ON_WM_CHAR() MAP_WM(WM_CHAR, OnChar(MAP_FLAGS, LOWORD(call.lParam), HIWORD(call.lParam)))
#define ON_WM_KILLFOCUS() MAP_WM(WM_KILLFOCUS, OnKillFocus(reinterpret_cast<CWnd*>(call.wParam)))
#define ON_WM_VSCROLL() MAP_WM(WM_VSCROLL, OnVScroll(MAP_LOW, MAP_HIGH, MAP_POINTER(CWnd)))
#define ON_WM_MOUSEMOVE() MAP_WM(WM_MOUSEMOVE, OnMouseMove(MAP_FLAGS, MAP_POINT))
#define ON_WM_LBUTTONDOWN() MAP_WM(WM_LBUTTONDOWN, OnLButtonDown(MAP_FLAGS, MAP_POINT))
#define ON_WM_LBUTTONUP() MAP_WM(WM_LBUTTONUP, OnLButtonUp(MAP_FLAGS, MAP_POINT))
#define ON_WM_LBUTTONDBLCLK() MAP_WM(WM_LBUTTONDBLCLK, OnLButtonDblClk(MAP_FLAGS, MAP_POINT))
#define ON_WM_RBUTTONDOWN() MAP_WM(WM_RBUTTONDOWN, OnRButtonDown(MAP_FLAGS, MAP_POINT))
#define ON_WM_RBUTTONUP() MAP_WM(WM_RBUTTONUP, OnRButtonUp(MAP_FLAGS, MAP_POINT))
// The turn must be read as signed: 0xFF88 is -120, and without the cast it would arrive as 65416.
#define ON_WM_MOUSEWHEEL() \
  MAP_WM_RESULT(WM_MOUSEWHEEL, OnMouseWheel(MAP_LOW, static_cast<int16_t>(HIWORD(call.wParam)), MAP_POINT))
// One message number serves all kinds of control; the kind, such as CTLCOLOR_EDIT, comes in the
// record behind lParam together with the control.
#define ON_WM_CTLCOLOR()                                                                              \
  MAP_WM_RESULT(WM_CTLCOLOR,                                                                          \
                OnCtlColor(reinterpret_cast<CDC*>(call.wParam), MAP_POINTER(CTLCOLORSTRUCT)->control, \
                           MAP_POINTER(CTLCOLORSTRUCT)->kind))
#define ON_WM_MEASUREITEM_REFLECT() \
  MAP_WM(WM_REFLECT + WM_MEASUREITEM, MeasureItem(MAP_POINTER(MEASUREITEMSTRUCT)))
