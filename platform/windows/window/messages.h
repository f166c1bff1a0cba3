// Numbers and records of window messages: what windows, controls and their parents tell each other.
#pragma once

#include "platform/windows/base/rectangle.h"

// Supplies the Win32 vocabulary that the toolkit's windows speak: message numbers, style bits,
// notification codes, and the records that messages carry. A message has a number and two
// parameters; small values are packed in 16-bit halves by MAKELPARAM and MAKEWPARAM and taken
// apart by LOWORD, HIWORD and the signed GET_ functions, while larger data goes as a pointer to a
// record. The macros in message_map.h unpack by the same layout, so a sender and a map entry must
// agree on it. The same number often means different things to different kinds of window.
class CDC;
class CWnd;

// Messages.
inline constexpr UINT WM_CREATE = 0x1, WM_DESTROY = 0x2, WM_MOVE = 0x3, WM_SIZE = 0x5, WM_ACTIVATE = 0x6,
                      WM_SETFOCUS = 0x7, WM_KILLFOCUS = 0x8, WM_ENABLE = 0xA, WM_PAINT = 0xF, WM_CLOSE = 0x10,
                      WM_ERASEBKGND = 0x14, WM_SHOWWINDOW = 0x18, WM_SETCURSOR = 0x20, WM_GETTEXT = 0xD,
                      WM_GETMINMAXINFO = 0x24, WM_DRAWITEM = 0x2B, WM_MEASUREITEM = 0x2C, WM_SETFONT = 0x30,
                      WM_GETFONT = 0x31, WM_NOTIFY = 0x4E, WM_CONTEXTMENU = 0x7B, WM_NCDESTROY = 0x82,
                      WM_NCHITTEST = 0x84, WM_NCLBUTTONDOWN = 0xA1, WM_KEYDOWN = 0x100, WM_KEYUP = 0x101,
                      WM_CHAR = 0x102, WM_INITDIALOG = 0x110, WM_COMMAND = 0x111, WM_TIMER = 0x113,
                      WM_HSCROLL = 0x114, WM_VSCROLL = 0x115, WM_CTLCOLOR = 0x132, WM_MOUSEMOVE = 0x200,
                      WM_LBUTTONDOWN = 0x201, WM_LBUTTONUP = 0x202, WM_LBUTTONDBLCLK = 0x203,
                      WM_RBUTTONDOWN = 0x204, WM_RBUTTONUP = 0x205, WM_RBUTTONDBLCLK = 0x206,
                      WM_MBUTTONDOWN = 0x207, WM_MBUTTONUP = 0x208, WM_MOUSEWHEEL = 0x20A, WM_SIZING = 0x214,
                      WM_MOUSEHOVER = 0x2A1, WM_MOUSELEAVE = 0x2A3, WM_USER = 0x400;
// Sent when the drawing wants the activation without a button press. An answer of 0 lets the
// activation go, so a dialog with an edit in progress has to answer with another value to keep it.
inline constexpr UINT WM_ACAD_KEEPFOCUS =
    0x7101;  // sent before the drawing takes the activation; not 0: keep it
// Numbers from WM_USER upwards belong to the kind of control: UDM_SETPOS means something to a spin
// control and TTM_RELAYEVENT to a tooltip. Send them to that kind alone.
inline constexpr UINT EM_GETSEL = 0xB0, EM_SETSEL = 0xB1, EM_SCROLLCARET = 0xB7, EM_REPLACESEL = 0xC2,
                      BM_CLICK = 0xF5, CB_GETEDITSEL = 0x140, CB_SETEDITSEL = 0x142, HDM_LAYOUT = 0x1205,
                      UDM_SETRANGE32 = 0x46F, UDM_SETPOS = 0x467, UDM_GETBUDDY = 0x46A,
                      TTM_RELAYEVENT = 0x407;

// Window and control styles.
inline constexpr DWORD WS_POPUP = 0x80000000, WS_CHILD = 0x40000000, WS_VISIBLE = 0x10000000,
                       WS_DISABLED = 0x8000000, WS_CLIPSIBLINGS = 0x4000000, WS_CLIPCHILDREN = 0x2000000,
                       WS_CAPTION = 0xC00000, WS_BORDER = 0x800000, WS_VSCROLL = 0x200000,
                       WS_HSCROLL = 0x100000, WS_SYSMENU = 0x80000, WS_THICKFRAME = 0x40000,
                       WS_GROUP = 0x20000, WS_TABSTOP = 0x10000, WS_MINIMIZEBOX = 0x20000,
                       WS_MAXIMIZEBOX = 0x10000;
inline constexpr DWORD WS_EX_TOPMOST = 0x8, WS_EX_TRANSPARENT = 0x20, WS_EX_TOOLWINDOW = 0x80,
                       WS_EX_CLIENTEDGE = 0x200;
// The low 16 bits of a style are read by the kind of window: 0x80 is DS_MODALFRAME for a dialog,
// BS_BITMAP for a button and ES_AUTOHSCROLL for an edit box.
inline constexpr DWORD DS_SETFONT = 0x40, DS_MODALFRAME = 0x80, DS_CONTROL = 0x400, DS_CENTER = 0x800;
// The kinds up to SS_TYPEMASK are numbers, not bits: SS_ICON, 3, would pass a bit test for
// SS_CENTER. Mask first and compare: 0x20E & 0x1F = 0xE is a bitmap, with SS_CENTERIMAGE left
// outside the mask.
inline constexpr DWORD SS_LEFT = 0, SS_CENTER = 1, SS_RIGHT = 2, SS_ICON = 3, SS_BLACKFRAME = 7,
                       SS_GRAYFRAME = 8, SS_SIMPLE = 0xB, SS_LEFTNOWORDWRAP = 0xC, SS_BITMAP = 0xE,
                       SS_ETCHEDHORZ = 0x10, SS_ETCHEDVERT = 0x11, SS_ETCHEDFRAME = 0x12, SS_TYPEMASK = 0x1F,
                       SS_NOTIFY = 0x100, SS_CENTERIMAGE = 0x200, SS_SUNKEN = 0x1000;
// The low four bits are one number here too: BS_AUTORADIOBUTTON, 9, has the bit of
// BS_DEFPUSHBUTTON set. Compare the value under BS_TYPEMASK.
inline constexpr DWORD BS_PUSHBUTTON = 0, BS_DEFPUSHBUTTON = 1, BS_CHECKBOX = 2, BS_AUTOCHECKBOX = 3,
                       BS_RADIOBUTTON = 4, BS_GROUPBOX = 7, BS_AUTORADIOBUTTON = 9, BS_OWNERDRAW = 0xB,
                       BS_TYPEMASK = 0xF, BS_ICON = 0x40, BS_BITMAP = 0x80, BS_PUSHLIKE = 0x1000,
                       BS_NOTIFY = 0x4000, BS_FLAT = 0x8000;
inline constexpr DWORD ES_CENTER = 1, ES_RIGHT = 2, ES_MULTILINE = 4, ES_AUTOVSCROLL = 0x40,
                       ES_AUTOHSCROLL = 0x80, ES_READONLY = 0x800, ES_WANTRETURN = 0x1000, ES_NUMBER = 0x2000;
// The lowest two bits hold the kind: CBS_DROPDOWNLIST, 3, contains the bits of both CBS_SIMPLE and
// CBS_DROPDOWN, so testing for one of them mistakes it.
inline constexpr DWORD CBS_SIMPLE = 1, CBS_DROPDOWN = 2, CBS_DROPDOWNLIST = 3, CBS_OWNERDRAWFIXED = 0x10,
                       CBS_OWNERDRAWVARIABLE = 0x20, CBS_AUTOHSCROLL = 0x40, CBS_SORT = 0x100,
                       CBS_HASSTRINGS = 0x200, CBS_NOINTEGRALHEIGHT = 0x400, CBS_DISABLENOSCROLL = 0x800;
inline constexpr DWORD LBS_NOTIFY = 1, LBS_SORT = 2, LBS_MULTIPLESEL = 8, LBS_OWNERDRAWFIXED = 0x10,
                       LBS_HASSTRINGS = 0x40, LBS_NOINTEGRALHEIGHT = 0x100, LBS_EXTENDEDSEL = 0x800;
// LVS_EX_ values belong to a separate extended style word. In the wrong word they change meaning:
// LVS_EX_CHECKBOXES and LVS_SINGLESEL are both 4.
inline constexpr DWORD LVS_REPORT = 1, LVS_SINGLESEL = 4, LVS_SHOWSELALWAYS = 8, LVS_NOCOLUMNHEADER = 0x4000,
                       LVS_NOSORTHEADER = 0x8000, LVS_EX_GRIDLINES = 1, LVS_EX_SUBITEMIMAGES = 2,
                       LVS_EX_CHECKBOXES = 4, LVS_EX_FULLROWSELECT = 0x20;
inline constexpr DWORD TVS_HASBUTTONS = 1, TVS_HASLINES = 2, TVS_LINESATROOT = 4, TVS_EDITLABELS = 8,
                       TVS_SHOWSELALWAYS = 0x20, TVS_CHECKBOXES = 0x100, TVS_FULLROWSELECT = 0x1000;
inline constexpr DWORD UDS_WRAP = 1, UDS_SETBUDDYINT = 2, UDS_ALIGNRIGHT = 4, UDS_ALIGNLEFT = 8,
                       UDS_AUTOBUDDY = 0x10, UDS_ARROWKEYS = 0x20, UDS_HORZ = 0x40, UDS_NOTHOUSANDS = 0x80,
                       UDS_HOTTRACK = 0x100;

// Codes that controls send with WM_COMMAND. A click of a button, of a static and of a menu are one code.
inline constexpr WORD BN_CLICKED = 0, STN_CLICKED = 0, STN_DBLCLK = 1, BN_DOUBLECLICKED = 5, BN_SETFOCUS = 6,
                      BN_KILLFOCUS = 7;
inline constexpr WORD EN_SETFOCUS = 0x100, EN_KILLFOCUS = 0x200, EN_CHANGE = 0x300, EN_UPDATE = 0x400;
// These small numbers repeat those of buttons and lists, so a code can be read only together with
// the kind of control that sent it.
inline constexpr WORD CBN_SELCHANGE = 1, CBN_DBLCLK = 2, CBN_SETFOCUS = 3, CBN_KILLFOCUS = 4,
                      CBN_EDITCHANGE = 5, CBN_EDITUPDATE = 6, CBN_DROPDOWN = 7, CBN_CLOSEUP = 8,
                      CBN_SELENDOK = 9, CBN_SELENDCANCEL = 10;
// The focus codes are one higher than those of a combo: 4 means focus gained from a list but focus
// lost from a combo.
inline constexpr WORD LBN_SELCHANGE = 1, LBN_DBLCLK = 2, LBN_SETFOCUS = 4, LBN_KILLFOCUS = 5;

// Codes that controls send with WM_NOTIFY.
inline constexpr UINT NM_CLICK = -2u, NM_DBLCLK = -3u, NM_RCLICK = -5u, NM_RDBLCLK = -6u, NM_SETFOCUS = -7u,
                      NM_KILLFOCUS = -8u, NM_CUSTOMDRAW = -12u;
// Negative numbers written as unsigned, to compare directly with NMHDR::code: -101u wraps to
// 0xFFFFFF9B when UINT has 32 bits.
inline constexpr UINT LVN_ITEMCHANGED = -101u, LVN_BEGINDRAG = -109u, LVN_COLUMNCLICK = -108u,
                      LVN_KEYDOWN = -155u;
inline constexpr UINT TVN_SELCHANGING = -450u, TVN_SELCHANGED = -451u, TVN_ITEMEXPANDED = -455u,
                      TVN_BEGINDRAG = -456u, TVN_BEGINLABELEDIT = -459u, TVN_ENDLABELEDIT = -460u,
                      TVN_KEYDOWN = -412u;
inline constexpr UINT HDN_ITEMCLICK = -322u, HDN_ITEMDBLCLICK = -323u, HDN_DIVIDERDBLCLICK = -325u,
                      HDN_ENDTRACK = -327u;
inline constexpr UINT TCN_SELCHANGE = -551u, TCN_SELCHANGING = -552u;
// TTN_NEEDTEXTW and TTN_GETDISPINFOW are one number, so a switch cannot have a case for each.
inline constexpr UINT UDN_DELTAPOS = -722u, TTN_NEEDTEXTA = -520u, TTN_NEEDTEXTW = -530u,
                      TTN_GETDISPINFOW = -530u;

// Values that go with messages.
inline constexpr UINT WA_INACTIVE = 0, WA_ACTIVE = 1, WA_CLICKACTIVE = 2;
inline constexpr UINT SIZE_RESTORED = 0, SIZE_MINIMIZED = 1, SIZE_MAXIMIZED = 2;
// Bits that combine: 9 is the left button held together with Ctrl.
inline constexpr UINT MK_LBUTTON = 1, MK_RBUTTON = 2, MK_SHIFT = 4, MK_CONTROL = 8, MK_MBUTTON = 0x10;
inline constexpr UINT SB_LINEUP = 0, SB_LINEDOWN = 1, SB_PAGEUP = 2, SB_PAGEDOWN = 3, SB_THUMBPOSITION = 4,
                      SB_THUMBTRACK = 5, SB_TOP = 6, SB_BOTTOM = 7, SB_ENDSCROLL = 8;
inline constexpr int SB_HORZ = 0, SB_VERT = 1;
// The eight sizing edges and corners run from 10 to 17 without a gap, so a range test finds them.
inline constexpr int HTNOWHERE = 0, HTCLIENT = 1, HTCAPTION = 2, HTLEFT = 10, HTRIGHT = 11, HTTOP = 12,
                     HTTOPLEFT = 13, HTTOPRIGHT = 14, HTBOTTOM = 15, HTBOTTOMLEFT = 16, HTBOTTOMRIGHT = 17,
                     HTBORDER = 18, HTCLOSE = 20;
// In the same order as the HT codes of the edges and corners, and 9 lower: HTLEFT 10 becomes 1,
// HTBOTTOMRIGHT 17 becomes 8.
inline constexpr UINT WMSZ_LEFT = 1, WMSZ_RIGHT = 2, WMSZ_TOP = 3, WMSZ_TOPLEFT = 4, WMSZ_TOPRIGHT = 5,
                      WMSZ_BOTTOM = 6, WMSZ_BOTTOMLEFT = 7, WMSZ_BOTTOMRIGHT = 8;
inline constexpr UINT CTLCOLOR_EDIT = 1, CTLCOLOR_LISTBOX = 2, CTLCOLOR_BTN = 3, CTLCOLOR_DLG = 4,
                      CTLCOLOR_STATIC = 6;
inline constexpr UINT ODS_SELECTED = 1, ODS_DISABLED = 4, ODS_CHECKED = 8, ODS_FOCUS = 0x10,
                      ODS_DEFAULT = 0x20, ODS_COMBOBOXEDIT = 0x1000;
inline constexpr UINT ODT_MENU = 1, ODT_LISTBOX = 2, ODT_COMBOBOX = 3, ODT_BUTTON = 4, ODT_STATIC = 5,
                      ODT_HEADER = 100;
inline constexpr UINT ODA_DRAWENTIRE = 1, ODA_SELECT = 2, ODA_FOCUS = 4;
// The two notify answers share the value 0x20; the stage being answered tells them apart. Given at
// CDDS_PREPAINT it asks for a call per item, given at an item's stage for a call per subitem.
inline constexpr LRESULT CDRF_DODEFAULT = 0, CDRF_NEWFONT = 2, CDRF_SKIPDEFAULT = 4,
                         CDRF_NOTIFYITEMDRAW = 0x20, CDRF_NOTIFYSUBITEMDRAW = 0x20;
// CDDS_SUBITEM is added to an item stage: CDDS_ITEMPREPAINT | CDDS_SUBITEM is 0x30001. Compare
// whole values, because CDDS_ITEMPREPAINT also contains the bit of CDDS_PREPAINT.
inline constexpr DWORD CDDS_PREPAINT = 1, CDDS_ITEMPREPAINT = 0x10001, CDDS_SUBITEM = 0x20000;

// Virtual keys: letters and digits are their own upper-case codes.
inline constexpr int VK_LBUTTON = 1, VK_RBUTTON = 2, VK_MBUTTON = 4, VK_BACK = 8, VK_TAB = 9, VK_RETURN = 13,
                     VK_SHIFT = 16, VK_CONTROL = 17, VK_MENU = 18, VK_ESCAPE = 27, VK_SPACE = 32,
                     VK_PRIOR = 33, VK_NEXT = 34, VK_END = 35, VK_HOME = 36, VK_LEFT = 37, VK_UP = 38,
                     VK_RIGHT = 39, VK_DOWN = 40, VK_INSERT = 45, VK_DELETE = 46, VK_NUMPAD0 = 0x60,
                     VK_MULTIPLY = 0x6A, VK_ADD = 0x6B, VK_SUBTRACT = 0x6D, VK_DECIMAL = 0x6E,
                     VK_DIVIDE = 0x6F, VK_F1 = 0x70, VK_F2 = 0x71, VK_F3 = 0x72, VK_F4 = 0x73, VK_F8 = 0x77,
                     VK_OEM_1 = 0xBA, VK_OEM_COMMA = 0xBC, VK_OEM_MINUS = 0xBD, VK_OEM_PERIOD = 0xBE,
                     VK_OEM_2 = 0xBF, VK_OEM_3 = 0xC0;

// ShowWindow and SetWindowPos.
inline constexpr int SW_HIDE = 0, SW_SHOWNORMAL = 1, SW_SHOW = 5, SW_SHOWNA = 8, SW_RESTORE = 9;
// Most flags switch something off, so 0 moves, resizes and reorders the window at once. To change
// the order alone pass SWP_NOMOVE | SWP_NOSIZE, which is 3.
inline constexpr UINT SWP_NOSIZE = 1, SWP_NOMOVE = 2, SWP_NOZORDER = 4, SWP_NOREDRAW = 8,
                      SWP_NOACTIVATE = 0x10, SWP_FRAMECHANGED = 0x20, SWP_SHOWWINDOW = 0x40,
                      SWP_HIDEWINDOW = 0x80;

// Ids and answers of the standard buttons.
inline constexpr int IDOK = 1, IDCANCEL = 2, IDABORT = 3, IDRETRY = 4, IDIGNORE = 5, IDYES = 6, IDNO = 7;

inline WORD LOWORD(uintptr_t value) {
  return static_cast<WORD>(value);
}
inline WORD HIWORD(uintptr_t value) {
  // The cast also drops whatever lies above bit 31 when the value has 64 bits.
  return static_cast<WORD>(value >> 16);
}
inline LPARAM MAKELPARAM(int low, int high) {
  // Masking keeps the sign bits of a negative low half out of the high half: -10 and 20 give
  // 0x0014FFF6, and GET_X_LPARAM reads -10 back. Halves outside -32768 to 32767 do not survive
  // that signed round trip.
  return static_cast<LPARAM>((high & 0xFFFFu) << 16 | (low & 0xFFFFu));
}
inline WPARAM MAKEWPARAM(int low, int high) {
  // For control id 1027 and EN_CHANGE this gives 0x03000403: id in the low word, code in the high
  // one.
  return static_cast<WPARAM>(MAKELPARAM(low, high));
}
inline int GET_X_LPARAM(LPARAM value) {
  // The step through int16_t restores the sign; LOWORD alone would turn -10 into 65526.
  return static_cast<int16_t>(LOWORD(value));
}
inline int GET_Y_LPARAM(LPARAM value) {
  return static_cast<int16_t>(HIWORD(value));
}

struct TreeItem;
using HTREEITEM = TreeItem*;

// What WM_NOTIFY carries: every record begins with who sends it and why.
struct NMHDR {
  HWND hwndFrom = nullptr;
  // As wide as a pointer, because a tooltip may put a window here instead of an id.
  uintptr_t idFrom = 0;
  UINT code = 0;
};
// Has NMHDR as its first member, like the other notification records, so a handler that receives
// an NMHDR pointer can cast it once the code has told which record it is.
struct NMLISTVIEW {
  NMHDR hdr;
  int iItem = -1, iSubItem = 0;
  UINT uNewState = 0, uOldState = 0, uChanged = 0;
  POINT ptAction;
  LPARAM lParam = 0;
};
using NMITEMACTIVATE = NMLISTVIEW;
struct NMLVKEYDOWN {
  NMHDR hdr;
  WORD wVKey = 0;
};
struct TVITEM {
  UINT mask = 0;
  HTREEITEM hItem = nullptr;
  // stateMask names the bits of state that count; bits outside it carry no information.
  UINT state = 0, stateMask = 0;
  wchar_t* pszText = nullptr;  // TVN_ENDLABELEDIT: null when the edit was given up
  LPARAM lParam = 0;
};
struct NMTREEVIEW {
  NMHDR hdr;
  UINT action = 0;
  TVITEM itemOld, itemNew;
  POINT ptDrag;
};
struct NMTVDISPINFO {
  NMHDR hdr;
  TVITEM item;
};
struct NMCUSTOMDRAW {
  NMHDR hdr;
  DWORD dwDrawStage = 0;
  // A drawing object, not a handle, so a handler draws through it directly.
  CDC* hdc = nullptr;
  RECT rc;
  uintptr_t dwItemSpec = 0;
  UINT uItemState = 0;
  LPARAM lItemlParam = 0;
};
struct NMLVCUSTOMDRAW {
  NMCUSTOMDRAW nmcd;
  // Output of the handler: colors set here are meant for the text about to be drawn.
  COLORREF clrText = 0, clrTextBk = 0;
  int iSubItem = 0;
};
struct NMUPDOWN {
  NMHDR hdr;
  int iPos = 0, iDelta = 0;
};
struct NMHEADER {
  NMHDR hdr;
  int iItem = -1, iButton = 0;
};
struct TOOLTIPTEXTW {
  NMHDR hdr;
  wchar_t* lpszText = nullptr;
  // Room for 79 characters and the closing zero. For a longer text lpszText must point to storage
  // that outlives the handler.
  wchar_t szText[80] = {};
  HINSTANCE hinst = nullptr;
  UINT uFlags = 0;  // TTF_IDISHWND: idFrom is a window, not an id
};
using TOOLTIPTEXT = TOOLTIPTEXTW;
inline constexpr UINT TTF_IDISHWND = 1;

struct DRAWITEMSTRUCT {
  UINT CtlType = 0, CtlID = 0;
  int itemID = -1;  // -1: an empty combo or list
  UINT itemAction = ODA_DRAWENTIRE, itemState = 0;
  HWND hwndItem = nullptr;
  CDC* hDC = nullptr;
  RECT rcItem;
  uintptr_t itemData = 0;
};
struct MEASUREITEMSTRUCT {
  UINT CtlType = 0, CtlID = 0;
  int itemID = -1;
  // Filled in by whoever answers WM_MEASUREITEM; the other fields say which item is asked about.
  UINT itemWidth = 0, itemHeight = 0;
  uintptr_t itemData = 0;
};
struct MINMAXINFO {
  POINT ptReserved, ptMaxSize, ptMaxPosition, ptMinTrackSize, ptMaxTrackSize;
};
struct WINDOWPOS {
  int x = 0, y = 0, cx = 0, cy = 0;
};
// Carries two pointers to the sender's own variables, through which the answer to HDM_LAYOUT goes
// back; both must be set before sending.
struct HDLAYOUT {
  RECT* prc = nullptr;
  WINDOWPOS* pwpos = nullptr;
};
