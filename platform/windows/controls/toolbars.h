// Tool bars, tool tips, tab rows, popup menus.
#pragma once

#include <memory>

#include "platform/windows/controls/controls.h"

class CImageList;

inline constexpr BYTE TBSTATE_CHECKED = 1, TBSTATE_PRESSED = 2, TBSTATE_ENABLED = 4, TBSTATE_HIDDEN = 8;
inline constexpr BYTE TBSTYLE_BUTTON = 0, TBSTYLE_SEP = 1, TBSTYLE_CHECK = 2, TBSTYLE_GROUP = 4,
                      TBSTYLE_CHECKGROUP = 6;
inline constexpr DWORD TBSTYLE_TOOLTIPS = 0x100, TBSTYLE_WRAPABLE = 0x200, TBSTYLE_FLAT = 0x800, CCS_TOP = 1,
                       CCS_BOTTOM = 3, CCS_NORESIZE = 4, CCS_NOPARENTALIGN = 8, CCS_ADJUSTABLE = 0x20,
                       CCS_NODIVIDER = 0x40;
inline constexpr DWORD CBRS_ALIGN_TOP = 0x2000, CBRS_ALIGN_BOTTOM = 0x8000, CBRS_TOP = CBRS_ALIGN_TOP,
                       CBRS_TOOLTIPS = 0x10, CBRS_FLYBY = 0x20, CBRS_SIZE_DYNAMIC = 4, CBRS_SIZE_FIXED = 8,
                       CBRS_GRIPPER = 0x400000, CBRS_BORDER_ANY = 0xF00;
inline constexpr UINT AFX_IDW_TOOLBAR = 0xE800;

struct TBBUTTON {
  int iBitmap = 0;    // index of its image; of a separator: its width, 0 = 8 pixels
  int idCommand = 0;  // sent as WM_COMMAND by a click
  BYTE fsState = TBSTATE_ENABLED, fsStyle = TBSTYLE_BUTTON;
  uintptr_t dwData = 0;
  intptr_t iString = 0;
};

// Never takes the focus. Tip texts are asked from the parent by command id (TTN_NEEDTEXTW).
class CToolBarCtrl : public CWnd {
  DECLARE_DYNAMIC(CToolBarCtrl)
 public:
  BOOL Create(DWORD style, const RECT& rect, CWnd* parent, UINT id);
  BOOL AddButtons(int count, const TBBUTTON* buttons);
  BOOL InsertButton(int index, const TBBUTTON* button);
  int AddBitmap(int images, UINT bitmapId);  // a strip from the current resources; index of its first image
  // The images are copied; the lists stay the caller's.
  void SetImageList(const CImageList* images);
  void SetDisabledImageList(const CImageList* images);
  int GetButtonCount() const;
  BOOL GetButton(int index, TBBUTTON* button) const;
  int CommandToIndex(UINT id) const;
  BOOL CheckButton(int id, BOOL check = TRUE);  // in a group the others go up
  BOOL IsButtonChecked(int id) const;
  BOOL IsButtonEnabled(int id) const;
  CSize GetButtonSize() const;
  BOOL SetBitmapSize(CSize size);
  BOOL GetItemRect(int index, RECT* rect) const;
  void AutoSize();
};

class CToolBar : public CToolBarCtrl {
  DECLARE_DYNAMIC(CToolBar)
 public:
  BOOL Create(CWnd* parent, DWORD style = WS_CHILD | WS_VISIBLE | CBRS_TOP, UINT id = AFX_IDW_TOOLBAR);
  BOOL CreateEx(CWnd* parent, DWORD controlStyle = TBSTYLE_FLAT,
                DWORD style = WS_CHILD | WS_VISIBLE | CBRS_TOP, CRect borders = {0, 0, 0, 0},
                UINT id = AFX_IDW_TOOLBAR);
  BOOL LoadToolBar(UINT id);  // buttons and bitmap of that id from the current resources
  BOOL LoadBitmap(UINT id);
  void SetSizes(SIZE button, SIZE image);
  DWORD GetBarStyle() const { return barStyle_; }
  void SetBarStyle(DWORD style) { barStyle_ = style; }
  int GetCount() const { return GetButtonCount(); }
  CSize CalcFixedLayout(BOOL stretch, BOOL horizontal) const;

 private:
  DWORD barStyle_ = 0;
};

// Docks the tool bars of a dialog at the edges that their styles name; controls of the template stay where
// they are.
void RepositionBars(CWnd* dialog, UINT first = 0, UINT last = 0xFFFF);

inline constexpr DWORD TTS_ALWAYSTIP = 1, TTS_NOPREFIX = 2, TTS_BALLOON = 0x40;
inline constexpr int TTDT_AUTOMATIC = 0, TTDT_RESHOW = 1, TTDT_AUTOPOP = 2, TTDT_INITIAL = 3;

// Tips over controls. Texts are plain and may hold line ends.
class CToolTipCtrl : public CWnd {
  DECLARE_DYNAMIC(CToolTipCtrl)
 public:
  BOOL Create(CWnd* parent, DWORD style = 0);
  BOOL AddTool(CWnd* control, const wchar_t* text, const RECT* rect = nullptr, uintptr_t id = 0);
  void DelTool(CWnd* control, uintptr_t id = 0);
  void UpdateTipText(const wchar_t* text, CWnd* control, uintptr_t id = 0);
  void GetText(CString& text, CWnd* control, uintptr_t id = 0) const;
  void Activate(BOOL on);
  void RelayEvent(MSG* message);  // the pointer's way over the controls
  void SetDelayTime(UINT milliseconds);
  void SetDelayTime(DWORD which, int milliseconds);
  int SetMaxTipWidth(int width);
  void SetTipTextColor(COLORREF colour);
  void SetTipBkColor(COLORREF colour);
  void Pop();  // hides the tip
};

inline constexpr UINT TCIF_TEXT = 1, TCIF_PARAM = 8;
struct TCITEM {
  UINT mask = 0;
  wchar_t* pszText = nullptr;
  int cchTextMax = 0;
  LPARAM lParam = 0;
};

// A row of tabs over a page area. TCN_SELCHANGE after a change by the user only.
class CTabCtrl : public CWnd {
  DECLARE_DYNAMIC(CTabCtrl)
 public:
  BOOL Create(DWORD style, const RECT& rect, CWnd* parent, UINT id);
  int InsertItem(int index, const wchar_t* text);
  int InsertItem(int index, const TCITEM* item);
  BOOL DeleteItem(int index);
  int GetItemCount() const;
  CString GetItemText(int index) const;
  void SetItemText(int index, const wchar_t* text);
  int GetCurSel() const;
  int SetCurSel(int index);
  BOOL GetItemRect(int index, RECT* rect) const;
  void AdjustRect(BOOL larger, RECT* rect) const;  // FALSE: from the control's rectangle to that of a page
};

inline constexpr UINT MF_STRING = 0, MF_GRAYED = 1, MF_DISABLED = 2, MF_CHECKED = 8, MF_POPUP = 0x10,
                      MF_SEPARATOR = 0x800;
inline constexpr UINT TPM_LEFTALIGN = 0, TPM_RIGHTBUTTON = 2, TPM_RETURNCMD = 0x100, TPM_NONOTIFY = 0x80;

// A popup menu. Its command reaches the owner as WM_COMMAND after the menu closed.
class CMenu : public CObject {
  DECLARE_DYNAMIC(CMenu)
 public:
  CMenu();
  ~CMenu() override;
  BOOL CreatePopupMenu();
  BOOL AppendMenu(UINT flags, uintptr_t id = 0, const wchar_t* text = nullptr);
  BOOL TrackPopupMenu(UINT flags, int x, int y, CWnd* owner, const RECT* rect = nullptr);  // a screen point

 private:
  struct Items;
  std::unique_ptr<Items> items_;
};
