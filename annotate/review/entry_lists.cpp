// Lists of names in settings files and combo boxes.
#include "annotate/review/entry_lists.h"

#include "platform/windows/files/surroundings.h"

// Moves names between combo boxes and vectors, keeps a list of recent entries in a combo box, and
// asks Windows for the user's name.
std::vector<CString> ItemsOf(const CComboBox& combo) {
  std::vector<CString> items;
  for (int i = 0; i < combo.GetCount(); i++) {
    CString item;
    combo.GetLBText(i, item);
    if (!item.IsEmpty()) items.push_back(item);
  }
  return items;
}

void FillEntries(CComboBox& combo, const std::vector<CString>& entries) {
  combo.ResetContent();
  // InsertString keeps the given order even in a combo box that sorts; AddString would not.
  for (const CString& entry : entries) combo.InsertString(-1, entry);
}

void PutFirst(CComboBox& combo, const CString& text, int most) {
  if (!text.IsEmpty()) {
    // Taken out before the count is checked, so a repeated entry pushes no other out. With most 3,
    // the list a, b, c becomes b, a, c for b, but d, a, b for d.
    if (const int same = combo.FindStringExact(-1, text); same >= 0) combo.DeleteString(same);
    combo.InsertString(0, text);
    if (combo.GetCount() > most) combo.DeleteString(combo.GetCount() - 1);
  }
  combo.SetCurSel(0);
}

CString CurrentUser() {
  wchar_t name[256] = L"";
  DWORD size = 256;
  GetUserNameW(name, &size);
  return name;
}
