// CComboBox: the operations of a combo box's object.
#include "platform/windows/controls.h"
#include "platform/windows/toolkit/combo_window.h"

// Passes the calls made on a combo box's object to the ComboWindow behind it, which holds the
// list, the selected index and, for an editable one, the inner edit. Each operation looks the
// window up anew and has an answer for its absence, mostly -1, 0 or no action. Operations that add
// or remove rows also correct the selected index, so that it stays on the same item.
IMPLEMENT_DYNAMIC(CComboBox, CWnd)

static ComboWindow* Of(const CComboBox* combo) {
  return NativeAs<ComboWindow>(combo);
}

BOOL CComboBox::Create(DWORD style, const RECT& rect, CWnd* parent, UINT id) {
  return CWnd::Create(L"ComboBox", nullptr, style | WS_CHILD, rect, parent, id);
}
int CComboBox::GetCount() const {
  return Of(this) ? Of(this)->list->count() : 0;
}
int CComboBox::GetCurSel() const {
  return Of(this) ? Of(this)->selected : -1;
}
int CComboBox::SetCurSel(int index) {
  if (auto* window = Of(this)) window->Select(index);
  // Returns what is selected now, which tells the caller whether the window took the index.
  return GetCurSel();
}
int CComboBox::AddString(const wchar_t* text) {
  auto* window = Of(this);
  if (!window) return -1;
  const int index = window->list->Add(CString(text), window->style & CBS_SORT);
  // A row put at or before the selected one pushes it down: with 2 selected, a new row at 1 makes
  // it 3. The new row can land anywhere when CBS_SORT is set, so its index is known only after
  // Add.
  if (window->selected >= index) window->selected++;
  return index;
}
int CComboBox::InsertString(int index, const wchar_t* text) {
  auto* window = Of(this);
  if (!window) return -1;
  index = window->list->Insert(index, CString(text));
  if (window->selected >= index) window->selected++;
  return index;
}
int CComboBox::DeleteString(UINT index) {
  auto* window = Of(this);
  if (!window) return -1;
  // A negative count means that nothing was removed, and the selection then stays as it is.
  const int at = static_cast<int>(index), left = window->list->Remove(at);
  // Removing the selected row clears the selection; removing an earlier one moves the index up by
  // one, so 3 becomes 2.
  if (left >= 0 && window->selected == at)
    window->Select(-1);
  else if (left >= 0 && window->selected > at)
    window->selected--;
  return left;
}
void CComboBox::ResetContent() {
  auto* window = Of(this);
  if (!window) return;
  window->list->clear();
  // The index would otherwise point into a list that has no rows.
  window->Select(-1);
}
int CComboBox::FindString(int after, const wchar_t* text) const {
  return Of(this) ? Of(this)->list->Find(after, CString(text), false) : -1;
}
int CComboBox::FindStringExact(int after, const wchar_t* text) const {
  return Of(this) ? Of(this)->list->Find(after, CString(text), true) : -1;
}
int CComboBox::SelectString(int after, const wchar_t* text) {
  const int found = FindString(after, text);
  // Without a match the old selection stays.
  if (found >= 0) SetCurSel(found);
  return found;
}
int CComboBox::GetLBText(int index, CString& text) const {
  if (!Of(this) || !Of(this)->list->Has(index)) return -1;
  text = Of(this)->list->TextAt(index);
  return text.GetLength();
}
int CComboBox::GetLBText(int index, wchar_t* text) const {
  CString value;
  const int length = GetLBText(index, value);
  // The caller's buffer needs room for the length and a closing zero. copy_n returns the place
  // after the last character, where the zero goes; for a missing item nothing is written.
  if (length >= 0) *std::copy_n(value.GetString(), length, text) = 0;
  return length;
}
int CComboBox::GetLBTextLen(int index) const {
  CString text;
  return GetLBText(index, text);
}
int CComboBox::SetItemData(int index, uintptr_t data) {
  return Of(this) ? Of(this)->list->SetData(index, data) : -1;
}
uintptr_t CComboBox::GetItemData(int index) const {
  // The error value has all bits set, so an item that stores the same value can't be told from a
  // missing one.
  return Of(this) ? Of(this)->list->Data(index) : static_cast<uintptr_t>(-1);
}
DWORD CComboBox::GetEditSel() const {
  return Native() ? static_cast<DWORD>(Native()->Default(CB_GETEDITSEL, 0, 0)) : 0;
}
BOOL CComboBox::SetEditSel(int start, int end) {
  // Both positions are packed into 16 bits each, so -1 travels as 0xFFFF.
  return Native() && Native()->Default(CB_SETEDITSEL, 0, MAKELPARAM(start, end));
}
BOOL CComboBox::LimitText(int count) {
  if (Of(this) && Of(this)->edit) Of(this)->edit->limit = count;
  return TRUE;
}
void CComboBox::ShowDropDown(BOOL show) {
  if (auto* window = Of(this)) window->Drop(show);
}
BOOL CComboBox::GetDroppedState() const {
  return Of(this) && Of(this)->dropped;
}
int CComboBox::SetDroppedWidth(UINT width) {
  if (auto* window = Of(this)) window->droppedWidth = static_cast<int>(width);
  return GetDroppedWidth();
}
int CComboBox::GetDroppedWidth() const {
  // The list is at least as wide as the box: after asking for 80 on a box 120 wide, the answer is
  // still 120.
  return Of(this) ? std::max(Of(this)->place.Width(), Of(this)->droppedWidth) : 0;
}
int CComboBox::SetItemHeight(int index, UINT height) {
  auto* window = Of(this);
  if (!window) return -1;
  // Any row's index sets the one height that all rows share; a negative index means the closed
  // field, whose window is 6 higher than the item. GetItemHeight takes the 6 off again.
  if (index >= 0)
    window->list->rowHeight = static_cast<int>(height);
  else
    window->SetClosedHeight(static_cast<int>(height) + 6);
  return 0;
}
int CComboBox::GetItemHeight(int index) const {
  auto* window = Of(this);
  return !window ? 0 : index >= 0 ? window->list->rowHeight : window->place.Height() - 6;
}
CWnd* CComboBox::GetEdit() const {
  return Of(this) && Of(this)->edit ? Of(this)->edit->object : nullptr;
}
// Owner drawing arrives as a message from the parent and ends in the virtual DrawItem and
// MeasureItem, which a derived class overrides.
BOOL CComboBox::OnChildNotify(UINT message, WPARAM wParam, LPARAM lParam, LRESULT* result) {
  if (message == WM_DRAWITEM) {
    DrawItem(reinterpret_cast<DRAWITEMSTRUCT*>(lParam));
    return TRUE;
  }
  if (message == WM_MEASUREITEM) {
    MeasureItem(reinterpret_cast<MEASUREITEMSTRUCT*>(lParam));
    return TRUE;
  }
  return CWnd::OnChildNotify(message, wParam, lParam, result);
}
