// Lists with columns, their headers, and trees.
#pragma once

#include "platform/windows/window/window.h"

// Gives the application the list, header and tree controls as classes over CWnd, with the flag
// values their calls take. List rows are addressed by index, while tree items are addressed by
// HTREEITEM handles. State calls in both take a state and a mask, where the mask picks the bits
// concerned. CHeaderCtrl is reached from its list through GetHeaderCtrl, and drawing by the
// application is done by overriding DrawItem.
class CBitmap;
class CEdit;
class CImageList;

inline constexpr UINT LVIF_STATE = 8;
// The state image takes the four bits from 12 to 15. CListCtrl uses 0x1000 there for unchecked and
// 0x2000 for checked.
inline constexpr UINT LVIS_FOCUSED = 1, LVIS_SELECTED = 2, LVIS_STATEIMAGEMASK = 0xF000;
// The flags are conditions that must all hold, so LVNI_ALL, being 0, sets none.
inline constexpr int LVNI_ALL = 0, LVNI_FOCUSED = 1, LVNI_SELECTED = 2;
inline constexpr int LVCFMT_LEFT = 0, LVCFMT_RIGHT = 1, LVCFMT_CENTER = 2;
// These share the width argument of SetColumnWidth with real widths, which is why they are
// negative.
inline constexpr int LVSCW_AUTOSIZE = -1, LVSCW_AUTOSIZE_USEHEADER = -2;
inline constexpr UINT LVHT_NOWHERE = 1, LVHT_ONITEMICON = 2, LVHT_ONITEMLABEL = 4, LVHT_ONITEMSTATEICON = 8;
inline constexpr int LVIR_BOUNDS = 0, LVIR_ICON = 1, LVIR_LABEL = 2;

// The caller fills in pt and SubItemHitTest fills in the rest. The defaults describe a miss: no
// row, column 0.
struct LVHITTESTINFO {
  POINT pt;
  UINT flags = 0;
  int iItem = -1, iSubItem = 0;
};

class CHeaderCtrl : public CWnd {
  DECLARE_DYNAMIC(CHeaderCtrl)
 public:
  int GetItemCount() const;
  BOOL GetItemRect(int index, RECT* rect) const;
  CString GetItemText(int index) const;
  BOOL SetItemText(int index, const wchar_t* text);
  int HitTest(CPoint point) const;  // -1: no item
  BOOL Layout(HDLAYOUT* layout);    // HDM_LAYOUT: place and height inside prc
  // Drawing is switched per column, so owner drawn and normal headings can stand side by side.
  void SetOwnerDrawn(int index, bool on = true);
  // Called for WM_DRAWITEM by way of OnChildNotify. The empty body draws nothing, so a class that
  // turns on owner drawing must override it.
  virtual void DrawItem(DRAWITEMSTRUCT*) {}

 protected:
  BOOL OnChildNotify(UINT message, WPARAM wParam, LPARAM lParam, LRESULT* result) override;
};

// A report list. Rows and columns count from 0.
class CListCtrl : public CWnd {
  DECLARE_DYNAMIC(CListCtrl)
 public:
  BOOL Create(DWORD style, const RECT& rect, CWnd* parent, UINT id);
  DWORD SetExtendedStyle(DWORD style);  // returns the old one
  DWORD GetExtendedStyle() const;
  CHeaderCtrl* GetHeaderCtrl() const;

  // Returns the column's actual index after clamping, or -1 without a native window. The subItem
  // argument is not used.
  int InsertColumn(int index, const wchar_t* heading, int format = LVCFMT_LEFT, int width = -1,
                   int subItem = -1);
  BOOL DeleteColumn(int index);
  int GetColumnWidth(int index) const;
  BOOL SetColumnWidth(int index, int width);  // or LVSCW_AUTOSIZE, LVSCW_AUTOSIZE_USEHEADER

  int GetItemCount() const;
  int InsertItem(int index, const wchar_t* text);
  BOOL DeleteItem(int index);
  BOOL DeleteAllItems();
  BOOL SetItemText(int index, int column, const wchar_t* text);
  CString GetItemText(int index, int column) const;
  BOOL SetItemData(int index, uintptr_t data);
  uintptr_t GetItemData(int index) const;
  // The mask limits what changes, so a caller can move the focus without touching selection or
  // checks.
  BOOL SetItemState(int index, UINT state, UINT mask);  // index -1: all
  UINT GetItemState(int index, UINT mask) const;
  BOOL SetCheck(int index, BOOL check = TRUE);
  BOOL GetCheck(int index) const;
  // Pass -1 to start and then each result in turn; -1 comes back when no further row fits.
  int GetNextItem(int after, int flags) const;
  int GetSelectionMark() const;
  // Returns the old mark. The new one is stored without a check against the row count.
  int SetSelectionMark(int index);
  BOOL EnsureVisible(int index, BOOL partly);
  int HitTest(CPoint point, UINT* flags = nullptr) const;
  int SubItemHitTest(LVHITTESTINFO* info) const;
  BOOL GetItemRect(int index, RECT* rect, UINT part) const;
  BOOL GetSubItemRect(int index, int column, int part, RECT& rect) const;
  void SetTextColor(COLORREF colour);
  virtual void DrawItem(DRAWITEMSTRUCT*) {}
};

// Null stands for the root, so leaving out the parent in InsertItem means the same as passing
// TVI_ROOT. These are const and not constexpr because a constant expression cannot contain
// reinterpret_cast.
inline const HTREEITEM TVI_ROOT = nullptr;
// Marker values for the after argument, not real items, so they must never be dereferenced.
inline const HTREEITEM TVI_FIRST = reinterpret_cast<HTREEITEM>(-0xFFFF),
                       TVI_LAST = reinterpret_cast<HTREEITEM>(-0xFFFE),
                       TVI_SORT = reinterpret_cast<HTREEITEM>(-0xFFFD);
// TVE_TOGGLE has the bits of both others (1 | 2 = 3). Compare the code for equality, as a bit test
// for TVE_EXPAND would also match a toggle.
inline constexpr UINT TVE_COLLAPSE = 1, TVE_EXPAND = 2, TVE_TOGGLE = 3;
inline constexpr UINT TVGN_ROOT = 0, TVGN_NEXT = 1, TVGN_PREVIOUS = 2, TVGN_PARENT = 3, TVGN_CHILD = 4,
                      TVGN_FIRSTVISIBLE = 5, TVGN_NEXTVISIBLE = 6, TVGN_DROPHILITE = 8, TVGN_CARET = 9;
// TVHT_ONITEM joins icon, label and state icon: 2 | 4 | 0x40 = 0x46. A hit on the indent, the
// button or the space to the right does not match it.
inline constexpr UINT TVHT_NOWHERE = 1, TVHT_ONITEMICON = 2, TVHT_ONITEMLABEL = 4, TVHT_ONITEMINDENT = 8,
                      TVHT_ONITEMBUTTON = 0x10, TVHT_ONITEMRIGHT = 0x20, TVHT_ONITEMSTATEICON = 0x40,
                      TVHT_ONITEM = 0x46;
inline constexpr UINT TVIS_SELECTED = 2, TVIS_DROPHILITED = 8, TVIS_EXPANDED = 0x20,
                      TVIS_STATEIMAGEMASK = 0xF000;

// A tree whose items are named by handles. Walking it goes from GetRootItem through GetChildItem
// and GetNextSiblingItem, or through GetNextItem with a TVGN code. Deleting an item takes its
// whole branch along, so handles kept to anything below it must be dropped too.
class CTreeCtrl : public CWnd {
  DECLARE_DYNAMIC(CTreeCtrl)
 public:
  BOOL Create(DWORD style, const RECT& rect, CWnd* parent, UINT id);
  // after: an item, TVI_FIRST, TVI_LAST or TVI_SORT.
  HTREEITEM InsertItem(const wchar_t* text, HTREEITEM parent = nullptr, HTREEITEM after = TVI_LAST);
  // Same as above, with separate images for the normal and the selected item.
  HTREEITEM InsertItem(const wchar_t* text, int image, int selectedImage, HTREEITEM parent = nullptr,
                       HTREEITEM after = TVI_LAST);
  BOOL DeleteItem(HTREEITEM item);  // with all below it
  BOOL DeleteAllItems();
  UINT GetCount() const;
  CString GetItemText(HTREEITEM item) const;
  BOOL SetItemText(HTREEITEM item, const wchar_t* text);
  uintptr_t GetItemData(HTREEITEM item) const;
  BOOL SetItemData(HTREEITEM item, uintptr_t data);
  BOOL SetItemImage(HTREEITEM item, int image, int selectedImage);
  UINT GetItemState(HTREEITEM item, UINT mask) const;
  BOOL SetItemState(HTREEITEM item, UINT state, UINT mask);
  BOOL GetCheck(HTREEITEM item) const;
  BOOL SetCheck(HTREEITEM item, BOOL check = TRUE);

  HTREEITEM GetRootItem() const;
  HTREEITEM GetChildItem(HTREEITEM item) const;
  HTREEITEM GetNextSiblingItem(HTREEITEM item) const;
  HTREEITEM GetPrevSiblingItem(HTREEITEM item) const;
  HTREEITEM GetParentItem(HTREEITEM item) const;
  HTREEITEM GetNextItem(HTREEITEM item, UINT code) const;
  BOOL ItemHasChildren(HTREEITEM item) const;
  HTREEITEM GetSelectedItem() const;
  BOOL SelectItem(HTREEITEM item);  // TVN_SELCHANGED when the item changes
  BOOL SelectDropTarget(HTREEITEM item);
  HTREEITEM GetFirstVisibleItem() const;
  HTREEITEM GetNextVisibleItem(HTREEITEM item) const;
  UINT GetVisibleCount() const;
  BOOL SelectSetFirstVisible(HTREEITEM item);
  BOOL EnsureVisible(HTREEITEM item);
  BOOL Expand(HTREEITEM item, UINT code);
  BOOL GetItemRect(HTREEITEM item, RECT* rect, BOOL textOnly) const;
  HTREEITEM HitTest(CPoint point, UINT* flags = nullptr) const;
  CEdit* EditLabel(HTREEITEM item);
  CEdit* GetEditControl() const;                // while a label is edited
  CImageList* CreateDragImage(HTREEITEM item);  // the caller deletes it
  CImageList* SetImageList(CImageList* images, int kind);
  int GetItemHeight() const;
};
