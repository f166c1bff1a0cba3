// CComboBox: the operations of a combo box's object.
#include "platform/windows/controls/controls.h"
#include "platform/windows/toolkit/combo_window.h"

// Carries out a combo box's operations on its ComboWindow, looked up anew for each call, with a
// fallback result while there is none. What it shares with list boxes, such as counting, finding
// and item data, lives in ItemControl, which reaches the rows through Items. Calls that change the
// rows keep the selected index on the item it stood for.
IMPLEMENT_DYNAMIC(CComboBox, CWnd)

static ComboWindow* Of(const CComboBox* combo) {
  return NativeAs<ComboWindow>(combo);
}

BOOL CComboBox::Create(DWORD style, const RECT& rect, CWnd* parent, UINT id) {
  return CWnd::Create(L"ComboBox", nullptr, style | WS_CHILD, rect, parent, id);
}
int CComboBox::GetCurSel() const {
  return Of(this) ? Of(this)->selected : -1;
}
int CComboBox::SetCurSel(int index) {
  if (auto* window = Of(this)) window->Select(index);
  return GetCurSel();
}
int CComboBox::AddString(const wchar_t* text) {
  auto* window = Of(this);
  if (!window) return -1;
  const int index = window->list->Add(CString(text), window->style & CBS_SORT);
  // The item that was selected has moved down by one if the new row landed at or before it.
  if (window->selected >= index) window->selected++;
  return index;
}
void CComboBox::AddStrings(std::initializer_list<const wchar_t*> texts) {
  // Each text goes through AddString, so sorting and the shift of the selection apply to every
  // one.
  for (const wchar_t* const text : texts) AddString(text);
}
void CComboBox::AddStrings(const std::vector<CString>& texts) {
  for (const CString& text : texts) AddString(text);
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
  const int at = static_cast<int>(index), left = window->list->Remove(at);
  // Only a removal that worked touches the selection: the selected row's own removal clears it,
  // and an earlier row's lowers the index.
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
  window->Select(-1);
}
DWORD CComboBox::GetEditSel() const {
  return Native() ? static_cast<DWORD>(Native()->Default(CB_GETEDITSEL, 0, 0)) : 0;
}
BOOL CComboBox::SetEditSel(int start, int end) {
  return Native() && Native()->Default(CB_SETEDITSEL, 0, MAKELPARAM(start, end));
}
void CComboBox::ShowDropDown(BOOL show) {
  if (auto* window = Of(this)) window->Drop(show);
}
BOOL CComboBox::GetDroppedState() const {
  return Of(this) && Of(this)->dropped;
}
int CComboBox::SetDroppedWidth(UINT width) {
  if (auto* window = Of(this)) window->droppedWidth = static_cast<int>(width);
  // The width returned may exceed the one asked for, as the list is never narrower than the box.
  return GetDroppedWidth();
}
int CComboBox::GetDroppedWidth() const {
  return Of(this) ? std::max(Of(this)->place.Width(), Of(this)->droppedWidth) : 0;
}
int CComboBox::GetItemHeight(int index) const {
  auto* window = Of(this);
  // A row's height is the same for all indexes from 0 on; a negative index asks for the closed
  // field, which is the window's height less 6.
  return !window ? 0 : index >= 0 ? window->list->rowHeight : window->place.Height() - 6;
}
CWnd* CComboBox::GetEdit() const {
  return Of(this) && Of(this)->edit ? Of(this)->edit->object : nullptr;
}
ItemList* CComboBox::Items() const {
  // The list stays the window's property; callers get a plain pointer, null while there is no
  // window.
  return Of(this) ? Of(this)->list.data() : nullptr;
}
