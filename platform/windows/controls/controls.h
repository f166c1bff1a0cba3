// Buttons, labels, edits, combo boxes, list boxes and spins. Text positions count characters; a line end is
// CR LF, two positions. What code changes is not notified, but for the text of a single-line edit
// (EN_CHANGE).
#pragma once

#include <vector>

#include "platform/windows/window/window.h"

class CBitmap;

class CStatic : public CWnd {
  DECLARE_DYNAMIC(CStatic)
 public:
  BOOL Create(const wchar_t* text, DWORD style, const RECT& rect, CWnd* parent, UINT id = 0xFFFF);
  void SetBitmap(const CBitmap* bitmap);  // stays the caller's; null: none
  void SetIcon(HICON icon);
};

class CButton : public CWnd {
  DECLARE_DYNAMIC(CButton)
 public:
  BOOL Create(const wchar_t* text, DWORD style, const RECT& rect, CWnd* parent, UINT id);
  int GetCheck() const;
  void SetCheck(int check);
  UINT GetButtonStyle() const;
  void SetBitmap(const CBitmap* bitmap);
  void SetIcon(HICON icon);
  virtual void DrawItem(DRAWITEMSTRUCT*) {}  // of an owner-drawn button

 protected:
  BOOL OnChildNotify(UINT message, WPARAM wParam, LPARAM lParam, LRESULT* result) override;
};

class CEdit : public CWnd {
  DECLARE_DYNAMIC(CEdit)
 public:
  BOOL Create(DWORD style, const RECT& rect, CWnd* parent, UINT id);
  DWORD GetSel() const;  // start in the low word, end in the high one
  void GetSel(int& start, int& end) const;
  void SetSel(int start, int end, BOOL noScroll = FALSE);  // (0, -1): all; (-1, ..): nothing
  void SetSel(DWORD selection, BOOL noScroll = FALSE);
  void ReplaceSel(const wchar_t* text, BOOL canUndo = FALSE);
  int GetLineCount() const;                 // as shown: a wrapped line counts
  int LineIndex(int line = -1) const;       // position of its first character; -1: the line of the caret
  int LineLength(int position = -1) const;  // of the line that holds the position
  int LineFromChar(int position = -1) const;
  CString GetLine(int line) const;
  int CharFromPos(CPoint point) const;  // low word position, high word line
  void SetMargins(UINT left, UINT right);
  DWORD GetMargins() const;
  void SetReadOnly(BOOL readOnly = TRUE);
  void ScrollCaret();
  BOOL Undo();
  void Copy();
  void Clear() { ReplaceSel(L""); }
};

// What combo and list boxes share: items with a text and a value each.
class ItemControl : public CWnd {
 public:
  int GetCount() const;
  virtual int SetCurSel(int index) = 0;                  // -1 clears
  int FindString(int after, const wchar_t* text) const;  // prefix, without case; from after + 1 on, round
  int FindStringExact(int after, const wchar_t* text) const;  // whole, without case
  int SelectString(int after, const wchar_t* text);           // what FindString finds
  int SetItemData(int index, uintptr_t data);
  uintptr_t GetItemData(int index) const;  // -1 when there is no such item
  virtual void DrawItem(DRAWITEMSTRUCT*) {}
  virtual void MeasureItem(MEASUREITEMSTRUCT*) {}

 protected:
  virtual class ItemList* Items() const = 0;  // null without a window
  // Length of the text; -1: there is no such item.
  int ItemText(int index, CString& text) const;
  BOOL OnChildNotify(UINT message, WPARAM wParam, LPARAM lParam, LRESULT* result) override;
};

class CComboBox : public ItemControl {
  DECLARE_DYNAMIC(CComboBox)
 public:
  BOOL Create(DWORD style, const RECT& rect, CWnd* parent, UINT id);
  int GetCurSel() const;  // -1: none
  int SetCurSel(int index) override;
  int AddString(const wchar_t* text);  // in its place when the style sorts, else last
  void AddStrings(std::initializer_list<const wchar_t*> texts);
  void AddStrings(const std::vector<CString>& texts);
  int InsertString(int index, const wchar_t* text);  // never sorts; -1: last
  int DeleteString(UINT index);
  void ResetContent();
  int GetLBText(int index, CString& text) const { return ItemText(index, text); }
  DWORD GetEditSel() const;  // start in the low word, end in the high one
  BOOL SetEditSel(int start, int end);
  void ShowDropDown(BOOL show = TRUE);
  BOOL GetDroppedState() const;
  int SetDroppedWidth(UINT width);
  int GetDroppedWidth() const;
  int GetItemHeight(int index) const;
  CWnd* GetEdit() const;  // the inner edit of an editable one

 protected:
  ItemList* Items() const override;
};

class CListBox : public ItemControl {
  DECLARE_DYNAMIC(CListBox)
 public:
  BOOL Create(DWORD style, const RECT& rect, CWnd* parent, UINT id);
  int GetCurSel() const;
  int SetCurSel(int index) override;
  int GetSel(int index) const;
  int SetSel(int index, BOOL select = TRUE);  // -1: all
  int GetSelCount() const;
  int GetSelItems(int size, int* indexes) const;
  int SelItemRange(BOOL select, int first, int last);
  int GetCaretIndex() const;
  int SetCaretIndex(int index, BOOL scroll = TRUE);
  int AddString(const wchar_t* text);
  int InsertString(int index, const wchar_t* text);
  int DeleteString(UINT index);
  void ResetContent();
  int GetText(int index, CString& text) const { return ItemText(index, text); }
  int GetTopIndex() const;
  int SetTopIndex(int index);
  int GetItemRect(int index, RECT* rect) const;
  UINT ItemFromPoint(CPoint point, BOOL& outside) const;
  int SetItemHeight(int index, UINT height);
  int GetItemHeight(int index) const;
  void SetHorizontalExtent(int width);

 protected:
  ItemList* Items() const override;
};

// A list box whose rows the user moves by dragging. A row keeps its data and is selected at its new place.
class CDragListBox : public CListBox {
  DECLARE_DYNAMIC(CDragListBox)
 public:
  void PreSubclassWindow() override;  // switches dragging on
  virtual BOOL BeginDrag(CPoint) { return TRUE; }
  virtual void Dropped(int from, CPoint point);
  virtual void CancelDrag(CPoint) {}
  virtual UINT Dragging(CPoint) { return 0; }
  int ItemFromPt(CPoint screen, BOOL scroll = TRUE) const;

 protected:
  // The drag messages.
  BOOL OnChildNotify(UINT message, WPARAM wParam, LPARAM lParam, LRESULT* result) override;
};
inline constexpr UINT DL_BEGINDRAG = 0x485, DL_DRAGGING = 0x486, DL_DROPPED = 0x487, DL_CANCELDRAG = 0x488;

class CSpinButtonCtrl : public CWnd {
  DECLARE_DYNAMIC(CSpinButtonCtrl)
 public:
  BOOL Create(DWORD style, const RECT& rect, CWnd* parent, UINT id);
  // Not set, the range is (100, 0): the up arrow then proposes -1. With an ascending range up is +1.
  void SetRange(short low, short high) { SetRange32(low, high); }
  void SetRange32(int low, int high);
  void GetRange32(int& low, int& high) const;
  int SetPos(int position);
  int GetPos() const;
  CWnd* SetBuddy(CWnd* buddy);
  CWnd* GetBuddy() const;
  struct UDACCEL {
    UINT nSec, nInc;  // after that many seconds of holding, that many a step
  };
  BOOL SetAccel(int count, const UDACCEL* steps);
};
using UDACCEL = CSpinButtonCtrl::UDACCEL;
