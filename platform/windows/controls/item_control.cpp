// The items of combo and list boxes.
#include "platform/windows/controls/controls.h"
#include "platform/windows/toolkit/item_list.h"

// Gives combo and list boxes their common item operations, carried out on the ItemList that Items
// returns. That list may be null, and then the count is 0 and searches and data give -1.
int ItemControl::GetCount() const {
  return Items() ? Items()->count() : 0;
}
int ItemControl::FindString(int after, const wchar_t* text) const {
  return Items() ? Items()->Find(after, CString(text), false) : -1;
}
int ItemControl::FindStringExact(int after, const wchar_t* text) const {
  return Items() ? Items()->Find(after, CString(text), true) : -1;
}
// Searches as FindString does; if nothing is found, the selection stays as it was.
int ItemControl::SelectString(int after, const wchar_t* text) {
  const int found = FindString(after, text);
  if (found >= 0) SetCurSel(found);
  return found;
}
// Returns the length, so 0 means an empty item, and -1 a missing one, for which text is left
// untouched.
int ItemControl::ItemText(int index, CString& text) const {
  if (!Items() || !Items()->Has(index)) return -1;
  text = Items()->TextAt(index);
  return text.GetLength();
}
int ItemControl::SetItemData(int index, uintptr_t data) {
  return Items() ? Items()->SetData(index, data) : -1;
}
// Without a list the result has all bits set, just like an item whose data is -1.
uintptr_t ItemControl::GetItemData(int index) const {
  return Items() ? Items()->Data(index) : static_cast<uintptr_t>(-1);
}

// Owner-drawn boxes draw and measure their items themselves.
BOOL ItemControl::OnChildNotify(UINT message, WPARAM wParam, LPARAM lParam, LRESULT* result) {
  if (message == WM_DRAWITEM)
    DrawItem(reinterpret_cast<DRAWITEMSTRUCT*>(lParam));
  else if (message == WM_MEASUREITEM)
    MeasureItem(reinterpret_cast<MEASUREITEMSTRUCT*>(lParam));
  else
    return CWnd::OnChildNotify(message, wParam, lParam, result);
  return TRUE;
}
